#pragma once
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_teclado.h"
#include "zoqusers/uo_titulo_usuario.h"

/// An amount of the count: small where the program knows it, large where it is typed.
class Importe_cuadre : public uvo_editmask {
public:
    Importe_cuadre(Container &ventana, int y, const char *texto, const char *traduccion)
        : uvo_editmask(ventana, {.at = {1180, y, 620, 96}, .size = -12, .background = rgb(235, 238, 243), .readOnly = true,
                                 .mask = "###,###,##0.00", .kind = int(MaskKind::Decimal)}),
          titulo(ventana, {.at = {360, y + 16, 800, 72}, .text = texto, .tag = traduccion}) {}
    StaticText titulo;
};

/// The short count: how much cash lies in the drawer. Descendants say what becomes of it.
class w_cuadre : public w_raiz {
public:
    void open() override;
    void f_guardar();

    StaticText    st_1 {*this, {.at = {40, 24, 1960, 108}, .text = "Cuadre de caja", .tag = "I:10762#", .size = -16, .bold = true,
                                .color = 16777215, .background = 128, .align = Align::Centre, .border = Border::Box}};
    uo_titulo_usuario uo_1 {*this, {.at = {40, 152, 1960, 104}}};
    Picture       p_4  {*this, {.at = {60, 300, 219, 192}, .picture = "recursos\\cashier.gif"}};
    Importe_cuadre em_5 {*this, 288, "Cambio inicial:", "I:10675#"};
    Importe_cuadre em_3 {*this, 396, "Vales generados:", "I:10683#"};
    Importe_cuadre em_4 {*this, 504, "Vales recibidos:", "I:10678#"};
    Importe_cuadre em_6 {*this, 612, "Gastos internos:", "I:10764#"};
    StaticText      st_2 {*this, {.at = {360, 768, 800, 104}, .text = "Efectivo:", .tag = "I:10677#", .size = -16, .bold = true}};
    uvo_editmask    em_1 {*this, {.at = {1180, 748, 620, 136}, .size = -18, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                  .kind = int(MaskKind::Decimal)}};
    StaticText      st_8 {*this, {.at = {40, 900, 1960, 84}, .text = "** TODO el efectivo en caja, incluyendo el CAMBIO INICIAL",
                                  .tag = "I:10763#", .bold = true, .color = 255, .background = 16777215, .align = Align::Centre,
                                  .border = Border::Box}};
    StaticText      st_3 {*this, {.at = {360, 1020, 800, 104}, .text = "Tarjeta:", .tag = "I:10679#", .size = -16, .bold = true}};
    uvo_editmask    em_2 {*this, {.at = {1180, 1000, 620, 136}, .size = -18, .bold = true, .tab = 20, .mask = "###,###,##0.00",
                                  .kind = int(MaskKind::Decimal), .range = "~"}}; // below 0 when more was given back than taken in
    Aceptar_tactil  pb_1 {*this, {.at = {540, 1180, 460, 264}, .tab = 30}};
    Cancelar_tactil pb_2 {*this, {.at = {1040, 1180, 460, 264}, .tab = 50}};
    uo_cifras       uo_2 {*this, {.at = {2060, 288, 1140, 1156}, .visible = false}};       // for touch screens
protected:
    w_cuadre();
    virtual bool f_anotar() = 0;                 ///< stores the count; false leaves it on the screen
    str_resumencaja sesion;
private:
    void f_mostrar();
};

/// The short count that ends the session.
class w_pre_cerrarcaja : public w_cuadre {
public:
    w_pre_cerrarcaja();
protected:
    bool f_anotar() override;
};

/// The short count of a partial closing, which notes what was missing in the drawer by then.
class w_pre_cerrarcaja_x : public w_cuadre {
public:
    w_pre_cerrarcaja_x();
    void open() override;
protected:
    bool f_anotar() override;
};
