/*
 * Tests nvo_stock, which moves goods in the article, its supplier row and its size row together.
 * f_update_stock takes a signed quantity and fills str_stock with what is left in the three
 * places; its result is 1 when the move is complete and 0 when a part was not found. f_traspaso
 * builds a write-off from one article to another and answers 0 or the number of a message. The
 * tables are read back because the result alone does not tell which places moved.
 */
#include "shop.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"

// Joins may give several rows; the newest supplier row and the lowest size number win. Where an
// article has more suppliers, the tests below therefore ask for the supplier row by its key.
static Decimal stock(const char *expression, long article) {
    return sqlca.value(QString("SELECT %1 FROM articulos LEFT JOIN pro_articulo USING (art_pk) LEFT JOIN tallas USING (art_pk)"
                               " WHERE art_pk = ? ORDER BY proa_pk DESC, talla_pk LIMIT 1").arg(expression), article);
}

TEST(Stock, MovesInAllThreePlaces) {
    kernel->f_set_descriptor(TALLAS, "1");
    nvo_stock service;
    str_stock left;
    // T-shirts: 12, 12 of the supplier, 3 white ones in S
    EXPECT_EQ(service.f_update_stock({.art_pk = 1, .cantidad = -2, .pro_pk = 2, .talla_pk = 1, .talla_alm = 1}, left), 1);
    EXPECT_EQ(left.articulo, 10);
    EXPECT_EQ(left.proveedor, 10);
    EXPECT_EQ(left.talla, 1);
    // Made from text so that the fraction is exact: 50 - 0.125 = 49.875.
    EXPECT_EQ(service.f_update_stock({.art_pk = 3, .cantidad = Decimal("-0.125")}, left), 1);
    EXPECT_EQ(stock("art_stock_actual", 3), Decimal("49.875"));

    EXPECT_EQ(service.f_update_stock({.art_pk = 1, .cantidad = 0}, left), 0);
    EXPECT_EQ(service.f_update_stock({.art_pk = 99, .cantidad = 1}, left), 0);
    EXPECT_EQ(stock("art_stock_actual", 1), 10);
}

TEST(Stock, CountsDefectiveAndBrokenGoods) {
    // The cases build on each other, so their order matters. Faulty goods count against the
    // movement: one coming in gives -1, and three going out raise that to 2. Broken ones have
    // their own column, and state 1 leaves both alone.
    const struct { long state; int moved; const char *column; int counted; } cases[] = {
        {2, 1, "proa_defecto", -1}, {2, -3, "proa_defecto", 2}, {3, -1, "proa_rotura", 1}, {1, -1, "proa_defecto", 2},
    };
    nvo_stock service;
    str_stock left;
    for (const auto &c : cases) {
        EXPECT_EQ(service.f_update_stock({.art_pk = 2, .cantidad = c.moved, .estado = c.state}, left), 1);
        EXPECT_EQ(stock(c.column, 2), c.counted);
    }
}

TEST(Stock, MovesWithoutASupplierAndMakesAMissingSize) {
    kernel->f_set_descriptor(TALLAS, "1");
    nvo_stock service;
    str_stock left;
    // Supplier 77 has no row, hence the 0, yet the article and the size have moved all the same. A
    // caller must not take 0 for nothing done.
    EXPECT_EQ(service.f_update_stock({.art_pk = 1, .cantidad = -1, .pro_pk = 77, .talla_pk = 1, .talla_alm = 1}, left), 0);
    EXPECT_EQ(left.articulo, 11);
    EXPECT_EQ(left.talla, 2);
    // No row 1 exists in warehouse 2, so it is made from the colour and the size text passed
    // along, and starts at -1.
    EXPECT_EQ(service.f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = 2, .color_pk = 3, .talla = "M"}, left), 1);
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM tallas WHERE talla_pk = 1 AND talla_alm = 2 AND tipta_pk = 2 AND color_pk = 3"), -1);

    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (50, 2, 1), (51, 2, 3)");
    // With no supplier named, the row with the lowest key takes the goods: 5 + 4 = 9.
    service.f_update_stock({.art_pk = 2, .cantidad = 4}, left);
    EXPECT_EQ(sqlca.value("SELECT proa_stock FROM pro_articulo WHERE proa_pk = 2"), 9) << "the oldest";
    service.f_update_stock({.art_pk = 2, .cantidad = 4, .pro_pk = 1}, left);
    EXPECT_EQ(sqlca.value("SELECT proa_stock FROM pro_articulo WHERE proa_pk = 50"), 4);
}

TEST(Stock, LosesNoMovementOfTenTillsAtOnce) {
    kernel->f_set_descriptor(TALLAS, "1");
    const auto tills = openTills(10, [](int) {
        nvo_stock service;
        str_stock left;
        int failed = 0;
        for (int sale = 0; sale < 20; ++sale)
            failed += !sqlca.save([&] {
                // Locks the article before either move, so that tills selling it wait for one
                // another instead of overwriting their figures.
                service.f_bloquear({1});
                service.f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = 1}, left);
                service.f_update_stock({.art_pk = 1, .cantidad = 3, .talla_pk = 1, .talla_alm = 2}, left);       // made by the first
            });
        return failed;
    });
    EXPECT_EQ(answers(tills), 0);
    // Ten tills with 20 sales make 200 rounds of -1 and +3, so 400 are added. In the sizes, 3 -
    // 200 = -197 and 200 * 3 = 600.
    EXPECT_EQ(stock("art_stock_actual", 1), 12 + 400);
    EXPECT_EQ(stock("proa_stock", 1), 12 + 400);
    EXPECT_EQ(sqlca.value("SELECT group_concat(talla_stock ORDER BY talla_alm) FROM tallas WHERE talla_pk = 1").text(), "-197.000,600.000");
}

TEST(WriteOff, MovesGoodsToAnotherArticle) {
    nvo_stock service;
    EXPECT_EQ(service.f_traspaso(2, 3, 2), 0);                                   // belts 5, coffee 50
    EXPECT_EQ(stock("art_stock_actual", 2), 3);
    EXPECT_EQ(stock("proa_stock", 2), 3);
    // The article that gives the goods away records them as defective; the one that receives them
    // does not.
    EXPECT_EQ(stock("proa_defecto", 2), 2);
    EXPECT_EQ(stock("art_stock_actual", 3), 52);
    EXPECT_EQ(stock("proa_stock", 3), 52);
    EXPECT_EQ(stock("proa_defecto", 3), 0);

    // What is absent is reported in order: both articles, the target, the quantity. The same
    // article twice and an unknown target share one number.
    const struct { long out, in; int quantity, why; } cases[] = {
        {0, 0, 0, 11309}, {2, 0, 0, 11310}, {2, 3, 0, 11311}, {2, 2, 1, 11312}, {2, 99, 1, 11312},
    };
    for (const auto &c : cases) EXPECT_EQ(service.f_traspaso(c.out, c.in, c.quantity), c.why);
    EXPECT_EQ(stock("art_stock_actual", 2), 3);

    // In a shop with sizes one has several here, and one none
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (20, 1, 2, 3)");
    // Without a single size row in the target it is not clear where the goods belong, so the
    // transfer is refused before anything moves.
    for (const long in : {1, 3}) EXPECT_EQ(service.f_traspaso(2, in, 1), 11312);
    EXPECT_EQ(stock("art_stock_actual", 2), 3);
    // Now both articles have exactly one size row, and the piece moves there too: 3 - 1 = 2 and 52
    // + 1 = 53.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (30, 1, 3, 52)");
    EXPECT_EQ(service.f_traspaso(2, 3, 1), 0);
    EXPECT_EQ(stock("talla_stock", 2), 2);
    EXPECT_EQ(stock("talla_stock", 3), 53);
}
