#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/precios.h"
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
#include "zoqventas/puede_regalar.h"
#include <QScopedValueRollback>

// What there is to pay, how it is paid, and the end of a sale.

// ---- The amounts

void w_ventas::recalcula() {
    if (sumando) return;                         // the boxes that are filled here tell of their change too
    QScopedValueRollback<bool> ahora(sumando, true);
    cabecera.pago = pago.amount();
    cabecera.tarjeta = tarjeta.amount();
    ib_descuento_excesivo = false;
    if (!cabecera.dto_en_lineas && !ib_readonly()) {                // a discount is never more than there is to pay
        const Decimal total = dw_ventadetalle.value("total_con_iva").orZero();
        const bool porcentual = ib_descuento_porcentual && !cabecera.apartada();
        cabecera.dto_porcentual = porcentual ? em_descuento_porcentual.amount() : Decimal(null);
        const Decimal escrito = porcentual ? descuentoDe(total, cabecera.dto_porcentual) : descuento.amount();
        cabecera.descuento = smaller(escrito, larger(total, 0));
        ib_descuento_excesivo = total > 0 && escrito > total;
    }
    cal->suma(dw_ventadetalle, cabecera);
    if (!ib_readonly() && !tarjeta.hasFocus()) {                 // the card pays what the rest leaves, and gives no change
        const Decimal sobra = larger(smaller(cabecera.cambio, cabecera.tarjeta), 0);
        cabecera.tarjeta -= sobra;
        cabecera.cambio -= sobra;
        tarjeta.setValue(cabecera.tarjeta);
    }
    if (on(TALLAS)) {                            // the others don't see the VAT
        const Decimal rebaja = cabecera.dto_en_lineas ? Decimal(0) : cabecera.descuento;
        dw_ventadetalle.set("iva.text", shown(f_desglosar(dw_ventadetalle, rebaja).impiva, "###,##0.00"));
    }
    totalventa.setValue(cabecera.total);
    if (cabecera.dto_en_lineas) descuento.setValue(cabecera.descuento);          // what was typed stays while the lines change
    cambio.setValue(cabecera.cambio);
    cambio.setColor(cabecera.cambio < 0 ? rgb(255, 0, 0) : rgb(0, 0, 0));
    if (!(cabecera.cambio < 0) && st_error.text() == idioma->getitem(FALTA_DINERO)) st_error.f_callar();
    f_comprobar_textos();
}

/// Lowers a card payment that is more than there is to pay, and says why.
void w_ventas::f_tarjeta() {
    if (!en_curso() || !(cabecera.tarjeta > 0) || !(cabecera.cambio > 0)) return;
    const Decimal queda = larger(cabecera.tarjeta - cabecera.cambio, 0);
    f_tope_tarjeta(queda);
    tarjeta.setValue(queda);
}

void w_ventas::f_tope_tarjeta(const Decimal &queda) {
    f_aviso({11592, "Con tarjeta se pueden pagar %1 € como máximo."}, shown(queda, "#,###,##0.00"));
}

/// Takes back a discount that was typed by somebody who doesn't know the password, and one of more than there is to pay: that was the
/// customer's money.
void w_ventas::f_descuento_escrito() {
    const Importe_venta &escrito = ib_descuento_porcentual ? em_descuento_porcentual : descuento;
    if (ib_descuento_excesivo) f_aviso({15671, "Se pueden descontar %1 € como máximo."}, shown(cabecera.descuento, "#,###,##0.00"));
    else if (!(escrito.amount() > 0) || f_desbloquear()) return;
    for (Importe_venta *casilla : {&descuento, &em_descuento_porcentual}) casilla->setValue(0);
    recalcula();
}

void w_ventas::f_mostrar_pagos() {
    {
        QScopedValueRollback<bool> ahora(sumando, true);
        const std::pair<EditMask *, Decimal> importes[] = {{&pago, cabecera.pago}, {&tarjeta, cabecera.tarjeta}, {&vale, cabecera.vale},
                                                           {&em_3, cabecera.a_cuenta}, {&descuento, cabecera.descuento}};
        for (const auto &[casilla, importe] : importes) casilla->setValue(importe);
        em_descuento_porcentual.setValue(cabecera.dto_porcentual.isNull() ? porcentaje(cabecera.descuento, cabecera.total).orZero()
                                                                          : cabecera.dto_porcentual);
    }
    recalcula();
}

void w_ventas::f_vale() {
    const long numero = em_vale.value().toLong();
    if (numero < 1) return;
    Decimal importe;
    QDate fecha;
    QTime hora;
    sqlca.select("SELECT venca_valeout, venca_fecha, venca_hora FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", numero,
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

/// Another voucher can be typed then, or the same one again.
void w_ventas::f_quitar_vale() {
    cabecera.vale_pk = 0;
    cabecera.vale = 0;
    vale.setValue(0);
    em_vale.setValue(null);
    for (StaticText *texto : {&sle_4, &em_1}) texto->setText("");
}

// ---- The customer

void w_ventas::f_cliente() {
    const ShopKey cliente {uo_cliente.il_cliente, uo_cliente.il_almacen};
    if (ib_readonly()) return f_cambiar_cliente(cliente);
    const bool otro_cliente = cliente != cabecera.cliente;
    cabecera.cliente = cliente;
    cabecera.recargo = uo_cliente.invo_clientes.cli_recargo;
    if (otro_cliente) {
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

/// Leaves the box that was being typed into, so that it counts, and goes on then. Where that takes a discount back, the cashier looks at
/// the new amount before anything else.
void w_ventas::f_tras_escribir(const std::function<void()> &accion) {
    const Decimal descontado = cabecera.descuento;
    pago.setFocus();
    sle_oculta.setFocus();
    post([this] { if (ib_descuento_excesivo) f_descuento_escrito(); });          // it was typed before the goods
    post([this, accion, descontado] { if (en_curso() && !(cabecera.descuento < descontado)) accion(); });
}

void w_ventas::f_cerrar(Cierre como) { f_tras_escribir([this, como] { f_guardar_venta(como); }); }

/// Reads the rest of the head from its boxes: notes, payment method and term, bank.
void w_ventas::f_leer() {
    recalcula();
    const auto elegido = [](const uvo_dropdown &lista) { return std::max(0L, lista.f_get_data().toLong()); };
    cabecera.obs = mle_1.text();
    cabecera.forpa_pk = elegido(uo_fpago);
    cabecera.pag_term_pk = elegido(uo_tpago);
    cabecera.banco_pk = elegido(uo_banco);
}

/// Asks who issues the document. The cashier may choose that for all that follow.
str_datos_factura w_ventas::f_emisor(const str_venta &cerrada) {
    const str_datos_factura datos {empresaActual(), cerrada.forpa_pk, cerrada.pag_term_pk};
    const Reply respuesta = ask("w_solicitud_emp_fp_tp", str_solicitud {datos, uo_cliente.is_razonsocial, cerrada.documento, false});
    const auto *elegidos = respuesta.as<str_datos_factura>();
    if (!elegidos) return {};
    // Only the company: customers pay in their own way
    if (elegidos->mantener) datos_documento = {.emp_pk = elegidos->emp_pk, .mantener = true};
    return *elegidos;
}

/// Asks a question that is answered with yes or no. False: the cashier goes back to the sale
bool w_ventas::f_preguntar(nvo_cobro &cobro, const Pregunta &pregunta) {
    const Buttons botones = pregunta.admite_no ? Buttons::YesNoCancel : Buttons::YesNo;
    const int atras = pregunta.admite_no ? 3 : 2;
    const int respuesta = message(idioma->getitem({10078, "Aviso"}), pregunta.texto, Icon::Question, botones,
                                  pregunta.probable ? 1 : atras);
    if (respuesta == atras) pago.setFocus();
    else cobro.f_responder(respuesta == 1);
    return respuesta != atras;
}

/// Asks the cashier what the end of the sale still needs. False: he goes back to it.
bool w_ventas::f_responder(nvo_cobro &cobro, const Pregunta &pregunta) {
    switch (pregunta.sobre) {
        case Pregunta::Apartar: case Pregunta::Fiado: case Pregunta::Vale: return f_preguntar(cobro, pregunta);
        case Pregunta::Documento: cobro.f_responder(ask("w_pregunta_facturar").number()); return true;
        case Pregunta::Emisor: cobro.f_responder(f_emisor(cobro.cabecera)); return true;
        case Pregunta::Regalo:
            if (!f_puede_regalar()) break;
            cobro.f_responder(1);
            return true;
        case Pregunta::Cliente: uo_cliente.sle_codigo.setFocus(); break;
        case Pregunta::Dinero: pago.setFocus(); break;
        default: break;
    }
    st_error.f_aviso(pregunta.texto);
    return false;
}

void w_ventas::f_guardar_venta(Cierre como) {
    f_leer();
    if (!cabecera.con_documento()) cabecera.datos_documento = datos_documento;
    nvo_cobro cobro(cabecera, dw_ventadetalle, como);
    while (const Pregunta pregunta = cobro.f_pregunta())
        if (!f_responder(cobro, pregunta)) return;

    const str_venta &vendida = cobro.cabecera;
    str_guardada guardada = venta->f_guardar_venta(vendida, dw_ventadetalle);
    if (guardada.aviso == SIN_CAJA)                   // somebody has closed the register
        guardada = f_hay_caja() ? venta->f_guardar_venta(vendida, dw_ventadetalle) : str_guardada();
    if (guardada.aviso) showWarning(guardada.aviso);
    if (!guardada) {
        if (guardada.aviso == APARTADA_CAMBIADA) return f_cobrar_apartada({cabecera.il_ven_pk, gi_almacen});
        if (guardada.aviso == VALE_USADO) {             // another till was quicker: the customer pays with something else
            f_quitar_vale();
            desactiva();
        }
        return f_mostrar_pagos();
    }
    const bool especial = nvo_cobro::f_venta_especial(dw_ventadetalle);
    reset();
    il_ultima_venta_pk = guardada.ven_pk + 1;
    if (vendida.cambio > 0) {                    // the change still has to be counted out
        st_error.f_hecho(QString("%1: %2").arg(idioma->getitem({83, "Cambio"}), shown(vendida.cambio, "#,###,##0.00")), 15);
        cambio.setValue(vendida.cambio);         // until the next article
    }
    f_imprimir_venta(vendida, guardada, !especial);
    if (on(PEDIDOS_AUTOMATICOS)) gnvo_pedidos->f_pedidoautomatico();
    if (gnvo_caja->f_limitecaja() && !gnvo_caja->f_retirada(ask("w_limitecaja").value()))
        showWarning({10085, "No se han podido guardar los datos"});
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
