#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// The record of a user with his photo and, in shops with several warehouses, those in which he works. His password is never shown: what is
/// typed becomes the new one.
class uo_ficha_usuario : public uo_contenedor {
public:
    uo_ficha_usuario(Container &donde, const Face &face = {});

    void f_init(long pl_usu_pk);                 ///< 0: a new user, who gets a customer record too
    bool f_hay_cambios();
    bool f_guardar() override;                   ///< saves all of it or nothing; the user is told why not
    long il_usu_pk = 0;

    StaticText          st_clave  {*this, {.at = {1548, 846, 470, 64}, .text = "Contraseña:", .tag = "I:49#", .align = Align::Right}};
    SingleLineEdit      sle_clave {*this, {.at = {2020, 840, 400, 68}, .password = true, .tab = 20}};
    uvo_ficha_direccion dw_1      {*this, {.at = {0, 0, 3080, 1056}, .tab = 10, .layout = "dw_fichausuario"}, "usu"};
    Picture             p_1       {*this, {.at = {9, 1080, 658, 532}, .border = Border::Box, .originalSize = true,
                                   .pointer = Pointer::Hand}};
    uvo_dw_padre        dw_2      {*this, {.at = {1528, 1080, 937, 532}, .layout = "dw_almacenes_usuario_ra", .vscroll = true}};
    PictureButton       pb_2      {*this, {.at = {2480, 1080, 588, 128}, .text = "&Altas de almacenes", .tag = "I:11659#", .tab = 30}};
private:
    bool f_validar();
    void f_marcar_login(bool es_de_otro);        // marks the login as taken, until the record is saved
    void f_almacenes();
    void f_elegir_foto();
};
