#pragma once
#include "windows/toolkit.h"

/// What runs now and what waits for its end: event.cpp.
struct Toolkit::Events {
    static inline int level = 0;                                 ///< events in progress, those that wait for a dialog included
    static inline int waits = 0;                                 ///< loops in which events wait for a dialog
    static inline int acted = 0;                                 ///< counts what was posted, and attempts to leave
    static inline bool painting = false;                         ///< in the middle of a script: none runs in between
    static bool isOpen(Object &object);
    static int *scripts(Object &object);                         ///< counts those of its window that run
    static void failed(Object &of, const QString &what);
    static void runPosted(int above = level);
    static void later();                                         ///< what is left to do once the event has ended
    static void wait(const std::function<void()> &loop);         ///< for a dialog, a menu or a chooser: no part of the waiting script
};

/// A window isn't destroyed while one of these lives.
struct Busy {
    explicit Busy(Object &of) : scripts(Toolkit::Events::scripts(of)) { if (scripts) ++*scripts; }
    ~Busy() { if (scripts) --*scripts; }
    int *scripts;
};
