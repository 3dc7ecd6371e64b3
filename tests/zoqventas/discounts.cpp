/*
 * Checks that what a customer pays stays the same to the cent on its way from the counter through
 * the stored sale to notes, invoices, printed lines and returns. sell() stores a sale; some tests
 * then rewrite its row as another program would leave it, or flip DESCUENTO_GLOBAL, and venta, cal
 * and nvo_fac have to arrive at the right amounts from what is stored. Article 2 costs 24.20 at 21
 * % and article 3 costs 1.10 at 10 %, from which many of the expected numbers follow. Several
 * queries name no sale, so a test relies on finding no sales or invoices but its own.
 */
#include "values/mask.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/venta_guardada.h"
#include "zoqventas/counter/w_ventas.h"

TEST(StoredSale, TellsWhatItsDiscountMeans) {
    // ofLine is in percent, discount an amount off the whole sale. In the last row the line loses
    // 10 % of 24.20, which is 2.42, and the whole sale another 2.42. Only the taxes tell the two
    // apart: 16 + 3.36 is 19.36, which is 24.20 less both.
    const struct { const char *typed; Decimal discount; const char *ofLine, *taxes; Decimal onTheWhole; } cases[] = {
        {"1", 2, "0",  "",                                  2},
        {"1", 2, "10", "",                                  2},
        {"1", 0, "10", "",                                  0},
        {"0", 0, "10", "",                                  0},                  // 2.42, of which the line has lost as much
        {"1", 2, "0",  "venca_base = 18.35, venca_impiva = 3.85", 2},            // of the 22.20 that were paid
        {"1", Decimal("2.42"), "10", "venca_base = 16, venca_impiva = 3.36", Decimal("2.42")},   // as much as the line's, by chance
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, c.typed);
        const long sale = sell({.descuento = c.discount, .pago = 100}, {{"2", "1", c.ofLine}});
        if (*c.taxes) sqlca.exec(QString("UPDATE ventas_cab SET %1 WHERE ven_pk = %2").arg(c.taxes).arg(sale));
        for (const char *program : {"this", "an older"}) {
            // Today's setting is tried both ways, since the answer has to come from the sale and
            // not from how discounts are typed when it is read.
            for (const char *today : {"0", "1"}) {
                kernel->f_set_descriptor(DESCUENTO_GLOBAL, today);
                EXPECT_EQ(f_descuento_global({sale, 1}), c.onTheWhole) << program << " " << c.typed << " " << c.ofLine;
            }
            // Emptied after the first round, so that the second has to reach the same answer
            // without this column.
            sqlca.exec("UPDATE ventas_cab SET venca_dto_lineas = NULL");         // an older program doesn't say it
        }
    }
}

/// An older program writes what it makes of the lines' discounts.
TEST(StoredSale, HasNoDiscountOnTheWholeAfterATillOnAnOlderProgramHasCorrectedIt) {
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    const long sale = sell({.pago = 100}, {{"2", "1", "10"}});
    // The line's discount is 2.42, so 2.5 differs from it by 0.08. That difference must not pass
    // for a discount on the whole.
    sqlca.exec("UPDATE ventas_cab SET venca_dto = 2.5");
    EXPECT_EQ(f_descuento_global({sale, 1}), 0);
}

/// A belt for 21.78: the line has its discount of 10 %, or the whole sale one of 2.42.
TEST(StoredSale, CostsWhatItDidWhateverIsTypedToday) {
    for (const char *then : {"0", "1"}) {
        SCOPED_TRACE(then);
        const bool onTheWhole = *then == '1';
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, then);
        const str_venta sold {.cliente = {2, 1}, .descuento = onTheWhole ? Decimal("2.42") : Decimal(0), .pago = Decimal("21.78")};
        const long sale = sell(sold, {{"00002", "1", onTheWhole ? "0" : "10"}});
        str_venta left = sold;
        left.tipov_pk = APARTADA;
        left.pago = 10;
        const long reserved = sell(left, {{"00002", "1", onTheWhole ? "0" : "10"}});
        // Flipped once both sales are stored. Each costs 21.78 under either setting, so a discount
        // read by today's setting instead of the sale's own would show up as another amount below.
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, onTheWhole ? "0" : "1");

        EXPECT_GT(nvo_fac().add({sale, 1}, ALBARAN), 0);
        EXPECT_GT(nvo_fac().add({reserved, 1}, ALBARAN), 0);
        EXPECT_EQ(one("SELECT group_concat(fracab_importe, ' ', fracab_entregado) FROM fra_cab"), "21.78 21.78,21.78 10.00");
        EXPECT_TRUE(nvo_fac().f_actualiza_albaran({sale, 1}));
        EXPECT_EQ(one("SELECT max(fracab_importe) FROM fra_cab"), "21.78");
        DataStore back("dw_ventadetalle");
        str_venta returned;
        venta->f_cargar_venta({sale, 1}, returned, back);
        EXPECT_EQ(back.value("total_con_iva").number().round(2), Decimal("21.78"));

        auto &w = start<w_ventas>();
        w.f_viewventa(sale);
        EXPECT_EQ(w.cambio.amount(), 0);
        w.f_nueva_venta();
        w.f_recuperar_apartada(ShopKey {reserved, 1});
        // Of 21.78 only 10 were paid when it was reserved; what is still open appears as negative
        // change.
        EXPECT_EQ(w.cambio.amount(), Decimal("-11.78"));
        w.reset();
        // The group_concat above reads the whole table and expects two notes, so those of this
        // round have to go before the next.
        sqlca.exec("DELETE FROM fra_cab");
    }
}

TEST(Taxes, AreThoseOfWhatWasPaid) {
    // Gives base, VAT, surcharge and discount for each rate, in that order. Without a total of its
    // own, a case is charged the sum of its rates rounded to cents. The discount comes out without
    // tax: 0.99 at 21 % is 0.82.
    const auto apart = [](QList<str_desglose> rates, const char *discount, const char *total = nullptr) {
        f_desglosar(rates, total ? Decimal(total) : f_total(rates).importe.round(2), Decimal(discount));
        QStringList found;
        for (const str_desglose &rate : rates)
            found << QStringList {rate.base.toString(), rate.impiva.toString(), rate.imprec.toString(), rate.dto.toString()}.join(' ');
        return found.join(", ");
    };
    // vendido is what was sold at the rate, without the goods that came back. It equals the amount
    // unless a case says otherwise, and it decides how a discount is shared.
    const auto rate = [](const char *vat, const char *surcharge, const char *amount, const char *sold = nullptr) {
        return str_desglose {
            .iva = Decimal(vat), .requiv = Decimal(surcharge), .importe = Decimal(amount), .vendido = Decimal(sold ? sold : amount)};
    };
    EXPECT_EQ(apart({rate("21", "0", "8.99")}, "0.99"), "6.61 1.39 0 0.82");
    EXPECT_EQ(apart({rate("4", "0", "19.9")}, "0"), "19.13 0.77 0 0");
    EXPECT_EQ(apart({rate("21", "5.2", "25.24")}, "0"), "20 4.2 1.04 0");
    // Each rate alone would round to 0.33, a cent short of the 0.67 charged. The last rate takes
    // the rest, 0.28 + 0.06.
    EXPECT_EQ(apart({rate("10", "0", "0.333"), rate("21", "0", "0.333")}, "0"), "0.3 0.03 0 0, 0.28 0.06 0 0") << "0.67 in all";
    // The discount is 5 % of 37.40. The first rate gives up 0.06 and keeps 1.04; the second gives
    // up the remaining 1.81 and keeps 34.49, which is 28.50 + 5.99.
    EXPECT_EQ(apart({rate("10", "0", "1.1"), rate("21", "0", "36.3")}, "1.87"), "0.95 0.09 0 0.05, 28.5 5.99 0 1.5")
        << "0.055 off the first is 0.06";
    EXPECT_EQ(apart({rate("21", "0", "35.955")}, "0"), "29.72 6.24 0 0") << "of the 35.96 that are charged";
    // The rates come to 13.22 but 13.20 is charged, so the 21 % rate is left with 12.10. The rate
    // without an amount stays at 0, although it is the last.
    EXPECT_EQ(apart({rate("10", "0", "1.1"), rate("21", "0", "12.12"), rate("23", "0", "0")}, "0", "13.2"),
              "1 0.1 0 0, 10 2.1 0 0, 0 0 0 0") << "of a total without small coins";
    EXPECT_EQ(apart({rate("21", "0", "0.825")}, "0.83"), "0 0 0 0.69") << "nothing is charged";
    // A belt comes back for a coffee and a shirt: the discount is on what he takes.
    EXPECT_EQ(apart({rate("10", "0", "1.1"), rate("21", "0", "-12.1", "12.1")}, "1.32"), "0.9 0.09 0 0.1, -11 -2.31 0 1");
    // A negative discount lowers what is given back and goes to the rate of the returned goods
    // alone: 24.20 less 2.42 is 21.78, or 18 + 3.78, while the coffee keeps its 1.10.
    EXPECT_EQ(apart({rate("10", "0", "1.1"), rate("21", "0", "-24.2", "0")}, "-2.42"), "1 0.1 0 0, -18 -3.78 0 -2") << "less comes back";
    // Where nothing came back, a negative discount is an addition shared by what was sold: 23.10
    // on 231 is 10 %, so 11 go on the 110 and 12.10 on the 121.
    EXPECT_EQ(apart({rate("10", "0", "110"), rate("21", "0", "121")}, "-23.1"), "110 11 0 -10, 110 23.1 0 -10") << "carriage";
}

/// 39.95 less 10 % was 29.71 and 6.25 of VAT with an older program, and two rates shared their cents in another way.
TEST(StoredSale, KeepsTheTaxesThatItWasIssuedWith) {
    // Stored taxes are kept where they add up to what was paid: 29.71 + 6.25 and 29.73 + 6.23 both
    // make 35.96. In the last row 33.02 + 6.93 is 39.95, the price before the discount, so the
    // taxes are worked out anew. With two rates the 71.91 is shared as 35.96 and 35.95.
    const struct { const char *of; QList<SoldLine> lines; const char *base, *vat; QStringList then, now; } cases[] = {
        {"an older program", {{"2", "1", "10", "39.95"}}, "29.71", "6.25", {"21 % IVA de 29,71  6,25"}, {"21 % IVA de 29,72  6,24"}},
        {"any other rule", {{"2", "1", "10", "39.95"}}, "29.73", "6.23", {"21 % IVA de 29,73  6,23"}, {"21 % IVA de 29,72  6,24"}},
        {"two rates", {{"3", "1", "10", "39.95"}, {"2", "1", "10", "39.95"}}, "62.4", "9.51",
         {"10 % IVA de 32,69  3,27", "21 % IVA de 29,71  6,24"}, {"10 % IVA de 32,69  3,27", "21 % IVA de 29,71  6,24"}},
        {"what wasn't paid", {{"2", "1", "10", "39.95"}}, "33.02", "6.93", {"21 % IVA de 29,72  6,24"}, {"21 % IVA de 29,72  6,24"}},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.of);
        const long sale = sell({.cliente = {2, 1}, .pago = 100}, c.lines);
        EXPECT_EQ(venta->f_desglose_iva({sale, 1}), c.now);
        sqlca.exec("UPDATE ventas_cab SET venca_base = ?, venca_impiva = ?, venca_dto_lineas = NULL WHERE ven_pk = ?", Decimal(c.base),
                   Decimal(c.vat), sale);
        EXPECT_EQ(venta->f_desglose_iva({sale, 1}), c.then);
        // Read before the invoice is made, which then has to take over the same base, whether it
        // was stored or worked out anew.
        const Decimal base = f_total(f_desglose({sale, 1})).base;
        nvo_fac().add({sale, 1}, FACTURA);
        EXPECT_EQ(one("SELECT fracab_bruto FROM fra_cab ORDER BY fracab_pk DESC LIMIT 1"), base.toString());
    }
}

/// With the discount in percent 21.78 are given back of 24.20.
TEST(StoredSale, OfGoodsThatCameBackForLessHasTheTaxesOfThat) {
    const long back = sell({.cliente = {2, 1}, .tipov_pk = DEVOLUCION, .descuento = Decimal("-2.42")}, {{"2", "-1"}});
    // venca_importe is the amount before the discount, while base and VAT are already those of the
    // 21.78 given back.
    EXPECT_EQ(one("SELECT venca_importe, venca_base, venca_impiva FROM ventas_cab"), "-24.2 -18 -3.78");
    nvo_fac().add({back, 1}, FACTURA);
    EXPECT_EQ(one("SELECT fracab_bruto, fracab_importe, fracab_entregado FROM fra_cab"), "-18 -21.78 -21.78");
}

/// A customer owes 24.20 for a belt and brings it back at 10 % less.
TEST(StoredSale, BroughtBackForLessLeavesTheRestToPay) {
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    const long sale = sell({.cliente = {2, 1}}, {{"2", "1"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    DataStore lines("dw_ventadetalle");
    str_venta back;
    venta->f_devolver_todo(sale, back, lines);
    // The discount is set after f_devolver_todo has filled in the return, so suma has to total it
    // again before it is stored. Nothing was paid for the belt, so there is no change, and 2.42 of
    // the 24.20 stay owed.
    back.descuento = Decimal("-2.42");
    cal->suma(lines, back);
    EXPECT_EQ(back.cambio, 0);
    EXPECT_TRUE(venta->f_guardar_venta(back, lines));
    EXPECT_EQ(nvo_fac().f_dame_deuda({2, 1}, {}), Decimal("2.42"));
}

/// All of a sale comes back for a belt at that price, or for nothing: its number, and what the customer gets in cash.
static std::pair<long, Decimal> exchange(long sale, const char *price = "") {
    DataStore lines("dw_ventadetalle");
    str_venta back;
    venta->f_devolver_todo(sale, back, lines);
    if (*price) {
        Row belt = lines.row(lines.insertRow()).set("art_pk", 2).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA);
        // The new line is worked out twice, first as the plain article and then with the price set
        // by hand. suma comes last, to set the goods taken against those returned.
        cal->calculo(belt, back);
        cal->calculo(belt.set("modificado_manualmente", 1).set("vendet_dto", 0).set("vendet_imp_unit", Decimal(price)), back);
    }
    cal->suma(lines, back);
    // Braces are evaluated from left to right, so the change is read after the sale has been
    // stored.
    return {venta->f_guardar_venta(back, lines).ven_pk, back.cambio};
}

/// A belt for 24 on account, of which 4 are paid, is exchanged once and again.
TEST(StoredSale, GivesBackWhatWasPaidForGoodsThatWereExchanged) {
    // What is owed depends on the last price alone, less the 4 paid at the start: 60 - 4 is 56
    // after three exchanges, and 10 - 4 is 6 for a cheaper belt.
    const struct { QList<const char *> prices; const char *owed; } cases[] = {
        {{"24"}, "20"}, {{"24", "24"}, "20"}, {{"50"}, "46"}, {{"50", "60", "60"}, "56"}, {{"10"}, "6"}, {{"10", "50"}, "46"},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.owed);
        long sale = sell({.cliente = {2, 1}, .pago = 4, .documento = ALBARAN, .datos_documento = {.emp_pk = 1}}, {{"2", "1", "0", "24"}});
        for (const char *price : c.prices) {
            const auto [next, cash] = exchange(sale, price);
            // Even the belt for 10 costs more than the 4 that were paid, so no exchange may hand
            // out cash.
            EXPECT_FALSE(cash > 0);
            sale = next;
        }
        EXPECT_EQ(nvo_fac().f_dame_deuda({2, 1}, {}), Decimal(c.owed));
        // Once the last belt comes back for nothing, the 4 are paid out, and no document is left
        // whose amount differs from what was paid on it.
        EXPECT_EQ(exchange(sale).second, 4);
        EXPECT_EQ(one("SELECT sum(fracab_importe <> fracab_entregado) FROM fra_cab"), "0");
    }
}

/// The debt for the first belt is paid at another till while the second one comes back.
TEST(StoredSale, GivesNothingForADebtThatHasBeenPaidMeanwhile) {
    const long sale = sell({.cliente = {2, 1}, .documento = ALBARAN, .datos_documento = {.emp_pk = 1}}, {{"2", "1"}});
    const long second = exchange(sale, "24.2").first;
    DataStore lines("dw_ventadetalle");
    str_venta back;
    venta->f_devolver_todo(second, back, lines);
    EXPECT_EQ(back.cambio, 0);
    nvo_fac().f_actualiza_factura({sale, 1}, 4);
    // The return was prepared while nothing had been paid, so its change of 0 is out of date by
    // now and storing it is refused. Loaded afresh, the same return gives back the 4 that have
    // come in.
    EXPECT_EQ(venta->f_guardar_venta(back, lines).aviso, YA_DEVUELTO);
    EXPECT_EQ(exchange(second).second, 4);
}

/// 35.955, 28.755 and 32.355 come to 97.07.
TEST(Paper, ShowsLinesThatAddUp) {
    const long sale = sell({.cliente = {2, 1}, .pago = 100},
                           {{"2", "1", "10", "39.95"}, {"2", "1", "10", "31.95"}, {"2", "1", "10", "35.95"}});
    const long invoice = nvo_fac().add({sale, 1}, FACTURA);
    str_venta parked;
    DataStore again("dw_ventadetalle");
    venta->f_cargar_venta({sale, 1}, parked, again, Cargar::Ver);
    EXPECT_EQ(again.value("total_iva"), sqlca.value("SELECT venca_impiva FROM ventas_cab")) << "what the counter shows is stored";
    // Has to come before the table of papers, which takes the number of the parked sale from
    // il_temporal.
    EXPECT_EQ(venta->f_posponer_venta(parked, again), 0);
    const struct { const char *layout, *column; QList<Value> of; } papers[] = {
        {"dw_ticket_cuerpo", "ventas_det_vendet_importe", {sale, 1}}, {"dw_ticket_cuerpo_tallas", "ventas_det_vendet_importe", {sale, 1}},
        {"ds_ventas_cab_det_ra", "ventas_det_vendet_importe", {sale, 1}}, {"ds_facturadetalleprint", "importe", {invoice, 1, 0}},
        {"dw_lineas_ticket", "importe", {parked.il_temporal}},
    };
    for (const auto &paper : papers) {
        DataStore lines(paper.layout);
        ASSERT_EQ(lines.retrieve(paper.of), 3) << paper.layout;
        QStringList amounts;
        for (const Row line : lines) amounts << line[paper.column].text();
        // Rounded one by one the lines would be 35.96, 28.76 and 32.36, a cent more than 97.07.
        // Rounding the running total instead gives 35.96, 64.71 and 97.07, and the steps between
        // these are the amounts expected here.
        EXPECT_EQ(amounts.join(' '), "35.96 28.75 32.36") << paper.layout;
    }
}

TEST(Taxes, OfWhatWasIssuedStayAsTheyWere) {
    const long sale = sell({.pago = 50}, {{"00002", "1"}, {"00003", "1"}});
    const auto taxes = [&] { return venta->f_desglose_iva({sale, 1}).join(", "); };
    const QString today = taxes();
    // One cent moves from VAT to base, so the sum stays at 25.30 and the stored taxes still hold.
    // The cent turns up at the 21 % rate and the other keeps its own.
    sqlca.exec("UPDATE ventas_cab SET venca_base = venca_base + 0.01, venca_impiva = venca_impiva - 0.01");      // rounded otherwise then
    EXPECT_EQ(today, "10 % IVA de 1,00  0,10, 21 % IVA de 20,00  4,20");
    EXPECT_EQ(taxes(), "10 % IVA de 1,00  0,10, 21 % IVA de 20,01  4,19");
    // The sum is still right here, but a VAT of 0 can't belong to these rates, so the stored taxes
    // are passed over.
    sqlca.exec("UPDATE ventas_cab SET venca_base = venca_importe, venca_impiva = 0");
    EXPECT_EQ(taxes(), today) << "an older program has stored anything";
}

/// By weight, at two rates
TEST(Invoice, HasLinesThatComeToTheBaseBeneathThem) {
    // The steps from 111 to 999 grams make 25 invoices. Weights with three decimals give line
    // amounts with fractions of a cent, whose rounding has to end up in the base as well.
    for (int grams = 111; grams < 1000; grams += 37) {
        const QByteArray weight = QString::number(grams / 1000.0, 'f', 3).toUtf8(), half = QString::number(grams / 2000.0, 'f', 3).toUtf8();
        const long sale = sell({.cliente = {2, 1}, .pago = 1000}, {{"2", weight}, {"3", half}, {"1", half}, {"2", half}, {"3", weight}});
        nvo_fac().add({sale, 1}, FACTURA);
    }
    EXPECT_EQ(one("SELECT count(*), sum(fracab_bruto <> (SELECT sum(fradet_importe) FROM fra_det"
                  " WHERE fra_det.fracab_pk = fra_cab.fracab_pk)) FROM fra_cab"), "25 0");
}

/// Each comes to 35.955.
TEST(Invoice, OverSeveralNotesAddsUp) {
    QList<ShopKey> notes;
    for (int note = 0; note < 2; ++note) notes << ShopKey {sell({.cliente = {2, 1}, .pago = 100}, {{"2", "1", "10", "39.95"}}), 1};
    const long invoice = nvo_fac().f_multifactura(notes);
    DataStore paper("ds_facturadetalleprint"), page("dw_facturadetalle");
    ASSERT_EQ(paper.retrieve({invoice, 1, 0}), 2);
    for (const Row line : paper) EXPECT_EQ(line["importe"], Decimal("35.96"));
    ASSERT_EQ(page.retrieve({}, Where().add("fra_det.fracab_pk = ?", invoice)), 2);
    EXPECT_EQ(page.value("compute_3"), Decimal("71.92"));
    // Both notes were charged 35.96, so the invoice is 71.92 and not the 71.91 that two times
    // 35.955 would give.
    EXPECT_EQ(one("SELECT fracab_importe FROM fra_cab"), "71.92");
}

TEST(Invoice, NamesThePricesThatTheCustomerKnows) {
    const long sale = sell({.cliente = {2, 1}, .pago = 9999},
                           {{"2", "1", "7", "19.95"}, {"2", "100", "7", "19.95"}, {"3", "0.333", "0", "6.05"}, {"2", "3", "0", "0.333"}});
    DataStore lines("ds_facturadetalleprint");
    ASSERT_EQ(lines.retrieve({nvo_fac().add({sale, 1}, FACTURA), 1, 0}), 4);
    QStringList prices;
    // The mask shows a third decimal only where there is one, so 0,333 appears in full and a price
    // that came back slightly off, such as 19.951, would be seen.
    for (const Row line : lines) prices << shown(line["precio"], "0.00#");
    EXPECT_EQ(prices.join(' '), "19,95 19,95 6,05 0,333");
}

/// With the surcharge on top they are charged more.
TEST(Invoice, KeepsThePricesOfWhoPaysTheSurcharge) {
    // The prices are given with VAT but without surcharge, and the note has to name them so. A
    // price worked back from the amount charged would come out higher, and with a quantity of 7 at
    // 0.05 any rounding would show as well.
    const long sale = sell({.cliente = {3, 1}, .recargo = true, .pago = 9999},
                           {{"3", "1", "0", "1.3"}, {"3", "7", "0", "0.05"}, {"2", "3", "20", "9.95"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    DataStore note("dw_facturadetalle");
    note.retrieve();
    QStringList prices;
    for (const Row line : note) prices << shown(line["compute_6"], "0.00#");
    EXPECT_EQ(prices.join(' '), "1,30 0,05 9,95");
}

TEST(StoredSale, GivesBackExactlyWhatWasPaidHoweverOftenItComesBack) {
    kernel->f_set_descriptor(DESCUENTO_GLOBAL, "1");
    const auto back = [](long sale, const Decimal &most) {       // so many of each line
        DataStore lines("dw_ventadetalle");
        str_venta returned;
        venta->f_devolver_todo(sale, returned, lines);
        // Quantities of a return are negative, so the larger one is the smaller return: with 100
        // left and 23 at most, -23 is taken.
        for (Row line : lines) line.set("vendet_cant", larger(line["vendet_cant"], -most));
        const Decimal amount = lines.value("total_con_iva");
        // Parking the return and loading it again must not change its total, although the share of
        // the discount in it has been rounded.
        EXPECT_EQ(venta->f_posponer_venta(returned, lines), 0);
        lines.reset();
        venta->f_cargar_venta_temporal(returned.il_temporal, returned, lines);
        EXPECT_EQ(lines.value("total_con_iva"), amount) << "he went to fetch the bag";
        const long stored = venta->f_guardar_venta(returned, lines).ven_pk;
        // The first column is 0 when the taxes add up to the stored amount, which has to be the
        // one shown at the counter.
        EXPECT_EQ(one(QString("SELECT venca_base + venca_impiva + venca_imprec - venca_importe, venca_importe FROM ventas_cab"
                              " WHERE ven_pk = %1").arg(stored)), "0 " + amount.toString());
        lines.reset();
        venta->f_cargar_venta({stored, 1}, returned, lines, Cargar::Ver);
        EXPECT_EQ(lines.value("total_con_iva"), amount);
        return -amount;
    };
    const struct { const char *discount; QList<SoldLine> lines; Decimal most; } cases[] = {
        {"0.33", {{"3", "100"}}, 100}, {"0.33", {{"3", "100"}}, 23}, {"0.99", {{"1", "12"}, {"3", "25"}, {"2", "1", "33"}}, 5},
        {"0", {{"3", "0.333"}, {"3", "0.333"}, {"3", "0.335"}}, Decimal("0.1")}, {"1", {{"3", "13", "7"}, {"1", "-1"}, {"2", "1"}}, 4},
    };
    for (const auto &c : cases) {
        const long sale = sell({.descuento = Decimal(c.discount), .pago = 1000}, c.lines);
        // What was paid for the goods taken: the negative lines are goods that came back within
        // the sale itself, and subtracting them adds their value again. A hundred coffees less
        // 0.33 make 109.67.
        const Decimal paid = sqlca.value("SELECT venca_importe - venca_dto - (SELECT ifnull(sum(vendet_importe), 0) FROM ventas_det"
                                         " WHERE ventas_det.ven_pk = ventas_cab.ven_pk AND vendet_importe < 0) FROM ventas_cab"
                                         " WHERE ven_pk = ?", sale);
        Decimal got;
        // No case needs more than five returns, such as 100 in parts of 23, so the sixth finds
        // nothing left and must add nothing.
        for (int times = 0; times < 6; ++times) got += back(sale, c.most);
        EXPECT_EQ(got, paid) << c.discount << " " << c.lines[0].quantity;
    }
}

TEST(StoredSale, TellsItsLinesDiscountsAfterACorrectionOnlyWhereItDidBefore) {
    // Two belts less 10 % are 43.56 in both rounds. With "0" venca_dto also tells the 4.84 that
    // the line has lost, though the amount is already without it; with "1" it is kept for a
    // discount on the whole and stays 0.
    for (const auto &[typed, told] : {std::pair {"1", "43.56 0"}, {"0", "43.56 4.84"}}) {
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, typed);
        const long sale = sell({.cliente = {2, 1}}, {{"2", "1", "10"}});
        const long document = nvo_fac().add({sale, 1}, ALBARAN);
        DataStore note("dw_facturadetalle");
        note.retrieve({}, Where().add("fra_det.fracab_pk = ?", document));
        note.setItem(1, "fra_det_fradet_cantidad", 2);
        ASSERT_EQ(venta->f_corregir_albaran({sale, 1}, note, {}), 0);
        EXPECT_EQ(one("SELECT venca_importe, venca_dto FROM ventas_cab ORDER BY ven_pk DESC LIMIT 1"), told);
    }
}

TEST(StoredSale, GivesNoChangeForADiscountThatIsMoreThanWhatIsLeft) {
    const long sale = sell({.cliente = {2, 1}, .descuento = 20}, {{"2", "2"}});
    nvo_fac().add({sale, 1}, ALBARAN);
    DataStore note("dw_facturadetalle"), lines("dw_ventadetalle");
    note.retrieve();
    // Two belts at 5 make 10, less than the discount of 20. The sale keeps both numbers, but the
    // note stops at 0 instead of -10.
    note.setItem(1, "pvp", 5);
    ASSERT_EQ(venta->f_corregir_albaran({sale, 1}, note, {}), 0);
    EXPECT_EQ(one("SELECT venca_importe, venca_dto, fracab_importe FROM ventas_cab JOIN fra_cab USING (fracab_pk)"), "10 20 0");
    str_venta seen;
    venta->f_cargar_venta({sale, 1}, seen, lines, Cargar::Ver);
    cal->suma(lines, seen);
    // Nothing was paid, so the 10 by which the discount exceeds the goods must not appear as
    // change when the sale is looked at again.
    EXPECT_EQ(seen.cambio, 0);
}
