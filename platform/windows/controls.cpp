/*
 * Joins Qt labels, buttons, line edits and plain widgets to the events and properties of controls.
 * The constructors hand a new widget to Control, connect the signals they need and end with
 * change(face). That call has to stand in the class itself, since virtual calls from a base
 * constructor wouldn't reach its overrides.
 */
#include "windows/controls.h"
#include "windows/toolkit.h"
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>

StaticText::StaticText(Container &host, const Face &face) : Control(host, new QLabel) { change(face); }

CommandButton::CommandButton(Container &host, const Face &face) : Control(host, new QPushButton) {
    auto *button = static_cast<QPushButton *>(widget);
    button->setAutoDefault(true);                        // Enter presses the button that has the focus
    QObject::connect(button, &QPushButton::clicked, button, [this] { Toolkit::event(*this, [this] { clicked(); }); });
    change(face);
}
void CommandButton::apply(const Face &face) {
    if (face.isDefault.given()) setDefault(face.isDefault.on());
    if (face.isCancel.given()) setCancel(face.isCancel.on());
}
bool CommandButton::isDefault() const { return defaults; }
// Kept as a flag here; the Qt button isn't told.
void CommandButton::setDefault(bool on) { defaults = on; }
bool CommandButton::isCancel() const { return cancels; }
void CommandButton::setCancel(bool on) { cancels = on; }
bool CommandButton::uses(Key pressed) const { return pressed == Key::Enter || pressed == Key::Space; }
long CommandButton::pressed(Key which, Modifiers modifiers) { return key(which, modifiers); }
void CommandButton::released(Key which, Modifiers modifiers) { keyUp(which, modifiers); }

static QLineEdit *line(QWidget *widget) { return static_cast<QLineEdit *>(widget); }

QString TextBox::text() const { return line(widget)->text(); }
void TextBox::setText(const QString &text) { if (text != line(widget)->text()) Toolkit::call([&] { line(widget)->setText(text); }); }
QString TextBox::selectedText() const { return line(widget)->selectedText(); }
// Qt counts from 0: selectText(1, 3) selects the first three characters.
void TextBox::selectText(int from, int length) { line(widget)->setSelection(from - 1, length); }
// insert() replaces the selection, or inserts at the caret when there is none.
void TextBox::replaceText(const QString &text) { Toolkit::call([&] { line(widget)->insert(text); }); }
int TextBox::position() const { return line(widget)->cursorPosition() + 1; }
bool TextBox::readOnly() const { return line(widget)->isReadOnly(); }
void TextBox::setReadOnly(bool on) { line(widget)->setReadOnly(on); }
int TextBox::limit() const { return line(widget)->maxLength(); }
void TextBox::setLimit(int characters) { line(widget)->setMaxLength(characters); }
void TextBox::apply(const Face &face) {
    if (face.limit != Unset) setLimit(face.limit);
    if (face.readOnly.given()) setReadOnly(face.readOnly.on());
    if (face.password.given()) line(widget)->setEchoMode(face.password.on() ? QLineEdit::Password : QLineEdit::Normal);
}
long TextBox::pressed(Key key, Modifiers modifiers) { return keyDown(key, modifiers); }
void TextBox::released(Key key, Modifiers modifiers) { keyUp(key, modifiers); }
void TextBox::finished() {
    if (!line(widget)->isModified()) return;             // a text set by code is none
    // Cleared before the event is raised, so Enter followed by the loss of focus raises `modified`
    // once for the same change.
    line(widget)->setModified(false);
    modified();
}

SingleLineEdit::SingleLineEdit(Container &host, const Face &face) : TextBox(host, new QLineEdit) {
    // textChanged also comes for text set by code. It is connected before change(), so a text
    // given in the face reaches it as well.
    QObject::connect(line(widget), &QLineEdit::textChanged, widget, [this] { Toolkit::event(*this, [this] { changed(); }); });
    change(face);
}

// Controls placed in the panel become children of this widget, so Qt hides and disables them along
// with it, while their own visible() and enabled() stay as set.
Panel::Panel(Container &host, const Face &face) : Control(host, new QWidget) { change(face); }
