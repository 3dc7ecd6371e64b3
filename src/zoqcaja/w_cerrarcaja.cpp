/*
 * Ends a register session by comparing the counted cash and card amounts with what the session
 * should hold. The parameter decides the mode in open(): below 1 the cashier counts and closes,
 * otherwise an ended session is shown read-only. Each change of a count runs f_cuadrar(), which
 * refreshes the final amount and the difference. f_cerrar() first reloads through f_mostrar(), so
 * that the difference it stores rests on current figures.
 */
#include "zoqcaja/w_cerrarcaja.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_cerrarcaja> opens {"w_cerrarcaja"};

w_cerrarcaja::w_cerrarcaja() {
    change({.title = "CERRAR CAJA", .tag = "I:10743#"});
    cierra = &cb_cerrarcaja;
    st_titulo.change({.text = "CERRAR CAJA", .tag = "I:10743#"});
    cb_cerrarcaja.clicked = [this] { f_cerrar(); };
    cb_cancelar.clicked = [this] { leave(); };
    st_10.clicked = [this] {                     // the cashier says that all that is missing lies in the drawer
        // A count that was typed already is not overwritten.
        if (sle_remanente.amount() != 0) return;
        // With an expected total of 500 and 120 counted for cards, this puts 380 into the cash
        // field and the difference becomes 0.
        sle_remanente.setValue(sesion.total() - em_remanente_tarjeta.amount());
        sle_remanente.setFocus();
    };
    for (EditMask *contado : {&sle_remanente, &em_remanente_tarjeta}) contado->changed = [this] { f_cuadrar(); };
    f_enter(sle_remanente, em_remanente_tarjeta);
    f_enter(em_remanente_tarjeta, cb_cerrarcaja);
}

void w_cerrarcaja::open() {
    w_resumen_caja::open();
    const std::pair<Importe_caja *, bool> segun_ajustes[] = {{&sle_rotura, on(ROTURAS)}, {&sle_defectuoso, on(DEFECTUOSOS)}};
    for (const auto &[importe, se_usa] : segun_ajustes) {
        importe->setVisible(se_usa);
        importe->titulo.setVisible(se_usa);
    }
    const bool abierta = parameter().number() < 1;
    // f_mostrar() tests this visibility later to tell an open session from an ended one.
    cb_cerrarcaja.setVisible(abierta);
    st_10.setVisible(abierta);
    if (abierta && on(TACTIL)) {
        uo_2.setVisible(true);
        dw_detalle.change({.at = {.width = 3340}});
        for (CommandButton *boton : std::initializer_list<CommandButton *> {&cb_cerrarcaja, &cb_cancelar})
            boton->change({.at = {.height = 224}, .size = -12});
    }
    if (abierta) return sle_remanente.setFocus();
    st_titulo.setText(idioma->getitem({10669, "CIERRE CAJA"}));
    for (EditMask *contado : {&sle_remanente, &em_remanente_tarjeta}) contado->change({.background = rgb(235, 238, 243), .readOnly = true});
}

void w_cerrarcaja::f_mostrar() {
    // Kept before the base method runs, since that may move il_cajac_pk to another session.
    const long antes = il_cajac_pk;
    w_resumen_caja::f_mostrar();
    if (il_cajac_pk != antes)                    // another till has ended the one that was counted here
        for (EditMask *contado : {&sle_remanente, &em_remanente_tarjeta}) contado->setValue(0);
    em_deuda.setValue(sesion.deuda);
    sle_rotura.setValue(sesion.rotura);
    sle_defectuoso.setValue(sesion.defectuoso);
    // An ended session shows the counts stored with it. In an open one the typed counts must
    // survive the reload, so they are left alone.
    if (!cb_cerrarcaja.visible()) {
        sle_remanente.setValue(sesion.remanente);
        em_remanente_tarjeta.setValue(sesion.remanente_tarjeta);
    }
    // Comes last, because it reads the count fields and the session filled in above.
    f_cuadrar();
}

void w_cerrarcaja::f_cuadrar() {
    const Decimal contado = sle_remanente.amount() + em_remanente_tarjeta.amount();
    // Negative when money is missing. With 370 in cash, 120 by card and 500 expected, the
    // difference is -10 and is shown in red; a surplus is shown in green and 0 in black.
    const Decimal descuadre = contado - sesion.total();
    em_total_real.setValue(sesion.final(contado));
    sle_descuadre.setValue(descuadre);
    int color = rgb(0, 0, 0);
    if (descuadre < 0) color = rgb(255, 0, 0);
    if (descuadre > 0) color = rgb(0, 128, 0);
    sle_descuadre.setColor(color);
}

void w_cerrarcaja::f_cerrar() {
    const long contada = il_cajac_pk;            // the next shift may begin while a question stands there
    f_mostrar();
    // The counts belonged to the session that has ended meanwhile, so they must not be used to
    // close the one that follows it.
    if (il_cajac_pk != contada) return showWarning(CAJA_YA_CERRADA);
    if (sesion.total().isNull()) return;         // the server is away, and the user is told so
    const Decimal descuadre = sle_descuadre.amount();
    // The figures are copied before the questions below, so that what is stored is what the
    // cashier was asked about, even if the fields change in between.
    const str_cierre recuento {.efectivo = sle_remanente.amount(), .tarjeta = em_remanente_tarjeta.amount(), .esperado = sesion.total(),
                               .apunte = descuadre};
    if (!f_sin_reabiertas()) return;
    // Only a difference other than 0 needs a confirmation; refusing it leaves the session open and
    // the counts in place.
    if (descuadre != 0 && !confirmed({257, "La caja no cuadra. ¿Desea cerrarla de todos modos?"})) return;
    // Closes the session remembered at the start, not whatever il_cajac_pk holds by now. If that
    // fails, the window stays and shows the present state.
    if (f_cerrar_sesion(contada, recuento)) leave();
    else f_mostrar();
}
