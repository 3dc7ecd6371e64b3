/*
 * Tests the window that follows up due payments, opened with CLIENTE for what customers owe and
 * with PROV for what suppliers are owed. found() runs the search with F2 and reads the lines back,
 * F4 resets the filters, and cb_rpago records a payment. Dialogs take their answers in the order
 * in which they open, so these are set before the click.
 */
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/billing/w_seg_cobros_cli.h"

/// What each line is for, and what is left of it.
static QString found(w_seg_cobros_cli &w) {
    press(Key::F2);
    QStringList lines;
    for (const Row due : w.dw_seguimiento) lines << due["documento"].text() + ' ' + due["c_pendiente"].text();
    return lines.join(", ");
}

TEST(Tracking, ShowsWhatCustomersOweOnceForEachDueDate) {
    // A sale on account worth 24.20; two of them make up the invoice of 48.40.
    const auto owing = [](long customer) { return ShopKey {sell({.cliente = {customer, 1}, .tipov_pk = A_CUENTA}, {{"00002", "1"}}), 1}; };
    // 48.40 in two parts
    const long invoice = nvo_fac().f_multifactura({owing(2), owing(2)}, {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 3});
    const long payment = venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = {invoice, 1}, .efectivo = 30});
    // 30 pays the first part of 24.20 and 5.80 of the second, which leaves the 18.4 expected
    // below.
    nvo_fac().f_actualiza_factura({payment, 1}, 30, QDate::currentDate());
    nvo_fac().add({owing(3).pk, 1}, ALBARAN, {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});      // 24.2 at once
    nvo_seg_cobpag().f_genera_vencimiento(1, 100, QDate::currentDate(), {}, 7);                                              // a supplier's

    // The new name shows whether the sheet further down takes its caption from the table.
    sqlca.exec("UPDATE vfe_estado SET vfe_desc = 'Cobrado del todo' WHERE vfe_pk = 2");
    auto &w = start<w_seg_cobros_cli>("CLIENTE");
    EXPECT_EQ(found(w), "4 24.2") << "this month";
    press(Key::F4);
    EXPECT_EQ(w.dw_seguimiento.rowCount(), 0);
    // 1,2 are the two sales behind one invoice: they share a line for each due date instead of
    // doubling it.
    EXPECT_EQ(found(w), "1,2 0, 1,2 18.4, 4 24.2");
    EXPECT_EQ(w.dw_seguimiento.value("total_pendiente"), Decimal("42.6"));

    const std::pair<std::function<void()>, const char *> filters[] = {
        {[&] { type(w.uo_b_cliente.sle_codigo, "010003\t"); }, "4 24.2"}, {[&] { type(w.uo_b_cliente.sle_codigo, "019999\t"); }, ""},
        {[&] { w.uo_estado.f_find_item(2); }, "1,2 0"},
        {[&] { type(w.sle_factura, " 2 "); }, "1,2 0, 1,2 18.4"}, {[&] { type(w.sle_factura, "2x"); }, ""},
        {[&] { w.em_fechad.setDate(QDate::currentDate().addDays(60)); w.em_fechah.setDate(w.em_fechad.date()); }, "1,2 18.4"},
    };
    for (const auto &[filter, lines] : filters) {
        press(Key::F4);
        filter();
        EXPECT_EQ(found(w), lines);
    }
    DataStore sheet;
    w.f_hoja(sheet);
    EXPECT_EQ(sheet.get("titulo.text"), "Seguimiento de Cobros");
    EXPECT_EQ(sheet.get("fini.text"), w.em_fechad.text());
    EXPECT_EQ(sheet.child("dw_1").value("total_pendiente"), Decimal("18.4"));
    EXPECT_EQ(sheet.child("dw_1").get("estado_1.text"), "PENDIENTE");
    EXPECT_EQ(sheet.child("dw_1").get("estado_2.text"), "Cobrado del todo");
    sqlca.exec("UPDATE vfe_estado SET vfe_desc = 'PAGADO' WHERE vfe_pk = 2");
}

/// A supplier's invoice of 300, a third of it paid by mistake of somebody else, and one of 50.
class Payment : public testing::Test {
protected:
    void SetUp() override {
        sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (5, 'OTRA')");
        sqlca.exec("INSERT INTO frp_factura_proveedor (frp_pk, pro_pk, forpa_pk, frp_numero) VALUES (7, 2, 1, 'A-120'), (8, 1, 1, '77')");
        // Ties invoice 7 to company 5, under which its payment is then booked.
        sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, emp_pk, frp_pk) VALUES (1, 1, 2, 5, 7)");
        sqlca.exec("INSERT INTO vf_vencimiento (vf_pk, frp_pk, vf_fecha, vf_importe, vf_pagado) VALUES (1, 7, current_date, 300, 100),"
                   " (2, 8, current_date, 50, 0)");
    }
    static QString stored(long due) {
        return one(QString("SELECT vf_pagado, vfe_pk, vf_fecha_ingreso FROM vf_vencimiento WHERE vf_pk = %1").arg(due));
    }
};

TEST_F(Payment, OfASupplierMayComeOutOfTheDrawer) {
    auto &w = start<w_seg_cobros_cli>("PROV");
    EXPECT_EQ(found(w), "A-120 200, 77 50");
    type(w.sle_factura, "12");
    EXPECT_EQ(found(w), "A-120 200");
    // There are three tries: no at the amount, cancel at the drawer, then yes to both. The first
    // two have to leave the row at 100 paid and in state 1.
    answer("w_seleccion_fecha", QDate(2026, 1, 31));
    answerMessage(2, "200,00 €");
    click(w.cb_rpago);
    answer("w_seleccion_fecha", QDate(2026, 1, 31));
    answerMessage(1, "200,00 €");
    answerMessage(3, "salida de dinero");        // not yet
    click(w.cb_rpago);
    EXPECT_EQ(stored(1), "100 1 ");

    answer("w_seleccion_fecha", QDate(2026, 1, 31));
    answerMessage(1, "200,00 €");
    answerMessage(1, "salida de dinero");
    answerMessage(1, "se ha guardado");
    click(w.cb_rpago);
    EXPECT_EQ(stored(1), "300 2 31/01/2026");
    EXPECT_EQ(w.dw_seguimiento.value("total_pendiente"), 0);
    // Money taken out is kept as a sale with negative amounts, here the open 300 - 100 = 200,
    // together with its line in caja_det.
    EXPECT_EQ(one("SELECT tipov_pk, emp_pk, venca_importe, venca_efectivo, venca_obs, cajad_importe FROM ventas_cab"
                  " JOIN caja_det USING (ven_pk, venca_alm)"),
              "5 5 -200 -200 TEXTILES LEVANTE, S.A. : A-120 -200");
    answerMessage(1, "ya está pagado");
    click(w.cb_rpago);
}

TEST_F(Payment, IsMadeOnce) {
    auto &w = start<w_seg_cobros_cli>("PROV");
    type(w.sle_factura, "77");
    EXPECT_EQ(found(w), "77 50");
    EXPECT_FALSE(nvo_seg_cobpag().uof_espagada_fact_prov(8));
    // The window still shows 50 as open, since its list was read before.
    EXPECT_TRUE(nvo_seg_cobpag().f_paga_vencimiento(2, QDate(2026, 1, 1)));      // at another till
    EXPECT_TRUE(nvo_seg_cobpag().uof_espagada_fact_prov(8));
    answer("w_seleccion_fecha");
    answerMessage(1, "50,00 €");
    answerMessage(1, "salida de dinero");
    answerMessage(1, "No se ha podido guardar");
    click(w.cb_rpago);
    // The earlier payment keeps its date, and no sale is left behind by the failed save.
    EXPECT_EQ(stored(2), "50 2 01/01/2026");
    EXPECT_EQ(one("SELECT count(*) FROM ventas_cab"), "0");
}
