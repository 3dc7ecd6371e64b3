#pragma once
#include "zoqkernel/texto_numerado.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/st_uo_transparent.h"
#include "zoqkernel/windows/w_raiz.h"

/// What the shop does before somebody logs in, and once he has. zoqmain/abrir_tienda.cpp says it; the login window knows only when.
extern void (*prepararTienda)();
extern void (*abrirTienda)();

/// The first window: the user logs in, and his session begins.
class w_login : public w_raiz {
public:
    w_login();
    void open() override;
    void close() override;
    void f_aceptar();

    Picture           p_1         {*this, {.at = {41, 12, 1787, 348}, .border = Border::Box, .picture = "recursos\\logo.gif"}};
    // The shop's name, where there is no logo
    StaticText        st_tienda   {*this, {.at = {41, 120, 1787, 180}, .size = -24, .bold = true, .align = Align::Centre}};
    st_uo_transparent st_appname  {*this, {.at = {14, 412, 878, 80}, .size = -12, .bold = true}};
    // The web page with help
    Hyperlink         st_1        {*this, {.at = {14, 492, 878, 64}, .underline = true, .color = 16711680, .align = Align::Centre}};
    DataWindow        dw_1        {*this, {.at = {18, 560, 873, 240}, .border = Border::None, .layout = "dwe_reloj"}};
    StaticText        sle_version {*this, {.at = {14, 952, 357, 76}, .text = "Versión", .tag = "I:10058#", .border = Border::Box}};
    CommandButton     cb_idioma   {*this, {.at = {393, 936, 485, 92}, .text = "Cambiar &Idioma", .tag = "I:11469#", .visible = false,
                                           .tab = 50}};
    GroupBox          gb_login    {*this, {.at = {905, 388, 922, 640}, .text = "Inicio de sesión", .tag = "I:11172#"}};
    StaticText        st_usuario  {*this, {.at = {969, 456, 402, 60}, .text = "Usuario", .tag = "I:10030#"}};
    StaticText        st_clave    {*this, {.at = {1403, 456, 402, 60}, .text = "Clave", .tag = "I:10031#"}};
    SingleLineEdit    sle_usuario {*this, {.at = {960, 524, 402, 92}, .limit = 8, .tab = 10}};
    SingleLineEdit    sle_clave   {*this, {.at = {1394, 524, 402, 92}, .password = true, .tab = 20}};
    st_aviso          st_error    {*this, {.at = {960, 624, 837, 64}}};
    Aceptar_tactil    cb_aceptar  {*this, {.at = {974, 708, 379, 300}, .tab = 30, .isDefault = false}};
    Cancelar_tactil   cb_cancelar {*this, {.at = {1408, 708, 379, 300}, .tab = 40}};

private:
    void f_rechazar(Mensaje texto);
    bool ib_entrando = false;
};
