#pragma once
#include "zoqlogin/w_login.h"
#include "zoqtactil/uo_teclado.h"

/// The login of touch screens, with a keyboard below.
class w_login_tactil : public w_login {
public:
    w_login_tactil();
    void resized(int sizeType, int width, int height) override;                  ///< the shop may have given it an outline

    uo_teclado uo_1 {*this, {.at = {24, 1090}}};
};
