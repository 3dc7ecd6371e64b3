/*
 * Measures how long a stored sale takes to become a receipt as PDF: reading its data and printing
 * it into a temporary folder. The sale is written once beforehand, and a failed print aborts the
 * program.
 */
#include "datawindow/datastore.h"
#include "measure.h"
#include "printing/printer.h"
#include "testing/database.h"
#include "windows/program.h"
#include <QTemporaryDir>

/// A sale of twenty lines, as the till leaves it.
static void createSale() {
    sqlca.connect(testDatabase());
    // REPLACE with the fixed key 9001 lets the benchmark run again on the same database.
    sqlca.exec("REPLACE INTO ventas_cab (ven_pk, venca_alm, usu_pk, emp_pk, cli_pk, cli_alm, tipov_pk, venca_importe, venca_efectivo,"
               " venca_fecha, venca_hora)"
               " VALUES (9001, 1, 2, 1, 2, 1, 1, 484, 484, current_date, current_time)");
    sqlca.exec("REPLACE INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_importe, cajad_fecha, cajad_hora, ven_pk, venca_alm)"
               " VALUES (9001, 1, 1, 3, 484, current_date, current_time, 9001, 1)");
    // Twenty lines of 24.2 make the 484 of the sale and of its cash entry; 24.2 is 20 plus 21
    // percent.
    sqlca.exec("REPLACE INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant, vendet_importe, vendet_dto, vendet_unidad,"
               " vendet_imp_unit, vendet_iva, vendet_requiv)"
               " SELECT seq, 9001, 1, seq % 2 + 1, 1, 24.2, 0, 20, 24.2, 21, 0 FROM seq_1_to_20");
}

int main(int argc, char **argv) {
    // Qt chooses its platform when the application is created, so this has to come before Program.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    Program program(argc, argv, "bench");
    QTemporaryDir folder;
    setPdfFolder(folder.path());
    createSale();
    within("a receipt of 20 lines from sale to PDF", 50, [] {
        DataStore receipt("dwc_ticket");
        receipt.retrieve({"9001", "0", "16.00", "1"});
        if (!print(receipt, {.printer = pdfPrinter})) std::abort();
    });
}
