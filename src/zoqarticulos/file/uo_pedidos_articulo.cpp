/*
 * Lists the orders that contain an article and shows the lines of the chosen one. f_listar()
 * builds the condition from the fields, retrieves, and chooses an order again. f_mostrar() then
 * follows f_elegido() to fill the lines and to switch the print buttons, so it has to run after
 * each change of the chosen row. f_init() and f_limpiar() both end in f_listar().
 */
#include "zoqarticulos/file/uo_pedidos_articulo.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"

uo_pedidos_articulo::uo_pedidos_articulo(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    dw_estado.f_init(Where().add("estped_pk <> ?", AUTOMATICO)); // the user sees these as orders that haven't been sent
    cb_2.setVisible(on(ETIQUETAS));
    cb_5.clicked = [this] { f_listar(); };
    cb_4.clicked = [this] { f_limpiar(); };
    dw_pedidos.ue_accion = [this] { f_mostrar(); };
    // A click outside the rows gives no row number above 0 and leaves the lines as they are.
    dw_pedidos.clicked += [this](long fila) { if (fila > 0) f_mostrar(); };
    cb_9.clicked = [this] { if (const Mensaje aviso = gnvo_pedidos->f_imprimir(f_elegido())) showWarning(aviso); };
    cb_2.clicked = [this] {
        const auto recibidas = gnvo_pedidos->f_etiquetas(f_elegido());
        if (recibidas.isEmpty()) showWarning(falta({11328, "No hay nada que imprimir."}));
        else if (confirmed({11595, "¿Desea imprimir las etiquetas del pedido %1?"}, {QString::number(f_elegido().pk)}))
            printLabels({recibidas});
    };
}

void uo_pedidos_articulo::f_init(long pl_art_pk) {
    // Another article empties the list first, so that f_listar() finds no order of the former one
    // to keep. With the same article the rows stay until the choice has been read.
    if (std::exchange(il_art_pk, pl_art_pk) != pl_art_pk) dw_pedidos.reset();
    f_listar();
}

void uo_pedidos_articulo::f_listar() {
    // One line with the article is enough for an order to be listed, whichever supplier's
    // reference it was ordered under.
    Where filtro = Where().add("pedidos_det.proa_pk IN (SELECT proa_pk FROM pro_articulo WHERE art_pk = ?)", il_art_pk)
        .add(gnvo_pedidos->f_en_estado(dw_estado.f_get_data())).add(uo_proveedor.f_filtro("pedidos_cab.pro_pk = ?"));
    // Orders without such a date are listed too: they may still get one in time.
    const std::pair<const char *, const uo_mask_fecha *> fechas[] = {
        {"pedet_fechasal >= ?", &em_fdesdeemi}, {"pedet_fechasal <= ?", &em_fhastaemi},
        {"pedet_fechaeen >= ?", &em_fdesdereci}, {"pedet_fechaeen <= ?", &em_fhastareci}};
    // Comparing a missing date gives null, which ifnull turns into 1, so the order passes. An
    // order with a date passes only if the comparison holds.
    for (const auto &[condicion, fecha] : fechas) filtro.given(QString("ifnull(%1, 1)").arg(condicion), fecha->date());
    // Has to be read before retrieve() replaces the rows.
    const ShopKey antes = f_elegido();
    dw_pedidos.retrieve({}, filtro);
    // An order that no longer meets the filter isn't found, and the first row is chosen instead.
    dw_pedidos.f_select_row(std::max(1L, dw_pedidos.find(QString("pedidos_cab = %1 and pedidos_cab_pecab_alm = %2")
                                                         .arg(antes.pk).arg(antes.alm))));
    f_mostrar();
}

void uo_pedidos_articulo::f_limpiar() {
    for (uo_mask_fecha *fecha : {&em_fdesdeemi, &em_fhastaemi, &em_fdesdereci, &em_fhastareci}) fecha->setText("");
    dw_estado.f_select_row(1);
    uo_proveedor.reset();
    f_listar();
}

ShopKey uo_pedidos_articulo::f_elegido() {
    const Row pedido = dw_pedidos.row(dw_pedidos.nextSelected(0));
    // Number and warehouse make up the key together, so both are needed to find an order again.
    return {pedido["pedidos_cab"].toLong(), pedido["pedidos_cab_pecab_alm"].toLong()};
}

void uo_pedidos_articulo::f_mostrar() {
    const ShopKey pedido = f_elegido();
    dw_detalle.f_mostrar(pedido);
    dw_detalle.setSort(QString("if(art_pk = %1, 0, 1) A").arg(il_art_pk));       // the article's own lines come first
    dw_detalle.f_select_row(1);
    // Printing starts from the chosen order, so both buttons are off without one.
    enableAll(bool(pedido), {&cb_9, &cb_2});
}
