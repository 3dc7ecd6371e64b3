/*
 * Prints into PDF files in a temporary folder and reads them back with pdfinfo and pdftotext, so
 * that paper and text are checked as they come out. The preview and the printing service work on
 * the same sheet, which the fixture fills with customers. The about window and the progress bar
 * are tested here as well, without the sheet's help in the latter.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/programs.h"
#include "zoqabout/w_about.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqkernel/windows/w_barra.h"
#include "zoqprint/nvo_impresion.h"
#include "zoqprint/papel.h"
#include "zoqprint/w_preview.h"
#include <QDir>
#include <QTemporaryDir>
#include <QThread>

/// A list of customers on paper, as a report in a sheet.
class Printing : public testing::Test {
protected:
    Printing() {
        // Settings and PDFs both go to the temporary folder, so printed() starts at zero and
        // nothing outlasts the test.
        setInstallationFolder(folder.path());
        setPdfFolder(folder.path());
        DataStore lista("dw_listacliente");
        lista.retrieve();
        f_papel(hoja, lista, {"Clientes"});
    }
    qsizetype printed() { return QDir(folder.path()).entryList({"*.pdf"}).size(); }
    /// The paper and the text that were printed last: "landscape Clientes...".
    static QString paper() {
        // From "595 x 842 pts" the fields 0 and 2 are the width and the height: 595 is not more
        // than 842, so it is portrait.
        const QString size = runProgram("pdfinfo", {lastPdf()}).output.section("Page size:", 1).simplified();
        const bool landscape = size.section(' ', 0, 0).toDouble() > size.section(' ', 2, 2).toDouble();
        return (landscape ? "landscape " : "portrait ") + runProgram("pdftotext", {lastPdf(), "-"}).output.simplified();
    }
    QTemporaryDir folder;
    DataStore hoja;
};

TEST_F(Printing, PagesAreSeenBeforeTheyArePrinted) {
    const Value before = hoja.get("DataWindow.Print.Orientation");
    auto &seen = start<w_preview>(str_preview_impresion {.pdw_datawindow = &hoja, .pl_copias = 2});
    EXPECT_EQ(seen.em_copias.amount(), Decimal(2));
    click(seen.rb_2);
    click(seen.cb_2);
    EXPECT_EQ(printed(), 0);
    // The orientation chosen in the window reaches the sheet only on printing; leaving by cb_2
    // changes nothing.
    EXPECT_EQ(hoja.get("DataWindow.Print.Orientation"), before);

    auto &w = start<w_preview>(str_preview_impresion {.pdw_datawindow = &hoja, .pl_orientacion = 2});
    EXPECT_TRUE(w.rb_2.checked());
    click(w.cb_1);
    EXPECT_FALSE(opened<w_preview>());
    EXPECT_EQ(printed(), 1);
    EXPECT_TRUE(paper().startsWith("portrait ") && paper().contains("Mercería Luna")) << qPrintable(paper());
}

TEST_F(Printing, TheServicePrintsWhatHasRows) {
    nvo_impresion impresion;
    DataStore vacia("dw_listacliente");
    // Without rows it returns -2 and makes no file.
    EXPECT_EQ(impresion.f_imprime_ds(vacia, "2", "1", "2"), -2);
    EXPECT_EQ(printed(), 0);
    EXPECT_EQ(impresion.f_imprime_ds(hoja, "2", "2", "2"), 1);
    EXPECT_TRUE(paper().startsWith("portrait "));
    // Only the orientation is given this time; the two copies set by the call before remain on the
    // sheet.
    EXPECT_EQ(impresion.f_imprime_ds(hoja, "", "1", ""), 1);
    EXPECT_TRUE(paper().startsWith("landscape "));
    EXPECT_EQ(hoja.get("DataWindow.Print.Copies"), 2) << "it stays with what was printed";
}

TEST_F(Printing, TheAboutWindowTellsWhoHelps) {
    auto &nobody = start<w_about>();
    for (const Control *line : std::initializer_list<const Control *> {&nobody.st_orvane, &nobody.st_1, &nobody.st_2, &nobody.shl_1})
        EXPECT_FALSE(line->visible());
    EXPECT_EQ(nobody.st_version.text(), "Versión 1.0");
    click(nobody.cb_1);
    // Written between two openings, since the window that is already closed showed nothing. The
    // telephone number alone brings up its two lines but not the link.
    iniWrite(fconfig, "INSTALACION", "Telefono", "900 100 200");
    auto &w = start<w_about>();
    EXPECT_TRUE(w.st_1.visible());
    EXPECT_EQ(w.st_2.text(), "900 100 200");
    EXPECT_FALSE(w.shl_1.visible());
}

TEST(Progress, IsShownWhenItTakesASecond) {
    {
        // The bar opens from within f_hechos(), at the first call after a second has passed, not
        // by itself. What was done before still counts: 1 + 4 gives position 5. The end of the
        // block destroys the object and closes the bar.
        Progreso progreso {11582, 10};
        progreso.f_hechos(1);
        EXPECT_FALSE(opened<w_barra>());
        QThread::msleep(1001);
        progreso.f_hechos(4);
        ASSERT_TRUE(opened<w_barra>());
        EXPECT_EQ(opened<w_barra>()->texto.text(), "Comprobando los artículos sin proveedor...");
        EXPECT_EQ(opened<w_barra>()->hpb_1.position(), 5);
    }
    EXPECT_FALSE(opened<w_barra>());
}
