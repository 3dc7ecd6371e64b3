#include "zoqkernel/nvo_system.h"
#include "sql/connection.h"
#include "system/files.h"
#include "system/ini.h"
#include "system/programs.h"
#include "windows/program.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqlogin/w_check.h"

Service<nvo_system> sistema;

static const QString section = "INSTALACION", flag = "bandera";  // "0": no program runs here, and no check is due
static const QString reportFile = "informeBD.txt";

static bool othersWork() {
    return sqlca.value("SELECT count(*) FROM information_schema.processlist WHERE db = database() AND id <> connection_id()") > 0;
}

static QStringList checkArguments(const ConnectionData &data) {
    const QString server = data.server.contains('/') ? "--socket=" + data.server : "--host=" + data.server;
    QStringList arguments {"--no-defaults", "--auto-repair", "--user=" + data.user, server};
    if (data.port) arguments << "--port=" + QString::number(data.port);
    return arguments << data.database;
}

static bool writeReport(const QString &text) {
    TextFile report(reportFile, TextFile::Replace, false);
    return report.write(fromCodePage(toCodePage(text))) >= 0 && report.close();
}

static void checkDatabase(w_check &notice) {
    const QString folder = iniRead(fconfig, section, "mysqlbin", "/usr/bin");
    if (!folderExists(folder)) return showError({11609, "No se encuentra la carpeta %1"}, {folder});
    notice.progress();

    const ConnectionData &data = sqlca.data();
    const Ended check = runProgram(diskPath(folder + "/mariadb-check"), checkArguments(data), {{"MYSQL_PWD", data.password}}, 3600,
                                   repaint);
    notice.progress();

    // A line for each table, "zoqtpv.articulos    OK".
    const QStringList lines = (check.output + check.errors).split('\n', Qt::SkipEmptyParts);
    const bool sound = check && std::all_of(lines.begin(), lines.end(), [](const QString &line) { return line.endsWith("OK"); });
    if (!writeReport(lines.join("\r\n") + "\r\n")) return showError({11340, "No se ha podido comprobar la base de datos."});
    if (!sound) openWithItsProgram(reportFile);
}

void nvo_system::f_entrada_aplicacion() {
    if (iniRead(fconfig, section, flag, "0") == "0") {
        iniWrite(fconfig, section, flag, "1");
    } else if (!(ib_falta_comprobar = othersWork())) {
        auto &notice = static_cast<w_check &>(*show("w_check"));
        checkDatabase(notice);
        notice.leave();
    }
}

void nvo_system::f_salida_aplicacion() { if (!ib_falta_comprobar) iniWrite(fconfig, section, flag, "0"); }

QString nvo_system::f_letra_nif(const QString &pl_dni) {
    const QString dni = pl_dni.trimmed();
    const bool digits = std::all_of(dni.begin(), dni.end(), [](QChar c) { return c >= '0' && c <= '9'; });
    return digits && (dni.size() == 7 || dni.size() == 8) ? QString("TRWAGMYFPDXBNJZSQVHLCKE"[dni.toInt() % 23]) : QString("");
}
