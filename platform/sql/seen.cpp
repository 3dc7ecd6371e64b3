/*
 * Keeps the rows of a query and reads them again later to compare, with row locks when a save is
 * open.
 */
#include "sql/seen.h"
#include "sql/cursor.h"

// rows has to be declared after statement and bound, since read already uses both here.
Seen::Seen(const QString &select, const QList<Value> &values) : statement(select), bound(values), rows(read("")) {}

QList<QList<Value>> Seen::read(const char *end) const {
    QList<QList<Value>> found;
    Cursor cursor(sqlca, statement + end, bound);
    while (cursor.next()) {
        QList<Value> row;
        for (int column = 0; column < cursor.columns().size(); ++column) row << cursor.value(column);
        found << row;
    }
    return found;
}

bool Seen::unchanged() const {
    const auto same = [](const Value &a, const Value &b) { return a.isNull() ? b.isNull() : a == b; };
    const char *const end = sqlca.saving() ? " FOR UPDATE" : ""; // who only looks doesn't wait for other tills
    // Rows are compared by place, so another order counts as a change, too.
    return statement.isEmpty() || std::ranges::equal(rows, read(end), [&](const QList<Value> &before, const QList<Value> &now) {
        return std::ranges::equal(before, now, same);
    });
}
