/*
 * Leads from the start of the program to a running session. open() calls f_entrada_aplicacion()
 * and prepararTienda before it fills the window, and f_aceptar() checks the user and hands over to
 * abrirTienda. Both pointers begin as null, so they must be assigned before the window opens.
 * ib_entrando tells close() whether somebody got in or gave up.
 */
#include "zoqlogin/w_login.h"
#include "system/files.h"
#include "system/ini.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_dw.h"
#include "zoqkernel/nvo_system.h"
#include "zoqkernel/printers.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_login> opens {"w_login"};

void (*prepararTienda)() = nullptr;
void (*abrirTienda)() = nullptr;

w_login::w_login() {
    change({.width = 1888, .height = 1140, .kind = Kind::Main, .minimise = false, .maximise = false});
    cb_aceptar.clicked = [this] { f_aceptar(); };
    cb_cancelar.clicked = [this] { leave(); };
    cb_idioma.clicked = [this] {
        ask("w_idioma");
        // The number is appended to a translated word, so the whole label is put together again in
        // the new language.
        sle_version.setText(idioma->getitem({10058, "Versión"}) + ' ' + appversion);
        sle_usuario.setFocus();
    };
    sle_usuario.keyUp = [this](Key key, Modifiers) { if (key == Key::Enter) sle_clave.setFocus(); };
    sle_clave.keyUp = [this](Key key, Modifiers) { if (key == Key::Enter) f_aceptar(); };
}

void w_login::open() {
    w_raiz::open();
    sistema->f_entrada_aplicacion();
    prepararTienda();

    readPrinters();
    caja = toLong(iniRead(fconfig, "Caja", "Caja"));

    setTitle(app_name);
    st_appname.setText(app_name);
    p_1.setVisible(fileExists(p_1.file()));
    st_tienda.setVisible(!p_1.visible());
    st_tienda.setText(datos->f_nombre());
    st_1.setText(st_1.address = iniRead(fconfig, "INSTALACION", "Web"));
    st_1.setVisible(!st_1.address.isEmpty());
    sle_version.setText(sle_version.text() + ' ' + appversion);
    cb_idioma.setVisible(on(VARIOS_IDIOMAS));
    dw_1.set("almacen.text", gv_dw->f_nombre("dd_almacenes", "alm_pk", "alm_nombre", gi_almacen));
    dw_1.set("caja.text", gv_dw->f_nombre("ddw_cajas", "caja_pk", "caja_desc", caja));
}

void w_login::close() {
    // Kept in the language chosen here, for a start at which the database, and so the texts, can't be reached
    iniWrite(fconfig, "BBDD", "SinRespuesta", idioma->getitem({14276, "La base de datos no responde:"}));
    // Without a login nothing else would undo f_entrada_aplicacion(); after one, w_main::close()
    // makes this call when the session ends.
    if (!ib_entrando) sistema->f_salida_aplicacion();
}

void w_login::f_rechazar(Mensaje texto) {
    sle_usuario.setText("");
    sle_clave.setText("");
    st_error.f_aviso(idioma->getitem(texto), 5);
    sle_usuario.setFocus();
}

void w_login::f_aceptar() {
    // gv_key is overwritten even by a refused attempt, with 0 when login and password fit nobody;
    // f_rechazo() needs that 0 to choose its text.
    gv_key = nvologin->verify(sle_usuario.text(), sle_clave.text());
    if (const Mensaje motivo = nvologin->f_rechazo(gv_key)) return f_rechazar(motivo);

    hourglass();
    // Has to be set before leave(), or close() would end the session that is just beginning.
    ib_entrando = true;
    abrirTienda();
    leave();
}
