#pragma once
#include "sql/seen.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqpedidos/str_pedidomanual.h"
#include "zoqpedidos/uo_empresa_pedido.h"

/// Writes an order: a supplier, his articles, and how many of each. Opened with a str_pedidomanual that says which order, or with nothing
/// for a new one; answers with the order's number.
class w_pedidomanual : public w_raiz, public ConLector {
public:
    w_pedidomanual();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_leido(const QString &codigo) override;
    bool f_se_queda(const QString &codigo) override;             ///< the supplier's code begins an order
    bool wf_cambios_pendientes() override { return !dw_detalle.acceptText() || dw_detalle.changedCount() > 0; }
    bool wf_guardar() override;

    StaticText        st_3         {*this, {.at = {14, 8, 1952, 64}, .text = "1. Elija un proveedor para el pedido.", .tag = "I:11118#",
                                            .bold = true}};
    uo_buscaproveedor uo_proveedor {*this, {.at = {14, 76}, .tab = 10}};
    StaticText        st_2         {*this, {.at = {14, 204, 1952, 64}, .text = "2. Seleccione los artículos del pedido.", .tag = "I:11119#",
                                            .bold = true}};
    StaticText        st_7         {*this, {.at = {14, 292, 302, 64}, .text = "Búsqueda:", .tag = "I:10266#"}};
    SingleLineEdit    sle_filtro   {*this, {.at = {326, 280, 1640, 92}, .tab = 20}};
    uvo_dw_padre      dw_lista     {*this, {.at = {14, 388, 1952, 1480}, .tab = 30, .layout = "dw_articulopedido", .vscroll = true},
                                    {.il_multiseleccion = Choose::Several, .ib_teclas_cursores = true}};
    uo_buscaarticulo  uo_articulo  {*this, {.at = {14, 1884}, .tab = 40}};
    StaticText        st_1         {*this, {.at = {14, 2012, 230, 64}, .text = "Color:", .tag = "I:10542#"}};
    uvo_dropdown      uo_color     {*this, {.at = {249, 2000, 900}, .tab = 50}, {"dd_colores", "color_pk", "color_desc"}};
    StaticText        st_5         {*this, {.at = {1180, 2012, 250, 64}, .text = "Precio:", .tag = "I:64#", .align = Align::Right}};
    EditMask          em_1         {*this, {.at = {1440, 2000, 420, 92}, .align = Align::Right, .tab = 55, .mask = "###,##0.00#"}};
    CommandButton     cb_select    {*this, {.at = {14, 2000, 960, 92}, .text = "Seleccionar Todas", .tag = "I:11086#", .tab = 50}};
    CommandButton     cb_deselect  {*this, {.at = {1006, 2000, 960, 92}, .text = "Deseleccionar Todas", .tag = "I:11087#", .tab = 55}};
    CommandButton     cb_1         {*this, {.at = {1980, 900, 120, 108}, .text = ">>", .size = -12, .bold = true, .tab = 60}};
    CommandButton     cb_2         {*this, {.at = {1980, 1060, 120, 108}, .text = "<<", .size = -12, .bold = true, .tab = 70,
                                            .once = true}};

    uvo_dw_padre dw_cabecera  {*this, {.at = {2114, 8, 2440, 276}, .border = Border::None, .layout = "dw_cabecera"}};
    uvo_dw_padre dw_detalle   {*this, {.at = {2114, 292, 2440, 1576}, .tab = 80, .layout = "dw_pedido_creacion", .vscroll = true},
                               {.il_multiseleccion = Choose::Several, .ib_enter_as_tab = true, .ib_enter_baja = true}};
    StaticText   st_4         {*this, {.at = {2114, 1884, 2460, 64},
                                       .text = "Los artículos con cantidad cero no se añadirán al pedido.", .tag = "I:11123#", .size = -8}};
    StaticText   st_empresa   {*this, {.at = {2114, 1980, 640, 64}, .text = "Empresa:", .tag = "I:10184#"}};
    uo_empresa_pedido uo_empre {*this, {.at = {2770, 1968, 1400}, .tab = 90}};
    StaticText   st_destino   {*this, {.at = {2114, 2088, 640, 64}, .text = "Almacén destino:", .tag = "I:11247#"}};
    uvo_dropdown uo_destino   {*this, {.at = {2770, 2076, 1400}, .tab = 100}, {"dd_almacenes", "alm_pk", "alm_nombre"}};
    RadioButton  rb_1         {*this, {.at = {14, 2180, 1952, 80}, .text = "El pedido está pendiente de enviarse. (NO EMITIDO)",
                                       .tag = "I:11127#", .tab = 110, .checked = true}};
    RadioButton  rb_2         {*this, {.at = {14, 2272, 1952, 80},
                                       .text = "El pedido ya se ha enviado al proveedor. (EMITIDO)", .tag = "I:11128#", .tab = 120}};
    Aceptar      pb_2         {*this, {.at = {3574, 2300, 480, 128}, .tab = 130, .isDefault = false}};
    Cancelar     pb_1         {*this, {.at = {4074, 2300, 480, 128}, .tab = 140}};
private:
    using Talla = str_pedidomanual::Talla;
    // How the window begins, by what it was opened for
    void f_nuevo(long pl_pro_pk);                // a new order to that supplier; 0: the user chooses him
    void f_cambiar(const ShopKey &abierto);
    void f_con_articulos(const str_pedidomanual &que);
    // By the shop's settings: companies, warehouses, sizes
    void f_preparar();
    void f_preparar_tallas();
    void f_empresa(long pl_emp_pk);              // chooses the company; where there is but one, nobody is asked

    void f_cambia_proveedor();
    void f_cargar_pedido(const ShopKey &abierto);                // shows an order; none: a new one
    void f_listar();                             // the supplier's articles, or those of them that hold what is searched for
    // Adds the chosen articles, each in all sizes of its family; that size comes first
    void f_anadir(long pl_tipta_pk = 0);
    QList<Talla> f_tallas(const Row &articulo);  // the sizes in which an article is ordered
    long f_linea(const Row &articulo, const Talla &talla);       // the row of an article in a size, made where it is missing
    void f_precio(long pl_fila, const Decimal &pd_precio);       // a price typed once holds for all sizes that were added with that one
    void f_quitar();                             // takes out the chosen lines
    void f_asignar();                            // adds what was scanned or searched, also when the supplier has never sold it before
    bool f_sin_articulos();                      // nothing is ordered: what wf_guardar() answers then
    int f_guardar_lineas(const ShopKey &clave);  // within the save; 0, or the text that says why not
    void f_destinar(Row linea);                  // sends a line to the warehouse that shall have the goods
    ShopKey pedido;                              // the order at hand; none: a new one
    Seen visto;
    Value destino;                               // the warehouse to which it goes, as it is stored
    long il_estado = 0;                          // its state; new lines get it too
    long il_pro_pk = 0;
    bool ib_nuevo = false;                       // F6 looks for a supplier, also for another one than the central purchasing
};
