#pragma once
#include "zoqkernel/windows/uo_contenedor.h"

/// The photo of an article.
class uo_foto_articulo : public uo_contenedor {
public:
    uo_foto_articulo(Container &donde, const Face &face = {});
    bool f_init(long pl_art_pk);                 ///< false: it has none, and a picture says so

    Picture p_foto {*this, {.originalSize = true}};
};
