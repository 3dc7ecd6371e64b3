/*
 * Tests the export of sales and supplier invoices to the files of an accountant. Sales, cash
 * movements and invoices are made with the shop's own objects and with SQL; then w_exportacion or
 * nvo_exportar writes the files, and the journal is read back as entries and balances. In these a
 * debit is positive and a credit negative, so the amounts of an entry add up to 0. An Accountant
 * is made before the export starts, since the files are written where it keeps them. Further tests
 * cover files that can't be written or haven't been fetched, missing accounts, several tills at
 * once, and the width of the fields.
 */
#include "journal.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/messages.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqproveedores/invoices/nvo_facturas_proveedor.h"
#include "zoqproveedores/invoices/w_facturas_proveedor.h"
#include <QDir>
#include <csignal>
#include <sys/resource.h>

static const char *const cash = "5700000", *const bank = "5720001", *const vouchers = "4380000";

static Decimal euros(const char *amount) { return Decimal(amount); }

/// Ten belts and twenty coffees have come. A part is paid out of the drawer, and the rest by the bank.
static void buyOnInvoice() {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 10, .pedet_precio = euros("7.99")},
                                             {.proa_pk = 3, .pedet_cant = 20, .pedet_precio = euros("0.403")}});
    // An invoice of which nothing has been received isn't exported, so the whole order counts as
    // received here.
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = pedet_cant");
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1, emp_pk = 1");
    // Ten at 7.99 are 79.90, with 16.78 of VAT at 21%; twenty at 0.403 are 8.06, with 0.81 at 10%.
    // That makes 87.96 and 17.59, together 105.55, which the two due amounts below share as 50 and
    // 55.55.
    sqlca.exec("INSERT INTO frp_factura_proveedor (frp_pk, pro_pk, frp_numero, frp_fecha, frp_importe)"
               " VALUES (1, 2, 'LEV-2026/000123456', '2026-01-15', 105.55)");
    sqlca.exec("INSERT INTO vf_vencimiento (vf_pk, vfe_pk, frp_pk, vf_fecha, vf_importe)"
               " VALUES (11, 1, 1, '2026-02-15', 50), (12, 1, 1, '2026-03-15', 55.55)");
    EXPECT_TRUE(nvo_seg_cobpag().f_paga_vencimiento(11, QDate(2026, 2, 10), true));
    // Takes the 50 of the first due amount out of the drawer. The journal has it as a payment of
    // the invoice from the cash account, while the second due amount goes through the bank.
    EXPECT_EQ(venta->f_gasto(50, "TEXTILES LEVANTE, S.A."), 0);
    EXPECT_TRUE(nvo_seg_cobpag().f_paga_vencimiento(12, QDate(2026, 3, 15)));
}

/// María pays 5 of what she owes for a sale.
static void payDebt(long sale) {
    const ShopKey note = nvo_fac().f_dame_factura_pk({sale, 1});
    // A payment is a row of ventas_cab like a sale. It has to exist first, because its key is what
    // the note and then the till are given.
    const long payment = venta->f_ventas_cab({.cliente = {2, 1}, .tipov_pk = A_CUENTA, .factura = note, .efectivo = 5});
    EXPECT_TRUE(nvo_fac().f_actualiza_factura({payment, 1}, 5));
    EXPECT_TRUE(gnvo_caja->f_apuntecaja({payment, 1}));
}

TEST(Accounting, HasTheWeekOfAShop) {
    const QList<SoldLine> shirt {{"1", "1"}}, belt {{"2", "1"}}, broughtBack {{"2", "-1"}};
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "0");
    sell({.pago = 20}, {{"1", "1", "10"}});
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    sell({.tarjeta = euros("24.2")}, belt);
    sell({.descuento = euros("1.3"), .pago = 5, .tarjeta = 8}, {{"1", "1"}, {"3", "2"}});
    sell({.cliente = {3, 1}, .recargo = true, .pago = 50, .documento = FACTURA}, belt);
    sell({.tipov_pk = DEVOLUCION}, broughtBack);
    // The money for the belt is given back as a voucher instead of cash.
    const long voucher = sell({.tipov_pk = DEVOLUCION, .valeout = euros("24.2")}, broughtBack);
    // The voucher of 24.20 pays a shirt of 12.10, and the rest goes out as a new voucher of 12.10.
    // That one is still open at the end, hence the balance of the voucher account.
    sell({.vale = euros("24.2"), .vale_pk = voucher, .valeout = euros("12.1")}, shirt);
    const long reserved = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 20, .documento = ALBARAN}, {{"2", "2"}});
    // Completes the reservation: the 20 paid before and the 30 paid now cover two belts at 48.40.
    // Its VAT of 8.40 must be booked once, though there are two sales.
    sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 30, .a_cuenta = 20, .il_ven_pk = reserved}, {{"2", "2"}});
    const long cancelled = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 4, .documento = ALBARAN}, belt);
    // The 4 paid for this reservation must leave nothing in María's balance.
    EXPECT_TRUE(venta->f_anular_apartada(cancelled, false));
    const long owed = sell({.cliente = {2, 1}, .pago = euros("2.1"), .documento = ALBARAN}, shirt);
    payDebt(owed);
    EXPECT_EQ(venta->f_entrada(70, "CAMBIO"), 0);                // no sale, as little as an expense
    EXPECT_EQ(venta->f_gasto(3, "TIZA"), 0);
    buyOnInvoice();

    const Accountant accountant;
    auto &w = start<w_exportacion>();
    answerMessage(1, "se han exportado al archivo");
    exportAll(w);
    const Journal books = accountant.journal();
    // The drawer and the books differ by 100, by the 70 put in as change, and by the 3 for chalk,
    // none of which is exported. The 50 for the supplier lowers both, so it needs no correction.
    EXPECT_EQ(books.balance(cash), gnvo_caja->f_resumencaja({1, 1}).en_caja() - 100 - 70 + 3);
    // The cards brought in 24.20 and 8; the second due amount of the supplier went out.
    EXPECT_EQ(books.balance(bank), euros("32.2") - euros("55.55"));
    EXPECT_EQ(books.balance(vouchers), euros("-12.1")) << "that somebody still has";
    // 1.89 + 4.20 + 1.91 + 4.20 for the first four sales, less 8.40 for the two returns, plus 2.10
    // for the shirt paid by voucher, 8.40 for the reserved belts and 2.10 for the shirt on credit.
    EXPECT_EQ(books.balance("4770021"), euros("-16.4"));
    EXPECT_EQ(books.balance("4770010"), euros("-0.18"));
    // The surcharge of 5.2% on the 20 that a belt costs without VAT, for the one customer who pays
    // it.
    EXPECT_EQ(books.balance("4770052"), euros("-1.04"));
    // The shirt of 12.10, less 2.10 paid at once and 5 paid later.
    EXPECT_EQ(books.balance(books.accounts.key("García López, María")), 5) << "that she owes";
    EXPECT_EQ(books.balance(books.accounts.key("TEXTILES LEVANTE, S.A.")), 0);

    // A shirt of 12.10 less 10% is 10.89, which is 9 and 1.89 of VAT. The 9 is booked as the sale
    // itself, with no line for a discount.
    EXPECT_EQ(books.entry("VENTA N. 1"), "4300001 10.89, 4770021 -1.89, 7000000 -9") << "a discount on a line is part of its price";
    // The shirt and two coffees are 12 without VAT and 14.30 with it. The discount of 1.30 is one
    // eleventh, so 1.09 of the 12; the VAT is taken from what remains, 9.09 at 21% and 1.82 at
    // 10%.
    EXPECT_EQ(books.entry("VENTA N. 3"), "4300001 13, 7060000 1.09, 4770010 -0.18, 4770021 -1.91, 7000000 -12");
    EXPECT_EQ(books.entry("FACT. LEV-2026/000123456"), "4720010 0.81, 4720021 16.78, 6000000 87.96, 4000001 -105.55");
    EXPECT_EQ(books.entry("Pago LEV-2026/000123456"), "5700000 -50, 4000001 50, 5720001 -55.55, 4000001 55.55") << "the number is whole";
    EXPECT_EQ(accountant.content("notas.txt"), "");

    // A result of 0 means that no row was found: after the export nothing is ticked and each sale
    // is shown as exported. A second export therefore has nothing to take.
    EXPECT_EQ(w.dw_listaventas.find("exportar = 1 or exportada <> 'Sí'"), 0);
    answerMessage(1, "al menos una venta");
    click(w.pb_2);
}

TEST(Accounting, HasTheTaxesThatWereIssued) {
    sell({.pago = 100}, {{"2", "1", "10", "39.95"}});
    // Working the tax out of 35.96 at 21% would give 29.72 and 6.24. The entry must keep the
    // stored 29.71 and 6.25, which add up to the same total.
    sqlca.exec("UPDATE ventas_cab SET venca_base = 29.71, venca_impiva = 6.25, venca_dto_lineas = NULL");        // by an older program
    const Accountant accountant;
    auto &w = start<w_exportacion>();
    answerMessage(1, "se han exportado al archivo");
    exportAll(w);
    EXPECT_EQ(accountant.journal().entry("VENTA N. 1"), "4300001 35.96, 4770021 -6.25, 7000000 -29.71");
}

TEST(Accounting, HasTheWholeVatOfASupplier) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 10, .pedet_precio = 10}});
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1, emp_pk = 1");
    // The goods are 100 and the carriage 10, each with 21% on top: 121 + 12.10 = 133.10. The entry
    // has to carry 110 and 23.10, not just what the order accounts for.
    sqlca.exec("INSERT INTO frp_factura_proveedor (frp_pk, pro_pk, frp_numero, frp_fecha, frp_importe)"
               " VALUES (1, 2, 'F-1', '2026-01-15', 133.1)");                    // with carriage for 12.10
    sqlca.exec("INSERT INTO vf_vencimiento (vf_pk, vfe_pk, frp_pk, vf_fecha, vf_importe) VALUES (1, 1, 1, '2026-02-15', 133.1)");
    const Accountant accountant;
    auto &w = start<w_exportacion>();
    // Nothing has been received at first, so the invoice is left out but stays ticked. That is why
    // the second export takes it without a new choice.
    answerMessage(1, "aún no se ha recibido nada. No se han exportado y siguen marcadas:\n\nF-1");
    exportAll(w);
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = pedet_cant");
    answerMessage(1, "se han exportado");
    exportAll(w);
    EXPECT_EQ(accountant.journal().entry("FACT. F-1"), "4720021 23.1, 6000000 110, 4000001 -133.1");
    EXPECT_EQ(w.dw_listacompras.item(1, "exportado"), "Sí") << "though it isn't paid yet";
}

TEST(Accounting, HasWhatASupplierCredits) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = RECIBIDO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = -2, .pedet_precio = 10}});
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = pedet_cant");
    gnvo_pedidos->f_actualiza_importes_cabecera(order);
    auto &note = start<w_facturas_proveedor>();
    // The credit note is entered by hand: supplier, the order it belongs to, number, date as day,
    // month and year, and a negative amount with a decimal comma. Two belts at 10 sent back are
    // -20 and -4.20 of VAT; the signs in the entry are the reverse of a purchase.
    type(note.uo_proveedor.sle_codigo, "2\t");
    click(note.dw_pedidos_proveedores, 1, "pecab_importe_total");
    type(note.sle_num_factura, "AB-1\t");
    type(note.em_fecha_fact, "15012026\t");
    type(note.em_imp_factura, "-24,2\t");
    click(note.pb_aceptar);
    const Accountant accountant;
    auto &w = start<w_exportacion>();
    answerMessage(1, "se han exportado");
    exportAll(w);
    EXPECT_EQ(accountant.journal().entry("FACT. AB-1"), "4720021 -4.2, 6000000 -20, 4000001 24.2");
    EXPECT_EQ(w.dw_listacompras.item(1, "marcado_factura"), 0);
    EXPECT_EQ(w.dw_listacompras.item(1, "exportado"), "Sí");
}

TEST(Accounting, HasTheVatThatASupplierCharged) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 10, .pedet_precio = 10}});
    sqlca.exec("UPDATE pedidos_det SET pedet_cant_real = pedet_cant");
    // Has to run before the family's rate is set to 10, so that the totals of the order come from
    // the earlier rate.
    gnvo_pedidos->f_actualiza_importes_cabecera(order);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1, emp_pk = 1");
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 10");
    sqlca.exec("INSERT INTO vf_vencimiento (vf_pk, vfe_pk, frp_pk, vf_fecha, vf_importe) VALUES (1, 1, 1, '2026-02-15', 121)");
    // The total of the invoice tells which rate was charged on the 100: 121 means 21%, whatever
    // the family says now, and 110 means 10%.
    const std::pair<const char *, const char *> cases[] = {
        {"121", "4720021 21, 6000000 100, 4000001 -121"},        // the rate has changed since
        {"110", "4720010 10, 6000000 100, 4000001 -110"}};       // the shop had the wrong one
    for (const auto &[amount, entry] : cases) {
        // REPLACE deletes the row of the same key and inserts a new one, so the second round
        // starts with an invoice that has not been exported.
        sqlca.exec("REPLACE INTO frp_factura_proveedor (frp_pk, pro_pk, frp_numero, frp_fecha, frp_importe)"
                   " VALUES (1, 2, 'F-1', '2026-01-15', ?)", amount);
        const Accountant accountant;
        answerMessage(1, "se han exportado");
        exportAll(start<w_exportacion>());
        EXPECT_EQ(accountant.journal().entry("FACT. F-1"), entry);
    }
}

TEST(Accounting, DatesMoneyByTheDayOnWhichItCameIn) {
    const long sale = sell({.cliente = {2, 1}, .pago = 50, .documento = FACTURA}, {{"2", "1"}});
    // The sale and its cash are dated back before the customer is changed. What the change writes
    // must not move the money or the tax out of that day.
    sqlca.exec("UPDATE ventas_cab SET venca_fecha = '2025-11-20'");
    sqlca.exec("UPDATE caja_det SET cajad_fecha = '2025-11-20'");
    ASSERT_EQ(venta->f_cambiar_cliente({sale, 1}, {3, 1}, nvo_ventas::Importes::Quedan), 0);
    const Accountant accountant;
    answerMessage(1, "se han exportado");
    exportAll(start<w_exportacion>());
    QMap<QString, Decimal> november;
    // Sums debit less credit for the one day, by the first three digits of the account: a belt
    // gives 24.20 in cash and -4.20 of VAT.
    for (const Journal::Line &line : accountant.journal().lines)
        if (line.day == "20251120") november[line.account.left(3)] += line.debit - line.credit;
    EXPECT_EQ(november["570"], euros("24.2"));
    EXPECT_EQ(november["477"], euros("-4.2")) << "the invoice of that month";
}

TEST(Accounting, BooksPaymentsInTheCompanyOfTheirDocument) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA')");
    const long reserved = sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 4, .documento = ALBARAN}, {{"2", "1"}});
    sqlca.exec("UPDATE ventas_cab SET emp_pk = 2");              // for which another till sells
    // Completes the reservation that now belongs to company 2. Both rows have to be there
    // afterwards: the second follows the first, not the company of this till.
    sell({.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 5, .a_cuenta = 4, .il_ven_pk = reserved}, {{"2", "1"}});
    EXPECT_EQ(one("SELECT count(*), sum(emp_pk = 2) FROM ventas_cab"), "2 2");
    const long owed = sell({.cliente = {3, 1}, .documento = ALBARAN}, {{"2", "1"}});
    payDebt(owed);
    // Invoices the sale on credit for company 2. The payment made on it before must move along, so
    // that four of four rows belong to that company.
    EXPECT_GT(nvo_fac().f_multifactura({{owed, 1}}, {.emp_pk = 2}), 0);
    EXPECT_EQ(one("SELECT count(*), sum(emp_pk = 2) FROM ventas_cab"), "4 4");
}

/// Two sales, of a shirt and of a coffee.
static void sellTwice() {
    sell({.pago = 20}, {{"1", "1"}});
    sell({.pago = 20}, {{"3", "1"}});
}
static Value exported() { return sqlca.value("SELECT count(*) FROM ventas_cab WHERE venca_sinc_conta = 1"); }

TEST(Accounting, LeavesTheOldFilesWhereTheNewOnesCantBeWritten) {
    sellTwice();
    const Accountant accountant;
    for (const char *name : {"diario.txt", "cuentas.txt"}) {
        QFile old(accountant.file(name));
        ASSERT_TRUE(old.open(QFile::WriteOnly) && old.write("last week"));
    }
    auto &w = start<w_exportacion>();
    rlimit usual {};
    getrlimit(RLIMIT_FSIZE, &usual);
    // A record of the journal has 348 bytes and two sales need ten of them, so writing stops at
    // 1000. The hard limit stays as it was, because the soft one could not be raised again beyond
    // it.
    const rlimit full {1000, usual.rlim_max};    // less than a journal
    // Going over the limit raises SIGXFSZ, which would end the process; when it is ignored, the
    // write fails with an error instead.
    const auto before = signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    answerMessage(1, "¿Sustituirla?");
    answerMessage(1, accountant.file("diario.txt"));
    exportAll(w);
    // The limit holds for the whole process, so it is lifted before anything else has to write a
    // file.
    setrlimit(RLIMIT_FSIZE, &usual);
    signal(SIGXFSZ, before);

    // Now the journal could be written but the accounts can't, as their folder doesn't exist. The
    // two files go together, so the old journal must stay as well.
    kernel->f_set_descriptor(FICHERO_SUBCUENTAS, accountant.file("nowhere/cuentas.txt"));
    answerMessage(1, "¿Sustituirla?");
    answerMessage(1, "nowhere/cuentas.txt");
    exportAll(w);
    EXPECT_EQ(exported(), 0);
    for (const char *name : {"diario.txt", "cuentas.txt"}) EXPECT_EQ(accountant.content(name), "last week");
    EXPECT_EQ(QDir(accountant.folder.path()).entryList(QDir::Files).size(), 2) << "nothing half written";
    // No sale has lost its tick, so the export can simply be tried again.
    EXPECT_EQ(w.dw_listaventas.find("exportar = 0"), 0);

    kernel->f_set_descriptor(FICHERO_SUBCUENTAS, accountant.file("cuentas.txt"));
    // Without its lines a sale can't be read. The export must report this as a data error and keep
    // the journal that is there.
    sqlca.exec("RENAME TABLE ventas_det TO away");
    EXPECT_EQ(nvo_exportar().f_exportar({.emp_pk = 1, .ventas = {{{1, 1}, false}}}).aviso, ERROR_DE_DATOS);
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("RENAME TABLE away TO ventas_det");
    EXPECT_EQ(accountant.content("diario.txt"), "last week");
}

TEST(Accounting, KeepsWhatTheAccountantHasNotFetched) {
    sellTwice();
    const Accountant accountant;
    auto &w = start<w_exportacion>();
    answerMessage(1, "se han exportado");
    exportAll(w);
    const QByteArray first = accountant.content("diario.txt");
    sell({.pago = 20}, {{"1", "1"}});
    // The question names the time at which the present file was written. The second answer
    // declines, so neither the file nor the marks of the sales may change.
    answerMessage(2, shown(fileWritten(accountant.file("diario.txt")), "dd/mm/yyyy hh:mm"));
    exportAll(w);
    EXPECT_EQ(nvo_exportar().f_exportar({.emp_pk = 1, .ventas = {{{3, 1}, false}}}).aviso, OTRO_EXPORTA)
        << "another computer was quicker, and nobody has asked about its file";
    EXPECT_EQ(accountant.content("diario.txt"), first);
    EXPECT_EQ(exported(), 2);
    EXPECT_TRUE(deleteFile(accountant.file("diario.txt"))) << "he has it now";
    answerMessage(1, "se han exportado");
    exportAll(w);
    EXPECT_EQ(exported(), 3);

    sell({.pago = 20}, {{"1", "1"}});
    // The time stands for the file whose replacement was agreed to. That this file has gone in the
    // meantime must not stop the export.
    const QDateTime asked = fileWritten(accountant.file("diario.txt"));
    EXPECT_TRUE(deleteFile(accountant.file("diario.txt"))) << "he has fetched it while somebody was asked about it";
    EXPECT_EQ(nvo_exportar().f_exportar({.emp_pk = 1, .ventas = {{{4, 1}, false}}, .sustituye = asked}).aviso, 0);
    EXPECT_EQ(exported(), 4);
}

TEST(Accounting, NamesTheAccountsThatAreMissing) {
    sellTwice();
    sell({.pago = 20}, {{"3", "1"}, {"1", "1"}});
    const Accountant accountant;
    // A blank account counts as a missing one. Sales 2 and 3 both have a coffee at 10% and are
    // held back; the shirt alone goes out, and the account is named once for both.
    sqlca.exec("UPDATE tipo_iva SET iva_cuenta = ' ' WHERE iva_valor = 10");
    auto &w = start<w_exportacion>();
    answerMessage(1, "se han exportado");
    answerMessage(1, "\n\nCuenta de IVA Devengado 10%");
    exportAll(w);
    EXPECT_TRUE(messages().last().endsWith("10%")) << "once";
    EXPECT_EQ(accountant.journal().entry("VENTA N. 2"), "");
    EXPECT_EQ(exported(), 1);

    sqlca.exec("UPDATE tipo_iva SET iva_cuenta = '4770010'");
    answerMessage(1, "¿Sustituirla?");
    answerMessage(1, "se han exportado");
    exportAll(w);
    EXPECT_EQ(exported(), 3);
    // A sale at one rate takes five lines, and the one at two rates takes a sixth for its second
    // VAT.
    EXPECT_EQ(accountant.journal().lines.size(), 11) << "of the two sales alone";
}

TEST(Accounting, TakesWhatIsTicked) {
    sellTwice();
    sell({.cliente = {2, 1}, .pago = 20}, {{"1", "1"}});
    sell({.pago = 20}, {{"1", "1"}});
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA')");
    sqlca.exec("UPDATE ventas_cab SET emp_pk = 2 WHERE ven_pk = 4");
    const Accountant accountant;
    auto &w = start<w_exportacion>();
    const auto ticked = [&] {
        QStringList sales;
        for (const Row sale : w.dw_listaventas) if (sale["exportar"] == 1) sales << sale["ven_pk"].text();
        return sales.join(' ');
    };
    press(Key::F2);
    EXPECT_EQ(ticked(), "4 3 2 1");
    // The list runs from the newest sale to the oldest, so row 3 is sale 2. It is unticked, the
    // export takes 3 and 1, and 4 belongs to the other company.
    click(w.dw_listaventas, 3, "exportar");
    answerMessage(1, "se han exportado");
    answer("w_seleccion", 1);
    click(w.pb_2);
    EXPECT_EQ(ticked(), "4") << "of the other company; and what was left out stays out";

    // The order matters, as each choice starts from the ticks that the one before has left. An
    // empty name closes the menu without a choice and must leave them alone.
    const std::pair<const char *, const char *> choices[] = {
        {"m_marcarlosnoexportados", "4 2"}, {"m_marcarseleccióninversa", "3 1"}, {"m_marcartodos", "4 3 2 1"},
        {"", "4 3 2 1"}, {"m_desmarcartodos", ""}};
    for (const auto &[item, sales] : choices) {
        answerMenu(item);
        w.f_boton_derecho();
        EXPECT_EQ(ticked(), sales) << item;
    }
    click(w.cbx_1);
    press(Key::F2);
    EXPECT_EQ(w.dw_listaventas.rowCount(), 1) << "María's alone";
    // A number that belongs to nobody has to give an empty list, not the sales of everybody.
    type(w.uo_cliente.sle_codigo, "019999");
    press(Key::F2);
    EXPECT_EQ(w.dw_listaventas.rowCount(), 0);
}

TEST(Accounting, IsDoneOnceByTwoComputers) {
    sellTwice();
    const Accountant accountant;
    str_exportacion all {.emp_pk = 1, .ventas = {{{1, 1}, false}, {{2, 1}, false}}};
    // Four tills export the same two sales at once. One gets a journal and answers 1, the others
    // get none and answer 0; the ten lines show that the sales were booked once.
    EXPECT_EQ(answers(openTills(4, [&](int) { return nvo_exportar().f_exportar(all).diario.isEmpty() ? 0 : 1; })), 1);
    EXPECT_EQ(accountant.journal().lines.size(), 10);
    EXPECT_EQ(venta->f_reabrir_venta(1).aviso, NO_REABIERTA) << "it would be exported again when it is paid anew";

    // Each gives accounts to both customers: everybody has one of his own in the end.
    answers(openTills(4, [](int till) {
        nvo_asientos accounts;
        // Even tills begin with customer 2 and odd ones with customer 3, so they ask for the same
        // accounts in opposite order.
        for (const long customer : {2 + till % 2, 3 - till % 2}) accounts.f_dame_cuenta_contaplus_cliente({customer, 1});
        return 0;
    }));
    EXPECT_EQ(sqlca.value("SELECT group_concat(cli_cuenta ORDER BY cli_cuenta) FROM clientes WHERE cli_pk < 4"), "4300001,4300002,4300003");
    // The counter holds the next free number: three customers have 4300001 to 4300003, and the
    // tills that came second have used up none.
    EXPECT_EQ(kernel->f_get_descriptor(SUBCUENTA_CLIENTE), "4300004");
    kernel->f_set_descriptor(SUBCUENTA_CLIENTE, "0");
    sqlca.exec("UPDATE clientes SET cli_cuenta = NULL WHERE cli_pk = 3");
    EXPECT_EQ(nvo_asientos().f_dame_cuenta_contaplus_cliente({3, 1}), "") << "an emptied counter begins nowhere";
}

TEST(Accounting, WritesFieldsOfFixedWidth) {
    nvo_asientos books;
    const str_asiento line {.asiento = 15, .subcuenta = "4300001", .concepto = "Łódź\nand a text that is too long",
                            .nfactura = "FACT-2026-17", .porcentajeiva = 7, .eurosdebe = euros("-1234.5")};
    const QByteArray written = books.f_asiento(line);
    EXPECT_EQ(written.size(), 348);
    EXPECT_EQ(written.left(26), "    15        4300001     ");
    // 1234.50 euros at 166.386 are 205403.517 pesetas, rounded to whole ones.
    EXPECT_EQ(written.mid(38, 16), "      -205404.00") << "in pesetas";
    // The code page has no Ł or ź, so they become plain letters, while ó stays. The line break
    // turns into a space, as it would split the record, and the text is cut at 25 characters.
    EXPECT_EQ(fromCodePage(written.mid(54, 25)), "Lódz and a text that is t");
    // The field has eight places and keeps the end of a number, where numbers differ.
    EXPECT_EQ(written.mid(95, 8), "-2026-17");
    EXPECT_EQ(written.mid(119, 5), " 7.00");
    EXPECT_EQ(written.mid(238, 16), "        -1234.50");
    kernel->f_set_descriptor(DIARIO_2006, "0");
    // The setting takes effect after a reset. The older record is the same one, ended after 297
    // bytes.
    books.f_reset();
    EXPECT_EQ(books.f_asiento(line), written.left(297));

    sqlca.exec("UPDATE clientes SET cli_cuenta = ' 43001 ', cli_cp = 4001, cli_dir = 'C/ MAYOR, 1' WHERE cli_pk = 2");
    EXPECT_EQ(books.f_dame_cuenta_contaplus_cliente({2, 1}), "43001");
    EXPECT_EQ(books.f_dame_cuenta_contaplus_iva_sop(21), "4720021");
    // A negative width puts the text on the left and fills up with spaces. The postcode 4001 is
    // stored as a number and gets its leading zero back.
    const QString fields = QString("%1%2%3%4%5").arg("43001", -12).arg("García López, María", -40).arg("22222222J", -15)
                               .arg("C/ MAYOR, 1", -35).arg("", -45);
    EXPECT_EQ(fromCodePage(books.f_subcuenta(books.ds_subcuentas.row(1))), fields + "04001F     FF ");
    EXPECT_TRUE(books.f_subcuenta(books.ds_subcuentas.row(2)).endsWith("FFG"));
}
