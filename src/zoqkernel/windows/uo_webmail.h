/*
 * A panel filled by one web view, which is sized and loaded when the constructor event runs, not
 * while its members are being built.
 */
#pragma once
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// The web page that the shop has chosen (setting PAGINA_WEB).
class uo_webmail : public uo_contenedor {
public:
    uo_webmail(Container &donde, const Face &face = {}) : uo_contenedor(donde, face) {
        constructor = [this] {
            ole_1.change({.at = {0, 0, width(), height()}});
            // With an empty setting nothing is loaded.
            if (const QString pagina = kernel->f_get_descriptor(PAGINA_WEB); !pagina.isEmpty()) ole_1.load(pagina);
        };
    }
    WebView ole_1 {*this, {.text = "Aquí no se pueden mostrar páginas web", .tag = "I:14106#", .tab = 20}};
};
