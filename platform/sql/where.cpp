#include "sql/where.h"
#include "sql/statement.h"

QString like(const QString &typed) {
    const QString text = typed.trimmed();
    return text.isEmpty() ? QString("") : '%' + QString(text).replace('\\', "\\\\") + '%';
}

/// The text in place of a ? in a condition. An empty list becomes a query without rows, so that nothing is IN it and everything NOT IN it;
/// it has a table of its own, since otherwise the server would read all rows before it finds that out.
static QString listed(const QList<Value> &values, bool pairs, QList<Value> &bound) {
    if (values.isEmpty()) return QString("SELECT 0%1 FROM (SELECT 1) AS nothing WHERE FALSE").arg(pairs ? ", 0" : "");
    QStringList items;
    for (const Value &value : values) {
        // Numbers are written, since no statement takes more than 65535 bound values.
        items.append(value.isNumber() ? value.text() : "?");
        if (!value.isNumber()) bound.append(value);
    }
    if (!pairs) return items.join(", ");
    QStringList rows;
    for (qsizetype i = 0; i < items.size(); i += 2) rows.append('(' + items[i] + ", " + items[i + 1] + ')');
    return rows.join(", ");
}

Where &Where::put(const QString &condition, const QList<Argument> &arguments, bool orInstead) {
    QString filled;
    QList<Value> values;
    qsizetype copied = 0, next = 0;
    for (const Token &token : tokens(condition)) {
        if (!token.is("?") || next == arguments.size()) continue;
        const Argument &argument = arguments[next++];
        if (argument.each == 0) {
            values += argument.values;
            continue;
        }
        filled += QStringView(condition).sliced(copied, token.at - copied);
        filled += listed(argument.values, argument.each == 2, values);
        copied = token.end();
    }
    filled += QStringView(condition).sliced(copied);
    return join(filled, values, orInstead);
}

Where &Where::add(const Where &other) {
    return other.text.isEmpty() ? *this : join(other.text, other.bound, false);
}

Where &Where::join(const QString &condition, const QList<Value> &values, bool orInstead) {
    if (text.isEmpty()) {
        text = '(' + condition + ')';
        orBefore = orInstead;
    } else {
        if (orInstead != alternatives) text = '(' + text + ')';
        text += (orInstead ? " OR (" : " AND (") + condition + ')';
        alternatives = orInstead;
    }
    bound += values;
    return *this;
}

// Clauses of a statement, in the order in which they have to stand.

enum Clause { Select, Conditions, Grouping, Windows, Ordering, Limiting, Locking, Union };

struct Part { Clause clause; qsizetype at, end; };

static QList<Part> cut(const QList<Token> &words) {
    static constexpr struct { const char *word; Clause clause; } beginnings[] = {
        {"select", Select}, {"where", Conditions}, {"group", Grouping}, {"having", Grouping}, {"window", Windows}, {"order", Ordering},
        {"limit", Limiting}, {"for", Locking}, {"lock", Locking}, {"union", Union}, {"except", Union}, {"intersect", Union}};
    QList<Part> parts;
    for (const Token &word : words) {
        if (word.depth == 0)
            for (const auto &beginning : beginnings)
                if (word.is(beginning.word)) parts.append({beginning.clause, word.at, word.end()});
        if (!parts.isEmpty() && !word.is(";")) parts.last().end = word.end();
    }
    return parts;
}

/// The place of a clause in the SELECT that begins with part `select`, or the empty place where it would stand.
static Part find(const QList<Part> &parts, qsizetype select, Clause clause) {
    qsizetype before = select;
    while (before + 1 < parts.size() && parts[before + 1].clause != Select && parts[before + 1].clause < clause) ++before;
    if (before + 1 < parts.size() && parts[before + 1].clause == clause) return parts[before + 1];
    return {clause, parts[before].end, parts[before].end};
}

QString Where::in(const QString &statement, QList<Value> &values) const {
    const QList<Token> words = tokens(statement);
    const QList<Part> parts = cut(words);
    QString out = statement;
    const auto replace = [&](const Part &part, const QString &by) {
        out.replace(part.at, part.end - part.at, (part.at < part.end ? "" : " ") + by);
    };
    const auto bind = [&](qsizetype at, const QList<Value> &own) {
        const auto before = std::count_if(words.begin(), words.end(), [&](const Token &word) { return word.at < at && word.is("?"); });
        for (qsizetype n = 0; n < own.size(); ++n) values.insert(before + n, own[n]);
    };

    bool last = true;                            // from the last part to the first, so that the places found stay right
    for (qsizetype i = parts.size() - 1; i >= 0; --i) {
        if (parts[i].clause != Select) continue;
        if (last && most >= 0) replace(find(parts, i, Limiting), "LIMIT " + QString::number(most));
        if (last && !order.isEmpty()) {
            const Part ordering = find(parts, i, Ordering);
            replace(ordering, "ORDER BY " + order);
            bind(ordering.at, orderBound);
        }
        last = false;
        if (text.isEmpty()) continue;

        const Part where = find(parts, i, Conditions);
        const QString own = statement.sliced(where.at, where.end - where.at).sliced(where.at < where.end ? 5 : 0).trimmed();
        const QString joined = own + (orBefore ? ") OR (" : ") AND (") + text;
        replace(where, "WHERE " + (own.isEmpty() ? text : '(' + joined + ')'));
        bind(where.end, bound);
    }
    return out;
}
