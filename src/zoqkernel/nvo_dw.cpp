#include "zoqkernel/nvo_dw.h"
#include "windows/datawindow.h"
#include "zoqmultileng/nvo_multileng.h"

Service<nvo_dw> gv_dw;

void nvo_dw::ordenar(DataWindow &p_dw, const QString &grupos) {
    const QString cabecera = p_dw.objectAtPointer();
    if (!cabecera.endsWith("_t")) return;
    const QString columna = grupos + cabecera.chopped(2);
    p_dw.setSort(columna + (p_dw.sortText() == columna + " A" ? " D" : " A"));
}

int nvo_dw::addblanco(DataWindow &dw, const QString &columna, const QString &pk, const QString &texto) {
    if (!dw.hasChild(columna)) return -1;
    DataStore &hija = dw.child(columna);
    hija.row(hija.insertRow(1)).set(pk, 0).set(texto, idioma->getitem({256, "[Ninguno]"}));
    if (dw.rowCount()) dw.setItem(1, columna, 0);
    hija.sort();
    hija.setRow(1);
    return 1;
}
