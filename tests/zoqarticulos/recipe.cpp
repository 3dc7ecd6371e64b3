/*
 * Follows articles that are made of others: selling more than is in stock uses up components, the
 * recipe window records them, and the production window makes a quantity ahead. All three work on
 * the rows of escandallo, where art_pk1 is the product, art_pk2 the component and esca_cantidad
 * the amount for one piece. The stock of both is checked per warehouse with sizeStocks().
 */
#include "shop.h"
#include "zoqarticulos/recipes/nvo_escandallo.h"
#include "zoqarticulos/recipes/w_escandallo.h"
#include "zoqarticulos/recipes/w_producir.h"
#include "zoqkernel/nvo_descriptor.h"

// Ordered by key, so each position stands for a fixed row: product in warehouses 1 and 2, then
// component in 1 and 2. Keys below 10 are left out.
static QString sizeStocks() {
    return sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_pk SEPARATOR ' ') FROM tallas WHERE talla_pk >= 10");
}

TEST(Recipe, TakesFromTheWarehouseThatSells) {
    for (const int setting : {VARIOS_ALMACENES, COMPUESTOS}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 2, 3, 0.5)");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (10, 1, 2, 1), (11, 2, 2, 1), (12, 1, 3, 5),"
               " (13, 2, 3, 5)");
    const auto sell = [](const Decimal &quantity, long size, long warehouse) {
        // A sale is handed over as a negative quantity.
        return nvo_escandallo().f_add_producto_escandallo({.art_pk = 2, .cantidad = -quantity, .talla_pk = size, .talla_alm = warehouse});
    };
    // One piece is in stock and two have to be made, which takes 2 * 0.5 = 1 component from
    // warehouse 1. The next sale takes one from stock and makes four, so 2 components leave
    // warehouse 2.
    EXPECT_EQ(sell(3, 10, 1), 1);
    EXPECT_EQ(sizeStocks(), "0.000 1.000 4.000 5.000");
    EXPECT_EQ(sell(5, 11, 2), 1);
    EXPECT_EQ(sizeStocks(), "0.000 0.000 4.000 3.000");
    kernel->f_set_descriptor(TALLAS, "1");
    EXPECT_EQ(sell(1, 10, 1), 1);
    EXPECT_EQ(sizeStocks(), "-1.000 0.000 4.000 3.000") << "nobody knows of which size its components would be";
    EXPECT_EQ(nvo_escandallo().f_add_producto_escandallo({.cantidad = -1}), 0);
}

TEST(Recipe, IsWrittenFromTheCodeBoxOnArticleByArticle) {
    sqlca.exec("UPDATE articulos SET art_escandallo = 1 WHERE art_pk = 1");
    auto &w = start<w_escandallo>(1L);
    click(w.pb_3);
    ASSERT_FALSE(w.visible()) << "nothing to save, nothing to ask";

    auto &recipe = start<w_escandallo>(1L);
    answerMessage(1, "Elija primero un artículo");
    click(recipe.pb_1);
    // Each code is followed by its quantity, but the coffee gets none yet. The scan that comes
    // instead returns to the belt's row, where 0,5 replaces 0,25, so there are still two rows.
    for (const char *typed : {"00002\n", "0,25\n", "2000000000039\n"}) keys(typed);
    scan("2000000000022");                       // the belt once more, where a quantity is expected
    keys("0,5");
    ASSERT_EQ(recipe.dw_1.rowCount(), 2);
    answerMessage(1, "mayor que cero");
    click(recipe.pb_3);
    // Goes to the coffee without a click: the refused save has left the input at the quantity that
    // was missing.
    keys("2");
    click(recipe.pb_3);
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws('/', art_pk1, art_pk2, esca_cantidad) ORDER BY art_pk2) FROM escandallo"),
              "1/2/0.500,1/3/2.000");

    auto &later = start<w_escandallo>(1L);
    click(later.dw_1, later.dw_1.find("art_pk2 = 2"));
    click(later.pb_2);
    answerMessage(1, "guardar");
    press(Key::Esc);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM escandallo"), 1);
}

TEST(Recipe, IsMadeAheadFromTheWarehousesThatHaveTheComponents) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 2, 3, 0.5)");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (10, 1, 2, 1), (11, 2, 2, 1), (12, 1, 3, 5),"
               " (13, 2, 3, 5)");
    auto &w = start<w_producir>(2L);
    for (const char *none : {"", "-2"}) {
        type(w.em_cantidad, none);
        answerMessage(1, "mayor que cero");
        click(w.pb_3);
    }
    type(w.em_cantidad, "4");
    // Four pieces at 0.5 each.
    EXPECT_EQ(w.dw_1.item(1, "cantidad"), 2);
    w.dw_1.setItem(1, "almacen", 2);
    // Answer 3 keeps the window open with the entries in it; answer 1 saves and closes.
    answerMessage(3, "sin guardar");
    press(Key::Esc);
    ASSERT_TRUE(w.visible());
    answerMessage(1, "sin guardar");
    press(Key::Esc);
    EXPECT_EQ(answerOf(w).number(), 1);
    // The four pieces go to warehouse 1, 1 + 4 = 5, while the two components come from warehouse 2
    // as chosen in the row, 5 - 2 = 3.
    EXPECT_EQ(sizeStocks(), "5.000 1.000 5.000 3.000");
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_stock_actual + 0 ORDER BY art_pk) FROM articulos WHERE art_pk IN (2, 3)").text()
              .remove(".000"), "9,48");
}
