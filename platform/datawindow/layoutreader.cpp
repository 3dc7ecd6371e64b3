/*
 * Compiles the elements of a layout text, or a bare statement, into a Layout. Columns are settled
 * first, since computed fields are numbered behind them and expressions look up their names in the
 * layout that is being filled. Bands and groups follow, then the objects, which take defaults from
 * the texts of their bands. Each band has a pen that moves from object to object and gives a place
 * to those without one; closeBands() finally derives missing band heights from the pens. What
 * can't be read ends in a LayoutError with file and line.
 */
#include "datawindow/layout.h"
#include "datawindow/layouttext.h"
#include "datawindow/style.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include <cmath>

/// Fills a layout from its text.
class LayoutReader {
public:
    LayoutReader(const QString &path, Connection &database) : file(path), connection(database), layout(std::make_shared<Layout>()) {}

    Layout::Ptr read(const QList<LayoutText> &elements);
    Layout::Ptr gridOf(const QString &select);

private:
    // A reference, so the path must outlive the reader. Layout::read() and ofStatement() use a
    // temporary reader within one expression, which keeps even a converted literal alive until the
    // end.
    const QString &file;
    Connection &connection;
    std::shared_ptr<Layout> layout;
    LayoutText window;                           // attributes that all objects take over
    // By lower-case band name. The text of a group stands here twice, as "header.1" and
    // "trailer.1" for level 1, so that its objects find their defaults like those of other bands.
    QHash<QString, LayoutText> bandTexts;
    QStringList titles;                          // names of the columns in the statement
    int computed = 0;                            // how many computed fields have got their objects
    bool list = false;                           // a list: headings stand above their columns
    // `left` and `right` are the start of the last object and the x for the next one, `top` is the
    // y of the line, `bottom` the y of the next line, and `lowest` the lowest edge so far. `left`
    // starts at -1 so that a first object at x = 0 still counts as lying right of it and stays on
    // the first line.
    struct Pen { double left = -1, right = 9, top = 4, bottom = 4, lowest = 4; };       // place of the next object in a band
    QHash<QString, Pen> pens;

    [[noreturn]] void fail(int line, const QString &what) const {
        throw LayoutError(QString("%1:%2: %3").arg(file).arg(line).arg(what).toStdString());
    }
    // Expressions don't know where they stand in the file, so their errors get the line here.
    // Other exceptions pass through.
    template <class Work> auto at(int line, Work work) const {
        try { return work(); } catch (const ExpressionError &e) { fail(line, e.what()); }
    }
    Expression expression(const LayoutText &item) const { return at(item.line, [&] { return Expression(item.text, *layout); }); }
    QList<Expression> expressions(const LayoutText &items) const;

    void readTable(const LayoutText &table);
    void describe(int line);
    void declare(const LayoutText &column, int position);
    void chooseUpdated(bool tableToo);
    void readComputed(const QList<LayoutText> &elements);
    void readGroup(const LayoutText &group);
    void addBand(const QString &name, const LayoutText &element, const QString &prefix);

    void readObject(const LayoutText &element, LayoutObject::Kind kind);
    void readEdit(LayoutObject &object, const LayoutText &element) const;
    void addLabelled(LayoutObject &object, const LayoutText &element);
    void dress(LayoutObject &object, const LayoutText &element) const;
    void place(LayoutObject &object);
    void add(const LayoutObject &object);
    void closeBands();

    static constexpr int gap = 2;                // pixels between two objects
    double unitsAcross() const { return layout->thousandths ? 26.458 : 32 / 7.0; }       // layout units for a pixel of the design screen
    double unitsDown() const { return layout->thousandths ? 26.458 : 4; }
    double lineHeight(const LayoutObject &object) const;
    double textWidth(const LayoutObject &object) const;
};

// The measure that counts for placing objects, before there are rows. A constant goes before the
// expression; an expression alone is worked out without rows.
static double atRest(const Attribute &a) { return (a.constant.isNull() ? a.on(NoRows(), 0) : a.constant).number().toDouble(); }
// Leaves alone what has a constant or an expression. Whoever sets an attribute first therefore
// wins, and the order of these calls is the order of precedence.
static void preset(Attribute &a, const Value &value) { if (!a.given()) a.constant = value; }
static void preset(Attribute &a, double measure) { preset(a, Value(std::lround(measure))); }
static void preset(Attribute &a, int number) { preset(a, Value(number)); }

static const std::pair<const char *, LayoutObject::Kind> kinds[] = {
    {"column", LayoutObject::Column}, {"compute", LayoutObject::Compute}, {"text", LayoutObject::Text}, {"bitmap", LayoutObject::Picture},
    {"button", LayoutObject::Button}, {"line", LayoutObject::Line}, {"rectangle", LayoutObject::Rectangle},
    {"roundrectangle", LayoutObject::RoundRectangle}, {"ellipse", LayoutObject::Ellipse}, {"groupbox", LayoutObject::GroupBox},
    {"report", LayoutObject::Report}, {"graph", LayoutObject::Graph},
};

Layout::Ptr LayoutReader::read(const QList<LayoutText> &elements) {
    const LayoutText *table = nullptr;
    // The elements may stand in any order, so table, bands and the layout's own attributes are
    // gathered before anything is built from them. Of several with the same name the last one
    // counts.
    for (const LayoutText &element : elements) {
        const QString name = element.name.toLower();
        if (name == "datawindow") window = element;
        else if (name == "table") table = &element;
        else if (name == "header" || name == "detail" || name == "summary" || name == "footer") bandTexts[name] = element;
    }
    // "forms/Clientes.srd" gives the name "clientes".
    layout->name = file.section('/', -1).section('.', 0, 0).toLower();
    if (window.name.isEmpty() && !table) fail(1, "datawindow(...) or table(...) expected");

    // The numbers of Layout::Style are those of the file: processing=1 is a grid.
    layout->style = Layout::Style(window.get("processing", "0").toInt());
    layout->thousandths = window.get("units") == "3";
    layout->perLine = qMax(1, window.get("rows_per_detail").toInt());
    list = layout->style == Layout::Grid || bandTexts.contains("header");
    // No columns are known yet at this point: fieldNumber() answers -1 for their names.
    for (const LayoutText &item : window.items) {
        const QString path = item.name.toLower();
        layout->general[path] = at(item.line, [&] { return Attribute::readGeneral(path, item.text, *layout); });
    }
    // The table must be complete before the computed fields get their numbers, which begin at
    // columns.size().
    if (table) readTable(*table);
    readComputed(elements);
    // Bands that the file doesn't mention are added too, with an empty text. addLabelled() relies
    // on this when it asks for the header without a check.
    for (const char *band : {"header", "detail", "summary", "footer"}) addBand(band, bandTexts.value(band), "");
    // Groups come before the objects, since dress() needs the texts of "header.1" and "trailer.1".
    for (const LayoutText &element : elements)
        if (element.name.compare("group", Qt::CaseInsensitive) == 0) readGroup(element);
    // Objects are read in file order, which becomes the drawing order and also matches computed
    // objects to the fields that readComputed() numbered.
    for (const LayoutText &element : elements)
        for (const auto &[name, kind] : kinds)
            if (element.name.compare(QLatin1String(name), Qt::CaseInsensitive) == 0) readObject(element, kind);
    closeBands();
    return layout;
}

/// Whether a column has a name of its own. The server calls an unnamed value by its expression: "SUM(importe)", "a + 1".
static bool isName(const QString &text) {
    return std::all_of(text.begin(), text.end(), [](QChar c) { return c.isLetterOrNumber() || c == '_'; });
}

/// A layout for any statement: its columns beside each other, with their names above.
Layout::Ptr LayoutReader::gridOf(const QString &select) {
    layout->style = Layout::Grid;
    list = true;
    // Without update= chooseUpdated() takes the table of the statement, provided that its columns
    // come from a single one.
    readTable({.items = {{.name = "retrieve", .text = select}}});
    for (const char *band : {"header", "detail", "summary", "footer"}) addBand(band, {}, "");
    for (qsizetype i = 0; i < layout->columns.size(); i++) {
        LayoutColumn &c = layout->columns[i];
        // readTable() gives a doubled name to its first column. For "select a.id, b.id" the second
        // one finds number 0 instead of 1 and becomes "column_2"; its heading still shows the
        // title from the server.
        if (!isName(c.name) || layout->fieldNumber(c.name) != i) {   // "Precio de venta", or a name of two tables
            c.name = QString("column_%1").arg(i + 1);
            layout->fields[c.name] = int(i);
        }
        const QString number = QString::number(i + 1);
        // A column element as a file would have it, so that placing, heading and defaults go the
        // same way as for layouts from files. The id is the number, counted from 1.
        LayoutText column {.items = {{.name = "name", .text = c.name}, {.name = "id", .text = number},
                                     {.name = "label", .text = titles[i]}}};
        if (c.type == LayoutColumn::Number) column.items << LayoutText {.name = "alignment", .text = "right"};
        readObject(column, LayoutObject::Column);
    }
    closeBands();
    return layout;
}

// Columns

static LayoutColumn::Type typeNamed(const QString &type) {
    // Expects lower case. Whatever isn't listed here counts as a number, among them "long",
    // "decimal(2)" and "real".
    if (type.startsWith("char") || type == "string") return LayoutColumn::Text;
    if (type == "date") return LayoutColumn::Date;
    if (type == "time") return LayoutColumn::Time;
    if (type == "datetime" || type == "timestamp") return LayoutColumn::DateTime;
    return type == "blob" ? LayoutColumn::Bytes : LayoutColumn::Number;
}

/// The number in a type, 20 in "char(20)"; -1 where there is none.
static int measureOf(const QString &type) {
    // For "char(20)" the parenthesis is at 4 and the size is 8, so 8 - 4 - 2 = 2 characters are
    // taken from 5 on: "20".
    const qsizetype open = type.indexOf('(');
    return open < 0 ? -1 : type.mid(open + 1, type.size() - open - 2).toInt();
}

// declare() reads these names back: "long" as a number with 0 places, "number" as one with any,
// "string" as a text without limit.
QString LayoutColumn::typeName() const {
    switch (type) {
    case Text: return length ? QString("char(%1)").arg(length) : QString("string");
    case Number:
        if (places < 0) return "number";
        return places ? QString("decimal(%1)").arg(places) : QString("long");
    case Date: return "date";
    case Time: return "time";
    case DateTime: return "datetime";
    case Bytes: return "blob";
    }
    return "";
}

void LayoutReader::readTable(const LayoutText &table) {
    layout->select = spelledOut(table.get("retrieve"));
    layout->updateTable = table.get("update");
    layout->sort = table.get("sort");
    layout->filter = table.get("filter");
    // The first item of each argument is its name. The names must be known before describe(),
    // which looks up each :name among them.
    if (const LayoutText *arguments = table.find("arguments"))
        for (const LayoutText &argument : arguments->items)
            if (!argument.items.isEmpty()) layout->arguments << argument.items[0].text;
    if (!layout->select.isEmpty()) describe(table.find("retrieve")->line);
    int position = 0;
    for (const LayoutText &item : table.items)
        if (item.name.compare("column", Qt::CaseInsensitive) == 0) declare(item, position++);
    // Columns declared with dbname stand for those of the statement one by one. If the statement
    // gives five and three are declared, the last two are dropped.
    const bool positional = position && table.find("column")->has("dbname");
    if (positional && layout->columns.size() > position) layout->columns.resize(position);
    // Runs after the declarations, because it takes away update and key flags that they may have
    // set.
    chooseUpdated(!table.has("update"));
    // From the last to the first, so that of several columns with the same name the first one has
    // the entry in the end.
    for (int i = int(layout->columns.size()) - 1; i >= 0; i--) layout->fields[layout->columns[i].name.toLower()] = i;
}

void LayoutReader::describe(int line) {
    const auto [statement, order] = Layout::bindable(layout->select, layout->arguments);
    if (order.contains(-1)) fail(line, "an argument for each :name expected in: " + layout->select);
    const QList<ResultColumn> result = connection.describe(statement);
    // No columns means that the connection couldn't describe the statement; its error text goes
    // into the message.
    if (result.isEmpty()) fail(line, connection.error().text + " in: " + layout->select);
    int unnamed = 0;
    for (const ResultColumn &r : result) {
        titles << r.name;
        // Each column that is stored somewhere starts as updatable; chooseUpdated() narrows this
        // down to one table.
        LayoutColumn c {.name = r.name, .table = r.table, .field = r.field, .places = -1, .length = 0, .key = r.key,
                        .update = !r.field.isEmpty()};
        // Whole numbers are rounded to 0 places, reals keep -1 and are not rounded. Text is the
        // preset type, so just its length is set.
        switch (r.type) {
        case ResultColumn::Whole: c.type = LayoutColumn::Number; c.places = 0; break;
        case ResultColumn::Decimal: c.type = LayoutColumn::Number; c.places = r.places; break;
        case ResultColumn::Real: c.type = LayoutColumn::Number; break;
        case ResultColumn::Text: c.length = r.length; break;
        case ResultColumn::Bytes: c.type = LayoutColumn::Bytes; break;
        case ResultColumn::Date: c.type = LayoutColumn::Date; break;
        case ResultColumn::Time: c.type = LayoutColumn::Time; break;
        case ResultColumn::DateTime: c.type = LayoutColumn::DateTime; break;
        }
        // The count covers the unnamed values alone: the first becomes "compute_0001" wherever it
        // stands in the statement.
        if (r.field.isEmpty() && !isName(r.name)) c.name = QString("compute_%1").arg(++unnamed, 4, 10, QChar('0'));
        layout->columns << c;
    }
}

/// Reads a declared column. With its place in the database it stands for the column at the same position of the statement; otherwise it
/// adds to the one of its name.
void LayoutReader::declare(const LayoutText &text, int position) {
    const QString name = text.get("name");
    const auto named = [&](const LayoutColumn &c) { return c.name.compare(name, Qt::CaseInsensitive) == 0; };
    qsizetype i = position;
    // There are three cases: without a statement each declaration adds a column; without dbname
    // the column of that name is completed, or a working column added if there is none; with
    // dbname the position decides, and must exist in the statement.
    if (layout->select.isEmpty()) i = layout->columns.size();
    else if (!text.has("dbname")) i = std::find_if(layout->columns.begin(), layout->columns.end(), named) - layout->columns.begin();
    else if (i >= layout->columns.size()) fail(text.line, QString("%1 columns in the statement, as declared, expected").arg(position + 1));
    if (i == layout->columns.size()) layout->columns << LayoutColumn();

    LayoutColumn &c = layout->columns[i];
    c.name = name;
    // Without a type the column keeps what the statement told about it.
    if (const QString type = text.get("type").toLower(); !type.isEmpty()) {
        c.type = typeNamed(type);
        c.length = c.type == LayoutColumn::Text ? qMax(0, measureOf(type)) : 0;
        // "number", "real" and "double" take any decimals, "decimal(2)" gets 2 places, and the
        // rest, such as "long", gets 0.
        c.places = type == "number" || type == "real" || type == "double" ? -1 : 0;
        if (type.startsWith("decimal")) c.places = qMax(0, measureOf(type));
    }
    // With dbname the declaration is complete, so a missing flag means no. Without it a missing
    // flag leaves the one from the statement.
    for (const auto &[key, flag] : {std::pair {"update", &LayoutColumn::update}, {"key", &LayoutColumn::key}})
        if (text.has(key) || text.has("dbname")) c.*flag = numberInLayout(text.get(key)).toBool();
    if (const LayoutText *initial = text.find("initial"); initial && initial->text != "null")
        c.initial = c.type == LayoutColumn::Number ? numberInLayout(initial->text) : Value(initial->text);
    // "Yes", tab, "S/No", tab, "N/" gives the pairs Yes, S and No, N; the empty part behind the
    // last slash is skipped.
    for (const QString &pair : text.get("values").split('/', Qt::SkipEmptyParts))
        c.values.append({pair.section('\t', 0, 0), pair.section('\t', 1)});
    c.tag = text.get("tag");
}

/// Chooses the columns that are written: the statement knows where they are stored. A second copy of a stored column is a working column
/// and never written.
void LayoutReader::chooseUpdated(bool tableToo) {
    QStringList tables, seen;
    for (const LayoutColumn &c : layout->columns)
        if (!c.table.isEmpty() && !tables.contains(c.table)) tables << c.table;
    // With columns of two tables there is no telling which one to write, so none is chosen.
    if (tableToo && tables.size() == 1) layout->updateTable = tables[0];
    for (LayoutColumn &c : layout->columns) {
        const QString place = c.table + '.' + c.field;
        // In "select id, nombre, id" the third column has the same place as the first and is not
        // written. Otherwise one field could get two values in the same update.
        const bool own = !c.field.isEmpty() && c.table.compare(layout->updateTable, Qt::CaseInsensitive) == 0 && !seen.contains(place);
        seen << place;
        // Flags are taken away here and not set: a column that the layout declares with update=no
        // stays unwritten.
        c.update &= own;
        c.key &= own;
    }
}

// Computed fields

void LayoutReader::readComputed(const QList<LayoutText> &elements) {
    // Goes over the fields three times: names first, so that an expression can use a field that
    // stands further down, then the expressions, then a search for circles. texts[i] and
    // layout->computed[i] belong together throughout.
    QList<const LayoutText *> texts;
    for (const LayoutText &element : elements) {
        if (element.name.compare("compute", Qt::CaseInsensitive) != 0) continue;
        const int number = int(layout->columns.size() + layout->computed.size());
        const QString name = element.get("name");
        // A column, or an earlier computed field, keeps its name when another field has the same
        // one.
        if (!layout->fields.contains(name.toLower())) layout->fields[name.toLower()] = number;
        layout->computed.append({.name = name, .source = element.get("expression")});
        texts << &element;
    }
    for (qsizetype i = 0; i < texts.size(); i++)
        if (const LayoutText *item = texts[i]->find("expression")) layout->computed[i].value = expression(*item);

    QList<char> state(texts.size(), 0);          // 1: being followed, 2: sound
    int depth = 0;
    const std::function<void(qsizetype)> follow = [&](qsizetype i) {
        // With a = b + 1 and b = a * 2, following a leads to b and back to a, which is still in
        // state 1. Such fields could never be worked out.
        if (state[i] == 1) fail(texts[i]->line, layout->computed[i].name + " refers to itself; another expression expected");
        if (state[i]) return;
        // Bounds how deep fields may be nested, and with it the recursion here.
        if (++depth > 100) fail(texts[i]->line, "fewer fields that refer to one another expected");
        state[i] = 1;
        // Numbers from columns.size() on are computed fields; plain columns refer to nothing
        // further.
        for (int field : layout->computed[i].value.fields())
            if (field >= layout->columns.size()) follow(field - layout->columns.size());
        state[i] = 2;
        --depth;
    };
    for (qsizetype i = 0; i < texts.size(); i++) follow(i);
}

// Takes a single text, or a list whose members are texts or lists themselves; of an inner list the
// first item is the expression.
QList<Expression> LayoutReader::expressions(const LayoutText &items) const {
    QList<Expression> all;
    if (items.items.isEmpty() && !items.text.isEmpty()) all << expression(items);
    for (const LayoutText &item : items.items) all << expression(item.items.isEmpty() ? item : item.items[0]);
    return all;
}

// Bands

void LayoutReader::addBand(const QString &name, const LayoutText &element, const QString &prefix) {
    LayoutBand band {.name = name};
    // For a group the prefix picks the part: "header." makes this look for "header.height" in the
    // text of the group. Other bands have an empty prefix.
    const auto read = [&](Attribute &a, Look look, const char *key) {
        if (const LayoutText *item = element.find(prefix + key))
            a = at(item->line, [&] { return Attribute::read(look, item->text, *layout); });
    };
    read(band.height, Look::Height, "height");
    read(band.color, Look::Color, "color");
    // Read after "color", and so wins when both are given.
    read(band.color, Look::Color, "background.color");
    if (layout->style == Layout::Grid && name == "header") preset(band.color, 0xfcd3c2);          // light blue
    read(band.visible, Look::Visible, "visible");
    preset(band.visible, 1);
    band.autoHeight = numberInLayout(element.get(prefix + "height.autosize")).toBool();
    layout->bands << band;
}

void LayoutReader::readGroup(const LayoutText &group) {
    const int level = group.get("level", "1").toInt();
    LayoutGroup g {.level = level, .newPage = numberInLayout(group.get("newpage")).toBool()};
    if (const LayoutText *by = group.find("by")) g.by = expressions(*by);
    if (g.by.isEmpty()) fail(group.line, "by=(\"column\") expected");
    layout->groups << g;
    for (const char *part : {"header", "trailer"}) {
        const QString name = QString("%1.%2").arg(part).arg(level);
        bandTexts[name] = group;
        addBand(name, group, QString("%1.").arg(part));
    }
}

/// Gives bands without a height the one that their objects need.
void LayoutReader::closeBands() {
    for (LayoutBand &band : layout->bands)
        preset(band.height, pens.contains(band.name) ? int(std::ceil(pens[band.name].lowest + unitsDown())) : 0);
}

// Objects

void LayoutReader::readObject(const LayoutText &element, LayoutObject::Kind kind) {
    LayoutObject o {.kind = kind, .name = element.get("name"), .band = element.get("band", "detail").toLower()};
    // Must count before the return below: a field that isn't drawn has its number too, and the
    // objects after it would otherwise show the wrong fields.
    if (kind == LayoutObject::Compute) o.field = int(layout->columns.size()) + computed++;
    if (kind == LayoutObject::Column) {
        const QString id = element.get("id", o.name);            // a number, or the object's name where it has another
        // "3" is field 2. Text that is no number converts to 0 and is looked up as a name.
        o.field = id.toInt() > 0 ? id.toInt() - 1 : layout->fieldNumber(id);
        if (o.field < 0 || o.field >= layout->columns.size()) fail(element.line, "a column of the statement expected in place of " + id);
    }
    // A computed field without a place or label is only worked out, never drawn.
    if (kind == LayoutObject::Compute && !element.has("label") && !element.has("x") && !element.has("width") && !element.has("band"))
        return;

    dress(o, element);
    readEdit(o, element);
    o.slot = qMax(0, element.get("row_in_detail", "1").toInt() - 1);
    if (kind == LayoutObject::Compute)
        o.picture = layout->computed[o.field - layout->columns.size()].source.contains("bitmap", Qt::CaseInsensitive);
    if (const LayoutText *arguments = element.find("nest_arguments")) o.nestArguments = expressions(*arguments);
    if (const LayoutText *category = element.find("category")) o.category = expression(*category);
    if (const LayoutText *values = element.find("values")) o.values = expression(*values);
    for (const auto &[key, label] : {std::pair {"category.label", &o.categoryLabel}, {"values.label", &o.valuesLabel}})
        if (const LayoutText *item = element.find(key))
            *label = at(item->line, [&] { return Attribute::read(Look::Text, item->text, *layout); });
    // A labelled object is placed and added together with its label, since the place of one
    // depends on the other.
    if (element.has("label")) addLabelled(o, element);
    else place(o), add(o);
}

/// Sets the object's own attributes, then those that it takes from its band and from the layout.
void LayoutReader::dress(LayoutObject &o, const LayoutText &element) const {
    const bool labelled = element.has("label");  // its text and tag belong to the label
    for (const LayoutText &item : element.items) {
        const auto look = lookAt(item.name);
        // Paths that aren't in Look are kept as written, for those who ask for them by name.
        if (!look) o.other[item.name.toLower()] = item.text;
        else if (!labelled || *look != Look::Tag)
            o.look[int(*look)] = at(item.line, [&] { return Attribute::read(*look, item.text, *layout); });
    }
    const LayoutText band = bandTexts.value(o.band);
    // The nearest source wins: the object itself, then its band, then the layout, then the fixed
    // value. A font.height in the header's text thus goes before the one in datawindow(...).
    const auto inherit = [&](Look look, const char *key, const Value &otherwise) {
        Attribute &a = o.look[int(look)];
        for (const LayoutText *from : {&band, &window})
            if (const LayoutText *item = from->find(key); item && !a.given())
                a = at(item->line, [&] { return Attribute::read(look, item->text, *layout); });
        preset(a, otherwise);
    };
    inherit(Look::FontFace, "font.face", "Arial");
    inherit(Look::FontHeight, "font.height", -10);
    const bool heading = layout->style == Layout::Grid && o.band == "header";
    inherit(Look::FontWeight, "font.weight", heading ? 700 : 400);
    inherit(Look::Color, "font.color", 0);
    preset(o.look[int(Look::Visible)], 1);
    preset(o.look[int(Look::BackgroundMode)], o[Look::BackgroundColor].given() ? 0 : 1);
}

void LayoutReader::readEdit(LayoutObject &o, const LayoutText &element) const {
    // One attribute with the prefix is enough to choose the style. When a layout has several of
    // them, the order of these tests decides.
    const auto any = [&](const char *prefix) {
        return std::any_of(element.items.begin(), element.items.end(),
                           [&](const LayoutText &i) { return i.name.startsWith(QLatin1String(prefix), Qt::CaseInsensitive); });
    };
    const auto is = [&](const char *key) { return numberInLayout(element.get(key)).toBool(); };
    if (any("dddw.")) o.edit = EditStyle::DropDownData;
    else if (any("ddlb.")) o.edit = EditStyle::DropDownList;
    else if (any("radiobuttons.")) o.edit = EditStyle::RadioButtons;
    else if (any("checkbox.")) o.edit = EditStyle::CheckBox;
    else o.edit = any("editmask.") ? EditStyle::Mask : EditStyle::Edit;
    o.limit = element.get("edit.limit").toInt();
    o.multiLine = is("edit.vscrollbar") || is("edit.autovscroll");
    o.readOnly = is("edit.displayonly");
    o.bare = element.get("edit.bare") == "yes";
    o.upper = element.get("edit.case").compare("upper", Qt::CaseInsensitive) == 0;
    o.spin = is("editmask.spin");
    // "0~10" spins from 0 to 10. By default the part behind ~ is empty, which leaves spinTo null.
    const QString range = element.get("editmask.spinrange", "0~");
    o.spinFrom = numberInLayout(range.section('~', 0, 0));
    o.spinTo = numberInLayout(range.section('~', 1, 1));
    o.on = element.get("checkbox.on", "1");
    o.off = element.get("checkbox.off", "0");
    o.leftText = is("checkbox.lefttext") || is("radiobuttons.lefttext");
    o.buttonColumns = qMax(1, element.get("radiobuttons.columns", "1").toInt());
    o.listLayout = element.get("dddw.name");
    o.listData = element.get("dddw.datacolumn");
    o.listDisplay = element.get("dddw.displaycolumn");
}

/// Adds an object with its label: label="Precio" tag="I:64#" makes the heading "<name>_t", above the column in lists, before the field in
/// forms.
void LayoutReader::addLabelled(LayoutObject &o, const LayoutText &element) {
    // Builds a text element from the field's: "label" becomes "text", "label.width" becomes
    // "width" (the prefix has 6 letters), the tag goes along, and the rest is left to the field.
    LayoutText text {.name = "text", .line = element.line};
    for (LayoutText item : element.items) {
        if (item.name.compare("label", Qt::CaseInsensitive) == 0) item.name = "text";
        else if (item.name.startsWith("label.", Qt::CaseInsensitive)) item.name = item.name.mid(6);
        else if (item.name.compare("tag", Qt::CaseInsensitive) != 0) continue;
        text.items << item;
    }
    const bool above = list && o.band == "detail";
    LayoutObject label {.kind = LayoutObject::Text, .name = text.get("name", o.name + "_t"), .band = above ? "header" : o.band};
    dress(label, text);
    o.label = label.name;
    // Overwrites instead of using preset(), because dress() has already given the label defaults
    // such as visible = 1. What the layout sets for the label itself is kept.
    const auto follow = [&](Look look, const char *key) { if (!text.has(key)) label.look[int(look)] = o[look]; };
    if (!above || o[Look::Visible].expression.isEmpty())
        follow(Look::Visible, "visible"); // an expression hides the field on some rows, and not the heading

    // In a form without an x the label takes the next free place, and the field then comes right
    // of it.
    if (!above && !o[Look::X].given()) {
        place(label);
        place(o);
    } else if (above) {
        // The field goes first, since the heading takes over its x and width.
        place(o);
        follow(Look::X, "x");
        follow(Look::Width, "width");
        follow(Look::Alignment, "alignment");
        const Attribute &high = layout->band("header")->height;
        // In a header 100 high with the pen at 4 the heading gets 100 - 2 * 4 = 92, but at least
        // one line.
        if (layout->style == Layout::Grid && high.given())       // longer headings take a second line there
            preset(label.look[int(Look::Height)], std::max(lineHeight(label), atRest(high) - 2 * pens["header"].top));
        place(label);
    } else {
        place(o);
        // place(label) would move the pen back to the label, and the next object would then start
        // on top of the field. So the pen as it was behind the field is put back afterwards.
        const Pen behind = pens[o.band];
        const double end = atRest(o[Look::X]) - gap * unitsAcross();
        // A field at x = 500 leaves about 491 units after the gap. The label gets 1.2 times the
        // width of its text but no more than this, so that its x, which needs the width first,
        // doesn't fall below 0.
        preset(label.look[int(Look::Width)], std::min(end, textWidth(label) * 1.2));         // leaves room for other languages
        preset(label.look[int(Look::X)], end - atRest(label[Look::Width]));
        preset(label.look[int(Look::Y)], atRest(o[Look::Y]));
        // Right aligned, so that the text ends next to its field.
        preset(label.look[int(Look::Alignment)], 1);
        place(label);
        pens[o.band] = behind;
    }
    add(label);
    add(o);
}

double LayoutReader::lineHeight(const LayoutObject &o) const {
    // Text of 13 pixels needs 17.55, rounded up to 18 pixels, which are 72 layout units.
    return std::ceil(textPixels(atRest(o[Look::FontHeight])) * 1.35) * unitsDown();
}

/// The width that the text needs, or the longest values of a field.
double LayoutReader::textWidth(const LayoutObject &o) const {
    // Fixed texts get one letter to spare. For columns the type decides: a char(3) is given 6
    // letters, a char(50) or a text without limit 30.
    qsizetype letters = o.kind == LayoutObject::Compute ? 20 : o[Look::Text].constant.text().size() + 1;
    if (o.kind == LayoutObject::Column) {
        const LayoutColumn &c = layout->columns[o.field];
        if (c.type == LayoutColumn::DateTime) letters = 17;
        else if (c.type != LayoutColumn::Text) letters = 11;
        else letters = c.length ? qBound(6, c.length, 30) : 30;
    }
    const double each = atRest(o[Look::FontWeight]) > 400 ? 0.6 : 0.55;      // width of a letter of Arial, on the average
    // A date in normal weight and 13 pixels needs 13 * 0.55 * 11 = 78.65, so 79 pixels, or about
    // 361 layout units.
    return std::ceil(textPixels(atRest(o[Look::FontHeight])) * each * double(letters)) * unitsAcross();
}

/// Gives an object its place. A missing x means right of the object before, a missing y on its line. In a form an x that does not lie right
/// of that object's starts the next line; in the rows of a list it means the same place, for objects of which only one shows.
void LayoutReader::place(LayoutObject &o) {
    Pen &pen = pens[o.band];
    // A line has two ends instead of a box. It can make its band higher, but doesn't move the
    // place of the next object.
    if (o.kind == LayoutObject::Line) {
        for (Look end : {Look::X1, Look::Y1, Look::X2, Look::Y2}) preset(o.look[int(end)], 0);
        pen.lowest = std::max({pen.lowest, atRest(o[Look::Y1]), atRest(o[Look::Y2])});
        return;
    }
    const bool report = o.kind == LayoutObject::Report;          // nested reports stand one under the other, each as high as it gets
    const bool grows = report || o.kind == LayoutObject::Graph;
    // Must be worked out before x is preset, as it depends on whether the layout gave one. After
    // an object at 300, one at 20 or at 300 starts a new line in a form, and one at 500 stays on
    // the same.
    const bool back = o[Look::X].given() ? !list && atRest(o[Look::X]) <= pen.left : report;
    double width = 0;
    if (o.kind == LayoutObject::Picture) width = lineHeight(o);
    else if (!grows) width = textWidth(o);
    preset(o.look[int(Look::Width)], width);
    preset(o.look[int(Look::Height)], grows ? 0 : lineHeight(o));
    preset(o.look[int(Look::X)], report ? 0 : pen.right);
    preset(o.look[int(Look::Y)], back ? pen.bottom : pen.top);

    const double x = atRest(o[Look::X]);
    const double y = atRest(o[Look::Y]);
    // At least one pixel, so that objects of height 0 still move the pen: in layout units, nested
    // reports without a place get y = 4, 8, 12 and keep their order.
    const double bottom = y + std::max(atRest(o[Look::Height]), unitsDown());
    pen.lowest = std::max(pen.lowest, bottom);
    if (o.kind == LayoutObject::GroupBox || o.kind == LayoutObject::Rectangle || o.kind == LayoutObject::RoundRectangle)
        return; // frames stand around other objects
    // On the same line the tallest object decides where the next line starts: heights of 60 and 80
    // at y = 4 give 84. An object with another y begins a line of its own.
    pen.bottom = y == pen.top ? std::max(pen.bottom, bottom) : bottom;
    pen.top = y;
    pen.left = x;
    pen.right = x + atRest(o[Look::Width]) + gap * unitsAcross();
}

void LayoutReader::add(const LayoutObject &object) {
    const QString name = object.name.toLower();
    // Of several objects with the same name the first is found by it; the others are still drawn.
    if (!layout->objectNumbers.contains(name)) layout->objectNumbers[name] = int(layout->objects.size());
    layout->objects << object;
}

Layout::Ptr Layout::read(const QString &text, const QString &file, Connection &connection) {
    return LayoutReader(file, connection).read(LayoutText::read(text, file));
}

Layout::Ptr Layout::ofStatement(const QString &select, Connection &connection) {
    // The words stand in place of a file name in errors.
    return LayoutReader("the statement", connection).gridOf(select);
}
