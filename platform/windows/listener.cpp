#include "windows/frame.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/windows.h"
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QMenuBar>
#include <QPointer>
#include <QWindow>

using Events = Toolkit::Events;
using Focus = Toolkit::Focus;
using Frames = Toolkit::Frames;
using Keys = Toolkit::Keys;
using Sizes = Toolkit::Sizes;
using Windows = Toolkit::Windows;

// Listens to the window system before the toolkit does.

namespace {

/// The window of ours behind a window of the toolkit: of a frame, its active sheet.
Window *shownBy(const QObject *handle) {
    auto shows = [&](Window *window) { return window && Toolkit::widget(*window)->window()->windowHandle() == handle; };
    if (shows(Windows::active())) return Windows::active();
    for (Window *window : openWindows()) if (shows(window)) return window;
    return nullptr;
}

/// Keeps the focus where it is after a click on something that takes none. The toolkit's own window around a sheet would take it.
void keepFocus(Window &window) {
    QWidget *client = Toolkit::widget(window), *focus = client->focusWidget();
    if (client->isWindow() || !focus || focus == client) return;
    client->setFocusPolicy(Qt::ClickFocus);
    client->setFocusProxy(focus);
}

struct Press { quint64 at = 0; int answers = 0; } press;       // the last one, before the focus followed it

/// Whether the focus has led to a dialog on its way: that has got the button's release, and what was clicked would stay pressed.
bool interrupted(const QMouseEvent &event) { return event.timestamp() == press.at && Events::answers != press.answers; }

struct Spot { Window *window = nullptr; Control *control = nullptr; };           // the innermost window, and what lies there in it

Spot spot(const QObject *handle, const QPointF &at) {
    Window *window = shownBy(handle);
    if (!window) return {};
    const QWidget *there = Toolkit::widget(*window)->window()->childAt(at.toPoint());
    Window *inner = Toolkit::window(there);
    return {inner ? inner : window, Toolkit::control(there)};
}

struct { QPointer<const QObject> what; QPointF at; } met;        // by the last click, which may have closed it since

/// What a click meets: a control, or else a window of ours.
const QObject *under(const QObject *handle, const QPointF &at) {
    auto [window, control] = spot(handle, at);
    if (control) return Toolkit::widget(*control);
    if (window && window == frame() && frame()->activeSheet()) window = frame()->activeSheet();  // its menu, toolbar and cross act on that
    return window ? Toolkit::widget(*window) : handle;
}

/// Whether this is the second half of a double click whose first half went elsewhere: to an entry of a menu or list that lay over this, to
/// a sheet that has closed, to a button in whose place another one has come. Two keys side by side are both meant.
bool strayed(const QObject *handle, const QMouseEvent &event) {
    static bool gone = false;                    // what the click before the last one met is no longer there
    if (event.type() == QEvent::MouseButtonPress) {
        gone = !met.what || met.what != under(handle, met.at);
        met = {under(handle, event.position()), event.position()};
    }
    return event.type() == QEvent::MouseButtonDblClick && gone;
}

/// Whether an impatient finger touches a window that has just come under it, in place of the one for which the touch was meant.
bool impatient(const QObject *handle, const QMouseEvent &event) {
    static struct { QPointer<const QObject> handle; QPointF at; quint64 when = 0; } last;
    const qint64 passed = qint64(event.timestamp() - last.when);
    const double away = (event.globalPosition() - last.at).manhattanLength();
    last.at = event.globalPosition();
    last.when = event.timestamp();
    if (event.type() == QEvent::MouseButtonRelease || last.handle == handle) return false;
    if (passed < QApplication::doubleClickInterval() && away <= 40) return true;
    last.handle = handle;
    return false;
}

/// Whether a click was not meant for the window, or may not reach it.
bool refused(QObject *handle, const QMouseEvent &event) {
    Window *window = spot(handle, event.position()).window;
    if (!window) return false;
    if (event.type() == QEvent::MouseMove || event.type() == QEvent::MouseButtonRelease) {
        if (!Windows::blocked(*window)) return false;
        QEvent leave(QEvent::Leave);             // otherwise a button that lit up under the mouse would stay so
        QCoreApplication::sendEvent(handle, &leave);
        return true;
    }
    std::weak_ptr<void> alive = window->alive();
    Events::userActs();
    press = {event.timestamp(), Events::answers};
    Events::runPosted();
    if (alive.expired() || !Events::isOpen(*window) || !Toolkit::of(*window).noticed) return true;
    Keys::held = event.modifiers();
    if (!Windows::blocked(*window)) {
        if (window != frame() || !frame()->activeSheet()) Windows::activated(*window); // the frame's menu leaves its active sheet as it is
        if (!alive.expired()) keepFocus(*window);
    } else if (Windows::dialog()) Windows::enter(*Windows::dialog());
    return Windows::blocked(*window);
}

/// Tab in an open list chooses as Enter does, and leads on in the window then. True when it has done so.
bool leavesList(const QKeyEvent &key) {
    QWidget *list = QApplication::activePopupWidget();
    const bool tab = key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab;
    if (!tab || !list || !qobject_cast<QComboBox *>(list->parentWidget())) return false;
    QKeyEvent enter(QEvent::KeyPress, Qt::Key_Return, Qt::NoModifier);
    QApplication::sendEvent(list->focusWidget() ? list->focusWidget() : list, &enter);
    if (Windows::active()) Keys::take(Windows::active(), key);
    return true;
}

class Listener : public QObject {
public:
    using QObject::QObject;

    bool eventFilter(QObject *receiver, QEvent *event) override {
        if (const QWidget *list = QApplication::activePopupWidget(); list && receiver->isWindowType()) {
            if (event->type() == QEvent::MouseButtonRelease       // the click that opens it ends beside it
                && list->geometry().contains(static_cast<QMouseEvent *>(event)->globalPosition().toPoint())) met.what = list;
            const bool pressed = event->type() == QEvent::KeyPress;
            if (!pressed && event->type() != QEvent::ShortcutOverride) return false;
            auto &key = static_cast<QKeyEvent &>(*event);
            return Keys::scannedIntoList(key) || (pressed && leavesList(key));
        }
        if (receiver->isWindowType()) return !QApplication::activeModalWidget() && input(receiver, event);
        switch (event->type()) {
            case QEvent::FocusIn:
                if (Control *control = Toolkit::control(receiver)) focusCame(*control, static_cast<QFocusEvent *>(event)->reason());
                else if (qobject_cast<QMenuBar *>(receiver)) QTimer::singleShot(0, receiver, menuLeft);
                return false;
            case QEvent::InputMethod: {                          // letters with accents, composed of two keys
                QString text = static_cast<QInputMethodEvent *>(event)->commitString();
                Window *window = Toolkit::window(receiver);
                if (text.isEmpty() || !window || (!Keys::waiting() && !Windows::blocked(*window))) return false;
                Keys::take(window, QKeyEvent(QEvent::KeyPress, 0, Qt::NoModifier, text));
                return true;
            }
            case QEvent::Close: case QEvent::Resize: case QEvent::WindowActivate: case QEvent::WindowStateChange: case QEvent::Paint:
                if (Window *window = Sizes::framed(receiver)) return frame(*window, event);
                return false;
            case QEvent::MouseButtonPress:
                if (interrupted(static_cast<QMouseEvent &>(*event))) return true;
                if (Window *window = Toolkit::window(receiver))
                    pressedOn(*window, receiver, static_cast<QMouseEvent *>(event)->position().toPoint());
                return false;
            case QEvent::ApplicationDeactivate:
                Keys::forgetAll();               // their releases go to another window
                QTimer::singleShot(200, qApp, leftByUser);
                return false;
            default: return false;
        }
    }

private:
    /// Tells windows that the user has left them for another program, unless he is in another window of ours by now. Windows that float
    /// above the others need it.
    static void leftByUser() {
        Window *window = Windows::active();
        if (QGuiApplication::applicationState() != Qt::ApplicationActive && window && window->kind() == Kind::Popup)
            Toolkit::event(*window, [&] { window->deactivate(); });
    }

    /// Gives the focus back after Esc in the menu bar, where the toolkit would keep it.
    static void menuLeft() {
        QWidget *focus = Windows::active() && !QApplication::activePopupWidget() ? Toolkit::widget(*Windows::active())->focusWidget()
            : nullptr;
        if (focus) focus->setFocus(Qt::MenuBarFocusReason);
    }

    /// Handles mouse and keys for a window of the toolkit, before that looks for the widget.
    static bool input(QObject *handle, QEvent *event) {
        switch (event->type()) {
            case QEvent::ShortcutOverride:
                if (!shownBy(handle)) return false;
                event->accept();                                 // no shortcuts but ours
                return true;
            case QEvent::KeyPress: case QEvent::KeyRelease: {
                Window *window = shownBy(handle);
                if (window) Keys::take(window, static_cast<QKeyEvent &>(*event));
                return window;
            }
            case QEvent::MouseButtonPress: case QEvent::MouseButtonDblClick: case QEvent::MouseButtonRelease:
                if (strayed(handle, static_cast<QMouseEvent &>(*event))) return true;
                if (impatient(handle, static_cast<QMouseEvent &>(*event))) return true;
                [[fallthrough]];
            case QEvent::MouseMove: return refused(handle, static_cast<QMouseEvent &>(*event));
            case QEvent::Wheel: case QEvent::TouchBegin: case QEvent::TouchUpdate: case QEvent::TouchEnd: {
                Window *window = shownBy(handle);
                return window && Windows::blocked(*window);
            }
            default: return false;
        }
    }

    /// Notes a new focus. The toolkit also moves it by itself when it shows, activates or maximises a window.
    static void focusCame(Control &control, Qt::FocusReason reason) {
        Window &window = *control.window();
        if (reason == Qt::MouseFocusReason) return Focus::moved(control);
        if (window.focused() != &control) QTimer::singleShot(0, &Toolkit::of(window).notice, [&window] { Focus::hold(window); });
        else if (reason == Qt::OtherFocusReason) Focus::cameBack(control);
    }

    static void pressedOn(Window &window, QObject *receiver, QPoint at) {
        QWidget *client = Toolkit::widget(window);
        Control *focus = Toolkit::control(client->focusWidget());
        if (focus) Focus::moved(*focus);         // the toolkit doesn't tell of this click in a window that isn't active yet
        const QPoint units = Toolkit::of(window).scale.units(at);
        if (receiver == client) Toolkit::event(window, [&] { window.clicked(units.x(), units.y()); });
    }

    static bool frame(Window &window, QEvent *event) {
        Window::State &s = Toolkit::of(window);
        switch (event->type()) {
            case QEvent::Close:
                event->ignore();                                 // the window closes itself when it agrees
                // Window managers keep Alt+F4 for themselves; in the frame it is a command of the menu.
                if (QGuiApplication::queryKeyboardModifiers() & Qt::AltModifier && Frames::menuKey(window, Qt::Key_F4, Qt::AltModifier))
                    return true;
                if (s.controlMenu && !Windows::blocked(window)) Toolkit::event(window, [&] { window.leave(); });
                return true;
            case QEvent::WindowStateChange:                      // changed by the user
                if (s.appeared && !s.outer()->isMinimized()) s.maximised = s.outer()->isMaximized();
                QTimer::singleShot(0, &s.notice, [&window] { Sizes::sized(window); }); // as a rule the window has its new size by then
                return false;
            case QEvent::Resize:
                Sizes::sized(window);
                return false;
            case QEvent::WindowActivate:
                if (!s.outer()->isWindow()) return false;
                if (Windows::blocked(window))
                    QTimer::singleShot(0, &s.notice, [] { if (Window *dialog = Windows::dialog()) Windows::enter(*dialog); });
                else
                    Windows::activatedByManager(window.kind() == Kind::Frame && ::frame()->activeSheet() ? *::frame()->activeSheet()
                                                : window);
                return false;
            case QEvent::Paint:
                if (!s.noticed && s.notice.remainingTime() > Keys::NoticeTime) s.notice.start(Keys::NoticeTime);
                return false;
            default: return false;
        }
    }
};

} // namespace

void Toolkit::listen() { qApp->installEventFilter(new Listener(qApp)); }
