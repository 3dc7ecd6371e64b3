#include "sql/inside.h"
#include "sql/question.h"
#include <poll.h>

// The connection on which users' own statements run.

std::function<bool(const std::function<bool()> &)> whileAsking;

void Connection::Inside::setForQuestions() {
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION TRANSACTION READ ONLY");
    // A join without a condition must neither keep the server busy nor fill its disk.
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION max_statement_time = 60, tmp_disk_table_size = 512 * 1024 * 1024");
}

bool Connection::Inside::mayAsk(const QString &statement) const { return !data.readOnly || forbiddenIn(statement).isEmpty(); }

/// The client library's wait: more than 0 when there is something to read.
int Connection::Inside::awaitAnswer(int socket, char reads, int timeout) {
    pollfd line {socket, short(reads ? POLLIN : POLLOUT), 0};
    const auto wait = [&](int milliseconds) {
        int ready = 0;
        do ready = poll(&line, 1, milliseconds); while (ready < 0 && errno == EINTR);
        return ready;
    };
    if (!asking || !whileAsking) {
        const Waiting now;
        const int quiet = timeout < 0 ? Waiting::quiet() : std::min(Waiting::quiet(), timeout);
        if (const int ready = wait(quiet)) return ready;
        Waiting::tell();
        return wait(timeout < 0 ? timeout : timeout - quiet);
    }
    Inside *const me = std::exchange(asking, nullptr);           // what runs meanwhile waits for itself
    bool goesOn = wait(1000) != 0;
    if (!goesOn) try { goesOn = whileAsking([&] { return wait(0) != 0; }); } catch (...) {}      // no error may cross the client library
    if (!goesOn) me->giveUp();
    asking = me;
    return wait(timeout);
}

void Connection::Inside::giveUp() {
    const Asking nobody(*this);
    asking = nullptr;
    Connection second;
    if (second.connect(data)) second.in->command(qPrintable("KILL QUERY " + QString::number(mysql_thread_id(server))));
}
