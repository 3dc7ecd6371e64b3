#include "windows/controls.h"
#include "windows/dialogs.h"
#include "windows/keypace.h"
#include "windows/toolkit/events.h"
#include "windows/toolkit/focus.h"
#include "windows/toolkit/frames.h"
#include "windows/toolkit/keys.h"
#include "windows/toolkit/state.h"
#include "windows/toolkit/windows.h"
#include "windows/typing.h"
#include <QAbstractButton>
#include <QComboBox>
#include <QCoreApplication>
#include <QKeyEvent>
#include <deque>
#include <map>
#include <set>

// Keys go through one queue, each with the window in which it was pressed. So a scanner that sends three codes while a script works, or a
// dialog opens, loses and mixes nothing: posted calls run between two keys, and what was pressed before a dialog could be noticed is typed
// into the window before it, once the dialog has been answered. Its release goes to the same window.

namespace {

struct Stroke { Window *window; std::weak_ptr<void> alive; std::unique_ptr<QKeyEvent> event; };
std::deque<Stroke> strokes;

struct Target { Window *window; std::weak_ptr<void> alive; };
std::map<int, Target> pressed;                   // keys that are down, with the windows in which they were pressed

std::set<Key> down;                              // keys that are down for the script that runs now

struct Code { Key key; int toolkit; bool pad; };
constexpr Code codes[] = {
    {Key::Backspace, Qt::Key_Backspace, false}, {Key::Tab, Qt::Key_Tab, false}, {Key::Tab, Qt::Key_Backtab, false},
    {Key::Enter, Qt::Key_Return, false}, {Key::Enter, Qt::Key_Enter, true}, {Key::Shift, Qt::Key_Shift, false},
    {Key::Ctrl, Qt::Key_Control, false}, {Key::Alt, Qt::Key_Alt, false}, {Key::Esc, Qt::Key_Escape, false},
    {Key::PageUp, Qt::Key_PageUp, false}, {Key::PageDown, Qt::Key_PageDown, false}, {Key::End, Qt::Key_End, false},
    {Key::Home, Qt::Key_Home, false}, {Key::Left, Qt::Key_Left, false}, {Key::Up, Qt::Key_Up, false}, {Key::Right, Qt::Key_Right, false},
    {Key::Down, Qt::Key_Down, false}, {Key::Insert, Qt::Key_Insert, false}, {Key::Delete, Qt::Key_Delete, false},
    {Key::PadMultiply, Qt::Key_Asterisk, true}, {Key::PadPlus, Qt::Key_Plus, true}, {Key::PadMinus, Qt::Key_Minus, true},
    {Key::PadDecimal, Qt::Key_Period, true}, {Key::PadDecimal, Qt::Key_Comma, true}, {Key::PadDivide, Qt::Key_Slash, true},
    {Key::Plus, Qt::Key_Plus, false}, {Key::Minus, Qt::Key_Minus, false}, {Key::Comma, Qt::Key_Comma, false},
    {Key::Period, Qt::Key_Period, false}, {Key::Slash, Qt::Key_Slash, false},
};

Key keyOf(const QKeyEvent &event) {
    int key = event.key();
    bool pad = event.modifiers() & Qt::KeypadModifier;
    if (pad && key >= Qt::Key_0 && key <= Qt::Key_9) return Key(int(Key::Pad0) + key - Qt::Key_0);
    if (key == Qt::Key_Space || (key >= Qt::Key_0 && key <= Qt::Key_9) || (key < 256 && QChar(key).isUpper())) return Key(key);
    if (key >= Qt::Key_F1 && key <= Qt::Key_F12) return Key(int(Key::F1) + key - Qt::Key_F1);
    for (const Code &code : codes) if (code.toolkit == key && code.pad == pad) return code.key;
    for (const Code &code : codes) if (code.toolkit == key) return code.key;
    return Key::None;
}

Modifiers modifiersOf(const QKeyEvent &event) {
    const int shift = event.modifiers() & Qt::ShiftModifier ? 1 : 0;
    const int ctrl = event.modifiers() & Qt::ControlModifier ? 2 : 0;
    return Modifiers(shift + ctrl);
}

// --- Pressed keys

CommandButton *marked(Container &in, bool (CommandButton::*mark)() const) {
    for (Control *control : in.controls) {
        auto *button = dynamic_cast<CommandButton *>(control);
        if (button && (button->*mark)() && button->enabled() && button->visible()) return button;
    }
    return nullptr;
}

/// The default or cancel button of the panel with the focus, or of the next panel or window around it.
CommandButton *answering(Window &window, bool (CommandButton::*mark)() const) {
    for (auto *at = window.focused(); at; at = dynamic_cast<Control *>(&at->parent))
        if (CommandButton *button = marked(at->parent, mark)) return button;
    return marked(window, mark);
}

/// The control whose caption marks the letter for Alt.
Control *lettered(Container &in, int letter) {
    for (Control *control : in.controls) {
        QWidget *widget = Toolkit::widget(*control);
        if (!widget->isVisible() || !widget->isEnabled()) continue;
        QKeySequence mark = QKeySequence::mnemonic(control->text());
        if (!mark.isEmpty() && mark[0].key() == letter) return control;
        if (auto *inner = dynamic_cast<Container *>(control)) if (Control *found = lettered(*inner, letter)) return found;
    }
    return nullptr;
}

bool altLetter(Window &window, int letter) {
    Control *control = lettered(window, letter);
    if (!control) return false;
    const auto enter = [&](Control &box) { Toolkit::event(window, [&] { box.setFocus(); }); };
    if (auto *button = qobject_cast<QAbstractButton *>(Toolkit::widget(*control))) {
        enter(*control);
        button->click();
        return true;
    }
    auto &around = control->parent.controls;                     // a label leads to the box after it
    auto box = std::find_if(std::find(around.begin(), around.end(), control), around.end(),
                            [](Control *c) { return Toolkit::Focus::takesFocus(*c); });
    if (box != around.end()) enter(**box);
    return true;
}

} // namespace

static qint64 struck = 0, struckBefore = 0;

qint64 struckAt() { return struck; }
bool scanning() { return struckWithin(Toolkit::Keys::Finger, struckBefore); }
bool struckWithin(int milliseconds, qint64 earlier) { return struck >= earlier && struck - earlier < milliseconds; }

std::function<bool(Window &, Key)> unusedKey;
Takes takenBy(Window &window) {
    QWidget *focus = Toolkit::of(window).client->focusWidget();
    const auto *line = dynamic_cast<Line *>(focus);
    const auto *list = qobject_cast<QComboBox *>(focus);
    if (line && line->measures()) return Takes::Measure;
    return (line && !line->isReadOnly()) || dynamic_cast<Lines *>(focus) || (list && list->isEditable()) ? Takes::Text : Takes::Nothing;
}

// --- Scanners

/// Whether a finger stays on its key. A fast scanner's "000" looks like a repeated key too, but comes much faster.
static bool repeated(const QKeyEvent &event, qint64 gap) { return event.isAutoRepeat() && gap > 15; }

static Scan scanned;
const Scan &scan() { return scanned; }

/// Notes when a key was struck, and whether it goes on with what a scanner sends.
static void follow(const QKeyEvent &typed) {
    constexpr int slow = 1000;                   // keys without a keyboard's clock aren't a scanner's
    struckBefore = struck;
    struck = typed.timestamp() ? qint64(typed.timestamp()) : struck + slow;

    constexpr int nextCharacter = 50, lateEnter = 500, shortestCode = 5;
    static qint64 before = 0;
    static bool ended = true;
    const Key key = keyOf(typed);
    if (key == Key::Shift) return;
    const bool ends = key == Key::Enter || key == Key::Tab;
    const bool character = !typed.text().isEmpty() && typed.text()[0].isPrint() && !repeated(typed, struck - before);
    int pace = nextCharacter;
    if (ends) pace = scanned.text.size() < shortestCode ? Toolkit::Keys::Finger : lateEnter;
    if (ended || !struckWithin(pace, before) || !(ends || character)) scanned = {"", struck};
    if (character) scanned.text += typed.text();
    before = struck;
    ended = ends;
}

/// Whether a scanner sends this key: Enter behind a code, or a blank within it. They press nothing: the user looks elsewhere, and scans on.
static bool pressedByScan(Key key) {
    return key == Key::Enter ? !scanned.text.isEmpty() : key == Key::Space && scanned.text.size() > 1;
}

bool Toolkit::Keys::scannedIntoList(const QKeyEvent &event) {
    const bool first = event.type() == QEvent::ShortcutOverride;                 // the list may choose with this one already
    if (first) follow(event);
    const Key key = keyOf(event);
    const bool byScan = pressedByScan(key == Key::Tab ? Key::Enter : key);       // both choose
    if (byScan && first) beep();
    return byScan;
}

/// Handles a pressed key. True when it has done its work; otherwise the toolkit's widget gets it.
bool Toolkit::Keys::press(Window &window, Control *focus, const QKeyEvent &typed) {
    Key key = keyOf(typed);
    Modifiers modifiers = modifiersOf(typed);
    if (typed.modifiers() & Qt::AltModifier)                     // a letter that leads nowhere isn't typed either
        return altLetter(window, typed.key()) || Frames::menuKey(window, typed.key(), typed.modifiers()) || !typed.text().isEmpty();

    std::weak_ptr<void> alive = focus ? focus->alive() : window.alive();
    auto over = [&] { return alive.expired() || !Events::isOpen(window); };
    bool acts = focus && focus->uses(key);
    const bool typing = focus && focus->types() && !dynamic_cast<ListControl *>(focus);
    const bool byScan = !typing && pressedByScan(key);
    bool done = false;
    // A function key may work with what arrow keys have led to
    if (key >= Key::F1 && key <= Key::F12 && dynamic_cast<DropDownList *>(focus)) event(*focus, [&] { focus->finished(); });
    if (over()) return true;
    int before = Events::acted;
    const bool skipped = std::exchange(Focus::skippedTo, nullptr) == focus && focus;
    if (!acts || (key != Key::Up && key != Key::Down)) {
        event(window, [&] { done = window.key(key, modifiers) == 1; });
        if (!done && !over() && unusedKey) event(window, [&] { done = unusedKey(window, key); });
    }
    if (done || over() || Frames::menuKey(window, typed.key(), typed.modifiers()) || over()) return true;
    if (byScan) {
        if (key == Key::Enter) beep();
        return true;
    }
    bool answered = Events::acted != before;     // Enter and Esc act once, though a script of the window and a button may both know them

    if (focus) event(*focus, [&] { done = focus->pressed(key, modifiers) == 1; });
    if (done || over()) return true;
    if (acts) return false;
    switch (key) {
        case Key::Enter:
            if (focus) event(*focus, [&] { focus->finished(); });
            [[fallthrough]];
        case Key::Esc:
            if (CommandButton *button = answering(window, key == Key::Enter ? &CommandButton::isDefault : &CommandButton::isCancel);
                button && !answered)
                event(*button, [&] { button->clicked(); });
            return true;
        case Key::Tab:
            if (!skipped || modifiers == Modifiers::Shift)       // calls that the field posts when it is left run at once, in a dialog too
                event(window, [&] { Focus::nextField(window, modifiers == Modifiers::Shift ? Focus::Tab::Back : Focus::Tab::Forward); });
            return true;
        case Key::Up: case Key::Down: return true;
        case Key::Left: case Key::Right: return qobject_cast<QAbstractButton *>(focus ? focus->widget : nullptr);
        default: return false;
    }
}

void Toolkit::Keys::type(Window &window, QKeyEvent &typed) {
    Focus::hold(window);
    QWidget *client = of(window).client;
    QPointer<QWidget> to = client->focusWidget() ? client->focusWidget() : client;
    Control *focus = control(to);
    held = typed.modifiers();
    if (typed.type() == QEvent::KeyPress) {
        static int followed = -1;                // a script may pass on the key that it got: that is no further one
        if (std::exchange(followed, Events::hands) != Events::hands) follow(typed);
        down.insert(keyOf(typed));
        if (press(window, focus, typed)) return;
    } else {
        down.erase(keyOf(typed));
        if (focus) event(*focus, [&] { focus->released(keyOf(typed), modifiersOf(typed)); });
    }
    if (to && Events::isOpen(window)) QCoreApplication::sendEvent(to, &typed);
}

// --- The queue

static bool haveWaited = false;                  // the next keys were pressed while the server kept the user waiting

void Toolkit::Keys::serverIsBack() {
    haveWaited = true;
    const auto soon = [] { QTimer::singleShot(NoticeTime, qApp, [] { haveWaited = false; }); };
    QTimer::singleShot(0, qApp, soon);           // after everything was read that was pressed meanwhile
}

void Toolkit::Keys::take(Window *window, const QKeyEvent &event) {
    if (haveWaited && event.key() == Qt::Key_Escape && event.type() == QEvent::KeyPress) return; // this Esc was meant to end the wait
    static qint64 last = 0;
    const bool again = repeated(event, qint64(event.timestamp()) - std::exchange(last, qint64(event.timestamp())));
    int code = event.nativeScanCode() ? int(event.nativeScanCode()) : -event.key();
    if (event.type() == QEvent::KeyRelease) {
        auto press = pressed.find(code);
        if (press == pressed.end() || event.isAutoRepeat()) return;
        window = press->second.alive.expired() ? nullptr : press->second.window;
        pressed.erase(press);
    } else {
        if (Windows::blocked(*window) && Windows::dialog()) window = Windows::dialog();
        for (Window *before; !of(*window).noticed && (before = of(*window).opener); window = before) {
            if (again) return;
            of(*window).notice.start(NoticeTime);                // a scan isn't over yet
        }
        const auto first = pressed.find(code);
        if (again && first != pressed.end() && (first->second.alive.expired() || first->second.window != window))
            return; // the key was meant for another window
        pressed[code] = {window, window->alive()};
    }
    if (!window) return;
    strokes.push_back({window, window->alive(), std::unique_ptr<QKeyEvent>(event.clone())});
    typeWaiting();
}

void Toolkit::Keys::typeWaiting() {
    for (;;) {
        Events::runPosted();
        auto next = std::find_if(strokes.begin(), strokes.end(),
                                 [](const Stroke &s) { return s.alive.expired() || !Windows::blocked(*s.window); });
        if (next == strokes.end()) return;
        Stroke stroke = std::move(*next);
        strokes.erase(next);
        if (stroke.event->type() == QEvent::KeyPress) Events::userActs();
        if (!stroke.alive.expired() && Events::isOpen(*stroke.window)) type(*stroke.window, *stroke.event);
    }
}

bool Toolkit::Keys::waiting() { return !strokes.empty(); }

void Toolkit::Keys::forgetAll() {
    pressed.clear();
    down.clear();
    held = {};
}

// --- For code

int Toolkit::Keys::code(Key key) {
    if (key >= Key::F1 && key <= Key::F12) return Qt::Key_F1 + int(key) - int(Key::F1);
    if (key >= Key::Pad0 && key <= Key::Pad9) return Qt::Key_0 + int(key) - int(Key::Pad0);
    for (const Code &c : codes) if (c.key == key) return c.toolkit;
    return int(key);
}

void Window::type(Key key, const QString &text, Modifiers modifiers) {
    int code = Toolkit::Keys::code(key);
    Qt::KeyboardModifiers with;
    with.setFlag(Qt::ShiftModifier, int(modifiers) & 1).setFlag(Qt::ControlModifier, int(modifiers) & 2);
    QKeyEvent press(QEvent::KeyPress, code, with, text), release(QEvent::KeyRelease, code, with, text);
    Toolkit::call([&] {
        Toolkit::Keys::type(*this, press);
        if (Toolkit::Events::isOpen(*this)) Toolkit::Keys::type(*this, release);
    });
}

bool isDown(Key key) {
    if (key == Key::Shift) return Toolkit::Keys::held & Qt::ShiftModifier;
    if (key == Key::Ctrl) return Toolkit::Keys::held & Qt::ControlModifier;
    if (key == Key::Alt) return Toolkit::Keys::held & Qt::AltModifier;
    return down.contains(key);
}
