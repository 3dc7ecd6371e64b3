#pragma once
#include "windows/toolkit.h"

/// Opening and closing of windows, and the one in front: opening.cpp.
struct Toolkit::Windows {
    static inline bool running = false, quitting = false;        ///< the program
    static Window &build(const QString &name, const std::function<Window *()> &make, const Any &parameter);
    static Window &open(const QString &name, const std::function<Window *()> &make, const Any &parameter);
    static const Any &parameter();                               ///< parameter of the window that is being built
    static Reply waitFor(Window &dialog);
    static void noDialogWhileSaving(const QString &what);
    static void goOnOpening();                                   ///< not called when the window has left while it waited for a dialog
    static bool leave(Window &window, const Reply &answer);
    static bool closeOthers(Window &frame);                      ///< sheets first; false when one refuses
    static void cameFrom(Window &window, Window *opener);
    static void gone(Window &window);
    static void stepBack(Window &window);
    static void bury();                                          ///< destroys closed windows of which no script runs
    static void enter(Window &window);                           ///< shows it in front of the others
    static void activated(Window &window);
    static void activatedByManager(Window &window);
    static Window *active();
    static Window *dialog();                                     ///< the last open dialog that somebody waits for, or null
    static bool blocked(const Window &window);                   ///< whether a dialog in front keeps the user from a window
};
