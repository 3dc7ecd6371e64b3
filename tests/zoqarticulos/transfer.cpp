#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/transfers/w_traspaso.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QDir>
#include <QTemporaryDir>

/// What is there of the belt: in all, here, and in the warehouse by the beach.
static QList<long> belts() {
    const Selected row = sqlca.select("SELECT art_stock_actual, (SELECT talla_stock FROM tallas WHERE art_pk = 2 AND talla_alm = 1),"
                                      " (SELECT talla_stock FROM tallas WHERE art_pk = 2 AND talla_alm = 2) FROM articulos WHERE art_pk = 2");
    return {long(row[0].toLong()), long(row[1].toLong()), long(row[2].toLong())};
}

class Transfer : public testing::Test {
protected:
    Transfer() {
        kernel->f_set_descriptor(26, "1");
        kernel->f_set_descriptor(32, "0");
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'PLAYA')");
        // Number 20 means the belt here and the coffee there.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, talla_stock) VALUES (20, 1, 2, 5), (20, 2, 3, 50), (30, 1, 3, 0)");
        setPdfFolder(papers.path());
    }
    QString note() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    QTemporaryDir papers;
};

TEST_F(Transfer, BooksWhatWasScannedAndPrintsItsNote) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    EXPECT_EQ(w.uo_8.f_get_data(), 1);
    w.uo_9.f_find_item(2);
    w.em_1.setFocus();
    for (const char *code : {"2000000000022", "2000000000039", "2000000000022", "999", "2000000000022"}) scan(code);
    ASSERT_EQ(w.dw_1.rowCount(), 2);
    EXPECT_EQ(w.dw_1.item(1, "art_cantidad"), 3);

    answerMessage(2, "Todavía no se han traspasado");
    click(w.pb_5);
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {8, 8, 0}));
    const QString arrived = note();
    for (const char *words : {"Entrada de material del almacén PLAYA", "00002 Cinturón 3 00003 Café Con Leche 1 Día"}) EXPECT_TRUE(arrived.contains(words)) << qPrintable(arrived);

    click(w.dw_1, 2, "b_borrar");
    edit(w.dw_1, 1, "art_cantidad", "10");
    click(w.rb_2);
    EXPECT_EQ(w.st_11.text(), "Almacén de origen:");
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {-2, -2, 0}));
    EXPECT_TRUE(note().contains("Salida de material del almacén TIENDA"));
    click(w.pb_5);                               // once more, without a question
    click(w.pb_3);
    EXPECT_EQ(w.dw_1.rowCount(), 0);
}

TEST_F(Transfer, FindsTheArticleInTheOtherWarehouse) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    type(w.uo_1.sle_codigo, "00002");
    click(w.cb_1);
    w.uo_8.f_find_item(2);
    click(w.pb_2);
    EXPECT_EQ(belts(), (QList<long> {6, 5, 1}));
    EXPECT_EQ(sqlca.value("SELECT talla_stock FROM tallas WHERE art_pk = 3 AND talla_alm = 2"), 50);
}

TEST_F(Transfer, IsBookedWholeOrNotAtAll) {
    uo_traspaso &w = start<w_traspaso>().uo_1;
    w.em_1.setFocus();
    scan("2000000000022");
    scan("2000000000039");
    sqlca.exec("UPDATE articulos SET art_stock_actual = 999999999 WHERE art_pk = 3");
    answerMessage(1, "No se han podido guardar");
    click(w.pb_2);
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(belts(), (QList<long> {5, 5, 0}));
    EXPECT_TRUE(QDir(papers.path()).isEmpty());
}
