#pragma once
#include "zoqkernel/windows/w_raiz.h"

/// Shows how far a long run has come. Whoever opens it says what is done, moves the bar and closes it.
class w_barra : public w_raiz {
public:
    w_barra() { change({.width = 1779, .height = 380, .kind = Kind::Popup, .titleBar = false, .controlMenu = false}); }

    StaticText  texto {*this, {.at = {50, 48, 1682, 144}, .text = "Actualizando Lista...", .tag = "I:11155#", .size = -12, .bold = true}};
    ProgressBar hpb_1 {*this, {.at = {46, 260, 1687, 80}}};
    GroupBox    gb_1  {*this, {.at = {14, 0, 1751, 364}}};
};
