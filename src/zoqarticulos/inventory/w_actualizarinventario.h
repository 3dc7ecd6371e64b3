#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Opened after a count that left articles of several suppliers whose goods don't add up to the stock: the user shares it out among them.
class w_actualizarinventario : public w_raiz {
public:
    w_actualizarinventario();
    void open() override;
    bool wf_guardar() override;

    StaticText   st_informacion {*this, {.at = {32, 24, 3860, 72},
                                         .text = "Los siguientes artículos necesitan ser actualizados para cuadrar el almacen.",
                                         .tag = "I:10609#"}};
    uvo_dw_padre dw_1 {*this, {.at = {32, 108, 3860, 1500}, .tab = 10, .layout = "dw_actualizarinventario", .vscroll = true},
                       {.ib_enter_as_tab = true, .ib_ordenable = false}};
    Aceptar      pb_1 {*this, {.at = {2990, 1632, 440, 128}, .tab = 20}};
    Cancelar     pb_2 {*this, {.at = {3450, 1632, 440, 128}, .tab = 30}};
};
