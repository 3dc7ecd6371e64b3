#pragma once
#include "datawindow/cells.h"
#include "datawindow/datastore.h"
#include "datawindow/failing.h"
#include <map>

/// What update() has to write. It is copied before each one, so that it can come back when the save around it is undone.
struct Marks {
    struct Column {
        std::vector<bool> changed;               ///< by place
        QHash<int, Cells::Packed> originals;     ///< cells of stored rows as the database has them
    };
    std::vector<RowStatus> rows;                 ///< by place
    std::vector<Column> columns;
    std::vector<int> deleted;
};

/// Names the store that is at work, for the log: exists while something may fail.
class Work {
public:
    explicit Work(const QString &layout, long row = 0) : before(std::exchange(now, {layout, row})) {}
    ~Work() { now = before; }
    Work(const Work &) = delete;
    static inline Failing now;
    static inline Failing last;                  ///< store that failed in a save, which tells of it when it has ended
private:
    const Failing before;
};

/// The rows of a store. They lie in the cells in the order in which they arrived, each at its place, from 0. Lists of places say which rows
/// are shown, and in which order.
struct DataStore::Inside {
    DataStore &store;
    Layout::Ptr layout;
    bool unread = false; ///< the layout that was asked for can't be read: without columns nothing is retrieved or written
    QList<LayoutColumn> columns;                 ///< the layout's, with this store's own changes
    Connection *connection = &sqlca;
    QList<Value> arguments;
    std::optional<Where> asked;                  ///< condition of the last retrieval; nothing before the first

    QHash<int, std::function<Value(const Value &)>> writtenAs;   ///< functions of writeAs(), by column

    std::vector<Cells> cells;
    Marks marks;
    std::vector<int> order;                      ///< all rows but the deleted ones
    std::vector<int> shown, hidden;              ///< places of `order`, parted by the filter
    std::vector<bool> selected;
    long current = 0;

    QString filterText, sortText;
    Expression filter;

    void use(Layout::Ptr layout);                ///< takes another layout, and forgets everything about the one before
    QString kept(const std::exception &error);
    void clear();                                ///< drops the rows
    bool select(const Where &where);
    void fill(class Cursor &rows);
    void present();                              ///< shows the rows that have been read
    bool replace(Inside &before, const QList<Value> &arguments, const Where &where);     ///< `before` gets the rows there were
    void keepAdded(const Inside &before);        ///< copies the rows that scripts had added, above or below those that were read
    int add();                                   ///< makes an empty row that is in no list yet, and answers its place
    int place(long row, Buffer buffer) const;    ///< -1 for a row that isn't there
    const std::vector<int> &list(Buffer buffer) const {
        if (buffer == Buffer::Shown) return shown;
        return buffer == Buffer::Filtered ? hidden : marks.deleted;
    }
    int column(QAnyStringView name) const;       ///< number of a column or computed field; -1, and a fault, for an unknown name
    bool put(int place, int column, const Value &value);
    std::vector<int>::iterator inOrder(long row);
    std::vector<int> take(long first, long last);                ///< takes these rows out of the list of those shown
    void insert(const std::vector<int> &places, long before);
    void copy(const std::vector<int> &rows, Inside &target, long before, By by) const;
    int currentPlace() const { return current ? shown[current - 1] : -1; }
    /// Keeps the current row after rows have come, gone or changed their order; when it is gone, `otherwise` becomes the current one.
    void moved(int wasCurrent, long otherwise);
    class Search;
    void applyFilter();
    struct SortBy { Expression value; int column; bool down; };  ///< column -1: a value that is worked out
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
    bool followsRow = false;                     ///< a computed field asks for the current row
    std::map<int, std::vector<long>> groupStarts;                ///< by level: the first row of each group
    const std::vector<long> &startsOf(int level);
    std::map<int, QHash<QString, long>> rowsByText;              ///< by field: the first row with each text
    long rowHolding(int field, const QString &text);             ///< 0 when there is none
    Page page;                                   ///< the page that is being painted

    // Attributes of this store, over those of the shared layout
    std::map<std::pair<int, Look>, Attribute> looks;
    QHash<QString, Attribute> general;
    bool changeGeneral(const QString &path, const Value &value);
    bool changeLook(int object, Look look, const Value &value);

    std::map<QString, std::unique_ptr<DataStore>> children;
    bool hasList(int object) const;
    std::optional<QString> listed(int object, const QString &stored);
    DataStore *child(int object);
    /// Retrieves the nested reports. Answers the rows of the first one, since a document exists when that has some; nothing without
    /// reports.
    std::optional<long> retrieveReports();

    /// Changes whenever all rows go: those who wait for the end of a save see by it whether their rows are still there.
    std::shared_ptr<const qint64> generation;
};

void fault(const QString &what);
/// The value in the form of the column; nothing when the column can't hold it.
std::optional<Value> fitting(const LayoutColumn &column, const Value &value);
