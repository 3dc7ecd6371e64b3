/*
 * Checks how a register session ends: by the full count, by the short one and by partial closings
 * that leave it open. The fixture books a small day whose sums are known, the windows are driven
 * by keyboard, and stored() puts what the database holds into one line to compare. A closing
 * carries the total it was counted against, so sales or closings at another till in between are
 * noticed. Further tests compare the same figures in the windows and on the printed sheets, and
 * one uses a second process to check the waiting between two tills.
 */
#include "datawindow/pages.h"
#include "shop.h"
#include "zoqcaja/w_cerrarcaja.h"
#include "zoqcaja/w_cerrarcajax.h"
#include "zoqcaja/w_pre_cerrarcaja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/counter/w_ventas.h"
#include <sys/wait.h>
#include <unistd.h>

/// A day of which 100 + 300 + 20 - 10 - 50 has to lie in the drawer and 105 to stand on the card terminal.
class Session : public testing::Test {
protected:
    void SetUp() override {
        kernel->f_set_descriptor(TALLAS, "0");
        // Drawer: 100 of change + 300 + 20 - 10 - 50 taken out = 360. Card: 100 + 5 = 105.
        // Together 465 is the esperado that the tests pass to f_cerrarcaja.
        const str_ventas_cab sales[] = {
            {.importe = 400, .efectivo = 300, .tarjeta = 100},
            {.tipov_pk = A_CUENTA, .efectivo = 20, .tarjeta = 5},
            {.tipov_pk = GASTO, .importe = -10, .efectivo = -10, .obs = "TINTA"},
        };
        for (const str_ventas_cab &sale : sales) sell(sale);
        // Gives the first sale a line of 3 pieces, which the window of partial closings shows when
        // that sale is clicked. The other sales have no lines.
        sqlca.exec("INSERT INTO ventas_det (vendet_pk, ven_pk, venca_alm, art_pk, vendet_cant) SELECT 9001, min(ven_pk), 1, 2, 3"
                   " FROM ventas_cab");
        gnvo_caja->f_retirada(50);
    }
    static void sell(const str_ventas_cab &sale) { ASSERT_TRUE(gnvo_caja->f_apuntecaja({venta->f_ventas_cab(sale), 1})); }
    static QString stored() {
        // concat_ws leaves out NULL, so an open session without a count shrinks to "open" and its
        // lines. Lines of sales are excluded; what remains are those for opening and closing, as
        // type:amount. group_concat also skips a line whose amount is NULL.
        return sqlca.value("SELECT concat_ws(' ', if(cajac_horac IS NULL, 'open', 'closed'), usu_usu_pk, cajac_remanente, cajac_tarjeta,"
                           " cajac_descuadre, (SELECT group_concat(tipooc_pk, ':', cajad_importe ORDER BY cajad_pk) FROM caja_det"
                           " WHERE cajac_pk = 1 AND ven_pk IS NULL))"
                           " FROM cajas_cab WHERE cajac_pk = 1 AND cajac_alm = 1");
    }
    static inline const QString stillOpen = "open 1:100.00";
    static void without(const char *permission) {
        sqlca.exec("DELETE FROM perm_perf WHERE per_pk = (SELECT per_pk FROM permisos WHERE per_nombre = ?)", permission);
    }
};

TEST_F(Session, IsClosedByKeyboardWithWhatWasCounted) {
    start<w_ventas>();
    auto &w = start<w_cerrarcaja>();
    EXPECT_EQ(w.sle_total.value(), 300);
    EXPECT_EQ(w.em_tarjeta.value(), 100);
    // 359.50 + 105 = 464.50 against 465 expected gives the difference of -0.5. Answering 2 to the
    // question about it must store nothing and leave the sales window open.
    keys("359,50\n105\n");
    EXPECT_EQ(w.sle_descuadre.value(), Decimal("-0.5"));
    answerMessage(2, "no cuadra");
    press(Key::Enter);
    EXPECT_EQ(stored(), stillOpen);
    EXPECT_TRUE(opened<w_ventas>());

    type(w.sle_remanente, "360");
    answerMessage(2, "imprimir");
    press(Key::F1);
    // Type 2 is the closing line. Here it holds 0.00, while the short count in w_pre_cerrarcaja
    // writes a sum into it.
    EXPECT_EQ(stored(), "closed 1 360.00 105.00 0.00 1:100.00,2:0.00");
    EXPECT_FALSE(opened<w_cerrarcaja>());
    EXPECT_FALSE(opened<w_ventas>());
    EXPECT_EQ(gi_numcaja, 0);
}

TEST_F(Session, IsClosedOnceAndWithEverythingThatWasSold) {
    auto &w = start<w_cerrarcaja>();
    const str_cierre count {.efectivo = 360, .tarjeta = 105, .esperado = 465, .usuario = 1};
    sell({.importe = 7, .efectivo = 7});         // at another till of the same register
    // The count was made against 465, but with the 7 just sold 472 are expected. f_cerrarcaja
    // compares both and refuses with 11961, so no sale is left out of the count unnoticed.
    EXPECT_EQ(gnvo_caja->f_cerrarcaja(1, count), 11961);
    EXPECT_EQ(stored(), stillOpen);
    w.activate();
    EXPECT_EQ(w.sle_total.value(), 307);

    // Closed elsewhere while the window is open: F1 may only report it and must not write this
    // till's user or count over the closed session.
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00' WHERE cajac_pk = 1");
    answerMessage(1, "ya está cerrada");
    press(Key::F1);
    EXPECT_EQ(stored(), "closed 1:100.00");
}

TEST_F(Session, IsNotClosedByTheQuestionAboutTheOneBefore) {
    start<w_cerrarcaja>();
    keys("300\n");
    const Decimal expected = gnvo_caja->f_resumencaja({gi_numcaja, 1}).total();
    long next = 0;
    // The handler runs while the question about the difference is on screen. The new session
    // begins with exactly the total of the old one, so comparing totals can't tell them apart; the
    // closing has to stick to the session that was asked about.
    drive("message", [&](Window &) {             // another till ends this session, and begins one with as much in the drawer
        ASSERT_EQ(gnvo_caja->f_cerrarcaja(gi_numcaja, {.efectivo = expected, .esperado = expected, .usuario = 1}), 0);
        ASSERT_EQ(gnvo_caja->f_abrircaja(expected), 0);
        next = gi_numcaja;
        press(Key::Enter);
    });
    answerMessage(1, "ya está cerrada");
    press(Key::F1);
    EXPECT_EQ(sqlca.value("SELECT cajac_pk FROM cajas_cab WHERE cajac_horac IS NULL"), next);
}

TEST_F(Session, KeepsWhatWasCountedWhenAnotherTillHasBegunTheNext) {
    auto &w = start<w_cerrarcaja>();
    keys("360\n105\n");
    const long counted = gi_numcaja;
    ASSERT_EQ(gnvo_caja->f_cerrarcaja(counted, {.efectivo = 360, .tarjeta = 105, .esperado = 465, .usuario = 1}), 0);
    ASSERT_EQ(gnvo_caja->f_abrircaja(0), 0);
    // f_abrircaja has moved gi_numcaja on to the new session; putting the old number back makes
    // this till as outdated as it would be in the shop.
    const long next = std::exchange(gi_numcaja, counted);
    answerMessage(1, "ya está cerrada");
    press(Key::F1);
    EXPECT_EQ(sqlca.value("SELECT cajac_pk FROM cajas_cab WHERE cajac_horac IS NULL"), next);
    // The 360 belonged to the session that has ended, so the box is emptied rather than offered as
    // the count of the next one.
    EXPECT_EQ(w.sle_remanente.value(), 0);

    gi_numcaja = counted;
    // A partial closing with an outdated session number is refused, because its count belongs to a
    // drawer that is gone. A withdrawal and an expense are real money now and go into the session
    // that is open instead.
    EXPECT_EQ(gnvo_caja->f_cierre_parcial(-5), CAJA_YA_CERRADA);
    EXPECT_TRUE(gnvo_caja->f_retirada(20));
    EXPECT_EQ(gnvo_caja->f_resumencaja({next, 1}).retirada, 20);
    // Made outdated once more, so that the expense has to find the open session by itself as well.
    gi_numcaja = counted;
    EXPECT_EQ(venta->f_gasto(8, "Taxi"), 0);
    EXPECT_EQ(gnvo_caja->f_resumencaja({next, 1}).gastos, 8);
}

TEST_F(Session, StaysInSightWhileItsSheetIsPrinted) {
    auto &w = start<w_cerrarcaja>();
    keys("360\n105\n");
    ASSERT_EQ(gnvo_caja->f_cerrarcaja(1, {.efectivo = 360, .tarjeta = 105, .esperado = 465, .usuario = 1}), 0);
    gi_numcaja = 0;
    // Activating the window normally reads the figures again. With no session open it has to keep
    // those of the closed one, or the sheet would be printed beside empty boxes.
    w.activate();
    EXPECT_EQ(w.sle_total.value(), 300);
    EXPECT_EQ(w.sle_descuadre.value(), 0);
}

TEST_F(Session, IsClosedBySomebodyWhoMay) {
    without("cier_caja");
    auto &w = start<w_cerrarcaja>();
    type(w.sle_remanente, "360\n105\n");
    kernel->f_set_descriptor(CIERRE_CON_ENCARGADO, "1");
    // An answer of 0 from w_encargado means that nobody authorised it, and the session stays open.
    // With 2 it is closed and that user, not the one at the till, is stored in it.
    answer("w_encargado", 0);
    press(Key::F1);
    EXPECT_EQ(stored(), stillOpen);
    answer("w_encargado", 2);
    answerMessage(2, "imprimir");
    press(Key::F1);
    EXPECT_EQ(stored(), "closed 2 360.00 105.00 0.00 1:100.00,2:0.00");
}

TEST_F(Session, IsNotClosedOverASaleInProgress) {
    start<w_ventas>();
    scan("2000000000022");
    auto &w = start<w_cerrarcaja>();
    type(w.sle_remanente, "360\n105\n");
    answerMessage(2, "venta en curso");
    press(Key::F1);
    EXPECT_EQ(stored(), stillOpen);
    EXPECT_EQ(opened<w_ventas>()->dw_ventadetalle.rowCount(), 1);
}

TEST_F(Session, IsClosedByTheShortCountAndLookedAtAfterwards) {
    auto &count = start<w_pre_cerrarcaja>();
    EXPECT_EQ(count.em_2.value(), 105);
    keys("355\n");
    // The question repeats the amount, so that a slip can be noticed; answering 2 goes back to the
    // count without storing anything.
    answerMessage(2, "355,00");
    press(Key::Enter);
    EXPECT_EQ(stored(), stillOpen);
    answerMessage(1, "355,00");
    answerMessage(2, "imprimir");
    press(Key::Enter);
    // 355 counted against 360 leaves -5. The closing line holds 360, which is 355 + 105 counted
    // less the 100 of change.
    EXPECT_EQ(stored(), "closed 1 355.00 105.00 -5.00 1:100.00,2:360.00");

    auto *w = opened<w_cerrarcaja>();
    ASSERT_TRUE(w);
    EXPECT_EQ(w->sle_descuadre.value(), -5);
    press(Key::F1);                              // there is nothing left to close
    // The opening, three sales and the closing. F1 must not have added another line, and no
    // message is queued for it.
    EXPECT_EQ(w->dw_detalle.rowCount(), 5);
    press(Key::Esc);
    EXPECT_FALSE(opened<w_cerrarcaja>());
}

TEST_F(Session, LacksNothingThatWasPaidByCardWhileTheDrawerWasCounted) {
    auto &count = start<w_pre_cerrarcaja>();
    keys("360\n");
    sell({.importe = 7, .tarjeta = 7});          // at another till
    answerMessage(1, "360,00");
    // The card total was filled in when the window opened, as 105. The closing stops to tell of
    // the change, puts 112 into the box and wants to be confirmed again, so the two confirmations
    // are both needed.
    answerMessage(1, "mientras contaba");
    press(Key::Enter);
    EXPECT_EQ(count.em_2.value(), 112);
    answerMessage(1, "360,00");
    answerMessage(2, "imprimir");
    press(Key::Enter);
    EXPECT_EQ(stored(), "closed 1 360.00 112.00 0.00 1:100.00,2:372.00");
}

TEST_F(Session, TellsOfReopenedTicketsBeforeItSpeaksOfADifference) {
    // Nobody has paid the second
    sqlca.exec("INSERT INTO ventas_temp (ven_pk2, tipov_pk, vente_efectivo) VALUES (1, 901, 12.1), (2, 902, 0)");
    start<w_cerrarcaja>();
    // Only the ticket with money on it counts, so the message speaks of 1 although two rows are
    // stored. It comes first, because an open ticket may explain the difference that is asked
    // about next.
    answerMessage(1, "Hay 1 tickets");
    answerMessage(2, "no cuadra");
    press(Key::F1);
    EXPECT_EQ(stored(), stillOpen);
}

TEST_F(Session, OfANightEndsOnTheNextDay) {
    sqlca.exec("UPDATE cajas_cab SET cajac_fecha = '2026-12-31' WHERE cajac_pk = 1");
    sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, tipooc_pk, cajad_fecha) VALUES (9001, 1, 1, 2, '2027-01-01')");
    for (const auto papel : {nvo_caja::Listado, nvo_caja::Ticket}) {
        DataStore sheet;
        gnvo_caja->f_hoja_cierre(sheet, {1, 1}, papel);
        // The receipt keeps its dates in a nested report, the full page has them at the top level.
        // The second date is that of the last line, not that of the session.
        DataStore &body = papel == nvo_caja::Ticket ? sheet.child("dw_1") : sheet;
        EXPECT_EQ(body.get("t_fecha1.text").text() + ' ' + body.get("t_fecha2.text").text(), "31/12/2026 01/01/2027");
    }
}

TEST_F(Session, IsCutIntoSectionsByPartialClosings) {
    start<w_pre_cerrarcaja_x>();
    keys("350");
    answerMessage(1, "350,00");
    press(Key::Enter);
    auto *counted = opened<w_cerrarcajax>();
    ASSERT_TRUE(counted);
    EXPECT_FALSE(counted->cb_cerrarcaja.enabled());
    press(Key::Esc);
    sell({.importe = 7, .efectivo = 7});
    start<w_cerrarcajax>();
    answerMessage(2, "imprimir");
    press(Key::F1);
    sell({.importe = 8, .efectivo = 8});
    // The first partial closing stores 360 - 350 = 10 as what was missing. The second one was made
    // without a count, so its amount is NULL and group_concat leaves it out.
    EXPECT_EQ(stored(), "open 1:100.00,8:10.00");

    auto &w = start<w_cerrarcajax>();
    QStringList sections;
    for (const Row line : w.dw_detalle) sections << line["compute_2"].text();
    // The line of a partial closing still belongs to the section it ends: opening, three sales and
    // the first closing are section 1, the sale of 7 and the second closing section 2, the sale of
    // 8 section 3.
    EXPECT_EQ(sections.join(' '), "1 1 1 1 1 2 2 3");
    click(w.dw_detalle, 2);
    ASSERT_EQ(w.dw_venta.rowCount(), 1);
    EXPECT_EQ(w.dw_venta.item(1, "vendet_cant"), 3);
    click(w.dw_detalle, 5);                      // sold nothing
    EXPECT_EQ(w.dw_venta.rowCount(), 0);

    for (const auto papel : {nvo_caja::Listado, nvo_caja::Ticket}) {
        DataStore sheet;
        gnvo_caja->f_hoja_cierrex(sheet, {1, 1}, papel);
        DataStore &lines = sheet.child("dw_listado1");
        EXPECT_EQ(lines.item(5, "compute_4"), 500);              // 100 + 400 - 10 + what was missing
        EXPECT_EQ(lines.item(8, "compute_12"), 3);
        EXPECT_EQ(sheet.child("dw_listado").rowCount(), 1);
    }
    const auto length = [](const char *form) {   // of the receipt, in millimetres
        kernel->f_set_descriptor(CIERRE_PARCIAL_LARGO, form);
        DataStore sheet;
        gnvo_caja->f_hoja_cierrex(sheet, {1, 1}, nvo_caja::Ticket);
        return Pages(sheet, {{72, 0}, true}).size().height();
    };
    // The long form lists the eight lines as well, so the short one has to be more than 80 mm
    // shorter.
    EXPECT_LT(length("0"), length("1") - 8 * 10) << "the sums alone";
}

TEST_F(Session, WaitsForTheSaleThatAnotherTillIsStoring) {
    const ConnectionData shop = sqlca.data();
    // A connection must not be shared across fork(): both processes would write to the same
    // socket. It is dropped before, and each side connects anew afterwards.
    sqlca.disconnect();                          // each till has its own connection
    endServices();
    int booked[2];
    ASSERT_EQ(pipe(booked), 0);
    const pid_t till = fork();
    sqlca.connect(shop);
    if (till == 0) {
        sqlca.save([&] {
            gnvo_caja->f_apuntecaja({venta->f_ventas_cab({.importe = 7, .efectivo = 7}), 1});
            // The byte tells the other process that the sale is booked but not yet stored for
            // good. The pause of 200 ms keeps it that way while the closing begins.
            if (write(booked[1], "", 1)) usleep(200000);
        });
        // _exit() ends the child without running the rest of the tests or the cleanup it has
        // inherited.
        _exit(0);
    }
    char done;
    ASSERT_EQ(read(booked[0], &done, 1), 1);
    // The closing has to wait for the other sale and then sees 472 instead of 465. If it didn't
    // wait, it would return 0 and the 7 would be missing from the closed session.
    EXPECT_EQ(gnvo_caja->f_cerrarcaja(1, {.efectivo = 360, .tarjeta = 105, .esperado = 465, .usuario = 1}), 11961);
    waitpid(till, nullptr, 0);
    EXPECT_EQ(gnvo_caja->f_cerrarcaja(1, {.efectivo = 367, .tarjeta = 105, .esperado = 472, .usuario = 1}), 0);
}

/// Change 100, cash sales 250, card sales 80, vouchers taken 10 and given 15, debts collected 5 in cash and 7 by card, returns 20,
/// expenses 30.
TEST(Day, HasTheSameFiguresInWindowsAndOnPaper) {
    kernel->f_set_descriptor(TALLAS, "0");
    for (const str_ventas_cab &sale : {
             str_ventas_cab {.importe = 340, .efectivo = 250, .tarjeta = 80, .valein = -10},
             str_ventas_cab {.tipov_pk = DEVOLUCION, .importe = -15, .valeout = 15},
             str_ventas_cab {.tipov_pk = DEVOLUCION, .importe = -20}, str_ventas_cab {.tipov_pk = A_CUENTA, .efectivo = 5, .tarjeta = 7},
             str_ventas_cab {.tipov_pk = GASTO, .importe = -30, .efectivo = -30, .obs = "TINTA"}})
        ASSERT_TRUE(gnvo_caja->f_apuntecaja({venta->f_ventas_cab(sale), 1}));
    // Cash: 100 + 250 - 20 + 5 - 30 = 305. Card: 80 + 7 = 87. The vouchers move no money, so the
    // difference is 0.
    sqlca.exec("UPDATE cajas_cab SET cajac_remanente = 305, cajac_tarjeta = 87, cajac_descuadre = 0 WHERE cajac_pk = 1");

    auto &last = start<w_cerrarcaja>();
    keys("305\n87");
    auto &partial = start<w_cerrarcajax>();
    DataStore page;
    gnvo_caja->f_hoja_cierre(page, {1, 1}, nvo_caja::Listado);
    const auto printed = [&](const char *object) { return page.get(QString(object) + ".text").text(); };
    // Each expected text joins the closing window, the partial one and the page. They differ on
    // purpose: money in is 340 + 12 = 352, or 340 + 5 = 345 where only debts paid in cash count;
    // the card total is 80 without the 7 collected for debts and 87 with them; 417 is 317 with the
    // change of 100. A figure that the partial window lacks leaves two spaces in a row.
    const struct { const char *caption; Value last, partial; QString page; const char *expected; } cases[] = {
        {"Cobro deuda", last.em_cobrodeuda.value(), partial.em_cobrodeuda.value(), printed("em_cobrodeuda"), "12 5 12,00 €"},
        {"Entradas", last.em_entrada.value(), partial.em_entrada.value(), printed("em_entrada"), "352 345 352,00 €"},
        {"Salidas", last.em_salida.value(), partial.em_salida.value(), printed("em_salida"), "65 65 65,00 €"},
        {"Efectivo total", last.sle_total.value(), partial.sle_total.value(), printed("sle_total"), "230 230 230,00 €"},
        {"Total tarjeta", last.em_tarjeta.value(), partial.em_tarjeta.value(), printed("em_tarjeta"), "80 87 87,00 €"},
        {"Caja total", last.sle_cajatotal.value(), partial.sle_cajatotal.value(), printed("sle_cajatotal"), "317 417 310,00 €"},
        {"Caja final", last.em_total_real.value(), "", printed("sle_remanente"), "277  277,00 €"},
        {"Descuadre", last.sle_descuadre.value(), "", printed("sle_descuadre"), "0  0,00 €"},
    };
    for (const auto &c : cases)
        EXPECT_EQ((QStringList {Decimal(c.last).toString(), c.partial.text(), c.page}.join(' ')), c.expected) << c.caption;
    EXPECT_EQ(start<w_pre_cerrarcaja_x>().em_2.value(), 80);
}

TEST(PartialClosing, ShowsTheSessionThatIsOpenNow) {
    auto &w = start<w_cerrarcajax>();
    ASSERT_EQ(w.sle_inicial.value(), 100);
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00' WHERE cajac_pk = 1");
    answerMessage(1, "ninguna caja abierta");
    click(w.pb_imprimir);
    ASSERT_EQ(gnvo_caja->f_abrircaja(50), 0);
    // The window still shows the session it was opened with. Activating it has to load the new
    // one, whose change is 50, before F1 writes the partial closing into it.
    w.activate();
    EXPECT_EQ(w.sle_inicial.value(), 50);
    answerMessage(2, "imprimir");
    press(Key::F1);
    // Nothing was counted, so the amount stays NULL; a 0 would claim that the drawer was counted
    // and nothing was missing.
    EXPECT_TRUE(sqlca.value("SELECT cajad_importe FROM caja_det WHERE tipooc_pk = 8 AND cajac_pk = ?", gi_numcaja).isNull());
}
