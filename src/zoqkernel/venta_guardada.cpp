/*
 * Works out what was paid of a stored sale and splits it by VAT rate into base and taxes.
 * f_desglose() reads the amounts of each rate and the figures in the head, and
 * f_desglosar_guardada() brings the two together, with f_desglosar() doing the split.
 * COLUMNA_A_PAGAR repeats in SQL the rule of f_a_pagar(), so a change to one has to be made in the
 * other.
 */
#include "zoqkernel/venta_guardada.h"
#include "datawindow/datastore.h"
#include "sql/statement.h"
#include <algorithm>

// `<=>` gives false for a null kind where `=` would give null, so a row without a kind still
// counts as a sale. Lines with a ven_pk2 aren't counted as the row's own.
const QString ES_VENTA =
    QString("NOT (ventas_cab.tipov_pk <=> %1 OR ventas_cab.tipov_pk <=> %2 AND (SELECT count(*) FROM ventas_det"
            " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND ventas_det.venca_alm = ventas_cab.venca_alm"
            " AND ventas_det.ven_pk2 IS NULL) = 0)").arg(GASTO).arg(A_CUENTA);

// Rates and `dto` aren't summed: in the result those fields keep their defaults.
str_desglose f_total(const QList<str_desglose> &tipos) {
    str_desglose suma;
    for (const str_desglose &tipo : tipos)
        for (Decimal str_desglose::*importe : {&str_desglose::importe, &str_desglose::vendido, &str_desglose::base, &str_desglose::impiva,
                                               &str_desglose::imprec}) suma.*importe += tipo.*importe;
    return suma;
}

// 21 % VAT with 5.2 % surcharge gives 1.262, by which an amount with taxes is divided to get its
// base.
static Decimal conImpuestos(const str_desglose &tipo) { return 1 + (tipo.iva + tipo.requiv) / 100; }

/// The last rate at which anything was sold or came back. It takes what the others leave. The list isn't const: a shared one would move to
/// another place once its rates are written.
static const str_desglose *ultimo(QList<str_desglose> &tipos) {
    const auto hay = [](const str_desglose &tipo) { return tipo.importe != 0 || tipo.vendido != 0; };
    const auto hallado = std::find_if(tipos.rbegin(), tipos.rend(), hay);
    // Null when all rates are at 0. Then no rate equals it in the callers' loops, and each takes
    // its own rounded amount.
    return hallado == tipos.rend() ? nullptr : &*hallado;
}

void f_desglosar(QList<str_desglose> &tipos, const Decimal &total, const Decimal &descuento) {
    const str_desglose todo = f_total(tipos);
    const str_desglose *const resto = ultimo(tipos);
    const Decimal devuelto = todo.importe - todo.vendido;
    // The amount by which the discount is shared out. The same rule is applied to one rate and to
    // the sum of all, so the shares add up to the whole.
    const auto rebajable = [&](const str_desglose &tipo) {
        if (descuento > 0) return tipo.vendido;
        return devuelto != 0 ? tipo.importe - tipo.vendido : tipo.importe;
    };
    Centimos cobrado;
    Decimal queda = total, rebajado, descontado;
    for (str_desglose &tipo : tipos) {
        // The last rate with an amount takes what is left of the total, so the parts reach it
        // however it was rounded: 4.594 and 5.625 with a total of 10.20 become 4.59 and 5.61.
        // Rates behind it are at 0 and get 0.
        const Decimal en_centimos = cobrado.sumar(tipo.importe);
        const Decimal importe = &tipo == resto ? queda : en_centimos;
        queda -= importe;
        // The discount is rounded as a running sum, and each rate bears what its step adds to it.
        // Rounding each share by itself could leave a cent over or short.
        rebajado += rebajable(tipo);
        // Divided last: a share by itself is seldom exact, and 0.055 would become 0.05
        const Decimal antes = std::exchange(descontado, (descuento * rebajado / rebajable(todo)).orZero().round(2));
        const Decimal pagado = importe - (descontado - antes);
        tipo.base = (pagado / conImpuestos(tipo)).round(2);
        tipo.imprec = (tipo.base * tipo.requiv / 100).round(2);
        // VAT is the remainder, so that the three parts add up to what was paid. 10.00 at 21 % is
        // 8.26 + 1.74, whereas 21 % of 8.26, rounded, would be 1.73 and leave a cent missing.
        tipo.impiva = pagado - tipo.base - tipo.imprec;
        // The base before the discount less the base after it.
        tipo.dto = (importe / conImpuestos(tipo)).round(2) - tipo.base;
    }
}

/// f_desglosar() as older programs did it: base and taxes came from amounts that weren't whole cents yet, and the last rate took what was
/// left over.
static void desglosar_antes(QList<str_desglose> &tipos, const Decimal &descuento) {
    const str_desglose todo = f_total(tipos);
    const str_desglose *const resto = ultimo(tipos);
    // Where nothing was sold, as in a pure return, the discount doesn't count.
    const Decimal rebaja = todo.vendido > 0 ? descuento : Decimal(0);
    Decimal queda = todo.importe.round(2) - rebaja;
    for (str_desglose &tipo : tipos) {
        // The base comes from this unrounded amount but the payment from the rounded one; the VAT
        // below takes up the difference.
        const Decimal exacto = tipo.importe - (rebaja * tipo.vendido / todo.vendido).orZero();
        const Decimal pagado = &tipo == resto ? queda : exacto.round(2);
        queda -= pagado;
        tipo.base = (exacto / conImpuestos(tipo)).round(2);
        tipo.imprec = (tipo.base * tipo.requiv / 100).round(2);
        tipo.impiva = pagado - tipo.base - tipo.imprec;
        tipo.dto = (tipo.importe / conImpuestos(tipo)).round(2) - tipo.base;
    }
}

void f_desglosar_guardada(QList<str_desglose> &tipos, const str_gravada &guardada) {
    // Needed for max_element() below, whose result is dereferenced and must exist.
    if (tipos.isEmpty()) return;
    const Decimal total = guardada.antigua ? f_total(tipos).importe.round(2) : guardada.importe;
    // The discount that really takes effect: with a total of 5.00 and a discount of 8.00, nothing
    // is left to pay and this is 5.00.
    const Decimal descuento = total - f_a_pagar(total, guardada.descuento);
    const auto como_entonces = [&] {
        const str_desglose suma = f_total(tipos);
        return suma.base == guardada.base && suma.impiva == guardada.impiva && suma.imprec == guardada.imprec;
    };
    if (guardada.antigua) desglosar_antes(tipos, descuento);
    // The older way stands only if it meets all three stored sums to the cent. Otherwise
    // f_desglosar() starts afresh: it overwrites the four results, and `importe` and `vendido`
    // haven't been touched.
    if (guardada.antigua && como_entonces()) return;
    f_desglosar(tipos, total, descuento);
    const str_desglose suma = f_total(tipos);
    // Stored 8.27 + 1.73 against 8.26 + 1.74 worked out here is the same 10.00 divided otherwise,
    // so the stored figures win. With a larger gap or another sum, the split worked out here
    // stays.
    const bool por_redondeo = (guardada.base - suma.base).abs() < Decimal("0.05");     // older programs may have stored anything
    if (!por_redondeo || guardada.base + guardada.impiva + guardada.imprec != suma.base + suma.impiva + suma.imprec) return;
    // The rate with the largest amount, of either sign, takes the whole difference, since the
    // cents weigh least there. `dto` moves against the base, so the base before the discount stays
    // the same.
    str_desglose &mayor = *std::ranges::max_element(tipos, {}, [](const str_desglose &tipo) { return tipo.importe.abs(); });
    mayor.base += guardada.base - suma.base;
    mayor.dto -= guardada.base - suma.base;
    mayor.impiva += guardada.impiva - suma.impiva;
    mayor.imprec += guardada.imprec - suma.imprec;
}

// The discount on the whole of a sale. Sales of older programs don't say which discount `venca_dto` is: it is one on the whole where base
// and taxes lack it of the amount, or where it isn't the sum of the lines' own.
const char *const COLUMNA_DESCUENTO =
    "if(ifnull(venca_dto, 0) <> 0 AND ifnull(NOT venca_dto_lineas,"
    " venca_base + ifnull(venca_impiva, 0) + ifnull(venca_imprec, 0) = venca_importe - venca_dto"
    " OR abs(venca_dto - (SELECT ifnull(sum(vendet_imp_unit * vendet_cant * vendet_dto / 100), 0) FROM ventas_det"
    " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND ventas_det.venca_alm = ventas_cab.venca_alm)) > 0.01), venca_dto, 0)";

// A null amount counts as 0. The QStrings here are built from top to bottom when the program
// starts, so this must stay above `names`, which uses it.
const QString COLUMNA_A_PAGAR =
    QString("(ifnull(venca_importe, 0)"
            " - if(venca_importe > 0, least(%1, venca_importe), greatest(least(%1, 0), ifnull(venca_importe, 0))))")
        .arg(COLUMNA_DESCUENTO);

// f_desglose() reads these columns by position, so their order must agree with its into().
const QString COLUMNAS_GRAVADA = QString(COLUMNA_DESCUENTO)
    + " AS descuento, ifnull(venca_importe, 0) AS importe, ifnull(venca_base, 0) AS base,"
      " ifnull(venca_impiva, 0) AS impiva, ifnull(venca_imprec, 0) AS imprec, venca_dto_lineas IS NULL AS antigua";

static const SqlNames names {
    {"es_venta", ES_VENTA}, {"a_pagar", COLUMNA_A_PAGAR},
    {"venta_origen", inQuotes(VENTA_ORIGEN)}, {"apartada_anulada", inQuotes(APARTADA_ANULADA)},
    {"ticket_impagado", inQuotes(TICKET_IMPAGADO)},
    {"venta", VENTA}, {"a_cuenta", A_CUENTA}, {"devolucion", DEVOLUCION}, {"apartada", APARTADA}, {"gasto", GASTO},
    {"vendida", VENDIDA}, {"devuelta", DEVUELTA}, {"defectuosa", DEFECTUOSA}, {"rota", ROTA}};

Decimal f_descuento_global(const ShopKey &vendida) {
    const QString leer = QString("SELECT %1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?").arg(COLUMNA_DESCUENTO);
    // Also 0 for a sale that isn't found.
    return sqlca.value(leer, vendida.pk, vendida.alm).orZero();
}

QList<str_desglose> f_desglose(const ShopKey &vendida) {
    DataStore lineas("ds_iva_venta_ra");
    lineas.retrieve({}, Where().add("ventas_det.ven_pk = ? AND ventas_det.venca_alm = ?", vendida.pk, vendida.alm));
    QList<str_desglose> tipos;
    // Base, taxes and `dto` stay unset here; f_desglosar_guardada() fills them in.
    for (const Row tipo : lineas)
        tipos << str_desglose {.iva = tipo["iva"], .requiv = tipo["requiv"], .importe = tipo["importe"].orZero(),
                               .vendido = tipo["vendido"].orZero()};
    str_gravada guardada;
    sqlca.select("SELECT " + COLUMNAS_GRAVADA + " FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(guardada.descuento, guardada.importe, guardada.base, guardada.impiva, guardada.imprec, guardada.antigua);
    f_desglosar_guardada(tipos, guardada);
    return tipos;
}
