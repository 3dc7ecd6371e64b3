/*
 * Reads and deletes the prices of articles in one price list by direct SQL. The lookup of a single
 * price is the bulk lookup with a list of one.
 */
#include "zoqarticulos/nvo_tarifa.h"
#include "sql/cursor.h"
#include "sql/where.h"

Decimal nvo_tarifa::f_pvp_tarifa_articulo(long pl_tipo_tarifa_pk, long pl_articulo_pk) {
    return f_precios(pl_tipo_tarifa_pk, {pl_articulo_pk}).value(pl_articulo_pk, -1);
}

QHash<long, Decimal> nvo_tarifa::f_precios(long pl_tipo_tarifa_pk, const QList<long> &articulos) {
    QHash<long, Decimal> precios;
    QList<Value> valores;
    // Highest tari_pk first, because the loop below overwrites: of two prices with keys 9 and 4
    // for one article, that of 4 stays.
    const QString consulta = Where().add("titar_pk = ? AND tari_pvp IS NOT NULL", pl_tipo_tarifa_pk).add("art_pk IN (?)", articulos)
                                 .orderBy("tari_pk DESC").in("SELECT art_pk, tari_pvp FROM tarifas", valores);
    for (Cursor filas(sqlca, consulta, valores); filas.next();) precios[filas.value(0).toLong()] = filas.value(1);
    return precios;
}

bool nvo_tarifa::f_borra_tarifa(long pl_tipo_tarifa_pk) {
    return sqlca.exec("DELETE FROM tarifas WHERE titar_pk = ?", pl_tipo_tarifa_pk) == SqlDone;
}
