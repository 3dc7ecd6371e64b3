#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Chooses the language of the program. Every open window changes to it at once.
class w_idioma : public w_raiz {
public:
    w_idioma();
    void open() override;
    void f_aceptar();

    uvo_dw_padre dw_1 {*this, {.at = {0, 0, 832, 1072}, .border = Border::None, .tab = 10, .layout = "dw_idiomas", .vscroll = true}};
    Aceptar      pb_1 {*this, {.at = {343, 1076, 416, 128}, .size = -9, .tab = 20}};
    Cancelar     pb_2 {*this, {.at = {773, 1076, 416, 128}, .size = -9, .tab = 30}};
    Picture      p_2  {*this, {.at = {832, 0, 411, 196}, .picture = "recursos\\mapamundi.gif"}};
};
