/*
 * Stores sales through venta and checks what came of them, in the calls' answers and in the
 * database's heads, lines, register entries and stock. The usual path is that enter() fills a
 * DataStore and has cal price its lines, f_guardar_venta or f_posponer_venta stores them, and a
 * load or a query reads them back. Where a test needs the total and the change in str_venta,
 * cal->suma has to run before the sale is stored. The last tests let several till processes sell
 * at once and compare the counts. Expected sums rest on prices with tax of 12.1 for 00001 and 24.2
 * for 00002.
 */
#include "datawindow/datastore.h"
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <csignal>

static const char *const totals[] = {"total_con_iva", "total_sin_iva", "total_iva", "total_recargo", "total_descuentos", "compute_1"};

// Sold to Broken, 0 to 3, go into ventas_det_estado as they stand, so their order is part of the
// stored data. The 4 of Gift is never written.
enum Entered { Sold, Returned, Faulty, Broken, Gift };           // a gift is a line in state 0
// An empty price leaves the pricing to the article and the customer, and discount counts only
// beside a price. Goods that come back need a negative quantity as well as Returned.
struct Line { const char *article, *quantity; Entered as = Sold; const char *price = "", *discount = "0"; };
static const QList<Line> shirt = {{"00001", "1"}};

// Appends one priced row per entered line, behind those that the store already has. A failed
// ASSERT_TRUE leaves only this function, so the calling test goes on with the lines entered so
// far.
static void enter(DataStore &lines, const str_venta &sale, const QList<Line> &entered) {
    for (const Line &line : entered) {
        Row entry = lines.row(lines.insertRow());
        // atoi reads "00001" as 1, so the code of an article also gives its key. The code stands
        // in as the description too, which lets a later test see that a load fetches the real one.
        entry.set("art_pk", atoi(line.article)).set("articulos_art_desc", line.article).set("vendet_cant", Decimal(line.quantity))
            .set("ventas_det_estado", line.as == Gift ? 0 : int(line.as));
        // The mark and the typed price have to be in the row before calculo works out its amounts:
        // 12.1 less 10 % gives 10.89 a piece.
        if (*line.price)
            entry.set("modificado_manualmente", 1).set("vendet_imp_unit", Decimal(line.price)).set("vendet_dto", Decimal(line.discount));
        ASSERT_TRUE(cal->calculo(entry, sale));
        // The line is priced like a sold one first and then given away, which leaves it with a
        // unit price of 0.
        if (line.as == Gift) cal->regalo(entry);
    }
}

// A fraction, a discount, a typed price, a gift, a return and a broken piece, so that rounding and
// different states meet in one sale. The order matters: ParkedSale looks for the coffee in row 1
// and the gift in row 4.
static const QList<Line> mixed = {
    {"00003", "0.333"}, {"00001", "2", Sold, "12.1", "10"}, {"00002", "3", Sold, "19.99"},
    {"00002", "1", Gift}, {"00002", "-1", Returned}, {"00004", "1", Broken},
};

static Decimal stockOf(long article) { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = ?", article); }

// suma has to come before the sale is stored, as it puts the total and the change into sale. The
// payment comes back net of change: of the 100 handed over, again.pago is 100 less sale.cambio.
TEST(StoredSale, ComesBackWithTheSameTotals) {
    for (const long customer : {1, 3}) {         // the second pays the surcharge
        SCOPED_TRACE(customer);
        DataStore lines("dw_ventadetalle"), loaded("dw_ventadetalle");
        str_venta sale {.cliente = {customer, 1}, .recargo = customer == 3, .forpa_pk = 4, .pag_term_pk = 3, .pago = 100}, again;
        enter(lines, sale, mixed);
        cal->suma(lines, sale);
        const long number = venta->f_guardar_venta(sale, lines).ven_pk;

        ASSERT_TRUE(venta->f_cargar_venta({number, 1}, again, loaded));
        EXPECT_EQ(loaded.value("total_con_iva"), sale.total);
        // Emptied between the loads, so that the totals below are those of one load.
        loaded.reset();
        ASSERT_TRUE(venta->f_cargar_venta({number, 1}, again, loaded, Cargar::Ver));
        for (const char *total : totals) EXPECT_EQ(loaded.value(total), lines.value(total)) << total;
        EXPECT_EQ(again.total, sale.total);
        EXPECT_EQ(again.pago, 100 - sale.cambio);
        EXPECT_EQ(again.cliente, sale.cliente);
        EXPECT_EQ(again.recargo, sale.recargo);
        EXPECT_FALSE(venta->f_cargar_venta({number, 2}, again, loaded));           // another warehouse's
    }
}

// Storing with FACTURA also writes an invoice, which the query joins to the head of the sale. Its
// first four columns are differences that have to be 0: the amount against base plus taxes, amount
// and base against the invoice, and the surcharge against the invoice lines, summed first and
// rounded once.
TEST(StoredSale, HasTheTaxesOfItsInvoice) {
    for (const long customer : {2, 3}) {
        DataStore lines("dw_ventadetalle");
        const str_venta sale {.cliente = {customer, 1}, .recargo = customer == 3, .pago = 1000, .documento = FACTURA};
        // A thousand pieces at 0.05 bring out any early rounding: 0.05 / 1.21 * 1000 is 41.32,
        // while a unit price rounded to 0.04 would make it 40.
        enter(lines, sale, {{"00003", "0.333"}, {"00001", "3"}, {"00002", "1000", Sold, "0.05"}, {"00002", "-1", Returned},
                            {"00004", "1", Broken}});
        const Selected taxes = sqlca.select(
            "SELECT venca_importe - venca_base - venca_impiva - venca_imprec, venca_importe - fracab_importe, venca_base - fracab_bruto,"
            " venca_imprec - (SELECT round(sum(fradet_imprec), 2) FROM fra_det WHERE fra_det.fracab_pk = fra_cab.fracab_pk), venca_base"
            " FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE ven_pk = ?", venta->f_guardar_venta(sale, lines).ven_pk);
        for (int difference = 0; difference < 4; ++difference) EXPECT_EQ(taxes[difference], 0) << customer << " " << difference;
        // Four differences of 0 would also come from amounts that are all 0, so the base itself is
        // checked: it should be about 51.65.
        EXPECT_GT(taxes[4], 51);                 // 0.333 + 30 + 41.32 - 20
    }
}

// A plain load gives the lines at what was really paid for them, 59.29 - 9.29 = 50, which is what
// a return may be worth. Cargar::Ver gives them as they were sold, at 59.29.
TEST(StoredSale, ComesBackForWhatWasPaid) {
    DataStore lines("dw_ventadetalle"), loaded("dw_ventadetalle"), shown("dw_ventadetalle");
    enter(lines, {}, {{"00001", "1", Sold, "12.1", "10"}, {"00002", "2"}});      // 59.29
    const long number = venta->f_guardar_venta({.descuento = Decimal("9.29"), .pago = 50}, lines).ven_pk;
    str_venta sale, looked;
    venta->f_cargar_venta({number, 1}, sale, loaded);
    // Rounded, because the discount is shared out over the lines and their sum may carry more than
    // two decimals.
    EXPECT_EQ(loaded.value("total_con_iva").number().round(2), 50);
    venta->f_cargar_venta({number, 1}, looked, shown, Cargar::Ver);
    EXPECT_EQ(shown.value("total_con_iva"), Decimal("59.29"));

    sqlca.exec("UPDATE ventas_det SET ven_pk2 = 1, venca_alm2 = 1");             // it only pays for a reserved sale
    loaded.reset();
    venta->f_cargar_venta({number, 1}, sale, loaded);
    EXPECT_EQ(loaded.rowCount(), 0);

    lines.reset();                               // a shirt for 100 in exchange for a belt of 80, and 10 less: 90 for the shirt
    enter(lines, {}, {{"00001", "1", Sold, "100"}, {"00002", "-1", Returned, "80"}});
    // 100 - 80 - 10 leaves 10 to pay. loaded is still empty from the check above, so row 1 is the
    // shirt. The discount falls on what was sold and not on the belt that came back.
    venta->f_cargar_venta({venta->f_guardar_venta({.descuento = 10, .pago = 10}, lines).ven_pk, 1}, sale, loaded);
    EXPECT_EQ(loaded.item(1, "importe"), 90);
}

// A change of -5 means that 5 are still owed, which makes this a sale on account. Loaded into a
// store that already has lines, it leaves two rows: its own shirt at 12.1 and one returned belt at
// -24.2. Without tax that is 10 - 20 = -10.
TEST(StoredSale, OnAccountMakesReturnsOfTheLinesAtHand) {
    DataStore lines("dw_ventadetalle"), atHand("dw_ventadetalle");
    enter(lines, {}, shirt);
    const long number = venta->f_guardar_venta({.cambio = -5}, lines).ven_pk;
    enter(atHand, {}, {{"00002", "1"}, {"00002", "-1", Returned}});
    str_venta sale;
    ASSERT_TRUE(venta->f_cargar_venta({number, 1}, sale, atHand));
    ASSERT_EQ(atHand.rowCount(), 2);
    EXPECT_EQ(atHand.item(1, "importe"), Decimal("12.1"));
    EXPECT_EQ(atHand.item(2, "ventas_det_estado"), 1);
    EXPECT_EQ(atHand.item(2, "importe"), Decimal("-24.2"));
    EXPECT_EQ(atHand.value("total_sin_iva"), -10);
}

// A positive change is money given back, a negative one is money still owed. Cash is the payment
// less the change given, 20 - 5 = 15. In an ordinary sale it stops at 0 when the change came out
// of a voucher, but for the last payment of a reserved sale it goes down to -5.
TEST(StoredSale, IsOfTheKindThatItsPaymentMakesIt) {
    const struct { long kind, reserved; int paid, change; long stored; int cash; } cases[] = {
        {VENTA, 0, 20, 5, VENTA, 15},
        {VENTA, 0, 0, 5, VENTA, 0},              // change out of a voucher
        {VENTA, 0, 20, -5, A_CUENTA, 20},
        {APARTADA, 0, 20, -5, APARTADA, 20},
        {APARTADA, 0, 20, 0, VENTA, 20},
        {APARTADA, 7, 20, -5, A_CUENTA, 20},     // a further payment
        {APARTADA, 7, 0, 5, A_CUENTA, -5},       // the last one, by a voucher of which cash came back
    };
    DataStore lines("dw_ventadetalle"), stored("ds_venta");
    enter(lines, {}, shirt);
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.kind << " " << c.reserved << " " << c.change);
        const str_venta sale {.cliente = {2, 1}, .tipov_pk = c.kind, .obs = "azul", .pago = c.paid, .cambio = c.change,
                              .il_ven_pk = c.reserved};
        ASSERT_EQ(stored.retrieve({venta->setventacab(sale, lines), 1}), 1);
        EXPECT_EQ(stored.item(1, "tipov_pk"), c.stored);
        EXPECT_EQ(stored.item(1, "venca_efectivo"), c.cash);
        // A payment towards reserved sale 7 has an amount of 0, since the 12.1 belong to the sale
        // it pays for and would otherwise count twice.
        EXPECT_EQ(stored.item(1, "venca_importe"), c.reserved ? Decimal(0) : Decimal("12.1"));
        EXPECT_EQ(stored.item(1, "venca_obs").text(), c.reserved ? "Venta origen: 7 - García López, María - azul" : "azul");
    }
}

TEST(StoredSale, PaysTheBankOfTheCard) {
    sqlca.exec("INSERT INTO bancos (banco_pk, banco_desc, banco_comi) VALUES (50, 'BANCO', 1.5)");
    kernel->f_set_descriptor(BANCO_HABITUAL, "51");
    DataStore lines("dw_ventadetalle"), stored("ds_venta");
    // Bank 50 is stored only while ELEGIR_BANCO is 1; with 0 the bank in BANCO_HABITUAL takes its
    // place. Without a card payment the bank stays null, even though 50 was handed in.
    const struct { const char *chosen; int card; Value bank; const char *commission; } cases[] = {
        {"1", 100, 50, "1.5"}, {"0", 100, 51, "0"}, {"1", 0, null, "0"},
    };
    for (const auto &c : cases) {
        kernel->f_set_descriptor(ELEGIR_BANCO, c.chosen);
        stored.retrieve({venta->setventacab({.banco_pk = 50, .tarjeta = c.card}, lines), 1});
        // Compared as text, so that a null bank and a number go through the same check.
        EXPECT_EQ(stored.item(1, "banco_pk").text(), c.bank.text());
        EXPECT_EQ(stored.item(1, "venca_comision"), Decimal(c.commission));
    }
}

TEST(Voucher, PaysOneSale) {
    const long issuer = venta->f_ventas_cab({.valeout = Decimal("25.5")});
    // Set far back, so that the new time of access shows even when the whole test runs within a
    // second.
    sqlca.exec("UPDATE ventas_cab SET venca_acceso = '2020-01-01' WHERE ven_pk = ?", issuer);
    DataStore lines("dw_ventadetalle");
    enter(lines, {}, shirt);
    const long number = venta->f_guardar_venta({.vale = Decimal("25.5"), .vale_pk = issuer}, lines).ven_pk;
    EXPECT_EQ(sqlca.value("SELECT venca_valeout FROM ventas_cab WHERE ven_pk = ?", issuer), Decimal("-25.5"));
    EXPECT_GT(sqlca.value("SELECT venca_acceso FROM ventas_cab WHERE ven_pk = ?", issuer).date(), QDate(2020, 1, 1))
        << "the centre hears of it: a shop that gets its sales back from there must not take the voucher again";

    const Value sales = sqlca.value("SELECT count(*) FROM ventas_cab");
    // Refused are a voucher already spent, a sale that never issued one and a number that doesn't
    // exist. The count below proves that a refusal leaves no head behind.
    for (const long voucher : {issuer, number, 999999L}) EXPECT_EQ(venta->f_guardar_venta({.vale_pk = voucher}, lines).aviso, 424);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), sales);
}

// The second line fails only when it reaches the database, after a valid one. Head, lines, stock
// and the spent voucher all have to be undone together.
TEST(StoredSale, IsWholeOrNotThere) {
    const long voucher = venta->f_ventas_cab({.valeout = 10});
    DataStore lines("dw_ventadetalle");
    enter(lines, {}, {{"00001", "1"}, {"00001", "999999999", Sold, "99999"}});             // too much for the column
    EXPECT_FALSE(venta->f_guardar_venta({.vale = 10, .vale_pk = voucher}, lines));
    EXPECT_FALSE(dataErrors().isEmpty());
    // Counts from the voucher's own number on, so the 1 is the head that issued it and nothing of
    // the failed sale.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE ven_pk >= ?", voucher), 1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_det"), 0);
    EXPECT_EQ(sqlca.value("SELECT venca_valeout FROM ventas_cab WHERE ven_pk = ?", voucher), 10);
    EXPECT_EQ(stockOf(1), 12);

    // Without the oversized line the same sale can be stored, so the next refusal comes from the
    // register alone. A session counts as open while its cajac_horac is null.
    lines.deleteRow(2);
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");   // no register is open
    EXPECT_EQ(venta->f_guardar_venta({.vale = 10, .vale_pk = voucher}, lines).aviso, 247);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_det"), 0);
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = NULL");
    const long number = venta->f_guardar_venta({.vale = 10, .vale_pk = voucher}, lines).ven_pk;
    // The register gets the full 12.1 of the sale, although a voucher paid 10 of it.
    EXPECT_EQ(sqlca.value("SELECT cajad_importe FROM caja_det WHERE ven_pk = ? AND venca_alm = 1", number), Decimal("12.1"));
}

// The answer is what has been paid so far, cash and card together: 20 + 15 = 35. The reserved sale
// becomes an ordinary one, and an unknown number answers 0 instead of failing.
TEST(ReservedSale, GoesOnInTheNext) {
    const long reserved = venta->f_ventas_cab({.tipov_pk = APARTADA, .efectivo = 20, .tarjeta = 15, .obs = QString(255, 'x')});
    EXPECT_EQ(venta->f_cambiar_venta_apartada(reserved, 121), 35);
    DataStore stored("ds_venta");
    stored.retrieve({reserved, 1});
    EXPECT_EQ(stored.item(1, "tipov_pk"), VENTA);
    // The remark already fills its 255 characters. The note about the next sale goes in front and
    // the end is cut off, so that the reference survives.
    EXPECT_EQ(stored.item(1, "venca_obs").text(), ("[Continúa en la venta 121]" + QString(255, 'x')).left(255));
    EXPECT_EQ(venta->f_cambiar_venta_apartada(999999, 121), 0);
}

// f_posponer_venta answers 0 when it succeeds and leaves the number of the parked sale in
// il_temporal. That number ties the later calls together: parking again replaces the parked lines,
// and paying removes them.
TEST(ParkedSale, IsTakenUpAsItWasAndStoredOnce) {
    DataStore lines("dw_ventadetalle"), again("dw_ventadetalle");
    for (int setting : {VARIAS_TARIFAS, PRECIOS_POR_CLIENTE}) kernel->f_set_descriptor(setting, "1");
    // The customer's own prices
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, famart_pk, art_pk, tari_pvp) VALUES (1, 3, 1, 3, NULL, -7.5)");
    str_venta sale {.cliente = {3, 1}, .recargo = true, .obs = "vuelve", .pago = 5, .vale = 10};
    enter(lines, sale, mixed);
    lines.setItem(1, "ventas_det_art_pk2", 2);   // sold in place of one that was written off
    ASSERT_EQ(venta->f_posponer_venta(sale, lines), 0);
    const long parked = sale.il_temporal;

    // Cleared, so that whatever sale holds afterwards can only come from the load.
    sale = {};
    ASSERT_EQ(venta->f_cargar_venta_temporal(parked, sale, again), 0);
    for (const char *total : totals) EXPECT_EQ(again.value(total), lines.value(total)) << total;
    EXPECT_EQ(again.item(4, "vendet_imp_unit"), 0);         // still a gift
    // enter() wrote "00003" here, so the name comes from the article and not from the parked line.
    EXPECT_EQ(again.item(1, "articulos_art_desc").text(), "CAFÉ CON LECHE");
    EXPECT_EQ(again.item(1, "ventas_det_art_pk2"), 2);
    EXPECT_TRUE(again.item(2, "ventas_det_art_pk2").isNull());
    EXPECT_EQ(sale.obs, "vuelve");
    EXPECT_EQ(sale.pago, 5);
    // The cash typed in is kept but the voucher is not, so it has to be presented again.
    EXPECT_EQ(sale.vale, 0);

    again.deleteRow(1);
    EXPECT_EQ(venta->f_posponer_venta(sale, again), 0);
    EXPECT_EQ(sale.il_temporal, parked);
    // Five of the six lines are left: parking under the same number replaced the old ones and
    // didn't add to them.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_det_temp WHERE ven_pk2 = ?", parked), 5);

    EXPECT_TRUE(venta->f_guardar_venta(sale, again));
    EXPECT_EQ(sqlca.value("SELECT (SELECT count(*) FROM ventas_temp) + (SELECT count(*) FROM ventas_det_temp)"), 0);
    EXPECT_EQ(venta->f_cargar_venta_temporal(parked, sale, again), VENTA_YA_CERRADA);
}

// Both tills hold the same parked sale, and the other one parks it again with a belt more. From
// then on the first may neither pay nor park its outdated copy, as that would lose the belt.
TEST(ParkedSale, IsNotPaidWithoutWhatAnotherTillAdded) {
    DataStore lines("dw_ventadetalle"), theirs("dw_ventadetalle");
    str_venta sale, other;
    enter(lines, sale, {{"00001", "1"}});
    ASSERT_EQ(venta->f_posponer_venta(sale, lines), 0);
    ASSERT_EQ(venta->f_cargar_venta_temporal(sale.il_temporal, other, theirs), 0);
    enter(theirs, other, {{"00002", "1"}});
    ASSERT_EQ(venta->f_posponer_venta(other, theirs), 0);

    EXPECT_EQ(venta->f_guardar_venta(sale, lines).aviso, 12100);
    EXPECT_EQ(venta->f_posponer_venta(sale, lines), 12100);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_det_temp"), 2);
    EXPECT_TRUE(venta->f_guardar_venta(other, theirs));
    // Once the other till has been paid, the answer changes from 12100, changed meanwhile, to
    // 11943, no longer there to be parked.
    EXPECT_EQ(venta->f_posponer_venta(sale, lines), 11943);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), 1);
}

// Reopening takes the sale out of heads, lines and register, gives the stock back and parks it.
// The ven_pk it answers with is the number of the parked sale; the old number returns when that
// one is stored.
TEST(StoredSale, IsReopenedOnceAndGetsItsNumberBack) {
    kernel->f_set_descriptor(TACTIL, "1");
    DataStore lines("dw_ventadetalle"), again("dw_ventadetalle");
    str_venta sale {.cliente = {3, 1}, .recargo = true}, ticket;
    enter(lines, sale, {{"00001", "2"}, {"00002", "1"}});
    const Value before = stockOf(1);
    const Value total = lines.value("total_con_iva");
    const long number = venta->f_guardar_venta(sale, lines).ven_pk;

    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");   // another till has ended its session
    // Refused while the register session is closed. The sale must stay untouched, as the next call
    // has to reopen it.
    EXPECT_EQ(venta->f_reabrir_venta(number).aviso, 11426);
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = NULL");
    const str_guardada reopened = venta->f_reabrir_venta(number);
    ASSERT_TRUE(reopened);
    EXPECT_EQ(venta->f_reabrir_venta(number).aviso, 338);
    EXPECT_EQ(stockOf(1), before);
    EXPECT_EQ(sqlca.value("SELECT (SELECT count(*) FROM ventas_cab) + (SELECT count(*) FROM ventas_det) + (SELECT count(*) FROM caja_det"
                          " WHERE ven_pk > 0)"), 0);

    ASSERT_EQ(venta->f_cargar_venta_temporal(reopened.ven_pk, ticket, again), 0);
    // The parentheses keep the macro from taking the comma within the braces for one between its
    // arguments.
    EXPECT_EQ(ticket.cliente, (ShopKey {3, 1}));
    EXPECT_EQ(again.value("total_con_iva"), total);
    EXPECT_EQ(venta->f_guardar_venta(ticket, again).ven_pk, number);
    EXPECT_EQ(sqlca.value("SELECT cajad_importe FROM caja_det WHERE ven_pk = ?", number), total);
}

// Once venca_sinc_conta is set, a sale can't be reopened any more, except one stored as unpaid.
TEST(StoredSale, ThatNobodyPaidIsReopenedAlsoOnceTheAccountantHasSeenIt) {
    kernel->f_set_descriptor(TACTIL, "1");
    for (const bool unpaid : {true, false}) {
        str_venta sale;
        DataStore lines("dw_ventadetalle");
        enter(lines, sale, shirt);
        cal->suma(lines, sale);
        // Replaces the whole struct, so the total and payment figures that suma put there are gone
        // too.
        if (unpaid) sale = {.tipov_pk = DEVOLUCION, .obs = TICKET_IMPAGADO, .impagada = true};
        const long number = venta->f_guardar_venta(sale, lines).ven_pk;
        sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1");
        EXPECT_EQ(venta->f_reabrir_venta(number).aviso, unpaid ? 0 : NO_REABIERTA);
    }
}

// Article 1 now has two rows in pro_articulo and article 2 has none. A plain join would show the
// first line twice and drop the second, so the row count and the total, 12.1 + 24.2 = 36.3, both
// tell.
TEST(SaleWithSizes, ShowsEachLineOnce) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_precio) VALUES (50, 1, 1, 'BARATA', 4)");
    sqlca.exec("DELETE FROM pro_articulo WHERE art_pk = 2");
    DataStore lines("dw_ventadetalle"), loaded("dw_ventadetalle");
    enter(lines, {}, {{"00001", "1"}, {"00002", "1"}});
    lines.row(1).set("ventas_det_talla_pk", 4).set("ventas_det_talla_alm", 1);
    const long number = venta->f_guardar_venta({}, lines).ven_pk;
    str_venta sale;
    venta->f_cargar_venta({number, 1}, sale, loaded);
    ASSERT_EQ(loaded.rowCount(), 2);
    EXPECT_EQ(loaded.item(1, "pro_articulo_proa_ref").text(), "CAM-10");
    EXPECT_EQ(loaded.item(1, "talla").text(), "M");
    EXPECT_EQ(loaded.shown(loaded.layout().objectNumber("color"), 1), "AZUL");
    EXPECT_EQ(loaded.value("total_con_iva"), Decimal("36.3"));
}

// f_importe_cliente only works out the new amount. Quedan changes the customer and leaves the
// amounts, here 24.2 - 24.2 = 0, while Siguen prices the sale anew for the customer.
TEST(StoredSale, ChangesItsCustomerWithOrWithoutItsPrices) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 1");
    DataStore lines("dw_ventadetalle"), stored("ds_venta"), changed("dw_ventadetalle");
    enter(lines, {}, {{"00001", "2", Sold, "12.1"}, {"00002", "-1", Returned}, {"00002", "1", Gift}});
    const long number = venta->f_guardar_venta({}, lines).ven_pk;
    EXPECT_EQ(venta->f_importe_cliente({number, 1}, {3, 1}), Decimal("-1.48"));  // 2 * (10.89 + 5.2 % of 9) - 24.2

    EXPECT_EQ(venta->f_cambiar_cliente({number, 1}, {2, 1}, nvo_ventas::Importes::Quedan), 0);
    stored.retrieve({number, 1});
    EXPECT_EQ(stored.item(1, "cli_pk"), 2);
    EXPECT_EQ(stored.item(1, "venca_importe"), 0);

    EXPECT_EQ(venta->f_cambiar_cliente({number, 1}, {3, 1}, nvo_ventas::Importes::Siguen), 0);
    stored.retrieve({number, 1});
    changed.retrieve({number, 1});
    EXPECT_EQ(stored.item(1, "venca_importe"), Decimal("-1.48"));
    const Decimal parts = stored.item(1, "venca_base").number() + stored.item(1, "venca_impiva") + stored.item(1, "venca_imprec");
    EXPECT_EQ(parts, Decimal("-1.48"));
    EXPECT_EQ(changed.value("total_con_iva").number().round(2), Decimal("-1.48"));
    EXPECT_EQ(stored.item(1, "venca_efectivo"), 0);
    EXPECT_EQ(sqlca.value("SELECT cajad_importe FROM caja_det WHERE ven_pk = ?", number), 0);
    // The old sale keeps its cash and its register entry, since that money was counted then. The
    // difference is a sale of its own under the next number, which holds as long as nothing else
    // is stored in between.
    EXPECT_EQ(sqlca.value("SELECT venca_efectivo FROM ventas_cab WHERE ven_pk = ?", number + 1), Decimal("-1.48")) << "given back now";
    EXPECT_EQ(changed.item(1, "vendet_importe"), changed.item(1, "importe"));
    EXPECT_EQ(changed.item(2, "vendet_requiv"), 0);              // came back at the old customer's price
    EXPECT_EQ(changed.item(3, "vendet_unidad"), 0);

    // A payment on account has no lines to price, so its 25 stay the same whichever customer it
    // gets.
    const long payment = venta->f_ventas_cab({.tipov_pk = A_CUENTA, .importe = 25});
    EXPECT_EQ(venta->f_importe_cliente({payment, 1}, {3, 1}), 25);
    EXPECT_EQ(venta->f_cambiar_cliente({payment, 1}, {3, 1}, nvo_ventas::Importes::Siguen), 0);
    EXPECT_EQ(sqlca.value("SELECT venca_importe FROM ventas_cab WHERE ven_pk = ?", payment), 25);
    EXPECT_NE(venta->f_cambiar_cliente({999999, 1}, {3, 1}, nvo_ventas::Importes::Siguen), 0);
}

// From 5 belts, two sold and one returned leave 4. Storing the same lines again gives 4 - 2 + 1 =
// 3.
TEST(StoredSale, MovesTheStock) {
    DataStore lines("dw_ventadetalle");
    enter(lines, {}, {{"00003", "0.5"}, {"00002", "2"}, {"00002", "-1", Returned}, {"00004", "1", Broken}});
    EXPECT_EQ(venta->f_guardar_venta({}, lines).aviso, 0);
    EXPECT_EQ(stockOf(3), Decimal("49.5"));
    EXPECT_EQ(stockOf(2), 4);
    EXPECT_EQ(stockOf(4), 0);

    sqlca.exec("DELETE FROM pro_articulo WHERE art_pk = 2");
    const str_guardada reserved = venta->f_guardar_venta({.cliente = {2, 1}, .tipov_pk = APARTADA, .cambio = -5, .documento = ALBARAN},
                                                         lines);
    EXPECT_TRUE(reserved);
    // A nonzero aviso is not always a refusal: this sale is stored and its stock moved. Whether it
    // was stored is told by the str_guardada itself.
    EXPECT_EQ(reserved.aviso, 378);
    EXPECT_EQ(stockOf(2), 3);
    // The last payment for the reserved sale
    EXPECT_TRUE(venta->f_guardar_venta({.cliente = {2, 1}, .tipov_pk = APARTADA, .il_ven_pk = reserved.ven_pk}, lines));
    // The goods left the stock when they were reserved, so the last payment doesn't move them
    // again.
    EXPECT_EQ(stockOf(2), 3);
}

/// From now on coffee is made of ground coffee, 5, and milk, 6. One stands ready.
static void makeCoffee() {
    kernel->f_set_descriptor(COMPUESTOS, "1");
    sqlca.exec("UPDATE articulos SET art_escandallo = 1, art_stock_actual = 1 WHERE art_pk = 3");
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_stock_actual) VALUES (5, '00005', 'CAFÉ MOLIDO', 3, 100),"
               " (6, '00006', 'LECHE', 3, 10)");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_stock) VALUES (5, 5, 1, 100), (6, 6, 1, 10)");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 3, 5, 7), (2, 3, 6, 0.125)");
}

// The steps build on each other's stock. Of the first 3 coffees one stands ready and 2 are made:
// 100 - 2 * 7 = 86 and 10 - 2 * 0.125 = 9.75. One that comes back stays a coffee and is not taken
// apart.
TEST(StoredSale, OfACompositeArticleTakesItsComponents) {
    makeCoffee();
    const struct { QList<Line> sold; const char *coffee, *ground, *milk; } steps[] = {
        {{{"00003", "3"}}, "0", "86", "9.75"},
        {{{"00003", "-1", Returned}}, "1", "86", "9.75"},
        {{{"00003", "1"}, {"00003", "1", Broken}, {"00006", "1"}}, "0", "79", "8.625"},
    };
    for (const auto &step : steps) {
        DataStore lines("dw_ventadetalle");
        enter(lines, {}, step.sold);
        EXPECT_EQ(venta->f_guardar_venta({}, lines).aviso, 0);
        EXPECT_EQ(stockOf(3), Decimal(step.coffee));
        EXPECT_EQ(stockOf(5), Decimal(step.ground));
        EXPECT_EQ(stockOf(6), Decimal(step.milk));
    }
    EXPECT_EQ(sqlca.value("SELECT proa_rotura FROM pro_articulo WHERE art_pk = 3"), 1);
    EXPECT_EQ(sqlca.value("SELECT proa_stock FROM pro_articulo WHERE art_pk = 6"), Decimal("8.625"));

    kernel->f_set_descriptor(COMPUESTOS, "0");
    DataStore lines("dw_ventadetalle");
    enter(lines, {}, {{"00003", "2"}});
    venta->f_guardar_venta({}, lines);
    // With COMPUESTOS off, nothing is made and the stock goes below zero.
    EXPECT_EQ(stockOf(3), -2);
    kernel->f_set_descriptor(COMPUESTOS, "1");
    venta->f_guardar_venta({}, lines);           // makes up for those too
    EXPECT_EQ(stockOf(3), 0);
    // The shortage of 2 and the 2 sold now make 4 coffees: 79 - 4 * 7 = 51.
    EXPECT_EQ(stockOf(5), 51);
}

/// Tills that all sell the same three articles. They answer with the number of sales that couldn't be stored.
static QList<pid_t> sellAtOnce(int tills, int sales) {
    DataStore lines("dw_ventadetalle"), reversed("dw_ventadetalle");
    enter(lines, {}, {{"00001", "1"}, {"00002", "2"}, {"00003", "3"}});
    // Odd tills take the articles in reverse order, so two sales can each hold a row that the
    // other waits for. Such a clash must not lose or halve a sale.
    enter(reversed, {}, {{"00003", "3"}, {"00002", "2"}, {"00001", "1"}});
    return openTills(tills, [&](int till) {
        int failed = 0;
        for (int n = 0; n < sales; n++) failed += !venta->f_guardar_venta({}, till % 2 ? reversed : lines);
        return failed;
    });
}

/// Stock, heads, lines and the register all tell the same number of sales, and no key was given out twice.
static long countSales() {
    // One statement for all the counts, as other tills may be selling meanwhile and separate
    // queries would see different moments. Each sale has three lines and comes to 12.1 + 48.4 +
    // 3.3 = 63.8; the stocks start at 12 and 5.
    const Selected sold = sqlca.select(
        "SELECT (SELECT count(*) FROM ventas_cab), (SELECT count(*) FROM ventas_det) / 3, (SELECT count(DISTINCT vendet_pk)"
        " FROM ventas_det) / 3,"
        " (SELECT count(DISTINCT cajad_pk) FROM caja_det WHERE ven_pk > 0), (SELECT ifnull(sum(cajad_importe), 0) / 63.8 FROM caja_det"
        " WHERE ven_pk > 0),"
        " (SELECT 12 - art_stock_actual FROM articulos WHERE art_pk = 1),"
        " (SELECT (5 - art_stock_actual) / 2 FROM articulos WHERE art_pk = 2)");
    for (int count = 1; count < sold.columns(); count++) EXPECT_EQ(sold[count], sold[0]) << count;
    return sold[0].toLong();
}

TEST(StoredSale, OfTenTillsAtOnceIsCountedExactly) {
    makeCoffee();
    EXPECT_EQ(answers(sellAtOnce(10, 20)), 0);
    EXPECT_EQ(countSales(), 200);
    // 200 sales of 3 are 600 coffees, of which one stood ready, so 599 had to be made.
    EXPECT_EQ(stockOf(5), 100 - 7 * 599);
}

TEST(StoredSale, OfATillThatBreaksDownIsWholeOrNotThere) {
    // Far more sales than a till can get through here, so that each is still selling when it is
    // killed.
    const QList<pid_t> programs = sellAtOnce(5, 1000000);
    for (const pid_t program : programs) {
        // Waits in steps of a millisecond until 10 sales are stored, and gives up after 5000 of
        // them. countSales() also checks each time that no sale is half there.
        for (int wait = 0; wait < 5000 && countSales() < 10; ++wait) usleep(1000);
        kill(program, SIGKILL);
        waitpid(program, nullptr, 0);
    }
    EXPECT_GE(countSales(), 10);
}

TEST(StoredSale, OfATillThatLosesItsServerIsWholeOrNotThere) {
    const QList<pid_t> programs = sellAtOnce(4, 60);
    for (int cut = 0; cut < 60; ++cut) {
        usleep(8000);
        // Picks one of the other connections to this database at random and spares the test's own.
        // The answer is null once no till is connected.
        const Value till = sqlca.value("SELECT id FROM information_schema.processlist WHERE id <> connection_id() AND db = database()"
                                       " ORDER BY rand() LIMIT 1");
        if (!till.isNull()) sqlca.exec(QString("KILL %1").arg(till.toLong()));
    }
    dataErrors();                          // some had just ended by themselves
    const int failed = answers(programs);
    // A till whose connection drops must not take a stored sale for a failed one, or the reverse:
    // of 240 sales, those not reported as failed have to be there exactly.
    EXPECT_EQ(countSales(), 4 * 60 - failed) << "each till knows which of its sales are stored";
}
