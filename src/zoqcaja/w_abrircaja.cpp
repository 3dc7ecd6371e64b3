/*
 * Begins a register session with the cash typed by the cashier, in a keyboard window and a touch
 * window that share f_abrir() in their base w_apertura. Each derived window hands the base the
 * name of its sale window and supplies the amount through f_saldo(). F1 or pb_2 leads to
 * f_abrir(), which checks the amount, asks gnvo_caja to open the session and goes on to the sale
 * window before it leaves.
 */
#include "zoqcaja/w_abrircaja.h"
#include "windows/keypace.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/w_aviso_entrada.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_abrircaja> opens {"w_abrircaja"};
static const Opens<w_abrircaja_tactil> opensTactil {"w_abrircaja_tactil"};

w_apertura::w_apertura(const char *ventana_de_venta) : ventas(ventana_de_venta) {
    change({.title = "Abrir Caja", .tag = "I:135#", .kind = Kind::Response});
    pb_2.clicked = [this] { f_abrir(); };
    pb_3.clicked = [this] { leave(); };
}

void w_apertura::open() {
    w_raiz::open();
    st_nombre.setText(nvologin->f_nombre_usuario(gv_key));
}

long w_apertura::key(Key tecla, Modifiers) {
    if (tecla != Key::F1) return 0;
    // f_abrir() may close this window, so it is posted instead of being run inside the key
    // handler.
    post([this] { f_abrir(); });
    return 1;
}

void w_apertura::f_abrir() {
    const Decimal saldo = f_saldo();
    // With CAMBIO_OBLIGATORIO on, an amount of 0 is refused and the window stays for another try.
    // With it off, 0 is passed on like any other amount.
    if (on(CAMBIO_OBLIGATORIO) && saldo == 0) return showError({11389, "Escriba el cambio inicial para poder abrir la caja."});
    const Mensaje impedimento = gnvo_caja->f_abrircaja(saldo);
    // A session that is open already doesn't stop the cashier: the notice is shown and the way to
    // the sale window goes on. Any other message ends here, with this window still open.
    if (impedimento == CAJA_YA_ABIERTA)
        f_avisar_caja_abierta(gnvo_caja->f_cajaabierta(gi_numcaja)); // it has been opened with another amount than the one typed here
    else if (impedimento) return showError(impedimento);
    // Without the permission tpv_tpv the register is open all the same; only the sale window is
    // left out.
    if (exists(ventas) && nvologin->f_grant(gv_key, "tpv_tpv")) show(ventas);
    for (Window *aviso : openWindows()) if (dynamic_cast<w_aviso_entrada *>(aviso)) aviso->toFront();   // still those of the login
    leave();
}

w_abrircaja::w_abrircaja() : w_apertura("w_ventas") {
    change({.width = 1714, .height = 740});
    st_inicial.change({.text = "Saldo inicial", .tag = "I:10729#"});
    pb_2.change({.at = {60, 484, 780, 116}, .text = " F1   &Abrir caja", .tag = "I:10730#", .bold = true,
                 .picture = "recursos\\teclaf.gif"});
    pb_3.change({.at = {857, 484, 780, 116}, .text = "Esc   &Cancelar", .tag = "I:10731#", .bold = true,
                 .picture = "recursos\\teclaf.gif"});
}

void w_abrircaja::open() {
    w_apertura::open();
    sle_inicial.setFocus();
}

w_abrircaja_tactil::w_abrircaja_tactil() : w_apertura("w_ventas_tactil") {
    change({.width = 2010, .height = 1720});
    st_inicial.change({.at = {23, 276}, .text = "Cambio inicial", .tag = "I:10675#"});
    pb_2.change({.at = {1570, 1060, 379, 264}, .text = "&Aceptar", .tag = "I:10118#", .isDefault = false,
                 .picture = "recursos\\aceptar_tactil.gif"});
    pb_3.change({.at = {1570, 1328, 379, 264}, .text = "&Cancelar", .tag = "I:10119#", .picture = "recursos\\cancelar_tactil.gif"});
    enableAll(false, {&uo_1.p_11, &uo_1.p_12, &uo_1.p_16});      // there is nothing to calculate, and no sale to open the drawer for
    uo_1.p_15.clicked = [this] { if (!uo_1.f_get_valor().isEmpty()) uo_1.p_15.clicked.inherited(); };    // touched twice: the amount stays
}

long w_abrircaja_tactil::key(Key tecla, Modifiers con) {
    // The Enter that ends a scan must not confirm its digits as the initial cash, so the keypad is
    // given a Backspace in its place.
    if (tecla == Key::Enter && scan().text.size() >= CODIGO_MAS_CORTO) tecla = Key::Backspace;   // a barcode is no money
    // Enter on an empty keypad is swallowed, as answering 1 marks it as handled.
    if (tecla == Key::Enter && uo_1.f_get_valor().isEmpty()) return 1;
    // The keypad has the first say; F1 reaches f_abrir() only if f_tecla() doesn't take it.
    return uo_1.f_tecla(tecla) ? 1 : w_apertura::key(tecla, con);
}
