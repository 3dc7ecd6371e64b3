#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {

/// Asks whether a stored sale that gets another customer takes his prices. It is opened with both totals as texts, and answers 1 to keep
/// the amounts, 2 to change them too, 0 to leave the sale as it is.
class w_cambio_cliente : public w_raiz {
public:
    w_cambio_cliente() {
        change({.width = 2010, .height = 500, .title = "Cambiar el cliente de la venta", .tag = "I:10804#", .kind = Kind::Response,
                .controlMenu = false, .minimise = false, .maximise = false});
        pb_1.clicked = [this] { leave(1); };
        pb_2.clicked = [this] { leave(2); };
        pb_3.clicked = [this] { leave(0); };
    }
    void open() override {
        w_raiz::open();
        const auto *totales = parameter().as<str_parametros_ventana>();
        if (!totales || totales->parametro.size() != 2) return leave(0);
        antes.setText(totales->parametro[0]);
        ahora.setText(totales->parametro[1]);
    }

    // Under each button what the sale amounts to with it
    PictureButton   pb_1  {*this, {.at = {40, 24, 640, 228}, .text = "Cambiar el cliente de la venta", .tag = "I:10804#", .tab = 10,
                                   .pointer = Pointer::Hand}};
    PictureButton   pb_2  {*this, {.at = {700, 24, 840, 228}, .text = "Cambiar el cliente de la venta, recalculando de nuevo los IMPORTES.",
                                   .tag = "I:10805#", .tab = 20, .pointer = Pointer::Hand}};
    Cancelar_tactil pb_3  {*this, {.at = {1560, 24, 379, 328}, .tab = 30, .pointer = Pointer::Hand}};
    StaticText      st_1  {*this, {.at = {40, 276, 240, 64}, .text = "Antes", .tag = "I:10806#", .align = Align::Right}};
    StaticText      antes {*this, {.at = {300, 264, 380, 88}, .bold = true, .background = 16777215, .align = Align::Right,
                                   .border = Border::Box}};
    StaticText      st_2  {*this, {.at = {700, 276, 440, 64}, .text = "Ahora", .tag = "I:10807#", .align = Align::Right}};
    StaticText      ahora {*this, {.at = {1160, 264, 380, 88}, .bold = true, .background = 16777215, .align = Align::Right,
                                   .border = Border::Box}};
};

const Opens<w_cambio_cliente> opens {"w_cambio_cliente"};

}
