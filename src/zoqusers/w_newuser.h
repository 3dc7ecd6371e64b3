/*
 * Declares the window for a new user, which hosts the same record component as the user list and
 * leaves validating and saving to it.
 */
#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_ficha_usuario.h"

/// The record of a new user. Answers his key, or 0.
class w_newuser : public w_raiz {
public:
    w_newuser();
    void open() override;

    StaticText       st_titulo   {*this, {.at = {40, 24, 2300, 84}, .text = "Ficha del nuevo usuario", .tag = "I:209#", .size = -14,
                                          .bold = true}};
    // Cut to the height of dw_1: it ends at 128 + 1056 = 1184, just above the buttons at 1200.
    uo_ficha_usuario uo_1        {*this, {.at = {14, 128, 3080, 1056}, .tab = 10}};
    Aceptar          pb_aceptar  {*this, {.at = {2130, 1200, 460, 128}, .text = "Aceptar", .tag = "I:10002#", .tab = 20}};
    Cancelar         pb_cancelar {*this, {.at = {2610, 1200, 460, 128}, .text = "Cancelar", .tag = "I:10003#", .tab = 30}};
};
