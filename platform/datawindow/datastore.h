#pragma once
#include "datawindow/layout.h"
#include "sql/connection.h"
#include "sql/where.h"

/// Where a row is: shown, set aside by the filter, or deleted and waiting for the next update.
enum class Buffer : unsigned char { Shown, Filtered, Deleted };

/// What an update does with a row: nothing, INSERT of the changed columns, UPDATE of them by key, nothing.
enum class RowStatus : unsigned char { New, NewChanged, Changed, Clean };

class DataStore;

/// One row of a store: [] reads, set() writes.
///     for (Row linea : lineas) total += linea["vendet_importe"].number();
///     lineas.row(fila).set("art_pk", art).set("vendet_cant", cantidad);
class Row {
public:
    Row(DataStore &rows, long number) : store(&rows), at(number) {}
    Value operator[](QAnyStringView column) const;
    Row &set(QAnyStringView column, const Value &value);
    long number() const { return at; }
private:
    DataStore *store;
    long at;
};

/// Rows of a layout: retrieved, changed, filtered, sorted, printed and written back. Rows count from 1.
/// A row or column that isn't there is quiet for the user (null or false); it is logged, and fails a test. Only row 0 may be read
/// freely: it stands for "no current row" and is all null.
class DataStore : public Rows {
public:
    explicit DataStore(const QString &layout = {});
    ~DataStore() override;
    DataStore(const DataStore &) = delete;

    // Layout and connection
    /// In any letter case. Drops rows, filter, changed attributes and connection, also when the name is the same
    bool setLayout(const QString &name);
    QString layoutName() const;
    QString create(const QString &text);         ///< reads the text of a layout file; "" or what is wrong
    QString createFromStatement(const QString &select);
    const Layout &layout() const;
    void connect(Connection &connection);        ///< a store that isn't connected uses sqlca
    Connection &connection() const;

    // Retrieving
    long retrieve(const QList<Value> &arguments = {}, const Where &where = {});   ///< number of rows shown, or -1
    /// The same for rows to choose from: when reading fails, those that are there stay.
    bool reread(const QList<Value> &arguments, const Where &where);
    bool reread();                               ///< again with the last arguments and condition; rows that a script has added stay, too
    void reset();                                ///< drops all rows, without SQL
    QString select() const;                      ///< the statement, with :name for arguments

    // Items
    Value item(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    Value original(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;   ///< the value as it was retrieved
    /// Raises no event, and marks the column changed even when the value is equal. Numbers are rounded to the column's places at once. A
    /// text that is no number changes nothing in a number column, and one that is too long for its column in the database is refused.
    bool setItem(long row, QAnyStringView column, const Value &value, Buffer buffer = Buffer::Shown);
    Row row(long number) { return {*this, number}; }
    Row current() { return {*this, currentRow()}; }              ///< row 0, all null, when there is no current row
    Value value(QAnyStringView name) const;      ///< a total, which is the same for every row

    // Rows
    long rowCount() const override;
    long filteredCount() const;
    long deletedCount() const;
    long insertRow(long before = 0);             ///< 0 appends; answers the new row's number
    virtual bool deleteRow(long row);            ///< moves the row into the delete buffer
    bool deleteRows(long first, long last);
    enum class By { Position, Name };
    /// Copies shown rows into another store, as new rows with every column changed; appended when `before` is 0 or beyond the end. Answers
    /// how many.
    long copyRows(long first, long last, DataStore &target, long before = 0, By by = By::Position) const;
    long importText(const QString &tabSeparated);                ///< a line for each row, fields by position; answers how many
    long currentRow() const override;
    virtual bool setRow(long row);
    void selectRow(long row, bool on);           ///< row 0: all of them
    bool isSelected(long row) const;
    long nextSelected(long after) const;         ///< 0 when there is none
    qint64 rowId(long row) const;                ///< number of a row that it keeps wherever it moves; 0 for none
    long rowOf(qint64 id) const;                 ///< row with that number; 0 when it isn't shown any more

    // Status and update
    RowStatus status(long row, Buffer buffer = Buffer::Shown) const;
    bool changed(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    void setStatus(long row, RowStatus status, Buffer buffer = Buffer::Shown);
    void setChanged(long row, QAnyStringView column, bool on, Buffer buffer = Buffer::Shown);
    long changedCount() const;                   ///< rows that update() would write, hidden and deleted ones included
    long nextChanged(long after, Buffer buffer = Buffer::Shown) const;            ///< 0 when there is none
    virtual bool acceptText() { return true; }   ///< a control takes in the text being typed
    /// Writes the changes: deletions first, then changes and insertions in row order; all or nothing. Inside a save() it is part of that:
    /// when it is undone, the rows get their status back. A changed row that somebody else has deleted meanwhile fails the update.
    bool update();
    void resetUpdate();                          ///< marks all rows clean without writing them
    /// Changes a column's value on its way into the database: a typed password into its hash.
    void writeAs(QAnyStringView column, std::function<Value(const Value &)> change);

    // Filter, sort, find
    /// "" shows all rows. The filter stays for later retrievals; hidden rows keep their changes, and update() writes them
    bool setFilter(const QString &expression);
    void filter();                               ///< applies it again, after changes
    QString filterText() const;
    bool setSort(const QString &columns);        ///< "col A, #2 D, long(ref) A"; false and the old order for an unknown column
    void sort();
    QString sortText() const;
    /// The first row for which the expression holds; 0 for none, below 0 for a broken expression, so add what is missing only on 0. `to` 0
    /// is the last row.
    long find(const QString &expression, long from = 1, long to = 0) const;

    // Attributes by path: "DataWindow.Color", "empresa.text", "art_pvp.visible"
    Value get(const QString &path) const;
    /// The text of a missing object may be set: shops leave out what they don't print
    bool set(const QString &path, const Value &value);
    const Attribute &attribute(int object, Look look) const;     ///< of this store, or else of its layout
    const Attribute &general(const QString &name) const; ///< attribute of the layout itself: "color", "print.margin.left", "header.height"
    Value look(int object, Look look, long row) const;           ///< value of an attribute on one row
    const LayoutColumn &column(int number) const;
    QString shown(int object, long row) const;                   ///< a field's text through its format, code table or drop-down list
    QString shown(int object, long row, const Value &value) const;

    // Children
    /// A nested report, or the drop-down list of a column, which loads itself when it is first asked for. For an unknown name an empty
    /// store, where nothing does harm.
    DataStore &child(QAnyStringView name);
    bool hasChild(QAnyStringView name) const;
    virtual bool rereadLists();                  ///< reads the drop-down lists anew that are loaded; false as soon as one fails
    const DataStore *report(int object) const;   ///< a nested report, for the painter; null for other objects

    // For expressions
    Value field(int field, long row) const override;
    Value argument(int number) const override;
    long firstBeside(long row) const override;
    std::pair<long, long> range(Range range, int level, long row) const override;
    long page() const override;
    long pageCount() const override;
    /// What is being painted: answers page(), pageCount() and totals "for page" from now on; `last` 0 is the last row.
    struct Page { long number = 1, count = 1, first = 1, last = 0; };
    void turnTo(const Page &page) const;
    const Value *remembered(quint64 key, long from) const override;
    void remember(quint64 key, long from, const Value &total) const override;

    /// Hears of names that a layout lacks and expressions that fail: the log and the tests set it.
    static std::function<void(const QString &fault)> onFault;

protected:
    // Told to the control that shows the store
    virtual void rowsChanged() {}                ///< other rows, other order, other layout
    virtual void itemsChanged() {}               ///< values that have to be painted anew
    virtual bool rowFocusChanging(long from, long to) { Q_UNUSED(from) Q_UNUSED(to) return true; }   ///< false refuses
    virtual void rowFocusChanged(long row) { Q_UNUSED(row) }
    virtual void retrieved(long rows) { Q_UNUSED(rows) }

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};

/// for (Row linea : lineas) runs over the rows shown.
struct RowIterator {
    DataStore &store;
    long number;
    Row operator*() const { return {store, number}; }
    RowIterator &operator++() { ++number; return *this; }
    bool operator!=(const RowIterator &other) const { return number != other.number; }
};
inline RowIterator begin(DataStore &store) { return {store, 1}; }
inline RowIterator end(DataStore &store) { return {store, store.rowCount() + 1}; }
