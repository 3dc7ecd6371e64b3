/*
 * Runs a search dialog: what is typed becomes a condition, the list is read with it, and the
 * chosen row's key goes to leave(). `sin_buscar` links the steps: typing sets it, a search or a
 * click on a row clears it, and f_aceptar() reads it. A descendant must hand over at least one box
 * before use, because the buttons go to the first.
 */
#include "zoqkernel/windows/w_buscador.h"

w_buscador::w_buscador(const QString &columna) : clave(columna) {
    change({.width = 3547, .height = 2028, .kind = Kind::Response, .awaited = true});
    cb_1.clicked = [this] {
        cajas.front()->setFocus();
        f_filtrar();
    };
    cb_2.clicked = [this] {
        f_limpiar();
        cajas.front()->setFocus();
    };
    pb_1.clicked = [this] { leave(); };
    dw_listado.enter = [this] {
        f_elegir(dw_listado.nextSelected(0));
        return 1;
    };
    // A clicked row counts as chosen even if the text is newer, so f_aceptar() takes it without
    // searching again.
    dw_listado.clicked += [this](long fila) { if (fila > 0) sin_buscar = false; };
    dw_listado.doubleclicked += [this](long fila) { f_elegir(fila); };
}

void w_buscador::f_cajas(const std::vector<SingleLineEdit *> &filtros) {
    cajas = filtros;
    for (SingleLineEdit *caja : cajas) caja->changed = [this] { sin_buscar = true; };
    for (SingleLineEdit *caja : cajas) caja->keyDown = [this](Key tecla, Modifiers) {
        if (tecla != Key::Enter && tecla != Key::Up && tecla != Key::Down) return 0;
        if (tecla == Key::Enter) f_filtrar();
        if (dw_listado.rowCount()) dw_listado.setFocus();
        return 1;
    };
}

void w_buscador::open() {
    w_raiz::open();
    f_filtrar();
}

long w_buscador::key(Key tecla, Modifiers) {
    if (tecla == Key::F5) cb_2.clicked();
    if (tecla == Key::F6) dw_listado.hasFocus() ? cb_1.clicked() : f_filtrar();  // from the list back to where a text is typed
    return tecla == Key::F5 || tecla == Key::F6;
}

void w_buscador::f_limpiar() {
    for (SingleLineEdit *caja : cajas) caja->setText("");
    dw_listado.reset();
}

void w_buscador::f_filtrar() {
    sin_buscar = false;
    dw_listado.retrieve({}, f_filtro());
    dw_listado.f_select_row(1);
    for (SingleLineEdit *caja : cajas) if (caja->hasFocus()) caja->selectAll();  // the next search replaces the text
}

void w_buscador::f_elegir(long fila) {
    if (fila > 0) leave(dw_listado.item(fila, clave));
}

void w_buscador::f_aceptar() {
    if (sin_buscar || !dw_listado.nextSelected(0)) {
        cajas.front()->setFocus();               // where the keyboard on the screen goes on typing
        f_filtrar();
        // A single hit is answered at once. With 5 hits, the first row, which f_filtrar() has just
        // selected, is deselected again; otherwise the next call would answer with a row nobody
        // chose.
        if (dw_listado.rowCount() != 1) {
            dw_listado.selectRow(0, false);
            return;
        }
    }
    f_elegir(dw_listado.nextSelected(0));
}
