#pragma once
#include "windows/toolkit.h"

/// Size and place of windows: window.cpp, scale.cpp.
struct Toolkit::Sizes {
    static Window *framed(const QObject *widget);                ///< the window whose outermost part is this widget, or null
    static void appear(Window &window);
    static void frameIt(Window &window);
    static void showSized(Window &window);                       ///< maximised or as it is
    static void awaitRoom(QWidget &outer);
    static void sized(Window &window);
    static void setClientSize(Window &window, QSize pixels);
    static inline QSize screen;                                  ///< screen size that tests pretend
    static QRect room(const QWidget *of = nullptr);              ///< room on the screen that shows the widget, or the active window
    static void fit(Window &window);                             ///< fits a window into the room that there is, before it appears
    static void refill(Window &window);
    static void rescale(Window &window, const Scale &scale);
    static void rescale(Container &container);
};
