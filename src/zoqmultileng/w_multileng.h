/*
 * Declares a window in which the user picks a language, searches its texts, corrects them in a
 * list and saves them. The controls are members that take the window as their parent, and are
 * constructed in the order written here, before the constructor's body links their events.
 */
#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Corrects the texts of the program, one language at a time. Saved texts show in every open window.
class w_multileng : public w_raiz {
public:
    w_multileng();
    void open() override;
    bool wf_guardar() override;
    bool wf_cambios_pendientes() override;
    // Deals with unsaved changes first. If they can't be saved, the former language stays in the
    // list and in the drop-down.
    void f_cambia_idioma(long pl_idioma_pk);
    // With nothing but blanks in the search box, the filter is taken off.
    void f_filtrar();

    StaticText     st_1       {*this, {.at = {0, 20, 480, 64}, .text = "Elija idioma:", .tag = "I:10261#", .size = -9,
                                       .align = Align::Right}};
    // Its idi_pk is what f_cambia_idioma() is given.
    uvo_dropdown   uo_1       {*this, {.at = {490, 8, 545}, .size = -9, .tab = 10},
                               {"dw_lista_idiomas", "idi_pk", "idi_desc", "", "idi_activo = 1"}};
    StaticText     st_2       {*this, {.at = {1042, 20, 407, 64}, .text = "Búsqueda:", .tag = "I:10266#", .size = -9,
                                       .align = Align::Right}};
    SingleLineEdit sle_1      {*this, {.at = {1454, 8, 1317, 92}, .size = -9, .tab = 20}};
    PictureButton  pb_2       {*this, {.at = {2789, 8, 119, 100}, .tab = 30, .picture = "recursos\\lupa.gif"}};
    uvo_dw_padre   dw_1       {*this, {.at = {0, 112, 3035, 1580}, .tab = 40, .layout = "dw_lista_multileng", .vscroll = true},
                               {.ib_enter_as_tab = true}};
    CommandButton  cb_guardar {*this, {.at = {2189, 1704, 402, 128}, .text = "&Guardar", .tag = "I:10106#", .size = -9, .tab = 50}};
    Cancelar       pb_1       {*this, {.at = {2601, 1704, 416, 128}, .size = -9, .tab = 60}};
private:
    bool guardadoSiQuiere();                     // asks about changes; false when saving them failed
    // Stays 0 until open() has called f_cambia_idioma().
    long il_idioma = 0;                          // the language whose texts are shown
};
