/*
 * Puts the sale at the counter aside and brings waiting ones back, all through the window's one
 * `cabecera` and `dw_ventadetalle`. These hold a single sale, so reset() comes before each load
 * and f_mostrar() fills the boxes after it. `enventas` records whether the list of parked sales or
 * the lines are at hand.
 */
#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_ventas.h"

// Sales that wait: parked ones, which nobody has paid, and reserved ones, for which a customer has left money.

// ---- Parked

void w_ventas::f_posponer_venta() {
    if (nvo_cobro::f_venta_especial(dw_ventadetalle)) return f_aviso({11590, "Una venta con artículos defectuosos no se puede posponer."});
    // Leaving the box first makes a half-typed amount count. The rest runs later, and not at all
    // if that lowered the discount.
    f_tras_escribir([this] {
        f_leer();
        if (const Mensaje aviso = venta->f_posponer_venta(cabecera, dw_ventadetalle)) showWarning(aviso);
        else reset();
    });
}

void w_ventas::f_recuperar_venta(long fila) {
    const long ven_pk2 = dw_listaventasabiertas.item(fila, "ven_pk2").toLong();
    if (ib_readonly() || ven_pk2 < 1 || !f_se_borra({271, "¿Desea continuar?"})) return;
    reset();
    // A result that counts as true means failure here, the reverse of f_cargar_venta() further
    // down.
    if (venta->f_cargar_venta_temporal(ven_pk2, cabecera, dw_ventadetalle))
        return f_aviso(falta({338, "No se encuentra la venta"})); // another till has taken it
    dw_listaventasabiertas.f_select_row(dw_listaventasabiertas.find(QString("ven_pk2 = %1").arg(ven_pk2)));
    f_mostrar_numero(cabecera);
    f_mostrar();
}

void w_ventas::f_boton_cancelar_pospuesta() {
    const Mensaje aviso = venta->f_retirar_temp(cabecera);
    if (aviso) showWarning(aviso);
    // A sale that is closed already has nothing left to cancel, so the counter is cleared too.
    // After any other message it stays.
    if (!aviso || aviso == VENTA_YA_CERRADA) reset();
}

void w_ventas::iraventas() {
    if (!on(VENTAS_EN_ESPERA)) return iralineas();
    enventas = true;
    dw_listaventasabiertas.retrieve({caja, gi_almacen});         // another till of this register may have parked one
    if (focusColour != Unset) dw_listaventasabiertas.set("DataWindow.Color", focusColour);
    // Without a selected row nextSelected(0) gives 0, and the first row is taken.
    dw_listaventasabiertas.f_select_row(std::max(1L, dw_listaventasabiertas.nextSelected(0)));
    sle_oculta.setFocus();
}

void w_ventas::iralineas() {
    enventas = false;
    dw_listaventasabiertas.set("DataWindow.Color", rgb(255, 255, 255));
    // A parked sale that is at the counter keeps its row marked.
    if (!cabecera.aparcada()) dw_listaventasabiertas.selectRow(0, false);
}

// ---- Reserved

void w_ventas::f_apartar_esta_venta() { en_curso() ? f_cerrar(Cierre::Apartar) : f_recuperar_apartada(ask("w_recuperar_venta_apartada")); }

void w_ventas::f_recuperar_apartada(const Reply &elegida) {
    const auto *apartada = elegida.as<ShopKey>();
    if (apartada && f_se_borra({271, "¿Desea continuar?"})) f_cobrar_apartada(*apartada);
}

void w_ventas::f_cobrar_apartada(const ShopKey &apartada) {
    reset();
    if (!venta->f_cargar_venta(apartada, cabecera, dw_ventadetalle, Cargar::Cobrar))
        return f_aviso(falta(VENTA_CAMBIADA));
    f_mostrar();
    pago.setFocus();
}

void w_ventas::f_releer() {
    if (!ib_readonly() && !cabecera.apartada()) return;          // what comes back is marked anew, once it is refused
    const bool igual = cabecera.visto.unchanged();
    const bool por_pagar = cabecera.apartada() && nvo_fac().f_apartada({cabecera.il_ven_pk, gi_almacen});
    // Asked after both queries, because without a connection their answers say nothing. What is on
    // view stays then.
    if (igual || !sqlca.connected()) return;
    if (ib_readonly()) f_viewventa(cabecera.consulta);
    else if (por_pagar) f_cobrar_apartada({cabecera.il_ven_pk, gi_almacen});
    else reset();                                // all of it has been paid there
}
