#pragma once
#include <QString>

QString hashPassword(const QString &password);   ///< salted, Argon2id
bool passwordFits(const QString &password, const QString &hash);             ///< false for an empty hash, whatever is typed

/// A text that somebody has to read again, which a password can't be checked against: encrypted with a key. "" for another key; what was
/// never sealed comes back as it is.
QString sealed(const QString &text, const QString &key);
QString unsealed(const QString &stored, const QString &key);
