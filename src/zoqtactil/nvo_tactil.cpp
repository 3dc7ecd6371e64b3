/*
 * Looks up many articles in one query, keyed by article, and passes discount requests on to cal.
 */
#include "zoqtactil/nvo_tactil.h"
#include "sql/cursor.h"
#include "zoqventas/nvo_calclinea.h"

Service<nvo_tactil> nvotactil;

QHash<long, str_articulo_tactil> nvo_tactil::f_articulos(const QList<long> &articulos, long pl_tarifa, bool fotos) {
    QHash<long, str_articulo_tactil> hallados;
    // The tariff comes first because its placeholder stands first in the text. A size of 1 means
    // no positive article was given, and IN () with nothing in it is not valid SQL.
    QList<Value> valores {pl_tarifa};
    for (long articulo : articulos) if (articulo > 0) valores << articulo;
    if (valores.size() == 1) return hallados;
    const QString foto = fotos ? "(SELECT fot_foto FROM fot_foto WHERE fot_foto.art_pk = articulos.art_pk LIMIT 1)" : "NULL";
    // Tariff 0 becomes NULL and matches no row, so art_pvp is used. Prices are cut, not rounded:
    // 1.239 gives 1.23.
    Cursor filas(sqlca, "SELECT art_pk, art_desc, truncate(ifnull((SELECT tari_pvp FROM tarifas WHERE tarifas.art_pk = articulos.art_pk"
                        " AND titar_pk = nullif(?, 0) AND tari_pvp >= 0.01 LIMIT 1), ifnull(art_pvp, 0)), 2), " + foto
                        + " FROM articulos WHERE art_pk IN (" + QStringList(valores.size() - 1, "?").join(", ") + ')', valores);
    while (filas.next()) hallados[long(filas[0].number)] = {filas.value(1), filas.value(2), filas.value(3).bytes()};
    return hallados;
}

Decimal nvo_tactil::pl_get_dto(long pl_art_pk, const ShopKey &cliente) { return cal->getdto(pl_art_pk, cliente); }
