#pragma once
#include <QList>
#include <QString>
#include <QStringList>
#include <functional>

/// The output of a program that has ended; the code is -1 when it didn't start, crashed or took too long, and `errors` says so.
struct Ended { int code = -1; QString output, errors; explicit operator bool() const { return code == 0; } };

/// Starts a program, with a list of arguments, never with a command line for a shell.
bool startProgram(const QString &program, const QStringList &arguments = {});
/// Runs a program and waits for its end. The environment takes what must not stand on a command line, such as passwords. `meanwhile` is
/// called now and then during a long wait.
Ended runProgram(const QString &program, const QStringList &arguments = {}, const QList<std::pair<QString, QString>> &environment = {},
                 int seconds = 60, const std::function<void()> &meanwhile = {});
/// Runs a program and goes on at once; `then` is called later, as an event. It is ended with ours.
void runProgramBehind(const QString &program, const QStringList &arguments, const QList<std::pair<QString, QString>> &environment,
                      const std::function<void(const Ended &)> &then);
bool openWithItsProgram(const QString &fileOrAddress);
