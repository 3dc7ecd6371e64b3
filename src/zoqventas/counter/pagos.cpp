#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqfacturas/w_solicitud_emp_fp_tp.h"
#include "zoqventas/hay_caja.h"
#include "zoqventas/imprimir_venta.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_deuda.h"
#include "zoqventas/nvo_ventas.h"
#include <QScopedValueRollback>

// What there is to pay, how it is paid, and the end of a sale.

// ---- The amounts

void w_ventas::recalcula() {
    if (sumando) return;                         // the boxes that it fills tell of their change too
    QScopedValueRollback<bool> ahora(sumando, true);
    cabecera.pago = pago.amount();
    cabecera.tarjeta = tarjeta.amount();
    cal->suma(dw_ventadetalle, cabecera);
    if (!cabecera.dto_en_lineas && !ib_readonly()) {                // never more than there is to pay
        const bool porcentual = ib_descuento_porcentual && !apartada();
        const Decimal escrito = porcentual ? (cabecera.total * em_descuento_porcentual.amount() / 100).round(2) : descuento.amount();
        cabecera.descuento = smaller(escrito, larger(cabecera.total, 0));
    }
    if (!cabecera.dto_en_lineas) cabecera.cambio += cabecera.descuento;
    if (!ib_readonly() && !tarjeta.hasFocus()) {                 // the card pays what the rest leaves, and gives no change
        const Decimal sobra = larger(smaller(cabecera.cambio, cabecera.tarjeta), 0);
        cabecera.tarjeta -= sobra;
        cabecera.cambio -= sobra;
        tarjeta.setValue(cabecera.tarjeta);
    }
    totalventa.setValue(cabecera.total);
    if (cabecera.dto_en_lineas) descuento.setValue(cabecera.descuento);          // what was typed stays while the lines change
    cambio.setValue(cabecera.cambio);
    cambio.setColor(cabecera.cambio < 0 ? rgb(255, 0, 0) : rgb(0, 0, 0));
    if (!(cabecera.cambio < 0) && st_error.text() == idioma->getitem(FALTA_DINERO)) st_error.f_callar();
    f_comprobar_textos();
}

/// Tells why the amount will change once the box is left.
void w_ventas::f_tarjeta() {
    if (!en_curso() || !(cabecera.tarjeta > 0) || !(cabecera.cambio > 0)) return;
    const Decimal queda = larger(cabecera.tarjeta - cabecera.cambio, 0);
    f_aviso({11592, "Con tarjeta se pueden pagar %1 € como máximo."}, shown(queda, "#,###,##0.00"));
    tarjeta.setValue(queda);
}

/// Who doesn't know the password of discounts gives none.
void w_ventas::f_descuento_escrito() {
    if (!(cabecera.descuento > 0) || f_desbloquear()) return;
    for (Importe_venta *casilla : {&descuento, &em_descuento_porcentual}) casilla->setValue(0);
    recalcula();
}

void w_ventas::f_mostrar_pagos() {
    {
        QScopedValueRollback<bool> ahora(sumando, true);
        const std::pair<EditMask *, Decimal> importes[] = {{&pago, cabecera.pago}, {&tarjeta, cabecera.tarjeta}, {&vale, cabecera.vale},
                                                           {&em_3, cabecera.a_cuenta}, {&descuento, cabecera.descuento}};
        for (const auto &[casilla, importe] : importes) casilla->setValue(importe);
        em_descuento_porcentual.setValue(cabecera.total > 0 ? cabecera.descuento * 100 / cabecera.total : Decimal(0));
    }
    recalcula();
}

void w_ventas::f_vale() {
    const long numero = em_vale.value().toLong();
    if (numero < 1) return;
    Decimal importe;
    QDate fecha;
    QTime hora;
    (void)sqlca.select("SELECT venca_valeout, venca_fecha, venca_hora FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", numero,
                       gi_almacen).into(importe, fecha, hora);
    if (!(importe > 0)) {
        f_aviso(importe < 0 ? VALE_USADO : falta({337, "Este vale no existe."}));        // redeemed, or never given
        if (sqlca.connected()) em_vale.setValue(null);
        return;
    }
    cabecera.vale_pk = numero;
    cabecera.vale = importe;
    em_1.setText(shown(QDateTime(fecha, hora), "dd/mm/yyyy hh:mm"));
    sle_4.setText(QString::number(fecha.daysTo(nvotime->f_today())));
    vale.setValue(importe);
    em_vale.setEnabled(false);
    recalcula();
}

// ---- The customer

void w_ventas::f_cliente() {
    const ShopKey cliente {uo_cliente.il_cliente, uo_cliente.il_almacen};
    if (ib_readonly()) return f_cambiar_cliente(cliente);
    const bool otro = cliente != cabecera.cliente;
    cabecera.cliente = cliente;
    cabecera.recargo = uo_cliente.invo_clientes.cli_recargo;
    if (otro) {
        for (const Row linea : dw_ventadetalle) cal->calculo(linea, cabecera);
        f_act_fterm_pago_cliente();
    }
    recalcula();
    sle_oculta.setFocus();
}

void w_ventas::f_act_fterm_pago_cliente() {
    const std::tuple<uvo_dropdown *, long, Descriptor> listas[] = {
        {&uo_fpago, uo_cliente.invo_clientes.forma_pago, FORMA_DE_PAGO},
        {&uo_tpago, uo_cliente.invo_clientes.termino_pago, TERMINO_DE_PAGO}};
    for (const auto &[lista, del_cliente, ajuste] : listas) lista->f_find_item(del_cliente > 0 ? del_cliente : numberOf(ajuste));
}

// ---- The end of a sale

/// The box that was being typed into has its say first. Where it takes a discount back, the cashier looks at the new amount before anything
/// else.
void w_ventas::f_tras_escribir(const std::function<void()> &accion) {
    const Decimal descontado = cabecera.descuento;
    pago.setFocus();
    sle_oculta.setFocus();
    post([this, accion, descontado] { if (en_curso() && !(cabecera.descuento < descontado)) accion(); });
}

void w_ventas::f_cerrar(Cierre como) {
    f_tras_escribir([this, apartar = como == Cierre::Apartar] {
        recalcula();
        const bool debe = cabecera.cambio < 0 && registrado(cabecera.cliente);
        if (on(VENTAS_APARTADAS) && (apartar || cabecera.tipov_pk == APARTADA || debe)) f_apartar(apartar);
        else f_guardar_venta();
    });
}

/// A defective article at no price makes a sale of its own, in which nothing else is sold.
bool w_ventas::f_venta_especial() const { return dw_ventadetalle.find("ventas_det_estado = 2 and vendet_unidad = 0") > 0; }

/// Why the sale can't be closed as it stands: a text, or 0.
long w_ventas::f_impedimento() {
    if (f_venta_especial() && dw_ventadetalle.find("ventas_det_estado = 0") > 0)
        return mensaje(11586, "Hay artículos defectuosos: marque el estado de todas las líneas con F7.");
    if (cabecera.cliente.pk < 1) return mensaje(11587, "Elija un cliente.");
    const bool fia = cabecera.cambio < 0 && !apartada();         // what is left of a reserved sale he owes already
    return fia ? nvo_deuda().f_puede(cabecera.cliente, -cabecera.cambio) : 0;
}

/// Who gives nothing either owes it all, or the cashier has forgotten to type what he gave. Where he could have reserved the goods, too, he
/// is always asked.
bool w_ventas::f_fiar() {
    if (!(cabecera.cambio < 0) || cabecera.tipov_pk == APARTADA) return true;
    if (!on(VENTAS_APARTADAS) && cabecera.pago + cabecera.tarjeta + cabecera.vale > 0) return true;
    const QString pregunta = idioma->f_get_item(
        on(VENTAS_APARTADAS) ? mensaje(14606, "¿Se lleva %2 la compra y deja a deber %1 €?")
        : mensaje(422, "El cliente no entrega nada. ¿Desea dejar a deber %1 € a %2?"),
        {shown(-cabecera.cambio, "###,##0.00"), uo_cliente.is_razonsocial});
    return message(idioma->getitem({10078, "Aviso"}), pregunta, Icon::Question, Buttons::YesNo, 2) == 1;
}

/// A discount of 100 %, on the whole or typed into a line, gives it away.
bool w_ventas::f_regala() const {
    if (apartada()) return false;                // it was agreed then
    return (cabecera.total > 0 && cabecera.descuento >= cabecera.total)
        || dw_ventadetalle.find("ventas_det_estado = 0 and modificado_manualmente = 1 and vendet_dto >= 100") > 0;
}

/// What is left over for the customer can become a voucher instead of cash. False when that isn't decided yet.
bool w_ventas::f_dar_vale() {
    const Decimal sobra = cabecera.cambio - cabecera.pago - cabecera.tarjeta;    // the rest is change of his own money
    cabecera.valeout = 0;
    if (!(sobra > 0)) return true;
    const QString pregunta = cabecera.vale > 0
        ? idioma->getitem({34, "Queda dinero a favor del cliente. ¿Desea darle un vale por ese importe?"})
        : idioma->getitem({11486, "La devolución es mayor que la compra."}) + "\n\n"
        + idioma->getitem({11487, "¿Desea dar un vale al cliente?"});
    const QString importe = "\n" + idioma->getitem({11488, "Importe del vale:~n"}) + shown(sobra, "###,##0.00") + " €.";
    const int respuesta = on(VALE_SIN_PREGUNTAR) ? 1
        : message(idioma->getitem({10076, "Atención"}), pregunta + importe, Icon::Question, Buttons::YesNoCancel);
    if (respuesta != 1) return respuesta == 2;
    cabecera.valeout = sobra;
    cabecera.cambio -= sobra;
    return true;
}

/// An invoice or a delivery note for a customer whom the shop knows, and who issues it where there are several companies.
void w_ventas::f_documento() {
    const long ajuste = numberOf(DOCUMENTO_TRAS_VENTA);
    cabecera.documento = 0;
    if (!datos_documento.mantener) datos_documento = {};
    datos_documento.forpa_pk = datos_documento.pag_term_pk = 0;  // each customer has his own
    if (!registrado(cabecera.cliente)) return;
    if (cabecera.cambio < 0) cabecera.documento = ajuste == 3 ? FACTURA : ALBARAN;
    else if (ajuste == 1) cabecera.documento = ask("w_pregunta_facturar").number();
    else cabecera.documento = ajuste == 2 ? ALBARAN : ajuste == 3 ? FACTURA : 0;
    if (!cabecera.documento || apartada() || datos_documento.mantener || !gb_tpv_central) return;
    if (sqlca.value("SELECT count(*) FROM empresa WHERE emp_activa_sn = 1") < 2) return;

    const str_datos_factura datos {empresaActual(), cabecera.forpa_pk, cabecera.pag_term_pk};
    const Reply elegidos = ask("w_solicitud_emp_fp_tp", str_solicitud {datos, uo_cliente.is_razonsocial, cabecera.documento, false});
    if (const auto *estos = elegidos.as<str_datos_factura>()) datos_documento = *estos;
}

/// What else there is to store of the head.
void w_ventas::f_leer() {
    recalcula();
    const auto elegido = [](const uvo_dropdown &lista) { return std::max(0L, lista.f_get_data().toLong()); };
    cabecera.obs = mle_1.text();
    cabecera.forpa_pk = elegido(uo_fpago);
    cabecera.pag_term_pk = elegido(uo_tpago);
    cabecera.banco_pk = elegido(uo_banco);
}

bool w_ventas::f_guardar_venta() {
    f_leer();
    if (const long aviso = f_impedimento()) {
        f_aviso(aviso);
        if (aviso == DEUDA_EXCEDIDA || aviso == FALTA_DINERO) pago.setFocus();
        return false;
    }
    if (f_regala() && !f_puede_regalar()) {
        f_aviso({14607, "Un descuento del 100 % es un regalo, y este usuario no puede hacerlos."});
        return false;
    }
    if (!f_fiar() || !f_dar_vale()) {
        pago.setFocus();
        return false;
    }
    if (!cabecera.devuelta) {
        f_documento();
        cabecera.datos_documento = datos_documento;
    }

    str_guardada guardada = venta->f_guardar_venta(cabecera, dw_ventadetalle);
    if (guardada.aviso == SIN_CAJA)                   // somebody has closed the register
        guardada = f_hay_caja() ? venta->f_guardar_venta(cabecera, dw_ventadetalle) : str_guardada();
    if (guardada.aviso) showWarning(guardada.aviso);
    if (!guardada) {
        if (guardada.aviso == VALE_USADO) {             // another till was quicker: he pays with something else
            cabecera.vale_pk = 0;
            cabecera.vale = 0;
            em_vale.setValue(null);
            for (StaticText *texto : {&sle_4, &em_1}) texto->setText("");
            desactiva();
        }
        f_mostrar_pagos();
        return false;
    }
    const str_venta vendida = cabecera;
    const bool especial = f_venta_especial();
    reset();
    il_ultima_venta_pk = guardada.ven_pk + 1;
    if (vendida.cambio > 0) {                    // it still has to be counted out
        st_error.f_hecho(QString("%1: %2").arg(idioma->getitem({83, "Cambio"}), shown(vendida.cambio, "#,###,##0.00")), 15);
        cambio.setValue(vendida.cambio);         // until the next article
    }
    f_imprimir_venta(vendida, guardada, !especial);
    if (on(PEDIDOS_AUTOMATICOS)) gnvo_pedidos->f_pedidoautomatico();
    if (gnvo_caja->f_limitecaja() && !gnvo_caja->f_retirada(ask("w_limitecaja").value()))
        showWarning({10085, "No se han podido guardar los datos"});
    return true;
}

// ---- The drawer

bool w_ventas::f_numero(Key tecla) {
    return (tecla >= Key::D0 && tecla <= Key::D9) || (tecla >= Key::Pad0 && tecla <= Key::Pad9);
}

bool w_ventas::f_abrir_cajon(Key tecla) {
    const bool cifra = f_numero(tecla);
    if (cifra) dni += QChar('0' + int(tecla) - int(tecla < Key::Pad0 ? Key::D0 : Key::Pad0));
    if (dni.isEmpty() || tecla != Key::Enter) return cifra;
    if (std::exchange(dni, "") == uo_1.is_dni.left(8)) gnvo_caja->f_abrir_cajon();
    return true;
}
