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
    const Decimal rebaja = vendido > 0 ? descuento : Decimal(0), pagado = importe.round(2) - rebaja;
    for (str_desglose &tipo : tipos) {
        const Decimal con_impuestos = 1 + (tipo.iva + tipo.requiv) / 100;
        const Decimal suyo = tipo.importe - (rebaja * tipo.vendido / vendido).orZero();
        const Decimal cobrado = &tipo == ultimo ? pagado - repartido : suyo.round(2);
        repartido += cobrado;
        tipo.base = (suyo / con_impuestos).round(2);
        tipo.imprec = (tipo.base * tipo.requiv / 100).round(2);
        tipo.impiva = cobrado - tipo.base - tipo.imprec;
        tipo.dto = (tipo.importe / con_impuestos).round(2) - tipo.base;
    }
}

void f_desglosar_guardada(QList<str_desglose> &tipos, const Decimal &descuento) {
    Decimal importe;
    for (const str_desglose &tipo : tipos) importe += tipo.importe;
    f_desglosar(tipos, importe - f_a_pagar(importe, descuento));
}

str_desglose f_desglosar(const DataStore &lineas, const Decimal &descuento) {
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
    return suma;
}
