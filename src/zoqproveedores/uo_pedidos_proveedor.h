/*
 * Lays out the page of orders: filter boxes at the top, the list below them, the lines of the
 * chosen order under that, and the action buttons at the foot. What the boxes ask for goes through
 * f_filtro into f_listar, which fills the list; f_mostrar then shows the lines and what can be
 * done with the order. After a change f_seguir lists anew, so that list, lines and buttons agree
 * again. The controls are constructed in the order they are declared, with the page as their
 * parent, and some ask idioma for a text at that moment, so idioma must be set before a page is
 * made.
 */
#pragma once
#include "sql/seen.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqarticulos/suppliers/uvo_detalle_pedido.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/texto_numerado.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/str_pedidomanual.h"

/// The orders to suppliers and the transfers to other warehouses: found, written, sent, received, printed.
class uo_pedidos_proveedor : public uo_contenedor {
public:
    uo_pedidos_proveedor(Container &donde, const Face &face = {});
    // w_proveedores::key calls this only while the page is in front, and returns the result as its
    // own.
    long f_tecla(Key tecla);                     ///< the window around hands its keys on; 1 when it was one of the page's
    // w_proveedores calls this when the user turns to the page, and again from f_pedidos after it
    // has set the state box.
    long f_abrirlo() override;                   ///< lists the orders anew; the chosen one stays chosen
    void f_limpiar();

    // The number in the tag belongs to the Spanish text beside it, as in calls of getitem: 185
    // goes with "Nuevo proveedor" both in a tag and in uvo_ficha_proveedor. Change the two
    // together.
    StaticText        st_fechadesde {*this, {.at = {40, 100, 500, 64}, .text = "Fecha desde:", .tag = "I:146#", .align = Align::Right}};
    uo_mask_fecha     em_fdesdeemi  {*this, {.at = {550, 88, 402, 92}, .tab = 10}};
    StaticText        st_fechahasta {*this, {.at = {960, 100, 190, 64}, .text = "Hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha     em_fhastaemi  {*this, {.at = {1160, 88, 402, 92}, .tab = 20}};
    StaticText        st_1          {*this, {.at = {40, 212, 500, 64}, .text = "Almacén de origen:", .tag = "I:10604#",
                                             .align = Align::Right}};
    // The width makes the box end level with the date above it: 550 + 1012 = 1562, and 1160 + 402
    // = 1562. The entry for all warehouses is fetched here because it is handed over as data, not
    // as a control with a tag.
    uvo_dropdown      dd_origen     {*this, {.at = {550, 200, 1012}, .tab = 30},
                                     {"dd_almacenes", "alm_pk", "alm_nombre", idioma->getitem({11511, "[Todos los almacenes]"})}};
    StaticText        st_3          {*this, {.at = {40, 324, 500, 64}, .text = "Almacén destino:", .tag = "I:11247#",
                                             .align = Align::Right}};
    uvo_dropdown      dd_destino    {*this, {.at = {550, 312, 1012}, .tab = 40},
                                     {"dd_almacenes", "alm_pk", "alm_nombre", idioma->getitem({11511, "[Todos los almacenes]"})}};
    uo_buscaproveedor uo_2          {*this, {.at = {1790, 80}, .align = Align::Right, .tab = 50}};
    uo_buscaarticulo  uo_buscaart   {*this, {.at = {1867, 196}, .align = Align::Right, .tab = 60}};
    StaticText        st_estadopedido {*this, {.at = {1580, 324, 512, 64}, .text = "Estado del pedido:", .tag = "I:190#",
                                               .align = Align::Right}};
    // Public use: w_proveedores::f_pedidos chooses row 1 here to show orders whatever their state,
    // so the entry for all states has to stay the first row.
    uvo_dropdown      uo_4          {*this, {.at = {2102, 312, 900}, .tab = 70},
                                     {"dw_estadopedido", "estped_pk", "estped_desc",
                                      idioma->getitem({11495, "Todos los estados del pedido"})}};
    PictureButton     cb_listar     {*this, {.at = {3960, 20, 654, 128}, .text = "&Listar pedidos", .tag = "I:11080#", .tab = 80,
                                             .isDefault = true}};
    PictureButton     cb_limpiar    {*this, {.at = {3960, 164, 654, 128}, .text = "F4 - Li&mpiar", .tag = "I:11081#", .tab = 90}};
    // The tabs 95 and 97 fit this button and the next between cb_limpiar at 90 and the list at
    // 100, without renumbering what follows.
    PictureButton     cb_1          {*this, {.at = {3960, 308, 654, 128}, .text = "&Importar pedido", .tag = "I:11083#", .tab = 95}};
    PictureButton     cb_2          {*this, {.at = {3180, 300, 640, 112}, .text = "Pedidos PDA", .tag = "I:11084#", .tab = 97}};
    GroupBox          gb_filtrar    {*this, {.at = {14, 0, 3920, 436}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};

    // One row at most can be chosen, which is what lets f_elegido answer with a single key. The
    // list ends at 460 + 1100 = 1560, 24 above the title of the lines.
    uvo_dw_padre      dw_lista      {*this, {.at = {14, 460, 4600, 1100}, .tab = 100, .layout = "dw_pedidosproveedor", .hscroll = true,
                                             .vscroll = true},
                                     {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText        st_titulo2    {*this, {.at = {14, 1584, 2000, 64}, .text = "Detalles del pedido", .tag = "I:11079#", .bold = true}};
    uvo_detalle_pedido dw_detalle   {*this, {.at = {14, 1660, 4600, 840}, .tab = 110}};

    // The buttons at the foot stand 582 apart, 570 of width and 12 of gap: 14, 596, 1178 and so on
    // to 3506. A wider button means moving those to its right.
    PictureButton     cb_nuevopedido       {*this, {.at = {14, 2524, 570, 128}, .text = "&Nuevo pedido", .tag = "I:11082#", .tab = 120}};
    PictureButton     cb_modificarpedido   {*this, {.at = {596, 2524, 570, 128}, .text = "Modificar pedido", .tag = "I:192#", .tab = 130}};
    PictureButton     cb_eliminarpedido    {*this, {.at = {1178, 2524, 570, 128}, .text = "Eliminar pedido", .tag = "I:193#", .tab = 140}};
    PictureButton     cb_emitir            {*this, {.at = {1760, 2524, 570, 128}, .text = "Emitir pedido", .tag = "I:377#", .tab = 150}};
    // Has the same place and tab as cb_emitir, so the two must not be visible together.
    PictureButton     cb_enviar            {*this, {.at = {1760, 2524, 570, 128}, .text = "Confirmar traspaso", .tag = "I:11857#",
                                                    .tab = 150}};
    PictureButton     cb_asociar_alb       {*this, {.at = {2342, 2524, 570, 128}, .text = "Asociar albarán", .tag = "I:413#", .tab = 160}};
    PictureButton     cb_print             {*this, {.at = {2924, 2524, 570, 128}, .text = "Imprimir pedido", .tag = "I:376#", .tab = 170,
                                                    .once = true}};
    PictureButton     cb_imprimiretiquetas {*this, {.at = {3506, 2524, 570, 128}, .text = "Imprimir etiquetas", .tag = "I:236#",
                                                    .tab = 180}};
private:
    // The answer can be none, for instance with an empty list, so a caller has to check it before
    // acting on an order.
    ShopKey f_elegido();                         // the key of the chosen order, or none
    Where f_filtro();                            // what the boxes ask for
    bool f_listar(const ShopKey &elegido);       // lists the orders and chooses this one; false, and none chosen, where it isn't found
    void f_seguir();                             // lists them after one was changed; what takes the place of a deleted one is chosen
    void f_mostrar();                            // shows the lines of the chosen order, and what can be done with it
    bool f_hecho(Mensaje aviso);                 // tells the user when something wasn't stored, and lists anew
    void f_escribir(const str_pedidomanual &que);
    void f_eliminar();
    void f_emitir();
    void f_enviar();
    void f_asociar();
    void f_etiquetas();
    void f_importar();
    // Kept in the page and not in a method, so that it lasts from one event to the next.
    Seen visto;                                  // the chosen order
};
