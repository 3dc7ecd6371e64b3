#pragma once
#include <QString>

/// Where a store is while a statement or a name of it fails, for the log: its layout, and the row that is written, from 1, or 0. Nothing
/// when no store is at work.
struct Failing { QString layout; long row = 0; };
Failing failing();
