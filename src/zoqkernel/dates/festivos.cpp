/*
 * Loads one year's holidays from dw_festivos, counting from 0: 6 January goes to [0][5], and days
 * without a row stay 0.
 */
#include "zoqkernel/dates/festivos.h"
#include "datawindow/datastore.h"
#include <QDate>

Festivos uof_cargar_festivos(int ano) {
    Festivos festivos {};
    DataStore dias("dw_festivos");
    dias.retrieve({QDate(ano, 1, 1), QDate(ano, 12, 31)});
    for (const Row dia : dias) {
        const QDate fecha = dia["fecha"].date();
        festivos[size_t(fecha.month() - 1)][size_t(fecha.day() - 1)] = int(dia["parcial"].toLong());
    }
    return festivos;
}
