/*
 * Shows a list and prints its rows on a separate print layout.
 */
#include "zoqkernel/lists/uo_listado.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqprint/papel.h"

uo_listado::uo_listado(Container &donde, const Face &face, const char *lista, const char *papel, long titulo)
    : uo_contenedor(donde, face), is_papel(papel), il_titulo(titulo) {
    dw_listado.change({.layout = lista});
    pb_imprimir.clicked = [this] { f_imprimir(); };
}

long uo_listado::f_imprimir() {
    DataStore hoja(is_papel);
    // The print layout may order its columns differently, since the copy pairs them by name.
    dw_listado.copyRows(1, dw_listado.rowCount(), hoja, 0, DataStore::By::Name);
    return f_imprimir_hoja(hoja, idioma->getitem(il_titulo));
}
