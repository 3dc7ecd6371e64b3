#pragma once
#include "values/value.h"
#include <QList>
#include <functional>
#include <memory>
#include <tuple>
#include <type_traits>

/// An error of the server or of the line to it, for the log and for those who tell the user.
struct SqlError {
    int code = 0;                                ///< number from the server or the client library; 0: no error
    QString text, statement;
    bool unsure = false;                         ///< a save broke off in its commit: nobody knows whether it was kept
    explicit operator bool() const { return code != 0; }
};

/// The server that runs for this installation alone, as ini files name it: the socket in its folder.
inline const QString ownServer = "data/socket";

/// The address of a database. Ini files hold it as "DATABASE=x;UID=x;PWD=x;SERVER=x;PORT=x;"; SERVER may be the path of a socket.
/// On its own server the user is always whoever runs the program, since that one knows people by their login names.
struct ConnectionData {
    QString database, user, password, server;
    int port = 0;
    bool readOnly = false;                       ///< a connection for statements that users type
    static ConnectionData parse(const QString &parameters);
};

/// The end of a statement, in the numbers that the shop's functions hand on.
enum SqlStatus : int { SqlDone = 0, SqlNone = 100, SqlFailed = -1 };

/// The outcome of a save.
struct Saved {
    enum Outcome { Kept, Refused, Failed, Unknown } outcome = Kept;   ///< Unknown: the connection broke in the middle of the commit
    int why = 0;                                 ///< the reason to refuse that the work gave, as a rule the number of a text
    SqlError error;
    explicit operator bool() const { return outcome == Kept; }
};

class Connection;
struct ResultColumn;

/// The row that a SELECT has found, or none: `sqlca.select("SELECT art_desc, art_pvp FROM articulos WHERE art_pk = ?", art).into(desc,
/// pvp)`. Without a row, or after an error, the variables stay as they are; NULL makes them null (a plain number 0, a QString "").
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
    bool enough(size_t wanted) const; ///< false, and an entry in the log, when the statement gives fewer columns than there are variables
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

    /// Runs an INSERT, UPDATE, DELETE or anything else without rows. It is SqlDone, too, when no row was met: ask rows().
    template <class... V> SqlStatus exec(const QString &statement, const V &...values) { return run(statement, {Value(values)...}); }
    SqlStatus run(const QString &statement, const QList<Value> &values);
    qint64 rows() const;                         ///< rows that the last exec() met
    qint64 lastInsertId() const;

    /// The first row of a SELECT.
    template <class... V> Selected select(const QString &statement, const V &...values) { return first(statement, {Value(values)...}); }
    Selected first(const QString &statement, const QList<Value> &values);
    /// The first column of the first row of a SELECT; null when there is no row.
    template <class... V> Value value(const QString &statement, const V &...values) {
        auto r = select(statement, values...);
        return r.status() == SqlDone ? r[0] : Value();
    }

    /// The columns that a SELECT would give, without running it; none when it is wrong. Needs sql/cursor.h.
    QList<ResultColumn> describe(const QString &statement);

    const SqlError &error() const;               ///< error of the last statement
    /// Lets a statement fail that only the caller knows to have failed: an UPDATE of a row that is gone.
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
    static bool anySaving();                     ///< the same for all connections: dialogs, prints and timers wait meanwhile

    /// Calls a function when the save that is open now has been kept, or undone; at once, as kept, when none is open.
    void afterSave(std::function<void(bool kept)> call);

    /// Hears of every failed statement of every connection, once; the shop's log sets it.
    static std::function<void(const Connection &, const SqlError &)> onError;

private:
    friend class Cursor;
    struct Inside;
    Saved transact(const std::function<int()> &work);
    std::unique_ptr<Inside> in;
};

/// The shop's database. Data stores use it unless they are bound to another one.
extern Connection sqlca;
