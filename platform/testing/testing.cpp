/*
 * Plays the user in tests: sends keys and mouse events through Qt and answers dialogs, messages,
 * file choosers and menus. A test queues its answers first, then acts; the toolkit asks the one
 * User object through Toolkit::tester, which hands them out and fails the test for a question
 * nobody expected or for a dialog or message answer left over. Most actions end in settle(), so
 * that the test sees their results. Keys and mouse have clocks of their own, which makes the time
 * between events independent of the machine's speed.
 */
#include "testing/testing.h"
#include "testing/mouse.h"
#include "windows/frame.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/sizes.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/tester.h"
#include "windows/toolkit/windows.h"
#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QListView>
#include <QMenuBar>
#include <QThread>
#include <QTabBar>
#include <QTimer>
#include <QWindow>
#include <deque>
#include <gtest/gtest.h>

using Keys = Toolkit::Keys;
using Windows = Toolkit::Windows;

// The toolkit's entry for its own tests: events go on as if the window system had sent them.
Q_GUI_EXPORT void qt_handleMouseEvent(QWindow *, const QPointF &local, const QPointF &global, Qt::MouseButtons, Qt::MouseButton,
                                      QEvent::Type, Qt::KeyboardModifiers, int time);
// Its entry for window systems: events wait there until the program asks for them.
struct Q_GUI_EXPORT QWindowSystemInterface {
    static bool handleExtendedKeyEvent(QWindow *, QEvent::Type, int key, Qt::KeyboardModifiers, quint32 scanCode, quint32 virtualKey,
                                       quint32 modifiers, const QString &text, bool again, ushort count, bool shortcut);
};

namespace {

// Queued by answer() with a reply, which asked() hands out, or by drive() with a function, which
// waiting() runs on the open dialog.
struct Given { QString window; std::optional<Reply> reply; std::function<void(Window &)> user; };
struct Button { int number; QString containing; };

class User : public Toolkit::Tester, public testing::EmptyTestEventListener {
public:
    std::deque<Given> dialogs;
    std::deque<Button> buttons;
    std::deque<QString> files, items;
    QStringList shown, faults;
    std::function<Reply(const QString &)> anyDialog;
    std::function<int(const QString &)> anyBox;

    // Takes the first entry for this window wherever it stands in the queue, so only answers to
    // the same window need to be in order. anyDialog is asked when there is none.
    std::optional<Reply> asked(const QString &window, const Any &) override {
        auto given = std::find_if(dialogs.begin(), dialogs.end(), [&](const Given &g) { return g.window == window; });
        if (given == dialogs.end()) return anyDialog ? std::optional(anyDialog(window)) : std::nullopt;
        // An entry from drive() stays in the queue, for waiting() to find.
        if (!given->reply) return {};
        Reply reply = *given->reply;
        dialogs.erase(given);
        return reply;
    }

    // Finds the function that drive() queued for this dialog and lets it act once the dialog's
    // event loop runs. Without one the dialog is closed before unexpected() throws.
    void waiting(Window &dialog) override {
        auto given = std::find_if(dialogs.begin(), dialogs.end(), [&](const Given &g) { return g.window == dialog.name() && g.user; });
        if (given == dialogs.end()) {
            Windows::gone(dialog);
            unexpected("the dialog " + dialog.name());
        }
        // Copied, since erase() destroys the entry and the function runs later.
        auto user = given->user;
        dialogs.erase(given);
        // Runs after this method has returned. The dialog's widget is the timer's context, so
        // nothing is called if the widget is gone by then.
        QTimer::singleShot(0, Toolkit::widget(dialog), [&dialog, user] {
            settle();
            user(dialog);
            settle();
            // The function should have closed the dialog. One still open is a failure, and is
            // closed here so that the test can go on.
            if (!Toolkit::Events::isOpen(dialog) || !dialog.visible()) return;
            ADD_FAILURE() << qPrintable(dialog.name()) << " was left open";
            Windows::gone(dialog);
        });
    }

    std::optional<int> message(const QString &title, const QString &text) override {
        shown << text;
        // With an entry for "message" at the front of the dialogs, the box gets no answer here and
        // the entry stays queued.
        if (!dialogs.empty() && dialogs.front().window == "message") return {};
        // The general answer counts only while no button is queued.
        if (buttons.empty() && anyBox) return anyBox(text);
        if (buttons.empty()) unexpected("the message \"" + title + ": " + text + '"');
        Button button = buttons.front();
        buttons.pop_front();
        // A wrong text is noted as a failure, but the button is still pressed and the test runs
        // on.
        EXPECT_TRUE(text.contains(button.containing)) << qPrintable(text);
        return button.number;
    }

    std::optional<QString> file(const QString &title) override {
        if (files.empty()) unexpected("the chooser " + title);
        QString path = files.front();
        files.pop_front();
        // An empty path answers that no file was chosen.
        return path.isEmpty() ? std::optional<QString>() : path;
    }

    QString menu() override {
        if (items.empty()) unexpected("a pop-up menu");
        QString item = items.front();
        items.pop_front();
        return item;
    }

    void failed(const QString &where, const QString &what) override { faults << where + ": " + what; }

    [[noreturn]] void unexpected(const QString &what) {
        ADD_FAILURE() << "nobody expected " << qPrintable(what);
        // The failure is already noted. The Fault thrown next may come back through failed(), and
        // OnTestEnd() doesn't report faults while this is false.
        expected = false;
        throw Fault("nobody expected " + what.toStdString());
    }

    void OnTestStart(const testing::TestInfo &) override {
        Toolkit::tester = this;
        keeps = true;
    }

    void OnTestEnd(const testing::TestInfo &) override {
        if (expected)
            for (const QString &fault : std::exchange(faults, {})) ADD_FAILURE() << "an error ended an event: " << qPrintable(fault);
        for (const Given &given : dialogs) ADD_FAILURE() << qPrintable(given.window) << " was not asked";
        for (const Button &button : buttons) ADD_FAILURE() << "no message was answered with " << button.number;
        // Windows are closed and their events handled while the queues still stand, as those
        // events may ask for answers. Only then is everything reset for the next test.
        for (Window *window : openWindows()) Windows::gone(*window);
        settle();
        keeps = false;
        Windows::bury();
        Toolkit::Sizes::screen = {};
        dialogs.clear();
        buttons.clear();
        files.clear();
        items.clear();
        shown.clear();
        faults.clear();
        anyDialog = {};
        anyBox = {};
        expected = true;
    }

private:
    bool expected = true;
};

User &user() { static User *user = new User; return *user; }                     // never destroyed: the test program owns it

// The handler that was there before; a function without captures can reach it only through a
// variable like this.
void (*printed)(QtMsgType, const QMessageLogContext &, const QString &) = nullptr;
// Initialised before main(), so linking this code is enough to enlist the user.
const bool listens = [] {
    printed = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &context, const QString &text) {
        if (!text.startsWith("This plugin does not support")) printed(type, context, text);      // there is no screen
    });
    testing::UnitTest::GetInstance()->listeners().Append(&user());
    return true;
}();

// --- Keys

/// The window with the keyboard: the last dialog, or the active one.
QWindow *front() {
    Window *window = Windows::active();
    // An active window that the dialog doesn't block keeps the keyboard.
    if (Windows::dialog() && (!window || Windows::blocked(*window))) window = Windows::dialog();
    if (!window) throw Fault("no window is open");
    return Toolkit::widget(*window)->window()->windowHandle();
}

quint64 struck = 0;                              // time on the keyboard's clock, in milliseconds

std::unique_ptr<QKeyEvent> keyEvent(QEvent::Type type, int code, const QString &text, Qt::KeyboardModifiers with, bool again = false) {
    auto event = std::make_unique<QKeyEvent>(type, code, with, text, again);
    event->setTimestamp(struck);
    return event;
}

void strike(int code, const QString &text, Qt::KeyboardModifiers with) {
    struck += 100;                               // a finger: faster keys would be a scanner's
    QCoreApplication::sendEvent(front(), keyEvent(QEvent::KeyPress, code, text, with).get());
    // The press may have closed the last window, and front() would throw. It is asked again
    // because the press may also have opened or closed a window, and the release belongs to the
    // one now in front.
    if (Windows::active() || Windows::dialog())
        QCoreApplication::sendEvent(front(), keyEvent(QEvent::KeyRelease, code, text, with).get());
    settle();
}

Qt::KeyboardModifiers pressedWith(Modifiers keys) {
    // Bit 1 is Shift and bit 2 Control, so 3 holds both.
    return Qt::KeyboardModifiers().setFlag(Qt::ShiftModifier, int(keys) & 1).setFlag(Qt::ControlModifier, int(keys) & 2);
}

struct Character { int code; QString text; };
Character keyFor(QChar c) {
    if (c == '\n') return {Qt::Key_Return, "\r"};
    if (c == '\t') return {Qt::Key_Tab, "\t"};
    if (c == '\b') return {Qt::Key_Backspace, "\b"};
    // Qt numbers letter keys by their capitals: "a" has the code 65, Qt::Key_A, and keeps the text
    // "a".
    return {c.toUpper().unicode(), QString(c)};
}

} // namespace

// --- Mouse

static int moment = 0;                           // milliseconds on the mouse's clock

/// Checks that the widget can be seen there, and lets a second pass, so that two clicks are no double click.
static void reach(QWidget &widget, QPoint at) {
    // childAt() gives the innermost child at the point, or null outside the window. A child of the
    // widget itself is accepted below, anything else counts as covering it.
    QWidget *top = widget.window(), *there = top->childAt(widget.mapTo(top, at));
    if (!widget.isVisible() || !widget.isEnabled()) throw Fault("a click on what is hidden or disabled");
    if (there != &widget && !widget.isAncestorOf(there)) throw Fault("a click on what is covered or out of sight");
    QCursor::setPos(widget.mapToGlobal(at));
    moment += 1000;
}

/// Presses or releases the left button, as the window system tells of it; once the window has closed, in the one that the user is back in.
static void button(QWidget &widget, QPoint at, QEvent::Type type, Modifiers with = Modifiers::None) {
    const QPoint place = widget.mapToGlobal(at);
    QWidget *top = widget.window();
    if (!top->isVisible() && Windows::active()) top = Toolkit::widget(*Windows::active())->window();
    const QPoint local = top->mapFromGlobal(place);
    // Qt wants the buttons held after the event and the one that changed: left and left for a
    // press, left and none for a move, none and left for a release.
    const Qt::MouseButtons held = type == QEvent::MouseButtonRelease ? Qt::NoButton : Qt::LeftButton;
    const Qt::MouseButton moved = type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton;
    if (top->windowHandle()) qt_handleMouseEvent(top->windowHandle(), local, place, held, moved, type, pressedWith(with), ++moment);
}

void clickAt(QWidget &widget, QPoint at, bool twice, Modifiers with) {
    reach(widget, at);
    // Each event is a millisecond after the last, so the two presses of a double click are 2 ms
    // apart.
    for (int n = 0; n < (twice ? 2 : 1); ++n)
        for (auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) button(widget, at, type, with);
    settle();
}

void dragAt(QWidget &widget, QPoint from, QPoint to) {
    reach(widget, from);
    button(widget, from, QEvent::MouseButtonPress);
    // Two moves, halfway and then to the end: from 10 to 110 the pointer passes 60.
    for (QPoint at : {(from + to) / 2, to}) {
        QCursor::setPos(widget.mapToGlobal(at));
        button(widget, at, QEvent::MouseMove);
    }
    button(widget, to, QEvent::MouseButtonRelease);
    settle();
}

void glanceAtMenu() {
    auto *bar = Toolkit::widget(*frame())->findChild<QMenuBar *>();
    clickAt(*bar, bar->actionGeometry(bar->actions().first()).center());
    // Also guards the lines below, which need the open menu to send Escape to.
    if (!QApplication::activePopupWidget()) throw Fault("the menu doesn't open");
    QKeyEvent esc(QEvent::KeyPress, Qt::Key_Escape, Qt::NoModifier);
    QApplication::sendEvent(QApplication::activePopupWidget(), &esc);
    settle();
}

static void click(Control &control, bool twice) {
    QWidget &widget = *Toolkit::widget(control);
    clickAt(widget, widget.rect().center(), twice);
}

void settle() {
    // A second round, for events that the first one has posted.
    for (int calm = 0; calm < 2; ++calm) QCoreApplication::processEvents();
    Window *front = QGuiApplication::platformName() == "offscreen" ? nullptr : Windows::active(); // a window manager takes its time
    // Waits for the window to become active, 100 times 2 ms at most, and then goes on regardless.
    for (int n = 0; n < 100 && front && front->visible() && !Toolkit::widget(*front)->isActiveWindow(); ++n) {
        QThread::msleep(2);
        QCoreApplication::processEvents();
    }
    if (Windows::dialog()) Toolkit::of(*Windows::dialog()).noticed = true;       // the user looks before typing on
}

void click(Control &control) { click(control, false); }
void click(Control &control, int x, int y) { clickAt(*Toolkit::widget(control), Toolkit::scale(control).pixels(x, y)); }
void doubleClick(Control &control) { click(control, true); }
// reach() lets its second pass only before the first tap. From then on presses follow each other
// after 102 ms on the mouse's clock, each 8 pixels further right, and each is settled before the
// next.
void tap(Control &control, int times) {
    QWidget &widget = *Toolkit::widget(control);
    const QPoint at = widget.rect().center();
    reach(widget, at);
    for (int n = 0; n < times; ++n) {
        for (auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) button(widget, at + QPoint(8 * n, 0), type);
        settle();
        moment += 100;
    }
}
void drag(Control &control, int across, int down) {
    QWidget &widget = *Toolkit::widget(control);
    dragAt(widget, widget.rect().center(), widget.rect().center() + Toolkit::scale(control).pixels(across, down));
}

void keys(const QString &text) {
    for (QChar c : text) {
        Character key = keyFor(c);
        // Only capitals bring Shift along; a sign such as "!" comes without it.
        strike(key.code, key.text, c.isUpper() ? Qt::ShiftModifier : Qt::NoModifier);
    }
}

void type(Control &control, const QString &text) {
    // A control that has the focus isn't clicked, as a click could move its cursor or change the
    // selection.
    if (!control.hasFocus()) click(control);
    keys(text);
}

void press(Key key, Modifiers modifiers) {
    bool pad = key >= Key::Pad0 && key <= Key::PadDivide;
    // The string has to follow the order of the pad's keys in Key: Pad0 gives "0", the key ten
    // places on "*". Other keys carry no text.
    strike(Keys::code(key), pad ? QString("0123456789*+ -./"[int(key) - int(Key::Pad0)]) : QString(),
           pressedWith(modifiers).setFlag(Qt::KeypadModifier, pad));
}
// Leaves the key in the window system's queue and doesn't settle, like a user who types before the
// program is ready. The window is the one in front now, not the one when the key is read.
void pressAhead(Key key) {
    for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease})
        QWindowSystemInterface::handleExtendedKeyEvent(front(), type, Keys::code(key), {}, 0, 0, 0, {}, false, 1, false);
}
// Sends presses marked as repeated, with no release between or after them.
void repeat(Key key, int times) {
    while (times--) {
        struck += 20;                            // a finger that stays on its key is slower than a scanner
        QCoreApplication::sendEvent(front(), keyEvent(QEvent::KeyPress, Keys::code(key), {}, Qt::NoModifier, true).get());
        settle();
    }
}
void pressAlt(Key key) {
    const bool letter = key >= Key::A && key <= Key::Z;          // the screen's keyboard sends the letter along
    strike(Keys::code(key), letter ? QString(QChar(int(key))).toLower() : QString(), Qt::AltModifier);
}

// Types as a scanner does: a pause of a second, then a key each millisecond, and Enter after
// enterAfter. From 5000, "123" with 5 gives 6001, 6002, 6003 and 6008.
void scan(const QString &code, int enterAfter) {
    struck += 1000;
    QWindow *window = front();
    for (QChar c : code + '\n') {
        Character key = keyFor(c);
        struck += c == '\n' ? enterAfter : 1;
        // Posted, not sent, so the whole code waits in the queue before its first key is handled.
        // Qt deletes posted events, hence release().
        for (auto type : {QEvent::ShortcutOverride, QEvent::KeyPress, QEvent::KeyRelease})
            QCoreApplication::postEvent(window, keyEvent(type, key.code, key.text, Qt::NoModifier).release());
    }
    // With a level other than 0 the keys stay queued for the event loop.
    if (!Toolkit::Events::level) settle();
}

// Entries count from 1, rows of the model from 0: number 3 is row 2. A combo box is first opened
// with a click 8 pixels from its right edge; only the click on the entry can be double.
void choose(ListControl &list, int number, bool twice) {
    QWidget *widget = Toolkit::widget(list);
    auto *box = qobject_cast<QComboBox *>(widget);
    if (box) clickAt(*box, {box->width() - 8, box->height() / 2}, false);
    auto *view = box ? box->view() : widget->findChild<QAbstractItemView *>();
    // The widget may hold its list as a child or be the list itself.
    if (!view) view = qobject_cast<QAbstractItemView *>(widget);
    QModelIndex entry = view->model()->index(number - 1, 0);
    view->scrollTo(entry);
    clickAt(*view->viewport(), view->visualRect(entry).center(), twice);
}

void choose(Tab &tab, int page) {
    // Direct children only, or the bar of a tab control nested in a page could be found. Pages
    // count from 1, too.
    auto *row = Toolkit::widget(tab)->findChild<QTabBar *>({}, Qt::FindDirectChildrenOnly);
    clickAt(*row, row->tabRect(page - 1).center());
}

// --- Dialogs

void answerMessage(int button, const QString &containing) { user().buttons.push_back({button, containing}); }
void answer(const QString &window, const Reply &reply) { user().dialogs.push_back({window, reply, {}}); }
void drive(const QString &window, std::function<void(Window &)> by) { user().dialogs.push_back({window, {}, std::move(by)}); }
// These functions serve until the test ends, for whatever has no queued answer.
void answerAll(std::function<Reply(const QString &)> dialogs, std::function<int(const QString &)> boxes) {
    user().anyDialog = std::move(dialogs);
    user().anyBox = std::move(boxes);
}
void answerFile(const QString &path) { user().files.push_back(path); }
void answerMenu(const QString &item) { user().items.push_back(item); }
QStringList messages() { return user().shown; }
// Takes the faults, so that a test which expects them doesn't fail at its end; messages() leaves
// its list as it is.
QStringList faults() { return std::exchange(user().faults, {}); }
Reply answerOf(Window &closed) { return Toolkit::of(closed).answer; }

// --- Windows

QString nameOf(const std::type_info &type) {
    QString name = nameOfWindow(type);
    if (name.isEmpty()) throw Fault(std::string("no window is enlisted for ") + type.name());
    return name;
}

bool savePicture(Window &window, const QString &file) {
    // Handles waiting events first, so that the picture shows their effect.
    settle();
    return Toolkit::of(window).outer()->grab().save(file);
}

// Holds until the end of the test, where OnTestEnd() resets it.
void screenSize(int width, int height) { Toolkit::Sizes::screen = {width, height}; }
