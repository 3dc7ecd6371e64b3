#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/venta_guardada.h"

// Mends documents that a shop brings from its earlier program: without lines, of amount 0, with returned goods in the plus.

static QList<ShopKey> documentos(const QString &consulta) {
    QList<ShopKey> hallados;
    for (Cursor filas(sqlca, consulta); filas.next();) hallados << ShopKey {filas.value(0).toLong(), filas.value(1).toLong()};
    return hallados;
}

/// The number of the sale in a remark such as "Venta origen: 123 - ..."; 0 for none.
static long ventaOrigen(const QString &observaciones) {
    const QString delante = VENTA_ORIGEN;
    return observaciones.startsWith(delante) ? toLong(observaciones.mid(delante.size()).section('-', 0, 0).trimmed()) : 0;
}

/// The sale on account that was paid with an invoice of amount 0. The payment's remark names it; otherwise it is the last one of that
/// customer and amount. Its own document, of this warehouse, is gone; a sale that still has one keeps it.
static ShopKey ventaPagada(const Row &pago, long fracab_alm) {
    const QString perdida = "SELECT ven_pk, venca_alm FROM ventas_cab WHERE tipov_pk = ? AND fracab_pk > 0 AND fracab_alm = ?"
                            " AND NOT EXISTS (SELECT * FROM fra_cab WHERE fra_cab.fracab_pk = ventas_cab.fracab_pk"
                            " AND fra_cab.fracab_alm = ventas_cab.fracab_alm) AND ";
    ShopKey vendida;
    const long origen = ventaOrigen(pago["venca_obs"].text());
    if (origen > 0 && origen != pago["ven_pk"].toLong())
        sqlca.select(perdida + "ven_pk = ? AND venca_alm = ?", A_CUENTA, fracab_alm, origen, pago["venca_alm"])
            .into(vendida.pk, vendida.alm);
    if (!vendida && pago["venca_efectivo"] > 0)
        sqlca.select(perdida + "cli_pk = ? AND cli_alm = ? AND venca_importe = ? ORDER BY ven_pk DESC LIMIT 1", A_CUENTA, fracab_alm,
                     pago["cli_pk"], pago["cli_alm"], pago["venca_efectivo"]).into(vendida.pk, vendida.alm);
    return vendida;
}

/// Gives an invoice of amount 0 the sales that it was made for. Answers how many.
static long encontrarVentas(const ShopKey &factura) {
    DataStore pagos;
    pagos.createFromStatement("SELECT ven_pk, venca_alm, cli_pk, cli_alm, venca_efectivo, venca_obs FROM ventas_cab");
    pagos.retrieve({}, Where().add("fracab_pk = ? AND fracab_alm = ?", factura.pk, factura.alm));
    long halladas = 0;
    for (const Row pago : pagos) {
        const ShopKey vendida = ventaPagada(pago, factura.alm);
        if (!vendida) continue;
        sqlca.exec("UPDATE ventas_cab SET fracab_pk = ?, fracab_alm = ? WHERE ven_pk = ? AND venca_alm = ?", factura.pk, factura.alm,
                   vendida.pk, vendida.alm);
        ++halladas;
    }
    return halladas;
}

bool nvo_fac::f_sumar(const ShopKey &documento) {
    Decimal base, total, dto, bruto, importe;
    QDate fecha;
    sqlca.select("SELECT round(sum(base), 2), sum(total), ifnull(fracab_dto_glob, 0), fracab_bruto, fracab_importe, fracab_fecha"
                 " FROM fra_cab JOIN (SELECT fracab_pk, fracab_alm, sum(fradet_importe) AS base,"
                 " round(sum(fradet_importe + ifnull(fradet_impiva, 0) + ifnull(fradet_imprec, 0)), 2) AS total FROM fra_det"
                 " WHERE fracab_pk = ? AND fracab_alm = ? GROUP BY ven_pk, venca_alm) AS venta"      // each sale is rounded by itself
                 " USING (fracab_pk, fracab_alm)", documento.pk, documento.alm)
        .into(base, total, dto, bruto, importe, fecha);
    if (dto != 0) base = f_total(f_desglose(documento)).base;    // the sales know how much of the discount is tax
    return (importe != total - dto || bruto != base) && f_poner_importe(documento, fecha, base, total - dto, dto);
}

bool nvo_fac::f_reparar(str_reparados &hechos) {
    return bool(sqlca.save([&] {
        hechos = {};
        sqlca.exec("UPDATE ventas_cab SET venca_impiva = venca_importe - venca_base"
                   " WHERE tipov_pk = ? AND venca_importe > 0 AND venca_impiva < 0", A_CUENTA);
        hechos.iva = sqlca.rows();

        QList<ShopKey> incompletos;
        for (const ShopKey &factura : documentos("SELECT fracab_pk, fracab_alm FROM fra_cab WHERE fracab_importe = 0"))
            if (const long ventas = encontrarVentas(factura)) {
                hechos.ventas += ventas;
                incompletos << factura;
            }
        for (const ShopKey &documento : documentos(
                 "SELECT DISTINCT fra_cab.fracab_pk, fra_cab.fracab_alm FROM fra_cab JOIN ventas_cab USING (fracab_pk, fracab_alm)"
                 " JOIN ventas_det USING (ven_pk, venca_alm) WHERE ven_pk2 IS NULL AND NOT EXISTS (SELECT * FROM fra_det"
                 " WHERE fra_det.fracab_pk = fra_cab.fracab_pk AND fra_det.fracab_alm = fra_cab.fracab_alm)"))
            if (!incompletos.contains(documento)) incompletos << documento;
        for (const ShopKey &documento : incompletos) {
            ShopKey vendida;
            sqlca.select("SELECT ven_pk, venca_alm FROM ventas_cab WHERE fracab_pk = ? AND fracab_alm = ? LIMIT 1", documento.pk,
                         documento.alm).into(vendida.pk, vendida.alm);
            if (!f_actualiza_albaran(vendida, Fecha::LaSuya)) return NO_GUARDADO;
        }
        hechos.lineas = long(incompletos.size());

        sqlca.exec("UPDATE fra_det SET fradet_importe = -fradet_importe, fradet_impiva = -abs(fradet_impiva),"
                   " fradet_imprec = -abs(fradet_imprec) WHERE fradet_cantidad < 0 AND fradet_importe > 0");
        hechos.signos = sqlca.rows();

        for (const ShopKey &documento : documentos(
                 "SELECT fracab_pk, fracab_alm FROM fra_cab JOIN fra_det USING (fracab_pk, fracab_alm) GROUP BY fracab_pk, fracab_alm"
                 " HAVING ifnull(max(fracab_dto_glob), 0) <> 0 OR NOT round(sum(fradet_importe), 2) <=> max(fracab_bruto)"
                 " OR NOT round(sum(fradet_importe + ifnull(fradet_impiva, 0) + ifnull(fradet_imprec, 0)), 2) <=> max(fracab_importe)"))
            hechos.importes += f_sumar(documento);
        return 0;
    }));
}
