#pragma once
#include "sql/connection.h"
#include <QCache>
#include <mysql.h>

/// A statement that the server has prepared.
struct Prepared {
    Prepared(MYSQL *server, const QString &text) : text(text), handle(mysql_stmt_init(server)) {}
    ~Prepared() { mysql_stmt_close(handle); }
    Prepared(const Prepared &) = delete;
    QString text;
    MYSQL_STMT *handle;
};

/// The server's side of a connection, and the save that is open on it.
struct Connection::Inside {
    explicit Inside(Connection &owner) : owner(owner) {}

    bool open();
    void close();
    bool alive() const;                          ///< false too when the server has hung up since the last statement

    /// Runs a statement; null when it failed. Who has read its result gives it back with keep().
    std::unique_ptr<Prepared> execute(const QString &statement, const QList<Value> &values);
    std::unique_ptr<Prepared> prepare(const QString &statement);
    void keep(std::unique_ptr<Prepared> statement);
    bool command(const char *statement);         ///< START TRANSACTION and its like; tells nobody of a failure
    void fail(const SqlError &what);

    Connection &owner;
    ConnectionData data;
    bool wanted = false;                         ///< a connection that breaks is opened again
    MYSQL *server = nullptr;
    QCache<QString, Prepared> ready{64};         ///< prepared statements that nobody is using
    SqlError error;
    qint64 rows = 0, lastId = 0;

    // The save that is open
    struct Insert { QString statement; QList<Value> values; };
    bool rowIsThere(const Insert &insert, bool &known);
    SqlStatus wasKept();
    bool saving = false;
    Saved fate;                                  ///< what has become of it so far
    QList<Insert> inserts;                       ///< one of each kind, to look for after a broken commit
    QList<std::function<void(bool)>> calls;      ///< of afterSave()
};

bool isLost(int code);                           ///< the connection broke
bool isRerun(int code);                          ///< the same work may well succeed when it runs again
bool isRead(const QString &statement);           ///< changes nothing, so that it may run twice
