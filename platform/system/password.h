#pragma once
#include <QString>

QString hashPassword(const QString &password);   ///< salted, Argon2id
bool passwordFits(const QString &password, const QString &hash);             ///< false for an empty hash, whatever is typed
