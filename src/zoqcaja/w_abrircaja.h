#pragma once
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_numerico.h"

/// Begins a register session with the cash that lies in the drawer. The sale window follows, for who may sell.
class w_apertura : public w_raiz {
public:
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_abrir();

    Picture       p_4        {*this, {.at = {60, 16, 219, 172}, .picture = "recursos\\cashier.gif"}};
    StaticText    st_titulo  {*this, {.at = {389, 32, 1061, 124}, .text = "ABRIR CAJA", .tag = "I:10728#", .size = -22, .bold = true}};
    StaticText    st_user    {*this, {.at = {23, 212, 480, 64}, .text = "Usuario:", .tag = "I:10009#", .align = Align::Right}};
    StaticText    st_nombre  {*this, {.at = {526, 212, 1111, 64}, .bold = true}};
    StaticText    st_inicial {*this, {.at = {23, 348, 480, 64}, .align = Align::Right}};
    PictureButton pb_2       {*this, {.tab = 20, .isDefault = true}};
    PictureButton pb_3       {*this, {.tab = 30, .isCancel = true}};
protected:
    explicit w_apertura(const char *ventana_de_venta);
    virtual Decimal f_saldo() const = 0;         ///< the cash that was typed
private:
    const char *const ventas;
};

class w_abrircaja : public w_apertura {
public:
    w_abrircaja();
    void open() override;
    uvo_editmask sle_inicial {*this, {.at = {526, 300, 1111, 156}, .size = -20, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                      .kind = int(MaskKind::Decimal)}};
protected:
    Decimal f_saldo() const override { return sle_inicial.amount(); }
};

/// The window w_abrircaja for touch screens.
class w_abrircaja_tactil : public w_apertura {
public:
    w_abrircaja_tactil();
    long key(Key tecla, Modifiers con) override;                 ///< a real keyboard types into the keypad
    uo_numerico uo_1 {*this, {.at = {60, 348, 1499, 1260}, .tab = 10}};
protected:
    Decimal f_saldo() const override { return uo_1.f_visible(); }
};
