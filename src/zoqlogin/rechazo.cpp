/*
 * Finds the text for a refused login; usu_activo is read only after isactive() says no, to tell
 * another warehouse from a disabled account.
 */
#include "zoqlogin/rechazo.h"
#include "zoqkernel/mensaje.h"
#include "zoqlogin/nvo_login.h"

long f_rechazo(long pl_usuario) {
    if (pl_usuario < 1) return mensaje(101, "La contraseña es incorrecta");
    if (nvologin->isactive(pl_usuario)) return 0;
    const bool en_otro = sqlca.value("SELECT usu_activo FROM usuarios WHERE usu_pk = ?", pl_usuario) == 1;
    return en_otro ? mensaje(14609, "No trabaja en este almacén") : mensaje(102, "Su cuenta está inhabilitada");
}
