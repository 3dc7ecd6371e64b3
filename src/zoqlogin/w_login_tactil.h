#pragma once
#include "zoqlogin/w_login.h"
#include "zoqtactil/uo_teclado.h"

/// The login window of touch screens, with a keyboard below.
class w_login_tactil : public w_login {
public:
    w_login_tactil();
    void resized(int sizeType, int width, int height) override; ///< gives the window the outline that the shop may have chosen

    uo_teclado uo_1 {*this, {.at = {24, 1090}}};
};
