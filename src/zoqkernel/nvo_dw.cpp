#include "zoqkernel/nvo_dw.h"
#include "windows/datawindow.h"
#include "zoqmultileng/nvo_multileng.h"

Service<nvo_dw> gv_dw;

void nvo_dw::f_select_row(long pl_row, DataWindow &pl_datawindow_origen) {
    if (pl_row < 1 || pl_row > pl_datawindow_origen.rowCount()) return;
    pl_datawindow_origen.selectRow(0, false);
    pl_datawindow_origen.selectRow(pl_row, true);
    pl_datawindow_origen.setRow(pl_row);
}

void nvo_dw::scroll(long pl_fila, DataWindow &p_dw) {
    f_select_row(pl_fila, p_dw);
    if (pl_fila > 0) p_dw.scrollToRow(pl_fila);
}

void nvo_dw::ordenar(DataWindow &p_dw, const QString &grupos) {
    const QString cabecera = p_dw.objectAtPointer();
    if (!cabecera.endsWith("_t")) return;
    const QString columna = grupos + cabecera.chopped(2);
    p_dw.setSort(columna + (p_dw.sortText() == columna + " A" ? " D" : " A"));
}

int nvo_dw::addblanco(DataWindow &dw, const QString &columna, const QString &pk, const QString &texto) {
    if (!dw.hasChild(columna)) return -1;
    DataStore &hija = dw.child(columna);
    hija.row(hija.insertRow(1)).set(pk, 0).set(texto, idioma->getitem(256));
    if (dw.rowCount()) dw.setItem(1, columna, 0);
    hija.sort();
    hija.setRow(1);
    return 1;
}
