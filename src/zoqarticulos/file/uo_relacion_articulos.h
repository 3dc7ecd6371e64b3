#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// The articles that are offered together with one, whichever of the two is sold. Changes are stored at once.
class uo_relacion_articulos : public uo_contenedor {
public:
    uo_relacion_articulos(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk);
    long f_insertar() override;                  ///< adds an article that the user looks for
    long f_borrar() override;                    ///< removes the chosen one

    uvo_dw_padre  dw_1 {*this, {.at = {0, 0, 930, 1012}, .tab = 10, .layout = "dw_relacion_articulos", .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    PictureButton pb_2 {*this, {.at = {0, 1028, 455, 124}, .text = "&Añadir", .tag = "I:10596#", .tab = 20,
                                .picture = "recursos\\anadir.gif"}};
    PictureButton pb_1 {*this, {.at = {475, 1028, 455, 124}, .text = "&Eliminar", .tag = "I:10597#", .tab = 30,
                                .picture = "recursos\\eliminar.gif"}};
private:
    long f_mostrar(bool guardado);
    long il_art_pk = 0;
};
