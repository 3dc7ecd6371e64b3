/*
 * Answers what an object of a layout looks like and which text it shows, and holds the child
 * stores behind drop-down lists and nested reports. Changes made through set() are kept in the
 * store itself and hide what the layout says, so the layout stays as it was. Texts are parsed into
 * attributes when they are set and evaluated for a row when they are looked up. Children are made
 * on first use and kept under their object's name in lower case.
 */
#include "datawindow/inside.h"
#include "values/mask.h"

// Attributes by path, the texts of fields, and children

/// Texts that are never an expression, whatever they hold.
static bool isText(Look look) {
    return look == Look::Text || look == Look::Tag || look == Look::FontFace || look == Look::Format || look == Look::Mask
        || look == Look::Filename || look == Look::DataObject || look == Look::Pointer;
}

const Attribute &DataStore::attribute(int object, Look look) const {
    const auto own = in->looks.find({object, look});
    return own == in->looks.end() ? in->layout->objects[object][look] : own->second;
}

Value DataStore::look(int object, Look look, long row) const { return attribute(object, look).on(*this, row); }

// Looks in the store's own changes first, then in the band, then in the layout's general
// attributes. "header.height" asks the band "header" for its height. An unknown name gives an
// empty attribute, so the reference is always valid.
const Attribute &DataStore::general(const QString &name) const {
    static const Attribute none;
    const QString key = name.toLower();
    if (const auto own = in->general.constFind(key); own != in->general.constEnd()) return *own;
    const LayoutBand *band = in->layout->band(key.section('.', 0, -2));
    if (band && key.endsWith(".height")) return band->height;
    if (band && key.endsWith(".color")) return band->color;
    if (band && key.endsWith(".visible")) return band->visible;
    const auto shared = in->layout->general.constFind(key);
    return shared == in->layout->general.constEnd() ? none : *shared;
}

// An expression comes back as its source and isn't evaluated; look() is what evaluates.
static Value asWritten(const Attribute &attribute) { return attribute.expression.isEmpty() ? attribute.constant : Value(attribute.source); }

/// A path in its parts: "art_desc.color" belongs to an object, "DataWindow.Color" to the layout itself.
struct Path {
    // Only the first dot divides: "DataWindow.Header.Height" becomes "datawindow" and
    // "header.height". Both parts are in lower case, as the lookups by key need.
    explicit Path(const QString &text) : of(text.section('.', 0, 0).toLower()), what(text.section('.', 1).toLower()) {}
    bool isGeneral() const { return of == "datawindow"; }
    const QString of, what;
};

Value DataStore::get(const QString &text) const {
    const Path path(text);
    if (path.isGeneral()) return asWritten(general(path.what));
    const int object = in->layout->objectNumber(path.of);
    const auto look = lookAt(path.what);
    if (object < 0 || !look) {
        in->fault(QString("%1 has no \"%2\"").arg(in->layout->name, text));
        return {};
    }
    const Attribute &attribute = this->attribute(object, *look);
    // An object without the attribute is visible, so the answer is 1 and not an empty value.
    return *look == Look::Visible && !attribute.given() ? Value(1) : asWritten(attribute);
}

/// The code table of a text "text TAB value/text TAB value"
static QList<std::pair<QString, QString>> codeTable(const QString &text) {
    // "Yes TAB Y/No TAB N" gives the pairs (Yes, Y) and (No, N). A line without a tab gets an
    // empty value, and a slash can't be part of a text.
    QList<std::pair<QString, QString>> values;
    for (const QString &line : text.split('/', Qt::SkipEmptyParts)) values.append({line.section('\t', 0, 0), line.section('\t', 1)});
    return values;
}

// Reads the new attribute completely before storing it: when its expression is wrong, the fault is
// reported and the old look stays. Numbers, and texts for which isText() holds, are stored as
// constants without parsing.
bool DataStore::Inside::changeLook(int object, Look look, const Value &value) {
    Attribute attribute;
    attribute.constant = value;
    if (value.isText() && !isText(look)) {
        try {
            attribute = Attribute::read(look, value.text(), *layout);
        } catch (const ExpressionError &error) {
            fault(layout->objects[object].name + ": " + QString::fromUtf8(error.what()));
            return false;
        }
    }
    looks[{object, look}] = attribute;
    // The child was built from the former data object. The next child() makes a new one, and
    // pointers to the old one end here.
    if (look == Look::DataObject) children.erase(layout->objects[object].name.toLower());
    return true;
}

// The path has to be in lower case, since general() searches with a lower-case key.
bool DataStore::Inside::changeGeneral(const QString &path, const Value &value) {
    try {
        general[path] = value.isText() ? Attribute::readGeneral(path, value.text(), *layout) : Attribute {value, {}, value.text()};
        return true;
    } catch (const ExpressionError &error) {
        fault(path + ": " + QString::fromUtf8(error.what()));
        return false;
    }
}

bool DataStore::set(const QString &text, const Value &value) {
    const Path path(text);
    const int object = in->layout->objectNumber(path.of);
    const int column = in->layout->fieldNumber(path.of);
    const auto look = object >= 0 ? lookAt(path.what) : std::nullopt;
    bool done = true;
    if (path.isGeneral()) done = in->changeGeneral(path.what, value);
    else if (look) done = in->changeLook(object, *look, value);
    else if (path.what == "values" && column >= 0 && column < in->columns.size()) in->columns[column].values = codeTable(value.text());
    else {
        // Setting the "text" of an object that doesn't exist fails without a fault; the caller
        // only gets false.
        if (object >= 0 || path.what != "text") in->fault(QString("%1 has no \"%2\"").arg(in->layout->name, text));
        return false;
    }
    if (done) itemsChanged();
    return done;
}

const LayoutColumn &DataStore::column(int number) const { return in->columns[number]; }

// What is shown

QString DataStore::shown(int object, long row) const { return shown(object, row, field(in->layout->objects[object].field, row)); }

/// The text that a column's drop-down list has for a stored value; nothing when it isn't in the list.
std::optional<QString> DataStore::Inside::listed(int object, const QString &stored) {
    // The object must have a list, since child() gives null otherwise. Row 0 stands for "not
    // found", as rows count from 1.
    const LayoutObject &column = layout->objects[object];
    const DataStore &list = *child(object);
    const int key = list.layout().fieldNumber(column.listData);
    const int field = list.layout().fieldNumber(column.listDisplay);
    const long row = key < 0 || field < 0 ? 0 : list.in->rowHolding(key, stored);
    if (!row) return {};
    const int display = list.layout().objectNumber(column.listDisplay);
    // When the list's layout has an object for the display column, its own format and code table
    // apply to the text, too.
    return display < 0 ? ::shown(list.field(field, row)) : list.shown(display, row);
}

// The code table comes first, then the drop-down list, and a format or mask only when neither has
// the value. Fields numbered after the stored columns skip both tables and the column's defaults.
QString DataStore::shown(int object, long row, const Value &value) const {
    const LayoutObject &shown = in->layout->objects[object];
    const bool stored = shown.field >= 0 && shown.field < in->columns.size();
    if (stored) {
        const QString code = value.text();       // "" for null, which finds the list's entry for "none"
        // A null doesn't match an entry with an empty code here, though it may match one in the
        // drop-down list below.
        if (!value.isNull()) for (const auto &[text, listed] : in->columns[shown.field].values) if (listed == code) return text;
        if (in->hasList(object)) if (const auto text = in->listed(object, code)) return *text;
    }
    const Value format = look(object, Look::Format, row);
    // The edit mask counts only where no format is given.
    QString mask = format.isNull() ? look(object, Look::Mask, row).text() : format.text();
    if (!stored) return ::shown(value, mask);

    const LayoutColumn &column = in->columns[shown.field];
    // A decimal(2) column without a mask gets "[general]", which becomes "0.00", so 7 is shown as
    // 7.00.
    if (mask.isEmpty()) mask = "[general]";
    if (column.type == LayoutColumn::Number && column.places > 0)
        mask.replace("[general]", "0." + QString(column.places, '0'), Qt::CaseInsensitive);
    const bool masked = column.type == LayoutColumn::Text && !mask.contains("[general]", Qt::CaseInsensitive);
    return masked ? Mask(mask, MaskKind::Text).show(value) : ::shown(value, mask);       // "######" keeps the zeros of a text
}

// Children

bool DataStore::Inside::hasList(int object) const {
    const LayoutObject &column = layout->objects[object];
    return column.kind == LayoutObject::Column && column.edit == EditStyle::DropDownData && !column.listLayout.isEmpty();
}

// Null for an object that is neither a report nor a column with a list. A list is retrieved as
// soon as it is made; a report waits for retrieveReports(), which knows its arguments.
DataStore *DataStore::Inside::child(int object) {
    const LayoutObject &parent = layout->objects[object];
    const bool nested = parent.kind == LayoutObject::Report;
    if (!nested && !hasList(object)) return nullptr;
    auto &child = children[parent.name.toLower()];
    if (!child) {
        // A report's data object may be an expression. It is evaluated here once, with row 0, and
        // the child is kept until the data object is set again.
        child = std::make_unique<DataStore>(nested ? store.look(object, Look::DataObject, 0).text() : parent.listLayout);
        child->connect(*connection);
        if (!nested) child->retrieve();
    }
    return child.get();
}

bool DataStore::hasChild(QAnyStringView name) const {
    const int object = in->layout->objectNumber(name);
    return object >= 0 && (in->layout->objects[object].kind == LayoutObject::Report || in->hasList(object));
}

DataStore &DataStore::child(QAnyStringView name) {
    if (hasChild(name)) return *in->child(in->layout->objectNumber(name));
    // An unknown name gets an empty store, kept under "", so callers can use the reference without
    // a test.
    auto &nobody = in->children[""];
    if (!nobody) nobody = std::make_unique<DataStore>();
    return *nobody;
}

// Only lists that have been used are read again, as the others have no child yet. It stops at the
// first failure, and lists before that one keep their new rows.
bool DataStore::rereadLists() {
    for (auto &[name, child] : in->children) {
        const int object = in->layout->objectNumber(name);
        if (object < 0 || !in->hasList(object)) continue;
        if (!child->reread()) return false;
        itemsChanged();
    }
    return true;
}

const DataStore *DataStore::report(int object) const {
    return in->layout->objects[object].kind == LayoutObject::Report ? in->child(object) : nullptr;
}

// Returns nothing when the layout has no reports, the negative result of the first one that fails,
// or else the row count of the first report.
std::optional<long> DataStore::Inside::retrieveReports() {
    std::optional<long> first;
    for (int object = 0; object < int(layout->objects.size()); ++object) {
        const LayoutObject &report = layout->objects[object];
        if (report.kind != LayoutObject::Report) continue;
        DataStore &nested = *child(object);
        QList<Value> values;
        // Arguments given in the layout are evaluated on row 1 of this store. Without them, the
        // report's arguments take their values from this store's arguments of the same name.
        for (const Expression &value : report.nestArguments) values += value(store, 1);
        if (report.nestArguments.isEmpty())
            for (const QString &name : nested.layout().arguments) values += store.argument(layout->argumentNumber(name));
        const long rows = nested.retrieve(values);
        if (rows < 0) return rows;
        // Tests whether a count is there, not whether it is zero: a first report with 0 rows still
        // decides the result.
        if (!first) first = rows;
    }
    return first;
}
