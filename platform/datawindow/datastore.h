#pragma once
#include "datawindow/layout.h"
#include "sql/connection.h"
#include "sql/where.h"

enum class Buffer : unsigned char { Shown, Filtered, Deleted };

/// What an update does with a row: nothing, INSERT of the changed columns, UPDATE of them by key, nothing.
enum class RowStatus : unsigned char { New, NewChanged, Changed, Clean };

class DataStore;

/// A row at hand: [] reads, set() writes.
///     Row linea = lineas.row(fila);
///     linea.set("art_pk", art).set("vendet_cant", cantidad);
class Row {
public:
    Row(DataStore &store, long number) : store(store), number(number) {}
    Value operator[](QAnyStringView column) const;
    Row &set(QAnyStringView column, const Value &value);
private:
    DataStore &store;
    long number;
};

/// Rows of a layout: retrieved, changed, filtered, sorted, printed and written back. Rows count from 1.
/// A row or column that isn't there is quiet for the user (null, or -1); it is logged, and fails a test.
class DataStore : public Rows {
public:
    explicit DataStore(const QString &layout = {});
    ~DataStore() override;
    DataStore(const DataStore &) = delete;

    // Layout and connection
    bool setLayout(const QString &name);         ///< any letter case; drops rows, filter, changed attributes and connection, also for the same name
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
    bool setSelect(const QString &statement);
    const QList<Value> &arguments() const;

    // Items
    Value item(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    Value original(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;   ///< as retrieved
    /// Raises no event, marks the column changed even when the value is equal. A number is rounded to the column's places, a text that is
    /// no number changes nothing in a number column, one longer than its column is refused.
    bool setItem(long row, QAnyStringView column, const Value &value);
    Row row(long number) { return {*this, number}; }
    Value value(QAnyStringView name) const;      ///< a total, whatever the row

    // Rows
    long rowCount() const override;
    long filteredCount() const;
    long deletedCount() const;
    long insertRow(long before = 0);             ///< 0 appends; gives the row's number
    virtual bool deleteRow(long row);            ///< it waits in the delete buffer
    enum class By { Position, Name };
    long copyRows(long first, long last, DataStore &target, long before = 0, By by = By::Position) const;
    long moveRows(long first, long last, DataStore &target, long before = 0);
    long deleteRows(long first, long last);
    long importText(const QString &tabSeparated);
    long currentRow() const override;
    virtual bool setRow(long row);
    void selectRow(long row, bool on);           ///< 0: all of them
    bool isSelected(long row) const;
    long nextSelected(long after) const;         ///< 0 when there is none

    // Status and update
    RowStatus status(long row, Buffer buffer = Buffer::Shown) const;
    bool changed(long row, QAnyStringView column, Buffer buffer = Buffer::Shown) const;
    void setStatus(long row, RowStatus status, Buffer buffer = Buffer::Shown);
    void setChanged(long row, QAnyStringView column, bool on, Buffer buffer = Buffer::Shown);
    long changedCount() const;                   ///< rows that an update would write, hidden and deleted ones included
    long nextChanged(long after, Buffer buffer = Buffer::Shown) const;
    virtual bool acceptText() { return true; }   ///< of a control: the text being typed
    /// Deletions first, then changes and insertions in row order; all or nothing. Rows are clean once the save around it is kept.
    bool update();
    void resetUpdate();                          ///< all rows clean, nothing written

    // Filter, sort, find
    bool setFilter(const QString &expression);   ///< "" shows all; stays for later retrievals. Rows set aside keep their edits, and update writes them
    bool filter();                               ///< again, after changes
    QString filterText() const;
    bool setSort(const QString &columns);        ///< "col A, #2 D, long(ref) A"
    bool sort();
    QString sortText() const;
    /// The first row that holds, 0 for none, below 0 for a broken expression; nothing for a null one. `to` 0 is the last row.
    std::optional<long> find(const QString &expression, long from = 1, long to = 0) const;

    // Attributes by path: "DataWindow.Color", "empresa.text", "#3.visible", "dw_1.object.compute_3.visible"
    Value get(const QString &path) const;
    bool set(const QString &path, const Value &value);           ///< a missing object changes nothing and harms nothing
    QString modify(const QString &assignments);                  ///< text form: "a.visible='0' b.text=\"x\""; "" or what is wrong
    Attribute attribute(int object, Look look) const;            ///< the layout's, or this store's own
    Value look(int object, Look look, long row) const;           ///< worked out for a row
    Attribute general(const QString &name) const;

    // Children
    /// A nested report, or the drop-down list of a column; null when there is none. A list loads itself when it is first asked for.
    DataStore *child(QAnyStringView name);

    // For expressions
    Value field(int field, long row) const override;
    Value argument(int number) const override;
    std::pair<long, long> range(Range range, int level, long row) const override;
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
    virtual void databaseError(const SqlError &error, Buffer buffer, long row) { Q_UNUSED(error) Q_UNUSED(buffer) Q_UNUSED(row) }

private:
    struct Inside;
    std::unique_ptr<Inside> in;
};
