/*
 * Leads the user through ending a register session, while gnvo_caja does the storing and printing.
 * f_cerrar_sesion returns false at the first step that fails, and gi_numcaja is cleared only once
 * f_cerrarcaja has succeeded. It doesn't ask about reopened tickets itself, so a caller has to go
 * through f_sin_reabiertas beforehand.
 */
#include "zoqcaja/cerrar.h"
#include "windows/dialogs.h"
#include "windows/window.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

long f_responsable_cierre() {
    const char *const permiso = "cier_caja";
    // The || binds tighter than the ?:, so gv_key comes back with the permission or with the
    // setting off. A number under 1 from the dialog makes f_cerrar_sesion give up.
    return nvologin->f_grant(gv_key, permiso) || !on(CIERRE_CON_ENCARGADO) ? gv_key : ask("w_encargado", permiso).number();
}

void f_ver_cierre(const char *ventana, long cajac_pk) {
    if (Window *abierta = opened(ventana); abierta && abierta->parameter().number() != cajac_pk) abierta->leave();
    cajac_pk ? show(ventana, cajac_pk) : show(ventana);
}

void f_avisar_caja_abierta(long usuario) {
    message(QString("%1: %2 %3").arg(idioma->getitem({10076, "Atención"}), idioma->getitem({105, "Caja"})).arg(caja),
            idioma->getitem(CAJA_YA_ABIERTA) + '\n' + nvologin->f_nombre_usuario(usuario), Icon::Information);
}

bool f_sin_reabiertas() {
    const long reabiertas = gnvo_caja->f_reabiertas();
    return reabiertas == 0
        || confirmed({14600, "Hay %1 tickets que ya estaban cobrados y se han vuelto a abrir. Ese dinero está en el cajón, pero no en los "
                             "totales.~n~n¿Desea cerrar la caja de todos modos?"}, {QString::number(reabiertas)});
}

bool f_cerrar_sesion(long cajac_pk, str_cierre recuento) {
    recuento.usuario = f_responsable_cierre();
    if (recuento.usuario < 1) return false;
    for (const char *ventas : {"w_ventas", "w_ventas_tactil"}) {
        if (Window *abierta = opened(ventas)) abierta->leave();
        // Looking the window up again tells whether leave() really closed it. While it is still
        // there, nothing has been written yet.
        if (opened(ventas)) return false;
    }
    if (const Mensaje aviso = gnvo_caja->f_cerrarcaja(cajac_pk, recuento)) {
        showWarning(aviso);
        return false;
    }
    gi_numcaja = 0;
    if (confirmed({11390, "¿Desea imprimir la hoja de cierre?"})) f_imprimir_cierre({cajac_pk, gi_almacen});
    return true;
}

void f_imprimir_caja(const std::function<bool(nvo_caja::Papel)> &imprimir) {
    // An answer of 0 or less prints nothing and gives no warning, since only a failed print is
    // reported.
    const long papel = on(ELEGIR_PAPEL_CIERRE) ? ask("w_elegir_impresora").number() : long(nvo_caja::Listado);
    if (papel > 0 && !imprimir(nvo_caja::Papel(papel))) showWarning({11406, "No se ha podido imprimir."});
}

void f_imprimir_cierre(const ShopKey &sesion) {
    f_imprimir_caja([=](nvo_caja::Papel papel) { return gnvo_caja->print_cierre(sesion, papel); });
}
