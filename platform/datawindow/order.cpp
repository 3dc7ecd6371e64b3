#include "datawindow/inside.h"
#include "datawindow/sortkeys.h"
#include <QCollator>
#include <unordered_map>

// Filter, sort and find; totals and groups.

/// Finds rows by an expression. What it wants equal to a constant ("art_pk = 123 and ...") is looked up in the packed cells, so that the
/// expression is worked out only for the few rows that have it.
class DataStore::Inside::Search {
public:
    Search(const Inside &searched, const Expression &condition) : in(searched), expression(condition) {
        for (const auto &[field, value] : expression.equalities()) {
            if (field >= int(in.cells.size())) continue;
            const Cells &column = in.cells[field];
            if (column.type == LayoutColumn::Number) wanted.push_back({column, value.number().unscaled(column.places), {}});
            if (column.type == LayoutColumn::Text && value.isText()) wanted.push_back({column, 0, value.text().toStdString()});
        }
    }
    bool holds(long row) const { return mayHold(in.shown[row - 1]) && expression.holds(in.store, row); }

private:
    struct Wanted { const Cells &column; Cells::Packed number; std::string text; };
    bool mayHold(int place) const {
        for (const Wanted &one : wanted) {
            const Cells::Packed cell = one.column.packed(place);
            if (cell == Cells::nothing) return false;
            if (Cells::isBeside(cell)) continue;
            if (one.column.type == LayoutColumn::Number ? cell != one.number : one.column.text(cell) != one.text) return false;
        }
        return true;
    }
    const Inside &in;
    const Expression &expression;
    std::vector<Wanted> wanted;
};

/// Parts the rows by the filter. While it runs all of them count as shown, from 1 on.
void DataStore::Inside::applyFilter() {
    shown = order;
    touch();
    const Search search(*this, filter);
    std::vector<int> passing, others;
    for (size_t i = 0; i < order.size(); ++i) (filter.isEmpty() || search.holds(long(i) + 1) ? passing : others).push_back(order[i]);
    shown = std::move(passing);
    hidden = std::move(others);
    touch();
}

bool DataStore::setFilter(const QString &expression) {
    try {
        in->filter = expression.trimmed().isEmpty() ? Expression() : Expression(expression, *in->layout);
    } catch (const ExpressionError &error) {
        in->fault(QString::fromUtf8(error.what()));
        return false;
    }
    in->filterText = expression;
    filter();
    return true;
}

void DataStore::filter() {
    const int wasCurrent = in->currentPlace();
    in->applyFilter();
    in->moved(wasCurrent, 1);
}

QString DataStore::filterText() const { return in->filterText; }

/// Reads an order, "col A, #2 D, long(ref) A". Throws ExpressionError for an unknown column.
std::vector<DataStore::Inside::SortBy> DataStore::Inside::sortBy(const QString &text, const Layout &layout) {
    std::vector<SortBy> result;
    int open = 0;
    QString part;
    const auto finish = [&] {
        part = part.simplified();
        const QString last = part.section(' ', -1).toLower();
        const bool down = last == "d" || last == "desc";
        if (part.contains(' ') && (down || last == "a" || last == "asc")) part = part.section(' ', 0, -2);
        const int number = part.startsWith('#') ? part.mid(1).toInt() - 1 : -1;
        if (number >= 0 && number < layout.columns.size()) part = layout.columns[number].name;
        const int field = layout.fieldNumber(part);
        if (!part.isEmpty()) result.push_back({Expression(part, layout), field < layout.columns.size() ? field : -1, down});
        part.clear();
    };
    for (QChar c : text) {
        if (c == '(') ++open;
        if (c == ')') --open;
        if (c == ',' && !open) finish();
        else part += c;
    }
    finish();
    return result;
}

/// Sorts places by a key for each; equal ones keep their order.
template <class Key, class Less> static void arrange(std::vector<int> &order, std::vector<Key> &keys, bool down, const Less &less) {
    std::vector<std::pair<Key, int>> rows;
    rows.reserve(order.size());
    for (size_t i = 0; i < order.size(); ++i) rows.emplace_back(std::move(keys[i]), order[i]);
    if (down) std::stable_sort(rows.begin(), rows.end(), [&](const auto &a, const auto &b) { return less(b.first, a.first); });
    else std::stable_sort(rows.begin(), rows.end(), [&](const auto &a, const auto &b) { return less(a.first, b.first); });
    for (size_t i = 0; i < order.size(); ++i) order[i] = rows[i].second;
}

/// Whether one value stands before another: null comes first, texts are in Spanish order.
static bool isBefore(const Value &a, const Value &b) {
    static const QCollator spanish(QLocale(QLocale::Spanish, QLocale::Spain));
    if (a.isNull() || b.isNull()) return a.isNull() && !b.isNull();
    return a.isText() && b.isText() ? spanish.compare(a.text(), b.text()) < 0 : a < b;
}

static QString plain(std::string_view utf8) { return QString::fromUtf8(utf8.data(), qsizetype(utf8.size())); }
static QString plain(const QString &text) { return text; }

/// Numbers that stand in order as the texts do, null ones first; none where a text has unusual letters. Each text is looked at once,
/// however many rows have it: most lists repeat theirs.
template <class Text> static std::vector<Cells::Packed> inSpanishOrder(const std::vector<std::optional<Text>> &texts) {
    std::unordered_map<Text, int> numbers;
    std::vector<std::pair<SpanishKey, int>> keys;
    std::vector<Cells::Packed> result;
    result.reserve(texts.size());
    for (const auto &text : texts) {
        if (!text) {
            result.push_back(Cells::nothing);
            continue;
        }
        const auto [known, isNew] = numbers.try_emplace(*text, int(keys.size()));
        if (isNew) {
            auto key = SpanishKey::of(plain(*text));
            if (!key) return {};
            keys.emplace_back(std::move(*key), known->second);
        }
        result.push_back(known->second);
    }
    std::sort(keys.begin(), keys.end());
    std::vector<int> places(keys.size());
    for (size_t i = 0; i < keys.size(); ++i)     // alike in all but their bytes: one place
        places[keys[i].second] = i > 0 && !(keys[i - 1].first < keys[i].first) ? places[keys[i - 1].second] : int(i);
    for (Cells::Packed &one : result) if (one != Cells::nothing) one = places[one];
    return result;
}

void DataStore::Inside::arrangeBy(const SortBy &by) {
    if (by.column >= 0) {
        const Cells &column = cells[by.column];
        std::vector<Cells::Packed> numbers;
        for (int place : order) numbers.push_back(column.packed(place));
        if (std::none_of(numbers.begin(), numbers.end(), Cells::isBeside)) {
            if (column.type == LayoutColumn::Text) {
                std::vector<std::optional<std::string_view>> texts;
                for (Cells::Packed cell : numbers)
                    texts.push_back(cell == Cells::nothing ? std::nullopt : std::optional(column.text(cell)));
                numbers = inSpanishOrder(texts);
            }
            if (numbers.size() == order.size()) return arrange(order, numbers, by.down, std::less());
        }
    }
    shown = order;                               // so that the rows count from 1 in this order
    touch();
    std::vector<Value> values;
    for (long row = 1; row <= store.rowCount(); ++row) values.push_back(by.value(store, row));
    if (std::all_of(values.begin(), values.end(), [](const Value &value) { return value.isNull() || value.isText(); })) {
        std::vector<std::optional<QString>> texts;
        for (const Value &value : values) texts.push_back(value.isNull() ? std::nullopt : std::optional(value.text()));
        if (auto numbers = inSpanishOrder(texts); numbers.size() == order.size()) return arrange(order, numbers, by.down, std::less());
    }
    arrange(order, values, by.down, isBefore);
}

/// Sorts by the last column first, since each sorting keeps the order of equal rows.
void DataStore::Inside::applySort() {
    std::vector<bool> aside(marks.rows.size());
    for (int place : hidden) aside[place] = true;
    for (auto by = sort.rbegin(); by != sort.rend(); ++by) arrangeBy(*by);
    shown.clear();
    hidden.clear();
    for (int place : order) (aside[place] ? hidden : shown).push_back(place);
    touch();
}

bool DataStore::setSort(const QString &columns) {
    try {
        in->sort = Inside::sortBy(columns, *in->layout);
    } catch (const ExpressionError &error) {
        in->fault(QString::fromUtf8(error.what()));
        return false;
    }
    in->sortText = columns;
    sort();
    return true;
}

void DataStore::sort() {
    const int wasCurrent = in->currentPlace();
    in->applySort();
    in->moved(wasCurrent, 1);
}

QString DataStore::sortText() const { return in->sortText; }

long DataStore::find(const QString &expression, long from, long to) const {
    Expression wanted;
    try {
        wanted = Expression(expression, *in->layout);
    } catch (const ExpressionError &error) {
        in->fault(QString::fromUtf8(error.what()));
        return -1;
    }
    const Inside::Search search(*in, wanted);
    const long last = to < 1 ? rowCount() : std::min(to, rowCount());
    for (long row = std::max(from, 1L); row <= last; ++row)
        if (search.holds(row)) return row;
    return 0;
}

// For expressions

Value DataStore::field(int field, long row) const {
    const int columns = int(in->cells.size());
    const bool apart = in->shown.empty() && field >= columns;        // totals and clocks can be worked out without a row
    if (!apart && (row < 1 || row > long(in->shown.size()))) return {};
    return field < columns ? in->cells[field][in->shown[row - 1]] : in->layout->computed[field - columns].value(*this, row);
}

Value DataStore::argument(int number) const { return in->arguments.value(number); }
long DataStore::firstBeside(long row) const { return row - (row - 1) % in->layout->perLine; }

static bool alike(const Value &a, const Value &b) { return a == b || (a.isNull() && b.isNull()); }

/// The first rows of all groups of a level. A group begins where one of its values, or of the groups around it, differs from the row
/// before, sorted or not.
const std::vector<long> &DataStore::Inside::startsOf(int level) {
    const auto [known, isNew] = groupStarts.try_emplace(level, std::vector<long>{1});
    std::vector<long> &starts = known->second;   // already valid while it is filled, should a group's value ask for a total of its group
    if (!isNew) return starts;
    QList<Expression> by;
    for (const LayoutGroup &group : layout->groups) if (group.level <= level) by += group.by;
    std::vector<long> found {1};
    for (long row = 2; row <= store.rowCount(); ++row)
        if (std::any_of(by.begin(), by.end(), [&](const Expression &value) { return !alike(value(store, row), value(store, row - 1)); }))
            found.push_back(row);
    return groupStarts[level] = found;
}

std::pair<long, long> DataStore::range(Range range, int level, long row) const {
    if (range == Range::Page) return {in->page.first, in->page.last ? in->page.last : rowCount()};
    if (range == Range::All) return {1, rowCount()};
    const auto &starts = in->startsOf(level);
    const auto next = std::upper_bound(starts.begin(), starts.end(), row);
    const long first = next == starts.begin() ? 1 : *(next - 1);
    const long last = next == starts.end() ? rowCount() : *next - 1;
    return {first, last};
}

long DataStore::Inside::rowHolding(int field, const QString &text) {
    const auto [known, isNew] = rowsByText.try_emplace(field);
    if (isNew) for (long row = store.rowCount(); row > 0; --row) known->second[store.field(field, row).text()] = row;
    return known->second.value(text);
}

long DataStore::page() const { return in->page.number; }
long DataStore::pageCount() const { return in->page.count; }

void DataStore::turnTo(const Page &page) const {
    in->page = page;
    if (page.number == 1) in->touch();           // a new print: totals "for page" are worked out anew
}

const Value *DataStore::remembered(quint64 key, long from) const {
    const auto total = in->totals.find({key, from});
    return total == in->totals.end() ? nullptr : &total->second;
}

void DataStore::remember(quint64 key, long from, const Value &total) const { in->totals[{key, from}] = total; }
