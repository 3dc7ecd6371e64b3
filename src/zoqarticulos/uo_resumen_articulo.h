/*
 * Arranges photo, description, stock and price in one frame, which stays empty until f_init is
 * given an article.
 */
#pragma once
#include "zoqarticulos/uo_foto_articulo.h"

/// An article at a glance: what it is, how many there are, what it costs.
class uo_resumen_articulo : public uo_contenedor {
public:
    // The size is only a default. change(face) comes afterwards, so that what the caller sets,
    // position or size, prevails over 1568 x 428.
    uo_resumen_articulo(Container &donde, const Face &face = {})
        : uo_contenedor(donde, {.at = {.width = 1568, .height = 428}}) { change(face); }
    void f_init(long pl_art_pk);

    GroupBox         gb_1   {*this, {.at = {9, 0, 1550, 396}, .text = "Artículo", .tag = "I:10544#", .bold = true, .color = 255}};
    uo_foto_articulo uo_1   {*this, {.at = {37, 68, 380, 312}}};
    StaticText       nombre {*this, {.at = {434, 80, 1088, 76}, .bold = true}};
    StaticText       st_2   {*this, {.at = {434, 172, 297, 76}, .text = "Stock:", .tag = "I:10598#", .bold = true}};
    StaticText       stock  {*this, {.at = {763, 172, 695, 76}, .bold = true}};
    StaticText       st_3   {*this, {.at = {434, 268, 297, 76}, .text = "Precio:", .tag = "I:64#", .bold = true}};
    StaticText       precio {*this, {.at = {763, 268, 695, 76}, .bold = true}};
};
