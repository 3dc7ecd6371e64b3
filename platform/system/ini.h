#pragma once
#include <QString>

/// Ini files as shops have them: names in any letter case, quotes round a value are not part of it, unknown lines and comments stay.
/// A missing file, section or key gives the other value; a key that is there but empty gives "".
QString iniRead(const QString &file, const QString &section, const QString &key, const QString &other = QString(""));
/// Creates file (readable by its owner alone), section and key; never leaves half a file. False when nothing was written.
bool iniWrite(const QString &file, const QString &section, const QString &key, const QString &value);
