/*
 * Checks how an article's sale price, margin and average cost follow from its deliveries and its
 * family. received() replaces all order lines, then f_ponerpvp or f_preciomedio works on what is
 * there and the result is read back from the row or the return value. Other tests cover discounts,
 * purchase prices and how the answers for an unknown article differ from those for one without a
 * price.
 */
#include "shop.h"
#include "sql/connection.h"
#include "zoqarticulos/nvo_articulos.h"

// Each line gives the order, its warehouse, the line key, the supplier's article, the state, the
// quantity received and the price. An empty text only clears the table, for an article that has
// never come.
static void received(const char *lines) {
    sqlca.exec("DELETE FROM pedidos_det");
    const QString insert = "INSERT INTO pedidos_det (pecab_pk, pecab_alm, pedet_pk, proa_pk, estped_pk, pedet_cant_real, pedet_precio)"
                           " VALUES ";
    if (*lines) sqlca.exec(insert + lines);
}

TEST(Prices, FollowPurchasesAndTheFamily) {
    // Without a sale price, average cost and family margin make one: (3 * 7 + 2 * 8.25) / 5 = 7.5,
    // plus 35 % is 10.125. The average is rounded only when stored: 30.01 / 3 * 1.5 is 15.005 and
    // gives 15.01, where 10.00 would give 15.00. A sale price that is already set stays, and the
    // margin follows from it: 20 over 12.5 is 60. With no delivery either, the old margin 7 and
    // average 8 remain.
    const struct { const char *lines, *pvp, *iva, *margin, *expected; } cases[] = {
        {"(1, 1, 1, 2, 3, 4, 10), (1, 1, 2, 2, 3, 6, 10)",   nullptr, "16", "30", "13.000 15.080 30.00 10.00"},
        // 10.125 is 10.13; 12.257 is no price
        {"(1, 1, 1, 2, 3, 3, 7), (1, 1, 2, 2, 4, 2, 8.25)",  nullptr, "21", "35", "10.130 12.260 35.00 7.50"},
        {"(1, 1, 1, 2, 3, 2, 10), (1, 1, 2, 2, 3, 1, 10.01)", nullptr, "0", "50", "15.010 15.010 50.00 10.00"},
        {"",                                                 nullptr, "16", "30", "30.00 0.00"}, // nothing is free before it has come
        {"(1, 1, 1, 2, 3, 1, 12.5), (1, 1, 2, 2, 2, 9, 1)",  "23.2",  "16", "30", "20.000 23.200 60.00 12.50"},
        // Of the price before it is rounded
        {"(1, 1, 1, 2, 3, 1, 6), (1, 1, 2, 2, 3, NULL, 9)",  "10",    "21", "30", "8.264 10.000 37.74 6.00"},
        {"",                                                 "12.1",  "21", "30", "10.000 12.100 7.00 8.00"},
    };
    for (const auto &c : cases) {
        received(c.lines);
        sqlca.exec("UPDATE fam_articulo SET famart_iva = ?, famart_margen = ? WHERE famart_pk = 2", Decimal(c.iva), Decimal(c.margin));
        // Margin 7 and average 8 match no family or delivery, so they show up in the result only
        // if they were left alone.
        sqlca.exec("UPDATE articulos SET art_pvp = ?, art_margen = 7, art_preciomedio = 8 WHERE art_pk = 2",
                   c.pvp ? Decimal(c.pvp) : Decimal(null));
        gnvo_articulos->f_ponerpvp(2);
        const Value stored = sqlca.value("SELECT concat_ws(' ', art_precio, art_pvp, art_margen, art_preciomedio) FROM articulos"
                                         " WHERE art_pk = 2");
        EXPECT_EQ(stored.text(), c.expected);
    }
}

TEST(Prices, AverageCountsWhatAllSuppliersDelivered) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (9, 2, 1), (10, 2, 0)");
    sqlca.exec("UPDATE proveedores SET pro_central_sn = 1 WHERE pro_pk = 2");    // he sells, and stands for the shop itself in transfers
    sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk) VALUES (1, 1, 2)");
    // Only 10 at 5 and 5 at 6.5 count: 82.5 / 15 = 5.5. The line in state 2, the returned 8 and
    // the 6 of supplier 0 stay out; with the return it would be 42.5 / 7.
    received("(1, 1, 1, 2, 3, 10, 5), (1, 1, 2, 9, 4, 5, 6.5), (1, 1, 3, 2, 2, 20, 4), (1, 1, 4, 2, 3, -8, 5),"     // 8 went back
             " (1, 1, 5, 10, 3, 6, 50)");
    EXPECT_EQ(gnvo_articulos->f_preciomedio(2), Decimal("5.5"));
    EXPECT_EQ(gnvo_articulos->f_preciomedio(3), Decimal(0));
}

TEST(Prices, MarkedDown) {
    sqlca.exec("UPDATE articulos SET art_pvp = 9.99 WHERE art_pk = 2");
    EXPECT_TRUE(gnvo_articulos->f_cambia_dto({2}, 33));
    // 9.99 * 0.67 = 6.6933, kept to three decimals rather than rounded to cents.
    EXPECT_EQ(gnvo_articulos->f_pvp_articulo(2), Decimal("6.693"));
    EXPECT_TRUE(gnvo_articulos->f_cambia_dto({2}, 0));
    EXPECT_EQ(gnvo_articulos->f_pvp_articulo(2), Decimal("9.99"));
    EXPECT_FALSE(gnvo_articulos->f_cambia_dto({99}, 33));

    sqlca.exec("UPDATE articulos SET art_pvp = NULL, art_pvp2 = NULL WHERE art_pk = 2");
    // The discount is accepted while there is no price to reduce, and it has to take effect once
    // there is one. Comparing the ratio keeps the check free of the price itself.
    EXPECT_TRUE(gnvo_articulos->f_cambia_dto({2}, 20));
    gnvo_articulos->f_ponerpvp(2, 10);           // its first delivery prices it
    EXPECT_EQ(sqlca.value("SELECT art_pvp2 / art_pvp FROM articulos WHERE art_pk = 2"), Decimal("0.8"));
}

TEST(Prices, SaleWithoutPriceIsNoMissingArticle) {
    sqlca.exec("UPDATE articulos SET art_pvp = NULL WHERE art_pk = 2");
    EXPECT_EQ(gnvo_articulos->f_dame_pvp(1), Decimal("12.1"));
    // 0 means that the article exists without a price, -1 that there is no such article; callers
    // have to tell them apart.
    EXPECT_EQ(gnvo_articulos->f_dame_pvp(2), Decimal(0));
    EXPECT_EQ(gnvo_articulos->f_dame_pvp(99), Decimal(-1));
}

TEST(Prices, Margin) {
    EXPECT_EQ(gnvo_articulos->f_margen(2, 10), Decimal(25));
    EXPECT_EQ(gnvo_articulos->f_margen(99, 10), Decimal(-1));

    // Set to 0 so that the 150 below can only come from the update. Both margins fit a cost of 8:
    // (10 - 8) / 8 is 25 % and (20 - 8) / 8 is 150 %. The new purchase price 9 would give about
    // 122.
    sqlca.exec("UPDATE articulos SET art_margen = 0");
    EXPECT_TRUE(gnvo_articulos->f_actualiza_precio_compra(2, 9));
    EXPECT_EQ(gnvo_articulos->f_dame_precio_compra(2, 2), Decimal(9));
    EXPECT_EQ(sqlca.value("SELECT art_margen FROM articulos WHERE art_pk = 2"), 150);
    EXPECT_FALSE(gnvo_articulos->f_actualiza_precio_compra(99, 9));
}
