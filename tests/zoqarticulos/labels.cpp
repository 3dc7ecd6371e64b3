/*
 * Prints article labels to PDF files and reads them back as text, counting words to see how many
 * labels came out. One way leads through the window that gathers scanned articles, the other
 * through a single call for one article with its sizes. Both ask in a dialog where on the sheet to
 * begin, so begin() has to supply that reply before printing starts.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqarticulos/labels/w_etiquetas_masivas.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QTemporaryDir>

class LabelWindows : public testing::Test {
protected:
    LabelWindows() { setPdfFolder(folder.path()); }
    static QString sheet() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    // Row and column are typed with a Tab between them and Enter at the end. The pointers are
    // copied, as the dialog comes after this call has returned.
    static void begin(const char *row, const char *column) {
        drive("w_pre_imprimir", [=](Window &) { keys(QString("%1\t%2\n").arg(row, column)); });
    }
    QTemporaryDir folder;
};

TEST_F(LabelWindows, ArticlesAreScannedAndPrintedTogether) {
    auto &w = start<w_etiquetas_masivas>();
    click(w.pb_2);                               // nothing to print, nothing to ask
    scan("2000000000022");
    scan("00003");
    scan("2000000000022");
    scan("99999");                               // nobody's
    ASSERT_EQ(w.dw_1.rowCount(), 2);
    EXPECT_EQ(w.uo_1.dw_1.item(1, "art_etiqueta"), "CAFÉ CON LECHE");
    click(w.dw_1, 1, "art_ref");
    EXPECT_EQ(w.uo_1.dw_1.item(1, "art_etiqueta"), "CINTURÓN");
    edit(w.dw_1, 1, "num", "3");
    scan("2000000000015");                       // the next one, while the number of labels is at hand
    EXPECT_EQ(w.dw_1.rowCount(), 3);
    EXPECT_EQ(w.dw_1.item(1, "num"), 3);
    // Removes the current row, article 1 scanned last, which leaves 3 labels for belts and 1 for
    // coffee.
    click(w.cb_2);
    choose(w.uo_1.ddlb_1, ETIQUETA_REBAJAS);

    begin("9", "5");                             // there are four: the last place of the sheet
    click(w.pb_2);
    EXPECT_EQ(sheet().count("Cinturón"), 3) << qPrintable(sheet());
    EXPECT_EQ(sheet().count("Ahora..."), 4);
    // Beginning at the last place, page 1 has room for one of the four labels.
    EXPECT_EQ(runProgram("pdftotext", {"-l", "1", lastPdf(), "-"}).output.count("Ahora"), 1);

    const QString before = lastPdf();
    drive("w_pre_imprimir", [](Window &) { press(Key::Esc); });
    click(w.pb_2);
    EXPECT_EQ(lastPdf(), before);
    click(w.dw_1, 1);
    click(w.cb_2);
    ASSERT_EQ(w.dw_1.rowCount(), 1);
    EXPECT_EQ(w.dw_1.item(1, "art_pk"), 3);
}

TEST_F(LabelWindows, OneArticleIsLabelledInTheSizeThatTheUserChooses) {
    kernel->f_set_descriptor(TALLAS, "1");
    drive("w_tipo_etiqueta", [](Window &dialog) {
        auto *sizes = dynamic_cast<uvo_dw_padre *>(dialog.controls[1]);
        ASSERT_TRUE(sizes);
        EXPECT_EQ(sizes->rowCount(), 4);
        type(static_cast<uo_seleccion_etiquetas *>(dialog.controls[0])->sle_2, "2");
        click(*sizes, sizes->find("talla_pk = 4"));
        press(Key::Enter);
    });
    begin("1", "1");
    sqlca.exec("UPDATE articulos SET art_modificado = 1");
    // The quantity 0 gives way to the 2 typed in the dialog, and printing clears the mark of
    // article 1 alone: 0,1,1,1.
    printLabels({{{.art_pk = 1, .pro_pk = 2, .cantidad = 0}}});
    EXPECT_EQ(sqlca.value("SELECT group_concat(art_modificado ORDER BY art_pk) FROM articulos"), "0,1,1,1");
    EXPECT_EQ(sheet().count("Talla: M"), 2) << qPrintable(sheet());
    EXPECT_EQ(sheet().count("Azul"), 2);
}
