#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include <deque>

/// Ten values below each other, each with its name in front. Descendants say what accepting does.
class uo_valores : public uo_contenedor {
public:
    uo_valores(Container &donde, const Face &face = {});
    void f_limpia_arg();                            ///< empties all
    QStringList f_textos() const;                ///< as they are typed, hidden ones too

    StaticText    st_11 {*this, {.at = {32, 20, 1367, 84}, .size = -12, .align = Align::Centre, .border = Border::Box}};
    Aceptar       pb_1  {*this, {.at = {890, 1404, 490, 128}, .tab = 110}};
    Limpiar       pb_2  {*this, {.at = {50, 1404, 490, 128}, .tab = 120}};
    std::deque<StaticText> st;                   // names; the first is 0
    std::deque<SingleLineEdit> sle;
    Drawing       r_1   {*this, Shape::Rectangle, {.at = {5, 4, 1431, 1580}, .color = 33554432, .background = 1073741824}};
};
