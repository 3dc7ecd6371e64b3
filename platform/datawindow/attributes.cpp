#include "datawindow/inside.h"
#include "values/mask.h"

// Attributes by path, what is shown of a field, and children

/// Texts that are never an expression, whatever they hold.
static bool isText(Look look) {
    return look == Look::Text || look == Look::Tag || look == Look::FontFace || look == Look::Format || look == Look::Mask
        || look == Look::Filename || look == Look::DataObject || look == Look::Pointer;
}

/// What a path leads to. "object." may stand before any name; "dw_1.object.x" leads into the nested report dw_1.
DataStore::Inside::Target DataStore::Inside::target(QString path) {
    path = path.trimmed().toLower();
    if (path.startsWith("object.")) path.remove(0, 7);
    const QString first = path.section('.', 0, 0), rest = path.section('.', 1);
    if (first == "datawindow") return {this, -1, -1, rest};
    if (rest.startsWith("object.") && store.hasChild(first)) return store.child(first).in->target(rest);
    const int number = first.startsWith('#') ? first.mid(1).toInt() - 1 : -1;
    const QString name = number >= 0 && number < columns.size() ? columns[number].name : first;
    const int field = layout->fieldNumber(name);
    return {this, layout->objectNumber(name), field < columns.size() ? field : -1, rest};
}

const Attribute &DataStore::attribute(int object, Look look) const {
    const auto own = in->looks.find({object, look});
    return own == in->looks.end() ? in->layout->objects[object][look] : own->second;
}

Value DataStore::look(int object, Look look, long row) const { return attribute(object, look).on(*this, row); }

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

static Value asWritten(const Attribute &attribute) { return attribute.expression.isEmpty() ? attribute.constant : Value(attribute.source); }

Value DataStore::get(const QString &path) const {
    const auto to = in->target(path);
    const Layout &layout = *to.store->layout;
    if (to.object < 0 && to.column < 0 && !path.toLower().startsWith("datawindow.")) {
        fault(QString("%1 has no object for \"%2\"").arg(layout.name, path));
        return {};
    }
    if (to.column >= 0) {
        const LayoutColumn &column = to.store->columns[to.column];
        if (to.what == "name") return column.name;
        if (to.what == "coltype") return column.typeName();
        if (to.what == "update") return column.update;
        if (to.what == "identity") return column.identity;
        if (to.what == "key") return column.key;
    }
    if (to.object >= 0) {
        if (to.what == "name") return layout.objects[to.object].name;
        if (to.what == "band") return layout.objects[to.object].band;
        if (const auto look = lookAt(to.what)) {
            const Attribute &attribute = to.store->store.attribute(to.object, *look);
            return *look == Look::Visible && !attribute.given() ? Value(1) : asWritten(attribute);
        }
        fault(QString("objects have no attribute \"%1\"").arg(to.what));
        return {};
    }
    if (to.what == "objects") {
        QStringList names;
        for (const LayoutObject &object : layout.objects) names += object.name;
        return names.join('\t');
    }
    if (to.what == "column.count") return to.store->columns.size();
    if (to.what == "table.select") return to.store->store.select();
    if (to.what == "table.updatetable") return layout.updateTable;
    if (to.what == "nested") {
        const auto nested = [](const LayoutObject &object) { return object.kind == LayoutObject::Report; };
        return std::any_of(layout.objects.begin(), layout.objects.end(), nested) ? "yes" : "no";
    }
    return asWritten(to.store->store.general(to.what));
}

bool DataStore::set(const QString &path, const Value &value) { return in->change(path, value, false); }

/// "text TAB value/text TAB value"
static QList<std::pair<QString, QString>> codeTable(const QString &text) {
    QList<std::pair<QString, QString>> values;
    for (const QString &line : text.split('/', Qt::SkipEmptyParts)) values.append({line.section('\t', 0, 0), line.section('\t', 1)});
    return values;
}

bool DataStore::Inside::changeColumn(int number, const QString &what, const Value &value) {
    if (what != "update" && what != "identity" && what != "key" && what != "values") return false;
    LayoutColumn &column = columns[number];
    const bool on = value.toBool() || value.text().compare("yes", Qt::CaseInsensitive) == 0;
    if (what == "update") column.update = on;
    if (what == "identity") column.identity = on;
    if (what == "key") column.key = on;
    if (what == "values") column.values = codeTable(value.text());
    return true;
}

bool DataStore::Inside::changeLook(int object, Look look, const Value &value, bool written) {
    Attribute attribute;
    attribute.constant = value;
    if (value.isText() && (written || !isText(look))) {
        try {
            attribute = Attribute::read(look, value.text(), *layout);
        } catch (const ExpressionError &error) {
            fault(layout->objects[object].name + ": " + QString::fromUtf8(error.what()));
            return false;
        }
    }
    looks[{object, look}] = attribute;
    if (look == Look::DataObject) children.erase(layout->objects[object].name.toLower());
    return true;
}

bool DataStore::Inside::changeGeneral(const QString &path, const Value &value) {
    try {
        general[path] = value.isText() ? Attribute::readGeneral(path, value.text(), *layout) : Attribute {value, {}, value.text()};
        return true;
    } catch (const ExpressionError &error) {
        fault(path + ": " + QString::fromUtf8(error.what()));
        return false;
    }
}

/// `written`: as in a layout's text, where what follows a tab is an expression.
bool DataStore::Inside::change(const QString &path, const Value &value, bool written) {
    const Target to = target(path);
    Inside &changed = *to.store;
    const bool whole = to.object < 0 && to.column < 0;
    if (whole && !path.trimmed().startsWith("datawindow.", Qt::CaseInsensitive)) {
        if (to.what != "text") fault(QString("%1 has no object for \"%2\"").arg(changed.layout->name, path));
        return false;
    }
    const auto look = to.object >= 0 ? lookAt(to.what) : std::nullopt;
    bool done = true;
    if (whole && to.what == "table.select") changed.statement = value.text();
    else if (whole) done = changed.changeGeneral(to.what, value);
    else if (look) done = changed.changeLook(to.object, *look, value, written);
    else if (to.column < 0 || !changed.changeColumn(to.column, to.what, value)) {
        fault(QString("\"%1\" can't be set").arg(path));
        done = false;
    }
    if (done) changed.store.itemsChanged();
    return done;
}

QString DataStore::modify(const QString &assignments) {
    qsizetype at = 0;
    const auto skip = [&] { while (at < assignments.size() && assignments[at].isSpace()) ++at; };
    for (skip(); at < assignments.size(); skip()) {
        const qsizetype from = at;
        while (at < assignments.size() && assignments[at] != '=' && !assignments[at].isSpace()) ++at;
        const QString path = assignments.mid(from, at - from);
        skip();
        if (path.isEmpty() || at == assignments.size() || assignments[at] != '=') return QString("\"=\" expected at %1: %2").arg(at + 1).arg(assignments);
        ++at;
        skip();
        QString value("");
        const QChar quote = at < assignments.size() ? assignments[at] : QChar();
        if (quote == '"' || quote == '\'') {
            for (++at; at < assignments.size() && assignments[at] != quote; ++at) {
                if (assignments[at] == '~' && at + 1 < assignments.size()) {
                    const QChar escaped = assignments[++at];
                    value += escaped == 't' ? QChar('\t') : escaped == 'n' ? QChar('\n') : escaped == 'r' ? QChar('\r') : escaped;
                } else value += assignments[at];
            }
            if (at == assignments.size()) return QString("closing %1 expected: %2").arg(quote).arg(assignments);
            ++at;
        } else {
            for (int open = 0; at < assignments.size() && (open || !assignments[at].isSpace()); ++at) {
                open += assignments[at] == '(' ? 1 : assignments[at] == ')' ? -1 : 0;
                value += assignments[at];
            }
        }
        in->change(path, value, true);
    }
    return "";
}

const LayoutColumn &DataStore::column(int number) const { return in->columns[number]; }

// What is shown

QString DataStore::shown(int object, long row) const { return shown(object, row, field(in->layout->objects[object].field, row)); }

/// What the drop-down list of a column shows for a stored value; nothing when it isn't in the list.
std::optional<QString> DataStore::Inside::listed(int object, const QString &stored) {
    const LayoutObject &column = layout->objects[object];
    const DataStore &list = *child(object);
    const int key = list.layout().fieldNumber(column.listData), field = list.layout().fieldNumber(column.listDisplay);
    const long row = key < 0 || field < 0 ? 0 : list.in->rowHolding(key, stored);
    if (!row) return {};
    const int display = list.layout().objectNumber(column.listDisplay);
    return display < 0 ? ::shown(list.field(field, row)) : list.shown(display, row);
}

QString DataStore::shown(int object, long row, const Value &value) const {
    const LayoutObject &shown = in->layout->objects[object];
    const bool stored = shown.field >= 0 && shown.field < in->columns.size();
    if (stored && !value.isNull()) {
        const QString code = value.text();
        for (const auto &[text, listed] : in->columns[shown.field].values) if (listed == code) return text;
        if (in->hasList(object)) if (const auto text = in->listed(object, code)) return *text;
    }
    const Value format = look(object, Look::Format, row);
    QString mask = format.isNull() ? look(object, Look::Mask, row).text() : format.text();
    if (!stored) return ::shown(value, mask);

    const LayoutColumn &column = in->columns[shown.field];
    if (mask.isEmpty()) mask = "[general]";
    if (column.type == LayoutColumn::Number && column.places > 0) mask.replace("[general]", "0." + QString(column.places, '0'), Qt::CaseInsensitive);
    const bool masked = column.type == LayoutColumn::Text && !mask.contains("[general]", Qt::CaseInsensitive);
    return masked ? Mask(mask, MaskKind::Text).show(value) : ::shown(value, mask);       // "######" keeps the zeros of a text
}

// Children

bool DataStore::Inside::hasList(int object) const {
    const LayoutObject &column = layout->objects[object];
    return column.kind == LayoutObject::Column && column.edit == EditStyle::DropDownData && !column.listLayout.isEmpty();
}

DataStore *DataStore::Inside::child(int object) {
    const LayoutObject &parent = layout->objects[object];
    const bool nested = parent.kind == LayoutObject::Report;
    if (!nested && !hasList(object)) return nullptr;
    auto &child = children[parent.name.toLower()];
    if (!child) {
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
    auto &nobody = in->children[""];
    if (!nobody) nobody = std::make_unique<DataStore>();
    return *nobody;
}

const DataStore *DataStore::report(int object) const {
    return in->layout->objects[object].kind == LayoutObject::Report ? in->child(object) : nullptr;
}

std::optional<long> DataStore::Inside::retrieveReports() {
    std::optional<long> first;
    for (int object = 0; object < int(layout->objects.size()); ++object) {
        const LayoutObject &report = layout->objects[object];
        if (report.kind != LayoutObject::Report) continue;
        DataStore &nested = *child(object);
        QList<Value> values;
        for (const Expression &value : report.nestArguments) values += value(store, 1);
        if (report.nestArguments.isEmpty())
            for (const QString &name : nested.layout().arguments) values += store.argument(layout->argumentNumber(name));
        const long rows = nested.retrieve(values);
        if (rows < 0) return rows;
        if (!first) first = rows;
    }
    return first;
}
