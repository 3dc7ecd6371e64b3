/*
 * Looks articles up through the global gnvo_articulos and checks what comes back: the article, its
 * size row, its prices and its texts. The tests prepare kernel settings and database rows first,
 * because both decide what a lookup finds. f_cod_barras goes by barcode, init and f_init by
 * reference, and the first two leave pk at 0 when nothing fits. Further tests give articles
 * without a supplier one in bulk and read single keys and names.
 */
#include "shop.h"
#include "sql/connection.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"

// Articles of the small shop: 1 has sizes, 2 and 3 have none, 4 is withdrawn.

TEST(Lookup, FindsWhatWasScannedOrTyped) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    // Article 6 has an empty reference and an empty barcode, so an empty search that reached the
    // table would find it, where 0 is expected. Article 5 carries a quote and a percent sign,
    // which have to arrive in the query as plain characters.
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_codbar) VALUES"
               " (5, 'O''N%', 'ALLÍ', 2, '77'), (6, '', 'SIN CÓDIGO', 2, '')");
    // init finds no article that lacks a supplier row, so without these two rows some cases would
    // give 0 for the wrong reason.
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (5, 5, 1), (6, 6, 1)");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) VALUES (9, 2, 5)");
    // Neither lambda captures anything, which lets both convert to the plain function pointer in
    // the table below.
    auto barras = [](const char *codigo) { return gnvo_articulos->f_cod_barras(codigo).pk; };
    auto referencia = [](const char *codigo) { return gnvo_articulos->init(codigo).pk; };

    const struct { long varios_almacenes, ocultar_bajas; long (*buscar)(const char *); const char *codigo; long articulo; } casos[] = {
        {0, 1, barras, " 2000000000015 ", 1},
        {0, 1, barras, "2000000000022", 2},      // no size rows
        {1, 1, barras, "2000000000022", 2},
        {0, 1, barras, "2000000000046", 0},
        {0, 0, barras, "2000000000046", 4},
        {0, 1, barras, "77", 0},                 // sold in the other warehouse only
        {0, 1, barras, "  ", 0},
        {0, 1, barras, "' OR 1=1 -- ", 0},
        {0, 1, referencia, "00002", 2},
        {0, 1, referencia, "2", 0},
        {0, 1, referencia, "O'N%", 5},
        {1, 1, referencia, "O'N%", 0},
        {1, 1, referencia, "00001", 1},
        {0, 1, referencia, "00004", 0},
        {0, 1, referencia, "", 0},
    };
    for (const auto &caso : casos) {
        // Both settings are written for each row, so no case depends on the one before it.
        kernel->f_set_descriptor(VARIOS_ALMACENES, QString::number(caso.varios_almacenes));
        kernel->f_set_descriptor(OCULTAR_BAJAS, QString::number(caso.ocultar_bajas));
        EXPECT_EQ(caso.buscar(caso.codigo), caso.articulo) << caso.codigo << ", settings 26 and 111: " << caso.varios_almacenes
            << caso.ocultar_bajas;
    }
}

TEST(Lookup, BringsWhatTheSaleLineNeeds) {
    kernel->f_set_descriptor(TALLAS, "1");
    const str_paso_ventana cafe = gnvo_articulos->f_cod_barras("2000000000039");
    EXPECT_EQ(cafe.descripcion, "CAFÉ CON LECHE");
    EXPECT_EQ(cafe.pvp, Decimal("1.1"));
    EXPECT_EQ(cafe.iva, Decimal(10));
    EXPECT_EQ(cafe.recargo, Decimal("1.4"));
    EXPECT_EQ(cafe.pro_pk, 1);
    EXPECT_EQ(cafe.talla.pk, 0);

    const str_paso_ventana azul = gnvo_articulos->f_init(2, "00001", 3);
    EXPECT_EQ(azul.talla.pk, 4);
    EXPECT_EQ(azul.talla_stock, Decimal(2));
    EXPECT_EQ(azul.modelo, "CAM-10");
    EXPECT_FALSE(gnvo_articulos->f_init(2, "1x", 3));
    // Changed last, since the lookups above count on the warehouse that was set before.
    gi_almacen = 2;
    EXPECT_FALSE(gnvo_articulos->f_init(2, "1", 3));
}

TEST(Lookup, PrefersTheArticleOnSaleAndTheSizeRowOfThisWarehouse) {
    kernel->f_set_descriptor(TALLAS, "1");
    kernel->f_set_descriptor(OCULTAR_BAJAS, "0");
    // Articles 1 and 2 now share barcode 1, and only their state tells them apart: article 1 gets
    // 2, article 2 gets 1. With OCULTAR_BAJAS at 0 both may be found, so the lookup has to prefer
    // one.
    sqlca.exec("UPDATE articulos SET art_codbar = '1', estart_pk = if(art_pk = 1, 2, 1) WHERE art_pk IN (1, 2)");
    EXPECT_EQ(gnvo_articulos->f_cod_barras("1").pk, 2);

    // The wrong rows have the lower keys: 1 belongs to the other warehouse and 6 is not active,
    // which leaves 7. Picking simply the first row would fail here.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_activo_sn) VALUES (1, 2, 2, 1), (6, 1, 2, 0), (7, 1, 2, 1)");
    EXPECT_EQ(gnvo_articulos->init("00002").talla.pk, 7);
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (8, 1, 2, 3)");
    EXPECT_EQ(gnvo_articulos->init("00002").talla.pk, 8) << "one that is there to be sold";
}

TEST(Lookup, CallsAndPricesItAsItsFurtherBarcodeSays) {
    kernel->f_set_descriptor(VARIOS_CODIGOS, "1");
    // The first barcode brings its own text and price. The second has an empty text and no price,
    // so both fall back to those of article 3.
    sqlca.exec("INSERT INTO cod_barras (cod_pk, art_pk, cod_barra, cod_desc, cod_precio) VALUES (1, 2, 'X''1', 'CINTURÓN DE REGALO', 30),"
               " (2, 3, '22', '', NULL)");
    EXPECT_EQ(gnvo_articulos->f_cod_barras("X'1").pvp, 30);
    EXPECT_EQ(gnvo_articulos->f_cod_barras("22").pvp, Decimal("1.1"));
    EXPECT_EQ(gnvo_articulos->f_cod_barras("X'1").descripcion, "CINTURÓN DE REGALO");
    EXPECT_EQ(gnvo_articulos->f_cod_barras("22").descripcion, "CAFÉ CON LECHE");
}

TEST(Lookup, FilterOfASearchEndsWithIt) {
    // The condition contains an OR, which binds more weakly than AND in SQL. Unless it is
    // bracketed when joined to the reference, the shirt would match by its description alone.
    EXPECT_FALSE(gnvo_articulos->init("00002", Where().add("art_desc = ? OR art_desc = ?", "GORRA", "CAMISETA")));
    EXPECT_TRUE(gnvo_articulos->init("00002"));
}

TEST(Lookup, ArticleWithoutSupplierIsGivenOneAndSells) {
    sqlca.exec("DELETE FROM pro_articulo WHERE art_pk IN (2, 3)");
    EXPECT_FALSE(gnvo_articulos->init("00002"));
    // Run twice to show that the second pass adds nothing: the four articles end with four
    // supplier rows.
    for (int inicio = 0; inicio < 2; ++inicio) gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    const str_paso_ventana cinturon = gnvo_articulos->init("00002");
    EXPECT_EQ(cinturon.pro_pk, 1);
    EXPECT_EQ(cinturon.modelo, "00002");
    EXPECT_EQ(gnvo_articulos->f_dame_precio_compra(2, 1), Decimal(20));
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pro_articulo"), 4);

    // A shop that has just brought its articles from elsewhere
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_precio) SELECT 10 * multil_codigo + idi_pk, multil_codigo, idi_pk"
               " FROM multileng");
    gnvo_articulos->f_comprobar_articulos_sin_proveedor();
    EXPECT_GT(sqlca.value("SELECT count(*) FROM pro_articulo"), 3000);
    // A missing supplier row would lower the joined count, and a second one for the same article
    // would raise it.
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos JOIN pro_articulo USING (art_pk)"),
              sqlca.value("SELECT count(*) FROM articulos"));
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos JOIN pro_articulo USING (art_pk)"
                          " WHERE art_pk > 10 AND art_precio <> proa_precio"), 0);
}

TEST(Lookup, KeysAndTexts) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) VALUES (1, 2, 3)");
    auto &a = gnvo_articulos;
    // These lookups answer -1 when there is no such key, unlike the article searches above, which
    // leave pk at 0.
    const struct { long found, expected; } keys[] = {
        {a->f_dame_art_pk({1, 1}), 1}, {a->f_dame_art_pk({1, 2}), 3}, {a->f_dame_art_pk({0, 1}), -1},
        {a->f_dame_talla_pk(1, 1), 1}, {a->f_dame_talla_pk(2, 1), -1}, {a->f_dame_articulo(4), 4}, {a->f_dame_articulo(99), -1},
        {a->f_get_color_pk({4, 1}), 3}, {a->f_get_color_pk({1, 2}), -1},
        {a->f_get_tipta_pk({4, 1}), 2}, {a->f_dame_famart_pk(3), 3}, {a->f_dame_famart_pk(0), -1},
    };
    for (const auto &key : keys) EXPECT_EQ(key.found, key.expected) << "line " << &key - keys;

    EXPECT_EQ(a->f_nombre_articulo(1), "CAMISETA");
    EXPECT_EQ(a->f_nombre_articulo(99), "");
    // References are filled with zeros up to five characters; a longer one is kept whole.
    EXPECT_EQ(a->generaref("42"), "00042");
    EXPECT_EQ(a->generaref("123456"), "123456");
}
