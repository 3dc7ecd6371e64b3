// What a shop needs before its program starts: ini files, the database server, and a database with the rows of a new shop.
// What is there stays as it is, but for the settings that are named.
//     prepare FOLDER [empty|demo [SETTING=VALUE...]]
#include "printing/printer.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/password.h"
#include "system/programs.h"
#include <QFile>
#include <QRandomGenerator>
#include <pwd.h>
#include <unistd.h>

static const QString project = PROJECT_FOLDER;
static const QString ownSocket = "data/socket";

[[noreturn]] static void fail(const QString &why) {
    std::fprintf(stderr, "%s\n", qPrintable(why.trimmed()));
    std::exit(1);
}

static void writeIniFiles(const QString &kind) {
    // Where there are others, the login asks which
    const QString printer = kind == "demo" || printers().size() == 1 ? pdfPrinter : "";
    const QString parameters = QString("DATABASE=zoqtpv;UID=%1;PWD=;SERVER=%2;").arg(getpwuid(geteuid())->pw_name, ownSocket);
    const struct { const char *file, *section, *key; QString value; } entries[] = {
        {"impresoras.ini", "Impresoras", "ticket", printer}, {"impresoras.ini", "Impresoras", "listados", printer},
        {"impresoras.ini", "Impresoras", "facturas", printer}, {"impresoras.ini", "Impresoras", "etiquetas", printer},
        {"impresoras.ini", "Impresoras", "cocina", ""}, {"impresoras.ini", "Impresoras", "camara", ""},
        {"zoqtpv.ini", "Almacen", "Almacen", "1"}, {"zoqtpv.ini", "Caja", "Caja", "1"},
        {"zoqtpv.ini", "Empresa", "Empresa", "1"}, {"zoqtpv.ini", "Idioma", "Idioma", "1"},
        {"zoqtpv.ini", "INSTALACION", "bandera", "0"}, {"zoqtpv.ini", "INSTALACION", "mysqlbin", "/usr/bin"},
        {"zoqtpv.ini", "INSTALACION", "Web", ""},
        {"zoqtpv.ini", "Ticket", "Puerto", ""},
        {"zoqtpv.ini", "BBDD", "DBMS", "MariaDB"}, {"zoqtpv.ini", "BBDD", "DBParm", parameters},   // last: with it they are complete
    };
    for (const auto &[file, section, key, value] : entries)
        if (!iniWrite(file, section, key, value)) fail(QString("%1 can't be written in %2").arg(file, installationFolder()));
}

static bool hasShop(Connection &server, const QString &database) {
    return !server.value("SELECT count(*) FROM " + database + ".indices").isNull()
        && server.value("SELECT count(*) FROM " + database + ".indices") > 0;
}

/// The rows of a new shop come all at once: what was interrupted has only empty tables.
static bool isEmpty(Connection &server, const QString &database) {
    QStringList tables;
    Cursor names(server, "SELECT table_name FROM information_schema.tables WHERE table_schema = ?", {database});
    while (names.next()) tables << names.value(0).text();
    return !names.failed() && std::all_of(tables.begin(), tables.end(), [&](const QString &table) {
        return server.select("SELECT 1 FROM " + database + ".`" + table + "` LIMIT 1").status() == SqlNone;
    });
}

static QString randomPassword() {
    static const QString letters = "abcdefghjkmnpqrstuvwxyz23456789";                    // none that look alike
    QString password;
    for (int i = 0; i < 12; ++i) password += letters[QRandomGenerator::system()->bounded(int(letters.size()))];
    return password;
}

static void createShop(Connection &server, const ConnectionData &data, const QString &kind) {
    if (!isEmpty(server, data.database))
        fail(QString("The database %1 on %2 holds something else than a shop").arg(data.database, data.server));
    if (server.exec("CREATE OR REPLACE DATABASE " + data.database) != SqlDone) fail(server.error().text);

    const QString password = randomPassword();
    std::printf("Creating the shop. Its first user is \"admin\", with the password %s\nWrite it down: it is shown only now.\n",
                qPrintable(password));
    std::fflush(stdout);

    QStringList arguments {kind, "--user=" + data.user, data.server.contains('/') ? "--socket=" + data.server : "--host=" + data.server,
                           data.database};
    if (data.port) arguments.insert(1, QString("--port=%1").arg(data.port));
    const Ended loaded = runProgram(project + "/database/load", arguments,
                                    {{"clave", hashPassword(password)}, {"MYSQL_PWD", data.password}});
    if (!loaded) fail("The shop could not be created: " + loaded.errors.trimmed().section('\n', -1));
}

/// A newer program brings texts that the shop lacks. Those it has stay as they are; its own languages get the Spanish ones, to be
/// translated.
static void addNewTexts(Connection &server, const QString &database) {
    QFile file(project + "/database/texts.tsv");
    if (!file.open(QFile::ReadOnly)) return;
    const QStringList lines = QString::fromUtf8(file.readAll()).split('\n', Qt::SkipEmptyParts).mid(1);
    QStringList numbers;                         // it may also have some that the program no longer brings
    for (const QString &line : lines) numbers << QString::number(line.section('\t', 0, 0).toInt());
    if (server.value(QString("SELECT count(*) FROM %1.multileng WHERE idi_pk = 1 AND multil_codigo IN (%2)")
                     .arg(database, numbers.join(','))) >= lines.size()) return;
    server.save([&] {
        for (const QString &line : lines) {
            const QStringList text = line.split('\t');              // number, Spanish, English
            server.exec("INSERT IGNORE INTO " + database + ".multileng (multil_codigo, idi_pk, multil_desc) VALUES (?, 1, ?), (?, 2, ?)",
                        text[0].toInt(), text[1], text[0].toInt(), text[2]);
        }
        server.exec(QString("INSERT IGNORE INTO %1.multileng (multil_codigo, idi_pk, multil_desc)"
                            " SELECT multil_codigo, idioma.idi_pk, multil_desc "
                            "FROM %1.multileng texto JOIN %1.idi_idioma idioma WHERE texto.idi_pk = 1").arg(database));
    });
}

static QString warehouse() { return iniRead("zoqtpv.ini", "Almacen", "Almacen", "1"); }

/// A further shop of the business has a number of its own in zoqtpv.ini, and begins with what the first one has.
static void addWarehouse(Connection &server, const QString &database) {
    if (server.value("SELECT count(*) FROM " + database + ".descriptores WHERE desc_alm = ?", warehouse()) > 0) return;
    server.save([&] {
        server.exec("INSERT IGNORE INTO " + database + ".almacenes (alm_pk, alm_nombre) VALUES (?, 'TIENDA')", warehouse());
        server.exec("INSERT IGNORE INTO " + database + ".cajas (caja_pk, caja_alm, caja_desc) VALUES (?, ?, 'CAJA')",
                    iniRead("zoqtpv.ini", "Caja", "Caja", "1"), warehouse());
        for (const auto &[table, number, columns] : {std::tuple {"descriptores", "desc_alm", "desc_pk, desc_codigo, desc_desc"},
                                                     {"usa_usuario_almacen", "alm_pk", "usu_pk"}, {"emp_alm", "alm_pk", "emp_pk"}})
            server.exec(QString("INSERT IGNORE INTO %1.%2 (%3, %4) SELECT ?, %4 FROM %1.%2 WHERE %3 = 1")
                        .arg(database, table, number, columns), warehouse());
    });
}

/// The switches of an installation, such as sizes or seasons, have no window.
static void changeSetting(Connection &server, const QString &database, const QString &setting) {
    const QString number = setting.section('=', 0, 0), value = setting.section('=', 1);
    if (server.exec("UPDATE " + database + ".descriptores SET desc_codigo = ? WHERE desc_pk = ? AND desc_alm = ?", value, number,
                    warehouse()) != SqlDone)
        fail(server.error().text);
    if (!server.rows()) fail(QString("There is no setting %1").arg(number));
}

int main(int count, char **argv) {
    setInstallationFolder(argv[1]);
    const QString kind = argv[2] ? argv[2] : "empty";
    if (iniRead("zoqtpv.ini", "BBDD", "DBParm").isEmpty()) writeIniFiles(kind);
    const ConnectionData data = ConnectionData::parse(iniRead("zoqtpv.ini", "BBDD", "DBParm"));
    if (data.server == ownSocket) {
        const Ended started = runProgram(project + "/database/server", {"."});
        if (!started) fail(started.errors);
    }

    Connection server;
    ConnectionData whole = data;
    whole.database = "";
    if (!server.connect(whole)) fail(QString("The database server %1 can't be reached: %2").arg(data.server, server.error().text));
    if (hasShop(server, data.database)) addNewTexts(server, data.database);
    else {
        server.value("SELECT get_lock('a shop is created', 60)");    // another terminal may be at it
        if (!hasShop(server, data.database)) createShop(server, data, kind);
    }
    addWarehouse(server, data.database);
    for (int i = 3; i < count; ++i) changeSetting(server, data.database, argv[i]);
}
