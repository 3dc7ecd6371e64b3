/*
 * Turns one button press or function key into a number and closes with it. The caller takes a
 * number above 0 as the type of document to make, so 0 has to stay the answer for making none.
 */
#include "zoqkernel/windows/w_raiz.h"

namespace {

/// Asks which document a sale gets. Answers 2 for an invoice, 1 for a delivery note, 0 for none.
class w_pregunta_facturar : public w_raiz {
public:
    w_pregunta_facturar() {
        // Without a control menu the title bar offers no way out, so the window is left through
        // its buttons and keys.
        change({.width = 1280, .height = 680, .title = "PREGUNTA", .tag = "I:11234#", .kind = Kind::Response,
                .controlMenu = false, .minimise = false, .maximise = false});
        cb_1.clicked = [this] { leave(0); };
        pb_1.clicked = [this] { leave(1); };
        pb_2.clicked = [this] { leave(2); };
    }
    // F1 and F2 give the same answers as pb_1 and pb_2. Other keys get 0, which leaves them
    // unhandled here; Escape isn't tested because cb_1 is the cancel button.
    long key(Key tecla, Modifiers) override {
        if (tecla != Key::F1 && tecla != Key::F2) return 0;
        leave(tecla == Key::F1 ? 1 : 2);
        return 1;
    }

    StaticText    st_1 {*this, {.at = {0, 28, 1260, 76}, .text = "¿Qué desea hacer con esta venta?", .tag = "I:11002#", .bold = true,
                                .align = Align::Centre}};
    PictureButton cb_1 {*this, {.at = {150, 132, 960, 116}, .text = "ESC  SIN DOCUMENTO", .tag = "I:11003#", .size = -9, .bold = true,
                                .tab = 10, .isCancel = true}};
    PictureButton pb_1 {*this, {.at = {150, 268, 960, 116}, .text = "F1    ALBARANAR LA VENTA", .tag = "I:11004#", .size = -9, .bold = true,
                                .tab = 20}};
    PictureButton pb_2 {*this, {.at = {150, 404, 960, 116}, .text = "F2    FACTURAR LA VENTA", .tag = "I:11005#", .size = -9, .bold = true,
                                .tab = 30}};
};

const Opens<w_pregunta_facturar> opens {"w_pregunta_facturar"};

}
