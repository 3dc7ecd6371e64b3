#include "windows/boxes.h"
#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit.h"
#include <QFocusEvent>
#include <QMimeData>
#include <QPlainTextEdit>
#include <QScopedValueRollback>
#include <QValidator>

// Boxes for typing.

// --- One line

void Line::focusInEvent(QFocusEvent *event) {
    QFocusEvent plain(QEvent::FocusIn, Qt::OtherFocusReason);
    QLineEdit::focusInEvent(&plain);
    entered = event->reason() == Qt::MouseFocusReason;
}

void Line::mousePressEvent(QMouseEvent *event) {
    if (std::exchange(entered, false) && hasSelectedText()) return;              // a script selected it when the click brought the focus
    QLineEdit::mousePressEvent(event);
}

namespace {

/// Capitals for what is typed, not for what code sets.
class Capitals : public QValidator {
public:
    Capitals(QLineEdit *box, const bool &byCode) : QValidator(box), byCode(byCode) {}
    State validate(QString &text, int &) const override {
        if (!byCode) text = text.toUpper();
        return Acceptable;
    }
private:
    const bool &byCode;
};

} // namespace

static Line &line(QWidget *widget) { return *static_cast<Line *>(widget); }

void TextBox::tellChanged() {
    if (!setting) typed = true;
    Toolkit::event(*this, [this] {
        QScopedValueRollback<bool> now(answering, true);
        changed();
    });
    Toolkit::changed();
}

/// Changes by code. Those of a script that answers what is being typed only tidy it: it stays the user's.
void TextBox::set(const std::function<void()> &change) {
    if (!answering) typed = false;
    QScopedValueRollback<bool> now(setting, true);
    Toolkit::call(change);
}

QString TextBox::text() const { return line(widget).text(); }
QString TextBox::selectedText() const { return line(widget).selectedText(); }
void TextBox::selectText(int from, int length) { line(widget).setSelection(from - 1, length); }
void TextBox::replaceText(const QString &text) {
    const bool before = typed;
    set([&] { insert(text); });
    typed = before;
}
void TextBox::insert(const QString &text) { line(widget).insert(text); }
int TextBox::position() const { return line(widget).cursorPosition() + 1; }
bool TextBox::readOnly() const { return line(widget).isReadOnly(); }
void TextBox::setReadOnly(bool on) { line(widget).setReadOnly(on); }
void TextBox::setLimit(int characters) { most = characters > 0 ? characters : NoLimit; }

void TextBox::apply(const Face &face) {
    if (face.limit != Unset) setLimit(face.limit);
    if (face.readOnly.given()) setReadOnly(face.readOnly.on());
    auto *box = qobject_cast<QLineEdit *>(widget);
    if (!box) return;
    if (face.align != Align::Unset) box->setAlignment(toolkitAlign(face.align) | Qt::AlignVCenter);
    if (face.border != Border::Unset) box->setFrame(face.border != Border::None);
    if (face.password.given()) box->setEchoMode(face.password.on() ? QLineEdit::Password : QLineEdit::Normal);
    if (face.upper.given()) box->setValidator(face.upper.on() ? new Capitals(box, setting) : nullptr);
}

long TextBox::pressed(Key key, Modifiers modifiers) {
    QScopedValueRollback<bool> now(answering, true);
    return keyDown(key, modifiers);
}
void TextBox::released(Key key, Modifiers modifiers) {
    QScopedValueRollback<bool> now(answering, true);
    keyUp(key, modifiers);
}
void TextBox::finished() { if (std::exchange(typed, false)) modified(); }

SingleLineEdit::SingleLineEdit(Container &host, const Face &face) : TextBox(host, new Line) {
    QObject::connect(&line(widget), &QLineEdit::textChanged, widget, [this] { tellChanged(); });
    change(face);
}
void SingleLineEdit::setText(const QString &text) {
    if (text == this->text()) return;
    set([&] {
        line(widget).setMaxLength(std::max(limit(), int(text.size())));          // the limit is for typing
        line(widget).setText(text);
    });
}
void SingleLineEdit::setLimit(int characters) {
    TextBox::setLimit(characters);
    line(widget).setMaxLength(std::max(limit(), int(text().size())));
}

// --- Several lines

namespace {

class Lines : public QPlainTextEdit {
public:
    int limit = 0;
    bool upper = false;
protected:
    void keyPressEvent(QKeyEvent *event) override {
        const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
        const bool character = !event->text().isEmpty() && event->text()[0].isPrint() && !(event->modifiers() & (Qt::ControlModifier | Qt::AltModifier));
        if (enter || character) put(enter ? "\n" : event->text()); else QPlainTextEdit::keyPressEvent(event);
    }
    void inputMethodEvent(QInputMethodEvent *event) override {                   // letters with accents, composed of two keys
        put(event->commitString());
        event->setCommitString({});
        QPlainTextEdit::inputMethodEvent(event);
    }
    void insertFromMimeData(const QMimeData *source) override { put(source->text()); }
private:
    void put(const QString &text) {
        if (isReadOnly() || text.isEmpty()) return;
        const qsizetype room = limit - toPlainText().size() + textCursor().selectedText().size();
        if (room > 0) insertPlainText((upper ? text.toUpper() : text).left(room));
    }
};

Lines &lines(QWidget *widget) { return *static_cast<Lines *>(widget); }

} // namespace

MultiLineEdit::MultiLineEdit(Container &host, const Face &face) : TextBox(host, new Lines) {
    lines(widget).limit = limit();
    QObject::connect(&lines(widget), &QPlainTextEdit::textChanged, widget, [this] { tellChanged(); });
    change(face);
}
void MultiLineEdit::apply(const Face &face) {
    TextBox::apply(face);
    if (face.upper.given()) lines(widget).upper = face.upper.on();
    if (face.wrap.given()) lines(widget).setLineWrapMode(face.wrap.on() ? QPlainTextEdit::WidgetWidth : QPlainTextEdit::NoWrap);
    if (face.border != Border::Unset) lines(widget).setFrameShape(face.border == Border::None ? QFrame::NoFrame : QFrame::StyledPanel);
}
bool MultiLineEdit::uses(Key key) const { return key == Key::Up || key == Key::Down || key == Key::Enter; }

QString MultiLineEdit::text() const { return lines(widget).toPlainText(); }
void MultiLineEdit::setText(const QString &text) {
    const QString plain = QString(text).replace("\r\n", "\n");
    if (plain != this->text()) set([&] { lines(widget).setPlainText(plain); });
}
QString MultiLineEdit::selectedText() const { return lines(widget).textCursor().selectedText().replace(QChar::ParagraphSeparator, '\n'); }
void MultiLineEdit::selectText(int from, int length) {
    QTextCursor caret = lines(widget).textCursor();
    const int end = int(text().size());
    caret.setPosition(std::clamp(from - 1, 0, end));
    caret.setPosition(std::clamp(from - 1 + length, 0, end), QTextCursor::KeepAnchor);
    lines(widget).setTextCursor(caret);
}
void MultiLineEdit::insert(const QString &text) { lines(widget).insertPlainText(text); }
int MultiLineEdit::position() const { return lines(widget).textCursor().position() + 1; }
bool MultiLineEdit::readOnly() const { return lines(widget).isReadOnly(); }
void MultiLineEdit::setReadOnly(bool on) { lines(widget).setReadOnly(on); }
void MultiLineEdit::setLimit(int characters) {
    TextBox::setLimit(characters);
    lines(widget).limit = limit();
}
