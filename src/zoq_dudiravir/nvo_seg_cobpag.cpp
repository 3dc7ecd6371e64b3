/*
 * Works out when and in which parts an invoice is to be paid, and keeps those parts as rows of
 * vf_vencimiento. A term's rows in pag_condiciones give percentages and date rules, which become
 * instalments and are then stored as pending rows. Payments raise vf_pagado on these rows and
 * switch their state; money taken back beyond what the rows hold goes through the same splitting
 * again and makes new rows. Customer documents are found by fracab_pk and fracab_alm, supplier
 * invoices by frp_pk.
 */
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "values/dates.h"
#include "zoqkernel/nvo_indices.h"

static const long DIAS = 2;                      // the unit of an offset that counts days; any other counts months
static const SqlNames names {{"pendiente", PENDIENTE}, {"pagado", PAGADO}};

// Each step starts from the date the one before has reached. From 20 March, fixed day 25 gives 25
// March, while day 5 would lie before the date reached and so becomes 5 April.
QDate nvo_seg_cobpag::uof_calcula_fecha(long al_tvenc, long al_venca, long al_fmes, long al_diafijo, const QDate &ad_fecha) {
    QDate fecha = al_tvenc == DIAS ? ad_fecha.addDays(al_venca) : monthsLater(ad_fecha, int(al_venca));
    if (al_fmes == 1) fecha = lastOfMonth(fecha);
    if (al_diafijo < 1) return fecha;
    const QDate fijo = fecha.addDays(al_diafijo - fecha.day());
    return fijo < fecha ? monthsLater(fijo, 1) : fijo;
}

QList<str_plazo> nvo_seg_cobpag::uof_get_plazos(long al_termino, const QDate &ad_fecha, const Decimal &adc_importe) {
    QList<str_plazo> plazos;
    Decimal porciento, repartido;
    Cursor condiciones(sqlca, "SELECT pag_cond_valor, pag_cond_tvenc, pag_cond_venca, pag_cond_fmes, pag_cond_diafijo FROM pag_condiciones"
                              " WHERE pag_term_pk = ? ORDER BY pag_cond_nplazo, pag_cond_pk", {al_termino});
    while (condiciones.next()) {
        const auto numero = [&](int columna) { return condiciones.value(columna).toLong(); };
        const Decimal valor = condiciones.value(0).orZero();
        // The closing instalment is recognised by the sum reaching exactly 100, not by being the
        // last row. 10.00 at 33.33, 33.33 and 33.34 per cent gives 3.33, 3.33 and 10.00 - 6.66 =
        // 3.34. A term that stays below 100 leaves a rest, which f_genera_vencimiento picks up.
        porciento += valor;
        // Whole cents, and the last one takes what rounding has left over: nobody can pay half a cent.
        const Decimal importe = porciento == 100 ? adc_importe - repartido : (adc_importe * valor / 100).round(2);
        repartido += importe;
        plazos.append({uof_calcula_fecha(numero(1), numero(2), numero(3), numero(4), ad_fecha), importe});
    }
    return plazos;
}

bool nvo_seg_cobpag::f_genera_vencimiento(long pl_termino_pk, const Decimal &pd_pendiente, const QDate &pdt_fecha, const ShopKey &factura,
                                          long pl_frp_pk) {
    // Nothing owed counts as success without any row. f_actualiza_vencimiento relies on this when
    // it passes a rest of 0 or below.
    if (!(pd_pendiente > 0)) return true;
    QList<str_plazo> plazos = uof_get_plazos(pl_termino_pk, pdt_fecha, pd_pendiente);
    Decimal resto = pd_pendiente;
    for (const str_plazo &plazo : plazos) resto -= plazo.importe;
    if (resto > 0) plazos.append({plazos.isEmpty() ? pdt_fecha : plazos.last().fecha, resto});           // no debt goes unseen
    DataStore vencimientos("ds_vf_vencimiento");
    for (const str_plazo &plazo : plazos) {
        // An instalment of 0 per cent, or one rounded down to nothing, gets no row.
        if (!(plazo.importe > 0)) continue;
        Row vencimiento = vencimientos.row(vencimientos.insertRow());
        vencimiento.set("vfe_pk", PENDIENTE).set("vf_fecha", plazo.fecha).set("vf_importe", plazo.importe).set("vf_pagado", 0);
        if (factura) vencimiento.set("fracab_pk", factura.pk).set("fracab_alm", factura.alm);
        if (pl_frp_pk > 0) vencimiento.set("frp_pk", pl_frp_pk);
    }
    // The new rows need their keys before they are written; without keys nothing is stored.
    return indices->giveKeys(vencimientos) && vencimientos.update();
}

// With two due dates of 50, receiving 60 pays the first and puts 10 on the second. Taking back 20
// then starts at the second, returns its 10, and takes the other 10 off the first, which holds 40
// and is pending again.
bool nvo_seg_cobpag::f_actualiza_vencimiento(const ShopKey &factura, long pl_termino_pk, Decimal pd_entregado,
                                             const QDate &pdt_pago) {
    DataStore vencimientos("ds_vf_vencimiento");
    const long cuantos = vencimientos.retrieve({}, Where().add("fracab_pk = ? AND fracab_alm = ?", factura.pk, factura.alm));
    const bool cobro = pd_entregado > 0;
    for (long n = 1; n <= cuantos; ++n) {
        Row vencimiento = vencimientos.row(cobro ? n : cuantos + 1 - n);
        const Decimal importe = vencimiento["vf_importe"].orZero();
        const Decimal pagado = vencimiento["vf_pagado"].orZero();
        // Capped at what is still open on the row, or at what has been paid on it, so that
        // vf_pagado leaves neither 0 nor vf_importe behind.
        const Decimal parte = cobro ? smaller(pd_entregado, importe - pagado) : larger(pd_entregado, -pagado);
        if (cobro ? !(parte > 0) : !(parte < 0)) continue;
        vencimiento.set("vf_pagado", pagado + parte).set("vfe_pk", pagado + parte >= importe ? PAGADO : PENDIENTE)
            .set("vf_fecha_ingreso", pdt_pago);
        pd_entregado -= parte;
    }
    // A failed retrieve (below 0) ends in false before anything is written. The sign turns round
    // here: 30 still to be given back arrives as a debt of 30 and gets due dates, while money
    // received in excess arrives negative and adds none.
    return cuantos >= 0 && vencimientos.update() && f_genera_vencimiento(pl_termino_pk, -pd_entregado, pdt_pago, factura);
}

bool nvo_seg_cobpag::f_paga_vencimiento(long pl_vf_pk, const QDate &pdt_pago, bool pb_en_caja) {
    // Only a pending row matches, so a second call for the same key keeps the first payment date
    // and returns false.
    return sqlca.exec("UPDATE vf_vencimiento SET vf_pagado = vf_importe, vfe_pk = ?, vf_fecha_ingreso = ?, vf_caja_sn = ?"
                      " WHERE vf_pk = ? AND vfe_pk = ?",
                      PAGADO, pdt_pago, pb_en_caja, pl_vf_pk, PENDIENTE) == SqlDone && sqlca.rows() > 0;
}

bool nvo_seg_cobpag::uof_espagada_fact_prov(long pl_frp_pk) {
    // The test is that no pending row exists, so an invoice without any due dates counts as paid
    // too.
    return sqlca.value("SELECT count(*) FROM vf_vencimiento WHERE frp_pk = ? AND vfe_pk = ?", pl_frp_pk, PENDIENTE) == 0;
}

void nvo_seg_cobpag::f_borra_vencimiento(const ShopKey &factura) {
    // Paid due dates go along with the pending ones.
    sqlca.exec("DELETE FROM vf_vencimiento WHERE fracab_pk = ? AND fracab_alm = ?", factura.pk, factura.alm);
}

void nvo_seg_cobpag::f_borra_vencimiento(long pl_frp_pk) { sqlca.exec("DELETE FROM vf_vencimiento WHERE frp_pk = ?", pl_frp_pk); }
