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
    void f_titulo();                             ///< shows user and register in the title
    /// Another user takes over. Open windows close; while a sale is open, only those that the menu doesn't offer him. A window that refuses
    /// to close stops the change.
    void f_usuario(long pl_usuario);
    /// For articles that came without suppliers: gives each its row for supplier 1, in a database that has no such rows yet.
    void f_actualizar_bd();

    menu_main menu;
    bool ib_pregunta_salir = true;               ///< ask before closing; false counts once
};
