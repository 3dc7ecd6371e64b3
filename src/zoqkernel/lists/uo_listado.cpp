#include "zoqkernel/lists/uo_listado.h"
#include "printing/printer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

uo_listado::uo_listado(Container &donde, const Face &face, const char *lista, const char *papel, long titulo)
    : uo_contenedor(donde, face), is_papel(papel), il_titulo(titulo) {
    dw_listado.change({.layout = lista});
    pb_imprimir.clicked = [this] { f_imprimir(); };
}

long uo_listado::f_imprimir() {
    DataStore hoja(is_papel);
    dw_listado.copyRows(1, dw_listado.rowCount(), hoja, 0, DataStore::By::Name);
    idioma->f_formatear(hoja);
    if (print(hoja, {.printer = lsi_listados, .name = idioma->getitem(il_titulo)})) return 1;
    showWarning({11406, "No se ha podido imprimir."});
    return -1;
}
