#pragma once
#include <QString>

QString hashPassword(const QString &password);   ///< salted, Argon2id
bool passwordFits(const QString &password, const QString &hash);             ///< false for an empty hash, whatever was typed

/// Encrypts a text that has to be read again, as a hash can't be. unsealed() gives "" for another key; a text that was never sealed comes
/// back as it is.
QString sealed(const QString &text, const QString &key);
QString unsealed(const QString &stored, const QString &key);
