#pragma once
#include <QString>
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

/// What has come at a scanner's pace, up to the current key; `since` tells one such text from the next. Enter and Tab behind a code may
/// take longer than its characters, as radio scanners need it.
struct Scan { QString text; qint64 since = 0; };
const Scan &scan();

/// What the field with the focus takes: text, which may hold a code; an amount or a date, which never does; or nothing that is typed.
enum class Takes { Nothing, Text, Measure };
Takes takenBy(Window &window);
/// A rule for all windows: called with each key that a window's own `key` has let pass. True when it has done its work.
extern std::function<bool(Window &, Key)> unusedKey;
