/*
 * Writes the chosen settings into the print properties of a store and hands it to print(); a
 * DataWindow takes the same path as a DataStore, so both get the same answers.
 */
#include "zoqprint/nvo_impresion.h"
#include "printing/printer.h"
#include "windows/datawindow.h"

long nvo_impresion::f_imprime_dw(DataWindow &pdw_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color) {
    return f_imprime_ds(pdw_datos, ps_copias, ps_orientacion, ps_color);
}

long nvo_impresion::f_imprime_ds(DataStore &pds_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color) {
    if (pds_datos.rowCount() < 1) return -2;
    // "2" as ps_copias, for example, sets DataWindow.Print.Copies to 2.
    for (const auto &[propiedad, valor] : {std::pair {"Copies", ps_copias}, {"Orientation", ps_orientacion}, {"Color", ps_color}})
        if (!valor.isEmpty()) pds_datos.set(QString("DataWindow.Print.") + propiedad, valor);
    return print(pds_datos) ? 1 : -1;
}
