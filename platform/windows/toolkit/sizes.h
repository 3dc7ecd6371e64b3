#pragma once
#include "windows/toolkit.h"

/// How large a window appears, and where: window.cpp, scale.cpp.
struct Toolkit::Sizes {
    static Window *framed(const QObject *widget);                ///< of which the widget is the outermost part, or null
    static void appear(Window &window);
    static void frameIt(Window &window);
    static void showSized(Window &window);                       ///< maximised or as it is
    static void awaitRoom(QWidget &outer);
    static void sized(Window &window);
    static void setClientSize(Window &window, QSize pixels);
    static inline QSize screen;                                  ///< that tests pretend
    static QRect room(const QWidget *of = nullptr);              ///< for windows on the screen, or on the one that shows the widget
    static void fit(Window &window);                             ///< into the room that it finds, before it appears
    static void refill(Window &window);
    static void rescale(Window &window, const Scale &scale);
    static void rescale(Container &container);
};
