#pragma once
#include <QString>
#include <QStringList>
#include <QList>

struct Ended { int code = -1; QString output, errors; explicit operator bool() const { return code == 0; } };

/// Always an argument list, never a command line for a shell.
bool startProgram(const QString &program, const QStringList &arguments = {});
/// Waits; the environment gets what must not stand on a command line, such as passwords.
Ended runProgram(const QString &program, const QStringList &arguments = {}, const QList<std::pair<QString, QString>> &environment = {}, int seconds = 60);
bool openWithItsProgram(const QString &fileOrAddress);

QString hashPassword(const QString &password);   ///< salted, Argon2id
bool passwordFits(const QString &password, const QString &hash);             ///< false for an empty hash, whatever is typed
