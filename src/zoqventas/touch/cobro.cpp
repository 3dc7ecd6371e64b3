#include "zoqventas/touch/w_ventas_tactil.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqtactil/str_especial.h"
#include "zoqventas/hay_caja.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"

// The end of a ticket: paid, on account, not paid at all, or cancelled.

void w_ventas_tactil::f_cobrar(bool con_ticket) {
    ib_con_ticket = con_ticket;
    if (!en_curso()) return f_aviso(11531);
    if (!con_ticket && notOff(73)) return (void)f_guardar_venta(0);
    if (uo_1.ll_operacion == uo_numerico::ImporteEntregado && uo_1.f_get_modo() == 0) return f_importe_entregado(toDecimal(uo_1.f_get_valor()));
    uo_1.f_set_modo(0);
    uo_1.ll_operacion = uo_numerico::ImporteEntregado;
    f_aviso(11530);
}

void w_ventas_tactil::f_importe_entregado(const Decimal &entregado) {
    uo_1.ll_operacion = uo_numerico::Ninguna;
    uo_1.f_set_cero();
    if (!en_curso()) return;
    if (entregado > 0 && entregado < cabecera.total) return f_aviso(11533);
    f_guardar_venta(entregado);
}

/// Paid in cash. Nothing handed over is the exact amount.
bool w_ventas_tactil::f_guardar_venta(const Decimal &entregado) {
    if (!f_cocina()) return false;
    cabecera.pago = entregado > 0 ? entregado : cabecera.total;
    cabecera.cambio = cabecera.pago - cabecera.total;
    const str_venta cobrada = cabecera;
    const long ven_pk = f_cerrar(QString("[%1] Cobro %2 € --> [%3]").arg(cabecera.il_temporal).arg(shown(cabecera.total, "###,##0.00")));
    if (!ven_pk) return false;
    if (entregado > 0) f_total(83, cobrada.cambio, true);
    else f_total(12110, cobrada.total, true);
    if (!ib_con_ticket) gnvo_caja->f_abrir_cajon();
    else if (const long aviso = venta->f_imprimir_ticket_ext(ven_pk, gi_almacen, cobrada.cambio, cobrada.pago)) showWarning(aviso);
    return true;
}

/// Stores the ticket as a sale and begins the next one: the sale's number, or 0. `apunte` is for the journal, which also tells that number.
long w_ventas_tactil::f_cerrar(const QString &apunte) {
    str_guardada guardada = venta->f_guardar_venta(cabecera, lineas);
    if (guardada.aviso == 247)                   // somebody has closed the register
        guardada = f_hay_caja() ? venta->f_guardar_venta(cabecera, lineas) : str_guardada();
    if (guardada.aviso) showWarning(guardada.aviso);
    if (!guardada) {                             // as another screen has left it
        if (const long ticket = cabecera.il_temporal; guardada.aviso == 12100 || guardada.aviso == 11943) f_cargar_comanda(ticket) ? f_mostrar() : f_nuevo();
        return 0;
    }
    invo_log.f_add_log(apunte.arg(guardada.ven_pk));
    uo_2.setVisible(false);
    f_nuevo();
    return guardada.ven_pk;
}

void w_ventas_tactil::f_especiales() {
    const Reply elegida = ask("w_especial", en_curso() ? Any(cabecera) : Any());
    const auto *especial = elegida.as<str_especial>();
    if (!especial || !en_curso()) return;
    switch (especial->operacion) {
        case str_especial::Anular: {
            const str_venta anulada = cabecera;
            if (!f_anotar([&] { while (lineas.rowCount() > 0) f_quitar(1); })) return;
            invo_log.f_add_log(anulada.il_reabierta ? QString("ANULO Ticket Reabierto [%1]").arg(anulada.il_reabierta) : QString("ANULO Ticket [%1]").arg(anulada.il_temporal));
            return f_nuevo();
        }
        case str_especial::Impagado:             // the goods are gone, and nobody pays them
            for (Row linea : lineas) linea.set("ventas_det_estado", 3);
            cal->suma(lineas, cabecera);
            cabecera.tipov_pk = DEVOLUCION;
            cabecera.obs = "TICKET IMPAGADO";
            cabecera.cambio = 0;
            f_cerrar(QString("[%1] Impagado --> [%2]").arg(cabecera.il_temporal));
            return;
        case str_especial::Apuntar: break;
    }
    cabecera.cliente = especial->cliente;
    cabecera.pago = especial->entrega;
    cabecera.cambio = cabecera.pago - cabecera.total;
    cabecera.documento = kernel->f_get_descriptor(103) == "3" ? FACTURA : ALBARAN;
    f_cerrar(QString("[%1] A cuenta --> [%2]").arg(cabecera.il_temporal));
}
