/*
 * Checks what stands on receipts, vouchers and payment slips by printing them into PDF files and
 * reading the text back. The fixture sets up a folder that is both installation folder and PDF
 * folder, the shop's settings, and sale 7. A test then changes rows or settings, prints through
 * venta and looks for words in the newest PDF. The number of PDFs shows whether a call printed at
 * all; it grows through a test, so an expected count includes the earlier papers.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/programs.h"
#include "testing/folder.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/imprimir_venta.h"
#include "zoqventas/nvo_ventas.h"
#include <QDir>
#include <QTemporaryDir>

/// Sale 7 of a shirt with a discount and two coffees, which has given a voucher, and what stands on the papers about it.
class Papers : public testing::Test {
protected:
    // The amounts fit together: the shirt costs 12.10 less 10 % = 10.89, which is 9.00 net at 21 %
    // tax, and two coffees at 1.10 make 2.20, so the sale and its till entry are 13.09.
    void SetUp() override {
        setInstallationFolder(folder.path());
        setPdfFolder(folder.path());
        lsi_ticket = pdfPrinter;
        const std::pair<int, const char *> settings[] = {
            {TIENDA_NOMBRE, "Casa d'Ana"}, {DESPEDIDA_TICKET, "Hasta pronto"}, {VENDEDOR_EN_TICKET, "1"}, {CLIENTE_EN_TICKET, "1"},
            {DESGLOSE_EN_TICKET, "1"}, {EFECTIVO_EN_TICKET, "1"}, {TARJETA_EN_TICKET, "0"}, {CAMBIO_EN_TICKET, "1"}};
        for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_importe, venca_efectivo,"
                   " venca_valeout, venca_fecha, venca_hora)"
                   " VALUES (7, 1, 2, 2, 1, 1, 13.09, 13.09, 6.05, '2026-05-04', '18:05:09')");
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant, vendet_imp_unit, vendet_dto, vendet_unidad,"
                   " vendet_iva, vendet_importe)"
                   " VALUES (1, 7, 1, 1, 1, 12.1, 10, 9, 21, 10.89), (2, 7, 1, 3, 2, 1.1, 0, 1, 10, 2.2)");
        sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_importe, ven_pk, venca_alm)"
                   " VALUES (2, 1, 1, 3, 13.09, 7, 1)");
    }
    // lsi_ticket is no member of the fixture and would keep its value for later tests. A test that
    // sets lsi_facturas has to empty it itself.
    void TearDown() override { lsi_ticket = ""; }

    /// The words of the paper printed last.
    static QString paper() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    int papers() const { return int(QDir(folder.path()).entryList({"*.pdf"}).size()); }
    // simplified() in paper() turns blanks and line breaks into single spaces, so an expected
    // string may span columns and lines. The text comes from the last PDF, so check a paper before
    // printing the next.
    static void expect(const QStringList &words) {
        for (const QString &word : words) EXPECT_TRUE(paper().contains(word)) << qPrintable(word) << "\n" << qPrintable(paper());
    }
    static void expectNot(const QStringList &words) {
        for (const QString &word : words) EXPECT_FALSE(paper().contains(word)) << qPrintable(word);
    }
    // Puts a layout where printing finds it. ASSERT_TRUE leaves just this function: after a failed
    // copy the test goes on.
    void own(const QString &layout) {
        ASSERT_TRUE(QFile::copy(projectFolder() + "/resources/receipts/" + layout, folder.filePath(layout)));
    }

    QTemporaryDir folder;
};

TEST_F(Papers, TheReceiptSaysWhatTheShopWants) {
    EXPECT_EQ(venta->f_imprimir_ticket_ext({7, 1}, Decimal("6.91"), 20), 0);
    expectNot({"Telf", "CIF"});                  // which the shop hasn't said
    expect({"Casa d'Ana", "GARCÍA LÓPEZ, MARÍA", "00001 Camiseta 10,0 10,89 2,0 00003 Café Con Leche 2,20", "20,00", "6,91", "21,00",
            "Ruiz Mora, Ana", "Hasta pronto"});
    expectNot({"Tarjeta"});

    for (int setting : {DESGLOSE_EN_TICKET, VENDEDOR_EN_TICKET, CLIENTE_EN_TICKET, EFECTIVO_EN_TICKET, CAMBIO_EN_TICKET})
        kernel->f_set_descriptor(setting, "0");
    kernel->f_set_descriptor(TIENDA_NOMBRE, "Casa Nueva");                 // the next paper knows it
    kernel->f_set_descriptor(TALLAS, "1");           // sizes and colours have a receipt of their own
    EXPECT_EQ(venta->f_imprimir_ticket_ext({7, 1}, Decimal("6.91"), 20), 0);
    expect({"Casa Nueva", "Camiseta", "13,09"});
    expectNot({"GARCÍA", "IVA de", "Ruiz", "20,00", "6,91"});

    EXPECT_EQ(venta->f_imprimir_ticket_ext({99, 1}, 0, 0), 0);
    EXPECT_EQ(papers(), 2) << "a sale that isn't there prints nothing";
}

TEST_F(Papers, AShopMayLayOutItsOwn) {
    own("ticket.srd");
    // The copied layout shows in the wording: the customer's name is no longer in capitals, and
    // the unit price 12,10 stands before the article.
    EXPECT_EQ(venta->f_imprimir_ticket_ext({7, 1}, Decimal("6.91"), 20), 0);
    expect({"Casa d'Ana", "García López, María", "(12,10) Camiseta 10,0 10,89", "Total 13,09 €", "20,00", "6,91", "21 % IVA de 9,00 1,89",
            "10 % IVA de 2,00 0,20", "Ruiz Mora, Ana", "Hasta pronto", "04/05/2026", "18:05"});
    expectNot({"Tarjeta"});

    QFile broken(folder.filePath("ticket.srd"));
    // WriteOnly truncates the good copy, and the new text breaks off inside a name. Printing then
    // returns 11291 and makes no PDF, so the count stays at 1.
    ASSERT_TRUE(broken.open(QFile::WriteOnly));
    broken.write("table(column=(name=caja type=char(60)) text(name=");
    broken.close();
    EXPECT_EQ(venta->f_imprimir_ticket_ext({7, 1}, 0, 20), 11291);
    EXPECT_EQ(papers(), 1);
    EXPECT_TRUE(fileExists("errorlog.txt")) << "where it says what is wrong with the layout";
}

TEST_F(Papers, TaxesAreThoseThatWereCharged) {
    // 11.358 is 9 net + 1.89 tax at 21 % + 0.468 surcharge at 5.2 %.
    sqlca.exec("UPDATE ventas_det SET vendet_requiv = 5.2, vendet_importe = 11.358 WHERE vendet_pk = 1");
    // The breakdown goes by vendet_iva in the lines of the sale, so a new rate in the family must
    // not change it.
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 4");        // since then
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant, vendet_iva, vendet_importe)"
               " VALUES (3, 7, 1, 3, 0.333, 4, 0.366), (4, 7, 1, 3, 1, 0, 0)");
    // The parts add up to the rounded total: 11.358 + 2.2 + 0.366 = 13.924, thus 13.92. Rounded
    // one by one the groups would make 11.36 + 2.20 + 0.37 = 13.93, so the 21 % base bears the
    // cent and is 8.99 instead of 9.00. The line at 0 % without an amount gets no entry.
    EXPECT_EQ(venta->f_desglose_iva({7, 1}),
              QStringList({"4 % IVA de 0,36  0,01", "10 % IVA de 2,00  0,20", "21 % IVA de 8,99  1,89  5,2 % R.E.  0,47"}));
    EXPECT_EQ(venta->f_imprimir_ticket_ext({7, 1}, 0, 20), 0);
    expect({"21,00 % IVA de 8,99 1,89 5,20 % R.E. de 8,99 0,47"});
    sqlca.exec("UPDATE ventas_det SET vendet_requiv = 0, vendet_importe = 16.958 WHERE vendet_pk = 1");        // 19.95 less 15 %
    // The total is now 19.524, thus 19.52. Less 0.37 and 2.20 that leaves 16.95, which is 2.94 tax
    // and 14.01 net; 16.96 taken alone would give 14.02.
    EXPECT_EQ(venta->f_desglose_iva({7, 1}).last(), "21 % IVA de 14,01  2,94") << "as the stored sale and its invoice have it";
}

TEST_F(Papers, AVoucherHasACopy) {
    // One call makes two PDFs, the copy last, which is why "Copia" is found on the newest one. The
    // 6.05 is venca_valeout of the sale.
    EXPECT_EQ(venta->f_imprimir_vale_ext({7, 1}), 0);
    EXPECT_EQ(papers(), 2);
    expect({"6,05", "Copia"});
    own("vale.srd");
    EXPECT_EQ(venta->f_imprimir_vale_ext({7, 1}), 0);
    EXPECT_EQ(papers(), 4);
    EXPECT_TRUE(lastPdf().contains("Vale 7 "));
    expect({"6,05 €", "Copia", "Casa d'Ana"});
}

TEST_F(Papers, PaymentsSayWhatIsLeft) {
    // Sale 7 is reserved, with a delivery note of 13.09; sale 8 pays 5 more, and the customer owes 3 on another note
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_tipo, fracab_importe, fracab_entregado) VALUES (1, 1, 1, 13.09, 8),"
               " (2, 1, 2, 10, 7)");
    sqlca.exec("UPDATE ventas_cab SET tipov_pk = 4, venca_efectivo = 1, venca_valein = 2, venca_valeout = 0, fracab_pk = 1, fracab_alm = 1"
               " WHERE ven_pk = 7");
    // The first payment is 1 in cash + 2 in venca_valein = 3. The 8 paid so far come from
    // fracab_entregado and not from adding up payments, as sale 8 isn't stored yet.
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    expect({"Primer pago (04/05/2026): 3,00 Total 13,09 Total entregado: 8,00 Total pendiente: 5,09 VENTA APARTADA 7"});
    expectNot({"FINALIZADO"});

    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, cli_pk, cli_alm, tipov_pk, venca_efectivo, venca_fecha, venca_hora,"
               " fracab_pk, fracab_alm)"
               " VALUES (8, 1, 2, 2, 1, 2, 5, '2026-05-09', '10:00', 1, 1), (9, 1, 2, 2, 1, 1, 7, '2026-05-10', '10:00', 2, 1)");
    // ven_pk2 and venca_alm2 tie the payment to sale 7, so the reprint of sale 8 can list both
    // payments, 3 + 5 = 8.
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, ven_pk2, venca_alm2, art_pk, vendet_cant, vendet_importe)"
               " VALUES (3, 8, 1, 7, 1, 1, 1, 0)");
    EXPECT_EQ(venta->f_reimprimir({8, 1}), 0);
    expect({"Primer pago (04/05/2026): 3,00 2º pago (09/05/2026): 5,00 Total 13,09", "Total entregado: 8,00 Total pendiente: 5,09"});

    // The other debt is that of note 2: 10 - 7 = 3.
    EXPECT_EQ(venta->f_imprimir_ticket_pago({8, 1}), 0);
    expect({"PAGO DEUDA", "13,09", "8,00", "5,09", "Pendiente otras facturas", "3,00", "Venta: 7"});
}

/// No receipt beside a printed invoice. That of a reserved sale is printed once it is paid.
TEST_F(Papers, WhoLeavesADepositGetsOne) {
    kernel->f_set_descriptor(FACTURA_SIN_TICKET, "1");
    lsi_facturas = pdfPrinter;
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_num, fracab_tipo, fracab_importe, fracab_entregado)"
               " VALUES (1, 1, 'F1', 2, 13.09, 3)");
    sqlca.exec("UPDATE ventas_cab SET fracab_pk = 1, fracab_alm = 1, tipov_pk = 4, venca_efectivo = 3, venca_valeout = 0");
    // -10.09 is 3 paid less 13.09, so something is still owed and the receipt comes out; 0 means
    // paid, and it is the invoice's turn.
    for (const char *change : {"-10.09", "0"})
        f_imprimir_venta({.tipov_pk = APARTADA, .cambio = Decimal(change), .documento = FACTURA}, {.ven_pk = 7, .fracab_pk = 1});
    lsi_facturas = "";
    EXPECT_EQ(QDir(folder.path()).entryList({"Ticket 7 *.pdf"}).size(), 1);
    EXPECT_EQ(QDir(folder.path()).entryList({"Factura *.pdf"}).size(), 1);
}

TEST_F(Papers, OfASaleThatGotAnotherCustomerLackItsSeller) {
    sqlca.exec("UPDATE ventas_cab SET usu_pk = NULL");
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    expect({"13,09", "GRACIAS POR SU VISITA"});
    expectNot({"Le atendió"});
    // No document is linked here, so no pending amount is printed, and the sale of origin, 5, is
    // taken from the text in venca_obs.
    sqlca.exec("UPDATE ventas_cab SET tipov_pk = 2, venca_importe = 0, venca_efectivo = 1.04, fracab_pk = NULL,"
               " venca_obs = 'Venta origen: 5 - Luna'");
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    expect({"Cobrados 1,04 €", "Venta: 5"});
    expectNot({"Pendiente"});
}

TEST_F(Papers, AReprintSaysWhatTheFirstOneSaid) {
    const struct { int kind; const char *amount, *cash, *voucher, *says; } cases[] = {
        {VENTA, "13.09", "13.09", "0", "Cambio 0,00"},
        {A_CUENTA, "13.09", "3", "0", "DEUDA 10,09"},
        {DEVOLUCION, "-13.09", "0", "0", "DEVOLUCIÓN 13,09"},
        {DEVOLUCION, "-13.09", "0", "-13.09", "DEVOLUCIÓN 0,00"},                // by a voucher, which has been redeemed since
        {APARTADA, "13.09", "3", "0", "Primer pago (04/05/2026): 3,00"},
        {A_CUENTA, "0", "3", "0", "PAGO DEUDA"},
        {A_CUENTA, "0", "-3", "0", "Devueltos 3,00 €"},
    };
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_tipo, fracab_importe, fracab_entregado) VALUES (1, 1, 2, 13.09, 3)");
    // Each case rewrites sale 7 with its till entry and prints one paper. A_CUENTA with 3 paid of
    // 13.09 owes 10.09; with an amount of 0 it is a payment of debt, or money handed back if the
    // cash is negative.
    for (const auto &c : cases) {
        sqlca.exec("UPDATE ventas_cab SET fracab_pk = 1, fracab_alm = 1, tipov_pk = ?, venca_importe = ?, venca_efectivo = ?,"
                   " venca_valeout = ?", c.kind, c.amount, c.cash, c.voucher);
        sqlca.exec("UPDATE caja_det SET cajad_importe = ? WHERE ven_pk = 7", c.amount);
        EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
        expect({c.says});
    }
    // Its note was corrected: of 10.09 he has paid 3, and got a discount of 3. Of 5.09 nothing is left
    for (const auto &[amount, left] : {std::pair("10.09", "DEUDA 4,09"), {"5.09", "DEUDA 0,00"}}) {
        // 10.09 - (1 + 2) - 3 = 4.09. For 5.09 the same sum gives -0.91, which has to appear as
        // 0,00.
        sqlca.exec("UPDATE ventas_cab SET tipov_pk = ?, venca_importe = ?, venca_efectivo = 1, venca_valein = 2, venca_dto = 3,"
                   " venca_dto_lineas = 0, venca_valeout = 0", A_CUENTA, amount);
        EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
        expect({left});
    }
    sqlca.exec("UPDATE ventas_cab SET tipov_pk = ?, venca_importe = -13.09, venca_efectivo = 0, venca_valein = 0, venca_dto = 0",
               DEVOLUCION);
    // Of the 13.09 returned, the till gave out 3; the other 10.09 went against the debt.
    sqlca.exec("UPDATE caja_det SET cajad_importe = -3 WHERE ven_pk = 7");       // he still owed 10.09
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    expect({"DEVOLUCIÓN 3,00", "Descontado de su deuda 10,09"});
    own("ticket.srd");
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    expect({"DEVOLUCIÓN 3,00", "Descontado de su deuda 10,09"});
    sqlca.exec("UPDATE ventas_cab SET tipov_pk = ?", GASTO);
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    sqlca.exec("DELETE FROM ventas_det");
    sqlca.exec("UPDATE ventas_cab SET tipov_pk = ?, venca_importe = 70, venca_efectivo = 70, fracab_pk = NULL", A_CUENTA);
    EXPECT_EQ(venta->f_reimprimir({7, 1}), 0);
    // Seven cases, two corrected notes and the return in both layouts make 11.
    EXPECT_EQ(papers(), 11) << "an expense has none, and neither has money that was put in";
}
