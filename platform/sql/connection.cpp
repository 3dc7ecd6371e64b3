/*
 * Runs statements on a MariaDB server and hides short breaks of the line. run() passes a statement
 * to execute(), which refuses what must not run now; reach() then sees to a living connection and
 * calls attempt(), once more if a read may be repeated. attempt() prepares and binds, and run()
 * gives the statement back with keep() for its next use. Errors end in fail(), which either marks
 * the running save as failed or tells onError. Within a save nothing is reconnected, because its
 * transaction would be gone.
 */
#include "sql/connection.h"
#include "sql/inside.h"
#include "sql/statement.h"
#include "sql/waiting.h"
#include <QElapsedTimer>
#include <QRegularExpression>
#include <QThread>
#include <errmsg.h>
#include <fcntl.h>
#include <mysqld_error.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <pwd.h>
#include <sys/socket.h>
#include <unistd.h>

using namespace std::chrono_literals;

Connection sqlca;
std::function<void(const Connection &, const SqlError &)> Connection::onError;

/// The text between a key and the next ";", or the end.
static QString entry(const QString &parameters, const QString &key) {
    // The key includes its "=": in "DATABASE=shop;UID=till" the key "UID=" gives "till". It is
    // matched with its case, at its first occurrence, and a missing key gives "".
    const qsizetype at = parameters.indexOf(key);
    return at < 0 ? QString("") : parameters.mid(at + key.size()).section(';', 0, 0).trimmed();
}

ConnectionData ConnectionData::parse(const QString &parameters) {
    // Cuts everything up to the opening quote, and the last quote with what follows it:
    // "x,ConnectString='UID=till',y" leaves "UID=till".
    static const QRegularExpression quotes("^.*ConnectString='|'[^']*$");        // quotes round the entries, as in older files
    const QString entries = parameters.contains("ConnectString='") ? QString(parameters).remove(quotes) : parameters;
    // The order is that of the fields in ConnectionData. Without a PORT entry the number is 0,
    // which the client library takes as its default port.
    ConnectionData data {entry(entries, "DATABASE="), entry(entries, "UID="), entry(entries, "PWD="), entry(entries, "SERVER="),
                         entry(entries, "PORT=").toInt()};
    if (data.server != ownServer) return data;
    // On the own server the user is the account under which the program runs, whatever UID says.
    if (const passwd *me = getpwuid(geteuid())) data.user = QString::fromLocal8Bit(me->pw_name);
    return data;
}

// Two codes come from the client library and two from the server, which may have ended the
// connection itself. Other errors leave the line usable.
bool isLost(int code) {
    return code == CR_SERVER_GONE_ERROR || code == CR_SERVER_LOST || code == ER_CONNECTION_KILLED || code == ER_SERVER_SHUTDOWN;
}

/// Whether a statement changes nothing, so that it may run twice.
static bool isRead(const QString &statement) {
    // Goes by the first word alone; "(" is there for queries that begin with a bracket.
    const Token word = firstWord(statement);
    return word.is("select") || word.is("show") || word.is("desc") || word.is("describe") || word.is("with") || word.is("(");
}

// Inside a save only these and reads are let through: others, such as ALTER TABLE, would commit
// the transaction without being asked.
static bool changesRows(const QString &statement) {
    const Token word = firstWord(statement);
    return word.is("insert") || word.is("update") || word.is("delete") || word.is("replace");
}

// The server

/// Lets the system notice a broken line: a pulled cable says nothing, and it would wait a quarter of an hour for the server's answer.
static void noticeDeadLine(int socket) {
    // Probes start after 5 seconds of silence and repeat every 5 seconds, and data or probes
    // without an answer for 20000 ms end the connection. A local socket knows no TCP options;
    // those calls then fail, and nothing depends on them.
    const int on = 1, seconds = 5, atMost = 20000;
    setsockopt(socket, SOL_SOCKET, SO_KEEPALIVE, &on, sizeof on);
    setsockopt(socket, IPPROTO_TCP, TCP_KEEPIDLE, &seconds, sizeof seconds);
    setsockopt(socket, IPPROTO_TCP, TCP_KEEPINTVL, &seconds, sizeof seconds);
    setsockopt(socket, IPPROTO_TCP, TCP_USER_TIMEOUT, &atMost, sizeof atMost);
}

bool Connection::Inside::open() {
    // Prepared statements belong to the old connection and must go with it.
    close();
    server = mysql_init(nullptr);
    // serverPatience is in milliseconds, but the library takes whole seconds.
    const unsigned seconds = unsigned(serverPatience) / 1000;
    mysql_options(server, MYSQL_OPT_CONNECT_TIMEOUT, &seconds);
    mysql_options(server, MYSQL_SET_CHARSET_NAME, "utf8mb4");
    // A till that was switched off in the middle of a save must not lock the others out for long. Sums that a list joins are worked out
    // once: by its own choice the server would do so anew for each row, and take a minute where ten years of sales lie.
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION autocommit = 1, innodb_lock_wait_timeout = 5, idle_transaction_timeout = 30,"
                                              " optimizer_switch = 'split_materialized=off',"
                                              " sql_mode = 'IGNORE_SPACE,STRICT_TRANS_TABLES,NO_ENGINE_SUBSTITUTION'");
    // Each statement sees what others have committed by then, even in the middle of a transaction.
    // Init commands run in the order in which they are added, on every new connection.
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION TRANSACTION ISOLATION LEVEL READ COMMITTED");
    mysql_options(server, MARIADB_OPT_IO_WAIT, reinterpret_cast<const void *>(&awaitAnswer));
    if (data.readOnly) setForQuestions();
    // A server with a slash in it is the path of a local socket; the host is then passed as null.
    const bool socket = data.server.contains('/');
    const QByteArray host = data.server.toUtf8();
    const QByteArray user = data.user.toUtf8();
    const QByteArray password = data.password.toUtf8();
    const QByteArray database = data.database.toUtf8();
    // CLIENT_FOUND_ROWS makes the server count the rows that an update matches, not those it
    // changes. Writing the same value into one row again reports 1, not 0, and rows() passes that
    // on.
    if (mysql_real_connect(server, socket ? nullptr : host.constData(), user.constData(), password.constData(), database.constData(),
                           unsigned(data.port), socket ? host.constData() : nullptr, CLIENT_FOUND_ROWS)) {
        noticeDeadLine(mysql_get_socket(server));
        fcntl(mysql_get_socket(server), F_SETFD, FD_CLOEXEC);    // a browser that the program opens must not keep the line
        lines.insert(mysql_get_socket(server), this);
        return true;
    }
    // Taken over before close(), which frees the handle that holds the message.
    error = {int(mysql_errno(server)), QString::fromUtf8(mysql_error(server)), {}};
    close();
    return false;
}

// The statements go while their connection still exists. The entry in `lines` goes before the
// socket is closed, because the system may give the same number to the next connection. It may be
// called again at any time: without a server there is nothing left to close.
void Connection::Inside::close() {
    ready.clear();
    lines.removeIf([this](const auto &line) { return line.value() == this; });
    if (server) mysql_close(server);
    server = nullptr;
}

bool Connection::Inside::alive() const {
    // Between two statements the server says nothing: something to read means that it has hung up.
    pollfd socket{server ? mysql_get_socket(server) : -1, POLLIN, 0};
    // poll() skips a negative descriptor and returns 0 as if all were quiet, so the descriptor
    // needs a test of its own. The timeout of 0 makes this a look, not a wait.
    return socket.fd >= 0 && poll(&socket, 1, 0) == 0;
}

// Tries to connect until it succeeds or `patience` has run out, and at least once if no recent
// failure speaks against it. A connection that isn't `wanted` isn't brought back at all. On
// failure `error` tells why, and `inVain` makes the calls of the next 30 seconds give up sooner.
bool Connection::Inside::reopen(const QDeadlineTimer &patience) {
    const Waiting now;
    QElapsedTimer began;
    began.start();
    while (!alive()) {
        if (!wanted) error = {CR_SERVER_GONE_ERROR, "not connected", {}};
        // True when there is no time left to wait and the last failed try still keeps others off.
        // One more try is then allowed, but only if none was made in this turn.
        const bool early = patience.hasExpired() && !away.hasExpired();
        if (!wanted || (early && tried == Waiting::turn())) return false;
        if (early) Waiting::inVain(serverPatience);              // a moment shows whether it is back
        tried = Waiting::turn();
        // With a silence of a quarter of serverPatience the factor is 4: a try that failed after 1
        // second keeps further ones off for 4 seconds.
        const int shortened = serverPatience / Waiting::silence();           // a short try keeps the others off for as long as a whole one
        QElapsedTimer waited;
        waited.start();
        if (open()) {
            inVain = {};
            newPatience();
            return true;
        }
        away.setRemainingTime(waited.elapsed() * shortened);
        // Tested after the try, not before, so that even a deadline already past allows one.
        if (patience.hasExpired()) {
            inVain = QDeadlineTimer(30s);
            Waiting::inVain(began.elapsed());
            return false;
        }
        Waiting::sleep(100);
    }
    return true;
}

// Normally up to 4000 ms. For 30 seconds after a vain wait it is a timer that has already expired,
// so that a row of statements doesn't wait the full time again and again.
QDeadlineTimer Connection::Inside::shortPatience() const { return inVain.hasExpired() ? Waiting::patience(4000) : QDeadlineTimer(); }

void Connection::Inside::fail(const SqlError &what) {
    error = what;
    // Within a save the error goes into `fate`, where execute() finds it and refuses the rest of
    // the work. onError isn't called then.
    if (saving) fate = {Saved::Failed, 0, what};                     // the save tells when it has ended: it may run again and succeed
    else if (onError && !data.readOnly) onError(owner, what);        // the user who has typed the statement sees the error himself
}

// Sends a plain statement without values. It neither reconnects nor calls fail(): the caller has
// to look at the result.
bool Connection::Inside::command(const char *statement) {
    error = {};
    if (mysql_query(server, statement) == 0) return true;
    error = {int(mysql_errno(server)), QString::fromUtf8(mysql_error(server)), statement};
    return false;
}

// Statements

/// A value in the form that the client library sends, kept until the statement has run.
struct Parameter {
    // The bound buffers point into this object, so it may neither move nor go before the statement
    // has run.
    qint64 whole = 0;
    QByteArray text;
    MYSQL_TIME moment{};
};

// Expects `bound` to be zeroed, since it fills in only the fields that the type needs.
static void bind(MYSQL_BIND &bound, Parameter &parameter, const Value &value) {
    const auto asText = [&](enum_field_types type, const QByteArray &text) {
        parameter.text = text;
        bound.buffer_type = type;
        bound.buffer = parameter.text.data();
        bound.buffer_length = ulong(parameter.text.size());
    };
    if (value.isNull()) {
        bound.buffer_type = MYSQL_TYPE_NULL;
    } else if (value.isNumber()) {
        parameter.whole = value.toLong();
        // Whole numbers go as integers. For 2.5, `whole` is 2 and differs from the value, so it is
        // sent as the decimal text "2.5" and loses nothing to rounding.
        if (value != Value(parameter.whole)) return asText(MYSQL_TYPE_NEWDECIMAL, value.text().toLatin1());
        bound.buffer_type = MYSQL_TYPE_LONGLONG;
        bound.buffer = &parameter.whole;
    } else if (value.isMoment()) {
        const QDate date = value.date();
        const QTime time = value.time();
        // A missing half is sent as zeros, and the type says which half counts: a date alone goes
        // as DATE, a time alone as TIME, both as DATETIME. Fractions of a second aren't sent.
        parameter.moment.year = date.isValid() ? uint(date.year()) : 0;
        parameter.moment.month = date.isValid() ? uint(date.month()) : 0;
        parameter.moment.day = date.isValid() ? uint(date.day()) : 0;
        parameter.moment.hour = time.isValid() ? uint(time.hour()) : 0;
        parameter.moment.minute = time.isValid() ? uint(time.minute()) : 0;
        parameter.moment.second = time.isValid() ? uint(time.second()) : 0;
        if (!time.isValid()) {
            parameter.moment.time_type = MYSQL_TIMESTAMP_DATE;
            bound.buffer_type = MYSQL_TYPE_DATE;
        } else {
            parameter.moment.time_type = date.isValid() ? MYSQL_TIMESTAMP_DATETIME : MYSQL_TIMESTAMP_TIME;
            bound.buffer_type = date.isValid() ? MYSQL_TYPE_DATETIME : MYSQL_TYPE_TIME;
        }
        bound.buffer = &parameter.moment;
    } else {
        asText(value.isBytes() ? MYSQL_TYPE_BLOB : MYSQL_TYPE_STRING, value.bytes());
    }
}

std::unique_ptr<Prepared> Connection::Inside::prepare(const QString &statement) {
    // take() removes the statement from the cache, so no one else can use or evict it while it
    // runs. If it fails it isn't put back, and the next call prepares it anew.
    if (auto known = ready.take(statement)) return std::unique_ptr<Prepared>(known);
    auto fresh = std::make_unique<Prepared>(server, statement);
    const QByteArray text = statement.toUtf8();
    if (!mysql_stmt_prepare(fresh->handle, text.constData(), ulong(text.size()))) return fresh;
    error = fresh->error();
    return {};
}

void Connection::Inside::keep(std::unique_ptr<Prepared> statement) {
    // The text is copied first because release() gives the object to the cache, which may delete
    // it at once if it is too costly. The statement must not be used after this call.
    const QString text = statement->text;
    // A text of 300 characters costs 1, one of 12000 costs 13.
    const qsizetype cost = 1 + text.size() / 1000;                   // a list of thousands of keys isn't worth remembering
    ready.insert(text, statement.release(), cost);
}

std::unique_ptr<Prepared> Connection::Inside::attempt(const QString &statement, const QList<Value> &values) {
    auto prepared = prepare(statement);
    if (!prepared) return {};
    // This has to be tested before binding: the library reads as many entries from the array as
    // the statement has marks, whatever the array's length.
    if (const auto marks = qsizetype(mysql_stmt_param_count(prepared->handle)); marks != values.size()) {
        error = {CR_PARAMS_NOT_BOUND, QString("%1 values for %2 marks").arg(values.size()).arg(marks), statement};
        return {};
    }
    // Both vectors get their final size before anything is bound. The entries of `bound` start
    // zeroed and point into `parameters`, which must not be resized until the statement has run.
    std::vector<MYSQL_BIND> bound(size_t(values.size()));
    std::vector<Parameter> parameters(bound.size());
    for (size_t i = 0; i < bound.size(); ++i) bind(bound[i], parameters[i], values[qsizetype(i)]);
    const Asking now(*this);
    const bool done = !mysql_stmt_bind_param(prepared->handle, bound.data()) && !mysql_stmt_execute(prepared->handle);
    error = done ? SqlError() : prepared->error();
    // After a failure the statement is freed here with its handle, so its error is copied in the
    // line before.
    return done ? std::move(prepared) : nullptr;
}

std::unique_ptr<Prepared> Connection::Inside::execute(const QString &statement, const QList<Value> &values) {
    error = fate.error;
    if (saving && !fate) return {};              // the save is lost, and the rest of its work fails at once
    const char *refusal = nullptr;
    if (reading) refusal = "the rows of another statement are still being read";
    else if (!mayAsk(statement)) refusal = "only queries are allowed here";
    else if (saving && !isRead(statement) && !changesRows(statement)) refusal = "this would commit the save in which it stands";
    // A refusal counts as an error like any other: inside a save it makes the whole save fail.
    if (refusal) {
        fail({CR_COMMANDS_OUT_OF_SYNC, refusal, statement});
        return {};
    }
    const auto same = [&](const Bound &insert) { return insert.text == statement; };
    // An insert that is repeated with other values is noted once, with the values of its first
    // run.
    if (saving && firstWord(statement).is("insert") && std::none_of(inserts.begin(), inserts.end(), same))
        inserts.append({statement, values});

    return reach(statement, [&] { return attempt(statement, values); });
}

// Makes two attempts at most, and the second only for reads: when the line breaks during a change,
// nobody knows whether the server has carried it out.
std::unique_ptr<Prepared> Connection::Inside::reach(const QString &statement, const std::function<std::unique_ptr<Prepared>()> &attempt) {
    // Set beforehand, since within a save a dead line leads straight to fail() and nothing else
    // would name a reason.
    error = {CR_SERVER_GONE_ERROR, "the connection broke", {}};
    if (saving ? alive() : reopen(shortPatience())) {
        if (auto done = attempt()) return done;
        const bool otherColumns = error.code == CR_NEW_STMT_METADATA; // its table was altered since the statement was prepared
        const bool broken = !saving && isLost(error.code);
        // The attempt that failed has dropped its prepared statement, so this one prepares it with
        // the new columns. That needs no new connection and works within a save too; a broken line
        // has to be reopened first.
        if (isRead(statement) && (otherColumns || (broken && reopen(shortPatience()))))
            if (auto done = attempt()) return done;
    }
    fail({error.code, error.text, statement});
    return {};
}

// The connection

Connection::Connection() : in(std::make_unique<Inside>(*this)) {}
Connection::~Connection() { disconnect(); }

bool Connection::connect(const ConnectionData &data) {
    disconnect();
    in->error = {};
    in->data = data;
    QElapsedTimer waited;
    waited.start();
    // Only a connection that was opened once counts as wanted. If the first try fails, later
    // statements fail at once instead of trying to reconnect.
    in->wanted = in->open();
    if (!in->wanted) {
        Waiting::inVain(waited.elapsed());       // what follows waits less for the same server
        in->fail(in->error);
    }
    return in->wanted;
}

void Connection::disconnect() {
    in->wanted = false;
    in->close();
}

bool Connection::connected() const { return in->alive(); }
const ConnectionData &Connection::data() const { return in->data; }
const SqlError &Connection::error() const { return in->error; }
void Connection::fail(const SqlError &why) { in->fail(why); }
qint64 Connection::rows() const { return in->rows; }
qint64 Connection::lastInsertId() const { return in->lastId; }

SqlStatus Connection::run(const QString &statement, const QList<Value> &values) {
    auto done = in->execute(statement, values);
    // A failed statement leaves 0 rows, but lastInsertId() keeps the value of the last one that
    // succeeded.
    in->rows = done ? qint64(mysql_stmt_affected_rows(done->handle)) : 0;
    if (!done) return SqlFailed;
    in->lastId = qint64(mysql_stmt_insert_id(done->handle));
    // The result must be released before the statement goes back into the cache, and its numbers
    // are read before that, because `done` is empty after keep().
    mysql_stmt_free_result(done->handle);
    in->keep(std::move(done));
    return SqlDone;
}

// Reads one row at most and copies its values, so the result outlives the cursor. It still points
// to this connection, which enough() needs for its report. When there is no row and no error, `is`
// keeps its initial value.
Selected Connection::first(const QString &statement, const QList<Value> &values) {
    Selected found;
    found.connection = this;
    found.statement = statement;
    Cursor rows(*this, statement, values);
    if (rows.next()) {
        for (int i = 0; i < rows.columns().size(); ++i) found.row.append(rows.value(i));
        found.is = SqlDone;
    } else if (rows.failed()) {
        found.is = SqlFailed;
    }
    return found;
}

// Surplus columns are fine, missing ones are reported: three variables for a row of two give "3
// variables for 2 columns". This goes straight to onError and not through fail(), so error() and a
// running save stay as they are.
bool Selected::enough(size_t wanted) const {
    if (wanted <= size_t(row.size())) return true;
    if (Connection::onError)
        Connection::onError(*connection, {CR_INVALID_PARAMETER_NO, QString("%1 variables for %2 columns").arg(wanted).arg(row.size()),
                                          statement});
    return false;
}
