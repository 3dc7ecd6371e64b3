#include "zoqlogin/w_login_tactil.h"

static const Opens<w_login_tactil> opens {"w_login_tactil"};

w_login_tactil::w_login_tactil() {
    const int ancho = 3190;
    for (Control *control : controls) if (control != &uo_1) control->move(control->x() + (ancho - width()) / 2, control->y());
    change({.width = ancho, .height = 2060});
}
