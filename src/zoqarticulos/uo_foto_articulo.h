#pragma once
#include "zoqkernel/windows/uo_contenedor.h"

/// The photo of an article.
class uo_foto_articulo : public uo_contenedor {
public:
    uo_foto_articulo(Container &donde, const Face &face = {});
    bool f_init(long pl_art_pk);                 ///< false: it has none, and a picture says so
    void f_elegir();                             ///< another one, to be stored with the article
    bool f_guardar() override;                   ///< as part of a save

    Event<void()> ue_cambio {*this};
    Picture p_foto {*this, {.originalSize = true}};
private:
    long il_art_pk = 0;
    QByteArray ib_imagen;                        // chosen and not stored yet
};
