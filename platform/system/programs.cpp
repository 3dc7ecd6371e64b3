/*
 * Starts other programs, detached, with waiting or in the background, and opens files or addresses
 * with what the system provides. runProgram() and runProgramBehind() share start() for the launch
 * and ended() for the result; they differ in how they learn of the end, one by waiting in slices,
 * the other by a signal.
 */
#include "system/programs.h"
#include "system/files.h"
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDesktopServices>
#include <QProcess>
#include <QUrl>

/// The path of a program: of the installation folder, or else by its name for the system to find.
static QString whereIs(const QString &program) { return fileExists(program) ? diskPath(program) : program; }

bool startProgram(const QString &program, const QStringList &arguments) { return QProcess::startDetached(whereIs(program), arguments); }

static void start(QProcess &process, const QString &program, const QStringList &arguments,
                  const QList<std::pair<QString, QString>> &environment) {
    // The given values are added to our own environment and replace variables of the same name.
    QProcessEnvironment all = QProcessEnvironment::systemEnvironment();
    for (const auto &[name, value] : environment) all.insert(name, value);
    process.setProcessEnvironment(all);
    process.start(whereIs(program), arguments);
    // A program that reads its input finds the end at once and doesn't wait for more.
    process.closeWriteChannel();
}

static Ended ended(QProcess &process, bool finished, const QString &reason) {
    const QString errors = QString::fromLocal8Bit(process.readAllStandardError());
    return {finished ? process.exitCode() : -1, QString::fromLocal8Bit(process.readAllStandardOutput()),
            finished ? errors : errors + reason};
}

void runProgramBehind(const QString &program, const QStringList &arguments, const QList<std::pair<QString, QString>> &environment,
                      const std::function<void(const Ended &)> &then) {
    // The application owns the process, so it goes when the application does.
    auto *process = new QProcess(QCoreApplication::instance());
    // Queued, so `then` runs from the event loop even when the start fails at once, inside start()
    // below.
    QObject::connect(process, &QProcess::stateChanged, process, [process, then](QProcess::ProcessState state) {
        if (state != QProcess::NotRunning) return;
        // Takes effect only back in the event loop, so the process can still be read in the next
        // line. UnknownError is what error() gives when nothing went wrong.
        process->deleteLater();
        then(ended(*process, process->error() == QProcess::UnknownError, process->errorString()));       // which says that it didn't start
    }, Qt::QueuedConnection);
    start(*process, program, arguments, environment);
}

Ended runProgram(const QString &program, const QStringList &arguments, const QList<std::pair<QString, QString>> &environment, int seconds,
                 const std::function<void()> &meanwhile) {
    QProcess process;
    start(process, program, arguments, environment);
    // Set before the wait for the start, so that this time counts, too.
    const QDeadlineTimer patience(seconds * 1000);
    const bool started = process.waitForStarted();
    // Slices of 100 ms: a wait of 60 seconds calls `meanwhile` about 600 times at most.
    while (process.state() != QProcess::NotRunning && !patience.hasExpired())
        if (!process.waitForFinished(100) && meanwhile) meanwhile();
    const bool finished = started && process.state() == QProcess::NotRunning && process.exitStatus() == QProcess::NormalExit;
    // Taken before kill(), which would put its own message in place of the first reason.
    const QString reason = process.errorString();
    if (process.state() != QProcess::NotRunning) {
        process.kill();
        // Waits until the killed program is gone, so that its last output can be read and the
        // object may be destroyed.
        process.waitForFinished();
    }
    return ended(process, finished, reason);
}

bool openWithItsProgram(const QString &fileOrAddress) {
    // A file that exists goes first; anything else is taken for an address, whose scheme may be
    // missing.
    return QDesktopServices::openUrl(fileExists(fileOrAddress) ? QUrl::fromLocalFile(diskPath(fileOrAddress))
                                     : QUrl::fromUserInput(fileOrAddress));
}
