#include "zoqventas/nvo_ventas.h"
#include "sql/cursor.h"

// What hangs on a stored sale.

/// The payments that were collected or given back when a sale got its customer. They have no document; their remarks name the sale. Shops
/// count their sales for themselves: a payment of another one is for the customer's sale with that number there, if he has one.
static QList<ShopKey> cobrosDe(const ShopKey &vendida) {
    ShopKey cliente;
    sqlca.select("SELECT cli_pk, cli_alm FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(cliente.pk, cliente.alm);
    QList<ShopKey> cobros;
    Cursor pagos(sqlca, "SELECT ven_pk, venca_alm FROM ventas_cab AS pago WHERE cli_pk = ? AND cli_alm = ? AND tipov_pk = ?"
                        " AND venca_importe = 0 AND ifnull(fracab_pk, 0) = 0 AND venca_obs LIKE ? AND (venca_alm = ? OR NOT EXISTS"
                        " (SELECT * FROM ventas_cab AS otra WHERE otra.ven_pk = ? AND otra.venca_alm = pago.venca_alm"
                        " AND otra.cli_pk = pago.cli_pk AND otra.cli_alm = pago.cli_alm))",
                 {cliente.pk, cliente.alm, A_CUENTA, VENTA_ORIGEN + QString("%1 - %").arg(vendida.pk), vendida.alm, vendida.pk});
    while (pagos.next()) cobros << ShopKey {pagos.value(0).toLong(), pagos.value(1).toLong()};
    return cobros;
}

/// The sale that somebody means who chooses a payment of its delivery note
static ShopKey suVenta(const ShopKey &elegida, const ShopKey &albaran) {
    ShopKey vendida = elegida;
    sqlca.select("SELECT ven_pk, venca_alm FROM ventas_cab JOIN ventas_det USING (ven_pk, venca_alm)"
                 " WHERE fracab_pk = ? AND fracab_alm = ? AND ven_pk2 IS NULL LIMIT 1", albaran.pk, albaran.alm)
        .into(vendida.pk, vendida.alm);
    return vendida;
}

/// Whether a return has paid a debt: it counts as settled in full, and less than that was paid out. Its note may have been corrected since.
static bool salda(const ShopKey &vendida) {
    return sqlca.value("SELECT fracab_entregado < cajad_importe + (SELECT ifnull(sum(pago.venca_efectivo + pago.venca_tarjeta), 0)"
                       " FROM ventas_cab pago WHERE pago.fracab_pk = cab.fracab_pk AND pago.fracab_alm = cab.fracab_alm"
                       " AND pago.ven_pk <> cab.ven_pk)"
                       " FROM ventas_cab cab JOIN caja_det USING (ven_pk, venca_alm) JOIN fra_cab USING (fracab_pk, fracab_alm)"
                       " WHERE cab.ven_pk = ? AND cab.venca_alm = ? AND cab.tipov_pk = ?", vendida.pk, vendida.alm, DEVOLUCION) == 1;
}

str_historia nvo_ventas::f_historia(const ShopKey &elegida) {
    const ShopKey documento = nvo_fac().f_dame_factura_pk(elegida);
    const long tipo = nvo_fac().f_tipo(documento);
    const ShopKey vendida = tipo == ALBARAN ? suVenta(elegida, documento) : elegida;
    str_historia historia {.salda = tipo == ALBARAN && salda(vendida), .cobros = cobrosDe(vendida)};
    sqlca.select("SELECT cab.tipov_pk = ?, ifnull(max(tdet_pk = ?), 0), venca_importe = 0 AND count(vendet_pk) = 0"
                 " FROM ventas_cab cab LEFT JOIN ventas_det det"
                 " ON det.ven_pk = cab.ven_pk AND det.venca_alm = cab.venca_alm AND det.ven_pk2 IS NULL"
                 " WHERE cab.ven_pk = ? AND cab.venca_alm = ?", A_CUENTA, DEVUELTA, vendida.pk, vendida.alm)
        .into(historia.fiada, historia.devuelve, historia.paga);
    Cursor vueltas(sqlca, "SELECT det.vendet_pk, -sum(vuelta.vendet_cant) FROM ventas_det det JOIN ventas_det vuelta"
                          " ON vuelta.vendet_pk2 = det.vendet_pk AND vuelta.venca_alm = det.venca_alm"
                          " WHERE det.ven_pk = ? AND det.venca_alm = ? GROUP BY det.vendet_pk", {vendida.pk, vendida.alm});
    while (vueltas.next()) historia.devuelto[vueltas.value(0).toLong()] = vueltas.value(1);
    if (tipo == FACTURA)
        sqlca.select("SELECT sum(venca_importe <> 0) > 1, max(venca_efectivo <> 0 OR venca_tarjeta <> 0 OR venca_valein <> 0)"
                     " FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ?", documento.pk, documento.alm)
            .into(historia.con_otras, historia.cobrada);
    return historia;
}
