/*
 * Keeps rows as places, fixed indexes into the cells of every column; a row number is only a
 * position in a list of places. shown lists the visible rows, order the shown and hidden ones in
 * one sequence, and marks holds status, changes and original values by place. A new row gets its
 * place from add(), is filled by put() and becomes visible through insert(). insert() and take()
 * end in moved(), which finds the current row again and tells the control. put() itself tells
 * nobody, so that setItem(), copy() and importText() can announce their changes once.
 */
#include "datawindow/inside.h"
#include "values/text.h"
#include <QDebug>

std::function<void(const QString &)> DataStore::onFault;

void fault(const QString &what) {
    if (DataStore::onFault) DataStore::onFault(what);
    else qWarning().noquote() << what;
}

void DataStore::Inside::fault(const QString &what, long row) const {
    const Work here(layout->name, row);
    ::fault(what);
}

// Outside of any work the last failure is handed out once: exchange() empties it, so a second call
// answers an empty one.
Failing failing() { return Work::now.layout.isEmpty() ? std::exchange(Work::last, {}) : Work::now; }

Value Row::operator[](QAnyStringView column) const { return store->item(at, column); }

Row &Row::set(QAnyStringView column, const Value &value) {
    store->setItem(at, column, value);
    return *this;
}

/// Answers what was wrong with a layout that could not be read. One that was there before stays.
QString DataStore::Inside::kept(const std::exception &error) {
    // Only a layout without a name, such as the empty one from the constructor, makes the store
    // unread; with a named one the flag stays as it was.
    unread = unread || layout->name.isEmpty();
    return QString::fromUtf8(error.what());
}

DataStore::DataStore(const QString &layout) : in(std::make_unique<Inside>(*this)) {
    // Must come first: setLayout() reads through the connection that use() sets. A derived control
    // isn't constructed yet, so rowsChanged() reaches only the empty version of this class.
    in->use(std::make_shared<Layout>());
    if (!layout.isEmpty()) setLayout(layout);
}

// Defined here because unique_ptr needs the complete Inside to delete it, and the header only
// declares it.
DataStore::~DataStore() = default;

// Layout and connection

void DataStore::Inside::use(Layout::Ptr other) {
    Expression ownFilter = other->filter.isEmpty() ? Expression() : Expression(other->filter, *other);
    std::vector<SortBy> ownSort = sortBy(other->sort, *other); // read first: when the order is wrong it throws before anything has changed
    layout = other;
    unread = false;
    columns = layout->columns;
    // Each new layout falls back to sqlca, so connect() has to follow setLayout() or create(),
    // although these still read the layout through the earlier connection.
    connection = &sqlca;
    arguments.clear();
    asked.reset();
    writtenAs.clear();
    looks.clear();
    general.clear();
    children.clear();
    filterText = layout->filter;
    filter = ownFilter;
    sortText = layout->sort;
    sort = std::move(ownSort);
    // Totals of such layouts depend on the current row; setRow() drops them only when this is set.
    followsRow = std::any_of(layout->computed.begin(), layout->computed.end(),
                             [](const auto &field) { return field.source.contains("currentrow", Qt::CaseInsensitive); });
    // Builds one Cells for each column, so columns must be the new ones by now.
    clear();
    store.rowsChanged();
}

bool DataStore::setLayout(const QString &name) {
    try {
        if (const auto found = Layout::find(name, *in->connection)) {
            in->use(found);
            return true;
        }
        in->fault(QString("no layout \"%1\"").arg(name));
    } catch (const std::runtime_error &error) {
        in->fault(QString::fromUtf8(error.what()));
    }
    // Unlike create(), a failure here doesn't keep the earlier layout: the store ends up with an
    // empty one. unread is set afterwards because use() resets it.
    in->use(std::make_shared<Layout>());
    in->unread = true;
    return false;
}

QString DataStore::create(const QString &text) {
    try {
        in->use(Layout::read(text, "layout", *in->connection));
        return "";
    } catch (const std::runtime_error &error) {
        return in->kept(error);
    }
}

QString DataStore::createFromStatement(const QString &select) {
    try {
        in->use(Layout::ofStatement(select, *in->connection));
        return "";
    } catch (const std::runtime_error &error) {
        return in->kept(error);
    }
}

QString DataStore::layoutName() const { return in->layout->name; }
const Layout &DataStore::layout() const { return *in->layout; }

void DataStore::connect(Connection &connection) {
    in->connection = &connection;
    for (auto &[name, child] : in->children) child->connect(connection);
}

Connection &DataStore::connection() const { return *in->connection; }

// Items

int DataStore::Inside::column(QAnyStringView name) const {
    // Numbers from cells.size() on are computed fields without cells; callers that need a stored
    // column have to test for them.
    const int field = layout->fieldNumber(name);
    if (field < 0) fault(QString("%1 has no column \"%2\"").arg(layout->name, name.toString()));
    return field;
}

// Turns a row number into a place: with {4, 0, 7} in the list, row 3 is place 7. Row 0 gives -1
// silently, other numbers out of range give -1 and a fault.
int DataStore::Inside::place(long row, Buffer buffer) const {
    const auto &rows = list(buffer);
    if (row >= 1 && row <= long(rows.size())) return rows[row - 1];
    if (row) fault(QString("%1 has no row %2 of %3").arg(layout->name).arg(row).arg(rows.size()), row);
    return -1;
}

Value DataStore::item(long row, QAnyStringView column, Buffer buffer) const {
    const int field = in->column(column);
    if (field < 0) return {};
    // Computed fields are worked out for shown rows only; in the other buffers they come out null
    // below.
    if (buffer == Buffer::Shown && field >= int(in->cells.size())) return this->field(field, row);
    const int place = in->place(row, buffer);
    return place < 0 || field >= int(in->cells.size()) ? Value() : in->cells[field][place];
}

Value DataStore::original(long row, QAnyStringView column, Buffer buffer) const {
    const int field = in->column(column);
    const int place = in->place(row, buffer);
    if (place < 0 || field < 0 || field >= int(in->cells.size())) return {};
    const auto &originals = in->marks.columns[field].originals;
    const auto original = originals.find(place);
    // put() keeps no original for a new row, and an untouched value has none either; the present
    // value answers for both.
    return original == originals.end() ? in->cells[field][place] : in->cells[field].unpacked(*original);
}

// Converts a value to the column's type. An empty optional means refused, one that holds a null
// Value means null is accepted, so callers must test the optional, not the value.
std::optional<Value> fitting(const LayoutColumn &column, const Value &value) {
    if (value.isNull()) return value;
    switch (column.type) {
    case LayoutColumn::Text: {
        QString text = value.text();
        const bool stored = column.update || column.key;
        // The limit counts code points, while size() counts UTF-16 units and serves as a cheap
        // first test: ten emoji of two units each have size 20 but fit a length of 10. Columns
        // that are neither updated nor key may be longer.
        if (stored && column.length > 0 && text.size() > column.length && text.toUcs4().size() > column.length) {
            fault(QString("a text of %1 letters is too long for %2, which holds %3").arg(text.size()).arg(column.name).arg(column.length));
            return {};
        }
        return text;
    }
    case LayoutColumn::Number: {
        if (!value.isNumber() && !(value.isText() && isNumber(value.text()))) return {};
        const Decimal number = value.number();
        return column.places < 0 ? number : number.round(column.places);
    }
    case LayoutColumn::Date: return value.date().isValid() ? std::optional<Value>(value.date()) : std::nullopt;
    case LayoutColumn::Time: return value.time().isValid() ? std::optional<Value>(value.time()) : std::nullopt;
    case LayoutColumn::DateTime: return value.dateTime().isValid() ? std::optional<Value>(value.dateTime()) : std::nullopt;
    case LayoutColumn::Bytes: return value.bytes();
    }
    return {};
}

// Expects a valid place and a stored column. A refused value leaves cell, status and marks as they
// were.
bool DataStore::Inside::put(int place, int column, const Value &value) {
    const auto fits = fitting(columns[column], value);
    if (!fits) return false;
    Cells &cell = cells[column];
    Marks::Column &mark = marks.columns[column];
    RowStatus &status = marks.rows[place];
    if (status == RowStatus::New) status = RowStatus::NewChanged;
    else if (status == RowStatus::Clean) status = RowStatus::Changed;
    // Has to happen before the cell is overwritten, and only for the first change: 10 set to 12
    // and then to 15 keeps 10. The packed form is enough, as Cells keeps the old letters.
    if (status == RowStatus::Changed && !mark.originals.contains(place)) mark.originals.insert(place, cell.packed(place));
    mark.changed[place] = true;
    cell.set(place, cell.pack(*fits));
    return true;
}

bool DataStore::setItem(long row, QAnyStringView column, const Value &value, Buffer buffer) {
    const int field = in->column(column);
    const int place = in->place(row, buffer);
    if (field >= int(in->cells.size())) in->fault(QString("%1 is worked out and can't be set").arg(column.toString()));
    // place() is silent about row 0, which may be read but not written.
    if (!row) in->fault(QString("%1 is set in no row").arg(column.toString()));
    if (place < 0 || field < 0 || field >= int(in->cells.size()) || !in->put(place, field, value)) return false;
    in->touch();
    itemsChanged();
    return true;
}

Value DataStore::value(QAnyStringView name) const {
    const int field = in->column(name);
    if (field < 0) return {};
    // A total needs a row to be worked out for; without rows that is row 0.
    return this->field(field, rowCount() ? 1 : 0);
}

// Rows

void DataStore::Inside::clear() {
    cells.clear();
    for (const LayoutColumn &column : columns) cells.emplace_back(column);
    marks = {};
    marks.columns.resize(cells.size());
    order.clear();
    shown.clear();
    hidden.clear();
    selected.clear();
    current = 0;
    static std::atomic<qint64> generations;
    // The counter is shared by all stores and starts at 1, so row ids from before a clear, or from
    // another store, don't match, and neither does 0.
    generation = std::make_shared<const qint64>(++generations);
    touch();
}

void DataStore::reset() {
    in->clear();
    rowsChanged();
}

long DataStore::rowCount() const { return long(in->shown.size()); }
long DataStore::filteredCount() const { return long(in->hidden.size()); }
long DataStore::deletedCount() const { return long(in->marks.deleted.size()); }

// Appends a row to the cells and marks, which must all grow together, and answers its place. It is
// in neither order nor shown until insert() gets that place.
int DataStore::Inside::add() {
    for (size_t i = 0; i < cells.size(); ++i) {
        const LayoutColumn &column = columns[qsizetype(i)];
        // An initial value that doesn't fit the column becomes null.
        const Value initial = fitting(column, column.initial).value_or(Value());
        cells[i].append(cells[i].pack(initial));
        // Initial values count as changed, yet the status stays New until put() makes it
        // NewChanged.
        marks.columns[i].changed.push_back(!initial.isNull());
    }
    marks.rows.push_back(RowStatus::New);
    selected.push_back(false);
    return int(marks.rows.size()) - 1;
}

/// The place of a shown row among all rows; hidden ones may stand before it.
std::vector<int>::iterator DataStore::Inside::inOrder(long row) {
    // At least row - 1 shown rows stand before this one, so the search can skip as many entries.
    // With order {4, 7, 2, 9} and 7 hidden, row 2 is place 2: the search starts at index 1 and
    // finds it at index 2.
    return std::find(order.begin() + (row - 1), order.end(), shown[row - 1]);
}

long DataStore::insertRow(long before) {
    const bool last = before < 1 || before > rowCount();
    const long row = last ? rowCount() + 1 : before;
    in->insert({in->add()}, row);
    return row;
}

// Called after shown has changed, with the place that was current before. If it is still shown,
// only its number changes and no focus event is raised; if not, the row `otherwise` is tried,
// which rowFocusChanging() may refuse, leaving no current row.
void DataStore::Inside::moved(int wasCurrent, long otherwise) {
    touch();
    const auto row = std::find(shown.begin(), shown.end(), wasCurrent);
    current = row == shown.end() ? 0 : row - shown.begin() + 1;
    store.rowsChanged();
    if (current) return;
    // clamp() needs a lower bound no greater than the upper one, hence the test for rows first.
    if (!shown.empty()) store.setRow(std::clamp(otherwise, 1L, store.rowCount()));
    else if (wasCurrent >= 0) store.rowFocusChanged(0);
}

// Takes rows out of shown and order but leaves their cells and marks, so the places answered stay
// readable.
std::vector<int> DataStore::Inside::take(long first, long last) {
    first = std::max(first, 1L);
    last = std::min(last, long(shown.size()));
    if (first > last) return {};
    const int wasCurrent = currentPlace();
    const auto from = shown.begin() + (first - 1);
    const auto to = shown.begin() + last;
    const std::vector<int> taken(from, to);
    auto next = taken.begin();
    // Both lists have the same sequence, so one pass with `next` finds all the places. inOrder()
    // reads shown, so this must precede the erase below.
    order.erase(std::remove_if(inOrder(first), order.end(), [&](int place) {
        if (next == taken.end() || place != *next) return false;
        ++next;
        return true;
    }), order.end());
    shown.erase(from, to);
    // When the current row was taken, the one that moved up becomes current: deleting rows 2 to 3
    // of five with 3 current leads to row 2, formerly 4.
    moved(wasCurrent, first);
    return taken;
}

bool DataStore::deleteRow(long row) { return deleteRows(row, row); }

bool DataStore::deleteRows(long first, long last) {
    const std::vector<int> rows = in->take(first, last);
    in->marks.deleted.insert(in->marks.deleted.end(), rows.begin(), rows.end());
    return !rows.empty();
}

long DataStore::copyRows(long first, long last, DataStore &target, long before, By by) const {
    first = std::max(first, 1L);
    last = std::min(last, rowCount());
    if (first > last) return 0;
    // A copy of the places, because the target may be this very store, whose shown list then
    // grows.
    const std::vector<int> rows(in->shown.begin() + (first - 1), in->shown.begin() + last);
    in->copy(rows, *target.in, before, by);
    return long(rows.size());
}

void DataStore::Inside::insert(const std::vector<int> &places, long before) {
    if (places.empty()) return;
    const int wasCurrent = currentPlace();
    const bool last = before < 1 || before > long(shown.size());
    // order goes first: inOrder() looks up the row that stands at `before` now, which the next
    // line shifts.
    order.insert(last ? order.end() : inOrder(before), places.begin(), places.end());
    shown.insert(last ? shown.end() : shown.begin() + (before - 1), places.begin(), places.end());
    moved(wasCurrent, 1);
}

void DataStore::Inside::copy(const std::vector<int> &rows, Inside &target, long before, By by) const {
    std::vector<int> added;
    for (int from : rows) {
        const int to = target.add();
        for (int column = 0; column < int(cells.size()); ++column) {
            // Asks the layout directly, as column() would report a fault for each name that the
            // target lacks.
            const int other = by == By::Position ? column : target.layout->fieldNumber(columns[column].name);
            // Computed fields of the target are skipped, and a value it refuses leaves the initial
            // one.
            if (other >= 0 && other < int(target.cells.size())) target.put(to, other, cells[column][from]);
        }
        added.push_back(to);
    }
    target.insert(added, before);
}

long DataStore::importText(const QString &tabSeparated) {
    std::vector<int> added;
    for (QStringView line : QStringView(tabSeparated).split(u'\n')) {
        if (line.endsWith(u'\r')) line.chop(1);
        if (line.isEmpty()) continue;
        added.push_back(in->add());
        int column = 0;
        // Fields beyond the last column are dropped, missing ones keep their initial value, and a
        // refused one still uses up its column.
        for (QStringView text : line.split(u'\t'))
            if (column < int(in->cells.size())) in->put(added.back(), column++, text.toString());
    }
    // All rows go in at once, so the control hears of them once.
    in->insert(added, 0);
    return long(added.size());
}

long DataStore::currentRow() const { return in->current; }

bool DataStore::setRow(long row) {
    if (row == in->current) return row > 0;
    if (row < 1 || row > rowCount() || !rowFocusChanging(in->current, row)) return false;
    in->current = row;
    // Dropped before rowFocusChanged(), so that whoever hears of the new row doesn't read totals
    // of the old one.
    if (in->followsRow) in->totals.clear();
    rowFocusChanged(row);
    return true;
}

void DataStore::selectRow(long row, bool on) {
    // Clears hidden and deleted rows too, while the next line selects only those shown. place()
    // then gives -1 for row 0, and nothing more is set.
    if (!row) in->selected.assign(in->selected.size(), false);
    if (!row && on) for (int place : in->shown) in->selected[place] = true;
    if (const int place = in->place(row, Buffer::Shown); place >= 0) in->selected[place] = on;
    itemsChanged();
}

bool DataStore::isSelected(long row) const {
    const int place = in->place(row, Buffer::Shown);
    return place >= 0 && in->selected[place];
}

// Start with 0 and pass each answer on to run through the selection.
long DataStore::nextSelected(long after) const {
    for (long row = std::max(after, 0L) + 1; row <= rowCount(); ++row)
        if (in->selected[in->shown[row - 1]]) return row;
    return 0;
}

qint64 DataStore::rowId(long row) const {
    const int place = in->place(row, Buffer::Shown);
    // The generation stands above the 32 bits of the place: generation 3 and place 5 give 3 * 2^32
    // + 5. Sorting or filtering changes row numbers but not places.
    return place < 0 ? 0 : *in->generation << 32 | place;
}

long DataStore::rowOf(qint64 id) const {
    // int(id) keeps the low 32 bits, the place; it is looked up only when the generation matches,
    // since places are used anew after clear().
    const auto row = id >> 32 == *in->generation ? std::find(in->shown.begin(), in->shown.end(), int(id)) : in->shown.end();
    return row == in->shown.end() ? 0 : row - in->shown.begin() + 1;
}
