/*
 * Drives the customer window w_clientes with simulated clicks and keys, then compares what it
 * shows with what reached the database. Picking a row in dw_lista loads that customer into
 * dw_ficha; leaving a changed record first raises a question. Answers to messages and dialogs are
 * queued before the action that opens them, so that order has to stay. The tests count on
 * customers 1 to 3 of warehouse 1 being there from the start.
 */
#include "printing/printer.h"
#include "shop.h"
#include "system/programs.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqclientes/w_clientes.h"
#include "zoqclientes/w_multitarifa_familia.h"
#include "zoqclientes/w_nuevocliente.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QTemporaryDir>

static QString nameOf(long customer) { return sqlca.value("SELECT cli_nombre FROM clientes WHERE cli_pk = ? AND cli_alm = 1", customer); }
static QString shown(w_clientes &w) { return w.dw_ficha.item(1, "clientes_cli_nombre"); }
// nextSelected(0) gives the first selected row. compute_2 is the warehouse in two digits followed
// by the number in at least four: customer 2 of warehouse 1 reads 010002.
static QString chosen(w_clientes &w) { return w.dw_lista.item(w.dw_lista.nextSelected(0), "compute_2"); }

TEST(CustomerFile, ShowsTheCustomerChosenFromTheList) {
    // Shares number 2 with a customer of warehouse 1 and is inactive, so it stays out of the list
    // until cbx_1 is clicked.
    sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_ape1, cli_activo_sn) VALUES (2, 2, 'ANA', 'GARCÍA', 0)");
    auto &w = start<w_clientes>();
    EXPECT_EQ(chosen(w), "010001");
    click(w.dw_lista, 2);
    EXPECT_EQ(shown(w), "MARÍA");
    w.dw_lista.setFocus();
    press(Key::Down);
    EXPECT_EQ(shown(w), "MERCERÍA LUNA, S.L.");
    type(w.sle_5, "garcía\n");
    EXPECT_EQ(shown(w), "MARÍA");
    click(w.cbx_1);
    EXPECT_EQ(w.dw_lista.rowCount(), 2);
    EXPECT_EQ(chosen(w), "010002") << "the same number of another warehouse is somebody else";
    type(w.sle_5, "nadie\n");
    EXPECT_EQ(w.dw_lista.rowCount(), 0);
    EXPECT_EQ(shown(w), "MARÍA");
}

TEST(CustomerFile, IsFoundByTheWordsOfANameInAnyOrder) {
    auto &w = start<w_clientes>();
    type(w.sle_5, "garcía maría\n");
    EXPECT_EQ(w.dw_lista.rowCount(), 1);
    EXPECT_EQ(shown(w), "MARÍA");
}

TEST(CustomerFile, NamesAPaymentTermThatIsNoLongerOffered) {
    sqlca.exec("UPDATE clientes SET pag_term_pk = 2 WHERE cli_pk = 2");
    sqlca.exec("UPDATE pag_terminos SET pag_term_activo = 0 WHERE pag_term_pk = 2");
    auto &w = start<w_clientes>();
    click(w.dw_lista, 2);
    EXPECT_EQ(w.dw_ficha.shown(w.dw_ficha.layout().objectNumber("pag_term_pk"), 1), "30 DÍAS");
    press(Key::Esc);
    EXPECT_FALSE(opened<w_clientes>()) << "that is no change";
}

TEST(CustomerFile, KeepsTheMarksOfANumberThatHasRoomForThem) {
    auto &w = start<w_clientes>();
    click(w.dw_lista, 2);
    // Marks go only when the text is too long for its column: the phone of 16 characters keeps its
    // spaces, the one of 17 shrinks to +34600123456.
    const struct { const char *column, *typed, *text; } cases[] = {
        {"clientes_cli_cif", "B-99000018", "B-99000018"}, {"clientes_cli_cif", "PT 501.442.600-1", "PT5014426001"},
        {"clientes_cli_telefono", "(+34) 600 123-456", "+34600123456"}, {"clientes_cli_telefono", "0034 912 345 678", "0034 912 345 678"},
    };
    for (const auto &[column, typed, text] : cases) {
        QGuiApplication::clipboard()->setText(typed);
        w.dw_ficha.setFocus();
        w.dw_ficha.setColumn(column);
        for (const bool pasted : {false, true}) {
            // Covers the longest case, so typing and pasting each replace what the pass before
            // left.
            w.dw_ficha.selectText(1, 20);
            pasted ? press(Key::V, Modifiers::Ctrl) : keys(typed);
            EXPECT_EQ(w.dw_ficha.text(), text) << pasted;
        }
    }
}

TEST(CustomerFile, ChangesAreSettledBeforeAnotherCustomerComes) {
    auto &w = start<w_clientes>();
    // Answer 3 stays on the record with the edit, 2 drops the edit, 1 saves it and moves on. The
    // order counts: the first case leaves LOLA unsaved, so the second skips the click below and
    // goes on with the open record. Saving comes last because it changes the stored name the other
    // two expect.
    const struct { int answer; const char *shows, *stored; } cases[] = {
        {3, "LOLA", "MARÍA"}, {2, "CLIENTE TPV", "MARÍA"}, {1, "CLIENTE TPV", "LOLA"},
    };
    for (const auto &c : cases) {
        if (shown(w) != "LOLA") click(w.dw_lista, w.dw_lista.find("cli_pk = 2"));
        edit(w.dw_ficha, 1, "clientes_cli_nombre", "LOLA");
        answerMessage(c.answer, "sin guardar");
        click(w.dw_lista, 1);
        EXPECT_EQ(shown(w), c.shows);
        EXPECT_EQ(chosen(w), c.answer == 3 ? "010002" : "010001");
        EXPECT_EQ(nameOf(2), c.stored);
    }
    edit(w.dw_ficha, 1, "clientes_cli_ape1", "TPV");
    answerMessage(3, "sin guardar");
    press(Key::Esc);
    EXPECT_TRUE(opened<w_clientes>());
}

TEST(CustomerFile, SavesTheRecordWithItsPricesAndPostcode) {
    kernel->f_set_descriptor(VARIAS_TARIFAS, "1");
    kernel->f_set_descriptor(PRECIOS_POR_CLIENTE, "1");
    auto &w = start<w_clientes>();
    click(w.dw_lista, 2);
    edit(w.dw_ficha, 1, "cli_cp", "29999");
    edit(w.dw_ficha, 1, "cli_poblacion", "MONDA");
    for (int twice = 0; twice < 2; ++twice) {
        // The same article is picked twice, yet a single price row is expected, with the 20 typed
        // below instead of 24.2.
        answer("w_buscaarticulo", str_paso_ventana {.pk = 2, .descripcion = "CINTURÓN", .pvp = Decimal("24.2")});
        click(w.pb_2);
    }
    edit(w.uo_1.dw_2, 1, "tari_pvp", "20");
    // A second percentage for the same family replaces the first, so only the 3 gets saved.
    for (const char *percent : {"5", "3"}) {
        drive("w_multitarifa_familia", [&](Window &dialog) {
            auto &asked = static_cast<w_multitarifa_familia &>(dialog);
            // The messages must come in this order: no family chosen, 150 refused for exceeding
            // 100, then one naming the family once 5 or 3 is entered.
            answerMessage(1, "Elija una familia");
            click(asked.pb_1);
            asked.uo_1.f_find_desc("ROPA");
            type(asked.em_1, "150");
            answerMessage(1, "no puede bajar más de un 100 %");
            click(asked.pb_1);
            asked.em_1.selectText(1, 10);
            keys(percent);
            answerMessage(1, "ROPA");
            click(asked.pb_1);
        });
        click(w.pb_3);
    }
    click(w.pb_guardar);
    EXPECT_EQ(sqlca.value("SELECT cp_municipio FROM cp WHERE cp_pk = 29999"), "MONDA");
    // concat_ws skips nulls, so each row shows only the key it has: article 2 at 20, then family 2
    // with its 3 percent discount stored as -3.
    EXPECT_EQ(sqlca.value("SELECT group_concat(concat_ws(' ', art_pk, famart_pk, tari_pvp) ORDER BY tari_pk) FROM tarifas"
                          " WHERE cli_pk = 2 AND cli_alm = 1"),
              "2 20.000,2 -3.000");

    sqlca.exec("DELETE FROM clientes WHERE cli_pk = 2");         // somebody else was faster
    edit(w.dw_ficha, 1, "clientes_cli_nombre", "LOLA");
    click(w.pb_4);
    answerMessage(1, "No se han podido guardar");
    // The customer row is gone, so the save fails as a whole: both price rows survive, the edits
    // stay pending and one data error is recorded.
    click(w.pb_guardar);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM tarifas WHERE cli_pk = 2"), 2) << "nothing or all";
    EXPECT_TRUE(w.wf_cambios_pendientes());
    EXPECT_EQ(dataErrors().size(), 1);
}

TEST(CustomerFile, IsSettledBeforeAnInvoiceTakesIt) {
    kernel->f_set_descriptor(VIGILAR_DEUDA, "1");
    auto &w = start<w_clientes>();
    click(w.dw_lista, 2);
    const long customer = w.dw_ficha.item(1, "clientes_cli_pk").toLong();
    // Answer 3 keeps the first tab and the unsaved address, 2 moves on without the address, 1
    // stores it and moves on. Saving is last again, since the other cases expect an empty address
    // in the table.
    const struct { int answer, page; const char *shows, *stored; } cases[] = {
        {3, 1, "MAYOR 1", ""}, {2, 2, "", ""}, {1, 2, "MAYOR 1", "MAYOR 1"}};
    for (const auto &c : cases) {
        choose(w.tab_1, 1);
        edit(w.dw_ficha, 1, "clientes_cli_dir", "MAYOR 1");
        answerMessage(c.answer, "sin guardar");
        choose(w.tab_1, 2);
        EXPECT_EQ(w.tab_1.selected(), c.page);
        EXPECT_EQ(w.dw_ficha.item(1, "clientes_cli_dir").text(), c.shows);
        EXPECT_EQ(sqlca.value("SELECT cli_dir FROM clientes WHERE cli_pk = ? AND cli_alm = 1", customer).text(), c.stored);
    }
}

TEST(CustomerFile, IsTypedFromTheStreetToTheTown) {
    auto &w = start<w_clientes>();
    click(w.dw_lista, 2);
    edit(w.dw_ficha, 1, "clientes_cli_dir", "MAYOR 1");
    // No column is chosen between the values: each Enter has to carry the focus on to the next
    // one.
    keys("\n29999\nMONDA\n");
    EXPECT_EQ(w.dw_ficha.item(1, "clientes_cli_dir"), "MAYOR 1");
    EXPECT_EQ(w.dw_ficha.item(1, "cli_cp"), 29999);
    EXPECT_EQ(w.dw_ficha.item(1, "cli_poblacion"), "MONDA");
}

TEST(CustomerFile, ShowsTheNewCustomerWhateverWasSearched) {
    auto &w = start<w_clientes>();
    type(w.sle_5, "luna\n");
    // The pending edit makes cb_nuevo ask first, and answer 2 drops it. The dialog then ends
    // without a customer, so the record is back with its stored name.
    edit(w.dw_ficha, 1, "clientes_cli_nombre", "SOL");
    answerMessage(2, "sin guardar");
    answer("w_nuevocliente");
    click(w.cb_nuevo);
    EXPECT_EQ(shown(w), "MERCERÍA LUNA, S.L.");

    drive("w_nuevocliente", [](Window &dialog) {
        auto &nuevo = static_cast<w_nuevocliente &>(dialog);
        edit(nuevo.dw_ficha, 1, "clientes_cli_nombre", "LOLA");
        click(nuevo.pb_guardar);
    });
    click(w.cb_nuevo);
    // The search for luna doesn't match this name, yet the new customer must be both shown and
    // selected in the list.
    EXPECT_EQ(shown(w), "LOLA");
    EXPECT_EQ(w.dw_lista.item(w.dw_lista.nextSelected(0), "cli_nombre"), "LOLA");
}

TEST(CustomerFile, PrintsTheListingAsItStands) {
    const QTemporaryDir folder;
    setPdfFolder(folder.path());
    // Given as the number 8001, the postcode has to come out on paper with five digits, 08001.
    sqlca.exec("UPDATE clientes SET cli_cp = 8001, cli_poblacion = 'BARCELONA', cli_telefono = '600000000' WHERE cli_pk = 3");
    auto &w = start<w_clientes>();
    choose(w.tab_1, 3);
    doubleClick(w.tabpage_3.dw_listado, 0, "cli_cif_t");
    click(w.tabpage_3.pb_imprimir);
    // The final dash sends the text to standard output. simplified() folds the padding into single
    // spaces, so the expected text doesn't depend on column widths.
    const QString paper = runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified();
    EXPECT_TRUE(paper.contains("Listado de clientes Mi tienda Cod. CIF")) << qPrintable(paper);
    EXPECT_TRUE(paper.endsWith("010003 B11111119 Mercería Luna, S.L. GENERAL 600000000 BARCELONA 08001 MÁLAGA ESPAÑA 1/1"))
        << qPrintable(paper);
}
