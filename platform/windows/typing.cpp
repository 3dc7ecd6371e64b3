#include "windows/typing.h"
#include "values/text.h"
#include "windows/keypace.h"
#include "windows/look.h"
#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>
#include <QMimeData>
#include <QPainter>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QStyleOptionFrame>
#include <QToolButton>

static bool isCharacter(const QKeyEvent &event) { return !event.text().isEmpty() && event.text()[0].isPrint(); }

static bool isModifier(const QKeyEvent &event) { return event.key() >= Qt::Key_Shift && event.key() <= Qt::Key_ScrollLock; }

/// Whether a key is a command. The toolkit's own boxes would type past the mask.
static bool isCommand(const QKeyEvent &event) { return event.modifiers() & (Qt::ControlModifier | Qt::AltModifier); }

/// The clipboard as a single line: a copy from a spreadsheet ends with a line break, and has tabs between its cells. Of several numbers a box
/// for one takes the first.
static QString clipboardAsLine(bool number) {
    static const QRegularExpression end("[\\r\\n]+$"), between("[\\r\\n\\t]+");
    static const QRegularExpression further("(?<=\\d)[\\h€]*[\\r\\n\\t]\\s*[-+]?\\d.*", QRegularExpression::DotMatchesEverythingOption);
    QString copied = QGuiApplication::clipboard()->text().remove(end);
    if (number) copied.remove(further);
    return copied.replace(between, " ");
}

// --- One line

Line::Line(QWidget *parent) : QLineEdit(parent) {
    setTextMargins(2, 0, 2, 0);
    setContextMenuPolicy(Qt::NoContextMenu);                     // the menu and dragging would write past the mask
    setAcceptDrops(false);
}

void Line::show(const Edited &now) {
    const bool other = now.text != text();
    {
        const QSignalBlocker quiet(this);
        setText(now.text);
        setCursorPosition(now.caret);
    }
    if (other) Q_EMIT textChanged(now.text);
}

void Line::keyPressEvent(QKeyEvent *event) {
    comeBack();
    const bool cuts = event->matches(QKeySequence::Cut);
    if (!isCharacter(*event) && !isModifier(*event)) beginAnew();
    if (cuts) copy();
    if (cuts || event->key() == Qt::Key_Delete) take(after(&Mask::erased, true));
    else if (event->key() == Qt::Key_Backspace) take(after(&Mask::erased, false));
    else if (event->matches(QKeySequence::Paste)) paste();
    else if (event->matches(QKeySequence::Undo)) take({before, int(before.size())});
    else if (isCharacter(*event)) isCommand(*event) ? event->ignore() : type(event->text(), event->modifiers() & Qt::KeypadModifier);
    else if (!event->matches(QKeySequence::Redo)) QLineEdit::keyPressEvent(event);
}
// Letters with accents, composed of two keys.
void Line::inputMethodEvent(QInputMethodEvent *event) {
    comeBack();
    type(event->commitString());
}

void Line::paste() {
    const QString copied = clipboardAsLine(mask.kind() == MaskKind::Number || mask.kind() == MaskKind::Decimal);
    take(after(&Mask::pasted, upper ? copied.toUpper() : copied));
}

void Line::type(const QString &characters, bool keypad) {
    for (QChar character : upper ? characters.toUpper() : characters) {
        if (isBehind(character, keypad)) continue;
        if (mask.places() > 0) regroup(character);
        const Edited now = after(&Mask::typed, character);
        if (take(now) && now.full && full) full();
    }
}

/// Whether a character lies behind the end of a whole number: 7,5 is 7, not 75. A comma ends it, and the keypad's point. The other point
/// parts thousands.
bool Line::isBehind(QChar character, bool keypad) {
    if (mask.places() != 0 && !(whole && mask.text().isEmpty())) return false;
    const bool ends = character == ',' || (character == '.' && keypad);
    if (ends && hasSelectedText()) take(after(&Mask::erased, false));            // 0,5 begins a new number, too
    ended = ends || (ended && character.isDigit() && !hasSelectedText());
    return ended || character == '.';
}

/// The first point of 1.234,50 has led to the decimals, as that of 12.50 does. The comma tells that it was a thousands mark.
void Line::regroup(QChar character) {
    static const QRegularExpression grouped("^-?[1-9]\\d{0,2}(\\.\\d{3})+$");
    if (isSelected() || text() == mask.field("")) struck.clear();
    if (character == ',' && struck.contains(grouped)) {
        Edited regrouped = mask.pasted(text(), 0, int(text().size()), QString(struck).remove('.'));
        regrouped.caret = int(regrouped.text.lastIndexOf(','));
        take(regrouped);
    }
    struck += character;
}

/// The characters struck so far tell nothing of those that follow: the caret has moved, or another key has changed the text.
void Line::beginAnew() {
    ended = false;
    struck = "?";
}

bool Line::take(Edited now) {
    const auto tooLong = [&] { return limit && now.text.size() > std::max(limit, int(text().size())); };
    if (bare && tooLong()) {
        static const QRegularExpression marks("[\\h.()-]");
        now.caret -= int(now.text.left(now.caret).count(marks));
        now.text.remove(marks);
    }
    if (isReadOnly() || !now.accepted || tooLong() || !inRange(now.text)) return false;
    const bool typed = now.text != text() || hasSelectedText();  // the same number over the old one is typed, too
    show(now);
    if (typed) Q_EMIT textEdited(now.text);
    return true;
}

bool Line::measures() const {
    static const QRegularExpression digitsAlone("^#+$");
    if (mask.kind() == MaskKind::None) return numeric;
    return ranged || (mask.kind() != MaskKind::Text && !mask.text().contains(digitsAlone));
}

/// Whether a typed number is within the range. One that may still get there by typing counts as well, and one that comes nearer.
bool Line::inRange(const QString &typed) const {
    if (!least && !most) return true;
    const auto numberIn = [&](const QString &text) { return mask.text().isEmpty() ? toDecimal(text) : mask.read(text).orZero(); };
    if (least && *least >= 0 && typed.contains('-') && !text().contains('-')) return false;
    const Decimal number = numberIn(typed);
    const Decimal now = numberIn(text());
    return (!most || number <= larger(*most, now)) && (!least || number >= smaller(smaller(*least, 0), now));
}

bool Line::takesNumber() const { return numeric || (mask.kind() != MaskKind::None && mask.kind() != MaskKind::Text); }

/// Leaves the selection to scripts, whichever way the focus comes.
void Line::focusInEvent(QFocusEvent *) {
    QFocusEvent plain(QEvent::FocusIn, Qt::OtherFocusReason);
    QLineEdit::focusInEvent(&plain);
    before = text();
    clickedAfter = -1;
    beginAnew();
    comeBack();
}
void Line::focusOutEvent(QFocusEvent *event) {
    away = event->reason() == Qt::ActiveWindowFocusReason;
    QLineEdit::focusOutEvent(event);
}

/// After a message, or another program, the next number replaces the old one. It may be typed before the focus is back.
void Line::comeBack() { if (std::exchange(away, false) && takesNumber()) selectAll(); }

void Line::noteClick() {
    clickedAfter = struckAt();
    beginAnew();
}

/// The first click selects a number, and leaves a text selected; the second one sets the caret.
void Line::mousePressEvent(QMouseEvent *event) {
    const bool again = clickedAfter == struckAt();
    noteClick();
    pressed.reset();
    again || isReadOnly() || !(takesNumber() || isSelected()) ? QLineEdit::mousePressEvent(event) : selectAt(event->position());
}
void Line::mouseDoubleClickEvent(QMouseEvent *event) {
    takesNumber() ? selectAt(event->position()) : QLineEdit::mouseDoubleClickEvent(event);
}
void Line::selectAt(const QPointF &click) {
    selectAll();
    pressed = click.toPoint();
}
/// A hand that shakes a little, or a finger that slides, selects no part of the text.
void Line::mouseMoveEvent(QMouseEvent *event) {
    if (pressed) {
        const int slip = std::max(QApplication::startDragDistance(), fontMetrics().height() / 2);
        if (std::abs(event->position().toPoint().x() - pressed->x()) < slip) return;
        setCursorPosition(cursorPositionAt(*std::exchange(pressed, {})));
    }
    QLineEdit::mouseMoveEvent(event);
}
/// Leaves out what the toolkit does then: the middle button would paste, and a text that other programs may take with theirs loses its
/// selection as soon as one of them selects something.
void Line::mouseReleaseEvent(QMouseEvent *event) {
    pressed.reset();
    if (event->button() == Qt::LeftButton && clicked && rect().contains(event->position().toPoint())) clicked();
}
void Line::resizeEvent(QResizeEvent *event) {
    QLineEdit::resizeEvent(event);
    placeArrows();
}

/// Makes a text that is only shown smaller where it is too long for its box.
void Line::paintEvent(QPaintEvent *event) {
    if (!isReadOnly() || hasSelectedText() || fontMetrics().horizontalAdvance(text()) < width() - 8) return QLineEdit::paintEvent(event);
    QStyleOptionFrame option;
    initStyleOption(&option);
    QPainter painter(this);
    style()->drawPrimitive(QStyle::PE_PanelLineEdit, &option, &painter, this);
    painter.setPen(palette().color(QPalette::Text));
    drawCaption(painter, rect().adjusted(4, 1, -4, -1), text().replace('&', "&&"), alignment());
}

void Line::showArrows(bool on) {
    for (int i : {0, 1}) {
        if (!arrows[i]) {
            arrows[i] = new QToolButton(this);
            arrows[i]->setArrowType(i ? Qt::DownArrow : Qt::UpArrow);
            arrows[i]->setFocusPolicy(Qt::NoFocus);
            arrows[i]->setCursor(Qt::ArrowCursor);
            arrows[i]->setAutoRepeat(true);
            connect(arrows[i], &QToolButton::clicked, this, [this, i] {
                setFocus();
                spin(i ? -1 : 1);
            });
        }
        arrows[i]->setVisible(on);
    }
    placeArrows();
}

void Line::placeArrows() {
    if (!arrows[1]) return;
    static const QRegularExpression places("[a-z#]");
    const int half = (height() - 4) / 2;
    const int text = fontMetrics().horizontalAdvance(QString(mask.text()).replace(places, "0"));
    int wide = std::max(14, height() * 2 / 3);
    if (arrows[0]->isHidden() || text + wide + 12 > width()) wide = 0;           // no arrows where they would cut the text
    for (int i : {0, 1}) arrows[i]->setGeometry(width() - wide - 2, 2 + i * half, wide, half);
    setTextMargins(2, 0, 2 + wide, 0);
}

void Line::spin(int by) {
    const Value now = mask.read(text());
    const bool selected = isSelected();
    if (mask.kind() == MaskKind::Date || mask.kind() == MaskKind::DateTime) {
        const QChar part = hasSelectedText() ? 'd' : mask.text().mid(std::max(0, cursorPosition() - 1), 1).append('d')[0];
        const QDate date = now.date();
        QDate next = QDate::currentDate();
        if (date.isValid() && part == 'y') next = date.addYears(by);
        else if (date.isValid()) next = part == 'm' ? date.addMonths(by) : date.addDays(by);
        take({mask.show(mask.kind() == MaskKind::Date ? Value(next) : Value(QDateTime(next, now.time()))), cursorPosition()});
        if (selected) selectAll();               // otherwise the caret stays at its part, for the next step
        return;
    }
    Decimal number = now.orZero() + Decimal(by);
    if (least && number < *least) number = *least;
    if (most && number > *most) number = *most;
    take({mask.show(number), cursorPosition()});
    selectAll();
}

// --- Several lines

void Lines::keyPressEvent(QKeyEvent *event) {
    const bool enter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (enter || (isCharacter(*event) && !isCommand(*event))) put(enter ? "\n" : event->text());
    else if (isCharacter(*event)) event->ignore();
    else QPlainTextEdit::keyPressEvent(event);
}
void Lines::inputMethodEvent(QInputMethodEvent *event) {
    put(event->commitString());
    event->setCommitString({});
    QPlainTextEdit::inputMethodEvent(event);
}

/// A text that is pasted over everything finds the box emptied, as if it had been cleared first: it begins something new.
void Lines::insertFromMimeData(const QMimeData *source) {
    const bool over = textCursor().selectedText().size() == toPlainText().size();
    if (over && !isReadOnly() && !source->text().isEmpty()) textCursor().removeSelectedText();
    put(source->text());
}

void Lines::put(const QString &text) {
    if (isReadOnly() || text.isEmpty()) return;
    const qsizetype room = limit ? limit - toPlainText().size() + textCursor().selectedText().size() : text.size();
    if (room > 0) insertPlainText((upper ? text.toUpper() : text).left(room));
}

// --- Drop-down lists

void DropDown::keyPressEvent(QKeyEvent *event) {
    QScopedValueRollback<bool> now(passing, true);
    const bool searching = searched.isValid() && searched.elapsed() < QApplication::keyboardInputInterval();
    if (isCharacter(*event)) searched.start();
    if (event->key() != Qt::Key_Space || !searching) return QComboBox::keyPressEvent(event);
    // "30 D" is one name: its blank opens no list
    QKeyEvent letter(QEvent::KeyPress, Qt::Key_unknown, event->modifiers(), event->text());
    QComboBox::keyPressEvent(&letter);
}
