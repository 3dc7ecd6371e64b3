/*
 * Tests a shop that keeps stock by size, from the windows down to the tables: counting, new and
 * imported articles, a change of family, sizes out of use, goods not yet sorted and the table of
 * sizes. The rule behind most figures is that an article's stock is the sum of its size rows in
 * use, so a change to one row has to reach the article. Dialogs opened by a click are answered by
 * a handler given to drive beforehand. The last test is about additional barcodes and does without
 * sizes.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/file/w_nuevoarticulo.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/sizes/w_reasignar_tallas.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <QTemporaryDir>

struct SizedShop : testing::Test { void SetUp() override { kernel->f_set_descriptor(TALLAS, "1"); } };

// Opens the article window on article 1, whose sizes hold 3, 4, 3 and 2 pieces, 12 together.
static w_articulos &shirt() {
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 1"));
    return w;
}

TEST_F(SizedShop, CountsEachSize) {
    auto &w = shirt();
    const long row = w.tabpage_7.dw_2.find("talla_pk = 3");
    edit(w.tabpage_7.dw_2, row, "talla_stock", "8");
    click(w.cb_guardar);
    // Size 3 goes from 3 to 8, so the article goes from 12 to 17 and its supplier row with it. The
    // history gets one line, for the changed size only.
    EXPECT_EQ(w.dw_articulo.item(1, "art_stock_actual"), 17);
    EXPECT_EQ(sqlca.value("SELECT proa_stock FROM pro_articulo WHERE art_pk = 1"), 17);
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', art_pk, talla_pk, hist_antes, hist_despues)) FROM historico_inv"),
              "1 3 3.000 8.000");
}

TEST_F(SizedShop, ANewArticleCanBeSoldInTheSizesOfItsFamily) {
    auto &w = start<w_nuevoarticulo>();
    keys("BLUSA");
    edit(w.dw_articulo, 1, "famart_pk", "ROPA");
    edit(w.dw_articulo, 1, "art_pvp", "20");
    click(w.pb_guardar);
    // The family ROPA has sizes 1 and 2, so saving makes a row for both, in colour 1 and with no
    // stock.
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', talla_alm, tipta_pk, color_pk, talla_stock) ORDER BY tipta_pk) FROM tallas"
                          " WHERE art_pk = ?", answerOf(w).number()), "1 1 1 0.000,1 2 1 0.000");
}

TEST_F(SizedShop, ArticlesFromTheCentresFileHaveTheSizesOfTheirFamily) {
    str_articulos_leidos file;
    for (const auto &[article, family] : {std::pair {100L, 2L}, {101L, 3L}, {102L, 2L}})
        file.lineas[article] = {.referencia = QString::number(article), .descripcion = "NUEVO", .familia = family, .iva = 21, .pvp = 10};
    ASSERT_TRUE(gnvo_articulos->f_importar(file));
    // Family 3 has no sizes, so article 101 gets a single row with neither size nor colour;
    // concat_ws skips the NULLs and leaves only its number.
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', art_pk, tipta_pk, color_pk) ORDER BY talla_pk) FROM tallas"
                          " WHERE art_pk >= 100"),
              "100 1 1,100 2 1,101,102 1 1,102 2 1");
}

TEST_F(SizedShop, AnotherFamilyHasOtherSizes) {
    sqlca.exec("INSERT INTO tipo_talla (tipta_pk, famart_pk, tipta_desc) VALUES (5, 3, 'G'), (6, 3, 'P')");
    auto &w = shirt();
    edit(w.dw_articulo, 1, "famart_pk", "BAR");
    // The handler must be there before the save, which opens the dialog as soon as the family has
    // changed.
    drive("w_reasignar_tallas", [](Window &dialog) {
        auto &sizes = static_cast<w_reasignar_tallas &>(dialog);
        sizes.dw_2.f_select_row(2);              // S becomes P
        click(sizes.pb_3);
        // Only S has its new size so far. Accepting now brings up this message and leaves the
        // dialog open, so M can be given the remaining size.
        answerMessage(1, "por asignar");
        click(sizes.pb_1);
        click(sizes.pb_3);
        click(sizes.pb_1);
    });
    click(w.cb_guardar);
    // Rows 1 and 3 were S and become 6; rows 2 and 4 were M and become 5.
    EXPECT_EQ(sqlca.value("SELECT group_concat(tipta_pk ORDER BY talla_pk) FROM tallas WHERE art_pk = 1"), "6,5,6,5");
    EXPECT_EQ(sqlca.value("SELECT art_modificado FROM articulos WHERE art_pk = 1"), 1) << "its labels name sizes that it has no longer";
    edit(w.dw_articulo, 1, "art_desc", "CAMISETA BAR");          // asks no more
    // No handler is set for this save, because the family is unchanged and the dialog must not
    // come.
    click(w.cb_guardar);
}

TEST_F(SizedShop, SizesOutOfUseDontCount) {
    auto &w = shirt();
    drive("w_altas_tallas", [](Window &dialog) {
        settle();
        auto &list = static_cast<uvo_dw_padre &>(*dialog.controls[0]);
        // This is row 3 with 3 pieces, so the article falls from 12 to 9 and the list to three
        // rows.
        list.setItem(list.find("tipta_pk = 1 and color_pk = 3"), "talla_activo_sn", 0);
        pressAlt(Key::A);
    });
    click(w.pb_8);
    EXPECT_EQ(w.tabpage_7.dw_2.rowCount(), 3);
    EXPECT_EQ(w.dw_articulo.item(1, "art_stock_actual"), 9);
    sqlca.exec("UPDATE tallas SET talla_activo_sn = 0");
    // A tab sequence of 0 closes the field to input.
    EXPECT_EQ(shirt().dw_articulo.get("art_stock_actual.tabsequence"), "0") << "none of its sizes would have what is typed";
}

TEST_F(SizedShop, AnArticleHasWhatIsInUseWhateverIsSoldOrComesOfTheRest) {
    sqlca.exec("UPDATE tallas SET talla_activo_sn = 0 WHERE talla_pk = 1");      // 3 white ones in S are being sold off
    // The SQL above bypasses the service, so the article's stock has to be added up again, without
    // the 3 pieces out of use.
    nvo_stock().f_sumar_tallas(1);
    // A size out of use moves alone: 3 - 1 leaves 2 and the article stays at 9. It comes back into
    // use only when its stock rises above zero, so reaching exactly 0 is not enough. The 5 pieces
    // that arrive at -1 make 4, and the article gains those 4, not 5: 9 + 4 = 13. From then on
    // both move together.
    const struct { int moved; const char *left; } cases[] = {            // of the article, of the size, and whether it is in use
        {-1, "9 2 0"}, {-3, "9 -1 0"}, {1, "9 0 0"}, {-1, "9 -1 0"}, {5, "13 4 1"}, {-1, "12 3 1"},
    };
    str_stock left;
    for (const auto &c : cases) {
        nvo_stock().f_update_stock({.art_pk = 1, .cantidad = c.moved, .talla_pk = 1, .talla_alm = 1}, left);
        EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, talla_stock + 0, talla_activo_sn) FROM articulos"
                              " JOIN tallas USING (art_pk) WHERE talla_pk = 1").text().remove(".000"), c.left);
    }
}

TEST_F(SizedShop, GoodsWithoutASizeAreThereUntilTheyAreCountedAndNeverOrdered) {
    const auto unsorted = [] {
        return sqlca.value("SELECT group_concat(concat_ws(' ', talla_stock + 0, talla_activo_sn)) FROM tallas"
                           " WHERE art_pk = 1 AND tipta_pk IS NULL").text().remove(".000");
    };
    // The row for unsorted goods is made out of use and empty; the first delivery puts it into
    // use.
    const long row = gnvo_articulos->f_talla_por_contar(1, 1);
    EXPECT_EQ(unsorted(), "0 0");
    str_stock left;
    nvo_stock().f_update_stock({.art_pk = 1, .cantidad = 5, .talla_pk = row, .talla_alm = 1}, left);
    EXPECT_EQ(unsorted(), "5 1");
    sqlca.exec("UPDATE articulos SET art_stock_min = 10, art_stock_max = 20 WHERE art_pk = 1");
    // Nobody can order goods of no size, so this row never counts as low, whatever the minimum of
    // the article.
    EXPECT_FALSE(gnvo_pedidos->f_bajo_stock(1, {row, 1}));
    gnvo_pedidos->f_pedidoautomatico();
    EXPECT_EQ(sqlca.value("SELECT group_concat(talla_pk ORDER BY talla_pk) FROM pedidos_det"), "1,2,3,4");
    nvo_inventario service;
    // The 5 unsorted pieces are counted as size 1: that row goes from 3 to 8 and the unsorted one
    // to 0 and out of use. Both counts are corrected in one call, and the article stays at 12 + 5
    // = 17.
    EXPECT_TRUE(service.f_corregir({service.f_contar(1, {row, 1}, 0), service.f_contar(1, {1, 1}, 8)}));
    EXPECT_EQ(unsorted(), "0 0");
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"), 17);
    const auto &stock = static_cast<uvo_dw_padre &>(*show("w_formato_tallas", 1)->controls[0]);
    EXPECT_EQ(stock.item(1, "stock1"), 8) << "no colour and no size without a name is left";
}

TEST_F(SizedShop, ShowsTheStockOfAllSizesAtOnce) {
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'NORTE')");
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (2, 2, 1, 2, 2, 6)");
    // A row out of use in a colour of its own must not add a line to the table.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_activo_sn) VALUES (9, 1, 1, 1, 1, 0)");
    auto &w = *show("w_formato_tallas", 1);
    const auto &stock = static_cast<uvo_dw_padre &>(*w.controls[0]);
    QStringList lines;
    for (long row = 1; row <= stock.rowCount(); ++row)
        lines << QString("%1 %2: %3, %4").arg(stock.item(row, "color_pk").text(), stock.item(row, "talla_alm").text(),
                                              stock.item(row, "stock1").text(), stock.item(row, "stock2").text());
    // A line stands for one colour in one warehouse. Warehouse 2 has no row for size 1, which
    // shows as 0, and no line at all for colour 3.
    EXPECT_EQ(lines.join("; "), "2 1: 3, 4; 2 2: 0, 6; 3 1: 3, 2");

    QTemporaryDir folder;
    setPdfFolder(folder.path());
    // This printer setting is global, so it is put back right after printing.
    lsi_listados = pdfPrinter;
    click(*w.controls[1]);
    lsi_listados = "";
    EXPECT_TRUE(lastPdf().contains(w.title())) << qPrintable(lastPdf());
    // simplified() reduces the spaces of the page layout to single ones, so the phrases below can
    // be found.
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    for (const QString &said : {w.title(), datos->f_nombre(), QString("S M"), QString("Norte 6 0 6")})
        EXPECT_TRUE(paper.contains(said)) << qPrintable(said + " | " + paper);
    for (int size = 10; size < 30; ++size) {
        sqlca.exec("INSERT INTO tipo_talla (tipta_pk, famart_pk, tipta_desc) VALUES (?, 2, ?)", size, size);
        // The stock equals the size's key, so a column in the wrong place would show. With the two
        // sizes from before, size 29 is column 22.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (?, 1, 1, ?, 2, ?)",
                   size, size, size);
    }
    press(Key::Esc);
    auto &many = *show("w_formato_tallas", 1);
    EXPECT_EQ(static_cast<uvo_dw_padre &>(*many.controls[0]).item(1, "stock22"), 29);
}

TEST(FurtherBarcodes, AreFoundLikeTheFirst) {
    kernel->f_set_descriptor(VARIOS_CODIGOS, "1");
    auto &w = start<w_articulos>();
    click(w.dw_listaarticulos, w.dw_listaarticulos.find("art_pk = 2"));
    click(w.tabpage_6.cb_16);
    scan("8400000000017");
    click(w.tabpage_6.cb_16);                    // left empty
    click(w.cb_guardar);
    EXPECT_EQ(gnvo_articulos->f_cod_barras("8400000000017").pk, 2);
    const auto stored = [] { return sqlca.value("SELECT group_concat(concat_ws(' ', cod_cantidad, cod_precio)) FROM cod_barras"); };
    // Two empty rows would give a comma here; the empty text shows that only the scanned code was
    // saved.
    EXPECT_EQ(stored(), "");
    auto &codes = w.tabpage_6.dw_2;
    edit(codes, 1, "cod_cantidad", "3");
    edit(codes, 1, "cod_precio", "60");
    click(w.cb_guardar);
    EXPECT_EQ(stored(), "3 60.000");
    click(codes, 1, "cod_precio");
    codes.selectText(1, int(codes.text().size()));
    // Deleting the price must store NULL and not 0, since a zero would show up as 3 0.000.
    press(Key::Delete);
    click(w.cb_guardar);
    EXPECT_EQ(stored(), "3") << "the article's price again";
}
