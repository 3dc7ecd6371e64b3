#include "shop.h"
#include "sql/cursor.h"
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqmultialmacen/exchange/w_sincronizacion.h"
#include "zoqmultialmacen/nvo_multialmacen.h"

/// The small shop is the centre. Two shops with databases of their own exchange with it; they are new and have nothing yet.
class Exchange : public testing::Test {
protected:
    Connection &centre = sqlca;
    static constexpr long norte = 2, sur = 3;

    Exchange() {
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'NORTE'), (3, 'SUR')");
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock)"
                   " SELECT talla_pk, alm_pk, art_pk, tipta_pk, color_pk, 0 FROM tallas JOIN almacenes ON alm_pk > 1");
        for (const long shop : {norte, sur}) create(shop);
    }

    static QString database(long shop) { return QString("%1_%2").arg(testDatabase().database).arg(shop); }

    static void create(long shop) {
        const QString name = database(shop), twin = testDatabase().database + "_untouched";
        sqlca.exec("CREATE DATABASE IF NOT EXISTS " + name);
        for (const QString &table : sqlca.value("SELECT group_concat(table_name) FROM information_schema.tables WHERE table_schema = ?", twin).text().split(',')) {
            static const QStringList full = QString("descriptores indices idi_idioma multileng permisos estado_pedido").split(' ');
            sqlca.exec(QString("CREATE TABLE IF NOT EXISTS %1.%3 LIKE %2.%3").arg(name, twin, table));
            sqlca.exec(QString("DELETE FROM %1.%2").arg(name, table));
            if (full.contains(table)) sqlca.exec(QString("INSERT INTO %1.%3 SELECT * FROM %2.%3").arg(name, twin, table));
        }
        const ConnectionData data = testDatabase();
        const std::pair<int, QString> settings[] = {{48, "1"}, {26, "1"}, {32, "1"}, {125, data.server}, {126, data.user}, {127, ""}, {128, ""}, {129, data.database}};
        sqlca.exec("UPDATE " + name + ".descriptores SET desc_alm = ?", shop);
        for (const auto &[number, value] : settings) sqlca.exec("UPDATE " + name + ".descriptores SET desc_codigo = ? WHERE desc_pk = ?", value, number);
    }

    /// As the program there.
    template <class Work> static auto at(long shop, Work work) {
        ConnectionData data = testDatabase();
        data.database = database(shop);
        const auto home = qScopeGuard([] { enter(1, testDatabase()); });
        enter(shop, data);
        return work();
    }
    static void enter(long warehouse, const ConnectionData &data) {
        endServices();
        sqlca.connect(data);
        gi_almacen = warehouse;
        gb_tpv_central = warehouse == 1;
    }
    static QString in(long shop, const QString &select) { return at(shop, [&] { return sqlca.value(select).text(); }); }

    static bool goOn(long, const QString &, bool) { return true; }
    static long exchange(long shop) { return at(shop, [] { return reserva->f_sincronizacion(goOn); }); }
};

TEST_F(Exchange, NewShopsCanSellAtOnce) {
    EXPECT_EQ(exchange(norte), 1);
    for (const char *table : {"articulos", "fam_articulo", "pro_articulo", "usuarios", "usa_usuario_almacen", "perm_perf", "cargo", "empresa", "pag_condiciones"})
        EXPECT_EQ(in(norte, QString("SELECT count(*) FROM ") + table), sqlca.value(QString("SELECT count(*) FROM ") + table).text()) << table;
    EXPECT_EQ(in(norte, "SELECT group_concat(concat_ws(' ', art_ref, art_pvp, art_stock_actual, art_modificado) ORDER BY art_pk) FROM articulos WHERE art_pk < 3"),
              "00001 12.100 0.000 1,00002 24.200 0.000 1");
    EXPECT_EQ(in(norte, "SELECT group_concat(concat_ws('.', talla_pk, talla_alm) ORDER BY talla_pk) FROM tallas"), "1.2,2.2,3.2,4.2");
    EXPECT_GT(at(norte, [] { return indices->f_get_pk("tallas"); }), 1000000) << "sizes that the centre makes meanwhile have other numbers";
}

class Stock : public Exchange {
protected:
    /// Of size row 1 in the north, in the south, and of its article: as each shop has it, and as the centre has it.
    QString stock() const {
        const QString own = "SELECT concat(round(talla_stock), ' ', round(art_stock_actual)) FROM tallas JOIN articulos USING (art_pk) WHERE talla_pk = 1 AND talla_alm = %1";
        return in(norte, own.arg(norte)) + ", " + in(sur, own.arg(sur)) + ", " +
               sqlca.value("SELECT group_concat(round(talla_stock) ORDER BY talla_alm SEPARATOR ' ') FROM tallas WHERE talla_pk = 1").text() + ' ' +
               sqlca.value("SELECT round(art_stock_actual) FROM articulos WHERE art_pk = 1").text();
    }
    static void count(long shop, int there) {    // at the centre
        const Decimal before = nvo_inventario().f_stock(1, {1, shop});
        EXPECT_TRUE(nvo_inventario().f_corregir({{.art_pk = 1, .talla = {1, shop}, .habia = before, .hay = there}}, false));
        aWhileAgo();
    }
    static void aWhileAgo() { sqlca.exec("UPDATE historico_inv SET hist_acceso = hist_acceso - INTERVAL 1 MINUTE"); }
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
    count(norte, 8);                             // which the centre believes to be 5
    for (const long shop : {norte, sur, norte, sur}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock(), "6 6, 4 4, 3 6 4 22");

    // Another till sells while the exchange goes on, and the centre takes goods in for the shop.
    at(norte, [] {
        int told = 0;
        reserva->f_sincronizacion([&](long, const QString &, bool) {
            str_stock left;
            if (++told % 10 == 0) nvo_stock().f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = norte}, left);
            return true;
        });
        EXPECT_GT(told, 60);
    });
    const int sold = 6 - in(norte, "SELECT talla_stock FROM tallas WHERE talla_pk = 1").section('.', 0, 0).toInt();
    EXPECT_GT(sold, 5);
    kernel->f_set_descriptor(48, "1");
    str_stock left;
    nvo_stock().f_update_stock({.art_pk = 1, .cantidad = 10, .talla_pk = 1, .talla_alm = norte}, left);
    aWhileAgo();
    for (const long shop : {norte, norte}) ASSERT_EQ(exchange(shop), 1);
    EXPECT_EQ(stock(), QString("%1 %1, 4 4, 3 %1 4 %2").arg(16 - sold).arg(32 - sold));
}

class ExchangeWindow : public Exchange {
protected:
    static QStringList lines(w_sincronizacion &w) {
        QStringList lines;
        for (const Row line : w.dw_1) lines << line["estado"].text() + ' ' + line["texto"].text();
        return lines;
    }
};

TEST_F(ExchangeWindow, TellsHowItGoes) {
    at(norte, [] {
        auto &w = start<w_sincronizacion>();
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
