#pragma once
#include <QtGlobal>
#include <functional>

class Window;
enum class Key : int;

/// The time at which the current key was struck, in milliseconds of the keyboard's clock. Keys wait while the program is busy, and a
/// scanner can still be told from a finger then.
qint64 struckAt();
/// Whether the current key was struck so soon after an earlier one.
bool struckWithin(int milliseconds, qint64 earlier);
/// Whether the current key came so soon after the one before it that a scanner types.
bool scanning();

/// Whether the box with the focus takes an amount or a date, which no scanned code can be.
bool measuring(Window &window);
/// A rule for all windows: called with each key that a window's own `key` has let pass. True when it has done its work.
extern std::function<bool(Window &, Key)> unusedKey;
