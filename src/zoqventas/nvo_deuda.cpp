/*
 * Decides whether a customer may leave part of a sale unpaid, by adding it to what is still open
 * on his documents and comparing that with one limit for all.
 */
#include "zoqventas/nvo_deuda.h"
#include "sql/connection.h"
#include "values/text.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"

Decimal nvo_deuda::getdeudamax() { return amountOf(DEUDA_MAXIMA); }

Decimal nvo_deuda::f_dame_deuda(const ShopKey &cliente) {
    return sqlca.value("SELECT ifnull(sum(ifnull(fracab_importe, 0) - ifnull(fracab_entregado, 0)), 0) FROM fra_cab"
                       " WHERE estfra_pk < ? AND (fracab_pk, fracab_alm) IN"
                       " (SELECT fracab_pk, fracab_alm FROM ventas_cab WHERE cli_pk = ? AND cli_alm = ?)", COBRADA, cliente.pk,
                       cliente.alm);
}

Mensaje nvo_deuda::f_puede(const ShopKey &cliente, const Decimal &pendiente) {
    if (!registrado(cliente)) return FALTA_DINERO;              // nobody knows who the walk-in customer was
    if (!on(VIGILAR_DEUDA)) return 0;
    const Decimal maximo = getdeudamax();
    // A limit of 0 refuses even where DEUDA_SIN_LIMITE is on, because it is tested first.
    if (maximo == 0) return DEUDA_EXCEDIDA;
    if (on(DEUDA_SIN_LIMITE)) return 0;
    const Decimal deuda = f_dame_deuda(cliente);
    if (deuda.isNull()) return DEUDA_DESCONOCIDA;
    // With a limit of 100 and 80 owed, 20 more passes and 20.01 doesn't.
    return deuda + pendiente > maximo ? DEUDA_EXCEDIDA : 0;
}
