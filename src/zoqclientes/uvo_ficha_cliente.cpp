/*
 * Sets up the shared address record for customers, with their own layout and prefix.
 */
#include "zoqclientes/uvo_ficha_cliente.h"

uvo_ficha_cliente::uvo_ficha_cliente(Container &donde, const Face &face)
    : uvo_ficha_direccion(donde, {.at = {.width = 3080, .height = 1430}, .layout = "dw_fichacliente"}, "cli") {
    change(face);
    f_pagos();
}
