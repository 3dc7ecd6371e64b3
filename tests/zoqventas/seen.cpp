/*
 * Checks that a sale seen at one moment is not changed or paid later on the strength of outdated
 * figures. nvo_ventas::f_ver takes a Seen of the sale, and the calls that get it answer
 * VENTA_CAMBIADA once the sale is no longer the same. The first test goes through the events that
 * count as a change; the others drive the counter window by keys while the helpers change the sale
 * behind it. Answers to windows and messages have to be set before the key that brings them up.
 */
#include "zoqfacturas/nvo_fac.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/cambiar_cliente.h"
#include "zoqventas/counter/w_ventas.h"

/// Two belts for 48.40, half paid, on a delivery note.
static ShopKey owed(long kind = A_CUENTA) {
    const ShopKey sale {sell({.cliente = {2, 1}, .tipov_pk = kind, .pago = 24}, {{"00002", "2"}}), 1};
    EXPECT_GT(nvo_fac().add(sale, ALBARAN), 0);
    return sale;
}

/// The office corrects the delivery note of a sale to one belt.
static void correct(const ShopKey &sale) {
    DataStore lines("dw_facturadetalle");
    const ShopKey note = nvo_fac().f_dame_factura_pk(sale);
    lines.retrieve({}, Where().add("fra_det.fracab_pk = ? AND fra_det.fracab_alm = ?", note.pk, note.alm));
    lines.setItem(1, "fra_det_fradet_cantidad", 1);
    EXPECT_EQ(venta->f_corregir_albaran(sale, lines, nvo_ventas::f_ver(sale)), 0);
}

static void giveBack(const ShopKey &sale) {
    DataStore lines("dw_ventadetalle");
    str_venta back;
    venta->f_devolver_todo(sale.pk, back, lines);
    EXPECT_TRUE(venta->f_guardar_venta(back, lines));
}

// A return of another sale, the export mark and the remark leave a Seen valid; amounts, payments,
// returns, an invoice and the customer don't.
TEST(StoredSale, IsAsItWasSeenUntilSomethingOfItChanges) {
    const struct { const char *what; std::function<void(const ShopKey &)> happens; bool changes; } cases[] = {
        {"nothing", [](const ShopKey &) {}, false},
        {"a neighbour", [](const ShopKey &) { giveBack(owed()); }, false},
        {"printed, exported", [](const ShopKey &) { sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1, venca_obs = 'x'"); }, false},
        {"corrected", correct, true},
        {"came back", giveBack, true},
        {"paid", [](const ShopKey &sale) { nvo_fac().f_actualiza_factura(sale, 5); }, true},
        {"invoiced", [](const ShopKey &sale) { nvo_fac().add(sale, FACTURA); }, true},
        {"given away", [](const ShopKey &sale) { venta->f_cambiar_cliente(sale, {3, 1}, nvo_ventas::Importes::Quedan); }, true},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.what);
        const ShopKey sale = owed();
        const Seen seen = nvo_ventas::f_ver(sale);
        c.happens(sale);
        EXPECT_EQ(seen.unchanged(), !c.changes);
        // Gives the sale the customer it already has and keeps the amounts, so that the same Seen
        // still holds for the reopening below. That comes last, as it takes the sale away.
        EXPECT_EQ(venta->f_cambiar_cliente(sale, {2, 1}, nvo_ventas::Importes::Quedan, seen) == VENTA_CAMBIADA, c.changes);
        EXPECT_EQ(venta->f_reabrir_venta(sale.pk, seen).aviso == VENTA_CAMBIADA, c.changes);
    }
}

/// The counter with a sale, which the office corrects while it stands there.
class CorrectedMeanwhile : public testing::Test {
protected:
    void SetUp() override {
        for (const int setting : {DEVOLUCIONES, VENTAS_APARTADAS, VENTAS_EN_ESPERA}) kernel->f_set_descriptor(setting, "1");
        for (const int setting : {VALE_SIN_PREGUNTAR, DOCUMENTO_TRAS_VENTA, TALLAS}) kernel->f_set_descriptor(setting, "0");
    }
    // Number of heads, their amounts and their cash in one text: "1 24.2 24" is one sale of 24.20
    // with 24 paid.
    static QString stored() { return one("SELECT count(*), sum(venca_importe), sum(venca_efectivo) FROM ventas_cab"); }
};

TEST_F(CorrectedMeanwhile, AReservedSaleIsPaidAsItIsNow) {
    const ShopKey sale = owed(APARTADA);
    w_ventas &w = start<w_ventas>();
    answer("w_recuperar_venta_apartada", sale);
    press(Key::F11);
    EXPECT_EQ(w.cambio.value(), Decimal("-24.4"));
    correct(sale);
    type(w.pago, "24,4");
    answerMessage(1, "ha cambiado esta venta apartada");
    press(Key::F3);
    // The payment of 24.40 was refused and nothing stored. Taking it would have been 24.20 too
    // much.
    EXPECT_EQ(stored(), "1 24.2 24");
    EXPECT_EQ(w.cambio.value(), Decimal("-0.2")) << "as it is now";
    type(w.pago, "0,2");
    press(Key::F3);
    // The payment is a second head with no amount of its own, so the amounts stay at 24.2 while
    // the cash rises by 0.2.
    EXPECT_EQ(stored(), "2 24.2 24.2");
    answer("w_recuperar_venta_apartada", sale);  // from a list that is still open elsewhere
    press(Key::F11);
    EXPECT_TRUE(w.st_error.text().contains("ha cambiado esta venta"));
    scan("2000000000022");
    type(w.pago, "24,2");
    press(Key::F3);
    // The refused sale must leave no trace at the counter, or this belt would be stored as a
    // payment towards it.
    EXPECT_EQ(stored(), "3 48.4 48.4") << "a new sale";
}

TEST_F(CorrectedMeanwhile, ASaleIsShownAnewWhereTheDebtsHaveChangedIt) {
    kernel->f_set_descriptor(VIGILAR_DEUDA, "1");
    const ShopKey sale = owed(APARTADA), other = owed();
    w_ventas &w = start<w_ventas>();
    // Opens the debts over the counter, lets something happen while they are shown and closes them
    // again. The counter then has to decide whether its sale is still the one it shows.
    const auto debts = [](const std::function<void()> &happens) {
        drive("w_deuda", [&](Window &) {
            happens();
            press(Key::Esc);
        });
        press(Key::F1, Modifiers::Ctrl);
    };
    answer("w_recuperar_venta_apartada", sale);
    press(Key::F11);
    type(w.pago, "24,4");
    debts([] {});
    EXPECT_EQ(w.pago.value(), Decimal("24.4")) << "nothing has changed, and what was typed stays";
    debts([&] { correct(sale); });
    EXPECT_EQ(w.cambio.value(), Decimal("-0.2"));
    // Pays the last 0.20, so the counter lets go of the reserved sale altogether.
    debts([&] { nvo_fac().f_actualiza_factura(sale, Decimal("0.2")); });
    EXPECT_FALSE(w.cabecera.apartada());
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 0) << "nothing is left to pay";

    w.f_viewventa(other.pk);
    debts([&] { correct(other); });
    EXPECT_EQ(w.cabecera.consulta, other.pk);
    EXPECT_EQ(w.totalventa.value(), Decimal("24.2"));
}

TEST_F(CorrectedMeanwhile, AReturnBeginsAnewAndANewSaleDoesNot) {
    const ShopKey sale = owed();
    w_ventas &w = start<w_ventas>();
    const auto bringBack = [&] {
        press(Key::F8);
        keys(QString::number(sale.pk) + '\n');
        press(Key::F7);
        press(Key::F8);
    };
    bringBack();
    correct(sale);
    answerMessage(2, "vale al cliente");
    answerMessage(1, "Empiece de nuevo");
    press(Key::F3);
    // The return was priced on two belts while the sale now has one, so nothing may be stored.
    EXPECT_EQ(stored(), "1 24.2 24");
    scan("2000000000022");                       // he takes one instead, and then nothing comes back
    press(Key::Up);
    press(Key::Esc);
    type(w.pago, "24,2");
    press(Key::F3);
    // Without the returned line the outdated sale no longer matters, and the new belt is stored:
    // 24.2 + 24.2, and 24 + 24.2 in cash.
    EXPECT_EQ(stored(), "2 48.4 48.2");

    bringBack();
    press(Key::F5);                              // he fetches the belt while the note is invoiced
    nvo_fac().add(sale, FACTURA);
    for (const Key key : {Key::F5, Key::Enter}) press(key);
    answerMessage(2);
    press(Key::F3);
    // The return is stored although the note was invoiced while it was parked. It takes 24.2 off
    // the amounts and leaves the cash as it was.
    EXPECT_EQ(stored(), "3 24.2 48.2");
}

TEST_F(CorrectedMeanwhile, AParkedSaleIsDeletedAsItWasTakenUp) {
    w_ventas &w = start<w_ventas>();
    scan("2000000000022");
    press(Key::F5);
    for (const Key key : {Key::F5, Key::Enter}) press(key);
    DataStore lines("dw_ventadetalle");
    str_venta there;
    EXPECT_EQ(venta->f_cargar_venta_temporal(w.cabecera.il_temporal, there, lines), 0);
    // Puts a copy of the belt's row in second place, as if the other till had sold one more.
    lines.copyRows(1, 1, lines, 2);
    EXPECT_EQ(venta->f_posponer_venta(there, lines), 0);         // another till adds a belt
    answerMessage(1, "ha cambiado esta venta");
    press(Key::F2, Modifiers::Ctrl);
    // Both lines survive, as deleting would have thrown away a belt that this till never saw.
    EXPECT_EQ(one("SELECT count(*) FROM ventas_det_temp"), "2");
    answerMessage(1, "en curso");
    press(Key::F2);
    // Takes the parked sale up again with both belts, and now it may be deleted.
    for (const Key key : {Key::F5, Key::Enter}) press(key);
    press(Key::F2, Modifiers::Ctrl);
    EXPECT_EQ(one("SELECT count(*) FROM ventas_temp"), "0");
}
