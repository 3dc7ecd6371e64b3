/*
 * Tests the import of the files that suppliers send with their goods. A test opens the import
 * page, loads a file written to a temporary folder, settles what the page asks about family, order
 * or article, and then clicks cb_4 to book the goods. The lines wait in dw_1 until then, with a
 * remark in aviso, and those with an error hold the import back. The results are read as order
 * lines by the note's number, which can come from the file's name, and as stock. The tests build
 * on the shop's sample data, in which supplier 2 sells the belt CIN-20 and five belts are in
 * stock.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqimportar/uo_importar.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqproveedores/w_proveedores.h"
#include <QFile>
#include <QTemporaryDir>

class SupplierFiles : public testing::Test {
protected:
    uo_importar &open() {
        auto &w = start<w_proveedores>();
        choose(w.tab_1, 6);
        return w.tabpage_5;
    }
    void load(uo_importar &page, const char *name, const QByteArray &text) {
        QFile file(folder.filePath(name));
        ASSERT_TRUE(file.open(QFile::WriteOnly));
        file.write(text);
        file.close();
        // Supplier 2 is filled in when the page has none, so a test that needs another one must
        // type it before it loads.
        if (page.uo_proveedor.get_pk() < 1) type(page.uo_proveedor.sle_codigo, "2\t");
        settle();
        // The answer to the file dialog has to be ready before the click that opens it.
        answerFile(file.fileName());
        click(page.cb_1);
    }
    // Gives the order lines of a delivery note, each as article, pieces ordered, pieces received,
    // price and state. Whole numbers lose their .000, but 8.500 keeps its zeros.
    static QString received(const char *note) {
        return sqlca.value("SELECT group_concat(concat_ws(' ', art_desc, pedet_cant, pedet_cant_real, pedet_precio, pedidos_det.estped_pk)"
                           " ORDER BY pedet_pk)"
                           " FROM pedidos_cab JOIN pedidos_det USING (pecab_pk, pecab_alm) JOIN pro_articulo USING (proa_pk)"
                           " JOIN articulos USING (art_pk)"
                           " WHERE pecab_referencia = ?", note).text().remove(".000");
    }
    static Value stock(const char *article) { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_desc = ?", article); }
    const QTemporaryDir folder;
};

// The text is in the Windows code page, where F3 and D3 are accented letters and 80 is the euro
// sign. The last two prices use point and comma in opposite ways; in each the last sign stands
// before the decimals.
static const QByteArray delivery = "Referencia;Descripci\xF3n;Cantidad;Precio\r\n"
                                   "CIN-20;CINTUR\xD3N;10;8,50 \x80\r\n"
                                   "CIN-20;CINTUR\xD3N;1;0\r\n"                   // one for nothing
                                   "GUA-1.A77;GUANTES;4;\"1.012,345\"\r\n"
                                   "GUA-1.A77;GUANTES;2;1,010.50\r\n";

TEST_F(SupplierFiles, BringGoodsAndNewArticlesOnce) {
    kernel->f_set_descriptor(ROTURAS, "1");
    auto &page = open();
    load(page, "A-77 (1).csv", delivery);
    EXPECT_EQ(page.dw_1.value("lineas"), "4 / 5") << "the headings are no goods";
    // The gloves are unknown and can't be created without a family, so the import is refused until
    // one is chosen.
    answerMessage(1, "no se pueden importar");
    click(page.cb_4);
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    edit(page.dw_1, 2, "rotura", "3");
    answerMessage(1, "colores nuevos");
    click(page.cb_4);
    EXPECT_EQ(received("A-77"), "CINTURÓN 10 10 8.500 3,CINTURÓN 1 1 0 3,GUANTES 4 4 1012.345 3,GUANTES 2 2 1010.500 3");
    // Five in stock, ten bought and one for nothing. The three broken ones are noted on the line
    // and not taken off here.
    EXPECT_EQ(stock("CINTURÓN"), 16);
    EXPECT_EQ(stock("GUANTES"), 6);
    EXPECT_EQ(sqlca.value("SELECT max(pedet_rotos) FROM pedidos_det"), 3);
    // The two lines with gloves must make one article, in the chosen family and with 4 + 2 pieces.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', count(*), min(famart_pk), min(pro_pk), min(proa_ref), min(proa_stock) + 0) FROM articulos"
                          " JOIN pro_articulo USING (art_pk)"
                          " WHERE art_desc = 'GUANTES'").text().remove(".000"), "1 2 2 GUA-1.A77 6");
    EXPECT_EQ(sqlca.value("SELECT proa_precio FROM pro_articulo WHERE proa_pk = 2"), Decimal("8.5")) << "nothing is no price";

    // The copy mark in the first file's name is not part of the number, so both files count as
    // note A-77. The second answer declines to import it again.
    load(page, "A-77.csv", delivery);
    EXPECT_EQ(page.dw_1.value("errores"), 0) << "the article is known by now";
    answerMessage(2, "A-77");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 16);
}

TEST_F(SupplierFiles, HavePointsBetweenThousandsWhereCommasStandBeforeDecimals) {
    auto &page = open();
    // The file as a whole decides what a point means. 8,50 in the first shows a decimal comma, so
    // 1.000 is a thousand there; 0.500 stays a half, since no thousands begin with 0. With 8.50 in
    // the second file, 1.000 is one.
    const struct { const char *text, *read; } files[] = {
        {"CIN-20;CINTA;1.000;1.250\nGUA-1;GUANTES;0.500;8,50\nSOFA;SOFA;1;-1.250.000\n", "1000 1250,0.5 8.5,1 -1250000"},
        {"CIN-20;CINTA;1.000;1.250\nGUA-1;GUANTES;2;8.50\n", "1 1.25,2 8.5"},
    };
    for (const auto &[text, read] : files) {
        load(page, "A-9.csv", text);
        QStringList lines;
        for (const Row line : page.dw_1) lines << line["proa_stock"].text() + ' ' + line["proa_precio"].text();
        EXPECT_EQ(lines.join(','), read);
    }
}

TEST_F(SupplierFiles, FollowTheFamilyThatWasMeant) {
    auto &page = open();
    load(page, "A-1.txt", "GUA-1\tGUANTES\t4\t8\nBOT-1\tBOTAS\t2\t8\nCIN-20\tCINTUR\xD3N\t1\t8\n");
    // The lambda hides the function of the same name, which is why that one is called with a
    // leading ::.
    const auto choose = [&page](const char *family) { ::choose(page.uo_familia, page.uo_familia.findItem(family)); };
    const auto families = [&page] {
        QStringList names;
        for (const Row line : page.dw_1) names << line["fam_articulo_famart_desc"].text();
        return names.join(' ');
    };
    choose("BAR");                               // the wrong one
    choose("ROPA");
    EXPECT_EQ(families(), "ROPA ROPA ROPA") << "the belt is known";
    // Sets the family of the current line alone; a later choice for the whole file must pass it
    // over.
    click(page.dw_1, 2, "art_desc");
    choose("BAR");
    click(page.cb_3);
    EXPECT_EQ(families(), "ROPA BAR ROPA");
    choose("ROPA");
    EXPECT_EQ(families(), "ROPA BAR ROPA") << "what was set for it alone stays";
}

TEST_F(SupplierFiles, ThatAreLongGoOnWhereTheyBrokeOff) {
    QByteArray text;
    for (int line = 1; line <= 600; ++line) text += "CIN-20;CINTUR\xD3N;1;" + QByteArray(line == 400 ? "9999999999" : "8,50") + "\r\n";
    auto &page = open();
    load(page, "B-1.csv", text);
    answerMessage(1, "se ha interrumpido");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 5 + 250);
    dataErrors();                          // a price that no column holds
    edit(page.dw_1, 400, "proa_precio", "8,50");
    // Goes on behind the 250 lines that are in already; starting again would bring them twice.
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 5 + 600);
    EXPECT_EQ(sqlca.value("SELECT group_concat(pecab_referencia ORDER BY pecab_pk SEPARATOR ' ') FROM pedidos_cab"
                          " WHERE pecab_referencia LIKE 'B-1%'"), "B-1, 1-250/600 B-1, 251-500/600 B-1, 501-600/600");
    // The note is now spread over three orders with numbers such as B-1, 1-250/600. It must still
    // be recognised as B-1.
    load(page, "B-1.csv", text.replace("9999999999", "8,50"));
    answerMessage(2, "B-1");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 5 + 600);
}

TEST_F(SupplierFiles, AnswerAnOrder) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 2, .pedet_cant = 10, .pedet_precio = 8, .estped_pk = ENVIADO},
                                             {.proa_pk = 4, .pedet_cant = 3, .pedet_precio = 2, .estped_pk = ENVIADO}});
    auto &page = open();
    load(page, "A-1.txt", "CIN-20\tCINTURON\t4\t8\nCAM-10\tCAMISETA\t1\t5\n");
    // The supplier has an open order and none was chosen. The second answer stops the import, so
    // that the order can be picked.
    answerMessage(2, "importar sin pedido");
    click(page.cb_4);
    choose(page.uo_pedido, 2);
    EXPECT_EQ(page.dw_1.item(1, "aviso"), "Incompleto");
    EXPECT_EQ(page.dw_1.item(2, "aviso"), "No pedido");
    click(page.cb_4);
    // State 2 is sent, 3 received and 4 received in part. Four of ten belts came, no cap, and the
    // shirt that nobody ordered gets a line of its own.
    EXPECT_EQ(received("A-1"), "CINTURÓN 10 4 8 4,GORRA 3 0 2 2,CAMISETA 1 1 5 3");
    load(page, "A-2.txt", "CIN-20\tCINTURON\t6\t8\nGOR-5\tGORRA\t3\t2\n");
    choose(page.uo_pedido, 2);
    // Six belts are complete because four of the ten have come before.
    EXPECT_EQ(page.dw_1.item(1, "aviso"), "Completo") << "with what is left of it";
    click(page.cb_4);
    EXPECT_EQ(received("A-1, A-2"), "CINTURÓN 10 10 8 3,GORRA 3 3 2 3,CAMISETA 1 1 5 3");
    EXPECT_EQ(stock("CINTURÓN"), 15);
}

TEST_F(SupplierFiles, FillAnOrderWithALineForEachSize) {
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    const std::pair<int, int> ordered[] = {{3, 5}, {2, 5}, {4, 6}};
    for (const auto &[pieces, price] : ordered)
        gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = pieces, .pedet_precio = price, .estped_pk = ENVIADO}});
    auto &page = open();
    load(page, "A-1.txt", "CAM-10\tCAMISETA\t3\t5\nCAM-10\tCAMISETA\t2\t5\nCAM-10\tCAMISETA\t3\t6\n");
    choose(page.uo_pedido, 2);
    const auto said = [&page] {
        QStringList notes;
        for (const Row line : page.dw_1) notes << line["aviso"].text();
        return notes.join(' ');
    };
    // Pieces of one article at one price are judged together: 3 and 2 fill the five ordered at 5,
    // while 3 of the four ordered at 6 don't.
    EXPECT_EQ(said(), "Completo Completo Incompleto");
    edit(page.dw_1, 3, "proa_stock", "4");
    // Without this line just two of the five at price 5 are left, so the remark changes on both
    // lines at that price.
    click(page.dw_1, 1, "marcado");
    EXPECT_EQ(said(), "Incompleto Incompleto Completo");
}

TEST_F(SupplierFiles, ThatAreLongAnswerAnOrderInPortions) {
    // seq_1_to_300 is a table of numbers that MariaDB provides, which spares 300 inserts. The new
    // keys start above 1000 and keep clear of the sample data.
    sqlca.exec("INSERT INTO articulos (art_pk, art_desc, famart_pk, estart_pk, art_stock_actual)"
               " SELECT 1000 + seq, concat('A', seq), 2, 1, 0 FROM seq_1_to_300");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) SELECT 1000 + seq, 1000 + seq, 2, concat('R', seq)"
               " FROM seq_1_to_300");
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO, .pecab_referencia = "D-0"}), 1};
    QList<str_linea_pedido> ordered;
    QByteArray text;
    for (int n = 1; n <= 300; ++n) {
        ordered << str_linea_pedido {.proa_pk = 1000 + n, .pedet_cant = 2, .pedet_precio = 1, .estped_pk = ENVIADO};
        text += "R" + QByteArray::number(n) + ";A;2;" + (n == 290 ? "9999999999" : "1") + "\r\n";
    }
    gnvo_pedidos->f_crearpedidos_det(order, ordered);
    const auto state = [&] {
        return sqlca.value("SELECT concat_ws(' ', pecab_referencia, estped_pk, (SELECT sum(art_stock_actual) FROM articulos"
                           " WHERE art_pk > 1000)) FROM pedidos_cab WHERE pecab_pk = ?", order.pk).text().remove(".000");
    };
    auto &page = open();
    // The last of the 301 lines names the first article again, far away from its first line and
    // beyond the first portion.
    load(page, "D-1.csv", text + "R1;A;1;1\r\n");
    choose(page.uo_pedido, 2);
    answerMessage(1, "se ha interrumpido");
    click(page.cb_4);
    // Lines of one article stay in one portion, so the first 250 lines hold 249 articles: 249
    // times 2 pieces, and 1 more of the first.
    EXPECT_EQ(state(), "D-0, D-1, 1-250/301 4 499") << "with both lines of the first article";
    dataErrors();
    edit(page.dw_1, 290, "proa_precio", "1");
    click(page.cb_4);
    // All 300 articles have their 2 pieces, and the first has 1 more. The note loses the range of
    // lines once it is complete.
    EXPECT_EQ(state(), "D-0, D-1 3 601");
}

TEST_F(SupplierFiles, FillAnOrderInSizesThoughTheyNameNone) {
    kernel->f_set_descriptor(TALLAS, "1");
    const auto write = [](std::initializer_list<std::pair<Decimal, const char *>> sizes) {
        const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
        QList<str_linea_pedido> lines;
        // Each line gets the next size, beginning with 1, as the list is still one shorter when
        // its size is asked for.
        for (const auto &[quantity, price] : sizes)
            lines << str_linea_pedido {.proa_pk = 1, .pedet_cant = quantity, .pedet_precio = Decimal(price), .talla = {lines.size() + 1, 1},
                                       .estped_pk = ENVIADO};
        gnvo_pedidos->f_crearpedidos_det(order, lines);
        return order;
    };
    // Books what was read and gives the state of the order, then for each line its size, the
    // pieces received and the price.
    const auto receive = [](const ShopKey &order, const QList<str_leido> &read) {
        EXPECT_TRUE(sqlca.save([&] { return gnvo_pedidos->f_recibir_leidos(order, "A-1", read); }));
        return sqlca.value("SELECT concat_ws(' ', (SELECT estped_pk FROM pedidos_cab WHERE pecab_pk = ?), group_concat(concat_ws('/',"
                           " talla_pk, pedet_cant_real + 0, pedet_precio + 0) ORDER BY pedet_pk SEPARATOR ' ')) FROM pedidos_det"
                           " WHERE pecab_pk = ?", order.pk, order.pk).text().remove(".000");
    };
    const auto shirts = [](int quantity, const char *price) {
        return str_leido {.art_pk = 1, .cantidad = quantity, .precio = Decimal(price)};
    };
    EXPECT_EQ(receive(write({{3, "5"}, {5, "5"}}), {shirts(3, "5"), shirts(5, "5")}), "3 1/3/5 2/5/5");
    EXPECT_EQ(receive(write({{3, "2"}, {5, "4"}}), {shirts(5, "4"), shirts(3, "2")}), "3 1/3/2 2/5/4") << "each at its price";
    // No line was ordered at 6. The five shirts go to the line that the cheaper ones leave open,
    // which takes over the new price.
    EXPECT_EQ(receive(write({{3, "2"}, {5, "4"}}), {shirts(3, "2"), shirts(5, "6")}), "3 1/3/2 2/5/6") << "one has become dearer";
    EXPECT_EQ(receive(write({{3, "2"}, {5, "4"}}), {shirts(3, "2")}), "4 1/3/2 2/0/4");
    EXPECT_EQ(sqlca.value("SELECT estped_pk FROM pedidos_det ORDER BY pedet_pk DESC LIMIT 1"), ENVIADO) << "it is still to come";
}

TEST_F(SupplierFiles, HaveTheirNumberTypedBehindTheSuppliers) {
    auto &page = open();
    type(page.uo_proveedor.sle_codigo, "99\n");
    settle();
    EXPECT_TRUE(page.uo_proveedor.sle_codigo.hasFocus()) << "nobody has this number";
    answer("w_buscaproveedor", 2);
    press(Key::F6);
    // Enter, like the search window, leads on to the number of the note, whereas Tab does not. The
    // A-2 replaces the A-1 that was there instead of being added to it.
    settle();
    keys("A-1");
    type(page.uo_proveedor.sle_codigo, "1\n");
    settle();
    keys("A-2");
    EXPECT_EQ(page.sle_1.text(), "A-2");
    type(page.uo_proveedor.sle_codigo, "2\t");
    settle();
    EXPECT_FALSE(page.sle_1.hasFocus());
}

TEST_F(SupplierFiles, GetLabelsForTheSizesThatTheirOrderNames) {
    kernel->f_set_descriptor(TALLAS, "1");
    kernel->f_set_descriptor(ETIQUETAS, "1");
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 2, .estped_pk = ENVIADO}), 1};
    // Three shirts in S and three in M are ordered. The files name no sizes, so the pieces fill
    // the order's lines in turn: four are 3 S and 1 M, and the next one is an M.
    gnvo_pedidos->f_crearpedidos_det(order, {{.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5, .talla = {1, 1}, .estped_pk = ENVIADO},
                                             {.proa_pk = 1, .pedet_cant = 3, .pedet_precio = 5, .talla = {4, 1}, .estped_pk = ENVIADO}});
    QTemporaryDir papers;
    setPdfFolder(papers.path());
    auto &page = open();
    const struct { const char *note; QByteArray came; const char *labels; } deliveries[] = {
        {"A-1.csv", "CAM-10;CAMISETA;4;5\n", "3 S, 1 M"}, {"A-2.csv", "CAM-10;CAMISETA;1;5\n", "0 S, 1 M"},
        {"A-3.csv", "CAM-10;CAMISETA;5;5\nCIN-20;CINTURON;1;8\n", "3 S, 2 M"}};
    for (const auto &[note, came, labels] : deliveries) {
        if (QString(note) == "A-3.csv") sqlca.exec("UPDATE pedidos_cab SET pecab_referencia = 'A-3, 1-1/2'");    // it broke off
        load(page, note, came);
        choose(page.uo_pedido, 2);
        click(page.cb_4);
        // Both answers are prepared before the click, because the windows open while it is being
        // handled.
        drive("w_tipo_etiqueta", [](Window &) { press(Key::Enter); });
        answer("w_pre_imprimir", 0);
        click(page.cb_imprimir);
        const QString sheet = runProgram("pdftotext", {lastPdf(), "-"}).output;
        EXPECT_EQ(QString("%1 S, %2 M").arg(sheet.count("Talla: S")).arg(sheet.count("Talla: M")), labels) << qPrintable(sheet);
    }
}

TEST_F(SupplierFiles, BringGoodsWhoseSizeIsStillToBeCounted) {
    kernel->f_set_descriptor(TALLAS, "1");
    auto &page = open();
    load(page, "B-1.csv", "CAM-10;CAMISETA;5;5\nFAL-1;FALDA;2;9\nCIN-20;CINTURON;1;8\n");
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    EXPECT_EQ(page.dw_1.item(1, "aviso"), "Sin talla hasta que se cuente");
    EXPECT_TRUE(page.dw_1.item(2, "aviso").text().contains("Sin talla"));
    EXPECT_EQ(page.dw_1.item(3, "aviso"), "") << "it has only one";
    click(page.cb_4);
    const auto rows = [](const char *article) {
        return sqlca.value("SELECT group_concat(concat_ws('/', tipta_pk, color_pk, talla_stock + 0) ORDER BY talla_pk SEPARATOR ' ')"
                           " FROM tallas JOIN articulos USING (art_pk) WHERE art_desc = ?", article).text().remove(".000");
    };
    // concat_ws leaves out nulls, so the bare 5 at the end is a row without size and colour. It
    // holds the new shirts until they are counted, and the sizes in stock stay as they are.
    EXPECT_EQ(rows("CAMISETA"), "1/2/3 2/2/4 1/3/3 2/3/2 5");
    EXPECT_EQ(rows("FALDA"), "1/1/0 2/1/0 2") << "it can be counted into the sizes of its family";
}

/// An exchange makes the central purchasing the supplier of all that a shop has ordered, and brings what the centre has ordered for it.
TEST_F(SupplierFiles, AreKnownInAShopAfterItsExchange) {
    // Makes this a shop and not the centre.
    gb_tpv_central = false;
    auto &page = open();
    load(page, "A-77.txt", "CIN-20\tCINTURON\t10\t8\n");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 15);
    sqlca.exec("INSERT INTO proveedores (pro_pk, pro_nombre, pro_central_sn) VALUES (9, 'CENTRAL', 1)");
    sqlca.exec("UPDATE pedidos_cab SET pro_pk = 9");
    // A number identifies an order only together with its warehouse. The order of warehouse 1 is
    // received already; the goods belong to that of warehouse 3.
    for (const long warehouse : {1, 3})          // two orders of one number
        sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, estped_pk, pedet_fechasal) VALUES (70, ?, 9, ?, '2026-12-01')",
                   warehouse, warehouse == 1 ? RECIBIDO : DE_CENTRAL);
    sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, proa_pk, pedet_cant, pedet_precio, estped_pk, talla_alm)"
               " VALUES (700, 70, 3, 2, 10, 8, ?, 1)", DE_CENTRAL);

    load(page, "A-77.txt", "CIN-20\tCINTURON\t10\t8\n");
    choose(page.uo_pedido, page.uo_pedido.findItem("70 - 01/12/2026"));
    // The order of A-77 now belongs to supplier 9, but the note must still be known, or the ten
    // belts would come in twice.
    answerMessage(2, "A-77");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 15);
    // With a number that hasn't been used the same goods are booked: 15 + 10 belts.
    page.sle_1.setText("A-78");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 25);
    EXPECT_EQ(sqlca.value("SELECT group_concat(pecab_alm, ' ', estped_pk ORDER BY pecab_alm) FROM pedidos_cab WHERE pecab_pk = 70"),
              "1 3,3 3");
}

TEST_F(SupplierFiles, AskWhoseArticleAReferenceMeans) {
    auto &page = open();
    // CIN-20 and GOR-5 are references of supplier 2. For supplier 1 they may mean something else,
    // so the page asks instead of taking the article.
    type(page.uo_proveedor.sle_codigo, "1\t");
    load(page, "C-1.csv", "CIN-20;HEBILLA;4;3\nGOR-5;VISERA;2;1\nCIN-20;HEBILLA;1;3\n");
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    EXPECT_EQ(page.dw_1.item(1, "aviso"), "¿Es CINTURÓN (TEXTILES LEVANTE, S.A.)?");
    answerMessage(1, "no se pueden importar");
    click(page.cb_4);
    click(page.dw_1, 1, "aviso");
    click(page.cb_otro);
    click(page.dw_1, 2, "aviso");
    click(page.cb_ese);
    EXPECT_EQ(page.dw_1.value("errores"), 0);
    click(page.cb_4);
    EXPECT_EQ(received("C-1"), "HEBILLA 4 4 3 3,GORRA 2 2 1 3,HEBILLA 1 1 3 3");
    EXPECT_EQ(stock("HEBILLA"), 5);
    EXPECT_EQ(stock("CINTURÓN"), 5);
}

TEST_F(SupplierFiles, MayNameArticlesByTheirBarcodes) {
    auto &page = open();
    load(page, "E-1.csv", "2000000000022;CINTO;4;8\n2000000000039;CORTADO;1;1\n2000000000046;GORRA;1;1\n");
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    QStringList found;
    for (const Row line : page.dw_1) found << line["art_desc"].text() + ' ' + line["aviso"].text();
    // Supplier 2 sells the belt, so its barcode is enough. The coffee is another supplier's and
    // needs an answer, and the withdrawn cap is passed over.
    EXPECT_EQ(found.join(", "), "CINTURÓN , CORTADO ¿Es CAFÉ CON LECHE (PROVEEDOR GENERAL)?, GORRA Artículo nuevo") << "withdrawn";
    click(page.dw_1, 2, "aviso");
    click(page.cb_ese);
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 9);
    EXPECT_EQ(stock("CAFÉ CON LECHE"), 51);
    // The coffee gets the code as its reference at this supplier, so it need not be asked about
    // again. The belt keeps the reference that it has.
    EXPECT_EQ(sqlca.value("SELECT group_concat(proa_ref ORDER BY art_pk) FROM pro_articulo WHERE pro_pk = 2 AND art_pk IN (2, 3)"),
              "CIN-20,2000000000039");
}

TEST_F(SupplierFiles, KnowGoodsByBarcodesThatOthersGiveToo) {
    // Belt and cap now share a barcode, and the file writes it with two leading zeros and with
    // none. Both forms must be recognised, and the line that says GORRA must get the cap.
    sqlca.exec("UPDATE articulos SET art_codbar = '036000291452' WHERE art_pk IN (2, 4)");       // the belt, and a cap that is sold again
    sqlca.exec("UPDATE articulos SET estart_pk = 1 WHERE art_pk = 4");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) VALUES (90, 2, 1, '0036000291452')");
    // The coffee has no supplier any more, so the question names none.
    sqlca.exec("DELETE FROM pro_articulo WHERE art_pk = 3");
    auto &page = open();
    load(page, "E-1.csv", "0036000291452;CINTO;4;8\n36000291452;GORRA;1;1\n2000000000039;CORTADO;1;1\n");
    QStringList found;
    for (const Row line : page.dw_1) found << line["art_desc"].text() + ' ' + line["aviso"].text();
    EXPECT_EQ(found.join(", "), "CINTURÓN , GORRA , CORTADO ¿Es CAFÉ CON LECHE?");
}

TEST_F(SupplierFiles, SayWhatIsWithdrawnAndKnowBooksWithHyphens) {
    // The code 20000012 is the belt's barcode and also the reference of the withdrawn cap; the
    // article that is still sold has to win.
    sqlca.exec("UPDATE articulos SET art_codbar = if(art_pk = 1, '9788467510003', '20000012') WHERE art_pk IN (1, 2)");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) VALUES (90, 4, 2, '20000012')");
    auto &page = open();
    load(page, "E-1.csv", "GOR-5;GORRA;;1\n20000012;CINTO;4;8\n"
                        "978-84-675-1000-3;LIBRO;1;1\n978-8467510003;LIBRO;1;1\n200-00012;TACO;1;1\n");
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    QStringList found;
    for (const Row line : page.dw_1) found << line["art_desc"].text() + ' ' + line["aviso"].text();
    // One line can have two remarks. Hyphens are ignored in the number of a book, wherever they
    // stand, but not in 200-00012, which is taken as a new code.
    EXPECT_EQ(found.join(", "), "GORRA Falta la cantidad. Artículo de BAJA, CINTURÓN , CAMISETA , CAMISETA , TACO Artículo nuevo");
}

TEST_F(SupplierFiles, WaitForCodesThatASpreadsheetHasCut) {
    // A reference stored in the cut form must not match, since many codes are cut to the same
    // text. The two cups have the same one.
    sqlca.exec("UPDATE pro_articulo SET proa_ref = '8,41E+12' WHERE proa_pk = 2");                // came in so before
    auto &page = open();
    page.sle_1.setText("A-5");
    // The line break within quotes belongs to the description and does not end the line. 2E+3 is
    // short enough to be a real code and is accepted.
    load(page, "x.csv", "8,41E+12;TAZA ROJA;4;3\n8.41e+12;\"TAZA \r\nAZUL\";6;3\n2E+3;PLATO  HONDO;1;1\n");
    choose(page.uo_familia, page.uo_familia.findItem("ROPA"));
    QStringList found;
    for (const Row line : page.dw_1) found << line["art_desc"].text() + ' ' + line["aviso"].text();
    EXPECT_EQ(found.join(", "), "TAZA ROJA La hoja de cálculo ha recortado el código, TAZA AZUL La hoja de cálculo ha recortado el código,"
                                " PLATO  HONDO Artículo nuevo");
    edit(page.dw_1, 1, "proa_ref", "8410000000018");
    edit(page.dw_1, 2, "proa_ref", "8410000000025");
    click(page.cb_4);
    EXPECT_EQ(received("A-5"), "TAZA ROJA 4 4 3 3,TAZA AZUL 6 6 3 3,PLATO  HONDO 1 1 1 3") << "the note that was typed";
}

TEST_F(SupplierFiles, BringWholeUnitsWhereTheShopHasNoOthers) {
    kernel->f_set_descriptor(SOLO_ENTEROS, "1");
    auto &page = open();
    load(page, "F-1.csv", "CIN-20;CINTURON;2,5;8\n");
    click(page.cb_4);
    // 2.5 belts are rounded to 3, which makes 8 with the five in stock.
    EXPECT_EQ(stock("CINTURÓN"), 8);
}

TEST_F(SupplierFiles, HaveTheirColumnsWhereTheSupplierPutsThem) {
    auto &page = open();
    load(page, "x.csv", "1,99;CINTURON;x;5;CIN-20\n");
    EXPECT_EQ(page.dw_1.item(1, "proa_ref"), "1,99");
    // The fields are reference, quantity, price and description, counted from 1 as in equi_campo;
    // f_elegir_columna counts them from 0. Columns count from 1 in both.
    const std::pair<const char *, int> columns[] = {{"1", 5}, {"2", 4}, {"3", 1}, {"4", 2}};
    for (const auto &[field, column] : columns) page.f_elegir_columna(toLong(field) - 1, column);
    EXPECT_EQ(page.dw_1.item(1, "proa_ref"), "CIN-20");
    EXPECT_EQ(page.dw_1.item(1, "proa_stock"), 5);
    EXPECT_EQ(page.dw_1.item(1, "proa_precio"), Decimal("1.99"));
    press(Key::F4);
    // Entering the supplier again must leave the chosen columns stored for this supplier.
    type(page.uo_proveedor.sle_codigo, "2\t");
    for (const auto &[field, column] : columns)
        EXPECT_EQ(sqlca.value("SELECT equi_equi FROM equivalencias WHERE pro_pk = 2 AND equi_campo = ?", field), column);
}

TEST_F(SupplierFiles, ThatAreBrokenChangeNothing) {
    auto &page = open();
    answerMessage(1, "un proveedor");
    click(page.cb_1);
    answerMessage(1, "no contiene datos");
    load(page, "x.csv", "");
    answerMessage(1, "No se puede leer");
    // The file begins like the zip archive that a workbook is, but nothing usable follows.
    load(page, "x.xlsx", QByteArray("PK\3\4 and nothing of a workbook"));
    EXPECT_EQ(page.dw_1.rowCount(), 0);
    load(page, "x.csv", "CIN-20;CINTURON;muchos;5\n;SIN REFERENCIA;1;2\n");
    // The third answer keeps the page open with its lines, so the same file can be put right
    // below.
    answerMessage(3, "sin guardar");
    press(Key::Esc);
    answerMessage(1, "no se pueden importar");
    click(page.cb_4);
    // A quantity in place of the word, and no tick on the line without a reference: that leaves
    // one good line, with three belts.
    edit(page.dw_1, 1, "proa_stock", "3");
    click(page.dw_1, 2, "marcado");
    click(page.cb_4);
    EXPECT_EQ(stock("CINTURÓN"), 8);
}
