/*
 * Fills the summary from one row of the articles and passes the same key to the photo; the price
 * is art_pvp2, or art_pvp where that is null.
 */
#include "zoqarticulos/uo_resumen_articulo.h"
#include "sql/connection.h"
#include "values/mask.h"
#include "zoqkernel/nvo_descriptor.h"

void uo_resumen_articulo::f_init(long pl_art_pk) {
    QString descripcion = "";
    Decimal cantidad, pvp;
    sqlca.select("SELECT art_desc, art_stock_actual, ifnull(art_pvp2, art_pvp) FROM articulos WHERE art_pk = ?", pl_art_pk)
        .into(descripcion, cantidad, pvp);
    nombre.setText(descripcion);
    stock.setText(shown(cantidad, quantityMask()));
    precio.setText(shown(pvp, "###,##0.00"));
    uo_1.f_init(pl_art_pk);
}
