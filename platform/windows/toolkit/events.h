#pragma once
#include "windows/toolkit.h"

/// Running scripts, and calls that wait for their end: event.cpp.
struct Toolkit::Events {
    static inline int level = 0;                                 ///< depth of events in progress, those that wait for a dialog included
    static inline int waits = 0;                                 ///< loops in which events wait for a dialog
    static inline int acted = 0;                                 ///< counts posted calls and attempts to leave
    static inline int hands = 0;                                 ///< counts what the user does: his keys and clicks
    static inline int answers = 0;                               ///< counts dialogs that he has closed
    static void userActs();                                      ///< he has pressed a key or clicked
    static inline bool painting = false;                         ///< set while a script in progress repaints: no other script runs then
    static bool isOpen(Object &object);
    static int *scripts(Object &object);                         ///< counter of the running scripts of the object's window
    static void failed(Object &of, const QString &what);
    static void runPosted(int above = level);
    static void later();                                         ///< does what is left to do once the event has ended
    static void wait(const std::function<void()> &loop);         ///< lets other events run: no part of the waiting script
    static void ask(const std::function<void()> &loop);          ///< waits for the user, who closes a dialog, a menu or a chooser
};

/// Keeps a window from being destroyed as long as it lives.
struct Busy {
    explicit Busy(Object &of) : scripts(Toolkit::Events::scripts(of)) { if (scripts) ++*scripts; }
    ~Busy() { if (scripts) --*scripts; }
    int *scripts;
};
