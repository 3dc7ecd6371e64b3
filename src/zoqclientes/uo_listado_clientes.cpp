/*
 * Lists the customers whom the user may see and prints the rows as they stand in the list, without
 * querying again.
 */
#include "zoqclientes/uo_listado_clientes.h"
#include "printing/printer.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

uo_listado_clientes::uo_listado_clientes(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    pb_imprimir.clicked = [this] { f_imprimir(); };
}

long uo_listado_clientes::f_abrirlo() { return dw_listado.retrieve({}, gnvo_clientes->f_visibles()); }

long uo_listado_clientes::f_imprimir() {
    DataStore hoja("dw_listaclientesprint");
    // Columns are matched by name, so the printed layout may order them differently from the one
    // on screen.
    dw_listado.copyRows(1, dw_listado.rowCount(), hoja, 0, DataStore::By::Name);
    idioma->f_formatear(hoja);
    if (print(hoja, {.printer = lsi_listados, .name = idioma->getitem(161)})) return 1;
    showWarning(11406);
    return -1;
}
