#include "zoqventas/desglosar.h"

void f_desglosar(QList<str_desglose> &tipos, const Decimal &descuento) {
    Decimal importe, vendido, repartido;
    for (const str_desglose &tipo : tipos) {
        importe += tipo.importe;
        vendido += tipo.vendido;
    }
    const Decimal rebaja = vendido > 0 ? descuento : Decimal(0), pagado = importe.round(2) - rebaja;
    for (str_desglose &tipo : tipos) {
        const Decimal con_impuestos = 1 + (tipo.iva + tipo.requiv) / 100;
        const Decimal suyo = tipo.importe - (rebaja * tipo.vendido / vendido).orZero();
        const Decimal cobrado = &tipo == &tipos.last() ? pagado - repartido : suyo.round(2);
        repartido += cobrado;
        tipo.base = (suyo / con_impuestos).round(2);
        tipo.imprec = (tipo.base * tipo.requiv / 100).round(2);
        tipo.impiva = cobrado - tipo.base - tipo.imprec;
        tipo.dto = (tipo.importe / con_impuestos).round(2) - tipo.base;
    }
}
