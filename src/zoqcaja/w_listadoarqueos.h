/*
 * Lays out a window for looking back at closed sessions: a filter area on top and, beneath it, a
 * list from which one session is chosen. The filter combines a period, a register, a warehouse, a
 * user and a box for sessions whose count did not match. The two date boxes are what the period
 * choices come down to, since f_periodo writes the chosen days into them. The list then feeds the
 * detail and the sheet of a single session, while the texts of the last search are kept for the
 * printed heading.
 */
#pragma once
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// The sessions that have been closed: what they brought, and what was missing.
class w_listadoarqueos : public w_raiz {
public:
    w_listadoarqueos();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_listar();
    void f_limpiar();
    void f_detalle();                            ///< shows what happened in the chosen session
    void f_imprimir();                           ///< prints the list
    // The caller owns hoja and chooses the paper; the sheet is filled in place through the
    // reference, so it must outlive the call.
    void f_hoja(DataStore &hoja, nvo_caja::Papel papel);         ///< fills in its sheet as it will be printed

    // The controls are built in the order of declaration, each attaching itself to the window. The
    // tab numbers go up in tens, from 10 to 150, which leaves room to put a control in between.
    GroupBox      gb_filtrar   {*this, {.at = {23, 0, 4630, 432}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    StaticText    st_filtrofecha {*this, {.at = {50, 96, 300, 64}, .text = "Fechas:", .tag = "I:10756#", .align = Align::Right}};
    RadioButton   rb_semana    {*this, {.at = {370, 88, 560, 80}, .text = "La última semana", .tag = "I:10754#", .tab = 10}};
    RadioButton   rb_mes       {*this, {.at = {940, 88, 480, 80}, .text = "El último mes", .tag = "I:10755#", .tab = 20}};
    // Checked from the start, so a fresh window works with the dates in the two boxes and not with
    // a fixed period.
    RadioButton   rb_desde     {*this, {.at = {1430, 88, 300, 80}, .text = "Desde:", .tag = "I:10154#", .tab = 30, .checked = true}};
    uo_mask_fecha em_finicio   {*this, {.at = {1740, 80, 430, 92}, .size = -9, .tab = 40}};
    StaticText    st_hasta     {*this, {.at = {2180, 96, 200, 64}, .text = "hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha em_ffin      {*this, {.at = {2390, 80, 430, 92}, .size = -9, .tab = 50}};
    StaticText    st_caja      {*this, {.at = {50, 208, 300, 64}, .text = "Caja:", .tag = "I:10459#", .align = Align::Right}};
    // The prompt is fetched from idioma while the window is being constructed, so idioma has to be
    // ready before the window is created. The same holds for the two dropdowns below.
    uvo_dropdown  uo_1         {*this, {.at = {370, 196, 1000}, .tab = 60},
                                {"ddw_cajas", "caja_pk", "caja_desc", idioma->getitem({11502, "Seleccione la caja"})}};
    StaticText    st_1         {*this, {.at = {1380, 208, 350, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    uvo_dropdown  uo_2         {*this, {.at = {1740, 196, 1080}, .tab = 70},
                                {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11503, "Seleccione el almacén"})}};
    StaticText    st_usuario   {*this, {.at = {50, 320, 300, 64}, .text = "Usuario:", .tag = "I:10009#", .align = Align::Right}};
    uvo_dropdown  uo_3         {*this, {.at = {370, 308, 1360}, .tab = 80},
                                {"dw_listausuarios", "usu_pk", "compute_1", idioma->getitem({11504, "Seleccione el usuario"})}};
    CheckBox      cbx_descuadres {*this, {.at = {1770, 312, 1050, 80}, .text = "Cajas con descuadre", .tag = "I:10757#", .tab = 90}};
    PictureButton cb_listar    {*this, {.at = {2900, 72, 820, 108}, .text = "F2 - Aceptar", .tag = "I:10758#", .bold = true, .tab = 100,
                                        .isDefault = true}};
    PictureButton cb_limpiar   {*this, {.at = {2900, 188, 820, 108}, .text = "F4 - Limpiar", .tag = "I:10760#", .bold = true, .tab = 110}};
    PictureButton cb_1         {*this, {.at = {2900, 304, 820, 108}, .text = "Imprimir hoja de cierre", .tag = "I:10759#", .tab = 120,
                                        .once = true}};
    Imprimir      pb_imprimir  {*this, {.at = {3740, 72, 880, 108}, .tab = 130}};
    Cancelar      pb_salir     {*this, {.at = {3740, 188, 880, 108}, .tab = 140}};
    // Starts at 452, just under the filter frame, which ends at 0 + 432. Only one row can be
    // chosen, which is what lets the detail and the closing sheet speak of "the" session.
    uvo_dw_padre  dw_lista     {*this, {.at = {23, 452, 4630, 2300}, .tab = 150, .layout = "dw_listadoarqueos", .hscroll = true,
                                        .vscroll = true},
                                {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
private:
    void f_periodo();                            // writes the days of the chosen period into the boxes
    // Kept apart from the controls because these can be changed after a search, while the heading
    // has to describe the rows that are listed. A list of pairs keeps the texts in the order in
    // which they were added.
    QList<std::pair<QString, QString>> buscado;  // what was searched last: the texts of the printed heading, by name
};
