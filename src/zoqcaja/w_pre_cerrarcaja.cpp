/*
 * Runs the two short counts of the drawer, one that ends the session and one that only notes a
 * partial closing. The shared base shows the figures of the session, has the user confirm the
 * counted cash and then hands over to f_anotar of the descendant. When that returns true the
 * window closes; when it returns false the window stays and its figures are read anew. Both
 * descendants work on the same sesion, which f_mostrar refreshes.
 */
#include "zoqcaja/w_pre_cerrarcaja.h"
#include "values/mask.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"

static const Opens<w_pre_cerrarcaja> opens {"w_pre_cerrarcaja"};
static const Opens<w_pre_cerrarcaja_x> opensX {"w_pre_cerrarcaja_x"};

w_cuadre::w_cuadre() {
    change({.width = 2070, .height = 1580, .title = "Cuadre de caja", .tag = "I:10762#", .kind = Kind::Response});
    pb_1.clicked = [this] { f_guardar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_cuadre::open() {
    // A touch screen gets the keypad, which reaches from 2060 to 3200, so the window grows from
    // 2070 to 3260 and the heading is widened with it.
    if (on(TACTIL)) {
        change({.width = 3260});
        st_1.change({.at = {.width = 3130}});
        uo_2.setVisible(true);
    }
    w_raiz::open();
    f_mostrar();
    em_1.setFocus();
}

/// Shows the session as it is now. What the card terminal has taken in since is added to what was typed of it; the drawer has to be counted
/// again.
void w_cuadre::f_mostrar() {
    // Has to be read before sesion is replaced, as only the difference is added. With 50 in the
    // box and card takings that went from 40 to 55, the box shows 50 + 55 - 40 = 65.
    const Decimal antes = sesion.por_tarjeta();
    sesion = gnvo_caja->f_resumencaja({gi_numcaja, gi_almacen});
    const std::pair<EditMask *, Decimal> importes[] = {
        {&em_5, sesion.inicial}, {&em_3, sesion.vales_out}, {&em_4, sesion.vales_in}, {&em_6, sesion.gastos},
        {&em_2, em_2.amount() + sesion.por_tarjeta() - antes}};
    for (const auto &[casilla, importe] : importes) casilla->setValue(importe);
}

void w_cuadre::f_guardar() {
    if (!confirmed({11606, "Fecha: %1~nEfectivo contado: %2 €~n~n¿Son correctos estos datos?"}, {shown(nvotime->f_today()), em_1.text()},
                   {11391, "Cierre de caja"})) return;
    if (f_anotar()) leave();
    else f_mostrar();
}

w_pre_cerrarcaja::w_pre_cerrarcaja() { f_enter(em_1, em_2); }

bool w_pre_cerrarcaja::f_anotar() {
    if (!f_sin_reabiertas()) return false;
    const Decimal efectivo = em_1.amount();
    const Decimal tarjeta = em_2.amount();
    // Copied before closing, so that the sheet shown afterwards belongs to this session whatever
    // closing does to gi_numcaja.
    const long cajac_pk = gi_numcaja;
    // The entry leaves out the initial change, which was not earned: 250 in cash and 100 by card
    // with 50 of change give 300.
    if (!f_cerrar_sesion(cajac_pk, {.efectivo = efectivo, .tarjeta = tarjeta, .esperado = sesion.total(),
                                    .apunte = efectivo + tarjeta - sesion.inicial}))
        return false;
    f_ver_cierre("w_cerrarcaja", cajac_pk);
    return true;
}

w_pre_cerrarcaja_x::w_pre_cerrarcaja_x() {
    st_8.setVisible(false);
    em_2.change({.background = rgb(235, 238, 243), .readOnly = true, .tab = 0});
}

void w_pre_cerrarcaja_x::open() {
    w_cuadre::open();
    // Must follow w_cuadre::open, whose f_mostrar fills this box with another card figure.
    em_2.setValue(sesion.tarjeta);               // sales alone: debts paid by card don't count here
}

bool w_pre_cerrarcaja_x::f_anotar() {
    if (f_responsable_cierre() < 1) return false;
    // Read again so that the count is compared with the drawer as it is now. With 300 expected and
    // 290 counted, 10 is passed on as missing; a surplus comes out negative.
    sesion = gnvo_caja->f_resumencaja({gi_numcaja, gi_almacen});
    if (const Mensaje aviso = gnvo_caja->f_cierre_parcial(sesion.en_caja() - em_1.amount())) {
        showWarning(aviso);
        return false;
    }
    f_ver_cierre("w_cerrarcajax", gi_numcaja);
    return true;
}
