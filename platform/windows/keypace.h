#pragma once
#include <QtGlobal>
#include <functional>

class Window;
enum class Key : int;

/// When the key in hand was struck, in milliseconds of the keyboard's clock. Keys wait while the program is busy, and a scanner is still
/// told from a finger then.
qint64 struckAt();
/// Whether that was so soon after an earlier key.
bool struckWithin(int milliseconds, qint64 earlier);
/// The key in hand came so soon after the one before it that a scanner types.
bool scanning();

/// Whether an amount or a date is typed where the focus is, which no scanned code can be.
bool measuring(Window &window);
/// For a rule of all windows: gets each key that a window's own `key` has let pass. True when it has done its work.
extern std::function<bool(Window &, Key)> unusedKey;
