#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// The permissions of each profile of users. The profile SUPER may do everything, and can't be changed here.
class w_perfiles : public w_raiz {
public:
    w_perfiles();
    void open() override;

    RadioButton     rb_modificar {*this, {.at = {60, 60, 1100, 80}, .text = "Modificar el siguiente perfil", .tag = "I:97#", .tab = 10,
                                          .checked = true}};
    uvo_dropdown    uo_1         {*this, {.at = {120, 160, 960}, .tab = 20}, {"dddw_perfiles", "perf_pk", "perf_desc", "", "perf_pk > 1"}};
    RadioButton     rb_nuevo     {*this, {.at = {60, 360, 1100, 80}, .text = "Crear un nuevo perfil", .tag = "I:98#", .tab = 30}};
    SingleLineEdit  sle_nuevo    {*this, {.at = {120, 460, 960, 92}, .enabled = false, .limit = 20, .tab = 40}};
    GroupBox        gb_permisos  {*this, {.at = {1200, 20, 1700, 1700}, .text = "Lista de permisos", .tag = "I:99#", .bold = true}};
    uvo_dw_padre    dw_listapermisos {*this, {.at = {1240, 110, 1620, 1570}, .tab = 50, .layout = "dw_listapermisos", .vscroll = true},
                                      {.ib_ordenable = false}};
    StaticText      st_1         {*this, {.at = {60, 1630, 1100, 70}, .text = "* Menú", .tag = "I:11940#"}};
    Aceptar_tactil  cb_aceptar   {*this, {.at = {180, 1240, 379, 300}, .tab = 60}};
    Cancelar_tactil cb_cancelar  {*this, {.at = {640, 1240, 379, 300}, .tab = 70}};

private:
    void f_cargar_perfil(long pl_perf_pk);
    bool f_guardar_perfil(long pl_perf_pk, const QString &ps_nuevo = "");
    void f_nuevo();
    bool f_guardar_nuevo();
    bool f_soltar();                             // saves what is ticked now, or gives it up

    long il_perfil = 0;                          // the profile whose ticks are shown; 0: a new one
    long il_elegido = 0;                         // the profile in the drop-down
    bool ib_cambio = false;
};
