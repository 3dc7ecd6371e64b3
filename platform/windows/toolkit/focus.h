#pragma once
#include "windows/toolkit.h"

/// Where it is, and where Tab leads: focus.cpp.
struct Toolkit::Focus {
    static bool takesFocus(Control &control);
    static void give(Control &control, Qt::FocusReason reason);
    static void moved(Control &to);
    static void cameBack(Control &control) { control.entered(true); }            ///< and what was selected there isn't any more
    static void hold(Window &window);            ///< where it belongs, whatever the toolkit did with it
    enum class Tab { Forward, Back };
    static void nextField(Window &window, Tab way);
    static inline const Control *skippedTo = nullptr;            ///< by a box that was full; a Tab pressed right then meant the same
    static void forget(Control &control);
};
