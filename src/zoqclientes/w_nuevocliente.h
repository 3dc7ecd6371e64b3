/*
 * Declares the window that takes a new customer: the record to fill in, with one button to store
 * it and one to cancel. Edits raise a flag that makes closing ask first, and a successful save is
 * what closes the window with an answer.
 */
#pragma once
#include "zoqclientes/uvo_ficha_cliente.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Registers a customer and answers with his code. Without an answer nobody was registered.
class w_nuevocliente : public w_raiz {
public:
    w_nuevocliente();
    void open() override;
    bool closequery() override;

    Picture           p_1        {*this, {.at = {32, 8, 151, 108}, .picture = "recursos\\clientes.gif"}};
    StaticText        st_titulo  {*this, {.at = {200, 24, 2300, 84}, .text = "Alta de un nuevo cliente", .tag = "I:10812#", .size = -14,
                                          .bold = true}};
    uvo_ficha_cliente dw_ficha   {*this, {.at = {14, 128}, .tab = 10}};
    // Not the default button, so that Enter pressed in the form does not store a half-filled
    // record.
    Aceptar           pb_guardar {*this, {.at = {2130, 1572, 460, 128}, .tab = 20, .isDefault = false}};
    Cancelar          pb_salir   {*this, {.at = {2610, 1572, 460, 128}, .tab = 30}};
private:
    void f_guardar();
    bool ib_cambios = false;                     // something has been typed
};
