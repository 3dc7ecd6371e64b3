/*
 * Inserts sales, opens the chart window and compares the points it would draw, as text, after
 * changes of dates, grouping and warehouse. Two more tests limit the user to permitted warehouses
 * and read the printed PDF back with command line tools. Rows come from SetUp, so expected sums
 * can be worked out from there.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqrendimiento/w_grafica.h"
#include <QRegularExpression>
#include <QTemporaryDir>

/// Sales of two warehouses in January of two years and in February, an expense, and money put into the register. The user works in the
/// first warehouse.
class Chart : public testing::Test {
protected:
    void SetUp() override {
        sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'OTRA')");
        // Kinds 1 and 4 count as sales: 10 + 20 = 30 on 7 January. The -70 of kind 5 and the 90 of
        // kind 2 must not show up in any total.
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, tipov_pk, venca_importe, venca_fecha) VALUES (1, 1, 1, 10, '2025-01-07'),"
                   " (2, 1, 4, 20, '2025-01-07'),"
                   " (3, 2, 1, 4, '2025-01-31'), (4, 1, 1, 5, '2025-02-01'), (5, 1, 1, 100, '2026-01-01'), (6, 1, 5, -70, '2025-01-07'),"
                   " (7, 1, 2, 90, '2025-01-07')");
    }
    // Days and months come from different columns, so the checked button decides which pair is
    // read. Points are joined in row order, which makes the sort order part of the comparison.
    static QString drawn(w_grafica &w) {
        QStringList categories;
        for (const Row row : w.dw_1)
            categories << row[w.rb_1.checked() ? "venca_fecha" : "mes"].text() + ' '
                + row[w.rb_1.checked() ? "compute_0001" : "venca_importe"].text();
        return categories.join(", ");
    }
};

TEST_F(Chart, ShowsWhatIsChosen) {
    auto &w = start<w_grafica>();
    // The first period depends on the clock: the sale of 1 January 2026 shows without typing a
    // date just while that year lasts.
    EXPECT_EQ(drawn(w), QDate::currentDate().year() == 2026 ? "01/01/2026 100" : "") << "this year's";
    type(w.em_fdesde, "01012025\t");
    EXPECT_EQ(drawn(w), "07/01/2025 30, 31/01/2025 4, 01/02/2025 5, 01/01/2026 100");
    click(w.rb_2);
    // A month carries the date of its last day. January adds both warehouses: 30 + 4 = 34.
    EXPECT_EQ(drawn(w), "31/01/2025 34, 28/02/2025 5, 31/01/2026 100");
    click(w.pb_4);
    type(w.em_fdesde, "31012025\n");
    // The period cuts single days before they are grouped, so January keeps the 4 of the 31st and
    // loses the 30 of the 7th.
    EXPECT_EQ(drawn(w), "31/01/2025 4, 28/02/2025 5, 31/01/2026 100");
    EXPECT_EQ(w.dw_1.get("gr_1.graphtype"), 12);
    type(w.em_fhasta, "01022025\t");
    EXPECT_EQ(drawn(w), "31/01/2025 4, 28/02/2025 5");
    // Choosing the first warehouse redraws at once and drops the 4 sold in the second.
    w.uo_1.f_find_item(1);
    EXPECT_EQ(drawn(w), "28/02/2025 5");
    click(w.rb_1);
    EXPECT_EQ(drawn(w), "01/02/2025 5");
    EXPECT_EQ(w.dw_1.get("gr_1.graphtype"), 12) << "still a line";
}

TEST_F(Chart, CountsNoSalesOfOtherShops) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    auto &w = start<w_grafica>();
    EXPECT_EQ(w.uo_1.totalItems(), 2);
    type(w.em_fdesde, "01012025\t");
    EXPECT_EQ(drawn(w), "07/01/2025 30, 01/02/2025 5, 01/01/2026 100");
    // Without a permitted warehouse nothing is left. The click on the button that is already
    // chosen makes the window read again.
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk = 1");
    click(w.rb_1);
    EXPECT_EQ(drawn(w), "");
}

TEST_F(Chart, FillsASheet) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    // This setting outlives the window, so it is emptied again at the end of the test.
    lsi_listados = pdfPrinter;
    auto &w = start<w_grafica>();
    click(w.pb_2);
    const QString about = runProgram("pdfinfo", {lastPdf()}).output;
    EXPECT_TRUE(about.contains("842 x 595 pts (A4)"));
    EXPECT_TRUE(about.contains(QRegularExpression("Pages: +1\n"))) << qPrintable(about);
    EXPECT_TRUE(lastPdf().contains("Gráfica de ventas")) << qPrintable(lastPdf());
    // Collapsing the white space lets phrases be found whatever gaps the page layout puts between
    // words.
    const QString text = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    for (const QString &said : {w.title(), w.em_fdesde.text(), datos->f_nombre()})
        EXPECT_TRUE(text.contains(said)) << qPrintable(said + text);
    // No sale is dated 2030 or later, so printing has to end in the message.
    type(w.em_fdesde, "01012030\n");
    answerMessage(1, "nada que imprimir");
    click(w.pb_2);
    lsi_listados = "";
}
