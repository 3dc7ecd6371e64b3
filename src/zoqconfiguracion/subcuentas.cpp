/*
 * Copies names, tax numbers and addresses from the shop's database into rows that subcta.dbf
 * already has, and adds no rows. The account codes are indexed first; then customers and suppliers
 * are read one after the other and looked up there. Each of the two steps ends with its own save,
 * so a failure among the suppliers comes after the customers have been saved.
 */
#include "zoqconfiguracion/subcuentas.h"
#include "sql/cursor.h"
#include "system/dbase.h"
#include "values/text.h"
#include "zoqkernel/texto_numerado.h"

long f_actualizar_subcuentas(const QString &carpeta) {
    DbaseFile subcuentas(carpeta + "\\subcta.dbf");
    if (carpeta.trimmed().isEmpty() || !subcuentas)
        return numeroDe(11996, "No se ha podido abrir la tabla de subcuentas (subcta.dbf) de esa carpeta.");
    QHash<QString, long> filas;
    // Counting down lets the first row win where a code occurs twice: of rows 3 and 7, row 7 goes
    // in first and row 3 replaces it.
    for (long fila = subcuentas.rowCount(); fila > 0; fila--) if (!subcuentas.deleted(fila)) filas[subcuentas.text(fila, "cod")] = fila;

    const struct { const char *datos; long fallo; } pasos[] {
        {"SELECT trim(cli_cuenta), cli_ape1, cli_ape2, cli_nombre, cli_cif, cli_dir, cli_poblacion, lpad(cli_cp, 5, '0') FROM clientes"
         " ORDER BY cli_alm, cli_pk", 11804},
        {"SELECT trim(pro_cuenta), NULL, NULL, pro_nombre, pro_cif, pro_dir, pro_poblacion, lpad(pro_cp, 5, '0') FROM proveedores"
         " ORDER BY pro_pk", 11805},
    };
    for (const auto &[datos, fallo] : pasos) {
        Cursor de(sqlca, datos);
        while (de.next()) {
            const long fila = filas.value(de.value(0).text());
            // Rows count from 1, so the 0 that the lookup gives for an unknown account means that
            // there is nothing to fill in.
            if (!fila || !isNumber(de.value(0).text())) continue;
            const QString nombre = fallo == 11804 ? wordcap(fullname(de.value(1), de.value(2), de.value(3)).text()) : de.value(3).text();
            subcuentas.set(fila, "titulo", nombre);
            int columna = 4;
            for (const char *campo : {"nif", "domicilio", "poblacion", "codpostal"})
                subcuentas.set(fila, campo, de.value(columna++).text());
        }
        if (de.failed() || !subcuentas.save()) return fallo;
    }
    return 0;
}
