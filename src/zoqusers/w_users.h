#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqrendimiento/uo_rendimiento.h"
#include "zoqusers/uo_ficha_usuario.h"

/// The users of the program: a list, the record of the one chosen in it, and what he and the others have sold.
class w_users : public w_raiz {
public:
    w_users();
    void open() override;
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;

    CheckBox     cbx_1      {*this, {.at = {55, 24, 1330, 80}, .text = "Mostrar solo los usuarios activos", .tag = "I:11216#", .tab = 20,
                                     .checked = true}};
    uvo_dw_padre dw_listausuarios {*this, {.at = {55, 116, 1400, 2490}, .tab = 10, .layout = "dw_listausuarios", .vscroll = true},
                                   {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Cancelar     pb_salir   {*this, {.at = {4068, 2634, 500, 128}, .tab = 70}};
    Tab          tab_1      {*this, {.at = {1500, 8, 3140, 2600}, .tab = 30}};

    Panel            tabpage_1  {tab_1, {.text = "Ficha", .tag = "I:149#"}};
    uo_ficha_usuario uo_1       {tabpage_1, {.at = {14, 20}, .tab = 30}};
    PictureButton    cb_nuevo   {tabpage_1, {.at = {23, 2330, 640, 128}, .text = "&Nuevo usuario", .tag = "I:11217#", .tab = 40,
                                             .picture = "recursos\\anadir.gif"}};
    Guardar          pb_guardar {tabpage_1, {.at = {679, 2330, 500, 128}, .text = "Guardar", .tag = "I:13#", .tab = 50}};
    PictureButton    cb_2       {tabpage_1, {.at = {1195, 2330, 640, 128}, .text = "Administrar cargos", .tag = "I:436#", .tab = 60}};

    uo_rendimiento   tabpage_2  {tab_1, {.text = "Rendimiento", .tag = "I:150#"}, "dw_rendimientousuario"};
    uo_rendimiento   tabpage_3  {tab_1, {.text = "Listados", .tag = "I:119#"}, "dw_listadorendimiento"};
private:
    void f_filtrar();                            // reads the list; shows its first user, unless the one shown is still in it
    void f_listar();
    void f_marcar();                             // marks the user shown in the list
    void f_accion(long fila);                    // shows the user of this row
    void f_rendimiento();                        // figures of the user shown, while their page is seen
    bool f_aceptar();                            // asks about changes; false: the record stays
    void f_nuevo();
};
