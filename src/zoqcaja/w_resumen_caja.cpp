/*
 * Shows one session of the register with its amounts, its operations and the sale behind the
 * chosen operation. Each time the window is activated, f_mostrar finds the session anew through
 * f_sesion, reads its summary, fills the boxes and reloads the operations. Clicks and arrow keys
 * all end in f_operacion, which keeps the selected row and the sale lines below in step.
 * Descendants can replace f_mostrar and f_totales, and have to set cierra before F1 can be used.
 */
#include "zoqcaja/w_resumen_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqventas/nvo_ventas.h"

w_resumen_caja::w_resumen_caja() {
    change({.width = 4681, .height = 2808, .kind = Kind::Sheet, .maximised = true});
    dw_detalle.clicked += [this](long fila) { f_operacion(fila); };
    dw_detalle.ue_accion = [this](long fila) { f_operacion(fila); };
}

void w_resumen_caja::open() {
    w_raiz::open();
    venta->f_preparar_lineas(dw_venta);
    if (f_sesion() == 0) f_sin_sesion();
}

void w_resumen_caja::f_sin_sesion() { showNotice(falta({418, "No se ha encontrado ninguna caja abierta."}), {}, {246, "Aviso"}); }

long w_resumen_caja::f_sesion() {
    il_cajac_pk = parameter().number();
    // A number passed to the window wins over the open session. The user has to be looked up
    // before the next line puts gi_numcaja in place of a missing number, because the two cases ask
    // different questions.
    const long usuario = il_cajac_pk > 0 ? gnvo_caja->f_usuario_caja({il_cajac_pk, gi_almacen}) : gnvo_caja->f_cajaabierta(gi_numcaja);
    if (il_cajac_pk < 1) il_cajac_pk = gi_numcaja;
    uo_1.f_init(usuario);
    return usuario;
}

void w_resumen_caja::activate() {
    w_raiz::activate();
    maximise();
    // True when no number was passed, no session is open any more and one was shown before. With
    // il_cajac_pk at 57 and gi_numcaja at 0, calling f_mostrar would let f_sesion overwrite the 57
    // and lose the figures.
    const bool recien_cerrada = parameter().number() < 1 && gi_numcaja < 1 && il_cajac_pk > 0;
    if (!recien_cerrada) f_mostrar();            // a session closed just now stays in sight while its sheet is printed
}

long w_resumen_caja::key(Key tecla, Modifiers) {
    const long elegida = dw_detalle.nextSelected(0);
    switch (tecla) {
        case Key::F1:   if (cierra->visible() && cierra->enabled()) cierra->clicked.post(); return 1;
        // Posted, so that the window is left only after this key has been dealt with.
        case Key::Esc:  post([this] { leave(); }); return 1;
        case Key::Up:   if (elegida > 1) f_operacion(elegida - 1); return 1;
        // With nothing chosen elegida is 0, so Down picks row 1; in an empty list 0 < 0 fails and
        // nothing happens.
        case Key::Down: if (elegida < dw_detalle.rowCount()) f_operacion(elegida + 1); return 1;
        default: return 0;
    }
}

void w_resumen_caja::f_totales() {
    em_cobrodeuda.setValue(sesion.cobrado());
    em_entrada.setValue(sesion.entradas());
    em_tarjeta.setValue(sesion.tarjeta);
    sle_cajatotal.setValue(sesion.caja());
}

void w_resumen_caja::f_mostrar() {
    f_sesion();                                  // the window may have stayed open while the session was closed
    sesion = gnvo_caja->f_resumencaja({il_cajac_pk, gi_almacen});
    const std::pair<EditMask *, Decimal> importes[] = {
        {&sle_ventaefectivo, sesion.efectivo}, {&em_valesrecibidos, sesion.vales_in},
        {&sle_ventatarjeta, sesion.tarjeta},
        {&sle_devolucion, sesion.devolucion}, {&em_valesgenerados, sesion.vales_out}, {&sle_gastos, sesion.gastos},
        {&em_retirada, sesion.retirada}, {&em_salida, sesion.salidas()},
        {&sle_inicial, sesion.inicial}, {&em_vale, sesion.vales_out - sesion.vales_in},
        {&sle_total, sesion.ventas()},
    };
    for (const auto &[casilla, importe] : importes) casilla->setValue(importe);
    f_totales();

    // The selection is remembered by row number and not by key, and must be read before retrieve
    // replaces the rows.
    const long elegida = dw_detalle.nextSelected(0);
    dw_detalle.retrieve({il_cajac_pk, gi_almacen});
    dw_detalle.f_select_row(elegida);
}

void w_resumen_caja::f_operacion(long fila) {
    if (fila < 1) return;
    dw_detalle.f_select_row(fila);
    const Row operacion = dw_detalle.row(fila);
    // An operation without a sale has no key here; the lines are emptied so that those of the
    // previous operation don't remain beside it.
    if (operacion["ventas_cab_ven_pk"].isNull()) dw_venta.reset();
    else dw_venta.retrieve({operacion["ventas_cab_ven_pk"], operacion["ventas_cab_venca_alm"]});
}
