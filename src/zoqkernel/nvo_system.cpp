/*
 * Notices at the start that no orderly end was recorded, and then has the tables checked and
 * repaired by mariadb-check. f_entrada_aplicacion() sets a flag in the ini file to "1" and
 * f_salida_aplicacion() puts it back to "0", so a "1" found at the start calls for a check.
 * ib_falta_comprobar links the two: while a check is still owed, the flag stays "1" and the next
 * start tries again.
 */
#include "zoqkernel/nvo_system.h"
#include "sql/connection.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/programs.h"
#include "windows/program.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_check.h"

Service<nvo_system> sistema;

static const QString section = "INSTALACION", flag = "bandera";  // "0": no program runs here, and no check is due
static const QString reportFile = "informeBD.txt";

static bool othersWork() {
    // The program's own connection is left out; others in this database count, whichever program
    // they belong to.
    return sqlca.value("SELECT count(*) FROM information_schema.processlist WHERE db = database() AND id <> connection_id()") > 0;
}

static QStringList checkArguments(const ConnectionData &data) {
    // A server with a slash in it is the path of a socket.
    const QString server = data.server.contains('/') ? "--socket=" + data.server : "--host=" + data.server;
    // The tool accepts --no-defaults only as its first argument. The database comes last, since
    // the names that the caller adds after it are taken as its tables.
    QStringList arguments {"--no-defaults", "--auto-repair", "--user=" + data.user, server};
    if (data.port) arguments << "--port=" + QString::number(data.port);
    return arguments << data.database;
}

enum class Tables { Small, Large };              // checking a large table takes seconds

static QStringList tables(Tables which) {
    constexpr long large = 4'000'000;            // bytes
    QStringList names;
    // One statement serves both groups: the size test gives 1 or 0 and is compared with the group
    // wanted. A table of exactly 4,000,000 bytes, or one without a known size, is small.
    for (Cursor rows(sqlca, "SELECT table_name FROM information_schema.tables WHERE table_schema = database()"
                            " AND table_type = 'BASE TABLE' AND (ifnull(data_length, 0) > ?) = ? ORDER BY table_name",
                     {large, which == Tables::Large}); rows.next();)
        names << rows.value(0).text();
    return names;
}

/// Writes the report of the check, and opens it when something was wrong: a line for each table, "zoqtpv.articulos    OK".
static void report(const Ended &check, TextFile::Mode mode) {
    const QStringList lines = (check.output + check.errors).split('\n', Qt::SkipEmptyParts);
    // The tool's own result counts as well, because a check that printed nothing has no line that
    // could fail.
    const bool sound = check && std::all_of(lines.begin(), lines.end(), [](const QString &line) { return line.endsWith("OK"); });
    TextFile file(reportFile, mode, TextFile::Raw);
    if (file.write(fromCodePage(toCodePage(lines.join("\r\n") + "\r\n"))) < 0 || !file.close())
        return showError({11340, "No se ha podido comprobar la base de datos."});
    if (!sound) openWithItsProgram(reportFile);
}

void nvo_system::f_comprobar(w_check &aviso) {
    const QString folder = iniRead(fconfig, section, "mysqlbin", "/usr/bin");
    const QString tool = diskPath(folder + "/mariadb-check");
    if (!folderExists(folder)) return showError({11609, "No se encuentra la carpeta %1"}, {folder});
    aviso.progress();

    const ConnectionData &data = sqlca.data();
    // The password travels in the environment, so that it doesn't stand in the command line.
    const QList<std::pair<QString, QString>> password {{"MYSQL_PWD", data.password}};
    // The small tables are checked while the user waits. Their report replaces the last one, and
    // that of the large tables is appended to it later.
    report(runProgram(tool, checkArguments(data) + tables(Tables::Small), password, 3600, repaint), TextFile::Replace);
    aviso.progress();

    const QStringList rest = tables(Tables::Large);
    // From here until the large tables are done the check is owed; if the program ends before, the
    // flag stays "1".
    if (!(ib_falta_comprobar = !rest.isEmpty())) return;
    runProgramBehind(tool, checkArguments(data) + rest, password, [](const Ended &check) {
        sistema->ib_falta_comprobar = false;
        report(check, TextFile::Append);
    });
}

void nvo_system::f_entrada_aplicacion() {
    // A missing entry counts as "0". With "1" and others at work nothing is checked now, but the
    // check stays owed.
    if (iniRead(fconfig, section, flag, "0") == "0") {
        iniWrite(fconfig, section, flag, "1");
    } else if (!(ib_falta_comprobar = othersWork())) {
        auto &notice = static_cast<w_check &>(*show("w_check"));
        f_comprobar(notice);
        notice.leave();
    }
}

void nvo_system::f_salida_aplicacion() { if (!ib_falta_comprobar) iniWrite(fconfig, section, flag, "0"); }

QString nvo_system::f_letra_nif(const QString &pl_dni) {
    const QString dni = pl_dni.trimmed();
    const bool digits = std::all_of(dni.begin(), dni.end(), [](QChar c) { return c >= '0' && c <= '9'; });
    // 12345678 leaves 14 when divided by 23, which gives "Z". The length test turns away an empty
    // text, for which `digits` is true, and keeps the number within an int.
    return digits && (dni.size() == 7 || dni.size() == 8) ? QString("TRWAGMYFPDXBNJZSQVHLCKE"[dni.toInt() % 23]) : QString("");
}
