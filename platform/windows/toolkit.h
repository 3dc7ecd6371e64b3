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

/// How large a window appears: dots for a pixel of the design screen, which 32/7 by 4 layout units make.
struct Scale {
    double across = 1, down = 1;
    bool operator==(const Scale &) const = default;
    double text() const { return std::min(across, down); }       // so that it fits its place both ways
    QPoint pixels(int x, int y) const;
    QPoint units(const QPointF &pixels) const;
};

/// Where the windows of the shop meet the toolkit. Only sources of this folder and of platform/testing include this header.
struct Toolkit {
    // Scripts

    /// Runs what the user, the clock or the toolkit set off. An error ends it, is logged and told, and the program goes on. Does nothing
    /// once the window has closed. Every connection to a toolkit signal goes through here:
    ///     QObject::connect(box, &QCheckBox::clicked, box, [this] { Toolkit::event(*this, [this] { clicked(); }); });
    static void event(Object &of, const std::function<void()> &script);
    /// A call by code into the toolkit that may raise events at once (setText, setFocus): they belong to the calling script, and an error
    /// in them ends it too.
    static void call(const std::function<void()> &call);

    // Widgets

    static QWidget *widget(const Control &control) { return control.widget; }
    static QWidget *widget(const Window &window);                ///< in which its controls lie
    static Control *control(const QObject *widget);              ///< that the widget belongs to, or null
    static Window *window(const QObject *widget);                ///< in which the widget lies, or null

    /// To call when code has changed something visible: in a long script it is painted now and then, with no event in between.
    static void changed();
    static void redraw(QWidget *widget, bool on);

    static Scale scale();                                        ///< of dialogs, and of places on the screen
    static Scale scale(const Control &control);                  ///< of the window in which it lies
    static int scaled(int pixels);                               ///< of the design screen, for what no plan places

    // Between the sources of this folder: each has a header of its own in toolkit/

    struct Events;                               ///< what runs now, and what waits for its end
    struct Windows;                              ///< how they come and go, and which is in front
    struct Sizes;
    struct Frames;                               ///< sheets and menus
    struct Keys;
    struct Focus;
    struct Tester;                               ///< takes the user's part in tests
    static inline Tester *tester = nullptr;
    static Window::State &of(const Window &window) { return *window.state; }
    static void listen();                        ///< to what the window system tells
};
