#pragma once
#include "datawindow/style.h"                 // colours and fonts
#include "windows/control.h"
#include "windows/program.h"
#include "windows/window.h"
#include <QWidget>
#include <functional>

class QKeyEvent;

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
    /// Runs what was posted and may run now.
    static void runPosted();

    // Widgets

    static QWidget *widget(const Control &control) { return control.widget; }
    static QWidget *widget(const Window &window);
    static Control *control(const QObject *widget);              ///< that the widget belongs to, or null
    static Window *window(const QObject *widget);

    static Key key(const QKeyEvent &event);
    static Modifiers modifiers(Qt::KeyboardModifiers modifiers);

    // Between the sources of this folder
    static inline int level = 0;                                 ///< events in progress, those that wait for a dialog included
    static std::shared_ptr<int> busy(Object &of);                ///< above 0 while scripts of its window run
    static bool isOpen(Object &of);
    static void failed(Object &of, const char *what);
    static void later();                                         ///< posted calls run and closed windows go, from the event loop
    static void bury();
    static void wait(const std::function<void()> &loop);         ///< for a dialog
    static Window *open(const QString &name, const Any &parameter);
    static Reply waitFor(Window &window);
    static void construct(Container &container);
    static bool leave(Window &window, const Reply &answer);
    static void forget(Control &control);
    static void listen();
    static void setFocused(Window &window, Control &control);
    static void focusMoved(Control &to);
    static bool press(Window &window, Control *focus, Key key, Modifiers modifiers);
    static void release(Control &control, Key key, Modifiers modifiers);
};
