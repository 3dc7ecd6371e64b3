#pragma once
#include "windows/toolkit.h"

class QKeyEvent;

/// The way of a key from the keyboard to the window that it is meant for: keys.cpp.
struct Toolkit::Keys {
    static constexpr int NoticeTime = 50;                        ///< milliseconds; nobody reacts to a new dialog faster
    static constexpr int Finger = 40; ///< milliseconds between two keys of a finger at the least; a scanner is faster
    static inline Qt::KeyboardModifiers held;                    ///< modifiers that the running script sees
    static void take(Window *window, const QKeyEvent &event);
    static bool scannedIntoList(const QKeyEvent &event);         ///< whether a key that an open list gets comes from a scanner, to choose
    static void typeWaiting();
    static bool waiting();
    static void forgetAll();
    static void serverIsBack();                  ///< called after a wait that the user has noticed
    static void type(Window &window, QKeyEvent &typed);
    static bool press(Window &window, Control *focus, const QKeyEvent &typed);
    static int code(Key key);                                    ///< the toolkit's code of a key
};
