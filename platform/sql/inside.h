#pragma once
#include "sql/cursor.h"
#include <QCache>
#include <QDeadlineTimer>
#include <QHash>
#include <mysql.h>

/// A statement that the server has prepared.
struct Prepared {
    Prepared(MYSQL *server, const QString &statement) : text(statement), handle(mysql_stmt_init(server)) {}
    ~Prepared() { mysql_stmt_close(handle); }
    Prepared(const Prepared &) = delete;
    SqlError error() const;
    QList<ResultColumn> columns() const;
    QString text;
    MYSQL_STMT *handle;
};

/// The program stands still for the server as long as one lives.
class Waiting {
public:
    Waiting();
    ~Waiting();
    static int quiet();                          ///< milliseconds until the user has to be told
    static void tell();                          ///< if it is time
    static void sleep(int milliseconds);
};

/// The server's side of a connection, and the save that is open on it.
struct Connection::Inside {
    // Connection
    bool open();
    void close();
    bool alive() const;                          ///< false too when the server has hung up since the last statement
    bool reopen(const QDeadlineTimer &patience); ///< when it isn't alive; a server that is just starting gets its time
    QDeadlineTimer shortPatience() const;        ///< for one that restarts
    // waiting.cpp
    static int awaitAnswer(int socket, char reads, int timeout);
    static inline QHash<int, Inside *> lines;    ///< open connections by their sockets: the client library tells no more when it waits
    bool serverAnswers() const;                  ///< anybody; it may be busy with this connection's statement

    // Statements: null for a failure. Who has read the result hands it to keep().
    std::unique_ptr<Prepared> execute(const QString &statement, const QList<Value> &values);
    std::unique_ptr<Prepared> attempt(const QString &statement, const QList<Value> &values);   ///< once, and tells nobody
    std::unique_ptr<Prepared> prepare(const QString &statement);
    /// Attempts a statement, and one that changes nothing again where the connection broke.
    std::unique_ptr<Prepared> reach(const QString &statement, const std::function<std::unique_ptr<Prepared>()> &attempt);
    void keep(std::unique_ptr<Prepared> statement);
    bool command(const char *statement);         ///< START TRANSACTION and its like; tells nobody
    void fail(const SqlError &what);

    // Statements that users type: asking.cpp
    void setForQuestions();                      ///< while it is being opened
    bool mayAsk(const QString &statement) const; ///< always, where others than users write the statements
    void giveUp();                               ///< the statement that runs
    static inline Inside *asking = nullptr;      ///< whose statement runs at this moment, if a user typed it
    struct Asking {
        explicit Asking(Inside &connection) : before(std::exchange(asking, connection.data.readOnly ? &connection : nullptr)) {}
        ~Asking() { asking = before; }
        Inside *before;
    };

    // Saves
    struct Bound { QString text; QList<Value> values; };
    void runPart(const std::function<int()> &work);
    Saved runOnce(const std::function<int()> &work, std::exception_ptr &thrown);
    Bound queryFor(const Bound &insert);
    Saved::Outcome findOut(const QDeadlineTimer &patience);
    void tell(bool kept);

    Connection &owner;
    ConnectionData data;
    bool wanted = false;                         ///< a connection that breaks is opened again
    // The many statements of a window don't each wait for the server
    QDeadlineTimer away;                         ///< it was silent
    QDeadlineTimer inVain;                       ///< it hasn't come back in time
    MYSQL *server = nullptr;
    QCache<QString, Prepared> ready{64};         ///< prepared statements that nobody is using
    bool reading = false;                        ///< rows are still coming in
    SqlError error;
    qint64 rows = 0, lastId = 0;

    bool saving = false;
    Saved fate;                                  ///< what has become of the save so far
    QList<Bound> inserts;                        ///< the first of each kind, to look for after a broken commit
    QList<std::function<void(bool)>> calls;      ///< of afterSave()
};

bool isLost(int code);                           ///< the connection broke
