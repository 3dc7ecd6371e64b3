/*
 * Window with a filter above a list of due dates, serving two modes with largely the same
 * controls. ib_proveedores, set when the window opens, decides which search box is visible, what
 * the document number is compared with and whether the pay button appears. uof_filtra() fills the
 * list; printing and paying then work on what it holds.
 */
#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// What falls due, and what has been paid of it: by customers, or, opened with "PROV", to suppliers. Suppliers are paid here, while money
/// of customers is taken with their invoices.
class w_seg_cobros_cli : public w_raiz {
public:
    w_seg_cobros_cli();
    void open() override;
    long key(Key tecla, Modifiers) override;
    long wf_imprimir() override;
    void uof_filtra();
    void f_limpia();
    void f_hoja(DataStore &hoja);                ///< fills in the list as it will be printed
    // Reads supplier columns from the selected row and doesn't look at ib_proveedores itself. What
    // keeps it to suppliers is that its button stays hidden for customers.
    void uof_realiza_pago();                     ///< pays the chosen due date in full

    GroupBox          gb_1         {*this, {.at = {23, 0, 3250, 424}, .text = "Filtro", .tag = "I:10062#", .bold = true}};
    // Takes the same area and tab position as uo_bus_prov; open() leaves just one of the two
    // visible.
    uo_buscacliente   uo_b_cliente {*this, {.at = {185, 72}, .align = Align::Right, .tab = 10}};
    uo_buscaproveedor uo_bus_prov  {*this, {.at = {138, 72}, .visible = false, .align = Align::Right, .tab = 10}};
    StaticText        st_3         {*this, {.at = {40, 208, 400, 64}, .text = "Fecha desde:", .tag = "I:1000#", .align = Align::Right}};
    uo_mask_fecha     em_fechad    {*this, {.at = {450, 196, 430, 92}, .size = -9, .tab = 20}};
    StaticText        st_4         {*this, {.at = {890, 208, 410, 64}, .text = "Fecha hasta:", .tag = "I:1001#", .align = Align::Right}};
    uo_mask_fecha     em_fechah    {*this, {.at = {1310, 196, 430, 92}, .size = -9, .tab = 30}};
    StaticText        st_1         {*this, {.at = {40, 320, 400, 64}, .text = "Estado:", .tag = "I:10267#", .align = Align::Right}};
    uvo_dropdown      uo_estado    {*this, {.at = {450, 308, 750}, .tab = 40},
                                    {"dddw_vfe_estado", "vfe_pk", "vfe_desc", idioma->getitem({12071, "Todos los estados"})}};
    StaticText        st_venta     {*this, {.at = {1210, 320, 320, 64}, .text = "Venta:", .tag = "I:10484#", .align = Align::Right}};
    // For customers this is the number of a sale and must match exactly; for suppliers it is
    // compared by LIKE with frp_numero.
    SingleLineEdit    sle_factura  {*this, {.at = {1540, 308, 600, 92}, .limit = 30, .tab = 50}};
    PictureButton     pb_2         {*this, {.at = {2400, 72, 840, 108}, .text = " F2    &Filtrar", .tag = "I:11286#", .bold = true,
                                            .tab = 60, .isDefault = true}};
    PictureButton     pb_3         {*this, {.at = {2400, 188, 840, 108}, .text = " F4    &Limpiar filtros", .tag = "I:11287#", .bold = true,
                                            .tab = 70}};
    Imprimir          pb_4         {*this, {.at = {3300, 72, 980, 108}, .tab = 80}};
    Salir             pb_1         {*this, {.at = {3300, 188, 980, 108}, .tab = 90}};
    PictureButton     cb_rpago     {*this, {.at = {3300, 304, 980, 108}, .text = "&Realizar Pago", .tag = "I:10491#", .visible = false,
                                            .tab = 100}};
    // One row at a time, because uof_realiza_pago() takes the first selected row and pays no
    // other.
    uvo_dw_padre      dw_seguimiento {*this, {.at = {23, 444, 4257, 2030}, .tab = 110, .layout = "dw_seguimiento", .hscroll = true,
                                              .vscroll = true},
                                      {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
private:
    // Still false while the constructor runs: the parameter is read in open(), so whatever depends
    // on the mode belongs there or later.
    bool ib_proveedores = false;
    // Set by uof_filtra() and printed by f_hoja(); empty where the box held no valid date.
    QString is_desde, is_hasta;                  // of the last search
};
