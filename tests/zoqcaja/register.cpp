/*
 * Checks how a register session is opened, how sales are booked into it, when the cash limit warns
 * and who may give an authorisation. The tests drive the windows with keys and clicks, then look
 * at the database and at gi_numcaja, the session this till believes to be open. Another till is
 * played by changing the tables or the globals gi_numcaja and gv_key directly. Answers to messages
 * and dialogs are queued before the key that brings them up, in the order in which they appear.
 */
#include "shop.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqcaja/w_abrircaja.h"
#include "zoqcaja/w_encargado.h"
#include "zoqcaja/w_limitecaja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqventas/nvo_ventas.h"

/// Money in the drawer, as a sale of that kind that is stored and booked.
static long pay(long kind, const char *cash, const char *total = nullptr, const char *card = "0") {
    // Without a total the sale is worth what was paid in cash. pay(DEVOLUCION, "0", "-10") is a
    // return of 10 that stands in importe alone, with nothing in efectivo.
    const long sale = venta->f_ventas_cab({.tipov_pk = kind, .importe = Decimal(total ? total : cash), .efectivo = Decimal(cash),
                                           .tarjeta = Decimal(card)});
    EXPECT_TRUE(gnvo_caja->f_apuntecaja({sale, 1}));
    return sale;
}

// Ends the session in the table alone, so no count and no closing line are stored. f_cajaabierta
// then finds nothing open and sets gi_numcaja to 0, which the tests rely on before they open the
// next session.
static void closeRegister() {
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00' WHERE cajac_pk = ?", gi_numcaja);
    gnvo_caja->f_cajaabierta(gi_numcaja);
}

TEST(Register, IsOpenedWithTheCashInItsDrawer) {
    closeRegister();
    ASSERT_EQ(gi_numcaja, 0);
    // With this setting an empty amount only brings up a message, so the first F1 must leave the
    // register closed and the window ready for the 1250.5.
    kernel->f_set_descriptor(CAMBIO_OBLIGATORIO, "1");
    auto &w = start<w_abrircaja>();
    answerMessage(1, "cambio inicial");
    press(Key::F1);
    EXPECT_EQ(gi_numcaja, 0);

    keys("1250.5");
    press(Key::F1);
    EXPECT_FALSE(opened<w_abrircaja>()) << w.sle_inicial.text().toStdString();
    const long session = gi_numcaja;
    EXPECT_EQ(gnvo_caja->f_cajaabierta(gi_numcaja), gv_key);
    EXPECT_EQ(gi_numcaja, session);
    // Opening also writes a line of type 1 whose amount is the change and whose date and time are
    // those of the session. The comparison is done in SQL and yields 1 if both agree.
    const Selected line = sqlca.select("SELECT cajad_importe, tipooc_pk, cajad_fecha = cajac_fecha AND cajad_hora = cajac_horaa,"
                                       " cajac_cambio FROM caja_det JOIN cajas_cab USING (cajac_pk, cajac_alm)"
                                       " WHERE cajac_pk = ? AND caja_pk = 1", session);
    ASSERT_EQ(line.status(), SqlDone);
    EXPECT_EQ(line[0], Decimal("1250.5"));
    EXPECT_EQ(line[1], 1);
    EXPECT_EQ(line[2], 1);
    EXPECT_EQ(line[3], Decimal("1250.5"));
}

TEST(Register, IsOpenedOnceByTwoTills) {
    closeRegister();
    ASSERT_EQ(gnvo_caja->f_abrircaja(20), 0);
    const long session = std::exchange(gi_numcaja, 0);           // the other till has found it closed as well
    // The second opening is refused, yet it puts the number of the open session into gi_numcaja,
    // so this till can go on with it. The sum stays 20 instead of 20 + 30 = 50, because no second
    // session is stored.
    EXPECT_EQ(gnvo_caja->f_abrircaja(30), CAJA_YA_ABIERTA);
    EXPECT_EQ(gi_numcaja, session);
    EXPECT_EQ(sqlca.value("SELECT sum(cajac_cambio) FROM cajas_cab WHERE cajac_horac IS NULL"), 20);
}

TEST(Register, TellsWhoHasOpenedItMeanwhile) {
    closeRegister();
    auto &w = start<w_abrircaja>();
    // The session is stored under user 2 while the window of user 1 is still waiting. The window
    // then closes with a message naming the other user, and the change stays 20 whatever was typed
    // here.
    gv_key = 2;                                  // at another till
    ASSERT_EQ(gnvo_caja->f_abrircaja(20), 0);
    gv_key = 1;
    keys("80");
    answerMessage(1, "RUIZ MORA, ANA");
    press(Key::F1);
    EXPECT_FALSE(opened<w_abrircaja>());
    EXPECT_EQ(gnvo_caja->f_resumencaja({gi_numcaja, 1}).inicial, 20);
    EXPECT_TRUE(w.sle_inicial.amount() == 80);
}

TEST(Register, HasARowOnEveryTill) {
    caja = 2;
    sqlca.exec("DELETE FROM cajas WHERE caja_pk = 2");
    gi_numcaja = 0;
    ASSERT_EQ(gnvo_caja->f_abrircaja(50), 0);
    EXPECT_EQ(gnvo_caja->f_nombre_caja(2), "CAJA 2");
}

TEST(Register, IsOpenedByTouchWithTheNumberThatIsSeen) {
    closeRegister();
    auto &w = start<w_abrircaja_tactil>();
    for (Control *touched : std::initializer_list<Control *> {&w.uo_1.p_8, &w.uo_1.p_14, &w.uo_1.p_5, &w.uo_1.p_15, &w.uo_1.p_15, &w.pb_2})
        click(*touched);
    EXPECT_EQ(sqlca.value("SELECT cajac_cambio FROM cajas_cab WHERE cajac_pk = ? AND cajac_horac IS NULL", gi_numcaja), Decimal("8.5"));

    closeRegister();
    auto &typed = start<w_abrircaja_tactil>();   // on a real keyboard, beside the screen
    scan("2000000000022");
    EXPECT_EQ(typed.uo_1.f_visible(), 0) << "a barcode is no money";
    // Enter does not open the session here, not even twice: gi_numcaja stays 0 until pb_2 is
    // clicked.
    keys("100\n\n");
    EXPECT_EQ(typed.uo_1.f_visible(), 100);
    EXPECT_EQ(gi_numcaja, 0);
    click(typed.pb_2);
    EXPECT_EQ(gnvo_caja->f_resumencaja({gi_numcaja, 1}).inicial, 100);
}

TEST(Register, IsLeftClosedWithEsc) {
    closeRegister();
    start<w_abrircaja>();
    keys("50");
    press(Key::Esc);
    EXPECT_FALSE(opened<w_abrircaja>());
    EXPECT_EQ(gnvo_caja->f_cajaabierta(gi_numcaja), 0);
}

TEST(Booking, FollowsTheSaleIntoTheSessionThatIsOpen) {
    const long sale = pay(A_CUENTA, "10", "30");
    closeRegister();
    ASSERT_EQ(gnvo_caja->f_abrircaja(20), 0);
    sqlca.exec("UPDATE ventas_cab SET venca_importe = 40 WHERE ven_pk = ?", sale);
    // Booking a sale again moves its line instead of adding a second one. The line now belongs to
    // the new session and holds the changed total of 40, not the 10 that were paid.
    EXPECT_TRUE(gnvo_caja->f_apuntecaja({sale, 1}));

    DataStore lines("dw_cajas_det");
    ASSERT_EQ(lines.retrieve({}, Where().add("ven_pk = ?", sale)), 1);
    EXPECT_EQ(lines.item(1, "cajac_pk"), gi_numcaja);
    EXPECT_EQ(lines.item(1, "cajad_importe"), 40);
    EXPECT_EQ(lines.item(1, "tipooc_pk"), 4);

    // The result is the number of lines removed, so a second call finds none and returns 0.
    EXPECT_EQ(gnvo_caja->f_delete_caja_det({sale, 1}), 1);
    EXPECT_EQ(gnvo_caja->f_delete_caja_det({sale, 1}), 0);
}

TEST(Booking, IsPartOfTheSaleAndRefusesItWithoutAnOpenSession) {
    const long sale = venta->f_guardar_venta({.pago = 10}, DataStore("dw_ventadetalle")).ven_pk;
    EXPECT_EQ(sqlca.value("SELECT cajac_pk FROM caja_det WHERE ven_pk = ? AND venca_alm = 1", sale), gi_numcaja);
    const Value sales = sqlca.value("SELECT count(*) FROM ventas_cab");
    closeRegister();
    for (const long session : {0L, 1L}) {        // none, and one that somebody has closed meanwhile
        gi_numcaja = session;
        // The sale and its booking are stored together or not at all: without an open session the
        // warning is 247 and the number of sales stays the same.
        EXPECT_EQ(venta->f_guardar_venta({.pago = 10}, DataStore("dw_ventadetalle")).aviso, 247);
        EXPECT_EQ(sqlca.value("SELECT count(*) FROM ventas_cab"), sales);
    }
}

TEST(CashLimit, WarnsUntilCashIsTakenOut) {
    kernel->f_set_descriptor(EFECTIVO_MAXIMO, "600");
    kernel->f_set_descriptor(VIGILAR_EFECTIVO, "1");
    EXPECT_FALSE(gnvo_caja->f_limitecaja());     // nothing sold yet
    // 700 - 100 = 600 is the limit itself and does not warn yet. The sale of 10 and the return of
    // 10 cancel out, so the later 0.01 is the first cent above it.
    pay(VENTA, "700");
    pay(GASTO, "-100");
    EXPECT_FALSE(gnvo_caja->f_limitecaja());     // exactly the limit
    pay(VENTA, "10");
    pay(DEVOLUCION, "0", "-10");
    EXPECT_FALSE(gnvo_caja->f_limitecaja());     // that has been paid back
    // The same session number of another warehouse has a drawer of its own.
    sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, cajac_retirada) VALUES (1, 2, 9, 500)");
    // The foreign session gets a withdrawal and a line for one of this shop's sales. Sums that
    // matched by cajac_pk without cajac_alm would mix both into the drawer of session 1.
    sqlca.exec("INSERT INTO caja_det (cajad_pk, cajac_pk, cajac_alm, ven_pk, venca_alm) SELECT 900, 1, 2, ven_pk, venca_alm"
               " FROM ventas_cab LIMIT 1");
    EXPECT_FALSE(gnvo_caja->f_limitecaja());
    pay(VENTA, "0.01");
    EXPECT_TRUE(gnvo_caja->f_limitecaja());
    EXPECT_TRUE(gnvo_caja->f_retirada(0));       // nobody is there to take it
    EXPECT_TRUE(gnvo_caja->f_limitecaja());
    EXPECT_TRUE(gnvo_caja->f_retirada(Decimal("150.5")));
    EXPECT_FALSE(gnvo_caja->f_limitecaja());
    const Selected session = sqlca.select("SELECT cajac_retirada, cajac_numavisos FROM cajas_cab WHERE cajac_pk = 1 AND cajac_alm = 1");
    EXPECT_EQ(session[0], Decimal("150.5"));
    // Two warnings were given and both were answered, the first of them with 0, so the count is 2
    // although money was taken out once.
    EXPECT_EQ(session[1], 2);
}

TEST(CashLimit, IsAnsweredWithWhatWasTakenOut) {
    auto &w = start<w_limitecaja>();
    scan("2000000000015");                       // the next customer's goods are no money
    keys("199.5\n");                             // more than the program reckons with: the change was typed too low
    EXPECT_EQ(answerOf(w).value(), Decimal("199.5"));
    auto &nobody = start<w_limitecaja>();
    keys("50");
    press(Key::Esc);
    EXPECT_EQ(answerOf(nobody).value(), 0);
}

TEST(Authorisation, IsGivenByWhoHoldsThePermission) {
    const struct { const char *login, *password; long permission, active, answer; bool closes; } cases[] = {
        {"ana", "ana",   1, 1, 2, true},
        {"ana", "ana",   0, 1, 0, true},
        {"ana", "wrong", 1, 1, 0, false},
        {"ana", "ana",   1, 0, 0, false},
    };
    for (const auto &c : cases) {
        SCOPED_TRACE(testing::Message() << c.password << " " << c.permission << " " << c.active);
        // Each case starts without permission 130 for profile 2, so that a row inserted by an
        // earlier case can't let a later one through.
        sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 2 AND per_pk = 130");
        if (c.permission) sqlca.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) VALUES (9000, 130, 2)");
        sqlca.exec("UPDATE usuarios SET usu_activo = ? WHERE usu_pk = 2", c.active);
        auto &w = start<w_encargado>("cier_caja");
        keys(QString(c.login) + '\n' + c.password + '\n');
        EXPECT_EQ(!opened<w_encargado>(), c.closes);
        // After a failed login the window stays and the password is emptied for another try; Esc
        // then answers 0. A correct login without the permission closes the window at once, also
        // with 0.
        EXPECT_EQ(w.sle_clave.text().isEmpty(), !c.closes);
        if (!c.closes) press(Key::Esc);
        EXPECT_EQ(answerOf(w).number(), c.answer);
    }
}
