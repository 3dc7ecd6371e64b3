/*
 * Lays out the export window and holds what has to last from a search to the export: the two Where
 * and the exporter. Filters stand above a tab whose first page lists sales and whose second lists
 * purchases, and f_en_ventas() tells the rest of the class which one is on view. Controls are
 * built in the order of declaration, so a container has to come before what it holds.
 */
#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqclientes/uo_buscacliente.h"
#include "zoqimportar/nvo_exportar.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// The books for the accountant: sales, suppliers' invoices and their payments are searched, ticked and written into the files that his
/// program reads.
class w_exportacion : public w_raiz {
public:
    // Only sets up the window and ties the buttons to the methods below; the drop-downs are filled
    // and the dates set in open().
    w_exportacion();
    // Fills the drop-downs, proposes the dates from the start of the month to today, and hides
    // columns that offer no distinction.
    void open() override;
    // F2 searches, F4 clears, F6 looks for a customer or a supplier according to the page, and the
    // up and down arrows move into the list on view.
    long key(Key tecla, Modifiers) override;

    // Builds its condition anew from the filters and keeps it in ventas. When no sale is found,
    // f_otra_busqueda() follows instead of the focus moving to the list.
    void f_buscar_ventas();
    // The same for purchases, kept in compras; finding nothing leaves the focus where it was.
    void f_buscar_compras();
    void f_limpiar();
    void f_boton_derecho();                      ///< ticks the sales by a menu
    // Checks the ticks, asks for the company, confirms replacing an earlier export, and only then
    // writes. Each refusal on the way leaves everything as it was.
    void f_exportar();

    GroupBox        gb_filtrar   {*this, {.at = {23, 0, 4630, 424}, .text = "Filtrar ", .tag = "I:11008#", .bold = true}};
    StaticText      st_usuario   {*this, {.at = {50, 92, 255, 64}, .text = "Usuario:", .tag = "I:10030#"}};
    // Its first entry is translated while the window is being built, so idioma has to exist before
    // any w_exportacion does.
    uvo_dropdown    uo_3         {*this, {.at = {315, 80, 1000}, .tab = 10},
                                  {"dddw_users", "usu_pk", "compute_1", idioma->getitem({473, " Todos los usuarios"})}};
    uo_buscacliente uo_cliente   {*this, {.at = {50, 184}, .tab = 20}};
    // Lies in the same place as uo_cliente; f_pagina() shows one of the two at a time.
    uo_buscaproveedor uo_proveedor {*this, {.at = {50, 184}, .visible = false, .tab = 30}};
    CheckBox        cbx_1        {*this, {.at = {315, 304, 1700, 72}, .text = "No mostrar las ventas de CLIENTE TPV.", .tag = "I:11886#",
                                          .tab = 40}};
    StaticText      st_3         {*this, {.at = {2110, 92, 330, 64}, .text = "Empresa:", .tag = "I:10184#", .align = Align::Right}};
    uvo_dropdown    uo_4         {*this, {.at = {2450, 80, 800}, .tab = 50},
                                  {"ds_empresas", "emp_pk", "emp_desc", idioma->getitem({11496, "Elija la empresa"})}};
    StaticText      st_1         {*this, {.at = {2110, 200, 330, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    uvo_dropdown    uo_1         {*this, {.at = {2450, 188, 800}, .tab = 60},
                                  {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11489, "Todos los almacenes"})}};
    StaticText      st_2         {*this, {.at = {2110, 312, 330, 64}, .text = "Tipo venta:", .tag = "I:10950#", .align = Align::Right}};
    // The last argument keeps the type GASTO out of the choices.
    uvo_dropdown    uo_2         {*this, {.at = {2450, 300, 800}, .tab = 70},
                                  {"dddw_tipoventa", "tipov_pk", "tipov_desc", idioma->getitem({11490, "Cualquier tipo de venta"}),
                                   QString("tipov_pk <> %1").arg(GASTO)}};
    StaticText      st_fechad    {*this, {.at = {3260, 92, 390, 64}, .text = "Fecha desde:", .tag = "I:1000#", .align = Align::Right}};
    uo_mask_fecha   em_fechad    {*this, {.at = {3660, 80, 402, 92}, .size = -9, .tab = 80}};
    StaticText      st_fechah    {*this, {.at = {3260, 200, 390, 64}, .text = "Fecha hasta:", .tag = "I:1001#", .align = Align::Right}};
    uo_mask_fecha   em_fechah    {*this, {.at = {3660, 188, 402, 92}, .size = -9, .tab = 90}};
    // As the default button it answers Enter, which is why uo_mask_fecha holds back an Enter on an
    // impossible date.
    Buscar          cb_filtrar   {*this, {.at = {4090, 64, 540, 108}, .bold = true, .tab = 100, .isDefault = true}};
    PictureButton   cb_limpiar   {*this, {.at = {4090, 180, 540, 108}, .text = "F4 - Limpiar", .tag = "I:10760#", .tab = 110}};

    Tab             tab_1        {*this, {.at = {23, 440, 4630, 2168}, .tab = 120}};
    Panel           tabpage_1    {tab_1, {.text = "Ventas", .tag = "I:10782#"}};
    uvo_dw_padre    dw_listaventas {tabpage_1, {.at = {9, 8, 4585, 2032}, .tab = 10, .layout = "dw_lista_importacion", .hscroll = true,
                                                .vscroll = true},
                                    {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Panel           tabpage_2    {tab_1, {.text = "Compras", .tag = "I:10461#"}};
    StaticText      st_marque    {tabpage_2, {.at = {9, 16, 4585, 64}, .text = "Marque los pagos que desee exportar a Contabilidad",
                                              .tag = "I:10973#"}};
    uvo_dw_padre    dw_listacompras {tabpage_2, {.at = {9, 92, 4585, 1948}, .tab = 10, .layout = "ds_compras_proveedores2",
                                                 .vscroll = true},
                                     {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_ordenable = false}};

    PictureButton   pb_2         {*this, {.at = {3380, 2632, 640, 124}, .text = "&Exportar", .tag = "I:10972#", .bold = true, .tab = 130}};
    Salir           pb_1         {*this, {.at = {4040, 2632, 590, 124}, .tab = 140}};
private:
    // Pages count from 1, so tabpage_1 has to stay the first one declared in tab_1.
    bool f_en_ventas() const { return tab_1.selected() == 1; }
    void f_pagina();                             // shows the filters of the page on view
    // Collects the ticks of both lists, whichever page is on view, each with whether it had been
    // exported before.
    str_exportacion f_marcado();
    Where ventas, compras;                       // the last searches
    nvo_exportar invo_exportar;
};
