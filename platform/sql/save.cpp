#include "sql/inside.h"
#include "sql/statement.h"
#include <QRandomGenerator>
#include <QScopeGuard>
#include <errmsg.h>
#include <mysqld_error.h>

using namespace std::chrono_literals;

static thread_local int running = 0;             // number of open saves, on all connections

bool Connection::saving() const { return in->saving; }
bool Connection::anySaving() { return running > 0; }

void Connection::afterSave(std::function<void(bool)> call) {
    if (in->saving) in->calls.append(std::move(call));
    else call(true);
}

void Connection::Inside::tell(bool kept) {
    auto told = std::exchange(calls, {});
    if (!kept) std::reverse(told.begin(), told.end());               // undone in reverse order
    for (const auto &call : told) call(kept);
}

static bool mayRunAgain(const SqlError &error) {
    return error.code == ER_LOCK_DEADLOCK || error.code == ER_LOCK_WAIT_TIMEOUT || isLost(error.code);
}

/// Runs the work of a save, or of a save inside it. A reason to refuse holds for the whole. An answer after a failed statement, or after a
/// part has refused, only follows from that and doesn't count.
void Connection::Inside::runPart(const std::function<int()> &work) {
    int why = -1;                                // the answer when an exception ends the work
    const auto judge = qScopeGuard([&] {
        if (why && fate) fate = {.outcome = Saved::Refused, .why = why};
    });
    why = work();
}

/// Runs the save once. Unknown: the connection broke during the commit.
Saved Connection::Inside::runOnce(const std::function<int()> &work, std::exception_ptr &thrown) {
    if (!command("START TRANSACTION")) {
        close();
        return {Saved::Failed, 0, error};
    }
    saving = true;
    ++running;
    try {
        runPart(work);
    } catch (...) {
        thrown = std::current_exception();
    }
    --running;
    saving = false;

    Saved saved = std::exchange(fate, {});
    if (saved) {
        error = {CR_SERVER_GONE_ERROR, "the server hung up before the commit", {}};
        if (alive() && command("COMMIT")) return saved;
        saved = {isLost(error.code) && error.code != CR_SERVER_GONE_ERROR ? Saved::Unknown : Saved::Failed, 0, error};
    }
    if (!alive() || !command("ROLLBACK")) close();
    return saved;
}

Saved Connection::transact(const std::function<int()> &work) {
    if (in->saving) {
        in->runPart(work);
        return in->fate;
    }
    const Waiting now;
    constexpr int mostRuns = 10;
    const QDeadlineTimer patience = Waiting::patience(20000);    // nobody stands at a till for longer
    in->away = in->inVain = {};                  // a save tries the server at once, however long it was away
    for (int run = 1;; ++run) {
        std::exception_ptr thrown;
        const bool ready = in->reopen(run == 1 ? in->shortPatience() : patience);
        Saved saved = ready ? in->runOnce(work, thrown) : Saved{Saved::Failed, 0, in->error};
        if (saved.outcome == Saved::Unknown) saved.outcome = in->findOut(patience);
        in->inserts.clear();
        in->tell(bool(saved));
        if (saved) return {};

        if (saved.outcome == Saved::Failed && mayRunAgain(saved.error) && in->wanted && run < mostRuns && !patience.hasExpired()) {
            Waiting::sleep(QRandomGenerator::global()->bounded(10 * run));
            continue;
        }
        saved.error.unsure = saved.outcome == Saved::Unknown;
        if (saved.error) in->fail(saved.error);
        if (thrown) std::rethrow_exception(thrown);
        return saved;
    }
}

// After a broken commit

/// The parts between commas in the brackets that open at `at`, which moves behind them.
static QList<QList<Token>> listAt(const QList<Token> &words, qsizetype &at) {
    QList<QList<Token>> items{{}};
    if (at >= words.size() || !words[at].is("(")) return {};
    for (++at; at < words.size() && words[at].depth > 0; ++at) {
        if (words[at].depth == 1 && words[at].is(",")) items.append(QList<Token>());
        else items.last().append(words[at]);
    }
    ++at;
    return items;
}

static QString nameOf(const QList<Token> &words) {
    return words.size() == 1 ? words[0].text.toString().remove('`').toLower() : QString("");
}

/// A query for the (first) row of an "INSERT INTO table (column, ...) VALUES (value, ...)"; an empty one when the row's key isn't written
/// there.
Connection::Inside::Bound Connection::Inside::queryFor(const Bound &insert) {
    const QList<Token> words = tokens(insert.text);
    const auto marksBefore = [&](const Token &token) {
        return std::count_if(words.begin(), words.end(), [&](const Token &word) { return word.at < token.at && word.is("?"); });
    };
    qsizetype at = 3;
    const auto columns = listAt(words, at);
    if (columns.isEmpty() || !words[1].is("into") || at >= words.size() || !words[at++].is("values")) return {};
    const auto values = listAt(words, at);
    const bool mayHaveBeenThere = std::any_of(words.begin() + at, words.end(), [](const Token &word) { return word.is("duplicate"); });
    if (values.size() != columns.size() || mayHaveBeenThere) return {};

    const QString table = words[2].text.toString();
    QStringList conditions;
    QList<Value> bound;
    const auto description = prepare("SELECT * FROM " + table);
    for (const ResultColumn &column : description ? description->columns() : QList<ResultColumn>()) {
        if (!column.key) continue;
        const auto place = std::find_if(columns.begin(), columns.end(),
                                        [&](const auto &name) { return nameOf(name) == column.field.toLower(); });
        if (place == columns.end()) return {};
        const QList<Token> &value = values[place - columns.begin()];
        const bool mark = value.size() == 1 && value[0].is("?");
        if (!mark && (value.size() != 1 || !value[0].text[0].isDigit())) return {};
        if (mark) bound.append(insert.values[marksBefore(value[0])]);
        conditions.append('`' + column.field + "` = " + value[0].text.toString());
    }
    if (conditions.isEmpty()) return {};
    return {"SELECT 1 FROM " + table + " WHERE " + conditions.join(" AND ") + " FOR UPDATE", bound};
}

/// Looks for the rows that the save has inserted, to find out whether it was kept.
Saved::Outcome Connection::Inside::findOut(const QDeadlineTimer &patience) {
    while (reopen(patience)) {
        bool asked = false;
        error = {};
        for (const Bound &insert : inserts) {
            const Bound query = queryFor(insert);
            if (query.text.isEmpty()) continue;
            const auto found = attempt(query.text, query.values);    // waits while the old connection is still committing
            if (!found) break;
            if (mysql_stmt_fetch(found->handle) == 0) return Saved::Kept;
            asked = true;
        }
        if (!mayRunAgain(error)) return asked ? Saved::Failed : Saved::Unknown;
        if (patience.hasExpired()) break;
    }
    return Saved::Unknown;
}
