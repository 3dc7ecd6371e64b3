/*
 * Sorts a list by the heading under the pointer, puts an empty choice into drop-down lists and
 * looks up the text for a key. Headings are tied to columns by name alone: the column's name with
 * "_t" after it.
 */
#include "zoqkernel/nvo_dw.h"
#include "windows/datawindow.h"
#include "zoqmultileng/nvo_multileng.h"

Service<nvo_dw> gv_dw;

/// The column under whose heading the pointer is; "" over a total, a title or nothing.
static QString columnAtPointer(const DataWindow &dw) {
    const QString heading = dw.objectAtPointer();
    const QString column = heading.left(heading.lastIndexOf("_t"));
    const int object = dw.layout().objectNumber(heading);
    // For "x_total" the cut above gives "x", and "x_t" is not that heading, so such an object is
    // turned away.
    const bool sorts = object >= 0 && dw.layout().objects[object].band == "header" && heading == column + "_t";
    return sorts && dw.layout().fieldNumber(column) >= 0 ? column : "";
}

void nvo_dw::ordenar(DataWindow &p_dw, const QString &grupos) {
    const QString columna = columnAtPointer(p_dw);
    const QString orden = grupos + columna;
    // With the groups "famart_pk A, " and the column "art_desc" the first call sorts by "famart_pk
    // A, art_desc A" and the second by "famart_pk A, art_desc D"; after that it is A again.
    if (!columna.isEmpty()) p_dw.setSort(orden + (p_dw.sortText() == orden + " A" ? " D" : " A"));
}

bool nvo_dw::addblanco(DataWindow &dw, const QString &columna, const QString &pk, const QString &texto) {
    if (!dw.hasChild(columna)) return false;
    DataStore &hija = dw.child(columna);
    hija.row(hija.insertRow(1)).set(pk, 0).set(texto, idioma->getitem({256, "[Ninguno]"}));
    if (dw.rowCount()) dw.setItem(1, columna, 0);
    // Sorting moves the new entry to its place in the list's own order; only then is the first row
    // made current.
    hija.sort();
    hija.setRow(1);
    return true;
}

QString nvo_dw::f_nombre(const QString &lista, const QString &clave, const QString &nombre, const Value &pk) {
    DataStore filas(lista);
    filas.retrieve();
    for (const Row fila : filas) if (fila[clave] == pk) return fila[nombre];
    return "";
}
