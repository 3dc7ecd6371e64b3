#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/cambiar_cliente.h"
#include "zoqventas/nvo_ventas.h"

// Stored sales: looking through them, changing their customer, printing them again, and taking goods back.

// ---- Looking through them

long w_ventas::f_venta_siguiente(long pl_ven_pk) {
    return sqlca.value("SELECT min(ven_pk) FROM ventas_cab WHERE ven_pk > ? AND venca_alm = ?", pl_ven_pk, gi_almacen).toLong();
}
long w_ventas::f_venta_anterior(long pl_ven_pk) {
    return sqlca.value("SELECT max(ven_pk) FROM ventas_cab WHERE ven_pk < ? AND venca_alm = ?", pl_ven_pk, gi_almacen).toLong();
}

void w_ventas::f_consultar(long ven_pk) {
    // No is preset: without Num Lock the keypad's 3 is Page Down, and Enter follows it
    const Mensaje pregunta {95, "Los datos que no haya guardado se perderán. ¿Desea continuar?"};
    if (ven_pk > 0 && (!en_curso() || confirmed(pregunta, {}, {10076, "Atención"}, 2))) f_viewventa(ven_pk);
}

/// Shows the head of a sale that was loaded.
void w_ventas::f_mostrar() {
    f_tipoventa(cabecera.tipov_pk);
    mle_1.setText(cabecera.obs);
    uo_cliente.init(customerCode(cabecera.cliente));
    const std::pair<uvo_dropdown *, long> listas[] = {
        {&uo_fpago, cabecera.forpa_pk}, {&uo_tpago, cabecera.pag_term_pk}, {&uo_banco, cabecera.banco_pk}};
    for (const auto &[lista, clave] : listas)
        if (clave > 0 || ib_readonly()) lista->f_find_item(clave);           // a sale at hand that has none keeps the usual one
    dw_ventadetalle.f_select_row(1);
    f_mostrar_pagos();
    desactiva();
    dw_ventadetalle.setFocus();                  // the focus stays here where nothing can be entered
    sle_oculta.setFocus();
}

void w_ventas::f_viewventa(long pl_ven_pk) {
    setRedraw(false);
    reset();
    if (!venta->f_cargar_venta({pl_ven_pk, gi_almacen}, cabecera, dw_ventadetalle, Cargar::Ver)) return reset();
    il_ultima_venta_pk = pl_ven_pk;
    d_numventa.setText(QString::number(pl_ven_pk));
    f_mostrar_numero(cabecera);
    f_mostrar();
}

/// Shows date, age and kind of the sale on view, of the receipt that comes back, or of a parked sale.
void w_ventas::f_mostrar_numero(const str_venta &guardada) {
    d_fecha.setText(shown(guardada.fecha, "dd/mm/yyyy hh:mm"));
    d_dias.setText(QString::number(guardada.fecha.date().daysTo(nvotime->f_today())));
    d_tipoventa.setText(f_nombre_tipo(guardada.tipov_pk));
}

void w_ventas::f_reimprimir_ticket() {
    long ven_pk = cabecera.consulta;
    if (!ib_readonly())                          // the last one that sold something: money put in or taken out has no lines
        ven_pk = sqlca.value("SELECT ven_pk FROM ventas_det WHERE ven_pk < ? AND venca_alm = ? ORDER BY ven_pk DESC LIMIT 1",
                             il_ultima_venta_pk, gi_almacen).toLong();
    if (const Mensaje aviso = venta->f_reimprimir({ven_pk, gi_almacen})) showWarning(aviso);
}

void w_ventas::f_cambiar_cliente(const ShopKey &cliente) {
    if (!ib_readonly()) return;
    const long ven_pk = cabecera.consulta;
    ::f_cambiar_cliente({ven_pk, gi_almacen}, cliente, cabecera.visto);
    f_viewventa(ven_pk);                         // as it is stored now
}

// ---- Goods that come back

void w_ventas::f_devolucion() {
    if (!on(DEVOLUCIONES)) return f_nueva_venta();
    if (!f_se_borra({11483, "¿Desea empezar la devolución?"})) return;
    reset();
    f_tipoventa(DEVOLUCION);
    desactiva();
    d_numventa.setFocus();
}

/// The sale that a receipt is for: the receipt of a payment brings back the sale that was paid.
static long pagadaCon(long ven_pk) {
    const Value pagada = sqlca.value("SELECT ifnull((SELECT max(ven_pk2) FROM ventas_det det"
                                     " WHERE det.ven_pk = pago.ven_pk AND det.venca_alm = pago.venca_alm),"
                                     " (SELECT if(count(*) = 1, max(suya.ven_pk), NULL) FROM ventas_cab suya"
                                     " WHERE suya.fracab_pk = pago.fracab_pk AND suya.fracab_alm = pago.fracab_alm AND suya.venca_importe"
                                     " <> 0)) FROM ventas_cab pago WHERE ven_pk = ? AND venca_alm = ? AND tipov_pk = ? AND venca_importe ="
                                     " 0", ven_pk, gi_almacen, A_CUENTA);
    return pagada.isNull() ? ven_pk : pagada.toLong();
}

/// Says why nothing comes back by the number that was typed; another one can follow.
void w_ventas::f_otro_numero(const QString &aviso) {
    st_error.f_aviso(aviso);
    d_numventa.setText("");
    post([this] { d_numventa.setFocus(); });
}

void w_ventas::f_numventa() {
    const QString numero = d_numventa.text().trimmed();
    if (numero.isEmpty() || ib_readonly() || cabecera.tipov_pk != DEVOLUCION || cabecera.marcando()) return;
    const bool sin_ticket = numero == "-1";
    if (!sin_ticket) {
        const long ven_pk = pagadaCon(toLong(numero));
        const Seen visto = nvo_ventas::f_ver({ven_pk, gi_almacen});
        if (nvo_fac().f_apartada({ven_pk, gi_almacen}))          // as a return it would give back what nobody has paid
            return f_otro_numero(idioma->getitem({14000, "Esta venta apartada no está pagada. Pulse F11 para cobrarla o anularla."}));
        str_venta devuelta;
        venta->f_cargar_venta({ven_pk, gi_almacen}, devuelta, dw_ventadetalle);
        for (long fila = dw_ventadetalle.rowCount(); fila > 0; --fila) {
            Row linea = dw_ventadetalle.row(fila);
            if (linea["ventas_det_estado"] > VENDIDA) dw_ventadetalle.deleteRow(fila);         // came back before, or was faulty
            else linea.set("modificado_manualmente", 1);         // the customer gets back what he paid, and nothing for a gift
        }
        if (dw_ventadetalle.rowCount() == 0) {
            const bool vendio = !sqlca.value("SELECT 1 FROM ventas_det WHERE ven_pk = ? AND venca_alm = ? AND tdet_pk = ? LIMIT 1", ven_pk,
                                             gi_almacen, VENDIDA).isNull();
            return f_otro_numero(vendio ? idioma->f_get_item({14002, "Ya se ha devuelto todo lo de la venta %1"}, {numero})
                                 : idioma->getitem(falta({338, "No se encuentra la venta"})) + ' ' + numero);
        }
        cabecera.visto = visto;
        cabecera.cliente = devuelta.cliente;
        cabecera.recargo = devuelta.recargo;
        cabecera.forpa_pk = devuelta.forpa_pk;
        cabecera.pag_term_pk = devuelta.pag_term_pk;
        venta->f_devuelta(cabecera, dw_ventadetalle);
        f_mostrar_numero(devuelta);
    }
    cabecera.il_tipo_devolucion = sin_ticket ? str_venta::SinTicket : str_venta::DeUnTicket;
    f_mostrar();
}

/// Ends the marking: what was marked stays, and what the customer takes instead can follow.
void w_ventas::f_fin_devolucion() {
    for (long fila = dw_ventadetalle.rowCount(); fila > 0; --fila)
        if (dw_ventadetalle.item(fila, "ventas_det_estado") != 1) dw_ventadetalle.deleteRow(fila);
    if (dw_ventadetalle.rowCount() == 0) {
        message(idioma->getitem({10076, "Atención"}), idioma->getitem({11484, "No ha marcado ningún artículo para devolver."}) + "\n"
                + idioma->getitem({11485, "La devolución se ha cancelado."}));
        return reset();
    }
    cabecera.il_tipo_devolucion = str_venta::Ninguna;
    dw_ventadetalle.f_select_row(1);
    desactiva();
    recalcula();
    sle_oculta.setFocus();
}
