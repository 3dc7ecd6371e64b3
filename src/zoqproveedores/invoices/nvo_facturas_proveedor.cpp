/*
 * Reads and stores supplier invoices together with the orders they cover and the due dates that
 * follow from them. A caller takes f_ver before it shows an invoice and hands the result back to
 * f_guardar, which compares it inside the transaction before it writes. The link to the orders
 * lives in pedidos_cab.frp_pk, not in the invoice row, so saving touches three things: the
 * invoice, its orders and its due dates.
 */
#include "zoqproveedores/invoices/nvo_facturas_proveedor.h"
#include "datawindow/datastore.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"

str_factura_proveedor nvo_facturas_proveedor::f_init(long pl_frp_pk) {
    str_factura_proveedor f;
    // A missing amount is read as 0. Callers take a frp_pk below 1 in the result as an invoice
    // still to be written.
    sqlca.select("SELECT frp_pk, pro_pk, forpa_pk, pag_term_pk, frp_numero, frp_fecha, ifnull(frp_importe, 0)"
                 " FROM frp_factura_proveedor"
                 " WHERE frp_pk = ?", pl_frp_pk)
        .into(f.frp_pk, f.pro_pk, f.forpa_pk, f.pag_term_pk, f.frp_numero, f.frp_fecha, f.frp_importe);
    return f;
}

Seen nvo_facturas_proveedor::f_ver(long pl_frp_pk) {
    // The orders go in as one text, with key, warehouse and total of each, so that adding,
    // removing or repricing an order counts as a change. The fixed ORDER BY keeps the same orders
    // from giving a different text.
    return {"SELECT pro_pk, forpa_pk, pag_term_pk, frp_numero, frp_fecha, frp_importe,"
            " (SELECT group_concat(concat_ws(' ', pecab_pk, pecab_alm, pecab_importe_total) ORDER BY pecab_pk, pecab_alm) FROM pedidos_cab"
            " WHERE pedidos_cab.frp_pk = frp_factura_proveedor.frp_pk) FROM frp_factura_proveedor WHERE frp_pk = ?", {pl_frp_pk}};
}

bool nvo_facturas_proveedor::uof_existe_pago(long pl_frp_pk) {
    // One paid due date is enough, as max() picks it out. FOR UPDATE holds the rows until the
    // transaction ends, so the answer stays true while f_guardar replaces them.
    return sqlca.value("SELECT max(vf_pagado) FROM vf_vencimiento WHERE frp_pk = ? FOR UPDATE", pl_frp_pk) > 0;
}

bool nvo_facturas_proveedor::f_exportada(long pl_frp_pk) {
    return sqlca.value("SELECT frp_exportado_sn FROM frp_factura_proveedor WHERE frp_pk = ?", pl_frp_pk) == 1;
}

Mensaje nvo_facturas_proveedor::f_guardar(str_factura_proveedor &f, DataStore &pedidos, const Seen &visto) {
    // The key goes into the caller's struct before the transaction starts and stays there when
    // saving is refused, so callers should pass a copy.
    if (f.frp_pk < 1) f.frp_pk = indices->f_get_pk("frp_factura_proveedor");
    return motivo(sqlca.save([&] {
        if (f.frp_pk < 1) return FACTURA_NO_GUARDADA;
        if (!visto.unchanged()) return FACTURA_CAMBIADA;
        if (uof_existe_pago(f.frp_pk)) return FACTURA_CON_PAGOS;
        // For a key that exists, pro_pk is left out of the update: an invoice keeps the supplier
        // it was entered with.
        sqlca.exec("INSERT INTO frp_factura_proveedor (frp_pk, pro_pk, forpa_pk, pag_term_pk, frp_numero, frp_fecha, frp_importe)"
                   " VALUES (?, ?, ?, ?, ?, ?, ?)"
                   " ON DUPLICATE KEY UPDATE forpa_pk = VALUES(forpa_pk), pag_term_pk = VALUES(pag_term_pk), frp_numero ="
                   " VALUES(frp_numero), frp_fecha = VALUES(frp_fecha), frp_importe = VALUES(frp_importe)",
                   f.frp_pk, f.pro_pk, f.forpa_pk, f.pag_term_pk, f.frp_numero, f.frp_fecha, f.frp_importe);
        for (const Row pedido : pedidos) {
            const bool facturado = pedido["marcado"] == 1;
            // The order changes only if it still has the frp_pk that the list read; <=> also
            // matches NULL, which plain = would not. Unticking writes NULL and frees the order for
            // another invoice.
            sqlca.exec("UPDATE pedidos_cab SET frp_pk = ? WHERE pecab_pk = ? AND pecab_alm = ? AND frp_pk <=> ?",
                       facturado ? Value(f.frp_pk) : Value(), pedido["pecab_pk"], pedido["pecab_alm"], pedido["frp_pk"]);
            if (facturado && sqlca.rows() < 1) return PEDIDO_EN_OTRA_FACTURA;
        }
        nvo_seg_cobpag vencimientos;
        // Old due dates go first, since amount, date or term may have changed. This relies on the
        // payment check above: with payments present the code has already returned.
        vencimientos.f_borra_vencimiento(f.frp_pk);
        return vencimientos.f_genera_vencimiento(f.pag_term_pk, f.frp_importe, f.frp_fecha, {}, f.frp_pk) ? 0 : FACTURA_NO_GUARDADA;
    }), FACTURA_NO_GUARDADA);
}
