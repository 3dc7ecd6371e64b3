/*
 * Runs one exchange from a window and lists its steps as they come. The start button hands the
 * reserva service a callback, each report goes through it into dw_1, and its return value tells
 * the exchange whether to go on. ib_en_curso marks a run, and ib_seguir carries the wish to stop
 * from closequery() to the next report.
 */
#include "zoqmultialmacen/exchange/w_sincronizacion.h"
#include "windows/dialogs.h"
#include "windows/program.h"
#include "zoqkernel/messages.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_sincronizacion> opens {"w_sincronizacion"};

w_sincronizacion::w_sincronizacion() {
    change({.width = 1838, .height = 1896, .title = "Sincronización", .tag = "I:11170#", .kind = Kind::Response, .minimise = false,
            .maximise = false});
    pb_1.clicked = [this] { f_sincronizar(); };
    pb_2.clicked = [this] { leave(); };
}

/// While an exchange goes on, closing breaks it off.
bool w_sincronizacion::closequery() {
    ib_seguir = false;
    return !ib_en_curso;
}

void w_sincronizacion::f_sincronizar() {
    if (ib_en_curso || message(idioma->getitem({10076, "Atención"}),
                               idioma->getitem({11661, "Se van a intercambiar los datos con el servidor central."}) + '\n'
                               + idioma->getitem({11776, "¿Desea empezar ahora?"}), Icon::Question, Buttons::YesNo) != 1) return;
    ib_en_curso = ib_seguir = true;
    pb_1.setEnabled(false);
    const long resultado = reserva->f_sincronizacion([this](long pl_estado, const QString &ps_mensaje, bool pb_nueva_linea) {
        return f_estado_sincronizacion(pl_estado, ps_mensaje, pb_nueva_linea);
    });
    ib_en_curso = false;
    pb_1.setEnabled(true);
    // A result of 0, broken off, shows neither message.
    if (resultado > 0) showNotice({11747, "La sincronización ha terminado correctamente."}, {}, {11746, "Sincronización"});
    if (resultado < 0) showWarning({11748, "La sincronización no se ha podido completar."}, {}, {11746, "Sincronización"});
}

bool w_sincronizacion::f_estado_sincronizacion(long pl_estado, const QString &ps_mensaje, bool pb_nueva_linea) {
    // A report that isn't for a new line overwrites the last row, so an empty list needs a row
    // first.
    if (pb_nueva_linea || dw_1.rowCount() < 1) dw_1.insertRow();
    dw_1.row(dw_1.rowCount()).set("estado", pl_estado).set("texto", ps_mensaje);
    dw_1.scrollToRow(dw_1.rowCount());
    // Lets the window handle a click on close in the middle of the run; closequery() may clear
    // ib_seguir here, so it is read afterwards.
    yield();
    return ib_seguir;
}
