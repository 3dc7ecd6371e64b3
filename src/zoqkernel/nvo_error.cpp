#include "zoqkernel/nvo_error.h"
#include "datawindow/datastore.h"
#include "datawindow/failing.h"
#include "system/files.h"
#include "windows/dialogs.h"
#include "windows/program.h"
#include "windows/window.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include <QDeadlineTimer>
#include <QHash>
#include <QThread>
#include <syslog.h>

Service<nvo_error> errores;

/// Tells that the connection is lost: an empty list must not look as if the shop had no customers. One notice for all that an event could
/// not read.
static void tellLost() {
    static std::weak_ptr<void> telling;
    if (!telling.expired() || openWindows().empty()) return;
    Window &window = *openWindows().back();
    telling = window.alive();
    window.post([] {
        showWarning({12115, "No hay conexión con la base de datos: lo que falta en la pantalla no se ha podido leer."
                            " Compruebe la red y vuelva a intentarlo."});
        telling.reset();
    });
}

/// Tells that the server's disk is full: a till that goes on selling loses every sale. False for other errors.
static bool tellFull(const SqlError &error) {
    constexpr int diskFull = 1021, tableFull = 1114;
    const bool full = error.code == diskFull || error.code == tableFull || error.text.contains("No space left");
    if (full && !openWindows().empty())
        openWindows().back()->post([] {
            showError({14407, "El disco del servidor está lleno: no se puede guardar nada. Libere espacio y vuelva a intentarlo."});
        });
    return full;
}

/// Writes into the log, with the window and the list at work.
static void note(long code, const QString &text, const QString &statement = {}) {
    const auto [lista, fila] = failing();
    QStringList lugar {runningWindow(), lista};
    lugar.removeAll("");
    errores->f_error(lugar.join("->"), code, text, statement, fila);
}

void nvo_error::f_init() {
    Connection::onError = [](const Connection &connection, const SqlError &error) {
        note(error.code, error.text, error.statement);
        if (tellFull(error)) return;
        if (&connection == &sqlca && error.unsure) tellUnsure();
        else if (&connection == &sqlca && !connection.connected()) tellLost();
    };
    DataStore::onFault = [](const QString &fault) { note(0, fault); };
    Program::onFault = [](const QString &where, const QString &what) {
        errores->f_error(where, 0, what);
        message(app_name, what, Icon::Stop);
    };
}

static const QString file = "errorlog.txt", older = "errorlog.old.txt";

/// Begins a new file when the log gets too long. One older file stays.
static void startAnew() {
    constexpr qint64 most = 2'000'000;
    if (fileLength(file) > most && copyFile(file, older, Existing::Replace)) deleteFile(file);
}

/// Whether the same error was logged within the last hour: a till without its server fails a hundred times a minute.
static bool isKnown(const QString &what) {
    static QHash<QString, QDeadlineTimer> known;
    if (!fileExists(file) || known.size() > 1000) known.clear();
    QDeadlineTimer &quiet = known[what];
    if (!quiet.hasExpired()) return true;
    quiet = QDeadlineTimer(std::chrono::hours(1));
    return false;
}

/// Opens the log, waiting while another program of this folder writes into it.
static TextFile openLog() {
    for (int tries = 0; tries < 50; ++tries) {
        TextFile log(file, TextFile::Append);
        if (log) return log;
        QThread::msleep(10);
    }
    return TextFile(file, TextFile::Append);
}

void nvo_error::f_error(const QString &nombre, long sqldbcode, const QString &sqlerrtext, const QString &sqlsyntax, long row) {
    const QString text = sqlerrtext.left(100'000);
    if (isKnown(QStringList {nombre, QString::number(sqldbcode), text, sqlsyntax, QString::number(row)}.join('\n'))) return;
    startAnew();
    const QString entry = QStringList {
        "",
        "--------------------------------------------------",
        "",
        QString("%1 --> %2").arg(QDateTime::currentDateTime().toString("dd/MM/yyyy hh:mm:ss")).arg(sqldbcode),
        QString("Usuario: %1 Caja: %2").arg(gv_key).arg(gi_numcaja),
        "",
        text,
        "",
        "LUGAR:" + nombre,
        "",
        "SQL: ",
        sqlsyntax,
        "",
        "SQL ROW: ",
        QString::number(row),
    }.join("\r\n");
    // Letters that the file's code page lacks are replaced, so that the entry is written all the same.
    TextFile log = openLog();
    if (log.write(fromCodePage(toCodePage(entry))) < 0 || !log.close()) syslog(LOG_ERR, "%s", qPrintable(entry));
}
