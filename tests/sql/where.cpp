/*
 * Checks how Where works its conditions, order and limit into the text of a SELECT, and their
 * values into the list that goes with it. Values are matched to question marks by position alone,
 * so each new value has to land exactly where its mark does. found() shows text and values in one
 * line, so that a case checks both together. No database is needed.
 */
#include "sql/where.h"
#include <gtest/gtest.h>

using Pairs = QList<std::pair<long, long>>;

/// The statement and its values in one line: "SELECT 1 WHERE (a = ?) | 7".
static std::string found(const Where &where, const QString &statement, QList<Value> values = {}) {
    // in() also changes the list, here a copy of the caller's, so the values can be printed only
    // after it. Line breaks and repeated blanks are reduced to one space and don't matter to the
    // cases.
    QString line = where.in(statement, values).simplified() + " |";
    for (const Value &value : values) line += ' ' + value.text();
    return line.toStdString();
}

TEST(Where, FindsItsPlaceInAStatement) {
    const struct { const char *statement, *expected; } cases[] = {
        {"SELECT a FROM t", "SELECT a FROM t WHERE (b = ?) | 7"},
        {"select a from t where c = 1", "select a from t WHERE (c = 1) AND ((b = ?)) | 7"},
        {"SELECT a FROM t WHERE c = 1 OR c = 2 ORDER BY a", "SELECT a FROM t WHERE (c = 1 OR c = 2) AND ((b = ?)) ORDER BY a | 7"},
        {"SELECT a, sum(x) FROM t GROUP BY a HAVING sum(x) > 0", "SELECT a, sum(x) FROM t WHERE (b = ?) GROUP BY a HAVING sum(x) > 0 | 7"},
        {"SELECT sum(a) OVER w FROM t WINDOW w AS (ORDER BY b)", "SELECT sum(a) OVER w FROM t WHERE (b = ?) WINDOW w AS (ORDER BY b) | 7"},
        {"SELECT a FROM t LIMIT 3", "SELECT a FROM t WHERE (b = ?) LIMIT 3 | 7"},
        {"SELECT a FROM t LEFT OUTER JOIN u ON t.a = u.a", "SELECT a FROM t LEFT OUTER JOIN u ON t.a = u.a WHERE (b = ?) | 7"},
        {"SELECT (SELECT max(x) FROM u WHERE u.a = t.a) FROM t", "SELECT (SELECT max(x) FROM u WHERE u.a = t.a) FROM t WHERE (b = ?) | 7"},
        {"SELECT 'it''s where' AS `order`, \"a \\\" where\" FROM t",
         "SELECT 'it''s where' AS `order`, \"a \\\" where\" FROM t WHERE (b = ?) | 7"},
        {"SELECT a FROM t -- where it is\n", "SELECT a FROM t WHERE (b = ?) -- where it is | 7"},
        {"SELECT a /* where */ FROM t # all", "SELECT a /* where */ FROM t WHERE (b = ?) # all | 7"},
        {"SELECT t.order, t.limit FROM t;", "SELECT t.order, t.limit FROM t WHERE (b = ?); | 7"},
        {"SELECT a FROM t FOR UPDATE", "SELECT a FROM t WHERE (b = ?) FOR UPDATE | 7"},
        {"SELECT a FROM t UNION SELECT a FROM u WHERE c = 1 ORDER BY a",
         "SELECT a FROM t WHERE (b = ?) UNION SELECT a FROM u WHERE (c = 1) AND ((b = ?)) ORDER BY a | 7 7"},
    };
    // Keywords inside brackets, quotes, comments or after a dot don't count as the place to
    // insert. An existing condition gets brackets, or the AND would bind only to its last OR part.
    // The UNION filters both halves, and so needs the 7 twice.
    for (const auto &c : cases) EXPECT_EQ(found(Where().add("b = ?", 7), c.statement), c.expected);
}

TEST(Where, PutsItsValuesAmongThoseOfTheStatement) {
    const QString statement = "SELECT a, ? FROM t WHERE c = ? GROUP BY a HAVING sum(x) > ?";
    // One mark stands in the select list and one in the old condition, so the new value becomes
    // the third, ahead of the one for HAVING.
    EXPECT_EQ(found(Where().add("b = ?", "new"), statement, {1, 2, 3}),
              "SELECT a, ? FROM t WHERE (c = ?) AND ((b = ?)) GROUP BY a HAVING sum(x) > ? | 1 2 new 3");
}

TEST(Where, TakesListsAndPairs) {
    const QString t = "SELECT a FROM t";
    EXPECT_EQ(found(Where().add("b IN (?) AND c = ?", QList<long>{1, 2, 3}, "x"), t),
              "SELECT a FROM t WHERE (b IN (1, 2, 3) AND c = ?) | x");
    // Texts get one mark each and travel as values, whereas numbers are written into the statement
    // and leave no value. So the quote in the name needs no escaping, and a text that is itself a
    // question mark isn't taken for a placeholder.
    EXPECT_EQ(found(Where().add("b IN (?)", QStringList{"O'Neill", "?"}), t), "SELECT a FROM t WHERE (b IN (?, ?)) | O'Neill ?");
    EXPECT_EQ(found(Where().add("(b, c) IN (?)", Pairs{{12, 3}, {15, 3}}), t), "SELECT a FROM t WHERE ((b, c) IN ((12, 3), (15, 3))) |");
    EXPECT_EQ(found(Where().add("b = '?' AND c = ?", 1), t), "SELECT a FROM t WHERE (b = '?' AND c = ?) | 1");
}

TEST(Where, JoinsConditionsWithoutChangingTheirMeaning) {
    const QString t = "SELECT a FROM t WHERE z";
    EXPECT_EQ(found(Where().add("a OR b").add("c"), t), "SELECT a FROM t WHERE (z) AND ((a OR b) AND (c)) |");
    // orAdd() sets its condition against everything gathered so far, and the add() after it again
    // applies to the whole: ((a and b) or c or d) and e.
    EXPECT_EQ(found(Where().add("a").add("b").orAdd("c").orAdd("d").add("e"), t),
              "SELECT a FROM t WHERE (z) AND ((((a) AND (b)) OR (c) OR (d)) AND (e)) |");
    // When the first condition comes through orAdd(), the whole filter is joined to the
    // statement's own condition with OR instead of AND.
    EXPECT_EQ(found(Where().orAdd("a = ?", 1).orAdd("b = ?", 2), t), "SELECT a FROM t WHERE (z) OR (((a = ?)) OR (b = ?)) | 1 2");
    EXPECT_EQ(found(Where().add("a = ?", 1).add(Where().add("b = ?", 2).orAdd("c = ?", 3)), t),
              "SELECT a FROM t WHERE (z) AND ((a = ?) AND (((b = ?)) OR (c = ?))) | 1 2 3");
}

TEST(Where, OrdersAndLimits) {
    const Where where = Where().orderBy("b DESC").limit(5);
    EXPECT_EQ(found(where, "SELECT a FROM t"), "SELECT a FROM t ORDER BY b DESC LIMIT 5 |");
    EXPECT_EQ(found(where, "SELECT a FROM t WHERE c ORDER BY a LIMIT 100 FOR UPDATE"),
              "SELECT a FROM t WHERE c ORDER BY b DESC LIMIT 5 FOR UPDATE |");
    // The old limit keeps its mark and its 5 because no new one was set. The 4 goes with the new
    // order, behind the 3 for HAVING.
    EXPECT_EQ(found(Where().add("b = ?", 2).orderBy("a = ? DESC", 4), "SELECT ? FROM t HAVING x > ? ORDER BY a LIMIT ?", {1, 3, 5}),
              "SELECT ? FROM t WHERE (b = ?) HAVING x > ? ORDER BY a = ? DESC LIMIT ? | 1 2 3 4 5");
}

TEST(Where, AnEmptyFilterBoxAddsNothing) {
    Where where;
    where.given("a LIKE ?", like("  ")).given("b = ?", 0).given("c >= ?", QDate()).given("d = ?", Decimal(null)).given("e = ?", "");
    EXPECT_TRUE(where.isEmpty());
    EXPECT_EQ(found(where, "SELECT a FROM t"), "SELECT a FROM t |");
    // like() trims the text, doubles its backslash and puts a percent sign at both ends. A percent
    // sign that was typed stays a wildcard.
    EXPECT_EQ(found(where.given("a LIKE ?", like(" 100% \\ ")), "SELECT a FROM t"), "SELECT a FROM t WHERE (a LIKE ?) | %100% \\\\%");
}
