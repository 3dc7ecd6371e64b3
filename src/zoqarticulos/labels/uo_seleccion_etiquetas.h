#pragma once
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include "zoqkernel/windows/uvo_editmask.h"

/// Chooses a model of labels, and shows one of an article as it will be printed.
class uo_seleccion_etiquetas : public uo_contenedor {
public:
    uo_seleccion_etiquetas(Container &donde, const Face &face = {});
    void f_init(const str_etiqueta &de);         ///< shows the label of this article
    long il_tipo_etiqueta() const { return ddlb_1.selected(); }
    long il_copias() const { return sle_2.value().toLong(); }
    void f_copias(bool pb_visible);              ///< shows the number of labels; windows that know it hide it

    StaticText   st_18  {*this, {.at = {9, 28, 430, 64}, .text = "Elija el modelo:", .tag = "I:10599#"}};
    DropDownList ddlb_1 {*this, {.at = {448, 12, 649, 500}, .tab = 10}};
    uvo_dw_padre dw_1   {*this, {.at = {32, 124, 1065, 780}}};
    StaticText   st_5   {*this, {.at = {37, 960, 480, 64}, .text = "Nº copias:", .tag = "I:10150#", .bold = true}};
    uvo_editmask sle_2  {*this, {.at = {530, 924, 407, 136}, .text = "1", .size = -20, .bold = true, .tab = 30, .mask = "##0",
                                 .kind = int(MaskKind::Number), .spin = true, .range = "1~999"}};
private:
    void f_cambia();
    str_etiqueta etiqueta;
};
