/*
 * Settles who may make a gift: w_encargado opens only where the user's own grant fails and
 * REGALO_CON_ENCARGADO is on.
 */
#include "zoqventas/puede_regalar.h"
#include "windows/dialogs.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

bool f_puede_regalar() {
    return nvologin->f_grant(gv_key, "rega_rega") || (on(REGALO_CON_ENCARGADO) && ask("w_encargado", "rega_rega").number() > 0);
}
