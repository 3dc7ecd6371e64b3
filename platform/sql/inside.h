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

/// Counts the time that the program stands still for the server.
class Waiting {
public:
    Waiting();
    ~Waiting();
    static int quiet();                          ///< milliseconds until the user is told that the program waits
    static void tell();                          ///< tells him when it is time
    static void sleep(int milliseconds);
    static void inVain(qint64 milliseconds);     ///< so long the server was waited for, and didn't come
    static QDeadlineTimer patience(int milliseconds);            ///< what is left of a time that the server usually gets
    static int silence();                        ///< serverPatience, or less once that has been waited in vain
    static int turn();                           ///< another number after each newPatience()
};

/// The server's side of a connection, and the save that is open on it.
struct Connection::Inside {
    // Connection
    bool open();
    void close();
    bool alive() const;                          ///< false, too, when the server has hung up since the last statement
    bool reopen(const QDeadlineTimer &patience); ///< opens a broken connection again; a server that is just starting gets its time
    QDeadlineTimer shortPatience() const;        ///< time for a server that restarts
    // waiting.cpp
    static int awaitAnswer(int socket, char reads, int timeout);
    static inline QHash<int, Inside *> lines;    ///< open connections by their sockets: a waiting client library tells no more
    bool serverAnswers() const;                  ///< whether it answers anybody; it may be busy with this connection's statement

    // Statements: null for a failure. Whoever has read the result hands it to keep().
    std::unique_ptr<Prepared> execute(const QString &statement, const QList<Value> &values);
    std::unique_ptr<Prepared> attempt(const QString &statement, const QList<Value> &values);   ///< tries once, and tells nobody of an error
    std::unique_ptr<Prepared> prepare(const QString &statement);
    /// Tries a statement; one that changes nothing is tried again when the connection broke.
    std::unique_ptr<Prepared> reach(const QString &statement, const std::function<std::unique_ptr<Prepared>()> &attempt);
    void keep(std::unique_ptr<Prepared> statement);
    bool command(const char *statement);         ///< runs START TRANSACTION and its like; tells nobody of an error
    void fail(const SqlError &what);

    // Statements that users type: asking.cpp
    void setForQuestions();                      ///< sets the limits for typed statements, on a new connection
    bool mayAsk(const QString &statement) const; ///< whether a typed statement may run; others always may
    void giveUp();                               ///< stops the running statement
    static inline Inside *asking = nullptr;      ///< connection whose typed statement runs at this moment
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
    bool wanted = false;                         ///< was connected: opened again when it breaks
    // Until when it isn't tried again, since the many statements of a window shall not each wait for the server
    QDeadlineTimer away;                         ///< after it was silent
    QDeadlineTimer inVain;                       ///< after it hasn't come back in time
    int tried = -1;                              ///< the turn in which it was tried last; another one tries it all the same
    MYSQL *server = nullptr;
    QCache<QString, Prepared> ready{64};         ///< prepared statements that nobody is using
    bool reading = false;                        ///< rows are still being read
    SqlError error;
    qint64 rows = 0, lastId = 0;

    bool saving = false;
    Saved fate;                                  ///< outcome of the open save so far
    QList<Bound> inserts;                        ///< the first INSERT of each kind, to look for after a broken commit
    QList<std::function<void(bool)>> calls;      ///< functions from afterSave()
};

bool isLost(int code);                           ///< whether an error means that the connection broke
