/*
 * Drives the login window by keyboard and checks what opens after it: the main window, the sale,
 * the opening of the register or a notice about reserved goods. The fixture prepares an
 * installation folder with its ini files and clears the session's globals before the window
 * starts. Tests then change users, permissions, settings or the register in the database before
 * they type the login, since that is when these are looked at. The last test asks the login
 * service directly, without a window.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqcaja/w_abrircaja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqlogin/nvo_login.h"
#include "zoqlogin/w_login.h"
#include "zoqmain/w_main.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/counter/w_ventas.h"
#include <QDir>
#include <QTemporaryDir>

class Login : public testing::Test {
protected:
    // Runs as the initializer of w, so folder must be declared before w: members are initialized
    // in the order of their declaration. The ini files and the cleared globals have to be there
    // before the window starts.
    w_login &begin() {
        setInstallationFolder(folder.path());
        makeFolder("pdf");                       // he has papers there already
        iniWrite(fconfig, "Caja", "Caja", "1");
        iniWrite(fconfig2, "Impresoras", "listados", "PDF");
        gv_key = gi_numcaja = 0;
        return start<w_login>();
    }
    QTemporaryDir folder;
    w_login &w = begin();
};

TEST_F(Login, BeginsTheSessionByKeyboardAlone) {
    keys("ana\nana\n");
    EXPECT_FALSE(opened<w_login>());
    ASSERT_TRUE(opened<w_main>());
    EXPECT_TRUE(opened<w_main>()->title().startsWith("ZOQTPV - 2 - RUIZ MORA, ANA en CAJA 1"));
    EXPECT_TRUE(opened("w_ventas")) << "the register is open: selling can go on";
    EXPECT_EQ(gv_key, 2);
    EXPECT_EQ(gi_numcaja, 1);
    EXPECT_EQ(iniRead(fconfig, "INSTALACION", "bandera"), "1");
}

TEST_F(Login, TellsWhereThePapersAreUntilThereAreSome) {
    // Without the folder for PDF files the login asks where it is, and the prepared answer names a
    // path. The test after this one gives receipts a printer instead, and then no question is
    // expected.
    QDir(folder.filePath("pdf")).removeRecursively();
    answerMessage(1, folder.filePath("pdf"));
    keys("ana\nana\n");
    EXPECT_TRUE(opened<w_main>());
}

TEST_F(Login, SaysNothingOfPapersWhereReceiptsHaveAPrinter) {
    QDir(folder.filePath("pdf")).removeRecursively();
    lsi_ticket = "EPSON\tdriver\tport";
    keys("ana\nana\n");
    EXPECT_TRUE(opened<w_main>());
    // The printer is a global that outlives the test, so it is put back for those that follow.
    lsi_ticket = "";
}

TEST_F(Login, GoesOnWithTheOpeningOfAClosedRegister) {
    // A closing hour on the register's sessions makes them closed, so the login leads to the
    // opening of a new one instead of to the sale.
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    keys("ana\nana\n");
    EXPECT_FALSE(opened<w_login>());
    ASSERT_TRUE(opened<w_abrircaja>());
    press(Key::Esc);
    // Leaving the opening with Esc ends neither the login nor the main window, but no register is
    // chosen: the number stays 0 until a session is really opened.
    EXPECT_EQ(gi_numcaja, 0);

    pressAlt(Key::F3);                           // later, from the menu
    ASSERT_TRUE(opened<w_abrircaja>());
    keys("150\n");
    EXPECT_FALSE(opened<w_abrircaja>());
    EXPECT_EQ(sqlca.value("SELECT usu_pk FROM cajas_cab WHERE cajac_pk = ? AND cajac_cambio = 150", gi_numcaja), 2);
}

TEST_F(Login, OpensNoSaleForSomebodyWhoMayOnlyOpenTheRegister) {
    // Takes the permission to sell from profile 2, the one that user 2 has, and leaves that to
    // open the register. The session is then opened and gets a number above 1, but no sale
    // follows.
    sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 2 AND per_pk = (SELECT per_pk FROM permisos WHERE per_nombre = 'tpv_tpv')");
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    keys("ana\nana\n");
    ASSERT_TRUE(opened<w_abrircaja>());
    keys("150\n");
    EXPECT_GT(gi_numcaja, 1);
    EXPECT_FALSE(opened("w_ventas"));
}

TEST_F(Login, OpensNothingForSomebodyWhoMayNotSellWhileTheRegisterIsOpen) {
    sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = 2 AND per_pk = (SELECT per_pk FROM permisos WHERE per_nombre = 'tpv_tpv')");
    keys("ana\nana\n");
    EXPECT_TRUE(opened<w_main>());
    EXPECT_FALSE(opened("w_ventas") || opened<w_abrircaja>());
}

TEST_F(Login, LooksForTheFurtherDatabasesThatTheTillKnows) {
    kernel->f_set_descriptor(PRESUPUESTOS, "1");
    iniWrite(fconfig, "BBDD3", "DBParm", "DATABASE=otra;UID=ana;SERVER=/no/such/socket");        // BBDD2 isn't named
    answerMessage(1, "/no/such/socket");
    keys("ana\nana\n");
    EXPECT_TRUE(opened<w_main>());
    // Only the further database that the ini file describes is tried, and its server doesn't
    // exist. The two failed attempts leave two errors, and the login goes on all the same.
    EXPECT_EQ(dataErrors().size(), 2) << "it is tried twice";
}

// Leaves a reserved sale with an unpaid document of 10 and sets the days of waiting to 0, so that
// it is overdue at the next login.
static void reservedLongAgo() {
    for (const auto &[setting, value] : {std::pair {AVISO_APARTADAS, "1"}, {DIAS_APARTADA, "0"}, {ABRIR_VENTA, "1"}})
        kernel->f_set_descriptor(setting, value);
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_importe) VALUES (1, 1, 10)");
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, tipov_pk, venca_fecha, fracab_pk, fracab_alm)"
               " VALUES (1, 1, 4, '2026-01-02', 1, 1)");
}

TEST_F(Login, TellsOverTheCounterWhatHasWaitedTooLong) {
    reservedLongAgo();
    keys("ana\nana\n");
    ASSERT_TRUE(opened("w_ventas"));
    ASSERT_TRUE(opened("w_aviso_ventas_apartadas"));
    press(Key::Esc);
    EXPECT_FALSE(opened("w_aviso_ventas_apartadas"));
    EXPECT_TRUE(opened("w_ventas"));
}

TEST_F(Login, LosesNothingThatIsScannedOverANotice) {
    reservedLongAgo();
    keys("ana\nana\n");
    for (int scanned = 1; scanned < 3; ++scanned) {
        // The notice is open over the sale, yet both scans must arrive as lines there: one row
        // after the first, two after the second. The sale is then the active sheet, and the notice
        // stays open behind it.
        scan("2000000000022");
        EXPECT_EQ(opened<w_ventas>()->dw_ventadetalle.rowCount(), scanned);
    }
    EXPECT_TRUE(opened("w_aviso_ventas_apartadas"));
    EXPECT_EQ(opened<w_main>()->activeSheet(), opened("w_ventas"));
    // Brought to the front again, the notice must hand F2 on to the sale, which asks and then
    // empties its two lines.
    opened("w_aviso_ventas_apartadas")->toFront();
    answerMessage(1, "empezar una venta nueva");
    press(Key::F2);                              // its keys, too
    EXPECT_EQ(opened<w_ventas>()->dw_ventadetalle.rowCount(), 0);
}

TEST_F(Login, TellsItStillWhenTheRegisterHasBeenOpened) {
    reservedLongAgo();
    sqlca.exec("UPDATE cajas_cab SET cajac_horac = '20:00'");
    keys("ana\nana\n");
    // The notice may be open already while the register is being opened, so that window is brought
    // to the front before the amount is typed.
    opened<w_abrircaja>()->toFront();
    keys("150\n");
    ASSERT_TRUE(opened("w_ventas"));
    EXPECT_EQ(opened<w_main>()->activeSheet(), opened("w_aviso_ventas_apartadas"));
}

TEST_F(Login, GivesAShopThatExchangesNumbersOfItsOwn) {
    kernel->f_set_descriptor(INTERCAMBIO, "1");
    sqlca.exec("UPDATE almacenes SET alm_central_sn = 0");
    keys("ana\nana\n");
    EXPECT_GE(indices->f_get_pk("tarifas"), 10'000'000) << "the centre gives the lower ones to something else";
}

TEST_F(Login, TellsWhyItRefuses) {
    // Three refusals follow one another in the same window: a wrong password, a disabled account
    // and a warehouse where the user doesn't work. Each cause is removed before the next one is
    // set, for otherwise the earlier message would come again. The fields are emptied and the
    // focus goes back to the user's name, so that typing can simply begin anew.
    type(w.sle_usuario, "ana");
    type(w.sle_clave, "wrong\n");
    EXPECT_EQ(w.st_error.text(), "La contraseña es incorrecta");
    EXPECT_EQ(w.sle_usuario.text() + w.sle_clave.text(), "");
    EXPECT_TRUE(w.sle_usuario.hasFocus());

    sqlca.exec("UPDATE usuarios SET usu_activo = 2 WHERE usu_pk = 2");
    keys("ana\nana\n");
    EXPECT_EQ(w.st_error.text(), "Su cuenta está inhabilitada");
    sqlca.exec("UPDATE usuarios SET usu_activo = 1 WHERE usu_pk = 2");
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk = 2");
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    keys("ana\nana\n");
    EXPECT_EQ(w.st_error.text(), "No trabaja en este almacén");
    EXPECT_FALSE(opened<w_main>());

    // The language changes before the window closes, because closing writes the text about a
    // silent database to the ini file. It is expected there in the language that was last in use.
    idioma->f_init(2);
    press(Key::Esc);
    EXPECT_FALSE(opened<w_login>());
    EXPECT_EQ(iniRead(fconfig, "INSTALACION", "bandera"), "0");
    EXPECT_EQ(iniRead(fconfig, "BBDD", "SinRespuesta"), "The database does not answer:");
}

TEST(Permissions, AreThoseOfTheUsersProfileAndWarehouses) {
    EXPECT_TRUE(nvologin->f_grant(1, "conf_conf"));
    EXPECT_TRUE(nvologin->f_grant(2, "tpv_tpv"));
    EXPECT_FALSE(nvologin->f_grant(2, "conf_conf"));
    EXPECT_FALSE(nvologin->f_grant(99, "tpv_tpv"));

    EXPECT_EQ(nvologin->verify("ana", "ana"), 2);
    // An empty stored password doesn't match an empty typed one: verify answers 0, which stands
    // for nobody, instead of user 2.
    sqlca.exec("UPDATE usuarios SET usu_clave = '' WHERE usu_pk = 2");
    EXPECT_EQ(nvologin->verify("ana", ""), 0);

    // With this setting on, a user counts as active only while usa_usuario_almacen has a row for
    // him here. That is why the same question is answered differently once the row is deleted.
    sqlca.exec("UPDATE descriptores SET desc_codigo = '1' WHERE desc_pk = 26");
    EXPECT_TRUE(nvologin->isactive(2));
    sqlca.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk = 2");
    EXPECT_FALSE(nvologin->isactive(2));
}
