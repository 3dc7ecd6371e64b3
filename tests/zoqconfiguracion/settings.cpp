/*
 * Changes settings in their window and reads them back from where they are kept: the shop's in the
 * table descriptores, this terminal's printers in a file of the installation folder. The fixture
 * gives each test an empty folder and clears the printers afterwards. Controls are reached by
 * number with f_control, usually after go() has opened their page. Setting values and global flags
 * are changed before the window is opened, except where a test plays another till.
 */
#include "shop.h"
#include "printing/printer.h"
#include "system/files.h"
#include "system/ini.h"
#include "testing/folder.h"
#include "zoqconfiguracion/paginas.h"
#include "zoqconfiguracion/w_configuracion.h"
#include "zoqconfiguracion/w_impresoras.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QFile>
#include <QSet>
#include <QTemporaryDir>

class Settings : public testing::Test {
protected:
    void SetUp() override { setInstallationFolder(folder.path()); }
    // The printer roles are global, so a printer chosen in one test would otherwise still be set
    // in the next.
    void TearDown() override { for (const PrinterRole &role : printerRoles) role.printer = ""; }
    QTemporaryDir folder;
};

/// All stored settings as one text.
static QString stored() {
    // group_concat cuts its result at this limit, and a difference behind the cut would go
    // unnoticed. NULL is written out below because group_concat would skip the whole setting.
    sqlca.exec("SET SESSION group_concat_max_len = 100000");
    return sqlca.value("SELECT group_concat(desc_alm, ':', desc_pk, '=', ifnull(desc_codigo, 'NULL')"
                       " ORDER BY desc_alm, desc_pk SEPARATOR '|') FROM descriptores").text();
}

// Pages count from 0, tabs from 1.
static void go(w_configuracion &w, Pagina page) { choose(w.tab_1, int(page) + 1); }

TEST_F(Settings, AreAllOfferedOnce) {
    QSet<long> offered;
    // The pages Ventas and Tactil take each other's place, so a setting may stand on both. Each
    // round leaves one of them out and looks for duplicates among the rest; together the rounds
    // cover the settings of both.
    for (const Pagina ofOtherShops : {Ventas, Tactil}) {
        QSet<long> here;
        for (const Ajuste &a : ajustes) {
            if (!a.numero || a.pagina == ofOtherShops) continue; // headings and buttons
            EXPECT_FALSE(here.contains(a.numero)) << a.numero;
            here << a.numero;
        }
        offered += here;
    }
    QFile list(projectFolder() + "/database/settings.tsv");
    ASSERT_TRUE(list.open(QFile::ReadOnly));
    // Keeps the lines with a column that begins with yes; their first column is the number of the
    // setting.
    const QStringList edited = QString::fromUtf8(list.readAll()).split('\n').filter("\tyes");
    for (const QString &line : edited) EXPECT_TRUE(offered.contains(line.section('\t', 0, 0).toLong())) << qPrintable(line);
}

TEST_F(Settings, ThatNobodyChangesStayAsTheyAre) {
    // Opening and accepting must not tidy anything up: a blank in front, a decimal comma or a text
    // where a number belongs has to come back unchanged.
    for (const char *value : {"", "0", "1", " 1", "7,5", "x"}) {
        SCOPED_TRACE(value);
        sqlca.exec("DELETE FROM descriptores WHERE desc_alm = 1");
        // CENTRAL_CLAVE is left out because accepting may store it in another form, as the test of
        // the central database shows.
        for (const Ajuste &a : ajustes)
            if (a.numero && a.numero < EMPRESA && a.numero != CENTRAL_CLAVE) kernel->f_set_descriptor(a.numero, value);
        const QString before = stored();
        auto &w = start<w_configuracion>();
        click(w.pb_aceptar);
        EXPECT_FALSE(opened<w_configuracion>());
        EXPECT_EQ(stored(), before);
    }
}

TEST_F(Settings, AreStoredAsTheirReadersExpectThem) {
    // Starts from values that differ from those expected at the end, and switches on what the
    // controls depend on: with VENTAS_APARTADAS and ELEGIR_BANCO at 0, controls such as 7 and 36
    // are hidden.
    for (const auto &[setting, value] : {std::pair {VIGILAR_EFECTIVO, "0"}, {TOTAL_PARA_APARTAR, "0"}, {DOCUMENTO_TRAS_VENTA, "1"},
                                         {PRECIOS_LIBRES, "1"}, {CLAVE_PRECIOS, "old"}, {VENTAS_APARTADAS, "1"}, {ELEGIR_BANCO, "1"},
                                         {CON_BANCO_HABITUAL, "1"}, {BANCO_HABITUAL, "-1"}, {PREFIJO_CODIGOS, "2000000"},
                                         {COLOR_DEL_FOCO, "8454143"}})
        kernel->f_set_descriptor(setting, value);
    auto &w = start<w_configuracion>();
    type(w.f_control(90), "0212345");
    w.f_control(39).setBackground(255);
    go(w, Tickets);
    type(w.f_control(61), "Abrimos a las 9\nVuelva");
    go(w, Ventas);
    // Has to come before the amount, since control 1 is disabled until 4 is ticked.
    click(w.f_control(4));
    type(w.f_control(1), "750");
    type(w.f_control(36), "1234.5");
    choose(static_cast<ListControl &>(w.f_control(103)), 4);
    choose(static_cast<ListControl &>(w.f_control(7)), 2);
    EXPECT_NE(w.f_control(86).text(), "") << "one sees that there is one";
    w.f_control(86).setFocus();
    // Puts the cursor inside the shown text with nothing selected. What is typed must still
    // replace the whole key instead of being inserted into it.
    static_cast<TextBox &>(w.f_control(86)).selectText(3, 0);
    keys(" Ocho y media ");
    // Accepting may write only what was changed in this window. If it wrote back what it had read
    // on opening, this 1 would be lost.
    kernel->f_set_descriptor(REGALO_CON_ENCARGADO, "1");            // another till, meanwhile
    press(Key::Enter);
    EXPECT_FALSE(opened<w_configuracion>());
    for (const auto &[setting, value] : {std::pair {VIGILAR_EFECTIVO, "1"}, {EFECTIVO_MAXIMO, "750"}, {TOTAL_PARA_APARTAR, "1234.5"},
                                         {DOCUMENTO_TRAS_VENTA, "3"}, {BANCO_HABITUAL, "1"}, {PREFIJO_CODIGOS, "0212345"},
                                         {COLOR_DEL_FOCO, "255"}, {DESPEDIDA_TICKET, "Abrimos a las 9\nVuelva"},
                                         {REGALO_CON_ENCARGADO, "1"}})
        EXPECT_EQ(kernel->f_get_descriptor(setting), value) << setting;
    // The key is compared without regard to case or to the blanks around it, and the stored text
    // doesn't show it.
    EXPECT_TRUE(fitsPriceKey("ocho y media"));
    EXPECT_FALSE(kernel->f_get_descriptor(CLAVE_PRECIOS).contains("media", Qt::CaseInsensitive));

    auto &again = start<w_configuracion>();
    go(again, Ventas);
    again.f_control(86).setFocus();
    // One Backspace removes the whole key, not a single character.
    press(Key::Backspace);
    EXPECT_EQ(again.f_control(86).text(), "");
    click(again.pb_aceptar);
    EXPECT_EQ(kernel->f_get_descriptor(CLAVE_PRECIOS), "") << "nobody is asked for it any more";
}

TEST_F(Settings, OfTheCentralDatabaseAreAskedWhereItIsElsewhere) {
    EXPECT_FALSE(start<w_configuracion>().tab_1.page(Central + 1)->visible());
    press(Key::Esc);
    // The page appears in a window opened after this flag has changed.
    gb_tpv_central = false;
    auto &w = start<w_configuracion>();
    go(w, Central);
    type(w.f_control(127), "secreta");
    click(w.pb_aceptar);
    EXPECT_FALSE(kernel->f_get_descriptor(CENTRAL_CLAVE).contains("secreta"));
    EXPECT_EQ(centralPassword(), "secreta");

    // A password stored in clear text is replaced on accepting, even if nobody touches the field,
    // and must still be read as the same one.
    kernel->f_set_descriptor(CENTRAL_CLAVE, "de antes");
    click(start<w_configuracion>().pb_aceptar);
    EXPECT_FALSE(kernel->f_get_descriptor(CENTRAL_CLAVE).contains("antes")) << "it isn't left in clear text";
    EXPECT_EQ(centralPassword(), "de antes");
    auto &otra = start<w_configuracion>();
    go(otra, Central);
    // An emptied field is a change as well: the password is removed, not kept.
    static_cast<SingleLineEdit &>(otra.f_control(127)).setText("");
    click(otra.pb_aceptar);
    EXPECT_EQ(kernel->f_get_descriptor(CENTRAL_CLAVE), "");
}

TEST_F(Settings, ShowWhatTheShopUses) {
    // With these settings off, the controls that depend on them are hidden. TACTIL decides which
    // of the two selling pages is shown.
    for (const auto &[setting, value] : {std::pair {TACTIL, "0"}, {VIGILAR_EFECTIVO, "0"}, {VALES, "1"}, {ELEGIR_BANCO, "0"},
                                         {VIGILAR_DEUDA, "0"}, {VENTAS_APARTADAS, "0"}}) kernel->f_set_descriptor(setting, value);
    auto &w = start<w_configuracion>();
    for (const long hidden : {6, 7, 8, 36, 37, 38, 89}) EXPECT_FALSE(w.f_control(hidden).visible()) << hidden;
    go(w, Ventas);
    EXPECT_FALSE(w.f_control(1).enabled());
    // Ticking 4 enables 1 on the same page, while 12 disables 40 on another one; dependencies
    // don't end at the page.
    click(w.f_control(4));
    EXPECT_TRUE(w.f_control(1).enabled());
    EXPECT_TRUE(w.f_control(40).enabled());
    click(w.f_control(12));
    EXPECT_FALSE(w.f_control(40).enabled());     // on another page

    EXPECT_FALSE(w.tab_1.page(Tactil + 1)->visible());
    press(Key::Esc);

    for (const Descriptor setting : {TACTIL, VIGILAR_DEUDA}) kernel->f_set_descriptor(setting, "1");
    auto &touch = start<w_configuracion>();
    EXPECT_FALSE(touch.tab_1.page(Ventas + 1)->visible());
    EXPECT_TRUE(touch.f_control(89).visible());
    go(touch, Tactil);
    type(touch.f_control(8), "500,50");
    click(touch.pb_aceptar);
    EXPECT_EQ(amountOf(DEUDA_MAXIMA), Decimal("500.5"));
}

TEST_F(Settings, HeadingIsFilledInFromTheCompany) {
    // The postcode is a number in the database, so 4001 has to be filled up to 04001 in the
    // heading.
    sqlca.exec("INSERT INTO dp_dirpostal (dp_pk, cp_pk, dp_poblacion, dp_calle, dp_numero, dp_telefono) VALUES"
               " (900, 4001, 'ALMERÍA', 'Mayor', '12', '950')");
    sqlca.exec("UPDATE empresa SET emp_desc = 'MORA S.L.', dp_pk = 900 WHERE emp_pk = 1");
    auto &w = start<w_configuracion>();
    go(w, Tickets);
    pressAlt(Key::R);
    EXPECT_EQ(w.f_control(133).text(), "MORA S.L.");
    EXPECT_EQ(w.f_control(134).text(), "Mayor, 12");
    EXPECT_EQ(w.f_control(138).text(), "04001 ALMERÍA");
    EXPECT_EQ(w.f_control(135).text(), "950");
}

TEST_F(Settings, ThatCannotBeStoredStayInTheWindow) {
    auto &w = start<w_configuracion>();
    click(w.f_control(10));
    // A setting may be stored by an update or by an insert, so both have to fail.
    sqlca.exec("CREATE TRIGGER refused BEFORE UPDATE ON descriptores FOR EACH ROW SIGNAL SQLSTATE '45000'");
    sqlca.exec("CREATE TRIGGER refused2 BEFORE INSERT ON descriptores FOR EACH ROW SIGNAL SQLSTATE '45000'");
    answerMessage(1, "No se han podido guardar");
    click(w.pb_aceptar);
    EXPECT_TRUE(opened<w_configuracion>());
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("DROP TRIGGER refused");
    sqlca.exec("DROP TRIGGER refused2");
    // Nothing is ticked again: the change has to be still in the window, and the second attempt
    // stores it.
    click(w.pb_aceptar);
    EXPECT_FALSE(opened<w_configuracion>());
    EXPECT_TRUE(on(AVISO_PEDIDOS));
}

TEST_F(Settings, OfTheShopAreKeptWhenThisTerminalsFileCannotBeWritten) {
    auto &w = start<w_configuracion>();
    click(w.f_control(10));
    go(w, Impresion);
    // The entry after the installed printers is the PDF printer. Choosing it gives the window
    // something to write to the terminal's file.
    choose(static_cast<ListControl &>(w.f_control(IMPRESORA + 18)), printers().size() + 1);
    // This folder doesn't exist, so the file can't be written. The shop's settings are stored all
    // the same, and the window stays open for another attempt.
    setInstallationFolder(folder.path() + "/gone");
    answerMessage(1, "Los ajustes de la tienda se han guardado");
    click(w.pb_aceptar);
    EXPECT_TRUE(on(AVISO_PEDIDOS));
    EXPECT_TRUE(opened<w_configuracion>());
    setInstallationFolder(folder.path());
    click(w.pb_aceptar);
    EXPECT_FALSE(opened<w_configuracion>());
}

TEST_F(Settings, OfThisTerminalLieInItsOwnFiles) {
    // A printer that isn't installed here must survive accepting when nobody changed its entry.
    lsi_facturas = "Gone\tdriver\tport";
    auto &w = start<w_configuracion>();
    go(w, Impresion);
    choose(static_cast<ListControl &>(w.f_control(IMPRESORA + 18)), printers().size() + 1);
    click(w.pb_aceptar);
    EXPECT_EQ(lsi_ticket, pdfPrinter);
    EXPECT_EQ(lsi_facturas, "Gone\tdriver\tport") << "it may only be switched off";
    // Clearing the variable first proves that the printer comes back from the file and not from
    // memory.
    lsi_ticket = "";
    readPrinters();
    EXPECT_EQ(lsi_ticket, pdfPrinter);
}

TEST_F(Settings, PrinterIsChosenByKeyboard) {
    // F2 accepts without a question. Esc after a choice asks: reply 1 keeps the printer, reply 2
    // leaves the role without one.
    const struct { bool accepts; int answer; const char *kept; } cases[] = {{true, 0, "PDF"}, {false, 1, "PDF"}, {false, 2, ""}};
    for (const auto &c : cases) {
        lsi_listados = "";
        // The argument tells which printer role is chosen, here the one for lists.
        auto &w = start<w_impresoras>("19");
        EXPECT_EQ(w.title(), "Impresora de listados");
        choose(w.lb_1, printers().size());
        if (c.answer) answerMessage(c.answer, "guardar la impresora");
        press(c.accepts ? Key::F2 : Key::Esc);
        EXPECT_FALSE(opened<w_impresoras>());
        EXPECT_EQ(lsi_listados, c.kept);
    }
    start<w_impresoras>("19");
    press(Key::Esc);                             // nothing was chosen, nothing is asked
    EXPECT_FALSE(opened<w_impresoras>());
}
