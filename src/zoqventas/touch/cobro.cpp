#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/hay_caja.h"
#include "zoqventas/nvo_ventas.h"
#include "zoqventas/touch/str_especial.h"
#include "zoqventas/touch/w_ventas_tactil.h"

// The end of a ticket: paid, on account, not paid at all, or cancelled.

static constexpr int TICKET_CAMBIADO = numeroDe(12111, "Otra pantalla ha cambiado este ticket. Compruébelo antes de seguir.");

static QString euros(const Decimal &importe) { return shown(importe, "###,##0.00") + " €"; }

void w_ventas_tactil::f_cobrar(Papel papel) {
    ib_con_ticket = papel == Papel::Ticket;
    if (!en_curso()) return f_aviso({11531, "El ticket está vacío"});
    // A price that still waits for INTRO: the next touch charges it, once it has been seen
    if (uo_1.ll_operacion == uo_numerico::CambioPrecio && !uo_1.f_get_valor().isEmpty()) return uo_1.p_15.clicked();
    if (refrescado.isValid() && refrescado.elapsed() < 2000) {   // the finger was on its way when the ticket changed
        refrescado.invalidate();
        return showWarning(TICKET_CAMBIADO);
    }
    const bool otra_vez = std::exchange(ib_insuficiente, false) && uo_1.f_get_valor().isEmpty(); // nothing more was handed over
    if (!otra_vez && uo_1.ll_operacion == uo_numerico::ImporteEntregado && uo_1.f_get_modo() == 0)
        return f_importe_entregado(toDecimal(uo_1.f_get_valor()));
    if (!ib_con_ticket && on(COBRO_RAPIDO)) return f_guardar_venta(0);
    uo_1.f_set_modo(0);
    uo_1.ll_operacion = uo_numerico::ImporteEntregado;
    f_aviso({11530, "Importe entregado"});
}

/// What is left to pay. A reopened ticket had been paid before: below 0 that was more than it comes to now.
Decimal w_ventas_tactil::f_por_cobrar() const { return cabecera.total - cabecera.cobrado(); }

void w_ventas_tactil::f_importe_entregado(const Decimal &entregado) {
    ib_insuficiente = en_curso() && entregado > 0 && entregado < f_por_cobrar();
    uo_1.ll_operacion = ib_insuficiente ? uo_numerico::ImporteEntregado : uo_numerico::Ninguna; // too small a sum is asked for again
    uo_1.f_set_cero();
    if (!en_curso()) return;
    if (ib_insuficiente) return f_aviso({11533, "Importe insuficiente"});
    f_guardar_venta(entregado);
}

/// Closes the ticket as paid in cash. Nothing handed over is the exact amount.
void w_ventas_tactil::f_guardar_venta(const Decimal &entregado) {
    const Decimal por_cobrar = f_por_cobrar();
    str_venta cobrada = cabecera;
    cobrada.pago += entregado > 0 ? entregado : larger(por_cobrar, 0);
    cobrada.tarjeta = smaller(cabecera.tarjeta, larger(cabecera.total, 0));         // of a reopened ticket that has become cheaper
    cobrada.cambio = cobrada.cobrado() - cabecera.total;
    const long ven_pk = f_cerrar(cobrada, "Cobro " + euros(cobrada.total));
    if (!ven_pk) return;
    if (entregado > 0) f_total({83, "Cambio"}, entregado - por_cobrar, Total::Cobrado);
    else if (por_cobrar < 0) f_devolver(-por_cobrar);
    else f_total({12110, "Cobrado"}, por_cobrar, Total::Cobrado);
    if (!ib_con_ticket) gnvo_caja->f_abrir_cajon();
    else if (const Mensaje aviso = venta->f_imprimir_ticket_ext({ven_pk, gi_almacen}, cobrada.cambio, cobrada.pago)) showWarning(aviso);
}

/// Stores the ticket at hand as a sale that ends in the way given, and begins the next one: the sale's number, or 0.
long w_ventas_tactil::f_cerrar(const str_venta &ticket, const QString &final, Cierre como) {
    nvo_cobro cobro(ticket, lineas, como);
    if (const Pregunta pregunta = cobro.f_pregunta()) {
        message(idioma->getitem({10076, "Atención"}), pregunta.texto, Icon::Exclamation);
        return 0;
    }
    const str_venta &cerrada = cobro.cabecera;
    str_guardada guardada = venta->f_guardar_venta(cerrada, lineas);
    if (guardada.aviso == SIN_CAJA)                   // somebody has closed the register
        guardada = f_hay_caja() ? venta->f_guardar_venta(cerrada, lineas) : str_guardada();
    if (guardada) {
        invo_log.f_add_log(QString("[%1] %2 --> [%3]").arg(cerrada.il_temporal).arg(final).arg(guardada.ven_pk));
        if (on(IMPRESORA_COCINA) && cerrada.tipov_pk != DEVOLUCION) f_pedir();                 // the last round
        f_imprimir_pedido();
        f_nuevo();
        if (guardada.aviso == STOCK_INCOMPLETO) guardada.aviso = 0;              // the article's stock has moved, and the next guest waits
    } else if (guardada.aviso == VENTA_CAMBIADA || guardada.aviso == VENTA_YA_CERRADA) {
        f_anotar([] {});                         // shows the ticket as another screen has left it
        guardada.aviso = guardada.aviso == VENTA_CAMBIADA ? TICKET_CAMBIADO : 0;
    }
    if (guardada.aviso) showWarning(guardada.aviso);
    return guardada.ven_pk;
}

/// Whether the ticket is cancelled. A touch beside the right button mustn't cost a table its ticket, nor the drawer what was paid already.
bool w_ventas_tactil::f_se_anula() {
    const QString total = euros(cabecera.total);
    if (cabecera.cobrado() > 0)
        return confirmed({15531, "¿Anular el ticket de la %1? Son %2. Ya estaba cobrado: hay que devolver %3."},
                         {f_lugar(cabecera.mesa), total, euros(cabecera.cobrado())});
    return !cabecera.mesa || confirmed({14103, "¿Anular el ticket de la %1? Son %2."}, {f_lugar(cabecera.mesa), total});
}

void w_ventas_tactil::f_especiales() {
    const long vista = cabecera.il_ultima_linea;
    const Reply respuesta = ask("w_especial", en_curso() ? Any(cabecera) : Any());
    const auto *especial = respuesta.as<str_especial>();
    if (!especial) return;
    if (especial->operacion == str_especial::Entrada || especial->operacion == str_especial::Salida) {
        if (!ib_ultimas) f_mostrar();            // the change of the last guest leaves the display
        return f_aviso(especial->operacion == str_especial::Entrada ? numeroDe(14101, "Entrada: %1") : numeroDe(14102, "Salida: %1"),
                       euros(especial->entrega));
    }
    if (especial->operacion == str_especial::Anular && !f_se_anula()) return;
    if (!en_curso()) return;
    if (cabecera.il_ultima_linea != vista)       // another screen has changed the ticket meanwhile
        return showWarning(TICKET_CAMBIADO);
    if (especial->operacion == str_especial::Anular) f_anular();
    else if (especial->operacion == str_especial::Impagado) f_impagado();
    else f_apuntar(especial->cliente, especial->entrega);
}

void w_ventas_tactil::f_anular() {
    const str_venta anulada = cabecera;
    const long vista = cabecera.il_ultima_linea;                 // what another screen has added since stays
    if (!f_anotar([=, this] { while (cabecera.il_ultima_linea == vista && lineas.rowCount() > 0) f_quitar(1); })) return;
    if (en_curso()) return showWarning(TICKET_CAMBIADO);
    f_imprimir_pedido();
    if (!anulada.reabierta()) invo_log.f_add_log(QString("ANULO Ticket [%1]").arg(anulada.il_temporal));
    f_nuevo();
    f_devolver(anulada.cobrado());
}

/// Closes the ticket as not paid: the goods are gone, and bring nothing.
void w_ventas_tactil::f_impagado() {
    const Decimal cobrado = cabecera.cobrado();
    str_venta cerrada = cabecera;
    cerrada.impagada = true;
    cerrada.tipov_pk = DEVOLUCION;
    cerrada.obs = TICKET_IMPAGADO;
    cerrada.pago = cerrada.tarjeta = cerrada.cambio = cerrada.descuento = 0;
    if (!f_cerrar(cerrada, "Impagado")) return;
    f_aviso({14104, "Impagado: %1"}, euros(cerrada.total));
    f_devolver(cobrado);
}

/// Closes the ticket on a customer's account: he owes what `entrega` leaves, which is what he pays in all. What had been paid before the
/// ticket was reopened is part of it, and what is beyond it he gets back: as a rule the waiter had charged in cash by mistake.
void w_ventas_tactil::f_apuntar(const ShopKey &cliente, const Decimal &entrega) {
    const Decimal cobrado = cabecera.cobrado();
    const Decimal pagado = smaller(entrega, larger(cabecera.total, 0));
    const Decimal por_cobrar = pagado - cobrado;                 // below 0 he gets it back
    str_venta cerrada = cabecera;
    cerrada.cliente = cliente;
    cerrada.tarjeta = smaller(cabecera.tarjeta, pagado);
    cerrada.pago = entrega - cerrada.tarjeta;
    cerrada.cambio = entrega - cerrada.total;
    if (cerrada.cambio < 0) {                    // he pays the rest as he always does, however a reopened ticket had been paid
        const str_cliente suyo = gnvo_clientes->init(customerCode(cliente));
        cerrada.forpa_pk = cerrada.pag_term_pk = 0;
        cerrada.datos_documento = {.forpa_pk = suyo.forma_pago, .pag_term_pk = suyo.termino_pago};
    }
    if (!f_cerrar(cerrada, "A cuenta", Cierre::Apuntar)) return;
    if (entrega > 0) gnvo_caja->f_abrir_cajon();
    f_aviso({14105, "A cuenta: %1"}, euros(larger(-cerrada.cambio, 0)));
    if (cerrada.cambio > 0 && entrega > cobrado) f_total({83, "Cambio"}, cerrada.cambio, Total::Cobrado);
    else if (por_cobrar > 0) f_total({12110, "Cobrado"}, por_cobrar, Total::Cobrado);
    else f_devolver(-por_cobrar);
}
