/*
 * Brings rows from the database into the cells of a data store and writes changes back. retrieve()
 * binds the arguments through select(), and fill() appends the result to the cells; reread() does
 * the same in a second store and swaps the contents when that went well. update() runs writeRows()
 * inside a save, which deletes, updates and inserts by the marks of the rows. A row is known by
 * its place, an index that is the same in the cells of each column and in the marks, while `order`
 * and `shown` are lists of such places.
 */
#include "datawindow/inside.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "values/text.h"
#include <errmsg.h>
#include <mysqld_error.h>
#include <ranges>

// Retrieving

/// Names of the database's columns that hold numbers: a name means the same in all its tables.
static const QSet<QString> &numberColumns(Connection &connection) {
    static QHash<QString, QSet<QString>> known;
    // Asked once for a database and kept as long as the program runs, so a column that is added
    // later isn't noticed until the next start.
    auto &names = known[connection.data().server + '/' + connection.data().database];
    if (names.isEmpty()) {
        // COUNT leaves out nulls, so a name counts if it is numeric wherever it occurs. A `code`
        // that is a number in one table and a text in another is left out.
        Cursor rows(connection, "SELECT LOWER(column_name) FROM information_schema.columns WHERE table_schema = DATABASE() "
                                "GROUP BY column_name HAVING COUNT(numeric_precision) = COUNT(*)");
        while (rows.next()) names.insert(rows.value(0).text());
    }
    return names;
}

/// Tells for each ? whether it is compared with a column of numbers. Most arguments are texts even where they stand for a number: the
/// server would read "12a" as 12 and "abc" as 0, and here they find nothing.
static QList<bool> comparedWithNumbers(const QString &statement, Connection &connection) {
    QList<bool> compared;
    const QList<Token> words = tokens(statement);
    for (qsizetype i = 0; i < words.size(); ++i) {
        // One entry for each ?, in their order: select() matches them to the arguments by
        // position.
        if (!words[i].is("?")) continue;
        qsizetype column = i - 1;
        while (column > 0 && (words[column].is("=") || words[column].is("<") || words[column].is(">") || words[column].is("!"))) --column;
        // For "p.price >= ?" the operators are skipped and "price" is looked up. Where no operator
        // stands before the ?, as after LIKE, the name stays empty and the argument goes out as it
        // is.
        const QString name = column >= 0 && column < i - 1 ? words[column].text.toString().section('.', -1).remove('`').toLower()
            : QString();
        compared += numberColumns(connection).contains(name);
    }
    return compared;
}

/// The digits of a number without its point: 12.5 with 2 places is 1250. Nothing where it is too long.
static std::optional<qint64> scaled(std::string_view digits, int places) {
    // Up to 18 digits fit into 64 bits, so the loop below needs no check for overflow. The zeros
    // added afterwards may still be too many, and there it is checked.
    if (digits.size() > 18) return {};
    const bool negative = digits.starts_with('-');
    qint64 number = 0;
    int decimals = -1;
    for (char c : digits.substr(negative)) {
        if (c == '.') decimals = 0;
        else if (c < '0' || c > '9') return {};
        else {
            number = number * 10 + (c - '0');
            if (decimals >= 0) ++decimals;
        }
    }
    for (decimals = std::max(decimals, 0); decimals < places; ++decimals)
        if (__builtin_mul_overflow(number, 10, &number)) return {};
    // 1.255 doesn't go into 2 places without loss. It is handed back as nothing, and fill() takes
    // the long way for it.
    if (decimals > places) return {};
    return negative ? -number : number;
}

void DataStore::Inside::fill(Cursor &rows) {
    // How a column comes into the cells: most have the form of these already, the rest takes the long way.
    enum Way { Digits, Number, Letters, Long };
    std::vector<Way> ways;
    const int all = int(cells.size());
    // Columns are matched by position. Further columns of the result are ignored, and those that
    // it lacks are filled with nulls below.
    const int count = std::min(all, int(rows.columns().size()));
    for (int i = 0; i < count; ++i) {
        const auto from = rows.columns()[i].type;
        const auto to = cells[i].type;
        // A whole number goes in directly if the column has no decimal places; with 2 places a
        // cell holds 12 as 1200.
        const bool alike = (from == ResultColumn::Whole && to == LayoutColumn::Number && !cells[i].places)
                        || (from == ResultColumn::Date && to == LayoutColumn::Date)
                        || (from == ResultColumn::Time && to == LayoutColumn::Time)
                        || (from == ResultColumn::DateTime && to == LayoutColumn::DateTime);
        const bool letters = (from == ResultColumn::Text && to == LayoutColumn::Text)
            || (from == ResultColumn::Bytes && to == LayoutColumn::Bytes);
        Way way = Long;
        if (alike) way = Number;
        else if (letters) way = Letters;
        else if (from == ResultColumn::Decimal && to == LayoutColumn::Number) way = Digits;
        ways.push_back(way);
    }
    while (rows.next()) {
        for (int i = 0; i < count; ++i) {
            Cells &column = cells[i];
            const Cell &cell = rows[i];
            const std::string_view text(cell.text, cell.length);
            // The order matters: a null has no content to convert, and a number that doesn't fit,
            // or digits that can't be scaled, fall through to the long way at the end.
            if (cell.null) column.append(Cells::nothing);
            else if (ways[i] == Number && Cells::fits(cell.number)) column.append(cell.number);
            else if (ways[i] == Letters) column.append(column.pack(text));
            else if (const auto number = ways[i] == Digits ? scaled(text, column.places) : std::nullopt) column.append(*number);
            else column.append(column.pack(fitting(columns[i], rows.value(i)).value_or(Value())));
        }
        for (int i = count; i < all; ++i) cells[i].append(Cells::nothing);
        // Places count up from 0, so the store must have been cleared before.
        order.push_back(int(order.size()));
    }
    marks.rows.assign(order.size(), RowStatus::Clean);
    for (Marks::Column &column : marks.columns) column.changed.assign(order.size(), false);
    selected.assign(order.size(), false);
}

/// Runs the layout's statement with the arguments and the condition; false when it failed.
bool DataStore::Inside::select(const Where &where) {
    const Work here(layout->name);
    const auto [text, places] = Layout::bindable(store.select(), layout->arguments);
    const QList<bool> compared = places.isEmpty() ? QList<bool>() : comparedWithNumbers(text, *connection);
    QList<Value> values;
    for (qsizetype i = 0; i < places.size(); ++i) {
        const Value value = store.argument(places[i]);
        // "12" becomes the number 12, while "12a" becomes a null, and a comparison with null is
        // true for no row.
        if (!compared.value(i) || !value.isText()) values += value;
        else values += isNumber(value.text()) ? Value(value.number()) : Value();
    }
    const QString whole = where.in(text, values);
    Cursor rows(*connection, whole, values);
    fill(rows);
    // Asked after the rows have been read, as reading can also fail on the way; retrieve() then
    // clears what has already come in.
    return !rows.failed();
}

long DataStore::retrieve(const QList<Value> &arguments, const Where &where) {
    // Kept so that reread() can ask the same again.
    in->arguments = arguments;
    in->asked = where;
    in->clear();
    const bool asks = !select().isEmpty();
    bool done = !in->unread && (!asks || in->select(where));
    if (!done) in->clear();
    // Nested reports are read after the store's own rows, and only if those came in. A negative
    // number from them makes the whole retrieval fail.
    if (const auto nested = done ? in->retrieveReports() : std::nullopt) {
        done = *nested >= 0;
        if (!asks && *nested > 0) in->order = {in->add()};       // a composite prints its bands on one row
    }
    in->present();
    if (!done) return -1;
    retrieved(rowCount());
    return rowCount();
}

void DataStore::Inside::present() {
    // Starts again from the full order, so that an earlier filter or sort leaves no trace.
    shown = order;
    if (!filter.isEmpty()) applyFilter();
    if (!sort.empty()) applySort();
    moved(-1, 1);
}

bool DataStore::Inside::replace(Inside &before, const QList<Value> &values, const Where &where) {
    before.use(layout);
    before.connection = connection;
    // The new rows are read into the other store, so a failure leaves the present ones untouched.
    // After the swaps, `before` holds the old rows.
    if (before.store.retrieve(values, where) < 0) return false;
    arguments = values;
    asked = where;
    std::swap(cells, before.cells);
    std::swap(marks, before.marks);
    std::swap(order, before.order);
    std::swap(shown, before.shown);
    std::swap(selected, before.selected);
    // Goes along with the marks: the callback of writeRows() holds it weakly and so can tell that
    // its rows have been replaced.
    std::swap(generation, before.generation);
    hidden.clear();
    present();
    return true;
}

bool DataStore::reread(const QList<Value> &arguments, const Where &where) {
    DataStore before;
    return in->replace(*before.in, arguments, where);
}

bool DataStore::reread() {
    DataStore before;
    if (!in->asked) return true;                 // nobody has asked for any rows yet
    // Copies, because replace() assigns to the very fields that these come from.
    if (!in->replace(*before.in, QList(in->arguments), Where(*in->asked))) return false;
    in->keepAdded(*before.in);
    return true;
}

void DataStore::Inside::keepAdded(const Inside &before) {
    const auto isAdded = [&](int place) { return !before.isStored(place); };
    const auto isRead = [&](int place) {         // it has been stored meanwhile
        return std::ranges::any_of(order, [&](int now) {
            return std::ranges::all_of(std::views::iota(size_t(0), cells.size()), [&](size_t column) {
                const Value value = before.cells[column][place];
                // Nulls are skipped, since an insert leaves them to the table's defaults: an added
                // row of null and "Ana" is found again in 7 and "Ana". A row of nulls alone
                // matches whatever row has been read.
                return value.isNull() || value == cells[column][now];
            });
        });
    };
    const auto firstRead = std::ranges::find_if_not(before.shown, isAdded);
    std::vector<int> above, below;
    // Added rows that stood above the first stored one go to the top again, the others to the end.
    for (auto row = before.shown.begin(); row != before.shown.end(); ++row)
        if (isAdded(*row) && !isRead(*row)) (row < firstRead ? above : below).push_back(*row);
    before.copy(above, *this, 1, By::Position);
    before.copy(below, *this, 0, By::Position);
}

QString DataStore::select() const { return in->layout->select; }

// Status

void DataStore::Inside::setStatus(int place, RowStatus status) {
    // Has to be found out before the status is overwritten.
    const bool stored = marks.rows[place] == RowStatus::Clean || marks.rows[place] == RowStatus::Changed;
    marks.rows[place] = status;
    for (Marks::Column &column : marks.columns) {
        if (status == RowStatus::Clean) column.changed[place] = false;           // a new row keeps what it was given, as initial values
        // A stored row that is declared new will be inserted, and that needs its columns marked,
        // not just those changed since it was read.
        if (status == RowStatus::NewChanged && stored) column.changed[place] = true;
        if (status != RowStatus::Changed) column.originals.remove(place);
    }
}

RowStatus DataStore::status(long row, Buffer buffer) const {
    const int place = in->place(row, buffer);
    return place < 0 ? RowStatus::Clean : in->marks.rows[place];
}

void DataStore::setStatus(long row, RowStatus status, Buffer buffer) {
    if (const int place = in->place(row, buffer); place >= 0) in->setStatus(place, status);
}

bool DataStore::changed(long row, QAnyStringView column, Buffer buffer) const {
    const int place = in->place(row, buffer);
    const int field = in->column(column);
    return place >= 0 && field >= 0 && field < int(in->cells.size()) && in->marks.columns[field].changed[place];
}

void DataStore::setChanged(long row, QAnyStringView column, bool on, Buffer buffer) {
    const int place = in->place(row, buffer);
    const int field = in->column(column);
    if (place < 0 || field < 0 || field >= int(in->cells.size())) return;
    in->marks.columns[field].changed[place] = on;
    RowStatus &status = in->marks.rows[place];
    // Switching a mark on raises the status of the row, switching it off doesn't lower it again.
    // writeRow() then finds no columns to write and counts the row as done.
    if (on && status == RowStatus::New) status = RowStatus::NewChanged;
    if (on && status == RowStatus::Clean) status = RowStatus::Changed;
}

long DataStore::changedCount() const {
    const auto stored = [this](int place) { return in->isStored(place); };
    // Deleted rows count if the database has them; one that was added and deleted again needs no
    // statement.
    return std::count_if(in->order.begin(), in->order.end(), [this](int place) { return in->isWritten(place); })
         + std::count_if(in->marks.deleted.begin(), in->marks.deleted.end(), stored);
}

long DataStore::nextChanged(long after, Buffer buffer) const {
    const auto &rows = in->list(buffer);
    // Rows count from 1 and the list from 0, so `after` is already the index of the next row: 3
    // leads to row 4. A 0 begins at the top.
    for (size_t row = size_t(std::max(after, 0L)); row < rows.size(); ++row)
        if (in->isWritten(rows[row])) return long(row) + 1;
    return 0;
}

void DataStore::writeAs(QAnyStringView column, std::function<Value(const Value &)> change) {
    if (const int field = in->column(column); field >= 0) in->writtenAs[field] = std::move(change);
}

void DataStore::resetUpdate() {
    in->marks.deleted.clear();
    for (int place : in->order) if (in->isWritten(place)) in->setStatus(place, RowStatus::Clean);
}

// Update

static QString name(QString identifier) { return '`' + identifier.replace("`", "``") + '`'; }

/// Runs an UPDATE or DELETE for the row that is stored under this one's key.
bool DataStore::Inside::runByKey(int place, const QString &change, QList<Value> values) {
    QStringList conditions;
    for (int i = 0; i < columns.size(); ++i) {
        if (!columns[i].key) continue;
        // If the key itself was changed, the row is still stored under the old one: from 5 to 8
        // the statement sets 8 where the key is 5. The key values follow those of SET, as their
        // question marks do.
        const auto original = marks.columns[i].originals.find(place);
        conditions += name(columns[i].field) + " = ?";
        values += original == marks.columns[i].originals.end() ? cells[i][place] : cells[i].unpacked(*original);
    }
    // Without a key there would be no condition, and the statement would hit the whole table; so
    // it isn't run.
    if (!conditions.isEmpty()) return connection->run(change + " WHERE " + conditions.join(" AND "), values) == SqlDone;
    connection->fail({ER_KEY_NOT_FOUND, "the layout has no key column to find its rows by", change});
    return false;
}

/// Writes one row, and adds it to `written`; a new one that holds nothing to store stays as it is.
bool DataStore::Inside::writeRow(int place, std::vector<int> &written) {
    const bool insert = marks.rows[place] == RowStatus::NewChanged;
    QStringList names;
    QList<Value> values;
    for (int i = 0; i < columns.size(); ++i) {
        const LayoutColumn &column = columns[i];
        if (!column.update || !marks.columns[i].changed[place]) continue;
        Value value = cells[i][place];
        // Changed before the test for null, so that a value turned into null is also left out of
        // an insert. The cell keeps its own value.
        if (const auto change = writtenAs.constFind(i); change != writtenAs.constEnd()) value = (*change)(value);
        if (insert && value.isNull()) continue;                  // the table's own default counts
        names += name(column.field);
        values += value;
    }
    if (!insert || !names.isEmpty()) written.push_back(place);
    if (names.isEmpty()) return true;
    const QString table = name(layout->updateTable);
    if (insert) {
        // Three names give "?, ?, ?".
        const QString marked = QString("?, ").repeated(names.size()).chopped(2);
        return connection->run("INSERT INTO " + table + " (" + names.join(", ") + ") VALUES (" + marked + ")", values) == SqlDone;
    }
    const QString change = "UPDATE " + table + " SET " + names.join(" = ?, ") + " = ?";
    if (!runByKey(place, change, values)) return false;
    // An update that ran but met no row counts as a failure, so that the change isn't lost in
    // silence.
    if (connection->rows()) return true;
    connection->fail({ER_KEY_NOT_FOUND, "somebody else has deleted the row meanwhile", change});
    return false;
}

bool DataStore::Inside::writeRows() {
    Work::last = {};
    const auto failed = [this](int place) {
        // The row number is the one in the shown order, counted from 1; deleted rows and those not
        // shown give 0.
        const auto row = std::find(shown.begin(), shown.end(), place);
        const Failing where {layout->name, row == shown.end() ? 0 : long(row - shown.begin()) + 1};
        connection->afterSave([where](bool) { Work::last = where; });
        return false;
    };
    const QString remove = "DELETE FROM " + name(layout->updateTable);
    // Deletions go first, so that a new row can take the key of a deleted one in the same update.
    for (int place : marks.deleted) if (isStored(place) && !runByKey(place, remove, {})) return failed(place);

    // Statuses are changed after the last row has gone through, so a failure halfway leaves the
    // marks as they were.
    std::vector<int> written;
    for (int place : order) if (isWritten(place) && !writeRow(place, written)) return failed(place);

    // The rows are clean from now on, so that a second update in the same save writes nothing twice. If the save is undone, `before` comes
    // back.
    Marks before = marks;
    marks.deleted.clear();
    for (int place : written) setStatus(place, RowStatus::Clean);
    // The weak pointer is asked before this object is touched, since the callback may run after
    // the rows have been replaced or the store is gone.
    connection->afterSave([this, before = std::move(before), known = std::weak_ptr(generation)](bool kept) {
        if (!kept && !known.expired()) giveBack(before);
    });
    return true;
}

void DataStore::Inside::giveBack(const Marks &before) {
    // The old marks are merged in, not put in place of the present ones: what was changed since
    // the update stays marked, and rows added since lie beyond the old size.
    for (size_t place = 0; place < before.rows.size(); ++place)
        if (before.rows[place] != RowStatus::Clean && before.rows[place] != RowStatus::New) marks.rows[place] = before.rows[place];
    for (size_t i = 0; i < marks.columns.size(); ++i) {
        for (size_t place = 0; place < before.rows.size(); ++place)
            if (before.columns[i].changed[place]) marks.columns[i].changed[place] = true;
        // Values from before win over later ones: if a key went from 5 to 8, was written and then
        // became 9, the undone database has 5 again, not 8.
        marks.columns[i].originals.insert(before.columns[i].originals);
    }
    marks.deleted.insert(marks.deleted.begin(), before.deleted.begin(), before.deleted.end());
}

bool DataStore::update() {
    Connection &connection = this->connection();
    const bool alone = !connection.saving();
    if (alone && !acceptText()) return false;    // outside of a save only, since it runs events
    if (in->unread) connection.fail({CR_NO_STMT_METADATA, "the layout of these rows could not be read", ""});
    if (in->unread) return false;
    if (in->layout->updateTable.isEmpty() || !changedCount()) return true;
    // Within a save that is already running, the rows join it and are kept or undone with it;
    // otherwise the update opens one of its own, where 1 reports the failure.
    if (!alone) return in->writeRows();
    return bool(connection.save([this] { return in->writeRows() ? 0 : 1; }));
}
