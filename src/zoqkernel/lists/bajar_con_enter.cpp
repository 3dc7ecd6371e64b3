/*
 * Gives a list an Enter handler that falls back on the inherited one.
 */
#include "zoqkernel/lists/bajar_con_enter.h"
#include "zoqkernel/lists/uvo_dw_padre.h"

void bajarConEnter(uvo_dw_padre &lista) {
    lista.enter = [&lista] {
        const long fila = lista.currentRow();
        const QString columna = lista.columnName();
        if (columna.isEmpty() || fila >= lista.rowCount()) return lista.enter.inherited();
        if (lista.acceptText() && lista.setRow(fila + 1)) {
            lista.scrollToRow(fila + 1);
            lista.setColumn(columna);
        }
        // Reached also when acceptText() refuses the entry, so the inherited handler doesn't run
        // then.
        return 1L;
    };
}
