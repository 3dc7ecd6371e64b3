/*
 * Lets a centre and up to two shops, each with a database of its own on the same server, exchange
 * their news and compares what both sides have afterwards. The fixture turns this one process into
 * the program of a shop by connecting sqlca elsewhere, and back again, so code outside of at()
 * works at the centre. Neither side sees the other's changes before an exchange, which makes the
 * order of changes, exchanges and checks the point of each test. Further fixtures add stock,
 * copies that are put back, orders, prices and random weeks.
 */
#include "shop.h"
#include "sql/cursor.h"
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqmultialmacen/exchange/w_sincronizacion.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <csignal>
#include <random>

/// The small shop is the centre. Two shops with databases of their own exchange with it; they are new and have nothing yet.
class Exchange : public testing::Test {
protected:
    Connection &centre = sqlca;
    static constexpr long norte = 2, sur = 3;

    // The warehouses must exist before their sizes, which are made by joining the two tables: 4
    // sizes for 2 shops give 8 rows. A size has the same talla_pk everywhere and is told apart by
    // talla_alm. User 1 is named for both shops, so that each has somebody who may exchange.
    Exchange() {
        for (const int setting : {VARIOS_ALMACENES, TALLAS}) kernel->f_set_descriptor(setting, "1");         // there as here
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'NORTE'), (3, 'SUR')");
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock)"
                   " SELECT talla_pk, alm_pk, art_pk, tipta_pk, color_pk, 0 FROM tallas JOIN almacenes ON alm_pk > 1");
        sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2), (1, 3)");
        for (const long shop : {norte, sur}) create(shop);
    }

    static QString database(long shop) { return QString("%1_%2").arg(testDatabase().database).arg(shop); }

    // Makes the database of a shop as a new installation has it: the tables of the untouched twin,
    // filled only where they are listed in full. Tables are kept if they exist and are emptied
    // first, so it can be called again for the same shop, which is how tests play a new computer.
    static void create(long shop) {
        const QString name = database(shop);
        const QString twin = testDatabase().database + "_untouched";
        sqlca.exec("CREATE DATABASE IF NOT EXISTS " + name);
        for (const QString &table : sqlca.value("SELECT group_concat(table_name) FROM information_schema.tables WHERE table_schema = ?"
                                                " AND table_type = 'BASE TABLE'", twin).text().split(',')) {
            static const QStringList full = QString("descriptores indices idi_idioma multileng permisos estado_pedido").split(' ');
            sqlca.exec(QString("CREATE TABLE IF NOT EXISTS %1.%3 LIKE %2.%3").arg(name, twin, table));
            sqlca.exec(QString("DELETE FROM %1.%2").arg(name, table));
            if (full.contains(table)) sqlca.exec(QString("INSERT INTO %1.%3 SELECT * FROM %2.%3").arg(name, twin, table));
        }
        const ConnectionData data = testDatabase();
        const std::pair<int, QString> settings[] = {
            {INTERCAMBIO, "1"}, {VARIOS_ALMACENES, "1"}, {TALLAS, "1"}, {CENTRAL_SERVIDOR, data.server}, {CENTRAL_USUARIO, data.user},
            {CENTRAL_CLAVE, ""}, {CENTRAL_PUERTO, ""}, {CENTRAL_BASE, data.database}};
        // The settings come after the tables, since the rows of descriptores have just been copied
        // from the twin. They get the shop's warehouse number, and the entries for the centre
        // point to the test database.
        sqlca.exec("UPDATE " + name + ".descriptores SET desc_alm = ?", shop);
        for (const auto &[number, value] : settings)
            sqlca.exec("UPDATE " + name + ".descriptores SET desc_codigo = ? WHERE desc_pk = ?", value, number);
    }

    /// Does something as the program of that shop would.
    template <class Work> static auto at(long shop, Work work) {
        ConnectionData data = testDatabase();
        data.database = database(shop);
        // The guard is made before the shop is entered, so the way back to the centre is taken
        // however the work ends, and after its result is there. It leads to the centre and not to
        // where one came from: a call inside of another would leave the rest of the outer work at
        // the centre.
        const auto home = qScopeGuard([] { enter(1, testDatabase()); });
        enter(shop, data);
        return work();
    }
    // The services end while the database they have worked with is still connected. The warehouse
    // number and the flag of the centre then change together with the connection, because the
    // program takes its side from all three.
    static void enter(long warehouse, const ConnectionData &data) {
        endServices();
        sqlca.connect(data);
        gi_almacen = warehouse;
        gb_tpv_central = warehouse == 1;
    }
    // Asks the database of a shop, and gives the answer as text so that it can be compared with
    // what the centre has. No value comes out as an empty text.
    static QString in(long shop, const QString &select) { return at(shop, [&] { return sqlca.value(select).text(); }); }

    // The callback is told about each step of an exchange and says whether to go on. This one
    // agrees to everything; other tests use theirs to break off, to count, or to do something in
    // the middle. A result of 1 means that the exchange was completed.
    static bool goOn(long, const QString &, bool) { return true; }
    static long exchange(long shop) { return at(shop, [] { return reserva->f_sincronizacion(goOn); }); }
};

TEST_F(Exchange, NewShopsCanSellAtOnce) {
    EXPECT_EQ(exchange(norte), 1);
    for (const char *table : {"articulos", "fam_articulo", "pro_articulo", "usuarios", "usa_usuario_almacen", "perm_perf", "cargo",
                              "empresa", "pag_condiciones"})
        EXPECT_EQ(in(norte, QString("SELECT count(*) FROM ") + table), sqlca.value(QString("SELECT count(*) FROM ") + table).text())
            << table;
    // The price comes from the centre but the stock doesn't: a new shop begins with 0.000. The
    // last 1 marks an article whose label has yet to be printed.
    EXPECT_EQ(in(norte, "SELECT group_concat(concat_ws(' ', art_ref, art_pvp, art_stock_actual, art_modificado) ORDER BY art_pk)"
                        " FROM articulos WHERE art_pk < 3"),
              "00001 12.100 0.000 1,00002 24.200 0.000 1");
    // Of the 12 rows of sizes the shop gets just the four of its own warehouse. That is why its
    // database can't answer questions about the stock of others.
    EXPECT_EQ(in(norte, "SELECT group_concat(concat_ws('.', talla_pk, talla_alm) ORDER BY talla_pk) FROM tallas"), "1.2,2.2,3.2,4.2");
    EXPECT_GT(at(norte, [] { return indices->f_get_pk("tallas"); }), 1000000) << "sizes that the centre makes meanwhile have other numbers";
}

/// Nobody else could bring the people whom the centre names later.
TEST_F(Exchange, LeavesAShopWhoMayExchangeUntilTheCentreNamesSomebody) {
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE alm_pk > 1");
    // The shop starts with people of its own, under numbers that partly mean somebody else at the
    // centre. The profiles are copied from there, so that permission 370, which the question below
    // counts, is the same on both sides.
    at(norte, [] {
        for (const char *table : {"perfiles", "perm_perf", "cargo"})
            sqlca.exec(QString("INSERT INTO %1 SELECT * FROM %2.%1").arg(table, testDatabase().database));
        sqlca.exec("INSERT INTO usuarios (usu_pk, usu_nombre, usu_login, usu_clave, perf_pk) VALUES (1, 'EVA', 'eva', '?', 1),"
                   " (2, 'LUIS', 'luis', '?', 2), (7, 'PACO', 'paco', '?', 2)");                 // whom nobody knows at the centre
        sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2), (2, 2), (7, 2)");
    });
    // Gives the active people of the shop, each with 1 or 0 for permission 370, and adds "(none)"
    // when the last text of the exchange says that the centre has named nobody who may do it.
    const auto exchangeAndAsk = [] {
        QString last;
        EXPECT_EQ(at(norte, [&] {
            return reserva->f_sincronizacion([&](long, const QString &text, bool) { last = text; return true; });
        }), 1);
        const QString people = in(norte, "SELECT group_concat(concat_ws(' ', usu_nombre, (SELECT count(*) FROM perm_perf WHERE"
                                         " perm_perf.perf_pk = usuarios.perf_pk AND per_pk = 370)) ORDER BY usu_pk) FROM usuarios"
                                         " JOIN usa_usuario_almacen USING (usu_pk) WHERE alm_pk = 2 AND usu_activo = 1");
        return people + (last.contains("nadie que pueda sincronizar") ? " (none)" : "");
    };
    // The centre has named nobody at all. User 1 has the permission and stays as the last who
    // could exchange, while users 2 and 7 lose the shop. The second round shows that this holds
    // when nothing is new.
    for (int times = 0; times < 2; ++times) EXPECT_EQ(exchangeAndAsk(), "EVA 1 (none)");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (2, 2)");
    // Now the centre names user 2, whose profile lacks the permission. She comes in, but user 1
    // has to stay beside her, or nobody could bring later news.
    EXPECT_EQ(exchangeAndAsk(), "EVA 1,ANA 0 (none)") << "she sells";

    // What the centre has had for long is new to the shop, too
    for (const char *change : {"UPDATE usuarios SET usu_acceso = now() - INTERVAL 1 YEAR, perf_pk = if(usu_pk = 2, 1, perf_pk)",
                               "UPDATE perfiles SET perf_acceso = now() - INTERVAL 1 YEAR",
                               "UPDATE usa_usuario_almacen SET usa_acceso = now() - INTERVAL 1 YEAR"}) sqlca.exec(change);
    // With all stamps a year old, nothing looks like news by its date. User 2 has the permission
    // now, so she must arrive with it, and user 1, whom the centre hasn't named for this shop, can
    // go.
    EXPECT_EQ(exchangeAndAsk(), "ANA 1");
    EXPECT_EQ(in(norte, "SELECT usu_activo FROM usuarios WHERE usu_pk = 7"), "2") << "as the user's form has it";
}

TEST_F(Exchange, TellsShopsThatACompanyHasLeftThem) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'PLAYA, S.L.')");
    sqlca.exec("INSERT INTO emp_alm (emp_pk, alm_pk) VALUES (2, 2)");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, "SELECT group_concat(emp_pk) FROM emp_alm WHERE alm_pk = 2"), "2");
    // The company's own row is made old, so that it isn't sent for its date. The shop must still
    // lose its row of emp_alm, which can't carry a date any more once it is deleted at the centre.
    sqlca.exec("UPDATE empresa SET emp_acceso = now() - INTERVAL 1 YEAR");
    sqlca.exec("DELETE FROM emp_alm WHERE emp_pk = 2");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, "SELECT count(*) FROM emp_alm WHERE alm_pk = 2"), "0");
}

TEST_F(Exchange, TakesBackWhatAShopHasCancelled) {
    ASSERT_EQ(exchange(norte), 1);
    // Counts the sales, their lines and the register's entries that belong to sales. A sale that
    // is taken back has to go from all three, so the counts fall together from "2 2 2" to "1 1 1".
    const auto centreHas = [] {
        return sqlca.value("SELECT concat_ws(' ', (SELECT count(*) FROM ventas_cab), (SELECT count(*) FROM ventas_det),"
                           " (SELECT count(*) FROM caja_det WHERE ven_pk IS NOT NULL))").text();
    };
    at(norte, [] {
        sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, usu_pk, cajac_fecha, cajac_horaa)"
                   " VALUES (1, 2, 1, 1, current_date, '00:00')");
        for (int n = 0; n < 2; ++n) {
            DataStore lines("dw_ventadetalle");
            const str_venta sale {.pago = Decimal("1.1")};
            cal->calculo(lines.row(lines.insertRow()).set("art_pk", 3).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA), sale);
            EXPECT_TRUE(venta->f_guardar_venta(sale, lines));
        }
    });
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(centreHas(), "2 2 2");
    // Opening a sale again turns it into a temporary ticket, and throwing that away cancels it.
    // The shop then has nothing left to send for it, so the centre must be told expressly that it
    // is gone.
    at(norte, [] { EXPECT_TRUE(venta->f_borra_temp(venta->f_reabrir_venta(1).ven_pk)); });
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(centreHas(), "1 1 1");

    // The accountant has heard of it before the shop could say so. Of an unpaid ticket he has booked nothing.
    sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1");
    // Both rounds look at sale 2, which is marked as booked. The shop deletes it and notes that in
    // ventas_reabiertas. As an ordinary sale it stays at the centre, count 1; with the remark of
    // an unpaid ticket it goes, count 0.
    for (const QString &remark : {QString(""), QString(TICKET_IMPAGADO)}) {
        sqlca.exec("UPDATE ventas_cab SET venca_obs = ?, tipov_pk = ?", remark, remark.isEmpty() ? VENTA : DEVOLUCION);
        at(norte, [] {
            sqlca.exec("INSERT INTO ventas_reabiertas (reab_pk, reab_alm) VALUES (2, 2)");
            for (const char *table : {"ventas_cab", "ventas_det"}) sqlca.exec(QString("DELETE FROM %1").arg(table));
        });
        ASSERT_EQ(exchange(norte), 1);
        EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), remark.isEmpty() ? 1 : 0);
    }
}

class Stock : public Exchange {
protected:
    /// The stock of size row 1 in the north, in the south, and of its article: as each shop has it, and as the centre has it.
    QString stock() const {
        const QString own = "SELECT concat(round(talla_stock), ' ', round(art_stock_actual)) FROM tallas JOIN articulos USING (art_pk)"
                            " WHERE talla_pk = 1 AND talla_alm = %1";
        return in(norte, own.arg(norte)) + ", " + in(sur, own.arg(sur)) + ", " +
               sqlca.value("SELECT group_concat(round(talla_stock) ORDER BY talla_alm SEPARATOR ' ') FROM tallas WHERE talla_pk = 1").text()
               + ' ' +
               sqlca.value("SELECT round(art_stock_actual) FROM articulos WHERE art_pk = 1").text();
    }
    // A count stores what was there before and what is there now, so the exchange can pass on the
    // difference. The entry is then dated a minute back, to lie clearly before the exchange that
    // follows; one dated later would wait for the next.
    static void count(long shop, int there) {    // at the centre
        const Decimal before = nvo_inventario().f_stock(1, {1, shop});
        EXPECT_TRUE(nvo_inventario().f_corregir({{.art_pk = 1, .talla = {1, shop}, .habia = before, .hay = there}},
                                                nvo_inventario::Varios::Ninguno));
        aWhileAgo();
    }
    static void aWhileAgo() { sqlca.exec("UPDATE historico_inv SET hist_acceso = hist_acceso - INTERVAL 1 MINUTE"); }
    // Moves the stock alone, without a sale. Negative units bring goods in: sell(norte, -3) adds
    // three.
    static void sell(long shop, int units) {
        at(shop, [&] {
            str_stock left;
            EXPECT_EQ(nvo_stock().f_update_stock({.art_pk = 1, .cantidad = -units, .talla_pk = 1, .talla_alm = shop}, left), 1);
        });
    }
};

TEST_F(Stock, IsRightWhereverSomebodySellsOrCountsAtTheSameTime) {
    count(norte, 5);
    count(sur, 5);
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock(), "5 5, 5 5, 3 5 5 22");

    sell(norte, 2);
    sell(sur, 1);
    // The count adds 8 - 5 = 3 to what the shop has, it doesn't set 8. The north has sold 2 and
    // ends with 5 - 2 + 3 = 6, the south with 5 - 1 = 4. The article has 22 + 3 - 2 - 1 = 22
    // again.
    count(norte, 8);                             // which the centre believes to be 5
    for (const long shop : {norte, sur, norte, sur}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock(), "6 6, 4 4, 3 6 4 22");

    // Another till sells while the exchange goes on, and the centre takes goods in for the shop.
    at(norte, [] {
        int told = 0;
        reserva->f_sincronizacion([&](long, const QString &, bool) {
            str_stock left;
            // At every tenth step one unit is sold in the middle of the exchange. More than 60
            // steps make at least six such sales, some after the stock has been told to the
            // centre. None may be lost or counted twice.
            if (++told % 10 == 0) nvo_stock().f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = norte}, left);
            return true;
        });
        EXPECT_GT(told, 60);
    });
    // The shop had 6, so what is missing was sold during the exchange. The centre's 10 must be
    // added to the rest: with 6 sold, both sides end with 16 - 6 = 10 and the article with 32 - 6
    // = 26.
    const int sold = 6 - in(norte, "SELECT talla_stock FROM tallas WHERE talla_pk = 1").section('.', 0, 0).toInt();
    EXPECT_GT(sold, 5);
    str_stock left;
    nvo_stock().f_update_stock({.art_pk = 1, .cantidad = 10, .talla_pk = 1, .talla_alm = norte}, left);
    aWhileAgo();
    // The second exchange brings what was sold too late for an earlier one, and would show a
    // difference if something were applied again.
    for (const long shop : {norte, norte}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock(), QString("%1 %1, 4 4, 3 %1 4 %2").arg(16 - sold).arg(32 - sold));
}

TEST_F(Stock, OfWhichGoodsWereMovedIsNoInventory) {
    for (const long shop : {norte, norte}) ASSERT_EQ(exchange(shop), 1);
    count(norte, 5);
    str_stock left;
    // Goods that are taken in change the stock but leave no entry in the history. The shop
    // therefore gets 5 + 10 = 15, though one correction from 0 to 5 is all that is listed, at the
    // centre and in the shop.
    nvo_stock().f_update_stock({.art_pk = 1, .cantidad = 10, .talla_pk = 1, .talla_alm = norte}, left);
    aWhileAgo();
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(stock().section(',', 0, 0), "15 15");
    const auto listed = [] {
        DataStore history("dw_historico");
        return history.retrieve();
    };
    EXPECT_EQ(listed(), 1);
    EXPECT_EQ(at(norte, listed), 1);
}

TEST_F(Stock, ComesBackIntoUseWithItsSize) {
    const auto inUse = [](const QString &yes) { sqlca.exec("UPDATE tallas SET talla_activo_sn = ? WHERE talla_alm = 2", yes); };
    inUse("0");
    ASSERT_EQ(exchange(norte), 1);
    // Three units come into a size that is out of use. It must be in use again on both sides, and
    // stay so in a second exchange that has nothing new to say.
    sell(norte, -3);
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        EXPECT_EQ(stock().section(',', 0, 0), "3 3");
    }
    inUse("0");                                  // at the centre, while the shop has some
    sell(norte, 1);
    ASSERT_EQ(exchange(norte), 1);
    // The size still holds 3 - 1 = 2, but the article shows 0, because its total leaves out sizes
    // that aren't in use.
    EXPECT_EQ(stock().section(',', 0, 0), "2 0");
}

/// It is in use while something lies in it, whichever side has brought that or taken it away.
TEST_F(Stock, WithoutASizeGoesOutOfUseWhenItIsGone) {
    // This row has neither size nor colour; it is what the article has when nobody has said which
    // size. The steps below fill and empty it first in the shop and then at the centre, and both
    // sides must agree each time on its stock and on whether it is used.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) VALUES (9, 2, 1)");
    const auto move = [](int units) {
        str_stock left;
        EXPECT_EQ(nvo_stock().f_update_stock({.art_pk = 1, .cantidad = units, .talla_pk = 9, .talla_alm = norte}, left), 1);
    };
    const auto inUse = [&] {
        aWhileAgo();
        // Two exchanges, since a change may start on either side and its consequence has to reach
        // the other one. A state that swings to and fro between them would show here.
        for (int times = 0; times < 2; ++times) EXPECT_EQ(exchange(norte), 1);
        const QString row = "SELECT concat(round(talla_stock), if(talla_activo_sn = 1, ' in use', ' out of use')) FROM tallas"
                            " WHERE talla_pk = 9 AND talla_alm = 2";
        return sqlca.value(row).text() + ", " + in(norte, row);
    };
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { move(2); });
    EXPECT_EQ(inUse(), "2 in use, 2 in use");
    at(norte, [&] { move(-2); });
    EXPECT_EQ(inUse(), "0 out of use, 0 out of use");
    move(2);
    EXPECT_EQ(inUse(), "2 in use, 2 in use");
    move(-2);
    EXPECT_EQ(inUse(), "0 out of use, 0 out of use");
}

/// While the shop exchanges, the centre counts. The shop hears of it the next time.
TEST_F(Stock, KeepsWhatTheCentreCorrectsMeanwhile) {
    count(norte, 5);
    ASSERT_EQ(exchange(norte), 1);
    count(norte, 8);
    // Dating the count a minute ahead makes it later than the exchange that follows, as if it were
    // made while that is running.
    sqlca.exec("UPDATE historico_inv SET hist_acceso = now() + INTERVAL 1 MINUTE WHERE hist_despues = 8");
    sell(norte, 1);
    ASSERT_EQ(exchange(norte), 1);
    // The centre has 8 - 1 = 7 and the shop 5 - 1 = 4: the sale has arrived, the correction hasn't
    // left yet. The south has never exchanged and has no rows, hence the empty place between the
    // commas. The article has 12 elsewhere, and 12 + 7 = 19.
    EXPECT_EQ(stock(), "4 4, , 3 7 0 19");
    sqlca.exec("UPDATE historico_inv SET hist_acceso = now() - INTERVAL 1 MINUTE");
    ASSERT_EQ(exchange(norte), 1);
    // With the count dated back, the shop gets its difference of 3 and comes to 7. The centre's
    // figures stay, for they contained it already.
    EXPECT_EQ(stock(), "7 7, , 3 7 0 19");
}

/// The numbers of its counts begin anew where the copy ends.
TEST_F(Stock, CountedByACentreThatGoesOnFromACopyReachesItsShops) {
    // The next number is kept from before the counts. Put back later, it lets the second counts
    // have the same numbers as the first, which the shops have already seen. They must not take 9
    // for the old entry of 5.
    const Value next = sqlca.value("SELECT indi_pk FROM indices WHERE indi_tabla = 'historico_inv'");
    for (const long shop : {norte, sur}) count(shop, 5);
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    sqlca.exec("DELETE FROM historico_inv");
    sqlca.exec("UPDATE indices SET indi_pk = ? WHERE indi_tabla = 'historico_inv'", next);
    for (const long shop : {norte, sur}) count(shop, 9);
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock().section(',', 0, 1), "9 9, 9 9");
}

/// A shop whose disk has failed.
class Copies : public Stock {
protected:
    static constexpr const char *kept = "_copy";
    // Makes one database the same as another, table by table. The target's tables are emptied
    // first, so the same function makes a copy and puts it back, and whatever the shop has written
    // since is lost.
    static void copy(const QString &from, const QString &to) {
        sqlca.exec("CREATE DATABASE IF NOT EXISTS " + to);
        for (const QString &table : sqlca.value("SELECT group_concat(table_name) FROM information_schema.tables WHERE table_schema = ?"
                                                " AND table_type = 'BASE TABLE'", from).text().split(',')) {
            sqlca.exec(QString("CREATE TABLE IF NOT EXISTS %2.%3 LIKE %1.%3").arg(from, to, table));
            sqlca.exec(QString("DELETE FROM %1.%2").arg(to, table));
            sqlca.exec(QString("INSERT INTO %2.%3 SELECT * FROM %1.%3").arg(from, to, table));
        }
    }
    // Sells article 1 in the north at 12.10 each and pays it in full. A register that isn't open
    // is opened first with 100, since a sale needs a session to stand in. The number of the sale
    // comes back, for tests that go on with it.
    static long sale(int units) {
        return at(norte, [&] {
            if (gnvo_caja->f_cajaabierta(gi_numcaja) < 1) gnvo_caja->f_abrircaja(100);
            DataStore lines("dw_ventadetalle");
            const str_venta sale {.pago = Decimal("12.1") * units};
            cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", units).set("ventas_det_estado", VENDIDA)
                         .set("vendet_imp_unit", Decimal("12.1")).set("ventas_det_talla_pk", 1).set("ventas_det_talla_alm", norte), sale);
            const str_guardada stored = venta->f_guardar_venta(sale, lines);
            EXPECT_TRUE(stored);
            return stored.ven_pk;
        });
    }
    /// An hour later, by all that is stored in the centre, the shop and its copies; by dates without a time it is the next day
    static void timePasses(const QStringList &copies = {}) {
        static const QMap<QString, QStringList> clocks {
            {"historico_inv", {"hist_acceso"}}, {"tallas", {"talla_acceso", "talla_leida"}},
            {"ventas_cab", {"venca_acceso", "venca_fecha"}}, {"ventas_det", {"vendet_acceso"}}, {"ventas_reabiertas", {"reab_hora"}},
            {"pedidos_cab", {"pecab_acceso"}}, {"pedidos_det", {"pedet_acceso"}},
            {"cajas_cab", {"cajac_acceso", "cajac_fecha"}}, {"caja_det", {"cajad_acceso", "cajad_fecha"}}, {"clientes", {"cli_acceso"}},
            {"almacenes", {"alm_acceso", "alm_parc_actualiz", "alm_ult_actualiz"}}};
        for (const QString &where : QStringList {testDatabase().database, database(norte)} + copies)
            for (auto clock = clocks.begin(); clock != clocks.end(); ++clock) {
                QStringList earlier;
                for (const QString &column : clock.value()) earlier << QString("%1 = %1 - INTERVAL 1 HOUR").arg(column);
                sqlca.exec("UPDATE " + where + '.' + clock.key() + " SET " + earlier.join(", "));
            }
    }
    static void customer(const QString &name) {
        at(norte, [&] {
            sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre) VALUES (?, 2, ?)", indices->f_get_pk("clientes"), name);
        });
    }
    /// Expects the same on both sides
    static void expect(const QString &select, const QString &value) {
        EXPECT_EQ(sqlca.value(select), value) << "at the centre";
        EXPECT_EQ(in(norte, select), value) << "in the shop";
    }
    // Gives the quantities in ascending order, the number of sales and the number of register
    // entries for sales: "1,3 2 2" are two sales of 1 and 3 units, each with its entry.
    static constexpr const char *sold =
        "SELECT concat_ws(' ', group_concat(round(vendet_cant) ORDER BY vendet_cant), count(DISTINCT ven_pk),"
        " (SELECT count(*) FROM caja_det WHERE cajac_alm = 2 AND ven_pk > 0)) FROM ventas_det WHERE venca_alm = 2";
    static constexpr const char *onShelf = "SELECT round(talla_stock) FROM tallas WHERE talla_pk = 1 AND talla_alm = 2";
    static constexpr const char *names = "SELECT group_concat(cli_nombre ORDER BY cli_nombre) FROM clientes WHERE cli_alm = 2";
};

TEST_F(Copies, LoseAndOverwriteNothing) {
    count(norte, 10);
    ASSERT_EQ(exchange(norte), 1);
    copy(database(norte), database(norte) + kept);
    sale(1);
    sale(3);
    customer("EVA");
    ASSERT_EQ(exchange(norte), 1);
    expect(onShelf, "6");

    // The copy still has 10 and knows neither the sales of 1 and 3 nor customer "EVA". What is
    // sold and entered now takes numbers that the centre has already seen with other contents.
    copy(database(norte) + kept, database(norte));
    timePasses();
    sale(2);
    customer("LUIS");
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        // All three sales survive, the two that come back from the centre and the one made since,
        // so the stock is 10 - 1 - 3 - 2 = 4. The second exchange must change none of it.
        expect(sold, "1,2,3 3 3");
        expect(onShelf, "4");
        expect(names, "EVA,LUIS");
    }
}

TEST_F(Copies, AreNotNeededForWhatTheCentreHas) {
    count(norte, 10);
    ASSERT_EQ(exchange(norte), 1);
    sale(1);
    sale(3);
    customer("EVA");
    at(norte, [] { sqlca.exec("UPDATE empresa SET emp_fact_num = 8"); });
    ASSERT_EQ(exchange(norte), 1);

    // Nothing is left in the shop's database but its settings. Sales, register entries, stock,
    // customers and the counter of invoices must come back from the centre.
    create(norte);                               // a new computer
    ASSERT_EQ(exchange(norte), 1);
    expect(sold, "1,3 2 2");
    expect(onShelf, "6");
    expect(names, "EVA");
    EXPECT_EQ(in(norte, "SELECT count(*) FROM articulos"), "4");
    EXPECT_EQ(in(norte, "SELECT emp_fact_num FROM empresa"), "8");
    // Two sales came back, so the next one has to get a number above 2. Beginning again with 1
    // would overwrite one of them.
    EXPECT_GT(sale(1), 2);
}

/// Since the copy 3 were sold, which both have heard of, and one was stolen. The exchange breaks off at one moment after the other.
TEST_F(Copies, HaveWhatWasReceivedOrCountedBeforeTheFirstExchange) {
    for (const bool counts : {false, true}) {
        // Without a count: 10 less 3 sold makes 7 in before. The copy shows 10 again, gets 5 and
        // sells 2, and the right stock is 7 + 5 - 2 = 10, that is before + 3.
        count(norte, counts ? 20 : 10);
        ASSERT_EQ(exchange(norte), 1);
        copy(database(norte), database(norte) + kept);
        sale(3);
        timePasses({database(norte) + kept});
        ASSERT_EQ(exchange(norte), 1);
        const int before = in(norte, onShelf).toInt();

        copy(database(norte) + kept, database(norte));
        timePasses();
        sell(norte, -5);                         // goods that came in
        // With a count: before is 20 - 3 = 17. The copy shows 20 + 5 = 25, while 17 + 5 - 1 = 21
        // are really there. The count is right at its moment, so the 3 sold earlier mustn't be
        // taken off again: 21 - 2 = 19, or before + 2.
        if (counts) at(norte, [&] {
            const Decimal shown = nvo_inventario().f_stock(1, {1, norte});
            EXPECT_TRUE(nvo_inventario().f_corregir({{.art_pk = 1, .talla = {1, norte}, .habia = shown, .hay = before + 4}},
                                                    nvo_inventario::Varios::Ninguno));
        });
        sale(2);
        // Each attempt gets five steps further than the last before the callback ends it. Whatever
        // a broken attempt has written on either side, the next ones have to find their way on
        // from there, and the two complete exchanges must end with the same stock.
        for (int moment = 5; moment < 60; moment += 5) at(norte, [&] {
            int told = 0;
            return reserva->f_sincronizacion([&](long, const QString &, bool) { return ++told < moment; });
        });
        for (int times = 0; times < 2; ++times) {
            ASSERT_EQ(exchange(norte), 1);
            expect(onShelf, QString::number(before + (counts ? 2 : 3)));
        }
    }
}

/// A customer who pays the equivalence surcharge asks the office for an invoice of what was sold to nobody in particular.
TEST_F(Copies, OfASaleKeepItsAmountsAndTheCentreItsCustomer) {
    ASSERT_EQ(exchange(norte), 1);
    const ShopKey bought {sale(2), norte};
    ASSERT_EQ(exchange(norte), 1);
    // The other customer would pay the same 24.20 here, so nobody has to decide. The change is
    // made with Importes::Siguen, which keeps the amounts of the sale as they are.
    EXPECT_EQ(venta->f_importe_cliente(bought, {3, 1}), Decimal("24.2")) << "nobody is asked about another amount";
    EXPECT_EQ(venta->f_cambiar_cliente(bought, {3, 1}, nvo_ventas::Importes::Siguen), 0);
    EXPECT_GT(nvo_fac().add(bought, ALBARAN, {.emp_pk = 1}), 0);
    // The centre may put documents on a sale of a shop but not correct its lines, and says so with
    // VENTA_DE_TIENDA. The invoice that follows is allowed.
    EXPECT_EQ(venta->f_corregir_albaran(bought, DataStore("dw_facturadetalle"), {}), VENTA_DE_TIENDA);
    EXPECT_GT(nvo_fac().add(bought, FACTURA), 0);
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        // The shop still has the sale without that customer. Its next exchanges must not put its
        // own version over customer 3 1, the amounts or the invoice F1.
        EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', cli_pk, cli_alm, venca_importe, fracab_importe, fracab_num) FROM ventas_cab"
                              " JOIN fra_cab USING (fracab_pk, fracab_alm)"), "3 1 24.20 24.20 F1");
    }
}

/// Weeks of a shop whose folder is copied and put back at any moment: with the register open or closed, sold from or not.
class Restored : public Copies {
protected:
    // One line for each sale, with its lines in it: number, quantity and the line that it takes
    // back. For a sale invoiced by the centre "centre" stands in place of the customer, because
    // invoiceAtTheCentre names him there.
    static constexpr const char *sales =
        "SELECT group_concat(concat_ws(' ', ven_pk, venca_fecha, venca_hora, venca_importe, ifnull(nullif(fracab_pk, 0), '-'),"
        " if(fracab_alm = 1, 'centre', cli_pk), (SELECT group_concat(vendet_pk, ' ',"
        " vendet_cant, ' ', ifnull(vendet_pk2, 0) ORDER BY vendet_pk) FROM ventas_det WHERE ventas_det.ven_pk = ventas_cab.ven_pk"
        " AND ventas_det.venca_alm = 2)) ORDER BY ven_pk SEPARATOR '\n') FROM ventas_cab WHERE venca_alm = 2";
    // One line for each session of the register, with its opening amount, closing hour, remainder
    // and entries. Comparing this text on both sides finds an entry that has moved to another
    // session as well as one that is missing.
    static constexpr const char *sessions =
        "SELECT group_concat(concat_ws(' ', cajac_pk, cajac_cambio, ifnull(cajac_horac, 'open'), ifnull(cajac_remanente, ''),"
        " (SELECT group_concat(cajad_pk, ':', ifnull(ven_pk, ''), ':', cajad_importe ORDER BY cajad_pk) FROM caja_det"
        " WHERE caja_det.cajac_pk = cajas_cab.cajac_pk AND caja_det.cajac_alm = 2)) ORDER BY cajac_pk SEPARATOR '\n')"
        " FROM cajas_cab WHERE cajac_alm = 2";
    /// What must never be: a sale outside of a session, two lines of one number, a return of nothing, two open sessions of one register
    static constexpr const char *wrong =
        "SELECT concat_ws(' ', (SELECT group_concat(ven_pk) FROM ventas_cab WHERE venca_alm = 2 AND (SELECT count(*) FROM caja_det"
        " WHERE caja_det.ven_pk = ventas_cab.ven_pk AND caja_det.venca_alm = 2) <> 1),"
        " (SELECT 'lines' FROM ventas_det WHERE venca_alm = 2 HAVING count(*) <> count(DISTINCT vendet_pk)),"
        " (SELECT group_concat('return ', vendet_pk) FROM ventas_det AS back WHERE venca_alm = 2 AND vendet_pk2 > 0 AND NOT EXISTS"
        " (SELECT * FROM ventas_det AS sold WHERE sold.vendet_pk = back.vendet_pk2 AND sold.venca_alm = 2"
        " AND sold.vendet_imp_unit = back.vendet_imp_unit AND sold.vendet_cant > 0)),"
        " (SELECT 'open' FROM cajas_cab WHERE cajac_alm = 2 AND cajac_horac IS NULL HAVING count(*) > 1))";

    // Tells a closed session by its amounts, not by its number, and adds how many entries it has
    // and their sum. compare() uses it to see that what was once closed stays as it was.
    static constexpr const char *closed =
        "SELECT group_concat(concat_ws(' ', cajac_cambio, cajac_horac, cajac_remanente, (SELECT concat(count(*), ' ', sum(cajad_importe))"
        " FROM caja_det WHERE caja_det.cajac_pk = cajas_cab.cajac_pk AND cajac_alm = 2)) SEPARATOR '\n')"
        " FROM cajas_cab WHERE cajac_alm = 2 AND cajac_horac IS NOT NULL";

    int cents = 0;                               // no two sales or sessions are alike
    // The counter goes into the opening amount, so the first session opens with 100.01. Sales,
    // debts and closings take the next values of the same counter, and putting back a copy doesn't
    // turn it back. Numbers repeat after that, amounts don't.
    void open() { EXPECT_EQ(gnvo_caja->f_abrircaja(100 + Decimal(++cents) / 100), 0); }
    void close() {
        // The money counted is exactly what the register expects, so the closing has no difference
        // to explain.
        const Decimal there = gnvo_caja->f_resumencaja({gi_numcaja, norte}).total();
        EXPECT_EQ(gnvo_caja->f_cerrarcaja(gi_numcaja, {.efectivo = there, .esperado = there, .apunte = ++cents, .usuario = 1}), 0);
    }
    static bool isOpen() { return gnvo_caja->f_cajaabierta(gi_numcaja) > 0; }
    // Works in the database that is connected, so it is called inside of at(), unlike the function
    // of the same name in Stock. With the register closed it does nothing. The price is marked as
    // changed by hand, for it must stay the one that identifies the sale.
    void sell(int units) {
        if (!isOpen()) return;
        DataStore lines("dw_ventadetalle");
        const Decimal price = 12 + Decimal(++cents) / 100;
        const str_venta sale {.pago = price * units};
        cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", units).set("ventas_det_estado", VENDIDA)
                     .set("vendet_imp_unit", price).set("vendet_dto", 0).set("modificado_manualmente", 1).set("ventas_det_talla_pk", 1)
                     .set("ventas_det_talla_alm", norte), sale);
        EXPECT_TRUE(venta->f_guardar_venta(sale, lines));
    }
    /// Guests who eat go on with their ticket; customers who bring something back don't, whichever copy the shop goes on from.
    QMap<QString, bool> eats;                    // by the price that each sale has for itself
    // Whoever asks first settles what a sale is. If takeBack asks about the one at 12.07 it is
    // entered as no guest, and payAnew is refused later on. The price serves as key because a shop
    // that goes on from a copy gives the number of a lost sale to another one.
    bool isGuest(const Value &sale, bool guest) {
        const QString price = sqlca.value("SELECT max(vendet_imp_unit) FROM ventas_det WHERE ven_pk = ?", sale).text();
        return eats.insert(price, eats.value(price, guest)).value() == guest;
    }
    void takeBack(const Value &sale) {
        // The role is asked about last, so that a sale isn't marked as one that comes back when
        // nothing can be done with it now.
        if (!isOpen() || sale.isNull() || !isGuest(sale, false)) return;
        DataStore lines("dw_ventadetalle");
        str_venta back;
        venta->f_devolver_todo(sale.toLong(), back, lines);
        EXPECT_TRUE(venta->f_guardar_venta(back, lines)) << sale.toLong();
    }
    /// A ticket that was paid is opened again, and paid with something more. The centre knows of no invoice or closing that forbids it.
    void payAnew(const Value &sale) {
        if (!isOpen() || sale.isNull() || !isGuest(sale, true)) return;
        const QString there = testDatabase().database + '.';
        // Reads the tables of the centre from the shop's connection. A shop that goes on from a
        // copy may not know yet that the session was closed or the sale invoiced, and would change
        // a ticket that is settled there.
        if (!sqlca.value("SELECT 1 FROM " + there + "ventas_cab JOIN " + there + "caja_det USING (ven_pk, venca_alm) JOIN " + there
                         + "cajas_cab USING (cajac_pk, cajac_alm) WHERE ven_pk = ? AND venca_alm = 2"
                           " AND (cajac_horac IS NOT NULL OR fracab_alm = 1) LIMIT 1", sale).isNull()) return;
        const long ticket = venta->f_reabrir_venta(sale.toLong()).ven_pk;
        if (ticket < 1) return;                  // of another session, or something has come back
        DataStore lines("dw_ventadetalle");
        str_venta head;
        EXPECT_EQ(venta->f_cargar_venta_temporal(ticket, head, lines), 0);
        // One more unit on each line makes the new ticket different from the old one, and it is
        // then paid with its new total. A version that comes back from the centre by mistake would
        // show in the quantities.
        for (Row line : lines) cal->calculo(line.set("vendet_cant", line["vendet_cant"].number() + 1), head);
        head.pago = lines.value("total_con_iva");
        EXPECT_TRUE(venta->f_guardar_venta(head, lines));
    }

    // Sales with documents. What is owed stands in the shop's own documents, and follows from what both sides know
    static constexpr ShopKey eva {5, norte};
    /// Something stays owed: of goods that wait for their customer, or that she has taken along
    void owe(long kind) {
        if (!isOpen()) return;
        DataStore lines("dw_ventadetalle");
        str_venta sale {.cliente = eva, .tipov_pk = kind, .pago = 5, .documento = ALBARAN, .datos_documento = {.emp_pk = 1}};
        cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA)
                     .set("vendet_imp_unit", 40 + Decimal(++cents) / 100).set("vendet_dto", 0).set("modificado_manualmente", 1)
                     .set("ventas_det_talla_pk", 1).set("ventas_det_talla_alm", norte), sale);
        cal->suma(lines, sale);
        EXPECT_TRUE(venta->f_guardar_venta(sale, lines));
    }
    /// The latest sales of a kind on which something is left to pay
    static Value owed(long kind, int which) {
        return sqlca.value("SELECT ven_pk FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm) WHERE tipov_pk = ?"
                           " AND venca_importe > 0 AND fracab_importe > fracab_entregado ORDER BY ven_pk DESC LIMIT ?, 1", kind, which);
    }
    static Decimal owedOf(const Value &sale) {
        return sqlca.value("SELECT fracab_importe - fracab_entregado FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                           " WHERE ven_pk = ?", sale);
    }
    void payReserved(const Value &sale, const Decimal &amount) {
        if (!isOpen() || sale.isNull()) return;
        DataStore lines("dw_ventadetalle");
        str_venta rest;
        venta->f_cargar_venta({sale.toLong(), norte}, rest, lines, Cargar::Cobrar);
        // What was paid before is the total less what is still owed. Of 40.02 with 35.02 open that
        // is 5.00. The new payment is at most the debt, since an amount chosen at random may be
        // larger than the rest.
        rest.a_cuenta = rest.total - owedOf(sale);
        rest.pago = smaller(owedOf(sale), amount + Decimal(++cents) / 100);
        cal->suma(lines, rest);
        EXPECT_TRUE(venta->f_guardar_venta(rest, lines)) << sale.toLong();
    }
    void payDebt(const Value &sale, const Decimal &amount) {
        if (!isOpen() || sale.isNull()) return;
        const Decimal paid = smaller(owedOf(sale), amount + Decimal(++cents) / 100);
        const ShopKey document = nvo_fac().f_dame_factura_pk({sale.toLong(), norte});
        // A payment is a row of ventas_cab of its own, tied to the document of the first sale. It
        // has to exist before the document is raised by it and before it is entered in the
        // register, because both refer to its number.
        const ShopKey payment {venta->f_ventas_cab({.cliente = eva, .tipov_pk = A_CUENTA, .factura = document, .efectivo = paid}), norte};
        EXPECT_TRUE(nvo_fac().f_actualiza_factura(payment, paid));
        EXPECT_TRUE(gnvo_caja->f_apuntecaja(payment));
    }
    /// Lowers the price of what a customer has taken along on account.
    static void correct(const ShopKey &sale) {
        DataStore lines("dw_facturadetalle");
        lines.retrieve({}, Where().add("fra_det.ven_pk = ?", sale.pk));
        lines.setItem(1, "pvp", lines.item(1, "pvp").number() - 2);
        EXPECT_EQ(venta->f_corregir_albaran(sale, lines, nvo_ventas::f_ver(sale)), 0);
    }
    /// A customer asks the office for an invoice of what was sold to nobody in particular.
    static void invoiceAtTheCentre(int which) {
        const ShopKey sale {sqlca.value("SELECT ven_pk FROM ventas_cab WHERE venca_alm = 2 AND tipov_pk = 1 AND ifnull(fracab_pk, 0) = 0"
                                        " ORDER BY ven_pk DESC LIMIT ?, 1", which).toLong(), norte};
        if (!sale) return;
        EXPECT_EQ(venta->f_cambiar_cliente(sale, {3, 1}, nvo_ventas::Importes::Siguen), 0);
        EXPECT_GT(nvo_fac().add(sale, FACTURA, {.emp_pk = 1}), 0);
    }
    /// Begins an exchange whose program is killed after some milliseconds, whatever it is doing.
    static long killedAfter(int milliseconds) {
        // The connections of the server are counted before the second program starts. After it is
        // killed, the server may still be at work on its last statement, so the loop waits until
        // the number has fallen back. Otherwise the next step could meet changes that are still
        // being made.
        const auto connections = [] { return sqlca.value("SELECT count(*) FROM information_schema.processlist").toLong(); };
        const long others = connections();
        const pid_t program = openTills(1, [](int) { return int(reserva->f_sincronizacion(goOn)); }).first();
        usleep(useconds_t(milliseconds) * 1000);
        kill(program, SIGKILL);
        waitpid(program, nullptr, 0);
        while (connections() > others) usleep(1000);             // the server still ends what it was told
        // Any result but 1 tells the caller that the exchange was broken off.
        return 0;
    }
    /// The documents of the shop that say something else than its sales, and the sum of debts that no document knows
    static constexpr const char *unpaid =
        "WITH back AS (SELECT DISTINCT back.ven_pk, sold.ven_pk AS of, cajad_importe - venca_importe AS settled"
        " FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm) JOIN ventas_det AS back USING (ven_pk, venca_alm)"
        " JOIN ventas_det AS sold ON sold.vendet_pk = back.vendet_pk2 AND sold.venca_alm = back.venca_alm WHERE tipov_pk = 3),"
        " owed AS (SELECT fracab_pk, sum(if(tipov_pk IN (2, 4), venca_importe - venca_efectivo, 0)"
        " - ifnull((SELECT sum(settled) FROM back WHERE of = ventas_cab.ven_pk), 0)) AS debt FROM ventas_cab GROUP BY fracab_pk)"
        " SELECT concat_ws(' ', (SELECT group_concat('document ', fracab_pk, ': ', fracab_importe - fracab_entregado, ' not ', debt)"
        " FROM fra_cab LEFT JOIN owed USING (fracab_pk) WHERE NOT fracab_importe - fracab_entregado <=> debt),"
        " (SELECT concat('unknown ', sum(debt)) FROM owed WHERE fracab_pk NOT IN (SELECT fracab_pk FROM fra_cab) OR fracab_pk IS NULL"
        " HAVING sum(debt) <> 0))";
};

/// Since the copy a debt was paid, and something reserved. Its document had the number that the next sale gets in the copy.
TEST_F(Restored, SalesComeBackWithWhatIsOwedOnThem) {
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { open(); owe(VENTA); });
    ASSERT_EQ(exchange(norte), 1);
    copy(database(norte), database(norte) + kept);
    timePasses({database(norte) + kept});
    // The payment is limited to the debt, so asking for 100 pays the whole 35.02. The reserved
    // goods get the next document, whose number the copy will give away again.
    at(norte, [&] { payDebt(1, 100); owe(APARTADA); });
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, unpaid), "");

    copy(database(norte) + kept, database(norte));
    timePasses();
    at(norte, [&] { owe(VENTA); });
    for (int times = 0; times < 3; ++times) {
        // The first two rounds go on from the copy, the third from an empty database. Sale 1 must
        // be paid each time, the reserved goods must still refund the 5 paid for them, and three
        // sales need three different documents.
        if (times == 2) create(norte);           // a new computer
        ASSERT_EQ(exchange(norte), 1);
        at(norte, [&] {
            EXPECT_EQ(owedOf(1), 0) << "it was paid";
            const Value reserved = owed(APARTADA, 0);
            EXPECT_EQ(venta->f_reembolso(reserved.toLong()), 5) << "of 40";
            EXPECT_EQ(sqlca.value("SELECT count(DISTINCT fracab_pk) FROM ventas_cab WHERE venca_importe > 0"), 3);
        });
        EXPECT_EQ(in(norte, unpaid), "");
        EXPECT_EQ(in(norte, sales), sqlca.value(sales).text());
    }
}

TEST_F(Restored, ASaleOnAccountThatWasCorrectedIsOwedOnce) {
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { open(); owe(VENTA); });
    ASSERT_EQ(exchange(norte), 1);
    copy(database(norte), database(norte) + kept);
    timePasses({database(norte) + kept});
    // The price falls from 40.02 to 38.02: the session took the first cent and the sale the
    // second. The copy has the old version, and the sale must come back from the centre with the
    // new amount, once, and with a document that fits it.
    at(norte, [&] { correct({1, norte}); });
    ASSERT_EQ(exchange(norte), 1);
    copy(database(norte) + kept, database(norte));
    timePasses();
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        expect("SELECT group_concat(venca_importe) FROM ventas_cab WHERE venca_alm = 2", "38.02");
        EXPECT_EQ(in(norte, unpaid), "");
    }
}

/// Goods on account are exchanged for others at the same price, or a dearer one, and these come back: nobody owes anything. The copy is as
/// old as each of these moments.
TEST_F(Restored, GoodsFromAnExchangeHavePaidWhatTheFirstOnesCost) {
    for (const int dearer : {0, 10})
        for (int kept_after = 0; kept_after < 3; ++kept_after) {
            SCOPED_TRACE(QString("%1 %2").arg(dearer).arg(kept_after).toStdString());
            ASSERT_EQ(exchange(norte), 1);
            long sale = 0;
            // At moment 0 goods are taken on account, at 1 they are exchanged for others, at 2
            // those come back, and at 3 nothing more happens. The copy is made just before the
            // moment in kept_after, so it knows nothing, the debt alone, or the debt and the
            // exchange.
            for (int moment = 0; moment < 4; ++moment) {
                if (moment == kept_after) {
                    copy(database(norte), database(norte) + kept);
                    timePasses({database(norte) + kept});
                }
                at(norte, [&] {
                    if (!isOpen()) open();
                    if (moment == 0) return owe(VENTA);
                    if (moment == 3) return;
                    if (moment == 1) sale = owed(A_CUENTA, 0).toLong();
                    DataStore lines("dw_ventadetalle");
                    str_venta back;
                    venta->f_devolver_todo(sale, back, lines);
                    if (moment == 1) {
                        // The new goods cost as much as the first ones, or 10 more. Either way the
                        // return of the old ones settles their debt, and the document must end
                        // with as much delivered as it amounts to.
                        const Decimal price = lines.item(1, "vendet_imp_unit").number() + dearer;
                        cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA)
                                         .set("vendet_imp_unit", price).set("vendet_dto", 0).set("modificado_manualmente", 1), back);
                        cal->suma(lines, back);
                    }
                    sale = venta->f_guardar_venta(back, lines).ven_pk;
                    EXPECT_GT(sale, 0);
                });
            }
            const char *unsettled = "SELECT group_concat(fracab_importe, ' ', fracab_entregado) FROM fra_cab"
                                    " WHERE fracab_importe <> fracab_entregado";
            // Asked once before the loss and once after it. The second answer has to come from
            // what the centre knows, since the copy has seen part of the story at best.
            EXPECT_EQ(in(norte, unsettled), "");
            ASSERT_EQ(exchange(norte), 1);
            copy(database(norte) + kept, database(norte));
            timePasses();
            ASSERT_EQ(exchange(norte), 1);
            EXPECT_EQ(in(norte, unsettled), "");
        }
}

/// A shop that goes on from a copy is copied again when its first exchange has just broken off, and later goes on from that.
TEST_F(Restored, ADebtThatWasPaidStaysPaidAfterASecondLoss) {
    const QString again = database(norte) + kept + "_again";
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { open(); });
    copy(database(norte), database(norte) + kept);
    timePasses({database(norte) + kept});
    at(norte, [&] { owe(VENTA); });
    ASSERT_EQ(exchange(norte), 1);

    copy(database(norte) + kept, database(norte));
    timePasses();
    at(norte, [&] {
        owe(VENTA);                              // takes the number of the lost document
        // Goes on until some sale has a negative document number and breaks off at that step. This
        // catches the database in the middle of sorting out two documents with one number, and
        // that is the state which is copied.
        reserva->f_sincronizacion([](long, const QString &, bool) {
            return sqlca.value("SELECT 1 FROM ventas_cab WHERE fracab_pk < 0").isNull();
        });
    });
    copy(database(norte), again);
    timePasses({again});
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { payDebt(1, 100); });
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, unpaid), "");

    // The second copy still has the debt of sale 1, and its half-done exchange besides. The
    // payment was made and exchanged after it, so the centre has to bring it back: nothing may be
    // owed and no document may differ from its sales.
    copy(again, database(norte));
    timePasses();
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(at(norte, [] { return owedOf(1); }), 0);
    EXPECT_EQ(in(norte, unpaid), "");
}

/// Weeks in which a shop sells, counts, exchanges over a line that breaks, and goes on from copies, all at random. SEED=7 STEPS=500 takes
/// another road, and a longer one. With KILLED=1 the line doesn't break: the program is killed.
class RandomWeeks : public Restored {
public:
    // At least 60 steps are taken, also when STEPS is missing or smaller. A missing SEED counts as
    // 0, so a plain run takes the same road each time.
    const int seed = qEnvironmentVariableIntValue("SEED"), steps = std::max(60, qEnvironmentVariableIntValue("STEPS"));
    const bool killed = qEnvironmentVariableIsSet("KILLED");
    std::mt19937 dice {std::mt19937::result_type(seed)};
    // The standard lays down the numbers of mt19937 but not those of its distributions. The plain
    // remainder therefore lets a seed tell the same story with another library.
    int one(int of) { return int(dice() % of); }

    // A copy remembers which deliveries the shop had when it was made, since its stock contains
    // just those.
    struct Copy { QString database; QSet<int> received; };
    QList<Copy> copies;
    QStringList databases() const {
        QStringList all;
        for (const Copy &each : copies) all << each.database;
        return all;
    }
    int step = 0, told_at = 0;                   // told_at: the last thing that the centre has heard of
    QString taken;                               // the steps so far
    std::string story() const { return QString("SEED=%1: %2").arg(seed).arg(taken).toStdString(); }
    Decimal counted = 1000;
    QSet<int> received, known;                   // deliveries of 5 that the shop has, and the centre
    QStringList ended;                           // sessions, which never change

    // Below 999 the line breaks after that many steps, or the program is killed after ten times as
    // many milliseconds. 999 is an exchange that should get through while another till sells, and
    // 1000 one in which nothing else happens.
    long exchangeUntil(int breaks) {             // another till sells meanwhile, and the line may break
        const long done = at(norte, [&] {
            int told = 0;
            if (killed && breaks < 999) return killedAfter(breaks * 10);
            return reserva->f_sincronizacion([&](long, const QString &, bool) {
                if (breaks < 1000 && one(20) == 0) sell(1 + one(3));
                return ++told < breaks;
            });
        });
        // Each step is an hour. What is sold while the exchange goes on may be later than what it has told
        const int heard = step - int(sqlca.value("SELECT round(timestampdiff(MINUTE, talla_leida, now()) / 60) FROM tallas"
                                                 " WHERE talla_pk = 1 AND talla_alm = 2").toLong());
        if (heard != told_at) for (const int delivery : received) if (delivery <= heard) known << delivery;
        told_at = heard;
        if (done == 1) received = known;         // its stock has what both had
        return done;
    }
    void makeCopy() {
        copies << Copy {QString("%1_copy%2").arg(database(norte)).arg(copies.size()), received};
        copy(database(norte), copies.last().database);
    }
    void goOnFrom(const Copy &back) {
        copy(back.database, database(norte));
        received = back.received;
        // What another copy had lacked by then counts for lost
        received.removeIf([&](int delivery) { return delivery <= told_at && !known.contains(delivery); });
    }
    void countMore() {
        const Decimal before = nvo_inventario().f_stock(1, {1, norte});
        // Counts seven more than the centre believes to be there. The expected stock rises by the
        // same seven, whatever the shop has sold meanwhile, since a count passes on its
        // difference.
        count(norte, int(before.toLong()) + 7);
        counted += 7;
    }
    void receive() {
        // The step serves as the number of the delivery. A step does one thing, so no two
        // deliveries share it, and it can be compared with told_at.
        received << step;
        str_stock left;
        nvo_stock().f_update_stock({.art_pk = 1, .cantidad = 5, .talla_pk = 1, .talla_alm = norte}, left);
    }
    // Gets numbers from 10 on, the lower ones being used by takeStep. With the register closed,
    // whatever was drawn opens it instead, because the rest needs a session. Most of the kinds
    // pick one of the three or four latest sales and do nothing when there isn't one.
    void workInTheShop(int what) {
        if (what < 12) isOpen() ? close() : open();
        else if (!isOpen()) open();
        else if (what < 15) takeBack(sqlca.value("SELECT ven_pk FROM ventas_cab WHERE tipov_pk = 1 AND NOT EXISTS"
                                                 " (SELECT * FROM ventas_det sold JOIN ventas_det back ON back.vendet_pk2 = sold.vendet_pk"
                                                 " WHERE sold.ven_pk = ventas_cab.ven_pk) ORDER BY ven_pk DESC LIMIT ?, 1", one(4)));
        else if (what == 15) payAnew(sqlca.value("SELECT ven_pk FROM ventas_cab WHERE tipov_pk = 1 ORDER BY ven_pk DESC LIMIT ?, 1",
                                                 one(3)));
        else if (what < 18) owe(APARTADA);
        else if (what < 20) owe(VENTA);
        else if (what < 22) payReserved(owed(APARTADA, one(3)), 10 * one(6));
        else if (what < 24) payDebt(owed(A_CUENTA, one(3)), 10 * one(6));
        else if (what == 24) takeBack(owed(A_CUENTA, one(3)));
        else if (what == 25) venta->f_anular_apartada(owed(APARTADA, one(3)).toLong(), false);
        else if (what == 26) nvo_fac().add({owed(A_CUENTA, one(3)).toLong(), norte}, FACTURA);
        else if (what < 29) receive();
        else sell(1 + one(3));
    }
    /// False when an exchange has broken off: shop and centre differ now.
    bool takeStep() {
        // The conditions overlap on purpose of the draw: 0 and 1 make a copy while there are fewer
        // than four, and after that go on from one like 2 and 3 do. As long as there is no copy, 2
        // and 3 fall through to an exchange. From 10 on the shop works.
        const int what = one(34);
        taken += QString(" %1").arg(what);
        timePasses(databases());
        if (what < 2 && copies.size() < 4) makeCopy();
        else if (what < 4 && !copies.isEmpty()) goOnFrom(copies[one(int(copies.size()))]);
        else if (what == 4) countMore();
        else if (what < 8) {
            // Two of three exchanges get a limit below 70 steps, the third is meant to run
            // through.
            const int breaks = one(3) ? one(70) : 999;
            taken += QString(":%1").arg(breaks);
            return exchangeUntil(breaks) == 1;
        }
        else if (what < 10) invoiceAtTheCentre(one(5));
        else at(norte, [&] { workInTheShop(what); });
        return true;
    }
    void compare() {
        // The stock is worked out apart from the program: what was counted, five for each delivery
        // the centre knows, less the units sold. Lines that take goods back have negative
        // quantities and so add to it.
        const Decimal left = counted + 5 * known.size()
            - sqlca.value("SELECT ifnull(sum(vendet_cant), 0) FROM ventas_det WHERE venca_alm = 2 AND ven_pk2 IS NULL").number();
        for (const char *compared : {sales, sessions}) ASSERT_EQ(in(norte, compared), sqlca.value(compared).text()) << story();
        ASSERT_EQ(in(norte, unpaid), "") << story();
        for (const long shop : {0L, norte}) {
            // Shop 0 stands for the centre, which is asked directly. Both sides are held against
            // the same expected stock, for two equal but wrong figures would pass a mere
            // comparison.
            const auto asked = [&](const char *question) { return shop ? in(shop, question) : sqlca.value(question).text(); };
            ASSERT_EQ(asked(onShelf), left.round(0).toString()) << shop << " at " << story();
            ASSERT_EQ(asked(wrong), "") << shop << " at " << story();
        }
        const QStringList now = sqlca.value(closed).text().split('\n', Qt::SkipEmptyParts);
        // A session that was closed at the last comparison must still be there with the same
        // amounts and entries. New ones may have joined, so the list is replaced afterwards.
        for (const QString &session : ended) ASSERT_TRUE(now.contains(session)) << session.toStdString() << " at " << story();
        ended = now;
    }
};

TEST_F(RandomWeeks, LeaveShopAndCentreWithTheSame) {
    count(norte, 1000);
    customer("EVA");
    // Gives the customer the number that the constant eva has, since the sales on account are
    // written for that key.
    at(norte, [] { sqlca.exec("UPDATE clientes SET cli_pk = ? WHERE cli_nombre = 'EVA'", eva.pk); });
    ASSERT_EQ(exchange(norte), 1);
    for (; step < steps && !HasFatalFailure(); ++step) {
        // After a broken exchange both sides may differ, so that step isn't compared. Otherwise
        // every tenth step makes an undisturbed exchange first. A failed assertion only leaves
        // compare(), which is why the loop itself looks for fatal failures.
        if (!takeStep() || step % 10) continue;
        ASSERT_EQ(exchangeUntil(1000), 1);
        compare();
    }
}

/// The shop's clock was 3 hours behind, and is put right; another day it was ahead.
TEST_F(Copies, AreNotMissedWhenAClockIsPutRight) {
    at(norte, [] { sqlca.exec("SET time_zone = '-03:00'"); return reserva->f_sincronizacion(goOn); });
    sale(1);
    at(norte, [] {
        // With the clock put back by 3 hours, the sale seems older than the exchange before it,
        // and going by dates alone would miss it. It has to reach the centre nevertheless.
        sqlca.exec("UPDATE ventas_cab SET venca_acceso = venca_acceso - INTERVAL 3 HOUR");
        sqlca.exec("UPDATE ventas_det SET vendet_acceso = vendet_acceso - INTERVAL 3 HOUR");
        sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_telefono, cli_acceso) VALUES (7, 2, '600', now() + INTERVAL 1 DAY)");
    });
    ASSERT_EQ(exchange(norte), 1);
    expect(sold, "1 1 1");
    // The first version was dated a day ahead, so this later change has the earlier stamp. The
    // centre must take "611" all the same.
    at(norte, [] { sqlca.exec("UPDATE clientes SET cli_telefono = '611', cli_acceso = now() WHERE cli_pk = 7"); });
    ASSERT_EQ(exchange(norte), 1);
    expect("SELECT cli_telefono FROM clientes WHERE cli_pk = 7 AND cli_alm = 2", "611");
}

/// The centre and a shop invoice the same customer's sales.
TEST_F(Copies, OfInvoicesAreNeverMade) {
    ASSERT_EQ(exchange(norte), 1);
    const ShopKey first {sale(1), norte};
    const ShopKey second {sale(1), norte};
    at(norte, [&] { EXPECT_GT(nvo_fac().add(first, FACTURA, {.emp_pk = 1}), 0); });
    ASSERT_EQ(exchange(norte), 1);
    // The first sale has the shop's invoice, so neither an invoice for both nor a second one for
    // it is allowed at the centre. The second sale is still free and gets F1 there; the shop must
    // refuse it once it has heard of that.
    EXPECT_LT(nvo_fac().f_multifactura({first, second}, {.emp_pk = 1}), 0);
    EXPECT_LT(nvo_fac().add(first, FACTURA, {.emp_pk = 1}), 0);
    EXPECT_GT(nvo_fac().add(second, FACTURA, {.emp_pk = 1}), 0);
    sqlca.exec("UPDATE ventas_cab SET venca_sinc_conta = 1 WHERE ven_pk = ? AND venca_alm = 2", first.pk);
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] { EXPECT_LT(nvo_fac().add(second, FACTURA, {.emp_pk = 1}), 0); });
    const QString numbers = "SELECT group_concat(fracab_num) FROM fra_cab";
    EXPECT_EQ(sqlca.value(numbers).text() + in(norte, numbers), "F1F2-1");
    // Each sale shows whose invoice it has, and a 1 behind it when it is booked. The first reads
    // "21", invoiced by warehouse 2 and booked, the second "1", invoiced by the centre. The
    // booking was marked at the centre and has to be seen in the shop.
    expect("SELECT group_concat(concat(fracab_alm, ifnull(venca_sinc_conta, '')) ORDER BY ven_pk) FROM ventas_cab WHERE venca_alm = 2",
           "21,1");
}

class Orders : public Copies {
protected:
    // Both shops exchange once before an order is written, because a new shop has no articles or
    // sizes to put into it.
    Orders() { for (const long shop : {norte, sur}) exchange(shop); }

    /// States of the order and of its lines with what was ordered, and how many of which size and colour.
    static QString order(const ShopKey &key) {
        // Reads like "9: 9 3 S BLANCO,9 1 M AZUL": the state of the order, then for each line its
        // state, quantity, size and colour. Names are compared instead of numbers, since a size
        // may have different numbers in two warehouses.
        return sqlca.value("SELECT concat(pedidos_cab.estped_pk, ': ', group_concat(concat_ws(' ', pedidos_det.estped_pk,"
                           " round(pedet_cant), tipta_desc, color_desc) ORDER BY pedet_pk))"
                           " FROM pedidos_cab JOIN pedidos_det USING (pecab_pk, pecab_alm) LEFT JOIN tallas USING (talla_pk, talla_alm)"
                           " LEFT JOIN tipo_talla USING (tipta_pk)"
                           " LEFT JOIN color USING (color_pk) WHERE pecab_pk = ? AND pecab_alm = ?", key.pk, key.alm).text();
    }
    static QString there(long shop, const ShopKey &key) { return at(shop, [&] { return order(key); }); }
    static ShopKey write(long state, long to, long size) {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = state}), gi_almacen};
        // The line must name the size as the receiving warehouse numbers it, so the number is
        // looked up there and not simply taken over. The second line is for size 4, with one unit
        // against three.
        const long there = gnvo_articulos->f_talla_en({size, gi_almacen}, to);
        const long other = gnvo_articulos->f_talla_en({4, gi_almacen}, to);
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5, .talla = {there, to},
                                                  .estped_pk = state},
                                                 {.proa_pk = 1, .pedet_cant = 1, .pedet_precio = 5, .talla = {other, to},
                                                  .estped_pk = state}});
        return order;
    }
};

TEST_F(Orders, AreSentByTheCentreAndReceivedOnce) {
    const ShopKey wanted = at(norte, [] { return write(ENVIADO, norte, 1); });
    ASSERT_EQ(exchange(norte), 1);
    // The same order has two states: 9 at the centre, which has to send the goods, and 8 in the
    // shop, which waits for them. Later it is 12 and 11 once the goods are on their way.
    EXPECT_EQ(order(wanted), "9: 9 3 S BLANCO,9 1 M AZUL");
    EXPECT_EQ(there(norte, wanted), "8: 8 3 S BLANCO,8 1 M AZUL");

    // The centre has none of the other size, and takes that line out
    sqlca.exec("DELETE FROM pedidos_det WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_cant = 1", wanted.pk, wanted.alm);
    EXPECT_EQ(gnvo_pedidos->f_restar_traspaso(wanted), 0);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 4");             // an invoice of the centre
    // The shop's program was killed before it could write down that the order had arrived there.
    at(norte,
       [&] { for (const char *table : {"pedidos_cab", "pedidos_det"}) sqlca.exec(QString("UPDATE %1 SET estped_pk = 2").arg(table)); });
    // The shop's states were put back as if it had never learnt that the order arrived, so it
    // sends the order again. The centre mustn't take it for a new one: its shorter version and
    // later state win, and the deleted line stays away in the shop too.
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(order(wanted), "12: 12 3 S BLANCO");
    EXPECT_EQ(there(norte, wanted), "11: 11 3 S BLANCO");
    // The invoice belongs to the centre's books and isn't sent along with the order.
    EXPECT_EQ(in(norte, "SELECT count(frp_pk) FROM pedidos_cab"), "0");

    // Nor is it opened again when the centre didn't hear that it has been handed over.
    at(norte, [&] { gnvo_pedidos->f_cambiar_estado_pedido(wanted, RECIBIDO); });
    gnvo_pedidos->f_cambiar_estado_pedido(wanted, TRASPASO_ENVIADO);
    // Here the shop is ahead: it has received the goods while the centre still has them on the
    // way. Each side ends with the state that is further on, 3 in the shop and 12 at the centre.
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(there(norte, wanted), "3: 3 3 S BLANCO");
    EXPECT_EQ(order(wanted), "12: 12 3 S BLANCO");
}

/// Their supplier hasn't brought the articles yet, so that both shops make rows of pro_articulo for them.
TEST_F(Orders, OfAnArticleThatNoSupplierHasBroughtReachTheCentre) {
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_stock_actual) VALUES (9, '00009', 'BUFANDA', 2, 10)");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (9, 1, 9, 10), (9, 2, 9, 0), (9, 3, 9, 0)");
    QList<ShopKey> wanted;
    for (const long shop : {norte, sur}) {
        ASSERT_EQ(exchange(shop), 1);
        wanted << at(shop, [&] {
            const ShopKey key {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), shop};
            for (const long article : {9, 1})    // another supplier has brought shirts
                gnvo_pedidos->f_crearpedidos_det(key, {{.proa_pk = gnvo_articulos->f_dame_proa_pk(article, 1), .pedet_cant = 3,
                                                        .pedet_precio = 5, .talla = {article, shop}, .estped_pk = ENVIADO}});
            return key;
        });
    }
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    // Both shops have made a row for article 9 and supplier 1 under numbers of their own. The
    // centre must join them into one, as a second row would show the 9 twice here, and the lines
    // of both orders must then point to it.
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk ORDER BY art_pk) FROM pro_articulo"), "1,2,3,4,9");
    for (const ShopKey &key : wanted) {
        EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk ORDER BY art_pk) FROM pedidos_det JOIN pro_articulo USING (proa_pk)"
                              " WHERE pecab_pk = ? AND pecab_alm = ?", key.pk, key.alm), "1,9");
        EXPECT_EQ(gnvo_pedidos->f_restar_traspaso(key), 0);
    }
    // Each of the two orders takes 3 from the centre's 10, which leaves 4.
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM tallas WHERE talla_pk = 9 AND talla_alm = 1"), 4);
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(in(sur, "SELECT group_concat(art_pk ORDER BY art_pk) FROM pedidos_det JOIN pro_articulo USING (proa_pk)"
                      " WHERE pedidos_det.estped_pk = 11"), "1,9");
}

/// The centre orders from a supplier, who brings the goods to a shop.
class CentreOrders : public Orders {
protected:
    // Writes an order of ten units at a price of 10 for each article, one line apiece. It stands
    // in the name of warehouse from, the goods go to warehouse to, and the supplier decides which
    // row of pro_articulo a line refers to.
    static ShopKey send(const QList<long> &articles, long to, long from = 1, long supplier = 2) {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO, .pecab_alm = from}), from};
        for (const long article : articles)
            gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = gnvo_articulos->f_dame_proa_pk(article, supplier), .pedet_cant = 10,
                                                      .pedet_precio = 10,
                                                      .talla = {gnvo_articulos->f_talla_por_contar(article, to), to},
                                                      .estped_pk = ENVIADO}});
        return order;
    }
    /// Types what has come, as "Asociar albarán" takes it
    static void receive(const ShopKey &order, const QList<int> &units, int price, const QString &note = "") {
        DataStore lines("dw_casarpedido");
        // The quantities are given in the order of the lines, one for each, so the numbers must
        // match before anything is typed. A quantity of 0 is a line of which nothing came.
        ASSERT_EQ(lines.retrieve({order.pk, order.alm}), units.size());
        for (Row line : lines) {
            const int there = units[line.number() - 1];
            line.set("pedidos_det_pedet_cant_real", there).set("pedidos_det_pedet_precio", price)
                .set("estped_pk", gnvo_pedidos->f_estado_linea(line["pedidos_det_pedet_cant"], there));
        }
        EXPECT_EQ(gnvo_pedidos->f_recibir({.pedido = order, .pecab_referencia = note}, lines), 0);
    }
};

/// Belts have no price yet, and caps no cost. Both shops get some, and pay differently. Then the season's sales begin.
TEST_F(CentreOrders, GiveAllShopsThePriceThatTheFirstOneHas) {
    // With a margin of 100 per cent, the first delivery at 12 gives the belt a price of 24.000, or
    // 29.040 with the tax of 21 per cent, and 26.136 with 10 per cent off. The cap has its price
    // already and gets just a cost from the delivery.
    sqlca.exec("UPDATE fam_articulo SET famart_margen = 100");
    sqlca.exec("UPDATE articulos SET art_precio = NULL, art_pvp = NULL, art_pvp2 = NULL, art_preciomedio = 0 WHERE art_pk = 2");
    sqlca.exec("UPDATE articulos SET art_preciomedio = 0 WHERE art_pk IN (3, 4)");
    const QList<ShopKey> sent {send({2, 4}, norte), send({2, 4}, sur)};
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    for (const long shop : {norte, sur}) at(shop, [&] {
        receive(sent[shop - norte], {10, 10}, shop == norte ? 12 : 20);
        receive(send({3}, shop, shop), {10}, 50);                // coffee comes from the centre itself, and from another shop
        receive(send({3}, shop, norte + sur - shop, TRASPASOS), {10}, 50);
    });
    timePasses({database(sur)});
    gnvo_articulos->f_cambia_dto({2, 4}, 10);
    const QString prices = "SELECT group_concat(concat_ws(' ', art_precio, art_pvp, art_pvp2, art_preciomedio, art_margen) ORDER BY art_pk)"
                           " FROM articulos WHERE art_pk IN (2, 4)";
    const auto afterExchange = [&](long shop) {
        EXPECT_EQ(exchange(shop), 1);
        EXPECT_EQ(sqlca.value(prices).text(), in(shop, prices));
        // Coffee came as transfers from the centre and from the other shop. Moving goods between
        // warehouses says nothing about what they cost, so its average stays 0.
        EXPECT_EQ(sqlca.value("SELECT art_preciomedio FROM articulos WHERE art_pk = 3"), 0);
        return sqlca.value(prices).text();
    };
    // The south paid 20 for its ten, so the average is (10*12 + 10*20) / 20 = 16. The price stays
    // the one that the north's delivery made, and the margins follow: (24 - 16) / 16 = 50 per
    // cent, and (5 - 16) / 16 = -68.75.
    const QString average = "24.000 29.040 26.136 16.00 50.00,5.000 6.050 5.445 16.00 -68.75";
    EXPECT_EQ(afterExchange(norte), "24.000 29.040 26.136 12.00 100.00,5.000 6.050 5.445 12.00 -58.33");
    for (const long shop : {sur, norte}) EXPECT_EQ(afterExchange(shop), average);

    // A delivery note's number is no delivery, and what is typed at the centre stays
    at(norte, [&] { receive(sent[0], {10, 10}, 12, "A-1"); });
    sqlca.exec("UPDATE articulos SET art_preciomedio = 15, art_margen = 60 WHERE art_pk = 2");
    EXPECT_EQ(afterExchange(norte), QString(average).replace("16.00 50.00", "15.00 60.00"));
    at(norte, [&] { receive(sent[0], {10, 10}, 10, "A-1"); });   // the price was wrong
    // The north's price is corrected from 12 to 10, which replaces its part of the average: (10*10
    // + 10*20) / 20 = 15 for the cap, and its margin becomes (5 - 15) / 15 = -66.67 per cent.
    EXPECT_EQ(afterExchange(norte), "24.000 29.040 26.136 15.00 60.00,5.000 6.050 5.445 15.00 -66.67");
}

TEST_F(CentreOrders, HaveAtTheCentreWhatTheShopHasReceived) {
    const auto centreHas = [](const ShopKey &order) {
        EXPECT_EQ(exchange(norte), 1);
        return sqlca.value("SELECT concat_ws(' ', estped_pk, pro_pk, frp_pk, pecab_referencia, pecab_importe_total,"
                           " (SELECT group_concat(round(pedet_cant_real), 'x', round(pedet_precio) ORDER BY pedet_pk) FROM pedidos_det"
                           " WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk)) FROM pedidos_cab WHERE pecab_pk = ?", order.pk).text();
    };
    const ShopKey order = send({2, 4}, norte);
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 7");             // the supplier's invoice was there first
    ASSERT_EQ(exchange(norte), 1);
    timePasses();
    at(norte, [&] { receive(order, {4, 0}, 10, "A-1"); });
    // Four units at 10 with 21 per cent tax are 48.40. The invoice number 7 was entered at the
    // centre before the goods came, and the shop's news must leave it there.
    EXPECT_EQ(centreHas(order), "12 2 7 A-1 48.40 4x10,0x10");
    copy(database(norte), database(norte) + kept);
    timePasses({database(norte) + kept});
    at(norte, [&] {                              // the rest is dearer, and nobody has ordered coffee
        EXPECT_TRUE(sqlca.save([&] {
            return gnvo_pedidos->f_recibir_leidos(order, "A-2", {{.art_pk = 2, .cantidad = 6, .precio = 20},
                                                                 {.art_pk = 4, .cantidad = 3, .precio = 10},
                                                                 {.art_pk = 3, .cantidad = 1, .precio = 30}});
        }));
        EXPECT_EQ(sqlca.value("SELECT group_concat(DISTINCT talla_alm) FROM pedidos_det"), "2") << "where its stock is";
    });
    // The six units at the dearer price get a line of their own beside the four at 10. The total
    // is (40 + 30 + 120) * 1.21 + 30 * 1.10 = 262.90, as coffee is taxed at 10 per cent.
    const QString all = "12 2 7 A-1, A-2 262.90 4x10,3x10,6x20,1x30";
    EXPECT_EQ(centreHas(order), all);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_det JOIN pro_articulo USING (proa_pk)"), 4) << "coffee was another supplier's";

    // It goes on from the copy, where the rest seems to be on its way
    copy(database(norte) + kept, database(norte));
    timePasses();
    EXPECT_EQ(centreHas(order), all);
    at(norte, [&] { receive(order, {4, 0}, 10, "A-1"); });
    EXPECT_EQ(centreHas(order), all);
    at(norte, [&] { receive(order, {0, 0}, 10, "A-3"); });       // counted wrongly
    // A new note corrects the two lines that the shop still knows, both to 0. The four units at 10
    // go, the three at 10, which were entered after the copy, stay, and the total falls by 48.40
    // to 214.50.
    EXPECT_EQ(centreHas(order), "12 2 7 A-3 214.50 0x10,3x10,6x20,1x30");

    // The centre itself sends goods, and more than it has written down
    const ShopKey own = send({4}, norte, 1, TRASPASOS);
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [&] {
        EXPECT_TRUE(sqlca.save([&] { return gnvo_pedidos->f_recibir_leidos(own, "A-5", {{.art_pk = 1, .cantidad = 1, .precio = 30}}); }));
    });
    // For goods that the centre sends itself, its own order is what counts: the unit that the shop
    // has added, the note and the amount aren't taken over. The empty place is the missing
    // reference.
    EXPECT_EQ(centreHas(own), "12 2  0.00 0x10");

    // The centre goes on from a copy, too, and has given the number to an order of the other shop
    sqlca.exec("UPDATE pedidos_det SET talla_alm = 3, pedet_cant_real = 0");
    at(norte, [&] { receive(order, {5, 5}, 10, "A-4"); });
    EXPECT_EQ(centreHas(order), "12 2 7 A-3 214.50 0x10,0x10,0x20,0x30");
}

TEST_F(Orders, ThatTheCentreWithdrawsAreKnownToTheShop) {
    const ShopKey wanted = at(norte, [] { return write(ENVIADO, norte, 1); });
    exchange(norte);
    // The order is withdrawn after the shop has heard that it arrived. The state 5 has to reach
    // the order and its lines there, or the shop would go on waiting for them.
    EXPECT_EQ(gnvo_pedidos->f_retirar(wanted), 0);
    exchange(norte);
    EXPECT_EQ(there(norte, wanted), "5: 5 3 S BLANCO,5 1 M AZUL");
}

TEST_F(Orders, BringGoodsFromShopToShopInTheirSizes) {
    // In the south the same size has another number, and that number is another size.
    for (const QString &there : {QString("."), '.' + database(sur) + '.'}) {
        const QString sizes = there.size() > 1 ? there.mid(1) + "tallas" : "tallas";
        sqlca.exec("UPDATE " + sizes + " SET talla_pk = 90 WHERE talla_pk = 1 AND talla_alm = 3");
        sqlca.exec("UPDATE " + sizes + " SET talla_pk = 1 WHERE talla_pk = 2 AND talla_alm = 3");
        sqlca.exec("DELETE FROM " + sizes + " WHERE talla_pk = 4 AND talla_alm = 3");
    }
    const ShopKey sent = at(norte, [] { return write(TRASPASO_ENVIADO, sur, 1); });
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    // The order still means S BLANCO and M AZUL although the numbers were shifted. Going by the
    // number alone, the south would have received the former size 2 instead.
    EXPECT_EQ(there(sur, sent), "11: 11 3 S BLANCO,11 1 M AZUL");
    EXPECT_EQ(order(sent), "12: 12 3 S BLANCO,12 1 M AZUL");
    EXPECT_EQ(at(norte, [&] { return sqlca.value("SELECT estped_pk FROM pedidos_cab WHERE pecab_pk = ?", sent.pk).toLong(); }), 12);
}

TEST_F(Orders, NameTheArticleOfTransferredGoods) {
    sqlca.exec("UPDATE proveedores SET pro_central_sn = 1 WHERE pro_pk = 2");    // who sells everything else to the shops
    at(norte, [] {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = TRASPASO_ENVIADO}), gi_almacen};
        // The line refers to the row of supplier TRASPASOS, not to that of supplier 2, who stands
        // in the head of the order. Both shops must find article 1 under supplier 0 by it, also
        // the south, which never made such a row itself.
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = gnvo_articulos->f_dame_proa_pk(1, TRASPASOS), .pedet_cant = 3,
                                                  .pedet_precio = 5, .talla = {gnvo_articulos->f_talla_en({1, norte}, sur), sur},
                                                  .estped_pk = TRASPASO_ENVIADO}});
    });
    for (const long shop : {norte, sur}) ASSERT_EQ(exchange(shop), 1);
    const QString whose = "SELECT concat(art_pk, ' ', pro_pk) FROM pedidos_det JOIN pro_articulo USING (proa_pk)";
    EXPECT_EQ(in(norte, whose), "1 0");
    EXPECT_EQ(in(sur, whose), "1 0");
}

/// What both sides have after both have written.
TEST_F(Exchange, EachSideKeepsWhatIsItsOwn) {
    at(norte, [] { sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre) VALUES (1, 2, 'TPV'), (7, 2, 'EVA'), (8, 2, 'LUIS')"); });
    sqlca.exec("UPDATE proveedores SET pro_central_sn = 1 WHERE pro_pk = 2");
    ASSERT_EQ(exchange(norte), 1);
    at(norte, [] {
        sqlca.exec("UPDATE proveedores SET pro_cuenta = '4000009'");
        // Setting the stamp to itself keeps the date of the row when MySQL would renew it. The
        // account must then travel although the customer doesn't look changed.
        sqlca.exec("UPDATE clientes SET cli_cuenta = '4300008', cli_acceso = cli_acceso WHERE cli_pk = 8");
        sqlca.exec("UPDATE empresa SET emp_fact_num = 30");
        sqlca.exec("UPDATE articulos SET art_stock_min = 4, art_stock_max = 9, art_modificado = 0");
        // Customer 7 is changed in the shop 20 seconds ahead and at the centre 10, so the shop's
        // "600" wins. Customer 8 is changed later at the centre and gets "700" on both sides.
        sqlca.exec("UPDATE clientes SET cli_telefono = '600', cli_acceso = now() + INTERVAL 20 SECOND WHERE cli_pk = 7");
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, venca_importe) VALUES (1, 2, 24.2)");
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant) VALUES (1, 1, 2, 2, 1), (2, 1, 2, 1, 1)");
    });
    sqlca.exec("UPDATE clientes SET cli_cuenta = '4300007', cli_acceso = cli_acceso WHERE cli_pk = 7 AND cli_alm = 2");
    // The name and the address of the company come from the centre. The number of the last invoice
    // is the shop's own: it stays 30 and doesn't become 500, or the shop would leave a gap in its
    // numbers.
    sqlca.exec("UPDATE empresa SET emp_desc = 'NUEVA, S.L.', emp_fact_num = 500, dp_pk = 9");
    sqlca.exec("INSERT INTO dp_dirpostal (dp_pk, cp_pk, dp_poblacion) VALUES (9, 29400, 'ARRIATE')");
    sqlca.exec("UPDATE articulos SET art_pvp = 15, art_stock_min = 1 WHERE art_pk = 2");
    sqlca.exec("UPDATE articulos SET art_desc = 'CAMISETA LISA' WHERE art_pk = 1");
    sqlca.exec("UPDATE clientes SET cli_telefono = '700', cli_acceso = now() + INTERVAL 10 SECOND WHERE cli_alm = 2 AND cli_pk > 1");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, "SELECT concat_ws(' ', emp_desc, emp_fact_num, dp_poblacion) FROM empresa JOIN dp_dirpostal USING (dp_pk)"),
              "NUEVA, S.L. 30 ARRIATE");
    EXPECT_EQ(in(norte, "SELECT group_concat(concat_ws(' ', art_desc, art_pvp, art_stock_min, art_stock_max, art_modificado)"
                        " ORDER BY art_pk) FROM articulos WHERE art_pk < 3"),
              "CAMISETA LISA 12.100 4 9 0,CINTURÓN 15.000 4 9 1") << "labels are needed only for new prices";
    const QString phones = "SELECT group_concat(cli_telefono ORDER BY cli_pk) FROM clientes WHERE cli_alm = 2";
    EXPECT_EQ(in(norte, phones), "600,700") << "the later change counts";
    EXPECT_EQ(sqlca.value(phones), "600,700");
    const QString accounts = "SELECT group_concat(cli_cuenta ORDER BY cli_pk) FROM clientes WHERE cli_alm = 2";
    EXPECT_EQ(sqlca.value(accounts), "4300007,4300008") << "one for each customer, whoever exports him first";
    EXPECT_EQ(in(norte, accounts), "4300007,4300008");
    EXPECT_EQ(in(norte, "SELECT group_concat(DISTINCT pro_cuenta) FROM proveedores"), "4000009");

    // The centre invoices the sale, then the shop corrects it.
    sqlca.exec("UPDATE ventas_cab SET fracab_pk = 5, fracab_alm = 1, venca_sinc_conta = 1 WHERE venca_alm = 2");
    at(norte, [] {
        sqlca.exec("DELETE FROM ventas_det WHERE vendet_pk = 2");
        sqlca.exec("UPDATE ventas_cab SET venca_importe = 12.1");
    });
    ASSERT_EQ(exchange(norte), 1);
    // The corrected amount and the deleted line arrive from the shop, while the invoice 5 of
    // warehouse 1 and the mark of the bookkeeping, which only the centre has written, remain on
    // the sale.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', venca_importe, fracab_pk, fracab_alm, venca_sinc_conta, (SELECT group_concat(vendet_pk)"
                          " FROM ventas_det WHERE venca_alm = 2))"
                          " FROM ventas_cab WHERE venca_alm = 2"), "12.10 5 1 1 1");
}

TEST_F(Exchange, WhatTheCentreTakesAwayIsGoneInTheShops) {
    // A photo of this size, full of bytes that aren't text, shows whether pictures pass the line
    // unchanged and whole.
    const QByteArray photo(300000, '\xff');
    sqlca.exec("INSERT INTO fot_foto (fot_pk, art_pk, fot_foto) VALUES (1, 1, ?), (2, 2, ?)", photo, "small");
    sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, cli_pk, cli_alm, tari_pvp) VALUES (1, 1, 2, 1, 8), (2, 2, 2, 1, 16)");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (2, 2), (2, 3)");
    sqlca.exec("INSERT INTO cargo (car_pk, car_desc) VALUES (50, 'APRENDIZ')");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_TRUE(at(norte, [] { return sqlca.value("SELECT fot_foto FROM fot_foto WHERE art_pk = 1").bytes(); }) == photo);

    // The shop's own price list
    at(norte, [] { sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, titar_pk, tari_pvp) VALUES (77, 1, 1, 9)"); });
    sqlca.exec("DELETE FROM tarifas WHERE tari_pk = 1");
    sqlca.exec("DELETE FROM cargo WHERE car_pk = 50");
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk = 2 AND alm_pk = 3");
    sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 2 AND per_pk > 10");
    // A photo that is taken away leaves its row with an empty picture and a later date, and so can
    // be passed on as a change. The other tables lose their rows, and the shop has to find out
    // what is missing.
    sqlca.exec("UPDATE fot_foto SET fot_foto = NULL, fot_acceso = now() + INTERVAL 1 SECOND WHERE fot_pk = 1");
    ASSERT_EQ(exchange(norte), 1);
    // The same questions are put to both sides after the exchange. That covers the price, the
    // post, the warehouses of user 2 and the permissions of profile 2.
    for (const char *what : {"SELECT group_concat(tari_pk) FROM tarifas WHERE cli_pk > 0",
                             "SELECT group_concat(car_pk ORDER BY car_pk) FROM cargo",
                             "SELECT group_concat(fot_pk) FROM fot_foto WHERE fot_foto IS NULL",
                             "SELECT group_concat(alm_pk ORDER BY alm_pk) FROM usa_usuario_almacen WHERE usu_pk = 2",
                             "SELECT group_concat(per_pk ORDER BY per_pk) FROM perm_perf WHERE perf_pk = 2"})
        EXPECT_EQ(in(norte, what), sqlca.value(what).text()) << what;
    EXPECT_EQ(in(norte, "SELECT tari_pk FROM tarifas WHERE titar_pk = 1"), "77");
}

class Prices : public Exchange {
protected:
    Prices() {
        at(norte, [] {
            // The shop must have its own range of numbers before it writes a price. Otherwise the
            // price in own() could get the number of one that the centre has written.
            reserva->f_numeros_propios();        // as at each login
            sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, tcli_pk) VALUES (5, 2, 'EVA', 1)");
        });
        sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, cli_pk, cli_alm, tari_pvp) VALUES (1, 1, 2, 1, 8)");
        at(norte, [] { own(1, 9); });
    }
    static void own(long article, int price) {
        sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, cli_pk, cli_alm, tari_pvp) VALUES (?, ?, 5, 2, ?)", indices->f_get_pk("tarifas"),
                   article, price);
    }
    /// Changes a price, some seconds later than what was written before
    static void change(const QString &which, int price) {
        // The dates have whole seconds, and a test is faster than that. Each call dates its change
        // one second further ahead than the last, so it is clear which of two changes is the later
        // one.
        static int later = 0;
        sqlca.exec("UPDATE tarifas SET tari_pvp = ?, tari_acceso = now() + INTERVAL ? SECOND WHERE " + which, price, ++later);
    }
    // Lists what customer 5 pays, in the order of the articles. Two prices for the same article
    // would both appear, so the text shows duplicates as well.
    static QString evaPays() { return in(norte, "SELECT group_concat(round(tari_pvp) ORDER BY art_pk) FROM tarifas WHERE cli_pk = 5"); }
};

TEST_F(Prices, OfAShopsOwnCustomersStay) {
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        // The price was made in the shop for its own customer, and the centre has none like it
        // before the first exchange. It mustn't be taken for one that the centre has deleted,
        // neither then nor in the second round.
        EXPECT_EQ(evaPays(), "9");
    }
    EXPECT_EQ(in(norte, "SELECT round(tari_pvp) FROM tarifas WHERE cli_pk = 2"), "8");
    sqlca.exec("DELETE FROM tarifas WHERE cli_pk = 2");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(in(norte, "SELECT count(*) FROM tarifas"), "1") << "the centre has taken it away";
}

TEST_F(Prices, ThatBothSidesChangeAreThoseOfTheLaterChange) {
    sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, cli_pk, cli_alm, tari_pvp) VALUES (2, 2, 5, 2, 20)");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(evaPays(), "9,20");
    at(norte, [] { change("art_pk = 2", 19); });
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(evaPays(), "9,19");
    change("art_pk = 2 AND cli_pk = 5", 18);
    // The centre gives the customer a second price for article 1 under another number. Two rows
    // now stand for one thing, and the later, 7, must replace the shop's 9. The result "7,18" has
    // one price for each article.
    sqlca.exec("INSERT INTO tarifas (tari_pk, art_pk, cli_pk, cli_alm) VALUES (3, 1, 5, 2)");
    change("tari_pk = 3", 7);                    // the shop has given her one for the same article
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        EXPECT_EQ(evaPays(), "7,18");
    }
}

TEST_F(Exchange, ShowsThePhotoThatWasChosenLast) {
    const auto choose = [](const char *photo, int later) {
        const Value there = sqlca.value("SELECT fot_pk FROM fot_foto WHERE art_pk = 1");
        // An article that has a photo keeps the number of it, and otherwise a new one is drawn.
        // Centre and shop may thus give the same article photos with different numbers.
        sqlca.exec("REPLACE INTO fot_foto (fot_pk, art_pk, fot_foto, fot_acceso) VALUES (?, 1, ?, now() + INTERVAL ? SECOND)",
                   there.isNull() ? Value(indices->f_get_pk("fot_foto")) : there, photo, later);
    };
    const auto shown = [] { return in(norte, "SELECT group_concat(fot_foto) FROM fot_foto WHERE art_pk = 1"); };
    ASSERT_EQ(exchange(norte), 1);
    choose("centre", 1);
    at(norte, [&] { choose("shop", 2); });
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        // The shop's photo is dated a second later and replaces the other on the next exchange. If
        // both rows were left, the text would hold two photos.
        EXPECT_EQ(shown(), "shop");
    }
    choose("centre again", 3);
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(shown(), "centre again");
}

/// They are large, and lines slow.
TEST_F(Exchange, BringsEachPhotoOnceHoweverOftenItIsBrokenOff) {
    sqlca.exec("INSERT INTO fot_foto (fot_pk, art_pk, fot_foto) VALUES (1, 1, 'a'), (2, 2, 'b'), (3, 3, 'c')");
    const auto photos = [](int atMost) {
        return at(norte, [&] {
            int brought = 0;
            reserva->f_sincronizacion([&](long state, const QString &text, bool begins) {
                // A photo counts when the step that receives it is reported as done, not when it
                // begins. The callback then refuses to go on once enough have come.
                if (state == EN_CURSO && !begins && text.startsWith("Recibiendo las fotos")) ++brought;
                return brought < atMost;
            });
            return brought;
        });
    };
    // The first attempt breaks off after one photo, the second brings the two that are missing,
    // and the third has nothing to do. What had arrived before the break was kept.
    EXPECT_EQ(photos(1), 1);
    EXPECT_EQ(photos(9), 2);
    EXPECT_EQ(photos(9), 0);
    EXPECT_EQ(in(norte, "SELECT group_concat(fot_foto ORDER BY fot_pk) FROM fot_foto"), "a,b,c");
}

TEST_F(Prices, AreMarkedAsNewUntilTheirLabelsArePrinted) {
    ASSERT_EQ(exchange(norte), 1);
    const auto marked = [] { return in(norte, "SELECT group_concat(art_pk ORDER BY art_pk) FROM articulos WHERE art_modificado = 1"); };
    // The shop has printed its labels, except that of article 3. The new price of 2 and the
    // reduction of 1 must mark these again, and printing the label of 3 at the centre must not
    // take away the shop's mark.
    at(norte, [] { sqlca.exec("UPDATE articulos SET art_modificado = 0, art_acceso = art_acceso WHERE art_pk <> 3"); });
    sqlca.exec("UPDATE articulos SET art_pvp = 15 WHERE art_pk = 2");
    gnvo_articulos->f_cambia_dto({1}, 20);       // the season's sales begin
    sqlca.exec("UPDATE articulos SET art_modificado = 0 WHERE art_pk = 3");      // its label has been printed at the centre
    for (int times = 0; times < 2; ++times) {
        ASSERT_EQ(exchange(norte), 1);
        EXPECT_EQ(marked(), "1,2,3");
    }
    at(norte, [] { sqlca.exec("UPDATE articulos SET art_modificado = 0"); });
    // Both articles move to another family. The mark appears for article 1 and not for 2, so a
    // label is affected by the family only where the article has sizes.
    sqlca.exec("UPDATE articulos SET famart_pk = 3 WHERE art_pk IN (1, 2)");
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(marked(), "1") << "the other one has no sizes";
}

/// Packs, recipes and kinds of customers are entered at the centre alone.
TEST_F(Exchange, BringsWhatShopsCantEnterThemselves) {
    sqlca.exec("INSERT INTO cod_barras (cod_pk, art_pk, cod_barra, cod_cantidad, cod_precio) VALUES (1, 3, '8400000000017', 6, 6)");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 2, 3, 2)");
    sqlca.exec("INSERT INTO tipo_cliente (tcli_pk, tcli_desc, tcli_dto) VALUES (9, 'SOCIO', 20)");
    sqlca.exec("UPDATE forma_pago SET forpa_desc = 'VALE DEL CLUB' WHERE forpa_pk = 4");
    // Used once after the rows were added and once after they were deleted, so that removal is
    // checked as well as arrival. A deleted table gives an empty text on both sides.
    const auto expectTheSame = [&] {
        ASSERT_EQ(exchange(norte), 1);
        for (const char *what : {"SELECT group_concat(cod_barra, ' ', art_pk, ' ', cod_cantidad) FROM cod_barras",
                                 "SELECT group_concat(art_pk1, ' ', art_pk2, ' ', esca_cantidad) FROM escandallo",
                                 "SELECT group_concat(tcli_desc, tcli_dto ORDER BY tcli_pk) FROM tipo_cliente",
                                 "SELECT group_concat(forpa_desc ORDER BY forpa_pk) FROM forma_pago"})
            EXPECT_EQ(in(norte, what), sqlca.value(what).text()) << what;
    };
    expectTheSame();
    EXPECT_EQ(at(norte, [] {
        kernel->f_set_descriptor(VARIOS_CODIGOS, "1");
        return gnvo_articulos->f_cod_barras("8400000000017").pk;
    }), 3) << "it can be scanned";
    for (const char *table : {"cod_barras", "escandallo"}) sqlca.exec(QString("DELETE FROM ") + table);
    sqlca.exec("DELETE FROM tipo_cliente WHERE tcli_pk = 9");
    expectTheSame();
}

/// The clock of a shop may be hours wrong, or that of another country.
TEST_F(Exchange, GoesByEachSidesOwnClock) {
    for (const char *zone : {"-09:00", "+09:00"}) {
        const auto exchangeThere = [&](auto before) {
            return at(norte, [&] {
                // The time zone is set for the shop's connection alone, which makes its now() nine
                // hours earlier or later than that of the centre.
                sqlca.exec("SET time_zone = ?", zone);
                before();
                return reserva->f_sincronizacion(goOn);
            });
        };
        // The zone also serves as the new text for the article and the customer. The two rounds
        // therefore expect different texts, and what the first has left behind can't make the
        // second succeed.
        const QString customer = zone;
        ASSERT_EQ(exchangeThere([] {}), 1);
        sqlca.exec("UPDATE articulos SET art_desc = ? WHERE art_pk = 1", customer);
        ASSERT_EQ(exchangeThere([&] { sqlca.exec("REPLACE INTO clientes (cli_pk, cli_alm, cli_nombre) VALUES (5, 2, ?)", customer); }), 1);
        EXPECT_EQ(in(norte, "SELECT art_desc FROM articulos WHERE art_pk = 1"), customer);
        EXPECT_EQ(sqlca.value("SELECT cli_nombre FROM clientes WHERE cli_alm = 2"), customer);
        sqlca.exec("DELETE FROM clientes WHERE cli_alm = 2");
    }
}

TEST_F(Exchange, LetsOneShopAfterTheOther) {
    // Pretends that shop 3 began its exchange and gave its last sign of life so many seconds ago,
    // then lets the north try. The answer is the result with the text of the failure behind it, or
    // the bare result.
    const auto turn = [](const char *since, long limit = 60) {
        sqlca.exec("UPDATE almacenes SET alm_actualizando_sn = 1, alm_parc_actualiz = now() - INTERVAL ? SECOND WHERE alm_pk = 3", since);
        return at(norte, [&] {
            kernel->f_set_descriptor(CENTRAL_PACIENCIA, QString::number(limit));
            QString last;
            return QString::number(reserva->f_sincronizacion([&](long state, const QString &text, bool) {
                if (state == FALLIDO) last = text;
                return true;
            })) + last;
        });
    };
    EXPECT_EQ(turn("50"), "-1El almacén SUR se está sincronizando. Inténtelo más tarde.");
    EXPECT_EQ(sqlca.value("SELECT group_concat(alm_actualizando_sn ORDER BY alm_pk) FROM almacenes"), "0,0,1");
    // A patience of 3 seconds is too short to be believed: after 20 seconds without a sign the
    // other shop still keeps its turn. With 60 it is kept after 50 and lost after 70.
    EXPECT_EQ(turn("20", 3).left(2), "-1") << "a sign of life may take some seconds";
    EXPECT_EQ(turn("70"), "1") << "that shop's program has ended long ago";
    EXPECT_EQ(sqlca.value("SELECT group_concat(alm_actualizando_sn ORDER BY alm_pk) FROM almacenes"), "0,0,0");

    // Another shop believed this shop's program to be dead, and has begun.
    Connection other;
    other.connect(testDatabase());
    EXPECT_EQ(at(norte, [&] {
        int told = 0;
        return reserva->f_sincronizacion([&](long, const QString &, bool) {
            // The statement gives the turn to warehouse 3 and takes it from the others, as the
            // column gets the result of the comparison. It runs on a second connection while the
            // exchange is at its twentieth step. The north must notice that, break off, and leave
            // the mark of the other shop alone.
            if (++told == 20) other.exec("UPDATE almacenes SET alm_actualizando_sn = alm_pk = 3, alm_parc_actualiz = now()");
            return true;
        });
    }), -1);
    EXPECT_EQ(sqlca.value("SELECT alm_actualizando_sn FROM almacenes WHERE alm_pk = 3"), 1);
}

/// The program is killed at one moment after another, while its shop has sales, an order and news from the centre to exchange.
TEST_F(Orders, AndSalesAndStockSurviveAProgramThatIsKilled) {
    count(norte, 20);
    ASSERT_EQ(exchange(norte), 1);
    const ShopKey wanted = at(norte, [] {
        sqlca.exec("UPDATE articulos SET art_modificado = 0");
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, venca_importe) VALUES (1, 2, 24.2)");
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant) VALUES (1, 1, 2, 1, 2)");
        return write(ENVIADO, norte, 1);
    });
    sell(norte, 2);
    // The centre counts 25 where it believes 20, before it has heard that 2 were sold. The end is
    // 20 - 2 + 5 = 23 on both sides, and 12 + 23 = 35 for the article.
    count(norte, 25);
    sqlca.exec("UPDATE articulos SET art_pvp = 15 WHERE art_pk = 2");
    for (int moment = 3; moment < 70; moment += 3) {             // nobody has to wait until its turn has expired
        at(norte, [&] {
            EXPECT_EQ(answers(openTills(1, [&](int) {
                int told = 0;
                reserva->f_sincronizacion([&](long, const QString &, bool) {
                    // Ends the second program at once, without destructors or a proper goodbye to
                    // the server. The 7 proves that it got as far as this step and didn't finish
                    // earlier.
                    if (++told == moment) _exit(7);
                    return true;
                });
                return 0;
            })), 7) << moment;
        });
    }
    // The turn of a killed program must be free for the next one straight away. This last exchange
    // runs to its end and has to find one sale, one line and one order, however often the attempts
    // have begun to send them.
    ASSERT_EQ(exchange(norte), 1);
    EXPECT_EQ(stock(), "23 23, 0 0, 3 23 0 35");
    EXPECT_EQ(sqlca.value("SELECT concat(count(*), ' ', sum(venca_importe), ' ', (SELECT count(*) FROM ventas_det)) FROM ventas_cab"),
              "1 24.20 1");
    EXPECT_EQ(order(wanted), "9: 9 3 S BLANCO,9 1 M AZUL");
    EXPECT_EQ(there(norte, wanted), "8: 8 3 S BLANCO,8 1 M AZUL");
    // Only article 2 got a new price. Its mark must survive the attempts that broke off after the
    // price had arrived.
    EXPECT_EQ(in(norte, "SELECT group_concat(art_modificado ORDER BY art_pk) FROM articulos"), "0,1,0,0");
}

class ExchangeWindow : public Exchange {
protected:
    // Gives each line of the window as its state and text, so that a test can look at the last one
    // or show them all when it fails.
    static QStringList lines(w_sincronizacion &w) {
        QStringList lines;
        for (const Row line : w.dw_1) lines << line["estado"].text() + ' ' + line["texto"].text();
        return lines;
    }
};

TEST_F(ExchangeWindow, TellsHowItGoes) {
    at(norte, [] {
        auto &w = start<w_sincronizacion>();
        // The question is answered with 2 first, and nothing may happen then. After a 1 the
        // exchange runs, ends with a message, and leaves no line in another state than 4.
        answerMessage(2, "servidor central");
        click(w.pb_1);
        EXPECT_EQ(w.dw_1.rowCount(), 0);

        answerMessage(1, "servidor central");
        answerMessage(1, "correctamente");
        click(w.pb_1);
        EXPECT_EQ(w.dw_1.find("estado <> 4"), 0) << lines(w).join('\n').toStdString();
        click(w.pb_2);
    });
}

TEST_F(ExchangeWindow, CanBeClosedWhileItGoesOn) {
    at(norte, [] {
        auto &w = start<w_sincronizacion>();
        answerMessage(1, "servidor central");
        // The key is put in line as soon as the fifth row appears, so it meets the exchange while
        // it is running. It cancels that and leaves the window open with its list; closing takes a
        // click of its own.
        w.dw_1.rowfocuschanged += [&w](long line) { if (line == 5) pressAhead(Key::Esc); };
        click(w.pb_1);
        ASSERT_TRUE(opened<w_sincronizacion>());
        EXPECT_EQ(lines(w).last(), "3 Sincronización cancelada");
        EXPECT_LT(w.dw_1.rowCount(), 10);        // of more than thirty
        click(w.pb_2);
        EXPECT_FALSE(opened<w_sincronizacion>());
    });
    // A cancelled exchange gives its turn back, or the other shops would have to wait until it has
    // expired.
    EXPECT_EQ(sqlca.value("SELECT sum(alm_actualizando_sn) FROM almacenes"), 0);
}

TEST_F(ExchangeWindow, SaysWhenTheCentreIsAway) {
    at(norte, [] {
        // The setting is changed before the window starts and names a database that doesn't exist.
        // The failure must end in two readable lines and a message, with the cause among the data
        // errors.
        kernel->f_set_descriptor(CENTRAL_BASE, "nowhere");
        auto &w = start<w_sincronizacion>();
        answerMessage(1, "servidor central");
        answerMessage(1, "no se ha podido");
        click(w.pb_1);
        EXPECT_EQ(lines(w), (QStringList {"2 No se ha podido conectar con el servidor central", "3 Sincronización cancelada"}));
        EXPECT_FALSE(dataErrors().isEmpty());
    });
}
