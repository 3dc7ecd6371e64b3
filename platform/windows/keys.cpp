#include "windows/controls.h"
#include "windows/toolkit.h"
#include <QApplication>
#include <QKeyEvent>

Key Toolkit::key(const QKeyEvent &event) {
    bool pad = event.modifiers() & Qt::KeypadModifier;
    int key = event.key();
    if (key >= Qt::Key_0 && key <= Qt::Key_9) return Key((pad ? int(Key::Pad0) : int(Key::D0)) + key - Qt::Key_0);
    if (key >= Qt::Key_A && key <= Qt::Key_Z) return Key(key);
    if (key >= Qt::Key_F1 && key <= Qt::Key_F12) return Key(int(Key::F1) + key - Qt::Key_F1);
    switch (key) {
        case Qt::Key_Backspace: return Key::Backspace;
        case Qt::Key_Tab: case Qt::Key_Backtab: return Key::Tab;
        case Qt::Key_Return: case Qt::Key_Enter: return Key::Enter;
        case Qt::Key_Shift: return Key::Shift;
        case Qt::Key_Control: return Key::Ctrl;
        case Qt::Key_Alt: return Key::Alt;
        case Qt::Key_Escape: return Key::Esc;
        case Qt::Key_Space: return Key::Space;
        case Qt::Key_PageUp: return Key::PageUp;
        case Qt::Key_PageDown: return Key::PageDown;
        case Qt::Key_End: return Key::End;
        case Qt::Key_Home: return Key::Home;
        case Qt::Key_Left: return Key::Left;
        case Qt::Key_Up: return Key::Up;
        case Qt::Key_Right: return Key::Right;
        case Qt::Key_Down: return Key::Down;
        case Qt::Key_Insert: return Key::Insert;
        case Qt::Key_Delete: return Key::Delete;
        case Qt::Key_Asterisk: return Key::PadMultiply;
        case Qt::Key_Plus: return pad ? Key::PadPlus : Key::Plus;
        case Qt::Key_Minus: return pad ? Key::PadMinus : Key::Minus;
        case Qt::Key_Comma: return pad ? Key::PadDecimal : Key::Comma;
        case Qt::Key_Period: return pad ? Key::PadDecimal : Key::Period;
        case Qt::Key_Slash: return pad ? Key::PadDivide : Key::Slash;
    }
    return Key::None;
}

Modifiers Toolkit::modifiers(Qt::KeyboardModifiers m) {
    return Modifiers((m & Qt::ShiftModifier ? 1 : 0) + (m & Qt::ControlModifier ? 2 : 0));
}

static CommandButton *marked(Container &where, bool (CommandButton::*mark)() const) {
    for (Control *control : where.controls)
        if (auto *button = dynamic_cast<CommandButton *>(control); button && (button->*mark)() && button->enabled()) return button;
    return nullptr;
}

/// The default or cancel button of the panel in which the focus is, or of what lies around it.
static CommandButton *answering(Window &window, Control *focus, bool (CommandButton::*mark)() const) {
    for (Control *at = focus; at; at = dynamic_cast<Control *>(&at->parent))
        if (CommandButton *button = marked(at->parent, mark)) return button;
    return marked(window, mark);
}

/// True when the press has done its work; otherwise the toolkit's widget gets it.
bool Toolkit::press(Window &window, Control *focus, Key key, Modifiers modifiers) {
    bool acts = focus && focus->uses(key);
    bool done = false;
    if (!acts || (key != Key::Up && key != Key::Down)) event(window, [&] { done = window.key(key, modifiers) == 1; });
    if (done || !isOpen(window)) return true;
    if (focus) event(*focus, [&] { done = focus->pressed(key, modifiers) == 1; });
    if (done || !isOpen(window) || acts) return done || !isOpen(window);
    if (key == Key::Enter && focus) event(*focus, [&] { focus->finished(); });
    if (key == Key::Enter || key == Key::Esc) {
        CommandButton *button = answering(window, window.focused(), key == Key::Enter ? &CommandButton::isDefault : &CommandButton::isCancel);
        if (button) event(*button, [&] { button->clicked(); });
        return true;
    }
    return false;
}

void Toolkit::focusMoved(Control &to) {
    Window &window = *to.window();
    Control *from = window.focused();
    if (from == &to) return;
    setFocused(window, to);
    if (from) event(*from, [&] { from->finished(); from->losefocus(); });
    event(to, [&] { to.getfocus(); });
}

namespace {

class Listener : public QObject {
    bool eventFilter(QObject *receiver, QEvent *event) override {
        switch (event->type()) {
            case QEvent::FocusIn:
                if (receiver->isWidgetType()) if (Control *control = Toolkit::control(receiver)) Toolkit::focusMoved(*control);
                return false;
            case QEvent::KeyPress: case QEvent::KeyRelease: {
                if (!receiver->isWidgetType() || receiver != QApplication::focusWidget()) return false;
                Window *window = Toolkit::window(receiver);
                if (!window) return false;
                auto &key = static_cast<QKeyEvent &>(*event);
                Control *control = Toolkit::control(receiver);
                if (event->type() == QEvent::KeyPress) return Toolkit::press(*window, control, Toolkit::key(key), Toolkit::modifiers(key.modifiers()));
                if (control) Toolkit::event(*control, [&] { Toolkit::release(*control, Toolkit::key(key), Toolkit::modifiers(key.modifiers())); });
                return false;
            }
            default: return false;
        }
    }
};

} // namespace

void Toolkit::release(Control &control, Key key, Modifiers modifiers) { control.released(key, modifiers); }
void Toolkit::listen() { qApp->installEventFilter(new Listener); }
