#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/w_raiz.h"

/// A list, and beside it the record of the row chosen in it. Before another record is shown, or the window closes, the user is asked about
/// his changes. A descendant shows a record in f_mostrar(), and saves it in wf_guardar(), which ends with f_guardado().
class w_fichas : public w_raiz {
public:
    void open() override;

    uvo_dw_padre  dw_lista   {*this, {.tab = 10, .vscroll = true}, {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre  dw_ficha   {*this, {.border = Border::None, .tab = 20}, {.ib_enter_as_tab = true}};
    CommandButton cb_nueva   {*this, {.tab = 100}};
    CommandButton cb_guardar {*this, {.text = "&Guardar", .tag = "I:10202#", .tab = 110}};
    CommandButton cb_salir   {*this, {.text = "&Salir", .tag = "I:10203#", .tab = 120, .isCancel = true}};
protected:
    explicit w_fichas(const QString &clave);     ///< `clave` is the key column of list and record
    virtual void f_mostrar() = 0;
    void f_guardado();
    long il_clave = 0;                           ///< key of the record shown; 0: a new one
private:
    void f_ir(long pl_clave);                    // shows a record, unless the user stays with his changes
    void f_accion(long fila);
    const QString clave;
};
