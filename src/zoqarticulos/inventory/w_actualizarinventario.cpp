/*
 * Lets the user share out stock among the suppliers of an article and saves the result as
 * differences. Saving first checks the whole list, then locks the articles and updates the changed
 * rows within one save. The window closes only after a successful save or on cancelling.
 */
#include "zoqarticulos/inventory/w_actualizarinventario.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"

static const Opens<w_actualizarinventario> opens {"w_actualizarinventario"};

w_actualizarinventario::w_actualizarinventario() {
    change({.width = 3956, .height = 1880, .title = "Información necesaria", .tag = "I:373#", .kind = Kind::Response});
    // A refused or failed save returns false, so the window stays open with the numbers typed so
    // far.
    pb_1.clicked = [this] { if (wf_guardar()) leave(); };
    pb_2.clicked = [this] { leave(); };
}

void w_actualizarinventario::open() {
    w_raiz::open();
    dw_1.set("pro_articulo_proa_stock.editmask.mask", quantityMask());
    dw_1.retrieve();
}

bool w_actualizarinventario::wf_guardar() {
    if (!dw_1.acceptText()) return false;
    QList<long> articulos;
    for (const Row linea : dw_1) {
        // One article that doesn't add up stops everything, before anything is locked or written.
        if (linea["sumatotal"] != linea["articulos_art_stock_actual"]) {
            showWarning({343, "Hay artículos cuyo stock no cuadra. Revise las cantidades antes de aceptar."});
            return false;
        }
        articulos << linea["articulos_art_pk"].toLong();
    }
    const Saved guardado = sqlca.save([&] {
        // Locks the articles of all rows, changed or not, before the first update.
        nvo_stock().f_bloquear(articulos);
        for (long fila = 0; (fila = dw_1.nextChanged(fila)) > 0;)                // moved by the difference: goods sold meanwhile stay sold
            sqlca.exec("UPDATE pro_articulo SET proa_stock = proa_stock + ?, proa_acceso = proa_acceso WHERE proa_pk = ?",
                       dw_1.item(fila, "pro_articulo_proa_stock").orZero() - dw_1.original(fila, "pro_articulo_proa_stock").number(),
                       dw_1.item(fila, "pro_articulo_proa_pk"));
    });
    if (!guardado) showUnsaved();
    return bool(guardado);
}
