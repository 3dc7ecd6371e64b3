#include "windows/window.h"
#include "zoqkernel/dates/festivos.h"
#include "zoqkernel/dates/uo_em_calendario.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/nvo_time.h"

/// The calendar that opens under a date box. It closes when a day is chosen, and as soon as the user turns to something else.
class w_calendario : public Window {
public:
    w_calendario() {
        change({.width = uo_1.width(), .height = uo_1.height(), .kind = Kind::Popup, .titleBar = false});
        uo_1.ue_clicked = [this] { uo_1.uof_salir(uo_em_calendario::Salida::Aceptar); };
        uo_1.cambio_fecha = [this](QDate fecha) {
            if (fecha.isValid() && !abierta.expired()) {
                caja.setValue(fecha);
                caja.ue_modified();
            }
            leave();
        };
        uo_1.festivo = [this](QDate fecha) {
            if (!caja.ib_mostrar_fiestas) return 0;
            if (std::exchange(ano, fecha.year()) != fecha.year()) festivos = uof_cargar_festivos(ano);
            return festivos[size_t(fecha.month() - 1)][size_t(fecha.day() - 1)];
        };
    }
    void open() override {
        placeUnder(caja);
        const bool vale = caja.uof_isrango(caja.text()) == 1 && caja.date().isValid();
        uo_1.uof_inicializa(vale ? caja.date() : nvotime->f_today());
    }
    void deactivate() override { leave(); }
    long key(Key key, Modifiers modifiers) override {
        const int cifra = key >= Key::Pad0 && key <= Key::Pad9 ? int(key) - int(Key::Pad0) : int(key) - int(Key::D0);
        const bool es_cifra = cifra >= 0 && cifra <= 9;
        const bool es_funcion = key >= Key::F1 && key <= Key::F12 && !isDown(Key::Alt);
        if (key != Key::Tab && !es_cifra && !es_funcion) return 0;
        leave();
        if (key != Key::Tab && !abierta.expired())               // goes on in the box, and in the box's window
            caja.window()->type(key, es_cifra ? QString::number(cifra) : QString(), modifiers);
        return 1;
    }

private:
    uo_mask_fecha &caja = **parameter().as<uo_mask_fecha *>();
    int ano = 0;
    Festivos festivos {};                        // holidays of `ano`
    const std::weak_ptr<void> abierta = caja.alive();            // null once the box is gone with its window
    uo_em_calendario uo_1 {*this, {.at = {0, 0}}};
};

static const Opens<w_calendario> opens {"w_calendario"};
