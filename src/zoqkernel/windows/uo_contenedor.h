#pragma once
#include "windows/controls.h"
#include "windows/datawindow.h"
#include "windows/window.h"

/// Ancestor of the shop's panels. Windows work with all of them through the same functions.
class uo_contenedor : public Panel {
public:
    uo_contenedor(Container &donde, const Face &face = {});

    // What a window asks of its panels: 1 done, 0 nothing to do, -1 failed
    virtual long f_abrirlo() { return 1; }
    virtual long f_insertar() { return 1; }
    virtual long f_borrar() { return 1; }
    virtual bool f_guardar() { return true; }
    virtual long f_imprimir() { return 1; }

    virtual void f_set_cambios(bool ab_cambios) { ib_cambios = ab_cambios; }     ///< tells whether there is something to save
    bool f_get_cambios() const { return ib_cambios; }

    void f_cerrar_ventana() { window()->leave(); }
    void f_cerrar_ventana(const Reply &respuesta) { window()->leave(respuesta); }
private:
    bool ib_cambios = false;
};
