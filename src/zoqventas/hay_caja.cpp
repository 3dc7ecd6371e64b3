/*
 * Looks up the register gi_numcaja and, when the answer is 0, lets the user open one; gi_numcaja
 * then decides the result.
 */
#include "zoqventas/hay_caja.h"
#include "windows/window.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

bool f_hay_caja() {
    // A negative answer returns false at once, without notice or dialog.
    if (const long cajero = gnvo_caja->f_cajaabierta(gi_numcaja)) return cajero > 0;
    showNotice({247, "No hay ninguna caja abierta. Abra la caja para poder vender."}, {}, {246, "Aviso"});
    ask(on(TACTIL) ? "w_abrircaja_tactil" : "w_abrircaja");
    return gi_numcaja > 0;
}
