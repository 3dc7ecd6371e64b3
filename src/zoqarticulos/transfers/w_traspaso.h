/*
 * Lays out the transfer form and puts it in a window of its own. uo_traspaso holds the controls,
 * the list and the flags of one transfer, and the form is worked from top to bottom: direction,
 * the two warehouses, articles, then the buttons. w_traspaso keeps no data about the transfer; it
 * hands each code it receives to the panel. Since the panel accepts any container, what belongs to
 * a transfer should stay in uo_traspaso and not move to the window.
 */
#pragma once
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

/// Books goods that arrive from another warehouse, or leave for one: they are scanned or searched, then booked at once, with a note to go
/// along.
class uo_traspaso : public uo_contenedor {
public:
    uo_traspaso(Container &donde, const Face &face = {});
    bool f_guardar() override;                   ///< books the goods
    long f_imprimir() override;
    long f_borrar() override;                    ///< empties the list, for the next transfer
    void f_leido(const QString &codigo);         ///< adds one piece of what was scanned

    StaticText    st_13 {*this, {.at = {32, 4, 2345, 108}, .text = "Traspaso de artículos entre almacenes", .tag = "I:10600#", .size = -16,
                                 .bold = true}};
    // Starts checked, so f_entrada() is true until the user chooses rb_2.
    RadioButton   rb_1  {*this, {.at = {187, 208, 786, 80}, .text = "Entrada de material", .tag = "I:10602#", .bold = true,
                                 .checked = true}};
    RadioButton   rb_2  {*this, {.at = {1275, 208, 786, 80}, .text = "Salida de material", .tag = "I:10608#", .bold = true}};
    GroupBox      gb_2  {*this, {.at = {32, 132, 2345, 204}, .text = "1 - Seleccione el tipo de traspaso", .tag = "I:10601#"}};
    // Starts without text, as st_12 does, because the roles of the two lists depend on the
    // direction: for an entry the goods come from uo_9 to uo_8, for an exit they go from uo_8 to
    // uo_9.
    StaticText    st_11 {*this, {.at = {187, 460, 650, 76}, .bold = true}};
    // The warehouse whose stock is changed
    uvo_dropdown  uo_8  {*this, {.at = {850, 444, 1100}, .tab = 10}, {"dd_almacenes", "alm_pk", "alm_nombre"}};
    StaticText    st_12 {*this, {.at = {187, 588, 650, 76}, .bold = true}};
    uvo_dropdown  uo_9  {*this, {.at = {850, 572, 1100}, .tab = 20}, {"dd_almacenes", "alm_pk", "alm_nombre"}};      // the other warehouse
    GroupBox      gb_3  {*this, {.at = {32, 364, 2345, 348}, .text = "2 - Seleccione los almacenes ORIGEN y DESTINO", .tag = "I:10603#"}};
    uo_buscaarticulo uo_1 {*this, {.at = {279, 820}, .tab = 30}};
    StaticText    st_1  {*this, {.at = {168, 956, 334, 64}, .text = "Cód barras:", .tag = "I:10607#", .align = Align::Right}};
    uvo_editmask  em_1  {*this, {.at = {512, 940, 603, 92}, .align = Align::Left, .limit = 20, .tab = 40}};
    CommandButton cb_1  {*this, {.at = {1783, 936, 439, 100}, .text = "INCLUIR", .tag = "I:11284#", .tab = 50, .isDefault = true}};
    st_aviso      st_2  {*this, {.at = {187, 1052, 2035, 64}}};
    GroupBox      gb_1  {*this, {.at = {32, 748, 2345, 388},
                                 .text = "3 - Introduzca los artículos que desee traspasar al almacén", .tag = "I:10606#"}};
    uvo_dw_padre  dw_1  {*this, {.at = {32, 1160, 2345, 1264}, .tab = 60, .layout = "dwe_traspaso", .vscroll = true},
                         {.ib_enter_baja = true}};
    CommandButton pb_2  {*this, {.at = {87, 2496, 416, 128}, .text = "&Traspasar", .tag = "I:11285#", .tab = 70, .once = true}};
    CommandButton pb_3  {*this, {.at = {690, 2496, 416, 128}, .text = "&Limpiar", .tag = "I:10354#", .tab = 80}};
    CommandButton pb_5  {*this, {.at = {1294, 2496, 416, 128}, .text = "&Imprimir", .tag = "I:10490#", .tab = 90, .once = true}};
    CommandButton pb_1  {*this, {.at = {1897, 2496, 416, 128}, .text = "&Cancelar", .tag = "I:10119#", .tab = 100, .isCancel = true}};
    GroupBox      gb_4  {*this, {.at = {32, 2428, 2345, 252}}};
private:
    // Reads the button at each call. No copy of the direction is kept that could differ from what
    // the form shows.
    bool f_entrada() const { return rb_1.checked(); }
    void f_sentido();
    void f_incluir();
    bool ib_se_ha_traspasado = false;            ///< the lines have been booked
    bool ib_cambiado = false;                    ///< quantities or warehouses were changed after that
};

class w_traspaso : public w_raiz, public ConLector {
public:
    w_traspaso() { change({.width = 2441, .height = 2792, .title = "Traspaso de artículos", .tag = "I:10574#", .kind = Kind::Response}); }
    // This uo_1 is the whole panel, not the article box that has the same name inside uo_traspaso.
    void f_leido(const QString &codigo) override { uo_1.f_leido(codigo); }
    // Gives the same answer for every code, without looking at it.
    bool f_se_queda(const QString &) override { return false; }
    // The panel starts at the corner of the window, so the window has to be larger than its
    // outermost frames: they end at 32 + 2345 = 2377 across and 2428 + 252 = 2680 down, within
    // 2441 and 2792.
    uo_traspaso uo_1 {*this, {.at = {0, 0}, .tab = 80}};
};
