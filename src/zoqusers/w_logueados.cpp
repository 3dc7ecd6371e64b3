/*
 * Keeps a panel of the users active at this terminal. The keys stand in gla_usupk; f_introducir
 * and f_borrar change that list and then call f_mostrar, which builds the rows anew from it. The
 * rows are therefore only a picture of the list, in the order in which the users came.
 */
#include "zoqusers/w_logueados.h"
#include "values/text.h"
#include "windows/frame.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqusers/fotos.h"

static const Opens<w_logueados> opens {"w_logueados"};

w_logueados::w_logueados() {
    change({.width = 1509, .height = 2800, .kind = Kind::Sheet, .titleBar = false, .controlMenu = false, .minimise = false,
            .maximise = false, .centred = false});
    pb_1.clicked = [this] { f_loguear(); };
    dw_1.clicked = [this](long fila, const QString &objeto) {
        // Only a click on the object p_1 of a real row removes its user.
        if (fila > 0 && objeto == "p_1") f_borrar(dw_1.item(fila, "usu_pk").toLong());
    };
}

void w_logueados::open() {
    w_raiz::open();
    if (const QString color = kernel->f_get_descriptor(COLOR_DE_FONDO); !color.isEmpty()) {
        setBackground(int(toLong(color)));
        dw_1.set("DataWindow.Color", toLong(color));
    }
    resize(width(), frame()->areaHeight());
    // Flush with the right edge: in an area 4600 wide the window begins at 4600 - 1509 = 3091.
    move(frame()->areaWidth() - width(), 0);
    dw_1.resize(clientWidth(), clientHeight() - dw_1.y());
    f_introducir(gv_key);
}

void w_logueados::f_loguear() {
    if (const long usuario = ask("w_loguear_usuario").number(); usuario > 0) f_introducir(usuario);
}

void w_logueados::f_introducir(long pl_usu_pk) {
    // A user who logs in twice keeps his one place.
    if (!gla_usupk.contains(pl_usu_pk)) gla_usupk << pl_usu_pk;
    f_mostrar();
}

void w_logueados::f_borrar(long pl_usu_pk) {
    gla_usupk.removeAll(pl_usu_pk);
    f_mostrar();
}

void w_logueados::f_mostrar() {
    dw_1.reset();
    for (const long usuario : gla_usupk)
        dw_1.row(dw_1.insertRow()).set("usu_pk", usuario).set("usu_nombre", nvologin->f_nombre_usuario(usuario))
            .set("imagen", f_foto(usuario));
}
