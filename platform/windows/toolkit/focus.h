#pragma once
#include "windows/toolkit.h"

/// Focus and Tab: focus.cpp.
struct Toolkit::Focus {
    static bool takesFocus(Control &control);
    static void give(Control &control, Qt::FocusReason reason);
    static void moved(Control &to);
    static void cameBack(Control &control) { control.entered(true); }            ///< the control is entered anew: its old selection is gone
    static void hold(Window &window);            ///< puts the focus back where it belongs, whatever the toolkit did with it
    enum class Tab { Forward, Back };
    static void nextField(Window &window, Tab way);
    static inline const Control *skippedTo = nullptr; ///< control to which a full box has led; a Tab pressed right then meant the same
    static void forget(Control &control);
};
