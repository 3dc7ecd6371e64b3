/*
 * Takes stock through the inventory windows and their service, and reads the outcome back from the
 * database. The tests type or scan counts, save, and compare totals, supplier stocks, size rows
 * and history with figures worked out by hand. One rule runs through them: a count works as a
 * difference from the stock at the time it was made, so what tills sell before the correction
 * stays sold. Replies to messages and dialogs are set up before the step that brings them up.
 * Tests of several warehouses share a fixture.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqarticulos/inventory/uo_inventario_pda.h"
#include "zoqarticulos/inventory/w_actualizarinventario.h"
#include "zoqarticulos/inventory/w_historico.h"
#include "zoqarticulos/inventory/w_inventario_multialmacen.h"
#include "zoqarticulos/inventory/w_inventario_pda.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqpedidos/nvo_pedidos.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"
#include <QTemporaryDir>

/// The stock of an article in all, with its suppliers, and in its size rows: "5 5 -".
static QString stock(long article) {
    // concat_ws skips NULL, so an article without supplier rows loses that field, whereas missing
    // size rows show as "-". Commas separate rows: "48.500 50,0 -" is 48.5 in all, two suppliers
    // with 50 and 0, and no sizes.
    return sqlca.value("SELECT concat_ws(' ', art_stock_actual + 0, (SELECT group_concat(proa_stock + 0 ORDER BY proa_pk)"
                       " FROM pro_articulo p WHERE p.art_pk = a.art_pk),"
                       " ifnull((SELECT group_concat(talla_stock + 0 ORDER BY talla_alm, talla_pk) FROM tallas t"
                       " WHERE t.art_pk = a.art_pk), '-'))"
                       " FROM articulos a WHERE art_pk = ?", article).text().remove(".000");
}
static QString history() {
    // Article, size, the size's warehouse, stock before and stock after. NULL fields drop out, so
    // an article counted without sizes gives three numbers: "2/5/7" is article 2 going from 5 to
    // 7.
    return sqlca.value("SELECT group_concat(concat_ws('/', art_pk, talla_pk, talla_alm, hist_antes + 0, hist_despues + 0)"
                       " ORDER BY art_pk, talla_pk, talla_alm SEPARATOR ' ')"
                       " FROM historico_inv WHERE hist_fecha = current_date AND hist_alm = 1").text().remove(".000");
}
// Size 0 finds the row of an article listed without sizes. The warehouse isn't part of the search,
// so the list must not hold the same size of two warehouses.
static long rowOf(const DataWindow &list, long article, long size = 0) {
    return list.find(QString("articulos_art_pk = %1 and tallas_talla_pk = %2").arg(article).arg(size));
}
static void count(DataWindow &list, long article, long size, const char *quantity) {
    edit(list, rowOf(list, article, size), "tallas_stock", quantity);
}

// calculo has to come first: the payment is the unit amount it leaves in the line, times the
// quantity, so that the sale is paid exactly.
static void sell(long article, int quantity) {
    DataStore lines("dw_ventadetalle");
    str_venta sale;
    cal->calculo(lines.row(lines.insertRow()).set("art_pk", article).set("vendet_cant", quantity).set("ventas_det_estado", VENDIDA), sale);
    sale.pago = lines.item(1, "vendet_imp_unit").number() * quantity;
    EXPECT_TRUE(venta->f_guardar_venta(sale, lines));
}

// Sizes are off here, so article 1 is one row. Its count of 9 changes the total and the supplier's
// stock but leaves the size rows at 3,4,3,2, which add up to 12.
TEST(Inventory, OfAShopWithoutSizesShowsWhatWasReceivedAndSold) {
    const long bat = 1000007;
    str_articulos_leidos file;
    file.lineas[bat] = {.referencia = "000007", .descripcion = "PALA", .familia = 2, .iva = 21, .pvp = 10};
    ASSERT_TRUE(gnvo_articulos->f_importar(file));
    const ShopKey order {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = 1, .estped_pk = ENVIADO}), 1};
    EXPECT_EQ(gnvo_pedidos->f_recibir_leidos(order, "A-1", {{.art_pk = bat, .cantidad = 10, .precio = 5}}), 0);
    sell(bat, 3);

    w_inventario &w = start<w_inventario>();
    EXPECT_EQ(w.dw_inventario.rowCount(), 5) << "each article once, whatever sizes it has had";
    EXPECT_EQ(w.dw_inventario.item(rowOf(w.dw_inventario, bat), "tallas_talla_stock"), 7);
    count(w.dw_inventario, bat, 0, "6");
    count(w.dw_inventario, bat, 0, "7");
    count(w.dw_inventario, 1, 0, "9");
    click(w.pb_1);
    EXPECT_EQ(stock(bat), "7 7 -");
    EXPECT_EQ(stock(1), "9 9 3,4,3,2");
}

TEST(Inventory, CorrectsWhatWasCountedAndKeepsWhatTillsSellMeanwhile) {
    kernel->f_set_descriptor(TALLAS, "1");
    // A second supplier must not give article 3 a second row, and it leaves open whose stock a
    // correction changes.
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_stock) VALUES (9, 3, 2, 'MOLIDO', 0)");
    w_inventario &w = start<w_inventario>();
    ASSERT_EQ(w.dw_inventario.rowCount(), 7) << "four sizes, and three articles without, however many suppliers they have";
    nvo_stock till;
    str_stock left;
    till.f_update_stock({.art_pk = 2, .cantidad = -1}, left);    // sold before it is counted: the shelf lacks it already
    count(w.dw_inventario, 2, 0, "4");
    // The difference is measured against the stock when the count is typed, 4 after the sale, and
    // not against the 5 the list was opened with.
    EXPECT_EQ(w.dw_inventario.item(rowOf(w.dw_inventario, 2), "compute_1"), 0);
    count(w.dw_inventario, 1, 1, "5");
    count(w.dw_inventario, 1, 2, "0");
    count(w.dw_inventario, 3, 0, "48,5");
    // Size 1 held 3 and was counted as 5, a difference of +2. This sale takes it to 2 and the
    // correction to 4. With size 2 counted as 0 instead of 4, the total is 12 - 1 + 2 - 4 = 9.
    till.f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = 1, .talla_alm = 1}, left);     // and after it
    till.f_update_stock({.art_pk = 2, .cantidad = -2}, left);

    choose(w.uo_1, 2);                           // counts stay, whatever is looked at meanwhile
    click(w.pb_aceptar);
    click(w.pb_1);
    EXPECT_EQ(stock(1), "9 9 4,0,3,2");
    EXPECT_EQ(stock(2), "2 2 -");
    EXPECT_EQ(stock(3), "48.500 50,0 -") << "nobody says which supplier's";
    EXPECT_EQ(history(), "1/1/1/2/4 1/2/1/4/0 2/2/2 3/50/48.500");
    click(w.pb_1);
    EXPECT_EQ(stock(1), "9 9 4,0,3,2") << "once";
    click(w.pb_cerrar);
    EXPECT_FALSE(opened<w_inventario>());
}

TEST(Inventory, CorrectsOnceWhatTwoPeopleCount) {
    // Both people count 3 where the stock says 5. The first correction makes it 3 and the sale 2.
    // Taking off the difference of 2 again would give 0, and writing the 3 would bring back the
    // piece that was sold.
    w_inventario &w = start<w_inventario>();
    count(w.dw_inventario, 2, 0, "3");
    nvo_inventario other;
    EXPECT_TRUE(other.f_corregir({other.f_contar(2, {}, 3)}));
    sell(2, 1);
    click(w.pb_1);
    EXPECT_EQ(stock(2), "2 2 -") << "what was sold stays sold";
}

// The article window stays open with an unsaved stock while the inventory corrects the same
// article. Without sizes the total goes from 12 to 11 by the sale and to 10 by the count; saving
// the article afterwards must not take off another piece.
TEST(Inventory, IsCorrectedOnceThoughSomebodyTypesTheSameInTheArticle) {
    for (const char *sizes : {"0", "1"}) {
        kernel->f_set_descriptor(TALLAS, sizes);
        auto &file = start<w_articulos>();
        click(file.dw_listaarticulos, file.dw_listaarticulos.find("art_pk = 1"));
        const bool sized = *sizes == '1';
        str_stock left;                          // a till sells one since it was shown
        nvo_stock().f_update_stock({.art_pk = 1, .cantidad = -1, .talla_pk = sized, .talla_alm = sized}, left);
        if (sized) edit(file.tabpage_7.dw_2, file.tabpage_7.dw_2.find("talla_pk = 1"), "talla_stock", "1");
        else edit(file.dw_articulo, 1, "art_stock_actual", "10");
        auto &w = start<w_inventario>();
        count(w.dw_inventario, 1, sized, sized ? "1" : "10");
        click(w.pb_1);
        click(w.pb_cerrar);
        click(file.cb_guardar);
        EXPECT_EQ(file.dw_articulo.item(1, "art_stock_actual"), 10);
        EXPECT_EQ(stock(1), sized ? "10 10 1,4,3,2" : "10 10 3,4,3,2");
        press(Key::Esc);
        // The next round works on size rows, so the total goes back to the 12 they add up to.
        sqlca.exec("UPDATE articulos SET art_stock_actual = 12");
    }
}

/// The list says 5, a till sells one, and 5 lie on the shelf.
TEST(Inventory, CountsWhatTheListShowsAlready) {
    for (const char *sizes : {"0", "1"}) {
        kernel->f_set_descriptor(TALLAS, sizes);
        w_inventario &w = start<w_inventario>();
        sell(2, 1);
        // Typing the very number that the row shows is a count too. The stock is 4 after the sale,
        // so 5 corrects it by +1.
        count(w.dw_inventario, 2, 0, "5");
        click(w.pb_1);
        EXPECT_EQ(stock(2), "5 5 -");
        click(w.pb_cerrar);

        auto &file = start<w_articulos>();
        click(file.dw_listaarticulos, file.dw_listaarticulos.find("art_pk = 2"));
        // The article window was filled before this sale. Saving it with the stock untouched must
        // not write the old 5 back over the 4.
        sell(2, 1);
        click(file.dw_articulo, 1, "art_stock_actual");
        scan("2000000000015");                   // counts nothing
        click(file.cb_guardar);
        EXPECT_EQ(stock(2), "4 4 -");
        edit(file.dw_articulo, 1, "art_stock_actual", "5");
        click(file.cb_guardar);
        EXPECT_EQ(stock(2), "5 5 -");
        press(Key::Esc);
    }
}

TEST(Inventory, OfWholeUnitsTakesNoPartOfOne) {
    kernel->f_set_descriptor(SOLO_ENTEROS, "1");
    w_inventario &w = start<w_inventario>();
    // The part after the comma is dropped, not rounded up.
    count(w.dw_inventario, 2, 0, "7,5");
    click(w.pb_1);
    EXPECT_EQ(stock(2), "7 7 -");
}

TEST(Inventory, CountsFromTheFirstLineOnWhereverThatIsClicked) {
    w_inventario &w = start<w_inventario>();
    click(w.dw_inventario, 1, "articulo");
    keys("5\n6\n");
    for (const long line : {1, 2}) EXPECT_EQ(w.dw_inventario.item(line, "tallas_stock"), line + 4);
    click(w.pb_1);
}

TEST(Inventory, EnterWithoutAnArticleAppliesTheFilters) {
    w_inventario &w = start<w_inventario>();
    choose(w.uo_1, w.uo_1.findItem("BAR"));
    w.uo_articulo.sle_codigo.setFocus();
    press(Key::Enter);
    EXPECT_EQ(w.dw_inventario.rowCount(), 1);
}

TEST(Inventory, OfALargeShopBeginsWithAFamilyThatIsSold) {
    // Adds 5001 articles to a family whose name ends in BAJA. The recursion takes 5000 steps, so
    // its limit is raised for this statement.
    sqlca.exec("SET STATEMENT max_recursive_iterations = 6000 FOR INSERT INTO articulos (art_pk, art_desc, famart_pk, estart_pk)"
               " WITH RECURSIVE old AS (SELECT 10 AS art_pk UNION ALL SELECT art_pk + 1 FROM old WHERE art_pk < 5010)"
               " SELECT art_pk, 'VIEJO', (SELECT min(famart_pk) FROM fam_articulo WHERE famart_desc LIKE '%BAJA'), 2 FROM old");
    sqlca.exec("UPDATE articulos SET estart_pk = 1 WHERE art_pk = 10");          // written off, but still for sale
    EXPECT_EQ(start<w_inventario>().uo_1.text(), "BAR");
}

TEST(Inventory, GoesWhereTheScannerPoints) {
    kernel->f_set_descriptor(TALLAS, "1");
    w_inventario &w = start<w_inventario>();
    // The code is a 2, the article number filled up with zeros, and an EAN-13 check digit: for
    // article 2 the weighted sum is 2 + 3 * 2 = 8, and a 2 makes it 10.
    scan("2000000000022", 300);                  // a radio scanner
    keys("7");
    // A size label has two digits for the size type, five for the article and two for the colour:
    // 02 00001 03 is the fourth size of article 1. The scan also finishes the 7 typed before.
    scan("020000103", 300);
    keys("1\n");
    scan("00003");
    keys("-3");
    answerMessage(1, "«-3» no vale");
    scan("2000000000022");                       // with a wrong count nobody goes on
    EXPECT_EQ(w.dw_inventario.currentRow(), rowOf(w.dw_inventario, 3));
    keys("50");
    // An unknown code sends the focus to the code box, so what is typed next can't overwrite the
    // 50 of article 3.
    scan("8400000000000");
    EXPECT_TRUE(w.uo_articulo.sle_codigo.hasFocus());
    keys("9");                                   // belongs to nothing
    // Whichever control has the focus, a scanned code must lead to its row and not end up as text
    // in that control.
    for (Control *box : std::initializer_list<Control *> {&w.uo_articulo.sle_codigo, &w.uo_1, &w.pb_1, &w.dw_inventario}) {
        box->setFocus();
        scan("2000000000022");
        EXPECT_EQ(w.dw_inventario.current()["articulos_art_pk"], 2);
        EXPECT_EQ(w.dw_inventario.text(), "7");
    }
    answerMessage(1, "sin guardar");
    press(Key::Esc);
    EXPECT_EQ(stock(2), "7 7 -");
    EXPECT_EQ(stock(1), "11 11 3,4,3,1");
    EXPECT_EQ(stock(3), "50 50 -");
}

TEST(Inventory, CountsWhatIsScannedThoughAnotherFamilyIsListed) {
    sqlca.exec("UPDATE articulos SET estart_pk = 1");
    w_inventario &w = start<w_inventario>();
    choose(w.uo_1, w.uo_1.findItem("BAR"));
    click(w.pb_aceptar);
    for (int article : {1, 2, 4, 3}) {           // one after the other, none of which is in the list before it
        scan(QString("0000%1").arg(article));
        keys(QString::number(article + 5));
    }
    choose(w.uo_1, w.uo_1.findItem("ROPA"));
    click(w.pb_aceptar);
    EXPECT_EQ(w.dw_inventario.rowCount(), 3) << "what was scanned last is no filter";
    type(w.uo_articulo.sle_codigo, "00002");
    click(w.pb_aceptar);
    EXPECT_EQ(w.dw_inventario.rowCount(), 1) << "what was typed is one";
    // One row is listed, but the counts of all four articles are saved.
    click(w.pb_1);
    EXPECT_EQ(history(), "1/12/6 2/5/7 3/50/8 4/1/9");
}

TEST(Inventory, ForgetsACountThatIsTakenBack) {
    for (const char *whole : {"0", "1"}) {
        kernel->f_set_descriptor(SOLO_ENTEROS, whole);
        w_inventario &w = start<w_inventario>();
        scan("2000000000022");
        keys("7\n");
        scan("2000000000022");
        // An emptied field takes the count back, while 0 is a count: article 2 shows its stock of
        // 5 again, and article 3 is corrected from 50 to 0.
        press(Key::Delete);
        scan("2000000000039");
        keys("0\n");
        EXPECT_EQ(w.dw_inventario.item(rowOf(w.dw_inventario, 2), "tallas_stock"), 5);
        click(w.pb_1);
        EXPECT_EQ(history(), "3/50/0");
        w.leave();
        sqlca.exec("DELETE FROM historico_inv");
        sqlca.exec("UPDATE articulos SET art_stock_actual = 50 WHERE art_pk = 3");
    }
}

// Six tills with 40 sales each take 240 off articles 1 to 3, while 40 corrections add 1 to
// articles 2 and 3 and to two sizes of article 1. So article 1 ends at 12 - 240 + 80 = -148, its
// size 1 at 3 - 240 + 40 = -197, and article 2 at 5 - 240 + 40 = -195.
TEST(Inventory, HoldsUpNoTill) {
    kernel->f_set_descriptor(TALLAS, "1");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk) VALUES (9, 3, 2)");
    const auto tills = openTills(6, [](int till) {
        nvo_stock service;
        str_stock left;
        int failed = 0;
        for (int sale = 0; sale < 40; ++sale)
            failed += !sqlca.save([&] {
                // Locks the three articles together at the start of the transaction. Half of the
                // tills then update them in the opposite order, which without this could leave two
                // tills waiting for each other.
                service.f_bloquear({1, 2, 3});
                for (long article : till % 2 ? QList<long> {1, 2, 3} : QList<long> {3, 2, 1})
                    service.f_update_stock({.art_pk = article, .cantidad = -1, .talla_pk = article == 1 ? 1 : 0, .talla_alm = 1}, left);
            });
        return failed;
    });
    // A record holds article, size with warehouse, stock before and quantity counted. From 5 to 6
    // means +1, whatever the stock is by now.
    for (int found = 0; found < 40; ++found)     // one more of each than there should be
        EXPECT_TRUE(nvo_inventario().f_corregir({{3, {}, 5, 6}, {1, {1, 1}, 5, 6}, {2, {}, 5, 6}, {1, {2, 1}, 5, 6}}));
    EXPECT_EQ(answers(tills), 0);
    EXPECT_EQ(stock(1), "-148 -148 -197,44,3,2");
    EXPECT_EQ(stock(2), "-195 -195 -");
    EXPECT_EQ(stock(3), "-150 -150,0 -");
}

// ---- Several warehouses

class Warehouses : public testing::Test {
protected:
    // User 1 is assigned to warehouse 2 but not to 3, which decides what the lists show. Article 2
    // gets size 20 in three warehouses with 3 + 2 + 0, matching its total of 5, and article 3 has
    // its 50 in warehouse 2.
    Warehouses() {
        for (long setting : {VARIOS_ALMACENES, TALLAS, INVENTARIO_PDA}) kernel->f_set_descriptor(setting, "1");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA'), (3, 'SIERRA')");
        sqlca.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (1, 2)");
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (20, 1, 2, 3), (20, 2, 2, 2), (20, 3, 2, 0),"
                   " (30, 2, 3, 50)");
        setPdfFolder(papers.path());
    }
    // Layout mode keeps a printed row on one line, and simplified() turns the gaps between columns
    // into single spaces, so a row can be looked for as one string.
    static QString paper() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    QTemporaryDir papers;
};

TEST_F(Warehouses, AreCountedEachByItself) {
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_stock) VALUES (9, 3, 2, 'MOLIDO', 0)");
    w_inventario_multialmacen &w = start<w_inventario_multialmacen>();
    EXPECT_EQ(w.dw_inventario.rowCount(), 5) << "of this one";
    count(w.dw_inventario, 2, 20, "4");
    choose(w.uo_2, 1);
    click(w.pb_aceptar);
    EXPECT_EQ(w.dw_inventario.rowCount(), 7) << "of those in which the user works";
    // Size 20 now has a row for each warehouse listed, so the search names the warehouse. The 4
    // was typed before the list was loaded again and must still be there.
    EXPECT_EQ(w.dw_inventario.item(w.dw_inventario.find("articulos_art_pk = 2 and tallas_talla_alm = 1"), "tallas_stock"), 4);
    count(w.dw_inventario, 3, 30, "40");
    click(w.pb_imprimir);
    EXPECT_TRUE(paper().contains("00003 Playa Bar Café Con Leche 50 40 -10 0,40")) << qPrintable(paper());

    // Article 3 has two suppliers, so saving asks how its 40 are shared out. Shares that don't add
    // up are refused; 25 + 15 is taken.
    drive("w_actualizarinventario", [](Window &window) {
        auto &sharing = static_cast<w_actualizarinventario &>(window);
        ASSERT_EQ(sharing.dw_1.rowCount(), 2);
        answerMessage(1, "no cuadra");
        click(sharing.pb_1);
        edit(sharing.dw_1, 1, "pro_articulo_proa_stock", "25");
        edit(sharing.dw_1, 2, "pro_articulo_proa_stock", "15");
        click(sharing.pb_1);
    });
    click(w.pb_1);
    EXPECT_EQ(stock(2), "6 6 4,2,0");
    EXPECT_EQ(stock(3), "40 25,15 40");
}

TEST_F(Warehouses, AreCountedByTheLabelsOfAnyOfThem) {
    // The labels carry article, size type and colour but no size number, so they can find the rows
    // 41 to 43 of warehouse 2.
    sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock, talla_activo_sn) VALUES"
               " (41, 2, 1, 1, 2, 0, 1), (42, 2, 1, 2, 2, 0, 1), (43, 2, 1, 1, 3, 0, 1), (44, 2, 1, 2, 3, 0, 0)");
    w_inventario_multialmacen &w = start<w_inventario_multialmacen>();
    choose(w.uo_2, w.uo_2.findItem("Playa"));
    click(w.pb_aceptar);
    int pieces = 5;
    for (const char *label : {"010000102", "020000102", "010000103", "020000103"}) { // the last size is out of use there
        scan(label);
        keys(QString::number(pieces++));
    }
    // Size 44 isn't active, so its label finds no row and the 8 counts nothing. The other three
    // get 5, 6 and 7, which brings article 1 to 12 + 18 = 30.
    EXPECT_TRUE(w.uo_articulo.sle_codigo.hasFocus());
    gi_almacen = 2;                              // at the beach all warehouses are listed
    choose(w.uo_2, 1);
    w.uo_articulo.reset();
    click(w.pb_aceptar);
    // This label names no size, and article 2 has a row in both warehouses of the user. The one of
    // gi_almacen is taken: 3,9,0.
    scan("2000000000022");
    keys("9");
    click(w.pb_1);
    EXPECT_EQ(stock(1), "30 30 3,4,3,2,5,6,7,0");
    EXPECT_EQ(stock(2), "12 12 3,9,0");
}

TEST_F(Warehouses, LeaveTheirRoomToLongNamesWhereThereIsOne) {
    // Without a warehouse to print, long names of family and season have to come out in full.
    kernel->f_set_descriptor(VARIOS_ALMACENES, "0");
    kernel->f_set_descriptor(TEMPORADAS, "1");
    sqlca.exec("UPDATE fam_articulo SET famart_desc = 'ABRIGOS Y CHAQUETAS'");
    sqlca.exec("INSERT INTO temporada (tempo_pk, tempo_desc) VALUES (9, 'OTOÑO-INVIERNO 2026')");
    sqlca.exec("UPDATE articulos SET tempo_pk = 9");
    click(start<w_inventario>().pb_imprimir);
    EXPECT_TRUE(paper().contains("00003 Abrigos Y Chaquetas Otoño-Invierno 2026 Café Con Leche")) << qPrintable(paper());
}

TEST_F(Warehouses, AreEmptiedAfterThreeQuestionsAndLeaveTheOthersAlone) {
    w_inventario_multialmacen &w = start<w_inventario_multialmacen>();
    count(w.dw_inventario, 1, 1, "9");
    answerMessage(1, "de la lista");
    answerMessage(1, "seguro");
    // Reply 2 to the last question stops it, and the stock stays as it was.
    answerMessage(2, "LTIMO AVISO");
    click(w.cb_1);
    EXPECT_EQ(stock(2), "5 5 3,2,0");
    const long rows = w.dw_inventario.rowCount();
    choose(w.uo_1, w.uo_1.findItem("BAR"));
    for (const char *question : {"de la lista", "seguro", "LTIMO AVISO"}) answerMessage(1, question);
    nvo_stock till;
    str_stock left;
    // This sale leaves 2 in warehouse 1, where the list was loaded with 3. Emptying must bring
    // that to 0 and not to -1, and the 2 pieces of warehouse 2 stay.
    till.f_update_stock({.art_pk = 2, .cantidad = -1, .talla_pk = 20, .talla_alm = 1}, left);
    click(w.cb_1);
    EXPECT_EQ(stock(1), "0 0 0,0,0,0");
    EXPECT_EQ(stock(2), "2 2 0,2,0");
    EXPECT_EQ(w.dw_inventario.rowCount(), rows) << "the list that was emptied, whatever the boxes hold";
    EXPECT_EQ(w.dw_inventario.value("compute_2"), 0);
    press(Key::Esc);                             // nothing is left to be saved
    EXPECT_FALSE(opened<w_inventario_multialmacen>());
}

TEST_F(Warehouses, AreEmptiedOfWhatHasComeSinceAndLoseNoCountWhenThatFails) {
    w_inventario_multialmacen &w = start<w_inventario_multialmacen>();
    count(w.dw_inventario, 1, 1, "9");
    // Changes the size row alone, so the total no longer matches the sizes; that is why the end of
    // the test compares the sizes only.
    sqlca.exec("UPDATE tallas SET talla_stock = 0 WHERE talla_pk = 2 AND talla_alm = 1");
    click(w.pb_aceptar);
    nvo_stock till;
    str_stock left;
    till.f_update_stock({.art_pk = 1, .cantidad = 10, .talla_pk = 2, .talla_alm = 1}, left);
    // Refuses the entry in the history, so the emptying fails. The count of 9 must still be
    // pending afterwards.
    sqlca.exec("CREATE TRIGGER refused BEFORE INSERT ON historico_inv FOR EACH ROW SIGNAL SQLSTATE '45000'");
    for (const char *question : {"de la lista", "seguro", "LTIMO AVISO", "guardar"}) answerMessage(1, question);
    click(w.cb_1);
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("DROP TRIGGER refused");
    EXPECT_TRUE(w.wf_cambios_pendientes());
    for (const char *question : {"de la lista", "seguro", "LTIMO AVISO"}) answerMessage(1, question);
    click(w.cb_1);
    EXPECT_TRUE(stock(1).endsWith("0,0,0,0")) << qPrintable(stock(1));
    EXPECT_FALSE(w.wf_cambios_pendientes());
}

TEST_F(Warehouses, KeepGoodsThatCameForThemBetweenCountAndCorrection) {
    sqlca.exec("UPDATE almacenes SET alm_parc_actualiz = now() WHERE alm_pk = 2");               // a shop that exchanges
    nvo_inventario service;
    // Both records are made while the stock is 50. The first correction brings it to 40 and the 6
    // pieces to 46; the second must change nothing, neither down to 36 nor back to 40.
    const str_recuento mine = service.f_contar(3, {30, 2}, 40);
    EXPECT_TRUE(service.f_corregir({service.f_contar(3, {30, 2}, 40)}));
    nvo_stock till;
    str_stock left;
    till.f_update_stock({.art_pk = 3, .cantidad = 6, .talla_pk = 30, .talla_alm = 2}, left);
    EXPECT_TRUE(service.f_corregir({mine}));
    EXPECT_EQ(stock(3), "46 46 46");
}

TEST_F(Warehouses, TakeOverWhatTerminalsHaveCounted) {
    answerMessage(1, "No hay datos");
    ask("w_inventario_pda");
    // Two shelves of belts, and T-shirts, of which it doesn't know the sizes
    sqlca.exec("INSERT INTO stp_stock_pda (stp_pk, alm_pk, art_pk, stp_cantidad) VALUES (1, 1, 2, 5), (2, 1, 2, 2), (3, 1, 1, 11),"
               " (4, 2, 3, 49), (5, 3, 2, 7)");
    w_inventario_pda &w = start<w_inventario_pda>();
    // One row for belts, four for the sizes of T-shirts and one for article 3 in warehouse 2.
    // Warehouse 3 is left out, as the user doesn't work there.
    ASSERT_EQ(w.dw_inventario.rowCount(), 6);
    EXPECT_TRUE(w.st_aviso2.visible());
    choose(w.uo_2, w.uo_2.findItem("Tienda"));
    click(w.pb_aceptar);
    nvo_stock till;
    str_stock left;
    // The two shelves add up to 7 against a stock of 3, a difference of +4. This sale leaves 2,
    // and the correction makes it 6.
    till.f_update_stock({.art_pk = 2, .cantidad = -1, .talla_pk = 20, .talla_alm = 1}, left);
    answerMessage(1, "borrar los datos");
    click(w.pb_1);
    EXPECT_EQ(stock(2), "8 8 6,2,0");
    EXPECT_EQ(stock(1), "12 12 3,4,3,2") << "nobody has said how many of each";
    // Reply 1 deletes the records that were booked, 1 and 2. Record 3 stays because its T-shirts
    // have no sizes yet, and 4 and 5 belong to other warehouses.
    EXPECT_EQ(sqlca.value("SELECT group_concat(stp_pk ORDER BY stp_pk) FROM stp_stock_pda"), "3,4,5");
    count(w.dw_inventario, 1, 1, "3");           // as it says already
    answerMessage(2, "borrar los datos");
    click(w.pb_1);
    count(w.dw_inventario, 1, 2, "3");
    // The first round takes size 2 from 4 to 3 and keeps the terminal's data; the second deletes
    // it and must not take off another piece.
    for (int answer : {2, 1}) {                  // saved again, it corrects nothing twice
        answerMessage(answer, "borrar los datos");
        click(w.pb_1);
        EXPECT_EQ(stock(1), "11 11 3,3,3,2");
    }
    EXPECT_EQ(sqlca.value("SELECT group_concat(stp_pk ORDER BY stp_pk) FROM stp_stock_pda"), "4,5") << "the other warehouse's";
}

TEST_F(Warehouses, TakeOverWhatATerminalHasCountedOnce) {
    sqlca.exec("INSERT INTO stp_stock_pda (stp_pk, alm_pk, art_pk, stp_cantidad) VALUES (1, 1, 2, 5)");
    // Reply 2 keeps the terminal's records, so the next call meets them again in a newly opened
    // window.
    const auto save = [] {
        w_inventario_pda &w = start<w_inventario_pda>();
        answerMessage(2, "borrar los datos");
        click(w.pb_1);
        w.leave();
        settle();
    };
    save();
    EXPECT_EQ(stock(2), "7 7 5,2,0");
    nvo_stock till;
    str_stock left;
    till.f_update_stock({.art_pk = 2, .cantidad = -2, .talla_pk = 20, .talla_alm = 1}, left);
    save();
    EXPECT_EQ(stock(2), "5 5 3,2,0");
    sqlca.exec("INSERT INTO stp_stock_pda (stp_pk, alm_pk, art_pk, stp_cantidad) VALUES (2, 1, 2, 4)");
    // The new record isn't added to the 5 that was booked before: size 20 goes from 3 to 4 and not
    // to 9.
    save();
    EXPECT_EQ(stock(2), "6 6 4,2,0") << "the next count counts by itself";
}

TEST_F(Warehouses, KeepAHistoryOfTheirCounts) {
    // Entry 4 belongs to warehouse 3, where the user doesn't work, so it isn't found. The others
    // come newest first: 3 1 8.
    sqlca.exec("INSERT INTO historico_inv (hist_pk, hist_alm, art_pk, hist_antes, hist_despues, hist_fecha, talla_pk, talla_alm) VALUES"
               " (1, 1, 2, 5, 8, '2026-03-05', 20, 1), (2, 2, 2, 3, 1, '2026-03-31', 20, 2), (3, 1, 1, 3, 3, '2026-04-01', 1, 1),"
               " (4, 3, 2, 1, 0, '2026-03-31', 20, 3)");
    w_historico &w = start<w_historico>();
    const auto found = [&] {
        QStringList rows;
        for (Row row : w.dw_historico) rows << row["historico_inv_hist_despues"].text();
        return rows.join(' ');
    };
    press(Key::Enter);
    EXPECT_EQ(found(), "3 1 8");
    choose(w.uo_3, w.uo_3.findItem("Playa"));
    click(w.pb_aceptar);
    EXPECT_EQ(found(), "1");
    choose(w.uo_3, 1);
    // The end date is included, as the entry of 31 March is still found.
    w.em_hasta.setDate({2026, 3, 31});
    w.uo_1.sle_codigo.setFocus();
    scan("2000000000022");
    EXPECT_EQ(found(), "1 8");
    click(w.pb_imprimir);
    EXPECT_TRUE(paper().contains("00002 Cinturón Tienda 05/03/2026 5 8 +3 3 20,00 Tienda")) << qPrintable(paper());
    EXPECT_TRUE(paper().contains("Hasta: 31/03/2026"));
    type(w.uo_1.sle_codigo, "99999\n");
    EXPECT_EQ(found(), "") << "no such article";
}

// ---- Counts that are waiting

namespace {
// A bare window around the control under test. The hook is set once the members are built and
// before the window opens, and with no count waiting it records that it ran.
class w_terminal : public w_raiz {
public:
    w_terminal() { uo_1.ue_open = [this] { ib_vacio = true; }; }
    uo_inventario_pda uo_1 {*this, {.at = {0, 0, 500, 500}}};
    bool ib_vacio = false;
};
const Opens<w_terminal> opens {"w_terminal"};
}

TEST(WaitingCounts, AreNotForgotten) {
    EXPECT_TRUE(start<w_terminal>().ib_vacio);
    opened<w_terminal>()->leave();
    settle();
    sqlca.exec("INSERT INTO stp_stock_pda (stp_pk, alm_pk, art_pk, stp_cantidad) VALUES (1, 1, 2, 5)");
    // Each pair is the index of the button to press and whether the window stays. Index 0 means
    // Esc, which closes it, so show() gives null and there is nothing to leave.
    for (const auto &[button, stays] : {std::pair {0, false}, {5, true}, {6, true}}) {
        drive("w_pregunta_inventario_pda",
              [pressed = button](Window &question) { pressed ? click(*question.controls[pressed]) : press(Key::Esc); });
        Window *window = show("w_terminal");
        EXPECT_EQ(window != nullptr, stays);
        if (window) window->leave();
        settle();
    }
}
