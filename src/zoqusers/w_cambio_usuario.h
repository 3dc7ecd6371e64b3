/*
 * Declares the login window and a variant of it that inherits the fields, buttons and checks and
 * differs in its constructor alone. Both answer through the same f_aceptar, so a change to it
 * affects both.
 */
#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_teclado.h"

/// A further user logs in at this terminal. Answers his key, or 0.
class w_loguear_usuario : public w_raiz {
public:
    w_loguear_usuario();
    void open() override;
    void f_aceptar();

    StaticText     st_explicacion {*this, {.at = {40, 16, 1100, 88}, .text = "Entrada de usuario", .tag = "I:11218#", .size = -12,
                                           .bold = true, .align = Align::Centre}};
    st_aviso       st_error    {*this, {.at = {40, 104, 1100, 64}, .align = Align::Centre}};
    StaticText     st_login    {*this, {.at = {40, 188, 360, 64}, .text = "Usuario", .tag = "I:10030#", .align = Align::Right}};
    SingleLineEdit em_login    {*this, {.at = {420, 172, 720, 96}, .limit = 8, .tab = 10}};
    StaticText     st_clave    {*this, {.at = {40, 308, 360, 64}, .text = "Clave", .tag = "I:10031#", .align = Align::Right}};
    SingleLineEdit sle_clave   {*this, {.at = {420, 292, 720, 96}, .password = true, .tab = 20}};
    // Not the default button: the key handlers of the two fields deal with Enter, which in the
    // login field must only move the focus.
    Aceptar        pb_aceptar  {*this, {.at = {120, 448, 460, 128}, .tab = 30, .isDefault = false}};
    Cancelar       pb_cancelar {*this, {.at = {600, 448, 460, 128}, .tab = 40}};
private:
    // Owned by the window and destroyed with it; the constructor fills it through f_teclado.
    std::unique_ptr<uo_teclado> teclado;
};

/// Another user logs in and takes over.
class w_cambio_usuario : public w_loguear_usuario {
public:
    w_cambio_usuario();
};
