/*
 * Plays whole sales at the counter window: codes are scanned, amounts typed and function keys
 * pressed, and the results are read from the window's controls, the database and a folder of
 * printed PDFs. A fixture gives each test the same settings and its own folder, and its helpers
 * read back the latest stored sale, the stock and the number of papers. Answers to dialogs are
 * queued before the key that opens them. Several tests change a row by SQL in mid-sale to act as
 * another till, then check that closing the sale notices it. One test apart from the fixture takes
 * typed codes to pieces.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqarticulos/file/w_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/counter/w_ventas.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ref.h"
#include <QDir>
#include <QTemporaryDir>
#include <unistd.h>

// 12.10, 24.20 and 1.10
static const char *const shirt = "2000000000015", *const belt = "2000000000022", *const coffee = "2000000000039";

// The test framework builds a new fixture for each test, so the folder starts empty and the count
// of papers begins at zero. Settings are written before a window is opened, because an open
// counter keeps to the ones it has read until its next sale.
class Counter : public testing::Test {
protected:
    void SetUp() override {
        // Documents go to a PDF printer in the temporary folder, which is what lets papers() count
        // them as files. The folder disappears with the fixture.
        setPdfFolder(folder.path());
        lsi_ticket = lsi_facturas = pdfPrinter;
        const std::pair<int, const char *> settings[] = {
            {TALLAS, "0"}, {DESCUENTO_GLOBAL, "1"}, {DEVOLUCIONES, "1"}, {VALES, "1"}, {VENTAS_EN_ESPERA, "1"}, {VENTAS_APARTADAS, "1"},
            {DOCUMENTO_TRAS_VENTA, "0"}, {TOTAL_PARA_APARTAR, "0"}, {VALE_SIN_PREGUNTAR, "0"}};
        for (const auto &[setting, value] : settings) kernel->f_set_descriptor(setting, value);
    }
    // These variables outlive the fixture, so they are reset for whatever test runs next.
    void TearDown() override { lsi_ticket = lsi_facturas = ""; }

    w_ventas &sell() { return start<w_ventas>(); }
    /// The counter with a reserved sale that is taken up again: 24.20, of which 10 are paid.
    w_ventas &reserved() {
        // The answers are queued ahead of each F11: the first press reserves the belt with 10
        // paid, the second opens the list, which returns the key of the sale just stored. What
        // remains to be paid is 24.20 - 10 = 14.20.
        w_ventas &w = sell();
        scan(belt);
        type(w.uo_cliente.sle_codigo, "010002\n");
        type(w.pago, "10");
        answerMessage(1, "A CUENTA 10,00");
        press(Key::F11);
        answer("w_recuperar_venta_apartada", ShopKey {stored("ven_pk").toLong(), 1});
        press(Key::F11);
        return w;
    }
    static void scanAll(std::initializer_list<const char *> codes) { for (const char *code : codes) scan(code); }
    int papers() const { return int(QDir(folder.path()).entryList({"*.pdf"}).size()); }
    // The highest ven_pk counts as the latest sale. The argument is pasted into the SELECT, so it
    // may be an expression over several columns; joining them with concat_ws lets a test compare a
    // whole row as one text.
    static Value stored(const char *what) {
        return sqlca.value(QString("SELECT %1 FROM ventas_cab ORDER BY ven_pk DESC LIMIT 1").arg(what));
    }
    static Value sales() { return sqlca.value("SELECT count(*) FROM ventas_cab"); }
    static Decimal stock(long article) { return sqlca.value("SELECT art_stock_actual FROM articulos WHERE art_pk = ?", article); }
    QTemporaryDir folder;
};

TEST_F(Counter, ScansPaysAndBeginsTheNext) {
    w_ventas &w = sell();
    scanAll({shirt, coffee, coffee, belt});
    keys("3\n");                                 // a quantity, then its article
    EXPECT_TRUE(w.sle_refe.hasFocus());
    scan(coffee);
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 5);
    press(Key::PadPlus);                         // four coffees
    press(Key::Up);
    press(Key::Esc);                             // no belt
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    // The shirt, two single coffees and the line of four remain: 12.10 + 1.10 + 1.10 + 4.40 =
    // 18.70. Up had moved from the last line to the belt, so Esc took that one off.
    EXPECT_EQ(w.totalventa.value(), Decimal("18.7"));

    type(w.descuento, "1,70");
    type(w.pago, "10");
    type(w.tarjeta, "20\n");                     // more than is left
    // After the discount of 1.70 and 10 in cash, 18.70 - 11.70 = 7 is left, and a card can't pay
    // more than that because it gives no change.
    EXPECT_EQ(w.tarjeta.value(), 7);
    type(w.pago, "20");
    // Cash of 20 covers the 17 by itself. The card amount drops to 0 and 3 are given back; the
    // message tells the cashier that the card amount was altered.
    EXPECT_EQ(w.cambio.value(), 3);
    EXPECT_EQ(w.tarjeta.value(), 0);
    EXPECT_EQ(w.st_error.text(), "Con tarjeta se pueden pagar 0,00 € como máximo.") << "it may have been charged";
    press(Key::F3);

    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 0);
    EXPECT_EQ(w.totalventa.value(), 0);
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    EXPECT_EQ(papers(), 1);
    // The cash that is stored is what stays in the drawer, 20 - 3 = 17, not what was handed over.
    EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_importe, venca_dto, venca_efectivo, venca_tarjeta)").text(),
              "1 18.70 1.70 17.00 0.00");
    // Six coffees were sold: two singly and four on one line. The belt that was taken off leaves
    // its stock as it was.
    EXPECT_EQ(stock(3), 44);
    EXPECT_EQ(stock(2), 5);
}

// The window reads its settings when a sale begins. The change comes after it has opened, so the
// button stays hidden during the first sale, and can be clicked once F3 has closed that one.
TEST_F(Counter, FollowsTheSettingsWithTheNextSale) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "0");
    w_ventas &w = sell();
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");           // at another till
    scan(coffee);
    EXPECT_FALSE(w.pb_precios_libres.visible());
    type(w.pago, "1,10");
    press(Key::F3);
    click(w.pb_precios_libres);
}

TEST_F(Counter, KeepsWhatCantBeClosed) {
    w_ventas &w = sell();
    press(Key::F3);                              // nothing there to close
    scan(coffee);
    type(w.pago, "1,1");
    type(w.sle_oculta, shirt);                   // and no Enter
    press(Key::F3);
    // F3 first takes in the code that still stands in the box. The total grows from 1.10 to 13.20
    // while 1.10 is paid, so 12.10 is missing and the sale stays open.
    EXPECT_EQ(w.cambio.value(), Decimal("-12.1"));
    EXPECT_EQ(sales(), 0);
    // F2 asks before it throws the lines away, and the answer has to be waiting.
    answerMessage(1);
    press(Key::F2);
    scan("2999999999999");
    EXPECT_EQ(w.st_error.text(), "No se encuentra ningún artículo con este código.");
    scan(shirt);                                 // takes its place
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_cant"), 1);
    press(Key::F3);
    EXPECT_TRUE(w.st_error.text().startsWith("Falta dinero por cobrar"));
    EXPECT_TRUE(w.pago.hasFocus());
    scan(coffee);                                // into the amount, where it isn't one
    // Scanning into the amount where F3 has put the focus adds the coffee as a line, and the
    // digits of its code don't remain as a payment.
    EXPECT_EQ(w.pago.value(), 0);
    EXPECT_EQ(w.totalventa.value(), Decimal("13.2"));
    type(w.pago, "20");
    // A closing time on the register's row means that it is closed. The sale must find this out at
    // F3, as it was open when the window was.
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");    // by another till
    answerMessage(1, "No hay ninguna caja abierta");
    // The first time the window for opening the register is left without doing so: both lines
    // stay, and neither a sale nor a paper comes of it. With 50 typed into it the same F3 goes
    // through.
    answer("w_abrircaja");
    press(Key::F3);
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 2);
    EXPECT_EQ(sales(), 0);
    EXPECT_EQ(papers(), 0);
    answerMessage(1, "No hay ninguna caja abierta");
    drive("w_abrircaja", [](Window &) { keys("50\n"); });
    press(Key::F3);
    EXPECT_EQ(sales(), 1);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM caja_det WHERE cajac_pk = ?", gi_numcaja), 2);
}

TEST_F(Counter, AQuantityGoesInFrontOfItsArticleAndACodeDoesNot) {
    w_ventas &w = sell();
    // Reads the current line, which is the one added last, so the lambda follows each scan without
    // a row number.
    const auto quantity = [&] { return w.dw_ventadetalle.current()["vendet_cant"].number(); };
    keys("0,750\n");
    scan(coffee);
    EXPECT_EQ(quantity(), Decimal("0.75"));
    keys("1,5");                                 // without Enter
    scan(coffee);
    EXPECT_EQ(quantity(), Decimal("1.5"));
    // A code that isn't found stays in the box. The article then chosen with F9 has to come as one
    // piece, so the leftover digits must not be read as its quantity.
    scan("2999999999999");                       // stays there
    answer("w_buscaarticulo", str_paso_ventana {.pk = 3, .referencia = "00003"});
    press(Key::F9);
    EXPECT_EQ(quantity(), 1);
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 3);

    // Gives the articles codes of 8, 13 and 12 digits, so that a quantity in front is tried with
    // each length.
    sqlca.exec("UPDATE articulos SET estart_pk = 1, art_codbar = CASE art_pk WHEN 1 THEN '84123459' WHEN 2 THEN '8412345678905'"
               " WHEN 3 THEN '712345678904' ELSE art_codbar END");
    // What is typed stands in the box when the scan arrives behind it, so both come as one text
    // that has to be split. "3" before "84123459" gives three pieces, but "00012" before the same
    // code gives none: leading zeros mark an unfinished code and not a quantity. A doubled comma
    // is forgiven, "0,,35" being 0.35, while "1,2,35" is refused because it could be read in more
    // than one way.
    const struct { const char *typed, *scanned; Decimal pieces; } cases[] = {    // 0: refused
        {"", "0108412345678905", 1}, {"3", "0108412345678905", 3}, {"3", "08412345678905", 3}, {"3", "84123459", 3},
        {"3", "712345678904", 3}, {"3", "00002", 3}, {"1000 ", "8412345678905", 1000}, {"1,5", "8412345678905", Decimal("1.5")},
        {"", "25 8412345678905", 25}, {"00012", "8412345678905", 0}, {"00012", "84123459", 0}, {"00120", "712345678904", 0},
        {"1,5", "2999999999999", 0}, {"0,,35", "8412345678905", Decimal("0.35")}, {"1,5m", "8412345678905", 0},
        {"1,2,35", "8412345678905", 0}, {"o,350", "8412345678905", 0}, {"m", "8412345678905", 1}, {"3-", "8412345678905", 3},
        {"", "123458412345678905", 0}, {"", "]E08412345678905", 1},
        {"", "]E08412345678905]E08412345678905", 0}};
    for (const auto &[typed, scanned, pieces] : cases) {
        SCOPED_TRACE(QString("%1, %2").arg(typed, scanned).toStdString());
        const long before = w.dw_ventadetalle.rowCount();
        // A refused text stays in the box, and would otherwise stand in front of the next case.
        w.sle_oculta.setText("");
        keys(typed);
        scan(scanned);
        // The comparison adds 1 for an accepted code and 0 for a refused one, so a refusal must
        // leave the lines alone.
        ASSERT_EQ(w.dw_ventadetalle.rowCount(), before + (pieces > 0));
        if (pieces > 0) { EXPECT_EQ(quantity(), pieces); }
        else EXPECT_EQ(w.st_error.text(), "No se encuentra ningún artículo con este código.");
    }
}

// Leaving the box takes in the code that stands there. That happens before the amount gets its
// digits, so "100" lands in the payment although a line was added in between.
TEST_F(Counter, APaymentStaysWhereItIsTypedAlsoBehindACodeWithoutEnter) {
    w_ventas &w = sell();
    keys("00002");
    click(w.pago);
    keys("100");
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
    EXPECT_EQ(w.pago.value(), 100);
    w.sle_oculta.setFocus();
    keys("00003\t");                             // as some scanners end a code
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    keys("00003");
    click(w.totalventa);                         // where nothing can be typed
    // The total accepts no typing, so the focus goes back to the box for codes. Otherwise the next
    // digits would be lost.
    EXPECT_TRUE(w.sle_oculta.hasFocus());
}

TEST_F(Counter, WarnsWhenAnArticleRunsLow) {
    kernel->f_set_descriptor(AVISO_BAJO_STOCK, "1");
    sqlca.exec("UPDATE articulos SET art_stock_min = 5, art_stock_max = 20");
    w_ventas &w = sell();
    scanAll({shirt, belt});
    // The minimum is 5. Twelve shirts are above it and the line has no picture; with the stock set
    // to 4, the belt scanned next gets one.
    EXPECT_EQ(w.dw_ventadetalle.item(1, "imagen_foto").text(), "") << "twelve, in sizes that this shop doesn't count";
    sqlca.exec("UPDATE articulos SET art_stock_actual = 4");
    scan(belt);
    EXPECT_NE(w.dw_ventadetalle.item(3, "imagen_foto").text(), "");
}

// A scan is told from typing wherever it lands: it becomes a line, the control gets back the text
// it had before, and the focus returns to the box for codes. The grid is left out of the
// comparison of texts, since the new line changes it.
TEST_F(Counter, AScanIsOneWhereverTheFocusIs) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    w_ventas &w = sell();
    scan(coffee);
    type(w.pago, "20");
    type(w.mle_1, "CON LAZO");
    long lines = 1;
    for (Control *where : std::initializer_list<Control *> {&w.pago, &w.mle_1, &w.uo_cliente.sle_codigo, &w.uo_tpago, &w.dw_ventadetalle}) {
        // Opens the price of the line for typing, so that this scan falls into a cell that is
        // being edited.
        if (where == &w.dw_ventadetalle) press(Key::F7, Modifiers::Ctrl);        // the price of the last one
        where->setFocus();
        const QString before = where->text();
        scan(coffee);
        ASSERT_EQ(w.dw_ventadetalle.rowCount(), ++lines);
        EXPECT_TRUE(where == &w.dw_ventadetalle || where->text() == before);
        EXPECT_TRUE(w.sle_oculta.hasFocus());
    }
    press(Key::F7, Modifiers::Ctrl);
    keys("2");                                   // and on to the next article
    // Without the pause the typed 2 would run into the scan, because it is the speed of the keys
    // that tells the two apart.
    usleep(200000);
    scan(shirt);
    EXPECT_EQ(w.totalventa.value(), Decimal("19.6"));            // five at 1.10, one at 2, and a shirt
    EXPECT_EQ(w.pago.value(), 20);
}

// A card may have been charged already, so its amount must survive a scan that lands in another
// amount. Once the last line is taken off, though, there is nothing left to pay for, and the
// payments go.
TEST_F(Counter, ACardPaymentOutlivesAScanIntoAnotherAmountAndNoPaymentTheLastLine) {
    const long voucher = venta->f_ventas_cab({.valeout = 5});
    w_ventas &w = sell();
    scan(shirt);
    type(w.descuento, "1");
    type(w.tarjeta, "5");
    for (Control *where : {&w.pago, &w.descuento}) {
        where->setFocus();
        scan(coffee);
        EXPECT_EQ(w.tarjeta.value(), 5);
        // Takes the coffee off again, so both rounds begin with the shirt alone and a card payment
        // that fits.
        press(Key::Esc);
    }
    press(Key::Plus);
    w.pago.setFocus();
    // This code belongs to no article and has a hyphen in it. Neither may the hyphen take a piece
    // off the line, which stays at 2, nor may the digits change the card payment.
    scan("9ABC-12345");
    EXPECT_EQ(w.tarjeta.value(), 5);
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_cant"), 2);
    press(Key::Minus);
    type(w.em_vale, QString("%1\n").arg(voucher));
    type(w.pago, "20");
    press(Key::Esc);                             // the customer leaves
    scan(shirt);
    // Cash, card and voucher went with the last line, while the discount stayed: 12.10 - 1 = 11.10
    // is due. The voucher can be entered again, as it was not used up, and brings this to 6.10.
    EXPECT_EQ(w.cambio.value(), Decimal("-11.1"));
    type(w.em_vale, QString("%1\n").arg(voucher));
    EXPECT_EQ(w.cambio.value(), Decimal("-6.1"));
}

TEST_F(Counter, KnowsAnArticleByAnyOfItsCodes) {
    struct Case { const char *barcode, *scanned; int pieces; };
    // Each case holds the stored barcode, the scanned one and the pieces expected. Zeros in front
    // don't matter. A digit before a known code is a quantity, so "38412345678905" sells three of
    // "8412345678905". "18412345678902" is stored as it stands, and the whole code wins over
    // reading its 1 as a quantity.
    const Case cases[] = {
        {"8412345678905", "8412345678905", 1}, {"0841234567895", "841234567895", 1}, {"8412345678905", "38412345678905", 3},
        {"18412345678902", "18412345678902", 1}, {"", "00001", 1}, {"036000291452", "0036000291452", 1},
        {"036000291452", "00036000291452", 1}, {"8412345678905", "0108412345678905", 1}};
    for (const char *sizes : {"0", "1"}) {       // with sizes the shop has labels of its own, which are as long
        kernel->f_set_descriptor(TALLAS, sizes);
        kernel->f_set_descriptor(CODIGOS_EAN13, "0");
        w_ventas &w = sell();
        for (const Case &c : cases) {
            sqlca.exec("UPDATE articulos SET art_codbar = ? WHERE art_pk = 1", c.barcode);
            const long before = w.dw_ventadetalle.rowCount();
            scan(c.scanned);
            ASSERT_EQ(w.dw_ventadetalle.rowCount(), before + 1) << c.scanned;
            EXPECT_EQ(w.dw_ventadetalle.current()["vendet_cant"], c.pieces) << c.scanned;
        }
        answerMessage(1);
        press(Key::F2);
        // The next round needs a new window, since TALLAS is changed for it.
        w.leave();
    }
}

TEST_F(Counter, SellsByAShortLabelWhereItIsNobodyElsesCode) {
    w_ventas &w = sell();
    w.pago.setFocus();
    // A label of five digits could be an amount, too, but it belongs to an article and so adds a
    // line. "99999" belongs to none; it adds no line and isn't kept as a payment either.
    scan("00002");
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
    w.pago.setFocus();
    scan("99999");
    EXPECT_EQ(w.pago.value(), 0);
    // In these boxes five digits can be a customer's number, a voucher or part of a note, so they
    // are left to the box and the count of lines stays at 1.
    for (TextBox *box : std::initializer_list<TextBox *> {&w.uo_cliente.sle_codigo, &w.em_vale, &w.mle_1}) {
        box->setFocus();
        scan("00002");
        EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
    }
}

TEST_F(Counter, ParksASaleAndTakesUpTheOneThatWasChosen) {
    w_ventas &w = sell();
    for (const char *article : {shirt, belt}) {
        scan(article);
        press(Key::F5);
    }
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 0);
    // Empties the list on the screen while the parked sales stay in the database. F5 has to read
    // them anew, or there would be nothing to choose.
    w.dw_listaventasabiertas.reset();            // they were parked at another till of this register
    press(Key::F5);
    press(Key::Down);
    press(Key::Enter);
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 1);
    // Down leads from the shirt to the belt, so 24.20 proves that the chosen sale was taken up and
    // not the first.
    EXPECT_EQ(w.totalventa.value(), Decimal("24.2"));
    type(w.pago, "30");
    // A parked sale that is taken up keeps its row until it is closed. Where the row is gone,
    // another till has dealt with the sale, and F3 must not store it a second time.
    sqlca.exec("DELETE FROM ventas_temp WHERE ven_pk2 = ?", w.cabecera.il_temporal);
    answerMessage(1, "Otra caja");
    press(Key::F3);
    EXPECT_EQ(sales(), 0);
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
}

// Neither a discount above 100 % nor a negative price can be typed, as both would turn the total
// around. The keystroke that would break the limit is dropped: "150" stops at 15, and "-5" becomes
// 5.
TEST_F(Counter, NobodyIsPaidForBuying) {
    for (const long setting : {DESCUENTO_EN_PORCENTAJE, PRECIOS_LIBRES}) kernel->f_set_descriptor(setting, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    w_ventas &w = sell();
    scan(shirt);
    type(w.em_descuento_porcentual, "150");
    EXPECT_EQ(w.em_descuento_porcentual.value(), 15);
    press(Key::F7, Modifiers::Ctrl);
    keys("-5\t150");
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_imp_unit"), 5);
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_dto"), 15);
}

TEST_F(Counter, AClickLeadsToThePriceOrTheDiscountOfALine) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    w_ventas &w = sell();
    scan(shirt);
    // Done twice because the second click on the price meets a line that already has a discount.
    // The last values count: 8.50 less 12 % is 7.48.
    for (const char *price : {"9,95", "8,5"}) {
        click(w.dw_ventadetalle, 1, "vendet_imp_unit");
        keys(price);
        click(w.dw_ventadetalle, 1, "vendet_dto");
        keys("12");
    }
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_imp_unit"), Decimal("8.5"));
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_dto"), 12);
    EXPECT_EQ(w.totalventa.value(), Decimal("7.48"));
}

TEST_F(Counter, AParkedDiscountKeepsItsPercentage) {
    kernel->f_set_descriptor(DESCUENTO_EN_PORCENTAJE, "1");
    w_ventas &w = sell();
    // The percentage has to be parked itself. From the rounded amount it would come back as 7.27
    // instead of 7.5.
    for (const auto &[code, typed] : {std::pair {shirt, "7"}, {coffee, "7,5"}}) {        // 0.08 of 1.10, which are 7.27 %
        scan(code);
        type(w.em_descuento_porcentual, typed);
        press(Key::F5);
        press(Key::F5);
        press(Key::Down);
        press(Key::Enter);
        ASSERT_EQ(w.dw_ventadetalle.rowCount(), 1);
        EXPECT_EQ(w.em_descuento_porcentual.value(), toDecimal(typed));
        // Clears the counter, so that the next round finds one line after taking up its sale.
        press(Key::F2, Modifiers::Ctrl);
    }
    scan(shirt);
    type(w.em_descuento_porcentual, "10");
    type(w.pago, "20");
    press(Key::F3);
    press(Key::PageDown);
    EXPECT_EQ(w.em_descuento_porcentual.value(), 10) << "of a stored sale, too";
}

// Unlike a payment, a discount outlives the moment when the sale has no lines. The shirt gives way
// to the coffee and the coffee to a shirt again, and 12.10 - 2 = 10.10 is due.
TEST_F(Counter, ADiscountStaysWhileTheLinesChange) {
    w_ventas &w = sell();
    scan(shirt);
    type(w.descuento, "2");
    for (const char *code : {coffee, shirt}) {   // the wrong article, and again
        w.sle_oculta.setFocus();
        press(Key::Esc);
        scan(code);
    }
    EXPECT_EQ(w.cambio.value(), Decimal("-10.1"));
}

/// 12.10 and 1.10, which have two rates, less 10 %, and less 2 where that can be typed
TEST_F(Counter, ShowsTheVatThatIsStored) {
    sqlca.exec("UPDATE articulos SET art_dto = 10");
    for (const char *onTheWhole : {"1", "0"}) {
        kernel->f_set_descriptor(TALLAS, "1");
        kernel->f_set_descriptor(DESCUENTO_GLOBAL, onTheWhole);
        w_ventas &w = sell();
        const auto vat = [&] { return toDecimal(w.dw_ventadetalle.get("iva.text")); };
        scanAll({shirt, coffee});
        if (w.descuento.enabled()) type(w.descuento, "2");
        type(w.pago, "20");
        // Has to be read before F3, which puts the next sale on the screen and sets the label to
        // 0. The stored amount is then compared with what the customer was shown.
        const Decimal before = vat();
        press(Key::F3);
        EXPECT_EQ(vat(), 0) << "the next sale";
        EXPECT_EQ(stored("venca_impiva"), before);
        // The settings of the second round take a newly opened window, so this one is closed and
        // its pending work done first.
        w.leave();
        settle();
    }
}

TEST_F(Counter, ATypedPriceSurvivesParkingWhereTheArticleHasNone) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    sqlca.exec("UPDATE articulos SET art_precio = 0, art_pvp = 0 WHERE art_pk = 2");
    w_ventas &w = sell();
    scan(belt);
    EXPECT_EQ(w.st_error.text(), "Este artículo no tiene precio.");
    press(Key::F7, Modifiers::Ctrl);
    keys("5\n");
    // Parks the sale, opens the list and takes up its first entry. The article's own price is 0,
    // so a total of 5 means that the line was restored with its typed price and not priced anew.
    for (Key key : {Key::F5, Key::F5, Key::Enter}) press(key);
    EXPECT_EQ(w.totalventa.value(), 5);
}

TEST_F(Counter, TakesGoodsBackForAVoucherThatPaysTheNextSale) {
    w_ventas &w = sell();
    // With the belt doubled this comes to 12.10 + 48.40 = 60.50, which is paid exactly.
    scanAll({shirt, belt});
    press(Key::PadPlus);
    type(w.pago, "60,5");
    press(Key::F3);
    const QString receipt = stored("ven_pk").text();

    press(Key::F8);
    press(Key::Esc);                             // F8 was a mistake
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    press(Key::F8);
    keys("999999\n");
    EXPECT_EQ(w.st_error.text(), "No se encuentra la venta 999999");
    keys(receipt + "\n");
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 2);
    // F3 is pressed in the middle of choosing. The lines still look like those of a sale, and must
    // not be stored as one.
    press(Key::F3);                              // nothing is closed before the lines are marked
    press(Key::Down);
    press(Key::F7);
    // A marked line counts downwards from zero, and two belts were sold, so it stops at -2. The
    // plus then gives one back to the customer, which leaves -1.
    for (int i = 0; i < 3; ++i) press(Key::PadMinus);            // no more than were sold
    EXPECT_EQ(w.dw_ventadetalle.item(2, "vendet_cant"), -2);
    press(Key::PadPlus);
    // The second F8 ends the choosing and drops the lines that weren't marked. One belt is left,
    // worth 24.20 to the customer.
    press(Key::F8);
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 1);
    EXPECT_EQ(w.cambio.value(), Decimal("24.2"));
    scan(shirt);                                 // takes a shirt instead
    // The new shirt is set against the returned belt: 24.20 - 12.10 = 12.10 is what the voucher is
    // for.
    answerMessage(1, "12,10 €");
    press(Key::F3);
    EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_importe, venca_valeout)").text(), "3 -12.10 12.10");
    // One receipt for the first sale, one for the return and two for the voucher.
    EXPECT_EQ(papers(), 4);                      // the voucher and its copy
    // Two belts went out and one came back, so 5 becomes 4.
    EXPECT_EQ(stock(2), 4);

    const QString voucher = stored("ven_pk").text();
    scanAll({shirt, coffee});
    // The number of an ordinary sale is no voucher, although both come from ven_pk.
    type(w.em_vale, receipt + "\n");
    EXPECT_EQ(w.st_error.text(), "Este vale no existe.");
    type(w.em_vale, voucher + "\n");
    EXPECT_EQ(w.cambio.value(), Decimal("-1.1"));
    type(w.pago, "2");
    press(Key::F3);
    // Of the 13.20 the voucher pays 12.10. The rest is cash, stored without the 0.90 of change.
    EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_importe, venca_valein, venca_efectivo)").text(), "1 13.20 12.10 1.10");
    scan(shirt);
    type(w.em_vale, voucher + "\n");
    EXPECT_EQ(w.st_error.text(), "Este vale ya se ha utilizado.");
}

// Taking off the only line of a return leads back to the question for a receipt, so the same
// number can be typed twice in a row. A scan at that point ends the return and begins a sale.
TEST_F(Counter, AsksForAnotherReceiptWhereTheOnlyLineIsTakenOff) {
    w_ventas &w = sell();
    scan(belt);
    type(w.pago, "30");
    press(Key::F3);
    const QString receipt = stored("ven_pk").text() + "\n";
    press(Key::F8);
    for (int times = 0; times < 2; ++times) {
        keys(receipt);
        EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
        press(Key::Esc);
    }
    scan(coffee);
    EXPECT_EQ(w.totalventa.value(), Decimal("1.1"));
}

TEST_F(Counter, NoMoreComesBackThanWasWeighed) {
    w_ventas &w = sell();
    keys("1,5");
    scan(coffee);
    type(w.pago, "5");
    press(Key::F3);
    press(Key::F8);
    keys(stored("ven_pk").text() + "\n");
    press(Key::F7);
    press(Key::PadMinus);
    // F7 marks the whole 1.5. One piece more would make -2.5, so the minus has to stop at the
    // quantity sold and not at a whole number.
    EXPECT_EQ(w.dw_ventadetalle.item(1, "vendet_cant"), Decimal("-1.5"));
}

TEST_F(Counter, AVoucherThatAnotherTillHasTakenGivesWayToMoney) {
    w_ventas &w = sell();
    const long voucher = venta->f_ventas_cab({.valeout = 5});
    scan(coffee);
    type(w.em_vale, QString("%1\n").arg(voucher));
    EXPECT_EQ(w.cambio.value(), Decimal("3.9"));
    // A negated amount marks the voucher as used. It was good when it was typed, so it has to be
    // looked up again at F3.
    sqlca.exec("UPDATE ventas_cab SET venca_valeout = -5");
    answerMessage(2);                            // no voucher for the rest
    answerMessage(1, "ya se ha utilizado");
    press(Key::F3);
    // The used voucher is taken out of the payments and the sale stays open. All of the 1.10 is
    // due again, and the next F3 stores it as cash.
    EXPECT_EQ(w.cambio.value(), Decimal("-1.1"));
    type(w.pago, "2");
    press(Key::F3);
    EXPECT_EQ(stored("concat_ws(' ', venca_valein, venca_efectivo)").text(), "0.00 1.10");
}

TEST_F(Counter, TakesGoodsBackWithoutAReceipt) {
    w_ventas &w = sell();
    press(Key::F8);
    // -1 in place of a receipt's number begins a return without one, where articles are scanned
    // instead of being chosen from a sale.
    keys("-1\n");
    scanAll({shirt, belt});
    // The line marked is the belt, scanned last. The shirt isn't marked and drops out at F8, so
    // 24.20 is given back and the stock of belts rises from 5 to 6.
    press(Key::F7);
    press(Key::F8);
    EXPECT_EQ(w.cambio.value(), Decimal("24.2"));
    answerMessage(2);                            // no voucher
    press(Key::F3);
    EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_importe)").text(), "3 -24.20");
    EXPECT_EQ(stock(2), 6);
}

// The kind is settled by what is on the counter when it is closed. An article scanned where a
// receipt's number was expected makes a sale, and so does a return whose returned line is taken
// off again.
TEST_F(Counter, WhoSellsInsteadOfTakingBackMakesASale) {
    w_ventas &w = sell();
    press(Key::F8);
    type(w.sle_oculta, QString(coffee) + "\n");
    EXPECT_FALSE(w.d_numventa.enabled());
    EXPECT_EQ(w.st_error.text(), "");            // nobody has to write a receipt's number now
    type(w.pago, "2");
    press(Key::F3);
    EXPECT_EQ(stored("tipov_pk"), VENTA);

    press(Key::F8);
    keys("-1\n");
    scan(belt);
    press(Key::F7);
    press(Key::F8);
    scan(coffee);
    press(Key::Up);
    press(Key::Esc);                             // the customer keeps his belt
    type(w.pago, "2");
    press(Key::F3);
    // Without the belt there is just the coffee of 1.10, stored as a sale of kind 1 although it
    // began as a return.
    EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_importe)").text(), "1 1.10");
}

// A customer who pays nothing may simply have been forgotten, so F3 asks. Declining keeps the sale
// and leads to the payment. With 2 paid no answer is queued, because no question is expected.
TEST_F(Counter, AsksBeforeSomebodyOwesAllOfIt) {
    kernel->f_set_descriptor(VENTAS_APARTADAS, "0");
    w_ventas &w = sell();
    type(w.uo_cliente.sle_codigo, "010002\n");
    scan(shirt);
    const Value before = sales();
    answerMessage(2, "dejar a deber 12,10 € a");
    press(Key::F3);
    EXPECT_EQ(sales(), before);
    EXPECT_TRUE(w.pago.hasFocus());
    answerMessage(1, "dejar a deber");
    press(Key::F3);
    EXPECT_EQ(stored("concat_ws(' ', venca_importe, venca_efectivo)"), "12.10 0.00");
    type(w.uo_cliente.sle_codigo, "010002\n");
    scan(shirt);
    type(w.pago, "2");
    press(Key::F3);                              // a part of it says enough
    EXPECT_EQ(stored("concat_ws(' ', venca_importe, venca_efectivo)"), "12.10 2.00");
}

TEST_F(Counter, WhoDoesntPayAllReservesTheGoodsOrOwesForThem) {
    sqlca.exec("DELETE FROM vf_vencimiento");
    w_ventas &w = sell();
    // The answers belong to two questions in turn: whether to reserve, then whether the customer
    // owes the rest. Yes to the first stores kind 4; no and then yes stores kind 2. Leaving the
    // first, or declining both, stores nothing, which the empty text stands for.
    const struct { const char *pays; QList<int> answers; const char *stored; } cases[] = {
        {"10", {1}, "4 10.00"}, {"0", {1}, "4 0.00"}, {"10", {2, 1}, "2 10.00"}, {"0", {2, 1}, "2 0.00"},
        {"10", {3}, ""}, {"10", {2, 2}, ""},
    };
    for (const auto &c : cases) {
        scan(belt);
        type(w.uo_cliente.sle_codigo, "010002\n");
        type(w.pago, c.pays);
        const Value before = sales();
        const char *const questions[] = {"APARTAR", "Se lleva MARÍA GARCÍA LÓPEZ la compra y deja a deber"};
        for (int i = 0; i < c.answers.size(); ++i) answerMessage(c.answers[i], questions[i]);
        press(Key::F3);
        EXPECT_EQ(sales() != before, *c.stored != 0) << c.pays;
        if (*c.stored) {
            EXPECT_EQ(stored("concat_ws(' ', tipov_pk, venca_efectivo)"), c.stored);
            continue;
        }
        // The questions must not leave a trace in a sale that goes on: it is still an ordinary
        // one. It is then cleared, so that the next round starts with an empty counter.
        EXPECT_EQ(w.cabecera.tipov_pk, VENTA);
        answerMessage(1, "borrar");
        press(Key::F2);
    }
}

// The belt costs 24.20 and reserving begins at 50. F11 refuses with the reason, and F3 leaves out
// the question about reserving and goes straight to the debt.
TEST_F(Counter, ASaleTooSmallToBeReservedCanBeOwed) {
    kernel->f_set_descriptor(TOTAL_PARA_APARTAR, "50");
    w_ventas &w = sell();
    scan(belt);
    type(w.uo_cliente.sle_codigo, "010002\n");
    press(Key::F11);
    EXPECT_EQ(w.st_error.text(), "Para apartar una venta el importe mínimo es de 50,00 €");
    answerMessage(1, "deja a deber 24,20 €");
    press(Key::F3);
    EXPECT_EQ(stored("tipov_pk"), A_CUENTA);
}

// The third answer leaves the question about the voucher. It is neither yes nor no, so nothing is
// stored and the 24.20 still wait to be settled.
TEST_F(Counter, WhoLeavesTheQuestionForAVoucherGoesOnWithTheSale) {
    w_ventas &w = sell();
    press(Key::F8);
    keys("-1\n");
    scan(belt);
    press(Key::F7);
    press(Key::F8);
    answerMessage(3, "vale al cliente");
    press(Key::F3);
    EXPECT_EQ(sales(), 0);
    EXPECT_EQ(w.cambio.value(), Decimal("24.2"));
}

TEST_F(Counter, AReservedSaleIsPaidAsItWasAgreed) {
    w_ventas &w = reserved();
    EXPECT_TRUE(w.pago.hasFocus());
    // A reserved sale can just be paid. These keys would close it without money, park it, change
    // its customer or add an article, and after them the amount due and the number of sales are as
    // before.
    for (Key key : {Key::F3, Key::F5, Key::F6, Key::F9}) press(key);             // nothing paid, and nothing else to be done with it
    EXPECT_EQ(w.cambio.value(), Decimal("-14.2"));
    EXPECT_EQ(sales(), 1);
    type(w.pago, "14,2");
    // The amount already paid rises from 10 to 15 behind the window's back. F3 compares it,
    // refuses and reads it again, so 24.20 - 15 = 9.20 is due instead of 14.20.
    sqlca.exec("UPDATE fra_cab SET fracab_entregado = 15");      // another till takes money for it
    answerMessage(1, "Otra caja");
    press(Key::F3);
    EXPECT_EQ(sales(), 1);
    EXPECT_EQ(w.cambio.value(), Decimal("-9.2"));
    type(w.pago, "9,2");
    press(Key::F3);
    // The payment is stored as a sale of its own beside the reserved one, yet the belt leaves the
    // stock just once, from 5 to 4.
    EXPECT_EQ(sales(), 2);
    EXPECT_EQ(stock(2), 4);
}

// The returned shirt counts as a payment like the cash: 12.10 + 5 = 17.10. When the reserved sale
// is given up, all of it comes back, and with the voucher declined it is booked as money leaving
// the register.
TEST_F(Counter, GoodsThatPaidForAReservedSaleAreGivenBackInMoney) {
    w_ventas &w = sell();
    press(Key::F8);
    keys("-1\n");
    scan(shirt);
    press(Key::F7);
    press(Key::F8);
    scan(belt);                                  // he brings a shirt, and wants to fetch a belt another day
    type(w.uo_cliente.sle_codigo, "010002\n");
    type(w.pago, "5");
    answerMessage(1, "A CUENTA 5,00");
    press(Key::F11);
    drive("w_recuperar_venta_apartada", [](Window &) {
        // Queued inside the driven window, because giving up the sale asks these questions while
        // that window is still open.
        answerMessage(1, "devuelven 17,10 €");
        answerMessage(2, "vale por ese importe");
        pressAlt(Key::V);
        press(Key::Esc);
    });
    press(Key::F11);
    EXPECT_EQ(sqlca.value("SELECT cajad_importe FROM caja_det ORDER BY cajad_pk DESC LIMIT 1"), Decimal("-17.1"));
}

TEST_F(Counter, NobodyGetsBackMoreThanHePaidForAReservedSale) {
    w_ventas &w = sell();
    // Starts a return with this receipt and tells whether its lines were offered. After a refusal
    // the return is still waiting for a number, which is why Esc follows.
    const auto comesBack = [&](const QString &receipt) {
        press(Key::F8);
        keys(receipt + "\n");
        return w.dw_ventadetalle.rowCount() > 0;
    };
    scan(belt);
    type(w.uo_cliente.sle_codigo, "010002\n");
    type(w.descuento, "4,2");
    type(w.pago, "10");
    answerMessage(1, "A CUENTA 10,00");
    press(Key::F11);
    const QString reserved = stored("ven_pk").text();
    // The goods are still in the shop, so there is nothing to bring back yet. The message points
    // to the key for reserved sales.
    EXPECT_FALSE(comesBack(reserved));
    EXPECT_TRUE(w.st_error.text().contains("F11")) << w.st_error.text().toStdString();
    press(Key::Esc);

    drive("w_recuperar_venta_apartada", [](Window &) { press(Key::Enter); });
    press(Key::F11);
    type(w.pago, "10");
    press(Key::F3);
    ASSERT_TRUE(comesBack(reserved));
    press(Key::F7);
    press(Key::F8);
    // The belt costs 24.20 less 4.20, paid in two halves of 10. The return has to give 20 and not
    // the price of the article.
    EXPECT_EQ(w.cambio.value(), 20);
}

TEST_F(Counter, WhatHasComeBackOnceIsNotOfferedAgain) {
    w_ventas &w = sell();
    scanAll({belt, belt, coffee});
    press(Key::Up);
    press(Key::PadPlus);                         // three belts on two lines
    type(w.pago, "80");
    press(Key::F3);
    const QString receipt = stored("ven_pk").text();
    // Opens a return for the receipt and lists the quantities that can still come back, which is
    // empty once everything has.
    const auto offered = [&] {
        press(Key::F8);
        keys(receipt + "\n");
        QStringList lines;
        for (const Row line : w.dw_ventadetalle) lines << QString::number(line["vendet_cant"].toLong());
        return lines.join(' ');
    };
    EXPECT_EQ(offered(), "1 2 1");
    press(Key::Down);
    press(Key::F7);
    // The marked line of two stands at -2, and the plus makes it -1. The other belt has to be on
    // offer again later.
    press(Key::PadPlus);                         // one of the two
    press(Key::F8);
    // A parked return must keep the link to the receipt's lines. Without it the belt would be
    // given back, yet still be offered afterwards.
    press(Key::F5);                              // he goes to fetch the bag
    for (const Key key : {Key::F5, Key::Enter}) press(key);
    answerMessage(2);                            // no voucher
    press(Key::F3);
    EXPECT_EQ(stored("venca_importe"), Decimal("-24.2"));

    EXPECT_EQ(offered(), "1 1 1");
    for (const Key key : {Key::F7, Key::Down, Key::F7, Key::Down, Key::F7, Key::F8}) press(key);
    const long other = venta->f_ventas_cab({.tipov_pk = DEVOLUCION});            // another till has the receipt on view, too
    // Each returned line names the sold one in vendet_pk2. This row says that the coffee has
    // already come back, while the counter here still has it marked.
    sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, tdet_pk, vendet_cant, vendet_pk2)"
               " SELECT 900, ?, 1, art_pk, 1, -1, vendet_pk FROM ventas_det WHERE art_pk = 3", other);
    // Counted after the other till's return was added, so an unchanged number means that this one
    // was refused. The belts at 3 show that nothing was booked by halves either.
    const Value before = sales();
    answerMessage(2);
    answerMessage(1, "devuelto algo de esta venta");
    press(Key::F3);
    EXPECT_EQ(sales(), before);
    EXPECT_EQ(stock(2), 3);
    sqlca.exec("DELETE FROM ventas_det WHERE vendet_pk = 900");
    answerMessage(2);
    press(Key::F3);
    EXPECT_EQ(offered(), "");
    EXPECT_EQ(w.st_error.text(), "Ya se ha devuelto todo lo de la venta " + receipt);
    // Three belts were sold and all have come back, one and then two: 2 + 1 + 2 = 5.
    EXPECT_EQ(stock(2), 5);
}

TEST_F(Counter, GoodsThatAreStillOwedPayTheirDebtFirst) {
    kernel->f_set_descriptor(VENTAS_APARTADAS, "0");
    w_ventas &w = sell();
    // Each sale is two belts, 48.40. With 30 paid, 18.40 are owed; one belt back is worth 24.20,
    // which settles the debt and leaves 5.80. With 10 paid, 38.40 are owed; two belts less a new
    // shirt are worth 36.30, so 2.10 of the debt remain and the customer gets nothing.
    const struct { const char *paid; int back; const char *instead; QList<int> answers; const char *after; } cases[] = {
        // what he gets; what the register books; left to pay of the sale; and of the return
        {"30", 1, "", {2}, "5.8 -5.80 0.00 0.00"}, {"30", 1, "", {1}, "5.8 -5.80 0.00 0.00"},
        {"0", 1, "", {}, "0 0.00 24.20 0.00"}, {"10", 2, shirt, {}, "0 0.00 2.10 0.00"}, {"48,4", 2, "", {2}, "48.4 -48.40 0.00 0.00"},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(c.paid);
        type(w.uo_cliente.sle_codigo, "010002\n");
        scan(belt);
        press(Key::PadPlus);
        type(w.pago, c.paid);
        kernel->f_set_descriptor(DOCUMENTO_TRAS_VENTA, "2");
        if (*c.paid == '0') answerMessage(1, "deber");
        press(Key::F3);
        const QString sale = stored("ven_pk").text();
        kernel->f_set_descriptor(DOCUMENTO_TRAS_VENTA, "0");

        press(Key::F8);
        keys(sale + "\n");
        press(Key::F7);
        // F7 marks both belts, and the plus takes one of them out of the return.
        if (c.back == 1) press(Key::PadPlus);
        press(Key::F8);
        press(Key::F6);                          // the debt is his
        if (*c.instead) scan(c.instead);
        const QString gets = w.cambio.value().text();
        // A voucher is offered only where something is left to give, so the cases that just lower
        // a debt have no answers. Yes and no lead to the same amounts in the register.
        for (int answer : c.answers) answerMessage(answer, "vale al cliente");
        press(Key::F3);
        EXPECT_EQ(gets + ' ' + sqlca.value(
            "SELECT concat_ws(' ', cajad_importe, (SELECT fracab_importe - fracab_entregado FROM fra_cab JOIN ventas_cab sold USING"
            " (fracab_pk, fracab_alm) WHERE sold.ven_pk = ?), fracab_importe - fracab_entregado)"
            " FROM ventas_cab JOIN caja_det USING (ven_pk, venca_alm) JOIN fra_cab USING (fracab_pk, fracab_alm)"
            " ORDER BY ven_pk DESC LIMIT 1", sale).text(), c.after);
        press(Key::PageDown);
        // The stored return must show what was handed over then, and not work it out from a debt
        // that has since been settled.
        EXPECT_EQ(w.cambio.value().text(), gets);
        press(Key::F2);
    }
}

TEST_F(Counter, WhoIssuesTheDocumentsCanStayForTheNextCustomerWhoPaysInHisOwnWay) {
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'OTRA, S.L.')");
    kernel->f_set_descriptor(DOCUMENTO_TRAS_VENTA, "3");
    w_ventas &w = sell();
    // Answered once for two sales, which works because its last field is true. The second sale
    // keeps company 2, while the way and terms of payment go back to 1 and 1: those were the first
    // customer's.
    answer("w_solicitud_emp_fp_tp", str_datos_factura {2, 4, 3, true});
    for (const char *document : {"2 4 3", "2 1 1"}) {
        scan(coffee);
        type(w.uo_cliente.sle_codigo, "010002\n");
        type(w.pago, "2");
        press(Key::F3);
        EXPECT_EQ(stored("concat_ws(' ', emp_pk, forpa_pk, pag_term_pk)").text(), document);
    }
}

TEST_F(Counter, APaymentForAReservedSaleIsNoNewDebt) {
    // The limit is 15 and the first sale leaves 24.20 - 10 = 14.20 owing, just below it. After
    // another 5, 9.20 remain. Adding that to the earlier debt instead of replacing it would give
    // 23.40, and the payment would be refused.
    for (const auto &[setting, value] : {std::pair {VIGILAR_DEUDA, "1"}, {DEUDA_SIN_LIMITE, "0"}, {DEUDA_MAXIMA, "15"}})
        kernel->f_set_descriptor(setting, value);
    w_ventas &w = sell();
    scan(belt);
    type(w.uo_cliente.sle_codigo, "010002\n");
    type(w.pago, "10");
    answerMessage(1);
    press(Key::F3);
    drive("w_recuperar_venta_apartada", [](Window &) { press(Key::Enter); });
    press(Key::F11);
    type(w.pago, "5");
    answerMessage(1);
    press(Key::F3);
    EXPECT_EQ(sales(), 2);
}

// Each F7 moves the line to its next state, and all but the first cost nothing. The typed 18 has
// to be remembered meanwhile, since the article's own price is 24.20.
TEST_F(Counter, ALineGoesThroughItsStatesAndBackToItsPrice) {
    for (int setting : {TECLA_REGALO, ROTURAS, PRECIOS_LIBRES, DEFECTUOSOS}) kernel->f_set_descriptor(setting, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    w_ventas &w = sell();
    scan(belt);
    press(Key::F7, Modifiers::Ctrl);
    keys("18\n");
    const auto line = [&] { return QString("%1 %2").arg(w.dw_ventadetalle.item(1, "ventas_det_estado").text(), w.totalventa.text()); };
    QStringList seen {line()};
    for (int i = 0; i < 4; ++i) {
        press(Key::F7);
        seen << line();
    }
    EXPECT_EQ(seen, QStringList({"0 18,00", "0 0,00", "2 0,00", "3 0,00", "0 18,00"}));          // sold, a gift, defective, broken, sold
}

TEST_F(Counter, SomebodyInChargeAllowsAGift) {
    for (int setting : {REGALO_CON_ENCARGADO, TECLA_REGALO, ROTURAS, DEFECTUOSOS}) kernel->f_set_descriptor(setting, "1");
    w_ventas &w = sell();
    scan(belt);
    gv_key = 99;                                 // may not give anything away
    // A refusal from the one in charge leaves the line at its price, and the same key asks again.
    // The gift is made on the second answer.
    for (int allowed : {0, 1}) {
        answer("w_encargado", allowed);
        press(Key::F7);
        EXPECT_EQ(w.totalventa.value(), allowed ? Decimal(0) : Decimal("24.2"));
    }
}

TEST_F(Counter, TheDrawerOpensForTheCashiersIdentityNumberWhichNobodySees) {
    const QString before = installationFolder();
    setInstallationFolder(folder.path());
    iniWrite(fconfig, "Ticket", "Puerto", "port");
    // Opening the drawer means sending this file to the port. The port is a plain name in the
    // temporary folder here, so its existence shows that the drawer was opened.
    TextFile("cash.dat", TextFile::Replace, TextFile::Raw).write("open");
    gv_key = 2;                                  // 11111111H
    w_ventas &w = sell();
    // The number has eight digits. One too few and one too many come first, as the port's file
    // would remain once written. Enter has to begin the count anew, or the last attempt would
    // carry the digits of the others. Keys from both rows count.
    for (const int digits : {7, 9, 8}) {
        EXPECT_FALSE(fileExists("port"));
        for (int i = 0; i < digits; ++i) press(i % 2 ? Key::D1 : Key::Pad1, Modifiers::Ctrl);
        press(Key::Enter, Modifiers::Ctrl);
        EXPECT_EQ(w.sle_oculta.text(), "");
    }
    EXPECT_TRUE(fileExists("port"));
    setInstallationFolder(before);
}

TEST_F(Counter, LooksThroughStoredSales) {
    w_ventas &w = sell();
    for (const char *article : {shirt, belt}) {
        scan(article);
        type(w.pago, "50");
        press(Key::F3);
    }
    press(Key::PageDown);
    EXPECT_TRUE(w.ib_readonly());
    EXPECT_EQ(w.totalventa.value(), Decimal("24.2"));
    EXPECT_EQ(w.cambio.value(), 0);
    press(Key::PageDown);
    EXPECT_EQ(w.totalventa.value(), Decimal("12.1"));
    press(Key::PageDown);                        // there is none before
    EXPECT_EQ(w.totalventa.value(), Decimal("12.1"));
    press(Key::F3);
    press(Key::F11);
    // The two sales printed one paper each, and looking at a stored sale adds one.
    EXPECT_EQ(papers(), 3);
    press(Key::F2);
    EXPECT_FALSE(w.ib_readonly());
    scan(coffee);
    // Enter takes the default answer, which keeps the sale: the coffee is still there, and nothing
    // was stored.
    drive("message", [](Window &) { press(Key::Enter); });       // the sale at hand isn't given up for a look
    press(Key::PageDown);
    EXPECT_EQ(w.totalventa.value(), Decimal("1.1"));
    EXPECT_EQ(sales(), 2);
    answerMessage(1);
    press(Key::F2);
    // Stored while the counter is open, so PageDown has to ask the database for the latest entry
    // and can't go by the sales it closed itself. Money paid out shows as a negative total.
    ASSERT_TRUE(sqlca.save([] { return venta->f_gasto(30, "FACTURA 7"); }));     // paid from another window
    press(Key::PageDown);
    EXPECT_EQ(w.totalventa.value(), -30);
}

// The payment of 14.20 settled a sale of 24.20 that had 10 paid before. Set against the full price
// or against nothing, it would show an amount missing or change to give; it has to show 0.
TEST_F(Counter, GivesNoChangeForAPaymentThatIsLookedAt) {
    w_ventas &w = reserved();
    type(w.pago, "14,2");
    press(Key::F3);
    press(Key::PageDown);
    EXPECT_EQ(w.pago.value(), Decimal("14.2"));
    EXPECT_EQ(w.cambio.value(), 0);
}

TEST_F(Counter, ARefusedSaleUsesUpNoNumber) {
    w_ventas &w = sell();
    for (const bool closed : {false, true, false}) {
        sqlca.exec("UPDATE cajas_cab SET cajac_horac = ?", closed ? Value("20:00") : Value());
        // The refused sale keeps its coffee, so the third round doesn't scan another one.
        if (w.dw_ventadetalle.rowCount() == 0) scan(coffee);
        type(w.pago, "2");
        if (closed) {
            answerMessage(1, "No hay ninguna caja abierta");
            answer("w_abrircaja");
        }
        press(Key::F3);
        // Goes back to the first register, whatever the refused attempt has left here.
        gi_numcaja = 1;
    }
    // Two sales were stored with a refusal between them, and their numbers follow one another. A
    // number taken before the check would leave a gap.
    EXPECT_EQ(sqlca.value("SELECT max(ven_pk) - min(ven_pk) FROM ventas_cab"), 1);
}

TEST_F(Counter, SaysWhatItsKeysDoAlsoOnceItIsTranslatedAgain) {
    w_ventas &w = sell();
    scan(coffee);
    // Translating puts the key's name in front of the caption. A second pass starts from a caption
    // that already has it, and must not add it twice.
    for (int times = 0; times < 2; ++times) idioma->f_formatear(w);
    EXPECT_EQ(w.cb_posponer.text(), " F5   Posponer Venta");
    EXPECT_EQ(w.pb_aparte.text(), "F11  Apartar Venta");
}

TEST_F(Counter, FreePricesStayForTheSaleThatNeedsThem) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "hash");
    w_ventas &w = sell();
    scan(belt);
    answer("w_cambiar_descuento", 0);
    // Refused, so no cell opens and the focus goes back to the box for codes, where the next scan
    // is expected.
    press(Key::F7, Modifiers::Ctrl);
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    answer("w_cambiar_descuento", 1);
    press(Key::F7, Modifiers::Ctrl);
    keys("20\t10\n");
    // 20 less 10 % is 18. From here on the prices are open for this sale, and the next Ctrl+F7 has
    // no answer queued.
    EXPECT_EQ(w.totalventa.value(), 18);
    press(Key::F7, Modifiers::Ctrl);
    keys("5");
    // While a price is being typed, Esc gives up the typing. Taking the line off, as it does
    // elsewhere, would lose the belt.
    press(Key::Esc);
    EXPECT_EQ(w.totalventa.value(), 18) << "the line stays, and its price";
    scan(shirt);
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 2) << "scanning goes on";
}

TEST_F(Counter, ThePasswordGuardsTheDiscountOnTheWholeSaleToo) {
    kernel->f_set_descriptor(CLAVE_PRECIOS, "hash");
    w_ventas &w = sell();
    scan(belt);
    type(w.pago, "30");
    type(w.descuento, "4,2");
    answer("w_cambiar_descuento", 0);
    // The password is asked when the sale is closed. Refused, the discount is dropped and the
    // change falls from 10 to 30 - 24.20 = 5.80; the sale has to stay open, so that the cashier
    // sees the new amount first.
    press(Key::F3);                              // he has told the customer another amount
    EXPECT_EQ(sales(), 0);
    EXPECT_EQ(w.cambio.value(), Decimal("5.8"));
    type(w.descuento, "4,2");
    answer("w_cambiar_descuento", 1);
    press(Key::F5);
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 0);
    // The permission was given before parking and is parked with the sale, so no further answer is
    // queued for this F3.
    for (Key key : {Key::F5, Key::Enter}) press(key);            // and what was allowed stays
    press(Key::F3);
    EXPECT_EQ(stored("venca_dto"), Decimal("4.2"));
}

TEST_F(Counter, MoneyTypedAsADiscountGivesNothingAway) {
    w_ventas &w = sell();
    scan(shirt);
    // Two tabs lead to the discount, where a cashier may believe to be typing the cash. Taken as
    // it stands, 20 would make the shirt of 12.10 free; F3 refuses it, and the discount is
    // emptied.
    keys("\t\t20");                             // the next box but one
    ASSERT_TRUE(w.descuento.hasFocus());
    press(Key::F3);
    EXPECT_EQ(sales(), 0);
    EXPECT_EQ(w.st_error.text(), "Se pueden descontar 12,10 € como máximo.");
    EXPECT_EQ(w.cambio.value(), Decimal("-12.1"));
    press(Key::Esc);

    type(w.descuento, "20");                     // before the goods
    scan(shirt);
    // A discount may come before the goods, so one that is too large for the lines so far has to
    // stay as it was typed. The limit is checked at F3.
    EXPECT_EQ(w.descuento.value(), 20);
    press(Key::F3);
    EXPECT_EQ(sales(), 0);
    type(w.descuento, "2,1");
    type(w.pago, "10");
    press(Key::F3);
    EXPECT_EQ(stored("venca_dto"), Decimal("2.1"));
}

TEST_F(Counter, ADiscountOfOneHundredPercentIsAGift) {
    kernel->f_set_descriptor(PRECIOS_LIBRES, "1");
    kernel->f_set_descriptor(CLAVE_PRECIOS, "");
    w_ventas &w = sell();
    gv_key = 99;                                 // may not give anything away
    // There are two ways to 100 %: an amount off the whole sale and a percentage on the line. Both
    // count as a gift, so a user without the right can't close either, and needs somebody in
    // charge where the setting provides for one.
    for (const bool whole : {true, false}) {
        const Value before = sales();
        scan(belt);
        if (whole) type(w.descuento, "24,2");
        else {
            press(Key::F7, Modifiers::Ctrl);
            keys("\t100\n");
        }
        kernel->f_set_descriptor(REGALO_CON_ENCARGADO, "0");
        press(Key::F3);
        EXPECT_EQ(sales(), before);
        kernel->f_set_descriptor(REGALO_CON_ENCARGADO, "1");
        answer("w_encargado", 1);
        press(Key::F3);
        EXPECT_NE(sales(), before);
    }
}

TEST_F(Counter, APriceOfZeroIsAGiftUnlessTheArticleCostsNothing) {
    for (const auto &[setting, value] : {std::pair {PRECIOS_LIBRES, "1"}, {CLAVE_PRECIOS, ""}, {REGALO_CON_ENCARGADO, "0"},
                                         {VENTAS_EN_ESPERA, "1"}}) kernel->f_set_descriptor(setting, value);
    w_ventas &w = sell();
    gv_key = 99;                                 // may not give anything away
    const Value before = sales();
    scan(belt);
    press(Key::F7, Modifiers::Ctrl);
    keys("0\n");
    // A typed price of 0 is a gift under another name, and F3 refuses it. Parking must not wash
    // this off, so it is tried again after the sale has been taken up.
    press(Key::F3);
    EXPECT_EQ(sales(), before);
    for (const Key key : {Key::F5, Key::F5, Key::Enter, Key::F3}) press(key);    // parked and taken up again
    EXPECT_EQ(w.totalventa.value(), 0);
    EXPECT_EQ(sales(), before);
    // Now the article itself costs nothing. The 0 on the line agrees with its price, gives nothing
    // away and can be sold by this user.
    sqlca.exec("UPDATE articulos SET art_pvp = 0, art_precio = 0");
    press(Key::F3);
    EXPECT_NE(sales(), before);
}

TEST_F(Counter, PricesFollowTheCustomerAlsoOfAStoredSale) {
    w_ventas &w = sell();
    scan(belt);
    // The prices on the counter are worked out anew for the customer, and the surcharge adds 1.04
    // to the belt's 24.20.
    type(w.uo_cliente.sle_codigo, "010003\n");  // pays the surcharge
    EXPECT_EQ(w.totalventa.value(), Decimal("25.24"));
    EXPECT_TRUE(w.sle_oculta.hasFocus());
    type(w.pago, "30");
    press(Key::F3);
    press(Key::PageDown);

    answer("w_buscacliente", "010002");
    // With this answer the stored sale takes on the new customer's prices. The surcharge falls
    // away, which is the -1.04 that the message asks to settle. The sale stays one that is just
    // looked at.
    answer("w_cambio_cliente", 2);
    answerMessage(1, "-1,04 €");
    click(w.pb_cambiar_cliente);
    EXPECT_EQ(w.totalventa.value(), Decimal("24.2"));
    EXPECT_EQ(w.cabecera.cliente, (ShopKey {2, 1}));
    EXPECT_TRUE(w.ib_readonly());
}

TEST_F(Counter, APackCostsEverybodyWhatItsBarcodeSays) {
    kernel->f_set_descriptor(VARIOS_CODIGOS, "1");
    kernel->f_set_descriptor(REGLAS_DE_MARGEN, "0");
    sqlca.exec("UPDATE tipo_cliente SET tcli_dto = 50");
    sqlca.exec("UPDATE clientes SET tcli_pk = if(cli_pk = 2, 1, NULL)");
    sqlca.exec("INSERT INTO cod_barras (cod_pk, art_pk, cod_barra, cod_precio, cod_desc) VALUES"
               " (7, 3, '8400000000017', 3, 'CAFÉ, PACK DE 3'), (8, 3, '8400000000024', NULL, '')");
    w_ventas &w = sell();
    scanAll({"8400000000017", "8400000000024"});
    // The first code has a price of its own, 3 for the pack; the second has none and takes the
    // article's 1.10.
    EXPECT_EQ(w.totalventa.value(), Decimal("4.1"));
    type(w.uo_cliente.sle_codigo, "010002\n");
    // Half price for this kind of customer applies to the article and not to the pack: 3 + 0.55 =
    // 3.55.
    EXPECT_EQ(w.totalventa.value(), Decimal("3.55"));
    // Called directly to turn the line into a gift, and called again below to turn it back. In
    // between the sale is parked, so the pack's name and its price of 3 have to come back from
    // what was stored.
    cal->regalo(w.dw_ventadetalle.row(1));
    for (Key key : {Key::F5, Key::F5, Key::Enter}) press(key);
    EXPECT_EQ(w.dw_ventadetalle.item(1, "articulos_art_desc"), "CAFÉ, PACK DE 3");
    cal->regalo(w.dw_ventadetalle.row(1));
    type(w.uo_cliente.sle_codigo, "010001\n");
    EXPECT_EQ(w.totalventa.value(), Decimal("4.1"));

    type(w.pago, "5");
    press(Key::F3);
    press(Key::PageDown);
    answer("w_buscacliente", "010002");
    answer("w_cambio_cliente", 2);
    // The pack doesn't change for the new customer, so the difference is just the half of the
    // single coffee.
    answerMessage(1, "-0,55 €");
    click(w.pb_cambiar_cliente);
    EXPECT_EQ(w.totalventa.value(), Decimal("3.55"));
}

TEST_F(Counter, APriceOfHisOwnThatWasLeftEmptyIsThatOfTheOthers) {
    for (const int setting : {VARIAS_TARIFAS, PRECIOS_POR_CLIENTE}) kernel->f_set_descriptor(setting, "1");
    // The article has no prices yet when the customer's own price is added, so that one is saved
    // empty. Its general price is filled in afterwards.
    sqlca.exec("UPDATE articulos SET art_precio = NULL, art_pvp = NULL, art_pvp2 = NULL WHERE art_pk = 2");
    auto &file = start<w_articulos>();
    click(file.dw_listaarticulos, file.dw_listaarticulos.find("art_pk = 2"));
    answer("w_buscacliente", "010002");
    click(file.tabpage_5.pb_1);
    click(file.cb_guardar);
    edit(file.dw_articulo, 1, "art_pvp", "24,20");
    click(file.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT count(*) FROM tarifas WHERE art_pk = 2 AND tari_pvp IS NULL"), 1);

    w_ventas &w = sell();
    type(w.uo_cliente.sle_codigo, "010002\n");
    scan(belt);
    // The empty price of this customer must not count as 0; the article's 24.20 takes its place.
    EXPECT_EQ(w.totalventa.value(), Decimal("24.2"));
}

TEST_F(Counter, LooksAtAStoredSaleWithoutChangingIt) {
    w_ventas &w = sell();
    scan(coffee);
    type(w.pago, "2");
    press(Key::F3);
    press(Key::PageDown);
    // F6 would choose a customer. On a stored sale it has to do nothing, and the buttons beside
    // the customer are locked; changing him goes through its own button, which also asks about the
    // prices.
    press(Key::F6);
    EXPECT_FALSE(w.uo_cliente.cb_buscar.enabled() || w.uo_cliente.cb_1.enabled());
    EXPECT_TRUE(w.pb_cambiar_cliente.enabled());
}

// A scan that no article matches may be meant for the box it fell into, such as a serial number in
// the note. It is put behind the text already there, and not into the box for codes.
TEST_F(Counter, WhatNoArticleHasStaysWhereItWasScanned) {
    w_ventas &w = sell();
    scan(coffee);
    type(w.mle_1, "SERIE ");
    scan("SN123456789");
    EXPECT_EQ(w.mle_1.text(), "SERIE SN123456789");
    EXPECT_EQ(w.sle_oculta.text(), "");
    type(w.pago, "2");
    press(Key::F3);
    press(Key::F8);
    scan(coffee);                                // where a receipt's number is expected
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
    EXPECT_EQ(w.cabecera.tipov_pk, VENTA);
}

TEST_F(Counter, TakesLinesFromOutsideQuietly) {
    auto &w = sell();
    w.pago.setFocus();
    // Lines can be added by a call as well. An unknown code is reported by the result alone: no
    // line, no message and no change of focus.
    EXPECT_FALSE(w.f_ref_externa("1234567890123", 1));
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 0);
    for (const char *quantity : {"2", "0.5"}) EXPECT_TRUE(w.f_ref_externa(belt, Decimal(quantity)));
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 2);
    // Two belts and a half make 2.5 × 24.20 = 60.50.
    EXPECT_EQ(w.totalventa.amount(), Decimal("60.5"));
    EXPECT_TRUE(w.pago.hasFocus());
    EXPECT_FALSE(w.st_error.visible());
}

TEST(TypedCode, IsAQuantityAndAnArticleInItsSize) {
    nvo_ref code;
    EXPECT_FALSE(code.init("040001200000"));
    // The last 13 characters are two for the size, five for the reference and six for the colour,
    // and what stands before them is the quantity. "30400012000001" is 3, 04, 00012 and 000001.
    // Parts that aren't numbers count as 0, as the x in front or the size "0X".
    const struct { const char *typed; long quantity, size; const char *reference; long colour; } cases[] = {
        {"30400012000001", 3, 4, "00012", 1}, {"0400012000001", 0, 4, "00012", 1}, {"x0400012000001", 0, 4, "00012", 1},
        {"120XABCDE00000Y", 12, 0, "ABCDE", 0}};
    for (const auto &c : cases) {
        EXPECT_TRUE(code.init(c.typed));
        // A refused code must leave the parts of the last good one in place; the lines below read
        // them after this call.
        EXPECT_FALSE(code.init("12"));
        EXPECT_EQ(code.getcantidad(), c.quantity) << c.typed;
        EXPECT_EQ(code.gettalla(), c.size) << c.typed;
        EXPECT_EQ(code.getref(), c.reference);
        EXPECT_EQ(code.getcolor(), c.colour) << c.typed;
    }
}

TEST_F(Counter, ACodeThatIsTooShortIsTypedAgain) {
    w_ventas &w = sell();
    type(w.sle_refe, "2\n");
    EXPECT_TRUE(w.st_error.text().contains("No se encuentra ningún artículo")) << qPrintable(w.st_error.text());
    // The box keeps the focus after a refusal, so the code can be typed again at once. Had the
    // focus moved on, the digits would have gone into the next box.
    keys("00002\n");                             // and doesn't become a discount
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
    EXPECT_EQ(w.descuento.amount(), 0);
}

TEST_F(Counter, ACodeKeepsItsHyphen) {
    sqlca.exec("UPDATE articulos SET art_ref = 'CAM-1000' WHERE art_pk = 1");
    w_ventas &w = sell();
    for (SingleLineEdit *box : {&w.sle_oculta, &w.sle_refe}) {
        box->setFocus();
        scan("CAM-1000");
    }
    keys("CAM");
    // With text in the box the minus is a character of the code. With the box empty it takes a
    // piece off the current line.
    press(Key::PadMinus);
    keys("1000\n");
    ASSERT_EQ(w.dw_ventadetalle.rowCount(), 3);
    press(Key::Minus);                           // one piece is the least
    keys("3-\n");                                // and with a quantity it is none
    scan(coffee);
    EXPECT_EQ(w.dw_ventadetalle.current()["vendet_cant"], 3);
    // A quantity may end in a hyphen, as "3-" did, but a number after it makes the whole a
    // reference. The coffee scanned next is a single one, and not 1020 or 3.
    keys("1020-3\n");                            // a reference that no article has isn't a quantity either
    scan(coffee);
    EXPECT_EQ(w.dw_ventadetalle.current()["vendet_cant"], 1);
}

TEST_F(Counter, AParkedSaleSaysSinceWhenItWaits) {
    w_ventas &w = sell();
    scan(belt);
    press(Key::F5);
    const QDate day = QDate::currentDate().addDays(-3);
    // Moves the parked sale three days back, counted from today, so that the days shown don't
    // depend on when the test runs.
    sqlca.exec("UPDATE ventas_temp SET vente_fecha = ?, vente_hora = '10:30'", day);
    press(Key::F5);
    press(Key::Enter);
    EXPECT_EQ(w.d_fecha.text(), day.toString("dd/MM/yyyy") + " 10:30");
    EXPECT_EQ(w.d_dias.text(), "3");
}

TEST_F(Counter, KindsOfSaleAreCalledWhatTheShopCallsThem) {
    sqlca.exec("UPDATE tipo_venta SET tipov_desc = 'MOSTRADOR' WHERE tipov_pk = 1");
    w_ventas &w = sell();
    EXPECT_EQ(w.st_1.text(), "MOSTRADOR");
    gl_idioma = 2;
    // After the change of language F2 begins a new sale, which reads the names again. The one that
    // the shop has altered stays, while the return, which it hasn't, appears in the new language.
    idioma->f_init(2);
    press(Key::F2);
    EXPECT_EQ(w.st_1.text(), "MOSTRADOR");
    press(Key::F8);
    EXPECT_EQ(w.st_1.text(), "RETURN") << "as it came";
}

TEST_F(Counter, AReceiptForAPaymentLeadsToTheSaleThatWasPaid) {
    w_ventas &w = reserved();
    type(w.pago, "14,2");
    press(Key::F3);
    press(Key::F8);
    // The last document is the payment of 14.20, which has no goods of its own to return. Its
    // number has to lead on to the reserved sale, whose belt is the one line offered.
    keys(stored("ven_pk").text() + "\n");
    EXPECT_EQ(w.dw_ventadetalle.rowCount(), 1);
}
