/*
 * Checks the panel where delivery notes and invoices are found, paid, corrected, invoiced and
 * printed. Documents are made by selling and adding a note or invoice to the sale, then the panel
 * in w_deuda is driven by keyboard and mouse and compared with the tables. The list shows the
 * latest document first, so row numbers follow from the order of the sales unless dates are
 * changed. Many tests change data behind an open window, as another till would, and expect the
 * panel to refuse or to read again. Handlers for modal windows are registered before the key that
 * opens them.
 */
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/billing/uo_deuda2.h"
#include <QTemporaryDir>

/// A belt for 24.20 with its delivery note: the note's key.
static long deliver(long customer, int paid = 0) {
    // The price is 20 + 21 % = 24.20. The amount handed over may be higher; only the price counts
    // as paid then, and the rest is change.
    const long sale = sell({.cliente = {customer, 1}, .tipov_pk = A_CUENTA, .pago = paid}, {{"00002", "1"}});
    return nvo_fac().add({sale, 1}, ALBARAN);
}

/// The panel as the counter shows it, with all documents.
static uo_deuda2 &list() {
    auto &panel = dynamic_cast<uo_deuda2 &>(*show("w_deuda")->controls.front());
    settle();
    // Row 1 of this box is the choice without any restriction by state, so paid documents are
    // listed as well. F2 runs the search.
    panel.uo_2.f_select_row(1);
    press(Key::F2);
    return panel;
}

TEST(Billing, FindsDocumentsByWhatIsTyped) {
    deliver(2);
    deliver(3, 10);
    const long invoice = nvo_fac().add({sell({.cliente = {3, 1}, .pago = 100}, {{"00002", "1"}}), 1}, FACTURA);
    sqlca.exec("UPDATE fra_cab SET fracab_fecha = '2020-05-04' WHERE fracab_pk = ?", invoice);
    auto &panel = dynamic_cast<uo_deuda2 &>(*show("w_deuda")->controls.front());
    settle();
    press(Key::F2);
    // The panel opens with a state chosen, so the paid invoice is missing. Typing a customer's
    // code lists all that this customer has, paid or not: the note and the invoice.
    EXPECT_EQ(panel.dw_1.rowCount(), 2) << "awaiting payment";
    EXPECT_EQ(panel.dw_detalle.rowCount(), 1);
    type(panel.uo_1.sle_codigo, "010003\n");
    EXPECT_EQ(panel.dw_1.rowCount(), 2) << "all of this customer";
    type(panel.uo_1.sle_codigo, "019999\n");
    EXPECT_EQ(panel.dw_1.rowCount(), 0) << "nobody's, and not everybody's";
    // F4 empties the criteria. Without it the unknown customer would still apply and the search
    // for invoices would find nothing.
    press(Key::F4);
    click(panel.rb_2);
    press(Key::F2);
    EXPECT_EQ(panel.dw_1.rowCount(), 1);
    press(Key::F4);
    // The invoice of 2020 falls out and the two notes remain. The code typed next is added to the
    // date, which leaves one, and Tab starts the search just as Enter does.
    type(panel.em_desde, "01012021\n");
    EXPECT_EQ(panel.dw_1.rowCount(), 2);
    type(panel.uo_1.sle_codigo, "010003\t");
    EXPECT_EQ(panel.dw_1.rowCount(), 1);
    press(Key::Esc);
    EXPECT_FALSE(opened("w_deuda"));
}

TEST(Billing, TotalsBelowTheLinesAddUp) {
    deliver(2);
    // 85.722 + 18.003 = 103.725 is shown as 103.73 and the base as 85.72. VAT rounded by itself
    // would be 18.00, and the printed figures would not add up; so it is taken as the difference,
    // 18.01.
    sqlca.exec("UPDATE fra_det SET fradet_importe = 85.722, fradet_impiva = 18.003");
    EXPECT_EQ(list().dw_detalle.value("compute_5"), Decimal("18.01")) << "103.73 less 85.72";
}

TEST(Billing, ListsPaidNotesOfWhoeverHasChosenNoState) {
    deliver(2);
    nvo_fac().add({sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "1"}}), 1}, ALBARAN);
    auto &panel = dynamic_cast<uo_deuda2 &>(*show("w_deuda")->controls.front());
    settle();
    click(panel.rb_1);
    press(Key::F2);
    EXPECT_EQ(panel.dw_1.rowCount(), 2);
    // A state that somebody has chosen is kept when the kind of document is clicked afterwards, so
    // the paid note is left out this time.
    choose(panel.uo_2, panel.uo_2.totalItems());                 // what is left to pay
    type(panel.uo_1.sle_codigo, "010002\n");
    click(panel.rb_1);
    press(Key::F2);
    EXPECT_EQ(panel.dw_1.rowCount(), 1);
}

TEST(Billing, FindsWhatAClosedCompanyHasSold) {
    deliver(2);
    // Company 2 is not active, but its sales remain. Its name has to appear in the list and in the
    // box of companies, or these documents could not be searched for.
    sqlca.exec("UPDATE ventas_cab SET emp_pk = 2");
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_activa_sn) VALUES (2, 'LA DE ANTES', 0)");
    auto &panel = list();
    EXPECT_EQ(panel.dw_1.shown(panel.dw_1.layout().objectNumber("ventas_cab_emp_pk"), 1), "LA DE ANTES");
    EXPECT_TRUE(panel.uo_empresa.f_find_item(2));
    press(Key::F2);
    EXPECT_EQ(panel.dw_1.rowCount(), 1);
}

TEST(Billing, TakesMoneyForADeliveryNote) {
    const long note = deliver(2, 4);
    auto &panel = list();
    const auto day = [] { return sqlca.value("SELECT vf_fecha_ingreso FROM vf_vencimiento").date(); };
    // 24.20 less the 4 paid at the sale leaves 20.20; 10.20 of it are paid now and 10 remain.
    drive("w_factura", [](Window &) {
        answer("w_seleccion_fecha", QDate(2026, 1, 31));
        answerMessage(2, "justificante");
        keys("10,2\n");
    });
    press(Key::Enter);
    EXPECT_EQ(panel.dw_1.item(1, "compute_2"), 10);
    // A payment is a sale of its own, worth 0 with the money in efectivo, and its line in the
    // drawer has type 4. That way the payment does not count as turnover a second time.
    EXPECT_EQ(one("SELECT venca_importe, venca_efectivo, cajad_importe, tipooc_pk, venca_obs FROM ventas_cab"
                  " JOIN caja_det USING (ven_pk, venca_alm) ORDER BY ven_pk DESC LIMIT 1"),
              "0 10.2 0 4 Venta origen: 1 - García López, María");
    EXPECT_EQ(day(), QDate(2026, 1, 31));

    caja = 99;                                   // a transfer that the office notes, where no register is open
    drive("w_factura", [](Window &) {
        // Only 10 are open, so 50 may be a slip or a banknote. Answering 2 takes it as a note: 10
        // are booked and 40 go back as change.
        answerMessage(2, "Quedan 10,00 € por liquidar y ha escrito 50,00 €");
        keys("50\n");                            // a note, and he has got his change
        // Leaving the date window with Esc does not stop the payment; after the message it takes
        // the date of today.
        drive("w_seleccion_fecha", [](Window &) { press(Key::Esc); });
        answerMessage(1, "fecha de hoy");
        answerMessage(2, "justificante");
        press(Key::F2);
    });
    press(Key::Enter);
    EXPECT_EQ(one("SELECT fracab_entregado, estfra_pk FROM fra_cab WHERE fracab_pk = " + QString::number(note)), "24.2 3");
    EXPECT_EQ(day(), QDate::currentDate());
    // Three payments, 4 + 10.2 + 10 = 24.2, but only two lines in the drawer: the last was taken
    // at till 99, which has no open session.
    EXPECT_EQ(one("SELECT sum(venca_efectivo), count(cajad_pk) FROM ventas_cab LEFT JOIN caja_det USING (ven_pk, venca_alm)"), "24.2 2");
}

TEST(Billing, TakesNoMoneyForWhatHasChangedMeanwhile) {
    const auto pays = [](auto meanwhile) {
        drive("w_factura", [&](Window &) {
            meanwhile();
            // The date is only asked for while document 1 has a row in vf_vencimiento. This is
            // looked up after the change, since the change itself can alter it.
            if (one("SELECT count(*) FROM vf_vencimiento WHERE fracab_pk = 1") != "0") answer("w_seleccion_fecha", QDate(2026, 1, 31));
            answerMessage(1, "ha cambiado esta venta mientras tanto");
            keys("10");
            press(Key::F2);
            answerMessage(2, "sin guardar");
            press(Key::Esc);
        });
        press(Key::Enter);
    };
    const long note = deliver(2);
    deliver(2);
    auto &panel = list();
    // The latest note stands in row 1, so row 2 is the first one, document 1.
    click(panel.dw_1, 2, "compute_1");
    pays([&] { nvo_fac().f_actualiza_factura({1, 1}, 10); });                            // at another till
    // Both notes become one invoice of 48.4, and the 10 paid for the first go with it. Neither
    // attempt may store a payment: there are still two sales and no cash.
    pays([&] { nvo_fac().f_multifactura({{1, 1}, {2, 1}}); });
    EXPECT_EQ(one("SELECT count(*), sum(venca_efectivo) FROM ventas_cab"), "2 0");
    EXPECT_EQ(one("SELECT fracab_importe, fracab_entregado FROM fra_cab"), "48.4 10");
    EXPECT_EQ(nvo_fac().f_tipo({note, 1}), 0) << "it is part of the invoice";
}

TEST(Billing, PaysOutACredit) {
    // 30 are handed over for 24.20. Raising the paid amount to 48.4 then makes a credit of 24.2
    // without any goods or cash behind it.
    const long note = deliver(2, 30);
    sqlca.exec("UPDATE fra_cab SET fracab_entregado = 48.4 WHERE fracab_pk = ?", note);
    sqlca.exec("INSERT INTO vf_vencimiento (vf_pk, vfe_pk, fracab_pk, fracab_alm, vf_fecha, vf_importe, vf_pagado)"
               " VALUES (1, 2, ?, 1, '2026-01-01', 24.2, 24.2)", note);
    auto &panel = list();
    drive("w_factura", [](Window &w) {
        // The button "=" fills in the amount that settles the document, here -24.2.
        for (Control *control : w.controls) if (control->text() == "=") click(*control);
        answer("w_seleccion_fecha", QDate(2026, 1, 31));
        answerMessage(2, "justificante");
        press(Key::F2);
    });
    doubleClick(panel.dw_1, 1, "compute_1");
    EXPECT_EQ(panel.dw_1.item(1, "compute_2"), 0);
    // 100 + 24.2 from the sale - 24.2 paid out = 100.
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), 100) << "the register began with 100";
    EXPECT_EQ(sqlca.value("SELECT vfe_pk FROM vf_vencimiento"), 2) << "nothing falls due again";
}

TEST(Billing, KnowsADeliveryNoteOfAnotherShopByItsSale) {
    const long note = deliver(2);
    // Only one sale exists yet, so the updates need no WHERE. The note keeps its own key in this
    // shop, while its sale is now number 500 of shop 2.
    for (const char *table : {"ventas_cab", "ventas_det", "fra_det"})
        sqlca.exec(QString("UPDATE %1 SET ven_pk = 500, venca_alm = 2").arg(table));
    sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2026-01-02'");
    deliver(3);                                  // this shop's own numbers are lower
    // A payment for that note, stored as a sale of this shop. The list has to show the sale that
    // the note was made for, 500, and not the number of the payment.
    venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = {note, 1}, .efectivo = 4});
    auto &panel = list();
    const long row = panel.dw_1.find("cli_pk = 2");
    EXPECT_EQ(panel.dw_1.item(row, "ven_pk"), 500);
    EXPECT_EQ(panel.dw_1.item(row, "venca_alm"), 2);
    drive("w_factura", [](Window &w) {
        EXPECT_TRUE(std::any_of(w.controls.begin(), w.controls.end(), [](Control *control) { return control->text() == "500"; }));
        press(Key::Esc);
    });
    click(panel.dw_1, row, "compute_1");
    press(Key::Enter);
}

TEST(Billing, InvoicesDeliveryNotes) {
    for (long customer : {2, 3, 2, 1, 3}) deliver(customer);
    auto &panel = list();                        // the latest first: 3, 1, 2, 3, 2
    // Row 2 is the walk-in customer 1, for whom no invoice can be made; rows 1 and 3 belong to
    // customers 3 and 2. Both tries end with a message before the dialog for the invoice data
    // appears.
    answerMessage(1, "sin registrar");
    click(panel.dw_1, 2, "compute_1");
    press(Key::F5);
    answerMessage(1, "clientes distintos");
    click(panel.dw_1, 1, "compute_1");
    click(panel.dw_1, 3, "compute_1", Modifiers::Ctrl);
    press(Key::F5);
    click(panel.dw_1, 3, "compute_1");
    click(panel.dw_1, 5, "compute_1", Modifiers::Ctrl);
    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
    answerMessage(2, "Desea imprimirla");
    press(Key::F5);
    // Five notes less the two that were joined plus their invoice are 4 documents, and 24.2 + 24.2
    // = 48.4.
    EXPECT_EQ(one("SELECT count(*), sum(fracab_tipo = 2), max(fracab_importe) FROM fra_cab"), "4 1 48.4");

    answerMessage(1, "todos los albaranes");
    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
    answerMessage(2, "imprimirlas todas");
    press(Key::F8);
    // F8 makes one invoice for each customer: the two notes of customer 3 become F2. The number of
    // the remaining note is empty, hence the comma at the beginning.
    EXPECT_EQ(one("SELECT count(*), sum(fracab_tipo = 2), group_concat(fracab_num ORDER BY fracab_num) FROM fra_cab"), "3 2 ,F1,F2")
        << "the walk-in customer's stays";
    EXPECT_FALSE(opened("w_barra"));
    press(Key::F4);
    click(panel.rb_2);
    press(Key::F2);
    EXPECT_FALSE(panel.pb_2.enabled()) << "an invoice is chosen";
    answerMessage(1, "todos los albaranes");
    press(Key::F8);
    EXPECT_EQ(panel.st_1.text(), "No hay ningún albarán que facturar en la lista.");
}

TEST(Billing, CorrectsADeliveryNoteWithItsSaleAndTheStock) {
    // 24.20 + 60.50 + 43.56 = 128.26. The third line is two belts less 10 %, 21.78 each.
    const long sale = sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "1"}, {"00001", "5"}, {"00002", "2", "10"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    sqlca.exec("UPDATE fra_cab SET fracab_fecha = '2026-03-01'");
    const Decimal belts = sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2");
    deliver(3);
    auto &panel = list();
    // The note was dated back, so the one of customer 3 stands first and this one in row 2.
    press(Key::Down);
    doubleClick(panel.cb_1);
    keys("\n\n4");                               // down the column
    // The price typed includes the discount: 10.89 is 12.10 less 10 %. Four of them are 43.56
    // again, or 36 without VAT, so the total does not change while quantity and price do.
    edit(panel.dw_detalle, 3, "pvp", "10,89");
    EXPECT_EQ(panel.dw_detalle.item(3, "fra_det_fradet_importe"), 36);
    // Answer 3 goes on with the correction: neither a click on another row nor Esc may lose it.
    answerMessage(3, "cambios sin guardar");     // stays
    click(panel.dw_1, 1, "compute_1");
    EXPECT_TRUE(panel.cb_2.visible());
    answerMessage(3, "cambios sin guardar");
    press(Key::Esc);
    EXPECT_TRUE(opened("w_deuda"));
    click(panel.cb_2);
    EXPECT_TRUE(panel.cb_1.visible());
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_importe"], Decimal("128.26"));
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_fecha"], QDate(2026, 3, 1));
    EXPECT_EQ(one("SELECT venca_importe, venca_base, vendet_cant, vendet_importe, vendet_imp_unit, vendet_dto FROM ventas_cab"
                  " JOIN ventas_det USING (ven_pk, venca_alm)"
                  " WHERE tipov_pk = 2 AND art_pk = 2 AND vendet_dto = 10"), "128.26 106 4 43.56 12.1 10");
    // Two belts more on the corrected line and one in the note of customer 3, which was sold after
    // the stock was read.
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2"), belts - 2 - 1);
}

TEST(Billing, LeavesADocumentThatHasChangedMeanwhile) {
    const long sale = sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "2"}});
    const long note = nvo_fac().add({sale, 1}, ALBARAN);
    const Decimal belts = sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2");
    auto &panel = list();
    const auto refused = [&] {
        edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "1");
        answerMessage(1, "ha cambiado esta venta mientras tanto");
        click(panel.cb_2);
    };
    click(panel.cb_1);
    // The corrected lines were read when cb_1 was clicked. Saving compares them with the sale as
    // it is now; the 3 stored meanwhile would otherwise be overwritten and the stock booked
    // wrongly.
    sqlca.exec("UPDATE ventas_det SET vendet_cant = 3");        // somebody else corrects it, too
    refused();
    sqlca.exec("UPDATE ventas_det SET vendet_cant = 2");
    nvo_fac().add({sale, 1}, FACTURA);
    // The quantity is back to 2, but the note has become an invoice during the same correction,
    // which is refused as well.
    refused();
    EXPECT_EQ(one("SELECT fracab_num, fracab_importe FROM fra_cab WHERE fracab_pk = " + QString::number(note)), "F1 48.4");
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2"), belts);
    answerMessage(2, "sin guardar");
    press(Key::F2);
}

TEST(Billing, CorrectsANoteAsItIsByThen) {
    const long sale = sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "2"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    deliver(3);
    auto &panel = list();
    press(Key::Down);
    // The list still shows nothing paid. Beginning the correction reads the note again, so 24.20 -
    // 5 = 19.20 is left once the quantity is 1.
    nvo_fac().f_actualiza_factura({sale, 1}, 5); // it is paid in part after it was listed
    click(panel.cb_1);
    edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "1");
    // Answer 1 saves and then does what was asked for: the clicked row 1 becomes the chosen one.
    answerMessage(1, "sin guardar");
    click(panel.dw_1, 1, "compute_1");
    EXPECT_EQ(panel.dw_1.item(2, "compute_2"), Decimal("19.2"));
    EXPECT_EQ(panel.dw_1.nextSelected(0), 1);

    press(Key::Down);
    nvo_fac().add({sale, 1}, FACTURA);
    answerMessage(1, "ha cambiado esta venta mientras tanto");
    // As an invoice it can't be corrected this way any more, and the correction does not even
    // begin.
    click(panel.cb_1);
    EXPECT_FALSE(panel.cb_2.visible());
}

TEST(Billing, CorrectsNoLineBelowWhatHasComeBackOfIt) {
    const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "3"}, {"00001", "1"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    DataStore lines("dw_ventadetalle");
    str_venta back;
    // Prepares the return of the whole sale; the second line is taken out and the first set to two
    // of the three belts. calculo() has to work out the line before suma() adds up the sale.
    venta->f_devolver_todo(sale, back, lines);
    lines.deleteRow(2);
    cal->calculo(lines.row(1).set("vendet_cant", -2), back);
    cal->suma(lines, back);
    ASSERT_TRUE(venta->f_guardar_venta(back, lines));
    // The return has a document of its own with a negative amount. Dating it back puts the
    // original note into row 1, where list() leaves the choice.
    sqlca.exec("UPDATE fra_cab SET fracab_fecha = '2026-03-01' WHERE fracab_importe < 0");
    const struct { int line; const char *column, *typed; bool refused; } cases[] = {
        {1, "fra_det_fradet_cantidad", "1", true}, {1, "pvp", "20", true}, {1, "fra_det_fradet_cantidad", "2", false},
        {1, "fra_det_fradet_cantidad", "4", false}, {2, "pvp", "10", false}, {2, "fra_det_fradet_cantidad", "0", false}};
    for (const auto &c : cases) {
        auto &panel = list();
        click(panel.cb_1);
        edit(panel.dw_detalle, c.line, c.column, c.typed);
        if (c.refused) answerMessage(1, "Ya se ha devuelto algo");
        click(panel.cb_2);
        EXPECT_EQ(panel.cb_2.visible(), c.refused) << c.column << c.typed;
        if (c.refused) answerMessage(2, "sin guardar");
        press(Key::Esc);
    }

    sqlca.exec("UPDATE fra_cab SET fracab_fecha = if(fracab_importe < 0, '2026-03-01', '2026-02-01')");
    auto &panel = list();                        // of the return, now
    click(panel.cb_1);
    // On a return the sign is added: 1 becomes -1, which is -20 without VAT and -24.2 with it. -5
    // is refused, since the sale has only 4 belts after the cases above.
    edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "1");   // two had come back, and nobody sells one
    EXPECT_EQ(panel.dw_detalle.item(1, "fra_det_fradet_importe"), -20);
    click(panel.cb_2);
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_importe"], Decimal("-24.2"));
    click(panel.cb_1);
    edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "-5");
    answerMessage(1, "más de lo que se vendió");
    click(panel.cb_2);
    answerMessage(2, "sin guardar");
    press(Key::Esc);
}

TEST(Billing, ChargesAPriceTypedForWhatWasGivenAway) {
    nvo_fac().add({sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "1", "100"}, {"00001", "1"}}), 1}, ALBARAN);
    auto &panel = list();
    click(panel.cb_1);
    // A line with 100 % discount gets a real price again. The sign is dropped: 20 + 12.10 = 32.10.
    edit(panel.dw_detalle, 1, "pvp", "-20");     // nobody is paid for buying
    click(panel.cb_2);
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_importe"], Decimal("32.1"));
}

TEST(Billing, APriceOfZeroIsAGift) {
    kernel->f_set_descriptor(REGALO_CON_ENCARGADO, "0");
    deliver(2);
    auto &panel = list();
    const auto charged = [] { return sqlca.value("SELECT fracab_importe FROM fra_cab"); };
    for (const auto &[user, left] : {std::pair {99, "24.2"}, {1, "0"}}) {         // the first may not give anything away
        gv_key = user;
        // After the refusal for user 99 the correction is still open, and cb_1 is only clicked
        // where none is under way.
        if (!panel.cb_2.visible()) click(panel.cb_1);
        edit(panel.dw_detalle, 1, "pvp", "0");
        if (user == 99) answerMessage(1, "Un precio de 0 es un regalo");
        click(panel.cb_2);
        EXPECT_EQ(charged(), Decimal(left));
    }
}

TEST(Billing, LeavesPriceAndVatWhereOnlyTheQuantityIsCorrected) {
    nvo_fac().add({sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00003", "1", "0", "1.6"}}), 1}, ALBARAN);
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 21");       // since then
    auto &panel = list();
    click(panel.cb_1);
    EXPECT_EQ(panel.dw_detalle.item(1, "pvp"), Decimal("1.6"));
    edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "100");
    click(panel.cb_2);
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_importe"], 160);
    // 160 / 1.10 = 145.45: the line keeps the VAT it was sold with; 21 % would give 132.23. The
    // base is not taken from a rounded piece either, as 1.45 * 100 would be 145.
    EXPECT_EQ(panel.dw_1.current()["fra_cab_fracab_bruto"], Decimal("145.45"));
}

TEST(Billing, CreditsWhatWasPaidForMoreThanWasDelivered) {
    nvo_fac().add({sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "2"}}), 1}, ALBARAN);
    // 100 of change + 48.4 for the two belts. The session is ended first, because the corrections
    // below may not alter a sheet that is already counted.
    ASSERT_EQ(gnvo_caja->f_cerrarcaja(1, {.efectivo = Decimal("148.4"), .esperado = Decimal("148.4")}), 0);
    ASSERT_EQ(gnvo_caja->f_abrircaja(100), 0);
    const auto sheet = [] {                      // of the session that is closed
        DataStore page;
        gnvo_caja->f_hoja_cierre(page, {1, 1}, nvo_caja::Listado);
        QStringList words;
        for (const char *text : {"sle_ventaefectivo", "sle_devolucion", "em_deuda", "sle_total", "sle_cajatotal"})
            words << page.get(QString(text) + ".text");
        return words.join(' ');
    };
    const QString before = sheet();
    auto &panel = list();
    // Each text is the total, what was paid and the state. The 48.4 paid stay as they are: they
    // cover 0 and 24.2, giving state 3, but only a part of 72.6, giving state 2.
    for (const auto &[quantity, head] : {std::pair {"0", "0 48.4 3"}, {"3", "72.6 48.4 2"}, {"1", "24.2 48.4 3"}}) {
        click(panel.cb_1);
        edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", quantity);
        click(panel.cb_2);
        EXPECT_EQ(one("SELECT fracab_importe, fracab_entregado, estfra_pk FROM fra_cab"), head);
        // The price has to survive a quantity of 0, from which it can't be worked out again by
        // dividing.
        EXPECT_EQ(panel.dw_detalle.item(1, "pvp"), Decimal("24.2")) << "whatever the quantity";
        EXPECT_EQ(sheet(), before);
    }
    drive("w_factura", [](Window &w) {           // he gets it back today
        for (Control *control : w.controls) if (control->text() == "=") click(*control);
        answerMessage(2, "justificante");
        press(Key::F2);
    });
    press(Key::Enter);
    EXPECT_EQ(panel.dw_1.item(1, "compute_2"), 0);
    // 48.4 - 24.2 = 24.2 go back to him out of the session open now: 100 - 24.2 = 75.8.
    EXPECT_EQ(gnvo_caja->f_resumencaja({gi_numcaja, 1}).en_caja(), Decimal("75.8"));
    EXPECT_EQ(sheet(), before);
}

TEST(Billing, WhatIsGivenBackOfAPaidSaleFallsDueAgain) {
    const long note = deliver(2, 50);
    auto &panel = list();
    drive("w_factura", [](Window &) {
        answerMessage(2, "justificante");
        keys("-10\n");
    });
    press(Key::Enter);
    // The sale was fully paid, so giving back 10 leaves 10 to pay. They are entered as a new
    // amount due with nothing paid of it.
    EXPECT_EQ(panel.dw_1.item(1, "compute_2"), 10);
    EXPECT_EQ(one("SELECT fracab_pk, vf_importe, vf_pagado, vfe_pk FROM vf_vencimiento"), QString("%1 10 0 1").arg(note));
}

TEST(Billing, InvoicesReservedSalesByThemselves) {
    const str_venta reserved {.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 4};
    const long first = sell(reserved, {{"00002", "1"}});
    const long second = sell(reserved, {{"00002", "1"}});
    for (const long sale : {first, second}) nvo_fac().add({sale, 1}, ALBARAN);
    for (int n = 0; n < 2; ++n) deliver(2);
    auto &panel = list();
    // The two ordinary notes are listed first, so rows 2 and 3 pair one of them with a reserved
    // sale, which is refused in a joint invoice.
    answerMessage(1, "se factura sola");
    click(panel.dw_1, 2, "compute_1");
    click(panel.dw_1, 3, "compute_1", Modifiers::Ctrl);
    press(Key::F5);

    answerMessage(1, "todos los albaranes");
    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1, .mantener = true});
    answerMessage(2, "imprimirlas todas");
    press(Key::F8);
    // The reserved sales get an invoice of 24.20 each, and the two ordinary notes of the same
    // customer share one of 48.40.
    EXPECT_EQ(one("SELECT count(*), group_concat(fracab_importe ORDER BY fracab_importe) FROM fra_cab WHERE fracab_tipo = 2"),
              "3 24.20,24.20,48.40");
    EXPECT_TRUE(venta->f_anular_apartada(first, false));
    EXPECT_EQ(one("SELECT cajad_importe FROM caja_det ORDER BY ven_pk DESC LIMIT 1"), "-4") << "what had been paid of it, and no more";
    // 24.2 - 4 = 20.2 for the second reserved sale and 48.4 for the joint invoice. The cancelled
    // one is owed no more.
    EXPECT_EQ(nvo_fac().f_dame_deuda({2, 1}, {}), Decimal("68.6")) << "the others are owed";
}

TEST(Billing, InvoicesWhatTheCustomerHasKept) {
    for (const bool reserves : {false, true}) {
        const long owed = sell({.cliente = {2, 1}}, {{"00002", "1"}, {"00002", "1"}});
        nvo_fac().add({owed, 1}, ALBARAN);
        // 24.20 of the 48.40 come back: they pay as much of the note, or are exchanged for goods that cost 12.10 more
        const long back = reserves ? bringBack(owed, {{"00002", "1"}, {"00001", "1"}}, APARTADA) : bringBack(owed);
        EXPECT_EQ(nvo_fac().f_apartada({back, 1}), reserves);
        auto &panel = list();
        panel.uo_2.f_select_row(panel.uo_2.totalItems());        // what is left to pay
        press(Key::F2);
        // A plain return leaves one note with something to pay. The exchange adds the reserved
        // sale for the difference of 12.10, so there are two.
        EXPECT_EQ(panel.dw_1.rowCount(), reserves + 1);
        answerMessage(1, "todos los albaranes");
        answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1, .mantener = true});
        answerMessage(2, "imprimirlas todas");
        press(Key::F8);
        // In the second round the first invoice listed is that of the first round, marked as paid
        // below. The old note is invoiced with its full 48.40 there, because the returned goods
        // were set against the new ones instead.
        EXPECT_EQ(one("SELECT group_concat(concat_ws(' ', fracab_tipo, fracab_importe, fracab_entregado) ORDER BY fracab_pk SEPARATOR ', ')"
                      " FROM fra_cab"), reserves ? "2 24.20 24.20, 2 12.10 0.00, 2 48.40 0.00" : "2 24.20 0.00");
        // Settles the first round, so that the second finds only its own documents left to pay.
        sqlca.exec("UPDATE fra_cab SET estfra_pk = 3, fracab_entregado = fracab_importe");
    }
}

TEST(Billing, InvoicesWhatIsListedWhateverTheBoxesHoldByThen) {
    for (const long customer : {2, 3, 3}) deliver(customer);
    sqlca.exec("UPDATE fra_cab SET fracab_fecha = if(fracab_pk = 3, '2026-06-15', '2026-05-15')");
    auto &panel = list();
    // The search runs with the end of May, then the box is changed without another search. F5 and
    // F8 have to work on what was listed, so the note of 15 June must stay a delivery note.
    type(panel.em_hasta, "31052026");
    press(Key::F2);
    type(panel.em_hasta, "30062026");
    click(panel.dw_1, panel.dw_1.find("cli_pk = 2"), "compute_1");
    answerMessage(1, "convertirlo en factura");
    answerMessage(2, "Desea imprimirla");
    press(Key::F5);
    // The list is read again after F5 and still uses the date of the last search; with the date
    // now in the box it would have 3 rows.
    EXPECT_EQ(panel.dw_1.rowCount(), 2);
    answerMessage(1, "todos los albaranes");
    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
    answerMessage(2, "imprimirlas todas");
    press(Key::F8);
    EXPECT_EQ(one("SELECT group_concat(fracab_fecha) FROM fra_cab WHERE fracab_tipo = 1"), "2026-06-15");
}

TEST(Billing, GoesOnWithTheNextNoteOnceOneIsPaid) {
    for (const long customer : {2, 3, 2, 3}) deliver(customer);
    auto &panel = list();
    panel.uo_2.f_select_row(panel.uo_2.totalItems());            // what is left to pay
    press(Key::F2);
    const auto chosen = [&] { return panel.dw_1.item(panel.dw_1.nextSelected(0), "ven_pk").toLong(); };
    const auto pay = [&] {
        const long sale = chosen();
        // Somebody else settles the note while its window is open, and Esc leaves without a
        // payment. The list is read again all the same and the paid note disappears from it.
        drive("w_factura", [&](Window &) {
            const ShopKey note = nvo_fac().f_dame_factura_pk({sale, 1});
            nvo_fac().f_actualiza_factura({sale, 1}, sqlca.value("SELECT fracab_importe FROM fra_cab WHERE fracab_pk = ?", note.pk));
            press(Key::Esc);
        });
        press(Key::Enter);
    };
    click(panel.dw_1, 2, "compute_1");
    // The numbers are noted beforehand, since rows move up as soon as a paid note is gone.
    const long next = panel.dw_1.item(3, "ven_pk").toLong(), last = panel.dw_1.item(4, "ven_pk").toLong();
    pay();
    EXPECT_EQ(chosen(), next);
    pay();
    EXPECT_EQ(chosen(), last);
    pay();
    EXPECT_EQ(panel.dw_1.nextSelected(0), 1) << "the last one left";
}

TEST(Billing, KeepsWhatIsChosenWhileNotesComeIn) {
    for (const long customer : {3, 2, 2, 1}) deliver(customer);  // sales 1 to 4, the latest first
    auto &panel = list();
    const auto chosen = [&] {
        QStringList sales;
        for (long row = 0; (row = panel.dw_1.nextSelected(row)) > 0;) sales << panel.dw_1.item(row, "ven_pk").text();
        return sales.join(' ');
    };
    click(panel.dw_1, 2, "compute_1");
    click(panel.dw_1, 3, "compute_1", Modifiers::Ctrl);
    // Sale 5 comes in on top and shifts every row by one once the list is read again. The choice
    // must follow the sales 3 and 2, not the rows 2 and 3.
    deliver(3);
    drive("w_solicitud_emp_fp_tp", [](Window &) { press(Key::Esc); });
    answerMessage(1, "Operación cancelada");
    press(Key::F5);
    EXPECT_EQ(chosen(), "3 2");

    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
    answerMessage(2, "Desea imprimirla");
    press(Key::F5);
    // Both notes have become one invoice, which the list shows with the lower sale number, so one
    // row stays chosen.
    EXPECT_EQ(chosen(), "2");
    EXPECT_EQ(panel.dw_1.item(panel.dw_1.nextSelected(0), "fra_cab_fracab_importe"), Decimal("48.4")) << "the joint invoice";

    panel.uo_2.f_select_row(panel.uo_2.totalItems());            // what is left to pay
    press(Key::F2);
    EXPECT_EQ(chosen(), "2");
    // Once 2 is paid, the choice goes down to 1. Below that there is nothing more, so it goes up
    // to 4, the nearest row above, passing over the sales that came in later.
    for (const char *next : {"1", "4"}) {        // the older note, then what stood above it, and none that has come in since
        const long sale = chosen().toLong();
        drive("w_factura", [&](Window &) {
            const ShopKey note = nvo_fac().f_dame_factura_pk({sale, 1});
            nvo_fac().f_actualiza_factura({sale, 1}, sqlca.value("SELECT fracab_importe FROM fra_cab WHERE fracab_pk = ?", note.pk));
            deliver(3);
            press(Key::Esc);
        });
        press(Key::Enter);
        EXPECT_EQ(chosen(), next);
    }
}

TEST(Billing, PrintsACorrectedNoteAsItIsStored) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    deliver(2);
    auto &panel = list();
    // Answer 3 prints nothing and keeps the 3 typed; 2 prints the note with its stored quantity of
    // 1; 1 saves and prints 3. The first round leaves the correction open, so the second does not
    // begin a new one.
    for (const auto &[button, quantity] : {std::pair {3, "1"}, {2, "1"}, {1, "3"}}) {            // stays, gives up, saves
        const QString before = lastPdf();
        if (!panel.cb_2.visible()) click(panel.cb_1);
        edit(panel.dw_detalle, 1, "fra_det_fradet_cantidad", "3");
        answerMessage(button, "sin guardar");
        press(Key::F3);
        EXPECT_EQ(lastPdf() == before, button == 3);
        EXPECT_EQ(panel.dw_detalle.item(1, "fra_det_fradet_cantidad"), button == 3 ? 3 : Decimal(quantity));
    }
    // 3 * 24.20 = 72.60, which shows that the saved quantity is on paper.
    EXPECT_TRUE(runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.contains("72,60"));
}

TEST(Billing, AsksBeforeItTakesSalesOutOfTheBooksOfAnotherCompany) {
    kernel->f_set_descriptor(VARIAS_EMPRESAS, "1");
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA')");
    deliver(2);
    deliver(2);
    // Sale 1 belongs to company 1 and sale 2 to company 2, the latter marked in venca_sinc_conta.
    sqlca.exec("UPDATE ventas_cab SET emp_pk = ven_pk, venca_sinc_conta = if(ven_pk = 2, 1, NULL)");
    const auto invoice = [](Key key, bool asks) {
        auto &panel = list();
        click(panel.dw_1, 1, "compute_1");
        click(panel.dw_1, 2, "compute_1", Modifiers::Ctrl);
        if (key == Key::F8) answerMessage(1, "todos los albaranes");
        answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
        // Enter takes the button that the message proposes. It has to be the one that changes
        // nothing: both sales keep their company and their own document.
        if (asks) drive("message", [](Window &) { press(Key::Enter); });
        else answerMessage(2, key == Key::F8 ? "imprimirlas todas" : "Desea imprimirla");
        press(key);
    };
    for (const Key key : {Key::F5, Key::F8}) {
        invoice(key, true);
        EXPECT_EQ(one("SELECT group_concat(emp_pk ORDER BY ven_pk), count(DISTINCT fracab_pk) FROM ventas_cab"), "1,2 2");
    }
    // A sale without a company is taken from nobody, so there is no question although the mark is
    // still set.
    sqlca.exec("UPDATE ventas_cab SET emp_pk = if(ven_pk = 2, NULL, 1)");
    invoice(Key::F5, false);
    EXPECT_EQ(one("SELECT count(*), min(fracab_tipo) FROM fra_cab"), "1 2");
}

TEST(Billing, AsksBeforeACompanyInvoicesWhatAnotherOneHasSold) {
    kernel->f_set_descriptor(VARIAS_EMPRESAS, "1");
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA')");
    const struct { const char *what; Value proposed, other; int chosen; bool asks; } cases[] = {
        {"both of the proposed one", 2, 2, 2, false}, {"he chooses another one himself", 1, 1, 2, false},
        {"one is of neither", 1, 2, 1, true}, {"sold by an older program", null, null, 2, false}};
    for (const Key key : {Key::F5, Key::F8})
        for (const auto &c : cases) {
            SCOPED_TRACE(c.what);
            const bool together = key == Key::F5;                // of several chosen ones the earliest proposes, which is listed last
            for (const char *table : {"ventas_cab", "fra_cab", "fra_det"}) sqlca.exec(QString("DELETE FROM %1").arg(table));
            deliver(2);
            deliver(together ? 2 : 3);
            auto &panel = list();
            // The companies are set after listing, because only the list tells which sale stands
            // in which row. With F8 the rows belong to different customers and the first one
            // proposes; the other is customer 2, whom the question names.
            for (const int row : {1, 2})
                sqlca.exec("UPDATE ventas_cab SET emp_pk = ? WHERE ven_pk = ?", row == 1 + together ? c.proposed : c.other,
                           panel.dw_1.item(row, "ven_pk"));
            click(panel.dw_1, 1, "compute_1");
            if (together) click(panel.dw_1, 2, "compute_1", Modifiers::Ctrl);
            else answerMessage(1, "todos los albaranes");
            answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = c.chosen, .forpa_pk = 1, .pag_term_pk = 1, .mantener = true});
            if (c.asks) answerMessage(2, together ? "es de otra empresa" : "¿Facturar de todos modos?\n\nGarcía López, María");
            else answerMessage(2, together ? "Desea imprimirla" : "imprimirlas todas");
            press(key);
            EXPECT_EQ(one("SELECT min(fracab_tipo) FROM fra_cab"), c.asks ? "1" : "2");
        }
}

TEST(Billing, SaysThatAnotherTillHasInvoicedAListedNote) {
    const str_datos_factura data {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1, .mantener = true};
    for (const Key key : {Key::F5, Key::F8}) {
        deliver(2);
        deliver(2);
        auto &panel = list();
        // The latest sale, listed in row 1, gets its invoice after the list was read. Both keys
        // have to report it rather than invoice the note again.
        nvo_fac().add({sqlca.value("SELECT max(ven_pk) FROM ventas_cab").toLong(), 1}, FACTURA);
        click(panel.dw_1, 1, "compute_1");
        click(panel.dw_1, 2, "compute_1", Modifiers::Ctrl);
        if (key == Key::F8) answerMessage(1, "todos los albaranes");
        answer("w_solicitud_emp_fp_tp", data);
        answerMessage(1, "Otra caja ha cambiado");
        press(key);
    }
}

TEST(Billing, InvoicesNobodyWhomTheListDoesNotName) {
    const long sale = sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    for (const Key key : {Key::F5, Key::F8}) {
        list();
        // The customer changes behind the list, back and forth from one round to the next. The
        // user has confirmed an invoice for the name he sees, so neither key may make one for
        // somebody else.
        sqlca.exec("UPDATE ventas_cab SET cli_pk = if(cli_pk = 2, 3, 2)");       // another till gives it away
        answerMessage(1, key == Key::F5 ? "convertirlo en factura" : "todos los albaranes");
        if (key == Key::F8) answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
        answerMessage(1, "Otra caja ha cambiado");
        press(key);
        EXPECT_EQ(one("SELECT fracab_tipo FROM fra_cab"), "1");
    }
}

TEST(Billing, InvoicesAReservedSaleWithOthersOnceItIsPaid) {
    const long reserved = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 4}, {{"00002", "1"}});
    nvo_fac().add({reserved, 1}, ALBARAN);
    // 4 + 20.2 = 24.2 pays the reserved sale in full, and then it may share an invoice with
    // others.
    nvo_fac().f_actualiza_factura({reserved, 1}, Decimal("20.2"));
    deliver(2);
    // deliver() stores the next sale, so its number is one higher. The invoice takes over what was
    // paid: 24.2 of 48.4.
    const long invoice = nvo_fac().f_multifactura({{reserved, 1}, {reserved + 1, 1}});
    EXPECT_EQ(one("SELECT fracab_importe, fracab_entregado FROM fra_cab WHERE fracab_pk = " + QString::number(invoice)), "48.4 24.2");
    EXPECT_EQ(DataStore("dw_listaventas_apartadas").retrieve(), 0) << "nothing is left to pay of the reserved one";
}

TEST(Billing, PrintsTheListWithItsTotals) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    deliver(2, 4);
    nvo_fac().add({sell({.cliente = {3, 1}, .pago = 100}, {{"00001", "1"}}), 1}, FACTURA);
    list();
    press(Key::F7);
    // simplified() turns the gaps of the layout into single spaces, so the comparison does not
    // depend on column widths.
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    EXPECT_TRUE(paper.contains(" F1 2 COBRADA 10,00 12,10 12,10 0,00 ")) << qPrintable(paper);
    // The note and the invoice together: 20 + 10 = 30 without VAT, 24.20 + 12.10 = 36.30 with it,
    // 4 + 12.10 = 16.10 paid and 20.20 left.
    EXPECT_TRUE(paper.endsWith("Total líneas: 2 Totales: 30,00 36,30 16,10 20,20 1/1")) << qPrintable(paper);
}
