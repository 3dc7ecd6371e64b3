/*
 * Follows the flag `bandera`, which the program keeps in its ini file: f_entrada_aplicacion sets
 * it to 1 and f_salida_aplicacion back to 0, so a start that finds 1 knows that no proper exit
 * came before it and has the tables checked, with the result in informeBD.txt. The fixture gives
 * each test an empty installation folder, so neither flag nor report is left from another test.
 * Other connections to the database put the check off, which is why the fixture first waits until
 * there are none.
 */
#include "shop.h"
#include "system/files.h"
#include "system/ini.h"
#include "zoqkernel/nvo_system.h"
#include "zoqkernel/windows/w_check.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QDeadlineTimer>
#include <QFile>
#include <QTemporaryDir>
#include <QThread>

class CleanExit : public testing::Test {
protected:
    CleanExit() {
        // Members are constructed before this body runs, so folder exists already although it is
        // declared last.
        setInstallationFolder(folder.path());
        waitUntilAlone();
    }
    /// The server takes a moment to notice that a program has left.
    static void waitUntilAlone() {
        const QString others = "SELECT count(*) FROM information_schema.processlist WHERE db = database() AND id <> connection_id()";
        // Asks at least once, then every few milliseconds. After ten seconds it gives up without
        // failing, and the test goes on with the other connection still listed.
        for (const QDeadlineTimer patience(10'000); sqlca.value(others) > 0 && !patience.hasExpired();) QThread::msleep(5);
    }
    QString flag() { return iniRead(fconfig, "INSTALACION", "bandera"); }
    QTemporaryDir folder;
};

TEST_F(CleanExit, ChecksNothing) {
    sistema->f_entrada_aplicacion();
    EXPECT_EQ(flag(), "1");
    sistema->f_salida_aplicacion();
    EXPECT_EQ(flag(), "0");
    sistema->f_entrada_aplicacion();
    EXPECT_FALSE(fileExists("informeBD.txt"));
}

TEST_F(CleanExit, MissingMeansACheckAtEachStart) {
    sistema->f_entrada_aplicacion();
    // No exit comes between the starts, so each round finds the 1 that the start before it left.
    for (int start = 0; start < 2; ++start) {
        sistema->f_entrada_aplicacion();
        QString line;
        TextFile report("informeBD.txt");
        ASSERT_GT(report.read(line), 0);
        EXPECT_TRUE(line.contains(".abo_abono") && line.endsWith("OK")) << qPrintable(line);
        // Without this the second round could pass on the report of the first.
        EXPECT_TRUE(deleteFile("informeBD.txt"));
    }
    EXPECT_EQ(flag(), "1");
    EXPECT_FALSE(opened<w_check>());
}

TEST_F(CleanExit, ChecksLargeTablesWhileTheUserWorksOn) {
    // Six rows of a million characters make about 6 MB. ANALYZE TABLE then refreshes the server's
    // statistics on the new table.
    sqlca.exec("CREATE TABLE grande SELECT repeat('x', 1000000) AS t FROM seq_1_to_6");
    sqlca.exec("ANALYZE TABLE grande");
    // Opens the file anew at each call, as the report grows meanwhile; a file that isn't there yet
    // counts as not reported.
    const auto reported = [] {
        QFile file(diskPath("informeBD.txt"));
        return file.open(QIODevice::ReadOnly) && file.readAll().contains(".grande");
    };
    sistema->f_entrada_aplicacion();
    sistema->f_entrada_aplicacion();
    // The second start found the flag at 1, yet it returns before the large table has been dealt
    // with.
    EXPECT_FALSE(reported());
    sistema->f_salida_aplicacion();
    EXPECT_EQ(flag(), "1") << "the next start has to check them";
    for (const QDeadlineTimer patience(30'000); !reported() && !patience.hasExpired();) settle();
    EXPECT_TRUE(reported());
    sistema->f_salida_aplicacion();
    EXPECT_EQ(flag(), "0");
    sqlca.exec("DROP TABLE grande");
}

TEST_F(CleanExit, WaitsWithTheCheckUntilNoOtherTillWorks) {
    sistema->f_entrada_aplicacion();
    Connection other;
    other.connect(testDatabase());
    // The exits in here must leave the flag at 1 because the check is still owed; with a 0 the
    // start after the loop would write no report.
    for (int start = 0; start < 2; ++start) {
        sistema->f_entrada_aplicacion();
        EXPECT_FALSE(fileExists("informeBD.txt"));
        sistema->f_salida_aplicacion();
    }
    other.disconnect();
    // The server may still list the closed connection, and the next start would put the check off
    // once more.
    waitUntilAlone();
    sistema->f_entrada_aplicacion();
    EXPECT_TRUE(fileExists("informeBD.txt"));
    sistema->f_salida_aplicacion();
    EXPECT_EQ(flag(), "0");
}

TEST_F(CleanExit, TellsWhenTheToolIsMissing) {
    iniWrite(fconfig, "INSTALACION", "bandera", "1");
    iniWrite(fconfig, "INSTALACION", "mysqlbin", "/no/such/folder");
    answerMessage(1, idioma->getitem(11609, "/no/such/folder"));
    sistema->f_entrada_aplicacion();
    EXPECT_FALSE(opened<w_check>());
}

TEST(IdentityNumber, HasItsLetter) {
    // The letter comes from the remainder of the number divided by 23: 12345678 leaves 14, which
    // is Z, and 1234567 leaves 19, which is L. Blanks around the number are ignored, but it needs
    // seven or eight digits and nothing else, or there is no letter.
    const struct { const char *number, *letter; } cases[] = {
        {"12345678", "Z"}, {" 1234567 ", "L"}, {"00000000", "T"}, {"123456", ""}, {"123456789", ""}, {"1234567X", ""}, {"-1234567", ""},
        {"", ""}};
    for (const auto &c : cases) EXPECT_EQ(sistema->f_letra_nif(c.number), c.letter) << c.number;
}
