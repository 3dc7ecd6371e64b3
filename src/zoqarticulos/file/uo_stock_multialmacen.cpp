#include "zoqarticulos/file/uo_stock_multialmacen.h"
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

// ---- Stock

uo_stock_multialmacen::uo_stock_multialmacen(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    dw_2.set("talla_stock.editmask.mask", quantityMask());
    dw_2.set("stock.format", quantityMask());
    if (!on(TALLAS)) for (const char *columna : {"tipta_desc.width", "color_desc.width"}) dw_2.set(columna, 0);
    if (!on(VARIOS_ALMACENES)) dw_2.set("almacen.width", 0);
}

void uo_stock_multialmacen::f_init(long pl_art_pk, long pl_almacen) {
    il_art_pk = pl_art_pk;
    Where filas = Where().add("tallas.art_pk = ?", il_art_pk);
    if (pl_almacen > 0) filas.add("talla_alm = ?", pl_almacen);
    else filas.add(nvologin->f_sus_almacenes("talla_alm"));
    dw_2.retrieve({}, filas);
}

bool uo_stock_multialmacen::f_guardar() {
    QList<str_recuento> recuentos;
    for (long fila = 0; (fila = dw_2.nextChanged(fila)) > 0;) {
        const Row talla = dw_2.row(fila);
        const Decimal habia = dw_2.original(fila, "talla_stock"), hay = talla["talla_stock"].orZero();
        if (habia != hay)
            recuentos << str_recuento {.art_pk = il_art_pk, .talla = {talla["talla_pk"].toLong(), talla["talla_alm"].toLong()},
                                       .habia = habia, .hay = hay, .corregido = talla["corregido"]};
    }
    return nvo_inventario().f_corregir(recuentos) && nvo_stock().f_sumar_tallas(il_art_pk) >= 0;
}

// ---- Barcodes

uo_codigos_barra::uo_codigos_barra(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    cb_16.clicked = [this] { f_insertar(); };
    dw_2.editchanged = [this](long fila, const QString &, const QString &) { dw_2.setItem(fila, "art_pk", il_art_pk); };
}

void uo_codigos_barra::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    dw_2.retrieve({}, Where().add("art_pk = ?", il_art_pk));
}

long uo_codigos_barra::f_insertar() {
    dw_2.scrollToRow(dw_2.insertRow());
    dw_2.setFocus();
    return dw_2.setColumn("cod_barra");
}
