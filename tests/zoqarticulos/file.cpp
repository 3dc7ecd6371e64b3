/*
 * Drives the article window and the new-article window by clicks and keys and checks what reaches
 * the database. A typical test starts a window, selects an article in dw_listaarticulos, edits
 * dw_articulo, saves with cb_guardar and reads the row back with stored(). Changes made by SQL or
 * through gnvo_articulos in between play the part of other windows. The answer to an expected
 * question has to be queued before the action that raises it, and descriptors have to be set
 * before the window that depends on them starts. The expected figures rest on the sample data,
 * where article 1 cost 5.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/file/w_nuevoarticulo.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <QImage>
#include <QTemporaryDir>

// Reads the keys from the list on screen, not from the database. They are sorted as text, so the
// order of the list doesn't matter, and an empty list gives an empty string.
static QString listed(w_articulos &w) {
    QStringList keys;
    for (const Row article : w.dw_listaarticulos) keys << article["art_pk"].text();
    keys.sort();
    return keys.join(' ');
}

// The columns go into the SELECT as they stand, so expressions and subqueries work too, while the
// key is bound to the placeholder. concat_ws leaves NULL out, so a missing value shortens the
// result.
static QString stored(const QString &columns, long article) {
    return sqlca.value("SELECT concat_ws(' ', " + columns + ") FROM articulos WHERE art_pk = ?", article);
}

TEST(ArticleFile, FindsArticles) {
    auto &w = start<w_articulos>();
    EXPECT_EQ(listed(w), "1 2 3");
    // No click comes first, so the search field must have the focus from the start. Both
    // beginnings match CAFÉ CON LECHE although CON stands between them.
    keys("caf lech\n");
    EXPECT_EQ(listed(w), "3");
    EXPECT_EQ(w.dw_articulo.item(1, "art_desc"), "CAFÉ CON LECHE");
    type(w.sle_art, "it's\n");                   // nothing is found, and what was shown stays
    EXPECT_EQ(listed(w), "");
    EXPECT_EQ(w.dw_articulo.item(1, "art_pk"), 3);

    // The filters run later, inside the loop. Article 4 is withdrawn, so it turns up only in the
    // case that unticks cbx_2.
    const struct { std::function<void()> filter; const char *finds; } cases[] = {
        {[&] { w.cbx_2.setChecked(false); }, "1 2 3 4"},
        {[&] { w.uo_10.f_find_item(2); }, "1 2"},
        {[&] { w.uo_2.f_find_item(1); }, "3"},
        {[&] { w.sle_pedido.setText("99"); }, ""},
        {[&] { w.ddlb_2.selectItem(3); w.em_dto.setText("10"); }, "2"},
    };
    sqlca.exec("UPDATE articulos SET art_dto = 10 WHERE art_pk = 2");
    for (const auto &[filter, finds] : cases) {
        // Clears the filters of the case before. Without it the third case would search among
        // articles 1 and 2 and never find 3.
        click(w.pb_1);
        filter();
        click(w.pb_filtrar);
        EXPECT_EQ(listed(w), finds);
    }
}

TEST(ArticleFile, ShowsTheStockOfTheChosenWarehouse) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
    sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
    // Size 7 lies in both warehouses with different counts, 5 and 3, so the number shown tells
    // which warehouse was read.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (7, 1, 2, 5), (7, 2, 2, 3)");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    for (const char *words : {"", "nothing like it"})            // the belt stays, also beside an empty list
        for (const auto &[warehouse, stock] : {std::pair {2, 3}, {1, 5}}) {
            // The warehouses come as 2, 1, 2, 1, so each pass switches, and a grid that wasn't
            // read again would show the count of the pass before.
            w.sle_art.setText(words);
            w.uo_11.f_find_item(warehouse);
            click(w.pb_filtrar);
            EXPECT_EQ(w.tabpage_7.dw_2.item(1, "talla_stock"), stock) << words;
        }
}

TEST(ArticleFile, EnterLeadsFromTheLastFieldToSaving) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    // Looks the column's value up in its drop-down list and gives the description. A column
    // without such a list gives an empty string.
    EXPECT_EQ(w_articulos::f_nombredddw(w.dw_articulo, "famart_pk", "famart_pk", "famart_desc"), "BAR");
    EXPECT_EQ(w_articulos::f_nombredddw(w.dw_articulo, "art_pvp", "famart_pk", "famart_desc"), "");
    click(w.dw_articulo, 1, "art_stock_min");
    keys("2\n");
    EXPECT_TRUE(w.dw_articulo.hasFocus());
    // The 7 lands in the maximum because Enter has moved on from the minimum. The next Enter
    // leaves that last field, and the one after it saves without a click on cb_guardar.
    keys("7\n\n");
    EXPECT_EQ(stored("art_stock_min, art_stock_max", 3), "2 7");
}

TEST(ArticleFile, PricesFollowEachOther) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));      // it was bought at 5, VAT 21
    // The figures are price with VAT, net price, margin and reduced price. 9.99 / 1.21 = 8.256
    // net, which is 65.12 % above the cost of 5; a typed net price goes the other way, 4.13 * 1.21
    // = 4.997. The cases build on each other, so their order counts: the 10 % comes off the 8.05
    // of the case before, 8.05 * 0.9 = 7.245.
    const struct { const char *column, *typed, *prices; } cases[] = {
        {"art_pvp", "9,99", "9.990 8.256 65.12 9.990"},
        {"art_precio", "4,13", "4.997 4.130 -17.40 4.997"},
        {"art_margen", "33", "4.997 4.130 -17.40 4.997"},        // it says what is, and changes nothing
        {"art_pvp", "8,05", "8.050 6.653 33.06 8.050"},
        {"art_dto", "10", "8.050 6.653 33.06 7.245"},
        {"art_pvp2", "6", "8.050 6.653 33.06 6.000"},
    };
    for (const auto &[column, typed, prices] : cases) {
        edit(w.dw_articulo, 1, column, typed);
        click(w.cb_guardar);
        EXPECT_EQ(stored("art_pvp, art_precio, art_margen, art_pvp2", 1), prices) << column;
    }
    // A reduced price is turned into a discount: from 8.05 down to 6.00 is 2.05 / 8.05 = 25.465839
    // %.
    EXPECT_EQ(stored("art_dto", 1), "25.465839") << "exact enough to lead back to 6.00";

    // Another family brings another VAT rate. The price with VAT stays and the net price is worked
    // out again: 8.05 / 1.10 = 7.318, a margin of 2.318 / 5 = 46.36 %.
    edit(w.dw_articulo, 1, "famart_pk", "BAR");  // at 10 %
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp, art_precio, art_margen", 1), "8.050 7.318 46.36");
    // Prices keep three decimals: 0.014 * 1.10 = 0.0154 is stored as 0.015.
    edit(w.dw_articulo, 1, "art_precio", "0,014");
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp", 1), "0.015");
}

TEST(ArticleFile, TheRightPriceIsTypedWhereAWrongOneWasRefused) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    // Noted beforehand to show that the 19 typed after the refusal goes into the price and not
    // into the stock. No click stands between the two entries, so the focus has to stay where the
    // wrong price was.
    const QString before = stored("art_stock_actual", 2);
    click(w.dw_articulo, 1, "art_pvp2");
    answerMessage(1, "PVP en rebajas");
    keys("2500\t");
    keys("19\t");
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp2, art_stock_actual", 2), "19.000 " + before);
}

TEST(ArticleFile, MarksDownToThePriceThatTheTillCharges) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    // A discount of two decimals would miss these prices: 50 / 299 is 16.722408 %, and 16.72 % off
    // 299 gives 249.01 instead of 249.
    for (const auto &[full, reduced] : std::initializer_list<std::pair<const char *, const char *>> {{"189", "129"}, {"299", "249"}}) {
        edit(w.dw_articulo, 1, "art_pvp", full);
        edit(w.dw_articulo, 1, "art_pvp2", reduced);
        click(w.cb_guardar);
        DataStore lines("dw_ventadetalle");
        str_venta sale;
        // Calculates a sale line of one piece from the article as it is stored, so it has to come
        // after the save.
        cal->calculo(lines.row(lines.insertRow()).set("art_pk", 1).set("vendet_cant", 1), sale);
        EXPECT_EQ(lines.value("total_con_iva"), Decimal(reduced));
        EXPECT_EQ(venta->f_posponer_venta(sale, lines), 0);
        // Emptied first, so that the total compared below comes from the parked sale and not from
        // the line calculated above.
        lines.reset();
        venta->f_cargar_venta_temporal(sale.il_temporal, sale, lines);
        EXPECT_EQ(lines.value("total_con_iva"), Decimal(reduced)) << "once it was parked";
    }
    // The field shows two decimals while the item holds six. Leaving it untouched must not write
    // the rounded 16.72 back.
    w.dw_articulo.setColumn("art_dto");
    EXPECT_EQ(w.dw_articulo.text(), "16,72");
    press(Key::Tab);                             // looked at, it stays as exact as it is
    EXPECT_EQ(w.dw_articulo.item(1, "art_dto"), Decimal("16.722408"));
    answerMessage(1, "no puede ser mayor");
    edit(w.dw_articulo, 1, "art_pvp2", "2500,5");                // told once it is typed
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp, art_pvp2", 1), "299.000 249.000");
    // This 30 is typed but not saved. The price refused next has to bring back the 30 from the
    // sheet, not the 16.72 from the database.
    edit(w.dw_articulo, 1, "art_dto", "30");
    answerMessage(1, "no puede ser mayor");
    edit(w.dw_articulo, 1, "art_pvp2", "2500");
    press(Key::Tab);
    EXPECT_EQ(w.dw_articulo.item(1, "art_dto"), 30) << "what stood there before, stored or not";
    // The 30 was never saved, so the update flags are cleared to leave no pending change behind.
    w.dw_articulo.resetUpdate();
}

TEST(ArticleFile, AReducedPriceOf0EndsTheMarkdownAndNoneStandsAlone) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    // The 6 starts a markdown and the 0 ends it: the discount is 0 again and the reduced price
    // equals the full 12.10. Giving the article away takes a discount of 100, as below.
    for (const char *typed : {"6", "0"}) {
        edit(w.dw_articulo, 1, "art_pvp2", typed);
        click(w.cb_guardar);
    }
    EXPECT_EQ(stored("art_pvp, art_dto + 0, art_pvp2", 1), "12.100 0.000000 12.100");
    edit(w.dw_articulo, 1, "art_dto", "100");    // is given away
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp, art_pvp2", 1), "12.100 0.000");

    // Beside a missing full price even 8 counts as too high and is refused. The check at the end
    // holds for NULL as well as for 0.
    sqlca.exec("UPDATE articulos SET art_precio = NULL, art_pvp = NULL, art_pvp2 = NULL WHERE art_pk = 2");
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    answerMessage(1, "no puede ser mayor");
    edit(w.dw_articulo, 1, "art_pvp2", "8");
    EXPECT_FALSE(w.dw_articulo.item(1, "art_pvp2") > 0);
}

TEST(ArticleFile, FillsAReferenceUpAndAsksWhoHasItAlready) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    // A short reference is filled up with zeros to five digits, and one that is longer stays as
    // typed.
    for (const auto &[typed, kept] : {std::pair {"12", "00012"}, {"123456", "123456"}}) {
        edit(w.dw_articulo, 1, "art_ref", typed);
        click(w.cb_guardar);
        EXPECT_EQ(stored("art_ref", 2), kept);
    }
    click(w.dw_articulo, 1, "art_ref");
    press(Key::Delete);
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_ref", 2), "") << "it may have none";
    // The 3 becomes 00003 before it is compared, which is why the question names that code. Answer
    // 2 leaves the reference empty, answer 1 lets both articles have it.
    for (const int answers : {2, 1}) {
        edit(w.dw_articulo, 1, "art_ref", "3");
        answerMessage(answers, "CAFÉ CON LECHE ya tiene el código 00003");
        click(w.cb_guardar);
        EXPECT_EQ(stored("art_ref", 2), answers == 1 ? "00003" : "");
    }
}

/// What other windows have made or changed while this one was open
TEST(ArticleFile, KnowsWhatIsNew) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    // Opens another window and leaves it again, so that the article window comes back to the front
    // and takes up what has changed meanwhile. Each settle() lets that finish before the next
    // step.
    const auto comeBack = [] {
        show("w_clientes");
        settle();
        opened("w_clientes")->leave();
        settle();
    };
    w.dw_articulo.setFocus();
    w.dw_articulo.setColumn("famart_pk");
    EXPECT_EQ(w.dw_articulo.text(), "2");
    // ABRIGOS comes before the chosen family in the list, so a choice kept by position would now
    // point to another one. Reading the list again must not count as a change either.
    sqlca.exec("INSERT INTO fam_articulo (famart_pk, famart_desc, famart_iva) VALUES (13, 'ABRIGOS', 21)");
    comeBack();
    EXPECT_EQ(w.dw_articulo.text(), "2") << "the list has got an entry above it";
    EXPECT_FALSE(w.wf_cambios_pendientes());
    gnvo_articulos->f_cambia_dto_familia(2, 30);
    comeBack();
    EXPECT_EQ(w.dw_articulo.item(1, "art_dto"), 30);
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 10 WHERE famart_pk = 2");
    sqlca.exec("UPDATE articulos SET art_precio = 11 WHERE art_pk = 1");
    comeBack();
    EXPECT_EQ(w.dw_articulo.item(1, "art_precio"), 11);
    // The price is typed before the cost rises from 5 to 8, yet saving reckons with the 8 and with
    // the family's new VAT: 22 / 1.10 = 20, and 12 / 8 is 150 %. The old cost would give 300 %.
    edit(w.dw_articulo, 1, "art_pvp", "22");
    sqlca.exec("UPDATE articulos SET art_preciomedio = 8 WHERE art_pk = 1");     // goods come in
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_precio, art_margen", 1), "20.000 150.00");
    sqlca.exec("UPDATE articulos SET art_preciomedio = 16 WHERE art_pk = 1");
    comeBack();
    EXPECT_EQ(w.dw_articulo.item(1, "art_preciomedio"), 16);
    // The filter is set to the new family as well, and it has to keep that choice when the family
    // is edited in the sheet.
    w.uo_10.f_find_item(13);
    edit(w.dw_articulo, 1, "famart_pk", "ABRIGOS");
    EXPECT_EQ(w.dw_articulo.item(1, "famart_pk"), 13);
    EXPECT_EQ(w.uo_10.f_get_data(), 13);
    // Unsaved text has to outlive the refresh, even when the VAT of the article's family has
    // changed meanwhile.
    edit(w.dw_articulo, 1, "art_desc", "GABARDINA");
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 4 WHERE famart_pk = 13");
    comeBack();
    EXPECT_EQ(w.dw_articulo.item(1, "art_desc"), "GABARDINA") << "isn't lost";
}

TEST(ArticleFile, NobodyPricesAnArticleBesideADiscountThatHeHasNotSeen) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    edit(w.dw_articulo, 1, "art_desc", "CAMISA DE LINO");
    // The discount changes behind the open sheet. Only the name was edited, so the save goes
    // through and leaves the new discount in place: 12.10 * 0.7 = 8.47.
    gnvo_articulos->f_cambia_dto_familia(2, 30);
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_desc, art_pvp, art_pvp2", 1), "CAMISA DE LINO 12.100 8.470") << "a name hangs on no price";
    gnvo_articulos->f_cambia_dto_familia(2, 0);
    edit(w.dw_articulo, 1, "art_pvp", "30");
    edit(w.dw_articulo, 1, "art_stock_actual", "99");
    // The price was typed beside a discount that no longer holds, so nothing is saved and the
    // sheet is read again. The stock of 99 goes with it, which the 12.000 at the end confirms.
    answerMessage(1, "repita sus cambios");
    click(w.cb_guardar);
    EXPECT_EQ(w.dw_articulo.item(1, "art_dto"), 0);
    EXPECT_FALSE(w.wf_cambios_pendientes());
    edit(w.dw_articulo, 1, "art_pvp", "30");
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_pvp, art_pvp2, art_stock_actual", 1), "30.000 30.000 12.000");
}

TEST(ArticleFile, PricesAnArticleFromItsFamily) {
    sqlca.exec("UPDATE fam_articulo SET famart_margen = 30 WHERE famart_pk = 2");
    auto &w = start<w_articulos>();
    // DO 0 changes nothing, so the first price builds on the cost of 5: 5 * 1.3 = 6.50, with VAT
    // 7.865, rounded to 7.87. The second builds on the purchase at 10: 13 net and 15.73 with VAT.
    const struct { const char *purchase, *prices; } cases[] = {
        {"DO 0", "7.870 6.500 30.00 7.870"},     // 5, as the sheet says; 7.865
        {"INSERT INTO pedidos_det (pecab_pk, pecab_alm, pedet_pk, proa_pk, estped_pk, pedet_cant_real, pedet_precio)"
         " VALUES (1, 1, 1, 1, 3, 4, 10)", "15.730 13.000 160.00 15.730"},
    };
    for (const auto &[purchase, prices] : cases) {
        sqlca.exec(purchase);
        click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
        // Only fills the sheet, with the family's margin of 30. Saving works the margin out
        // against the average cost, which is still 5 in the second case: 8 / 5 = 160 %.
        EXPECT_EQ(w.dw_articulo.ue_actualiza(), 1);
        EXPECT_EQ(w.dw_articulo.item(1, "art_margen"), 30);
        click(w.cb_guardar);
        EXPECT_EQ(stored("art_pvp, art_precio, art_margen, art_pvp2", 1), prices);
    }
}

TEST(ArticleFile, AsksBeforeChangesAreLost) {
    auto &w = start<w_articulos>();
    const auto go = [&](int article) { click(w.dw_listaarticulos, w.dw_listaarticulos.find(QString("art_pk = %1").arg(article))); };
    go(2);
    edit(w.dw_articulo, 1, "art_desc", "CINTURÓN DE PIEL");
    // Answer 3 stays on the article, 1 saves and moves on, 2 drops the changes. After a 3 the
    // selection has to return to article 2, or list and sheet would show different articles.
    answerMessage(3, "sin guardar");
    go(3);
    EXPECT_EQ(w.dw_listaarticulos.item(w.dw_listaarticulos.nextSelected(0), "art_pk"), 2);
    answerMessage(1);
    go(3);
    EXPECT_EQ(stored("art_desc", 2), "CINTURÓN DE PIEL");
    EXPECT_EQ(w.dw_articulo.item(1, "art_pk"), 3);
    click(w.dw_articulo, 1, "art_pvp");
    scan("2000000000015");                       // is no price
    EXPECT_FALSE(w.wf_cambios_pendientes());

    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_stock) VALUES (9, 3, 2, 7)");
    // The suppliers' stocks now add up to 57 beside an article stock of 50. Saving a name must not
    // even that out.
    edit(w.dw_articulo, 1, "art_desc", "CAFÉ");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT proa_stock FROM pro_articulo WHERE proa_pk = 1 + 2"), 50) << "a new name moves no stock";
    edit(w.dw_articulo, 1, "art_stock_actual", "40");
    answerMessage(2);
    // Esc leaves the window, which asks first, and the 2 drops the 40.
    press(Key::Esc);
    EXPECT_EQ(stored("art_stock_actual", 3), "50.000");
}

TEST(ArticleFile, CountedStockLiesWithOneSupplier) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_stock) VALUES (9, 3, 2, 7)");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    // The suppliers held 50 and 7. The counted 40 goes to the one with key 9 and the other drops
    // to 0, so together they match the article's stock again.
    edit(w.dw_articulo, 1, "art_stock_actual", "40");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT group_concat(proa_stock ORDER BY proa_pk) FROM pro_articulo WHERE art_pk = 3"), "0.000,40.000");
}

TEST(ArticleFile, KeepsCountsOfSizesHoweverTheyAreSorted) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    uvo_dw_padre &sizes = w.tabpage_7.dw_2;
    edit(sizes, 1, "talla_stock", "7");
    // Row 0 is the header: a double click there sorts by the column, and a second one turns the
    // order round. The unsaved 7 moves with its row, so the next edit first looks where it is and
    // picks another row for the 8.
    doubleClick(sizes, 0, "talla_stock_t");
    doubleClick(sizes, 0, "talla_stock_t");
    edit(sizes, sizes.item(1, "talla_stock") == 7 ? 4 : 1, "talla_stock", "8");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT sum(talla_stock) FROM tallas WHERE art_pk = 1 AND talla_stock IN (7, 8)"), 15);
}

TEST(ArticleFile, DiscountsTheWholeList) {
    auto &w = start<w_articulos>();
    type(w.em_1, "10");
    answerMessage(1, "10 %");
    click(w.cb_6);
    // 12.10 less 10 % is 10.89. The discount is rounded here because it is stored with more
    // decimals.
    EXPECT_EQ(stored("round(art_dto), art_pvp2", 1), "10 10.890");
    EXPECT_EQ(stored("round(art_dto)", 4), "0") << "not in the list";

    // Of a family with a larger discount the counter gives that
    sqlca.exec("UPDATE fam_articulo SET famart_dto = if(famart_pk = (SELECT famart_pk FROM articulos WHERE art_pk = 1), 12.5, 10)");
    answerMessage(2, "(12,5 %)");
    click(w.cb_6);
    // A family discount equal to the typed one is not larger, so no question may mention families
    // now. The handler answers 2 to whatever else is asked, and the list stays as it is.
    sqlca.exec("UPDATE fam_articulo SET famart_dto = 10");
    const QString families = idioma->getitem(15822).section(':', 0, 0);
    answerAll({}, [&](const QString &question) { EXPECT_FALSE(question.contains(families)); return 2; });
    click(w.cb_6);
}

TEST(ArticleFile, DiscountsTheListThatIsShownWhateverTheBoxesHoldByThen) {
    auto &w = start<w_articulos>();
    type(w.sle_art, "camis\n");
    type(w.em_1, "50");
    // The list was found with camis, and pb_1 then empties the boxes. The discount still has to go
    // to the articles of that list and not to those that empty boxes would find, so article 2
    // stays at 0.
    for (const char *name : {"CAMISETA LISA", "POLO"}) {         // the polo leaves the list
        edit(w.dw_articulo, 1, "art_desc", name);
        click(w.pb_1);
        type(w.em_1, "50");
        answerMessage(1, "sin guardar");
        // CAMISETA LISA still matches, so a second question names one article. After the save POLO
        // no longer does, so there is nothing left to ask about, and its 50 dates from the first
        // round.
        if (w.dw_articulo.item(1, "art_desc") != "POLO") answerMessage(1, "Artículos: 1");
        click(w.cb_6);
        EXPECT_EQ(stored("round(art_dto)", 1), "50");
        EXPECT_EQ(stored("round(art_dto)", 2), "0");
    }
}

TEST(ArticleFile, NamesTheOtherArticleWithTheSameBarcode) {
    for (Descriptor setting : {TALLAS, VARIOS_CODIGOS}) kernel->f_set_descriptor(setting, setting == VARIOS_CODIGOS ? "1" : "0");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    w.tab_2.selectTab(2);
    click(w.tabpage_6.cb_16);
    edit(w.tabpage_6.dw_2, 1, "cod_barra", "2000000000022");
    // The code belongs to the belt, article 2. Answer 2 saves no code, answer 1 lets both articles
    // have it, so the count is 0 and then 1.
    for (int answers : {2, 1}) {
        answerMessage(answers, "CINTURÓN");
        click(w.cb_guardar);
        EXPECT_EQ(sqlca.value("SELECT count(*) FROM cod_barras WHERE art_pk = 3"), answers == 1);
    }
    // No answer is queued here: a duplicate that was accepted must not be asked about at each
    // later save.
    edit(w.dw_articulo, 1, "art_desc", "CAFÉ");
    click(w.cb_guardar);                         // which he has agreed to

    sqlca.exec("UPDATE articulos SET art_codbar = '2000000000022' WHERE art_pk = 4");
    click(w.cbx_2);                              // the withdrawn ones as well
    click(w.pb_filtrar);
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 4"));
    // Bringing a withdrawn article back into use raises the question too, although its code wasn't
    // touched. Answer 2 leaves it withdrawn, with estart_pk 2 in the database.
    w.dw_articulo.setItem(1, "estart_pk", 1);
    answerMessage(2, "CINTURÓN");                // which has had its code since
    click(w.cb_guardar);
    EXPECT_EQ(stored("estart_pk", 4), "2");
    w.dw_articulo.resetUpdate();

    // With this setting off, the code is typed in art_codbar on the sheet itself. Declining the
    // duplicate has to prevent the whole article, not just its code.
    kernel->f_set_descriptor(VARIOS_CODIGOS, "0");
    auto &nuevo = start<w_nuevoarticulo>();
    edit(nuevo.dw_articulo, 1, "art_desc", "TAZA");
    edit(nuevo.dw_articulo, 1, "art_codbar", "2000000000015");
    answerMessage(2, "2000000000015");
    click(nuevo.pb_guardar);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos WHERE art_desc = 'TAZA'"), 0);
}

TEST(ArticleFile, GivesBarcodes) {
    kernel->f_set_descriptor(PREFIJO_CODIGOS, "1234567");
    // A blank code counts as none, so the button may fill it.
    sqlca.exec("UPDATE articulos SET art_codbar = ' ' WHERE art_pk = 2");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    click(w.dw_articulo, 1, "b_barras");
    // Prefix 1234567, the article number as 00002, then the EAN-13 check digit: 16 + 3 * 14 = 58,
    // and 2 more make 60.
    EXPECT_EQ(w.dw_articulo.item(1, "art_codbar"), "1234567000022");
    click(w.dw_articulo, 1, "b_barras");         // nothing to ask
    click(w.cb_guardar);
    EXPECT_EQ(stored("art_codbar", 2), "1234567000022");
}

TEST(NewArticle, GetsABarcodeThatNoOlderOneHas) {
    kernel->f_set_descriptor(PREFIJO_CODIGOS, "1234567");
    // A prefix of seven digits leaves five for the article number, so 99999 is the last that fits.
    // Cut to five digits, 100007 would get the code of article 7, so it gets none.
    const std::pair<long, const char *> codes[] = {{10000, "1234567100005"}, {99999, "1234567999999"}, {100007, ""}, {1000007, ""}};
    for (const auto &[article, code] : codes) EXPECT_EQ(uvo_ficha_articulo::f_codigo_propio(article), code) << article;
}

TEST(NewArticle, NamePriceAndBarcodeAreEnough) {
    auto &nuevo = start<w_nuevoarticulo>();
    keys("LLAVERO");
    click(nuevo.dw_articulo, 1, "art_codbar");
    scan("8412345678905");
    edit(nuevo.dw_articulo, 1, "art_pvp", "3,5");
    click(nuevo.pb_guardar);
    // Looks the new article up by its barcode. The ASSERT ends the test when nothing is found,
    // since the checks below need its key.
    const str_paso_ventana sold = gnvo_articulos->f_cod_barras("8412345678905");
    ASSERT_TRUE(sold);
    EXPECT_EQ(sold.descripcion, "LLAVERO");
    EXPECT_EQ(sold.pvp, Decimal("3.5"));
    // 3.50 / 1.21 = 2.893 net. No cost was given, so the margin is 0 and not a division by
    // nothing.
    EXPECT_EQ(stored("art_precio, art_margen, art_stock_actual, art_ref", sold.pk), "2.893 0.00 0.000 " + sold.referencia);
    EXPECT_EQ(stored("art_modificado", sold.pk), "1") << "it has no labels yet";

    auto &w = start<w_articulos>();
    // The list is narrowed to caf, which LLAVERO doesn't match. The new article still has to
    // appear in it and be selected when the dialog returns its key.
    type(w.sle_art, "caf\n");
    answer("w_nuevoarticulo", sold.pk);
    click(w.cb_nuevo);
    EXPECT_EQ(w.dw_articulo.item(1, "art_pk"), sold.pk);
    EXPECT_EQ(w.dw_listaarticulos.item(w.dw_listaarticulos.nextSelected(0), "art_pk"), sold.pk);
}

TEST(NewArticle, GetsItsPriceFromWhatItCost) {
    sqlca.exec("UPDATE fam_articulo SET famart_margen = 50 WHERE famart_pk = 2");
    auto &w = start<w_nuevoarticulo>();
    keys("BUFANDA");
    edit(w.dw_articulo, 1, "famart_pk", "ROPA");
    click(w.dw_2, 2);
    // The reference is already taken at this supplier, so the save stops with a message in st_4
    // and the window stays open for the correction below.
    edit(w.dw_ficha, 1, "proa_ref", "CIN-20");   // that supplier has one of this model
    click(w.pb_guardar);
    EXPECT_TRUE(w.st_4.visible());
    edit(w.dw_ficha, 1, "proa_ref", "BUF-1");
    edit(w.dw_ficha, 1, "proa_precio", "8");
    edit(w.dw_ficha, 1, "proa_stock", "5");
    click(w.pb_guardar);
    const long scarf = answerOf(w).number();
    // The family's 50 % on a cost of 8 gives 12 net, and 12 * 1.21 = 14.52. The 5 pieces are also
    // booked as an order worth 5 * 8 = 40.
    EXPECT_EQ(stored("art_pvp, art_precio, art_margen, art_preciomedio, art_stock_actual", scarf), "14.520 12.000 50.00 8.00 5.000");
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_pk, proa_ref, proa_stock) FROM pro_articulo WHERE art_pk = ?", scarf),
              "2 BUF-1 5.000");
    EXPECT_EQ(sqlca.value("SELECT pecab_importe FROM pedidos_cab WHERE pecab_referencia = 'PEDIDO DE ARTICULOS MANUALES'"), 40);
}

TEST(ArticleFile, AnotherAverageCostCorrectsWhatWasEnteredByHand) {
    auto &nuevo = start<w_nuevoarticulo>();
    keys("BUFANDA");
    click(nuevo.dw_2, 2);
    edit(nuevo.dw_ficha, 1, "proa_precio", "15");
    edit(nuevo.dw_ficha, 1, "proa_stock", "10");
    click(nuevo.pb_guardar);
    const long scarf = answerOf(nuevo).number();
    auto &w = start<w_articulos>();
    type(w.sle_art, "bufanda\n");
    // Saves another average cost and returns the price and the total of the order booked for the
    // 10 pieces, so one string shows whether the correction reached it: 10 * 1.5 = 15.00.
    const auto correct = [&](const char *cost) {
        edit(w.dw_articulo, 1, "art_preciomedio", cost);
        click(w.cb_guardar);
        return sqlca.value("SELECT concat_ws(' ', pedet_precio, pecab_importe) FROM pedidos_cab JOIN pedidos_det"
                           " USING (pecab_pk, pecab_alm)").text();
    };
    EXPECT_EQ(correct("1,5"), "1.500 15.00");
    EXPECT_EQ(gnvo_articulos->f_preciomedio(scarf), Decimal("1.5"));
    const auto price = [=] { return sqlca.value("SELECT proa_precio FROM pro_articulo WHERE art_pk = ?", scarf); };
    EXPECT_EQ(price(), Decimal("1.5")) << "the next order takes it";
    // A cost of 0 doesn't touch the order, which keeps its 1.5.
    EXPECT_EQ(correct("0"), "1.500 15.00");
    // The purchase is now 11 months old. The order is still corrected, 10 * 1.2 = 12.00, but the
    // supplier's price isn't.
    sqlca.exec("UPDATE pedidos_det SET pedet_fechaent = current_date - INTERVAL 11 MONTH");
    EXPECT_EQ(correct("1,2"), "1.200 12.00");
    EXPECT_EQ(price(), Decimal("1.5")) << "it has lost value, and the supplier sells at his own price";
    sqlca.exec("UPDATE pedidos_det SET pedet_fechaent = current_date");
    // A second delivery of the same article. No order header 900 is inserted with it, so the join
    // in correct() still returns the first order alone.
    sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, proa_pk, pedet_cant_real, pedet_precio)"
               " SELECT 900, 900, 1, proa_pk, 5, 1.5 FROM pro_articulo WHERE art_pk = ?", scarf);
    EXPECT_EQ(correct("1,8"), "1.800 18.00");
    EXPECT_EQ(price(), Decimal("1.5")) << "transport may be in it by now";
    // Once the order has an frp_pk, its price and total no longer follow the average cost.
    sqlca.exec("UPDATE pedidos_cab SET frp_pk = 1");
    EXPECT_EQ(correct("2"), "1.800 18.00") << "it is on an invoice";
}

TEST(NewArticle, IsPricedFromItsAverageCostAndItsFamily) {
    sqlca.exec("UPDATE fam_articulo SET famart_margen = if(famart_pk = 3, 50, 30), famart_iva = 16");
    const struct { std::function<void(w_nuevoarticulo &)> type; const char *stored; } cases[] = {
        {[](w_nuevoarticulo &) {}, "13.000 15.080 30.00 10.00"},
        {[](w_nuevoarticulo &w) { edit(w.dw_articulo, 1, "famart_pk", "BAR"); }, "15.000 17.400 50.00 10.00"},
        {[](w_nuevoarticulo &w) { edit(w.dw_articulo, 1, "art_preciomedio", "100"); }, "130.000 150.800 30.00 100.00"},
        {[](w_nuevoarticulo &w) {
            // A price typed by hand stays when the cost changes after it, and only the margin
            // follows: 23.20 / 1.16 = 20 net, and 4 / 16 is 25 %.
            edit(w.dw_articulo, 1, "art_pvp", "23,20");
            edit(w.dw_articulo, 1, "art_preciomedio", "16");
        }, "20.000 23.200 25.00 16.00"},
        {[](w_nuevoarticulo &w) {
            // Without a cost the family's margin has nothing to build on, so the change to BAR
            // leaves the typed price alone and the margin at 0.
            edit(w.dw_articulo, 1, "art_preciomedio", "0");
            edit(w.dw_articulo, 1, "art_pvp", "23,20");
            edit(w.dw_articulo, 1, "famart_pk", "BAR");
        }, "20.000 23.200 0.00 0.00"},
    };
    for (const auto &[typed, expected] : cases) {
        auto &w = start<w_nuevoarticulo>();
        keys("BUFANDA");
        // Each case starts from this price, worked out before a family is chosen: 10 * 1.3 = 13
        // net, and 13 * 1.16 = 15.08.
        edit(w.dw_articulo, 1, "art_preciomedio", "10");
        EXPECT_EQ(w.dw_articulo.item(1, "art_pvp"), Decimal("15.08"));
        typed(w);
        click(w.pb_guardar);
        EXPECT_EQ(stored("art_precio, art_pvp, art_margen, art_preciomedio", answerOf(w).number()), expected);
    }
}

TEST(NewArticle, NeedsANameAndCountsNothingAsBoughtThatHasNotCome) {
    auto &w = start<w_nuevoarticulo>();
    click(w.pb_guardar);
    EXPECT_EQ(w.st_4.text(), "Falta la descripción");
    keys("GORRO");
    edit(w.dw_articulo, 1, "art_pvp", "24,20");
    // A supplier's price without a quantity sets the cost but brings no stock and books no order.
    // 24.20 / 1.21 = 20 net, and 12 / 8 is a margin of 150 %.
    edit(w.dw_ficha, 1, "proa_precio", "8");
    click(w.pb_guardar);
    const long hat = answerOf(w).number();
    EXPECT_EQ(stored("art_margen, art_preciomedio, art_stock_actual", hat), "150.00 8.00 0.000");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE art_pk = ?", hat), 0);
}

TEST(ArticleFile, KeepsSuppliers) {
    kernel->f_set_descriptor(VARIOS_PROVEEDORES, "1");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    choose(w.tab_1, 2);
    edit(w.tabpage_2.dw_listadoproveedores, 1, "proa_precio", "9");
    drive("w_addprovider", [](Window &dialog) {
        settle();
        // Pressed before a supplier is chosen, this must leave the dialog open. The same key
        // accepts it once the form is filled in.
        pressAlt(Key::A);
        ASSERT_TRUE(dialog.visible()) << "whose the goods are isn't said yet";
        // Controls are reached by their position and cast without a check, so another order of
        // controls in w_addprovider breaks this test and the one that takes in goods with sizes.
        choose(static_cast<uvo_dropdown &>(*dialog.controls[2]), 1);
        auto &form = static_cast<uvo_dw_padre &>(*dialog.controls[4]);
        form.row(1).set("proa_ref", "C-1").set("proa_precio", 14).set("proa_stock", 5);
        pressAlt(Key::A);
    });
    click(w.tabpage_2.cb_add);
    auto &suppliers = w.tabpage_2.dw_listadoproveedores;
    ASSERT_EQ(suppliers.rowCount(), 2);
    EXPECT_EQ(suppliers.item(1, "proa_precio"), 9) << "what was typed before stays";
    EXPECT_EQ(stored("art_stock_actual, art_preciomedio", 2), "10.000 14.00");

    // Both rows now name supplier 2, which an article may have only once. The row is set back
    // before the next save.
    suppliers.setItem(2, "pro_pk", 2);
    answerMessage(1, "repetido");
    click(w.tabpage_2.cb_modificar);
    suppliers.setItem(2, "pro_pk", 1);
    edit(suppliers, 2, "proa_precio", "15");
    // Moving to another article asks about changes to suppliers as well. Answer 1 saves the 15,
    // and then the grid follows to article 3.
    answerMessage(1, "sin guardar");
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_ref = 'C-1'"), 15);
    EXPECT_EQ(suppliers.item(1, "art_pk"), 3);
}

TEST(ArticleFile, SavesAllOfAnArticleOrNothing) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    choose(w.tab_1, 2);
    edit(w.tabpage_2.dw_listadoproveedores, 1, "proa_precio", "9");
    choose(w.tab_1, 1);
    edit(w.dw_articulo, 1, "art_stock_actual", "4");
    edit(w.dw_articulo, 1, "art_desc", "CINTO");
    // The trigger refuses the entry in historico_inv, so the save fails on the way. Name, stock
    // and supplier price must then all be as before, whichever was written first.
    sqlca.exec("CREATE TRIGGER refused BEFORE INSERT ON historico_inv FOR EACH ROW SIGNAL SQLSTATE '45000'");
    answerMessage(1, "No se han podido guardar");
    click(w.cb_guardar);
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("DROP TRIGGER refused");
    const auto belt = [] { return stored("art_desc, art_stock_actual, (SELECT proa_precio FROM pro_articulo WHERE art_pk = 2)", 2); };
    EXPECT_EQ(belt(), "CINTURÓN 5.000 8.000");
    // The sheet still holds the edits after the failure, so they are saved now without being typed
    // again.
    click(w.cb_guardar);
    EXPECT_EQ(belt(), "CINTO 4.000 9.000");
}

TEST(ArticleFile, TakesInGoodsOfAFurtherSupplierWhereStockHasSizes) {
    for (const int setting : {VARIOS_PROVEEDORES, TALLAS}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (20, 1, 2, 1, 2, 5)");
    // Takes in goods for an article through the dialog alone. It returns stock, average cost, the
    // sizes as type/stock and the sum of the suppliers' stocks, which have to agree.
    const auto bring = [](long article, const char *quantity, const char *price) {
        drive("w_addprovider", [=](Window &dialog) {
            settle();
            choose(static_cast<uvo_dropdown &>(*dialog.controls[2]), 1);
            static_cast<uvo_dw_padre &>(*dialog.controls[4]).row(1).set("proa_precio", Decimal(price)).set("proa_stock", Decimal(quantity));
            pressAlt(Key::A);
        });
        ask("w_addprovider", article);
        return sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, art_preciomedio + 0, (SELECT group_concat(concat_ws('/', tipta_pk,"
                           " talla_stock + 0) ORDER BY talla_pk) FROM tallas WHERE art_pk = a.art_pk), (SELECT sum(proa_stock + 0)"
                           " FROM pro_articulo WHERE art_pk = a.art_pk)) FROM articulos a WHERE art_pk = ?", article).text().remove(".000");
    };
    // The 3 pieces join the 5 of the one size there is, so article, size and suppliers all show 8.
    EXPECT_EQ(bring(2, "3", "0"), "8 8.00 1/8 8") << "what cost nothing doesn't make the rest cheaper";
    // Article 1 has several sizes, 12 pieces in all, and the 6 new ones go into a row of their
    // own. It has no type, which concat_ws leaves out, hence the bare 6.
    EXPECT_EQ(bring(1, "6", "5"), "18 5.00 1/3,2/4,1/3,2/2,6 18");
}

TEST(ArticleFile, APriceThatIsChangedNeedsNewLabels) {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    // Typing the price it already has, 12.10, sets no mark, and neither does a new name or cost. A
    // new price or discount does.
    const struct { const char *column, *typed; int mark; } cases[] = {
        {"art_desc", "CAMISA", 0}, {"art_pvp", "12,10", 0}, {"art_pvp", "15", 1}, {"art_dto", "10", 1}, {"art_preciomedio", "6", 0}};
    for (const auto &[column, typed, mark] : cases) {
        sqlca.exec("UPDATE articulos SET art_modificado = 0");
        // Going to another article and back reads the sheet again after the UPDATE above, so it
        // doesn't hold the old mark.
        click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
        click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
        edit(w.dw_articulo, 1, column, typed);
        click(w.cb_guardar);
        EXPECT_EQ(stored("art_modificado", 1), QString::number(mark)) << column << " " << typed;
    }
    // The first 33 % marks the three articles of family 2, the withdrawn one included. Giving the
    // same discount again changes no price, so no mark is set.
    for (const int mark : {1, 0}) {              // the second time it changes nothing
        gnvo_articulos->f_cambia_dto_familia(2, 33);
        EXPECT_EQ(sqlca.value("SELECT sum(art_modificado) FROM articulos"), 3 * mark);
        gnvo_articulos->f_etiquetas_impresas({1, 2, 4});
        EXPECT_FALSE(gnvo_articulos->f_hay_cambio_precios());
    }
}

TEST(ArticleFile, ShowsWhatHasANewPrice) {
    sqlca.exec("UPDATE articulos SET art_modificado = 1 WHERE art_pk = 3");
    Window *notice = show("w_aviso_cambio_precios");
    settle();
    // The second control of the notice leads to the article window, which has to open with the
    // marked article alone.
    click(*notice->controls[1]);
    settle();
    ASSERT_TRUE(opened<w_articulos>());
    EXPECT_EQ(listed(*opened<w_articulos>()), "3");
}

TEST(ArticleFile, CompositeArticlesAreMadeOfSimpleOnes) {
    kernel->f_set_descriptor(COMPUESTOS, "1");
    sqlca.exec("INSERT INTO escandallo (esca_pk, art_pk1, art_pk2, esca_cantidad) VALUES (1, 3, 2, 1)");
    sqlca.exec("UPDATE articulos SET art_escandallo = 1 WHERE art_pk = 3");
    auto &w = start<w_articulos>();
    auto &sheet = w.dw_articulo;
    // Horizontal positions of the two choices in the sheet. change() clicks at these coordinates,
    // so they have to follow if the layout moves.
    constexpr int Simple = 690, Composite = 1235;
    const auto change = [&](int article, int to) {
        click(w.dw_listaarticulos, w.dw_listaarticulos.find(QString("art_pk = %1").arg(article)));
        click(sheet, to, 640);
    };
    // Article 2 is a component of article 3 and therefore can't become composite itself.
    answerMessage(1, "forma parte");
    change(2, Composite);
    EXPECT_EQ(sheet.item(1, "art_escandallo"), 0);
    // Answer 2 keeps article 3 composite. Answer 1 makes it simple, but its components are deleted
    // only with the save.
    answerMessage(2, "escandallo");
    change(3, Simple);
    EXPECT_EQ(sheet.item(1, "art_escandallo"), 1);
    answerMessage(1, "escandallo");
    change(3, Simple);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM escandallo"), 1) << "not before it is saved";
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM escandallo"), 0);
}

TEST(ArticleFile, KeepsAPhoto) {
    QTemporaryDir folder;
    const QString file = folder.filePath("camera.png");
    // Photos are scaled to fit and keep their proportions, so 4000 by 2000 is stored as 300 by
    // 150.
    QImage photo(4000, 2000, QImage::Format_RGB32);
    photo.fill(Qt::red);
    photo.save(file);
    auto &w = start<w_articulos>();
    answerFile(file);
    click(w.uo_6.p_foto);
    click(w.cb_guardar);
    const QByteArray stored = sqlca.value("SELECT fot_foto FROM fot_foto WHERE art_pk = ?", w.dw_articulo.item(1, "art_pk")).bytes();
    EXPECT_EQ(QImage::fromData(stored).size(), QSize(300, 150));

    gb_tpv_central = false;                      // a branch may choose one, too
    QImage clear(4, 4, QImage::Format_ARGB32);
    clear.fill(Qt::transparent);
    clear.save(file);
    auto &branch = start<w_articulos>();
    answerFile(file);
    click(branch.uo_6.p_foto);
    // Each click on the photo takes one queued file, so the second choice needs its own.
    answerFile(file);
    click(branch.uo_6.p_foto);
    click(branch.cb_guardar);
    const QByteArray small = sqlca.value("SELECT fot_foto FROM fot_foto").bytes();
    // The picture of 4 by 4 must have been enlarged for this pixel to exist, and what was
    // transparent has to come out white.
    EXPECT_EQ(QImage::fromData(small).pixelColor(100, 100), QColor(Qt::white));
    // FF D9 ends a JPEG, so bytes left over from a longer picture would stand after it.
    EXPECT_TRUE(small.endsWith("\xFF\xD9")) << "nothing is left of a larger one";
}

TEST(ArticleFile, PrintsLabelsOfASupplier) {
    kernel->f_set_descriptor(ETIQUETAS, "1");
    kernel->f_set_descriptor(TALLAS, "1");       // it has none
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    choose(w.tab_1, 2);
    // Asks for two labels. The article's name is then counted in the text of the PDF, where it has
    // to stand twice.
    type(w.tabpage_2.uo_1.sle_2, "2");
    answer("w_pre_imprimir", 0);
    click(w.tabpage_2.cb_11);
    EXPECT_EQ(runProgram("pdftotext", {lastPdf(), "-"}).output.count("Cinturón"), 2);
}
