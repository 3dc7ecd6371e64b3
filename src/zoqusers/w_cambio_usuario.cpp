/*
 * Asks for login and password and answers the key of the user, or 0 on cancelling. Both fields and
 * the button lead to f_aceptar, which closes the window only when f_rechazo has no objection to
 * the key that verify found. w_cambio_usuario changes nothing but the texts.
 */
#include "zoqusers/w_cambio_usuario.h"
#include "windows/dialogs.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_loguear_usuario> opens {"w_loguear_usuario"};
static const Opens<w_cambio_usuario> opensCambio {"w_cambio_usuario"};

w_loguear_usuario::w_loguear_usuario() {
    change({.width = 1212, .height = 700, .title = "Entrada nuevo usuario", .tag = "I:11239#", .kind = Kind::Response});
    // Enter moves on to the password here, and submits only from there.
    em_login.keyUp = [this](Key tecla, Modifiers) { if (tecla == Key::Enter) sle_clave.setFocus(); };
    sle_clave.keyUp = [this](Key tecla, Modifiers) { if (tecla == Key::Enter) f_aceptar(); };
    pb_aceptar.clicked = [this] { f_aceptar(); };
    pb_cancelar.clicked = [this] { leave(0); };
    teclado = f_teclado(*this);
}

void w_loguear_usuario::open() {
    w_raiz::open();
    em_login.setFocus();
}

void w_loguear_usuario::f_aceptar() {
    const long usuario = nvologin->verify(em_login.text(), sle_clave.text());
    const Mensaje motivo = nvologin->f_rechazo(usuario);
    if (!motivo) return leave(usuario);
    beep();
    st_error.f_aviso(idioma->getitem(motivo), 5);
    // Both fields are emptied, so each attempt starts with the login.
    em_login.setText("");
    sle_clave.setText("");
    em_login.setFocus();
}

w_cambio_usuario::w_cambio_usuario() {
    change({.title = "Cambio de usuario", .tag = "I:11220#"});
    st_explicacion.change({.text = "Cambio de usuario", .tag = "I:11220#"});
}
