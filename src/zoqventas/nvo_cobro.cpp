#include "zoqventas/nvo_cobro.h"
#include "values/mask.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_deuda.h"

static QString euros(const Decimal &importe) { return shown(importe, "###,##0.00"); }

Pregunta nvo_cobro::f_pregunta() {
    Pregunta (nvo_cobro::*const preguntas[])() = {&nvo_cobro::f_apartar, &nvo_cobro::f_impedimento, &nvo_cobro::f_regalo,
                                                  &nvo_cobro::f_fiado, &nvo_cobro::f_vale, &nvo_cobro::f_documento, &nvo_cobro::f_emisor};
    for (; decididas < int(std::size(preguntas)); ++decididas)
        if (const Pregunta pregunta = (this->*preguntas[decididas])()) return pregunta;
    return {};
}

void nvo_cobro::f_responder(long respuesta) {
    const Pregunta::Sobre sobre = f_pregunta().sobre;
    if (sobre == Pregunta::Apartar && respuesta) cabecera.tipov_pk = APARTADA;
    if (sobre == Pregunta::Vale && respuesta) f_dar_vale();
    if (sobre == Pregunta::Documento) cabecera.documento = respuesta;
    ++decididas;
}

void nvo_cobro::f_responder(const str_datos_factura &emisor) {
    cabecera.datos_documento = emisor;
    ++decididas;
}

bool nvo_cobro::f_venta_especial(const DataStore &lineas) { return lineas.find("ventas_det_estado = 2 and vendet_unidad = 0") > 0; }

QString nvo_cobro::f_nombre() const { return gnvo_clientes->init(customerCode(cabecera.cliente)).cli_razonsocial; }

// ---- What is asked, one after the other

/// Whether the goods are reserved: a customer who doesn't pay all of them can leave them in the shop meanwhile.
Pregunta nvo_cobro::f_apartar() {
    const bool debe = cabecera.cambio < 0;
    const bool pedido = como == Cierre::Apartar || cabecera.tipov_pk == APARTADA;
    if (cabecera.tactil || !on(VENTAS_APARTADAS) || !(pedido || (debe && registrado(cabecera.cliente)))) return {};
    if (!registrado(cabecera.cliente))
        return {Pregunta::Cliente, idioma->getitem({11584, "Para apartar la venta, elija un cliente registrado."})};
    if (!debe) return {};
    const Decimal minimo = amountOf(TOTAL_PARA_APARTAR);
    const Decimal entrega = cabecera.cobrado();
    if (!cabecera.apartada() && cabecera.total < minimo) {
        if (como != Cierre::Apartar) return {};
        return {Pregunta::Lineas, idioma->getitem({11585, "Para apartar una venta el importe mínimo es de %1"}, euros(minimo) + " €")};
    }
    if (cabecera.apartada() && !(entrega + cabecera.vale > 0)) return {Pregunta::Dinero, idioma->getitem({11533, "Importe insuficiente"})};
    const QString texto = idioma->f_get_item(
        entrega > 0 ? numeroDe(11947, "¿ Desea APARTAR esta venta a nombre de %1, ~npor un importe TOTAL de %2 €,"
                                      " ~nentregando A CUENTA %3 € ?")
        : numeroDe(11946, "¿ Desea APARTAR esta venta a nombre de %1, ~npor un importe TOTAL de %2 €, ~nsin entregar nada A CUENTA ?"),
        {f_nombre(), euros(cabecera.total), euros(entrega)});
    // As a rule a customer who hands over nothing hasn't asked for it
    return {Pregunta::Apartar, texto, como == Cierre::Apartar || entrega > 0, !cabecera.apartada()};
}

Pregunta nvo_cobro::f_impedimento() {
    if (!cabecera.tactil && f_venta_especial(lineas) && lineas.find("ventas_det_estado = 0") > 0)
        return {Pregunta::Lineas, idioma->getitem({11586, "Hay artículos defectuosos: marque el estado de todas las líneas con F7."})};
    if (cabecera.cliente.pk < 1) return {Pregunta::Cliente, idioma->getitem({11587, "Elija un cliente."})};
    if (!(cabecera.cambio < 0) || cabecera.apartada()) return {};         // what is left of a reserved sale he owes already
    const Mensaje aviso = nvo_deuda().f_puede(cabecera.cliente, -cabecera.cambio);
    return aviso ? Pregunta {Pregunta::Dinero, idioma->getitem(aviso)} : Pregunta();
}

/// Whether somebody has typed 0 in place of a price. What costs nothing anyway is no gift.
static bool precioACero(const DataStore &lineas, const str_venta &cabecera) {
    const QString escrito = "ventas_det_estado = 0 and modificado_manualmente = 1 and vendet_imp_unit = 0"
                            " and if(isnull(pvpviejo), 0, pvpviejo) = 0";
    for (long fila = 0; fila < lineas.rowCount() && (fila = lineas.find(escrito, fila + 1)) > 0;) {
        DataStore como_siempre(lineas.layoutName());
        lineas.copyRows(fila, fila, como_siempre);
        Row linea = como_siempre.row(1);
        linea.set("modificado_manualmente", 0);
        if (cal->calculo(linea, cabecera) && linea["vendet_imp_unit"] > 0) return true;
    }
    return false;
}

/// Whether the sale gives something away: a discount of 100 %, on the whole or typed into a line, does, and so does a price of 0.
Pregunta nvo_cobro::f_regalo() {
    if (cabecera.tactil || cabecera.apartada()) return {};
    const bool regala = (cabecera.total > 0 && cabecera.descuento >= cabecera.total)
        || lineas.find("ventas_det_estado = 0 and modificado_manualmente = 1 and vendet_dto >= 100") > 0;
    if (!regala && !precioACero(lineas, cabecera)) return {};
    return {Pregunta::Regalo, idioma->getitem(regala ? numeroDe(14607, "Un descuento del 100 % es un regalo, y este usuario no puede"
                                                                       " hacerlos.") : PRECIO_A_CERO)};
}

/// Whether the customer owes the rest. Where he pays nothing, the cashier may have forgotten to type it; where he could have reserved the
/// goods, too, he is always asked.
Pregunta nvo_cobro::f_fiado() {
    if (!(cabecera.cambio < 0) || cabecera.tipov_pk == APARTADA || como == Cierre::Apuntar) return {};
    if (!on(VENTAS_APARTADAS) && cabecera.cobrado() + cabecera.vale > 0) return {};
    return {Pregunta::Fiado, idioma->f_get_item(on(VENTAS_APARTADAS) ? numeroDe(14606, "¿Se lleva %2 la compra y deja a deber %1 €?")
                                                : numeroDe(422, "El cliente no entrega nada. ¿Desea dejar a deber %1 € a %2?"),
                                                {euros(-cabecera.cambio), f_nombre()})};
}

/// What is left over for the customer beyond change of his own money: that much can become a voucher
static Decimal sobra(const str_venta &cabecera) { return cabecera.cambio - cabecera.cobrado(); }

void nvo_cobro::f_dar_vale() {
    cabecera.valeout = sobra(cabecera);
    cabecera.cambio -= cabecera.valeout;
}

Pregunta nvo_cobro::f_vale() {
    const Decimal importe = sobra(cabecera);
    if (cabecera.tactil || !(importe > 0)) return {};
    if (on(VALE_SIN_PREGUNTAR)) {
        f_dar_vale();
        return {};
    }
    const QString pregunta = cabecera.vale > 0
        ? idioma->getitem({34, "Queda dinero a favor del cliente. ¿Desea darle un vale por ese importe?"})
        : idioma->getitem({11486, "La devolución es mayor que la compra."}) + "\n\n"
        + idioma->getitem({11487, "¿Desea dar un vale al cliente?"});
    return {Pregunta::Vale, pregunta + "\n" + idioma->getitem({11488, "Importe del vale:~n"}) + euros(importe) + " €.", true, true};
}

/// Which document the sale gets. Goods that come back get one of the kind that they were sold with, customers whom nobody knows get none.
Pregunta nvo_cobro::f_documento() {
    if (cabecera.con_documento()) return {};
    const long ajuste = numberOf(DOCUMENTO_TRAS_VENTA);
    cabecera.documento = 0;
    if (!registrado(cabecera.cliente) || (cabecera.tactil && como != Cierre::Apuntar)) return {};
    if (cabecera.cambio < 0 || como == Cierre::Apuntar) cabecera.documento = ajuste == 3 ? FACTURA : ALBARAN;
    else if (ajuste == 1) return {Pregunta::Documento};
    else if (ajuste == 2) cabecera.documento = ALBARAN;
    else if (ajuste == 3) cabecera.documento = FACTURA;
    return {};
}

Pregunta nvo_cobro::f_emisor() {
    if (!cabecera.documento || cabecera.con_documento() || cabecera.apartada() || cabecera.tactil) return {};
    if (cabecera.datos_documento.mantener || !gb_tpv_central) return {};
    const bool varias = sqlca.value("SELECT count(*) FROM empresa WHERE emp_activa_sn = 1") > 1;
    return varias ? Pregunta {Pregunta::Emisor} : Pregunta();
}
