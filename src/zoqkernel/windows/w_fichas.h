#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/w_raiz.h"

/// A list, and beside it the record of the one chosen in it. Before the user goes to another one, or leaves, he is asked about his changes.
/// A descendant shows a record in f_mostrar(), and saves it in wf_guardar(), which ends with f_guardado().
class w_fichas : public w_raiz {
public:
    void open() override;

    uvo_dw_padre  dw_lista   {*this, {.tab = 10, .vscroll = true}, {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre  dw_ficha   {*this, {.border = Border::None, .tab = 20}, {.ib_enter_as_tab = true}};
    CommandButton cb_nueva   {*this, {.tab = 100}};
    CommandButton cb_guardar {*this, {.text = "&Guardar", .tag = "I:10202#", .tab = 110}};
    CommandButton cb_salir   {*this, {.text = "&Salir", .tag = "I:10203#", .tab = 120, .isCancel = true}};
protected:
    explicit w_fichas(const QString &clave);     ///< the key column of both
    virtual void f_mostrar() = 0;
    void f_guardado();
    long il_clave = 0;                           ///< of the record at hand; 0: a new one
private:
    void f_ir(long pl_clave);                    // unless the one at hand has to stay
    void f_accion(long fila);
    const QString clave;
};
