/*
 * Drives the w_traspaso_generico window by scans, keys and clicks, then checks what it returns,
 * books or prints. Each test seeds article 9 before starting the window, where uo_1 takes the
 * article written off and uo_2 its replacement. Dialog replies are set up before the input that
 * opens the dialog.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqarticulos/w_buscaarticulo.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/w_traspaso_generico.h"
#include <QTemporaryDir>

/// A belt with a fault, sold as such.
static void takeInDefectiveGoods() {
    sqlca.exec("INSERT INTO fam_articulo (famart_pk, famart_desc, famart_iva)"
               " VALUES (9, 'BAJAS', 21) ON DUPLICATE KEY UPDATE famart_iva = 21");
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_pvp, art_codbar)"
               " VALUES (9, '00009', 'CINTURÓN CON TARA', 9, 12.1, '2000000000022')");
    sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref) VALUES (9, 9, 2, 'TARA')");
}

TEST(WriteOffWindow, WritesOffAndSells) {
    takeInDefectiveGoods();
    auto &w = start<w_traspaso_generico>();
    scan("2000000000022");                       // both have this barcode
    EXPECT_EQ(w.uo_1.get_pk(), 2);
    // Focus has already moved to uo_2, which refuses article 2 and keeps pk 0; the same barcode
    // scanned there next gives 9.
    keys("00002\n");
    EXPECT_EQ(w.uo_2.get_pk(), 0) << "no written-off goods";
    scan("2000000000022");
    EXPECT_EQ(w.uo_2.get_pk(), 9);
    EXPECT_TRUE(w.pb_4.hasFocus());
    w.em_2.setValue(2);
    press(Key::Enter);

    const Reply answer = answerOf(w);
    const auto *line = answer.as<str_paso_ventana>();
    ASSERT_TRUE(line);
    EXPECT_EQ(line->pk, 9);
    EXPECT_EQ(line->baja_pk, 2);
    EXPECT_EQ(line->cantidad, 2);
    EXPECT_EQ(line->modelo, "TARA");
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 2"), 3);
}

TEST(WriteOffWindow, SaysWhatIsMissingAndStaysOpen) {
    takeInDefectiveGoods();
    auto &w = start<w_traspaso_generico>();
    answerMessage(1, "se da de baja");
    click(w.pb_1);
    EXPECT_TRUE(w.uo_1.sle_codigo.hasFocus());
    drive("w_buscaarticulo", [](Window &search) {
        auto &offered = static_cast<w_buscaarticulo &>(search).dw_listadoarticulos;
        // Row 0 means not found: the search opened from uo_1 leaves out article 9.
        EXPECT_EQ(offered.find("art_pk = 9"), 0);
        doubleClick(offered, offered.find("art_pk = 2"));
    });
    press(Key::F8);
    EXPECT_EQ(w.uo_1.sle_codigo.text(), "00002");
    answerMessage(1, "en su lugar");
    click(w.pb_1);
    type(w.uo_2.sle_codigo, "00009\n");
    // Both clicks together must book one unit, so the stock ends at 1, not 2.
    doubleClick(w.pb_1);
    EXPECT_TRUE(w.p_1.visible());
    EXPECT_EQ(sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = 9"), 1);

    click(w.pb_5);
    EXPECT_EQ(w.uo_1.get_pk(), 0);
    press(Key::Esc);
    // pb_1 left the window open after booking, so Esc returns no line to sell.
    EXPECT_FALSE(answerOf(w));
}

TEST(WriteOffWindow, LabelsWhatIsTakenIn) {
    takeInDefectiveGoods();
    kernel->f_set_descriptor(ETIQUETAS, "1");
    // The folder is deleted when this object goes out of scope, so the PDF must be read within the
    // test.
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    auto &w = start<w_traspaso_generico>();
    click(w.pb_2);                               // nothing is taken in yet
    type(w.uo_2.sle_codigo, "00009\n");
    w.em_2.setValue(3);
    answerMessage(1, "3 etiquetas de CINTURÓN CON TARA");
    answer("w_pre_imprimir", 0);
    click(w.pb_2);
    // One match per label, 3 as set in em_2; the label prints the description in title case.
    EXPECT_EQ(runProgram("pdftotext", {lastPdf(), "-"}).output.count("Cinturón Con Tara"), 3);
}
