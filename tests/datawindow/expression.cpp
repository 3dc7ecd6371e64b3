/*
 * Checks the expression language by working out short texts over four fixed rows and comparing the
 * results as text. Sale plays both parts an Expression needs: as Names it turns names into numbers
 * while a text is read, as Rows it hands out values by those numbers while the result is worked
 * out. Its on() joins the two steps and turns nulls and errors into text, so tables of cases can
 * cover values, totals and messages alike. Other tests ask a prepared Expression whether it is
 * constant, how often it reads and which equalities it contains.
 */
#include "datawindow/expression.h"
#include <gtest/gtest.h>
#include <map>

/// Four lines of a sale, two in each group; `nada` is null everywhere, `dto` on the second line.
class Sale : public Rows, public Names {
public:
    // The position here is the field number. neto is number 6, one beyond the six values of a
    // line, so field() has to work it out.
    const QStringList columns {"art", "cant", "precio", "dto", "fecha", "nada", "neto"};
    const QList<QList<Value>> lines {
        {"CAFÉ SOLO", 2, Decimal("1.15"), 10, QDate(2026, 7, 31), null},
        {"té", 1, Decimal("0.29"), null, QDate(2026, 8, 1), null},
        {"pan de molde", -3, Decimal("2.50"), 0, QDate(2026, 8, 1), null},
        {"O'Neill's", 10, Decimal("0.1"), 5, QDate(2026, 8, 2), null},
    };
    // Must stay below columns: members are set up in order of declaration, and reading this text
    // already looks up cant and precio there.
    Expression neto {"cant * precio", *this};
    mutable int worked = 0;

    long rowCount() const override { return lines.size(); }
    Value field(int field, long row) const override {
        worked++;
        // An offset may lead out of the rows, as art[-1] does on row 1, and then finds null.
        if (row < 1 || row > rowCount()) return null;
        return field == 6 ? neto(*this, row) : lines[row - 1][field];
    }
    Value argument(int number) const override { return number ? Value(null) : Value("1"); }
    long currentRow() const override { return 2; }
    long page() const override { return 3; }
    long pageCount() const override { return 7; }
    // Both ends belong to the range: rows 1 and 2 are the first group, 3 and 4 the second.
    std::pair<long, long> range(Range range, int, long row) const override {
        if (range != Range::Group) return {1, rowCount()};
        const long first = row > 2 ? 3 : 1;
        return {first, first + 1};
    }
    // The pointer leads into the map, whose entries stay in place while others are added.
    const Value *remembered(quint64 key, long from) const override {
        const auto known = totals.find({key, from});
        return known == totals.end() ? nullptr : &known->second;
    }
    void remember(quint64 key, long from, const Value &total) const override { totals[{key, from}] = total; }
    int fieldNumber(QAnyStringView name) const override { return int(columns.indexOf(name.toString().toLower())); }
    int argumentNumber(QAnyStringView name) const override {
        return int(QStringList {"pl_deuda", "pl_nada"}.indexOf(name.toString()));
    }

    std::string on(long row, const QString &text) const {
        try {
            const Value value = Expression(text, *this)(*this, row);
            return value.isNull() ? "null" : value.text().toStdString();
        } catch (const ExpressionError &e) { return e.what(); }
    }
private:
    // Totals outlast the expression that asked for them, as on() builds a new one each time.
    // Different totals over one Sale therefore need different keys.
    mutable std::map<std::pair<quint64, long>, Value> totals;
};

struct Case { const char *text, *expected; };

// The cases run on row 1, where cant is 2 and precio 1.15. Halves round away from zero, int() goes
// down and truncate() goes towards zero, hence -3, -2 and -1.99. rgb(255, 0, 1) is 255 + 1 * 65536
// = 65791, and cant[1] is the value one row further on.
TEST(Expression, WorksOutValues) {
    const Case cases[] = {
        // Numbers are exact, operators bind as in arithmetic
        {"1 + 2 * 3 - 4 / 2", "5"}, {"(1 + 2) * -3", "-9"}, {"0.1 + 0.2 = 0.3", "1"},
        {"precio * 100", "115"}, {"10 - 3 - 2", "5"}, {"1 / 0", "null"},
        {"round(1.005, 2)", "1.01"}, {"round(-2.5, 0)", "-3"}, {"truncate(-1.999, 2)", "-1.99"},
        {"int(-1.5)", "-2"}, {"abs(-3)", "3"}, {"sign(-0.5)", "-1"},
        {"mod(7, 2)", "1"}, {"mod(7, 0)", "null"}, {"dec('12.34') * 2", "24.68"},
        {"long('12abc')", "0"}, {"integer('7')", "7"}, {"long(12.9)", "12"},
        // Texts in either quotes, joined with texts and numbers
        {"\"Página \" + page() + ' de ' + pagecount()", "Página 3 de 7"},
        {"'it~'s ~~ ~\"so~\"'", "it's ~ \"so\""}, {"'' + 5", "5"}, {"'1' + 1", "11"},
        {"upper(left(art, 4))", "CAFÉ"}, {"len(trim('  ab '))", "2"},
        {"pos(art, 'SOLO')", "6"}, {"pos(art, 'x')", "0"}, {"WORDCAP( art )", "Café Solo"},
        {"string(precio, '###,##0.00') + ' €'", "1,15 €"}, {"string(cant, '0000')", "0002"}, {"string(fecha, 'dd/mm')", "31/07"},
        {"wordcap(fullname('PÉREZ', nada, 'ana'))", "Pérez, Ana"},
        // Comparing: text with number as numbers, text with text letter for letter
        {"pl_deuda = 1", "1"}, {"pl_deuda = '1'", "1"}, {"'10' < '9'", "1"}, {"'10' < 9", "0"}, {"'a' = 'A'", "0"}, {"2 <> 2.0", "0"},
        {"art LIKE 'CAF_ %'", "1"}, {"art like '%solo'", "0"}, {"art not like 'T%'", "1"}, {"'a%b' like 'a%b%'", "1"},
        {"cant in (1, 2, 3)", "1"}, {"cant NOT IN (1, 3)", "1"}, {"fecha < '2026/08/01'", "1"},
        {"month(fecha)", "7"}, {"hour('18:05')*60 + minute('18:05')", "1085"},
        // Choosing
        {"if(cant > 1, 'varios', 'uno')", "varios"}, {"IF ( cant = 1 , 1 , if(cant = 2, rgb(255, 0, 1), 3))", "65791"},
        {"case(cant when 1 then 'A' when 2 then 'B' else 'C')", "B"}, {"case(cant when 7 then 'A')", "null"},
        // The row at work, and others
        {"getrow()", "1"}, {"currentrow()", "2"}, {"rowcount()", "4"}, {"cant[1]", "1"}, {"isnull(art[-1])", "1"}, {"neto", "2.3"},
    };
    const Sale sale;
    for (const auto &[text, expected] : cases) EXPECT_EQ(sale.on(1, text), expected) << text;
}

// A null leaves "and" and "or" open unless the other side decides: false settles the one, true the
// other. Likewise 2 in (nada, 1) is unknown, since the null might be 2. if() takes its last value
// when the condition is null.
TEST(Expression, KnowsThatNullIsUnknown) {
    const Case cases[] = {
        {"nada + 1", "null"}, {"'a' + nada", "null"}, {"nada = nada", "null"},
        {"nada <> 1", "null"}, {"not (nada = 1)", "null"}, {"upper(nada)", "null"},
        {"nada = 1 and 1 = 2", "0"}, {"1 = 2 and nada = 1", "0"}, {"nada = 1 and 1 = 1", "null"},
        {"nada = 1 or 1 = 1", "1"}, {"nada = 1 or 1 = 2", "null"},
        {"if(nada = 1, 'a', 'b')", "b"}, {"if(not nada = 1, 'a', 'b')", "b"},
        {"isnull(nada) and not isnull(cant)", "1"}, {"isnull(pl_nada)", "1"},
        {"1 in (nada, 1)", "1"}, {"2 in (nada, 1)", "null"}, {"2 not in (nada, 1)", "null"},
        {"nada in (1)", "null"}, {"string(nada, '0.00')", "null"},
    };
    const Sale sale;
    for (const auto &[text, expected] : cases) EXPECT_EQ(sale.on(1, text), expected) << text;
    EXPECT_FALSE(Expression("nada = 1", sale).holds(sale, 1));
    EXPECT_FALSE(Expression("not nada = 1", sale).holds(sale, 1));
}

// Rows 1 and 4 are asked, one from each group. Nulls are left out, so dto adds up to 10 + 0 + 5 =
// 15 and counts 3. The nested sum meets 3, 3, 7 and 7 on the four rows, which makes 20.
TEST(Expression, AddsUpRows) {
    const struct { const char *text, *first, *last; } cases[] = {
        {"sum(cant for all)", "10", "10"}, {"sum(neto for all)", "-3.91", "-3.91"},
        {"sum(dto for all)", "15", "15"}, {"count(dto for all)", "3", "3"},
        {"max(neto for all)", "2.3", "2.3"}, {"min(dto for all)", "0", "0"}, {"max(cant for group 1)", "2", "10"},
        {"sum(if(isnull(dto), 1, 0) for all)", "1", "1"}, {"sum(cant for group 1)", "3", "7"},
        {"first(art for group 1)", "CAFÉ SOLO", "pan de molde"},
        {"last( art  for  group  1 )", "té", "O'Neill's"}, {"cumulativesum(cant for all)", "2", "10"},
        {"cumulativeSum( cant  for group 1 ) + 1", "3", "8"},
        {"sum(sum(cant for group 1) for all)", "20", "20"}, {"sum(cant for graph)", "2", "10"},
    };
    const Sale sale;
    for (const auto &c : cases) EXPECT_EQ(sale.on(1, c.text) + " " + sale.on(4, c.text), std::string(c.first) + " " + c.last) << c.text;
}

// The expected texts are beginnings: rfind() from position 0 matches only at the start, and what
// follows in the message is left open.
TEST(Expression, SaysWhatWasExpectedWhere) {
    const Case cases[] = {
        {"cant = ", "A value expected instead of the end"}, {"cant = 1)", "An operator or the end expected instead of \")\" (character 9)"},
        {"cantidad = 1", "A column, a computed field or an argument expected instead of \"cantidad"},
        {"lower(art)", "A function expected instead of \"lower(art)\""},
        {"'abc", "A closing ' expected"}, {"if(cant = 1, 2)", "3 values for if expected instead of \")\""},
        {"abs(1, 2)", "No more than 1 values for abs"},
        {"sum(cant for ever)", "\"all\", \"group\", \"page\" or \"graph\" expected instead of \"ever)\""},
        {"1 not 2", "\"in\" or \"like\" expected"},
        {"1.2.3", "A number expected"}, {"case(cant when 1 'A')", "\"then\" expected instead of \"'A')\""}, {"", "A value expected"},
    };
    const Sale sale;
    for (const auto &[text, expected] : cases) EXPECT_EQ(sale.on(1, text).rfind(expected, 0), 0u) << text << " gave: " << sale.on(1, text);
}

TEST(Expression, IsReadOnceAndPrepared) {
    Sale sale;
    EXPECT_TRUE(Expression("rgb(194, 211, 252) + abs(-1)", sale).isConstant());
    for (const char *text : {"getrow()", "today()", "page() = 1", "cant", "pl_deuda", "sum(1 for all)"})
        EXPECT_FALSE(Expression(text, sale).isConstant()) << text;

    // Row 1 reads cant four times and has the total remembered; rows 2 to 4 find it there. Without
    // that, 16 reads would be counted.
    const Expression total("sum(cant for all)", sale);
    for (long row = 1; row <= 4; row++) total(sale, row);
    EXPECT_EQ(sale.worked, 4);                   // the rows were added up once

    // Only a column equal to a constant counts, on either side of the sign and inside nested ands.
    // The >, the or and the negated part fix no column to one value and are left out.
    const auto equal = Expression("cant = 2 and ('x' = art and precio > 1) and (dto = 1 or neto = 2) and not nada = 3", sale).equalities();
    ASSERT_EQ(equal.size(), 2);
    EXPECT_TRUE(equal[0].first == 1 && equal[0].second == Value(2) && equal[1].first == 0 && equal[1].second == Value("x"));
}

TEST(Expression, FindsTypedTextAsItIs) {
    const Sale sale;
    // Quotes and the escape sign ~ must come back unchanged; unescaped, the third text would end
    // its own literal and go on as an "or".
    for (const QString typed : {"O'Neill's", "a~'b\"", "' or 1 = 1 or '", ""})
        EXPECT_EQ(sale.on(1, quoted(typed)), typed.toStdString());
    EXPECT_TRUE(Expression("art = " + quoted("O'Neill's"), sale).holds(sale, 4));
}
