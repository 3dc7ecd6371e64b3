/*
 * Builds the boxes for typing on Qt's edit widgets and turns what happens in them into events for
 * scripts. Text that changes in a widget arrives in `tellChanged`, text changed by code goes
 * through `set`. The flags `setting` and `answering` tell the two apart and so decide whether
 * `typed` is up when `finished` asks for it. A derived `apply` calls its base first and touches
 * just what the face gives, so one path serves both the constructors and later changes. Positions
 * are counted from 1 outside and from 0 in Qt, and are converted here.
 */
#include "windows/controls.h"
#include "windows/keypace.h"
#include "windows/look.h"
#include "windows/toolkit/focus.h"
#include "windows/typing.h"
#include <QGuiApplication>
#include <QScopedValueRollback>

// Boxes for typing.

static Line &line(QWidget *widget) { return *static_cast<Line *>(widget); }

// --- All boxes

void TextBox::tellChanged() {
    // `set` holds `setting` up while it works, so a change that code makes doesn't count as typed.
    if (!setting) typed = true;
    Toolkit::event(*this, [this] {
        QScopedValueRollback<bool> now(answering, true);
        changed();
    });
    Toolkit::changed();
}

/// Changes the text by code. When a script does so in answer to typing, the text stays the user's: `modified` is raised for it.
void TextBox::set(const std::function<void()> &change) {
    if (!answering) typed = false;
    // The rollback puts back the former value, not false, so a `set` within a `set` doesn't end
    // the outer one early.
    QScopedValueRollback<bool> now(setting, true);
    Toolkit::call(change);
}

// What a script does on a key counts as an answer to the user too: a text it sets here leaves
// `typed` as it was.
long TextBox::pressed(Key key, Modifiers modifiers) {
    QScopedValueRollback<bool> now(answering, true);
    return keyDown(key, modifiers);
}
void TextBox::released(Key key, Modifiers modifiers) {
    QScopedValueRollback<bool> now(answering, true);
    keyUp(key, modifiers);
}
// The flag is taken down before `modified` runs, so finishing twice, or again from within that
// event, raises it once.
void TextBox::finished() { if (std::exchange(typed, false)) modified(); }

int focusColour = Unset;

void TextBox::entered(bool in) {
    if (focusColour == Unset || !marksFocus || readOnly()) return;
    QPalette palette = widget->palette();
    // Starts from the application's colour, because on leaving, the widget's own palette still
    // holds the focus colour.
    QColor now = QGuiApplication::palette().color(QPalette::Base);
    if (in) now = colour(focusColour);
    else if (background() != Unset) now = colour(background());
    for (auto group : {QPalette::Active, QPalette::Inactive}) palette.setColor(group, QPalette::Base, now); // a disabled box looks disabled
    widget->setPalette(palette);
    // Several lines aren't selected whole, or the next key would replace the entire text.
    if (in && !dynamic_cast<MultiLineEdit *>(this)) selectAll();
}

void TextBox::apply(const Face &face) {
    if (face.limit != Unset) setLimit(face.limit);
    if (face.readOnly.given()) setReadOnly(face.readOnly.on());
}

// --- One line

/// Selects a number, whichever way the user came to it, so that the next one replaces it.
void SingleLineEdit::entered(bool in) {
    // The base may return early, for instance without a focus colour, so numbers get their own
    // selection below.
    TextBox::entered(in);
    if (in && !readOnly() && line(widget).takesNumber()) selectAll();
}

SingleLineEdit::SingleLineEdit(Container &host, const Face &face) : TextBox(host, new Line) {
    QObject::connect(&line(widget), &QLineEdit::textChanged, widget, [this] { tellChanged(); });
    line(widget).clicked = [this] { Toolkit::event(*this, [this] { clicked(); }); };
    change(face);
}

void SingleLineEdit::apply(const Face &face) {
    TextBox::apply(face);
    if (face.align != Align::Own) line(widget).setAlignment(toolkitAlign(face.align) | Qt::AlignVCenter);
    if (face.border != Border::Own) line(widget).setFrame(face.border != Border::None);
    if (face.password.given()) line(widget).setEchoMode(face.password.on() ? QLineEdit::Password : QLineEdit::Normal);
    if (face.upper.given()) line(widget).upper = face.upper.on();
    if (!face.range) return;
    Line &box = line(widget);
    box.numeric = box.ranged = true;
    const QStringList ends = QString::fromUtf8(face.range).split('~');           // either end may be open
    // "0~100" gives 0 and 100, "~100" has no lower end, and "5" has no upper one, since `value(1)`
    // past the list's end is empty. `ranged` tells `setMask` to leave these ends alone.
    auto end = [&](int i) { return ends.value(i).isEmpty() ? std::optional<Decimal>() : Value(ends[i]).number(); };
    box.least = end(0);
    box.most = end(1);
}

void SingleLineEdit::finished() {
    const Line &box = line(widget);
    // Comes before the base call, so the selection is in place when `modified` runs and a script
    // may still change it.
    if (hasFocus() && box.takesNumber() && box.mask.fits(text())) line(widget).selectAll();      // after Enter, which may lead nowhere
    TextBox::finished();
}

QString SingleLineEdit::text() const { return line(widget).text(); }
void SingleLineEdit::setText(const QString &text) {
    // With the focus the caret goes behind the text, otherwise to the front, so that a long text
    // shows its beginning. While tidying it stays where it is; `position` counts from 1, hence the
    // minus 1.
    int caret = hasFocus() ? int(text.size()) : 0;
    if (tidying()) caret = position() - 1;
    show(text, caret);
}
/// A text that is selected whole stays so, and a number where the user stands is selected anew, unless he is typing it.
void SingleLineEdit::show(const QString &text, int caret) {
    if (text == this->text()) return;
    const Line &box = line(widget);
    // Has to be worked out before the text is replaced, as that may drop the selection.
    const bool selected = (box.hasSelectedText() && box.isSelected()) || (hasFocus() && box.takesNumber() && !tidying());
    set([&] { line(widget).show({text, caret}); });
    if (selected) selectText(1, int(text.size()));
}
QString SingleLineEdit::selectedText() const { return line(widget).selectedText(); }
// A `from` of 0 or less starts at the first character.
void SingleLineEdit::selectText(int from, int length) { line(widget).setSelection(std::max(0, from - 1), length); }
int SingleLineEdit::position() const { return line(widget).cursorPosition() + 1; }
bool SingleLineEdit::readOnly() const { return line(widget).isReadOnly(); }
void SingleLineEdit::setReadOnly(bool on) {
    line(widget).setReadOnly(on);
    showColours();
}
void SingleLineEdit::showColours() {
    TextBox::showColours();
    if (!readOnly()) return;
    QPalette palette = widget->palette();        // a text that is only shown stays readable when the box is disabled
    palette.setColor(QPalette::Disabled, QPalette::Text, palette.color(QPalette::Active, QPalette::Text));
    widget->setPalette(palette);
}
int SingleLineEdit::limit() const { return line(widget).limit; }
void SingleLineEdit::setLimit(int characters) { line(widget).limit = characters; }

// --- With a mask

EditMask::EditMask(Container &host, const Face &face) : SingleLineEdit(host) {
    // The base is built without the face, as its constructor can't reach this class's `apply` yet.
    change(face);
}

// The base goes first: it sets `ranged`, which `setMask` looks at. A kind given alone keeps the
// present mask text; a mask given alone goes in with `MaskKind::None`.
void EditMask::apply(const Face &face) {
    SingleLineEdit::apply(face);
    Line &box = line(widget);
    if (face.mask || face.kind != Unset)
        setMask(face.mask ? QString::fromUtf8(face.mask) : mask().text(),
                face.kind != Unset ? MaskKind(face.kind) : MaskKind::None);
    if (face.autoSkip.given()) {
        box.full = [this] {
            if (!hasFocus() || scanning()) return;               // the rest of a scanned code doesn't belong into the next box
            Toolkit::event(*this, [this] {
                window()->nextField();
                // Noted after `nextField`, so that it names the control that got the focus.
                Toolkit::Focus::skippedTo = window()->focused();
            });
        };
        if (!face.autoSkip.on()) box.full = {};
    }
    if (face.spin.given()) box.showArrows(face.spin.on());
}

void EditMask::setText(const QString &text) { show(mask().field(text), 0); }
Value EditMask::value() const { return mask().read(text()); }
// Null and text values are fitted into the mask as text, others are formatted by it.
void EditMask::setValue(const Value &value) { show(value.isNull() || value.isText() ? mask().field(value.text()) : mask().show(value), 0); }

const Mask &EditMask::mask() const { return line(widget).mask; }
void EditMask::setMask(const QString &mask, MaskKind kind) {
    // Read through the old mask and shown again through the new one, so this has to stand before
    // the mask is replaced.
    const Value now = value();
    Line &box = line(widget);
    box.mask = Mask(mask, kind);
    const bool number = box.mask.kind() == MaskKind::Number || box.mask.kind() == MaskKind::Decimal;
    // Without a range of its own, a numeric box starts at 0. Other kinds lose that end again when
    // the mask changes.
    if (!box.ranged) box.least = number ? std::optional<Decimal>(0) : std::nullopt;
    setValue(now);
}

void EditMask::finished() {
    // Done before the base call, so that `modified` finds the completed text.
    if (mask().fits(text())) line(widget).show({mask().field(text()), position() - 1});          // "12," becomes "12,00"
    SingleLineEdit::finished();
}

// --- Several lines

static Lines &lines(QWidget *widget) { return *static_cast<Lines *>(widget); }

MultiLineEdit::MultiLineEdit(Container &host, const Face &face) : TextBox(host, new Lines) {
    QObject::connect(&lines(widget), &QPlainTextEdit::textChanged, widget, [this] { tellChanged(); });
    change(face);
}
void MultiLineEdit::apply(const Face &face) {
    TextBox::apply(face);
    if (face.upper.given()) lines(widget).upper = face.upper.on();
    if (face.wrap.given()) lines(widget).setLineWrapMode(face.wrap.on() ? QPlainTextEdit::WidgetWidth : QPlainTextEdit::NoWrap);
    if (face.border != Border::Own) lines(widget).setFrameShape(face.border == Border::None ? QFrame::NoFrame : QFrame::StyledPanel);
}
bool MultiLineEdit::uses(Key key) const { return key == Key::Up || key == Key::Down || key == Key::Enter; }

QString MultiLineEdit::text() const { return lines(widget).toPlainText(); }
void MultiLineEdit::setText(const QString &text) {
    // `toPlainText` answers with "\n" alone, so a text with "\r\n" would otherwise look different
    // each time and be set anew, which loses the caret and the undo history.
    const QString plain = QString(text).replace("\r\n", "\n");
    if (plain != this->text()) set([&] { lines(widget).setPlainText(plain); });
}
// Qt's cursor puts a paragraph separator where a line ends.
QString MultiLineEdit::selectedText() const { return lines(widget).textCursor().selectedText().replace(QChar::ParagraphSeparator, '\n'); }
void MultiLineEdit::selectText(int from, int length) {
    QTextCursor caret = lines(widget).textCursor();
    const int end = int(text().size());
    // Both ends are clamped, as Qt refuses a position outside the text. With 5 characters, `from`
    // 4 and `length` 10 select from 3 to 5.
    caret.setPosition(std::clamp(from - 1, 0, end));
    caret.setPosition(std::clamp(from - 1 + length, 0, end), QTextCursor::KeepAnchor);
    lines(widget).setTextCursor(caret);
}
int MultiLineEdit::position() const { return lines(widget).textCursor().position() + 1; }
bool MultiLineEdit::readOnly() const { return lines(widget).isReadOnly(); }
void MultiLineEdit::setReadOnly(bool on) { lines(widget).setReadOnly(on); }
int MultiLineEdit::limit() const { return lines(widget).limit; }
void MultiLineEdit::setLimit(int characters) { lines(widget).limit = characters; }
