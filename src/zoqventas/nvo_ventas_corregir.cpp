#include "zoqventas/nvo_ventas.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqventas/nvo_calclinea.h"
#include <QSet>

// Changes of stored sales: another customer, other quantities and prices.

static bool contabilizada(const ShopKey &vendida) {
    return sqlca.value("SELECT venca_sinc_conta FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm) == 1;
}

/// The lines of a stored sale at another customer's prices. False when there is nothing to price: money put into the till has no lines, and
/// a payment for a reserved sale only repeats that one's. What the accountant has stays as he has it, and so does a sale of which something
/// came back for what was paid then. What a shop has sold on a database of its own stays as that shop has it.
static bool repreciar(DataStore &lineas, const ShopKey &vendida, const ShopKey &cliente) {
    if (contabilizada(vendida) || f_con_base_propia(vendida.alm) || !venta->f_historia(vendida).devuelto.isEmpty()) return false;
    // What came back or is broken, gifts, and articles that nobody gets a discount on stay as they were sold.
    lineas.setFilter(QString("ventas_det_estado = 0 and vendet_unidad <> 0 and (art_pk < %1 or art_pk > %2)")
                         .arg(numberOf(SIN_DESCUENTO_DESDE)).arg(numberOf(SIN_DESCUENTO_HASTA)));
    lineas.retrieve({vendida.pk, vendida.alm}, Where().add("ventas_det.ven_pk2 IS NULL"));
    const str_venta cabecera {.cliente = cliente, .recargo = gnvo_clientes->f_cliente_tiene_recargo(cliente), .corregida = true};
    for (const Row linea : lineas) cal->calculo(linea, cabecera);
    lineas.setFilter("");
    return lineas.rowCount() > 0;
}

Decimal nvo_ventas::f_importe_cliente(const ShopKey &vendida, const ShopKey &cliente) {
    DataStore lineas("dw_ventadetalle");
    if (repreciar(lineas, vendida, cliente)) return lineas.value("total_con_iva");
    return sqlca.value("SELECT venca_importe FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm);
}

/// Writes the new amounts into the head. Answers by how much what there is to pay has changed; what had been paid stays as it is.
static Decimal totales(Row cabecera, const DataStore &lineas) {
    const Decimal rebaja = f_descuento_global({cabecera["ven_pk"].toLong(), cabecera["venca_alm"].toLong()});
    const Decimal antes = cabecera["venca_importe"].orZero();
    const Decimal importe = lineas.value("total_con_iva");
    const str_desglose pagado = f_desglosar(lineas, importe - f_a_pagar(importe, rebaja));
    cabecera.set("venca_importe", importe).set("venca_base", pagado.base).set("venca_impiva", pagado.impiva)
        .set("venca_imprec", pagado.imprec);
    cabecera.set("venca_dto_lineas", rebaja == 0);
    if (rebaja == 0) cabecera.set("venca_dto", on(DESCUENTO_GLOBAL) ? Value(0) : lineas.value("total_descuentos"));
    return f_a_pagar(importe, rebaja) - f_a_pagar(antes, rebaja);
}

/// In a save: stores the changed sale, and its document with the new amounts. The line in the register keeps what was booked.
static bool reescribir(DataStore &ventas, DataStore &lineas, nvo_fac::Fecha fecha = nvo_fac::Fecha::DeHoy) {
    ventas.update();
    lineas.update();
    const Row fila = ventas.row(1);
    return nvo_fac().f_actualiza_albaran({fila["ven_pk"].toLong(), fila["venca_alm"].toLong()}, fecha);
}

/// Collects or gives back the difference of a corrected sale, as a payment of its own in the open session.
static Mensaje cobrar(const Row &cabecera, const Decimal &diferencia) {
    const ShopKey cliente {cabecera["cli_pk"].toLong(), cabecera["cli_alm"].toLong()};
    const QString origen = VENTA_ORIGEN + QString("%1 - %2").arg(cabecera["ven_pk"].text(), gnvo_clientes->f_nombre_cliente(cliente));
    const long pago = venta->f_ventas_cab({.emp_pk = cabecera["emp_pk"].toLong(), .cliente = cliente, .tipov_pk = A_CUENTA,
                                           .efectivo = diferencia, .obs = origen.left(255)});
    if (pago < 1) return NO_GUARDADO;
    return gnvo_caja->f_apuntecaja({pago, gi_almacen}) ? 0 : SIN_CAJA;
}

static ShopKey clienteDe(const ShopKey &vendida) {
    ShopKey cliente;
    sqlca.select("SELECT cli_pk, cli_alm FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(cliente.pk, cliente.alm);
    return cliente;
}

/// Why the walk-in customer can't have a sale with that document: nobody would have the invoice, or owe what is left to pay. 0 when he can.
static Mensaje sinRegistrar(const ShopKey &documento) {
    if (nvo_fac().f_tipo(documento) == FACTURA) return numeroDe(11380, "No se puede facturar a un cliente sin registrar.");
    const bool debe = sqlca.value("SELECT fracab_importe > ifnull(fracab_entregado, 0) FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?",
                                  documento.pk, documento.alm) == 1;
    return debe ? numeroDe(421, "Falta dinero por cobrar. Para dejarlo a deber, elija un cliente registrado.") : 0;
}

/// What goes to another customer together with a sale: its payments, and what has come back of it, unless that has a document
static QList<ShopKey> conElla(const ShopKey &vendida, const str_historia &historia) {
    QList<ShopKey> suyas = historia.cobros;
    if (!historia.devuelto.isEmpty())
        for (const ShopKey &vuelta : nvo_fac().f_con_sus_vueltas({vendida}, ALBARAN).mid(1))
            suyas << vuelta << venta->f_historia(vuelta).cobros;
    return suyas;
}

Mensaje nvo_ventas::f_conserva_cliente(const ShopKey &vendida, const ShopKey &cliente) {
    const ShopKey documento = nvo_fac().f_dame_factura_pk(vendida);
    const str_historia historia = f_historia(vendida);
    // The walk-in customer is nobody in the books: a customer who comes back with his receipt still gets an invoice.
    const bool anotada = contabilizada(vendida) || std::ranges::any_of(conElla(vendida, historia), contabilizada);
    if ((anotada && registrado(clienteDe(vendida))) || (documento && nvo_fac().f_contabilizado(documento)))
        return numeroDe(15500, "Ya está en contabilidad y conserva su cliente. Devuélvala y véndala de nuevo al otro.");
    if (historia.paga) return numeroDe(15696, "Es el pago de una venta y va siempre con ella: cambie el cliente de esa venta.");
    if (historia.salda)
        return numeroDe(15697, "Esta devolución ha pagado una deuda de su cliente y se queda con él. Para deshacerla, véndale de nuevo lo"
                               " devuelto.");
    if ((documento && !historia.devuelto.isEmpty()) || (historia.devuelve && nvo_fac().f_tipo(documento) == FACTURA))
        return numeroDe(15698, "Tiene un albarán o una factura y se ha devuelto algo: conserva su cliente. Devuelva el resto y véndalo de"
                               " nuevo al otro.");
    if (historia.con_otras && historia.cobrada)
        return numeroDe(15699, "Su factura es de varias ventas y ya se ha cobrado algo: conserva su cliente. Devuélvala y véndala de nuevo"
                               " al otro.");
    return registrado(cliente) ? 0 : sinRegistrar(documento);
}

/// In a save: takes a sale off its invoice, which stays with the customer it was issued to, and in its month. A copy of the sale, which
/// moves neither money nor goods, keeps the invoice, with the day and the seller of the old one, and the copy's return gets the credit
/// note. Answers what had been paid of the sale, and goes along with it; null when it can't be stored.
Decimal nvo_ventas::f_desfacturar(const ShopKey &vendida, bool con_otras) {
    DataStore ventas("ds_venta"), lineas("dw_ventadetalle"), copia("ds_venta"), copiadas("dw_ventadetalle"), devueltas("dw_ventadetalle");
    ventas.retrieve({vendida.pk, vendida.alm});
    const Where cobradas = Where().add("ventas_det.ven_pk2 IS NULL AND NOT ventas_det.tdet_pk <=> ?", ROTA);  // things break only once
    lineas.retrieve({vendida.pk, vendida.alm}, cobradas);
    ventas.copyRows(1, 1, copia);
    lineas.copyRows(1, lineas.rowCount(), copiadas);
    const QDateTime ahora = nvotime->f_now_dt();
    Row cabecera = copia.row(1);
    const Decimal importe = f_a_pagar(cabecera["venca_importe"], f_descuento_global(vendida));
    const Decimal pagado = con_otras ? Decimal(0) // of an invoice over several it only gets here unpaid
        : sqlca.value("SELECT ifnull(fracab_entregado, 0) FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", cabecera["fracab_pk"],
                      cabecera["fracab_alm"]).number();
    cabecera.set("ven_pk", null).set("venca_alm", gi_almacen).set("tipov_pk", VENTA);
    for (const char *columna : {"venca_efectivo", "venca_tarjeta", "venca_comision", "venca_valein", "venca_valeout"})
        cabecera.set(columna, 0);
    if (!indices->giveKeys(copia)) return null;
    for (Row linea : copiadas)
        linea.set("vendet_pk", null).set("ven_pk", cabecera["ven_pk"]).set("ventas_det_venca_alm", gi_almacen).set("vendet_acceso", ahora);
    if (!indices->giveKeys(copiadas) || !copia.update() || !copiadas.update()) return null;
    sqlca.exec("UPDATE ventas_cab SET fracab_pk = NULL, fracab_alm = NULL WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm);

    str_venta vuelta {.en_papel = true};
    f_devolver_todo(cabecera["ven_pk"].toLong(), vuelta, devueltas);
    vuelta.deuda = vuelta.saldado = 0;
    const str_guardada guardada = f_guardar_venta(vuelta, devueltas);
    // It settles what hadn't been paid of the sale, whatever else is on the invoice
    if (!nvo_fac().f_actualiza_factura({cabecera["ven_pk"].toLong(), gi_almacen}, importe - pagado)) return null;
    sqlca.exec("UPDATE ventas_cab SET usu_pk = NULL WHERE ven_pk = ? AND venca_alm = ?", guardada.ven_pk, gi_almacen);    // nobody's return
    return guardada ? pagado : Decimal(null);
}

Mensaje nvo_ventas::f_cambiar_cliente(const ShopKey &vendida, const ShopKey &cliente, Importes importes, const Seen &visto) {
    DataStore ventas("ds_venta"), lineas("dw_ventadetalle");
    if (ventas.retrieve({vendida.pk, vendida.alm}) < 1) return falta(VENTA_NO_ENCONTRADA);
    Row fila = ventas.row(1);
    fila.set("cli_pk", cliente.pk).set("cli_alm", cliente.alm);
    const bool otros_precios = importes == Importes::Siguen && repreciar(lineas, vendida, cliente);
    const Decimal diferencia = otros_precios ? totales(fila, lineas) : Decimal(0);
    return motivo(sqlca.save([&]() -> Mensaje {
        if (!visto.unchanged()) return VENTA_CAMBIADA;
        const ShopKey documento = nvo_fac().f_dame_factura_pk(vendida);
        const str_datos_factura datos {.emp_pk = nvo_fac().f_dame_empresa_factura(documento)};
        if (const Mensaje aviso = f_conserva_cliente(vendida, cliente)) return aviso;
        const str_historia historia = f_historia(vendida);
        for (const ShopKey &otra : conElla(vendida, historia))
            sqlca.exec("UPDATE ventas_cab SET cli_pk = ?, cli_alm = ? WHERE ven_pk = ? AND venca_alm = ?", cliente.pk, cliente.alm, otra.pk,
                       otra.alm);
        long forma = 0, termino = 0;             // what he has on account is paid as he always pays
        if (historia.fiada)
            sqlca.select("SELECT forpa_pk, pag_term_pk FROM clientes WHERE cli_pk = ? AND cli_alm = ? AND forpa_pk > 0 AND pag_term_pk > 0",
                         cliente.pk, cliente.alm).into(forma, termino);
        if (forma && nvo_fac().f_tipo(documento) != ALBARAN) fila.set("forpa_pk", forma).set("pag_term_pk", termino);
        if (nvo_fac().f_tipo(documento) == FACTURA) {
            const Decimal pagado = f_desfacturar(vendida, historia.con_otras);
            // The sale is of today and of nobody: its seller has sold it once, on the old day. Number and lines stay, for who brings things
            // back.
            const QDateTime ahora = nvotime->f_now_dt();
            fila.set("venca_fecha", ahora.date()).set("venca_hora", ahora.time()).set("usu_pk", null);
            if (pagado.isNull() || !reescribir(ventas, lineas)) return NO_GUARDADO;
            const ShopKey nueva {nvo_fac().add(vendida, FACTURA, datos, pagado), gi_almacen};
            nvo_fac().f_llevar_pagos(documento, nueva);
            return nueva.pk > 0 ? 0 : NO_GUARDADO;
        }
        if (documento)                           // the document changes its customer too, with what has been paid of it
            sqlca.exec("UPDATE ventas_cab SET cli_pk = ?, cli_alm = ? WHERE fracab_pk = ? AND fracab_alm = ?", cliente.pk, cliente.alm,
                       documento.pk, documento.alm);
        else if (diferencia != 0)
            if (const Mensaje aviso = cobrar(fila, diferencia)) return aviso;
        if (!reescribir(ventas, lineas) || (forma && documento && !nvo_fac().f_poner_pago(documento, forma, termino))) return NO_GUARDADO;
        return registrado(cliente) ? 0 : sinRegistrar(documento); // at the new customer's prices something may be left to pay
    }));
}

Mensaje nvo_ventas::f_corregir_albaran(const ShopKey &vendida, const DataStore &detalle, const Seen &visto) {
    if (f_con_base_propia(vendida.alm)) return VENTA_DE_TIENDA;
    return motivo(sqlca.save([&] { return visto.unchanged() ? f_corregir(vendida, detalle) : VENTA_CAMBIADA; }));
}

Mensaje nvo_ventas::f_corregir(const ShopKey &vendida, const DataStore &detalle) {
    DataStore ventas("ds_venta"), lineas("dw_ventadetalle"), movidas("dw_ventadetalle");
    if (ventas.retrieve({vendida.pk, vendida.alm}) < 1 || lineas.retrieve({vendida.pk, vendida.alm}) < 1) return NO_GUARDADO;
    str_venta cabecera;
    f_leer(ventas.row(1), cabecera);
    cabecera.corregida = true;
    const str_historia historia = f_historia(vendida);
    QSet<long> halladas;                         // an article may stand on several lines, in the same order
    for (long n = 1; n <= detalle.rowCount(); ++n) {
        const auto corregida = [&](const char *columna) { return detalle.item(n, columna).number(); };
        const QString articulo = QString("art_pk = %1").arg(corregida("fra_det_art_pk").toLong());
        long fila = lineas.find(articulo);
        while (halladas.contains(fila)) fila = lineas.find(articulo, fila + 1);
        if (fila < 1 || corregida("pvp") < 0) return NO_GUARDADO;
        halladas << fila;
        if (detalle.status(n) != RowStatus::Changed) continue;
        Row linea = lineas.row(fila);
        const Decimal antes = linea["vendet_cant"];
        const Decimal escrita = corregida("fra_det_fradet_cantidad");
        const Decimal cantidad = linea["ventas_det_estado"] == DEVUELTA ? -escrita.abs() : escrita;        // its sign may be left out
        const Decimal pvp = corregida("pvp"), devuelto = historia.devuelto.value(linea["vendet_pk"].toLong());
        const bool otro_precio = !pvp.isNull() && pvp != detalle.original(n, "pvp");
        if (devuelto > 0 && (cantidad < devuelto || otro_precio))
            return numeroDe(15700, "Ya se ha devuelto algo de una línea corregida: conserva su precio, y su cantidad no baja de lo"
                                   " devuelto. Devuelva el resto y véndalo de nuevo.");
        linea.set("vendet_cant", cantidad).set("modificado_manualmente", 1);
        if (pvp > 0 && linea["vendet_dto"] >= 100) linea.set("vendet_dto", 0);   // the line was given away, and is charged now
        if (otro_precio || pvp == 0)             // a note has no price where nothing was left of the line
            linea.set("vendet_imp_unit", (pvp / (1 - linea["vendet_dto"].orZero() / 100)).orZero()).set("pagado", null);
        cal->calculo(linea, cabecera);
        lineas.copyRows(fila, fila, movidas);
        movidas.setItem(movidas.rowCount(), "vendet_cant", cantidad - antes);
    }
    totales(ventas.row(1), lineas);
    f_mover_stock(movidas);
    if (!reescribir(ventas, lineas, nvo_fac::Fecha::LaSuya)) return NO_GUARDADO;
    return f_de_mas(lineas) ? numeroDe(15701, "No se puede devolver más de lo que se vendió.") : 0;
}
