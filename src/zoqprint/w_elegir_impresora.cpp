/*
 * Turns a button or a function key into the answer of the window: F1 gives 2 like cb_1, F2 gives 1
 * like cb_2.
 */
#include "zoqprint/w_elegir_impresora.h"

static const Opens<w_elegir_impresora> opens {"w_elegir_impresora"};

w_elegir_impresora::w_elegir_impresora() {
    change({.width = 1240, .height = 740, .title = "Elección de Impresora", .tag = "I:11243#", .kind = Kind::Response});
    cb_1.clicked = [this] { leave(2); };
    cb_2.clicked = [this] { leave(1); };
    cb_cancelar.clicked = [this] { leave(0); };
}

long w_elegir_impresora::key(Key tecla, Modifiers) {
    if (tecla != Key::F1 && tecla != Key::F2) return 0;
    leave(tecla == Key::F1 ? 2 : 1);
    return 1;
}
