#pragma once
#include "values/value.h"
#include <QList>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>

/// What the server said, for the log and for those who tell the user.
struct SqlError {
    int code = 0;                                ///< the server's or the client library's number; 0 none
    QString text, statement;
    bool unsure = false;                         ///< a save broke off in its commit: nobody knows whether it was kept
    explicit operator bool() const { return code != 0; }
};

/// Where a connection leads. Ini files hold it as "DATABASE=x;UID=x;PWD=x;SERVER=x;PORT=x;"; SERVER may be the path of a socket.
struct ConnectionData {
    QString database, user, password, server;
    int port = 0;
    bool readOnly = false;                       ///< for statements that users type
    static ConnectionData parse(const QString &parameters);
};

/// How a statement ended, with the numbers that the shop's functions hand on.
enum SqlStatus : int { SqlDone = 0, SqlNone = 100, SqlFailed = -1 };

/// What became of a save.
struct Saved {
    enum Outcome { Kept, Refused, Failed, Unknown } outcome = Kept;   ///< Unknown: the connection broke in the middle of the commit
    int why = 0;                                 ///< what the work gave as its reason to refuse, a text id as a rule
    SqlError error;
    explicit operator bool() const { return outcome == Kept; }
};

class Connection;
struct ResultColumn;

/// One row found, or none: `sqlca.select("SELECT art_desc, art_pvp FROM articulos WHERE art_pk = ?", art).into(desc, pvp)`.
/// No row, or an error, leaves the variables as they are; NULL makes them null (a plain number 0, a QString "").
class [[nodiscard]] Selected {
public:
    template <class... T> SqlStatus into(T &...variables) const {
        if (is != SqlDone || !enough(sizeof...(T))) return is == SqlDone ? SqlFailed : is;
        int n = 0;
        (take(variables, row.at(n++)), ...);
        return SqlDone;
    }
    SqlStatus status() const { return is; }
    const Value &operator[](int column) const { return row.at(column); }
    int columns() const { return int(row.size()); }
private:
    friend class Connection;
    bool enough(size_t wanted) const;            ///< logs a statement that gives fewer columns than it has variables
    static void take(Value &to, const Value &from) { to = from; }
    static void take(Decimal &to, const Value &from) { to = from.number(); }
    static void take(QString &to, const Value &from) { to = from.text(); }
    static void take(QDate &to, const Value &from) { to = from.date(); }
    static void take(QTime &to, const Value &from) { to = from.time(); }
    static void take(QDateTime &to, const Value &from) { to = from.dateTime(); }
    static void take(QByteArray &to, const Value &from) { to = from.bytes(); }
    template <std::integral T> static void take(T &to, const Value &from) { to = T(from.toLong()); }
    SqlStatus is = SqlNone;
    QList<Value> row;
    const Connection *connection = nullptr;
    QString statement;
};

/// A connection to a shop's database. Values are always bound, never written into the statement.
/// Each statement commits by itself; what belongs together stands in one save().
class Connection {
public:
    Connection();
    ~Connection();
    Connection(const Connection &) = delete;

    bool connect(const ConnectionData &data);
    void disconnect();                           ///< an open save is undone
    bool connected() const;
    const ConnectionData &data() const;

    /// INSERT, UPDATE, DELETE and everything else without rows. Meeting no row is SqlDone too: ask rows().
    template <class... V> SqlStatus exec(const QString &statement, const V &...values) { return run(statement, {Value(values)...}); }
    SqlStatus run(const QString &statement, const QList<Value> &values);
    qint64 rows() const;                         ///< rows that the last exec() met
    qint64 lastInsertId() const;

    /// The first row of a SELECT.
    template <class... V> Selected select(const QString &statement, const V &...values) { return first(statement, {Value(values)...}); }
    Selected first(const QString &statement, const QList<Value> &values);
    /// The first column of the first row; null when there is none.
    template <class... V> Value value(const QString &statement, const V &...values) {
        auto r = select(statement, values...);
        return r.status() == SqlDone ? r[0] : Value();
    }

    /// The columns that a SELECT gives, without running it; none when it is wrong. With sql/cursor.h.
    QList<ResultColumn> describe(const QString &statement);

    const SqlError &error() const;               ///< of the last statement
    /// Counts as a failed statement what only the caller knows to be one: an UPDATE of a row that is gone.
    void fail(const SqlError &why);

    /// One transaction: everything the work writes is kept, or nothing. The work returns nothing, or an int that is 0 to keep
    /// and otherwise its reason to undo. One failed statement fails the whole save, whether the work looks at it or not.
    /// After a deadlock the work runs again, so it changes only the database and what it can set anew.
    /// A save inside a save is part of it.
    template <class Work> Saved save(Work work) {
        if constexpr (std::is_void_v<std::invoke_result_t<Work &>>) return transact([&] { work(); return 0; });
        else return transact([&] { return int(work()); });
    }
    bool saving() const;                         ///< true while the work of a save() runs
    static bool anySaving();                     ///< on any connection: dialogs, prints and timers wait

    /// Runs when the save that is open now has been kept, or undone; at once, as kept, when none is open.
    void afterSave(std::function<void(bool kept)> call);

    /// Every failed statement of every connection comes here once; the shop's log sets it.
    static std::function<void(const Connection &, const SqlError &)> onError;

private:
    friend class Cursor;
    struct Inside;
    Saved transact(const std::function<int()> &work);
    std::unique_ptr<Inside> in;
};

/// The shop's database. Data stores use it unless they are bound to another one.
extern Connection sqlca;
