#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"
#include <QHash>

/// What this shop numbers itself, and the centre knows by these numbers. What is written in `quien` tells two of the same number apart.
struct str_propia { QString tabla, clave, almacen, quien; };
static const str_propia propias[] = {
    {"clientes",    "cli_pk",    "cli_alm",   "cli_nombre, cli_ape1, cli_ape2"},
    {"ventas_cab",  "ven_pk",    "venca_alm", "venca_fecha, venca_hora, venca_importe"},
    {"cajas_cab",   "cajac_pk",  "cajac_alm", "cajac_fecha, cajac_horaa, cajac_cambio"},
    {"pedidos_cab", "pecab_pk",  "pecab_alm", "(SELECT group_concat(talla_pk, ' ', pedet_cant ORDER BY pedet_pk) FROM pedidos_det"
     " WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm)"},
};
static const str_propia lineas[] = {
    {"caja_det",    "cajad_pk",  "cajac_alm", "cajad_fecha, cajad_hora, cajad_importe, ven_pk"},
    {"ventas_det",  "vendet_pk", "venca_alm", ""},
    {"pedidos_det", "pedet_pk",  "pecab_alm", ""},
};

/// Nobody gets a number that the centre has already. True when there were such.
static bool adelantar(Connection &central, const str_propia &de) {
    const QString mayor = QString("(SELECT ifnull(max(%1), 0) FROM %2 WHERE %3 = ?)").arg(de.clave, de.tabla, de.almacen);
    const long alli = central.value("SELECT " + mayor, gi_almacen).toLong();
    const long aqui = sqlca.value("SELECT greatest(indi_pk - 1, " + mayor + ") FROM indices WHERE indi_tabla = ?", gi_almacen, de.tabla)
                          .toLong();
    if (alli <= aqui) return false;
    indices->f_al_menos(de.tabla, alli + 1);
    return true;
}

bool nvo_intercambio::f_empezar() {
    // The first exchange may break off; the next one finds articles here, which came from the centre.
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_ult_actualiz) VALUES (?, ?) ON DUPLICATE KEY UPDATE"
               " alm_ult_actualiz = ifnull(alm_ult_actualiz, VALUES(alm_ult_actualiz)), alm_acceso = alm_acceso", gi_almacen, nota);
    const bool anotado = atrasada;
    for (const str_propia &una : propias) atrasada = adelantar(centro.bd, una) || atrasada;
    if (atrasada && !anotado) centro.desde = NUNCA;              // nobody knows how old the copy is
    if (atrasada) for (const str_propia &una : lineas) adelantar(centro.bd, una);
    return f_contadores() && (!atrasada || f_separar());
}

/// Its documents stay in the shop, so the centre keeps their next numbers for it: a new database would begin again with the first.
bool nvo_intercambio::f_contadores() {
    Filas guardados, actuales;
    if (!Orden(centro, "SELECT nume_que, nume_emp, nume_pk FROM numeros WHERE nume_alm = :aqui").leer(guardados)) return false;
    for (const auto &uno : guardados) {
        const QString que = uno[0];
        if (que.startsWith("emp_"))
            sqlca.exec(QString("UPDATE empresa SET %1 = greatest(ifnull(%1, 1), ?), emp_acceso = emp_acceso WHERE emp_pk = ?").arg(que),
                       uno[2], uno[1]);
        else if (que != "abono") indices->f_al_menos(que, uno[2].toLong());
        else if (uno[2] > numberOf(ABONO_NUMERO)) kernel->f_set_descriptor(ABONO_NUMERO, uno[2].text());
    }
    if (!Orden(tienda, "SELECT :aqui, indi_tabla, 0, indi_pk FROM indices"
                       " UNION ALL SELECT :aqui, 'emp_fact_num', emp_pk, ifnull(emp_fact_num, 1) FROM empresa"
                       " UNION ALL SELECT :aqui, 'emp_abo_num', emp_pk, ifnull(emp_abo_num, 1) FROM empresa")
             .leer(actuales)) return false;
    actuales << QList<Value> {gi_almacen, "abono", 0, numberOf(ABONO_NUMERO)};
    if (numeros.isEmpty()) numeros = actuales;
    return f_guardar_numeros(centro, actuales);
}

bool nvo_intercambio::f_guardar_numeros(const str_lado &en, const Filas &cuales) {
    return en.bd.run("INSERT INTO numeros (nume_alm, nume_que, nume_emp, nume_pk) VALUES " + marcas(cuales.size(), 4)
                     + " ON DUPLICATE KEY UPDATE nume_pk = greatest(nume_pk, VALUES(nume_pk))", seguidos(cuales)) == SqlDone;
}

/// Between the copy and now the shop may have given out numbers that the centre knows already. What stands there gets free ones.
bool nvo_intercambio::f_separar() {
    const auto separar = [&](const str_propia &una) {
        const Forma forma {una.tabla, "", {una.clave, una.almacen}, {}};
        const long desde = sqlca.value("SELECT nume_pk FROM numeros WHERE nume_alm = ? AND nume_que = ?", gi_almacen, una.tabla).toLong();
        const QString todas = QString("SELECT %1, %2, concat_ws('|', %3) FROM %4 WHERE %2 = :aqui AND %1 >= %5")
                                  .arg(una.clave, una.almacen, una.quien, una.tabla).arg(desde);
        Filas suyas, de_la_central;
        if (!Orden(tienda, todas).leer(suyas) || !Orden(centro, todas).leer(de_la_central)) return false;
        QHash<QString, QString> alli;
        for (const auto &otra : de_la_central) alli[nombre(otra, forma)] = otra.last().text();
        for (const auto &suya : suyas) {
            const auto otra = alli.constFind(nombre(suya, forma));
            const bool ocupada = otra != alli.cend(), misma = ocupada && *otra == suya.last().text();
            if (ocupada && !misma && !f_renumerar(una.tabla, una.clave, una.almacen, suya[0])) return false;
            if (una.tabla == "ventas_cab" && !misma) tienda.nuevas << suya[0];
        }
        return true;
    };
    if (!std::ranges::all_of(propias, separar) || !separar(lineas[0])) return false;
    tienda.nuevas << indices->f_get_pk("ventas_cab");
    return true;
}

/// Everything that names it goes along: a customer's sales and prices, a sale's lines, payments and documents.
bool nvo_intercambio::f_renumerar(const QString &ps_tabla, const QString &ps_clave, const QString &ps_almacen, const Value &pl_numero) {
    const long libre = indices->f_get_pk(ps_tabla);
    return libre > 0 && centro.bd.save([&] {
        for (const char *otra : {"", "2"}) {     // ven_pk2 is a sale, too
            const QString clave = ps_clave + otra, almacen = ps_almacen + otra;
            const QString tablas = centro.bd.value("SELECT group_concat(clave.table_name) FROM information_schema.columns clave"
                                                   " JOIN information_schema.columns almacen USING (table_schema, table_name)"
                                                   " WHERE table_schema = database() AND clave.column_name = ? AND almacen.column_name = ?",
                                                   clave, almacen);
            for (const QString &tabla : tablas.split(',', Qt::SkipEmptyParts))
                centro.bd.exec(QString("UPDATE %1 SET %2 = ? WHERE %2 = ? AND %3 = ?").arg(tabla, clave, almacen), libre, pl_numero,
                               gi_almacen);
        }
    });
}

bool nvo_intercambio::f_terminar() {
    return f_contadores() && f_guardar_numeros(tienda, numeros)
        && sqlca.exec("UPDATE almacenes SET alm_ult_actualiz = ?, alm_parc_actualiz = ?, alm_acceso = alm_acceso WHERE alm_pk = ?",
                      centro.inicio, tienda.inicio, gi_almacen) == SqlDone;
}
