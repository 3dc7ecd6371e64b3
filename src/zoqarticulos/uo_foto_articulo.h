#pragma once
#include "zoqkernel/windows/uo_contenedor.h"

/// The photo of an article.
class uo_foto_articulo : public uo_contenedor {
public:
    uo_foto_articulo(Container &donde, const Face &face = {});
    bool f_init(long pl_art_pk);                 ///< false: the article has none, and a picture says so
    void f_elegir();                             ///< lets the user choose another photo, to be stored with the article
    bool f_guardar() override;                   ///< stores the chosen photo, as part of a save

    Event<void()> ue_cambio {*this};
    Picture p_foto {*this, {.originalSize = true}};
private:
    long il_art_pk = 0;
    QByteArray ib_imagen;                        // the chosen photo, until it is stored
};
