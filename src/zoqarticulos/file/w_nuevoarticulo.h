/*
 * Declares the window that takes a new article in three steps: its data, its supplier, and the
 * terms of that supplier. The three data windows are read together by f_guardar, which runs when
 * pb_guardar is clicked.
 */
#pragma once
#include "zoqarticulos/file/uvo_ficha_articulo.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"

/// Asks for a new article, and for its first supplier. Answers with its key.
class w_nuevoarticulo : public w_raiz {
public:
    w_nuevoarticulo();
    void open() override;
    void f_guardar();

    StaticText         st_1        {*this, {.at = {32, 20, 1500, 72}, .text = "1. Rellene los datos del artículo.", .tag = "I:10634#",
                                            .size = -10, .bold = true}};
    uvo_ficha_articulo dw_articulo {*this, {.at = {32, 104}, .tab = 10}};
    StaticText         st_2        {*this, {.at = {32, 1300, 1480, 72}, .text = "2. Elija un proveedor para el nuevo artículo.",
                                            .tag = "I:10632#", .size = -10, .bold = true}};
    // One supplier can be chosen; f_guardar takes the current row, which open() sets to the first.
    uvo_dw_padre       dw_2        {*this, {.at = {32, 1384, 1460, 700}, .tab = 20, .layout = "dw_listaproveedores", .vscroll = true},
                                    {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText         st_3        {*this, {.at = {1520, 1300, 1580, 72}, .text = "3. Complete esta información complementaria.",
                                            .tag = "I:10633#", .size = -10, .bold = true}};
    // Holds a single row with the supplier's reference, price and stock. A price or stock above
    // zero here takes precedence over the one in dw_articulo.
    uvo_dw_padre       dw_ficha    {*this, {.at = {1520, 1384, 1600, 380}, .border = Border::None, .tab = 30, .layout = "ds_pro_articulo"},
                                    {.ib_enter_as_tab = true}};
    // Shows why a save was refused, for a missing description or a repeated supplier reference,
    // while the forms stay open.
    st_aviso           st_4        {*this, {.at = {1520, 1790, 1580, 140}, .wrap = true}};
    Aceptar            pb_guardar  {*this, {.at = {2130, 1956, 480, 128}, .tab = 50}};
    Cancelar           pb_cancelar {*this, {.at = {2630, 1956, 480, 128}, .tab = 60}};
private:
    void f_proponer(const QString &columna);     // works out the other prices after this one was typed
    // The last price proposed, 0 if none; an art_pvp that differs from it counts as typed by the
    // user.
    Decimal id_propuesto;
};
