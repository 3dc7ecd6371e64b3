#include "sql/inside.h"
#include "sql/question.h"

// The connection on which users' own statements run.

std::function<bool(const std::function<bool()> &)> whileAsking;

void Connection::Inside::setForQuestions() {
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION TRANSACTION READ ONLY");
    // Limits for a statement: a join without a condition must neither keep the server busy nor fill its disk.
    mysql_options(server, MYSQL_INIT_COMMAND, "SET SESSION max_statement_time = 60, tmp_disk_table_size = 512 * 1024 * 1024");
}

bool Connection::Inside::mayAsk(const QString &statement) const { return !data.readOnly || forbiddenIn(statement).isEmpty(); }

void Connection::Inside::giveUp() {
    const Asking nobody(*this);
    asking = nullptr;
    Connection second;
    // Another program may have given the reading user a new password meanwhile: the shop's own user ends the statement then.
    if (second.connect(data) || second.connect(sqlca.data()))
        second.in->command(qPrintable("KILL QUERY " + QString::number(mysql_thread_id(server))));
}
