#include "zoqkernel/messages.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_salon.h"

namespace {

/// Asks for a table or a place at the bar. Answers n for a table, -n for the bar.
class w_salon : public w_raiz {
public:
    w_salon() {
        change({.width = 4410, .height = 2980, .title = "Salón", .tag = "I:12102#", .kind = Kind::Response});
        for (const auto &sitio : uo_1.sitios) sitio->clicked = [this, mesa = sitio->mesa] { leave(mesa); };
        pb_1.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        uo_1.f_cargar();
        if (std::ranges::any_of(uo_1.sitios, [](const auto &sitio) { return sitio->visible(); })) return;
        // Nobody has laid out the room yet
        showNotice(falta({12230, "Todavía no hay mesas. Se sitúan en Mantenimiento, Configurar salón."}));
        leave();
    }

    uo_salon uo_1 {*this, {.at = {30, 16}}};
    Salir    pb_1 {*this, {.at = {3741, 2632, 620, 220}, .size = -12, .bold = true, .tab = 10, .picture = "recursos\\salir.gif"}};
};

const Opens<w_salon> opens {"w_salon"};

}
