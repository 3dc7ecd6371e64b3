#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/counter/w_ventas.h"

namespace {

/// Tells who has just logged in that sales have been reserved for too long.
class w_aviso_ventas_apartadas : public w_raiz {
public:
    w_aviso_ventas_apartadas() {
        change({.width = 1400, .height = 420, .kind = Kind::Sheet, .titleBar = false, .controlMenu = false, .minimise = false, .maximise = false,
                .centred = false, .background = rgb(222, 240, 240)});
        cb_1.clicked = [this] {
            const Reply elegida = ask("w_recuperar_venta_apartada", venta->f_limite_apartadas());
            leave();
            if (!elegida) return;
            show("w_ventas");
            if (auto *ventas = opened<w_ventas>()) ventas->f_recuperar_apartada(elegida);        // none while the register is closed
        };
        cb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        st_1.setText(idioma->getitem(11520, kernel->f_get_descriptor(38)));
    }

    StaticText    st_1 {*this, {.at = {40, 24, 1310, 220}, .wrap = true}};
    CommandButton cb_1 {*this, {.at = {40, 268, 440, 100}, .text = "Ir ahora", .tag = "I:10654#", .tab = 10}};
    CommandButton cb_2 {*this, {.at = {910, 268, 440, 100}, .text = "Cerrar", .tag = "I:322#", .tab = 20, .isCancel = true}};
};

const Opens<w_aviso_ventas_apartadas> opens {"w_aviso_ventas_apartadas"};

}
