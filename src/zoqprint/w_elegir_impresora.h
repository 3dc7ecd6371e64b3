#pragma once
#include "zoqkernel/windows/w_raiz.h"

/// Asks where a report of the register goes. Answers 2 for the printer of receipts, 1 for that of listings, 0 when it isn't to be printed.
class w_elegir_impresora : public w_raiz {
public:
    w_elegir_impresora();
    long key(Key tecla, Modifiers) override;

    StaticText    st_titulo   {*this, {.at = {0, 24, 1221, 124}, .text = "IMPRESORA", .tag = "I:11106#", .size = -22, .bold = true,
                                       .align = Align::Centre}};
    PictureButton cb_1        {*this, {.at = {55, 188, 1116, 116}, .text = "F1   Impresora de tickets", .tag = "I:11107#", .bold = true,
                                       .tab = 10, .picture = "recursos\\teclaf.gif"}};
    PictureButton cb_2        {*this, {.at = {55, 328, 1116, 116}, .text = "F2   Impresora de listados", .tag = "I:11108#", .bold = true,
                                       .tab = 20, .picture = "recursos\\teclaf.gif"}};
    PictureButton cb_cancelar {*this, {.at = {55, 468, 1116, 116}, .text = "ESC             CANCELAR", .tag = "I:11109#", .bold = true,
                                       .tab = 30, .isCancel = true, .picture = "recursos\\teclaf.gif"}};
};
