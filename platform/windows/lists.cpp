/*
 * Keeps numbered text entries in a string list model that either a combo box or a list view shows.
 * Entries count from 1 towards the rest of the program, with 0 for no choice, while the model's
 * rows count from 0. Changes made by code go through byCode(), whose flag keeps chosen() from
 * raising selectionchanged; what the user does reaches chosen() through the toolkit's signals. In
 * a drop-down list, keys and the wheel pass over entries silently, and the choice is reported
 * once, where it ends.
 */
#include "windows/controls.h"
#include "windows/look.h"
#include "windows/toolkit/state.h"
#include "windows/typing.h"
#include <QListView>
#include <QScopedValueRollback>
#include <QScrollBar>
#include <QStringListModel>
#include <QStyledItemDelegate>
#include <QWheelEvent>
#include <optional>

// Lists of texts: one is always open, the other opens under its box.

ListControl::ListControl(Container &host, QWidget *list) : Control(host, list), entries(new QStringListModel(list)) {}

int ListControl::addItem(const QString &text) {
    insertItem(text, totalItems() + 1);
    return totalItems();
}
// Positions outside the list are clamped: with 3 entries, 0 inserts at row 0 and 9 at row 3, the
// end. addItem() relies on this counting when it passes the total plus 1.
void ListControl::insertItem(const QString &text, int before) {
    const int row = std::clamp(before, 1, totalItems() + 1) - 1;
    const bool first = !totalItems();
    byCode([&] {
        entries->insertRow(row);
        entries->setData(entries->index(row), text);
    });
    if (first) selectItem(0);                    // the toolkit has chosen the first entry
}
void ListControl::deleteItem(int number) {
    // Asked before the removal, as the toolkit may move the choice to a neighbour, which must not
    // stay chosen in its place.
    const bool chosen = selected() == number;
    byCode([&] { entries->removeRow(number - 1); });
    if (chosen) selectItem(0);
}
void ListControl::setItems(const QStringList &texts) {
    byCode([&] { entries->setStringList(texts); });
    selectItem(0);
}
void ListControl::reset() { setItems({}); }
int ListControl::totalItems() const { return entries->rowCount(); }
// Compares whole texts without regard to case, starting behind the entry given and not wrapping
// round. Passing the last result on finds the next duplicate.
int ListControl::findItem(const QString &text, int after) const {
    for (int number = after + 1; number <= totalItems(); ++number)
        if (this->text(number).compare(text, Qt::CaseInsensitive) == 0) return number;
    return 0;
}
QString ListControl::text() const { return text(selected()); }
// A number without an entry, such as 0 from selected(), gives an empty text that isn't null.
QString ListControl::text(int number) const {
    const QString text = entries->data(entries->index(number - 1)).toString();
    return text.isNull() ? QString("") : text;
}

// The flag returns to its earlier value, not simply to false, so that an inner call doesn't end
// the silence of an outer one.
void ListControl::byCode(const std::function<void()> &change) {
    QScopedValueRollback<bool> now(setting, true);
    Toolkit::call(change);
    Toolkit::changed();
}
// The number is read again inside the event, and a choice that was cleared raises nothing.
void ListControl::chosen() { if (!setting) Toolkit::event(*this, [this] { if (selected()) selectionchanged(selected()); }); }

bool ListControl::uses(Key key) const { return key == Key::Up || key == Key::Down; }
long ListControl::pressed(Key key, Modifiers modifiers) { return keyDown(key, modifiers); }
void ListControl::released(Key key, Modifiers modifiers) { keyUp(key, modifiers); }

// --- Drop-down lists

namespace {

/// The box of a drop-down list, as high as a line of its text. The plan gives the height of the open list.
class Chooser : public DropDown {
public:
    // NoInsert keeps Enter from adding typed text as a new entry. With StrongFocus the wheel
    // doesn't give the box the focus, which wheelEvent() requires before it turns entries.
    explicit Chooser(const DropDownList &control) : of(control) {
        setItemDelegate(new QStyledItemDelegate(this));
        setInsertPolicy(NoInsert);
        setFocusPolicy(Qt::StrongFocus);
    }
    int listWidth = 0;                           // units
    std::optional<int> passedFrom;               // the entry that keys or the wheel have left, as long as the choice isn't made

protected:
    void keyPressEvent(QKeyEvent *event) override { pass([&] { DropDown::keyPressEvent(event); }); }
    void wheelEvent(QWheelEvent *event) override { if (hasFocus()) pass([&] { DropDown::wheelEvent(event); }); else event->ignore(); }
    void showPopup() override {
        // An empty list has no row height, so at least 1 keeps the division below valid. With 200
        // pixels of room, a box of 25 and lines of 16, 10 entries show; 6 is the minimum.
        const int line = std::max(1, view()->sizeHintForRow(0));
        const QPoint room = Toolkit::scale(of).pixels(listWidth, of.height());
        setMaxVisibleItems(std::max(6, (room.y() - height()) / line));
        const int texts = view()->sizeHintForColumn(0) + view()->verticalScrollBar()->sizeHint().width() + 2 * view()->frameWidth();
        view()->setMinimumWidth(std::max({width(), room.x(), texts}));
        QComboBox::showPopup();
    }
    void changeEvent(QEvent *event) override {
        QComboBox::changeEvent(event);
        if (event->type() != QEvent::FontChange) return;
        // Half the font's height is added, but at least 8 pixels: 20 gives 30, and 14 gives 22.
        setFixedHeight(fontMetrics().height() + std::max(8, fontMetrics().height() / 2));
        view()->setFont(font());
    }
private:
    void pass(const std::function<void()> &on) {
        const int before = currentIndex();
        {
            QScopedValueRollback<bool> now(passing, true);
            on();
        }
        // Only the first entry left is kept. Going from row 2 over 3 to 4 leaves 2 here, so that
        // finished() can compare start and end. Row -1, no choice, is a valid start too.
        if (currentIndex() != before && !passedFrom) passedFrom = before;
    }
    const DropDownList &of;
};

// Valid only for the widget that the constructor of DropDownList has made, as the cast isn't
// checked.
Chooser &box(QWidget *widget) { return *static_cast<Chooser *>(widget); }

} // namespace

DropDownList::DropDownList(Container &host, const Face &face) : ListControl(host, new Chooser(*this)) {
    box(widget).setModel(entries);
    QObject::connect(&box(widget), &QComboBox::currentIndexChanged, widget, [this] {
        if (box(widget).passing) return;         // on its way to another entry: it counts where the choice ends
        // Taking the value here keeps finished() from reporting the same choice again when
        // activated follows. An empty value differs from every index, so a plain choice by mouse
        // counts; one that returns to the row where the keys began doesn't.
        const std::optional<int> before = std::exchange(box(widget).passedFrom, {});
        if (!box(widget).isEditable() && before != box(widget).currentIndex()) chosen();
    });
    QObject::connect(&box(widget), &QComboBox::activated, widget, [this] {       // also when a choice only brings back the entry's own text
        if (box(widget).isEditable()) typed = true;
        if (box(widget).passing) return;
        box(widget).isEditable() ? chosen() : finished();        // in the open list, perhaps the entry to which keys had led
    });
    QObject::connect(&box(widget), &QComboBox::editTextChanged, widget, [this] { Toolkit::event(*this, [this] { changed(); }); });
    change(face);
}

void DropDownList::apply(const Face &face) {
    if (!face.editable.given() || face.editable.on() == box(widget).isEditable()) return;
    box(widget).setEditable(face.editable.on());
    if (!face.editable.on()) return;
    auto *line = new Line;
    if (face.limit != Unset) line->limit = face.limit;
    box(widget).setLineEdit(line);
    // Has to follow setLineEdit(), since it acts on the line in place. The default completer would
    // fill in entries while the user types.
    box(widget).setCompleter(nullptr);
    line->disconnect(SIGNAL(editingFinished()));                 // leaving the box with the text of an entry doesn't choose that
    QObject::connect(line, &QLineEdit::textEdited, widget, [this] { typed = true; });
}

// The index of an editable box can stay on an entry while the text moves away from it, so both
// must agree, including case. With "Paris" chosen and "Pari" in the line, the result is 0.
int DropDownList::selected() const {
    const int row = box(widget).currentIndex();
    return box(widget).isEditable() && text(row + 1) != box(widget).currentText() ? 0 : row + 1;
}
void DropDownList::selectItem(int number) {
    byCode([&] { box(widget).setCurrentIndex(number >= 1 && number <= totalItems() ? number - 1 : -1); });
}

QString DropDownList::text() const { return box(widget).isEditable() ? box(widget).currentText() : ListControl::text(); }
void DropDownList::setText(const QString &text) {
    typed = false;
    if (!box(widget).isEditable()) selectItem(findItem(text));
    else if (text != this->text()) byCode([&] {
        box(widget).setCurrentIndex(findItem(text) - 1);         // arrow keys go on from there
        // Comes after the index, which puts the entry's own spelling, or nothing for -1, into the
        // line.
        box(widget).setEditText(text);
    });
}
QString DropDownList::selectedText() const { return box(widget).isEditable() ? box(widget).lineEdit()->selectedText() : QString(""); }
// Characters count from 1, as in position(); 0 is taken as the start.
void DropDownList::selectText(int from, int length) {
    if (box(widget).isEditable()) box(widget).lineEdit()->setSelection(std::max(0, from - 1), length);
}
int DropDownList::position() const { return box(widget).isEditable() ? box(widget).lineEdit()->cursorPosition() + 1 : 0; }
void DropDownList::setListWidth(int units) { box(widget).listWidth = units; }
// Settles what keys, wheel and typing have left open. Both notes are cleared before their events
// are raised, so a second call reports nothing more.
void DropDownList::finished() {
    const std::optional<int> before = std::exchange(box(widget).passedFrom, {});
    if (before && *before != box(widget).currentIndex()) chosen();
    if (std::exchange(typed, false)) modified();
}
bool DropDownList::types() const { return box(widget).isEditable(); }

// --- Always open

namespace {

/// A list whose chosen entry stays in sight when it gets smaller. One that can still be seen doesn't move: it may be clicked again.
class Entries : public QListView {
    void focusInEvent(QFocusEvent *event) override {
        QListView::focusInEvent(event);
        // The toolkit has just made the first entry current without selecting it, and Down would
        // go on to the second.
        if (!selectionModel()->hasSelection()) selectionModel()->clearCurrentIndex();      // an arrow key chooses the first entry, too
    }
    void resizeEvent(QResizeEvent *event) override {
        QListView::resizeEvent(event);
        if (!viewport()->rect().intersects(visualRect(currentIndex()))) scrollTo(currentIndex());
    }
};

QListView &view(QWidget *widget) { return *static_cast<QListView *>(widget); }

} // namespace

ListBox::ListBox(Container &host, const Face &face) : ListControl(host, new Entries) {
    view(widget).setModel(entries);
    view(widget).setEditTriggers(QAbstractItemView::NoEditTriggers);
    // Must follow setModel(), which gives the view a new selection model.
    QObject::connect(view(widget).selectionModel(), &QItemSelectionModel::selectionChanged, widget, [this] { chosen(); });
    QObject::connect(&view(widget), &QListView::doubleClicked, widget,
                     [this] { Toolkit::event(*this, [this] { doubleclicked(selected()); }); });
    change(face);
}
int ListBox::selected() const {
    const QModelIndexList rows = view(widget).selectionModel()->selectedIndexes();
    return rows.isEmpty() ? 0 : rows[0].row() + 1;
}
// clear() drops the current entry along with the selection, so that arrow keys don't go on from
// the old one.
void ListBox::selectItem(int number) {
    byCode([&] {
        if (number >= 1 && number <= totalItems()) view(widget).setCurrentIndex(entries->index(number - 1));
        else view(widget).selectionModel()->clear();
    });
}
