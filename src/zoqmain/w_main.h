#pragma once
#include "windows/frame.h"
#include "zoqmenu/menu_main.h"

/// The frame with the menu and all working windows. It opens when somebody has logged in; the session ends with it.
class w_main : public Frame {
public:
    w_main();
    void open() override;
    bool closequery() override;
    void close() override;

    void f_permisos() { menu.f_permisos(); }
    void f_ajustes();                            ///< shows the menu and the colour that the settings give now
    void f_titulo();                             ///< who works at which register
    void f_usuario(long pl_usuario);             ///< somebody else works here from now on
    /// Gives each article its row for supplier 1 in a database that has no such rows yet.
    void f_actualizar_bd();

    menu_main menu;
    bool ib_pregunta_salir = true;               ///< before it closes
};
