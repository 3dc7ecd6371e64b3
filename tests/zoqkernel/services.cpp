/*
 * Tests services that windows share: settings stored per warehouse, the clock, the error log and
 * the customer codes. Several tests break something on purpose, such as the connection, and check
 * both the value that is still returned and the error that is recorded. The log tests first point
 * the installation folder to a temporary one, so that errorlog.txt starts out absent. Where a
 * message is expected, its answer is lined up beforehand and settle() gives it time to appear.
 */
#include "shop.h"
#include "system/files.h"
#include "testing/folder.h"
#include "values/dates.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_error.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QFile>
#include <QTemporaryDir>
#include <thread>

TEST(Settings, BelongToTheirWarehouse) {
    // The number exists for warehouse 2 alone, so this warehouse reads an empty text, and the
    // first write has to add a row of its own instead of changing that one.
    sqlca.exec("INSERT INTO descriptores (desc_pk, desc_alm, desc_codigo) VALUES (900, 2, 'de otro')");
    EXPECT_EQ(kernel->f_get_descriptor(900), "");
    EXPECT_TRUE(kernel->f_set_descriptor(900, " 1"));
    EXPECT_EQ(kernel->f_get_descriptor(900), " 1");
    // Differs from the stored value by a leading blank only, and still has to count as a change.
    EXPECT_TRUE(kernel->f_set_descriptor(900, "1"));
    EXPECT_EQ(kernel->f_get_descriptor(900), "1");
    EXPECT_EQ(sqlca.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = 900 AND desc_alm = 2").text(), "de otro");
}

TEST(Settings, AreOnWhenTheySayOneAndNothingElse) {
    for (const char *value : {"1", "0", "", "2"}) {
        kernel->f_set_descriptor(TALLAS, value);
        EXPECT_EQ(on(TALLAS), value == QString("1")) << value;
    }
}

TEST(Settings, HaveTheirNamesAsTheListHasTheirNumbers) {
    QFile code(projectFolder() + "/src/zoqkernel/ajustes.h"), list(projectFolder() + "/database/settings.tsv");
    ASSERT_TRUE(code.open(QFile::ReadOnly) && list.open(QFile::ReadOnly));
    QStringList named, numbers;
    // Takes what follows "= " and drops the last character, the comma: "X = 12," gives 12. The
    // last entry needs its comma too, or it would lose a digit. In the list the heading line is
    // skipped and the number ends at the first tab. Both must have the same order.
    for (const QByteArray &line : code.readAll().split('\n')) if (line.contains(" = ")) named << line.mid(line.indexOf('=') + 2).chopped(1);
    for (const QByteArray &line : list.readAll().trimmed().split('\n').mid(1)) numbers << line.left(line.indexOf('\t'));
    EXPECT_EQ(named, numbers);
}

TEST(Settings, StayAsTheyWereWhileNobodyCanReadThem) {
    kernel->f_set_descriptor(VALES, "1");
    EXPECT_TRUE(on(VALES));
    sqlca.disconnect();
    // The value read last remains in force. If an unreadable setting counted as off, the program
    // would change its ways in the middle of work.
    EXPECT_TRUE(on(VALES));
    EXPECT_FALSE(dataErrors().isEmpty());
}

TEST(Settings, RefuseWhatIsTooLong) {
    kernel->f_set_descriptor(IMAGEN_EN_BOTON, "antes");
    // Refused as a whole and not cut to fit, so the earlier value survives.
    EXPECT_FALSE(kernel->f_set_descriptor(IMAGEN_EN_BOTON, QString(300, 'x')));
    EXPECT_EQ(dataErrors().size(), 1);
    EXPECT_EQ(kernel->f_get_descriptor(IMAGEN_EN_BOTON), "antes");
}

TEST(Clock, FollowsTheServerWhenSettingSaysSo) {
    // Holds now() still for this connection, so the time read here and the one that nvotime reads
    // later are equal to the second.
    sqlca.exec("SET SESSION timestamp = 1179396672");            // some day in 2007
    const QDateTime server = sqlca.value("SELECT now()").dateTime();
    kernel->f_set_descriptor(HORA_DEL_SERVIDOR, "1");
    EXPECT_EQ(nvotime->f_now_dt(), server);
    EXPECT_EQ(nvotime->f_today(), server.date());
    EXPECT_EQ(nvotime->f_date_primeromes(), QDate(2007, 5, 1));
    kernel->f_set_descriptor(HORA_DEL_SERVIDOR, "0");
    EXPECT_EQ(nvotime->f_today(), QDate::currentDate());
}

TEST(Clock, IsThisTerminalsWhenTheServerIsGone) {
    sqlca.disconnect();
    // The terminal's own date steps in, but the failure is recorded all the same.
    EXPECT_EQ(nvotime->f_today(), QDate::currentDate());
    EXPECT_FALSE(dataErrors().isEmpty());
}

TEST(Clock, CountsDaysMonthsAndYears) {
    // A day that the target month lacks becomes the first of the month after: 31/01/2007 plus a
    // month is 01/03/2007, while 29/01/2008 finds a 29 February. Years do the same, from
    // 29/02/2008 to 01/03/2009. Months may cross several years, as 14 from 10/12/2006 to
    // 10/02/2008. The letter may be small, and an unknown one gives 01/01/1900.
    const struct { const char *from; long count; const char *kind, *to; } cases[] = {
        {"31/12/2006", 1, "D", "01/01/2007"},  {"01/03/2008", -1, "d", "29/02/2008"}, {"10/12/2006", 14, "M", "10/02/2008"},
        {"15/02/2007", -3, "M", "15/11/2006"}, {"15/05/2007", 0, "M", "15/05/2007"},  {"31/01/2007", 1, "M", "01/03/2007"},
        {"29/01/2008", 1, "M", "29/02/2008"},  {"31/03/2007", 1, "M", "01/05/2007"},  {"31/12/2006", 2, "M", "01/03/2007"},
        {"15/05/2007", 1, "Y", "15/05/2008"},  {"29/02/2008", 1, "Y", "01/03/2009"},  {"15/05/2007", 1, "X", "01/01/1900"},
    };
    for (const auto &c : cases)
        EXPECT_EQ(nvotime->uof_relative_date(toDate(c.from), c.count, c.kind), toDate(c.to)) << c.from << c.count << c.kind;
    EXPECT_EQ(nvotime->f_date_fin_mes(2, 2008), QDate(2008, 2, 29));
    EXPECT_EQ(nvotime->f_date_fin_mes(12, 2006), QDate(2006, 12, 31));
    const QDateTime evening(QDate(2007, 5, 17), QTime(23, 59, 59));
    // Counts in seconds: one more turns the day, and -86400 is the same time a day before.
    EXPECT_EQ(nvotime->f_relativedatetime(evening, 1), QDateTime(QDate(2007, 5, 18), QTime(0, 0)));
    EXPECT_EQ(nvotime->f_relativedatetime(evening, -86400), evening.addDays(-1));
}

TEST(ErrorLog, HoldsEachErrorOnceAndNoPassword) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    errores->f_init();
    // The first of three errors that the log must hold, followed by the refused login and the
    // direct call. A statement is logged with its question mark and not with the value bound to
    // it.
    sqlca.exec("UPDATE usuarios SET usu_clav = ? WHERE usu_pk = 1", "secreto");
    Connection other;
    ConnectionData data = testDatabase();
    data.user = "nadie";
    data.password = "secreto";
    other.connect(data);
    errores->f_error("w_ventas->dw_ventadetalle", 7, "línea “larga” ✂", "", 3);  // with a letter that the file's code page lacks

    QFile file(folder.filePath("errorlog.txt"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QString log = fromCodePage(file.readAll());
    EXPECT_EQ(log.count("\r\nLUGAR:"), 3);
    EXPECT_TRUE(log.startsWith("\r\n--------------------------------------------------\r\n\r\n"));
    EXPECT_TRUE(log.contains("\r\nUsuario: 1 Caja: 1\r\n"));
    EXPECT_TRUE(log.contains("UPDATE usuarios SET usu_clav = ? WHERE usu_pk = 1"));
    // The entry ends with place, statement and row even where the statement is empty. The ✂ has
    // become a question mark, the curly quotes have survived.
    EXPECT_TRUE(log.endsWith("\r\n\r\nlínea “larga” ?\r\n\r\nLUGAR:w_ventas->dw_ventadetalle\r\n\r\nSQL: \r\n\r\n\r\nSQL ROW: \r\n3\r\n"));
    EXPECT_FALSE(log.contains("secreto"));
}

TEST(ErrorLog, SaysWhichListAndRowItWas) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    errores->f_init();
    DataStore colores("dw_colores");
    colores.retrieve();
    // The list still holds this colour, so its change finds no row to update.
    sqlca.exec("DELETE FROM color WHERE color_pk = 1");          // meanwhile
    colores.setItem(1, "color_desc", "GRIS");
    colores.setItem(3, "color_desc", "ROJO");
    EXPECT_FALSE(colores.update());

    QFile file(folder.filePath("errorlog.txt"));
    ASSERT_TRUE(file.open(QFile::ReadOnly));
    const QString log = fromCodePage(file.readAll());
    EXPECT_TRUE(log.contains("\r\nLUGAR:dw_colores\r\n")) << qPrintable(log);
    // Two rows were changed, and the 3 says which of them failed.
    EXPECT_TRUE(log.endsWith("\r\nSQL ROW: \r\n3\r\n"));
}

TEST(ErrorLog, TellsOnceThatTheDatabaseIsAway) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    auto &w = startAs<w_mantenimiento_simple>(show("w_tipos_iva"));
    errores->f_init();
    // A single answer for three failing retrievals: a second message would have none.
    answerMessage(1, idioma->getitem(12115));
    sqlca.disconnect();
    // Posted, so that the retrievals run from the event loop within settle(), as they would in a
    // working window.
    w.post([&w] { for (int list = 0; list < 3; ++list) w.dw_1.retrieve(); });
    settle();
    // Connected again, the same window can go on without being reopened.
    sqlca.connect(testDatabase());
    w.dw_1.retrieve();
    EXPECT_GT(w.dw_1.rowCount(), 0);
}

TEST(ErrorLog, HasALimitAndRepeatsNothing) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    for (int again = 0; again < 50; ++again) errores->f_error("w_ventas", 2002, "sin servidor", "SELECT 1");
    const qint64 one = fileLength("errorlog.txt");
    // Too little for fifty entries: the same error in a row is written once.
    EXPECT_LT(one, 400);
    // Another number each time makes each a new error. Together they are 3.6 million characters,
    // enough for the log to be moved to errorlog.old.txt and begun again.
    for (int other = 0; other < 40; ++other) errores->f_error("w_ventas", other, QString(90'000, 'x'));
    EXPECT_LT(fileLength("errorlog.txt") + fileLength("errorlog.old.txt"), 5'000'000);
    EXPECT_GT(fileLength("errorlog.old.txt"), one);
}

TEST(ErrorLog, TellsThatTheDiskIsFull) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    startAs<w_mantenimiento_simple>(show("w_tipos_iva"));
    errores->f_init();
    answerMessage(1, "disco del servidor está lleno");
    // Reports the error directly, as if the server had sent it. The user is to read about the full
    // disk, not about a full table.
    Connection::onError(sqlca, {.code = 1114, .text = "The table 'ventas_cab' is full"});
    settle();
}

TEST(ErrorLog, TellsWhenASaveMayHaveBeenKept) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    startAs<w_mantenimiento_simple>(show("w_tipos_iva"));
    errores->f_init();
    answerMessage(1, idioma->getitem(12116));
    // The connection broke during a save, and `unsure` says that nobody knows whether the server
    // kept it.
    Connection::onError(sqlca, {.code = 2013, .unsure = true});
    settle();
    answerMessage(1, idioma->getitem(12116));    // once, and not "not saved"
    Connection::onError(sqlca, {.code = 2013, .unsure = true});
    // The code that was saving reports its failure too. That would claim more than is known, so
    // the message about the uncertain save has to be the only one.
    showError(NO_GUARDADO);
    settle();
}

TEST(ErrorLog, WaitsForAnotherWriter) {
    QTemporaryDir folder;
    setInstallationFolder(folder.path());
    // Holds the log open for 50 ms. f_error has to wait for it instead of dropping its entry; as
    // the other writer adds nothing, any length above 0 comes from that entry.
    auto other = std::make_unique<TextFile>("errorlog.txt", TextFile::Append);
    std::thread writer([&] { std::this_thread::sleep_for(std::chrono::milliseconds(50)); other.reset(); });
    errores->f_error("w_ventas", 1, "ocupado");
    // The thread uses `other` by reference, so it must have ended before that goes out of scope.
    writer.join();
    EXPECT_GT(fileLength("errorlog.txt"), 0);
}

TEST(CustomerCode, IsWarehouseAndNumber) {
    // Two digits of warehouse, then the number with at least four: 030001 is number 1 of warehouse
    // 3. Up to four digits are a number of warehouse 1. Five have lost the leading zero, so 10006
    // is read as 010006. A number of 0, letters, or a needless zero as in 0100250, where 010250
    // would do, give no customer.
    const struct { const char *code; ShopKey key; } cases[] = {
        {"030001", {1, 3}}, {"0112345", {12345, 1}}, {"010000", {}}, {"3001", {3001, 1}}, {"6", {6, 1}},
        {"10006", {6, 1}}, {"0100250", {}}, {"AB0001", {}}, {"", {}}};
    // A refused code gives an empty result, which is replaced by an empty key to compare it with
    // {}.
    for (const auto &c : cases) EXPECT_EQ(customerOf(c.code) ? customerOf(c.code) : ShopKey(), c.key) << c.code;
    EXPECT_EQ(customerOf("030001"), (ShopKey {1, 3}));
    EXPECT_EQ(customerCode({1, 3}), "030001");
    EXPECT_EQ(customerOf(customerCode({12345, 1})), (ShopKey {12345, 1}));
    EXPECT_NE((ShopKey {1, 3}), (ShopKey {1, 4}));
}
