/*
 * Ties a window of the scripts to the widgets that show it: a client widget and, for a sheet, the
 * subwindow around it. Sizes are kept in units and turned into pixels for the widgets. On the
 * first showing, appear fits the window, gives it its frame, finds its place and shows it, in this
 * order. After that, sized compares the real size with the one last reported and tells the
 * window's resized event of a difference. The way back from a widget to its window leads through
 * one table of clients, which the state fills and empties.
 */
#include "datawindow/pictures.h"
#include "sql/connection.h"
#include "windows/frame.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/windows.h"
#include <QBitmap>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QHash>
#include <QIcon>
#include <QMdiSubWindow>
#include <QScreen>
#include <QThread>
#include <QWindow>

// Keyed by the client widget, not by the sheet around it; framed takes that extra step.
static QHash<const QObject *, Window *> &clients() { static QHash<const QObject *, Window *> all; return all; }

Window::State::State(Window &window, QWidget *widget) : client(widget) {
    clients().insert(widget, &window);
    notice.setSingleShot(true);
}
// Deleting the outer widget takes the client along, as a sheet owns the widget inside it. If the
// toolkit has destroyed the client already, outer gives null and the delete does nothing.
Window::State::~State() {
    clients().remove(client);
    delete outer();
}
QWidget *Window::State::outer() const {
    if (!client) return nullptr;
    auto *sheet = qobject_cast<QMdiSubWindow *>(client->parentWidget());
    return sheet ? sheet : client.data();
}

// CustomizeWindowHint switches off the toolkit's default buttons, so a button appears just where
// its flag is added here. A response window returns before minimise and maximise are looked at,
// even if a pane has turned them on.
Qt::WindowFlags Window::State::titleBarFlags() const {
    if (!titleBar) return Qt::CustomizeWindowHint | Qt::FramelessWindowHint;
    Qt::WindowFlags flags = Qt::CustomizeWindowHint | Qt::WindowTitleHint;
    if (controlMenu) flags |= Qt::WindowSystemMenuHint | Qt::WindowCloseButtonHint;
    if (kind == Kind::Response) return flags;    // a dialog whose answer somebody waits for
    if (minimise) flags |= Qt::WindowMinimizeButtonHint;
    if (maximise) flags |= Qt::WindowMaximizeButtonHint;
    return flags;
}

Window::Window() : Window(new QWidget) {}
// The client is the context of both connections, so they end with it. A tick that comes at a bad
// moment is dropped, not made up for: the script next hears of the timer one interval later.
Window::Window(QWidget *client) : state(new State(*this, client)) {
    state->parameter = Toolkit::Windows::parameter();
    QObject::connect(&state->timer, &QTimer::timeout, client, [this] {
        // A tick never overtakes the one before, when that waits for a dialog.
        if (state->opening || state->ticking || Toolkit::Events::painting || Connection::anySaving()) return;
        state->ticking = true;
        Toolkit::event(*this, [this] { timer(); });
        state->ticking = false;
    });
    QObject::connect(&state->notice, &QTimer::timeout, client, [this] { state->noticed = true; });
    change({.width = 1019, .height = 944});
}
Window::~Window() = default;
QWidget *Window::inside() { return state->client; }

// Applies what the pane gives and leaves the rest as it was. The kind comes first, because a
// response window clears three properties that the same pane may then turn on again. Visibility
// comes last, when size, place and title are set.
void Window::change(const Pane &pane) {
    State &s = *state;
    auto take = [](bool &property, Flag given) { if (given.given()) property = given.on(); };
    if (pane.kind != Kind::Own) {
        s.kind = pane.kind;
        if (s.kind == Kind::Response) s.minimise = s.maximise = s.resizable = false;
    }
    take(s.titleBar, pane.titleBar);
    take(s.controlMenu, pane.controlMenu);
    take(s.minimise, pane.minimise);
    take(s.maximise, pane.maximise);
    take(s.resizable, pane.resizable);
    take(s.centred, pane.centred);
    take(s.awaited, pane.awaited);
    // A side that isn't given keeps its value: a width of 500 alone turns 1019 x 944 into 500 x
    // 944. A given title bar also sends the size through resize again.
    if (pane.width != Unset || pane.height != Unset || pane.titleBar.given())
        resize(pane.width != Unset ? pane.width : s.width,
               pane.height != Unset ? pane.height : s.height);
    if (pane.x != Unset || pane.y != Unset)
        move(pane.x != Unset ? pane.x : x(),
             pane.y != Unset ? pane.y : y());
    if (pane.title) setTitle(QString::fromUtf8(pane.title));
    if (pane.tag) tag = QString::fromUtf8(pane.tag);
    if (pane.background != Unset) setBackground(pane.background);
    if (pane.icon) s.client->setWindowIcon(QIcon(QPixmap::fromImage(picture(QString::fromUtf8(pane.icon)))));
    if (pane.enabled.given()) setEnabled(pane.enabled.on());
    // A maximised that is given as off changes nothing here.
    if (pane.maximised.given() && pane.maximised.on()) maximise();
    if (pane.visible.given()) setVisible(pane.visible.on());
}

const Any &Window::parameter() const { return state->parameter; }
Kind Window::kind() const { return state->kind; }
QString Window::name() const { return state->name; }
QString Window::title() const { return state->title; }
void Window::setTitle(const QString &title) {
    state->title = title;
    state->client->setWindowTitle(title);
    Toolkit::changed();
}

int Window::x() const { return unitsAcross(state->outer()->x()); }
int Window::y() const { return unitsDown(state->outer()->y()); }
int Window::width() const { return state->width; }
int Window::height() const { return state->height; }
int Window::clientWidth() const { return state->scale.units({double(state->client->width()), 0}).x(); }
int Window::clientHeight() const { return state->scale.units({0, double(state->client->height())}).y(); }
// Marks the window as placed, so that appear doesn't centre it afterwards.
void Window::move(int x, int y) {
    state->placed = true;
    state->outer()->move(pixelsAcross(x), pixelsDown(y));
}
void Window::resize(int width, int height) {
    State &s = *state;
    s.width = width;
    s.height = height;
    // The outer widget needs the frame on top of the client's size. With a sheet 408 pixels wide
    // around a client of 400, a client of 500 makes it 508. Where client and outer are the same
    // widget the difference is zero.
    QSize size = s.clientSize() + (s.outer()->size() - s.client->size());
    // frameIt has fixed the size of such a window, and a plain resize would be held to the old
    // one.
    if (s.appeared && !s.resizable && s.outer()->isWindow()) s.outer()->setFixedSize(size); else s.outer()->resize(size);
}
// A window is centred on the screen's room, a sheet within its parent. One larger than the room
// starts at the top left, so that its title stays in reach: 1200 in 1000 gives 0, not -100.
void Window::centre() {
    QWidget *outer = state->outer();
    QRect room = outer->isWindow() ? Toolkit::Sizes::room() : outer->parentWidget()->rect();
    outer->move(room.topLeft() + QPoint(std::max(0, (room.width() - outer->width()) / 2),
                                        std::max(0, (room.height() - outer->height()) / 2)));
}
static QRect boxOf(const Control &control) {
    const QWidget *widget = Toolkit::widget(control);
    return {widget->mapToGlobal(QPoint()), widget->size()};
}
// QRect's right is the last pixel inside, hence the 1: in a room from 0 to 1919 a window 400 wide
// goes no further than 1520. The inner max keeps the upper bound from falling below the lower one,
// which std::clamp doesn't allow, when the window is larger than the room.
static void moveWithin(QWidget &outer, const QRect &room, const QPoint &to) {
    outer.move(std::clamp(to.x(), room.left(), std::max(room.left(), room.right() + 1 - outer.width())),
               std::clamp(to.y(), room.top(), std::max(room.top(), room.bottom() + 1 - outer.height())));
}
// Opens below the control, or above it when there is too little room. With a control from 900 to
// 929 and a room down to 1079, a window 300 high would end at 1229, so it goes to 600 to 899. One
// that is too wide is aligned with the control's right edge instead.
void Window::placeUnder(const Control &control) {
    const QRect box = boxOf(control);
    const QRect room = Toolkit::Sizes::room(Toolkit::widget(control));
    QRect place(box.bottomLeft() + QPoint(0, 1), state->outer()->size());
    if (place.bottom() > room.bottom()) place.moveBottom(box.top() - 1);
    if (place.right() > room.right()) place.moveRight(box.right());
    state->placed = true;
    moveWithin(*state->outer(), room, place.topLeft());
}
void Window::placeOn(const Control &control) {
    state->placed = true;
    moveWithin(*state->outer(), Toolkit::Sizes::room(Toolkit::widget(control)), boxOf(control).topLeft());
}
// Takes the parts of the given colour out of the window's shape. The picture is stretched to the
// client's present size, so the mask doesn't follow a later resize. RGB32 has no transparency that
// could spoil the comparison of colours. A picture that can't be read leaves the shape as it is.
void Window::cutOut(const QString &file, int number) {
    const QImage outline = picture(file).scaled(state->client->size()).convertToFormat(QImage::Format_RGB32);
    if (!outline.isNull()) state->client->setMask(QBitmap::fromImage(outline.createMaskFromColor(colour(number).rgb(), Qt::MaskInColor)));
}
bool Window::visible() const { return state->appeared && state->visible; }
void Window::setEnabled(bool on) { state->client->setEnabled(on); }
int Window::background() const { return state->background; }
void Window::setBackground(int number) {
    state->background = number;
    QPalette palette = state->client->palette();
    palette.setColor(QPalette::Window, colour(number));
    state->client->setPalette(palette);
    state->client->setAutoFillBackground(true);  // otherwise a sheet's frame would show through
}
void Window::setRedraw(bool on) { Toolkit::redraw(state->client, on); }
// Before the window is visible this is just noted; appear reads it through showSized.
void Window::maximise() {
    state->maximised = true;
    if (visible()) Toolkit::Sizes::showSized(*this);
}
bool Window::maximised() const { return state->maximised; }
// Takes fractions: 0.5 is 500 milliseconds. Zero or less stops the timer, and a new start begins
// the interval afresh.
void Window::startTimer(double seconds) { if (seconds > 0) state->timer.start(int(seconds * 1000)); else stopTimer(); }
void Window::stopTimer() { state->timer.stop(); }

Control *Window::focused() const { return state->focus; }
Control *Window::lastFocused() const { return state->box; }
void Window::nextField() { Toolkit::Focus::nextField(*this, Toolkit::Focus::Tab::Forward); }
void Window::previousField() { Toolkit::Focus::nextField(*this, Toolkit::Focus::Tab::Back); }

QWidget *Toolkit::widget(const Window &window) { return of(window).client; }
Window *Toolkit::Sizes::framed(const QObject *widget) {
    if (Window *window = clients().value(widget)) return window;
    auto *sheet = qobject_cast<const QMdiSubWindow *>(widget);
    return sheet ? clients().value(sheet->widget()) : nullptr;
}
// Climbs from the widget through its parents, and the nearest window wins: a control in a sheet
// gives the sheet, not the frame around it. Null when no parent belongs to a window.
Window *Toolkit::window(const QObject *widget) {
    for (; widget; widget = widget->parent()) if (Window *window = Sizes::framed(widget)) return window;
    return nullptr;
}

// --- Appearing

QRect Toolkit::Sizes::room(const QWidget *of) {
    // A set screen size replaces the real monitor. Otherwise the room is that of the widget's
    // monitor, or the active window's, without the parts that the desktop keeps for itself.
    if (screen.isValid()) return QRect({}, screen);
    if (!of && Windows::active()) of = widget(*Windows::active());
    return (of ? of->screen() : QGuiApplication::primaryScreen())->availableGeometry();
}

/// Gives the toolkit's window its title bar, buttons and place over the one from which it was opened.
void Toolkit::Sizes::frameIt(Window &window) {
    Window::State &s = of(window);
    bool own = s.kind == Kind::Main || s.kind == Kind::Frame || s.kind == Kind::Sheet;
    // Changing the flags hides a widget that is shown, so this has to come before showing.
    s.client->setWindowFlags((own ? Qt::Window : Qt::Dialog) | s.titleBarFlags());
    if (!s.resizable && !s.maximised) s.client->setFixedSize(s.client->size());
    if (own || !s.opener) return;
    s.client->winId();                                           // creates what the window manager sees
    // When the opener is a sheet, window() leads to the top-level window around it, as a sheet has
    // none of its own.
    s.client->windowHandle()->setTransientParent(of(*s.opener).client->window()->windowHandle());
}

// Fitting and framing happen once; a hidden window that comes back is just shown again. The size
// must be fitted before frameIt, which may fix it, and centring must follow the framing, since
// only then is it settled whether the room is the screen or the frame. A sheet without a frame
// becomes a window of its own.
void Toolkit::Sizes::appear(Window &window) {
    Window::State &s = of(window);
    if (s.appeared && s.outer()->isVisible()) return;
    if (!s.appeared) {
        if (s.kind != Kind::Frame) fit(window);
        if (s.kind == Kind::Sheet && frame()) Frames::putIntoFrame(window); else frameIt(window);
        if (s.centred && !s.placed) window.centre();
    } else if (s.centred && s.outer()->isWindow() && !room().intersects(s.outer()->geometry())) {
        window.centre();                         // it was hidden, and the program is on another monitor by now
    }
    static int appearances = 0;
    s.order = ++appearances;
    showSized(window);
    if (s.maximised && s.kind == Kind::Frame) awaitRoom(*s.outer());
    // Until this is set, sized reports nothing, so size changes during the showing end in the
    // single call below.
    s.appeared = s.visible = true;
    sized(window);
}

// Without a title bar, or with a set screen size, a maximised window takes the room itself instead
// of asking the window manager.
void Toolkit::Sizes::showSized(Window &window) {
    Window::State &s = of(window);
    QWidget *outer = s.outer();
    if (!s.maximised) return outer->show();
    if (outer->isWindow() && (!s.titleBar || screen.isValid())) {
        outer->setGeometry(room());
        outer->show();
    } else outer->showMaximized();
}

/// Waits for the window manager to maximise the window; where there is none, the window takes the room itself.
void Toolkit::Sizes::awaitRoom(QWidget &outer) {
    QElapsedTimer waiting;
    waiting.start();
    // Nine tenths of the width will do, as the manager may keep some for itself: on 1920 pixels,
    // more than 1728. After a second the waiting ends in any case.
    auto there = [&] { return outer.windowHandle()->isExposed() && outer.width() > room().width() * 9 / 10; };
    while (!there() && waiting.elapsed() < 1000) {
        repaint();
        QThread::msleep(2);
    }
    if (!there()) outer.setGeometry(room());
}

// The type is 0 for normal, 1 for minimised and 2 for maximised; minimised outweighs maximised.
void Toolkit::Sizes::sized(Window &window) {
    Window::State &s = of(window);
    QSize size = s.kind == Kind::Frame ? Frames::sheetRoom(window) : s.client->size();
    int type = s.maximised ? 2 : 0;
    if (s.outer()->isMinimized()) type = 1;
    if (!s.appeared || (size == s.reported && type == s.reportedType)) return;
    // Noted before the event runs, so that a resize to the same size from within it isn't reported
    // again.
    s.reported = size;
    s.reportedType = type;
    // A minimised window is left out, as its size says nothing about the one it will return to.
    if (type != 1 && s.client->size() != s.clientSize()) {       // changed by the user
        if (s.fills) refill(window);
        else s.plan({s.client->width() / s.scale.across, s.client->height() / s.scale.down});
    }
    const QPoint units = s.scale.units({double(size.width()), double(size.height())});
    event(window, [&] { window.resized(type, units.x(), units.y()); });
}

// Ends in resize, which adds a sheet's frame and renews a fixed size.
void Toolkit::Sizes::setClientSize(Window &window, QSize pixels) {
    Window::State &s = of(window);
    s.plan({pixels.width() / s.scale.across, pixels.height() / s.scale.down});
    window.resize(s.width, s.height);
}
