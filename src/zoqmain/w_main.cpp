/*
 * Runs the frame around a session: open() brings up the background, the menu and the title,
 * f_usuario() hands the session to somebody else, and close() ends it. Menu and title are both
 * worked out from gv_key, so whoever changes that has to refresh the two afterwards.
 */
#include "zoqmain/w_main.h"
#include "sql/connection.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_system.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_main> opens {"w_main"};

w_main::w_main() {
    change({.width = 3408, .height = 2666, .centred = true, .maximised = true});
    setMenu(menu);
}

void w_main::open() {
    if (on(TACTIL) && exists("w_fondo_tactil")) show("w_fondo_tactil");
    idioma->f_formatear(*this);
    f_ajustes();
    f_titulo();
    if (!on(BUSQUEDA_ABIERTA)) return;
    show("w_buscaarticulo2", true);              // it stays hidden, ready for the first search
}

void w_main::f_ajustes() {
    f_permisos();
    // An empty setting leaves the area in the colour it has.
    if (const QString colour = kernel->f_get_descriptor(COLOR_DE_FONDO); !colour.isEmpty()) setAreaColour(int(toLong(colour)));
}

void w_main::f_titulo() {
    const QString usuario = nvologin->f_nombre_usuario(gv_key);
    // The text " en " brings its own blanks, which are trimmed because the pattern has them
    // already. User 7 at register 2 gives app_name followed by " - 7 - RUIZ MORA, ANA en CAJA 2".
    setTitle(usuario.isEmpty() ? app_name
                               : QString("%1 - %2 %3 %4 %5").arg(app_name, usuario, idioma->getitem({292, " en "}).trimmed(),
                                                                 idioma->getitem({105, "Caja"}).toUpper()).arg(caja));
}

void w_main::f_usuario(long pl_usuario) {
    const bool vendiendo = opened("w_ventas");
    const QStringList quedan {"w_ventas", "w_fondo_tactil", "w_logueados"};
    for (Window *ventana : openWindows()) {
        const QString nombre = ventana->name();
        if (ventana->kind() != Kind::Sheet || quedan.contains(nombre) || (vendiendo && menu.f_ofrece(nombre, pl_usuario))) continue;
        ventana->leave();
        // A window that is still open has refused. gv_key, menu and title stay with the former
        // user, but windows closed before it don't come back.
        if (opened(nombre)) return;
    }
    // f_permisos() and f_titulo() read gv_key, so it changes first.
    gv_key = pl_usuario;
    f_permisos();
    f_titulo();
}

bool w_main::closequery() {
    // The exchange reads the flag and sets it back to true in one step. If it was false, the
    // window closes without a question; if it was true, only the answer 1 lets it close.
    return !std::exchange(ib_pregunta_salir, true)
        || message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11336, "¿Desea salir de %1?"}, app_name), Icon::Question,
                   Buttons::YesNo) == 1;
}

/// Ends the session. Every other window has closed by now.
void w_main::close() {
    // The connection goes last, so that the two calls before it can still reach the database.
    sistema->f_salida_aplicacion();
    endServices();
    sqlca.disconnect();
}

void w_main::f_actualizar_bd() {
    if (sqlca.value("SELECT COUNT(*) FROM pro_articulo") != 0) return;
    if (gnvo_articulos->f_comprobar_articulos_sin_proveedor())
        showNotice({11335, "Los datos se han actualizado correctamente."}, {}, {11334, "Proceso terminado"});
}
