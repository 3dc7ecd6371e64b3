#pragma once
#include <QtGlobal>

/// When the key in hand was struck, in milliseconds of the keyboard's clock. Keys wait while the program is busy, and a scanner is still
/// told from a finger then.
qint64 struckAt();
/// Whether that was so soon after an earlier key.
bool struckWithin(int milliseconds, qint64 earlier);
