/*
 * Lets the user mark warehouses and answers their keys; those passed in are marked on opening.
 */
#include "zoqusers/w_seleccion_almacenes.h"

static const Opens<w_seleccion_almacenes> opens {"w_seleccion_almacenes"};

w_seleccion_almacenes::w_seleccion_almacenes() {
    change({.width = 1352, .height = 1690, .title = "Altas de almacenes", .tag = "I:11659#", .kind = Kind::Response});
    dw_1.clicked += [this](long fila) { if (fila > 0) dw_1.selectRow(fila, !dw_1.isSelected(fila)); };
    // A double click answers with this row alone, whatever else is marked.
    dw_1.doubleclicked += [this](long fila) {
        if (fila > 0) leave(str_parametros_ventana {.parametro = {dw_1.item(fila, "alm_pk").text()}});
    };
    dw_1.enter = [this] { pb_1.clicked(); return 1; };
    pb_1.clicked = [this] {
        str_parametros_ventana elegidos;
        // nextSelected looks beyond the row it is given, so the search starts at 0.
        for (long fila = 0; (fila = dw_1.nextSelected(fila)) > 0;) elegidos.parametro << dw_1.item(fila, "alm_pk").text();
        leave(elegidos);
    };
    // Leaves without a list, which the caller can tell from an empty choice.
    pb_2.clicked = [this] { leave(); };
}

void w_seleccion_almacenes::open() {
    w_raiz::open();
    dw_1.retrieve();
    if (const auto *dados = parameter().as<str_parametros_ventana>())
        for (const QString &almacen : dados->parametro)
            if (const long fila = dw_1.find("alm_pk = " + almacen); fila > 0) dw_1.selectRow(fila, true);
}
