#pragma once
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

/// Begins a register session with the cash that lies in the drawer. The sale window follows.
class w_abrircaja : public w_raiz {
public:
    w_abrircaja();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_abrir();

    Picture       p_4         {*this, {.at = {60, 16, 219, 172}, .picture = "recursos\\cashier.gif"}};
    StaticText    st_titulo   {*this, {.at = {389, 32, 1061, 124}, .text = "ABRIR CAJA", .tag = "I:10728#", .size = -22, .bold = true}};
    StaticText    st_user     {*this, {.at = {60, 212, 374, 64}, .text = "Usuario:", .tag = "I:10009#", .align = Align::Right}};
    StaticText    st_nombre   {*this, {.at = {457, 212, 1180, 64}, .bold = true}};
    StaticText    st_inicial  {*this, {.at = {60, 348, 374, 64}, .text = "Saldo inicial", .tag = "I:10729#", .align = Align::Right}};
    uvo_editmask  sle_inicial {*this, {.at = {457, 300, 1180, 156}, .size = -20, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                       .kind = int(MaskKind::Decimal)}};
    PictureButton pb_2        {*this, {.at = {60, 484, 780, 116}, .text = " F1   &Abrir caja", .tag = "I:10730#", .bold = true, .tab = 20, .isDefault = true,
                                       .picture = "recursos\\teclaf.gif"}};
    PictureButton pb_3        {*this, {.at = {857, 484, 780, 116}, .text = "Esc   &Cancelar", .tag = "I:10731#", .bold = true, .tab = 30, .isCancel = true,
                                       .picture = "recursos\\teclaf.gif"}};
};
