#pragma once
#include "zoqkernel/windows/st_uo_transparent.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// A picture to press, with a caption over it and another look while it has the focus.
class uo_boton : public uo_contenedor {
public:
    struct Aspecto { QString is_picturename, is_picturename_inverso, is_texto; bool ib_negrita = false; int il_tamano = 8; };
    uo_boton(Container &donde, const Face &face, const Aspecto &aspecto) : uo_contenedor(donde, {.at = {.width = 654, .height = 416}}) {
        change(face);
        for (Control *parte : controls) parte->resize(width(), height());
        p_1.setFile(aspecto.is_picturename);
        p_1.getfocus = [this, imagen = aspecto.is_picturename_inverso] { p_1.setFile(imagen); };
        p_1.losefocus = [this, imagen = aspecto.is_picturename] { p_1.setFile(imagen); };
        p_1.clicked = [this] { ue_clicked(); };                  // touches on the caption reach the picture too
        st_1.setText(aspecto.is_texto);
        st_1.setTextSize(-aspecto.il_tamano);
        st_1.setBold(aspecto.ib_negrita);
    }
    Event<void()> ue_clicked {*this};

    st_uo_transparent st_1 {*this};
    Picture           p_1  {*this, {.tab = 10}};
};
