#pragma once
#include <QString>

/// Whether the file that was chosen holds a picture; otherwise the user hears which one can't be read.
bool isPicture(const QString &file);
