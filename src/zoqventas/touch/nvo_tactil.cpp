/*
 * Reads the description, price and, if asked, photo of several articles with one query, and leaves
 * the question of a customer's discount to cal.
 */
#include "zoqventas/touch/nvo_tactil.h"
#include "sql/cursor.h"
#include "zoqarticulos/nvo_tarifa.h"
#include "zoqventas/nvo_calclinea.h"

Service<nvo_tactil> nvotactil;

QHash<long, str_articulo_tactil> nvo_tactil::f_articulos(const QList<long> &articulos, long pl_tarifa, bool fotos) {
    QHash<long, str_articulo_tactil> hallados;
    QList<Value> valores;
    // Keys of 0 or less stand for empty places. If nothing else is left the method returns here,
    // as SQL takes no empty IN list.
    for (long articulo : articulos) if (articulo > 0) valores << articulo;
    if (valores.isEmpty()) return hallados;
    const QHash<long, Decimal> precios = pl_tarifa > 0 ? nvo_tarifa().f_precios(pl_tarifa, articulos) : QHash<long, Decimal>();
    const QString foto = fotos ? "(SELECT fot_foto FROM fot_foto WHERE fot_foto.art_pk = articulos.art_pk LIMIT 1)" : "NULL";
    Cursor filas(sqlca, "SELECT art_pk, art_desc, art_pvp, " + foto
                        + " FROM articulos WHERE art_pk IN (" + QStringList(valores.size(), "?").join(", ") + ')', valores);
    while (filas.next()) {
        const long articulo = long(filas[0].number);
        // Cut before it is compared: 2.509 sells at 2.50, but 0.004 becomes 0 and gives way to the
        // article's own price.
        const Decimal de_lista = precios.value(articulo).truncate(2);
        hallados[articulo] = {filas.value(1), de_lista > 0 ? de_lista : filas.value(2).orZero().truncate(2), filas.value(3).bytes()};
    }
    return hallados;
}

Decimal nvo_tactil::pl_get_dto(long pl_art_pk, const ShopKey &cliente) { return cal->getdto(pl_art_pk, cliente); }
