#pragma once
#include "datawindow/style.h"                 // colours and fonts
#include "windows/control.h"
#include "windows/dialogs.h"
#include "windows/program.h"
#include "windows/window.h"
#include <QPointer>
#include <QTimer>
#include <QWidget>
#include <functional>

/// The size at which a window appears: dots for a pixel of the design screen, which 32/7 by 4 layout units make.
struct Scale {
    double across = 1, down = 1;
    bool operator==(const Scale &) const = default;
    double text() const { return std::min(across, down); }       // texts fit their place both ways
    QPoint pixels(int x, int y) const;
    QPoint units(const QPointF &pixels) const;
};

/// The border between the shop's windows and the toolkit. Only sources of this folder and of platform/testing include this header.
struct Toolkit {
    // Scripts

    /// Runs a script for the user, the clock or the toolkit. An error ends it, is logged and told, and the program goes on. Nothing happens
    /// once the window has closed. Every connection to a toolkit signal goes through here:
    static void event(Object &of, const std::function<void()> &script);
    /// A call by code into the toolkit that may raise events at once (setText, setFocus): these belong to the calling script, and an error
    /// in them ends it too.
    static void call(const std::function<void()> &call);

    // Widgets

    static QWidget *widget(const Control &control) { return control.widget; }
    static QWidget *widget(const Window &window);                ///< the widget in which a window's controls lie
    static Control *control(const QObject *widget);              ///< the control that a widget belongs to, or null
    static Window *window(const QObject *widget);                ///< the window in which a widget lies, or null

    /// To call when code has changed something visible: in a long script it is painted now and then, with no event in between.
    static void changed();
    static void redraw(QWidget *widget, bool on);

    static Scale scale();                                        ///< scale of dialogs, and of places on the screen
    static Scale scale(const Control &control);                  ///< scale of the window in which a control lies
    static int scaled(int pixels);                               ///< pixels of the design screen, for things without a place in a plan

    // Parts that the sources of this folder share: each has a header of its own in toolkit/

    struct Events;                               ///< running scripts, and calls that wait for their end
    struct Windows;                              ///< opening and closing, and the window in front
    struct Sizes;
    struct Frames;                               ///< sheets and menus
    struct Keys;
    struct Focus;
    struct Tester;                               ///< the user's part in tests
    static inline Tester *tester = nullptr;
    static Window::State &of(const Window &window) { return *window.state; }
    static void listen();                        ///< begins to listen to the window system
};
