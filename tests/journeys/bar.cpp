/*
 * Plays random touches on the bar's touch screen and compares the books with a tally kept outside
 * them. In the first test a Waiter follows the drawer by what the screen shows, and afterwards SQL
 * checks the register, the stock, the stored sales and the parked tickets. In the second, two
 * screens share the same tables while a map holds the unpaid coffees of each place, which must
 * match the open tickets in the end. Settings are written before the windows open, and a failed
 * expectation ends the loops early.
 */
#include "shop.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/keypad.h"
#include "zoqventas/touch/str_especial.h"
#include <random>

/// A waiter who touches everything. He takes and gives back exactly what the screen says, and counts his drawer by that.
class Waiter {
public:
    // The member w has opened the window before this body runs. From here on answer() replies to
    // each dialog, and each message gets button 1.
    Waiter() { answerAll([this](const QString &window) { return answer(window); }, [](const QString &) { return 1; }); }
    void work(int times) { while (times-- > 0 && !testing::Test::HasFailure()) act(); }
    /// All guests pay before the drawer is counted.
    void closeUp() {
        if (w.p_bloc.visible()) click(w.p_bloc);
        // Passes over the ticket buttons are repeated until one finds none visible, since paying a
        // ticket changes what the buttons show.
        for (bool more = true; more; w.timer()) {                // a button stays empty for a moment
            more = false;
            for (const auto &waiting : w.tickets) {
                if (!waiting->visible()) continue;
                click(*waiting);
                // Paying goes through act(), which counts the money. Calling pay() directly would
                // leave the drawer behind the register.
                act(&Waiter::pay);
                more = true;
            }
        }
    }
    // The register starts with 100 too, so this can be compared directly with en_caja().
    Decimal drawer = 100;
    int paid = 0, parked = 0, reopened = 0, given_back = 0;
private:
    // Gives 0 to below - 1, so below must be greater than zero. The remainder is taken by hand
    // because the standard fixes the output of mt19937 but not that of its distributions.
    int any(int below) { return int(dice() % unsigned(below)); }
    bool ticket() const { return w.p_aparcar.visible() && w.dw_comanda.rowCount() > 0; }
    // Drops the thousands separators and the last two characters, the blank and the currency sign:
    // "1.234,50 €" becomes "1234,50".
    Decimal amount() const { return toDecimal(w.sle_1.text().remove('.').chopped(2)); }

    Reply answer(const QString &window) {
        if (window == "w_salon") return any(8) - 2;
        if (window == "w_buscacliente") return QStringList({"010001", "010002", "010003", ""})[any(4)];
        if (window == "w_tickets_aparcados") return sqlca.value("SELECT max(ven_pk2) FROM ventas_temp").toLong();
        if (window != "w_especial" || !ticket()) return {};
        // Two times in three the ticket is cancelled or left unpaid; otherwise it is charged to
        // customer 2, with some money paid on account.
        if (any(3)) return str_especial {any(2) ? str_especial::Anular : str_especial::Impagado};
        // in_all includes what was collected earlier, so just the rest changes hands now: with 20
        // in all and 15 already collected the guest hands over 5. If more was collected before, he
        // hands over nothing.
        const Decimal in_all = any(3) * any(30), before = w.cabecera.cobrado();
        handed = larger(in_all - before, 0);
        return str_especial {str_especial::Apuntar, {2, 1}, in_all};
    }

    /// Touches something. Once that has ended the ticket, the screen says what changes hands.
    void act(void (Waiter::*touches)()) {
        const bool had = ticket();
        // Has to be cleared before the touch, because pay() and answer() set it while the touch is
        // under way.
        handed = 0;
        (this->*touches)();
        const QString says = w.st_total.text();
        // No money is counted if there was no ticket before, if it is still open, or if the label
        // still says TOTAL.
        if (!had || ticket() || says == "TOTAL") return;
        if (says == "Devolver") {
            drawer -= amount();
            // With "Cambio" the amount on view is the change: 999 handed over and 990,50 given
            // back leave 8,50 in the drawer. With another label the amount itself comes in.
            ++given_back;
        } else drawer += says == "Cambio" ? handed - amount() : amount();
    }
    void act() {
        act(&Waiter::touch);
        click(w.uo_1.p_13);                      // the typed amount doesn't stay
    }

    void touch() {
        // The numbers 16 to 19 fall to the default, so plain orders are the most frequent touch.
        // Without them there would be few tickets for the other cases to work on.
        switch (any(20)) {
            case 0: keypad(w, QStringList({"2", "3", "0,5", "1,5", "0,3333"})[any(5)]); return order();
            case 1: case 2: return click(any(2) ? w.uo_1.p_11 : w.uo_1.p_12);
            case 3: if (w.p_6.enabled()) click(w.p_6); break;
            case 4: case 10: return lessOfALine();
            case 5: return click(w.p_9);
            case 6: return click(w.p_3);
            case 7: return click(w.p_7);
            // The ticket is counted before the click, since parking takes it off the screen.
            case 8: if (w.p_aparcar.visible()) { parked += ticket(); click(w.p_aparcar); } break;
            case 9: if (Mando &other = *w.tickets[any(5)]; other.visible()) click(other); break;
            case 11: case 12: return lastSales();
            case 13: case 14: return pay();
            case 15: return price();
            default: order();
        }
    }

    void order() {
        click(*w.familias[any(2)]);
        // The second article is picked only while it is visible: if it is hidden, any(1) can give
        // nothing but 0.
        click(w.articulos[any(2)]->visible() ? w.articulos[any(1 + w.articulos[1]->visible())]->pb_1 : w.articulos[0]->pb_1);
    }

    void lessOfALine() {
        if (w.dw_comanda.rowCount() == 0) return;
        click(w.dw_comanda, 1 + any(int(w.dw_comanda.rowCount())));
        // The ticket is looked at again before each click, because taking away the last piece may
        // end it.
        for (int n = any(4); n > 0 && ticket(); --n) click(w.uo_1.p_12);
    }

    void price() {
        if (!ticket()) return;
        click(w.p_cambiar);
        keypad(w, QStringList({"0", "0,95", "2,50", "1,2345"})[any(4)]);
        click(w.uo_1.p_15);
    }

    void pay() {
        if (!ticket()) return;
        if (any(2)) click(w.p_1);
        else {
            // The amount due is read before p_2 and the keypad are touched, as they may change the
            // display. The other choice, 999, makes the guest overpay in most cases.
            handed = any(2) ? amount() : Decimal(999);
            click(w.p_2);
            keypad(w, handed.toString().replace('.', ','));
            click(w.uo_1.p_15);
        }
        // Adds 1 if the ticket is gone, so a payment that was refused isn't counted.
        paid += !ticket();
    }

    void lastSales() {
        click(w.p_ultimas.visible() ? w.p_ultimas : w.p_bloc);
        if (!w.p_reabrir.visible() || w.dw_comanda.rowCount() == 0 || !any(3)) return;
        click(w.p_reabrir);
        reopened += ticket();
    }

    /// The same week each time, and another one with --gtest_random_seed=7
    std::mt19937 dice {1007 + unsigned(GTEST_FLAG_GET(random_seed))};
    Decimal handed;                              // what the guest gives him
    w_ventas_tactil &w = start<w_ventas_tactil>();
};

/// Whether equal articles share a line (setting 76)
class BarBooks : public testing::TestWithParam<const char *> {};
INSTANTIATE_TEST_SUITE_P(, BarBooks, testing::Values("1", "0"));

TEST_P(BarBooks, BalanceAfterAThousandTouches) {
    const std::pair<int, const char *> settings[] = {
        {TACTIL, "1"}, {TALLAS, "0"}, {MAS_VENDIDOS, "0"}, {COBRO_RAPIDO, "1"}, {AGRUPAR_LINEAS, GetParam()}, {DESCUENTO_GLOBAL, "0"},
        {DOCUMENTO_TRAS_VENTA, "0"}, {VIGILAR_DEUDA, "0"}, {SOLO_ENTEROS, "0"}};
    for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
    sqlca.exec("UPDATE fam_articulo SET famart_visible = famart_pk IN (2, 3)");
    // Stock plus quantities sold must stay the same for each article: 10 in stock become 7 after
    // selling 3, and 7 + 3 is 10 again. Listing the articles one by one keeps two errors from
    // cancelling out. Without ifnull an article that was never sold would give NULL, and
    // group_concat would skip it.
    const char *const stock = "SELECT group_concat(art_stock_actual + ifnull((SELECT sum(vendet_cant) FROM ventas_det"
                              " WHERE ventas_det.art_pk = articulos.art_pk AND tdet_pk <> 3), 0)"
                              " ORDER BY art_pk) FROM articulos";
    const QString before = sqlca.value(stock);
    Waiter waiter;
    waiter.work(1000);
    waiter.closeUp();

    // These minimums make sure that the run did pay, park, reopen and give back; otherwise the
    // balances below could hold without having tested much.
    EXPECT_GT(waiter.paid, 50);
    EXPECT_GT(waiter.parked, 5);
    EXPECT_GT(waiter.reopened, 5);
    EXPECT_GT(waiter.given_back, 0);
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), waiter.drawer);
    EXPECT_EQ(sqlca.value(stock).text(), before);
    // Together with the next check this pairs sales and register entries: each sale has exactly
    // one entry, and no entry belongs to a sale that doesn't exist.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE (SELECT count(*) FROM caja_det"
                          " WHERE caja_det.ven_pk = ventas_cab.ven_pk) <> 1"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM caja_det WHERE ven_pk NOT IN (SELECT ven_pk FROM ventas_cab)"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE abs(venca_importe - (SELECT sum(vendet_importe) FROM ventas_det"
                          " WHERE ventas_det.ven_pk = ventas_cab.ven_pk)) > 0.005"), 0);
    // Looks in both directions: no parked line without its ticket, and no parked ticket without
    // lines.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_det_temp WHERE ven_pk2 NOT IN (SELECT ven_pk2 FROM ventas_temp)"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_temp WHERE ven_pk2 NOT IN (SELECT ven_pk2 FROM ventas_det_temp)"), 0);
}

/// The other screen of the same bar.
class w_otra_pantalla : public w_ventas_tactil {};
static const Opens<w_otra_pantalla> otra_pantalla {"w_otra_pantalla"};

TEST(Bar, WithTwoScreensAndAFullHouseLosesNoRound) {
    for (const auto &[setting, value] : {std::pair(TACTIL, "1"), {TALLAS, "0"}, {MAS_VENDIDOS, "0"}, {COBRO_RAPIDO, "1"},
                                         {AGRUPAR_LINEAS, "1"}}) kernel->f_set_descriptor(setting, value);
    sqlca.exec("UPDATE fam_articulo SET famart_visible = famart_pk = 3");
    std::mt19937 dice {3};
    const auto any = [&](int below) { return int(dice() % unsigned(below)); };
    long table = 0;
    const auto answer = [&](const QString &window) -> Reply {
        return window == "w_salon" ? Reply(table) : sqlca.value("SELECT max(ven_pk2) FROM ventas_temp").toLong();
    };
    answerAll(answer, [](const QString &) { return 1; });
    w_ventas_tactil *const screens[] = {&start<w_ventas_tactil>(), &start<w_otra_pantalla>()};
    // The key for counting coffees: the table number, or 1000 plus the ticket number where there
    // is no table. Table 3 gives 3, and ticket 12 without a table gives 1012. The tables used here
    // are 1 to 4, so the two ranges don't meet.
    const auto place = [](const w_ventas_tactil &w) { return w.cabecera.mesa ? w.cabecera.mesa : 1000 + w.cabecera.il_temporal; };
    const auto sales = [] { return sqlca.value("SELECT count(*) FROM ventas_cab").toLong(); };
    std::map<long, int> coffees;                 // coffees of each table that aren't paid yet
    int paid = 0;
    for (int n = 0; n < 1000 && !testing::Test::HasFailure(); ++n) {
        w_ventas_tactil &w = *screens[any(2)];
        // Both are noted before the touch, because paying or parking changes what the screen
        // holds.
        const long before = place(w), stored = sales();
        switch (any(10)) {
            case 0: case 1:
                // The dialog's answer refers to this variable, so it is set before the click. The
                // query for a free table also has to come before the click, which may store the
                // ticket under that very table.
                table = 1 + any(4);
                // A ticket moves to a free table as a whole
                if (w.en_curso() && before > 1000 && sqlca.value("SELECT 1 FROM ventas_temp WHERE vente_mesa = ?", table).isNull())
                    coffees[table] += std::exchange(coffees[before], 0);
                click(w.p_9);
                break;
            case 2: click(w.p_aparcar); break;
            case 3: if (Mando &ticket = *w.tickets[any(5)]; ticket.visible()) click(ticket); break;
            case 4: w.timer(); break;
            case 5:
                click(w.p_1);
                if (sales() == stored) break;
                EXPECT_EQ(sqlca.value("SELECT sum(vendet_cant) FROM ventas_det WHERE ven_pk = (SELECT max(ven_pk) FROM ventas_cab)"),
                          std::exchange(coffees[before], 0));
                ++paid;
                break;
            default:
                // The place is read after the click, since the first coffee may be what gives the
                // ticket its number.
                click(w.articulos[0]->pb_1);
                ++coffees[place(w)];
        }
    }
    EXPECT_GT(paid, 50);
    // Maps are equal only if their keys are too, and paid places remain with a count of 0, whereas
    // the query below finds only tickets that have lines.
    std::erase_if(coffees, [](const auto &had) { return had.second == 0; });
    std::map<long, int> open;
    // Builds the same key as place() and yields a row for each line, which the loop adds up by
    // place.
    Cursor tickets(sqlca, "SELECT if(vente_mesa = 0, 1000 + ven_pk2, vente_mesa), cast(ventemp_cant AS SIGNED) FROM ventas_temp"
                          " JOIN ventas_det_temp USING (ven_pk2)");
    while (tickets.next())
        open[long(tickets[0].number)] += int(tickets[1].number);
    EXPECT_EQ(open, coffees);
}
