#pragma once
#include "datawindow/layout.h"
#include "sql/connection.h"
#include "sql/where.h"

/// Where a row is: shown, set aside by the filter, or deleted and waiting for the next update.
enum class Buffer : unsigned char { Shown, Filtered, Deleted };

/// What an update does with a row: nothing, INSERT of the changed columns, UPDATE of them by key, nothing.
enum class RowStatus : unsigned char { New, NewChanged, Changed, Clean };

class DataStore;

/// A row at hand: [] reads, set() writes.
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
    /// Any letter case; drops rows, filter, changed attributes and connection, also for the same name
    bool setLayout(const QString &name);
    QString layoutName() const;
    QString create(const QString &text);         ///< from the text of a layout file; "" or what is wrong
    QString createFromStatement(const QString &select);
    const Layout &layout() const;
    void connect(Connection &connection);        ///< without it: sqlca
    Connection &connection() const;

    // Retrieving
    long retrieve(const QList<Value> &arguments = {}, const Where &where = {});   ///< rows shown, or -1
    void reset();                                ///< drops all rows, without SQL
    QString select() const;                      ///< the statement, with :name for arguments

    // Items
    Value item(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    Value original(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;   ///< as retrieved
    /// Raises no event, marks the column changed even when the value is equal. A number is rounded to the column's places at once. A text
    /// that is no number changes nothing in a number column, and one too long for where it will be stored is refused.
    bool setItem(long row, QAnyStringView column, const Value &value, Buffer buffer = Buffer::Shown);
    Row row(long number) { return {*this, number}; }
    Row current() { return {*this, currentRow()}; }              ///< all null where there is none
    Value value(QAnyStringView name) const;      ///< a total, whatever the row

    // Rows
    long rowCount() const override;
    long filteredCount() const;
    long deletedCount() const;
    long insertRow(long before = 0);             ///< 0 appends; gives the row's number
    virtual bool deleteRow(long row);            ///< it waits in the delete buffer
    bool deleteRows(long first, long last);
    enum class By { Position, Name };
    /// Shown rows to another store, as new rows with every column changed; appended when `before` is 0 or beyond the end. How many.
    long copyRows(long first, long last, DataStore &target, long before = 0, By by = By::Position) const;
    long importText(const QString &tabSeparated);                ///< a line each row, fields by position; how many
    long currentRow() const override;
    virtual bool setRow(long row);
    void selectRow(long row, bool on);           ///< 0: all of them
    bool isSelected(long row) const;
    long nextSelected(long after) const;         ///< 0 when there is none
    qint64 rowId(long row) const;                ///< stays with a row wherever it moves; 0 for none
    long rowOf(qint64 id) const;                 ///< 0 when it isn't shown any more

    // Status and update
    RowStatus status(long row, Buffer buffer = Buffer::Shown) const;
    bool changed(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    void setStatus(long row, RowStatus status, Buffer buffer = Buffer::Shown);
    void setChanged(long row, QAnyStringView column, bool on, Buffer buffer = Buffer::Shown);
    long changedCount() const;                   ///< rows that an update would write, hidden and deleted ones included
    long nextChanged(long after, Buffer buffer = Buffer::Shown) const;            ///< 0 when there is none
    virtual bool acceptText() { return true; }   ///< of a control: the text being typed
    /// Deletions first, then changes and insertions in row order; all or nothing. In a save() it is part of it: when that is undone, the
    /// rows get their status back. A changed row that somebody else has deleted meanwhile fails the update.
    bool update();
    void resetUpdate();                          ///< all rows clean, nothing written
    /// What goes into the database in place of a column's value: the hash of a typed password.
    void writeAs(QAnyStringView column, std::function<Value(const Value &)> change);

    // Filter, sort, find
    /// "" shows all; stays for later retrievals. Rows set aside keep their edits, and update writes them
    bool setFilter(const QString &expression);
    void filter();                               ///< again, after changes
    QString filterText() const;
    bool setSort(const QString &columns);        ///< "col A, #2 D, long(ref) A"; false and the old order for an unknown column
    void sort();
    QString sortText() const;
    /// The first row that holds, 0 for none, below 0 for a broken expression: whoever adds what is missing adds it only on 0.
    /// `to` 0 is the last row.
    long find(const QString &expression, long from = 1, long to = 0) const;

    // Attributes by path: "DataWindow.Color", "empresa.text", "art_pvp.visible"
    Value get(const QString &path) const;
    /// The text of a missing object may be set: shops leave out what they don't print
    bool set(const QString &path, const Value &value);
    const Attribute &attribute(int object, Look look) const;     ///< this store's own, or the layout's
    const Attribute &general(const QString &name) const;         ///< of the layout itself: "color", "print.margin.left", "header.height"
    Value look(int object, Look look, long row) const;           ///< worked out for a row
    const LayoutColumn &column(int number) const;
    QString shown(int object, long row) const;                   ///< a field's text through its format, code table or drop-down list
    QString shown(int object, long row, const Value &value) const;

    // Children
    /// A nested report, or the drop-down list of a column, which loads itself when it is first asked for.
    /// One that doesn't exist is an empty store, and what is done to it harms nothing.
    DataStore &child(QAnyStringView name);
    bool hasChild(QAnyStringView name) const;
    const DataStore *report(int object) const;   ///< for the painter; null when the object is no nested report

    // For expressions
    Value field(int field, long row) const override;
    Value argument(int number) const override;
    long firstBeside(long row) const override;
    std::pair<long, long> range(Range range, int level, long row) const override;
    long page() const override;
    long pageCount() const override;
    /// What page(), pageCount() and totals "for page" are from now on; `last` 0 is the last row.
    struct Page { long number = 1, count = 1, first = 1, last = 0; };
    void turnTo(const Page &page) const;
    const Value *remembered(quint64 key, long from) const override;
    void remember(quint64 key, long from, const Value &total) const override;

    /// Names that a layout lacks, expressions that fail: the log and the tests listen here.
    static std::function<void(const QString &fault)> onFault;

protected:
    // What a control does with it
    virtual void rowsChanged() {}                ///< other rows, other order, other layout
    virtual void itemsChanged() {}               ///< something to paint anew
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
