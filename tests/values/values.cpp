/*
 * Checks exact decimals, the Value that can hold a number, a text, a date, bytes or null, the
 * reading of typed numbers and dates, the writing of names, and Any. Many results pass through
 * plain, which writes null as "null", so that it cannot be taken for a zero or an empty text.
 * Input that cannot be read ends as a null or a zero in these cases, not as an exception.
 */
#include "values/any.h"
#include "values/dates.h"
#include "values/text.h"
#include <gtest/gtest.h>

static std::string plain(const Value &value) { return value.isNull() ? "null" : value.text().toStdString(); }

TEST(Decimals, AreExact) {
    const Decimal third = Decimal(1) / 3;
    // Halves round away from zero, for 10.125 and -10.125 alike, and a negative count of places
    // rounds left of the point: 1250 to -2 gives 1300. Dividing by 0, or asking for the remainder,
    // gives null, and null plus 1 stays null. A remainder keeps the sign of the first number: -7 %
    // 3 is -1.
    struct { const char *what; Decimal result; const char *expected; } cases[] = {
        {"0.29 * 100", Decimal("0.29") * 100, "29"},
        {"0.1 + 0.2", Decimal("0.1") + Decimal("0.2"), "0.3"}, {"5 / 0", Decimal(5) / 0, "null"},
        {"null + 1", Decimal(null) + 1, "null"}, {"-7 % 3", Decimal(-7) % 3, "-1"}, {"7 % 0", Decimal(7) % 0, "null"},
        {"round 10.125", Decimal("10.125").round(2), "10.13"}, {"round -10.125", Decimal("-10.125").round(2), "-10.13"},
        {"round 1250 to hundreds", Decimal(1250).round(-2), "1300"}, {"truncate -1.59", Decimal("-1.59").truncate(1), "-1.5"},
        {"floor -2.5", Decimal("-2.5").floor(), "-3"}, {"0 * -1", Decimal(0) * -1, "0"}, {"-0.05", Decimal::scaled(-5, 2), "-0.05"},
        {"1E3", Decimal("1E3"), "1000"}, {"12.500", Decimal("12.500"), "12.5"}, {"no number", Decimal("12a"), "null"},
        {"a third, rounded", third.round(4), "0.3333"},
        {"largest", Decimal("9999999999999999999999999999999999") + 0, "9999999999999999999999999999999999"},
    };
    for (auto &c : cases) EXPECT_EQ(plain(c.result), c.expected) << c.what;
    EXPECT_EQ(plain(Decimal(std::numeric_limits<qint64>::min())), "-9223372036854775808");
    EXPECT_EQ(plain(Decimal(std::numeric_limits<quint64>::max())), "18446744073709551615");
    EXPECT_EQ((Decimal("0.01") - Decimal("0.01")).sign(), 0);
    EXPECT_EQ(Decimal("-1.9").toLong(), -1);
    // What does not fit 64 bits becomes 0, not the nearest limit. With two places, 12.345 rounds
    // to 12.35 and gives 1235, while 1E18 would need 1E20.
    EXPECT_EQ(Decimal("1E30").toLong(), 0);
    EXPECT_EQ(Decimal("12.345").unscaled(2), 1235);
    EXPECT_EQ(Decimal("1E18").unscaled(2), 0);
    EXPECT_EQ(qHash(Decimal("1.50")), qHash(Decimal("1.5")));
}

TEST(Decimals, NullsAreNeitherEqualNorSmaller) {
    const Decimal none(null);
    // Null answers false to these comparisons, even against itself, so == cannot be used to look
    // for it.
    EXPECT_FALSE(none == none || none < 1 || none > 1 || none <= none);
    EXPECT_TRUE(none != none);
    EXPECT_TRUE(larger(none, 1).isNull());
    EXPECT_EQ(none.orZero(), 0);
}

TEST(Values, CompareByWhatTheyHold) {
    const QDate day(2026, 12, 31);
    // A number and a text compare as numbers, so 10 comes after "9"; two texts compare by their
    // characters, so "10" comes before "9". A date without a time counts as its midnight.
    struct { Value a, b; int order; } cases[] = {
        {Decimal("12.5"), "12,50", 0}, {1, "1", 0}, {0, "", 0}, {10, "9", 1},
        {"10", "9", -1}, {"a", "B", 1}, {"a", "a ", -1}, {"Ñ", "Z", 1},
        {day, QDate(2026, 1, 1), 1}, {day, "31/12/2026", 0}, {day, "2027-01-01", -1}, {day, QDateTime(day, QTime(0, 0)), 0},
        {QDateTime(day, QTime(8, 0)), day, 1}, {QDateTime(day, QTime(8, 0)), "31/12/2026 08:00:01", -1},
        {QTime(9, 0), "10:00", -1}, {day, "soon", -1},
        {QByteArray("a"), QByteArray("b"), -1},
    };
    for (auto &c : cases) {
        // Swapping the sides has to turn the order round. Only the sign counts, and the assert
        // comes before the results are dereferenced, since compare can return none, as it does for
        // two nulls.
        const auto order = Value::compare(c.a, c.b);
        const auto back = Value::compare(c.b, c.a);
        ASSERT_TRUE(order && back);
        EXPECT_EQ((*order > 0) - (*order < 0), c.order) << plain(c.a) << " with " << plain(c.b);
        EXPECT_EQ((*back > 0) - (*back < 0), -c.order) << plain(c.b) << " with " << plain(c.a);
    }
    EXPECT_FALSE(Value::compare(null, null));
    EXPECT_FALSE(Value(QString()).isNull()) << "a text is never null";
}

TEST(Values, ReadTypedNumbers) {
    // A text that is no number gives 0, so isNumber is what tells it from a typed zero. With both
    // marks the comma has to come last: "1.234,50" is read, "1,234.5" is not.
    struct { const char *typed, *number; bool isOne; } cases[] = {
        {"12,5", "12.5", true}, {"12.5", "12.5", true}, {"1.234,50", "1234.5", true},
        {" -3 ", "-3", true}, {",5", "0.5", true}, {"5,", "5", true},
        {"", "0", false}, {" ", "0", false}, {"-", "0", false}, {"12a", "0", false},
        {"1 2", "0", false}, {"1,2,3", "0", false}, {"1,234.5", "0", false},
        {"1E5", "0", false}, {"3-", "0", false},
    };
    for (auto &c : cases) {
        EXPECT_EQ(plain(toDecimal(c.typed)), c.number) << c.typed;
        EXPECT_EQ(isNumber(c.typed), c.isOne) << c.typed;
    }
    EXPECT_EQ(toLong("-1,9"), -1);
}

TEST(Values, WriteNames) {
    EXPECT_EQ(wordcap("ÁNGEL  de la o").toStdString(), "Ángel  De La O");
    // A letter after a hyphen starts a word, but one after an apostrophe or a digit does not, as
    // in "Levi's" and "3xl".
    EXPECT_EQ(wordcap("PÉREZ-GIL & LEVI'S, S.L. (TALLA 3XL)").toStdString(), "Pérez-Gil & Levi's, S.L. (Talla 3xl)");
    EXPECT_EQ(plain(fullname("García", "López", "Ana")), "García López, Ana");
    EXPECT_EQ(plain(fullname("García", null, "Ana")), "García, Ana");
    EXPECT_EQ(plain(fullname(null, null, "Ana")), "Ana");
    EXPECT_EQ(plain(fullname("", "", "Mercería Luna, S.L.")), "Mercería Luna, S.L.");
    EXPECT_EQ(plain(fullname("García", "López", null)), "García López");
}

TEST(Dates, AreReadDayFirst) {
    // A year of two digits can fall in either century: 26 is 2026, 85 is 1985.
    struct { const char *text, *date; } cases[] = {
        {"31/12/2026", "31/12/2026"}, {"1-2-26", "01/02/2026"}, {"1/2/85", "01/02/1985"},
        {"2026/12/31", "31/12/2026"}, {"2026-12-31", "31/12/2026"},
        {"00/00/0000", "null"}, {"31/02/2026", "null"}, {"41/02/0026", "null"}, {"12/2026", "null"}, {"", "null"},
        {"1//2/2026", "null"}, {"31/12/2026x", "null"}, {"-1/2/2026", "null"},
    };
    for (auto &c : cases) EXPECT_EQ(plain(toDate(c.text)), c.date) << c.text;
    EXPECT_EQ(plain(toDateTime("2026-12-31 08:30:15.000")), "31/12/2026 08:30:15");
    EXPECT_EQ(plain(toDateTime("31/12/2026")), "31/12/2026 00:00:00");
    EXPECT_EQ(plain(toDateTime("31/12/2026 25:00")), "null");
    EXPECT_EQ(plain(toTime("8:05")), "08:05:00");
}

TEST(Dates, MoveByMonths) {
    // A day that the target month lacks becomes the first of the month after it, whatever the days
    // left over: 31 January 2026 plus one month gives 1 March, not 3 March.
    struct { QDate day; int months; QDate expected; } cases[] = {
        {{2026, 1, 31}, 1, {2026, 3, 1}}, {{2028, 1, 30}, 1, {2028, 3, 1}}, {{2026, 3, 31}, -1, {2026, 3, 1}},
        {{2026, 12, 15}, 1, {2027, 1, 15}}, {{2028, 2, 29}, 12, {2029, 3, 1}},
    };
    for (auto &c : cases) EXPECT_EQ(monthsLater(c.day, c.months), c.expected) << plain(c.day) << " " << c.months;
    EXPECT_EQ(lastOfMonth(QDate(2028, 2, 5)), QDate(2028, 2, 29));
    EXPECT_EQ(firstOfMonth(QDate(2028, 2, 5)), QDate(2028, 2, 1));
}

TEST(Anything, HoldsOneThing) {
    struct Choice { int row; };
    EXPECT_FALSE(Any());
    EXPECT_EQ(Any().number(), 0);
    EXPECT_EQ(Any(Decimal("12.9")).number(), 12);
    EXPECT_EQ(Any("12").number(), 12);
    EXPECT_EQ(Any(7).text(), "7");
    EXPECT_EQ(Any(Choice{3}).as<Choice>()->row, 3);
    // A struct comes back through as, but number gives 0 for it.
    EXPECT_EQ(Any(Choice{3}).number(), 0);
}
