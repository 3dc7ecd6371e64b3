#include "zoqcaja/w_abrircaja.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_abrircaja> opens {"w_abrircaja"};

w_abrircaja::w_abrircaja() {
    change({.width = 1714, .height = 740, .title = "Abrir Caja", .tag = "I:135#", .kind = Kind::Response});
    pb_2.clicked = [this] { f_abrir(); };
    pb_3.clicked = [this] { leave(); };
}

void w_abrircaja::open() {
    w_raiz::open();
    st_nombre.setText(nvologin->f_nombre_usuario(gv_key));
    sle_inicial.setFocus();
}

long w_abrircaja::key(Key tecla, Modifiers) {
    if (tecla != Key::F1) return 0;
    post([this] { f_abrir(); });
    return 1;
}

void w_abrircaja::f_abrir() {
    const Decimal cambio = sle_inicial.amount();
    if (on(84) && cambio == 0) return showError(11389);
    if (!gnvo_caja->f_abrircaja(cambio)) return showError(10085);
    if (exists("w_ventas")) show("w_ventas");
    leave();
}
