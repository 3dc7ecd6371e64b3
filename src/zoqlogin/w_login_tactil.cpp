/*
 * Enlarges the login window for fingers and widens it for the keyboard below; where the outline
 * bitmap exists, the window loses its title bar and is cut to that shape.
 */
#include "zoqlogin/w_login_tactil.h"
#include "system/files.h"
#include "values/text.h"

static const char *const contorno = "recursos\\transparente_tactil.bmp";

static const Opens<w_login_tactil> opens {"w_login_tactil"};

w_login_tactil::w_login_tactil() {
    const int ancho = 3190;
    for (SingleLineEdit *casilla : {&sle_usuario, &sle_clave}) casilla->change({.at = {.height = 140}, .size = -14});
    st_error.move(960, 668);
    for (PictureButton *boton : std::initializer_list<PictureButton *> {&cb_aceptar, &cb_cancelar})
        boton->change({.at = {boton->x(), 736, boton->width(), 272}, .size = -11});
    cb_idioma.change({.at = {393, 900, 485, 128}});
    // Centres what the base class laid out: (3190 - 1888) / 2 = 651, so sle_usuario moves from 960
    // to 1611. This must come before the window gets its new width, or the shift would be 0.
    for (Control *control : controls) if (control != &uo_1) control->move(control->x() + (ancho - width()) / 2, control->y());
    change({.width = ancho, .height = 2060, .titleBar = !fileExists(contorno)});
}

void w_login_tactil::resized(int sizeType, int width, int height) {
    w_login::resized(sizeType, width, height);
    if (fileExists(contorno)) cutOut(contorno, rgb(128, 0, 128));
}
