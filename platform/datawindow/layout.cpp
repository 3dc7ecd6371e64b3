/*
 * Turns the words, numbers and expressions of layout texts into attributes, and keeps the texts
 * that libraries enlist, by lower-case name. Layout::find() compiles such a text on the first
 * request and hands out the same layout from then on. bindable() prepares a statement for the
 * database by replacing its named arguments. Names are compared without regard to letter case;
 * lookups of numbers answer -1 for an unknown name, those of bands a null pointer.
 */
#include "datawindow/layout.h"
#include "sql/statement.h"
#include "system/files.h"

// -------------------------------------------------------------------------------------------------------------- attributes

struct LookName { const char *path; Look look; };
// Paths are compared as a whole, so "height" and "height.autosize" don't get in each other's way.
// "text" and "title" lead to the same attribute.
static const LookName lookNames[] = {
    {"visible", Look::Visible}, {"text", Look::Text}, {"title", Look::Text}, {"tag", Look::Tag},
    {"x", Look::X}, {"y", Look::Y}, {"width", Look::Width}, {"height", Look::Height}, {"height.autosize", Look::AutoHeight},
    {"x1", Look::X1}, {"y1", Look::Y1}, {"x2", Look::X2}, {"y2", Look::Y2},
    {"color", Look::Color}, {"background.color", Look::BackgroundColor}, {"background.mode", Look::BackgroundMode},
    {"brush.color", Look::BrushColor}, {"pen.color", Look::PenColor}, {"pen.width", Look::PenWidth}, {"border", Look::Border},
    {"font.face", Look::FontFace}, {"font.height", Look::FontHeight}, {"font.weight", Look::FontWeight},
    {"font.underline", Look::FontUnderline}, {"font.italic", Look::FontItalic}, {"alignment", Look::Alignment},
    {"format", Look::Format}, {"editmask.mask", Look::Mask}, {"filename", Look::Filename}, {"dataobject", Look::DataObject},
    {"graphtype", Look::GraphType}, {"protect", Look::Protect}, {"tabsequence", Look::TabSequence}, {"moveable", Look::Moveable},
    {"pointer", Look::Pointer},
};

std::optional<Look> lookAt(QAnyStringView path) {
    for (const LookName &name : lookNames)
        if (QAnyStringView::compare(path, QLatin1String(name.path), Qt::CaseInsensitive) == 0) return name.look;
    return {};
}

// These keep their first part as written: a text "yes" stays "yes" and doesn't become 1.
static bool isText(Look look) {
    return look == Look::Text || look == Look::Tag || look == Look::FontFace || look == Look::Format || look == Look::Mask
        || look == Look::Filename || look == Look::Pointer || look == Look::DataObject;
}

Value numberInLayout(const QString &text) {
    static const std::pair<const char *, int> words[] = {
        {"no", 0}, {"yes", 1}, {"false", 0}, {"true", 1}, {"left", 0}, {"right", 1}, {"center", 2}, {"justify", 3},
        {"none", 0}, {"shadow", 1}, {"box", 2}, {"underline", 4}, {"lowered", 5}, {"raised", 6},
    };
    for (const auto &[word, number] : words)
        if (text.compare(QLatin1String(word), Qt::CaseInsensitive) == 0) return number;
    return Decimal(text.trimmed().toLatin1().constData());
}

// The part before the tab is the constant, the part after it the expression: "-9", tab, "if(...)"
// gives both. Without a tab a numeric attribute that is no number is compiled as an expression,
// while a text stays a text.
Attribute Attribute::read(Look look, const QString &text, const Names &names) {
    Attribute a {.source = text};
    const qsizetype tab = text.indexOf('\t');
    const QString first = tab < 0 ? text : text.left(tab);
    a.constant = isText(look) ? Value(first) : numberInLayout(first);
    if (tab >= 0) a.expression = Expression(text.mid(tab + 1), names);
    else if (a.constant.isNull() && !first.trimmed().isEmpty()) a.expression = Expression(first, names);
    // An expression that depends on no row is worked out here, once. Its value replaces the
    // constant before the tab, and on() then has nothing to evaluate.
    if (a.expression.isEmpty() || !a.expression.isConstant()) return a;
    a.constant = a.expression(NoRows(), 0);
    a.expression = {};
    return a;
}

Attribute Attribute::readGeneral(const QString &path, const QString &text, const Names &names) {
    if (path.endsWith("color")) return read(Look::Color, text, names);
    const Value number = numberInLayout(text);
    return {.constant = number.isNull() ? Value(text) : number, .source = text};
}

// ----------------------------------------------------------------------------------------------------------------- layouts

static QHash<QString, QByteArray> &enlisted() {
    // Static inside the function, so that it exists as soon as the first library enlists a layout,
    // in whatever order static objects are made.
    static QHash<QString, QByteArray> sources;
    return sources;
}

// The bytes are not copied: `text` must stay in place as long as the layouts are used.
void Layout::enlist(const char *name, const char *text, size_t size) {
    enlisted()[QString::fromUtf8(name).toLower()] = QByteArray::fromRawData(text, qsizetype(size));
}
QStringList Layout::names() {
    QStringList all = enlisted().keys();
    all.sort();
    return all;
}
QByteArray Layout::source(const QString &name) { return enlisted().value(name.toLower()); }

// The connection matters for the first request of a name, as later ones get the layout that is
// already compiled.
Layout::Ptr Layout::find(const QString &name, Connection &connection) {
    static QHash<QString, Ptr> known;
    const QString key = name.toLower();
    if (!enlisted().contains(key)) return nullptr;
    // When read() throws, the entry stays null and the next request tries again. `layout` refers
    // into the hash, so reading must not add to `known`.
    Ptr &layout = known[key];
    if (!layout) layout = read(textOf(source(key)), key + ".srd", connection);
    return layout;
}

static int placeOf(QAnyStringView name, const QStringList &names) {
    for (qsizetype i = 0; i < names.size(); i++)
        if (QAnyStringView::compare(names[i], name, Qt::CaseInsensitive) == 0) return int(i);
    return -1;
}

// With the argument x, "a = :x or b = :x" becomes "a = ? or b = ?" and the numbers 0, 0: an
// argument that is used twice is bound twice.
std::pair<QString, QList<int>> Layout::bindable(const QString &statement, const QStringList &arguments) {
    QString bound;
    QList<int> order;
    qsizetype copied = 0;
    const QList<Token> all = tokens(statement);
    for (qsizetype i = 1; i < all.size(); i++) {
        const Token &colon = all[i - 1];
        const Token &name = all[i];
        // The name must follow the colon directly; ": x" is left as it is.
        if (!colon.is(":") || name.kind != Token::Word || name.at != colon.end()) continue;
        bound += statement.mid(copied, colon.at - copied) + '?';
        order << placeOf(name.text, arguments);
        copied = name.end();
    }
    return {bound + statement.mid(copied), order};
}

int Layout::fieldNumber(QAnyStringView field) const { return fields.value(field.toString().toLower(), -1); }
int Layout::argumentNumber(QAnyStringView argument) const { return placeOf(argument, arguments); }
int Layout::objectNumber(QAnyStringView object) const { return objectNumbers.value(object.toString().toLower(), -1); }
const LayoutBand *Layout::band(QAnyStringView wanted) const {
    for (const LayoutBand &band : bands)
        if (QAnyStringView::compare(band.name, wanted, Qt::CaseInsensitive) == 0) return &band;
    return nullptr;
}
