#pragma once
#include <QList>
#include <QString>
#include <QStringList>
#include <functional>

/// What a program left behind; the code is -1 when it didn't start, crashed or took too long, and `errors` says so.
struct Ended { int code = -1; QString output, errors; explicit operator bool() const { return code == 0; } };

/// Always an argument list, never a command line for a shell.
bool startProgram(const QString &program, const QStringList &arguments = {});
/// Waits; the environment gets what must not stand on a command line, such as passwords. `meanwhile` runs now and then during a long wait.
Ended runProgram(const QString &program, const QStringList &arguments = {}, const QList<std::pair<QString, QString>> &environment = {},
                 int seconds = 60, const std::function<void()> &meanwhile = {});
/// Goes on at once; the answer comes later, as an event. It ends with the program.
void runProgramBehind(const QString &program, const QStringList &arguments, const QList<std::pair<QString, QString>> &environment,
                      const std::function<void(const Ended &)> &then);
bool openWithItsProgram(const QString &fileOrAddress);
