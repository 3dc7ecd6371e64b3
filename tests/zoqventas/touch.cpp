/*
 * Drives the touch-screen sales window the way a cashier would: it presses keys, article buttons
 * and ticket buttons, then compares the captions on screen with the rows in the database and the
 * PDFs printed. A fixture points both printers at a temporary folder and sets the options the
 * tests start from, and its helpers read back parked tickets, stored sales, stock and paper.
 * Windows and messages that a click will open are answered in advance, so answer() and
 * answerMessage() have to stand before that click. A second screen is played by writing to the
 * same parked ticket through the sales object behind the window's back. Amounts are compared as
 * exact text, so the expected figures follow from the three article prices below.
 */
#include "printing/printer.h"
#include "system/programs.h"
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqfacturas/selling.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/keypad.h"
#include "zoqventas/touch/str_especial.h"
#include "zoqventas/touch/w_relacion_articulos.h"
#include <QDir>
#include <QTemporaryDir>

static const long shirt = 1, belt = 2, coffee = 3;               // 12.10, 24.20 and 1.10

// Shared ground for the tests. The settings, printers and tables it touches live outside the
// object, so a test that needs another option sets it itself, mostly before sell() opens the
// window.
class Touch : public testing::Test {
protected:
    // Tickets and kitchen notes both go to the PDF printer, but the kitchen starts switched off,
    // so papers() counts receipts unless a test turns IMPRESORA_COCINA on.
    void SetUp() override {
        setPdfFolder(folder.path());
        lsi_ticket = lsi_cocina = pdfPrinter;
        const std::pair<int, const char *> settings[] = {{TACTIL, "1"}, {TALLAS, "0"}, {MAS_VENDIDOS, "0"}, {COBRO_RAPIDO, "1"},
                                                         {AGRUPAR_LINEAS, "1"}, {DESCUENTO_GLOBAL, "1"}, {IMPRESORA_COCINA, "0"}};
        for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
        // The second = is a comparison that gives 1 or 0, so families 2 and 3 become visible and
        // the rest hidden. That puts them on the first two family buttons, which touch() relies
        // on.
        sqlca.exec("UPDATE fam_articulo SET famart_visible = famart_pk IN (2, 3)");
    }
    // The printer names are globals that outlive the test, while the folder they print to goes
    // away with the fixture.
    void TearDown() override { lsi_ticket = lsi_cocina = ""; }

    w_ventas_tactil &sell() { return start<w_ventas_tactil>(); }
    /// Touches an article, on whichever button it stands, behind that of its family.
    static void touch(w_ventas_tactil &w, long article) {
        const auto shown = [&](const auto &button) { return button->il_art_pk == article && button->visible(); };
        // The family is pressed only when the article isn't on screen yet. The comparison serves
        // as index: coffee gives 1, the second family button; shirt and belt give 0, the first.
        if (std::none_of(w.articulos.begin(), w.articulos.end(), shown)) click(*w.familias[article == coffee]);
        const auto button = std::find_if(w.articulos.begin(), w.articulos.end(), shown);
        // A fatal assertion leaves this function but not the test that called it; here it keeps
        // the end iterator from being dereferenced below.
        ASSERT_NE(button, w.articulos.end());
        click((*button)->pb_1);
    }
    // Counts what was printed since the test began, as each test gets a new folder. The pattern
    // can narrow the count.
    int papers(const char *like = "*.pdf") const { return int(QDir(folder.path()).entryList({like}).size()); }
    // Reads the text of the last PDF. simplified() turns each run of blanks and line breaks into
    // one blank, so a test can look for "2 Café" whatever the column widths.
    static QString paper() { return runProgram("pdftotext", {"-layout", lastPdf(), "-"}).output.simplified(); }
    // Lists parked tickets as "table: amount", oldest number first, for example "4: 1.10, 0:
    // 24.20". Table 0 is a ticket without a table and a negative number is a place at the bar.
    // Without tickets group_concat gives NULL, which the tests compare with "".
    static QString tickets() {
        return sqlca.value("SELECT group_concat(concat(vente_mesa, ': ', vente_importe) ORDER BY ven_pk2 SEPARATOR ', ') FROM ventas_temp");
    }
    // Returns the chosen columns of the sale with the highest number, separated by blanks.
    // concat_ws leaves out NULL but keeps an empty string, so an empty last column shows as a
    // trailing blank.
    static QString stored(const char *what) {
        return sqlca.value(QString("SELECT concat_ws(' ', %1) FROM ventas_cab ORDER BY ven_pk DESC LIMIT 1").arg(what));
    }
    static Decimal stock(long article) { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = ?", article); }

    /// What another screen does to the same ticket.
    static void elsewhere(long ticket, long article) {
        // Loads the ticket afresh, copies its first line to the end, turns the copy into one unit
        // of the given article and stores everything again. The ticket must therefore exist and
        // have at least one line. The window under test isn't told.
        str_venta sale;
        DataStore lines("dw_ventadetalle");
        ASSERT_EQ(venta->f_cargar_venta_temporal(ticket, sale, lines), 0);
        lines.copyRows(1, 1, lines);
        Row line = lines.row(lines.rowCount());
        // The copied line may carry a price set by hand; clearing the flag before calculating lets
        // the new article get its own price.
        cal->calculo(line.set("art_pk", article).set("vendet_cant", 1).set("modificado_manualmente", 0), sale);
        ASSERT_EQ(venta->f_posponer_venta(sale, lines), 0);
    }
    QTemporaryDir folder;
};

// With only the coffee's family visible its articles are on screen at once, so three touches and
// the charge are enough. 3 x 1.10 = 3.30, of which 3.00 is base and 0.30 tax, and the stock falls
// from 50 to 47.
TEST_F(Touch, SellsThreeCoffeesInFourTouches) {
    sqlca.exec("UPDATE fam_articulo SET famart_visible = famart_pk = 3");
    w_ventas_tactil &w = sell();
    for (int n = 0; n < 3; ++n) click(w.articulos[0]->pb_1);
    EXPECT_EQ(w.sle_1.text(), "3,30 €");
    click(w.p_1);
    EXPECT_EQ(stored("tipov_pk, cli_pk, venca_importe, venca_efectivo, venca_base, venca_impiva"), "1 1 3.30 3.30 3.00 0.30");
    EXPECT_EQ(stock(coffee), 47);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Cobrado 3,30 €");
    EXPECT_EQ(tickets(), "");
    EXPECT_EQ(papers(), 0);
    // The 20 typed on an empty ticket is dropped with the refusal. Were it kept, the next coffee
    // would count as twenty and show 22,00 € instead of 1,10 €.
    keypad(w, "20");
    click(w.p_1);
    EXPECT_EQ(w.uo_1.sle_1.text(), "El ticket está vacío");
    touch(w, coffee);
    EXPECT_EQ(w.sle_1.text(), "1,10 €");
}

// Two coffees and a shirt make 14.30. p_2 asks for the money handed over when nothing has been
// typed, refuses less than the total, and prints a receipt once it is enough.
TEST_F(Touch, GivesChangeAndAReceipt) {
    w_ventas_tactil &w = sell();
    keypad(w, "2");
    touch(w, coffee);
    touch(w, shirt);
    click(w.p_2);
    EXPECT_EQ(w.uo_1.sle_1.text(), "Importe entregado");
    keypad(w, "10");
    click(w.p_2);
    EXPECT_EQ(w.uo_1.sle_1.text(), "Importe insuficiente");
    click(w.p_2);
    keypad(w, "5");
    click(w.uo_1.p_15);
    keypad(w, "6");                              // still asked
    click(w.p_2);
    // A refused amount doesn't stay in the field: 5 and 6 run together would be 56, enough to end
    // the sale. Here 20 - 14.30 leaves 5.70.
    keypad(w, "20");
    click(w.p_2);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Cambio 5,70 €");
    EXPECT_EQ(stored("venca_importe, venca_efectivo"), "14.30 14.30");
    EXPECT_EQ(papers(), 1);
    // The change stays on display until the next article is touched, which begins a new ticket and
    // brings the total back.
    touch(w, belt);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "TOTAL 24,20 €");
    click(w.p_2);
    keypad(w, "50");
    // p_1 also accepts an amount asked for by p_2 but prints nothing: 50 - 24.20 = 25.80, and the
    // count of papers stays at one.
    click(w.p_1);                                // no paper after all
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Cambio 25,80 €");
    EXPECT_EQ(papers(), 1);
}

// Follows one ticket through changes of quantity and price. The keys act on the line touched last
// until another one is chosen in the list.
TEST_F(Touch, ChangesWhatWasTouched) {
    w_ventas_tactil &w = sell();
    touch(w, shirt);
    keypad(w, "3");
    touch(w, coffee);
    click(w.uo_1.p_11);                          // four
    click(w.uo_1.p_12);
    // Three coffees, one more and two fewer leave two: 12.10 + 2.20 = 14.30.
    click(w.uo_1.p_12);
    EXPECT_EQ(w.sle_1.text(), "14,30 €");
    click(w.p_cambiar);
    keypad(w, "1,5");
    // The price typed is for one unit: 12.10 + 2 x 1.50 = 15.10.
    click(w.uo_1.p_15);
    EXPECT_EQ(w.sle_1.text(), "15,10 €");
    click(w.p_cambiar);
    keypad(w, "2");
    click(w.p_1);                                // without INTRO: the new price is seen before it is charged
    EXPECT_EQ(w.sle_1.text(), "16,10 €");
    EXPECT_EQ(w.lineas.rowCount(), 2);
    click(w.p_cambiar);
    keypad(w, "1,5");
    // p_2 also takes the pending price without charging, which brings the total from 16.10 back to
    // 15.10.
    click(w.p_2);
    // gv_key is a global, so the old user is kept and put back below. As user 99 the price 0 is
    // refused and the total stays at 15.10.
    const long user = std::exchange(gv_key, 99); // may not give anything away
    click(w.p_cambiar);
    keypad(w, "0");
    click(w.uo_1.p_15);
    EXPECT_EQ(w.sle_1.text(), "15,10 €");
    gv_key = user;
    // A coffee at 1.10 can't join the line at 1.50, or one of the two prices would be lost. It
    // gets a third line, which p_6 then takes away again.
    touch(w, coffee);                            // at its own price
    EXPECT_EQ(w.lineas.rowCount(), 3);
    click(w.p_6);
    EXPECT_EQ(w.sle_1.text(), "15,10 €");
    click(w.dw_comanda, 1);
    // The first press removes the single shirt; the choice then passes to the two coffees, which
    // take the other two. A ticket without lines is also deleted from the parked ones.
    for (int n = 0; n < 3; ++n) click(w.uo_1.p_12);
    EXPECT_EQ(w.lineas.rowCount(), 0);
    EXPECT_EQ(w.sle_1.text(), "0,00 €");
    EXPECT_EQ(tickets(), "");
}

// A click beside the lines must neither use up the number typed nor choose a line. Both rounds
// thus add 12 shirts to the second line, 24 in all; a lost number would give less.
TEST_F(Touch, BesideTheLinesChangesNothing) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    for (const int y : {40, 840}) {              // on the headings, and on the space under the line
        keypad(w, "12");
        click(w.dw_comanda, 700, y);
        touch(w, shirt);
    }
    EXPECT_EQ(w.lineas.item(2, "vendet_cant"), 24);
}

// Loads article, family and customer type with discounts, and gives customer 2 a coffee price of
// 0.5. None of them may change what the button shows: caption, total and stored sale have to
// agree, also after a change of customer and after parking.
TEST_F(Touch, ChargesEverybodyWhatTheButtonSays) {
    kernel->f_set_descriptor(VARIAS_TARIFAS, "1");
    kernel->f_set_descriptor(PRECIOS_POR_CLIENTE, "1");
    sqlca.exec("UPDATE articulos SET art_dto = 10, art_pvp = IF(art_pk = 3, 1.239, art_pvp)");
    sqlca.exec("UPDATE fam_articulo SET famart_dto = 20");
    sqlca.exec("INSERT INTO tipo_cliente (tcli_pk, tcli_desc, tcli_dto) VALUES (9, 'SOCIOS', 25)");
    sqlca.exec("UPDATE clientes SET tcli_pk = 9, cli_recargo = 1");
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (7, 'TERRAZA')");
    // A tariff price of 0 counts as none, so the shirt keeps 12.10 under tariff 7 while the coffee
    // takes the tariff's price.
    sqlca.exec("INSERT INTO tarifas (tari_pk, titar_pk, art_pk, tari_pvp) VALUES (1, 7, 3, 1.759), (2, 7, 1, 0)");
    sqlca.exec("INSERT INTO tarifas (tari_pk, cli_pk, cli_alm, art_pk, tari_pvp) VALUES (3, 2, 1, 3, 0.5)");
    // Prices are cut to cents, not rounded: 1.239 shows as 1,23 and 1.759 as 1,75. The last case
    // sets tariff 7 with several tariffs switched off, and the tariff is then ignored.
    const struct { const char *several, *first; QString coffee, shirt; } cases[] = {
        {"1", "-1", "1,23 €", "12,10 €"}, {"1", "7", "1,75 €", "12,10 €"}, {"0", "7", "1,23 €", "12,10 €"}};
    for (const auto &c : cases) {
        SCOPED_TRACE((c.coffee + c.several).toStdString());
        kernel->f_set_descriptor(VARIAS_TARIFAS, c.several);
        kernel->f_set_descriptor(TARIFA_TACTIL, c.first);
        w_ventas_tactil &w = sell();
        for (const auto &[article, price] : {std::pair(coffee, c.coffee), {shirt, c.shirt}}) {
            touch(w, article);
            const auto button = std::ranges::find(w.articulos, article, [](const auto &one) { return one->il_art_pk; });
            EXPECT_EQ((*button)->st_1.text(), price);
            EXPECT_EQ(w.sle_1.text(), price);
            answer("w_buscacliente", "010002");
            click(w.p_3);
            EXPECT_EQ(w.sle_1.text(), price);
            click(w.p_aparcar);
            click(*w.tickets[0]);
            // Adding one and taking it off makes the resumed line be calculated again, now with
            // the customer chosen; the price must come out the same.
            touch(w, article);
            click(w.uo_1.p_12);
            EXPECT_EQ(w.sle_1.text(), price);
            click(w.p_1);
            // chopped(2) cuts off the blank and the euro sign, leaving a number to compare with
            // the stored amount.
            EXPECT_EQ(sqlca.value("SELECT venca_importe FROM ventas_cab ORDER BY ven_pk DESC LIMIT 1"), toDecimal(price.chopped(2)));
        }
        w.leave();
        settle();
    }
}

// The related article takes over the quantity of the coffee: 3 x 24.20 + 12.10 = 84.70. The second
// press finds no coffee left to replace and adds a single belt, which makes 108.90.
TEST_F(Touch, PutsARelatedArticleInThePlaceOfTheChosenLine) {
    sqlca.exec("INSERT INTO relacion_articulos (relart_pk, art_pk1, art_pk2) VALUES (1, 3, 2)");
    w_ventas_tactil &w = sell();
    touch(w, shirt);
    for (int n = 0; n < 3; ++n) touch(w, coffee);
    click(w.uo_2.uo_1.pb_1);
    EXPECT_EQ(w.sle_1.text(), "84,70 €") << "three belts and the shirt";
    click(w.uo_2.uo_1.pb_1);
    EXPECT_EQ(w.sle_1.text(), "108,90 €");
    // Once the coffee has been taken off, by either key, the related article has nothing to
    // replace and is added as one belt. Two rounds give 108.90 + 2 x 24.20 = 157.30; the shirt
    // must not be swapped instead.
    for (Control *back : std::initializer_list<Control *> {&w.uo_1.p_12, &w.p_6}) {
        touch(w, coffee);
        click(*back);
        click(w.uo_2.uo_1.pb_1);                 // what another guest has stays
    }
    EXPECT_EQ(w.sle_1.text(), "157,30 €");
}

// Undoing a replacement has to bring back the old line with its quantity and price, while undoing
// a plain addition only removes what was added.
TEST_F(Touch, TakesBackAWrongRelatedArticle) {
    sqlca.exec("INSERT INTO relacion_articulos (relart_pk, art_pk1, art_pk2) VALUES (1, 3, 2), (2, 3, 1)");
    w_ventas_tactil &w = sell();
    for (int n = 0; n < 3; ++n) touch(w, coffee);
    click(w.uo_2.uo_1.pb_1);
    for (int n = 0; n < 2; ++n) {                // the second time there is nothing to take back
        click(w.p_6);
        EXPECT_EQ(w.sle_1.text(), "3,30 €");
    }
    // After the undo the three coffees are the chosen line again, so the other related article
    // replaces all of them: 3 x 12.10 = 36.30.
    click(w.uo_2.uo_2.pb_1);
    EXPECT_EQ(w.sle_1.text(), "36,30 €") << "three shirts, and no coffee";
    click(w.uo_2.uo_1.pb_1);
    click(w.p_6);
    EXPECT_EQ(w.sle_1.text(), "36,30 €") << "the belt had been added";

    touch(w, coffee);
    click(w.p_cambiar);
    keypad(w, "1");
    click(w.uo_1.p_15);
    click(w.uo_2.uo_1.pb_1);
    click(w.p_6);
    // The restored coffee costs the agreed 1.00 and not 1.10, hence 36.30 + 1.00.
    EXPECT_EQ(w.sle_1.text(), "37,30 €") << "the coffee at the price that had been agreed";

    keypad(w, "3");
    touch(w, coffee);
    click(w.uo_2.uo_1.pb_1);
    click(w.uo_1.p_12);
    click(w.p_6);
    // Three coffees became three belts and one belt was taken off, so the undo gives back two
    // coffees: 37.30 + 2 x 1.10 = 39.50.
    EXPECT_EQ(w.sle_1.text(), "39,50 €") << "one of them had been taken off since";
}

// Relations count in both directions: coffee leads to the belt through the first row and to the
// shirt through the second, where it stands on the other side. Two coffees become two shirts,
// 24.20.
TEST_F(Touch, HasAWindowOfRelatedArticlesToo) {
    sqlca.exec("INSERT INTO relacion_articulos (relart_pk, art_pk1, art_pk2) VALUES (1, 3, 2), (2, 1, 3)");
    w_ventas_tactil &w = sell();
    keypad(w, "2");
    touch(w, coffee);
    auto &related = start<w_relacion_articulos>(coffee);
    ASSERT_EQ(related.uo_1.uo_2.il_art_pk, shirt);
    click(related.uo_1.uo_2.pb_1);
    EXPECT_EQ(w.sle_1.text(), "24,20 €");
    related.f_init(shirt);
    EXPECT_EQ(related.uo_1.uo_1.il_art_pk, coffee);
    // Article 4 has no relations here, and a window with nothing to offer closes itself.
    related.f_init(4);
    EXPECT_FALSE(opened<w_relacion_articulos>());
}

// The price is too large to be stored. The failed change must not stay on screen: the next touch
// gives two coffees at 1.10, the same 2.20 as in the table.
TEST_F(Touch, ShowsNothingThatIsNotStored) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    click(w.p_cambiar);
    keypad(w, "999999999999");
    answerMessage(1, "No se han podido guardar");
    // The message opens during this click, so its answer had to be ready. The data error is
    // expected and is read next.
    click(w.uo_1.p_15);
    EXPECT_FALSE(dataErrors().isEmpty());
    touch(w, coffee);
    EXPECT_EQ(w.sle_1.text(), "2,20 €");
    EXPECT_EQ(tickets(), "0: 2.20");
}

// A ticket without a table moves to the place chosen if that is free. Choosing another place
// afterwards leaves the table's ticket where it is and opens the one of the new place.
TEST_F(Touch, KeepsATicketForEachTable) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    answer("w_salon", 4);                        // what has been ordered goes there
    click(w.p_9);
    EXPECT_EQ(w.p_9.text(), "MESA 4");
    answer("w_salon", -2);
    click(w.p_9);
    EXPECT_EQ(w.p_9.text(), "BARRA 2");
    touch(w, shirt);
    click(w.p_aparcar);
    touch(w, belt);
    EXPECT_EQ(tickets(), "4: 1.10, -2: 12.10, 0: 24.20");
    click(*w.tickets[0]);
    EXPECT_EQ(w.p_9.text() + ' ' + w.sle_1.text(), "MESA 4 1,10 €");
    answer("w_salon", -2);
    click(w.p_9);
    click(w.p_1);
    EXPECT_EQ(stored("venca_importe"), "12.10");
    EXPECT_EQ(tickets(), "4: 1.10, 0: 24.20");
    w.leave();
    settle();
    w_ventas_tactil &next = sell();
    // The second button is the ticket without a table, 24.20, and the coffee makes it 25.30.
    click(*next.tickets[1]);
    touch(next, coffee);
    answer("w_buscacliente", "010002");
    click(next.p_3);
    answer("w_salon", 4);                        // whose guests haven't ordered that
    // Table 4 already has a ticket, so the 25.30 stays at the bar instead of being merged. The
    // window shows the table's 1.10 with its own customer 1, not customer 2 who was chosen for the
    // other ticket.
    click(next.p_9);
    EXPECT_EQ(next.cabecera.cliente.pk, 1);
    EXPECT_EQ(next.sle_1.text(), "1,10 €");
    EXPECT_EQ(next.uo_1.sle_1.text(), "En la barra: 25,30 €");
    EXPECT_EQ(tickets(), "4: 1.10, 0: 25.30");
}

// The ticket in the database is the one that counts. A touch first takes in what the other screen
// stored and adds to that, whereas charging stops with a message when the ticket differs from what
// the cashier saw.
TEST_F(Touch, SharesItsTicketsWithOtherScreens) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    const long ticket = w.cabecera.il_temporal;
    elsewhere(ticket, shirt);
    touch(w, coffee);
    EXPECT_EQ(w.sle_1.text(), "14,30 €") << "two coffees, and the shirt from there";
    elsewhere(ticket, belt);
    answerMessage(1, "Otra pantalla");
    click(w.p_1);
    // 14.30 and the belt make 38.50. The new total is shown but nothing is charged until p_1 is
    // pressed again.
    EXPECT_EQ(w.sle_1.text(), "38,50 €");
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), 0);

    elsewhere(ticket, coffee);
    w.timer();
    EXPECT_EQ(w.sle_1.text(), "39,60 €");
    // The timer has just brought 39.60 on screen, yet p_1 still asks for another look, since the
    // finger may have been meant for the earlier 38.50.
    answerMessage(1, "Otra pantalla");           // the finger was on its way
    click(w.p_1);

    venta->f_borra_temp(ticket);                 // paid there
    answerMessage(1, "Otra caja ya ha cerrado");
    // The ticket no longer exists, so no sale may be stored for it a second time; the window drops
    // its lines.
    click(w.p_1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), 0);
    EXPECT_EQ(w.lineas.rowCount(), 0);
}

// Replaces the table's ticket by another with the same lines and amount, so that only its number
// tells them apart. Undo, minus and change of customer must then be refused, and the window must
// take up the new ticket.
TEST_F(Touch, CorrectsNothingForTheNextGuests) {
    w_ventas_tactil &w = sell();
    answer("w_salon", 4);
    click(w.p_9);
    touch(w, coffee);
    for (Control *correction : std::initializer_list<Control *> {&w.p_6, &w.uo_1.p_12, &w.p_3}) {
        touch(w, coffee);
        const QString before = tickets();
        str_venta next {.tactil = true, .mesa = 4};              // who have ordered as much at another screen
        // The old ticket has to go first, because a table accepts only one. Storing fills in the
        // new number that is compared below.
        ASSERT_TRUE(venta->f_borra_temp(w.cabecera.il_temporal));
        ASSERT_EQ(venta->f_posponer_venta(next, w.lineas), 0);
        if (correction == &w.p_3) answer("w_buscacliente", "010002");
        answerMessage(1, "Otra caja ya ha cerrado");
        click(*correction);
        EXPECT_EQ(tickets(), before);
        EXPECT_EQ(w.cabecera.il_temporal, next.il_temporal);
    }
    EXPECT_EQ(w.cabecera.cliente.pk, 1);
}

// Storing returns 0 when it succeeds and 12100 when the table already has a ticket. The last call
// shows that a ticket stored for table 5 can't be moved to the occupied table 4 either.
TEST_F(Touch, BeginsOneTicketForATable) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    answer("w_salon", 4);
    click(w.p_9);
    str_venta there {.tactil = true, .mesa = 4};                 // where another screen begins in the same moment
    EXPECT_EQ(venta->f_posponer_venta(there, w.lineas), 12100);
    there.mesa = 5;
    EXPECT_EQ(venta->f_posponer_venta(there, w.lineas), 0);
    there.mesa = 4;
    EXPECT_EQ(venta->f_posponer_venta(there, w.lineas), 12100);
}

// A sale parked without the tactil mark is stored with its till and shop like any other, but gets
// no button on the touch screen.
TEST_F(Touch, LeavesParkedSalesToTheCounter) {
    str_venta counter;
    DataStore lines("dw_ventadetalle");
    cal->calculo(lines.row(lines.insertRow()).set("art_pk", coffee).set("vendet_cant", 1).set("ventas_det_estado", VENDIDA), counter);
    ASSERT_EQ(venta->f_posponer_venta(counter, lines), 0);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', caja_pk, vente_alm) FROM ventas_temp").text(), "1 1");
    EXPECT_FALSE(sell().tickets[0]->visible());
}

// Each line remembers how much of it the kitchen has been told, and a note prints just the
// difference. Parking, charging and putting on account all send what is still due.
TEST_F(Touch, TellsTheKitchenWhatHasChanged) {
    kernel->f_set_descriptor(IMPRESORA_COCINA, "1");
    sqlca.exec("UPDATE articulos SET art_impresora = 1 WHERE art_pk = 3");
    w_ventas_tactil &w = sell();
    // talla_alm holds the quantity already sent. group_concat passes over NULL, so the shirt,
    // which isn't made in the kitchen, adds nothing to "2.000".
    const auto sent = [] { return sqlca.value("SELECT group_concat(talla_alm ORDER BY ventemp_pk) FROM ventas_det_temp").text(); };
    touch(w, shirt);
    keypad(w, "2");
    touch(w, coffee);
    click(w.p_aparcar);
    EXPECT_EQ(papers(), 1);
    EXPECT_EQ(sent(), "2.000");
    click(*w.tickets[0]);
    click(w.p_aparcar);
    EXPECT_EQ(papers(), 1) << "nothing new";
    click(*w.tickets[0]);
    touch(w, coffee);
    click(w.p_1);
    // p_1 prints no receipt, so the second paper is the kitchen's note for the third coffee.
    EXPECT_EQ(papers(), 2) << "the last round";

    touch(w, coffee);
    elsewhere(w.cabecera.il_temporal, belt);
    answerMessage(1, "Otra pantalla");           // before he pays less than there is
    click(w.p_1);
    // A charge that was stopped sends nothing to the kitchen; otherwise the note would be printed
    // again with the next attempt.
    EXPECT_EQ(papers(), 2);
    lsi_cocina = "switched off";
    answerMessage(1, "imprimir");
    click(w.p_aparcar);
    // When printing fails the quantities stay at 0, so the order is still due and goes out later.
    // The belt has a 0 as well because its line was copied from the coffee's.
    EXPECT_EQ(sent(), "0.000,0.000");
    lsi_cocina = pdfPrinter;
    click(*w.tickets[0]);
    // The answer holds the action, the customer {2, 1} and the amount he pays now, here nothing.
    answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, 0});
    click(w.p_7);
    EXPECT_EQ(papers(), 3);
}

// Three rounds bring the line to 0.5, 2 and 4 portions, but each note names just what was added:
// 0,5, then 1,5, then 2. Parking once more without a change prints nothing.
TEST_F(Touch, TellsTheKitchenOfHalfPortions) {
    for (const auto &[setting, value] : {std::pair(IMPRESORA_COCINA, "1"), {SOLO_ENTEROS, "0"}}) kernel->f_set_descriptor(setting, value);
    sqlca.exec("UPDATE articulos SET art_impresora = 1 WHERE art_pk = 3");
    w_ventas_tactil &w = sell();
    // The blank in front keeps " 2 Café" from matching the end of a longer number such as 12.
    for (const auto &[typed, ordered] : {std::pair("0,5", "0,5 Café"), {"1,5", " 1,5 Café"}, {"2", " 2 Café"}}) {
        keypad(w, typed);
        touch(w, coffee);
        click(w.p_aparcar);
        EXPECT_TRUE(paper().contains(ordered)) << paper().toStdString();
        click(*w.tickets[0]);
    }
    click(w.p_aparcar);
    EXPECT_EQ(papers(), 3);
}

// What is added and taken off before the ticket is parked was never announced, so no cancellation
// may be printed for it. The second round checks the same with the kitchen printer switched off.
TEST_F(Touch, LeavesTheKitchenAloneWithWhatItNeverHeardOf) {
    for (const char *kitchen : {"1", "0"}) {
        kernel->f_set_descriptor(IMPRESORA_COCINA, kitchen);
        sqlca.exec("UPDATE articulos SET art_impresora = art_pk = 3");
        w_ventas_tactil &w = sell();
        touch(w, coffee);
        click(w.p_6);
        touch(w, shirt);
        click(w.uo_1.p_12);
        touch(w, shirt);
        click(w.p_aparcar);
        w.leave();
        settle();
        EXPECT_EQ(papers(), 0) << kitchen;
    }
}

// Undo reaches back only to the moment the ticket was taken up. After parking and resuming, p_6
// leaves both the coffee and the number of the last line as they were.
TEST_F(Touch, UndoesNothingOfATicketThatWasTakenUp) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    click(w.p_aparcar);
    click(*w.tickets[0]);
    const long last = w.cabecera.il_ultima_linea;
    click(w.p_6);
    EXPECT_EQ(w.cabecera.il_ultima_linea, last);
    EXPECT_EQ(tickets(), "0: 1.10");
}

// 0.3336 has more decimals than the three that quantities are stored with. Adding and undoing must
// work with the same rounded figure for the line to return to exactly 1.
TEST_F(Touch, TakesBackAsMuchAsWasAdded) {
    kernel->f_set_descriptor(SOLO_ENTEROS, "0");
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    keypad(w, "0,3336");
    touch(w, coffee);
    click(w.p_6);
    EXPECT_EQ(w.lineas.item(1, "vendet_cant"), 1);
}

// With grouping off the second touch makes a line of its own. Undo must remove that line of three
// and not touch the first: 1.10 is left.
TEST_F(Touch, TakesBackTheLineThatWasAddedLast) {
    kernel->f_set_descriptor(AGRUPAR_LINEAS, "0");
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    keypad(w, "3");
    touch(w, coffee);
    click(w.p_6);
    EXPECT_EQ(tickets(), "0: 1.10");
}

// The waiter saw 1.10, but the ticket now has a shirt too. Cancelling is refused and the whole
// 13.20 stays.
TEST_F(Touch, CancelsOnlyWhatTheWaiterSees) {
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    elsewhere(w.cabecera.il_temporal, shirt);
    answer("w_especial", str_especial {str_especial::Anular});
    answerMessage(1, "Otra pantalla");
    click(w.p_7);
    EXPECT_EQ(tickets(), "0: 13.20");
}

// Parked tickets must not change buttons while someone is about to touch one. When the third is
// gone its button stays empty, and the fourth remains where it was.
TEST_F(Touch, KeepsATicketOnItsButton) {
    w_ventas_tactil &w = sell();
    QList<long> open;
    for (int n = 0; n < 5; ++n) {
        touch(w, coffee);
        open << w.cabecera.il_temporal;
        click(w.p_aparcar);
    }
    answer("w_tickets_aparcados", open[0]);      // which the fifth has displaced
    // The last button opens the list of parked tickets, from which the one without a button is
    // chosen.
    click(*w.tickets[4]);
    EXPECT_EQ(w.cabecera.il_temporal, open[0]);
    venta->f_borra_temp(open[2]);                // paid at another screen
    w.timer();
    EXPECT_FALSE(w.tickets[2]->visible());
    click(*w.tickets[3]);
    EXPECT_EQ(w.cabecera.il_temporal, open[3]);
}

// A second touch of the same key must do no harm: looking at the last sales isn't switched off
// again, and the reprint yields one paper.
TEST_F(Touch, LooksAtTheLastSalesAndReopensOne) {
    w_ventas_tactil &w = sell();
    for (long article : {coffee, shirt}) { touch(w, article); click(w.p_1); }
    // Puts 20.00 of change into the drawer. It is the latest movement, yet the screen must show
    // the shirt's sale as the last one.
    ASSERT_TRUE(sqlca.save([] { return venta->f_entrada(20, "CAMBIO DEL BANCO"); }));
    doubleClick(w.p_ultimas);
    EXPECT_EQ(w.sle_1.text(), "12,10 €");
    EXPECT_FALSE(w.p_aparcar.visible());
    doubleClick(w.p_reimprimir);
    EXPECT_EQ(papers(), 1);
    // The newest sale is on the first button, so the coffee sold before the shirt is on the
    // second.
    click(*w.tickets[1]);
    const long sale = w.cabecera.consulta;
    click(w.p_reabrir);
    EXPECT_EQ(w.sle_1.text(), "1,10 €");
    // Reopening gives the coffee back to the stock, which returns to 50; charging two then leaves
    // 48.
    EXPECT_EQ(stock(coffee), 50);
    touch(w, coffee);
    click(w.p_1);
    // The reopened sale keeps its number and is updated in place. The drawer adds up to 2.20 +
    // 12.10 + 20.00 = 34.30, so the first payment isn't counted twice.
    EXPECT_EQ(sqlca.value("SELECT venca_importe FROM ventas_cab WHERE ven_pk = ?", sale), Decimal("2.2"));
    EXPECT_EQ(sqlca.value("SELECT sum(cajad_importe) FROM caja_det WHERE ven_pk IS NOT NULL"), Decimal("34.3")) << "with the change";
    EXPECT_EQ(stock(coffee), 48);
}

// The customer was changed after the sale was put on screen. The first press only reloads it and
// says so; the second finds screen and table alike and reopens it.
TEST_F(Touch, ReopensATicketOnceItIsShownAsItIs) {
    w_ventas_tactil &w = sell();
    touch(w, shirt);
    click(w.p_1);
    click(w.p_ultimas);
    sqlca.exec("UPDATE ventas_cab SET cli_pk = 2");
    answerMessage(1, "ha cambiado esta venta");
    click(w.p_reabrir);
    EXPECT_EQ(w.cabecera.cliente.pk, 2);
    click(w.p_reabrir);
    EXPECT_TRUE(w.cabecera.aparcada());
}

// The first payment is kept as credit when a paid ticket is reopened, so the green field names
// just the difference that has to change hands.
TEST_F(Touch, SaysWhatChangesHandsOnceAPaidTicketWasReopened) {
    w_ventas_tactil &w = sell();
    const auto green = [&] { return w.st_total.text() + ' ' + w.sle_1.text(); };
    const auto reopen = [&] {
        click(w.p_ultimas);
        click(w.p_reabrir);
    };
    keypad(w, "3");
    touch(w, coffee);
    click(w.p_1);
    const long sale = stored("ven_pk").toLong();
    reopen();
    click(w.dw_comanda, 1);
    click(w.uo_1.p_12);
    click(w.p_1);
    // 3.30 had been paid and two coffees cost 2.20, so 1.10 goes back. With the shirt the ticket
    // rises to 14.30 and 12.10 is collected.
    EXPECT_EQ(green(), "Devolver 1,10 €");
    reopen();
    touch(w, shirt);
    click(w.p_1);
    EXPECT_EQ(green(), "Cobrado 12,10 €");
    reopen();
    touch(w, coffee);
    click(w.p_2);
    // The ticket is now 15.40 with 14.30 paid, so the amount typed is measured against 1.10: 1
    // isn't enough, and 5 gives 3.90 back. The sale is still stored with its full 15.40.
    keypad(w, "1");
    click(w.uo_1.p_15);
    EXPECT_EQ(w.uo_1.sle_1.text(), "Importe insuficiente");
    keypad(w, "5");
    click(w.uo_1.p_15);
    EXPECT_EQ(green(), "Cambio 3,90 €");
    EXPECT_EQ(stored("ven_pk, venca_importe, venca_efectivo"), QString("%1 15.40 15.40").arg(sale));
    reopen();
    // Button 2 declines and leaves the ticket as it was, so it can be asked about again; button 1
    // cancels it and the whole payment is returned.
    for (const int sure : {2, 1}) {
        answer("w_especial", str_especial {str_especial::Anular});
        answerMessage(sure, "hay que devolver 15,40 €");
        click(w.p_7);
    }
    EXPECT_EQ(green(), "Devolver 15,40 €");
    EXPECT_EQ(tickets(), "");
}

// Taking off the last line of a reopened ticket ends that guest's business: the 3.30 is returned,
// and customer, tariff and credit are reset. The table stays, since the waiter is still there.
TEST_F(Touch, ForgetsWhoHadPaidATicketThatIsEmptied) {
    for (int setting : {IMPRESORA_COCINA, VARIAS_TARIFAS}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("UPDATE articulos SET art_impresora = 1 WHERE art_pk = 3");
    sqlca.exec("INSERT INTO tipo_tarifa (titar_pk, titar_desc) VALUES (7, 'TERRAZA')");
    w_ventas_tactil &w = sell();
    keypad(w, "3");
    touch(w, coffee);
    click(w.p_1);
    click(w.p_ultimas);
    click(w.p_reabrir);
    answer("w_buscacliente", "010002");
    click(w.p_3);
    answer("w_salon", 4);
    click(w.p_9);
    click(w.p_tarifa);
    click(w.dw_comanda, 1);
    for (int n = 0; n < 3; ++n) click(w.uo_1.p_12);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Devolver 3,30 €");
    EXPECT_EQ(w.p_9.text(), "MESA 4");
    EXPECT_EQ(w.p_tarifa.text(), "Tarifas");

    touch(w, shirt);                             // the next guest
    click(w.p_aparcar);
    // The kitchen had been told of three coffees when they were charged. The cancellation is still
    // due after the ticket was emptied and goes out with the next note.
    EXPECT_TRUE(paper().contains("MESA 4") && paper().contains("-3 Café")) << paper().toStdString();
    click(*w.tickets[0]);
    click(w.p_2);
    keypad(w, "20");
    click(w.uo_1.p_15);
    // 20 - 12.10 = 7.90. Had the earlier 3.30 still counted as paid, the change would be 11,20 €.
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Cambio 7,90 €");
    EXPECT_EQ(stored("cli_pk, venca_importe, venca_efectivo"), "1 12.10 12.10");
}

// The amount entered is what the customer pays for the ticket in all, with the earlier payment
// included. What changes hands is the gap between the two.
TEST_F(Touch, CountsWhatWasPaidBeforeATicketGoesOnAccount) {
    // The shirt's 12.10 was paid and the belt raises the ticket to 36.30. Leaving 5 means
    // returning 7.10, and leaving 20 means collecting 7.90. With 50 everything is paid, so it
    // becomes an ordinary sale of type 1 with 13.70 change.
    w_ventas_tactil &w = sell();
    const struct { int pays; const char *hands, *books; } cases[] = {{0, "Devolver 12,10 €", "2 0.00"}, {5, "Devolver 7,10 €", "2 5.00"},
                                                                     {20, "Cobrado 7,90 €", "2 20.00"}, {50, "Cambio 13,70 €", "1 36.30"}};
    for (const auto &c : cases) {
        touch(w, shirt);
        click(w.p_1);
        click(w.p_ultimas);
        click(w.p_reabrir);
        touch(w, belt);
        answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, c.pays});
        click(w.p_7);
        EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), c.hands);
        EXPECT_EQ(stored("tipov_pk, venca_efectivo"), c.books);
    }
    // 40 is more than the 36.30 already paid, so it is new money and the change is 40 - 12.10 =
    // 27.90. 36 is less, so the earlier payment stands and 36.30 - 12.10 = 24.20 goes back.
    for (const auto &[pays, hands] : {std::pair {40, "Cambio 27,90 €"}, {36, "Devolver 24,20 €"}}) {
        for (const auto &goods : {shirt, belt}) touch(w, goods);
        click(w.p_1);
        click(w.p_ultimas);
        click(w.p_reabrir);
        click(w.dw_comanda, 2);
        click(w.uo_1.p_12);                      // 36.30 were paid for what costs 12.10 now
        answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, pays});
        click(w.p_7);
        EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), hands);
    }
}

// The third figure of each note counts the due dates of the invoice. Method and term come from the
// customer, each falling back to 1 when he has none; a ticket paid in full keeps those of the sale
// and has no due dates.
TEST_F(Touch, WhatIsLeftOnAccountIsPaidAsTheCustomerAlwaysDoes) {
    const struct { Value method, term; int pays; const char *note; } cases[] = {
        {4, 3, 0, "4 3 2"}, {4, 3, 5, "4 3 2"}, {null, 3, 0, "1 3 2"}, {null, null, 0, "1 1 1"}, {4, 3, 50, "2 2 0"}};
    w_ventas_tactil &w = sell();
    for (const auto &c : cases) {
        sqlca.exec("UPDATE clientes SET forpa_pk = ?, pag_term_pk = ? WHERE cli_pk = 2", c.method, c.term);
        touch(w, shirt);
        click(w.p_1);
        // Gives the sale a method and term different from the customer's, so that a 2 on the
        // invoice shows it was taken from the sale.
        sqlca.exec("UPDATE ventas_cab SET forpa_pk = 2, pag_term_pk = 2 ORDER BY ven_pk DESC LIMIT 1");  // as the counter stores it
        click(w.p_ultimas);
        click(w.p_reabrir);
        answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, c.pays});
        click(w.p_7);
        EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', forpa_pk, pag_term_pk, (SELECT count(*) FROM vf_vencimiento"
                              " WHERE vf_vencimiento.fracab_pk = fra_cab.fracab_pk)) FROM fra_cab ORDER BY fracab_pk DESC LIMIT 1").text(),
                  c.note) << c.pays;
    }
}

// Two coffees at half price cost 1.10. A coffee touched after reopening costs its full 1.10, so
// the ticket is 2.20: the old line keeps its discount and the new one gets none, with the global
// discount on or off.
TEST_F(Touch, ReopensASaleOfTheCounterAtItsReducedPrices) {
    for (const char *whole : {"0", "1"}) {
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, whole);
        DataStore lines("dw_ventadetalle");
        str_venta sale;
        Row line = lines.row(lines.insertRow());
        line.set("art_pk", coffee).set("vendet_cant", 2).set("vendet_imp_unit", Decimal("1.1")).set("vendet_dto", 50)
            .set("modificado_manualmente", 1);
        cal->calculo(line, sale);
        sale.pago = Decimal("1.1");
        cal->suma(lines, sale);
        ASSERT_TRUE(venta->f_guardar_venta(sale, lines));
        w_ventas_tactil &w = sell();
        click(w.p_ultimas);
        click(w.p_reabrir);
        touch(w, coffee);
        EXPECT_EQ(w.sle_1.text(), "2,20 €");
        click(w.p_1);
        // Base and tax are added up in the query because they must still make the total once two
        // differently priced lines are combined.
        EXPECT_EQ(stored("venca_importe, venca_base + venca_impiva"), "2.20 2.20");
        w.leave();
        settle();
    }
}

// Three coffees were paid by card, 3.30. One more is collected in cash; one fewer is returned from
// that cash first, and only when the cash is used up does the card amount fall, to 2.20.
TEST_F(Touch, LeavesOnTheCardWhatWasPaidByCard) {
    DataStore lines("dw_ventadetalle");
    str_venta sale;
    cal->calculo(lines.row(lines.insertRow()).set("art_pk", coffee).set("vendet_cant", 3), sale);
    sale.tarjeta = Decimal("3.3");
    cal->suma(lines, sale);
    ASSERT_TRUE(venta->f_guardar_venta(sale, lines));
    w_ventas_tactil &w = sell();
    const std::tuple<Tecla *, const char *, const char *> changes[] = {{&w.uo_1.p_11, "Cobrado 1,10 €", "4.40 1.10 3.30"},
                                                                       {&w.uo_1.p_12, "Devolver 1,10 €", "3.30 0.00 3.30"},
                                                                       {&w.uo_1.p_12, "Devolver 1,10 €", "2.20 0.00 2.20"}};
    for (const auto &[key, hands, books] : changes) {
        click(w.p_ultimas);
        click(w.p_reabrir);
        // The drawer counts a reopened sale as pending until it is charged again, and the round
        // before must have left none behind.
        EXPECT_EQ(gnvo_caja->f_reabiertas(), 1);
        click(w.dw_comanda, 1);
        click(*key);
        click(w.p_1);
        EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), hands);
        EXPECT_EQ(stored("venca_importe, venca_efectivo, venca_tarjeta"), books);
    }
}

// The second record is a payment of 5 towards the reserved sale and has the higher number. The
// last sales must pass over it and show the reservation itself.
TEST_F(Touch, ShowsSalesAndNotWhatIsPaidForReservedOnes) {
    str_venta sale {.cliente = {2, 1}, .tipov_pk = APARTADA, .pago = 5, .documento = ALBARAN};
    // The :: calls the free function that stores a sale; inside the fixture the plain name opens
    // the window.
    const long reserved = ::sell(sale, {{"00002", "1"}});
    sale.il_ven_pk = reserved;
    sale.a_cuenta = 5;
    sale.documento = 0;
    ASSERT_GT(::sell(sale, {{"00002", "1"}}), reserved);
    w_ventas_tactil &w = sell();
    click(w.p_ultimas);
    EXPECT_EQ(w.cabecera.consulta, reserved);
}

// Four sales fit on the buttons and the fifth button turns the page. Of six sales the shirt was
// the second, so it is the first on the next page and is the one shown and reopened.
TEST_F(Touch, TakesUpTheFirstOfThePageOfLastSales) {
    w_ventas_tactil &w = sell();
    for (int n = 0; n < 6; ++n) { touch(w, n == 1 ? shirt : coffee); click(w.p_1); }
    click(w.p_ultimas);
    click(*w.tickets[4]);
    EXPECT_EQ(w.sle_1.text(), "12,10 €");
    click(w.p_reabrir);
    EXPECT_EQ(tickets(), "0: 12.10");
}

// An unpaid ticket is stored with amount 0 but keeps quantity and price on its lines, so reopening
// can restore 2 x 1.50 = 3.00. The stock stays at 50 until the ticket is really paid.
TEST_F(Touch, SellsToAGuestWhoLeftAndCameBack) {
    w_ventas_tactil &w = sell();
    keypad(w, "2");
    touch(w, coffee);
    click(w.p_cambiar);
    keypad(w, "1,5");
    click(w.uo_1.p_15);
    answer("w_especial", str_especial {str_especial::Impagado});
    click(w.p_7);
    EXPECT_EQ(w.uo_1.sle_1.text(), "Impagado: 3,00 €");
    EXPECT_EQ(stock(coffee), 50);
    EXPECT_EQ(sqlca.value("SELECT sum(ifnull(proa_rotura, 0)) FROM pro_articulo"), 0);
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', tdet_pk, vendet_cant, vendet_imp_unit, vendet_importe, vendet_unidad) FROM ventas_det")
              .text(), "3 2.000 1.500 0.000 0.000");
    click(w.p_ultimas);
    click(w.p_reabrir);
    EXPECT_EQ(w.sle_1.text(), "3,00 €");
    EXPECT_EQ(stock(coffee), 50);
    click(w.p_1);
    EXPECT_EQ(stock(coffee), 48);
    // The remark of the unpaid ticket is emptied again, hence the trailing blank. The base is 3.00
    // / 1.10, rounded to 2.73.
    EXPECT_EQ(stored("tipov_pk, venca_importe, venca_efectivo, venca_base, venca_obs"), "1 3.00 3.00 2.73 ");
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', tipooc_pk, cajad_importe) FROM caja_det WHERE ven_pk IS NOT NULL").text(), "3 3.00");

    touch(w, shirt);
    answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, 0});
    click(w.p_7);
    EXPECT_EQ(w.uo_1.sle_1.text(), "A cuenta: 12,10 €");
    click(w.p_ultimas);
    // What was put on account already belongs to a document, so the ticket may not be reopened
    // from here.
    answerMessage(1, "albarán o una factura");
    click(w.p_reabrir);
}

// Stock per supplier is optional: without such rows both the sale and the reopening still move the
// article's own stock.
TEST_F(Touch, HoldsNobodyUpForASuppliersStock) {
    sqlca.exec("DELETE FROM pro_articulo");
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    click(w.p_1);
    EXPECT_EQ(stock(coffee), 49);
    click(w.p_ultimas);
    click(w.p_reabrir);
    EXPECT_EQ(stock(coffee), 50);
}

// Goes through the ways a ticket can end other than by plain payment, and checks the type stored
// for each: 3 for unpaid, 2 for on account and 1 for an ordinary sale.
TEST_F(Touch, EndsATicketWithoutMoney) {
    kernel->f_set_descriptor(VIGILAR_DEUDA, "1");
    w_ventas_tactil &w = sell();
    touch(w, coffee);
    // A ticket without a table is cancelled with no question asked, while that of a table needs a
    // yes, as the loop below shows.
    answer("w_especial", str_especial {str_especial::Anular});
    click(w.p_7);
    EXPECT_EQ(tickets(), "");
    EXPECT_EQ(stock(coffee), 50);
    answer("w_salon", 4);
    click(w.p_9);
    touch(w, coffee);
    for (const int sure : {2, 1}) {
        answer("w_especial", str_especial {str_especial::Anular});
        answerMessage(sure, "¿Anular el ticket de la MESA 4? Son 1,10 €.");
        click(w.p_7);
        EXPECT_EQ(tickets(), sure == 1 ? "" : "4: 1.10");
    }
    answer("w_especial", str_especial {str_especial::Salida, {}, 20});
    click(w.p_7);
    EXPECT_EQ(w.uo_1.sle_1.text(), "Salida: 20,00 €");

    touch(w, coffee);
    answer("w_especial", str_especial {str_especial::Impagado});
    click(w.p_7);
    EXPECT_EQ(stored("tipov_pk, venca_importe, venca_efectivo, venca_obs"), "3 0.00 0.00 TICKET IMPAGADO");

    touch(w, shirt);
    answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, 5});
    click(w.p_7);
    EXPECT_EQ(stored("tipov_pk, cli_pk, venca_importe, venca_efectivo"), "2 2 12.10 5.00");
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', fracab_tipo, fracab_importe, fracab_entregado) FROM fra_cab").text(), "1 12.10 5.00");
    EXPECT_EQ(tickets(), "");

    touch(w, shirt);
    // 20 covers the 12.10, so nothing is left on account: the ticket becomes an ordinary sale of
    // type 1, with 7.90 change.
    answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, 20});
    click(w.p_7);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Cambio 7,90 €");
    EXPECT_EQ(stored("tipov_pk, venca_importe, venca_efectivo"), "1 12.10 12.10");

    touch(w, shirt);
    click(w.p_1);                                // he wanted to pay another day
    click(w.p_ultimas);
    click(w.p_reabrir);
    answer("w_especial", str_especial {str_especial::Apuntar, {2, 1}, 0});
    click(w.p_7);
    EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Devolver 12,10 €");
    EXPECT_EQ(stored("tipov_pk, venca_importe, venca_efectivo"), "2 12.10 0.00");
}

// The shop sold two coffees and one shirt, which sets their order. The belts were sold by shop 2,
// under one high and one low sale number, and must not appear, so the third button stays hidden.
TEST_F(Touch, OffersWhatThisShopSellsBest) {
    kernel->f_set_descriptor(MAS_VENDIDOS, "1");
    ::sell({}, {{"00001", "1"}, {"00003", "2"}});
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm) VALUES (5000000, 2), (1, 2)");        // at the centre: what another one sent
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant) VALUES (9000001, 5000000, 2, 2, 9),"
               " (9000002, 1, 2, 2, 9)");
    w_ventas_tactil &w = sell();
    EXPECT_EQ(w.articulos[0]->il_art_pk, coffee);
    EXPECT_EQ(w.articulos[1]->il_art_pk, shirt);
    EXPECT_FALSE(w.articulos[2]->visible());
}

// A closing time on the drawer means it is closed. The window then doesn't open and may not leave
// an entry, neither for opening nor for closing.
TEST_F(Touch, NotesOnlyInTheJournalThatItWasOpen) {
    const auto journal = [] { return sqlca.value("SELECT group_concat(log_texto ORDER BY log_pk SEPARATOR ', ') FROM log").text(); };
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    answerMessage(1, "No hay ninguna caja abierta");
    answer("w_abrircaja_tactil");
    EXPECT_FALSE(show("w_ventas_tactil"));
    EXPECT_EQ(journal(), "");
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = NULL");
    sell().leave();
    settle();
    EXPECT_EQ(journal(), "ABRO Ventas Tactil, CIERRO Ventas Tactil");
}

// A reopened ticket can vanish by losing its last line or by being cancelled. Either way there
// must be one entry: group_concat would join a second one to the text and the comparison would
// fail.
TEST_F(Touch, NotesOnceInTheJournalThatAPaidTicketIsGone) {
    w_ventas_tactil &w = sell();
    for (const bool emptied : {true, false}) {
        touch(w, coffee);
        click(w.p_1);
        const QString sale = stored("ven_pk");
        click(w.p_ultimas);
        click(w.p_reabrir);
        if (emptied) {
            click(w.dw_comanda, 1);
            click(w.uo_1.p_12);
        } else {
            answer("w_especial", str_especial {str_especial::Anular});
            answerMessage(1, "¿Anular el ticket");
            click(w.p_7);
        }
        EXPECT_EQ(w.st_total.text() + ' ' + w.sle_1.text(), "Devolver 1,10 €");
        EXPECT_EQ(sqlca.value("SELECT group_concat(log_texto) FROM log WHERE log_texto LIKE 'ANULO%' AND log_texto LIKE ?",
                              "%[" + sale + "]"), "ANULO Ticket Reabierto [" + sale + "]");
    }
}

// Captions in white, yellow or green need a dark ground and get blue; red, blue and black ones
// don't.
TEST_F(Touch, PutsLightCaptionsOnBlue) {
    const std::pair<int, bool> colours[] = {{rgb(255, 255, 255), true}, {rgb(255, 255, 0), true}, {rgb(0, 255, 0), true},
                                            {rgb(255, 0, 0), false}, {rgb(0, 0, 255), false}, {0, false}};
    for (const auto &[colour, light] : colours) {
        kernel->f_set_descriptor(COLOR_DE_LETRA, QString::number(colour));
        auto &w = sell();
        EXPECT_EQ(w.p_6.background() == w.Azul, light) << colour;
        w.leave();
    }
}

// There are six family buttons and 34 article buttons to a page, and the button after the last one
// turns the page, coming round to the first again.
TEST_F(Touch, PagesThroughFamiliesAndArticles) {
    sqlca.exec("INSERT INTO fam_articulo (famart_pk, famart_desc) SELECT 10 + seq, concat('FAMILIA ', seq) FROM seq_1_to_6");
    sqlca.exec("INSERT INTO articulos (art_pk, art_desc, famart_pk, art_pvp, estart_pk) SELECT 100 + seq, concat('ART ', seq), 11, 1, 1"
               " FROM seq_1_to_40");
    w_ventas_tactil &w = sell();
    // Families 2 and 3 take the first two buttons, so the sixth shows the fourth of the new ones;
    // the last two come on the second page.
    EXPECT_EQ(w.familias[5]->text(), "Familia 4");
    click(*w.familias[6]);
    EXPECT_EQ(w.familias[1]->text(), "Familia 6");
    EXPECT_FALSE(w.familias[2]->visible());
    click(*w.familias[6]);
    click(*w.familias[2]);
    EXPECT_EQ(w.articulos[33]->il_art_pk, 134);
    click(w.articulos[34]->pb_1);                // the other six
    EXPECT_EQ(w.articulos[0]->il_art_pk, 135);
    EXPECT_FALSE(w.articulos[6]->visible());
    click(w.articulos[34]->pb_1);
    EXPECT_EQ(w.articulos[0]->il_art_pk, 101);

    kernel->f_set_descriptor(ARTICULOS_POR_SITIO, "1");
    // The place is written as row and column: 23 is row 2, column 3. With seven buttons to a row
    // that is index 7 + 2 = 9.
    sqlca.exec("UPDATE articulos SET art_orden = 23 WHERE art_pk = 3");
    click(*w.familias[1]);
    EXPECT_EQ(w.articulos[7 + 2]->il_art_pk, coffee);            // second row, third column
    // Both articles claim the first place and 139 gets it. 140 then queues with the articles that
    // have no place of their own.
    sqlca.exec("UPDATE articulos SET art_orden = 11 WHERE art_pk IN (140, 139)");
    click(*w.familias[2]);                       // those without a place, or whose place is taken, fill the free ones
    EXPECT_EQ(w.articulos[0]->il_art_pk, 139);
    EXPECT_EQ(w.articulos[1]->il_art_pk, 101);
    click(w.articulos[34]->pb_1);
    // An article with a place keeps it on each page. The first page held 139 and 101 to 133, so
    // the second continues with 134 to 138 and ends with 140 on the seventh button.
    EXPECT_EQ(w.articulos[0]->il_art_pk, 139);
    EXPECT_EQ(w.articulos[1]->il_art_pk, 134);
    EXPECT_EQ(w.articulos[6]->il_art_pk, 140);
    kernel->f_set_descriptor(MAS_VENDIDOS, "1"); // at another till: this one has no such row
    click(*w.familias[1]);
    // The setting changed while this window was open, so its layout must stay as it was: the
    // coffee keeps its place and the first button remains empty.
    EXPECT_FALSE(w.articulos[0]->visible());
}
