#include "zoqventas/counter/w_ventas.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/dialogs/str_apartada.h"
#include "zoqventas/nvo_ventas.h"

// Sales that wait: parked ones, which nobody has paid, and reserved ones, for which a customer has left money.

// ---- Parked

void w_ventas::f_posponer_venta() {
    if (f_venta_especial()) return f_aviso({11590, "Una venta con artículos defectuosos no se puede posponer."});
    f_tras_escribir([this] {
        f_leer();
        if (const long aviso = venta->f_posponer_venta(cabecera, dw_ventadetalle)) showWarning(aviso);
        else reset();
    });
}

void w_ventas::f_recuperar_venta(long fila) {
    const long ven_pk2 = dw_listaventasabiertas.item(fila, "ven_pk2").toLong();
    if (ib_readonly() || ven_pk2 < 1 || !f_se_borra({271, "¿Desea continuar?"})) return;
    reset();
    if (venta->f_cargar_venta_temporal(ven_pk2, cabecera, dw_ventadetalle) < 1)
        return f_aviso(falta({338, "No se encuentra la venta"})); // another till has taken it
    dw_listaventasabiertas.f_select_row(dw_listaventasabiertas.find(QString("ven_pk2 = %1").arg(ven_pk2)));
    f_mostrar_numero(cabecera);
    f_mostrar();
}

void w_ventas::f_boton_cancelar_pospuesta() {
    if (!venta->f_borra_temp(cabecera.il_temporal)) return showWarning({10085, "No se han podido guardar los datos"});
    reset();
}

void w_ventas::iraventas() {
    if (!on(VENTAS_EN_ESPERA)) return iralineas();
    enventas = true;
    if (focusColour != Unset) dw_listaventasabiertas.set("DataWindow.Color", focusColour);
    dw_listaventasabiertas.f_select_row(std::max(1L, dw_listaventasabiertas.nextSelected(0)));
    sle_oculta.setFocus();
}

void w_ventas::iralineas() {
    enventas = false;
    dw_listaventasabiertas.set("DataWindow.Color", rgb(255, 255, 255));
    if (cabecera.il_temporal < 1) dw_listaventasabiertas.selectRow(0, false);
}

// ---- Reserved

void w_ventas::f_apartar_esta_venta() { en_curso() ? f_cerrar(Cierre::Apartar) : f_recuperar_apartada(ask("w_recuperar_venta_apartada")); }

void w_ventas::f_apartar(bool pedido) {
    if (!registrado(cabecera.cliente)) {
        uo_cliente.sle_codigo.setFocus();
        return f_aviso({11584, "Para apartar la venta, elija un cliente registrado."});
    }
    const long tipo = cabecera.tipov_pk;
    if (cabecera.cambio < 0) {
        const Decimal minimo = amountOf(ENTREGA_MINIMA), entrega = cabecera.pago + cabecera.tarjeta;
        const bool poco = !apartada() && cabecera.total < minimo;
        if (poco && pedido)
            return f_aviso({11585, "Para apartar una venta el importe mínimo es de %1"}, shown(minimo, "###,##0.00") + " €");
        if (apartada() && !(entrega + cabecera.vale > 0)) {
            pago.setFocus();
            return f_aviso({11533, "Importe insuficiente"});
        }
        const QString pregunta = idioma->f_get_item(
            entrega > 0
            ? mensaje(11947, "¿ Desea APARTAR esta venta a nombre de %1, ~npor un importe TOTAL de %2 €, ~nentregando A CUENTA %3 € ?")
            : mensaje(11946, "¿ Desea APARTAR esta venta a nombre de %1, ~npor un importe TOTAL de %2 €, ~nsin entregar nada A CUENTA ?"),
            {uo_cliente.is_razonsocial, shown(cabecera.total, "###,##0.00"), shown(entrega, "###,##0.00")});
        // Who takes the goods instead and owes the rest is a no, unless they have been reserved already
        enum { Si = 1, No, Atras };
        const int atras = apartada() ? No : Atras;
        const int seguro = pedido || entrega > 0 ? Si : atras;   // as a rule the cashier has only forgotten what he was given
        const Buttons botones = apartada() ? Buttons::YesNo : Buttons::YesNoCancel;
        const int respuesta = poco ? No : message(idioma->getitem({10078, "Aviso"}), pregunta, Icon::Question, botones, seguro);
        if (respuesta == atras) return pago.setFocus();
        if (respuesta == Si) f_tipoventa(APARTADA);
    }
    if (!f_guardar_venta()) f_tipoventa(tipo);
}

void w_ventas::f_recuperar_apartada(const Reply &elegida) {
    const auto *apartada = elegida.as<str_apartada>();
    if (!apartada || !f_se_borra({271, "¿Desea continuar?"})) return;
    reset();
    if (!venta->f_cargar_venta(apartada->venta, cabecera, dw_ventadetalle, Cargar::Cobrar))
        return f_aviso(falta({338, "No se encuentra la venta"}));
    cabecera.a_cuenta = apartada->pagado;
    cabecera.descuento = apartada->descuento;
    f_mostrar();
    pago.setFocus();
}
