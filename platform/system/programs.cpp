#include "system/programs.h"
#include "system/files.h"
#include <QDeadlineTimer>
#include <QDesktopServices>
#include <QProcess>
#include <QUrl>

/// A program of the installation folder, or one that the system finds by its name.
static QString whereIs(const QString &program) { return fileExists(program) ? diskPath(program) : program; }

bool startProgram(const QString &program, const QStringList &arguments) { return QProcess::startDetached(whereIs(program), arguments); }

Ended runProgram(const QString &program, const QStringList &arguments, const QList<std::pair<QString, QString>> &environment, int seconds,
                 const std::function<void()> &meanwhile) {
    QProcess process;
    QProcessEnvironment all = QProcessEnvironment::systemEnvironment();
    for (const auto &[name, value] : environment) all.insert(name, value);
    process.setProcessEnvironment(all);
    process.start(whereIs(program), arguments);
    process.closeWriteChannel();
    const QDeadlineTimer patience(seconds * 1000);
    const bool started = process.waitForStarted();
    while (process.state() != QProcess::NotRunning && !patience.hasExpired())
        if (!process.waitForFinished(100) && meanwhile) meanwhile();
    const bool finished = started && process.state() == QProcess::NotRunning && process.exitStatus() == QProcess::NormalExit;
    const QString reason = process.errorString();
    if (process.state() != QProcess::NotRunning) {
        process.kill();
        process.waitForFinished();
    }
    const QString errors = QString::fromLocal8Bit(process.readAllStandardError());
    return {finished ? process.exitCode() : -1, QString::fromLocal8Bit(process.readAllStandardOutput()),
            finished ? errors : errors + reason};
}

bool openWithItsProgram(const QString &fileOrAddress) {
    return QDesktopServices::openUrl(fileExists(fileOrAddress) ? QUrl::fromLocalFile(diskPath(fileOrAddress))
                                     : QUrl::fromUserInput(fileOrAddress));
}
