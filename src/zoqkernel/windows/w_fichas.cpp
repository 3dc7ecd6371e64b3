/*
 * Keeps list and record in step. A choice in the list goes through f_ir(), which changes the
 * record once unsaved changes are settled, and then selects the row of the record really shown.
 */
#include "zoqkernel/windows/w_fichas.h"
#include "zoqkernel/messages.h"

w_fichas::w_fichas(const QString &columna) : clave(columna) {
    change({.kind = Kind::Response});
    dw_lista.ue_accion = [this](long fila) { f_accion(fila); };
    dw_lista.clicked += [this](long fila) { f_accion(fila); };
    cb_nueva.clicked = [this] {
        f_ir(0);
        if (!il_clave) dw_ficha.setFocus();
    };
    cb_guardar.clicked = [this] { if (wf_cambios_pendientes()) wf_guardar(); };
    cb_salir.clicked = [this] { leave(); };
}

void w_fichas::open() {
    w_raiz::open();
    dw_lista.retrieve();
    f_ir(dw_lista.current()[clave].toLong());
}

void w_fichas::f_accion(long fila) {
    if (fila >= 1 && fila <= dw_lista.rowCount()) f_ir(dw_lista.item(fila, clave).toLong());
}

void w_fichas::f_ir(long pl_clave) {
    // Key 0 counts as another record even when a new one is showing, so a second press begins
    // afresh.
    const bool otra_ficha = pl_clave != il_clave || !pl_clave;
    if (dw_ficha.rowCount() == 0
        || (otra_ficha && (!wf_cambios_pendientes()
                           || savedOrGivenUp([this] { return wf_guardar(); }, {54, "Hay cambios sin guardar. ¿Desea guardarlos?"})))) {
        il_clave = pl_clave;
        f_mostrar();
    }
    dw_lista.selectRow(0, false);
    dw_lista.f_select_row(dw_lista.find(QString("%1 = %2").arg(clave).arg(il_clave)));
}

void w_fichas::f_guardado() {
    // il_clave may still be 0 after a new record; with the key taken here, the last f_ir() only
    // selects its row.
    il_clave = dw_ficha.item(1, clave).toLong();
    f_mostrar();
    dw_lista.retrieve();
    f_ir(il_clave);
}
