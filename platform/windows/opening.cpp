#include "sql/connection.h"
#include "windows/frame.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/tester.h"
#include "windows/toolkit/windows.h"
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QGuiApplication>
#include <QThread>
#include <QWindow>
#include <map>

// Opening and closing of windows.

namespace {

struct Maker { const std::type_info *type; Window *(*make)(); };
std::map<QString, Maker> &makers() { static std::map<QString, Maker> all; return all; }

std::vector<Window *> windows;                   // open windows in the order of opening
std::vector<Window *> closed;                    // closed windows that are not yet destroyed
std::vector<Window *> dialogs;                   // open dialogs that somebody waits for
Window *front = nullptr;                         // the active window
QDeadlineTimer settling;                         // time in which the window manager may still tell of windows that were in front before

/// Thrown when a window leaves while it opens, through the rest of its opening, the descendant's part included.
struct Left {};

/// A window that is being opened.
struct Opening {
    explicit Opening(const Any &p) : parameter(p), outer(std::exchange(now, this)) { ++Toolkit::Events::level; }
    ~Opening() { --Toolkit::Events::level; now = outer; Toolkit::Events::later(); }
    const Any &parameter;
    Opening *outer;
    Window *window = nullptr;
    int level = Toolkit::Events::level + 1, waits = Toolkit::Events::waits;
    static inline Opening *now = nullptr;
};

/// Calls a function for each control in the order of creation, a panel's children before the panel.
void each(Container &container, void (*call)(Control &)) {
    for (size_t i = 0; i < container.controls.size(); ++i) {     // by number, since scripts may create further controls
        Control *control = container.controls[i];
        if (auto *inner = dynamic_cast<Container *>(control)) each(*inner, call);
        call(*control);
    }
}

} // namespace

void enlist(const char *name, const std::type_info &type, Window *(*make)()) {
    const auto [there, isNew] = makers().try_emplace(name, Maker {&type, make});
    if (!isNew && *there->second.type != type) qFatal("two windows are named %s", name);
}
bool exists(const QString &name) { return makers().contains(name); }
QString nameOfWindow(const std::type_info &type) {
    for (auto &[name, maker] : makers()) if (*maker.type == type) return name;
    return "";
}
std::vector<Window *> openWindows() { return windows; }
QString runningWindow() {
    const auto running = std::find_if(windows.rbegin(), windows.rend(), [](Window *window) { return Toolkit::of(*window).scripts > 0; });
    return running == windows.rend() ? QString("") : (*running)->name();
}
Window *findOpen(const std::type_info &type) {
    for (Window *window : windows) if (typeid(*window) == type) return window;
    return nullptr;
}
Window *opened(const QString &name) {
    for (Window *window : windows) if (window->name() == name) return window;
    return nullptr;
}

// --- Opening

const Any &Toolkit::Windows::parameter() {
    static const Any none;
    return Opening::now && !Opening::now->window ? Opening::now->parameter : none;
}

/// Builds a window and runs its opening. The window has closed already when it has left there.
Window &Toolkit::Windows::build(const QString &name, const std::function<Window *()> &make, const Any &parameter) {
    Opening opening(parameter);
    Window &window = *make();
    Window::State &s = of(window);
    s.name = name;
    s.opener = front;
    windows.push_back(&window);
    opening.window = &window;
    Busy busy(window);
    try {
        each(window, [](Control &control) { control.created(); });
        if (s.kind == Kind::Frame) Sizes::appear(window);        // first, since sheets that its `open` opens are scaled to its size
        window.open();
    } catch (const Left &) {
    } catch (...) {
        gone(window);
        throw;
    }
    s.opening = false;
    return window;
}

Window &Toolkit::Windows::open(const QString &name, const std::function<Window *()> &make, const Any &parameter) {
    Window &window = build(name, make, parameter);
    if (Events::isOpen(window) && of(window).visible) enter(window);
    return window;
}

static Window &openByName(const QString &name, const Any &parameter) {
    auto maker = makers().find(name);
    if (maker == makers().end()) throw Fault("there is no window " + name.toStdString());
    return Toolkit::Windows::open(name, maker->second.make, parameter);
}

Window *show(const QString &name, const Any &parameter) {
    Window *window = opened(name);
    if (window) window->toFront(); else window = &openByName(name, parameter);
    bool left = !Toolkit::Events::isOpen(*window);
    Toolkit::Windows::goOnOpening();
    return left ? nullptr : window;
}

Reply ask(const QString &name, const Any &parameter) {
    Toolkit::Windows::noDialogWhileSaving(name);
    if (Toolkit::tester) if (auto answer = Toolkit::tester->asked(name, parameter)) return *answer;
    Window *window = opened(name);
    if (!window) window = &openByName(name, parameter);
    else if (window->visible()) { window->toFront(); return {}; }
    else {
        Toolkit::of(*window).parameter = parameter;
        window->setVisible(true);
    }
    Reply answer = Toolkit::Windows::waitFor(*window);
    Toolkit::Windows::goOnOpening();
    return answer;
}

void Toolkit::Windows::goOnOpening() {
    Opening *opening = Opening::now;
    const bool ours = opening && opening->window && opening->level == Events::level && opening->waits == Events::waits;
    if (ours && !Events::isOpen(*opening->window)) throw Left();
}

void Toolkit::Windows::noDialogWhileSaving(const QString &what) {
    if (Connection::anySaving()) throw Fault("opened in the middle of a save: " + what.toStdString());
}

namespace {

/// Stands for a dialog that somebody waits for: as long as it lives, that lies in front of all windows before it.
struct Waiting {
    explicit Waiting(Window &opened) : s(Toolkit::of(opened)), dialog(&opened) {
        dialogs.push_back(dialog);
        s.waiting = &loop;
        s.noticed = s.awaited;
        s.notice.start(500);                     // the longest time; as a rule it ends shortly after the dialog was painted
        Toolkit::Events::later();
    }
    ~Waiting() {
        std::erase(dialogs, dialog);
        s.waiting = nullptr;
        s.noticed = true;
        Toolkit::Events::later();
    }
    Window::State &s;
    Window *dialog;
    QEventLoop loop;
};

} // namespace

Reply Toolkit::Windows::waitFor(Window &dialog) {
    Window::State &s = of(dialog);
    Busy busy(dialog);
    if (!s.closed && !s.visible) Events::wait([] { Events::runPosted(); });      // calls posted in its opening may show it
    if (!s.closed && s.visible && !quitting) {
        Waiting waiting(dialog);
        if (tester) tester->waiting(dialog);
        if (!s.closed && s.visible) Events::ask([&] { waiting.loop.exec(); });
    }
    return std::exchange(s.answer, {});
}

Window *Toolkit::Windows::active() { return front; }
Window *Toolkit::Windows::dialog() {
    auto last = std::find_if(dialogs.rbegin(), dialogs.rend(), [](Window *dialog) { return dialog->visible(); });
    return last == dialogs.rend() ? nullptr : *last;
}
bool Toolkit::Windows::blocked(const Window &window) {
    return std::any_of(dialogs.begin(), dialogs.end(), [&](Window *d) { return of(*d).order > of(window).order; });
}

// --- Appearing

void Toolkit::Windows::enter(Window &window) {
    Sizes::appear(window);
    if (dialog() && of(*dialog()).order > of(window).order) return;
    if (Window *sheet = window.kind() == Kind::Frame ? frame()->activeSheet() : nullptr) return enter(*sheet);
    settling.setRemainingTime(300);
    Frames::raiseSheet(window);
    QWidget *outer = of(window).outer()->window();
    outer->raise();
    outer->activateWindow();
    activated(window);
    if (!window.focused()) event(window, [&] { Focus::nextField(window, Focus::Tab::Forward); });
}

void Toolkit::Windows::activatedByManager(Window &window) { if (settling.hasExpired()) activated(window); }

void Toolkit::Windows::activated(Window &window) {
    if (!Events::isOpen(window)) return;
    Window *before = std::exchange(front, &window);
    if (before == &window) return;
    if (before) event(*before, [&] { before->deactivate(); });
    if (front == &window) event(window, [&] { window.activate(); });
}

/// Notes the opener of a window that was hidden and comes back for another one.
void Toolkit::Windows::cameFrom(Window &window, Window *opener) {
    for (Window *other : windows)                // no two windows may lead to each other
        if (of(*other).opener == &window) of(*other).opener = of(window).opener;
    of(window).opener = opener;
}

void Window::setVisible(bool on) {
    Window *before = Toolkit::Windows::active();
    if (on && !state->visible && before && before != this) Toolkit::Windows::cameFrom(*this, before);
    state->visible = on;
    if (state->opening) return;                  // shown or not when the opening ends
    if (on) return Toolkit::Windows::enter(*this);
    state->outer()->hide();
    if (state->waiting) state->waiting->quit();
    Toolkit::Windows::stepBack(*this);
}

void Window::toFront() { setVisible(true); }

// --- Leaving

void Window::leave() { leave(Reply()); }
void Window::leave(const Reply &answer) {
    if (Toolkit::Windows::leave(*this, answer)) Toolkit::Windows::goOnOpening();
}

bool Toolkit::Windows::leave(Window &window, const Reply &answer) {
    Window::State &s = of(window);
    ++Events::acted;
    if (s.closed) return false;
    if (s.closing) {                                             // closequery itself leaves, and may give the answer
        if (answer) s.answer = answer;
        return false;
    }
    struct Leaving {
        ~Leaving() {
            s.closing = false;
            if (agreed) gone(window);
            else if (s.visible || !s.waiting) s.answer = {};     // a window that hides itself instead has answered
        }
        Window &window;
        Window::State &s;
        bool agreed;
    } leaving {window, s, s.opening};            // a window that leaves while it opens asks nobody
    Busy busy(window);
    s.closing = true;
    s.answersBefore = Events::answers;
    s.answer = answer;
    if (!s.opening) leaving.agreed = window.closequery() && (s.kind != Kind::Frame || closeOthers(window));
    if (leaving.agreed) window.close();
    return leaving.agreed;
}

void Toolkit::Windows::gone(Window &window) {
    Window::State &s = of(window);
    s.closed = true;
    s.visible = false;
    s.closedAt = QThread::currentThread()->loopLevel();
    s.timer.stop();
    s.notice.stop();
    std::erase(windows, &window);
    closed.push_back(&window);
    if (s.waiting) s.waiting->quit();
    if (s.appeared) s.outer()->hide();
    stepBack(window);
    Events::later();
}

/// Takes the user back to the window from which this one was opened; when another program has the keyboard, as soon as that lets go of it.
void Toolkit::Windows::stepBack(Window &window) {
    if (front != &window) return;
    front = nullptr;
    if (Events::isOpen(window)) event(window, [&] { window.deactivate(); });
    Window *next = of(window).opener;
    while (next && !next->visible()) next = of(*next).opener;
    if (!next || front || quitting) return;
    if (QGuiApplication::applicationState() == Qt::ApplicationActive) enter(*next); else activated(*next);
}

void Toolkit::Windows::bury() {
    for (size_t i = 0; i < closed.size() && !(tester && tester->keeps);) {
        Window *window = closed[i];
        // The toolkit may still be handling an event of the window, further up on the stack.
        if (of(*window).scripts || QThread::currentThread()->loopLevel() > of(*window).closedAt) { ++i; continue; }
        closed.erase(closed.begin() + long(i));
        try { each(*window, [](Control &control) { control.destroyed(); }); }
        catch (const std::exception &error) { Events::failed(*window, QString::fromUtf8(error.what())); }
        for (auto *list : {&windows, &closed})
            for (Window *other : *list) if (of(*other).opener == window) of(*other).opener = of(*window).opener;
        delete window;
    }
    if (windows.empty() && !Events::level && running) Program::quit();
}

bool Toolkit::Windows::closeOthers(Window &frame) {
    auto leaveAll = [&](bool sheets) {
        for (;;) {
            auto next = std::find_if(windows.rbegin(), windows.rend(),
                                     [&](Window *w) { return w != &frame && (w->kind() == Kind::Sheet) == sheets; });
            if (next == windows.rend()) return true;
            Window &window = **next;
            window.leave();
            if (Events::isOpen(window)) return false;
        }
    };
    return leaveAll(true) && leaveAll(false);
}
