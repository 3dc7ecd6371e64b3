/*
 * Checks the functions that rewrite or read the text of a SELECT, by tables of queries with the
 * text or answer expected. They add a field, join its table, complete GROUP BY, tell quantities
 * from other columns and turn typed days into those of SQL. No database is needed, since they work
 * on the text alone. A query they can't or needn't change comes back as it was, but f_add_tabla
 * answers with an empty text when no join is found.
 */
#include "zoqgenerainformes/consulta.h"
#include "testing/print.h"
#include <gtest/gtest.h>

TEST(Query, TakesInAFieldAndStaysOtherwiseAsItWasWritten) {
    // A lone star gives way to the field, even inside count(*), while the one in "a * 2"
    // multiplies and stays. A FROM inside quotes, brackets or a longer word doesn't end the list
    // of fields. A field already there isn't added twice, whatever its case or table prefix: t.B
    // counts as b.
    const struct { const char *query, *field, *expected; } cases[] = {
        {"SELECT * FROM t", "b", "SELECT b FROM t"}, {"SELECT A FROM T", "b", "SELECT A, b FROM T"},
        {"select count(*) from t", "b", "select count(b) from t"},
        {"SELECT a FROM t", "c", "SELECT a, c FROM t"},                              // though there is a c in "select"
        {"SELECT fromage FROM t", "x", "SELECT fromage, x FROM t"}, {"SELECT a * 2 FROM t", "b", "SELECT a * 2, b FROM t"},
        {"SELECT 'Desde FROM', a\nFROM t", "b", "SELECT 'Desde FROM', a, b\nFROM t"},
        {"SELECT (SELECT 1 FROM u) FROM t", "b", "SELECT (SELECT 1 FROM u), b FROM t"},
        {"SELECT a, t.B FROM t", "b", "SELECT a, t.B FROM t"}, {"SELECT a FROM t WHERE b = 1", "b", "SELECT a, b FROM t WHERE b = 1"},
        {"SELECT a", "b", "SELECT a"}, {"SELECT A FROM t", "", "SELECT A FROM t"}, {"", "b", ""}, {"SELECT FROM t", "b", "SELECT b FROM t"},
    };
    for (const auto &[query, field, expected] : cases) EXPECT_EQ(f_add_campo(query, field), expected);
}

TEST(Query, TakesInTheTableOfAFieldByItsKey) {
    // Each table has two lists: its fields, then those that make up its key. One table can be
    // joined to another when one of them holds the whole key of the other, so tallas needs both
    // talla and alm.
    const Tablas tables {
        {"det", {{"ven", "art", "talla", "alm"}, {"ven"}}}, {"art", {{"art", "fam"}, {"art"}}}, {"fam", {{"fam"}, {"fam"}}},
        {"tallas", {{"talla", "alm", "tipo"}, {"talla", "alm"}}}, {"tipo", {{"tipo"}, {"tipo"}}}, {"otra", {{"x"}, {"x"}}}};
    // From det to tipo there is no direct way, so tallas is joined in between. The last case goes
    // backwards: art lacks the key of det, but det holds that of art. Nothing shares x, so otra
    // can't be reached.
    const struct { const char *query, *table, *expected; } cases[] = {
        {"SELECT a FROM det", "det", "SELECT a FROM det"}, {"SELECT a FROM det", "otra", ""},
        {"SELECT a FROM det WHERE b = 1", "art", "SELECT a FROM det LEFT JOIN art ON art.art = det.art WHERE b = 1"},
        {"SELECT a FROM det ORDER BY a", "tipo", "SELECT a FROM det LEFT JOIN tallas ON tallas.talla = det.talla AND tallas.alm = det.alm"
                                                 " LEFT JOIN tipo ON tipo.tipo = tallas.tipo ORDER BY a"},
        {"SELECT a FROM art", "det", "SELECT a FROM art LEFT JOIN det ON det.art = art.art"},
    };
    for (const auto &[query, table, expected] : cases) EXPECT_EQ(f_add_tabla(query, table, tables), expected);
}

TEST(Query, WithSumsIsGroupedByItsOtherFields) {
    // Only a sum of the query itself asks for groups, not one in a subquery or a plain window
    // function. In the last case sum(a) stands outside OVER as well, so b is grouped. Constants
    // are left out, an alias stands for its expression, and an existing GROUP BY gets just the
    // fields it lacks; t.b already covers b.
    const struct { const char *query, *expected; } cases[] = {
        {"SELECT a, b FROM t", "SELECT a, b FROM t"}, {"SELECT sum(a) FROM t", "SELECT sum(a) FROM t"},
        {"SELECT 'Total', 1, sum(a) FROM t", "SELECT 'Total', 1, sum(a) FROM t"},
        {"SELECT b, t.c, count(*) FROM t ORDER BY b", "SELECT b, t.c, count(*) FROM t GROUP BY b, t.c ORDER BY b"},
        {"SELECT year(d) AS y, sum(a) FROM t", "SELECT year(d) AS y, sum(a) FROM t GROUP BY y"},
        {"SELECT b, c, sum(a) FROM t GROUP BY b LIMIT 3", "SELECT b, c, sum(a) FROM t GROUP BY b, c LIMIT 3"},
        {"SELECT b, sum(a) FROM t GROUP BY t.b", "SELECT b, sum(a) FROM t GROUP BY t.b"}, {"sum(", "sum("},
        {"SELECT b, (SELECT max(c) FROM u) FROM t", "SELECT b, (SELECT max(c) FROM u) FROM t"},
        {"SELECT b, sum(a) OVER (PARTITION BY c) FROM t", "SELECT b, sum(a) OVER (PARTITION BY c) FROM t"},
        {"SELECT b, sum(a) / sum(sum(a)) OVER () AS parte FROM t", "SELECT b, sum(a) / sum(sum(a)) OVER () AS parte FROM t GROUP BY b"},
    };
    for (const auto &[query, expected] : cases) EXPECT_EQ(f_agrupar(query), expected);
}

TEST(Query, SaysItselfHowItIsGrouped) {
    EXPECT_EQ(f_grupos("SELECT b, sum(a) FROM t GROUP BY 1"), "1");
    EXPECT_EQ(f_grupos("SELECT b, sum(a) FROM t WHERE a > 0 group by b, year(c)\nORDER BY b"), "b, year(c)");
    // A GROUP BY in a subquery or in one part of a UNION doesn't group the whole result, so it
    // isn't reported.
    for (const char *not_grouped : {"SELECT b, sum(a) FROM t;", "SELECT b, sum(a) FROM t UNION SELECT c, sum(d) FROM u GROUP BY c",
                                    "SELECT sum(a) FROM (SELECT a FROM t GROUP BY a) x"})
        EXPECT_EQ(f_grupos(not_grouped), "");
}

TEST(Query, TellsGoodsFromMoney) {
    // A sum of units is a quantity, but units times price is money. After a star only the names of
    // the columns can tell.
    const struct { const char *query; QStringList columns; QList<bool> expected; } cases[] = {
        {"SELECT a, sum(unidades) AS u, sum(vendet_cant * vendet_imp_unit) AS total, art_stock_actual / 2 FROM t",
         {"a", "u", "total", "art_stock_actual / 2"}, {false, true, false, true}},
        {"SELECT * FROM articulos", {"art_pvp", "art_stock_actual"}, {false, true}},
    };
    for (const auto &c : cases) EXPECT_EQ(f_cantidades(c.query, c.columns), c.expected) << c.query;
}

TEST(Query, MayNameDaysAsTheUserWritesThem) {
    // The day comes first, with slashes or dashes, and a year of two digits gets its century. The
    // date format and day 99 are no dates, so they stay.
    EXPECT_EQ(f_fechas("SELECT '%d/%m/%Y', a FROM t WHERE d >= '1/12/26' AND d < '31-12-2026' AND x = '99/99/2026'"),
              "SELECT '%d/%m/%Y', a FROM t WHERE d >= '2026-12-01' AND d < '2026-12-31' AND x = '99/99/2026'");
}
