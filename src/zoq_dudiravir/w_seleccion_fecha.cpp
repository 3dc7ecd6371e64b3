/*
 * Lets the user pick a day in a dialog and hands it back to whoever opened it by name. A change of
 * date in the calendar and both buttons all end in f_elegir, which answers with a valid date or
 * else says that today counts.
 */
#include "zoqkernel/dates/uo_em_calendario.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {

/// Asks on which day money came in or went out. Without an answer it is today, and the user is told so.
class w_seleccion_fecha : public w_raiz {
public:
    w_seleccion_fecha() {
        change({.width = 1520, .height = 1690, .title = "Elija la fecha del pago/cobro", .tag = "I:11874#", .kind = Kind::Response,
                .controlMenu = false});
        uo_1.cambio_fecha = [this](QDate fecha) { f_elegir(fecha); };
        pb_1.clicked = [this] { f_elegir(uo_1.date()); };
        // An empty QDate is invalid, so cancelling leads to the notice.
        pb_2.clicked = [this] { f_elegir({}); };
    }
    void open() override {
        w_raiz::open();
        uo_1.uof_inicializa(nvotime->f_today());
    }

    uo_em_calendario uo_1 {*this, {.at = {36, 32}, .tab = 10}};
    Aceptar          pb_1 {*this, {.at = {552, 1416, 450, 128}, .tab = 20, .isDefault = false}};
    Cancelar         pb_2 {*this, {.at = {1022, 1416, 450, 128}, .tab = 30}};
private:
    void f_elegir(QDate fecha) {
        if (fecha.isValid()) return leave(fecha);
        showNotice({11876, "No ha elegido ninguna fecha. Se usará la fecha de hoy."}, {}, {10076, "Atención"});
        // Closes without an answer: ask returns an empty reply, and the caller has to put in today
        // itself.
        leave();
    }
};

const Opens<w_seleccion_fecha> opens {"w_seleccion_fecha"};

}
