/*
 * Gives uo_1 a window of its own and passes it the focus, the keys and the question whether to
 * close.
 */
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/billing/uo_deuda2.h"

namespace {

/// The delivery notes and invoices of customers, opened from the counter.
class w_deuda : public w_raiz {
public:
    w_deuda() {
        change({.width = 4660, .height = 2692, .title = "Listado de albaranes y facturas", .tag = "I:10796#", .kind = Kind::Response});
    }
    void open() override {
        w_raiz::open();
        uo_1.em_desde.setFocus();
    }
    // The answer of f_aceptar decides.
    bool closequery() override { return uo_1.f_aceptar(); }
    long key(Key tecla, Modifiers) override {
        // Esc is kept from uo_1, which gets the other keys.
        if (tecla != Key::Esc) return uo_1.f_tecla(tecla);
        leave();
        return 1;
    }

    uo_deuda2 uo_1 {*this, {.at = {0, 0, 4640, 2560}, .tab = 10}};
};

const Opens<w_deuda> opens {"w_deuda"};

}
