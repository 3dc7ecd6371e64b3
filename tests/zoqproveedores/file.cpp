/*
 * Tests the supplier record: searching, editing, saving, creating and printing suppliers, and
 * taking goods off their stock. The tests work through the window and look both at the record
 * shown in dw_1 and at the row stored in the database, since the two differ while a change is
 * unsaved. Choosing a supplier in dw_listap loads the record, and leaving an edited one first
 * brings up a question that is answered in advance. Several tests go on from the state that an
 * earlier step has left in the window.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqproveedores/w_nuevoproveedor.h"
#include "zoqproveedores/w_proveedores.h"
#include <QTemporaryDir>

static QString shown(w_proveedores &w) { return w.dw_1.item(1, "pro_nombre"); }
// Rows count from 1, so searching from 0 finds the first selected row.
static QString chosen(w_proveedores &w) { return w.dw_listap.item(w.dw_listap.nextSelected(0), "pro_nombre"); }
// The column name becomes part of the SQL text while the supplier is bound as a parameter, so
// column has to be a name written in the test itself.
static Value stored(const char *column, long supplier) {
    return sqlca.value(QString("SELECT %1 FROM proveedores WHERE pro_pk = ?").arg(column), supplier);
}

TEST(SupplierFile, ListsWhileTheNameIsTyped) {
    // Supplier 4 is withdrawn, so "text" finds one of the two matching names until cbx_1 is
    // ticked. The apostrophe in the other name checks that such a search text doesn't break the
    // filter, as "o'n" does at the end.
    sqlca.exec("INSERT INTO proveedores (pro_pk, pro_nombre, pro_activo_sn) VALUES (3, 'ANA O''NEILL', 1), (4, 'TEXTILES VIEJOS', 0)");
    auto &w = start<w_proveedores>();
    EXPECT_EQ(shown(w), "ANA O'NEILL");
    keys("text");
    EXPECT_EQ(w.dw_listap.rowCount(), 1);
    EXPECT_EQ(shown(w), "ANA O'NEILL") << "the record stays until one is chosen";
    press(Key::Enter);
    EXPECT_EQ(shown(w), "TEXTILES LEVANTE, S.A.");
    click(w.cbx_1);
    EXPECT_EQ(w.dw_listap.rowCount(), 2);
    // Listing the withdrawn ones as well must not move the selection. The arrow key relies on
    // that, as it goes to the row below.
    EXPECT_EQ(chosen(w), "TEXTILES LEVANTE, S.A.");
    w.dw_listap.setFocus();
    press(Key::Down);
    EXPECT_EQ(shown(w), "TEXTILES VIEJOS");
    EXPECT_EQ(w.dw_1.get("titulo_t.text"), "Ficha comercial de TEXTILES VIEJOS");
    type(w.sle_pro, "o'n");
    EXPECT_EQ(w.dw_listap.rowCount(), 1);
}

TEST(SupplierFile, EnterLeadsThroughTheAddress) {
    auto &w = start<w_proveedores>();
    click(w.dw_1, 1, "pro_dir");
    // Each \n is an Enter that leads on to the next field, so the postcode is reached without a
    // click. Entering 46015 also fills in province 46.
    keys("PLAZA, 1\n46015\n");
    EXPECT_EQ(w.dw_1.item(1, "pro_dir"), "PLAZA, 1");
    EXPECT_EQ(w.dw_1.item(1, "prov_pk"), 46);
}

TEST(SupplierFile, ChangesAreSettledBeforeAnotherSupplierComes) {
    auto &w = start<w_proveedores>();
    // Answer 3 stays with the edited record, 2 drops the change and 1 saves it. Saving comes last
    // because it changes the stored name that the other two cases expect to find.
    const struct { int answer; const char *shows, *stored; } cases[] = {
        {3, "LEVANTE", "TEXTILES LEVANTE, S.A."}, {2, "PROVEEDOR GENERAL", "TEXTILES LEVANTE, S.A."}, {1, "PROVEEDOR GENERAL", "LEVANTE"},
    };
    for (const auto &c : cases) {
        // After answer 3 the edited record is still there. In the other rounds supplier 2 has to
        // be chosen again first.
        if (shown(w) != "LEVANTE") click(w.dw_listap, w.dw_listap.find("pro_pk = 2"));
        edit(w.dw_1, 1, "pro_nombre", "LEVANTE");
        answerMessage(c.answer, "sin guardar");
        click(w.dw_listap, w.dw_listap.find("pro_pk = 1"));
        EXPECT_EQ(shown(w), c.shows);
        EXPECT_EQ(stored("pro_nombre", 2), c.stored);
    }
    edit(w.dw_1, 1, "pro_nombre", " ");
    // The answers are used in the order of the messages: yes to saving, then the refusal of the
    // blank name. The tab must not change after that.
    answerMessage(1, "sin guardar");
    answerMessage(1, "nombre del proveedor");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.tab_1.selected(), 1) << "what is refused can be corrected";
    answerMessage(2, "sin guardar");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.tab_1.selected(), 2);
    EXPECT_EQ(shown(w), "PROVEEDOR GENERAL");
}

TEST(SupplierFile, RefusesWhatNobodyCouldWorkWith) {
    auto &w = start<w_proveedores>();
    click(w.dw_listap, w.dw_listap.find("pro_pk = 2"));
    const struct { const char *column, *typed, *refusal, *corrected; } cases[] = {
        {"pro_nombre", "  ", "nombre del proveedor", "LEVANTE"},
        {"pro_ccc", "1234", "20 cifras", "21000418450200051332"},
    };
    // The account number is entered under this way of paying. Changing to a transfer further down
    // replaces it with twenty zeros when the record is saved.
    edit(w.dw_1, 1, "forpa_pk", "DOMICILIACIÓN BANCARIA");
    for (const auto &c : cases) {
        edit(w.dw_1, 1, c.column, c.typed);
        answerMessage(1, c.refusal);
        click(w.cb_guardar);
        EXPECT_NE(stored(c.column, 2), c.typed);
        // Each value is put right before the next case, so that the following refusal is about one
        // column alone and the final save goes through.
        edit(w.dw_1, 1, c.column, c.corrected);
    }
    click(w.cb_guardar);
    EXPECT_EQ(stored("pro_ccc", 2), "21000418450200051332");
    edit(w.dw_1, 1, "forpa_pk", "TRANSFERENCIA");
    click(w.cb_guardar);
    EXPECT_EQ(stored("pro_ccc", 2), "00000000000000000000") << "an account that nobody sees isn't kept";
}

TEST(SupplierFile, OneSupplierStandsForTheCentralWarehouse) {
    auto &w = start<w_proveedores>();
    // The mark is set in the record's data and not by a click. Saving may bring up a message, so
    // callers line up its answer before they call this.
    const auto mark = [&](long supplier, int on) {
        click(w.dw_listap, w.dw_listap.find(QString("pro_pk = %1").arg(supplier)));
        w.dw_1.setItem(1, "pro_central_sn", on);
        click(w.cb_guardar);
    };
    const auto central = [] { return sqlca.value("SELECT group_concat(pro_pk) FROM proveedores WHERE pro_central_sn = 1"); };
    mark(1, 1);
    EXPECT_EQ(central(), "1");
    answerMessage(2, "central de compras");
    mark(2, 1);
    EXPECT_EQ(central(), "1");
    answerMessage(1, "central de compras");
    // Answer 2 left supplier 2 marked in the record but not in the table, so saving again is
    // enough to be asked once more. This time the mark passes from supplier 1 to supplier 2.
    click(w.cb_guardar);
    EXPECT_EQ(central(), "2");
    answerMessage(1, "No puede quitarle la marca");
    mark(2, 0);
    // The refused removal is undone first, otherwise the message about the mark could come instead
    // of the one about withdrawing the central supplier.
    w.dw_1.row(1).set("pro_central_sn", 1).set("pro_activo_sn", 0);
    answerMessage(1, "de BAJA");
    click(w.cb_guardar);
    EXPECT_EQ(central(), "2");
    // The last refused change still stands in the record; this clears its modified status so that
    // it no longer counts as unsaved.
    w.dw_1.resetUpdate();
}

TEST(SupplierFile, ShowsTheNewSupplierWhateverWasSearched) {
    sqlca.exec("INSERT INTO cp (cp_pk, cp_municipio, prov_pk, cp_distrito) VALUES (8001, 'BARCELONA', 8, 'RAVAL')");
    sqlca.exec("INSERT INTO proveedores (pro_pk, pro_nombre) VALUES (3, 'DE OTRO PROGRAMA')");
    // Supplier 3 has no equivalences and supplier 1 is left with a single one. Creating a supplier
    // has to fill in the missing map of 3 without completing the partial map of 1.
    sqlca.exec("DELETE FROM equivalencias WHERE pro_pk = 1 AND equi_campo <> '1'");
    kernel->f_set_descriptor(FORMA_DE_PAGO, "3");
    auto &w = start<w_proveedores>();
    type(w.sle_pro, "levante\n");
    drive("w_nuevoproveedor", [](Window &dialog) {
        auto &nuevo = static_cast<w_nuevoproveedor &>(dialog);
        // The first attempt has no name and is refused with the dialog still open, so the same
        // dialog can be filled in and accepted.
        answerMessage(1, "nombre del proveedor");
        click(nuevo.pb_aceptar);
        edit(nuevo.dw_1, 1, "pro_nombre", "LANAS, S.L.");
        edit(nuevo.dw_1, 1, "pro_cp", "08001");
        click(nuevo.pb_aceptar);
    });
    click(w.cb_nuevo);
    EXPECT_EQ(shown(w), "LANAS, S.L.");
    EXPECT_EQ(chosen(w), "LANAS, S.L.");
    // The key is read from the record shown, as the database assigns it.
    const long nuevo = w.dw_1.item(1, "pro_pk").toLong();
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', pro_poblacion, prov_pk, pais_pk, forpa_pk, pro_activo_sn, pro_central_sn, pro_ccc)"
                          " FROM proveedores WHERE pro_pk = ?", nuevo),
              "BARCELONA 8 1 3 1 0 00000000000000000000");
    for (const long supplier : {3L, nuevo})
        EXPECT_EQ(sqlca.value("SELECT group_concat(equi_campo, equi_equi ORDER BY equi_pk) FROM equivalencias WHERE pro_pk = ?", supplier),
                  "11,23,34,42");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM equivalencias WHERE pro_pk = 1"), 1) << "whoever has a map keeps it";
    kernel->f_set_descriptor(FORMA_DE_PAGO, "-1");
    drive("w_nuevoproveedor", [](Window &dialog) {
        EXPECT_TRUE(static_cast<w_nuevoproveedor &>(dialog).dw_1.item(1, "forpa_pk").isNull()) << "none is usual";
        press(Key::Esc);
    });
    click(w.cb_nuevo);
}

TEST(SupplierFile, OnlyTheCentralWarehouseChangesIt) {
    gb_tpv_central = false;
    auto &w = start<w_proveedores>();
    // Choosing from the list has to go on working although the record and its buttons are
    // disabled.
    click(w.dw_listap, 2);
    EXPECT_EQ(shown(w), "TEXTILES LEVANTE, S.A.");
    EXPECT_FALSE(w.cb_nuevo.enabled() || w.cb_guardar.enabled() || w.dw_1.enabled());
}

TEST(SupplierFile, PrintsTheListingAsItStands) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    sqlca.exec("UPDATE proveedores SET pro_cp = 8001, pro_poblacion = 'BARCELONA', pro_telefono = '600000000' WHERE pro_pk = 2");
    auto &w = start<w_proveedores>();
    choose(w.tab_1, 5);
    click(w.tabpage_4.pb_imprimir);
    // The trailing "-" sends the text to standard output, and simplified() turns the column gaps
    // into single spaces. The code 2 is expected as 0002 and the postcode 8001 as 08001.
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    EXPECT_TRUE(paper.contains("Listado de proveedores Mi tienda Cod. CIF Nombre")) << qPrintable(paper);
    EXPECT_TRUE(paper.contains("0002 A22222228 TEXTILES LEVANTE, S.A. 08001 BARCELONA 600000000 VALENCIA TRANSFERENCIA"))
        << qPrintable(paper);
}

TEST(SupplierFile, TakesGoodsOffTheRowAndTheArticle) {
    auto &w = start<w_proveedores>();
    const auto stocks = [] {
        return sqlca.value("SELECT concat(proa_stock, ' ', art_stock_actual) FROM pro_articulo JOIN articulos USING (art_pk)"
                           " WHERE proa_pk = 2").text();
    };
    // Zero, a negative quantity and an unknown row are turned down without touching either stock.
    // A valid 2.5 then takes both from 5 to 2.5.
    for (const auto &[row, quantity] : {std::pair {2, Decimal(0)}, {2, Decimal(-1)}, {99, Decimal(1)}})
        EXPECT_FALSE(w.f_actualizararticulos(row, quantity));
    EXPECT_EQ(stocks(), "5.000 5.000");
    EXPECT_TRUE(w.f_actualizararticulos(2, Decimal("2.5")));
    EXPECT_EQ(stocks(), "2.500 2.500");
}
