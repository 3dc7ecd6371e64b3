/*
 * Prints documents into PDF files and checks the words on them. The fixture points the printer at
 * a temporary folder and gives company and customers full addresses; each test then makes a
 * document with add(), prints it with impr(), which answers 0 on success, and searches the text of
 * the last PDF. Since paper() always reads the newest file, expectations have to follow the print
 * they belong to.
 */
#include "selling.h"
#include "printing/printer.h"
#include "system/programs.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QTemporaryDir>

class PrintedDocument : public testing::Test {
protected:
    // The company's counter starts at 125, so a test's first invoice is F125/26. The postcode's
    // municipality is RONDA while the address says ARRIATE, which shows which of the two gets
    // printed.
    void SetUp() override {
        setPdfFolder(folder.path());
        lsi_facturas = pdfPrinter;
        sqlca.exec("UPDATE empresa SET emp_desc = 'CASA D''ANA, S.L.', emp_cif = 'B22222222', dp_pk = 1, emp_fact_num = 125,"
                   " emp_fact_suf = '/26'");
        sqlca.exec("INSERT INTO dp_dirpostal (dp_pk, pais_pk, prov_pk, cp_pk, dp_poblacion, dp_calle, dp_numero, dp_telefono)"
                   " VALUES (1, 1, 29, 29400, 'ARRIATE', 'Calle Nueva', '12', '951000012')");
        sqlca.exec("REPLACE INTO cp (cp_pk, cp_municipio, prov_pk) VALUES (29400, 'RONDA', 29)");
        sqlca.exec("UPDATE clientes SET cli_dir = 'PLAZA MAYOR, 3', cli_cp = 29001, cli_poblacion = 'MÁLAGA'");
    }
    // lsi_facturas lives outside the fixture and would otherwise keep the PDF printer for later
    // tests.
    void TearDown() override { lsi_facturas = ""; }

    // simplified() turns every run of blanks and line breaks into one blank, so a table row can be
    // looked for as plain text with single blanks between its columns.
    static QString paper() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    static void expect(const QStringList &words) {
        for (const QString &word : words) EXPECT_TRUE(paper().contains(word)) << qPrintable(word) << "\n" << qPrintable(paper());
    }
    static void expectNot(const QStringList &words) {
        for (const QString &word : words) EXPECT_FALSE(paper().contains(word)) << qPrintable(word) << "\n" << qPrintable(paper());
    }

    // GoogleTest builds a new fixture for each test, and QTemporaryDir removes its folder when
    // destroyed, so no test finds another's PDF.
    QTemporaryDir folder;
};

TEST_F(PrintedDocument, SaysWhatWasBoughtAndWhatItComesTo) {
    // The lines come to 124.66 net and 142.52 with tax and surcharge. The discount of 2 is spread
    // over both rates: 100 becomes 98.60 and 24.66 becomes 24.31. Together that is 1.75 less, the
    // net discount printed, and the total is 140.52.
    const long sale = sell({.cliente = {3, 1}, .recargo = true, .descuento = 2, .pago = 200},
                           {{"00001", "2", "10"}, {"00003", "100"}, {"00002", "0.333"}});
    EXPECT_EQ(nvo_fac().impr({nvo_fac().add({sale, 1}, FACTURA), 1}), 0);
    expect({"CASA D'ANA, S.L.", "29400 ARRIATE", "B22222222", "MERCERÍA LUNA, S.L.", "B11111119", "Factura F125/26",
            "00001 Camiseta 2 10,00 10 21 18,00", "00002 Cinturón 0,333 20,00 21 6,66", "10 98,60 9,86 1,4 1,38 109,84",
            "21 24,31 5,11 5,2 1,26 30,68", "TOTALES 122,91 14,97 2,64 140,52", "6,66 Descuento: -1,75", "Total 140,52 €"});
    expectNot({"Redondeo", "Albarán"});
    EXPECT_EQ(paper().count("Base imponible"), 1) << "everything stands there once";
    // The slash of the number would divide folders in a file name, so it becomes a hyphen there.
    EXPECT_TRUE(lastPdf().contains("/Factura F125-26 ")) << qPrintable(lastPdf());
}

TEST_F(PrintedDocument, GivesAnAddressAsItsCountryWritesIt) {
    sqlca.exec("UPDATE clientes JOIN pais ON pais_desc = 'PORTUGAL' SET clientes.pais_pk = pais.pais_pk, prov_pk = 1, cli_cp = 1100,"
               " cli_poblacion = 'LISBOA'");
    EXPECT_EQ(nvo_fac().impr({nvo_fac().add({sell({.cliente = {2, 1}}, {{"00001"}}), 1}, FACTURA), 1}), 0);
    // The blank in front of 1100 makes sure that the postcode is not filled up to five digits. The
    // customer still has a province key, but its name must not appear.
    expect({" 1100 LISBOA", "PORTUGAL"});
    expectNot({"ÁLAVA"});
}

TEST_F(PrintedDocument, OfADeliveryNoteAndAReturn) {
    // Without the breakdown, prices and amounts include tax, 12.10 instead of 10.00, and no word
    // about tax may appear.
    for (int setting : {DESGLOSE_EN_ALBARAN, DESGLOSE_EN_FACTURA}) kernel->f_set_descriptor(setting, "0");
    const long sale = sell({.cliente = {2, 1}, .pago = 100}, {{"00001", "2", "10"}, {"00003", "1"}});
    const long note = nvo_fac().add({sale, 1}, ALBARAN);
    EXPECT_EQ(nvo_fac().impr({note, 1}), 0);
    expect({QString("Albarán %1").arg(sale), "Camiseta 2 12,10 10 21,78", "Total 22,88 €"});
    expectNot({"IVA", "Base", "TOTALES"});
    nvo_fac().add({sale, 1}, FACTURA);
    // The same key now prints as an invoice, with the delivery note named in front of its lines.
    // That note goes by the key of the sale.
    EXPECT_EQ(nvo_fac().impr({note, 1}), 0);
    expect({"Factura F125/26", QString("Albarán %1 00001").arg(sale)});

    kernel->f_set_descriptor(DESGLOSE_EN_FACTURA, "1");
    EXPECT_EQ(nvo_fac().impr({nvo_fac().add({sell({.cliente = {2, 1}, .tipov_pk = DEVOLUCION}, {{"00001", "-2"}}), 1}, FACTURA), 1}), 0);
    expect({"Factura rectificativa R1", "Camiseta -2 10,00 21 -20,00", "21 -20,00 -4,20 -24,20", "Total -24,20 €"});
    EXPECT_EQ(nvo_fac().impr({99, 1}), 11406);
}

TEST_F(PrintedDocument, CutsNothing) {
    // Each text ends in a word of its own, because a text cut short loses its end first.
    sqlca.exec("UPDATE clientes SET cli_nombre = ?, cli_dir = ?, cli_poblacion = ? WHERE cli_pk = 2",
               QString("NOMBRE ").repeated(8) + "FIN", QString("CALLE ").repeated(19) + "FINAL", QString("VILLA ").repeated(15) + "REAL");
    sqlca.exec("UPDATE articulos SET art_ref = 'REF-2026-0000001-XXL' WHERE art_pk = 2");
    EXPECT_EQ(nvo_fac().impr({nvo_fac().add({sell({.cliente = {2, 1}, .pago = 100}, {{"00002", "1"}}), 1}, FACTURA), 1}), 0);
    expect({"FIN", "FINAL", "REAL", "MÁLAGA, ESPAÑA", "REF-2026-0000001-XXL"});
}

TEST_F(PrintedDocument, WithTheCustomersBalance) {
    kernel->f_set_descriptor(DISENO_FACTURA, "dwc_facturaprint_mlq");
    // The balance needs an older debt: 48.40 less 10 leaves 38.40. The sale printed adds 121.00
    // less 30.00, which makes 129.40; its own 91.00 is due in two parts of 45.50.
    nvo_fac().add({sell({.cliente = {2, 1}, .pago = 10}, {{"00002", "2"}}), 1}, ALBARAN);
    const long sale = sell({.cliente = {2, 1}, .forpa_pk = 4, .pag_term_pk = 3, .pago = 30}, {{"00002", "5"}});
    EXPECT_EQ(nvo_fac().impr({nvo_fac().add({sale, 1}, FACTURA), 1}), 0);
    expect({"TRANSFERENCIA, 30 Y 60 DÍAS", "Vencimiento " + QDate::currentDate().addDays(30).toString("dd/MM/yyyy") + " 45,50", "38,40",
            "121,00", "-30,00", "Saldo a n/Favor actualmente 129,40", "Total Base imponible 100,00 21,00 121,00"});
}
