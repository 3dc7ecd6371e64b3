#pragma once
#include <QString>

/// Whether a chosen file holds a picture; the user is told when it doesn't.
bool isPicture(const QString &file);
