/*
 * Checks the article service where it writes and finds size rows, supplier rows and articles, and
 * checks completarTallas, which fills in the size rows a shop lacks. Calls go through
 * gnvo_articulos or nvo_stock, and the result is often read back from the tables with plain SQL. A
 * size row is identified by its number together with its warehouse, so one number recurs in
 * several warehouses. The expected numbers count on the sample shop as it starts, not on what an
 * earlier test left: article 1 has size rows 1 to 4 with 3, 4, 3 and 2 pieces.
 */
#include "shop.h"
#include "sql/connection.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"

TEST(SizeRows, FirstStockLiesWhereItWasEntered) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA'), (3, 'NUEVA')");
    // The 8 pieces belong to warehouse 2 alone; the other warehouses get the same row number with
    // a stock of zero.
    const long talla = gnvo_articulos->f_crear_tallas({.art_pk = 2, .tipta_pk = 1, .color_pk = 2, .talla_stock = 8, .talla_alm = 2});
    EXPECT_GT(talla, 0);
    auto stocks = [] {
        return sqlca.value("SELECT group_concat(talla_alm, ':', talla_stock ORDER BY talla_alm) FROM tallas WHERE art_pk = 2").text();
    };
    EXPECT_EQ(stocks(), "1:0.000,2:8.000,3:0.000");

    // With one warehouse's row gone, the same call must put it back under the old number. The
    // existing rows keep their stock: warehouse 2 stays at 8 although 5 is passed now.
    sqlca.exec("DELETE FROM tallas WHERE art_pk = 2 AND talla_alm = 3");
    EXPECT_EQ(gnvo_articulos->f_crear_tallas({.art_pk = 2, .tipta_pk = 1, .color_pk = 2, .talla_stock = 5, .talla_alm = 2}), talla);
    EXPECT_EQ(stocks(), "1:0.000,2:8.000,3:0.000");
}

TEST(SizeRows, OneForEachSizeAndColour) {
    kernel->f_set_descriptor(TALLAS, "1");
    // Size 2 in colour 3 is already row 4 of article 1, so its number comes back and its 2 pieces
    // are not replaced by 50.
    EXPECT_EQ(gnvo_articulos->f_crear_tallas({.art_pk = 1, .tipta_pk = 2, .color_pk = 3, .talla_stock = 50}), 4);
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM tallas WHERE talla_pk = 4 AND talla_alm = 1"), 2);

    // An article without size and colour also has just one such row. The second call must find it
    // again, although NULL never equals NULL in SQL.
    const long sin_talla = gnvo_articulos->f_crear_tallas({.art_pk = 2, .talla_stock = 5});
    EXPECT_EQ(gnvo_articulos->f_crear_tallas({.art_pk = 2, .talla_stock = 9}), sin_talla);

    // Corrected by its key: size and colour stay
    EXPECT_EQ(gnvo_articulos->f_crear_tallas({.talla_pk = 4, .art_pk = 1, .talla_stock = 6}), 4);
    // Looking the row up by size 2 and colour 3 still reaches it, now with 6 pieces, so the
    // omitted fields were not blanked.
    EXPECT_EQ(gnvo_articulos->f_init(2, "1", 3).talla_stock, Decimal(6));
}

TEST(SizeRows, AreMadeOnceByTillsThatNeedThemAtOnce) {
    kernel->f_set_descriptor(TALLAS, "1");
    const auto tills = openTills(10, [](int) {
        // Ten tills ask for the same 30 colours, 10 to 39. That makes 300 calls but must leave 30
        // rows, with no duplicates from two tills that both saw a colour missing.
        for (int colour = 10; colour < 40; ++colour)
            gnvo_articulos->f_crear_tallas({.art_pk = 2, .tipta_pk = 1, .color_pk = colour, .talla_stock = 5});
        return 0;
    });
    EXPECT_EQ(answers(tills), 0);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM tallas WHERE art_pk = 2"), 30);
}

TEST(SizeRows, AddUpToTheStockOfAnArticleFromTheDayOnWhichTheyCount) {
    // Lists the active rows as warehouse/size/stock. concat_ws skips NULL, so a row without a size
    // shows only two parts, such as 1/5.
    const auto rows = [](long article) {
        return sqlca.value("SELECT group_concat(concat_ws('/', talla_alm, tipta_pk, talla_stock + 0) ORDER BY talla_alm, talla_pk SEPARATOR"
                           " ' ') FROM tallas WHERE art_pk = ? AND talla_activo_sn = 1", article).text().remove(".000");
    };
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (30, 1, 3, 60)");           // left in it long ago
    // The four sizes add up to 12, so an article stock of 15 leaves 3 pieces that no size accounts
    // for. They go to an extra row without a size, seen below as 1/3.
    sqlca.exec("UPDATE articulos SET art_stock_actual = 15 WHERE art_pk = 1");
    EXPECT_TRUE(completarTallas(sqlca, 1, Tallas::Empiezan));
    EXPECT_EQ(rows(1), "1/1/3 1/2/4 1/1/3 1/2/2 1/3 2/1/0 2/2/0 2/1/0 2/2/0 2/0");
    EXPECT_EQ(rows(2), "1/5 2/0");
    // The old row said 60 while the article has 50. When sizes begin to count the article's stock
    // wins, and the row is corrected rather than doubled.
    EXPECT_EQ(rows(3), "1/50 2/0");
    // Counts numbers, not rows: article 1 has ten rows in two warehouses but only five numbers.
    EXPECT_EQ(sqlca.value("SELECT count(DISTINCT talla_pk) FROM tallas"), 8) << "one number in all warehouses";

    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (3, 'SIERRA')");
    sqlca.exec("INSERT INTO articulos (art_pk, art_stock_actual) VALUES (10, 4)");
    sqlca.exec("UPDATE articulos SET art_stock_actual = 9 WHERE art_pk = 3");    // a till is just selling it
    // Run twice because a second login must neither add rows nor count stock again. Article 10
    // gets its 4 pieces in warehouse 2, the one passed in, and zero elsewhere.
    for (int login = 0; login < 2; ++login) EXPECT_TRUE(completarTallas(sqlca, 2, Tallas::Faltan));
    EXPECT_EQ(rows(2), "1/5 2/0 3/0");
    EXPECT_EQ(rows(10), "1/0 2/4 3/0");

    kernel->f_set_descriptor(INTERCAMBIO, "1");
    sqlca.exec("UPDATE almacenes SET alm_central_sn = 0");
    sqlca.exec("DELETE FROM tallas");
    // In a shop that exchanges data and is not the centre the call succeeds but makes nothing, so
    // success does not mean that rows exist.
    EXPECT_TRUE(completarTallas(sqlca, 1, Tallas::Faltan));
    EXPECT_EQ(rows(2), "") << "the centre makes them";
}

TEST(SizeRows, WithoutAColourGoWhenTheFirstGoodsInOneCome) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (20, 1, 2, 1, 1, 0),"
               " (21, 1, 2, 2, 1, 5), (22, 1, 2, 2, 3, 0)");
    const auto inUse = [] {
        return sqlca.value("SELECT group_concat(talla_pk ORDER BY talla_pk) FROM tallas WHERE art_pk = 2 AND talla_activo_sn = 1").text();
    };
    nvo_stock service;
    str_stock left;
    // The first goods in colour 3 put row 20 out of use, since it is in colour 1 and empty. Row 21
    // is in colour 1 too but holds 5 pieces, so it stays.
    service.f_update_stock({.art_pk = 2, .cantidad = 2, .talla_pk = 22, .talla_alm = 1}, left);
    EXPECT_EQ(inUse(), "21,22");
    gnvo_articulos->f_poner_talla_activo(2, 1, 1, 1);
    // Row 22 already holds 2 by now, so this is no longer its first delivery and the row the user
    // revived is left alone.
    service.f_update_stock({.art_pk = 2, .cantidad = 2, .talla_pk = 22, .talla_alm = 1}, left);
    EXPECT_EQ(inUse(), "20,21,22") << "the user has brought it back";
}

TEST(SizeRows, FoundByTheTextOfTheSize) {
    kernel->f_set_descriptor(TALLAS, "1");
    EXPECT_EQ(gnvo_articulos->f_buscatiptapk(1, "M"), 2);
    EXPECT_EQ(gnvo_articulos->f_buscatiptapk(3, "M"), 0);        // a family without sizes
    EXPECT_EQ(gnvo_articulos->f_buscatallapk(1, "M", 3), 4);
    // Row 9 has the right colour but no size. An unknown size text must give -1 and not fall back
    // on this row.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, color_pk) VALUES (9, 1, 1, 3)");
    EXPECT_EQ(gnvo_articulos->f_buscatallapk(1, "XL", 3), -1);
    EXPECT_EQ(gnvo_articulos->f_buscatallapk(1, "M", 3, 2), -1);
    for (const int setting : {VARIOS_ALMACENES, TALLAS}) kernel->f_set_descriptor(setting, setting == TALLAS ? "0" : "1");
    EXPECT_EQ(gnvo_articulos->f_buscatallapk(1, "", 0), 1);
}

TEST(SizeRows, ChangeInAllWarehouses) {
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk) VALUES (4, 2, 1, 2, 3)");
    EXPECT_TRUE(gnvo_articulos->f_poner_talla_activo(1, 2, 3, 0));
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM tallas WHERE talla_activo_sn = 0"), 2);
    EXPECT_TRUE(gnvo_articulos->f_cambiar_tallas_masivas(1, 2, 7));
    // Three rows had size 2: row 2 in warehouse 1 and row 4 in both. The two that were just put
    // out of use are changed as well.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM tallas WHERE tipta_pk = 7"), 3);
}

TEST(Suppliers, RowIsMadeOnce) {
    sqlca.exec("UPDATE articulos SET art_ref = 'HEBILLA' WHERE art_pk = 2");
    EXPECT_EQ(gnvo_articulos->f_dame_proa_pk(2, 2), 2);
    // Supplier 0 means none in particular and yields the existing row; only a real supplier
    // without a row, such as 1 below, gets a new one.
    EXPECT_EQ(gnvo_articulos->f_dame_proa_pk(2, 0), 2);
    const long nueva = gnvo_articulos->f_dame_proa_pk(2, 1);
    EXPECT_GT(nueva, 4);
    EXPECT_EQ(gnvo_articulos->f_dame_proa_pk(2, 1), nueva);
    EXPECT_EQ(gnvo_articulos->f_dame_proa_pk(-1, 1), -1);
    EXPECT_EQ(sqlca.value("SELECT proa_ref FROM pro_articulo WHERE art_pk = 2 AND pro_pk = 1"), "HEBILLA");
}

TEST(Suppliers, PurchasePriceOfAnotherWhenThisOneHasNone) {
    const long fila = gnvo_articulos->f_pro_articulo({.art_pk = 2, .pro_pk = 1, .proa_precio = 7, .proa_stock = 3, .proa_ref = "C"});
    EXPECT_EQ(gnvo_articulos->f_dame_proa_pk(2, 1), fila);
    EXPECT_EQ(gnvo_articulos->f_dame_precio_compra(2, 1), Decimal(7));
    // Supplier 99 has no row for the belt, so the price of another supplier is given. Only an
    // article without any price ends at 0.
    EXPECT_EQ(gnvo_articulos->f_dame_precio_compra(2, 99), Decimal(8));
    EXPECT_EQ(gnvo_articulos->f_dame_precio_compra(99, 1), Decimal(0));
}

TEST(Articles, StoredWhole) {
    EXPECT_TRUE(gnvo_articulos->f_articulo({.famart_pk = 2, .art_desc = "BUFANDA", .art_ref = "00077", .art_pvp = Decimal("12.1")}));
    const long articulo = sqlca.value("SELECT art_pk FROM articulos WHERE art_ref = '00077'").toLong();
    // With art_pk set the same method updates instead of inserting; otherwise the count below
    // would be 6.
    EXPECT_TRUE(gnvo_articulos->f_articulo({.art_pk = articulo, .famart_pk = 2, .art_desc = "BUFANDA LARGA"}));
    EXPECT_EQ(gnvo_articulos->f_nombre_articulo(articulo), "BUFANDA LARGA");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos"), 5);
}

TEST(Articles, NewOnesGetNoReferenceThatSomebodyHasTyped) {
    const QString next = gnvo_articulos->generaref(QString::number(indices->f_get_pk("articulos") + 1));
    // Gives the reference expected for the next article to an existing one, so that the new
    // article has to go past it.
    sqlca.exec("UPDATE articulos SET art_ref = ? WHERE art_pk = 2", next);
    QString colour;
    const long added = gnvo_articulos->nuevo_articulo(1, "GUANTES", 3, "GUA", colour);
    EXPECT_GT(sqlca.value("SELECT art_ref FROM articulos WHERE art_pk = ?", added), next);
}

TEST(Articles, FromASuppliersListBringTheirColour) {
    QString color;
    // The last argument is an output: the colour found for the reference comes back in it.
    const long nuevo = gnvo_articulos->nuevo_articulo(0, "GUANTES", Decimal("3.5"), "GUA.077", color);
    EXPECT_EQ(color, "NUEVO COLOR");
    EXPECT_EQ(gnvo_articulos->f_dame_famart_pk(nuevo), 1);
}
