/*
 * Plays random scanning sessions against three windows and compares what the database holds
 * afterwards with what was typed. The fixture switches two settings off and seeds the generator,
 * `work` does the scanning and fills `expected`, and each test then clicks the button that saves.
 * The query and `expectedPieces` both build a text of article:pieces pairs in the order of the
 * articles, so the two can be compared as they are. The test parameter is the seed, which lets a
 * failed session be played again.
 */
#include "shop.h"
#include "zoqarticulos/inventory/w_inventario.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqpedidos/w_casarpedido.h"
#include "zoqpedidos/w_pedidomanual.h"
#include <map>
#include <random>

// Somebody scans goods one after the other, types how many there are, and has clicked who knows where before.

namespace {

/// All that can have the focus, but tabs and panels.
void collect(Container &in, std::vector<Control *> &all) {
    for (Control *control : in.controls) {
        if (auto *inner = dynamic_cast<Container *>(control)) collect(*inner, all);
        else all.push_back(control);
    }
}

class ScanningGoods : public testing::TestWithParam<unsigned> {
protected:
    ScanningGoods() {
        kernel->f_set_descriptor(TALLAS, "0");
        kernel->f_set_descriptor(ETIQUETAS, "0");
        sqlca.exec("UPDATE articulos SET estart_pk = 1");
    }
    // Both ends are included, so callers that need an index subtract 1. `last` must be at least 1.
    int upTo(int last) { return std::uniform_int_distribution(1, last)(random); }

    /// Scans a dozen times; the last number of each article counts. One that `listed` doesn't name leads nowhere.
    void work(Window &window, const QList<long> &listed) {
        std::vector<Control *> controls;
        collect(window, controls);
        for (int n = 0; n < 12; ++n) {
            Control *where = controls[size_t(upTo(int(controls.size()))) - 1];
            // One time in three the focus stays where the scan before has left it.
            if (upTo(3) < 3) where->setFocus();
            const long article = upTo(5);        // the fifth is nobody's
            const bool counts = listed.contains(article);
            // Asked before the scan, since the scan itself may move the focus.
            const bool note = article == 5 && dynamic_cast<SingleLineEdit *>(window.focused());  // keeps what means no article
            // The answer has to be ready before the scan that raises the question.
            if (!counts && !note && window.name() == "w_casarpedido") answerMessage(1);
            // Either thirteen digits with the check digit at the end, or five with leading zeros:
            // article 2 is 2000000000022 or 00002. The digit is looked up by article, 2 + 3 * 2 =
            // 8 and 2 to the next ten.
            const QStringList codes {QString("20000000000%1%2").arg(article).arg(QChar("052963"[article])), QString("0000%1").arg(article)};
            scan(codes[upTo(2) - 1], upTo(2) == 1 ? 1 : 300);
            const int pieces = upTo(300);
            keys(QString::number(pieces) + (upTo(3) == 1 ? "\n" : ""));
            if (counts) expected[article] = pieces;
        }
    }
    QString expectedPieces() const {
        QStringList all;
        for (const auto &[article, pieces] : expected) all << QString("%1:%2").arg(article).arg(pieces);
        return all.join(' ');
    }
    std::mt19937 random {GetParam()};
    std::map<long, int> expected;
};

} // namespace

TEST_P(ScanningGoods, CountsTheShelves) {
    auto &w = start<w_inventario>();
    if (upTo(2) == 1) {                          // what is not in the list is listed
        choose(w.uo_1, w.uo_1.findItem("BAR"));
        click(w.pb_aceptar);
    }
    work(w, {1, 2, 3, 4});
    click(w.pb_1);
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk, ':', art_stock_actual + 0 ORDER BY art_pk SEPARATOR ' ') FROM articulos"
                          " WHERE art_pk IN (SELECT art_pk FROM historico_inv WHERE hist_fecha = current_date)").text().remove(".000"),
              expectedPieces());
}

TEST_P(ScanningGoods, ReceivesADelivery) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 12, .pedet_precio = 5, .estped_pk = ENVIADO},
                                             {.proa_pk = 2, .pedet_cant = 4, .pedet_precio = 8, .estped_pk = ENVIADO}});
    auto &w = start<w_casarpedido>(order);
    work(w, {1, 2});
    click(w.pb_aceptar);
    // A session may hit neither article. group_concat is then NULL, and ifnull turns it into the
    // empty text that `expectedPieces` gives for an empty map.
    EXPECT_EQ(sqlca.value("SELECT ifnull(group_concat(art_pk, ':', pedet_cant_real + 0 ORDER BY art_pk SEPARATOR ' '), '') FROM pedidos_det"
                          " JOIN pro_articulo USING (proa_pk) WHERE pedet_cant_real <> 0").text().remove(".000"), expectedPieces());
    // 5 + 8, the prices ordered above: a number of pieces that ended up in a price would change
    // the sum.
    EXPECT_EQ(sqlca.value("SELECT sum(pedet_precio) FROM pedidos_det"), 13);
}

TEST_P(ScanningGoods, WritesAnOrder) {
    auto &w = start<w_pedidomanual>();
    keys("2\n");
    work(w, {1, 2, 3, 4});
    click(w.pb_2);
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk, ':', pedet_cant + 0 ORDER BY art_pk SEPARATOR ' ') FROM pedidos_det"
                          " JOIN pro_articulo USING (proa_pk)").text().remove(".000"), expectedPieces());
}

// The end of the range is left out, so the seeds are 1 to 10.
INSTANTIATE_TEST_SUITE_P(Session, ScanningGoods, testing::Range(1u, 11u));
