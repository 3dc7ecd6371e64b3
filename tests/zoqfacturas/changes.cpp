/*
 * Gives sales to another customer and checks what becomes of their amounts, documents, due dates
 * and cash. Quedan keeps the amounts, while Siguen works them out again for the new customer. A
 * delivery note is changed along with its sale; an invoice stays with the old customer, is
 * cancelled by a credit note, and the sale gets a new one. The usual article costs 20, which is
 * 24.20 with tax and 25.24 with the surcharge of customer 3. Most tests compare whole rows as
 * text, so the order of columns in the queries matters.
 */
#include "selling.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/cambiar_cliente.h"
#include <QTemporaryDir>

using enum nvo_ventas::Importes;

// Number, net amount, total, paid and state. A delivery note has no number here, hence the blank
// at the start of the expected texts.
static const QString head = "SELECT fracab_num, fracab_bruto, fracab_importe, fracab_entregado, estfra_pk FROM fra_cab";
static const QString lines = "SELECT group_concat(fradet_importe, ' ', fradet_impiva, ' ', fradet_imprec ORDER BY fradet_pk) FROM fra_det";
static const QString due = "SELECT group_concat(vf_importe, ' ', vf_pagado, ' ', vfe_pk ORDER BY vf_pk) FROM vf_vencimiento";

TEST(ChangedSale, TakesItsDeliveryNoteWithIt) {
    // 10 and 5 after the discount make 15, or 18.15 with tax. Of that 10 is paid, and the
    // remaining 8.15 falls due in two parts, 4.08 and 4.07.
    const long sale = sell({.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 3, .pago = 10}, {{"00001", "1"}, {"00001", "1", "50"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    const QString keys = one("SELECT min(fradet_pk), max(fradet_pk) FROM fra_det");
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);         // the customer alone
    EXPECT_EQ(one(head), " 15 18.15 10 2");
    EXPECT_EQ(one(due), "4.080 0.000 1,4.070 0.000 1");

    // Two lines of 10 with 2.10 tax and 0.52 surcharge make 25.24. Less the 10 paid, two parts of
    // 7.62 remain.
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0);         // his prices: no discount, and the surcharge
    EXPECT_EQ(one(head), " 20 25.24 10 2");
    EXPECT_EQ(one(lines), "10.000 2.100 0.520,10.000 2.100 0.520");
    // The lines keep their keys: they are changed in place, not deleted and written again.
    EXPECT_EQ(one("SELECT min(fradet_pk), max(fradet_pk) FROM fra_det"), keys);
    EXPECT_EQ(one(due), "7.620 0.000 1,7.620 0.000 1");

    sqlca.exec("DELETE FROM fra_cab");           // a sale whose document is gone still changes
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {2, 1}, Siguen), 0);
}

TEST(ChangedSale, CreditsWhatHadBeenPaidTooMuch) {
    const long sale = sell({.cliente = {3, 1}, .recargo = true, .pago = 50}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    EXPECT_EQ(one(head), " 20 25.24 25.24 3");
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 10");       // what was sold before keeps its rate
    // 24.20 still has 21 % in it. The 25.24 already paid stays on the note, so 1.04 is in the
    // customer's favour.
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {2, 1}, Siguen), 0);
    EXPECT_EQ(one(head), " 20 24.2 25.24 3");
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0);         // dearer again
    // The credit of 1.04 covers the higher price, so nothing more is collected: the drawer has its
    // first 100 and 25.24.
    EXPECT_EQ(one(head), " 20 25.24 25.24 3");
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), Decimal("125.24"));
}

TEST(ChangedSale, WithoutADocumentIsCollectedInTheOpenSession) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    // The drawer began with 100 and took 24.20. Once it is closed, the difference of 1.04 has no
    // session to go to, and the sale must stay as it was.
    ASSERT_EQ(gnvo_caja->f_cerrarcaja(1, {.esperado = Decimal("124.2")}), 0);
    EXPECT_NE(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0) << "nowhere to book it";
    EXPECT_EQ(one("SELECT cli_pk, venca_importe FROM ventas_cab"), "2 24.2");
    ASSERT_EQ(gnvo_caja->f_abrircaja(100), 0);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0);
    // The sale gets its new total but keeps the cash it brought in. The missing 1.04 is a separate
    // payment that names the sale in its remarks.
    EXPECT_EQ(one("SELECT cli_pk, venca_importe, venca_efectivo FROM ventas_cab"), "3 25.24 24.2");
    EXPECT_EQ(one("SELECT tipov_pk, venca_importe, venca_efectivo, venca_obs FROM ventas_cab ORDER BY ven_pk DESC LIMIT 1"),
              QString("2 0 1.04 Venta origen: %1 - Mercería Luna, S.L.").arg(sale));
    // The closed session must not change afterwards; the 1.04 belongs to the open one.
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), Decimal("124.2"));
    EXPECT_EQ(gnvo_caja->f_resumencaja({gi_numcaja, 1}).en_caja(), Decimal("101.04"));
    str_venta viewed;
    DataStore its("dw_ventadetalle");
    ASSERT_TRUE(venta->f_cargar_venta({sale, 1}, viewed, its, Cargar::Ver));
    // The sale shown again has to count that payment too: 24.20 and 1.04 cover 25.24, so there is
    // no change to show.
    cal->suma(its, viewed);
    EXPECT_EQ(viewed.a_cuenta, Decimal("1.04"));
    EXPECT_EQ(viewed.cambio, 0) << "nothing is missing";
}

TEST(ChangedSale, KeepsTheCustomerWhomTheAccountantKnows) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    const long owed = sell({.cliente = {2, 1}}, {{"00002", "1"}});
    const long receipt = sell({.pago = 50}, {{"00002", "1"}});
    const long note = nvo_fac().add({owed, 1}, ALBARAN);
    const long payment = venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = {note, 1}, .efectivo = 5});
    // Marks as passed on to the accountant one sale itself, the payment for another and the
    // receipt. A marked payment is enough to hold its sale back.
    sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1 WHERE ven_pk IN (?, ?, ?)", sale, payment, receipt);
    for (const long kept : {sale, owed}) EXPECT_NE(venta->f_cambiar_cliente({kept, 1}, {3, 1}, Quedan), 0);
    EXPECT_EQ(one("SELECT group_concat(cli_pk ORDER BY ven_pk) FROM ventas_cab"), "2,2,1,2");
    EXPECT_TRUE(f_cambiar_cliente({receipt, 1}, {3, 1})) << "he wants an invoice after all, over what the accountant has";
    // Only the customer of the receipt changes, not what was booked.
    EXPECT_EQ(one("SELECT group_concat(venca_importe ORDER BY ven_pk) FROM ventas_cab"), "24.20,24.20,24.20,0.00");
    answerMessage(1, "contabilidad");
    EXPECT_FALSE(f_cambiar_cliente({sale, 1}, {3, 1}));
}

TEST(ChangedSale, LeavesTheWalkInCustomerNoInvoiceAndNoDebt) {
    const long paid = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    const long owed = sell({.cliente = {2, 1}}, {{"00002", "1"}});
    nvo_fac().add({paid, 1}, FACTURA);
    nvo_fac().add({owed, 1}, ALBARAN);
    // Customer 1 is the walk-in customer. He can't take over an invoice, nor a delivery note that
    // is still owed; once its 24.20 is paid, the note may go to him.
    EXPECT_EQ(venta->f_cambiar_cliente({paid, 1}, {1, 1}, Quedan), 11380);
    EXPECT_EQ(venta->f_cambiar_cliente({owed, 1}, {1, 1}, Quedan), 421);
    nvo_fac().f_actualiza_factura({owed, 1}, Decimal("24.2"));
    EXPECT_EQ(venta->f_cambiar_cliente({owed, 1}, {1, 1}, Quedan), 0);
}

TEST(ChangedSale, StaysWithItsCustomerOnceItsDocumentHasBeenUndoneInPart) {
    for (const long kind : {ALBARAN, FACTURA})
        for (const int paid : {0, 100}) {
            // Tries both kinds of document, unpaid and fully paid, as 100 is more than the 36.30
            // they cost.
            const long sale = sell({.cliente = {2, 1}, .pago = paid}, {{"00002", "1"}, {"00001", "1"}});
            nvo_fac().add({sale, 1}, kind);
            const long back = bringBack(sale);
            EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 15698) << kind << paid;
            const Mensaje refused = venta->f_cambiar_cliente({back, 1}, {3, 1}, Quedan);
            // The return of an invoiced sale is refused like the sale itself. With a delivery note
            // it depends on the payment: a paid sale lets its return go, an unpaid one doesn't.
            EXPECT_EQ(refused, kind == FACTURA ? 15698 : paid ? 0 : 15697) << kind << paid;      // it may have paid his debt
        }
}

TEST(ChangedSale, WithoutADocumentKeepsTheAmountsAtWhichSomethingCameBack) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}, {"00001", "1"}});
    bringBack(sale);
    // No reply is queued, so a question here would be unexpected. The total stays at 30 plus 21 %,
    // 36.30.
    EXPECT_TRUE(f_cambiar_cliente({sale, 1}, {3, 1})) << "without a question";
    EXPECT_EQ(one("SELECT cli_pk, venca_importe FROM ventas_cab ORDER BY ven_pk LIMIT 1"), "3 36.3");
    EXPECT_EQ(one("SELECT count(*) FROM ventas_cab"), "2") << "nothing is collected";
}

TEST(ChangedSale, TakesAlongWhatHasComeBackOfIt) {
    const long receipt = sell({.pago = 50}, {{"00002", "1"}, {"00001", "1"}});
    // Brings one article back and then undoes that return, which makes a chain of three sales.
    // They have to change customer together.
    bringBack(bringBack(receipt, {{"00001", "1"}}));
    EXPECT_TRUE(f_cambiar_cliente({receipt, 1}, {2, 1}));
    EXPECT_EQ(one("SELECT group_concat(cli_pk) FROM ventas_cab"), "2,2,2");
    // Marks the two later sales but not the receipt. That is enough to refuse the change.
    sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1 WHERE ven_pk > ?", receipt);
    EXPECT_EQ(venta->f_cambiar_cliente({receipt, 1}, {3, 1}, Quedan), 15500) << "the accountant has the returns under her name";
}

TEST(ChangedSale, OnAccountIsPaidAsItsNewCustomerPays) {
    const QString terms = "SELECT cab.forpa_pk, cab.pag_term_pk, fra_cab.forpa_pk, fra_cab.pag_term_pk,"
                          " (SELECT count(*) FROM vf_vencimiento WHERE vf_vencimiento.fracab_pk = cab.fracab_pk)"
                          " FROM ventas_cab cab JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE ven_pk = %1";
    // The text has the form of payment and the term of the sale, the same two of its document, and
    // the number of due dates. What is still owed takes the terms of the new customer, 4 and 3
    // with two dates. A sale paid in full, or a customer without a term, leaves 1 and 1.
    const struct { int paid; long kind; bool known; const char *left; } cases[] = {
        {10, ALBARAN, true, "4 3 4 3 2"}, {10, FACTURA, true, "4 3 4 3 2"}, {50, ALBARAN, true, "1 1 1 1 0"},
        {10, ALBARAN, false, "1 1 1 1 1"}};
    for (const auto &c : cases) {
        sqlca.exec("UPDATE clientes SET pag_term_pk = ? WHERE cli_pk = 3", c.known ? Value(3) : Value());
        const long sale = sell({.cliente = {2, 1}, .forpa_pk = 1, .pag_term_pk = 1, .pago = c.paid}, {{"00002", "1"}});
        nvo_fac().add({sale, 1}, c.kind);
        EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
        EXPECT_EQ(one(terms.arg(sale)), c.left) << c.paid << c.kind << c.known;
    }
}

TEST(ChangedSale, OwesNothingForGoodsThatNeverCameBack) {
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    // The goods come to -24.20 and the discount of -2.42 takes a tenth off, so -21.78 was paid
    // back.
    const long back = sell({.cliente = {2, 1}, .tipov_pk = DEVOLUCION, .descuento = Decimal("-2.42")}, {{"00002", "-1"}});
    const long note = nvo_fac().add({back, 1}, ALBARAN);
    EXPECT_EQ(one(head), " -18 -21.78 -21.78 3") << "10 % less than was paid for them";
    DataStore its("dw_facturadetalle");
    its.retrieve({}, Where().add("fra_det.fracab_pk = ?", note));
    // A quantity of 0 says that the goods didn't come back. The discount has to go with them, or
    // the total would not be 0. What was paid out stays on the note.
    its.setItem(1, "fra_det_fradet_cantidad", 0);
    EXPECT_EQ(venta->f_corregir_albaran({back, 1}, its, {}), 0);
    EXPECT_EQ(one(head), " 0 0 -21.78 2");
}

TEST(ChangedSale, TakesAWholeDiscountThatIsMoreThanTheNextCustomerPays) {
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    for (const long kind : {0L, FACTURA}) {
        // With the discount 0.24 of 25.24 is left to pay. Customer 2 would pay 24.20, which is
        // less than the discount of 25, so the total stops at 0 and doesn't become negative.
        const long sale = sell({.cliente = {3, 1}, .recargo = true, .descuento = 25, .pago = 50}, {{"00002", "1"}});
        if (kind) nvo_fac().add({sale, 1}, kind);
        EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {2, 1}, Siguen), 0);
        nvo_fac().add({sale, 1}, FACTURA);
        // The latest document is read because changing an invoiced sale makes a new one. The 0.24
        // remains there as paid; the sale without a document hands none over.
        EXPECT_EQ(one("SELECT fracab_importe, fracab_entregado FROM fra_cab ORDER BY fracab_pk DESC LIMIT 1"), kind ? "0 0.24" : "0 0");
    }
}

TEST(ChangedSale, TakesAlongWhatWasCollectedForTheChangeBefore) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    // Collects 1.04 in a sale of its own, with the next number. The second change has to take both
    // along: 24.20 and 1.04 are the 25.24 checked below.
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {2, 1}, Quedan), 0);
    EXPECT_EQ(one("SELECT sum(venca_efectivo), min(cli_pk), max(cli_pk) FROM ventas_cab"), "25.24 2 2");
    // The number after the sale is that payment. It follows its sale and can't be changed alone.
    EXPECT_EQ(venta->f_cambiar_cliente({sale + 1, 1}, {3, 1}, Quedan), 15696) << "it can't leave its sale";
    EXPECT_EQ(venta->f_reabrir_venta(sale).aviso, NO_REABIERTA) << "it would be collected again";
    sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1 WHERE ven_pk <> ?", sale);
    EXPECT_NE(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0) << "the accountant has some of it under his name";
}

TEST(ChangedSale, LeavesWhatWasCollectedForTheSameNumberInAnotherShop) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    // Shop 2 has a sale with the same number, and its payment 900 is tied to it by the remark
    // alone. The shop must therefore be compared as well as the number.
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, cli_pk, cli_alm, tipov_pk, venca_importe, venca_efectivo, venca_obs) VALUES"
               " (?, 2, 2, 1, 1, 24.2, 23.16, ''), (900, 2, 2, 1, 2, 0, 1.04, concat('Venta origen: ', ?, ' - Luna'))", sale, sale);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    EXPECT_EQ(one("SELECT group_concat(cli_pk ORDER BY venca_alm, ven_pk) FROM ventas_cab"), "3,2,2");
    // Now the sale of shop 2 changes, and payment 900 goes with it.
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 2}, {3, 1}, Quedan), 0);
    EXPECT_EQ(one("SELECT group_concat(cli_pk ORDER BY venca_alm, ven_pk) FROM ventas_cab"), "3,3,3");
}

/// The documents of a customer: number, amount and what has been paid of it.
static QString documents(long customer) {
    // The pair of key and shop identifies a document. Its customer is taken from the sales that
    // belong to it.
    return one(QString("SELECT group_concat(concat_ws(' ', fracab_num, fracab_importe, fracab_entregado) ORDER BY fracab_pk) FROM fra_cab"
                       " WHERE (fracab_pk, fracab_alm) IN (SELECT fracab_pk, fracab_alm FROM ventas_cab WHERE cli_pk = %1)").arg(customer));
}

TEST(InvoicedSale, GoesToAnotherCustomerWithAnInvoiceOfHisOwn) {
    const long sale = sell({.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 3, .pago = 10}, {{"00002", "2"}});
    const long invoice = nvo_fac().add({sale, 1}, FACTURA);
    const long payment = venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = {invoice, 1}, .efectivo = 5});
    // Books the payment of 5 on the invoice, which then has 15 of its 48.40 paid.
    nvo_fac().f_actualiza_factura({sale, 1}, 5);
    // Stock and drawer are noted before the change. The credit note and the new invoice move
    // neither goods nor cash, so both must be the same afterwards.
    const QString stock = one("SELECT art_stock_actual FROM articulos WHERE art_pk = 2");
    const Decimal drawer = gnvo_caja->f_resumencaja({1, 1}).en_caja();

    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    // The old invoice and its credit note are each settled in full and add up to 0. The 15 really
    // paid moves to the new invoice, which leaves 33.40 due.
    EXPECT_EQ(documents(2), "F1 48.40 48.40,R1 -48.40 -48.40");
    EXPECT_EQ(documents(3), "F2 48.40 15.00");
    EXPECT_EQ(one("SELECT sum(vf_importe - vf_pagado) FROM vf_vencimiento"), "33.4");
    EXPECT_EQ(one(QString("SELECT cli_pk FROM ventas_cab WHERE ven_pk = %1").arg(payment)), "3");
    EXPECT_EQ(one("SELECT art_stock_actual FROM articulos WHERE art_pk = 2"), stock);
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), drawer);
    str_venta old;
    DataStore left("dw_ventadetalle");
    // The lowest number left on the old invoice is the copy that keeps it. All its goods count as
    // returned, so no line is offered for another return.
    venta->f_cargar_venta({sqlca.value("SELECT min(ven_pk) FROM ventas_cab WHERE fracab_pk = ?", invoice).toLong(), 1}, old, left);
    EXPECT_EQ(left.rowCount(), 0) << "it can't come back twice";
}

TEST(InvoicedSale, PrintsItsNewInvoice) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, FACTURA);
    // The one question expected is about printing, since the prices are settled by the last
    // argument. The PDF is then read as text to find the new number.
    answerMessage(1, "Su nueva factura es la F2.\n\n¿Desea imprimirla?");
    EXPECT_TRUE(f_cambiar_cliente({sale, 1}, {3, 1}, {}, Precios::Iguales));
    EXPECT_TRUE(runProgram("pdftotext", {lastPdf(), "-"}).output.contains("F2"));
}

TEST(InvoicedSale, IsCreditedWithTheFaultyGoodsInIt) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}, {"00001", "1", "50"}});
    // Marks the half-priced line with kind 2. The credit note has to include it: 20 and 5 with tax
    // are 30.25.
    sqlca.exec("UPDATE ventas_det SET tdet_pk = 2 WHERE art_pk = 1");          // that's why it cost half
    nvo_fac().add({sale, 1}, FACTURA);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    EXPECT_EQ(documents(2), "F1 30.25 30.25,R1 -30.25 -30.25");
}

TEST(InvoicedSale, BreaksNothingASecondTime) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}, {"00001", "1", "100"}});
    sqlca.exec("UPDATE ventas_det SET tdet_pk = 3 WHERE art_pk = 1");
    nvo_fac().add({sale, 1}, FACTURA);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    // The copy and the credit add lines to the table. Whatever they add, the quantities of kind 3
    // must still sum to 1, as before the change.
    EXPECT_EQ(one("SELECT sum(vendet_cant) FROM ventas_det WHERE tdet_pk = 3"), "1");
}

TEST(InvoicedSale, LeavesItsMonthAndItsSellerAsTheyWere) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, FACTURA);
    // An earlier day and another seller make it visible where each new row takes its date and
    // seller from.
    sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2025-11-20', usu_pk = 2");
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Siguen), 0);
    const auto sales = [](const char *which) {
        return one(QString("SELECT group_concat(concat_ws(' ', cli_pk, fracab_num, venca_importe, usu_pk) ORDER BY venca_importe"
                           " SEPARATOR ', ') FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE venca_fecha %1").arg(which));
    };
    // The old month keeps its invoice. The credit and the new invoice are of today, yet still
    // belong to seller 2.
    EXPECT_EQ(sales("= '2025-11-20'"), "2 F1 24.20 2");
    EXPECT_EQ(sales("= curdate()"), "2 R1 -24.20, 3 F2 25.24");
    // The original sale, number 1, carries the new invoice, so the row left with F1 is the copy.
    EXPECT_EQ(one("SELECT fracab_num, ven_pk = 1 FROM fra_cab JOIN ventas_cab USING (fracab_pk, fracab_alm) WHERE cli_pk = 3"), "F2 1");
}

/// Neither the copy that keeps the old invoice nor its return has paid anything out, whoever leafs through the sales.
TEST(InvoicedSale, ThatWasGivenToAnotherCustomerHasNoChange) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, FACTURA);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    // The copy takes the number after the sale, and its return the one after that. Their totals
    // are 24.20 and -24.20, which is why the absolute value is compared.
    for (const long copy : {sale + 1, sale + 2}) {
        str_venta seen;
        DataStore its("dw_ventadetalle");
        ASSERT_TRUE(venta->f_cargar_venta({copy, 1}, seen, its, Cargar::Ver));
        cal->suma(its, seen);
        EXPECT_EQ(seen.total.abs(), Decimal("24.2"));
        EXPECT_EQ(seen.cambio, 0);
    }
}

TEST(InvoicedSale, LeavesTheOthersOfItsInvoiceUntilMoneyHasComeIn) {
    const long first = sell({.cliente = {2, 1}}, {{"00002", "1"}});
    const long second = sell({.cliente = {2, 1}}, {{"00002", "2"}});
    // One invoice covers both sales, 24.20 and 48.40. Each sale that leaves gets a credit note for
    // its own part and a new invoice, and F1 stays at 72.60.
    nvo_fac().f_multifactura({{first, 1}, {second, 1}});
    for (const long sale : {first, second}) EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    EXPECT_EQ(documents(2), "F1 72.60 72.60,R1 -24.20 -24.20,R2 -48.40 -48.40");
    EXPECT_EQ(documents(3), "F2 24.20 0.00,F3 48.40 0.00");

    const long owed = sell({.cliente = {2, 1}}, {{"00002", "1"}});
    const long paid = sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "2"}});
    nvo_fac().f_multifactura({{owed, 1}, {paid, 1}});
    // Once something has been paid on a shared invoice, neither sale can leave, not even the one
    // that is still owed.
    for (const long sale : {owed, paid}) EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 15699) << "whose money is it?";
}

TEST(InvoicedSale, TakesAlongWhatWasPaidTooMuch) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    // Adds 5 to a note that was already paid, so 29.20 stands against 24.20.
    nvo_fac().f_actualiza_factura({sale, 1}, 5);
    nvo_fac().add({sale, 1}, FACTURA);
    EXPECT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, Quedan), 0);
    EXPECT_EQ(documents(2), "F1 24.20 24.20,R1 -24.20 -24.20");
    // The credit note cancels just the 24.20 of the invoice. The 5 too many go with the sale to
    // the new customer.
    EXPECT_EQ(documents(3), "F2 24.20 29.20");
}

TEST(ReservedSale, IsPaidOnItsDocument) {
    // 4 of 24.20 is paid when the article is reserved, which leaves two parts of 10.10.
    const long sale = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .forpa_pk = 4, .pag_term_pk = 3, .pago = 4}, {{"00002", "1"}});
    const long note = nvo_fac().add({sale, 1}, ALBARAN);
    EXPECT_EQ(one(head), " 20 24.2 4 2");
    // Refers to the reserved sale by il_ven_pk and repeats in a_cuenta what was paid before. The
    // new 12 fills the first part, 10.10, and puts 1.90 on the second.
    str_venta payment {.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 12, .a_cuenta = 4, .il_ven_pk = sale};
    const long second = sell(payment, {{"00002", "1"}});
    EXPECT_EQ(one(head), " 20 24.2 16 2");
    EXPECT_EQ(one(due), "10.100 10.100 2,10.100 1.900 1");
    EXPECT_EQ(nvo_fac().f_dame_factura_pk({second, 1}), (ShopKey {note, 1}));

    payment.a_cuenta = 16;
    // 16 was paid before, so 8.20 is missing. Only that much may be booked, not the whole 20.
    payment.pago = 20;                           // of which he gets 11.80 back
    sell(payment, {{"00002", "1"}});
    EXPECT_EQ(one(head), " 20 24.2 24.2 3");
    EXPECT_EQ(one(due), "10.100 10.100 2,10.100 10.100 2");
    // Works the note out again from its sales. The payments carry the same article, and counting
    // it again would multiply the 20 of the single line.
    nvo_fac().f_actualiza_albaran({sale, 1});      // the payments have sold nothing
    EXPECT_EQ(one(head), " 20 24.2 24.2 3");
    EXPECT_EQ(one(lines), "20.000 4.200 0.000");
    // Taking 15 back empties the last part first, 10.10, and then takes 4.90 from the one before,
    // which keeps 5.20.
    nvo_fac().f_actualiza_factura({sale, 1}, -15);
    EXPECT_EQ(one(due), "10.100 5.200 1,10.100 0.000 1");
}
