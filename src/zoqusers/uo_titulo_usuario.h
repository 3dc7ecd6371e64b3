#pragma once
#include "zoqkernel/windows/uo_contenedor.h"

/// The name of the user who works here, at first that of whoever has logged in. The host says what a click on it does.
class uo_titulo_usuario : public uo_contenedor {
public:
    uo_titulo_usuario(Container &donde, const Face &face = {});

    void f_init(long pl_usu_pk);                 ///< shows this user; no name when there is none
    long il_usu_pk = 0;
    QString is_nombre_usuario, is_dni;           ///< "7 - RUIZ MORA, ANA", and the identity number
    Event<void()> ue_clicked {*this};

    StaticText st_identificacion {*this, {.at = {9, 16, 431, 72}, .text = "Identificación", .tag = "I:11262#", .bold = true}};
    Picture    p_2               {*this, {.at = {448, 10, 96, 84}, .picture = "recursos\\usuario.gif"}};
    StaticText dw_user           {*this, {.at = {558, 16, 0, 72}, .bold = true, .pointer = Pointer::Hand}};
};
