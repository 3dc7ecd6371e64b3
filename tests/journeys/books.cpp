/*
 * Lets a cashier, and in one test also an office, do random things at the counter, and then
 * compares the books with a drawer counted on the side. The tests call balance(), which seeds the
 * dice, writes the settings, creates the Cashier and hands it to the given work. Afterwards it
 * compares register, stock and stored documents, exports the accounts and reads them back as a
 * journal. The Office adds its money to the same Cashier's drawer. Whatever moves cash in either
 * class must therefore be counted there, or the final comparison fails.
 */
#include "journal.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqimportar/nvo_asientos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/cambiar_cliente.h"
#include "zoqventas/counter/w_ventas.h"
#include "zoqventas/nvo_ventas.h"
#include <random>

/// What happens next: the same each time, and something else with --gtest_random_seed=7
static std::mt19937 dice;
// Gives 0 to below - 1, and below must be greater than zero. Cashier and Office draw from the same
// sequence, so one more call anywhere changes everything that follows it.
static int any(int below) { return int(dice() % unsigned(below)); }

/// A cashier who tries everything. He counts the drawer by what the screen tells him.
class Cashier {
public:
    // Messages get button 1 or 2 at random, so questions are both accepted and declined.
    Cashier() { answerAll([this](const QString &window) { return answer(window); }, [this](const QString &) { return any(2) + 1; }); }
    void work(int times) { while (times-- > 0 && !testing::Test::HasFailure()) act(); }
    Decimal drawer = 100;
    int closed = 0, vouchers = 0;
private:
    QString code() { return QStringList({"2000000000015", "2000000000022", "2000000000039"})[any(3)]; }

    Reply answer(const QString &window) {
        if (window == "w_buscacliente") return QStringList({"010001", "010002", "010003", ""})[any(4)];
        // Any other dialog gets a number from 0 to 2.
        if (window != "w_recuperar_venta_apartada") return any(3);
        ShopKey sale;                            // as the list offers it: with something left to pay
        // Picks a sale at random but repeatably, as the factor comes from the dice. With factor 5
        // the sales 10, 20 and 30 sort as 50, 3 and 53, so sale 20 comes first.
        sqlca.select("SELECT ven_pk, venca_alm FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                     " WHERE tipov_pk = 4 AND fracab_entregado < fracab_importe ORDER BY ven_pk * ? % 97 LIMIT 1", any(97))
            .into(sale.pk, sale.alm);
        return sale;
    }

    void act() {
        // Selling takes 5 of the 23 numbers, and paying takes the 4 that are left for the default.
        switch (any(23)) {
            case 0: case 1: case 2: case 3: case 4: sell(); break;
            case 5: keys(QStringList({"2", "5", "0,750"})[any(3)] + '\n' + code() + '\n'); break;
            case 6: press(any(2) ? Key::PadPlus : Key::PadMinus); break;
            case 7: press(any(2) ? Key::Up : Key::Down); break;
            case 8: press(Key::F7); break;
            case 9: press(Key::F5); break;
            // Goes back to a stored sale. One time in four he stays there, so that the next
            // actions also meet a sale that is read-only.
            case 10: press(Key::PageDown); changeCustomer(); if (any(4)) press(Key::F2); break;
            case 11: if (!w.ib_readonly()) press(Key::F6); break;
            case 12: bringBack(); break;
            case 13: discount(); break;
            case 14: close(Key::F11); break;
            case 15: if (w.en_curso()) press(Key::Esc); break;
            case 16: freePrice(); break;
            case 17: scan("2999999999999"); break;
            case 18: cancelReserved(); break;
            default: pay();
        }
    }

    /// Goes to a new sale, whatever he did before, and wherever the focus is.
    void sell() {
        // A scan must add exactly one line if the input is enabled, and none if it isn't; the bool
        // counts as 1 or 0.
        const bool can = w.sle_oculta.enabled();
        const long lines = w.dw_ventadetalle.rowCount();
        scan(code());
        EXPECT_EQ(w.dw_ventadetalle.rowCount(), lines + can);
    }

    void discount() {
        const bool percent = on(DESCUENTO_EN_PORCENTAJE);
        EditMask &box = percent ? w.em_descuento_porcentual : w.descuento;
        // Enters 0, 7 or 14 as a percentage, or 0, 1 or 2 as an amount.
        if (box.enabled()) type(box, QString::number(any(3) * (percent ? 7 : 1)));
    }

    void freePrice() {
        press(Key::F7, Modifiers::Ctrl);
        // Keys go to whatever has the focus, so the two values are typed only if the list of lines
        // really took it.
        if (w.dw_ventadetalle.hasFocus()) keys(QString("%1\t%2\n").arg(any(30)).arg(any(3) * 5));
    }

    void bringBack() {
        press(Key::F8);
        // il_ultima_venta_pk - 1 is the last sale that was closed, as close() also assumes. With
        // 51 this asks for one of the sales 41 to 50; one time in four it enters -1 instead.
        if (w.d_numventa.enabled()) type(w.d_numventa, QString("%1\n").arg(any(4) ? w.il_ultima_venta_pk - 1 - any(10) : -1));
        // One time in four the return is left open, and other actions come in between; pay() may
        // end it later with F8.
        if (w.cabecera.il_tipo_devolucion == 0 || any(4) == 0) return;
        if (w.cabecera.il_tipo_devolucion == 2) scan(code());
        press(Key::F7);
        press(Key::F8);
    }

    /// Changes the customer of the sale on view. Where it has no document, a difference in price changes hands at once.
    void changeCustomer() {
        if (!w.ib_readonly() || !w.pb_cambiar_cliente.enabled()) return;
        // The discount can't take away more than a positive total: 10 less a discount of 12 is 0,
        // while a return of -5 stays at -5. If the discount is already in the lines, the total
        // holds it.
        const auto due = [this] {
            const Decimal amount = w.cabecera.total;
            return w.cabecera.dto_en_lineas ? amount : amount - smaller(w.cabecera.descuento, larger(amount, 0));
        };
        const Decimal before = due();
        // Read before the click, together with the amount. For a sale with a document the
        // difference changes the debt and not the drawer.
        const bool owed = w.cabecera.factura.pk > 0;
        click(w.pb_cambiar_cliente);
        if (!owed) drawer += due() - before;
    }

    /// Somebody in the office does that, whatever the cashier has at hand.
    void cancelReserved() {
        const long sale = sqlca.value("SELECT ven_pk FROM ventas_cab WHERE tipov_pk = 4 ORDER BY ven_pk * ? % 97 LIMIT 1",
                                      any(97)).toLong();
        DataStore left("dw_ventadetalle");
        str_venta back;
        // The comma matters: f_devolver_todo has to fill back and left before the rows are
        // counted. If nothing is left to return, there is nothing to cancel.
        if (!nvo_fac().f_apartada({sale, 1}) || (venta->f_devolver_todo(sale, back, left), left.rowCount() == 0)) return;
        const bool voucher = any(2);
        EXPECT_TRUE(venta->f_anular_apartada(sale, voucher));
        // Cash leaves the drawer only if no voucher was given for it.
        if (!voucher) drawer -= back.cambio;
    }

    void pay() {
        // A stored sale on view or an open return can't be paid here. He just leaves it with F2 or
        // F8 and doesn't touch the drawer.
        if (w.ib_readonly() || w.cabecera.il_tipo_devolucion) return press(w.ib_readonly() ? Key::F2 : Key::F8);
        if (!w.en_curso()) scan(code());
        if (any(5)) type(w.pago, QString::number(any(90)));
        if (any(3) == 0) type(w.tarjeta, QString("%1\n").arg(any(40)));
        const Value voucher = sqlca.value("SELECT max(ven_pk) FROM ventas_cab WHERE venca_valeout > 0");
        // Takes the newest sale that gave out a voucher. The counter tells how often a number was
        // typed, not how often it was accepted.
        if (any(2) && !voucher.isNull() && w.em_vale.enabled()) type(w.em_vale, voucher.text() + '\n'), ++vouchers;
        close(Key::F3);
    }

    void close(Key key) {
        const long before = w.il_ultima_venta_pk;
        // Cash and change are read before the key is pressed, since afterwards the header may
        // belong to the next sale.
        const Decimal cash = w.cabecera.pago, change = w.cabecera.cambio;
        press(key);
        // The number moves on only when a sale has been stored; a refused closing leaves the
        // drawer as it was.
        if (w.il_ultima_venta_pk == before) return;
        ++closed;
        const Decimal voucher = sqlca.value("SELECT venca_valeout FROM ventas_cab WHERE ven_pk = ?", w.il_ultima_venta_pk - 1);
        // Change given as a voucher stays in the drawer: 50 in cash with 12 of change adds 38, but
        // 50 if those 12 went out as a voucher. A return with no cash and 12 of change takes 12
        // out.
        drawer += cash - larger(change - voucher, 0);
    }

    w_ventas &w = start<w_ventas>();
};

/// The office at another computer: it collects, corrects, invoices, and gives sales to other customers.
class Office {
public:
    // Keeps a reference so that the money it moves lands in the cashier's drawer; the Cashier must
    // outlive the Office.
    explicit Office(Cashier &at) : counter(at) {}
    void act() {
        switch (any(7)) {
            case 0: collect(); break;
            case 1: invoice(); break;
            case 2: case 3: case 4: correct(); break;
            default: changeCustomer();
        }
    }
    int corrected = 0, invoiced = 0, given = 0;
private:
    static ShopKey find(const QString &which) {
        ShopKey found;
        // Sorts by the first column in `which`, so callers must begin with the numeric key:
        // "ven_pk, venca_alm FROM ..." sorts by ven_pk. If no row is found the key stays empty,
        // which callers test with !.
        sqlca.select("SELECT " + which + " ORDER BY " + which.section(',', 0, 0) + " * ? % 97 LIMIT 1", any(97)).into(found.pk, found.alm);
        return found;
    }
    static Decimal paid(const ShopKey &document) {
        return sqlca.value("SELECT fracab_entregado FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", document.pk, document.alm);
    }
    static Decimal due(const ShopKey &sale) {
        return sqlca.value("SELECT " + COLUMNA_A_PAGAR + " FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", sale.pk, sale.alm);
    }

    void collect() {
        const ShopKey document = find("fracab_pk, fracab_alm FROM fra_cab");
        if (!document) return;
        const Decimal before = paid(document);
        // The handler is set up before ask() opens the dialog. It enters -10 to 29, and if F2
        // doesn't close the window, Esc does, so that ask() can return.
        drive("w_factura", [](Window &) {
            keys(QString::number(any(40) - 10));
            press(Key::F2);
            if (opened("w_factura")) press(Key::Esc);
        });
        ask("w_factura", document);
        // Counts what the document says was paid, so an amount that was refused adds nothing.
        counter.drawer += paid(document) - before;
    }

    void correct() {
        const ShopKey sale = find("ven_pk, venca_alm FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                                  " WHERE fracab_tipo = 1 AND venca_importe <> 0");
        // Taken before the lines are read, so that it can't be newer than the lines which are
        // corrected.
        const Seen seen = nvo_ventas::f_ver(sale);
        const ShopKey note = nvo_fac().f_dame_factura_pk(sale);
        DataStore lines("dw_facturadetalle");
        if (lines.retrieve({}, Where().add("fra_det.fracab_pk = ? AND fra_det.fracab_alm = ?", note.pk, note.alm)) < 1) return;
        Row line = lines.row(any(int(lines.rowCount())) + 1);
        // Keeps the sign of the line and sets a quantity of 0 to 3: a returned line of -2 may
        // become -3 but never positive. One time in three the price changes instead.
        if (any(3)) line.set("fra_det_fradet_cantidad", any(4) * line["fra_det_fradet_cantidad"].number().sign());
        else line.set("pvp", any(30));
        // A result of zero means that the correction was made, and only then is it counted.
        corrected += !venta->f_corregir_albaran(sale, lines, seen);
    }

    void invoice() {
        QList<ShopKey> sales;
        const long customer = any(2) + 2;
        // Draws one to four times. Sales drawn twice are left out, so the list may be shorter than
        // the number of draws.
        for (int n = any(4); n >= 0; --n) {
            const ShopKey sale = find(QString("ven_pk, venca_alm FROM ventas_cab LEFT JOIN fra_cab USING (fracab_pk, fracab_alm)"
                                              " WHERE cli_pk = %1 AND ifnull(fracab_tipo, 1) = 1 AND venca_importe <> 0").arg(customer));
            if (sale && !sales.contains(sale)) sales << sale;
        }
        if (sales.isEmpty()) return;
        // Several sales go into one invoice together; a single one gets a document of type 1 or 2.
        // Only a result above zero counts as done.
        invoiced += (sales.size() > 1 ? nvo_fac().f_multifactura(sales) : nvo_fac().add(sales[0], any(2) + 1)) > 0;
    }

    void changeCustomer() {
        const ShopKey sale = find("ven_pk, venca_alm FROM ventas_cab");
        if (!sale) return;
        const Decimal before = due(sale);
        // The same rule as at the counter: without a document the difference in price is settled
        // in cash at once, so the drawer has to follow.
        const bool owed(nvo_fac().f_dame_factura_pk(sale));
        given += f_cambiar_cliente(sale, {any(3) + 1, 1}, nvo_ventas::f_ver(sale));
        if (!owed) counter.drawer += due(sale) - before;
    }

    Cashier &counter;
};

/// What whoever sells, brings back, corrects or invoices never puts out of order
static void expectOrder() {
    // Each entry describes rows that must not exist, written to follow SELECT count(*) FROM. In
    // the first, the comparison <> 0 yields 0 or 1 and serves as the lower limit: a sale with
    // money needs exactly one register entry, one without money may have none. %1 stands for the
    // amount to pay.
    const char *const never[] = {
        // a sale in the register more than once, or money that isn't
        "ventas_cab WHERE (SELECT count(*) FROM caja_det WHERE caja_det.ven_pk = ventas_cab.ven_pk)"
        " NOT BETWEEN (venca_efectivo + venca_tarjeta <> 0) AND 1",
        // amounts that differ from the lines, and from base and taxes
        "ventas_cab WHERE abs(venca_importe - (SELECT sum(vendet_importe) FROM ventas_det"
        " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND ven_pk2 IS NULL)) > 0.005",
        "ventas_cab WHERE venca_importe <> 0 AND venca_base + venca_impiva + venca_imprec <> %1",
        "fra_cab WHERE fracab_importe + fracab_dto_glob <> (SELECT sum(sold) FROM (SELECT fracab_pk,"
        " round(sum(fradet_importe + fradet_impiva + fradet_imprec), 2) AS sold FROM fra_det GROUP BY fracab_pk, ven_pk) AS sales"
        " WHERE sales.fracab_pk = fra_cab.fracab_pk)",
        // returns of nothing, or of more than was sold
        "ventas_cab WHERE tipov_pk = 3 AND NOT EXISTS (SELECT * FROM ventas_det WHERE ventas_det.ven_pk = ventas_cab.ven_pk"
        " AND tdet_pk = 1)",
        "ventas_det sold WHERE vendet_cant < -(SELECT sum(back.vendet_cant) FROM ventas_det back WHERE back.vendet_pk2 = sold.vendet_pk)",
        // debts that nobody is reminded of
        "fra_cab WHERE (fracab_entregado >= fracab_importe) <> (estfra_pk = 3)",
        "fra_cab WHERE greatest(fracab_importe - fracab_entregado, 0) <> (SELECT ifnull(sum(vf_importe - vf_pagado), 0) FROM vf_vencimiento"
        " WHERE vf_vencimiento.fracab_pk = fra_cab.fracab_pk)"};
    // Uses replace because arg would warn about the rules that have no %1. A failure prints the
    // rule that was broken.
    for (const char *rows : never)
        EXPECT_EQ(sqlca.value("SELECT count(*) FROM " + QString(rows).replace("%1", COLUMNA_A_PAGAR)), 0) << rows;
}

/// A cashier's week, as long as `work` lets it go on: its money and goods are all accounted for, in the books customer by customer.
static void balance(const char *discountInPercent, const std::function<void(Cashier &)> &work) {
    // Seeded anew for each test, so its course doesn't depend on which tests ran before it.
    dice.seed(4 + unsigned(GTEST_FLAG_GET(random_seed)));
    kernel->f_set_descriptor(DESCUENTO_EN_PORCENTAJE, discountInPercent);
    for (int setting : {VALES, DEVOLUCIONES, VENTAS_EN_ESPERA, TECLA_REGALO, TECLA_DEVOLUCION, DESCUENTO_GLOBAL, ROTURAS, PRECIOS_LIBRES,
                        VENTAS_APARTADAS, DOCUMENTO_TRAS_VENTA, DEFECTUOSOS}) kernel->f_set_descriptor(setting, "1");
    for (int setting : {VIGILAR_EFECTIVO, TALLAS, TOTAL_PARA_APARTAR, VALE_SIN_PREGUNTAR}) kernel->f_set_descriptor(setting, "0");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    // Stock plus quantities sold, article by article, must be the same before and after; ven_pk2
    // IS NULL leaves out the lines that belong to a ven_pk2.
    const char *const stock = "SELECT group_concat(art_stock_actual + ifnull((SELECT sum(vendet_cant) FROM ventas_det"
                              " WHERE ventas_det.art_pk = articulos.art_pk"
                              " AND ven_pk2 IS NULL), 0) ORDER BY art_pk) FROM articulos";
    const QString before = sqlca.value(stock);
    Cashier cashier;
    work(cashier);

    // Without enough closed sales the balances below would prove little.
    EXPECT_GT(cashier.closed, 50);
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), cashier.drawer);
    EXPECT_EQ(sqlca.value(stock).text(), before);
    expectOrder();

    const Accountant accountant;
    exportAll(start<w_exportacion>());
    const Journal journal = accountant.journal();
    // The 100 that the drawer starts with are not in the exported journal, only what was moved
    // since.
    EXPECT_EQ(journal.balance("5700000"), cashier.drawer - 100);
    // The sign is turned round because vouchers given out are a debt of the shop and stand on the
    // credit side.
    EXPECT_EQ(-journal.balance("4380000"), sqlca.value("SELECT ifnull(sum(venca_valeout), 0) FROM ventas_cab WHERE venca_valeout > 0"));
    for (const long customer : {1, 2, 3})
        EXPECT_EQ(journal.balance(nvo_asientos().f_dame_cuenta_contaplus_cliente({customer, 1})),
                  nvo_fac().f_dame_deuda({customer, 1}, {})) << "what customer " << customer << " owes";
    for (const int rate : {10, 21}) {
        Decimal base, vat;
        // Returns are booked on the debit side and have to lower the tax: 21 in credit and 2.10 in
        // debit leave 18.90.
        for (const Journal::Line &line : journal.lines)
            if (line.account.startsWith("4770") && line.vat == rate) base += line.base, vat += line.credit - line.debit;
        EXPECT_EQ(sqlca.value("SELECT sum(base) FROM iva_ventas WHERE iva = ?", rate), base) << "the owner's VAT report";
        EXPECT_EQ(sqlca.value("SELECT sum(cuota_iva) FROM iva_ventas WHERE iva = ?", rate), vat);
    }
}

static void workAlone(Cashier &cashier) {
    cashier.work(1000);
    EXPECT_GT(cashier.vouchers, 0);
    // Checked only when the cashier works alone, without an Office that collects on documents. For
    // types 2 and 4 it adds up the means of payment less the voucher given out; for the others it
    // takes the register entry less the discount.
    EXPECT_EQ(sqlca.value("SELECT sum(fracab_entregado) FROM fra_cab"),
              sqlca.value(QString("SELECT sum(if(tipov_pk IN (2, 4), venca_efectivo + venca_tarjeta + venca_valein - abs(venca_valeout),"
                                  " cajad_importe - %1)) FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm) WHERE fracab_pk > 0")
                              .arg(COLUMNA_DESCUENTO)))
        << "what is paid of documents is what came in for them";
}

TEST(Books, BalanceAfterAThousandRandomThings) { balance("0", workAlone); }
TEST(Books, BalanceWithDiscountsInPercent) { balance("1", workAlone); }

TEST(Books, BalanceWhateverTheOfficeChangesMeanwhile) {
    // Gives customer 2 terms of his own, so that passing a sale from one customer to another can
    // change what is due.
    sqlca.exec("INSERT INTO tipo_cliente (tcli_pk, tcli_desc, tcli_dto) VALUES (4, 'AMIGO', 10)");
    sqlca.exec("UPDATE clientes SET tcli_pk = 4 WHERE cli_pk = 2");              // and customer 3 pays the surcharge
    // The seed also chooses the kind of discount: an even one works with amounts, an odd one such
    // as 7 with percentages.
    balance(GTEST_FLAG_GET(random_seed) % 2 ? "1" : "0", [](Cashier &cashier) {
        Office office(cashier);
        // Three actions of the cashier to one of the office, so that the office also meets sales
        // which are still open at the counter.
        for (int turn = 0; turn < 300 && !testing::Test::HasFailure(); ++turn) {
            cashier.work(3);
            office.act();
        }
        for (const int done : {office.corrected, office.invoiced, office.given}) EXPECT_GT(done, 0);
    });
}
