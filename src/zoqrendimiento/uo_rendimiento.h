#pragma once
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// The sales of users in a period and how their registers came out: of one user on a sheet, or of all in a list. It prints what it shows.
class uo_rendimiento : public uo_contenedor {
public:
    uo_rendimiento(Container &donde, const Face &face, const char *lista);
    void f_init(long pl_usu_pk = 0);             ///< chooses a user; 0: all
    long f_abrirlo() override; ///< reads the figures of the chosen period; 0 when that is none, and the figures before stay
    long f_imprimir() override;

    StaticText    st_rendimientode {*this, {.at = {14, 12, 3050, 112}, .size = -16, .bold = true, .align = Align::Centre}};
    RadioButton   rb_nofiltrar {*this, {.at = {60, 212, 1500, 80}, .text = "No filtrar. Mostrar todas las estadísticas.", .tag = "I:288#",
                                        .tab = 10}};
    RadioButton   rb_filtrar   {*this, {.at = {60, 324, 330, 80}, .text = "Desde:", .tag = "I:10154#", .tab = 20,
                                        .checked = true}};
    uo_mask_fecha em_finicio   {*this, {.at = {400, 312, 430, 92}, .size = -9, .tab = 30}};
    StaticText    st_hasta     {*this, {.at = {840, 324, 250, 64}, .text = "Hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha em_ffin      {*this, {.at = {1100, 312, 430, 92}, .size = -9, .tab = 40}};
    Buscar        cb_mostrar   {*this, {.at = {2030, 248, 480, 128}, .tab = 50, .isDefault = true}};
    Imprimir      pb_imprimir  {*this, {.at = {2530, 248, 480, 128}, .tab = 60}};
    GroupBox      gb_filtrar   {*this, {.at = {14, 136, 3050, 316}, .text = "Filtrar", .tag = "I:10327#", .bold = true, .color = 255}};
    uvo_dw_padre  dw_rendimiento {*this, {.at = {14, 476, 3050, 1930}, .tab = 70, .hscroll = true, .vscroll = true}};
private:
    long il_usu_pk = 0;
    QString is_desde, is_hasta;                  // period of the figures shown
};
