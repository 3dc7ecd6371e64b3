#pragma once
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/touch/uo_boton_tactil.h"

/// The articles related to one, over the last row of the touch sale. A touch puts them on the ticket at hand as the buttons of the sale do.
/// It is opened with the article's key, and closes where nothing is related to it.
class w_relacion_articulos : public w_raiz {
public:
    w_relacion_articulos();
    void open() override;
    void f_init(long pl_art_pk);                 ///< shows those related to another article

    uo_fila_tactil uo_1 {*this, {.at = {8, 8, 2724, 448}}};
};
