#pragma once
#include "datawindow/cells.h"
#include "datawindow/datastore.h"
#include "datawindow/failing.h"
#include <map>

/// What an update has to write. It is copied before each one, so that it can come back when the save around it is undone.
struct Marks {
    struct Column {
        std::vector<bool> changed;               ///< by place
        QHash<int, Cells::Packed> originals;     ///< cells of stored rows as the database has them
    };
    std::vector<RowStatus> rows;                 ///< by place
    std::vector<Column> columns;
    std::vector<int> deleted;
};

/// Stands while a store does what may fail, so that the log can say where.
class Work {
public:
    explicit Work(const QString &layout, long row = 0) : before(std::exchange(now, {layout, row})) {}
    ~Work() { now = before; }
    Work(const Work &) = delete;
    static inline Failing now;
    static inline Failing last;                  ///< what couldn't be written: a save tells of it when it has ended
private:
    const Failing before;
};

/// Rows lie in the cells where they arrived: their place, from 0. Which are shown, and in which order, say lists of places.
struct DataStore::Inside {
    DataStore &store;
    Layout::Ptr layout;
    bool unread = false;                         ///< the one that was asked for: without its columns nothing is read or written
    QList<LayoutColumn> columns;                 ///< the layout's, with this store's own changes
    Connection *connection = &sqlca;
    QList<Value> arguments;

    QHash<int, std::function<Value(const Value &)>> writtenAs;   ///< by column

    std::vector<Cells> cells;
    Marks marks;
    std::vector<int> order;                      ///< all rows but the deleted ones
    std::vector<int> shown, hidden;              ///< what the filter makes of them
    std::vector<bool> selected;
    long current = 0;

    QString filterText, sortText;
    Expression filter;

    void use(Layout::Ptr layout);                ///< and forget everything about the one before
    QString kept(const std::exception &error);
    void clear();                                ///< the rows
    bool select(const Where &where);
    void fill(class Cursor &rows);
    int add();                                   ///< an empty row, in no list yet: its place
    int place(long row, Buffer buffer) const;    ///< -1 when there is none
    const std::vector<int> &list(Buffer buffer) const {
        return buffer == Buffer::Shown ? shown : buffer == Buffer::Filtered ? hidden : marks.deleted;
    }
    int column(QAnyStringView name) const;       ///< -1, and a fault, when there is none; computed fields too
    bool put(int place, int column, const Value &value);
    std::vector<int>::iterator inOrder(long row);
    std::vector<int> take(long first, long last);                ///< out of what is shown
    void insert(const std::vector<int> &places, long before);
    void copy(const std::vector<int> &rows, Inside &target, long before, By by) const;
    int currentPlace() const { return current ? shown[current - 1] : -1; }
    /// Rows have come, gone or changed their order: the current one stays so, or else this one becomes it.
    void moved(int wasCurrent, long otherwise);
    class Search;
    void applyFilter();
    struct SortBy { Expression value; int column; bool down; };  ///< column -1: worked out
    std::vector<SortBy> sort;
    static std::vector<SortBy> sortBy(const QString &text, const Layout &layout);
    void arrangeBy(const SortBy &by);
    void applySort();

    void fault(const QString &what, long row = 0) const;

    // Status and update
    bool isWritten(int place) const { return marks.rows[place] == RowStatus::NewChanged || marks.rows[place] == RowStatus::Changed; }
    bool isStored(int place) const { return marks.rows[place] == RowStatus::Clean || marks.rows[place] == RowStatus::Changed; }
    void setStatus(int place, RowStatus status);
    bool runByKey(int place, const QString &change, QList<Value> values);
    bool writeRow(int place, std::vector<int> &written);
    bool writeRows();
    void giveBack(const Marks &before);

    // Worked out when asked for, and kept until something changes
    void touch() { totals.clear(); groupStarts.clear(); rowsByText.clear(); }
    std::map<std::pair<quint64, long>, Value> totals;
    bool followsRow = false;                     ///< a computed field looks at the current row
    std::map<int, std::vector<long>> groupStarts;                ///< by level: first row of each group
    const std::vector<long> &startsOf(int level);
    std::map<int, QHash<QString, long>> rowsByText;              ///< by field: the first row that holds a text
    long rowHolding(int field, const QString &text);             ///< 0 when there is none
    Page page;                                   ///< that is being painted

    // What this store has of its own over the shared layout
    std::map<std::pair<int, Look>, Attribute> looks;
    QHash<QString, Attribute> general;
    bool changeGeneral(const QString &path, const Value &value);
    bool changeLook(int object, Look look, const Value &value);

    std::map<QString, std::unique_ptr<DataStore>> children;
    bool hasList(int object) const;
    std::optional<QString> listed(int object, const QString &stored);
    DataStore *child(int object);
    /// The rows of the first one, since a document exists when that has some; nothing without reports.
    std::optional<long> retrieveReports();

    /// Another one each time that all rows go: who waits for the end of a save looks whether the rows it knew are still these.
    std::shared_ptr<const qint64> generation;
};

void fault(const QString &what);
/// The value as the column holds it; nothing when it holds no such value.
std::optional<Value> fitting(const LayoutColumn &column, const Value &value);
