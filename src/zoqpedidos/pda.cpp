/*
 * Books a terminal's readings as the receipt of an order, and moves an order to another supplier.
 * f_recibir_pda first adds lines for articles that the order lacks, then has repartir spread the
 * counts over the rows of dw_casarpedido in memory, and passes those to f_recibir. Purchase prices
 * and the deletion of the readings follow only once that has succeeded.
 */
#include "datawindow/datastore.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqpedidos/nvo_pedidos.h"

static long articuloDe(const Row &linea) { return long(linea["art_pk"].toLong()); }

/// A terminal knows articles, not sizes: the lines of one are filled in their order, and the last one takes the rest.
static void repartir(DataStore &lineas, const Row &leido) {
    Decimal quedan = leido["leido"].number().orZero();
    const QString suya = QString("articulos_art_pk = %1").arg(articuloDe(leido));
    // The next row is looked up before this one is filled, because the last row is treated
    // differently. The check of the row count keeps find from starting beyond the end.
    for (long fila = lineas.find(suya), siguiente = 0; fila > 0; fila = siguiente) {
        siguiente = fila < lineas.rowCount() ? lineas.find(suya, fila + 1) : 0;
        Row linea = lineas.row(fila);
        const Decimal pedido = linea["pedidos_det_pedet_cant"].number().orZero(), antes = linea["pedidos_det_pedet_cant_real"].number().orZero();
        // With 5 and 3 ordered, none received and 7 read, the first line takes 5 and the last 2,
        // which leaves it EN_PARTE; with 10 read the last takes 5. The max keeps a line that
        // already has more than was ordered from giving some back.
        const Decimal entran = siguiente > 0 ? std::min(quedan, std::max(pedido - antes, Decimal(0))) : quedan;
        linea.set("pedidos_det_pedet_cant_real", antes + entran).set("pedidos_det_pedet_precio", leido["precio"])
            .set("estped_pk", antes + entran >= pedido ? RECIBIDO : EN_PARTE);
        quedan -= entran;
    }
}

Saved nvo_pedidos::f_recibir_pda(long pl_ped_pk, const ShopKey &pedido, DataStore &leidos) {
    return sqlca.save([&] {
        long proveedor = 0, empresa = 0;
        QString albaran;
        // Needs a row in both tables: once f_borrar_pda has deleted the one in pda_ped_pedidos,
        // the same readings can't be received again.
        if (sqlca.select("SELECT pro_pk, emp_pk, num_albaran FROM pedidos_cab, pda_ped_pedidos WHERE pecab_pk = ? AND pecab_alm = ? AND ped_pk = ? FOR UPDATE",
                         pedido.pk, pedido.alm, pl_ped_pk).into(proveedor, empresa, albaran) != SqlDone) return 11970;       // received by somebody else
        DataStore lineas("dw_casarpedido");
        lineas.retrieve({pedido.pk, pedido.alm});
        QList<str_linea_pedido> nuevas;
        for (const Row leido : leidos) {
            if (lineas.find(QString("articulos_art_pk = %1").arg(articuloDe(leido))) > 0) continue;
            // The quantity read is entered as the quantity ordered, so that repartir has room for
            // all of it.
            nuevas << str_linea_pedido {.proa_pk = gnvo_articulos->f_dame_proa_pk(articuloDe(leido), proveedor), .pedet_cant = leido["leido"],
                                        .pedet_precio = leido["precio"], .estped_pk = ENVIADO};
        }
        if (!nuevas.isEmpty()) {
            if (f_crearpedidos_det(pedido, nuevas) < 0) return 11541;
            // repartir looks for its rows in lineas, and would drop the count of an article whose
            // new line is not among them.
            lineas.retrieve({pedido.pk, pedido.alm});
        }
        for (const Row leido : leidos) repartir(lineas, leido);
        const Saved recibido = f_recibir({.pedido = pedido, .pecab_referencia = albaran, .emp_pk = empresa, .almacen = pedido.alm}, lineas);
        if (!recibido) return recibido.why ? recibido.why : 11541;
        for (const Row leido : leidos)
            gnvo_articulos->f_actualiza_precio_compra(gnvo_articulos->f_dame_proa_pk(articuloDe(leido), proveedor), leido["precio"]);
        f_borrar_pda(pl_ped_pk);
        return 0;
    });
}

Saved nvo_pedidos::f_borrar_pda(long pl_ped_pk) {
    return sqlca.save([&] {
        for (const char *tabla : {"pda_ped_articulos", "pda_ped_pedidos"}) sqlca.exec(QString("DELETE FROM %1 WHERE ped_pk = ?").arg(tabla), pl_ped_pk);
        return 0;
    });
}

Saved nvo_pedidos::f_cambiar_proveedor(const ShopKey &pedido, long pl_pro_pk) {
    return sqlca.save([&] {
        sqlca.exec("UPDATE pedidos_cab SET pro_pk = ? WHERE pecab_pk = ? AND pecab_alm = ?", pl_pro_pk, pedido.pk, pedido.alm);
        DataStore lineas("dw_casarpedido");
        lineas.retrieve({pedido.pk, pedido.alm});
        // Lines with a received quantity keep their proa_pk, and pedet_precio is left alone in all
        // of them.
        for (const Row linea : lineas)
            sqlca.exec("UPDATE pedidos_det SET proa_pk = ? WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ? AND ifnull(pedet_cant_real, 0) = 0",
                       gnvo_articulos->f_dame_proa_pk(long(linea["articulos_art_pk"].toLong()), pl_pro_pk), pedido.pk, pedido.alm, linea["pedidos_det_pedet_pk"]);
        return 0;
    });
}
