/*
 * Lays out the window in which the counts are filtered, listed, saved and printed. The controls
 * are built by their member initialisers, in the order in which they stand here, before the body
 * of the constructor runs. The two drop-downs take their texts from `idioma` at that moment, so it
 * must exist before a window is made. `wf_guardar()` overrides the save of the ancestor.
 */
#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// Turns the counts of hand-held terminals into stock. Rows that the filter hides wait.
class w_inventario_pda : public w_raiz {
public:
    w_inventario_pda();
    void open() override;
    bool wf_guardar() override;

    StaticText    st_1 {*this, {.at = {50, 88, 285, 64}, .text = "Familia:", .tag = "I:10497#"}};
    // The second and third names are columns of the list: the key and the text to show. The last
    // text is the choice that doesn't narrow the list.
    uvo_dropdown  uo_1 {*this, {.at = {340, 76, 800, 900}, .tab = 50},
                        {"dw_listafamilias", "famart_pk", "famart_desc", idioma->getitem({11510, "Todas las familias"})}};
    StaticText    st_2 {*this, {.at = {50, 212, 285, 64}, .text = "Almacén:", .tag = "I:10543#"}};
    uvo_dropdown  uo_2 {*this, {.at = {340, 200, 800, 900}, .tab = 60},
                        {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11494, "Todos los almacenes"})}};
    Buscar        pb_aceptar  {*this, {.at = {1200, 68, 470, 112}, .tab = 20}};
    Imprimir      pb_imprimir {*this, {.at = {1200, 192, 470, 112}, .tab = 30}};
    GroupBox      gb_filtrar  {*this, {.at = {23, 0, 1680, 332}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    StaticText    st_aviso3   {*this, {.at = {1760, 76, 1210, 200},
                                       .text = "Cuando haya realizado los cambios en el stock, presione este botón.", .tag = "I:332#",
                                       .wrap = true}};
    Guardar       pb_1        {*this, {.at = {2990, 104, 630, 128}, .text = "Actualizar &stock", .tag = "I:319#", .tab = 40}};
    GroupBox      gb_guardar  {*this, {.at = {1730, 0, 1920, 332}, .text = "Guardar cambios", .tag = "I:10668#", .bold = true}};
    // `isCancel` ties Escape to this button.
    PictureButton pb_cerrar   {*this, {.at = {3800, 104, 560, 128}, .text = "Cerrar", .tag = "I:10496#", .tab = 45, .isCancel = true,
                                       .picture = "recursos\\salir.gif"}};
    st_aviso      st_aviso2   {*this, {.at = {50, 344, 4300, 64}}};
    // It comes first in the tab order, before the buttons and filters, and Enter moves on like
    // Tab, so counts can be gone through from the keyboard.
    uvo_dw_padre  dw_inventario {*this, {.at = {23, 416, 4380, 2060}, .tab = 10, .layout = "dw_pda_inventario", .vscroll = true},
                                 {.ib_enter_as_tab = true}};
private:
    void f_listar();
};
