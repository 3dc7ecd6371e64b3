/*
 * Books what a terminal has read for an order, and moves an order to another supplier.
 * f_recibir_pda turns the rows with a count into a list, hands it to f_recibir_leidos with the
 * delivery note's number, and then has f_borrar_pda delete the readings. The writing is done
 * inside sqlca.save.
 */
#include "datawindow/datastore.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqpedidos/nvo_pedidos.h"

// The state that follows from the numbers alone: with 10 ordered, 4 received and 3 read, 10 is
// compared with 7. A null pedido is an article that was not ordered, so nothing more is awaited.
long nvo_pedidos::f_estado_leido(const Row &leido) {
    return leido["pedido"].isNull() ? RECIBIDO : f_estado_linea(leido["pedido"], leido["recibido"].orZero() + leido["leido"].orZero());
}

Mensaje nvo_pedidos::f_recibir_pda(long pl_ped_pk, const ShopKey &pedido, DataStore &leidos) {
    QList<str_leido> recibidos;
    for (const Row leido : leidos) {
        if (leido["leido"].orZero() == 0) continue;
        const bool escrito = leidos.changed(leido.number(), "precio");
        const bool pedido_antes = !leido["pedido"].isNull();
        // A null price or a state of 0 says that nobody has set one: an ordered article's price is
        // passed on only if it was changed in leidos, a state only if it differs from
        // f_estado_leido.
        recibidos << str_leido {.art_pk = leido["art_pk"].toLong(), .cantidad = leido["leido"],
                                .precio = pedido_antes && !escrito ? Decimal(null) : leido["precio"].number(),
                                .estped_pk = leido["estado"] == f_estado_leido(leido) ? 0 : leido["estado"].toLong()};
    }
    if (recibidos.isEmpty()) return PEDIDO_VACIO;
    return motivo(sqlca.save([&]() -> Mensaje {
        // f_borrar_pda deletes this row at the end, so a second receipt of the same readings finds
        // nothing here.
        const Selected albaran = sqlca.select("SELECT num_albaran FROM pda_ped_pedidos WHERE ped_pk = ? FOR UPDATE", pl_ped_pk);
        if (albaran.status() != SqlDone) return PEDIDO_CAMBIADO;           // somebody else has received the delivery
        if (const Mensaje falta = f_recibir_leidos(pedido, albaran[0], recibidos)) return falta;
        f_borrar_pda(pl_ped_pk);
        return 0;
    }), LINEA_NO_GUARDADA);
}

bool nvo_pedidos::f_borrar_pda(long pl_ped_pk) {
    return bool(sqlca.save([&] {
        for (const char *tabla : {"pda_ped_articulos", "pda_ped_pedidos"})
            sqlca.exec(QString("DELETE FROM %1 WHERE ped_pk = ?").arg(tabla), pl_ped_pk);
    }));
}

bool nvo_pedidos::f_borrar_leidos(long pl_ped_pk, const QList<long> &articulos) {
    return bool(sqlca.save([&] {
        for (const long articulo : articulos)
            sqlca.exec("DELETE FROM pda_ped_articulos WHERE ped_pk = ? AND art_pk = ?", pl_ped_pk, articulo);
    }));
}

bool nvo_pedidos::f_cambiar_proveedor(const ShopKey &pedido, long pl_pro_pk) {
    return bool(sqlca.save([&] {
        if (f_viene_de_almacen(pedido)) return TRASPASO_CONFIRMADO;
        // An order whose frp_pk is set matches no row, and the row count below turns that into
        // PEDIDO_FACTURADO.
        sqlca.exec("UPDATE pedidos_cab SET pro_pk = ? WHERE pecab_pk = ? AND pecab_alm = ? AND ifnull(frp_pk, 0) = 0", pl_pro_pk, pedido.pk,
                   pedido.alm);
        if (sqlca.rows() < 1) return PEDIDO_FACTURADO;
        DataStore lineas("dw_casarpedido");
        lineas.retrieve({pedido.pk, pedido.alm});
        for (const Row linea : lineas) {
            const long articulo = linea["articulos_art_pk"].toLong();
            const Decimal precio = gnvo_articulos->f_dame_precio_compra(articulo, pl_pro_pk);
            // A line of which something has come keeps its supplier and price; a null count is
            // taken as 0.
            sqlca.exec("UPDATE pedidos_det SET proa_pk = ?, pedet_precio = ?"
                       " WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ? AND ifnull(pedet_cant_real, 0) = 0",
                       gnvo_articulos->f_dame_proa_pk(articulo, pl_pro_pk), precio, pedido.pk, pedido.alm, linea["pedidos_det_pedet_pk"]);
        }
        f_actualiza_importes_cabecera(pedido);
        return 0;
    }));
}
