/*
 * Two windows that set up the room. The first warns and asks for the number of tables and bar
 * places, then opens the second with them; that one lays the places out in rows and lets them be
 * dragged. A drag starts on mouseDown, follows the pointer by timer and ends on mouseUp, with
 * movido telling which place is on the move. Nothing is stored until the layout is accepted.
 */
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_salon.h"
#include "zoqtactil/uo_teclado.h"

namespace {

/// Lays out the room: tables and bar places are dragged to where they stand.
class w_config_salon : public w_raiz {
public:
    w_config_salon() {
        change({.width = 4410, .height = 2980, .title = "Configuración del salón", .tag = "I:11634#", .kind = Kind::Response});
        for (const auto &sitio : uo_1.sitios) {
            sitio->mouseDown = [this, s = sitio.get()](int, int) {
                movido = s;
                // Where it was touched is kept, so the place doesn't jump to put its corner under
                // the pointer.
                dx = pointerX(*s);
                dy = pointerY(*s);
                s->toFront();
                // The position is polled every 0.02 seconds while the drag lasts.
                startTimer(0.02);
            };
            sitio->mouseUp = [this](int, int) {
                // One last step puts the place where the pointer was let go, not where the last
                // tick left it. It needs movido, so that is cleared afterwards.
                timer();
                stopTimer();
                movido = nullptr;
            };
        }
        // If saving fails the window stays open, and the layout isn't lost.
        pb_1.clicked = [this] { if (uo_1.f_guardar()) leave(); else showWarning({10085, "No se han podido guardar los datos"}); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        const auto *cuantos = parameter().as<str_parametros_ventana>();
        // Without a parameter nothing is laid out, and the places stay hidden as they were made.
        // The counts arrive as text: "8" and "5" show tables 1 to 8 and bar places 1 to 5.
        if (cuantos) uo_1.f_proponer(toLong(cuantos->parametro.value(0)), toLong(cuantos->parametro.value(1)));
    }
    void timer() override {
        // Ticks without a drag do nothing. The place is kept wholly inside the room: held 100 from
        // its left edge with the pointer at 50, it would go to -50 and is put at 0.
        if (movido)
            movido->move(std::clamp(pointerX(uo_1) - dx, 0, uo_1.width() - movido->width()),
                         std::clamp(pointerY(uo_1) - dy, 0, uo_1.height() - movido->height()));
    }

    uo_salon        uo_1 {*this, {.at = {30, 16}}};
    StaticText      st_2 {*this, {.at = {30, 2650, 2950, 88}, .text = "Sitúe las mesas y la barra lo más parecido a la realidad.",
                                  .tag = "I:11043#", .size = -12, .bold = true}};
    StaticText      st_1 {*this, {.at = {30, 2754, 2950, 88}, .text = "Si no está de acuerdo, pulse Cancelar.", .tag = "I:11044#",
                                  .size = -12}};
    Aceptar_tactil  pb_1 {*this, {.at = {3081, 2632, 620, 220}, .size = -12, .bold = true, .tab = 10}};
    Cancelar_tactil pb_2 {*this, {.at = {3741, 2632, 620, 220}, .size = -12, .bold = true, .tab = 20}};
private:
    // Null while nothing is dragged. It points into uo_1.sitios, which owns the place.
    Sitio *movido = nullptr;
    int dx = 0, dy = 0;                          // where the finger holds the place that is dragged
};

/// Asks how many tables and bar places there are. The room is laid out anew with them.
class w_config_salon_previo : public w_raiz {
public:
    w_config_salon_previo() {
        change({.width = 2900, .height = 1420, .kind = Kind::Response});
        pb_1.clicked = [this] { f_aceptar(); };
        pb_2.clicked = [this] { leave(); };
    }

    StaticText      st_1 {*this, {.at = {40, 32, 1600, 100}, .text = "A V I S O", .tag = "I:11045#", .size = -14, .bold = true,
                                  .color = 16777215, .background = 255, .align = Align::Centre}};
    StaticText      st_2 {*this, {.at = {40, 156, 1600, 80}, .text = "Se va a proceder a cambiar el salón.", .tag = "I:11046#", .size = -11,
                                  .bold = true, .align = Align::Centre}};
    StaticText      st_3 {*this, {.at = {40, 240, 1600, 240}, .text = "Si ya existe una configuración anterior se perderá."
                                                                      " Si no está seguro de hacerlo pulse Cancelar.",
                                  .tag = "I:11047#", .size = -11, .align = Align::Centre, .wrap = true}};
    StaticText      st_4 {*this, {.at = {40, 520, 780, 80}, .text = "Número de mesas:", .tag = "I:11048#", .size = -12, .bold = true,
                                  .align = Align::Centre}};
    EditMask        em_1 {*this, {.at = {180, 620, 500, 200}, .text = "0", .size = -24, .bold = true, .align = Align::Centre, .tab = 10,
                                  .mask = "#0", .kind = int(MaskKind::Number), .spin = true, .range = "0~20"}};
    StaticText      st_5 {*this, {.at = {860, 520, 780, 80}, .text = "Divisiones de barra:", .tag = "I:11049#", .size = -12, .bold = true,
                                  .align = Align::Centre}};
    EditMask        em_2 {*this, {.at = {1000, 620, 500, 200}, .text = "0", .size = -24, .bold = true, .align = Align::Centre, .tab = 20,
                                  .mask = "#0", .kind = int(MaskKind::Number), .spin = true, .range = "0~10"}};
    Aceptar_tactil  pb_1 {*this, {.at = {180, 900, 620, 360}, .size = -12, .bold = true, .tab = 30}};
    Cancelar_tactil pb_2 {*this, {.at = {880, 900, 620, 360}, .size = -12, .bold = true, .tab = 40}};
    // Types into whichever of the two number boxes has the focus.
    uo_cifras       uo_1 {*this, {.at = {1700, 32, 1140, 1240}}};
private:
    void f_aceptar() {
        // The mask has room for two digits, so a number such as 25 is turned down here. These
        // limits must match mesas and barras in uo_salon.cpp, which decide how many places are
        // ever made. After a warning the window stays open for another try.
        if (em_1.amount() > 20) return showWarning({11313, "Puede poner 20 mesas como máximo."}, {}, {10077, "ERROR"});
        if (em_2.amount() > 10) return showWarning({11314, "Puede poner 10 divisiones de barra como máximo."}, {}, {10077, "ERROR"});
        ask("w_config_salon", str_parametros_ventana {{em_1.text(), em_2.text()}});
        // Closes whether the layout was saved or cancelled.
        leave();
    }
};

// The classes are local to this file, so other code opens them by these names.
const Opens<w_config_salon> opens {"w_config_salon"};
const Opens<w_config_salon_previo> opensPrevio {"w_config_salon_previo"};

}
