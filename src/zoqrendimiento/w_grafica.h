/*
 * Lays out the chart window: the choices stand in a band at the top and the chart fills the rest.
 * The starting values belong together: rb_1 is checked, dw_1 begins with the layout f_filtrar
 * picks for it, and il_graphtype holds the value that pb_3 sets. Changing one of them alone makes
 * the window open in a state its buttons don't show.
 */
#pragma once
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// A chart of the sales in a period, by day or by month, as columns or as a line.
class w_grafica : public w_raiz {
public:
    w_grafica();
    void open() override;
    long wf_imprimir() override;
    void f_filtrar();                            ///< draws the chosen period

    GroupBox      gb_1      {*this, {.at = {23, 0, 1000, 316}, .text = "Ventas", .tag = "I:10782#", .bold = true}};
    RadioButton   rb_1      {*this, {.at = {60, 88, 930, 80}, .text = "Totales por días", .tag = "I:11227#", .tab = 10, .checked = true}};
    RadioButton   rb_2      {*this, {.at = {60, 196, 930, 80}, .text = "Totales por meses", .tag = "I:11228#", .tab = 20}};
    GroupBox      gb_2      {*this, {.at = {1050, 0, 1000, 316}, .text = "Tipo de gráfica", .tag = "I:11229#", .bold = true}};
    // Sets il_graphtype to 7 and draws again; pb_4 does the same with 12. The choice shows only in
    // the chart, as these are plain buttons and not radio buttons.
    PictureButton pb_3      {*this, {.at = {1090, 88, 450, 192}, .tab = 30, .picture = "recursos\\chart1.jpg"}};
    PictureButton pb_4      {*this, {.at = {1560, 88, 450, 192}, .tab = 40, .picture = "recursos\\chart2.jpg"}};
    StaticText    st_2      {*this, {.at = {2080, 92, 380, 64}, .text = "Desde:", .tag = "I:10154#", .align = Align::Right}};
    uo_mask_fecha em_fdesde {*this, {.at = {2470, 80, 430, 92}, .size = -9, .tab = 50}};
    StaticText    st_3      {*this, {.at = {2910, 92, 300, 64}, .text = "Hasta:", .tag = "I:10155#", .align = Align::Right}};
    uo_mask_fecha em_fhasta {*this, {.at = {3220, 80, 430, 92}, .size = -9, .tab = 60}};
    StaticText    st_1      {*this, {.at = {2080, 208, 380, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    // A value that isn't above 0 means no single warehouse, and f_filtrar then limits the sales to
    // the user's own. The box ends level with the date above: 2470 + 1180 = 3220 + 430 = 3650.
    uvo_dropdown  uo_1      {*this, {.at = {2470, 196, 1180}, .tab = 70},
                             {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11494, "Todos los almacenes"})}};
    Imprimir      pb_2      {*this, {.at = {4140, 72, 480, 108}, .tab = 80}};
    Cancelar      pb_1      {*this, {.at = {4140, 188, 480, 108}, .tab = 90}};
    uvo_dw_padre  dw_1      {*this, {.at = {23, 336, 4630, 2416}, .border = Border::None, .tab = 100, .layout = "dw_grafica"}};
private:
    long il_graphtype = 7;                       // 7: columns; 12: a line
};
