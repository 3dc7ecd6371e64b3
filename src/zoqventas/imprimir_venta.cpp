/*
 * Prints invoice or delivery note, voucher and receipt in this order, each only where the sale
 * calls for it. A paper that fails is reported and the next one is still tried, because the sale
 * is already stored by then.
 */
#include "zoqventas/imprimir_venta.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"

void f_imprimir_venta(const str_venta &vendida, const str_guardada &guardada, bool con_ticket) {
    const auto avisar = [](Mensaje aviso) { if (aviso) showWarning(aviso); };
    const ShopKey nueva {guardada.ven_pk, gi_almacen};
    // A reserved sale gets its invoice on paper once it is paid
    const bool con_papel = vendida.tipov_pk != APARTADA || (vendida.documento == FACTURA && !(vendida.cambio < 0));
    const bool impresa = guardada.fracab_pk > 0 && con_papel;
    if (impresa) avisar(nvo_fac().impr({guardada.fracab_pk, gi_almacen}));
    if (vendida.valeout > 0) avisar(venta->f_imprimir_vale_ext(nueva));
    // Stands after the voucher, which the customer needs even when the invoice replaces his
    // receipt.
    if (impresa && on(FACTURA_SIN_TICKET)) return;
    if (vendida.tipov_pk == APARTADA)
        avisar(venta->f_imprimir_apartada(nueva, vendida.apartada() ? ShopKey {vendida.il_ven_pk, gi_almacen} : nueva));
    else if (con_ticket) avisar(venta->f_imprimir_ticket_ext(nueva, vendida.cambio.abs(), vendida.pago));
}
