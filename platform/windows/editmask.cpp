/*
 * Lets a mask decide each edit of a line of text. Keys, pasted text and input method text reach
 * edit(), which asks the Mask for a new text and caret and hands an accepted result to
 * MaskedLine::show(). The arrows skip edit() and have the mask format a stepped date or number. A
 * changed text emits textChanged, from which EditMask calls tellChanged(). The mask, the arrows'
 * range and the skip flag live in the line, and EditMask reaches them through masked().
 */
#include "windows/boxes.h"
#include "windows/controls.h"
#include "windows/toolkit.h"
#include <QClipboard>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QToolButton>

// A box whose text follows a mask. What a key does to the text, the mask knows.

namespace {

class MaskedLine : public Line {
public:
    explicit MaskedLine(EditMask &of) : of(of) {
        setContextMenuPolicy(Qt::NoContextMenu);                 // it and dragging would write past the mask
        setAcceptDrops(false);
        for (int by : {1, -1}) {
            // Index 0 is the up arrow (by = 1), index 1 the down arrow (by = -1); placeArrows()
            // stacks them in that order.
            QToolButton *arrow = arrows[by < 0] = new QToolButton(this);
            arrow->setArrowType(by > 0 ? Qt::UpArrow : Qt::DownArrow);
            arrow->setFocusPolicy(Qt::NoFocus);
            arrow->setCursor(Qt::ArrowCursor);
            arrow->setAutoRepeat(true);
            arrow->hide();
            connect(arrow, &QToolButton::clicked, this, [this, by] {
                this->of.setFocus();
                spin(by);
            });
        }
    }

    Mask mask;
    bool skips = false;
    std::optional<Decimal> least, most;          // of the arrows

    void showArrows(bool on) {
        for (QToolButton *arrow : arrows) arrow->setVisible(on);
        placeArrows();
    }

    /// The text and the caret change together, so that scripts of `changed` see both.
    void show(const Edited &now) {
        const bool other = now.text != text();
        {
            const QSignalBlocker quiet(this);
            setText(now.text);
            setCursorPosition(now.caret);
        }
        // Emitted by hand, as the blocker has swallowed setText's own signal. A move of the caret
        // alone isn't told.
        if (other) Q_EMIT textChanged(now.text);
    }

protected:
    // Deletion is tested before the modifiers, so Ctrl+Delete goes through the mask too. Undo and
    // redo are swallowed, because Line would change the text without asking the mask.
    void keyPressEvent(QKeyEvent *event) override {
        const bool deletes = event->key() == Qt::Key_Delete || event->key() == Qt::Key_Backspace;
        const bool command = event->modifiers() & (Qt::ControlModifier | Qt::AltModifier);
        if (event->matches(QKeySequence::Cut)) copy();
        if (event->matches(QKeySequence::Paste)) edit(&Mask::pasted, QGuiApplication::clipboard()->text());
        else if (deletes || event->matches(QKeySequence::Cut)) edit(&Mask::erased, event->key() != Qt::Key_Backspace);
        else if (!command && !event->text().isEmpty() && event->text()[0].isPrint()) type(event->text());
        else if (!event->matches(QKeySequence::Undo) && !event->matches(QKeySequence::Redo)) Line::keyPressEvent(event);
    }
    void inputMethodEvent(QInputMethodEvent *event) override { type(event->commitString()); }
    void mouseReleaseEvent(QMouseEvent *event) override {
        if (event->button() != Qt::LeftButton) return;           // the middle one would paste
        Line::mouseReleaseEvent(event);
        if (rect().contains(event->position().toPoint())) Toolkit::event(of, [this] { of.clicked(); });
    }
    void resizeEvent(QResizeEvent *event) override {
        Line::resizeEvent(event);
        placeArrows();
    }

private:
    // Replaces the selection, or works at the caret with length 0. A text already over the limit
    // may be edited but not grow: with limit 10 and 12 characters, 12 pass and 13 don't. True
    // means that the field is now full, not merely that the edit was accepted.
    template <class What> bool edit(Edited (Mask::*how)(const QString &, int, int, What) const, const std::decay_t<What> &what) {
        if (isReadOnly()) return false;
        const QString before = text();
        const Edited now = (mask.*how)(before, hasSelectedText() ? selectionStart() : cursorPosition(), int(selectedText().size()), what);
        if (!now.accepted || now.text.size() > std::max(of.limit(), int(before.size()))) return false;
        show(now);
        return now.full;
    }
    // Characters go in one by one, so that the mask judges each against the text the last one
    // left. The test for focus keeps the rest of a long input from skipping a second field.
    void type(const QString &characters) {
        for (QChar character : characters)
            if (edit(&Mask::typed, character) && skips && of.hasFocus()) Toolkit::event(of, [this] { of.window()->nextField(); });
    }

    void spin(int by) {
        if (isReadOnly()) return;
        const Value now = mask.read(text());
        if (mask.kind() == MaskKind::Date || mask.kind() == MaskKind::DateTime) {
            // The mask's character before the caret picks the step: in "dd.mm.yyyy" a caret at 5
            // finds 'm' and moves the month. Separators, and a caret past the mask, count as days.
            // An empty field gets today's date, unstepped.
            const QChar part = mask.text().mid(std::max(0, cursorPosition() - 1), 1).append('d')[0];
            QDate date = now.isNull() ? QDate::currentDate() : now.date();
            if (!now.isNull()) date = part == 'y' ? date.addYears(by) : part == 'm' ? date.addMonths(by) : date.addDays(by);
            return show({mask.show(date), cursorPosition()});
        }
        // Empty counts as zero, and the range is applied after the step: with 1~10, down from
        // empty gives -1 and then 1, and up from a typed 50 gives 10.
        Decimal number = now.number().orZero() + Decimal(by);
        if (least && number < *least) number = *least;
        if (most && number > *most) number = *most;
        show({mask.show(number), cursorPosition()});
    }

    void placeArrows() {
        // isHidden() tells whether the arrows were switched off; isVisible() would also be false
        // while the window isn't shown yet. A height of 24 gives arrows 16 wide and 11 high, and
        // the text keeps clear of those 16.
        const int width = arrows[0]->isHidden() ? 0 : std::max(14, height() * 2 / 3);
        const int half = (height() - 2) / 2;
        for (int i : {0, 1}) arrows[i]->setGeometry(this->width() - width - 1, 1 + i * half, width, half);
        setTextMargins(0, 0, width, 0);
    }

    EditMask &of;
    QToolButton *arrows[2];
};

// The cast holds only for the widget of an EditMask, whose constructor makes it a MaskedLine.
MaskedLine &masked(QWidget *widget) { return *static_cast<MaskedLine *>(widget); }

} // namespace

// The base isn't built yet when the line gets this reference, so MaskedLine's constructor may
// store it but not use it.
EditMask::EditMask(Container &host, const Face &face) : TextBox(host, new MaskedLine(*this)) {
    QObject::connect(&masked(widget), &QLineEdit::textChanged, widget, [this] { tellChanged(); });
    change(face);
}

void EditMask::apply(const Face &face) {
    TextBox::apply(face);
    // A kind without a mask keeps the present mask text; a mask without a kind is set with
    // MaskKind::None.
    if (face.mask || face.kind != Unset)
        setMask(face.mask ? QString::fromUtf8(face.mask) : mask().text(), face.kind != Unset ? MaskKind(face.kind) : MaskKind::None);
    if (face.autoSkip.given()) masked(widget).skips = face.autoSkip.on();
    if (face.range) {
        const QStringList ends = QString::fromUtf8(face.range).split('~');       // either end may be open
        // "~100" leaves the lower end open. "5" without a tilde has no second part, for which
        // value(1) gives an empty string, so the upper end is open.
        auto end = [&](int i) { return ends.value(i).isEmpty() ? std::optional<Decimal>() : Value(ends[i]).number(); };
        masked(widget).least = end(0);
        masked(widget).most = end(1);
    }
    if (face.spin.given()) masked(widget).showArrows(face.spin.on());
}

void EditMask::setText(const QString &text) { show(mask().field(text)); }
Value EditMask::value() const { return mask().read(text()); }
void EditMask::setValue(const Value &value) { show(value.isNull() || value.isText() ? mask().field(value.text()) : mask().show(value)); }
// An equal text leaves the caret alone; a new one puts it at the start.
void EditMask::show(const QString &text) { if (text != this->text()) set([&] { masked(widget).show({text, 0}); }); }

const Mask &EditMask::mask() const { return masked(widget).mask; }
void EditMask::setMask(const QString &mask, MaskKind kind) {
    // Read while the old mask is still in place, since the new one might take the same characters
    // for another value.
    const Value now = value();
    masked(widget).mask = Mask(mask, kind);
    setValue(now);
}

void EditMask::finished() {
    // Goes to the line directly, as EditMask::show() would send the caret to the start. It comes
    // before TextBox::finished(), which thus meets the completed text. A text that doesn't fit
    // stays as typed.
    if (mask().fits(text())) masked(widget).show({mask().field(text()), position() - 1});        // "12," is "12,00" once it is left
    TextBox::finished();
}
