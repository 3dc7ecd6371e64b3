/*
 * Runs the prepare program, and the run script around it, against a real shop in a temporary
 * folder, then looks through a database connection at what they have made. The suite creates one
 * folder and one server for all its tests, so each test meets what earlier ones have left in the
 * tables and the ini file. Tests provoke crashes by killing the server and then wait until its
 * keeper has started another. The last test leaves the ini file naming a database that is no shop,
 * so a test added after it has to name the right one first.
 */
#include "sql/connection.h"
#include "system/ini.h"
#include "system/password.h"
#include "system/programs.h"
#include "testing/folder.h"
#include <QCoreApplication>
#include <QDir>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <thread>

/// A new shop, made ready as `./run` does it.
class Start : public testing::Test {
protected:
    static void SetUpTestSuite() {
        // The blank in the folder's name makes every path that prepare and the server handle
        // contain one.
        folder = new QTemporaryDir(QDir::tempPath() + "/una tienda XXXXXX");
        users = open(qPrintable(file("users")), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
        // This lock marks the shop as in use, and the server is expected to shut down once it is
        // released. Programs started from here don't inherit the descriptor, or they would hold
        // the lock beyond the end of the suite.
        flock(users, LOCK_SH);
        first = prepare();
        ASSERT_TRUE(first) << first.errors.toStdString();
    }
    static void TearDownTestSuite() {
        close(users);
        QFile log(file("server.log"));
        ASSERT_TRUE(log.open(QFile::ReadOnly));
        EXPECT_TRUE(soon([&] { return log.readAll().contains("Shutdown complete"); })) << "the server goes on without anybody";
        delete folder;
    }

    static QString file(const QString &name) { return folder->filePath(name); }
    static Ended prepare(const QStringList &more = {}) {
        return runProgram(QCoreApplication::applicationDirPath() + "/prepare", QStringList {folder->path()} + more);
    }
    /// The database that the shop's ini file names.
    static bool connect(Connection &shop) {
        ConnectionData data = ConnectionData::parse(iniRead(file("zoqtpv.ini"), "BBDD", "DBParm"));
        // The ini file names the server's socket relative to the shop's folder, but a connection
        // from here needs the full path.
        data.server = file(data.server);
        return shop.connect(data);
    }
    static void nameDatabase(const QString &name) {
        const QString ini = file("zoqtpv.ini");
        iniWrite(ini, "BBDD", "DBParm", iniRead(ini, "BBDD", "DBParm").replace(QRegularExpression("DATABASE=\\w+"), "DATABASE=" + name));
    }
    static pid_t server() {
        QFile pid(file("data/" + QDir(file("data")).entryList({"*.pid"}).value(0)));
        // Gives 0 while there is no pid file or it can't be read, as may happen between a crash
        // and the next start.
        return pid.open(QFile::ReadOnly) ? pid.readAll().trimmed().toInt() : 0;
    }
    /// Lets the server crash, and waits for the one that takes its place.
    static bool replaceServer(Connection &shop) {
        const pid_t crashed = server();
        kill(crashed, SIGKILL);
        // Another number isn't enough, because server() is also 0 while no server runs, and a new
        // one needs time before it accepts anybody. Connecting also reads the ini file again, so a
        // changed login or database takes effect here.
        return soon([&] { return server() != crashed && connect(shop); });
    }
    static bool soon(const std::function<bool()> &condition) {
        // Tries 300 times with a tenth of a second between, so it gives up after 30 seconds plus
        // the time that the condition itself takes.
        for (int i = 0; i < 300; ++i) {
            if (condition()) return true;
            usleep(100'000);
        }
        return false;
    }

    static inline QTemporaryDir *folder;
    static inline int users;
    static inline Ended first;
};

TEST_F(Start, CreatesAShopOnceAndFindsItAgain) {
    const QString password = QRegularExpression("password (\\w+)").match(first.output).captured(1);
    EXPECT_EQ(password.size(), 12);
    EXPECT_EQ(QFile::permissions(file("zoqtpv.ini")) & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    {
        Connection shop;
        ASSERT_TRUE(connect(shop));
        EXPECT_TRUE(passwordFits(password, shop.value("SELECT usu_clave FROM usuarios WHERE usu_login = 'admin'")));
        shop.exec("UPDATE empresa SET emp_desc = 'LA MÍA'");
    }

    // The server crashes, and comes back by itself
    Connection shop;
    EXPECT_TRUE(replaceServer(shop));

    // A newer program brings texts that this shop lacks, and no longer has some of its own
    shop.exec("UPDATE multileng SET multil_desc = 'OTRO' WHERE multil_codigo = 6 AND idi_pk = 1");
    shop.exec("DELETE FROM multileng WHERE multil_codigo = 13");
    shop.exec("INSERT INTO multileng (multil_codigo, idi_pk, multil_desc) VALUES (99998, 1, 'VIEJO')");
    shop.exec("INSERT INTO idi_idioma (idi_pk, idi_desc, idi_cod) VALUES (3, 'Català', 'CA')");
    shop.exec("INSERT INTO multileng (multil_codigo, idi_pk, multil_desc) VALUES (6, 3, 'Nou')");

    const Ended second = prepare();
    EXPECT_TRUE(second) << second.errors.toStdString();
    // A start that finds its shop says nothing. A new password would show up here.
    EXPECT_EQ(second.output, "");
    EXPECT_EQ(shop.value("SELECT emp_desc FROM empresa"), "LA MÍA");
    // The texts come by code and then by language. Code 6 keeps the changed OTRO and the shop's
    // own Nou. Code 13 is back in all three languages, and the third, for which the program brings
    // no text, gets the Guardar of language 1.
    EXPECT_EQ(shop.value("SELECT GROUP_CONCAT(multil_desc ORDER BY multil_codigo, idi_pk) FROM multileng WHERE multil_codigo IN (6, 13)"),
              "OTRO,New,Nou,Guardar,Save,Guardar");
}

TEST_F(Start, KeepsAServerAgainThatNobodyWatches) {
    const pid_t left = server();
    const pid_t keeper = runProgram("ps", {"-o", "ppid=", "-p", QString::number(left)}).output.trimmed().toInt();
    // The server's parent is the process that replaces it after a crash. A parent of 1 would mean
    // that there is no keeper, and the kill below would be aimed at the system's first process.
    ASSERT_GT(keeper, 1);
    kill(keeper, SIGKILL);
    EXPECT_TRUE(prepare());
    // The same number shows that prepare has put a new keeper beside the running server instead of
    // starting another. The crash that follows shows that this keeper does its work.
    EXPECT_EQ(server(), left);
    Connection shop;
    EXPECT_TRUE(replaceServer(shop));
}

TEST_F(Start, OpensACopyOfAShopThatSomebodyElseHad) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    const QString me = shop.value("SELECT current_user()").text().section('@', 0, 0);
    EXPECT_EQ(shop.exec("RENAME USER '" + me + "'@localhost TO 'luis y eva'@localhost"), SqlDone);
    const QString ini = file("zoqtpv.ini");
    // The name is put right behind the equals sign, so this entry has to be empty beforehand. From
    // here on the ini file and the database agree on a user who isn't the one running the test.
    iniWrite(ini, "BBDD", "DBParm", iniRead(ini, "BBDD", "DBParm").replace("UID=", "UID=luis y eva"));
    EXPECT_TRUE(replaceServer(shop));
    const Ended opened = prepare();
    EXPECT_TRUE(opened) << opened.errors.toStdString();
    EXPECT_EQ(shop.value("SELECT current_user()"), me + "@localhost");
    shop.exec("DROP USER 'luis y eva'@localhost");
}

/// Root could write there, and the shop's owner would no longer get in.
TEST_F(Start, LeavesAFolderAloneThatBelongsToSomebodyElse) {
    const QTemporaryDir project;
    // For an ordinary user the root folder belongs to somebody else. Root owns that one itself, so
    // it gets a folder that is given away to user 65534.
    const QString theirs = geteuid() ? "/" : project.filePath("theirs");
    if (!geteuid()) {
        ASSERT_TRUE(QDir().mkdir(theirs) && chown(qPrintable(theirs), 65534, 65534) == 0);
    }
    QDir().mkdir(project.filePath("shops"));
    ASSERT_TRUE(QFile::link(theirs, project.filePath("shops/tienda")) && QFile::copy(projectFolder() + "/run", project.filePath("run")));
    const Ended refused = runProgram(project.filePath("run"), {}, {{"QT_QPA_PLATFORM", "offscreen"}, {"SUDO_UID", ""}});
    EXPECT_EQ(refused.code, 1);
    EXPECT_TRUE(refused.errors.contains("sudo chown -R " + QString::number(geteuid()) + ' ' + theirs)) << refused.errors.toStdString();
    if (!geteuid()) {
        // Checked for root alone, because the other case looks at the system's root folder, which
        // is never empty.
        EXPECT_TRUE(QDir(theirs).isEmpty(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot));
    }
}

TEST_F(Start, MakesAShopWhereEverybodyMayHaveAFolder) {
    const QTemporaryDir project;
    ASSERT_TRUE(QDir(project.path()).mkdir("cmake") && chmod(qPrintable(project.path()), 0755) == 0);
    QFile build(project.filePath("cmake/build.sh"));
    // This script takes the place of the real build and ends with 7, so a 7 from the run script
    // shows that it has accepted the folder and gone on to build. Everybody may read it because
    // the command may run as another user.
    ASSERT_TRUE(build.open(QFile::WriteOnly) && build.write("exit 7") && build.setPermissions(QFile::Permissions(0x4444)));
    build.close();
    ASSERT_TRUE(QFile::link("/tmp", project.filePath("shops")) && QFile::copy(projectFolder() + "/run", project.filePath("run")));
    QStringList command {"env", "QT_QPA_PLATFORM=offscreen", project.filePath("run")};
    // Root may write anywhere, so the test would show nothing about a folder open to everybody. It
    // steps down to a user without rights of its own.
    if (!geteuid()) command = QStringList {"setpriv", "--reuid=65534", "--clear-groups"} + command;
    const Ended began = runProgram(command.takeFirst(), command);
    EXPECT_EQ(began.code, 7) << began.errors.toStdString();
}

TEST_F(Start, GivesAManagerANewPasswordAndNobodyElse) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    shop.exec("INSERT INTO perfiles (perf_pk, perf_desc) VALUES (3, 'HALF A MANAGER')");
    shop.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) SELECT 9000, per_pk, 3 FROM permisos WHERE per_nombre = 'usus_usu'");
    // Users 2 to 5 each miss one thing: 2 isn't active, 3 has a profile with a single permission,
    // 4 has no login and 5 belongs to alm_pk 2. Users 6 and 7 lack nothing, and the lower number
    // is chosen.
    shop.exec("INSERT INTO usuarios (usu_pk, usu_login, usu_clave, perf_pk, usu_activo) VALUES (2, 'left', 'old', 1, 2),"
              " (3, 'half', 'old', 3, 1), (4, '', 'old', 1, 1), (5, 'far', 'old', 1, 1), (6, 'eva', 'old', 1, 1), (7, 'leo', 'old', 1, 1)");
    shop.exec("INSERT INTO usa_usuario_almacen (usu_pk, alm_pk) VALUES (2, 1), (3, 1), (4, 1), (5, 2), (6, 1), (7, 1)");
    shop.exec("UPDATE usuarios SET usu_activo = 2 WHERE usu_pk = 1");
    const QString before = "SELECT group_concat(usu_pk) FROM usuarios WHERE usu_clave = 'old'";

    // With the setting at 1 only users of the shop's own alm_pk count, so eva is chosen. At 0 this
    // no longer matters, and far comes first with number 5. The list holds those who still have
    // their old password.
    for (const auto &[several, login, unchanged] : {std::tuple {"1", "eva", "2,3,4,5,7"}, {"0", "far", "2,3,4,7"}}) {
        shop.exec("UPDATE descriptores SET desc_codigo = ? WHERE desc_pk = 26", several);
        const Ended given = prepare({"empty", "password"});
        const auto told = QRegularExpression("password of \"(\\w+)\" is (\\w{12})\n").match(given.output);
        EXPECT_EQ(told.captured(1), login) << given.errors.toStdString();
        EXPECT_TRUE(passwordFits(told.captured(2), shop.value("SELECT usu_clave FROM usuarios WHERE usu_login = ?", login)));
        EXPECT_EQ(shop.value(before), unchanged);
    }
    // Leaves 2, 3 and 4, none of whom may get a password. The program must then fail, print
    // nothing and change nobody.
    shop.exec("UPDATE usuarios SET usu_activo = 2 WHERE usu_pk > 4");
    const Ended nobody = prepare({"empty", "password"});
    EXPECT_EQ(nobody.code, 1);
    EXPECT_EQ(nobody.output, "");
    EXPECT_EQ(shop.value(before), "2,3,4,7");

    shop.exec("DELETE FROM usuarios WHERE usu_pk > 1");
    shop.exec("DELETE FROM usa_usuario_almacen WHERE usu_pk > 1");
    shop.exec("DELETE FROM perm_perf WHERE perf_pk = 3");
    shop.exec("DELETE FROM perfiles WHERE perf_pk = 3");
    shop.exec("UPDATE usuarios SET usu_activo = 1");
}

TEST_F(Start, SaysToStartAgainWhenTheServerDiesDuringAChange) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    // With the newest entry forgotten, the next prepare has to carry that change out again and
    // then record it. The lock below stops it at exactly that INSERT.
    shop.exec("DELETE FROM cambios_esquema ORDER BY cambio_archivo DESC LIMIT 1");
    shop.exec("LOCK TABLES cambios_esquema READ");               // lets the start wait at its end
    Ended broken;
    std::thread other([&] { broken = prepare(); });
    // Only when the INSERT appears in the process list is prepare certainly waiting there. An
    // earlier kill would hit some other step.
    EXPECT_TRUE(soon([&] {
        return shop.value("SELECT count(*) FROM information_schema.processlist WHERE info LIKE 'INSERT INTO cambios%'") > 0;
    }));
    kill(server(), SIGKILL);
    other.join();
    EXPECT_TRUE(broken.errors.contains("Start again")) << broken.errors.toStdString();
    // The keeper needs a while to bring the server back, so prepare is repeated until it succeeds.
    // The interrupted change has to be able to run a second time.
    EXPECT_TRUE(soon([] { return bool(prepare()); }));
}

TEST_F(Start, SwitchesSettingsOnThatHaveNoWindow) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    shop.exec("INSERT INTO articulos (art_pk, art_stock_actual) VALUES (1, 7)");
    // The second run must leave the 7 pieces as they are, neither adding them again nor setting
    // them back.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(prepare({"empty", "32=1"}));
    EXPECT_EQ(shop.value("SELECT talla_stock FROM tallas WHERE art_pk = 1 AND talla_alm = 1"), 7) << "it would no longer be sold";
    EXPECT_EQ(shop.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = 32"), "1");
    EXPECT_FALSE(prepare({"empty", "3200=1"}));
}

TEST_F(Start, AFurtherShopBeginsWithWhatTheFirstOneHas) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    iniWrite(file("zoqtpv.ini"), "Almacen", "Almacen", "7");
    iniWrite(file("zoqtpv.ini"), "Caja", "Caja", "9");
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(prepare({"empty", "48=1"}));
    EXPECT_EQ(shop.value("SELECT desc_codigo FROM descriptores WHERE desc_pk = 48 AND desc_alm = 7"), "1");
    // The 7 is the caja's caja_alm and the 1 is the number of users allowed there. Two runs must
    // not make it 72.
    EXPECT_EQ(shop.value("SELECT concat(caja_alm, (SELECT count(*) FROM usa_usuario_almacen WHERE alm_pk = 7)) FROM cajas"
                         " WHERE caja_pk = 9"), "71");
    iniWrite(file("zoqtpv.ini"), "Almacen", "Almacen", "1");
}

TEST_F(Start, MakesAnewOnlyWhatWasNeverFinished) {
    Connection shop;
    ASSERT_TRUE(connect(shop));
    shop.exec("CREATE DATABASE half");
    // A database with this table but without the rest stands for a shop whose making was
    // interrupted. Prepare makes it anew and tells its password once.
    shop.exec("CREATE TABLE half.articulos (art_pk int)");
    nameDatabase("half");
    const QString told = prepare({"empty", "password"}).output;
    EXPECT_EQ(told.count("shown only now"), 1) << told.toStdString();
    const QString password = QRegularExpression("password (\\w{12})\n").match(told).captured(1);
    EXPECT_TRUE(passwordFits(password, shop.value("SELECT usu_clave FROM half.usuarios")));

    shop.exec("CREATE DATABASE other");
    // Nothing here belongs to a shop, so prepare has to refuse and leave the song where it is.
    shop.exec("CREATE TABLE other.songs (title text)");
    shop.exec("INSERT INTO other.songs VALUES ('Granada')");
    nameDatabase("other");
    const Ended refused = prepare();
    EXPECT_EQ(refused.code, 1);
    EXPECT_TRUE(refused.errors.contains("something else than a shop")) << refused.errors.toStdString();
    EXPECT_EQ(shop.value("SELECT title FROM other.songs"), "Granada");
}
