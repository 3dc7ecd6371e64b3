/*
 * Checks two ways of moving goods between warehouses. The first half books a scanned list at once
 * and prints a note; the second keeps an order waiting in pedidos_cab and pedidos_det until it is
 * confirmed, and moves stock only then. Both drive the controls and read the result back from the
 * database, and printed notes are turned back into text with pdftotext. Questions have to be
 * answered before the click that raises them.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/transfers/uo_traspaso_almacenes.h"
#include "zoqarticulos/transfers/w_traspaso.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QDir>
#include <QTemporaryDir>

/// The stock of the belt: in all, here, and in the warehouse by the beach.
static QList<long> belts() {
    // A warehouse with no row for the article yields NULL, which counts as 0.
    const Selected row = sqlca.select("SELECT art_stock_actual, (SELECT talla_stock FROM tallas WHERE art_pk = 2 AND talla_alm = 1),"
                                      " (SELECT talla_stock FROM tallas WHERE art_pk = 2 AND talla_alm = 2) FROM articulos"
                                      " WHERE art_pk = 2");
    return {row[0].toLong(), row[1].toLong(), row[2].toLong()};
}

// Two warehouses with sizes switched off. Article 2 starts with 5 pieces here and none in
// warehouse 2, so belts() begins at {5, 5, 0}.
class Transfer : public testing::Test {
protected:
    Transfer() {
        kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
        kernel->f_set_descriptor(TALLAS, "0");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
        // Number 20 means the belt here and the coffee there.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (20, 1, 2, 5), (20, 2, 3, 50), (30, 1, 3, 0)");
        // The member papers is constructed before this body runs, so its folder exists. An empty
        // folder later proves that nothing was printed.
        setPdfFolder(papers.path());
    }
    // simplified() folds the columns and line breaks of the page into single blanks, so that whole
    // rows can be compared as text.
    QString note() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    QTemporaryDir papers;
};

TEST_F(Transfer, BooksWhatWasScannedAndPrintsItsNote) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    // uo_8 is the warehouse whose stock is booked, here the own one; uo_9 names the other side.
    EXPECT_EQ(w.uo_8.f_get_data(), 1);
    w.uo_9.f_find_item(2);
    w.em_1.setFocus();
    // The belt is scanned three times and the coffee once; the unknown 999 adds no line. That
    // gives two lines, the first with quantity 3.
    for (const char *code : {"2000000000022", "2000000000039", "2000000000022", "999", "2000000000022"}) scan(code);
    ASSERT_EQ(w.dw_1.rowCount(), 2);
    EXPECT_EQ(w.dw_1.item(1, "art_cantidad"), 3);

    edit(w.dw_1, 1, "art_cantidad", "2");
    click(w.dw_1, 1, "art_cantidad");
    // The code must count as one more piece, 2 + 1 = 3, and not end up as digits in the open cell.
    scan("2000000000022");                       // while a quantity is corrected
    EXPECT_EQ(w.dw_1.item(1, "art_cantidad"), 3);

    answerMessage(2, "Todavía no se han traspasado");
    click(w.pb_5);
    // A double click must book once: 5 + 3 = 8, not 11. The figure for warehouse 2 stays as it is.
    doubleClick(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {8, 8, 0}));
    const QString arrived = note();
    for (const char *words : {"Entrada de material del almacén PLAYA Almacén de destino: TIENDA",
                              "00002 Cinturón 3 00003 Café Con Leche 1 Día"}) EXPECT_TRUE(arrived.contains(words)) << qPrintable(arrived);

    answerMessage(2, "ya se han traspasado");
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {8, 8, 0}));
    type(w.em_1, "2000000000022\n");             // the next goods, without those before
    EXPECT_EQ(w.dw_1.rowCount(), 1);
    edit(w.dw_1, 1, "art_cantidad", "-10");      // goes back
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {-2, -2, 0}));
    type(w.em_1, "2000000000022\n");
    edit(w.dw_1, 1, "art_cantidad", "-10");
    // As an outgoing transfer the quantity is subtracted, so -10 adds: -2 + 10 = 8.
    click(w.rb_2);
    EXPECT_EQ(w.st_11.text(), "Almacén de origen:");
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {8, 8, 0}));
    EXPECT_TRUE(note().contains("Salida de material del almacén TIENDA"));
    click(w.pb_5);                               // once more, without a question
    w.uo_9.f_find_item(1);
    answerMessage(2, "Todavía no se han traspasado");
    click(w.pb_5);                               // it would name a warehouse to which nothing went
    type(w.em_1, "999\n");
    EXPECT_EQ(w.dw_1.rowCount(), 1) << "its note can be printed again";
    edit(w.dw_1, 1, "art_cantidad", "5");
    answerMessage(2, "Todavía no se han traspasado");
    click(w.pb_5);
    click(w.pb_3);
    EXPECT_EQ(w.dw_1.rowCount(), 0);
}

TEST_F(Transfer, FindsTheArticleInTheOtherWarehouse) {
    // Now the own warehouse sorts before PLAYA, so taking the first entry for the other side would
    // give 1 instead of 2.
    sqlca.exec("UPDATE almacenes SET alm_nombre = 'CENTRO' WHERE alm_pk = 1");   // first in the list
    uo_traspaso &w = start<w_traspaso>().uo_1;
    EXPECT_EQ(w.uo_9.f_get_data(), 2);
    type(w.uo_1.sle_codigo, "00002");
    click(w.cb_1);
    w.uo_8.f_find_item(2);
    click(w.pb_2);
    // Booked in warehouse 2 without changing the own one: the total rises to 6 and the belt gets
    // its first piece there. It needs a row of its own, as number 20 belongs to the coffee there,
    // whose 50 must stay.
    EXPECT_EQ(belts(), (QList<long> {6, 5, 1}));
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM tallas WHERE art_pk = 3 AND talla_alm = 2"), 50);
}

TEST_F(Transfer, BooksNothingOnTheStockOfAnotherDatabase) {
    gb_tpv_central = false;
    uo_traspaso &w = start<w_traspaso>().uo_1;
    EXPECT_EQ(w.uo_8.totalItems(), 1);
    EXPECT_EQ(w.uo_8.f_get_data(), 1);
    EXPECT_EQ(w.uo_9.totalItems(), 2);
}

TEST_F(Transfer, ReadsOneCodeAfterTheOtherInTheBoxForArticles) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    w.uo_1.sle_codigo.setFocus();
    for (const char *code : {"2000000000022", "2000000000039"}) scan(code);
    EXPECT_EQ(w.dw_1.rowCount(), 2);
}

TEST_F(Transfer, IsBookedWholeOrNotAtAll) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    w.em_1.setFocus();
    scan("2000000000022");
    scan("2000000000039");
    // One more piece makes a figure that the database is expected to refuse. The belt's booking
    // must then be undone too, and no note may be printed.
    sqlca.exec("UPDATE articulos SET art_stock_actual = 999999999 WHERE art_pk = 3");
    answerMessage(1, "No se han podido guardar");
    click(w.pb_2);
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(belts(), (QList<long> {5, 5, 0}));
    EXPECT_TRUE(QDir(papers.path()).isEmpty());
}

// ---- Orders

namespace {
class w_articulo : public w_raiz {
public:
    w_articulo() { change({.width = 3000, .height = 2560}); }
    uo_traspaso_almacenes uo_1 {*this, {.at = {0, 0}, .tab = 10}};
};
const Opens<w_articulo> opens {"w_articulo"};
}

class TransferOrder : public testing::Test {
protected:
    TransferOrder() {
        for (long setting : {VARIOS_ALMACENES, TALLAS}) kernel->f_set_descriptor(setting, "1");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA'), (3, 'SIERRA')");
        // Warehouse 2 has S AZUL with no stock and lacks M BLANCO. Its number 1 belongs to article
        // 3, so a size is identified by number and warehouse together.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock) VALUES (31, 2, 1, 1, 3, 0),"
                   " (1, 2, 3, null, null, 7)");
        sqlca.exec("UPDATE proveedores SET pro_central_sn = 1 WHERE pro_pk = 1");
    }
    static void add(uo_traspaso_almacenes &w, const char *size, const char *colour) {
        // One call orders one piece; a second for the same size raises the line instead of adding
        // another.
        click(w.dw_origen, w.dw_origen.find(QString("tipo_talla_tipta_desc = '%1' and color_color_desc = '%2'").arg(size, colour)));
        click(w.pb_3);
    }
    static QString marks(uo_traspaso_almacenes &w) {
        QStringList marks;
        // Sizes of the own warehouse come first, then those of the destination: '-2 --- --- -1 +2
        // +1' means four here and two there.
        for (uvo_dw_padre *sizes : {&w.dw_origen, &w.dw_destino})
            for (Row size : *sizes) marks << size["pendiente"].text();
        return marks.join(' ');
    }
    static QString waiting() {
        // Lists status, supplier's article, size, warehouse and quantity, such as '13/7/31/2/2'.
        // The query also asks for the same status on head and line, so an order changed halfway
        // would be missing.
        return sqlca.value("SELECT group_concat(concat_ws('/', d.estped_pk, proa_pk, talla_pk, talla_alm, pedet_cant + 0)"
                           " ORDER BY talla_pk SEPARATOR ' ')"
                           " FROM pedidos_cab c JOIN pedidos_det d USING (pecab_pk, pecab_alm)"
                           " WHERE c.estped_pk = d.estped_pk AND pro_pk = 1").text().remove(".000");
    }
};

TEST_F(TransferOrder, WaitsUntilItIsConfirmed) {
    uo_traspaso_almacenes &w = start<w_articulo>().uo_1;
    w.f_init(1);
    ASSERT_EQ(w.dw_origen.rowCount(), 4);
    EXPECT_FALSE(w.pb_1.enabled());
    add(w, "S", "AZUL");
    add(w, "S", "AZUL");
    add(w, "M", "BLANCO");                       // isn't there yet
    // M BLANCO is listed for the destination although no row for it exists there until pb_5 saves.
    EXPECT_TRUE(marks(w).endsWith("+1"));
    EXPECT_EQ(waiting(), "");
    click(w.pb_5);
    const long made = sqlca.value("SELECT talla_pk FROM tallas WHERE talla_alm = 2 AND tipta_pk = 2 AND color_pk = 2").toLong();
    const long nobodys = sqlca.value("SELECT proa_pk FROM pro_articulo WHERE art_pk = 1 AND pro_pk = 0").toLong();
    const QString blue = QString("13/%1/31/2/").arg(nobodys);
    const QString white = QString("13/%1/%2/2/1").arg(nobodys).arg(made);
    // The new size may be numbered below or above 31, and waiting() sorts by that number.
    EXPECT_EQ(waiting(), made < 31 ? white + ' ' + blue + '2' : blue + "2 " + white);
    w.f_init(1);
    EXPECT_EQ(marks(w), "-2 --- --- -1 +2 +1");
    click(w.dw_1, 1, "pedidos_det_pedet_cant");
    scan("2000000000022");                       // is no quantity
    EXPECT_FALSE(w.pb_5.enabled());

    add(w, "S", "AZUL");                         // onto the line that is stored
    edit(w.dw_1, 2, "pedidos_det_pedet_cant", "2,5");
    EXPECT_EQ(w.dw_1.item(2, "pedidos_det_pedet_cant"), Decimal("2.5"));
    edit(w.dw_1, 2, "pedidos_det_pedet_cant", "4");
    answerMessage(1, "Se van a confirmar");
    answerMessage(1, "Almacén destino: PLAYA");
    answerMessage(1, "imprimir");
    QTemporaryDir papers;
    setPdfFolder(papers.path());
    click(w.pb_1);
    const QString note = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    for (const char *words : {"Almacén destino PLAYA", "CAM-10", "AZUL 5 3 0"}) EXPECT_TRUE(note.contains(words)) << qPrintable(note);
    DataStore label("ds_etiqueta");
    label.retrieve({1, -1, 0, 0});
    EXPECT_EQ(label.item(1, "modelo"), "CAM-10");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM pedidos_det WHERE estped_pk = 10"), 2);
    // Three S AZUL and four M BLANCO leave: 12 - 7 = 5 remain, with the blue ones falling from 5
    // to 2 and 3 left of the white.
    EXPECT_EQ(sqlca.value("SELECT group_concat(talla_stock + 0 ORDER BY talla_pk) FROM tallas WHERE art_pk = 1 AND talla_alm = 1").text()
              .remove(".000"), "3,0,0,2");
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"), 5);
    EXPECT_EQ(sqlca.value("SELECT group_concat(round(proa_stock) ORDER BY proa_pk) FROM pro_articulo WHERE art_pk = 1"), "12,-7")
        << "of the supplier's goods none has gone back";
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    EXPECT_EQ(marks(w), "--- --- --- --- --- ---");
}

TEST_F(TransferOrder, ChangesNothingOnceItHasBeenSentElsewhere) {
    uo_traspaso_almacenes &w = start<w_articulo>().uo_1;
    w.f_init(1);
    // Each pass stores one line, marks the order as confirmed in the database behind the window's
    // back, and then tries another button. pb_5 needs one more unsaved piece to have something to
    // save; pb_4 needs a marked line.
    const std::pair<PictureButton &, const char *> changes[] = {
        {w.pb_5, ""}, {w.pb_4, "borrar las líneas"}, {w.pb_1, "Se van a confirmar"}};
    for (const auto &[button, question] : changes) {
        add(w, "S", "AZUL");
        click(w.pb_5);
        sqlca.exec("UPDATE pedidos_cab SET estped_pk = 10");
        if (&button == &w.pb_5) add(w, "S", "AZUL");
        else answerMessage(1, question);
        if (&button == &w.pb_4) click(w.dw_1, 1, "borrar");
        answerMessage(1, "ya está confirmado");
        click(button);
        EXPECT_EQ(w.dw_1.rowCount(), 0);
        EXPECT_EQ(sqlca.value("SELECT pedet_cant FROM pedidos_det"), 1);
        sqlca.exec("DELETE FROM pedidos_det");
    }
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"), 12);
}

TEST_F(TransferOrder, SendsOnlyWhatItShows) {
    uo_traspaso_almacenes &w = start<w_articulo>().uo_1;
    w.f_init(1);
    add(w, "S", "AZUL");
    click(w.pb_5);
    sqlca.exec("UPDATE pedidos_det SET pedet_cant = 2"); // somebody else wants more there
    answerMessage(1, "Se van a confirmar");
    answerMessage(1, "ha cambiado mientras tanto");
    // The order now holds 2 while the window shows 1, so confirming stops and reloads the line.
    // The second attempt sends what is shown: 12 - 2 = 10.
    click(w.pb_1);
    EXPECT_EQ(w.dw_1.item(1, "pedidos_det_pedet_cant"), 2);
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"), 12);
    answerMessage(1, "Se van a confirmar");
    answerMessage(1, "Almacén destino: PLAYA");
    answerMessage(2, "imprimir");
    click(w.pb_1);
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 1"), 10);
}

TEST_F(TransferOrder, LinesAreDeletedAndKeptByWarehouse) {
    uo_traspaso_almacenes &w = start<w_articulo>().uo_1;
    w.f_init(1);
    add(w, "S", "AZUL");
    // Answer 1 saves S AZUL under the first warehouse; answer 2 below drops M AZUL. Coming back
    // therefore finds one line.
    answerMessage(1, "sin guardar");
    choose(w.uo_9, 2);
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    add(w, "M", "AZUL");
    answerMessage(2, "sin guardar");
    choose(w.uo_9, 1);
    ASSERT_EQ(w.dw_1.rowCount(), 1);
    add(w, "M", "AZUL");
    for (long line : {1, 2}) click(w.dw_1, line, "borrar");
    answerMessage(1, "borrar las líneas");
    click(w.pb_4);
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    const auto orders = [] { return sqlca.value("SELECT concat_ws(' ', (SELECT count(*) FROM pedidos_cab), count(*)) FROM pedidos_det"); };
    // With its last line the order head goes too.
    EXPECT_EQ(orders(), "0 0");

    add(w, "M", "AZUL");
    click(w.pb_5);
    add(w, "S", "AZUL");
    EXPECT_EQ(orders(), "1 1");
    edit(w.dw_1, 1, "pedidos_det_pedet_cant", "0");
    click(w.pb_5);
    EXPECT_EQ(w.dw_1.rowCount(), 1) << "nothing is no line";
    EXPECT_EQ(orders(), "1 1");
    edit(w.dw_1, 1, "pedidos_det_pedet_cant", "0");
    answerMessage(1, "Se van a confirmar");
    answerMessage(1, "no tiene artículos");
    // With its last line at 0 the order has nothing to send, and it is deleted rather than
    // confirmed.
    click(w.pb_1);
    EXPECT_EQ(orders(), "0 0");
}
