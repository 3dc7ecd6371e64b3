/*
 * Checks the masks that format values for display and guide typing in a field. The tests follow a
 * value round: shown turns it into text, Mask::read turns text back into a value, and typed,
 * erased and pasted change the text of a field, handing back an Edited with the new text and
 * caret. Masks are written with a comma for thousands and a point for decimals, as in
 * "###,##0.00", while the results have them the other way round, as in "12.345,50".
 */
#include "values/mask.h"
#include <gtest/gtest.h>

static std::string through(const char *mask, const Value &value) { return shown(value, mask).toStdString(); }

TEST(Mask, ShowsNumbersAsEveryMaskInUseAsks) {
    // Masks in one string are split at blanks and must give the same three texts. "0" forces a
    // digit and "#" does not, so 0 is "00" under "00" but nothing under "##". Halves round away
    // from zero: 12345.5 gives "12346", and -0.25 with one decimal gives "-0,3". When -0.25 rounds
    // to 0, its sign goes too.
    struct { const char *masks, *zero, *small, *large; } cases[] = {          // of 0, -0.25 and 12345.5
        {"#0 ##0 ###0 ####0 #####0 ######0 ########0 0", "0", "0", "12346"},
        {"## #### ##### ######## ############ ###############", "", "", "12346"},
        {"00", "00", "00", "12346"}, {"0000", "0000", "0000", "12346"}, {"00000 #00000", "00000", "00000", "12346"},
        {"0000000", "0000000", "0000000", "0012346"}, {"0000000000000", "0000000000000", "0000000000000", "0000000012346"},
        {"##.00 ###.00", ",00", "-,25", "12345,50"}, {"0.00 #0.00 ##0.00 ############0.00", "0,00", "-0,25", "12345,50"},
        {"#0.0", "0,0", "-0,3", "12345,5"}, {"######.000 #######.000", ",000", "-,250", "12345,500"},
        {"########0.000000", "0,000000", "-0,250000", "12345,500000"},
        {"###,##0 ###,###0 ###,###,##0 ###,###,###,##0", "0", "0", "12.346"}, {"###,###.0", ",0", "-,3", "12.345,5"},
        {"##,##0.00 ###,##0.00 ###,###0.00 ###,###,##0.00", "0,00", "-0,25", "12.345,50"},
        {"###,##0.000 ###,###,##0.000", "0,000", "-0,250", "12.345,500"},
        {"###,###.00 #,###,###.00 ###,###,###.00 ###,###,###,###.00", ",00", "-,25", "12.345,50"},
        {"###,###.000 ###,###,###.000 ###,###,###,###.000", ",000", "-,250", "12.345,500"},
        {"###,###.0## ###,###,###.0##", ",0", "-,25", "12.345,5"},
    };
    for (auto &c : cases) {
        for (const QString &mask : QString(c.masks).split(' ')) {
            EXPECT_EQ(shown(0, mask), c.zero) << mask.toStdString();
            EXPECT_EQ(shown(Decimal("-0.25"), mask), c.small) << mask.toStdString();
            EXPECT_EQ(shown(Decimal("12345.5"), mask), c.large) << mask.toStdString();
        }
    }
}

TEST(Mask, ShowsSignsPartsAndWhatStandsRound) {
    // Semicolons part the forms for positive, negative, zero and null. Under
    // "###,###,###.00;0;0;0", -3.4 takes the second form, "0", and shows as "3", without a sign;
    // "#0;;" shows nothing for -7, as its second form is empty. With no second form the first one
    // serves and a minus goes in front. The number with twenty nines before its point would lose
    // digits if it passed through a double.
    struct { const char *mask, *number, *shown; } cases[] = {
        {"###,###.00", "-1234567.891", "-1.234.567,89"}, {"###,##0.00", "-0.001", "0,00"},
        {"###,##0.000", "999.9995", "1.000,000"}, {"##.00", "0.005", ",01"},
        {"+###,###.00", "5", "+5,00"}, {"+###,###.00", "-5", "-5,00"}, {"###,###.00 €", "5", "5,00 €"}, {" ##0.00 ", "-5", " -5,00 "},
        {"###,###,###.00;0;0;0", "1234.5", "1.234,50"}, {"###,###,###.00;0;0;0", "-3.4", "3"}, {"###,###,###.00;0;0;0", "0", "0"},
        {"####0;-####0", "-7", "-7"}, {"####0;-####0", "7", "7"}, {"####0;-####0", "0", "0"}, {"#0;;", "-7", ""},
        {"###,###,###,###.00", "99999999999999999999.99", "99.999.999.999.999.999.999,99"},
        {"[general]", "1234.50", "1234,5"}, {"   [General]", "3", "   3"}, {"[GENERAL] €", "0.5", "0,5 €"}, {"", "1234.50", "1234,5"},
    };
    for (auto &c : cases) EXPECT_EQ(through(c.mask, Decimal(c.number)), c.shown) << c.mask << " of " << c.number;
    // Null takes the fourth form, and shows nothing where the mask has none.
    EXPECT_EQ(through("###,###.00", null), "");
    EXPECT_EQ(through("#0;0;0;0", null), "0");
    EXPECT_EQ(through("[general]", null), "");
}

TEST(Mask, ShowsDatesAndTexts) {
    // Day, month, hour, minute and second all differ, so a part that takes the place of another
    // shows up. "mm" means minutes after "hh" and months in the other masks here.
    const QDateTime moment(QDate(2026, 3, 5), QTime(8, 7, 9));
    struct { const char *mask; Value value; const char *shown; } cases[] = {
        {"dd/mm/yyyy", moment, "05/03/2026"}, {"dd/mm/yyyy", moment.date(), "05/03/2026"}, {"dd/mm/yyyy hh:mm", moment, "05/03/2026 08:07"},
        {"yyyymmdd", moment, "20260305"}, {"yyyy/mm/dd", "05/03/2026", "2026/03/05"},
        {"dd/mm", moment, "05/03"}, {"hh:mm", moment, "08:07"},
        {"hh:mm:ss", moment.time(), "08:07:09"}, {"[time]", moment, "08:07:09"}, {"[shortdate] [TIME]", moment, "05/03/2026 08:07:09"},
        {"dd/mm/yyyy hh:mm", moment.date(), "05/03/2026 00:00"}, {"dd/mm/yyyy", "no date", ""}, {"[general]", moment.date(), "05/03/2026"},
        {"####-####-##-##########", "12345678901234567890", "1234-5678-90-1234567890"}, {"0000-0000-00-0000000000", "12345", "1234-5"},
        {"xxxxxxxxxx", "12345678Z", "12345678Z"}, {"!!!!!", "ab1", "AB1"}, {"aaaa", "longer", "longer"}, {"#####", "none", "none"},
    };
    for (auto &c : cases) EXPECT_EQ(through(c.mask, c.value), c.shown) << c.mask << " of " << c.value.text().toStdString();
}

TEST(Mask, ReadsWhatItShowed) {
    // A point can part thousands or decimals: "1.234" under "###,##0" is 1234, but "12.5" is 12.5
    // and then rounds to 13, as the mask has no decimals. The hyphens of a text mask are dropped,
    // so "1234-5678-90" is read as "1234567890".
    struct { const char *mask, *shown; Value value; } cases[] = {
        {"###,###.00", "1.234,50", Decimal("1234.5")}, {"###,###.00", ",00", 0},
        {"###,###.00", "", 0}, {"###,###.00", "-,5", Decimal("-0.5")},
        {"###,###.00", "1234.5", Decimal("1234.5")}, {"###,##0", "1.234", 1234},
        {"###,##0", "-1.234.567", -1234567}, {"###,##0", "12.5", 13},
        {"###,###.00 €", "5,25 €", Decimal("5.25")}, {"dd/mm/yyyy", "31/12/2026", QDate(2026, 12, 31)}, {"hh:mm", "08:30", QTime(8, 30)},
        {"dd/mm/yyyy hh:mm", "31/12/2026 08:30", QDateTime(QDate(2026, 12, 31), QTime(8, 30))},
        {"####-####-##-##########", "1234-5678-90", "1234567890"}, {"####-####", "12345678", "12345678"}, {"", "1.5", "1.5"},
    };
    for (auto &c : cases) EXPECT_TRUE(Mask(c.mask).read(c.shown) == c.value) << c.mask << " from " << c.shown;
    // These stand for a date not filled in: they read as null, and still the field may be left
    // with them.
    for (const char *empty : {"", "0", "00/00/0000"}) {
        EXPECT_TRUE(Mask("dd/mm/yyyy").read(empty).isNull()) << empty;
        EXPECT_TRUE(Mask("dd/mm/yyyy").fits(empty)) << empty;
    }
    for (const char *wrong : {"31/02/2026", "01/02/0000"}) EXPECT_FALSE(Mask("dd/mm/yyyy").fits(wrong)) << wrong;
    // A year typed as 26 means 2026; field gives the completed text, and read the completed value.
    EXPECT_EQ(Mask("dd/mm/yyyy").field("01/02/0026"), "01/02/2026");
    EXPECT_EQ(Mask("dd/mm/yyyy hh:mm").read("01/02/0026 08:30"), QDateTime(QDate(2026, 2, 1), QTime(8, 30)));
    EXPECT_FALSE(Mask("", MaskKind::Decimal).fits("abc"));
}

/// The text of a field while keys arrive. "|" marks the caret; before the first key all is selected where there is none. "<" is Backspace,
/// ">" Delete.
static std::string typed(const Mask &mask, QString text, const QString &keys) {
    Edited now;
    // The caret has to be found before remove takes the bar out of the text. Without a bar indexOf
    // gives -1, which the next lines turn into caret 0 with the whole text selected.
    now.caret = int(text.indexOf('|'));
    now.text = text.remove('|');
    int selected = now.caret < 0 ? int(text.size()) : 0;
    if (now.caret < 0) now.caret = 0;
    for (QChar key : keys) {
        const bool erases = key == '<' || key == '>';
        const Edited next = erases ? mask.erased(now.text, now.caret, selected, key == '>')
            : mask.typed(now.text, now.caret, selected, key);
        // A refused key leaves text, caret and selection alone, and the next key is tried on the
        // same state.
        if (!next.accepted) continue;
        now = next;
        selected = 0;
    }
    return now.text.insert(now.caret, '|').toStdString();
}

// Digits of a year come in from the right: the last two keys of "010226" make it 0002 and then
// 0026. It is not completed to 2026 while typing, because more digits may follow: 2026 itself
// passes through 0002, 0020 and 0202. A "/" closes a part early, so "5/6/2026" becomes
// "05/06/2026".
TEST(Mask, FollowsTyping) {
    // In amounts a comma or a point moves the caret to the decimals, where keys overwrite: "12.57"
    // gives "12,57", and a further 9 is refused. Whole digits are inserted and grouped again, so 9
    // after the 1 of "1.234,00" gives "19.234,00"; a seventh one under "###,###.00" is refused.
    // Backspace behind a mark of thousands takes the digit before it: "1.|234,00" becomes
    // "|234,00".
    struct { const char *mask, *before, *keys, *after; } cases[] = {
        // amounts: whole part, comma or keypad point, decimals overwrite
        {"###,###.00", ",00", "1234", "1.234|,00"}, {"###,###.00", ",00", "12,5", "12,5|0"}, {"###,###.00", ",00", "12.57", "12,57|"},
        {"###,###.00", ",00", "12,579", "12,57|"}, {"###,###.00", "999,99", "5", "5|,00"}, {"###,###.00", "999,99", ".5", ",5|0"},
        {"###,###.00", "1|.234,00", "9", "19|.234,00"},
        {"###,###.00", "123.456|,00", "7", "123.456|,00"}, {"###,###.00", "12|,50", ",", "12,|50"},
        {"###,###.00", ",00", "0", "0|,00"}, {"###,###.00", ",00", "0,5", ",5|0"}, {"###,###.00", ",00", "05", "5|,00"},
        {"###,###.00", ",00", "a5 b", "5|,00"}, {"###,##0.00", "|0,00", "5", "5|,00"}, {"###,##0.00", "0|,00", "5", "5|,00"},
        {"###,###.0##", ",0", "1,505", "1,505|"},
        // the sign
        {"###,###.00", ",00", "-5", "-5|,00"}, {"###,###.00", "800|,00", "-", "-800|,00"}, {"###,###.00", "-800|,00", "-", "800|,00"},
        {"###,###.00", "-800|,00", "+", "800|,00"}, {"###,###.00", "-800,00", "3", "3|,00"}, {"###,###.00", "-8|,00", "<<", "|,00"},
        // Backspace and Delete
        {"###,###.00", "1.234|,00", "<", "123|,00"}, {"###,###.00", "1.|234,00", "<", "|234,00"}, {"###,###.00", "12,57|", "<", "12,5|0"},
        {"###,###.00", "12,|50", "<", "12|,50"}, {"###,###.00", "12|,50", ">>", "12,|00"}, {"###,###.00", "|1.234,00", ">", "|234,00"},
        {"###,###.00", "12,50", "<", "|,00"}, {"###,###.00", "12,50|", ">", "12,50|"}, {"#####", "0|", "<", "|"},
        // whole numbers
        {"#####", "", "08001", "8001|"}, {"#####", "", "1234567", "12345|"}, {"#####", "", "12,5", "125|"}, {"0000", "0000", "12", "0012|"},
        {"##0", "0", "25", "25|"}, {"###,##0", "0", "12345", "12.345|"}, {"#####", "1|2", "-", "-1|2"},
        // dates overwrite and pass their marks
        {"dd/mm/yyyy", "00/00/0000", "31122026", "31/12/2026|"}, {"dd/mm/yyyy", "00/00/0000", "31/12/2026", "31/12/2026|"},
        {"dd/mm/yyyy", "01/02/2026", "5", "5|0/00/0000"}, {"dd/mm/yyyy", "00/00/0000", "5/6/2026", "05/06/2026|"},
        {"dd/mm/yyyy", "01/|02/2026", "12", "01/12/|2026"}, {"dd/mm/yyyy", "01/|02/2026", "<", "0|0/02/2026"},
        {"dd/mm/yyyy", "01|/12/2026", ">", "01/0|2/2026"}, {"dd/mm/yyyy", "31/12/2026", "<", "|00/00/0000"},
        {"dd/mm/yyyy", "31/12/2026|", "1", "31/12/2026|"},
        {"dd/mm/yyyy hh:mm", "00/00/0000 00:00", "31122026 0830", "31/12/2026 08:30|"},
        {"dd/mm/yyyy", "00/00/0000|", "31122026", "31/12/2026|"}, {"hh:mm", "00:00", "0030", "00:30|"},
        // years of two digits
        {"dd/mm/yyyy", "00/00/0000", "010226", "01/02/0026|"}, {"dd/mm/yyyy", "00/00/0000", "1/2/26", "01/02/0026|"},
        {"dd/mm/yyyy", "31/12/|2025", "26", "31/12/0026|"}, {"dd/mm/yyyy", "31/12/|2025", "2026", "31/12/2026|"},
        {"dd/mm/yyyy", "31/12/2025|", "<6", "31/12/2026|"}, {"dd/mm/yyyy", "31/12/0035|", "<<26", "31/12/0026|"},
        {"dd/mm/yyyy hh:mm", "00/00/0000 00:00", "1/2/26 0830", "01/02/0026 08:30|"}, {"yyyy/mm/dd", "0000/00/00", "26/1/2", "0026/01/2|0"},
        // texts
        {"aaaaaaaa", "", "ana-1", "ana1|"}, {"!!!!!", "", "ab1", "AB1|"},
        {"xxx", "", "abcd", "abc|"}, {"####-####", "", "12345", "1234-5|"},
        {"####-####", "1234-5|", "<<", "123|"}, {"xxx", "a|b", "x", "ax|b"}, {"xxx", "abc", "d", "d|"}, {"xxx", "a|bc", ">", "a|c"},
        {"", "a|b", "x<<", "|b"},
    };
    for (auto &c : cases) EXPECT_EQ(typed(Mask(c.mask), c.before, c.keys), c.after) << c.mask << ": " << c.keys << " in " << c.before;
}

TEST(Mask, SaysWhenAFieldIsFull) {
    EXPECT_TRUE(Mask("##").typed("1", 1, 0, '2').full);
    EXPECT_FALSE(Mask("##").typed("", 0, 0, '2').full);
    EXPECT_TRUE(Mask("dd/mm/yyyy").typed("01/02/2020", 9, 0, '6').full);
    // 0202 followed by 6 is 2026, which has its four digits and is full; 0002 followed by 6 is
    // 0026, where two more may come.
    EXPECT_TRUE(Mask("dd/mm/yyyy").typed("01/02/0202", 10, 0, '6').full);
    EXPECT_FALSE(Mask("dd/mm/yyyy").typed("01/02/0002", 10, 0, '6').full);
    EXPECT_TRUE(Mask("##0.00").typed("1,50", 3, 0, '1').full);
    EXPECT_TRUE(Mask("!!").typed("A", 1, 0, 'b').full);
}

TEST(Mask, TakesPastedValues) {
    // A pasted number is taken whole or not at all: 8412345678905 does not fit "###", so the 1
    // stays. A text mask takes what fits, so "ab-cde" under "aaaa" gives "abcd". "010226" ends as
    // "01/02/2026", with its year complete, unlike the same keys typed one by one.
    struct { const char *mask, *before; int caret, selected; const char *clipboard, *after; } cases[] = {
        {"###,###.00", "5,00", 0, 4, "1.234,5", "1.234,50"},
        {"###,###.00", "5,00", 0, 4, "1.234,50 €", "1.234,50"}, {"###,###.00", "5,00", 1, 0, "12", "512,00"},
        {"###,###.00", "5,00", 0, 4, "Factura 12 de 2026", "5,00"}, {"dd/mm/yyyy", "00/00/0000", 0, 0, "31 dic 2026", "00/00/0000"},
        {"###,###.00", "5,00", 0, 4, "abc", "5,00"}, {"dd/mm/yyyy", "00/00/0000", 0, 0, "2026-12-31", "31/12/2026"},
        {"dd/mm/yyyy", "31/12/2026", 0, 10, "01/02/202612", "31/12/2026"}, {"dd/mm/yyyy", "31/12/2026", 0, 10, "010226", "01/02/2026"},
        {"###", "1", 0, 1, "8412345678905", "1"}, {"###", "1", 0, 1, "120", "120"}, {"##0.00", "0,00", 0, 0, "1500", "0,00"},
        {"aaaa", "", 0, 0, "ab-cde", "abcd"}, {"####-####", "", 0, 0, "12345678", "1234-5678"},
    };
    for (auto &c : cases)
        EXPECT_EQ(Mask(c.mask).pasted(c.before, c.caret, c.selected, c.clipboard).text, c.after) << c.clipboard << " into " << c.mask;
}
