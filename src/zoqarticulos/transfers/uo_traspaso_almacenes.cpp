/*
 * Gathers size quantities into pending transfer lines, stores them as lines of an order between
 * two warehouses, and confirms that order. f_init loads the article's sizes on both sides,
 * f_traspasar adds units to dw_1, f_guardar writes them, and f_confirmar saves first and then
 * takes the goods out of stock. The order in `pedido` and its state in `visto` must match the
 * lines shown: whatever reads, saves or deletes lines renews both, and a save is refused when
 * somebody else has touched the order since.
 */
#include "zoqarticulos/transfers/uo_traspaso_almacenes.h"
#include "values/mask.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

// Lines in dw_1 carry their own order key, number and warehouse, since the list shows what waits
// for a warehouse and not just one order.
static ShopKey pedidoDe(const Row &linea) { return {linea["pedidos_det_pecab_pk"].toLong(), linea["pedidos_det_pecab_alm"].toLong()}; }

uo_traspaso_almacenes::uo_traspaso_almacenes(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 2898, .height = 2176}}) {
    change(face);
    uo_8.f_init(Where().add("alm_pk = ?", gi_almacen));
    uo_9.f_init(Where().add("alm_pk <> ?", gi_almacen));
    for (uvo_dw_padre *tallas : {&dw_origen, &dw_destino}) tallas->set("talla_stock.format", quantityMask());
    dw_1.set("pedidos_det_pedet_cant.editmask.mask", quantityMask());
    f_set_cambios(false);
    f_completar_datos();

    // Reacts to the user's choice alone, so that putting the old warehouse back in
    // f_cambia_almacen doesn't start another change.
    uo_9.selectionchanged = [this](long, bool usuario) { if (usuario) f_cambia_almacen(); };
    dw_1.editchanged = [this](long fila, const QString &, const QString &) {
        if (!dw_1.acceptText()) return;
        dw_1.f_sin_cambiar(fila);
        // Taken from the number of changed rows instead of being set outright by each edit.
        f_set_cambios(dw_1.changedCount() > 0);
        f_completar_datos();
    };
    pb_1.clicked = [this] { f_confirmar(); };
    pb_2.clicked = [this] { if (f_guardar()) f_imprimir_pedido(); };
    pb_3.clicked = [this] { f_traspasar(); };
    pb_4.clicked = [this] { f_borrar_marcadas(); };
    pb_5.clicked = [this] { f_guardar(); };
}

void uo_traspaso_almacenes::f_set_cambios(bool ab_cambios) {
    uo_contenedor::f_set_cambios(ab_cambios);
    // The save button follows the flag here, so callers have to go through this method to change
    // it.
    pb_5.setEnabled(ab_cambios);
}

// ---- What is shown

void uo_traspaso_almacenes::f_init(long pl_art_pk) {
    if (pl_art_pk < 1) return;
    il_art_pk = pl_art_pk;
    uo_1.f_init(il_art_pk);
    st_nombre.setText(' ' + gnvo_articulos->f_nombre_articulo(il_art_pk));
    dw_origen.retrieve({il_art_pk, gi_almacen});
    dw_origen.f_select_row(1);
    dw_destino.retrieve({il_art_pk, f_destino()});
    // The waiting lines depend on the warehouse and not on the article, so another article leaves
    // unsaved lines in place and only the pending column is filled anew. At first il_alm_destino
    // is 0, which makes the first call read them.
    if (il_alm_destino != f_destino()) f_leer_lineas();
    else f_completar_datos();
}

void uo_traspaso_almacenes::f_cambia_almacen() {
    // f_guardar also returns false when the order was changed elsewhere, but then the list has
    // been read anew and holds no changes, so the move to the other warehouse may go on.
    if (f_get_cambios() && !savedOrGivenUp([this] { return f_guardar() || !f_get_cambios(); },
                                           {54, "Hay cambios sin guardar. ¿Desea guardarlos?"})) {
        uo_9.f_find_item(il_alm_destino);        // after a failed save it shows the lines that are still there
        return;
    }
    // Comes before f_leer_lineas, which ends by writing the pending quantities into the rows of
    // dw_destino.
    dw_destino.retrieve({il_art_pk, f_destino()});
    f_leer_lineas();
}

void uo_traspaso_almacenes::f_leer_lineas() {
    il_alm_destino = f_destino();
    st_1.setText(idioma->getitem({11849, "Traspasos no confirmados hacia %1"}, uo_9.f_get_desc()));
    const auto leer = [this] { return dw_1.retrieve({gi_almacen, il_alm_destino}) > 0; };
    // The first line names the order that will take new lines; with an empty list the key stays
    // empty, and f_guardar creates an order when it needs one.
    pedido = leer() ? pedidoDe(dw_1.row(1)) : ShopKey();
    // Taken before the second read. A change between the two then makes the next save refuse
    // needlessly at worst; the other way round it would go unnoticed.
    visto = pedido ? gnvo_pedidos->f_ver(pedido) : Seen();
    leer();                                      // once more, since what is shown has to be the newer
    f_set_cambios(false);
    f_completar_datos();
}

/// Writes beside each size how many are about to leave or to arrive.
void uo_traspaso_almacenes::f_completar_datos() {
    // Each side is matched by its own key, because the same size has a different row in each
    // warehouse. A line of 3 from size 12 to size 40 marks row 12 on the left with minus 3 and row
    // 40 on the right with plus 3.
    const struct { uvo_dw_padre &tallas; const char *columna; QChar signo; } lados[] = {
        {dw_origen, "talla_origen", '-'}, {dw_destino, "pedidos_det_talla_pk", '+'}};
    for (const auto &[tallas, columna, signo] : lados)
        for (Row talla : tallas) {
            const long linea = dw_1.find(QString("%1 = %2").arg(columna).arg(talla["talla_pk"].toLong()));
            talla.set("pendiente", linea > 0 ? signo + shown(dw_1.item(linea, "pedidos_det_pedet_cant"), "###,##0.###") : "---");
        }
    enableAll(dw_1.rowCount() > 0, {&pb_1, &pb_2, &pb_4});
}

// ---- Lines

void uo_traspaso_almacenes::f_traspasar() {
    const Row talla = dw_origen.current();
    // Entries still being typed must be accepted first, or the unit would be added to the old
    // quantity.
    if (talla.number() < 1 || il_alm_destino < 1 || !dw_1.acceptText()) return;
    const long origen = talla["talla_pk"].toLong();
    long fila = dw_1.find(QString("talla_origen = %1").arg(origen));
    if (fila < 1) {
        // Finds the counterpart of this size in the other warehouse; without a key for it the line
        // can't be stored, so nothing is inserted.
        const long destino = gnvo_articulos->f_talla_en({origen, gi_almacen}, il_alm_destino);
        if (destino < 1) return showError({10085, "No se han podido guardar los datos"});
        if (dw_destino.find(QString("talla_pk = %1").arg(destino)) < 1) dw_destino.retrieve({il_art_pk, il_alm_destino});    // a new row
        fila = dw_1.insertRow();
        dw_1.row(fila).set("tallas_art_pk", il_art_pk).set("art_desc", gnvo_articulos->f_nombre_articulo(il_art_pk))
            .set("tipta_desc", talla["tipo_talla_tipta_desc"]).set("color_desc", talla["color_color_desc"]).set("borrar", 0)
            .set("talla_origen", origen).set("pedidos_det_talla_pk", destino).set("pedidos_det_talla_alm", il_alm_destino);
    }
    // A new line has a null quantity, which counts as 0 and becomes 1; an existing line of 3
    // becomes 4. Repeated clicks thus raise one line instead of adding more.
    dw_1.row(fila).set("pedidos_det_pedet_cant", dw_1.item(fila, "pedidos_det_pedet_cant").orZero() + 1);
    dw_1.scrollToRow(fila);
    f_set_cambios(true);
    f_completar_datos();
}

void uo_traspaso_almacenes::f_borrar_marcadas() {
    // A null total isn't greater than 0 either, so without marked lines the question isn't asked.
    if (!dw_1.acceptText() || !(dw_1.value("compute_1") > 0)
        || !confirmed({11854, "¿Desea borrar las líneas marcadas?"}, {}, {10260, "Confirmación"})) return;
    f_borrar_lineas("borrar = 1");
}

// Deletes the lines that fit the expression, first in the database in one save and then on screen.
// Nothing leaves the list if the save fails. It also runs at the start of f_guardar, so that lines
// without a quantity are never stored.
bool uo_traspaso_almacenes::f_borrar_lineas(const QString &cuales) {
    QList<long> filas;
    // Prepending puts the highest row first: rows 2 and 5 are deleted as 5, then 2, so no deletion
    // shifts a row number still to come.
    for (long fila = 0; (fila = dw_1.find(cuales, fila + 1)) > 0;) filas.prepend(fila);
    if (filas.isEmpty()) return true;
    // New lines exist only on screen and need no deletion in the database.
    const auto guardada = [this](long fila) { return dw_1.status(fila) != RowStatus::NewChanged; };
    ShopKey queda;                               // an order goes with its last line
    // Runs backwards, so `queda` ends as the order of the first stored line that remains. It stays
    // empty if none does, and the next save then begins a new order.
    for (long fila = dw_1.rowCount(); fila > 0; --fila)
        if (guardada(fila) && !filas.contains(fila)) queda = pedidoDe(dw_1.row(fila));
    Seen quedan;
    const Saved borradas = sqlca.save([&] {
        // Whether the transfer still waits is tested before whether it has changed, so that a
        // confirmed one is reported as confirmed.
        if (pedido && !gnvo_pedidos->f_traspaso_pendiente(pedido)) return TRASPASO_CONFIRMADO;
        if (!visto.unchanged()) return PEDIDO_CAMBIADO;
        for (const long fila : filas) {
            const Row linea = dw_1.row(fila);
            if (!guardada(fila)) continue;
            if (!gnvo_pedidos->f_traspaso_pendiente(pedidoDe(linea))) return TRASPASO_CONFIRMADO;
            gnvo_pedidos->f_borrar_pedidos_det(pedidoDe(linea), linea["pedidos_det_pedet_pk"].toLong());
        }
        // Taken after the deletions and within the same save, so that the next one doesn't mistake
        // them for somebody else's change.
        quedan = queda ? gnvo_pedidos->f_ver(queda) : Seen();
        return 0;
    });
    if (!f_hecho(motivo(borradas))) return false;
    for (const long fila : filas) dw_1.deleteRow(fila);
    pedido = queda;
    visto = quedan;
    f_completar_datos();
    return true;
}

// ---- Into the database

/// Whether it was saved; otherwise the user is told. When somebody else has sent or changed these goods meanwhile the list is read anew.
bool uo_traspaso_almacenes::f_hecho(Mensaje aviso) {
    if (!aviso) return true;
    showError(aviso);
    if (aviso == TRASPASO_CONFIRMADO || aviso == PEDIDO_CAMBIADO) f_leer_lineas();
    return false;
}

bool uo_traspaso_almacenes::f_guardar() {
    // Clearing a quantity or typing 0 is a way to delete a line. This step is a save of its own,
    // so those deletions stand even if the rest fails.
    if (!dw_1.acceptText() || !f_borrar_lineas("isnull(pedidos_det_pedet_cant) or pedidos_det_pedet_cant = 0")) return false;
    if (!f_get_cambios()) return true;
    // New rows need their keys before the update below writes them.
    if (!indices->giveKeys(dw_1)) return false;
    ShopKey destino;
    Seen guardadas;
    const Saved guardado = sqlca.save([&] {
        // Works on a copy; `pedido` and `visto` are replaced only after success, so a failed save
        // doesn't leave them pointing at an order that wasn't stored.
        destino = pedido;
        if (destino && !gnvo_pedidos->f_traspaso_pendiente(destino)) return TRASPASO_CONFIRMADO;
        if (!visto.unchanged()) return PEDIDO_CAMBIADO;
        for (Row linea : dw_1) {
            if (dw_1.status(linea.number()) != RowStatus::NewChanged) {
                // Stored lines may belong to other orders than `pedido`, so each one's own order
                // is checked.
                if (!gnvo_pedidos->f_traspaso_pendiente(pedidoDe(linea))) return TRASPASO_CONFIRMADO;
                continue;
            }
            // The order is created at the first new line that needs it, and the later ones join
            // it: three new lines give one order, not three.
            if (!destino)
                destino = {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = nvo_proveedores().f_dame_central_compras(),
                                                             .estped_pk = TRASPASO_PENDIENTE}), gi_almacen};
            if (!destino) return PEDIDO_NO_CREADO;
            const long articulo = linea["tallas_art_pk"].toLong();
            linea.set("pedidos_det_pecab_pk", destino.pk).set("pedidos_det_pecab_alm", destino.alm).set("estped_pk", TRASPASO_PENDIENTE)
                .set("proa_pk", gnvo_articulos->f_dame_proa_pk(articulo, TRASPASOS))
                .set("pedet_precio", gnvo_articulos->f_dame_precio_compra(articulo, 0))
                .set("pedet_fechaent", nvotime->f_today());
        }
        dw_1.update();
        // Without an order there is no header to total and no state to remember.
        if (!destino) return 0;
        gnvo_pedidos->f_actualiza_importes_cabecera(destino);
        guardadas = gnvo_pedidos->f_ver(destino);
        return 0;
    });
    if (!f_hecho(motivo(guardado))) return false;
    pedido = destino;
    visto = guardadas;
    f_set_cambios(false);
    return true;
}

void uo_traspaso_almacenes::f_confirmar() {
    if (!dw_1.acceptText() || dw_1.rowCount() < 1) return;
    // Answer 1 is the first button, Yes; closing the question counts as No.
    if (message(idioma->getitem({10076, "Atención"}), idioma->getitem({11855, "Se van a confirmar los traspasos de la lista."}) + '\n'
                + idioma->getitem({11861, "¿Desea continuar?"}), Icon::Question, Buttons::YesNo) != 1) return;
    hourglass();
    if (!f_guardar()) return;
    // Saving may have removed the last lines because their quantities were 0, which leaves no
    // order to confirm.
    if (!pedido) return showWarning(PEDIDO_VACIO);
    // Passes the state last seen along with the order, and a refusal goes through f_hecho like
    // that of a save, which reads the list again.
    if (!f_hecho(gnvo_pedidos->f_restar_traspaso(pedido, visto))) return;
    message(idioma->getitem({386, "Información del pedido"}), QString("%1: %2\n%3: %4").arg(idioma->getitem({387, "Nº pedido"}))
            .arg(pedido.pk).arg(idioma->getitem({11247, "Almacén destino"}), uo_9.f_get_desc()), Icon::Information);
    // Printing has to come before f_init, which replaces `pedido` with whatever still waits.
    if (confirmed({11856, "¿Desea imprimir el traspaso?"}, {}, {10078, "Aviso"})) f_imprimir_pedido();
    il_alm_destino = 0;                          // so that the lines are read anew
    f_init(il_art_pk);
}

void uo_traspaso_almacenes::f_imprimir_pedido() {
    if (!pedido) return;
    if (const Mensaje aviso = gnvo_pedidos->f_imprimir(pedido)) showWarning(aviso);
}
