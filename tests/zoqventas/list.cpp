/*
 * Exercises the sales list window through its keys and buttons, over five sales that a fixture
 * makes before each test. A search fills the list, choosing rows there fills the detail and
 * switches the buttons, and those make documents, change customers or print. Dialogs and messages
 * get their answers ahead of time, so an answer has to stand before the click that needs it.
 * Results are read from the window, from the database or from the text of the printed PDF.
 */
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/list/w_listaventas.h"
#include <QTemporaryDir>

/// Sales 1 to 5, the youngest of today; the others have dates, customers and users of their own.
class SalesList : public testing::Test {
protected:
    // The sales are made first and get their dates afterwards, so 4 and 5 keep today's. Sale 2 has
    // two coffee lines and sale 4 a belt and a coffee, which the line counts and the article
    // filters rely on.
    void SetUp() override {
        kernel->f_set_descriptor(TALLAS, "0");
        kernel->f_set_descriptor(TEMPORADAS, "1");
        sqlca.exec("INSERT INTO temporada (tempo_pk, tempo_desc) VALUES (7, 'VERANO')");
        sqlca.exec("UPDATE articulos SET tempo_pk = 7 WHERE art_pk = 3");
        sell({.pago = 100}, {{"00002", "1"}});                                                   // a belt: 24.20
        sell({.pago = 100}, {{"00003", "2"}, {"00003", "1"}});                                   // coffees: 3.30
        sell({.cliente = {2, 1}, .tarjeta = Decimal("48.4")}, {{"00002", "2"}});
        sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "1"}, {"00003", "1"}});                // 25.30
        sell({.cliente = {3, 1}, .pago = 100}, {{"00003", "10"}});                               // with surcharge: 11.14
        // Sales 3 and 2 fall on the very ends of the range searched later, 5 May to 30 June, and
        // sale 1 one day before it, so the search must include both ends and nothing earlier.
        sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2020-05-04', usu_pk = 2 WHERE ven_pk = 1");
        sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2020-06-30' WHERE ven_pk = 2");
        sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2020-05-05' WHERE ven_pk = 3");
        gi_almacen = 1;
    }
    static QString listed(w_listaventas &w) {
        press(Key::F2);
        QStringList found;
        for (const Row sale : w.dw_listaventas) found << sale["ven_pk"].text();
        return found.join(' ');
    }
    // Empty dates leave the range open; the window starts with this month, which would hide the
    // sales of 2020.
    static void ofAnyDay(w_listaventas &w) {
        for (uo_mask_fecha *day : {&w.em_fechad, &w.em_fechah}) day->setDate({});
    }
    static w_listaventas &all() {
        auto &w = start<w_listaventas>();
        ofAnyDay(w);
        press(Key::F2);
        return w;
    }
    // The first click goes without Ctrl and drops the earlier selection; the rest add to it. A
    // sale must be in the list already, since its row is looked up by ven_pk.
    static void choose(w_listaventas &w, std::initializer_list<long> sales) {
        Modifiers with = Modifiers::None;
        for (long sale : sales) {
            click(w.dw_listaventas, w.dw_listaventas.find(QString("ven_pk = %1").arg(sale)), "venca_importe", with);
            with = Modifiers::Ctrl;
        }
    }
};

TEST_F(SalesList, FindsWhatIsAskedFor) {
    auto &w = start<w_listaventas>();
    EXPECT_EQ(w.dw_listaventas.rowCount(), 0);
    EXPECT_EQ(listed(w), "5 4") << "of this month";
    ofAnyDay(w);
    EXPECT_EQ(listed(w), "5 4 3 2 1");
    // F4 empties both lists and puts the dates of this month back, so the next search finds 5 and
    // 4 again.
    press(Key::F4);
    EXPECT_EQ(w.dw_listaventas.rowCount() + w.dw_detalle.rowCount(), 0);
    EXPECT_EQ(listed(w), "5 4");
    type(w.em_numventa, "3");
    EXPECT_EQ(listed(w), "3") << "whenever it was sold";
    type(w.em_numventa, "99");
    EXPECT_EQ(listed(w), "");
    keys("3");
    EXPECT_EQ(listed(w), "3") << "the next number replaces one that isn't found";
    w.uo_articulo.sle_codigo.setFocus();
    for (const char *code : {"00001", "00002"}) {
        scan(code);
        EXPECT_EQ(w.uo_articulo.sle_codigo.text(), code);
    }
    w.uo_articulo.reset();
    w.em_numventa.setText("");

    // Article and season have to meet in one line: coffee has season 7 and sale 4 holds a belt as
    // well, yet season 7 together with the belt finds nothing.
    const std::pair<std::function<void()>, const char *> filters[] = {
        {[&] { w.em_fechad.setDate({2020, 5, 5}); w.em_fechah.setDate({2020, 6, 30}); }, "3 2"},
        {[&] { type(w.uo_cliente.sle_codigo, "010002\t"); }, "4 3"},
        {[&] { type(w.uo_articulo.sle_codigo, "00003\t"); }, "5 4 2"},
        {[&] { w.uo_temporada.f_find_item(7); }, "5 4 2"},
        {[&] { w.uo_temporada.f_find_item(7); type(w.uo_articulo.sle_codigo, "00002\t"); }, ""},
        {[&] { w.uo_3.f_find_item(2); }, "1"},
        {[&] { w.uo_2.f_find_item(A_CUENTA); }, ""},
        {[&] { w.uo_1.f_find_item(1); w.uo_2.f_find_item(VENTA); }, "5 4 3 2 1"},
        {[&] { type(w.em_numventa, "3"); }, "3"},                // the last: it stays
    };
    for (const auto &[filter, found] : filters) {
        // F4 restores this month's dates, so they are opened after it, and before the filter,
        // which may set dates of its own.
        press(Key::F4);
        ofAnyDay(w);
        filter();
        EXPECT_EQ(listed(w), found);
    }
}

TEST_F(SalesList, ShowsNobodyTheSalesOfOtherShops) {
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    sqlca.exec("UPDATE ventas_cab SET venca_alm = 2 WHERE ven_pk = 4");
    EXPECT_EQ(all().dw_listaventas.rowCount(), 5);
    press(Key::Esc);
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    auto &w = all();
    EXPECT_EQ(listed(w), "5 3 2 1");
    EXPECT_FALSE(w.uo_1.f_find_item(2));
    // Losing the shops takes effect in the window that is already open, at its next search.
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk = 1");
    EXPECT_EQ(listed(w), "");
}

TEST_F(SalesList, ShowsTheLinesOfThoseThatAreChosen) {
    nvo_fac().add({3, 1}, FACTURA);
    nvo_fac().add({4, 1}, ALBARAN);
    auto &w = all();
    // One invoiced sale among the chosen takes the button away, as 3 does in the last two; the
    // delivery note of 4 does not. Lines add up: sales 2 and 4 have two each, so 4.
    struct { std::initializer_list<long> sales; long lines; bool free; } cases[] = {
        {{5}, 1, true}, {{2, 4}, 4, true}, {{2, 3}, 3, false}, {{3, 5}, 2, false}};
    for (const auto &[sales, lines, free] : cases) {
        choose(w, sales);
        EXPECT_EQ(w.dw_detalle.rowCount(), lines);
        EXPECT_TRUE(w.cb_2.enabled() && w.cb_ticket.enabled());
        EXPECT_EQ(w.cb_factura.enabled(), free);
    }
    // Changes the row in the list alone, not the database; choosing it is what sets the buttons.
    w.dw_listaventas.setItem(w.dw_listaventas.find("ven_pk = 1"), "tipov_pk", GASTO);
    choose(w, {1});
    EXPECT_FALSE(w.cb_2.enabled() || w.cb_ticket.enabled() || w.cb_factura.enabled()) << "money out of the till is no sale";
    choose(w, {5});
    gb_tpv_central = false;
    press(Key::Down);                            // from 5 to 4
    EXPECT_EQ(w.dw_detalle.rowCount(), 2);
    EXPECT_FALSE(w.cb_factura.enabled()) << "only the central shop invoices";
    EXPECT_TRUE(w.cb_2.enabled());
}

TEST_F(SalesList, AddsUpWhatTheVatReturnNeeds) {
    auto &w = all();
    const auto totals = [&] {
        press(Key::F2);
        QStringList found;
        for (const char *total : {"t_importe", "t_base", "t_iva", "t_recargo"}) found << w.dw_listaventas.value(total).text();
        return found.join(' ');
    };
    const QString sales = totals();
    // Net 20 + 3 + 40 + 21 + 10 = 94 and VAT 4.20 + 0.30 + 8.40 + 4.30 + 1.00 = 18.20, together
    // 112.20.
    EXPECT_EQ(sales, "112.2 94 18.2 0");
    venta->f_gasto(7, "PAN");
    venta->f_entrada(100, "CAMBIO");
    const long reserved = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 20}, {{"00002", "2"}});
    nvo_fac().add({reserved, 1}, ALBARAN);
    EXPECT_TRUE(venta->f_anular_apartada(reserved, false));
    EXPECT_EQ(totals(), sales);
    // The steps above added four rows that are listed but leave the totals alone. The belt that
    // comes back next does count: 112.20 - 24.20 = 88.
    EXPECT_EQ(w.dw_listaventas.rowCount(), 9);
    sell({}, {{"00002", "-1"}});
    EXPECT_EQ(totals(), "88 74 14 0");
}

TEST_F(SalesList, MakesDocuments) {
    const str_datos_factura issuer {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1};
    auto &w = all();
    const auto invoice = [&](std::initializer_list<long> sales) { choose(w, sales); click(w.cb_factura); };
    answerMessage(1, "registrado");
    invoice({2});
    // Sale 4 has a customer, so the message names sale 2 alone, on a line of its own.
    answerMessage(1, "\n2\n");
    invoice({4, 2});
    answerMessage(1, "clientes distintos");
    invoice({3, 5});
    answer("w_pregunta_facturar", 0);
    invoice({5});
    // Neither the refusals nor a dialog left with 0 may write a document.
    EXPECT_EQ(one("SELECT count(*) FROM fra_cab"), "0");

    answer("w_pregunta_facturar", ALBARAN);
    answer("w_solicitud_emp_fp_tp", issuer);
    answerMessage(2, "albarán");
    invoice({5});
    EXPECT_EQ(w.dw_listaventas.item(1, "fra_cab_fracab_tipo"), ALBARAN);
    // The same sale again offers to turn its delivery note into an invoice. The note itself is
    // converted, which is why the count at the end is 2 and not 3.
    answerMessage(1, "convertirlo en factura");
    answerMessage(2, "imprimirla");
    invoice({5});
    EXPECT_FALSE(w.cb_factura.enabled());

    answer("w_solicitud_emp_fp_tp", issuer);
    answerMessage(2, "imprimirla");
    // Sales 4 and 3 share customer 2 and go into one invoice: 25.30 + 48.40 = 73.70.
    invoice({4, 3});
    EXPECT_EQ(one("SELECT count(*), sum(fracab_tipo = 2), max(fracab_importe) FROM fra_cab"), "2 2 73.7");
}

TEST_F(SalesList, InvoicesNoPayments) {
    ASSERT_EQ(venta->f_cambiar_cliente({4, 1}, {3, 1}, nvo_ventas::Importes::Siguen), 0);        // 1.05 more, as payment 6
    auto &w = all();
    choose(w, {6});
    EXPECT_FALSE(w.cb_factura.enabled());
    choose(w, {6, 5, 4});
    answer("w_solicitud_emp_fp_tp", str_datos_factura {.emp_pk = 1, .forpa_pk = 1, .pag_term_pk = 1});
    answerMessage(2, "imprimirla");
    click(w.cb_factura);
    // The payment counts when it comes along with its sale: 25.30 + 1.05 + 11.00 = 37.35.
    EXPECT_EQ(one("SELECT fracab_importe, fracab_entregado FROM fra_cab"), "37.35 37.35");
    choose(w, {6});
    EXPECT_FALSE(w.cb_factura.enabled());
}

TEST_F(SalesList, GivesASaleAndItsPaymentsToAnotherCustomer) {
    const long sale = sell({.cliente = {3, 1}, .recargo = true, .tipov_pk = A_CUENTA, .pago = 5}, {{"00002", "1"}});
    const long note = nvo_fac().add({sale, 1}, ALBARAN);
    const long payment = venta->f_ventas_cab({.cliente = {3, 1}, .tipov_pk = A_CUENTA, .factura = {note, 1}, .efectivo = 1});
    // With 0 in place of NULL, unrelated sales share the same reference. Taking it for a document
    // would move them along to the new customer, which the check of sales 1 to 5 would show.
    sqlca.exec("UPDATE ventas_cab SET fracab_pk = 0, fracab_alm = 0 WHERE fracab_pk IS NULL");   // none, too
    auto &w = all();
    choose(w, {sale});
    answer("w_buscacliente", QString());
    click(w.cb_2);
    answer("w_buscacliente", QString("010002"));
    answer("w_cambio_cliente", 2);
    answerMessage(1, "a su favor en su documento");
    click(w.cb_2);
    EXPECT_EQ(w.dw_listaventas.current()["ven_pk"], sale);
    EXPECT_EQ(w.dw_listaventas.current()["venca_importe"], Decimal("24.2"));
    EXPECT_EQ(sqlca.value("SELECT cli_pk FROM ventas_cab WHERE ven_pk = ?", payment), 2);
    EXPECT_EQ(nvo_fac().f_dame_deuda({3, 1}, {}), 0);
    EXPECT_EQ(one("SELECT group_concat(cli_pk ORDER BY ven_pk) FROM ventas_cab WHERE ven_pk < 6"), "1,1,2,2,3");

    for (const long customer : {3, 2}) {         // another till gives it away, and back
        sqlca.exec("UPDATE ventas_cab SET cli_pk = ? WHERE ven_pk = ?", customer, sale);
        // The warning comes before a customer is asked for. It must also reload the row, or the
        // second round, which restores customer 2, would match what the window showed at first and
        // bring no warning.
        answerMessage(1, "ha cambiado esta venta");
        click(w.cb_2);
    }
    // The window is not refreshed after this, so the change of customer has to find F1 by itself
    // and issue F2 in its place.
    nvo_fac().add({sale, 1}, FACTURA);             // at another till
    answer("w_buscacliente", QString("010003"));
    answer("w_cambio_cliente", 1);
    answerMessage(1, "factura F1.\nSu nueva factura es la F2");
    click(w.cb_2);
    EXPECT_EQ(w.dw_listaventas.current()["ven_pk"], sale);
    EXPECT_EQ(sqlca.value("SELECT cli_pk FROM ventas_cab WHERE ven_pk = ?", sale), 3);
    sqlca.exec("UPDATE ventas_det SET tdet_pk = 1 WHERE ven_pk = ?", sale);
    answer("w_buscacliente", QString("010002"));
    answerMessage(1, "conserva su cliente");
    click(w.cb_2);
}

TEST_F(SalesList, PrintsAReceiptAgainAndTheListBySaleDayAndMonth) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    // The printer names are globals: both go to PDF here and are cleared at the end, so that later
    // tests don't inherit them.
    lsi_ticket = lsi_listados = pdfPrinter;
    const auto paper = [] { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); };
    auto &w = all();
    choose(w, {4});
    answerMessage(1, "otra vez");
    click(w.cb_ticket);
    EXPECT_TRUE(paper().contains("25,30")) << qPrintable(paper());
    gi_almacen = 2;
    answerMessage(1, "otro almacén");
    click(w.cb_ticket);
    gi_almacen = 1;

    // Amounts run net, VAT, total, cash, bank. May holds sale 1 in cash and sale 3 by card, so it
    // is split in two rows while banks are chosen; together 24.20 + 48.40 = 72.60.
    const std::pair<RadioButton *, QStringList> forms[] = {
        {&w.rb_todo, {"García López, María VENTA 40,00 8,40 48,40 0,00 48,40", "Filas: 5"}},
        {&w.rb_dia, {"Totales día: 40,00 8,40 48,40 0,00 48,40", "04/05/2020 20,00 4,20 24,20"}},
        {&w.rb_mes, {"05/2020 20,00 4,20 24,20 24,20 0,00", "05/2020 BANCO 40,00 8,40 48,40 0,00 48,40",
                     "Totales mes: 60,00 12,60 72,60 24,20 48,40", "Ventas: 5"}},
    };
    kernel->f_set_descriptor(ELEGIR_BANCO, "1");
    w.uo_3.f_find_item(2);                       // chosen after the search: the paper names what it lists
    w.em_fechad.setDate({2026, 1, 1});
    for (const auto &[form, words] : forms) {
        click(*form);
        answerMessage(1, "listado");
        press(Key::F3);
        for (const QString &word : words) EXPECT_TRUE(paper().contains(word)) << qPrintable(word) << "\n" << qPrintable(paper());
        EXPECT_TRUE(paper().contains("Usuario: Todos") && !paper().contains("01/01/2026")) << qPrintable(paper());
    }
    w.uo_3.f_find_item(-1);
    ofAnyDay(w);
    kernel->f_set_descriptor(ELEGIR_BANCO, "0");           // nobody chooses banks: they don't split the month
    answerMessage(1, "listado");
    press(Key::F3);
    EXPECT_TRUE(paper().contains("05/2020 60,00 12,60 72,60 24,20 48,40")) << qPrintable(paper());
    const long note = nvo_fac().add({sell({.cliente = {2, 1}, .tipov_pk = A_CUENTA}, {{"00002", "1"}}), 1}, ALBARAN);
    venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = {note, 1}, .efectivo = 1});
    // The new sale and its payment reach the sheet through this search. Both point to the same
    // note, and adding its debt per row would give 48.40.
    press(Key::F2);
    DataStore sheet;
    w.f_hoja(sheet);
    EXPECT_EQ(sheet.value("deuda_todo"), Decimal("24.2")) << "of the note, not of each sale that points to it";
    press(Key::F4);
    answerMessage(1, "nada que imprimir");
    press(Key::F3);
    lsi_ticket = lsi_listados = "";
}
