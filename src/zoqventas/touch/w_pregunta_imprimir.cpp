/*
 * Puts a yes-or-no question about the receipt over the last row of the touch sale and closes with
 * the answer as a number. It prints nothing itself; that is left to whoever asked.
 */
#include "values/text.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/touch/uo_boton_tactil.h"

namespace {

/// Asks whether the customer wants a receipt: 1 or 0.
class w_pregunta_imprimir : public w_raiz {
public:
    w_pregunta_imprimir() {
        change({.width = 1240, .height = 740, .kind = Kind::Response, .background = rgb(166, 202, 240)});
        pb_1.clicked = [this] { leave(1); };
        // No is an answer with the value 0, unlike a leave() without a value, so the caller has to
        // look at the number.
        pb_2.clicked = [this] { leave(0); };
    }
    void open() override {
        w_raiz::open();
        // It is laid from the sixth button of the row on, not from the first as by default.
        uo_fila_tactil::f_tapar(*this, &uo_fila_tactil::uo_6);
    }

    StaticText    st_1 {*this, {.at = {40, 40, 1140, 112}, .text = "¿ IMPRIMIR TICKET ?", .tag = "I:11033#", .size = -16, .bold = true,
                                .align = Align::Centre}};
    PictureButton pb_1 {*this, {.at = {40, 180, 560, 400}, .text = "SÍ", .tag = "I:10451#", .size = -16, .bold = true, .tab = 10,
                                .isDefault = true, .picture = "recursos\\aceptar_tactil.gif"}};
    PictureButton pb_2 {*this, {.at = {620, 180, 560, 400}, .text = "NO", .tag = "I:11034#", .size = -16, .bold = true, .tab = 20,
                                .isCancel = true, .picture = "recursos\\cancelar_tactil.gif"}};
};

const Opens<w_pregunta_imprimir> opens {"w_pregunta_imprimir"};

}
