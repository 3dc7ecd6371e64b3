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
#include <optional>

class Menu;
class MenuItem;
class QEventLoop;
class QKeyEvent;
class QMenuBar;
class QToolBar;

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

    // From here on: between the sources of this folder

    struct Tester;
    static inline Tester *tester = nullptr;
    static Window::State &of(const Window &window) { return *window.state; }

    // event.cpp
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

    // opening.cpp
    static inline bool running = false, quitting = false;        ///< the program
    static Window &build(const QString &name, const std::function<Window *()> &make, const Any &parameter);
    static Window &open(const QString &name, const std::function<Window *()> &make, const Any &parameter);
    static const Any &parameter();                               ///< of the window that is being built
    static Reply waitFor(Window &dialog);
    static void noDialogWhileSaving(const QString &what);
    static void goOnOpening();                                   ///< not when the window has left while it waited for a dialog
    static bool leave(Window &window, const Reply &answer);
    static bool closeOthers(Window &frame);                      ///< sheets first; false when one refuses
    static void gone(Window &window);
    static void stepBack(Window &window);
    static void bury();                                          ///< destroys closed windows of which no script runs
    static void enter(Window &window);                           ///< shows it in front of the others
    static void activated(Window &window);
    static void activatedByManager(Window &window);
    static Window *active();
    static Window *dialog();                                     ///< the last one that somebody waits for, or null
    static bool blocked(const Window &window);                   ///< by a dialog in front of it

    // window.cpp, scale.cpp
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

    // frame.cpp, menu.cpp
    static void putIntoFrame(Window &sheet);
    static void raiseSheet(Window &window);                      ///< among the others; does nothing for other windows
    static QSize sheetRoom(const Window &frame);
    static void fill(MenuItem &item, QWidget &menu);
    static void showMenu(Menu &menu, QMenuBar &bar, QToolBar &buttons);
    static bool menuKey(Window &window, int key, Qt::KeyboardModifiers modifiers);

    // keys.cpp
    static constexpr int NoticeTime = 50;                        ///< milliseconds; nobody reacts to a new dialog faster
    static constexpr int Finger = 40;                            ///< from one key to the next, at the least; a scanner is faster
    static inline Qt::KeyboardModifiers held;                    ///< as the script that runs now sees them
    static void take(Window *window, const QKeyEvent &event);
    static void typeWaiting();
    static bool keysWait();
    static void forgetKeys();
    static void type(Window &window, QKeyEvent &typed);
    static bool press(Window &window, Control *focus, const QKeyEvent &typed);
    static int code(Key key);                                    ///< the toolkit's

    // focus.cpp
    static bool takesFocus(Control &control);
    static void focus(Control &control, Qt::FocusReason reason);
    static void focusMoved(Control &to);
    static void focusCameBack(Control &control) { control.entered(true); }       ///< and what was selected there isn't any more
    static void holdFocus(Window &window);                       ///< where it belongs, whatever the toolkit did with it
    enum class Tab { Forward, Back };
    static void nextField(Window &window, Tab way);
    static inline const Control *skippedTo = nullptr;            ///< by a box that was full; a Tab pressed right then meant the same
    static void forget(Control &control);

    static void listen();                                        ///< listener.cpp
};

/// In tests this one takes the user's part.
struct Toolkit::Tester {
    virtual ~Tester() = default;
    virtual std::optional<Reply> asked(const QString &window, const Any &parameter) = 0;         ///< an answer given beforehand
    virtual void waiting(Window &dialog) = 0;                                                    ///< drives it, or fails
    virtual std::optional<int> message(const QString &title, const QString &text) = 0;
    virtual std::optional<QString> file(const QString &title) = 0;                               ///< nothing: cancelled
    virtual QString menu() = 0;                                                                  ///< the item chosen in a pop-up menu
    virtual void failed(const QString &where, const QString &what) = 0;
    bool keeps = true;                           ///< closed windows stay readable
};

/// What the toolkit's side knows of a window.
struct Window::State {
    State(Window &window, QWidget *client);
    ~State();
    QWidget *outer() const;                      ///< what has the title bar: the client itself, or a sheet's frame

    QPointer<QWidget> client;                    ///< in which the controls lie
    QString name, title;
    Any parameter;
    Reply answer;

    Kind kind = Kind::Main;
    int width = 0, height = 0, background = 67108864;            // of its plan, title bar included
    QSizeF planned() const;                      ///< its client area in pixels of the design screen
    void plan(const QSizeF &content);
    QSize clientSize() const;                    ///< as it appears
    Scale scale = Toolkit::scale();
    bool fills = false;                          ///< the screen, or nearly
    QSize reported;                              ///< by the last resized()
    int reportedType = -1;
    Qt::WindowFlags titleBarFlags() const;
    bool titleBar = true, controlMenu = true, minimise = true, maximise = true, resizable = true, centred = false;
    bool placed = false;                         ///< by code
    bool maximised = false, visible = true;      ///< as wanted, whether or not it has appeared yet

    bool opening = true, appeared = false, closing = false, closed = false, ticking = false;
    int closedAt = 0;                            ///< the depth of event loops at that moment
    int scripts = 0;                             ///< of it that run
    QTimer timer;

    Control *focus = nullptr;                    ///< where it is
    Control *entered = nullptr;                  ///< whose getfocus ran last
    bool kept = false;                           ///< the box that should have lost it has taken it back: something is wrong in it
    Control *box = nullptr;                      ///< that was typed into last

    int order = 0;                               ///< counts up with every appearance: a dialog blocks what came before it
    Window *opener = nullptr;                    ///< that was active before it
    QEventLoop *waiting = nullptr;
    bool awaited = false;                        ///< the user types on before it appears
    bool noticed = true;                         ///< false while what is pressed was meant for the window before
    QTimer notice;
};

/// A window isn't destroyed while one of these lives.
struct Busy {
    explicit Busy(Object &of) : scripts(Toolkit::scripts(of)) { if (scripts) ++*scripts; }
    ~Busy() { if (scripts) --*scripts; }
    int *scripts;
};
