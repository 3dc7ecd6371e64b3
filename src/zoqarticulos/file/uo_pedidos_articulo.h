/*
 * Puts the filter on top, the orders below it and the lines of the chosen order at the bottom.
 * Data goes down in that order: the fields narrow dw_pedidos, and its selected row decides what
 * dw_detalle shows and what the two print buttons take. The article itself comes in through
 * f_init(), which has to be called before there is anything to list.
 */
#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqarticulos/suppliers/uvo_detalle_pedido.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/botones.h"
#include "zoqmultileng/nvo_multileng.h"

/// The orders of an article, with their dates, suppliers and other lines. Orders are written and sent from the supplier file.
class uo_pedidos_articulo : public uo_contenedor {
public:
    uo_pedidos_articulo(Container &donde, const Face &face = {});
    // Calling it again with the same article refreshes the list and keeps the chosen order if it
    // is still there.
    void f_init(long pl_art_pk);
    // Lists again at once, with the fields emptied.
    void f_limpiar();

    GroupBox          gb_1          {*this, {.at = {14, 8, 3090, 480}, .text = "Filtrar por", .tag = "I:10636#", .bold = true,
                                             .color = 255}};
    StaticText        st_emitidos   {*this, {.at = {40, 104, 520, 64}, .text = "Pedidos Emitidos:", .tag = "I:363#"}};
    // Compared with pedet_fechasal, as is em_fhastaemi. Both days are included in the range.
    uo_mask_fecha     em_fdesdeemi  {*this, {.at = {570, 92, 402, 92}, .tab = 10}};
    StaticText        st_fhasta     {*this, {.at = {982, 104, 190, 64}, .text = "Hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha     em_fhastaemi  {*this, {.at = {1182, 92, 402, 92}, .tab = 20}};
    StaticText        st_recibidos  {*this, {.at = {40, 216, 520, 64}, .text = "Pedidos Recibidos:", .tag = "I:364#"}};
    // Compared with pedet_fechaeen, as is em_fhastareci. An order has to meet this range and the
    // one above.
    uo_mask_fecha     em_fdesdereci {*this, {.at = {570, 204, 402, 92}, .tab = 30}};
    StaticText        st_fhasta2    {*this, {.at = {982, 216, 190, 64}, .text = "Hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha     em_fhastareci {*this, {.at = {1182, 204, 402, 92}, .tab = 40}};
    StaticText        st_estado     {*this, {.at = {1640, 104, 860, 64}, .text = "Estado del pedido:", .tag = "I:190#"}};
    // The state AUTOMATICO isn't offered: the constructor leaves it out of the list.
    uvo_dropdown      dw_estado     {*this, {.at = {1640, 204, 860, 900}, .tab = 50},
                                     {"dw_estadopedido", "estped_pk", "estped_desc",
                                      idioma->getitem({11495, "Todos los estados del pedido"})}};
    // Filters by the supplier of the order as a whole, pedidos_cab.pro_pk.
    uo_buscaproveedor uo_proveedor  {*this, {.at = {40, 328}, .tab = 60}};
    Buscar            cb_5          {*this, {.at = {2560, 80, 510, 120}, .tab = 70, .isDefault = true}};
    Limpiar           cb_4          {*this, {.at = {2560, 212, 510, 120}, .tab = 80}};

    // f_elegido() takes the first selected row, which is the right one only because a single row
    // can be selected.
    uvo_dw_padre      dw_pedidos    {*this, {.at = {14, 508, 3090, 760}, .tab = 90, .layout = "dw_pedidosproveedor", .hscroll = true,
                                             .vscroll = true},
                                     {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText        st_1          {*this, {.at = {14, 1288, 1600, 64}, .text = "Detalle pedido:", .tag = "I:11458#", .bold = true}};
    // Filled by f_mostrar(), with the whole order and not just the lines of this article.
    uvo_detalle_pedido dw_detalle   {*this, {.at = {14, 1360, 3090, 676}, .tab = 100}};
    Imprimir          cb_9          {*this, {.at = {14, 2056, 700, 124}, .text = "Imprimir pedido", .tag = "I:376#", .tab = 110}};
    // Shown only with the setting ETIQUETAS. It asks before printing, and warns when the order
    // yields no labels.
    Imprimir          cb_2          {*this, {.at = {730, 2056, 700, 124}, .text = "Imprimir etiquetas", .tag = "I:236#", .tab = 120}};
private:
    void f_listar();                             // the chosen order stays chosen
    void f_mostrar();                            // shows the lines of the chosen order
    // Key of the selected order: its number and its warehouse.
    ShopKey f_elegido();
    // Used to find the orders and to sort their lines. It is 0 until f_init() sets it.
    long il_art_pk = 0;
};
