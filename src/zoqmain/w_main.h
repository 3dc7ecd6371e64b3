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
    /// Somebody else works here from now on. What is open closes; beside an open sale only what the menu doesn't offer him. What refuses
    /// to close stops the change.
    void f_usuario(long pl_usuario);
    /// Gives each article its row for supplier 1 in a database that has no such rows yet.
    void f_actualizar_bd();

    menu_main menu;
    bool ib_pregunta_salir = true;               ///< before it closes; false counts once
};
