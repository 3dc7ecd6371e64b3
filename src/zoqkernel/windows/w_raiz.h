#pragma once
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/window.h"

/// Ancestor of the shop's windows: speaks the user's language, and asks before changes are lost.
class w_raiz : public Window {
public:
    w_raiz();
    void open() override;                        ///< a descendant's open() begins with this one
    /// Whoever comes back finds in the drop-downs what was made meanwhile. A descendant's activate() begins with this one.
    void activate() override;
    bool closequery() override;

    // What buttons, keys and menus ask of a window: 1 done, 0 nothing to do, -1 failed
    virtual long wf_insertar() { return 1; }
    virtual long wf_borrar() { return 1; }
    virtual bool wf_guardar() { return true; }
    virtual long wf_imprimir() { return 1; }

    /// Whether there are changes that wf_guardar() would save: then the window asks before it closes.
    virtual bool wf_cambios_pendientes() { return false; }

    /// Shows the shop's picture behind all controls, where it has the file; set before open()
    bool ib_imagen_fondo = false;
    QString is_imagen_fondo;

    /// Another user takes over: while a sale window is open, the menu leaves the change to it
    virtual void f_cambio_usuario() {}
protected:
    void f_otra_busqueda();                      ///< after a search: what is typed next replaces the text in the box with the focus
private:
    std::unique_ptr<Picture> fondo;
    bool ib_vista = false;                       // it was in front before
};

/// Enter leads from one field to the next instead of pressing the default button.
template <class Field> void f_enter(Field &campo, Control &siguiente) {
    campo.keyDown = [&siguiente](Key tecla, Modifiers) {
        if (tecla != Key::Enter) return 0;
        siguiente.setFocus();
        return 1;
    };
}

/// Enter searches, and what is typed next replaces the text.
template <class Search> void f_buscar_con_enter(TextBox &casilla, Search busca) {
    casilla.keyDown = [&casilla, busca](Key tecla, Modifiers) {
        if (tecla != Key::Enter) return 0;
        busca();
        casilla.selectAll();
        return 1;
    };
}

/// The texts that several windows are opened with.
struct str_parametros_ventana { QStringList parametro; };
