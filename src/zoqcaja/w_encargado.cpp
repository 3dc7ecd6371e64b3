/*
 * Checks the login and password of a second person and leaves with that user's number if they hold
 * the permission named in the parameter.
 */
#include "zoqcaja/w_encargado.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_encargado> opens {"w_encargado"};

w_encargado::w_encargado() {
    change({.width = 1760, .height = 800, .title = "Operación no permitida", .tag = "I:218#", .kind = Kind::Response});
    f_enter(em_login, sle_clave);
    pb_aceptar.clicked = [this] { f_aceptar(); };
    pb_cancelar.clicked = [this] { leave(0); };
    teclado = f_teclado(*this);
}

void w_encargado::open() {
    w_raiz::open();
    em_login.setFocus();
}

void w_encargado::f_aceptar() {
    const long usuario = nvologin->verify(em_login.text(), sle_clave.text());
    const Mensaje motivo = nvologin->f_rechazo(usuario);
    // A valid user without the permission ends the window with 0, the same answer as cancelling.
    // Only a rejected login stays here, with both fields emptied for another try.
    if (!motivo) return leave(nvologin->f_grant(usuario, parameter().text()) ? usuario : 0);
    st_error.f_aviso(idioma->getitem(motivo), 5);
    em_login.setText("");
    sle_clave.setText("");
    em_login.setFocus();
}
