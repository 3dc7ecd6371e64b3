#pragma once
#include "zoqarticulos/uo_resumen_articulo.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

/// Makes units of a composite article ahead of their sale. Opened with its key; answers 1 when some have been made.
class w_producir : public w_raiz {
public:
    w_producir();
    void open() override;
    bool closequery() override;                  ///< asks whether typed units shall be made

    uo_resumen_articulo uo_1    {*this, {.at = {78, 0}}};
    StaticText    st_1 {*this, {.at = {91, 464, 690, 76}, .text = "Cantidad a producir:", .tag = "I:10594#", .bold = true}};
    uvo_editmask  em_cantidad {*this, {.at = {800, 436, 600, 124}, .size = -14, .bold = true, .tab = 10, .range = "~"}};
    GroupBox      gb_1 {*this, {.at = {20, 600, 1700, 980}, .text = "Artículos que restarán su stock", .tag = "I:10595#", .bold = true,
                                .color = 255}};
    uvo_dw_padre  dw_1 {*this, {.at = {50, 680, 1640, 864}, .tab = 20, .layout = "dw_producir_ra", .vscroll = true}};
    Aceptar       pb_3 {*this, {.at = {710, 1610, 490, 128}, .tab = 30}};
    Cancelar      pb_4 {*this, {.at = {1230, 1610, 490, 128}, .tab = 40}};
private:
    void f_producir();
    bool ib_hecho = false;
    const long il_art_pk = parameter().number();
};
