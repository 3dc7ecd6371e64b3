/*
 * Builds the widget in which a cell is edited and turns values into editable text and back.
 * CellEditor::of() picks a drop-down list, a box of several lines or a single line from the
 * object's layout and fills it with editedText(). What the user then types or chooses comes out of
 * the editor's text(), and typedValue() turns such a text into a value for the column. List
 * editors exchange stored codes, the others the shown text.
 */
#include "windows/celleditor.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/typing.h"
#include <QAbstractListModel>
#include <QWheelEvent>

// The widget outlives this object until the event loop deletes it, and its lambdas hold `this`.
// They are cut off first, so that nothing emitted while it hides calls into a destroyed editor. A
// null box means that the widget is already gone.
CellEditor::~CellEditor() {
    if (!box) return;
    box->disconnect();
    box->hide();
    box->deleteLater();
}

static const LayoutColumn &columnOf(const DataStore &store, int object) { return store.column(store.layout().objects[object].field); }

// The mask can differ from row to row, as the look is read for the given one. Dates and times fall
// back to a default mask, while text without one gets an empty Mask, which the callers take as
// free typing.
static Mask maskOf(const DataStore &store, int object, long row) {
    const QString given = store.look(object, Look::Mask, row).text();
    switch (columnOf(store, object).type) {
    case LayoutColumn::Date: return Mask(given.isEmpty() ? "dd/mm/yyyy" : given, MaskKind::Date);
    case LayoutColumn::Time: return Mask(given.isEmpty() ? "hh:mm:ss" : given, MaskKind::Time);
    case LayoutColumn::DateTime: return Mask(given.isEmpty() ? "dd/mm/yyyy hh:mm" : given, MaskKind::DateTime);
    case LayoutColumn::Text: return given.isEmpty() ? Mask() : Mask(given, MaskKind::Text);
    default: return Mask(given);
    }
}

static bool isList(const DataStore &store, int object) {
    const EditStyle edit = store.layout().objects[object].edit;
    return edit == EditStyle::DropDownList || edit == EditStyle::DropDownData;
}

QString editedText(const DataStore &store, int object, long row) {
    const Value value = store.field(store.layout().objects[object].field, row);
    if (isList(store, object)) return value.text();
    // With a code table the text is edited and the code stored: for the entry ("Yes", "1") a
    // stored 1 appears as Yes, and typedValue() turns Yes back into 1. A code that isn't in the
    // table goes on to the mask.
    for (const auto &[text, code] : columnOf(store, object).values) if (code == value.text()) return text;
    const Mask mask = maskOf(store, object, row);
    if (mask.text().isEmpty()) return shown(value);
    return value.isNull() ? mask.field("") : mask.show(value);
}

// nullopt refuses the text, while an empty Value accepts a cleared number. In a number column
// without table or mask, "12" gives 12, blanks give Value() and "abc" gives nullopt.
std::optional<Value> typedValue(const DataStore &store, int object, long row, const QString &typed) {
    const LayoutColumn &column = columnOf(store, object);
    const bool number = column.type == LayoutColumn::Number;
    for (const auto &[text, code] : column.values) if (text == typed) return number ? Value(toDecimal(code)) : Value(code);
    const Mask mask = maskOf(store, object, row);
    if (!isList(store, object) && !mask.text().isEmpty()) return mask.fits(typed) ? std::optional(mask.read(typed)) : std::nullopt;
    if (!number) return Value(typed);
    if (typed.trimmed().isEmpty()) return Value();
    return isNumber(typed) ? std::optional<Value>(toDecimal(typed)) : std::nullopt;
}

namespace {

class LineEditor : public CellEditor {
    Line &line() const { return *static_cast<Line *>(box.data()); }
public:
    LineEditor(const Mask &mask, const LayoutObject &object, const LayoutColumn &column, int limit, Qt::Alignment align, QWidget *parent)
        : CellEditor(new Line(parent)) {
        const bool number = column.type == LayoutColumn::Number;
        line().mask = mask;
        line().limit = mask.text().isEmpty() ? limit : 0;        // a mask has its own end, and its marks aren't stored
        line().upper = object.upper;
        line().bare = object.bare;
        line().setReadOnly(object.readOnly);
        line().setFrame(false);
        line().setAlignment(align | Qt::AlignVCenter);
        if (number && !object.spinFrom.isNull()) line().least = object.spinFrom.number();
        if (number && !object.spinTo.isNull()) line().most = object.spinTo.number();
        line().numeric = number;
        line().whole = number && column.places == 0;
        if (object.spin) line().showArrows(true);
        else line().setTextMargins(0, 0, 0, 0);                  // the text stays where the list draws it
        // textEdited isn't emitted for QLineEdit::setText(), so filling the box doesn't count as
        // typing. `typed` must be set before the user types, as calling an empty std::function
        // throws.
        QObject::connect(&line(), &QLineEdit::textEdited, &line(), [this] { typed(); });
    }
    QString text() const override { return line().text(); }
    void setText(const QString &text) override {
        // QLineEdit::setText() drops the selection. If there was one, even of a part, the whole
        // new text is selected, so that the next key typed still replaces it.
        const bool selected = line().isSelected();
        line().setText(text);
        if (selected) line().selectAll();
    }
    void select(int from, int length) override { line().setSelection(from, length); }
    void noteClick() override { line().noteClick(); }
};

class LinesEditor : public CellEditor {
    Lines &lines() const { return *static_cast<Lines *>(box.data()); }
public:
    LinesEditor(const LayoutObject &object, int limit, QWidget *parent) : CellEditor(new Lines(parent)) {
        lines().limit = limit;
        lines().upper = object.upper;
        lines().setFrameShape(QFrame::NoFrame);
        lines().setReadOnly(object.readOnly);
        QObject::connect(&lines(), &QPlainTextEdit::textChanged, &lines(), [this] { typed(); });
    }
    QString text() const override { return lines().toPlainText(); }
    void setText(const QString &text) override {
        // textChanged, unlike the textEdited of a single line, also comes for changes by code, so
        // it is held back here.
        const QSignalBlocker byCode(&lines());
        lines().setPlainText(text);
    }
    void select(int from, int length) override {
        QTextCursor caret = lines().textCursor();
        // QTextCursor refuses positions beyond the end, so both ends are cut to the text: with 5
        // characters, select(3, 10) marks 3 to 5.
        const int end = int(text().size());
        caret.setPosition(std::min(from, end));
        caret.setPosition(std::min(from + length, end), QTextCursor::KeepAnchor);
        lines().setTextCursor(caret);
    }
    bool keepsLines() const override { return true; }
};

/// The entries of an open list: those of a code table, or the rows of another store, read as they are looked at.
class Entries : public QAbstractListModel {
public:
    Entries(DataStore &store, int object, QObject *parent) : QAbstractListModel(parent), codes(columnOf(store, object).values) {
        const LayoutObject &column = store.layout().objects[object];
        if (column.edit != EditStyle::DropDownData) return;
        list = &store.child(column.name);
        display = list->layout().objectNumber(column.listDisplay);
        shownField = list->layout().fieldNumber(column.listDisplay);
        key = list->layout().fieldNumber(column.listData);
    }
    // The rows of a store aren't copied into the model, so the view has to be told to ask again
    // for their number and texts.
    void changed() {
        beginResetModel();
        endResetModel();
    }
    int rowCount(const QModelIndex & = {}) const override { return int(list ? list->rowCount() : codes.size()); }
    QVariant data(const QModelIndex &index, int role) const override {
        if (role != Qt::DisplayRole) return {};
        if (!list) return codes.value(index.row()).first;
        // Model rows count from 0, those of a store from 1.
        return display >= 0 ? list->shown(display, index.row() + 1) : shown(list->field(shownField, index.row() + 1));
    }
    // Row -1 is a combo box with nothing chosen and gives an empty text. find() goes the other
    // way, with -1 for a code that isn't there, and takes the first of several equal ones.
    QString stored(int row) const {
        if (row < 0) return "";
        return list ? list->field(key, row + 1).text() : codes.value(row).second;
    }
    int find(const QString &stored) const {
        for (int row = 0; row < rowCount(); ++row) if (this->stored(row) == stored) return row;
        return -1;
    }
    DataStore *list = nullptr;
private:
    QList<std::pair<QString, QString>> codes;
    int display = -1, shownField = -1, key = -1;
};

class ListEditor : public CellEditor {
    struct Box : DropDown {
        using DropDown::DropDown;
        void wheelEvent(QWheelEvent *event) override { event->ignore(); }        // the wheel scrolls the form and chooses nothing
    };
    Box &combo() const { return *static_cast<Box *>(box.data()); }
public:
    // The base class is constructed first, so `box` is already there to own the entries, which are
    // deleted with it.
    ListEditor(DataStore &store, int object, QWidget *parent) : CellEditor(new Box(parent)), entries(new Entries(store, object, box)) {
        combo().setFrame(false);
        combo().setSizeAdjustPolicy(QComboBox::AdjustToMinimumContentsLengthWithIcon);
        combo().setModel(entries);
        combo().setMaxVisibleItems(14);
        // activated comes for a choice by the user, even of the same entry, and not for the
        // setCurrentIndex() in setText().
        QObject::connect(&combo(), &QComboBox::activated, &combo(), [this](int row) {
            if (entries->list) entries->list->setRow(row + 1);   // scripts read the rest of the entry from it
            if (!combo().passing) chosen();      // otherwise once the field is left
        });
    }
    QString text() const override { return entries->stored(combo().currentIndex()); }
    void setText(const QString &stored) override { combo().setCurrentIndex(entries->find(stored)); }
    bool isList() const override { return true; }
    void entriesChanged() override { entries->changed(); }
private:
    Entries *entries;
};

}

std::unique_ptr<CellEditor> CellEditor::of(DataStore &store, int number, long row, const QFont &font, Qt::Alignment align,
                                           QWidget *parent) {
    const LayoutObject &object = store.layout().objects[number];
    if (object.edit == EditStyle::CheckBox || object.edit == EditStyle::RadioButtons) return nullptr;
    const int length = columnOf(store, number).type == LayoutColumn::Text ? columnOf(store, number).length : 0;
    // A 0 stands for a limit that isn't given. The smaller one counts when both are given,
    // otherwise the larger: 10 and 6 give 6, 0 and 6 give 6, 10 and 0 give 10.
    const int limit = object.limit && length ? std::min(object.limit, length) : std::max(object.limit, length);
    std::unique_ptr<CellEditor> editor;
    // The :: reaches the function above; within this class plain isList would be the member. A
    // list style wins over multiLine.
    if (::isList(store, number)) editor = std::make_unique<ListEditor>(store, number, parent);
    else if (object.multiLine) editor = std::make_unique<LinesEditor>(object, limit, parent);
    else editor = std::make_unique<LineEditor>(maskOf(store, number, row), object, columnOf(store, number), limit, align, parent);
    editor->widget()->setFont(font);
    editor->setText(editedText(store, number, row));
    return editor;
}
