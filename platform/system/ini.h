#pragma once
#include <QString>

/// Reads a value of an ini file. Names may be in any letter case, quotes round a value are not part of it. A missing file, section or key
/// gives the other value; a key that is there but empty gives "".
QString iniRead(const QString &file, const QString &section, const QString &key, const QString &other = QString(""));
/// Writes a value; unknown lines and comments stay. Creates file (readable by its owner alone), section and key, and never leaves half a
/// file. False when nothing was written.
bool iniWrite(const QString &file, const QString &section, const QString &key, const QString &value);
