#pragma once
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_ficha_usuario.h"

/// The people who work with the program: a list to choose from, and the record of the chosen one.
class w_users : public w_raiz {
public:
    w_users();
    void open() override;
    bool wf_cambios_pendientes() override;
    long wf_guardar() override;

    CheckBox         cbx_1      {*this, {.at = {55, 24, 1330, 80}, .text = "Mostrar solo los usuarios activos", .tag = "I:11216#", .tab = 20, .checked = true}};
    uvo_dw_padre     dw_listausuarios {*this, {.at = {55, 116, 1400, 2490}, .tab = 10, .layout = "dw_listausuarios", .vscroll = true},
                                       {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uo_ficha_usuario uo_1       {*this, {.at = {1500, 20}, .tab = 30}};
    PictureButton    cb_nuevo   {*this, {.at = {1509, 1680, 640, 128}, .text = "&Nuevo usuario", .tag = "I:11217#", .tab = 40, .picture = "recursos\\anadir.gif"}};
    PictureButton    pb_guardar {*this, {.at = {2165, 1680, 500, 128}, .text = "Guardar", .tag = "I:13#", .tab = 50, .picture = "recursos\\guardar.gif"}};
    PictureButton    cb_2       {*this, {.at = {2681, 1680, 640, 128}, .text = "Administrar cargos", .tag = "I:436#", .tab = 60}};
    PictureButton    pb_salir   {*this, {.at = {4068, 2478, 500, 128}, .text = "&Cancelar", .tag = "I:10119#", .tab = 70, .isCancel = true,
                                 .picture = "recursos\\cancelar.gif"}};
private:
    void f_filtrar();                            // and shows the first one found, unless the one at hand is among them
    void f_listar();
    void f_marcar();                             // the one at hand, in the list
    void f_accion(long fila);                    // the user goes to this row
    bool f_aceptar();                            // the record at hand may go
    void f_nuevo();
};
