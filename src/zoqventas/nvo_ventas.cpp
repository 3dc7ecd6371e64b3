/*
 * Stores sales with their lines, and loads them again to be looked at, taken back, cancelled or
 * paid further. f_guardar_venta() does its writing inside one save: the head from setventacab()
 * comes first because the lines need its number, then debts, stock, till and document follow.
 * f_cargar_venta() goes the other way and keeps a snapshot from f_ver(), which the next save
 * compares to notice what another till has done. Lines that come back have negative quantities and
 * name the sold line in vendet_pk2; what can still be returned is worked out from these links.
 */
#include "zoqventas/nvo_ventas.h"
#include "values/text.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/recipes/nvo_escandallo.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_calclinea.h"

Service<nvo_ventas> venta;

static const int longitudObs = 255;

// ---- Storing

long nvo_ventas::f_ventas_cab(const str_ventas_cab &datos) {
    DataStore ventas("ds_venta");
    // A sale with a known number is written over in its own row. Without a number, or when the
    // number isn't found, a new row is made.
    if (datos.ven_pk < 1 || ventas.retrieve({datos.ven_pk, gi_almacen}) < 1) ventas.insertRow();
    const QDateTime ahora = nvotime->f_now_dt();
    Row fila = ventas.row(1);
    fila.set("venca_alm", gi_almacen).set("usu_pk", gv_key).set("venca_fecha", ahora.date()).set("venca_hora", ahora.time())
        .set("emp_pk", datos.emp_pk).set("cli_pk", datos.cliente.pk).set("cli_alm", datos.cliente.alm).set("tipov_pk", datos.tipov_pk)
        .set("venca_importe", datos.importe).set("venca_efectivo", datos.efectivo).set("venca_tarjeta", datos.tarjeta)
        .set("venca_comision", datos.comision).set("venca_dto", datos.dto)
        .set("venca_dto_lineas", datos.dto_en_lineas || datos.dto == 0)
        .set("venca_valein", datos.valein).set("venca_valeout", datos.valeout)
        .set("venca_base", datos.base).set("venca_impiva", datos.impiva).set("venca_imprec", datos.imprec).set("venca_obs", datos.obs);
    // Keys below 1 are skipped and not written as 0. In a row that was retrieved, the key stored
    // before therefore stays, and callers pass 0 for what doesn't apply.
    const std::pair<const char *, long> claves[] = {
        {"ven_pk", datos.ven_pk}, {"banco_pk", datos.banco_pk}, {"forpa_pk", datos.forpa_pk}, {"pag_term_pk", datos.pag_term_pk},
        {"fracab_pk", datos.factura.pk}, {"fracab_alm", datos.factura.alm},
    };
    for (const auto &[columna, clave] : claves)
        if (clave > 0) fila.set(columna, clave);
    // Callers test for a number below 1, so a failure to give keys and a failure to write look the
    // same to them.
    return indices->giveKeys(ventas) && ventas.update() ? fila["ven_pk"].toLong() : -1;
}

// Money that goes in or out without goods is a head with no lines, whose whole amount is both cash
// and base. The till entry needs the number of that head, so the head is stored first.
static Mensaje movimiento(long tipov_pk, const Decimal &importe, const QString &concepto, long emp_pk) {
    const long ven_pk = venta->f_ventas_cab({.emp_pk = emp_pk, .tipov_pk = tipov_pk, .importe = importe, .efectivo = importe,
                                             .base = importe, .obs = concepto});
    if (ven_pk < 1) return NO_GUARDADO;
    return gnvo_caja->f_apuntecaja({ven_pk, gi_almacen}) ? 0 : SIN_CAJA;
}

// An expense is money that leaves: 20 is stored as -20 in amount, cash and base. A company number
// below 1 becomes 1.
Mensaje nvo_ventas::f_gasto(const Decimal &importe, const QString &concepto, long emp_pk) {
    return movimiento(GASTO, -importe, concepto, std::max(emp_pk, 1L));
}

Mensaje nvo_ventas::f_entrada(const Decimal &importe, const QString &concepto) { return movimiento(A_CUENTA, importe, concepto, 1); }

/// A further payment for a reserved sale: money and no goods, which names that sale and is booked on its invoice.
static void pagoDeApartada(const str_venta &cabecera, str_ventas_cab &pago) {
    // The data come filled in by setventacab(), so card and vouchers are already those of this
    // payment. Only what differs from an ordinary sale is replaced here.
    pago.tipov_pk = A_CUENTA;
    pago.emp_pk = nvo_fac().f_datos({cabecera.il_ven_pk, gi_almacen}).emp_pk;    // the reserved sale's company, whichever sells here today
    // Amount, discount and taxes stand in the head of the reserved sale. Repeating them here would
    // put the same goods down a second time.
    pago.importe = pago.dto = pago.base = pago.impiva = pago.imprec = 0;
    pago.efectivo = cabecera.pago - larger(cabecera.cambio, 0);  // below 0 where a voucher was worth more than was left to pay
    pago.forpa_pk = pago.pag_term_pk = 0;
    pago.factura = nvo_fac().f_dame_factura_pk({cabecera.il_ven_pk, gi_almacen});
    // What counts for the invoice is the same with cash back or a new voucher. With 30 left to pay
    // and a voucher of 50, cash back gives -20 + 50 = 30, and a voucher for the rest gives 0 + 50
    // - 20 = 30.
    nvo_fac().f_actualiza_factura({cabecera.il_ven_pk, gi_almacen}, pago.efectivo + pago.tarjeta + pago.valein - pago.valeout);
    // The number of the reserved sale goes in front, so that the cut to 255 characters takes the
    // end of the remark and not the number.
    const QString origen = VENTA_ORIGEN + QString::number(cabecera.il_ven_pk) + " - ";
    pago.obs = (origen + gnvo_clientes->f_nombre_cliente(cabecera.cliente) + " - " + cabecera.obs).left(longitudObs);
}

long nvo_ventas::setventacab(const str_venta &cabecera, const DataStore &lineas) {
    // A discount that is in the lines has already lowered their amounts. Passing it on as well
    // would take it off twice.
    const str_desglose pagado = f_desglosar(lineas, cabecera.dto_en_lineas ? Decimal(0) : cabecera.descuento);
    // Cash is stored without the change: 50 handed over for 42.50 leaves a change of 7.50 and is
    // stored as 42.50. Where the change is more than the cash, as in a refund, 0 is stored. A
    // reopened sale passes its old number, so that its head is written over.
    str_ventas_cab datos {
        .ven_pk = cabecera.il_reabierta, .emp_pk = empresaActual(), .cliente = cabecera.cliente,
        .tipov_pk = cabecera.tipov_pk, .importe = lineas.value("total_con_iva").orZero() - cabecera.devolucion,
        .efectivo = cabecera.cambio > 0 ? larger(cabecera.pago - cabecera.cambio, 0) : cabecera.pago,
        .tarjeta = cabecera.tarjeta, .dto = cabecera.descuento, .valein = cabecera.vale, .valeout = cabecera.valeout,
        .base = pagado.base, .impiva = pagado.impiva, .imprec = pagado.imprec,
        .dto_en_lineas = cabecera.dto_en_lineas, .obs = cabecera.obs,
    };
    // The percentage of a bank is used only where the cashier chooses the bank; the usual bank is
    // stored with a commission of 0. With 200 on the card and 0.5 percent the commission is 1. A
    // bank without a percentage gives 0 as well.
    if (cabecera.tarjeta > 0) {
        const bool elegido = on(ELEGIR_BANCO);
        datos.banco_pk = elegido ? cabecera.banco_pk : numberOf(BANCO_HABITUAL);
        const Value porciento = elegido ? sqlca.value("SELECT banco_comi FROM bancos WHERE banco_pk = ?", datos.banco_pk) : Value(0);
        datos.comision = (cabecera.tarjeta * porciento / 100).orZero();
    }
    // Payment form and term are stored as a pair: when one is missing, neither is passed on.
    if (cabecera.forpa_pk > 0 && cabecera.pag_term_pk > 0) {
        datos.forpa_pk = cabecera.forpa_pk;
        datos.pag_term_pk = cabecera.pag_term_pk;
    }
    // Whether money is missing decides the type that is stored: a reserved sale that is fully paid
    // becomes an ordinary one, and any other sale with money missing goes on account. The payment
    // for a reserved sale has to be tested first, or a last payment that still has the type
    // APARTADA would be stored as a sale of its own.
    const bool apartada = cabecera.tipov_pk == APARTADA;
    const bool debe = cabecera.cambio < 0;
    if (cabecera.paga_apartada()) pagoDeApartada(cabecera, datos);
    else if (apartada && !debe) datos.tipov_pk = VENTA;
    else if (!apartada && debe) datos.tipov_pk = A_CUENTA;
    return f_ventas_cab(datos);
}

/// Takes sold goods out of the stock, and puts those that came back into it. False when an article lacks its supplier's row: the rest has
/// moved.
bool nvo_ventas::f_mover_stock(DataStore &lineas) {
    // The articles of all lines are locked in one call before the first of them moves, so the loop
    // doesn't take these locks line by line.
    QList<long> articulos;
    for (const Row linea : lineas) articulos << linea["art_pk"].toLong();
    nvo_stock().f_bloquear(articulos);

    const bool por_tallas = porTallas();
    bool completo = true;
    for (const Row linea : lineas) {
        const auto numero = [&](const char *columna) { return linea[columna].toLong(); };
        // Stock moves against the sign of the line: 3 sold give -3, and a returned line of -2
        // gives +2.
        str_movimiento movimiento {.art_pk = numero("art_pk"), .cantidad = -linea["vendet_cant"].number(), .pro_pk = numero("pro_pk"),
                                   .estado = numero("ventas_det_estado"), .color_pk = numero("color"), .talla = linea["talla"],
                                   .vendida = true};
        if (por_tallas) { movimiento.talla_pk = numero("ventas_det_talla_pk"); movimiento.talla_alm = numero("ventas_det_talla_alm"); }
        // A line that can't be moved doesn't stop the others. With a quantity of 0 there was
        // nothing to move, so its failure doesn't count.
        if (nvo_escandallo().f_add_producto_escandallo(movimiento) < 1 && movimiento.cantidad != 0) completo = false;
    }
    return completo;
}

// Returned lines hold negative quantities, which the minus turns round: returns of -1 and -2 give
// 3. A line that nobody has brought back gives 0.
Decimal nvo_ventas::f_devuelto(long pl_vendet_pk) {
    return sqlca.value("SELECT ifnull(-sum(vendet_cant), 0) FROM ventas_det WHERE vendet_pk2 = ? AND venca_alm = ?", pl_vendet_pk,
                       gi_almacen);
}

/// In a save: whether more comes back than was sold. Two tills can have the same receipt on view: the second one waits here and then sees
/// what the first has written.
bool nvo_ventas::f_de_mas(const DataStore &lineas) {
    // This has to run after the new lines are written, because f_devuelto() counts them too. Of 3
    // sold, with 2 back earlier and 2 now, it finds 4 and refuses; exactly 3 would pass.
    for (long fila = 1; fila <= lineas.rowCount(); ++fila) {
        const long vendida = lineas.item(fila, "vendet_pk2").toLong();
        if (vendida < 1) continue;
        const Decimal cantidad = sqlca.value("SELECT vendet_cant FROM ventas_det WHERE vendet_pk = ? AND venca_alm = ? FOR UPDATE", vendida,
                                             gi_almacen).orZero();
        if (f_devuelto(vendida) > cantidad) return true;
    }
    return false;
}

/// What is left to pay for goods that come back. Where others were given for them, that is also what is owed of those, and so on: nobody
/// has paid for them otherwise.
struct Debido {
    Decimal total;                               ///< on all documents of these sales, each counted once
    ShopKey venta;                               ///< the latest of them that owes something,
    Decimal suyo;                                ///< and how much
};

/// In a save no other till changes these documents until it ends. A shop that goes on from a copy works out the same rule anew, in
/// leerVueltas().
static Debido debido(const Value &linea_vendida) {
    Debido deuda {.venta = {0, gi_almacen}};
    // The recursion starts at the sale of the given line and goes on to each sale whose goods came
    // back in one already found. UNION drops sales found before, so it ends even if they lead
    // round in a circle. Grouping by document counts an invoice for several sales once. The window
    // sum is formed before LIMIT: with 20 open on the latest document and 30 on an earlier one,
    // the single row says 50 in total and 20 for the latest.
    sqlca.select(QString("WITH RECURSIVE origen AS (SELECT ven_pk, venca_alm FROM ventas_det WHERE vendet_pk = ? AND venca_alm = ?"
                         " UNION SELECT suya.ven_pk, suya.venca_alm FROM origen"
                         " JOIN ventas_det vuelta ON vuelta.ven_pk = origen.ven_pk AND vuelta.venca_alm = origen.venca_alm"
                         " JOIN ventas_det suya ON suya.vendet_pk = vuelta.vendet_pk2 AND suya.venca_alm = vuelta.venca_alm)"
                         " SELECT sum(max(fracab_importe - fracab_entregado)) OVER (), max(ven_pk), max(fracab_importe - fracab_entregado)"
                         " FROM origen JOIN ventas_cab USING (ven_pk, venca_alm) JOIN fra_cab USING (fracab_pk, fracab_alm)"
                         " WHERE fracab_importe > fracab_entregado GROUP BY fracab_pk, fracab_alm ORDER BY 2 DESC LIMIT 1")
                     + (sqlca.saving() ? " FOR UPDATE" : ""), linea_vendida, gi_almacen)
        .into(deuda.total, deuda.venta.pk, deuda.suyo);
    return deuda;
}

// Call this before suma(), which needs the debt to split what is given back. If goods worth 50
// come back and 30 is still owed, suma() settles 30 and leaves 20 as change. The first line that
// comes back stands for all of them here, so the others are not looked up.
void nvo_ventas::f_devuelta(str_venta &cabecera, const DataStore &lineas) {
    cabecera.devuelta = cabecera.documento = 0;
    cabecera.deuda = 0;
    const long fila = lineas.find("vendet_pk2 > 0");
    if (fila < 1) return void(cabecera.visto = {});
    const Value vendida = lineas.item(fila, "vendet_pk2");
    // The numbers are set to 0 beforehand because a sale without a document gives no row in these
    // joins.
    sqlca.select("SELECT ven_pk, emp_pk, fracab_tipo FROM ventas_det JOIN ventas_cab USING (ven_pk, venca_alm)"
                 " JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE vendet_pk = ? AND venca_alm = ?", vendida, gi_almacen)
        .into(cabecera.devuelta, cabecera.datos_documento.emp_pk, cabecera.documento);
    cabecera.deuda = debido(vendida).total;
}

/// In a save: the goods pay what was owed, the latest sale first. False when another till has taken some of that money meanwhile.
static bool saldar(const Decimal &saldado, const DataStore &lineas) {
    // The debt is read anew in each round, since the payment just booked changes which document is
    // the latest one open. To settle 50 with 20 owed on the latest and 30 on an earlier one, the
    // first round pays 20 and the second 30. If nothing is open while money is left over, the
    // round ends with false and doesn't repeat for ever.
    for (Decimal queda = saldado; queda > 0;) {
        const Debido deuda = debido(lineas.item(lineas.find("vendet_pk2 > 0"), "vendet_pk2"));
        const Decimal pago = smaller(queda, deuda.suyo);
        if (!(pago > 0) || !nvo_fac().f_actualiza_factura(deuda.venta, pago)) return false;
        queda -= pago;
    }
    return true;
}

str_guardada nvo_ventas::f_guardar_venta(const str_venta &cabecera, const DataStore &lineas) {
    // The changes below are made to a copy, so the caller's lines stay as they were when the save
    // fails.
    DataStore guardadas(lineas.layoutName());
    lineas.copyRows(1, lineas.rowCount(), guardadas);
    const QDateTime ahora = nvotime->f_now_dt();
    const bool pago_de_apartada = cabecera.paga_apartada();
    for (Row linea : guardadas) {
        if (cabecera.impagada)                   // the guest pays this price if he comes back for his ticket
            linea.set("ventas_det_estado", ROTA).set("vendet_imp_unit", linea["preciodto"]).set("vendet_iva", 0).set("vendet_requiv", 0);
        if (linea["ventas_det_estado"] == ROTA)
            linea.set("vendet_unidad", 0).set("vendet_dto", 0).set("vendet_importe", 0); // broken, not charged
        else linea.set("vendet_importe", linea["importe"]);
        // Each line is stored as a new one, so the key that it was loaded with has to go before
        // giveKeys() runs.
        linea.set("vendet_pk", null).set("ventas_det_venca_alm", gi_almacen).set("vendet_acceso", ahora);
        linea.set("ventas_det_ven_pk2", pago_de_apartada ? Value(cabecera.il_ven_pk) : Value())
            .set("ventas_det_venca_alm2", pago_de_apartada ? Value(gi_almacen) : Value());
        // Only a real return may keep its link to the sold line. f_devuelto() adds up every line
        // with such a link, so one left on a sold or repeated line would falsify what has come
        // back.
        if (pago_de_apartada || linea["ventas_det_estado"] != DEVUELTA) linea.set("vendet_pk2", null);
    }
    if (!indices->giveKeys(guardadas)) return {.aviso = NO_GUARDADO};

    long ven_pk = 0, fracab_pk = 0;
    bool stock_completo = true;
    // Each step returns 0 to go on or the text that says why not. The checks that need no new row
    // come first; f_de_mas() and saldar() need the lines already written.
    const Saved guardada = sqlca.save([&]() -> Mensaje {
        if (!cabecera.visto.unchanged()) return cabecera.apartada() ? APARTADA_CAMBIADA : YA_DEVUELTO;
        if (const Mensaje aviso = f_impedimento(cabecera)) return aviso;
        if (!cabecera.en_papel && !gnvo_caja->f_sigue_abierta()) return SIN_CAJA;                // before it takes a number
        if (cabecera.vale_pk > 0 && !actvales(cabecera.vale_pk)) return VALE_USADO;
        // For a sale with impagada the head is worked out from the copy, because the loop above
        // has changed prices and taxes there.
        ven_pk = setventacab(cabecera, cabecera.impagada ? guardadas : lineas);
        for (Row linea : guardadas) linea.set("ven_pk", ven_pk);
        if (ven_pk < 1 || !guardadas.update() || !f_borra_temp(cabecera.il_temporal)) return NO_GUARDADO;
        if (f_de_mas(guardadas)) return YA_DEVUELTO;
        if (!saldar(cabecera.saldado, guardadas)) return YA_DEVUELTO;
        // Stock is left alone for a payment on a reserved sale, for impagada and for en_papel.
        // Where an article couldn't be moved, the sale is stored all the same.
        stock_completo = pago_de_apartada || cabecera.impagada || cabecera.en_papel || f_mover_stock(guardadas);
        if (!cabecera.en_papel && !gnvo_caja->f_apuntecaja({ven_pk, gi_almacen}, cabecera.saldado)) return SIN_CAJA;
        if (!cabecera.documento) return 0;
        // The document of a payment belongs to the reserved sale and not to the new head, which
        // holds only the money.
        fracab_pk = nvo_fac().add({pago_de_apartada ? cabecera.il_ven_pk : ven_pk, gi_almacen}, cabecera.documento,
                                  cabecera.datos_documento);
        return fracab_pk > 0 ? 0 : NO_GUARDADO;
    });
    if (!guardada) return {.aviso = motivo(guardada)};
    // STOCK_INCOMPLETO comes together with a valid sale number, so a text in the result doesn't by
    // itself mean that nothing was stored.
    return {ven_pk, fracab_pk, stock_completo ? 0 : STOCK_INCOMPLETO};
}

// ---- Loading

Decimal nvo_ventas::f_saldado(const ShopKey &vendida) {
    // What the till entry and the amount of a return differ by is what the goods paid off. A
    // return of -50 with -20 in the till gives -20 + 50 = 30. Other types find no row and give 0.
    return sqlca.value("SELECT cajad_importe - venca_importe FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm)"
                       " WHERE ven_pk = ? AND venca_alm = ? AND tipov_pk = ?", vendida.pk, vendida.alm, DEVOLUCION).orZero();
}

Decimal nvo_ventas::f_cobrado_despues(const ShopKey &vendida) {
    // For a sale without a document, what its head doesn't cover counts as paid since: 40 to pay
    // with 25 in the head gives 15. Overpayment gives 0, and so does a sale with a document.
    return sqlca.value("SELECT greatest(" + COLUMNA_A_PAGAR + " - venca_efectivo - venca_tarjeta - venca_valein, 0) FROM ventas_cab"
                       " WHERE ven_pk = ? AND venca_alm = ? AND ifnull(fracab_pk, 0) = 0", vendida.pk, vendida.alm).orZero();
}

bool nvo_ventas::f_en_papel(const ShopKey &vendida) {
    // True for a sale or return that has a document but no money of any kind and no till entry; a
    // missing row gives null and so false.
    return !sqlca.value("SELECT 1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? AND tipov_pk IN (?, ?) AND fracab_pk > 0"
                        " AND venca_efectivo = 0 AND venca_tarjeta = 0 AND venca_valein = 0 AND venca_valeout = 0 AND NOT EXISTS"
                        " (SELECT 1 FROM caja_det WHERE caja_det.ven_pk = ventas_cab.ven_pk AND caja_det.venca_alm = ventas_cab.venca_alm)",
                        vendida.pk, vendida.alm, VENTA, DEVOLUCION).isNull();
}

/// Reads what the heads of stored and parked sales have in common.
void nvo_ventas::f_leer(const Row &fila, str_venta &cabecera) {
    cabecera.cliente = {fila["cli_pk"].toLong(), fila["cli_alm"].toLong()};
    // The surcharge is asked of the customer anew and isn't taken from the stored row.
    cabecera.recargo = gnvo_clientes->f_cliente_tiene_recargo(cabecera.cliente);
    cabecera.tipov_pk = fila["tipov_pk"].toLong();
    cabecera.forpa_pk = fila["forpa_pk"].toLong();
    cabecera.pag_term_pk = fila["pag_term_pk"].toLong();
    cabecera.banco_pk = fila["banco_pk"].toLong();
}

/// Turns sold lines into their return. Lines that came back or were faulty already are left out.
static void devolver(DataStore &lineas) {
    // Goes backwards, because deleting a row moves up those behind it.
    for (long fila = lineas.rowCount(); fila > 0; --fila) {
        Row linea = lineas.row(fila);
        if (linea["ventas_det_estado"] > VENDIDA) { lineas.deleteRow(fila); continue; }
        linea.set("ventas_det_estado", DEVUELTA);
        for (const char *columna : {"vendet_cant", "vendet_unidad", "vendet_importe"}) linea.set(columna, -linea[columna].number());
    }
}

/// The lines of a stored sale, as what can still come back of it. What was sold has its share in a discount on the whole: nobody gets back
/// more than he paid, and who brings all of it gets exactly that, at once or in parts.
static void reembolsar(DataStore &lineas, const Decimal &descuento) {
    Decimal vendido, hasta, cambiado, antes;
    for (const Row linea : lineas) vendido += larger(linea["vendet_importe"], 0);
    // The discount is held between 0 and what was sold, so no line's share can be more than its
    // amount.
    const Decimal rebaja = larger(smaller(descuento, vendido), 0);               // a discount below 0 was on what came back
    const auto pagado = [&](const Decimal &importe) { return importe - (rebaja * importe / vendido).orZero(); };
    for (Row linea : lineas) {
        const Decimal importe = linea["vendet_importe"].orZero();
        (importe > 0 ? hasta : cambiado) += importe;
        // Rounding the running total, and giving each line the difference, keeps the cents
        // together. Three lines of 10 with a discount of 10 have running totals of 6.67, 13.33 and
        // 20, so the lines get 6.67, 6.66 and 6.67.
        const Decimal ahora = (pagado(hasta) + cambiado).round(2);
        linea.set("pagado", ahora - antes).set("pagadas", linea["vendet_cant"]);
        antes = ahora;
        // The two discounts are combined one upon the other: 10 percent in the line and 20 percent
        // on the whole give 100 - 90 * 0.8 = 28.
        if (rebaja > 0)
            linea.set("vendet_dto", 100 - pagado(100 - linea["vendet_dto"].orZero())).set("vendet_unidad", pagado(linea["vendet_unidad"]));
    }
    // Earlier returns are taken off only now, because the shares above have to be formed over all
    // lines of the sale.
    for (long n = lineas.rowCount(); n > 0; --n) {
        Row linea = lineas.row(n);
        if (linea["ventas_det_estado"] != VENDIDA) continue;
        Decimal devuelto, reembolsado;
        sqlca.select("SELECT -sum(vendet_cant), -sum(vendet_importe) FROM ventas_det WHERE vendet_pk2 = ? AND venca_alm = ?",
                     linea["vendet_pk"], gi_almacen).into(devuelto, reembolsado);
        const Decimal queda = linea["vendet_cant"].number() - devuelto.orZero();
        linea.set("vendet_pk2", linea["vendet_pk"]).set("vendet_cant", queda);
        // If 20 was paid for 3 pieces and 6.67 given back for one, 13.33 is left for the other 2.
        // It stops at 0 when more was given back.
        if (devuelto > 0) linea.set("pagado", larger(linea["pagado"].number() - reembolsado.round(2), 0)).set("pagadas", queda);
        if (queda == 0 || (devuelto > 0 && queda < 0)) lineas.deleteRow(n);      // what has come back once isn't offered again
    }
}

Seen nvo_ventas::f_ver(const ShopKey &vendida) {
    // The lines and their returns are joined in a fixed order, so the same data give the same
    // text. A new return, a payment on the invoice or another customer changes the result.
    return {"SELECT cli_pk, cli_alm, tipov_pk, venca_importe, venca_dto, fracab_pk, fracab_alm, fracab_tipo, fracab_fecha, fracab_importe,"
            " fracab_entregado, (SELECT group_concat(concat_ws(' ', linea.vendet_pk, linea.vendet_cant, linea.vendet_importe,"
            " vuelta.vendet_cant, vuelta.vendet_importe) ORDER BY linea.vendet_pk, vuelta.vendet_pk) FROM ventas_det linea"
            " LEFT JOIN ventas_det vuelta ON vuelta.vendet_pk2 = linea.vendet_pk AND vuelta.venca_alm = linea.venca_alm"
            " WHERE linea.ven_pk = ventas_cab.ven_pk AND linea.venca_alm = ventas_cab.venca_alm)"
            " FROM ventas_cab LEFT JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE ven_pk = ? AND venca_alm = ?",
            {vendida.pk, vendida.alm}};
}

bool nvo_ventas::f_cargar_venta(const ShopKey &vendida, str_venta &cabecera, DataStore &lineas, Cargar para) {
    // The snapshot is taken before anything is read. A change made between the two is then noticed
    // at the save, while a later snapshot would hide it.
    const Seen visto = f_ver(vendida);
    if (para == Cargar::Cobrar && !nvo_fac().f_apartada(vendida)) return false;
    DataStore ventas("ds_venta");
    if (ventas.retrieve({vendida.pk, vendida.alm}) < 1) return false;
    const Row fila = ventas.row(1);
    cabecera.visto = visto;
    cabecera.fecha = QDateTime(fila["venca_fecha"].date(), fila["venca_hora"].time());
    f_leer(fila, cabecera);
    const bool consulta = para == Cargar::Ver;
    const bool apartada = para == Cargar::Cobrar;
    if (consulta) cabecera.consulta = vendida.pk;
    // Here a new payment begins: cash and card start at 0 below, and what the invoice has received
    // so far counts as paid on account.
    if (apartada) {
        cabecera.il_ven_pk = vendida.pk;
        cabecera.a_cuenta = sqlca.value("SELECT fracab_entregado FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", fila["fracab_pk"],
                                        fila["fracab_alm"]);
    }
    cabecera.pago = apartada ? Decimal(0) : fila["venca_efectivo"].orZero();
    cabecera.tarjeta = apartada ? Decimal(0) : fila["venca_tarjeta"].orZero();
    cabecera.vale = consulta ? fila["venca_valein"].orZero() : Decimal(0);
    cabecera.descuento = fila["venca_dto"].orZero();
    cabecera.dto_porcentual = null;              // only the amount is stored
    const Decimal rebaja = f_descuento_global(vendida);
    // A stored discount with no part on the whole must be in the lines, and suma() then doesn't
    // take it off again.
    cabecera.dto_en_lineas = rebaja == 0 && cabecera.descuento != 0;
    cabecera.obs = fila["venca_obs"];
    cabecera.factura = {fila["fracab_pk"].toLong(), fila["fracab_alm"].toLong()};
    cabecera.total = fila["venca_importe"].orZero();
    // suma() leaves these values alone for a sale that is only looked at, yet needs them for the
    // change, so they are filled in here.
    if (consulta) {
        cabecera.saldado = f_saldado(vendida);
        cabecera.en_papel = f_en_papel(vendida);
        cabecera.a_cuenta = f_cobrado_despues(vendida);
    }

    // This turns the lines that the caller had already, before the loaded ones join them.
    if (cabecera.tipov_pk > VENTA && !consulta) devolver(lineas);
    DataStore guardadas(lineas.layoutName());
    // A payment for a reserved sale repeats its lines, and has sold nothing that could come back.
    guardadas.retrieve({vendida.pk, vendida.alm}, consulta ? Where() : Where().add("ventas_det.ven_pk2 IS NULL"));
    const bool anula = para == Cargar::Anular;
    for (Row linea : guardadas) {
        const Value estado = linea["ventas_det_estado"];
        // An unknown or empty state counts as sold. When a sale is cancelled, faulty goods do too,
        // or devolver() would leave them out; broken ones keep their state.
        if (!(estado >= DEVUELTA && estado <= ROTA) || (anula && estado == DEFECTUOSA)) linea.set("ventas_det_estado", VENDIDA);
    }
    if (anula || para == Cargar::Devolver) reembolsar(guardadas, rebaja);
    guardadas.copyRows(1, guardadas.rowCount(), lineas, 1);
    for (Row linea : lineas) linea.set("ven_pk", 0);             // the lines get a sale's number when they are stored
    return true;
}

void nvo_ventas::f_preparar_lineas(DataStore &lineas) {
    if (on(TALLAS)) {
        for (const char *objeto : {"articulos_art_ref", "articulos_art_ref_t", "descripcion", "baja_t", "ventas_det_art_pk2"})
            lineas.set(QString("%1.visible").arg(objeto), 0);
        for (const char *objeto : {"pro_articulo_proa_ref", "pro_articulo_proa_ref_t", "descripcion_corta", "color", "color_t", "talla",
                                   "talla_t", "descuentos", "descuentos_t", "iva", "iva_t"})
            lineas.set(QString("%1.visible").arg(objeto), 1);
    }
    f_preparar_marcas(lineas);
}

// Marks for states that the shop doesn't use are hidden together with their labels.
void nvo_ventas::f_preparar_marcas(DataStore &lineas) {
    idioma->f_formatear(lineas);
    lineas.set("vendet_cant.format", quantityMask());
    const std::pair<const char *, bool> leyenda[] = {
        {"devolucion", on(DEVOLUCIONES)}, {"defectuoso", on(DEFECTUOSOS)}, {"rotura", on(ROTURAS)}};
    for (const auto &[estado, se_usa] : leyenda) {
        lineas.set(QString("l_%1.visible").arg(estado), se_usa);
        lineas.set(QString("%1_t.visible").arg(estado), se_usa);
    }
}

// ---- Vouchers and reserved sales

bool nvo_ventas::actvales(long vale) {
    // Of two tills only one finds the amount above 0.
    return sqlca.exec("UPDATE ventas_cab SET venca_valeout = -venca_valeout WHERE ven_pk = ? AND venca_alm = ? AND venca_valeout > 0",
                      vale, gi_almacen) == SqlDone && sqlca.rows() == 1;
}

QDate nvo_ventas::f_limite_apartadas() { return nvotime->f_today().addDays(-numberOf(DIAS_APARTADA)); }

// The limit day itself counts: with 30 days, a sale reserved exactly 30 days ago is found.
bool nvo_ventas::f_venta_apartada() {
    return DataStore("dw_listaventas_apartadas").retrieve({}, Where().add("venca_fecha <= ?", f_limite_apartadas())) > 0;
}

Decimal nvo_ventas::f_cambiar_venta_apartada(long pl_ven_pk, long pl_ven_pk_siguiente) {
    DataStore ventas("ds_venta");
    if (ventas.retrieve({pl_ven_pk, gi_almacen}) < 1) return 0;
    Row apartada = ventas.row(1);
    // The note goes in front of the old remark, so that cutting at 255 characters can't remove it.
    const QString nota = idioma->getitem({11820, "[Continúa en la venta %1]"}, QString::number(pl_ven_pk_siguiente))
        + apartada["venca_obs"].text();
    apartada.set("tipov_pk", VENTA).set("venca_obs", nota.left(longitudObs));
    // Returns the cash and card money of the old sale; 0 can also mean that it wasn't found or
    // stored.
    return ventas.update() ? apartada["venca_efectivo"].orZero() + apartada["venca_tarjeta"].orZero() : Decimal(0);
}

// The order matters: f_devuelta() finds the links that loading has set, and may clear the
// snapshot, so that is copied afterwards. suma() comes last because it needs the negative lines
// and the debt.
long nvo_ventas::f_devolver_todo(long pl_ven_pk, str_venta &vuelta, DataStore &lineas) {
    str_venta vendida;
    f_cargar_venta({pl_ven_pk, gi_almacen}, vendida, lineas, Cargar::Anular);
    devolver(lineas);                            // what was broken stays so
    f_devuelta(vuelta, lineas);
    vuelta.tipov_pk = DEVOLUCION;
    vuelta.visto = vendida.visto;
    vuelta.cliente = vendida.cliente;
    vuelta.recargo = vendida.recargo;
    cal->suma(lineas, vuelta);
    return vendida.tipov_pk;
}

// A rehearsal of the cancelling that stores nothing and returns only the change.
Decimal nvo_ventas::f_reembolso(long pl_ven_pk) {
    DataStore lineas("dw_ventadetalle");
    str_venta vuelta;
    f_devolver_todo(pl_ven_pk, vuelta, lineas);
    return vuelta.cambio;
}

str_guardada nvo_ventas::f_anular_apartada(long pl_ven_pk, bool vale, const Seen &visto) {
    DataStore lineas("dw_ventadetalle");
    str_venta anulada {.obs = APARTADA_ANULADA + QString("%1, Almacén: %2").arg(pl_ven_pk).arg(gi_almacen)};
    if (f_devolver_todo(pl_ven_pk, anulada, lineas) != APARTADA || !(anulada.deuda > 0)
        || !nvo_fac().f_apartada({pl_ven_pk, gi_almacen}))
        return {.aviso = falta(VENTA_CAMBIADA)};         // another till was quicker
    // The caller's snapshot replaces the fresh one, so the save also notices what changed since
    // the caller took it.
    anulada.visto = visto;
    // With 20 paid of 50, the goods settle the open 30 and 20 is left; as a voucher it moves to
    // valeout and no cash is given back.
    if (vale) anulada.valeout = std::exchange(anulada.cambio, 0);
    return f_guardar_venta(anulada, lineas);
}
