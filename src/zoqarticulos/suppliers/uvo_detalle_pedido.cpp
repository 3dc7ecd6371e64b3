/*
 * Shows the lines of one order in a list whose columns depend on which features the shop has
 * switched on. The constructor settles columns and number formats once; f_mostrar then only loads
 * or empties the rows.
 */
#include "zoqarticulos/suppliers/uvo_detalle_pedido.h"
#include "zoqkernel/nvo_descriptor.h"

uvo_detalle_pedido::uvo_detalle_pedido(Container &donde, const Face &face)
    : uvo_dw_padre(donde, {.layout = "dw_detalle", .hscroll = true, .vscroll = true},
                   {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}) {
    change(face);
    const std::pair<const char *, bool> columnas[] = {
        {"tipta_desc", on(TALLAS)}, {"color_desc", on(TALLAS)}, {"talla_stock", on(TALLAS)},
        {"alm_nombre", on(TALLAS) || on(VARIOS_ALMACENES)}, {"pedidos_det_pedet_rotos", on(ROTURAS)},
        {"pedidos_det_pedet_defectuosos", on(DEFECTUOSOS)}, {"pro_articulo_proa_stock", on(VARIOS_PROVEEDORES)}};
    // A column that isn't wanted gets width 0 instead of being removed, so code can still read it
    // by name.
    for (const auto &[columna, visible] : columnas) if (!visible) set(QString(columna) + ".width", 0);
    for (const char *cantidad : {"pedet_cant", "pedidos_det_pedet_cant_real", "pedidos_det_pedet_defectuosos", "pedidos_det_pedet_rotos",
                                 "pro_articulo_proa_stock", "articulos_art_stock_actual", "talla_stock"})
        set(QString(cantidad) + ".format", quantityMask());
}

void uvo_detalle_pedido::f_mostrar(const ShopKey &pedido) {
    // The order's key has two parts, number and warehouse, and both are needed to retrieve it.
    if (pedido) retrieve({pedido.pk, pedido.alm});
    else reset();
}
