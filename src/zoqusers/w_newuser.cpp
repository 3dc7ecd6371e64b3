/*
 * Wraps the user record for a new user and closes only once it is saved.
 */
#include "zoqusers/w_newuser.h"

static const Opens<w_newuser> opens {"w_newuser"};

w_newuser::w_newuser() {
    change({.width = 3130, .height = 1456, .title = "Nuevo usuario", .tag = "I:51#", .kind = Kind::Response});
    // Photo and warehouses are left to the full record.
    showAll(false, {&uo_1.p_1, &uo_1.dw_2, &uo_1.pb_2});
    pb_aceptar.clicked = [this] { if (uo_1.f_guardar()) leave(uo_1.il_usu_pk); };
    pb_cancelar.clicked = [this] { leave(0); };
}

void w_newuser::open() {
    w_raiz::open();
    uo_1.f_init(0);
}
