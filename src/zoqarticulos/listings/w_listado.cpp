/*
 * Runs the search, clearing and printing that the sales lists share. f_retrieve() checks the
 * period, notes its days and lets the descendant read through f_leer(); printing later uses the
 * noted days.
 */
#include "zoqarticulos/listings/w_listado.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_time.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqprint/papel.h"

w_listado::w_listado(long titulo) : il_titulo(titulo) {
    change({.width = 4681, .height = 2808, .kind = Kind::Sheet, .maximised = true});
    em_2.setDate(nvotime->f_today());
    cb_6.clicked = [this] { f_retrieve(); };
    cb_12.clicked = [this] { f_limpiar(); };
    cb_13.clicked = [this] { wf_imprimir(); };
    pb_1.clicked = [this] { leave(); };
}

void w_listado::open() {
    // Done here and not in the constructor, where a virtual call wouldn't reach the descendant.
    f_columnas(dw_1);
    w_raiz::open();
    em_1.setFocus();
}

// An empty first box counts as 1 January 2000, an empty second one as today.
std::pair<QDate, QDate> w_listado::f_periodo() const {
    const QDate desde = em_1.date();
    const QDate hasta = em_2.date();
    return {desde.isValid() ? desde : QDate(2000, 1, 1),
            hasta.isValid() ? hasta : nvotime->f_today()};
}

void w_listado::f_retrieve() {
    // A reversed period leaves the list and the noted days as they were.
    if (const auto [desde, hasta] = f_periodo(); desde > hasta)
        return showWarning({160, "La fecha inicial no puede ser posterior a la fecha final."});
    // Kept as text so that the printed heading matches the list even if the boxes are changed
    // afterwards. A day that wasn't given stays empty.
    is_desde = em_1.date().isValid() ? em_1.text() : "";
    is_hasta = em_2.date().isValid() ? em_2.text() : "";
    hourglass();
    f_leer();
    dw_1.f_select_row(1);
    if (dw_1.rowCount() > 0) dw_1.setFocus();
}

void w_listado::f_limpiar() {
    for (uo_mask_fecha *fecha : {&em_1, &em_2}) fecha->setDate({});
    dw_1.reset();
    em_1.setFocus();
}

void w_listado::f_cambio_precios() {
    f_limpiar();
    f_retrieve();
}

void w_listado::f_hoja(DataStore &hoja) {
    f_papel(hoja, dw_1, {.titulo = idioma->getitem(il_titulo), .almacen = is_almacen, .desde = is_desde, .hasta = is_hasta});
    // The list on paper has columns of its own, so they are adapted again.
    f_columnas(hoja.child("dw_1"));
}

long w_listado::wf_imprimir() {
    return f_imprimir_lista(dw_1, title(), [this](DataStore &hoja) { f_hoja(hoja); });
}
