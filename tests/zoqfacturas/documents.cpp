/*
 * Checks numbers, amounts, payments and due dates of delivery notes and invoices against the
 * database. Each test makes sales with sell(), hands their keys to add() or f_multifactura(), and
 * reads the resulting rows back as one line of text. A delivery note has no number; when add()
 * turns it into an invoice it keeps its key and takes the next number from the counter in empresa.
 * Several tests therefore look at that counter too, since a refused or undone document must not
 * use up a number.
 */
#include "selling.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"

TEST(Document, SaysWhatWasChargedToTheCent) {
    // The amount delivered is what was kept, not what was handed over: 100 paid for 22.88 gives
    // 22.88. A discount on the whole sale lowers the header only: 12.10 less 2 is 10.10, of which
    // 8.35 is net, while the line keeps 10 and 2.1. On account, 110 + 12.1 + 1.92 = 124.02 less 2
    // paid leaves 122.02, due in two parts of 61.01. In the last case the net amount comes from
    // the line's total, 50 / 1.21 = 41.32; a unit price rounded to 0.41 would give 41.
    const struct { const char *what; str_venta sale; QList<SoldLine> lines; QString head, taxes, due; } cases[] = {
        {"paid", {.cliente = {2, 1}, .pago = 100}, {{"00001", "2", "10"}, {"00003", "1"}},
         "F1 19 22.88 22.88 0 3", "19 3.88 0", ""},
        {"a discount on the whole sale", {.cliente = {2, 1}, .descuento = 2, .pago = Decimal("10.1")}, {{"00001", "1"}},
         "F1 8.35 10.1 10.1 2 3", "10 2.1 0", ""},
        {"with surcharge and on account, for 30 and 60 days", {.cliente = {3, 1}, .recargo = true, .forpa_pk = 4, .pag_term_pk = 3,
                                                               .pago = 2}, {{"00001", "1"}, {"00003", "100"}},
         "F1 110 124.02 2 0 2", "110 12.1 1.92", "61.010 61.010"},
        {"goods that came back", {.cliente = {2, 1}, .tipov_pk = DEVOLUCION}, {{"00001", "-2"}},
         "R1 -20 -24.2 -24.2 0 3", "-20 -4.2 0", ""},
        {"many things for little", {.cliente = {2, 1}, .pago = 50}, {{"00002", "100", "0", "0.5"}},
         "F1 41.32 50 50 0 3", "41.32 8.68 0", ""},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.what);
        // The counters go back to 1 so that every case can expect F1 or R1. Rows of earlier cases
        // stay, which is why the queries are limited to the new document's key.
        sqlca.exec("UPDATE empresa SET emp_fact_num = 1, emp_abo_num = 1");
        const long sale = sell(c.sale, c.lines);
        const long document = nvo_fac().add({sale, 1}, FACTURA);
        const QString key = QString(" WHERE fracab_pk = %1 AND fracab_alm = 1").arg(document);
        EXPECT_EQ(one("SELECT fracab_num, fracab_bruto, fracab_importe, fracab_entregado, fracab_dto_glob, estfra_pk FROM fra_cab" + key),
                  c.head);
        EXPECT_EQ(one("SELECT sum(fradet_importe), sum(fradet_impiva), sum(fradet_imprec) FROM fra_det" + key), c.taxes);
        EXPECT_EQ(one("SELECT group_concat(vf_importe ORDER BY vf_fecha SEPARATOR ' ') FROM vf_vencimiento" + key), c.due);
        EXPECT_EQ(nvo_fac().f_dame_factura_pk({sale, 1}), (ShopKey {document, 1}));
    }
}

TEST(Document, IsOneForEachSale) {
    const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "1"}});
    const long note = nvo_fac().add({sale, 1}, ALBARAN);
    // The blank in front is the empty number of a delivery note.
    EXPECT_EQ(one("SELECT fracab_num, fracab_tipo FROM fra_cab"), " 1");
    EXPECT_EQ(one("SELECT ven_pk, venca_alm FROM fra_det"), QString("%1 1").arg(sale));
    // The note becomes an invoice under the same key. Asking again changes nothing, and an invoice
    // does not turn back into a note.
    for (const long kind : {ALBARAN, FACTURA, FACTURA, ALBARAN}) EXPECT_EQ(nvo_fac().add({sale, 1}, kind), note);
    EXPECT_EQ(one("SELECT count(*), max(fracab_num), max(fracab_tipo) FROM fra_cab"), "1 F1 2");
    EXPECT_EQ(one("SELECT count(*), (SELECT emp_fact_num FROM empresa) FROM fra_det"), "1 2");

    EXPECT_EQ(nvo_fac().add({sale, 2}, FACTURA), -1);              // another shop's
    // The sale is still there but its document is gone: add() refuses to make a new one, and the
    // counter stays at 2.
    sqlca.exec("DELETE FROM fra_cab");
    EXPECT_EQ(nvo_fac().add({sale, 1}, FACTURA), -1);
    EXPECT_EQ(one("SELECT emp_fact_num FROM empresa"), "2");
}

// Returns count in emp_abo_num and leave emp_fact_num alone. The delivery note made first takes no
// number, so the counter moves by one only.
TEST(Document, OfGoodsThatCameBackHasANumberOfItsOwnSeries) {
    const long back = sell({.cliente = {2, 1}, .tipov_pk = DEVOLUCION}, {{"00001", "-1"}});
    nvo_fac().add({back, 1}, ALBARAN);
    nvo_fac().add({back, 1}, FACTURA);
    EXPECT_EQ(one("SELECT fracab_num, emp_fact_num, emp_abo_num FROM fra_cab, empresa"), "R1 1 2");
}

TEST(Document, NumbersHaveNoGaps) {
    const str_venta bought {.cliente = {2, 1}, .pago = 100};
    const long first = sell(bought, {{"00001", "1"}});
    const long second = sell(bought, {{"00002", "1"}});
    // A callback that answers anything but 0 makes save() undo its work, here with 10085 after the
    // invoice was made. The counter must go back along with the row: the next invoice, for the
    // other sale, gets 125 again.
    sqlca.exec("UPDATE empresa SET emp_fact_num = 125, emp_fact_suf = '/26', emp_acceso = '2026-01-01'");
    // The sale is undone with its invoice
    EXPECT_FALSE(sqlca.save([&] { return nvo_fac().add({first, 1}, FACTURA) > 0 ? 10085 : 0; }));
    EXPECT_EQ(one("SELECT count(*) FROM fra_cab"), "0");
    nvo_fac().add({second, 1}, FACTURA);
    nvo_fac().add({first, 1}, FACTURA);
    EXPECT_EQ(one("SELECT group_concat(fracab_num ORDER BY fracab_pk) FROM fra_cab"), "F125/26,F126/26");
    EXPECT_EQ(one("SELECT date(emp_acceso) FROM empresa"), "01/01/2026") << "other shops must not receive this one's counters";
}

// Five tills make 20 sales each, every sale and its invoice in one save(). Each till returns how
// many of them failed. With 100 rows, 100 different numbers and 100 as the highest, there can be
// neither a gap nor a duplicate.
TEST(Document, NumbersOfSeveralTillsAtOnceFollowEachOther) {
    const auto tills = openTills(5, [](int till) {
        const char *article = till % 2 ? "00002" : "00001";
        int failed = 0;
        for (int n = 0; n < 20; ++n)
            failed += !sqlca.save([&] {
                // Neighbouring tills begin with different articles but all go on to 00003, so they
                // meet at that article as well as at the invoice counter.
                const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{article, "1"}, {"00003", "1"}});
                return nvo_fac().add({sale, 1}, FACTURA) > 0 ? 0 : 10085;
            });
        return failed;
    });
    EXPECT_EQ(answers(tills), 0);
    EXPECT_EQ(one("SELECT count(*), count(DISTINCT fracab_num), max(CAST(substr(fracab_num, 2) AS INT)) FROM fra_cab"), "100 100 100");
}

TEST(Document, IsIssuedAndPaidAsChosen) {
    kernel->f_set_descriptor(FORMA_DE_PAGO, "2");
    // Without a default term, the invoice below is stored with pag_term_pk -1.
    kernel->f_set_descriptor(TERMINO_DE_PAGO, "");
    const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "1"}});
    const long other = sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "1"}});
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_fact_num) VALUES (2, 'OTRA', 7)");
    nvo_fac().add({sale, 1}, FACTURA);
    EXPECT_EQ(one("SELECT fracab_num, forpa_pk, pag_term_pk FROM fra_cab"), "F1 2 -1");
    // Data given explicitly win over the settings and are written back to the sale as well.
    // Company 2 counts for itself, from 7.
    nvo_fac().add({other, 1}, FACTURA, {.emp_pk = 2, .forpa_pk = 4, .pag_term_pk = 3});
    EXPECT_EQ(one("SELECT fracab_num, forpa_pk, pag_term_pk FROM fra_cab ORDER BY fracab_pk DESC LIMIT 1"), "7 4 3");
    EXPECT_EQ(one(QString("SELECT emp_pk, forpa_pk, pag_term_pk FROM ventas_cab WHERE ven_pk = %1").arg(other)), "2 4 3");
    EXPECT_EQ(nvo_fac().f_dame_empresa_factura(nvo_fac().f_dame_factura_pk({other, 1})), 2);

    const long noted = sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "1"}});
    nvo_fac().add({noted, 1}, ALBARAN);
    // Company 2 is asked for, but the note was issued by the first company, so the invoice gets
    // that one's second number.
    nvo_fac().add({noted, 1}, FACTURA, {.emp_pk = 2});
    EXPECT_EQ(one("SELECT fracab_num FROM fra_cab ORDER BY fracab_pk DESC LIMIT 1"), "F2")
        << "who issued the delivery note issues its invoice";
}

TEST(Invoice, OfSeveralSalesTakesTheirDeliveryNotes) {
    const str_venta onAccount {.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 2, .pago = 10},
        paid {.cliente = {2, 1}, .tarjeta = Decimal("24.2")};
    const QList<ShopKey> sales {{sell(onAccount, {{"00001", "1"}, {"00001", "1"}}), 1}, {sell(paid, {{"00002", "1"}}), 1}};
    nvo_fac().add({sales[0].pk, 1}, ALBARAN);
    // Adds a later payment of 5 to the 10 paid at the sale. With 24.2 by card for the other sale
    // this makes the 39.2 delivered below; the rest of 48.4, 9.2, falls due in two parts of 4.6.
    nvo_fac().f_actualiza_factura({sales[0].pk, 1}, 5);
    // One sale has a delivery note and the other has no document. Afterwards there is a single
    // header, and both sales point to it.
    const long invoice = nvo_fac().f_multifactura(sales, {.forpa_pk = 2, .pag_term_pk = 3});
    EXPECT_EQ(one("SELECT count(*), fracab_pk, fracab_num, fracab_bruto, fracab_importe, fracab_entregado, estfra_pk, forpa_pk"
                  " FROM fra_cab"),
              QString("1 %1 F1 40 48.4 39.2 2 2").arg(invoice));
    EXPECT_EQ(one("SELECT group_concat(ven_pk ORDER BY fradet_pk) FROM fra_det"), QString("%1,%1,%2").arg(sales[0].pk).arg(sales[1].pk));
    EXPECT_EQ(one("SELECT group_concat(vf_importe) FROM vf_vencimiento"), "4.600,4.600");
    for (const ShopKey &sale : sales) EXPECT_EQ(nvo_fac().f_dame_factura_pk({sale.pk, 1}), (ShopKey {invoice, 1}));

    // Three refusals: a sale already invoiced, sales of different customers, and an empty list.
    // None may leave a row, use a number or tie the third sale to a document.
    const long third = sell(paid, {{"00002", "1"}});
    const long strangers = sell({.cliente = {3, 1}, .pago = 100}, {{"00002", "1"}});
    EXPECT_EQ(nvo_fac().f_multifactura({{third, 1}, sales[0]}), -1) << "it has been invoiced";
    EXPECT_EQ(nvo_fac().f_multifactura({{third, 1}, {strangers, 1}}), -1);
    EXPECT_EQ(nvo_fac().f_multifactura({}), -1);
    EXPECT_EQ(one("SELECT count(*), (SELECT emp_fact_num FROM empresa) FROM fra_cab"), "1 2");
    EXPECT_FALSE(nvo_fac().f_dame_factura_pk({third, 1}));
}

TEST(Invoice, IsNeverDeleted) {
    const str_venta onAccount {.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 2};
    const long noted = sell(onAccount, {{"00001", "1"}});
    const long invoiced = sell(onAccount, {{"00002", "1"}});
    nvo_fac().add({noted, 1}, ALBARAN);
    nvo_fac().add({invoiced, 1}, FACTURA);
    kernel->f_set_descriptor(ABONO_DELANTE, "AB");
    kernel->f_set_descriptor(ABONO_NUMERO, "0007");
    kernel->f_set_descriptor(ABONO_DETRAS, "/26");
    // Deleting works for the delivery note and is refused for the invoice, so the expected result
    // is whether the sale is the noted one.
    for (const long sale : {noted, invoiced})
        EXPECT_EQ(nvo_fac().f_borra_factura(nvo_fac().f_dame_factura_pk({sale, 1})), sale == noted);
    // An invoice is cancelled by a credit note instead: its row and number stay, while the
    // delivered amount becomes 0 and its due dates go. The number is put together from three
    // settings, and the middle one is then counted up without its leading zeros, from 0007 to 8.
    EXPECT_TRUE(nvo_fac().f_abona_factura(nvo_fac().f_dame_factura_pk({invoiced, 1})));
    EXPECT_EQ(one("SELECT count(*), fracab_num, fracab_entregado, estfra_pk, abo_numero FROM fra_cab JOIN abo_abono USING (abo_pk)"),
              "1 F1 0 1 AB0007/26");
    EXPECT_EQ(kernel->f_get_descriptor(ABONO_NUMERO), "8");
    EXPECT_EQ(one("SELECT count(*) FROM vf_vencimiento"), "0");
    EXPECT_FALSE(nvo_fac().f_dame_factura_pk({noted, 1}));
    // An unknown key gives false and must not leave a credit note behind.
    EXPECT_FALSE(nvo_fac().f_abona_factura({99, 1}));
    EXPECT_EQ(one("SELECT count(*) FROM abo_abono"), "1");
}

TEST(Document, AddsUpToWhatWasPaid) {
    // 8.99 less 0.99 is 8.00, split into 6.61 and 1.39, which add up again exactly. Two such sales
    // give 13.22 net and 16 in all, while their lines still show the undiscounted 7.43 and 1.56
    // each.
    const str_venta reduced {.cliente = {2, 1}, .descuento = Decimal("0.99"), .pago = 8};
    const long first = sell(reduced, {{"00002", "1", "0", "8.99"}});
    const long second = sell(reduced, {{"00002", "1", "0", "8.99"}});
    EXPECT_EQ(one("SELECT venca_importe, venca_base, venca_impiva FROM ventas_cab"), "8.99 6.61 1.39");
    EXPECT_EQ(venta->f_desglose_iva({first, 1}), QStringList("21 % IVA de 6,61  1,39"));
    nvo_fac().f_multifactura({{first, 1}, {second, 1}});
    EXPECT_EQ(one("SELECT fracab_bruto, fracab_importe, fracab_dto_glob FROM fra_cab"), "13.22 16 1.98") << "what each of them came to";
    EXPECT_EQ(one("SELECT sum(fradet_importe), sum(fradet_impiva) FROM fra_det"), "14.86 3.12") << "the lines keep their prices";

    // The same check at another rate: 19.90 / 1.04 is 19.13, and the tax of 0.77 is what is
    // missing to 19.90.
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 4");
    const long book = sell({.cliente = {2, 1}, .pago = 50}, {{"00002", "1", "0", "19.9"}});
    const long invoice = nvo_fac().add({book, 1}, FACTURA);
    EXPECT_EQ(one(QString("SELECT venca_base, venca_impiva FROM ventas_cab WHERE ven_pk = %1").arg(book)), "19.13 0.77");
    EXPECT_EQ(one(QString("SELECT fradet_importe, fradet_impiva FROM fra_det WHERE fracab_pk = %1").arg(invoice)), "19.13 0.77");
}
