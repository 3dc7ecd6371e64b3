#pragma once
#include <QString>

/// The store that is failing at this moment, for the log: its layout, and the row that is written, from 1, or 0. Empty when no store is at
/// work.
struct Failing { QString layout; long row = 0; };
Failing failing();
