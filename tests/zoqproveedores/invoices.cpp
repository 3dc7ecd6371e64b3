/*
 * Tests how supplier invoices are entered, changed, refused, found and printed. The fixture lays
 * out orders, and enter() bills two of them through the window and returns the key of the invoice.
 * An invoice touches three tables: its own row, the orders that point to it through frp_pk, and
 * the due dates in vf_vencimiento. orders() and due() read the last two back as short texts, so a
 * test can see whether a save took effect as a whole or not at all. Changes by other users are
 * imitated with SQL while the window is open.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqproveedores/invoices/w_facturas_proveedor.h"
#include "zoqproveedores/w_proveedores.h"
#include <QTemporaryDir>

class SupplierInvoices : public testing::Test {
protected:
    SupplierInvoices() {
        // Three orders of supplier 2 carry their amount in the reference, such as A-21 for 21.
        // They have no lines, so the total is written straight into the header.
        for (const long amount : {100, 21, 50}) {
            const long order = gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = RECIBIDO,
                                                                 .pecab_referencia = QString("A-%1").arg(amount)});
            sqlca.exec("UPDATE pedidos_cab SET pecab_importe_total = ? WHERE pecab_pk = ?", amount, order);
        }
        // Orders of suppliers 0 and 1 must not turn up for supplier 2, who is left with his three
        // orders and the manual entry: four rows.
        for (const long other : {0, 1}) gnvo_pedidos->f_crearpedidos_cab({.pro_pk = other});
        gnvo_pedidos->f_entrada_manual(2, {.proa_pk = 2, .pedet_cant = 1});
    }
    // A click toggles the box, so a second call for the same order takes it off the invoice again.
    // The reference goes into the filter between single quotes and so can't contain one.
    static long tick(w_facturas_proveedor &w, const char *note) {
        const long row = w.dw_pedidos_proveedores.find(QString("pecab_referencia = '%1'").arg(note));
        click(w.dw_pedidos_proveedores, row, "albaran");
        return row;
    }
    /// An invoice of 121 EUR for two of his orders.
    static long enter() {
        auto &w = start<w_facturas_proveedor>(0);
        EXPECT_EQ(w.dw_pedidos_proveedores.rowCount(), 0) << "nobody bills what another warehouse has sent";
        type(w.uo_proveedor.sle_codigo, "2\n");
        EXPECT_EQ(w.dw_pedidos_proveedores.rowCount(), 4) << "his, and what was entered by hand";
        tick(w, "A-100");
        tick(w, "A-21");
        // The keys follow the focus from field to field: number, date, then amount, which is 100 +
        // 21 = 121. The Enter presses at the end accept the invoice, so a changed field order
        // breaks this line.
        keys("\nF/7\n15012026\n121\n\n");              // the date is full before the first Enter
        return answerOf(w).number();
    }
    // Orders without an invoice have a null frp_pk and are left out. Sorting by key gives the
    // order in which the fixture created them.
    static QString orders() {
        return sqlca.value("SELECT group_concat(pecab_referencia ORDER BY pecab_pk) FROM pedidos_cab WHERE frp_pk IS NOT NULL").text();
    }
    // Each entry reads date, amount due and amount paid. The zero decimals are cut off, so 121.000
    // becomes 121.
    static QString due() {
        return sqlca.value("SELECT group_concat(concat_ws(' ', vf_fecha, vf_importe, vf_pagado) ORDER BY vf_fecha) FROM vf_vencimiento"
                           " WHERE frp_pk IS NOT NULL").text().remove(".000");
    }
};

TEST_F(SupplierInvoices, CoverOrdersAndFallDue) {
    const long invoice = enter();
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_pk, forpa_pk, pag_term_pk, frp_numero, frp_fecha, frp_importe)"
                          " FROM frp_factura_proveedor WHERE frp_pk = ?", invoice),
              "2 4 2 F/7 2026-01-15 121.000") << "paid as the supplier usually is";
    EXPECT_EQ(orders(), "A-100,A-21");
    // The due date lies 30 days after the invoice date: 15 January gives 14 February.
    EXPECT_EQ(due(), "2026-02-14 121 0");

    auto &w = start<w_facturas_proveedor>(invoice);
    EXPECT_FALSE(w.uo_proveedor.enabled());
    EXPECT_EQ(w.em_imp_tpv.amount(), 121);
    keys("\n\n");
    EXPECT_TRUE(w.em_imp_factura.hasFocus()) << "Enter leads past a date that stands there";
    // This unticks A-21, which leaves orders worth 100 against an invoice of 121. Answer 2 to the
    // mismatch saves nothing, and once the amount is 100 as well, A-21 is released and the due
    // amount follows.
    tick(w, "A-21");
    answerMessage(2, "no coincide");
    click(w.pb_aceptar);
    EXPECT_EQ(orders(), "A-100,A-21");
    type(w.em_imp_factura, "100");
    click(w.pb_aceptar);
    EXPECT_EQ(orders(), "A-100");
    EXPECT_EQ(due(), "2026-02-14 100 0");
}

TEST_F(SupplierInvoices, BelongToTheCompanyThatTheUserChooses) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'BAR S.L.')");
    auto &w = start<w_facturas_proveedor>(0);
    type(w.uo_proveedor.sle_codigo, "2\n");
    EXPECT_EQ(w.uo_empre.text(), "Elija la empresa");
    // With two companies there is no default, and the orders stay hidden until one has been
    // chosen, even though the supplier is already known.
    EXPECT_EQ(w.dw_pedidos_proveedores.rowCount(), 0);
    answerMessage(1, "Elija la empresa");
    click(w.pb_aceptar);
    choose(w.uo_empre, 2);
    EXPECT_EQ(w.dw_pedidos_proveedores.rowCount(), 4);
}

TEST_F(SupplierInvoices, CoverWhatWasEnteredByHand) {
    auto &w = start<w_facturas_proveedor>(0);
    type(w.uo_proveedor.sle_codigo, "2\n");
    tick(w, "PEDIDO DE ARTICULOS MANUALES");
    type(w.sle_num_factura, "F/8\n");
    // The total that the window has worked out is typed as the invoice amount, so the two agree
    // whatever the article costs.
    keys("15012026" + shown(w.dw_pedidos_proveedores.value("compute_1")) + "\n");
    click(w.pb_aceptar);
    EXPECT_EQ(orders(), "PEDIDO DE ARTICULOS MANUALES");
    auto &file = start<w_proveedores>();
    choose(file.tab_1, 3);
    press(Key::F2);
    ASSERT_EQ(file.tabpage_6.dw_detalle.rowCount(), 1);
    EXPECT_EQ(file.tabpage_6.dw_detalle.item(1, "albaran"), "Entrada manual");
    // The earlier manual entry is invoiced by now, so these two open a new order and share it. The
    // other orders of the fixture have no lines, which leaves the counts 1 and 2.
    gnvo_pedidos->f_entrada_manual(2, {.proa_pk = 2, .pedet_cant = 4, .pedet_precio = 8});
    gnvo_pedidos->f_entrada_manual(2, {.proa_pk = 1, .pedet_cant = 1, .pedet_precio = 8});
    EXPECT_EQ(sqlca.value("SELECT group_concat(lineas ORDER BY pecab_pk) FROM (SELECT pecab_pk, count(*) AS lineas FROM pedidos_det"
                          " GROUP BY pecab_pk) AS pedidos"), "1,2") << "what comes later is on the next one";
}

TEST_F(SupplierInvoices, SayWhatIsMissing) {
    auto &w = start<w_facturas_proveedor>(0);
    // The checks run in a fixed order and stop at the first failure. Each step below therefore
    // mends what was refused last, to reach the next check.
    const auto refused = [&](const char *why) {
        answerMessage(1, why);
        click(w.pb_aceptar);
    };
    refused("Elija primero un proveedor");
    type(w.uo_proveedor.sle_codigo, "2\n");
    refused("al menos un pedido");
    tick(w, "A-50");
    refused("número de la factura");
    type(w.sle_num_factura, "1");
    refused("fecha de la factura");
    w.em_fecha_fact.setDate(QDate(2026, 1, 15));
    // Choosing the supplier has already proposed a term and a way of paying. Going to the first
    // row takes the proposal back so that its absence can be tested.
    w.uo_tpago.f_select_row(1);
    refused("término de pago");
    w.uo_tpago.f_find_item(2);
    w.uo_fpago.f_select_row(1);
    refused("forma de pago");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM frp_factura_proveedor"), 0);
}

TEST_F(SupplierInvoices, StayAsTheyAreOncePaidOrTakenByAnother) {
    const long invoice = enter();
    auto &open = start<w_facturas_proveedor>(invoice);
    tick(open, "A-50");
    type(open.em_imp_factura, "171");
    // The order is taken after this window has ticked it, so the conflict can only come to light
    // on saving. The whole save is then given up, including the new amount of 171.
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 99 WHERE pecab_referencia = 'A-50'");
    answerMessage(1, "otra factura");
    click(open.pb_aceptar);
    EXPECT_EQ(due(), "2026-02-14 121 0") << "nothing of it is kept";
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = NULL WHERE frp_pk = 99");
    sqlca.exec("UPDATE frp_factura_proveedor SET frp_importe = 130");
    answerMessage(1, "Otro usuario ha cambiado esta factura");
    click(open.pb_aceptar);
    // The amount is put back so that the next refusal comes from the payment and not from the
    // changed invoice.
    sqlca.exec("UPDATE frp_factura_proveedor SET frp_importe = 121");
    sqlca.exec("UPDATE vf_vencimiento SET vf_pagado = vf_importe, vfe_pk = 2");
    answerMessage(1, "ya tiene pagos");
    click(open.pb_aceptar);
    EXPECT_EQ(due(), "2026-02-14 121 121");
    press(Key::Esc);
    // Opening a paid invoice brings the message at once, so the answer has to be ready before
    // start().
    answerMessage(1, "ya tiene pagos");
    EXPECT_FALSE(start<w_facturas_proveedor>(invoice).pb_aceptar.enabled());
}

TEST_F(SupplierInvoices, AskBeforeTheyChangeWhatTheAccountantHas) {
    const long invoice = enter();
    auto &w = start<w_facturas_proveedor>(invoice);
    // The mark is set after the invoice was opened, so saving has to look it up in the database.
    // Answer 2 keeps F/7 and answer 1 writes F/8.
    sqlca.exec("UPDATE frp_factura_proveedor SET frp_exportado_sn = 1");
    type(w.sle_num_factura, "F/8");
    answerMessage(2, "ya se exportó a contabilidad");
    click(w.pb_aceptar);
    EXPECT_EQ(sqlca.value("SELECT frp_numero FROM frp_factura_proveedor"), "F/7");
    answerMessage(1, "ya se exportó a contabilidad");
    click(w.pb_aceptar);
    EXPECT_EQ(sqlca.value("SELECT frp_numero FROM frp_factura_proveedor"), "F/8");
}

TEST_F(SupplierInvoices, AreFoundAndListedOnPaper) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    const long invoice = enter();
    auto &w = start<w_proveedores>();
    choose(w.tab_1, 3);
    auto &page = w.tabpage_6;
    EXPECT_EQ(page.dw_1.rowCount(), 0) << "until it is asked";
    press(Key::F2);
    EXPECT_EQ(page.dw_1.rowCount(), 1);
    EXPECT_EQ(page.dw_detalle.rowCount(), 2);
    page.em_desde.setDate(QDate(2026, 1, 16));
    press(Key::F2);
    // The sum is 0 only if the orders below are emptied along with the invoices. Setting the date
    // to the 15th brings F/7 back, so the first day of the range counts.
    EXPECT_EQ(page.dw_1.rowCount() + page.dw_detalle.rowCount(), 0);
    page.em_desde.setDate(QDate(2026, 1, 15));
    type(page.uo_1.sle_codigo, "29");
    press(Key::F2);
    EXPECT_EQ(page.dw_1.rowCount(), 0) << "of nobody";
    // The backspace brings the search back to supplier 2, whose name is then expected in the
    // filter line on paper.
    type(page.uo_1.sle_codigo, "\b");
    press(Key::F2);
    click(page.cb_4);
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    for (const char *text : {"Facturas de proveedores", "Filtrado por: Fecha desde: 15/01/2026; Proveedor: TEXTILES LEVANTE, S.A.",
                             "F/7 15/01/2026 TEXTILES LEVANTE, S.A.", "121,00"})
        EXPECT_TRUE(paper.contains(text)) << text << "\n" << qPrintable(paper);
    answer("w_facturas_proveedor", invoice);
    doubleClick(page.dw_1, 1);
    press(Key::F4);
    EXPECT_EQ(page.dw_1.rowCount(), 0);
    EXPECT_FALSE(page.em_desde.date().isValid());
    EXPECT_EQ(page.em_hasta.date(), QDate::currentDate());
}
