/*
 * Drives the article window through clicks, typing and prepared answers, then checks the grids,
 * the database or the text of a printed PDF. An answer to a dialog or message has to be queued
 * before the click that opens it. The import tests build a file of fixed-width lines and either
 * send it through the window or call f_leer_importacion and hand its result to f_importar. Reading
 * sorts out the refused lines and the barcodes that can't be given; importing writes the articles.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/files.h"
#include "system/programs.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqventas/nvo_calclinea.h"
#include <QTemporaryDir>

TEST(ArticlePages, RelateArticlesBothWays) {
    kernel->f_set_descriptor(ARTICULOS_RELACIONADOS, "1");
    auto &w = start<w_articulos>();
    auto &related = w.tabpage_2.uo_13;
    // Finds the row by article key, so the tests don't rely on the order of the list.
    const auto go = [&](int article) { click(w.dw_listaarticulos, w.dw_listaarticulos.find(QString("art_pk = %1").arg(article))); };
    choose(w.tab_1, 2);
    go(3);
    for (const int article : {2, 2, 3}) {        // the same again, and itself
        answer("w_buscaarticulo", str_paso_ventana {.pk = article});
        click(related.pb_2);
    }
    EXPECT_EQ(related.dw_1.rowCount(), 1);
    // The relation was entered from article 3 and has to show up at article 2 as well. Deleting it
    // from this end leaves the table empty, so no second row is kept for the other direction.
    go(2);
    ASSERT_EQ(related.dw_1.rowCount(), 1);
    EXPECT_EQ(related.dw_1.item(1, "articulo"), "Café Con Leche");
    click(related.dw_1, 1);
    click(related.pb_1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM relacion_articulos"), 0);
}

TEST(ArticlePages, ListPricesAndStock) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    // One article falls below its minimum stock and another has a discount, so each of the two
    // check boxes has exactly one to find.
    sqlca.exec("UPDATE articulos SET art_stock_min = 10 WHERE art_pk = 2");
    sqlca.exec("UPDATE articulos SET art_dto = 5 WHERE art_pk = 3");
    auto &w = start<w_articulos>();
    choose(w.tab_1, 4);
    auto &page = w.tabpage_4;
    const struct { std::function<void()> filter; int finds; } cases[] = {
        {[&] {}, 4}, {[&] { type(page.em_2, "caf lech\n"); }, 1}, {[&] { page.uo_3.f_find_item(2); }, 3},
        {[&] { page.cbx_dto.setChecked(true); }, 1}, {[&] { page.cbx_stock.setChecked(true); }, 1},
    };
    for (const auto &[filter, finds] : cases) {
        // Clears the filter of the case before; otherwise the conditions would add up and the
        // counts would be too low.
        click(page.cb_limpio);
        filter();
        click(page.cb_listar);
        EXPECT_EQ(page.dw_tarifas.rowCount(), finds);
    }
    // The list still holds the last case, articles short of stock, so the paper shows the belt and
    // not the shirt.
    click(page.cb_imprimir);
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output;
    EXPECT_TRUE(paper.contains("Cinturón") && paper.contains("24,20") && !paper.contains("Camiseta")) << paper.toStdString();
}

TEST(ArticlePages, ShowTheOrdersOfAnArticle) {
    // Orders 1 and 2 contain article 2, while order 3 contains only article 3 and comes from
    // another supplier. Order 1 also has a line of article 1, which shows that the details aren't
    // limited to the chosen article.
    sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, estped_pk, pedet_fechasal) VALUES (1, 1, 2, 2, '2026-03-01'),"
               " (2, 1, 2, 1, '2026-04-01'), (3, 1, 1, 1, '2026-04-02')");
    sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, proa_pk, pedet_cant) VALUES (1, 1, 1, 2, 5), (2, 1, 1, 1, 7),"
               " (3, 2, 1, 2, 1), (4, 3, 1, 3, 9)");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    choose(w.tab_1, 3);
    auto &page = w.tabpage_3;
    EXPECT_EQ(page.dw_pedidos.rowCount(), 2);
    type(page.em_fhastaemi, "31032026\n");
    EXPECT_EQ(page.dw_pedidos.item(1, "pedidos_cab"), 1);
    EXPECT_EQ(page.dw_detalle.rowCount(), 2) << "all of its lines";
    EXPECT_EQ(page.dw_detalle.item(1, "art_pk"), 2) << "those of the article first";
    click(page.cb_4);
    EXPECT_EQ(page.dw_pedidos.item(page.dw_pedidos.nextSelected(0), "pedidos_cab"), 1) << "the chosen one stays so";
    type(page.em_fdesdereci, "01012026");
    click(page.cb_5);
    EXPECT_EQ(page.dw_pedidos.rowCount(), 2) << "what may still come";
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = 7 WHERE pecab_pk = 2");
    // Order 1 is in state 2 and order 2 now in state 7, yet choosing 1 lists one order: the choice
    // covers state 7 too.
    page.dw_estado.f_find_item(1);
    click(page.cb_5);
    EXPECT_EQ(page.dw_pedidos.rowCount(), 1) << "made by hand or by the till";
    answer("w_buscaproveedor", 2);
    press(Key::F6);
    EXPECT_EQ(page.uo_proveedor.get_pk(), 2);
    // Supplier 2 is still chosen here, and the only order of article 3 comes from supplier 1, so
    // the filter has to go first.
    click(page.cb_4);
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 3"));
    EXPECT_EQ(page.dw_pedidos.rowCount(), 1);
}

TEST(ArticlePages, LabelWhatIsStoredInTheChosenSize) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    kernel->f_set_descriptor(TALLAS, "1");
    kernel->f_set_descriptor(ETIQUETAS, "1");
    // Gives the shirt a second supplier row. The test selects row 2 and size 4, neither of them
    // the first, so that a reload which loses the choice is noticed.
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) VALUES (9, 1, 1, 'CAM-99')");
    auto &w = start<w_articulos>();
    auto &page = w.tabpage_2;
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    choose(w.tab_1, 2);
    click(page.dw_listadoproveedores, 2, "proa_ref");
    click(page.dw_9, page.dw_9.find("talla_pk = 4"));
    // Answer 3 stops without printing and leaves the typed 30 in place, 2 drops it and prints the
    // stored 12,10, and 1 saves it and prints 30,00. Saving comes last because it changes the
    // stored price that the case before needs.
    const struct { int answer; const char *label, *shows; } cases[] = {{3, "", "30"}, {2, "12,10", "12.1"}, {1, "30,00", "30"}};
    for (const auto &c : cases) {
        choose(w.tab_1, 1);
        edit(w.dw_articulo, 1, "art_pvp", "30");
        choose(w.tab_1, 2);
        answerMessage(c.answer, "sin guardar");
        if (*c.label) drive("w_pre_imprimir", [](Window &) { keys("1\t1\n"); });
        // If no label is printed, the newest PDF has to be the same one as before the click.
        const QString before = lastPdf();
        click(page.cb_11);
        EXPECT_EQ(w.dw_articulo.item(1, "art_pvp"), Decimal(c.shows));
        EXPECT_EQ(page.dw_listadoproveedores.currentRow(), 2);
        EXPECT_EQ(page.dw_9.item(page.dw_9.nextSelected(0), "talla_pk"), 4);
        if (!*c.label) {
            EXPECT_EQ(lastPdf(), before);
            continue;
        }
        // The layout option fills columns with runs of blanks; simplified() reduces each to one,
        // so that "Talla: M" can be found.
        const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
        EXPECT_TRUE(paper.contains(c.label) && paper.contains("Talla: M") && paper.contains("Azul")) << qPrintable(paper);
    }
}

/// A line of an article file: code (6), barcode (13), description (90), marked down (13), family (9), price (13)
static QString line(const char *code, const char *name, const char *reduced, int family, const char *price) {
    // A negative width aligns to the left, a positive one to the right. arg() pads but never cuts,
    // so a text longer than its field would push all fields behind it out of place.
    return QString("%1%2%3%4%5%6").arg(code, -6).arg("8412345678905", -13).arg(name, -90).arg(reduced, 13).arg(family, 9).arg(price, 13);
}

static QString storedArticle(long article) {
    // concat_ws leaves NULL values out together with their separator, so a missing price shortens
    // the text instead of emptying it.
    return sqlca.value("SELECT concat_ws(' ', art_desc, art_ref, art_precio, art_pvp, round(art_dto, 2), art_pvp2, art_modificado)"
                       " FROM articulos WHERE art_pk = ?", article).text();
}

TEST(ArticleImport, MakesAndChangesArticles) {
    QTemporaryDir folder;
    const QString file = folder.filePath("articulos.txt");
    {
        // The inner block destroys the TextFile before the window opens the file, so all lines are
        // written by then.
        TextFile text(file, TextFile::Replace);
        // Six lines: one new article, three known ones, and two refused, namely the one without a
        // code and 980001. All carry the same barcode; the new article gets it, which leaves the
        // three counted in the question.
        for (const QString &each : {line("000007", "BUFANDA", "19.36", 2, "24.20"), line("2", "CINTURÓN DE PIEL", "19.36", 2, "24.20"),
                                    line("3", "CAFÉ", "1.10", 3, "1.10"), line("1", "CAMISETA", "0", 2, "12.10"),
                                    line("", "SIN CÓDIGO", "1", 2, "1"), line("980001", "TALLER", "5", 2, "4") + "XX"})
            text.write(each);
    }
    sqlca.exec("UPDATE articulos SET art_modificado = 1, art_dto = 30 WHERE art_pk = 3");
    auto &w = start<w_articulos>();
    const auto import = [&](const char *question) {
        answerFile(file);
        answerMessage(1, "no se pueden importar: 2");
        answerMessage(1, question);
        click(w.pb_6);
    };
    import("nuevos: 1. Artículos que cambian: 3. Códigos de barras que se dejan fuera, porque ya los tienen otros artículos: 3");
    for (const bool again : {false, true}) {     // a second run changes nothing else
        // 24.20 with 21 % tax is 20 without. The reduced 19.36 is 80 % of 24.20, a discount of 20,
        // which the new article takes only in the second run, when it is no longer new.
        EXPECT_EQ(storedArticle(1000007), QString("BUFANDA 000007 20.000 24.200 ") + (again ? "20.00 19.360 1" : "0.00 24.200 1"))
            << "what is new begins at its full price";
        EXPECT_EQ(storedArticle(2), "CINTURÓN DE PIEL 00002 20.000 24.200 20.00 19.360 1");
        // Its two prices in the file are equal, which names no discount, so the 30 stays: 1.10 *
        // 0.7 = 0.77.
        EXPECT_EQ(storedArticle(3), "CAFÉ 00003 1.000 1.100 30.00 0.770 1") << "its discount stays, and its labels are still to be printed";
        EXPECT_EQ(storedArticle(1), "CAMISETA 00001 10.000 12.100 0.00 12.100 0") << "nothing is free";
        if (!again) import("nuevos: 0. Artículos que cambian: 4.");
    }
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_pk, proa_ref, proa_precio) FROM pro_articulo WHERE art_pk = 1000007"),
              "1 000007 20.000");
    EXPECT_EQ(gnvo_articulos->f_cod_barras("8412345678905").pk, 1000007);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM articulos WHERE art_codbar = '8412345678905'"), 1) << "the others keep their own";
}

TEST(ArticleImport, ABarcodeOfAWithdrawnArticleIsFree) {
    QTemporaryDir folder;
    const QString path = folder.filePath("articulos.txt");
    // The withdrawn article stands first in the file, so the scarf doesn't get the barcode merely
    // by being read earlier.
    const QString cap = line("4", "GORRA", "", 2, "9.00"), scarf = line("000007", "BUFANDA", "", 2, "9.00");
    ASSERT_FALSE(replaceFiles({{path, toCodePage(cap + "\r\n" + scarf + "\r\n")}}));
    const str_articulos_leidos read = gnvo_articulos->f_leer_importacion(path);
    EXPECT_EQ(read.codigos_ajenos, 0);
    EXPECT_TRUE(gnvo_articulos->f_importar(read));
    EXPECT_EQ(gnvo_articulos->f_cod_barras("8412345678905").pk, 1000007);
}

/// The first three pass theirs on in a circle; the fourth wants that of an article which the file doesn't name, so 5 can't have its own.
TEST(ArticleImport, ArticlesExchangeTheirBarcodes) {
    sqlca.exec("DELETE FROM articulos");
    for (int article = 1; article < 7; ++article)
        sqlca.exec("INSERT INTO articulos (art_pk, art_desc, famart_pk, art_codbar) VALUES (?, 'GORRA', 2, ?)", article, 840 + article);
    // Position 0 is article 1, which holds 841 and wants 842. Article 4 wants 846, held by article
    // 6, and so keeps 844; article 5 wanted that 844 and keeps 845. These are the two counted in
    // codigos_ajenos.
    const int wanted[] = {2, 3, 1, 6, 4};
    QString text;
    for (int article = 1; article < 6; ++article)
        text += line(qPrintable(QString::number(article)), "GORRA", "", 2, "9.00")
                    .replace("8412345678905", QString::number(840 + wanted[article - 1]).leftJustified(13)) + "\r\n";
    QTemporaryDir folder;
    const QString path = folder.filePath("articulos.txt");
    ASSERT_FALSE(replaceFiles({{path, toCodePage(text)}}));
    const str_articulos_leidos read = gnvo_articulos->f_leer_importacion(path);
    EXPECT_EQ(read.codigos_ajenos, 2);
    EXPECT_TRUE(gnvo_articulos->f_importar(read));
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_codbar ORDER BY art_pk) FROM articulos"), "842,843,841,844,845,846");
}

TEST(ArticleImport, AnAccentInUnicodeMovesNoPrice) {
    QTemporaryDir folder;
    const QString path = folder.filePath("articulos.txt");
    // In UTF-8 the accented letter takes two bytes. Cutting the line by bytes would shift each
    // field behind the description by one, and with it the price.
    ASSERT_FALSE(replaceFiles({{path, (line("000007", "CINTURÓN", "", 2, "24.25") + "\r\n").toUtf8()}}));
    const str_articulos_leidos read = gnvo_articulos->f_leer_importacion(path);
    ASSERT_EQ(read.lineas.size(), 1);
    EXPECT_EQ(read.lineas.begin()->second.descripcion, "CINTURÓN");
    EXPECT_EQ(read.lineas.begin()->second.pvp, Decimal("24.25"));
}

TEST(ArticleImport, ANewPriceBringsItsMargin) {
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "1");
    // Without tax the price and its net amount are the same, which keeps the margins easy to
    // follow.
    sqlca.exec("UPDATE fam_articulo SET famart_iva = 0");
    QTemporaryDir folder;
    for (const char *price : {"10.00", "15.00"}) {
        const QString path = folder.filePath("articulos.txt");
        ASSERT_FALSE(replaceFiles({{path, toCodePage(line("000007", "BUFANDA", "", 2, price) + "\r\n")}}));
        EXPECT_TRUE(gnvo_articulos->f_importar(gnvo_articulos->f_leer_importacion(path)));
        gnvo_articulos->f_cambia_dto({1000007}, 10);
        // The first pass makes the article at 10, which is also its cost, so the margin is 0 and
        // the discount of 10 isn't given. The second raises the price to 15, a margin of 50, and
        // the discount applies: 15 * 0.9 = 13.5.
        const bool second = *price == '1' && price[1] == '5';
        EXPECT_EQ(cal->getdto(1000007, {1, 1}), second ? 10 : 0);
        DataStore label;
        nvo_etiquetas().f_rellenar(label, ETIQUETA_REBAJAS, {{.art_pk = 1000007}});
        EXPECT_EQ(label.item(1, "art_pvp2"), Decimal(second ? "13.5" : "10")) << "as the till takes it";
    }
    EXPECT_EQ(sqlca.value("SELECT art_margen FROM articulos WHERE art_pk = 1000007"), 50);
}

TEST(ArticleImport, KeepsWhatAFileDoesNotSay) {
    QByteArray noise(100'000, '\0');
    // A fixed seed gives the same bytes in each run, so a failure can be repeated. The unsigned
    // product wraps around by definition, and the shift takes the top eight bits.
    for (quint32 i = 0, seed = 7; i < quint32(noise.size()); ++i) noise[i] = char((seed = seed * 1664525 + 1013904223) >> 24);
    const struct { QByteArray file; long refused; } cases[] = {
        {"1\r\n2\r\n3\r\n", 3},
        {toCodePage(line("2", "", "", 2, "30.00") + "\r\n" + line("2", "CINTURÓN", "", 77, "30.00") + "\r\n"
                    + line("2", "CINTURÓN", "", 2, "") + "\r\n" + line("2", "CINTURÓN", "", 2, "-3") + "\r\n"), 4},
        {toCodePage(line("2", "CINTURÓN", "", 2, "30.00")).chopped(4), 1},       // it has broken off: not 3 for 30
        {noise, noise.count('\n') + 1},
    };
    auto &w = start<w_articulos>();
    const QString before = sqlca.value("SELECT group_concat(art_pk, art_desc, art_codbar, art_pvp, famart_pk) FROM articulos");
    for (const auto &[bytes, refused] : cases) {
        QTemporaryDir folder;
        const QString path = folder.filePath("articulos.txt");
        ASSERT_FALSE(replaceFiles({{path, bytes}}));
        answerFile(path);
        answerMessage(1, QString("no se pueden importar: %1.").arg(refused));
        click(w.pb_6);
        EXPECT_EQ(sqlca.value("SELECT group_concat(art_pk, art_desc, art_codbar, art_pvp, famart_pk) FROM articulos"), before);
    }

    // What is new costs what it is sold for, also beside a higher "reduced" price; and nothing stands behind the end.
    QTemporaryDir other;
    const QString dear = other.filePath("articulos.txt");
    ASSERT_FALSE(replaceFiles({{dear, toCodePage(line("000008", "GORRO", "120.00", 2, "100.00") + "\r\n") + endOfText}}));
    const str_articulos_leidos read = gnvo_articulos->f_leer_importacion(dear);
    EXPECT_EQ(read.rechazadas, 0);
    EXPECT_TRUE(gnvo_articulos->f_importar(read));
    EXPECT_EQ(sqlca.value("SELECT art_pvp2 FROM articulos WHERE art_pk = 1000008"), 100);

    // Its barcode and its discount stay.
    sqlca.exec("UPDATE articulos SET art_dto = 10, art_pvp2 = 21.78 WHERE art_pk = 2");
    QTemporaryDir folder;
    const QString path = folder.filePath("articulos.txt");
    ASSERT_FALSE(replaceFiles({{path, toCodePage(line("2", "CINTURÓN", "", 2, "30.00").replace("8412345678905", QString(13, ' ')))}}));
    EXPECT_TRUE(gnvo_articulos->f_importar(gnvo_articulos->f_leer_importacion(path)));
    // 30 / 1.21 gives 24.793, and the kept discount of 10 brings the reduced price to 27. The
    // reference stays as it was stored, though the file says only 2.
    EXPECT_EQ(storedArticle(2), "CINTURÓN 00002 24.793 30.000 10.00 27.000 1");
    EXPECT_EQ(sqlca.value("SELECT art_codbar FROM articulos WHERE art_pk = 2"), "2000000000022");
}
