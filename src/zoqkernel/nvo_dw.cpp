#include "zoqkernel/nvo_dw.h"
#include "windows/datawindow.h"

Service<nvo_dw> gv_dw;

void nvo_dw::ordenar(DataWindow &p_dw, const QString &grupos) {
    const QString cabecera = p_dw.objectAtPointer();
    if (!cabecera.endsWith("_t")) return;
    const QString columna = grupos + cabecera.chopped(2);
    p_dw.setSort(columna + (p_dw.sortText() == columna + " A" ? " D" : " A"));
}
