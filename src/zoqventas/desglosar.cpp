/*
 * Splits what a sale came to into base, VAT and surcharge per tax rate. Lines are first grouped by
 * rate, then the discount is shared out and each rate is split, and the sums may be returned as
 * one total. For a stored sale the split is worked out afresh and then nudged to the stored
 * figures. The list is changed in place, so callers fill the rates and amounts first and read the
 * results from the same entries.
 */
#include "zoqventas/desglosar.h"
#include "zoqventas/str_venta.h"
#include <QMap>

void f_desglosar(QList<str_desglose> &tipos, const Decimal &descuento) {
    Decimal importe, vendido, repartido;
    const str_desglose *ultimo = nullptr;        // with something to tax: a gift takes no cent
    for (const str_desglose &tipo : tipos) {
        importe += tipo.importe;
        vendido += tipo.vendido;
        if (tipo.importe != 0 || tipo.vendido != 0) ultimo = &tipo;
    }
    // With nothing sold there is nothing to share a discount by, so it is dropped.
    const Decimal rebaja = vendido > 0 ? descuento : Decimal(0), pagado = importe.round(2) - rebaja;
    for (str_desglose &tipo : tipos) {
        const Decimal con_impuestos = 1 + (tipo.iva + tipo.requiv) / 100;
        // Selling 60 and 40 with a discount of 10 leaves 54 and 36. A returned amount adds nothing
        // to vendido, so it takes no share.
        const Decimal suyo = tipo.importe - (rebaja * tipo.vendido / vendido).orZero();
        // The address picks out the entry, so both loops must run by reference over the same list.
        const Decimal cobrado = &tipo == ultimo ? pagado - repartido : suyo.round(2);
        repartido += cobrado;
        tipo.base = (suyo / con_impuestos).round(2);
        tipo.imprec = (tipo.base * tipo.requiv / 100).round(2);
        // VAT is the remainder, not a rounded product, so the three parts add up to cobrado: 54 at
        // 21 % gives 44.63 and 9.37.
        tipo.impiva = cobrado - tipo.base - tipo.imprec;
        tipo.dto = (tipo.importe / con_impuestos).round(2) - tipo.base;
    }
}

static const QList<Decimal str_desglose::*> PARTES {&str_desglose::base, &str_desglose::impiva, &str_desglose::imprec};

void f_desglosar_guardada(QList<str_desglose> &tipos, const Decimal &descuento, const str_desglose &guardada) {
    Decimal importe;
    for (const str_desglose &tipo : tipos) importe += tipo.importe;
    // Caps the discount at what the lines come to: 50 off a sale of 30 counts as 30, and off a
    // negative sale as 0.
    f_desglosar(tipos, importe - f_a_pagar(importe, descuento));

    str_desglose ahora;
    str_desglose *mayor = nullptr;               // takes the cents
    for (str_desglose &tipo : tipos) {
        for (const auto parte : PARTES) ahora.*parte += tipo.*parte;
        if (!mayor || tipo.impiva.abs() > mayor->impiva.abs()) mayor = &tipo;
    }
    const auto pagado = [](const str_desglose &suma) { return suma.base + suma.impiva + suma.imprec; };
    // Sales of older programs may have anything there
    const bool por_redondeo = (guardada.base - ahora.base).abs() < Decimal("0.05");
    // Beyond rounding, or with another total, the fresh figures stay as they are.
    if (!mayor || !por_redondeo || pagado(guardada) != pagado(ahora)) return;
    // What the base gains the discount loses, so their sum stays the same.
    if (descuento != 0) mayor->dto -= guardada.base - ahora.base;
    for (const auto parte : PARTES) mayor->*parte += guardada.*parte - ahora.*parte;
}

str_desglose f_desglosar(const DataStore &lineas, const Decimal &descuento) {
    // The map sorts by VAT, then surcharge, so the highest rate with an amount takes the leftover
    // cent.
    QMap<std::pair<Decimal, Decimal>, str_desglose> por_tipo;
    for (long fila = 1; fila <= lineas.rowCount(); ++fila) {
        if (lineas.item(fila, "ventas_det_estado") == ROTA) continue;            // not charged
        const Decimal importe = lineas.item(fila, "importe").orZero();
        const Decimal iva = lineas.item(fila, "vendet_iva").orZero(), requiv = lineas.item(fila, "vendet_requiv").orZero();
        str_desglose &tipo = por_tipo[{iva, requiv}];
        tipo.iva = iva;
        tipo.requiv = requiv;
        tipo.importe += importe;
        tipo.vendido += larger(importe, 0);
    }
    QList<str_desglose> tipos = por_tipo.values();
    f_desglosar(tipos, descuento);
    str_desglose suma;
    for (const str_desglose &tipo : tipos) {
        suma.base += tipo.base;
        suma.impiva += tipo.impiva;
        suma.imprec += tipo.imprec;
    }
    // Only base and taxes are filled in here; the other fields keep their initial values.
    return suma;
}
