#pragma once
#include "zoqcaja/nvo_caja.h"
#include <functional>

// What the windows that end or look through sessions ask the user alike.

/// The user who answers for a closing: the one at work if he holds the permission. Otherwise he calls somebody who does, where setting
/// CIERRE_CON_ENCARGADO wants one. 0: nobody.
long f_responsable_cierre();

/// Asks whether to close although paid tickets are open again: their money is in no total. Comes before what was counted is judged by those
/// totals.
bool f_sin_reabiertas();

/// Ends the session that was counted. False: it is as it was, and the user knows why. The counter closes first, so that a sale in
/// progress isn't lost.
bool f_cerrar_sesion(long cajac_pk, str_cierre recuento);

/// Shows the session that is open, or the one with that number, in a window that may still be open with another one.
void f_ver_cierre(const char *ventana, long cajac_pk = 0);

/// Tells who has opened the register already.
void f_avisar_caja_abierta(long usuario);

/// Prints on the page, or on the receipt printer where setting ELEGIR_PAPEL_CIERRE lets the user choose it.
void f_imprimir_caja(const std::function<bool(nvo_caja::Papel papel)> &imprimir);
void f_imprimir_cierre(const ShopKey &sesion);   ///< the closing sheet of a session
