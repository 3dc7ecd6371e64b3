/*
 * Registers an entry notice whose first button opens the article window and has it list the
 * articles with outdated labels.
 */
#include "zoqarticulos/file/w_articulos.h"
#include "zoqkernel/windows/w_aviso_entrada.h"

namespace {

/// Tells whoever logs in that labels show old prices.
class w_aviso_cambio_precios : public w_aviso_entrada {
public:
    w_aviso_cambio_precios() : w_aviso_entrada(rgb(192, 220, 192)) {
        st_1.change({.text = "Existen artículos que necesitan reimprimir sus etiquetas debido a que los precios han cambiado."
                             " ¿Desea ver estos artículos ahora?",
                     .tag = "I:10653#"});
        cb_1.clicked = [this] {
            show("w_articulos");
            // Posted, so the listing runs after this click has been handled; if no w_articulos is
            // open, the notice just closes.
            if (auto *articulos = opened<w_articulos>()) articulos->post([articulos] { articulos->f_cambio_precios(); });
            leave();
        };
    }
};

const Opens<w_aviso_cambio_precios> opens {"w_aviso_cambio_precios"};

}
