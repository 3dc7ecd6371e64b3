/*
 * Raises the shop's counters to those that the centre holds, then reads them again and saves them
 * there, so that both sides end with the higher number. f_terminar() does this once more before it
 * closes the exchange: the shop's own row in almacenes gets its new times only when the numbers
 * are stored on both sides.
 */
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"

// The numbers that this shop gives out next.

/// Keeps the next numbers of this shop's documents at the centre, since the documents themselves stay here: a new database would begin
/// again with the first.
bool nvo_intercambio::f_contadores() {
    Filas guardados, actuales;
    if (!Orden(centro, "SELECT nume_que, nume_emp, nume_pk FROM numeros WHERE nume_alm = :aqui").leer(guardados)) return false;
    for (const auto &contador : guardados) {
        const QString que = contador[0];
        // Here the counter's name is a column of empresa, so it goes into the text and not among
        // the values. With 40 at the centre and 52 here, 52 stays; a missing number counts as 1.
        if (que.startsWith("emp_"))
            sqlca.exec(QString("UPDATE empresa SET %1 = greatest(ifnull(%1, 1), ?), emp_acceso = emp_acceso WHERE emp_pk = ?").arg(que),
                       contador[2], contador[1]);
        else if (que != "abono") indices->f_al_menos(que, contador[2].toLong());
        else if (contador[2] > numberOf(ABONO_NUMERO)) kernel->f_set_descriptor(ABONO_NUMERO, contador[2].text());
    }
    if (!Orden(tienda, "SELECT :aqui, indi_tabla, 0, indi_pk FROM indices"
                       " UNION ALL SELECT :aqui, 'emp_fact_num', emp_pk, ifnull(emp_fact_num, 1) FROM empresa"
                       " UNION ALL SELECT :aqui, 'emp_abo_num', emp_pk, ifnull(emp_abo_num, 1) FROM empresa")
             .leer(actuales)) return false;
    actuales << QList<Value> {gi_almacen, "abono", 0, numberOf(ABONO_NUMERO)};
    // The first reading is kept for the shop's own table, which f_terminar() fills, while the
    // centre gets the latest one. The row added above keeps both lists from being empty, which
    // would leave VALUES without rows.
    if (numeros.isEmpty()) numeros = actuales;
    return f_guardar_numeros(centro, actuales);
}

bool nvo_intercambio::f_guardar_numeros(const str_lado &en, const Filas &cuales) {
    // Each row must have four values in the order of these columns. A lower number never replaces
    // a higher one.
    return en.bd.run("INSERT INTO numeros (nume_alm, nume_que, nume_emp, nume_pk) VALUES " + marcas(cuales.size(), 4)
                     + " ON DUPLICATE KEY UPDATE nume_pk = greatest(nume_pk, VALUES(nume_pk))", seguidos(cuales)) == SqlDone;
}

// alm_perdidas_sn is cleared only at the end, since the corrections in tablas.cpp still ask for it
// during the exchange.
bool nvo_intercambio::f_terminar() {
    return f_contadores() && f_guardar_numeros(tienda, numeros)
        && sqlca.exec("UPDATE almacenes SET alm_ult_actualiz = ?, alm_parc_actualiz = ?, alm_perdidas_sn = 0, alm_encargados_sn = ?,"
                      " alm_acceso = alm_acceso WHERE alm_pk = ?", centro.inicio, tienda.inicio, f_sin_encargado() ? 1 : 0,
                      gi_almacen) == SqlDone;
}
