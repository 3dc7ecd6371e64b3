#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Chooses any number of warehouses; a click chooses one or takes it back. Opened with the keys of those chosen already, answers with the
/// keys chosen then, both as a str_parametros_ventana.
class w_seleccion_almacenes : public w_raiz {
public:
    w_seleccion_almacenes();
    void open() override;

    StaticText   st_1 {*this, {.at = {40, 32, 1240, 72}, .text = "Almacenes", .tag = "I:11657#", .bold = true}};
    uvo_dw_padre dw_1 {*this, {.at = {40, 116, 1240, 1280}, .tab = 10, .layout = "dd_almacenes", .vscroll = true}};
    Aceptar      pb_1 {*this, {.at = {40, 1428, 600, 128}, .text = "Aceptar", .tag = "I:10002#", .tab = 20}};
    Cancelar     pb_2 {*this, {.at = {680, 1428, 600, 128}, .text = "Cancelar", .tag = "I:10003#", .tab = 30}};
};
