#include "shop.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/touch/str_especial.h"
#include "zoqventas/touch/w_ventas_tactil.h"
#include <random>

/// A waiter who touches everything. He counts the drawer by what the screen tells him.
class Waiter {
public:
    Waiter() { answerAll([this](const QString &window) { return answer(window); }, [](const QString &) { return 1; }); }
    void work(int times) { while (times-- > 0 && !testing::Test::HasFailure()) act(); }
    Decimal drawer = 100;
    int paid = 0, parked = 0, reopened = 0;
private:
    int any(int below) { return int(dice() % unsigned(below)); }

    Reply answer(const QString &window) {
        if (window == "w_salon") return any(8) - 2;
        if (window == "w_buscacliente") return QStringList({"010001", "010002", "010003", ""})[any(4)];
        if (window != "w_especial" || !w.en_curso()) return {};
        if (any(3)) return str_especial {any(2) ? str_especial::Anular : str_especial::Impagado};
        const Decimal now = smaller(w.cabecera.total, any(5));
        drawer += now;
        return str_especial {str_especial::Apuntar, {2, 1}, now};
    }

    void act() {
        switch (any(20)) {
            case 0: click(any(2) ? w.uo_1.p_2 : w.uo_1.p_3); break;
            case 1: case 2: click(any(2) ? w.uo_1.p_11 : w.uo_1.p_12); break;
            case 3: if (w.p_6.enabled()) click(w.p_6); break;
            case 4: if (w.lineas.rowCount()) click(w.dw_comanda, 1 + any(int(w.lineas.rowCount()))); break;
            case 5: click(w.p_9); break;
            case 6: click(w.p_3); break;
            case 7: click(w.p_7); break;
            case 8: if (w.p_aparcar.visible()) { parked += w.en_curso(); click(w.p_aparcar); } break;
            case 9: case 10: if (Mando &ticket = *w.tickets[any(5)]; ticket.visible()) click(ticket); break;
            case 11: lastSales(); break;
            case 12: case 13: case 14: pay(); break;
            default: touch();
        }
        click(w.uo_1.p_13);                      // the typed amount doesn't stay
    }

    void touch() {
        click(*w.familias[any(2)]);
        click(w.articulos[any(2)]->visible() ? w.articulos[any(1 + w.articulos[1]->visible())]->pb_1 : w.articulos[0]->pb_1);
    }

    void pay() {
        const Decimal total = w.cabecera.total, before_it = w.cabecera.pago;     // of a reopened ticket
        const bool exact = any(2);
        const Value before = sales();
        if (!w.en_curso()) return;
        click(exact ? w.p_1 : w.p_2);
        if (!exact) {
            for (int n = 0; n < 3; ++n) click(w.uo_1.p_9);
            click(w.uo_1.p_15);
        }
        if (sales() == before) return;
        ++paid;
        drawer += exact ? total : before_it + 999 - toDecimal(w.sle_1.text().chopped(2));
    }

    void lastSales() {
        click(w.p_ultimas.visible() ? w.p_ultimas : w.p_bloc);
        if (!w.p_reabrir.visible() || w.lineas.rowCount() == 0 || any(2)) return;
        const Decimal cash = sqlca.value("SELECT venca_efectivo FROM ventas_cab WHERE ven_pk = ?", w.cabecera.consulta);
        click(w.p_reabrir);
        if (w.ib_ultimas) return;
        ++reopened;
        drawer -= cash;
    }
    static Value sales() { return sqlca.value("SELECT count(*) FROM ventas_cab"); }

    std::mt19937 dice {7};
    w_ventas_tactil &w = start<w_ventas_tactil>();
};

/// Whether equal articles share a line (setting 76)
class BarBooks : public testing::TestWithParam<const char *> {};
INSTANTIATE_TEST_SUITE_P(, BarBooks, testing::Values("1", "0"));

TEST_P(BarBooks, BalanceAfterAThousandTouches) {
    const std::pair<int, const char *> settings[] = {
        {TACTIL, "1"}, {TALLAS, "0"}, {MAS_VENDIDOS, "0"}, {COBRO_RAPIDO, "1"}, {AGRUPAR_LINEAS, GetParam()}, {DESCUENTO_GLOBAL, "0"},
        {DOCUMENTO_TRAS_VENTA, "0"}, {VIGILAR_DEUDA, "0"}};
    for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
    sqlca.exec("UPDATE fam_articulo SET famart_visible = famart_pk IN (2, 3)");
    const char *const stock = "SELECT group_concat(art_stock_actual + ifnull((SELECT sum(vendet_cant) FROM ventas_det"
                              " WHERE ventas_det.art_pk = articulos.art_pk AND tdet_pk <> 3), 0)"
                              " ORDER BY art_pk) FROM articulos";
    const QString before = sqlca.value(stock);
    Waiter waiter;
    waiter.work(1000);

    EXPECT_GT(waiter.paid, 50);
    EXPECT_GT(waiter.parked, 5);
    EXPECT_GT(waiter.reopened, 5);
    EXPECT_EQ(gnvo_caja->f_resumencaja({1, 1}).en_caja(), waiter.drawer);
    EXPECT_EQ(sqlca.value(stock).text(), before);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE (SELECT count(*) FROM caja_det"
                          " WHERE caja_det.ven_pk = ventas_cab.ven_pk) <> 1"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM caja_det WHERE ven_pk NOT IN (SELECT ven_pk FROM ventas_cab)"), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab WHERE abs(venca_importe - (SELECT sum(vendet_importe) FROM ventas_det"
                          " WHERE ventas_det.ven_pk = ventas_cab.ven_pk)) > 0.005"), 0);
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
    const auto place = [](const w_ventas_tactil &w) { return w.cabecera.mesa ? w.cabecera.mesa : 1000 + w.cabecera.il_temporal; };
    const auto sales = [] { return sqlca.value("SELECT count(*) FROM ventas_cab").toLong(); };
    std::map<long, int> coffees;                 // coffees of each table that aren't paid yet
    int paid = 0;
    for (int n = 0; n < 1000 && !testing::Test::HasFailure(); ++n) {
        w_ventas_tactil &w = *screens[any(2)];
        const long before = place(w), stored = sales();
        switch (any(10)) {
            case 0: case 1:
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
                click(w.articulos[0]->pb_1);
                ++coffees[place(w)];
        }
    }
    EXPECT_GT(paid, 50);
    std::erase_if(coffees, [](const auto &had) { return had.second == 0; });
    std::map<long, int> open;
    Cursor tickets(sqlca, "SELECT if(vente_mesa = 0, 1000 + ven_pk2, vente_mesa), cast(ventemp_cant AS SIGNED) FROM ventas_temp"
                          " JOIN ventas_det_temp USING (ven_pk2)");
    while (tickets.next())
        open[long(tickets[0].number)] += int(tickets[1].number);
    EXPECT_EQ(open, coffees);
}
