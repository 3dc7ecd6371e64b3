/*
 * Shows the running figures of a session and makes a partial closing of it. f_cerrar() reloads the
 * figures, has gnvo_caja make the closing and offers to print the closing sheet, while
 * f_imprimir() prints without closing. f_totales() turns the data in sesion into the amounts on
 * display.
 */
#include "zoqcaja/w_cerrarcajax.h"
#include "printing/printer.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"

static const Opens<w_cerrarcajax> opens {"w_cerrarcajax"};

w_cerrarcajax::w_cerrarcajax() {
    change({.title = "CIERRE PARCIAL - CIERRE X", .tag = "I:10747#"});
    cierra = &cb_cerrarcaja;
    st_titulo.change({.text = "CIERRE PARCIAL - CIERRE X", .tag = "I:10747#"});
    sle_total.titulo.change({.text = "Venta total:", .tag = "I:10705#"});
    st_operaciones.move(40, 872);
    dw_detalle.change({.at = {40, 936, 4600, 1060}});
    dw_detalle.set("DataWindow.Trailer.1.Height", 216);
    cb_cerrarcaja.clicked = [this] { f_cerrar(); };
    pb_imprimir.clicked = [this] { f_imprimir(); };
    cb_cancelar.clicked = [this] { leave(); };
}

void w_cerrarcajax::open() {
    w_resumen_caja::open();
    // A session number in the parameter disables the closing button, while printing stays
    // possible.
    cb_cerrarcaja.setEnabled(parameter().number() < 1);
}

/// Shows the day so far: what lies in the drawer, with the change, and what the card terminal shows.
void w_cerrarcajax::f_totales() {
    em_cobrodeuda.setValue(sesion.cobrodeuda);
    // Debts collected by card never reach the drawer: entries of 100 with 30 of them collected
    // that way are shown as 70.
    em_entrada.setValue(sesion.entradas() - sesion.cobrodeuda_tarjeta);
    em_tarjeta.setValue(sesion.por_tarjeta());
    sle_cajatotal.setValue(sesion.caja() + sesion.inicial);
}

void w_cerrarcajax::f_cerrar() {
    f_mostrar();
    // A message means the closing was not made, so nothing is offered for printing and the window
    // stays.
    if (const Mensaje aviso = gnvo_caja->f_cierre_parcial()) return showWarning(aviso);
    if (confirmed({11390, "¿Desea imprimir la hoja de cierre?"})) f_imprimir_cierre({il_cajac_pk, gi_almacen});
    leave();
}

void w_cerrarcajax::f_imprimir() {
    f_mostrar();
    // Below 1 there is no session whose key could be printed.
    if (il_cajac_pk < 1) return f_sin_sesion();
    f_imprimir_caja([this](nvo_caja::Papel papel) { return gnvo_caja->print_cierrex({il_cajac_pk, gi_almacen}, papel); });
}
