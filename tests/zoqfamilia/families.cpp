/*
 * Plays a user at the window of families and then reads the database to see what has been saved.
 * Each test opens the window, makes or picks a family and changes it; answers to messages are
 * queued before the click that brings them up. A save can change the family's articles too, so
 * articles() puts them in one line, ordered by key, to compare them at once.
 */
#include "shop.h"
#include "zoqfamilia/w_familias.h"
#include "zoqkernel/nvo_descriptor.h"

static QString articles(const QString &columns, int family) {
    return sqlca.value("SELECT group_concat(concat_ws(' ', " + columns + ")"
                       " ORDER BY art_pk SEPARATOR ', ') FROM articulos WHERE famart_pk = ?", family);
}

TEST(Families, ANewOneNeedsOnlyItsName) {
    auto &w = start<w_familias>();
    click(w.cb_nueva);
    keys("ZAPATOS");
    click(w.cb_guardar);
    const Selected family = sqlca.select("SELECT famart_iva, famart_recargo, famart_dto, famart_visible FROM fam_articulo"
                                         " WHERE famart_desc = 'ZAPATOS'");
    ASSERT_EQ(family.status(), SqlDone);
    EXPECT_EQ(family[0], sqlca.value("SELECT iva_valor FROM tipo_iva ORDER BY iva_pk LIMIT 1"))
        << "the type that shows is the one that counts";
    EXPECT_EQ(family[3], 1);
    EXPECT_EQ(w.dw_lista.item(w.dw_lista.nextSelected(0), "famart_desc"), "ZAPATOS");

    click(w.cb_nueva);
    keys("  ");
    answerMessage(1, "nombre");
    click(w.cb_guardar);
    // The first message refused the empty name, so the entry is still pending and leaving asks
    // about it; answer 2 drops it.
    answerMessage(2);                            // the blanks aren't worth keeping
    click(w.cb_salir);
    EXPECT_TRUE(sqlca.value("SELECT 1 FROM fam_articulo WHERE trim(famart_desc) = ''").isNull());
}

TEST(Families, AnotherVatKeepsWhatTheCustomerPays) {
    auto &w = start<w_familias>();
    click(w.dw_lista, w.dw_lista.find("famart_pk = 2"));
    edit(w.dw_ficha, 1, "tipo_iva", sqlca.value("SELECT iva_desc FROM tipo_iva WHERE iva_valor = 10"));
    click(w.cb_guardar);
    // The price with tax stays and the one without it moves: at 10 % 12.100 / 1.10 gives 11.000,
    // and 24.200 / 1.10 gives 22.000. Family 3 below must not move with it.
    EXPECT_EQ(articles("art_pvp, art_precio, art_margen", 2), "12.100 11.000 120.00, 24.200 22.000 175.00, 6.050 5.500 120.00");
    EXPECT_EQ(articles("art_pvp, art_precio", 3), "1.100 1.000");
    EXPECT_EQ(sqlca.value("SELECT famart_recargo FROM fam_articulo WHERE famart_pk = 2"),
              sqlca.value("SELECT iva_recargo FROM tipo_iva WHERE iva_valor = 10"));
}

TEST(Families, TheDiscountReachesItsArticlesOnlyWhenAsked) {
    auto &w = start<w_familias>();
    click(w.dw_lista, w.dw_lista.find("famart_pk = 2"));
    edit(w.dw_ficha, 1, "famart_dto", "7,5");
    edit(w.dw_ficha, 1, "famart_margen", "33,5");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', famart_dto, famart_margen) FROM fam_articulo WHERE famart_pk = 2"), "7.50 33.50");
    // Without the tick in cbx_1 the 7.50 stays with the family.
    EXPECT_EQ(articles("round(art_dto)", 2), "0, 0, 0");
    edit(w.dw_ficha, 1, "famart_dto", "10");
    click(w.cbx_1);
    click(w.cb_guardar);
    // Ten percent off each price: 12.100 becomes 10.890, 24.200 becomes 21.780 and 6.050 becomes
    // 5.445. The tick goes off after the save, so the next one has to ask for it again.
    EXPECT_EQ(articles("round(art_dto), art_pvp2", 2), "10 10.890, 10 21.780, 10 5.445");
    EXPECT_FALSE(w.cbx_1.checked());
    sqlca.exec("UPDATE fam_articulo SET famart_dto = 20");       // somebody else gives more
    click(w.cbx_1);
    answerMessage(1, "repita sus cambios");
    click(w.cb_guardar);
    // The row has changed since it was shown, so nothing is saved: the form now shows the 20 found
    // in the database, and the articles keep their 10 in spite of the tick.
    EXPECT_EQ(w.dw_ficha.item(1, "famart_dto"), 20);
    EXPECT_EQ(articles("round(art_dto)", 2), "10, 10, 10");
}

TEST(Families, HaveSizes) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &w = start<w_familias>();
    click(w.dw_lista, w.dw_lista.find("famart_pk = 3"));
    EXPECT_EQ(w.dw_tallas.rowCount(), 0);
    click(w.cb_1);
    keys("XL\nL\n");                             // one below the other
    answerMessage(1, "sin guardar");             // leaving it
    click(w.dw_lista, w.dw_lista.find("famart_pk = 2"));
    // Choosing another family saved the sizes typed so far, under the family that was left.
    EXPECT_EQ(sqlca.value("SELECT group_concat(tipta_desc) FROM tipo_talla WHERE famart_pk = 3"), "XL,L");
    EXPECT_EQ(w.dw_tallas.rowCount(), 2);
    click(w.dw_lista, w.dw_lista.find("famart_pk = 3"));
    EXPECT_EQ(w.dw_tallas.item(1, "tipta_desc"), "XL") << "they stay in the order in which they were typed: S, M, L, XL";
}
