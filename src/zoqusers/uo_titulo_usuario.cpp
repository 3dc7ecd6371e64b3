/*
 * Shows the name of one user and passes clicks on it to the host; it starts with the user in
 * gv_key.
 */
#include "zoqusers/uo_titulo_usuario.h"
#include "sql/connection.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

uo_titulo_usuario::uo_titulo_usuario(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 1522, .height = 104}}) {
    change(face);
    // The name takes what is left of the width: 1522 - 558 = 964 by default.
    dw_user.resize(width() - dw_user.x(), dw_user.height());
    dw_user.clicked = [this] { ue_clicked.post(); };
    f_init(gv_key);
}

void uo_titulo_usuario::f_init(long pl_usu_pk) {
    is_nombre_usuario = nvologin->f_nombre_usuario(pl_usu_pk);
    is_dni = sqlca.value("SELECT usu_dni FROM usuarios WHERE usu_pk = ?", pl_usu_pk);
    // A key without a name counts as no user.
    il_usu_pk = is_nombre_usuario.isEmpty() ? 0 : pl_usu_pk;
    dw_user.setText(is_nombre_usuario);
}
