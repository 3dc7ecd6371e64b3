#include "zoqarticulos/file/w_articulos.h"

namespace {

/// Tells who has just logged in that labels show old prices.
class w_aviso_cambio_precios : public w_raiz {
public:
    w_aviso_cambio_precios() {
        change({.width = 1400, .height = 420, .kind = Kind::Sheet, .titleBar = false, .controlMenu = false, .minimise = false, .maximise = false,
                .centred = false, .background = rgb(192, 220, 192)});
        cb_1.clicked = [this] {
            show("w_articulos");
            if (auto *articulos = opened<w_articulos>()) articulos->post([articulos] { articulos->f_cambio_precios(); });
            leave();
        };
        cb_2.clicked = [this] { leave(); };
    }

    StaticText    st_1 {*this, {.at = {40, 16, 1310, 244}, .text = "Existen artículos que necesitan reimprimir sus etiquetas debido a que los precios han cambiado."
                                " ¿Desea ver estos artículos ahora?", .tag = "I:10653#", .wrap = true}};
    CommandButton cb_1 {*this, {.at = {40, 268, 440, 100}, .text = "Ir ahora", .tag = "I:10654#", .tab = 10}};
    CommandButton cb_2 {*this, {.at = {910, 268, 440, 100}, .text = "Cerrar", .tag = "I:10496#", .tab = 20, .isCancel = true}};
};

const Opens<w_aviso_cambio_precios> opens {"w_aviso_cambio_precios"};

}
