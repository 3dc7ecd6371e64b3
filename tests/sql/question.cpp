/*
 * Checks typed statements in two steps. forbiddenIn reads the text and names a piece that may not
 * be run; a read-only connection then asks the server, where a long question can be given up
 * through whileAsking and one with too big an answer is refused.
 */
#include "fixture.h"
#include "sql/cursor.h"
#include "sql/question.h"
#include <mysqld_error.h>

TEST(Question, ReadsAndDoesNothingElse) {
    // An empty second string means that the statement may run. Words in strings and quoted names
    // pass, but a quoted name before a parenthesis is a function call, and a comment that the
    // server would execute is refused.
    const struct { const char *statement, *forbidden; } cases[] = {
        {"SELECT count(*) FROM ventas_cab WHERE venca_obs = 'FOR UPDATE; INTO' -- sleep(5)", ""},
        {"(SELECT 1) UNION (SELECT 2);", ""}, {"", ""},
        {"with v as (select 1) select * from v", ""}, {"show full columns from articulos", ""},
        {"DESC articulos", ""}, {"SELECT 1.5e3, 0x1F, 2x1 FROM t", ""},
        {"SELECT `for` FROM t ORDER BY `sleep`, t.update", ""}, {"SELECT 1e5 + .5 - 1.e+2", ""},
        {"delete FROM articulos", "delete"}, {"SET max_statement_time = 0", "SET"},
        {"SHOW GRANTS", "SHOW"}, {"SELECT 1; DROP TABLE t", ";"},
        {"SELECT 1 INTO OUTFILE '/tmp/x'", "INTO"}, {"SELECT 1 FROM t FOR/**/UPDATE", "FOR UPDATE"},
        {"SELECT 1 FROM t LOCK IN SHARE MODE", "LOCK IN"},
        {"SELECT 1 FROM t WHERE a < 1.5FOR UPDATE", "1.5FOR"},
        {"SELECT 1e5INTO @a", "1e5INTO"}, {"SELECT 1 FROM t LIMIT 1.FOR UPDATE", "1.FOR"},
        {"SELECT `GET_LOCK` ('a', 9)", "GET_LOCK"}, {"SELECT mariadb_schema.sleep(5)", "sleep"}, {"SELECT benchmark(1, 1)", "benchmark"},
        {"SELECT 1 /*! INTO @a */", "/*!"}, {"SELECT /*M!100100 sleep(5) */ 1", "/*!"}, {"SELECT 1 --\x01'\nINTO @a --'", "INTO"},
        {"SELECT 1 --\u00a0\nINTO @a", "INTO"}, {"SELECT 'a\\' INTO @a ' INTO @b", "INTO"},
    };
    for (const auto &[statement, forbidden] : cases) EXPECT_EQ(forbiddenIn(statement), forbidden) << statement;
    // Tables are compared without regard to case, and the name comes back as the statement writes
    // it.
    EXPECT_EQ(forbiddenIn("SELECT * FROM `tienda`.`Usuarios`", {"usuarios"}), "Usuarios");
    EXPECT_EQ(forbiddenIn("SELECT 'usuarios', usuarios_hoy FROM t", {"usuarios"}), "");
}

/// A connection for typed statements.
class Asked : public Sql {
protected:
    Asked() {
        ConnectionData data = testDatabase();
        data.readOnly = true;
        reports.connect(data);
    }
    // whileAsking outlives the test, but the functions put there refer to its local variables.
    ~Asked() override { whileAsking = {}; }
    Connection reports;
    // The rows to count grow with the fourth power of the table's size.
    const QString endless = "SELECT count(*) FROM multileng a, multileng b, multileng c, multileng d";
};

TEST_F(Asked, ALongQuestionCanBeGivenUp) {
    int asked = 0;
    whileAsking = [&](const std::function<bool()> &answered) {
        EXPECT_FALSE(answered());
        EXPECT_EQ(sqlca.value("SELECT 7").toLong(), 7);          // the program goes on meanwhile
        // asked is 1 after the first call, and 1 < 1 is false, so the question is given up at
        // once.
        return ++asked < 1;
    };
    EXPECT_EQ(reports.select(endless).status(), SqlFailed);
    EXPECT_EQ(reports.error().code, ER_QUERY_INTERRUPTED);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(reports.value("SELECT 1").toLong(), 1);
    EXPECT_EQ(told(), QList<int>());             // no fault of the program

    whileAsking = [&](const std::function<bool()> &answered) {
        // Returning true only when the answer is there lets the question finish.
        while (!answered()) {}
        return true;
    };
    EXPECT_EQ(reports.select("SELECT count(a.multil_codigo % b.multil_codigo) FROM multileng a, multileng b").status(), SqlDone);
}

TEST_F(Asked, TooMuchForTheMemoryIsRefused) {
    Cursor rows(reports, "SELECT a.multil_codigo, b.multil_codigo FROM multileng a, multileng b");
    while (rows.next()) {}
    // next() returns false at the end and on an error alike, so failed() has to tell them apart.
    EXPECT_TRUE(rows.failed());
    EXPECT_EQ(reports.error().code, ER_TOO_BIG_SELECT);
    EXPECT_EQ(reports.value("SELECT 1").toLong(), 1);
}
