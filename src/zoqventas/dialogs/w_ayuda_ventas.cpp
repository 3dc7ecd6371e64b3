/*
 * Builds a list of shortcut keys whose length depends on the shop's settings. The constructor
 * walks a table of texts, creates a label for each key in use and then fits button, frame and
 * window to the height reached. The controls declared below already exist when this happens, since
 * members are constructed before the constructor's body runs.
 */
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include <deque>

namespace {

/// What the keys of the counter do. Those that this shop doesn't use are left out.
class w_ayuda_ventas : public w_raiz {
public:
    w_ayuda_ventas() {
        // F7 is listed as soon as one of these four settings is on.
        const bool marca = on(DEVOLUCIONES) || on(TECLA_REGALO) || on(DEFECTUOSOS) || on(ROTURAS);
        // An entry without a third value is always shown.
        const struct { const char *texto, *traduccion; bool se_usa = true; } teclas[] = {
            {"F2 - Nueva Venta", "I:11018#"},
            {"F3 - Cerrar Venta", "I:11019#"},
            {"F4 - Anotar Gastos", "I:11020#"},
            {"F5 - Posponer Venta o Ir a Venta Pospuesta", "I:11021#", on(VENTAS_EN_ESPERA)},
            {"F6 - Buscar cliente", "I:11022#"},
            {"F7 - Cambiar Estado de la línea", "I:11023#", marca},
            {"F8 - Abrir/Cerrar devolución", "I:11024#", on(DEVOLUCIONES)},
            {"F9 - Buscar artículo", "I:11025#"},
            {"F10 - Cambiar de usuario", "I:11026#"},
            {"F11 - Reimprimir ticket o Recuperar venta apartada", "I:11027#"},
            {"F12 - Entrada de albaranes", "I:11028#"},
            {"Ctrl + F1 - Deuda cliente", "I:11029#", on(VIGILAR_DEUDA)},
            {"Ctrl + F2 - Cancelar Venta Posp.", "I:11030#", on(VENTAS_EN_ESPERA)},
            {"Ctrl + F7 - Cambiar precio o descuento de la línea", "I:12023#", on(PRECIOS_LIBRES)},
            {"+ / -  Cambiar la cantidad de la línea", "I:12021#"},
            {"Re Pág / Av Pág - Ver las ventas guardadas", "I:12022#"},
            {"ESC - Borrar línea / Salir", "I:11031#"},
        };
        int y = 100;
        for (const auto &[texto, traduccion, se_usa] : teclas) {
            if (!se_usa) continue;
            lineas.emplace_back(*this, Face {.at = {70, y, 1570, 64}, .text = texto, .tag = traduccion, .bold = true});
            // All 17 keys bring y from 100 to 1868, which puts the button at 1892 and makes the
            // frame 2032 high, as declared below; each key left out takes 104 off.
            y += 104;
        }
        cb_1.move(640, y + 24);
        gb_ayuda.resize(1660, y + 164);
        change({.width = 1740, .height = y + 324, .title = "Ayuda Ventas", .tag = "I:11238#", .kind = Kind::Response});
        cb_1.clicked = [this] { leave(); };
    }

    CommandButton cb_1     {*this, {.at = {640, 1892, 440, 112}, .text = "ESC - Salir", .tag = "I:10887#", .bold = true, .tab = 10,
                                    .isDefault = true, .isCancel = true}};
    GroupBox      gb_ayuda {*this, {.at = {27, 8, 1660, 2032}, .text = "Teclas rápidas", .tag = "I:11017#"}};
    // A deque doesn't move its elements when it grows at the end, so each label keeps its address.
    std::deque<StaticText> lineas;
};

const Opens<w_ayuda_ventas> opens {"w_ayuda_ventas"};

}
