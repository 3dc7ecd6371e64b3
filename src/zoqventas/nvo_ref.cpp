/*
 * Cuts a code from its end, so the quantity may have any length.
 */
#include "zoqventas/nvo_ref.h"

bool nvo_ref::init(const QString &cadena) {
    constexpr int cifras = 13;
    if (cadena.size() < cifras) return false;
    ll_cantidad = cadena.chopped(cifras).toLong();
    ls_cadena = cadena.right(cifras);
    return true;
}
