#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

struct str_tarifa_familia {
    long famart_pk = 0;
    Decimal porcentaje;                          ///< by how much the family's prices go up; below 0 they go down
};

/// Asks for a family and by how many percent its prices go up or down. Answers with a str_tarifa_familia.
class w_multitarifa_familia : public w_raiz {
public:
    w_multitarifa_familia();
    void open() override;

    StaticText   st_2   {*this, {.at = {40, 36, 1440, 64}, .text = "1. Elija la Familia:", .tag = "I:10810#", .color = 8388608}};
    uvo_dropdown uo_1   {*this, {.at = {40, 116, 1440}, .tab = 10}, {"dddw_familias", "famart_pk", "famart_desc"}};
    StaticText   st_3   {*this, {.at = {40, 264, 1440, 128},
                                 .text = "2. Elija el incremento/decremento de precio para todos los artículos:",
                                 .tag = "I:10811#", .color = 8388608}};
    DropDownList ddlb_1 {*this, {.at = {40, 408, 640, 380}, .tab = 20}};
    uvo_editmask em_1   {*this, {.at = {710, 404, 480, 96}, .tab = 30, .mask = "##0.00", .kind = int(MaskKind::Decimal)}};
    StaticText   st_5   {*this, {.at = {1205, 420, 75, 64}, .text = "%"}};
    Aceptar      pb_1   {*this, {.at = {540, 560, 460, 128}, .tab = 40}};
    Cancelar     pb_2   {*this, {.at = {1020, 560, 460, 128}, .tab = 50}};
private:
    void f_aceptar();
};
