#include "sql/connection.h"
#include "windows/toolkit.h"
#include <QBasicTimer>
#include <QCloseEvent>
#include <QEventLoop>
#include <QGuiApplication>
#include <QScreen>
#include <map>

namespace {

struct Maker { const std::type_info *type; Window *(*make)(); };
std::map<QString, Maker> &makers() { static std::map<QString, Maker> all; return all; }

std::vector<Window *> windows, closed;

/// Leaving while opening: nothing more of the opening runs, the descendant's part included.
struct Left {};
struct Opening { Window *window; int level; const Any &parameter; Opening *outer; };
Opening *opening = nullptr;

class Top : public QWidget {
public:
    explicit Top(Window &w) : window(w) {}
    Window &window;
protected:
    void closeEvent(QCloseEvent *event) override {
        event->ignore();                                 // it hides when the window agrees
        Toolkit::event(window, [this] { window.leave(); });
    }
    void timerEvent(QTimerEvent *) override {
        if (!Connection::anySaving()) Toolkit::event(window, [this] { window.timer(); });
    }
};

} // namespace

struct Window::State {
    explicit State(Window &window) : top(new Top(window)) {}
    Top *top;
    QString name;
    Any parameter;
    Reply answer;
    Kind kind = Kind::Main;
    bool closing = false, closed = false, wantedVisible = true;
    std::shared_ptr<int> busy = std::make_shared<int>(0);
    Control *focus = nullptr, *lastFocus = nullptr;
    int width = 1019, height = 944;
    QBasicTimer timer;
    QEventLoop *waiting = nullptr;
};

Window::Window() : state(new State(*this)) {
    if (opening) state->parameter = opening->parameter;
    change({.width = 1019, .height = 944});
}
Window::~Window() { delete state->top; }
QWidget *Window::inside() { return state->top; }

const Any &Window::parameter() const { return state->parameter; }
void Window::leave() { leave(Reply()); }
void Window::leave(const Reply &answer) {
    if (!Toolkit::leave(*this, answer)) return;
    if (opening && opening->window == this && opening->level == Toolkit::level) throw Left();
}

bool Toolkit::leave(Window &window, const Reply &answer) {
    Window::State &s = *window.state;
    if (s.closed || s.closing) return false;
    s.closing = true;
    ++*s.busy;
    struct Done { Window::State &s; ~Done() { s.closing = false; --*s.busy; } } done {s};
    if (!window.closequery()) return false;
    window.close();
    s.answer = answer;
    s.closed = true;
    s.timer.stop();
    s.top->hide();
    std::erase(windows, &window);
    closed.push_back(&window);
    if (s.waiting) s.waiting->quit();
    later();
    return true;
}

void Toolkit::bury() {
    for (size_t i = 0; i < closed.size();) {
        Window *window = closed[i];
        if (*window->state->busy) { ++i; continue; }
        closed.erase(closed.begin() + long(i));
        delete window;
    }
}

void Window::hide() { state->wantedVisible = false; state->top->hide(); if (state->waiting) state->waiting->quit(); }
void Window::show() { state->wantedVisible = true; state->top->show(); }

void Window::change(const Pane &pane) {
    State &s = *state;
    if (pane.width != Unset || pane.height != Unset) resize(pane.width != Unset ? pane.width : s.width, pane.height != Unset ? pane.height : s.height);
    if (pane.x != Unset || pane.y != Unset) move(pane.x != Unset ? pane.x : x(), pane.y != Unset ? pane.y : y());
    if (pane.title) setTitle(QString::fromUtf8(pane.title));
    if (pane.tag) tag = QString::fromUtf8(pane.tag);
    if (pane.kind != Kind::Unset) s.kind = pane.kind;
    if (pane.visible.given()) s.wantedVisible = pane.visible.on();
    if (pane.background != Unset) setBackground(pane.background);
}
QString Window::title() const { return state->top->windowTitle(); }
void Window::setTitle(const QString &title) { state->top->setWindowTitle(title); }
int Window::x() const { return unitsAcross(state->top->x()); }
int Window::y() const { return unitsDown(state->top->y()); }
int Window::width() const { return state->width; }
int Window::height() const { return state->height; }
void Window::move(int x, int y) { state->top->move(pixelsAcross(x), pixelsDown(y)); }
void Window::resize(int width, int height) { state->width = width; state->height = height; state->top->resize(pixelsAcross(width), pixelsDown(height)); }
void Window::centre() {
    QRect screen = QGuiApplication::primaryScreen()->availableGeometry();
    state->top->move(screen.x() + (screen.width() - state->top->width()) / 2, screen.y() + (screen.height() - state->top->height()) / 2);
}
bool Window::visible() const { return state->top->isVisible(); }
void Window::setEnabled(bool on) { state->top->setEnabled(on); }
void Window::setBackground(int number) { QPalette p = state->top->palette(); p.setColor(QPalette::Window, ::colour(number)); state->top->setPalette(p); }
void Window::setRedraw(bool on) { state->top->setUpdatesEnabled(on); }
void Window::maximise() { state->top->showMaximized(); }
bool Window::maximised() const { return state->top->isMaximized(); }
void Window::toFront() { state->top->raise(); state->top->activateWindow(); }
void Window::startTimer(double seconds) { if (seconds > 0) state->timer.start(int(seconds * 1000), state->top); else stopTimer(); }
void Window::stopTimer() { state->timer.stop(); }
Control *Window::focused() const { return state->focus; }
Control *Window::lastFocused() const { return state->lastFocus; }
void Window::nextField() {}
Kind Window::kind() const { return state->kind; }
QString Window::name() const { return state->name; }

void enlist(const char *name, const std::type_info &type, Window *(*make)()) { makers()[name] = {&type, make}; }
bool exists(const QString &name) { return makers().contains(name); }
Window *findOpen(const std::type_info &type) { for (Window *w : windows) if (typeid(*w) == type) return w; return nullptr; }
Window *opened(const QString &name) { for (Window *w : windows) if (w->name() == name) return w; return nullptr; }
std::vector<Window *> openWindows() { return windows; }

QWidget *Toolkit::widget(const Window &window) { return window.state->top; }
Window *Toolkit::window(const QObject *widget) {
    for (; widget; widget = widget->parent()) if (auto *top = dynamic_cast<const Top *>(widget)) return &top->window;
    return nullptr;
}
std::shared_ptr<int> Toolkit::busy(Object &of) { return of.window()->state->busy; }
bool Toolkit::isOpen(Object &of) { return !of.window()->state->closed; }
void Toolkit::failed(Object &of, const char *what) {
    QString where = of.window()->name(), error = QString::fromUtf8(what);
    qWarning("%s: %s", qPrintable(where), what);
    if (Program::onFault) Program::onFault(where, error);
}
void Toolkit::forget(Control &control) {
    Window::State &s = *control.window()->state;
    if (s.focus == &control) s.focus = nullptr;
    if (s.lastFocus == &control) s.lastFocus = nullptr;
}

void Toolkit::setFocused(Window &window, Control &control) { window.state->lastFocus = std::exchange(window.state->focus, &control); }

void Toolkit::construct(Container &container) {
    for (size_t i = 0; i < container.controls.size(); ++i) {     // a constructor may create further ones
        Control *control = container.controls[i];
        if (auto *inner = dynamic_cast<Container *>(control)) construct(*inner);
        control->constructor();
    }
}

/// Builds the window and runs its opening; null when it left there.
Window *Toolkit::open(const QString &name, const Any &parameter) {
    auto maker = makers().find(name);
    if (maker == makers().end()) throw Fault("there is no window " + name.toStdString());
    struct Level { Level() { ++level; } ~Level() { --level; later(); } } deeper;
    Opening mine {nullptr, level, parameter, opening};
    struct Restore { Opening *outer; ~Restore() { opening = outer; } } restore {std::exchange(opening, &mine)};
    Window *window = mine.window = maker->second.make();
    Window::State &s = *window->state;
    s.name = name;
    windows.push_back(window);
    ++*s.busy;
    struct Done { std::shared_ptr<int> busy; ~Done() { --*busy; } } done {s.busy};
    try {
        construct(*window);
        window->open();
    } catch (const Left &) {
    } catch (...) {
        s.closed = true;
        std::erase(windows, window);
        closed.push_back(window);
        throw;
    }
    if (s.closed) return window;
    if (s.wantedVisible) { s.top->show(); s.top->activateWindow(); }
    return window;
}

Window *show(const QString &name, const Any &parameter) {
    if (Window *window = opened(name)) { window->toFront(); return window; }
    Window *window = Toolkit::open(name, parameter);
    return Toolkit::isOpen(*window) ? window : nullptr;
}

Reply ask(const QString &name, const Any &parameter) {
    if (Connection::anySaving()) throw Fault("the dialog " + name.toStdString() + " was opened while saving");
    Window *window = Toolkit::open(name, parameter);
    return Toolkit::waitFor(*window);
}

Reply Toolkit::waitFor(Window &window) {
    Window::State &s = *window.state;
    if (!s.closed) {
        ++*s.busy;
        QEventLoop loop;
        s.waiting = &loop;
        wait([&] { loop.exec(); });
        s.waiting = nullptr;
        --*s.busy;
    }
    Reply answer = std::exchange(s.answer, Reply());
    later();
    return answer;
}
