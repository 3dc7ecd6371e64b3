/*
 * Checks the performance pages of the user window, for one user and for all of them, and the
 * printed list. SetUp books sales, lines and register sessions for two users; the tests choose a
 * period or none, then read named columns of the resulting list. Totals, averages, hours and
 * differences are computed by the pages from those rows, so a changed row there changes
 * expectations in several tests.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqusers/w_users.h"
#include <QTemporaryDir>

/// What Ana and the manager did in two weeks of January.
class Performance : public testing::Test {
protected:
    void SetUp() override {
        // Ticket 2 is paid with 40 by card and a voucher of 5, together 45. Row 4 is an expense
        // and row 6 a later payment; neither may raise the number of sales, nor their cash the 30
        // received.
        sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, usu_pk, tipov_pk, venca_fecha, venca_importe, venca_efectivo, venca_tarjeta,"
                   " venca_dto, venca_valein, venca_valeout) VALUES"
                   " (1, 1, 2, 1, '2025-01-07', 30, 30, 0, 0, 0, 0), (2, 1, 2, 1, '2025-01-08', 45, 0, 40, 2, 5, 0),"
                   " (3, 1, 2, 3, '2025-01-09', -12, 0, 0, 0, 0, -12),"
                   " (4, 1, 2, 5, '2025-01-07', -500, -500, 0, 0, 0, 0), (5, 1, 1, 1, '2025-01-14', 100, 100, 0, 0, 0, 0),"
                   " (6, 1, 2, 2, '2025-01-14', 0, 20, 0, 0, 0, 0)");
        sqlca.exec("INSERT INTO ventas_det (ven_pk, venca_alm, vendet_pk, ven_pk2, art_pk, tdet_pk, vendet_cant, vendet_importe) VALUES"
                   " (1, 1, 1, NULL, 2, 0, 1, 30), (2, 1, 2, NULL, 2, 0, 1, 45), (2, 1, 3, NULL, 1, 3, 2, 0),"
                   " (3, 1, 4, NULL, 2, 1, -1, -12), (5, 1, 5, NULL, 2, 0, 4, 100),"
                   " (6, 1, 6, 2, 1, 3, 2, 0)");         // a payment names the lines of what it pays
        // Session 13 runs past midnight and lasts 3 hours. Session 14 is still open: it has no
        // closing time and no difference, yet its day counts.
        sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, usu_pk, cajac_fecha, cajac_horaa, cajac_horac, cajac_descuadre,"
                   " cajac_numavisos) VALUES"
                   " (11, 1, 1, 2, '2025-01-07', '09:00', '14:00', -3, 1), (12, 1, 1, 2, '2025-01-07', '17:00', '20:10', 0, 0),"
                   " (13, 1, 1, 2, '2025-01-08', '22:30', '01:30', 1, 2),"
                   " (14, 1, 1, 2, '2025-01-09', '09:00', NULL, NULL, 0)");
    }
    // Joins the texts of the named columns with blanks, so one comparison covers many figures. The
    // names must be separated by single blanks.
    static QString figures(DataStore &list, long row, const char *names) {
        QStringList texts;
        for (const QString &name : QString(names).split(' ')) texts << list.item(row, name).text();
        return texts.join(' ');
    }
    // Dates are typed as digits, day first: 07012025 is 7 January 2025. The list is read after the
    // button is clicked, so both dates have to be in place by then.
    static void during(uo_rendimiento &page, const char *from, const char *to) {
        click(page.rb_filtrar);
        type(page.em_finicio, from);
        type(page.em_ffin, to);
        click(page.cb_mostrar);
    }
};

TEST_F(Performance, OfOneUser) {
    auto &w = start<w_users>();
    w.tab_1.selectTab(2);
    EXPECT_EQ(w.tabpage_2.em_finicio.date().day(), 1) << "it begins with this month";
    click(w.tabpage_2.rb_nofiltrar);
    click(w.tabpage_2.cb_mostrar);
    EXPECT_EQ(figures(w.tabpage_2.dw_rendimiento, 1, "ventas defectuosos"), "1 0");
    // Another user in the list refreshes the page by itself; the button is not clicked again.
    click(w.dw_listausuarios, 2);
    EXPECT_EQ(w.tabpage_2.st_rendimientode.text(), "Rendimiento de Ruiz Mora, Ana");
    DataStore &ana = w.tabpage_2.dw_rendimiento;
    // Three sales: 30 + 45 - 12 = 63, on average 21. The voucher given out is stored as -12 and
    // shown as 12.
    EXPECT_EQ(figures(ana, 1, "ventas importe efectivo tarjeta dto mayor menor promedio valein valeout"), "3 63 30 40 2 45 -12 21 5 12")
        << "an expense is no sale";
    // The broken articles are 2 and not 4, because the payment repeats the line of ticket 2. The
    // differences -3, 0 and 1 add up to -2, and two of them are not zero.
    EXPECT_EQ(figures(ana, 1, "devoluciones roturas saldo retirar"),
              "12,00 € en 1 artículos 2 artículos -2,00 € en 2 cajas descuadradas 3 en 3 días");
    // 5:00 + 3:10 + 3:00 = 11.17 hours, divided by the 7th, 8th and 9th. The open session adds a
    // day but no hours.
    EXPECT_EQ(ana.item(1, "horas").text(), "3.72") << "11 hours and 10 minutes in three days, one of them until after midnight";
}

TEST_F(Performance, OfAllUsersInSomeTime) {
    auto &w = start<w_users>();
    w.tab_1.selectTab(3);
    click(w.tabpage_3.rb_nofiltrar);
    click(w.tabpage_3.cb_mostrar);
    DataStore &all = w.tabpage_3.dw_rendimiento;
    ASSERT_EQ(all.rowCount(), 2);
    // Both users together: 63 + 100 = 163 in four sales, 40.75 on average.
    EXPECT_EQ(figures(all, 1, "importe_todo mayor_todo menor_todo promedio_todo devuelto_todo"), "163 100 -12 40.75 12");

    during(w.tabpage_3, "07012025", "08012025");
    ASSERT_EQ(all.rowCount(), 1) << "only who has sold something";
    // Two days instead of three: 11.17 / 2 = 5.58 hours. The return of the 9th lies outside the
    // period, so 30 + 45 = 75 remains.
    EXPECT_EQ(figures(all, 1, "nombre importe horas descuadre rotos devuelto"), "Ruiz Mora, Ana 75 5.58 -2 2 0");
    answerMessage(1, "posterior");
    // A period that ends before it begins is answered with a message, and the list still has its
    // one row.
    during(w.tabpage_3, "08012025", "07012025");
    EXPECT_EQ(all.rowCount(), 1);
}

TEST_F(Performance, OnPaper) {
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    lsi_listados = pdfPrinter;
    auto &w = start<w_users>();
    w.tab_1.selectTab(3);
    during(w.tabpage_3, "07012025", "08012025");
    click(w.tabpage_3.pb_imprimir);
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    // Cash 30 and card 40 leave 5 of the 75 to the voucher. With one user listed, the totals
    // repeat that user's figures.
    for (const char *text : {"Desde: 07/01/2025", "Ruiz Mora, Ana 75,00 30,00 40,00", "Importes totales: 75,00 30,00 40,00"})
        EXPECT_TRUE(paper.contains(text)) << qPrintable(paper);
    lsi_listados = "";
}
