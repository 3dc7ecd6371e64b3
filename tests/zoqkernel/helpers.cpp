/*
 * Tests small helpers of two kinds: those for plain values, which read and change single bits or
 * work on lists of strings, and those of gv_dw, which sort a DataWindow or put an empty choice
 * into its drop-down. The second kind needs an open window, so a bare w_lista with one list is
 * defined here, and each of these tests gives that list its own content.
 */
#include "shop.h"
#include "zoqkernel/n_zoq_numerical.h"
#include "zoqkernel/nvo_cadenas.h"
#include "zoqkernel/nvo_dw.h"

TEST(Bits, AreReadAndChanged) {
    const n_zoq_numerical bits;
    constexpr qint32 lowest = std::numeric_limits<qint32>::min();
    constexpr qint32 highest = std::numeric_limits<qint32>::max();
    for (qint32 number : {0, 1, 6, -1, -2, lowest, highest}) EXPECT_EQ(bits.of_decimal(bits.of_binary(number)), number);
    EXPECT_EQ(bits.of_binary(6), "011" + QString(29, '0'));
    // The lowest bit comes first, so "0110" is 2 + 4 = 6. The last digit also fills the bits that
    // are missing up to 32: "011" goes on with ones and is -2, "1" is -1. A letter counts as 0.
    const std::pair<const char *, qint32> texts[] = {{"0110", 6}, {"011", -2}, {"10", 1}, {"1", -1}, {"", 0}, {"20", 2}, {"a0", 0}};
    for (auto &[text, number] : texts) EXPECT_EQ(bits.of_decimal(text), number) << text;

    // Bits are counted from 1, which makes 32 the sign of a qint32 and 16 that of a qint16. A bit
    // beyond the type, as 17 below, leaves the number as it is.
    EXPECT_TRUE(bits.of_getbit(-1, 32));
    EXPECT_FALSE(bits.of_getbit(highest, 32));
    EXPECT_EQ(bits.of_setbit(0, 32), lowest);
    EXPECT_EQ(bits.of_clearbit(-1, 32), highest);
    EXPECT_EQ(bits.of_flipbit(6, 2), 4);
    EXPECT_EQ(bits.of_setbit(qint16(0), 16), -32768);
    EXPECT_EQ(bits.of_setbit(qint16(5), 17), 5);
    EXPECT_EQ(bits.of_bitwisexor(-1, 1), -2);
    EXPECT_EQ(bits.of_bitwisenot(qint16(0)), -1);
}

TEST(Strings, AreListed) {
    nvo_cadenas cadenas;
    // Repeats needn't be neighbours, the first of them keeps its place, and case makes a
    // difference.
    EXPECT_EQ(cadenas.f_elimina_repetidos({"a", "b", "a", "A", "b"}), (QStringList {"a", "b", "A"}));
    // The inserted text contains the character sought and must not be replaced again. The next
    // line shows that a search text of two characters replaces nothing.
    EXPECT_EQ(cadenas.f_sustituye_caracter("a-b-c", "-", "--"), "a--b--c");
    EXPECT_EQ(cadenas.f_sustituye_caracter("abc", "bc", "x"), "abc");
    EXPECT_EQ(cadenas.f_dame_lista({"a", "", "b"}, ";"), "a;;b");
}

namespace {
class w_lista : public Window {
public:
    w_lista() { dw_1.doubleclicked = [this] { gv_dw->ordenar(dw_1); }; }
    DataWindow dw_1 {*this, {.at = {0, 0, 3000, 1200}}};
};
const Opens<w_lista> opens {"w_lista"};
}

TEST(Lists, SortByTheHeadingThatIsDoubleClicked) {
    auto &window = start<w_lista>();
    DataWindow &list = window.dw_1;
    list.createFromStatement("SELECT art_pk, art_desc FROM articulos ORDER BY art_pk");
    list.retrieve();
    // Row 0 is the heading. A second double click on the same heading turns the order round, and
    // another heading starts upwards again.
    const auto first = [&](const char *heading) { doubleClick(list, 0, heading); return list.item(1, "art_desc").text(); };
    EXPECT_EQ(first("art_desc_t"), QString("CAFÉ CON LECHE"));
    EXPECT_EQ(first("art_desc_t"), QString("GORRA"));
    EXPECT_EQ(first("art_pk_t"), QString("CAMISETA"));
}

TEST(Lists, OfferNothingAsTheFirstChoice) {
    auto &window = start<w_lista>();
    DataWindow &form = window.dw_1;
    form.setLayout("dw_articulo");
    form.insertRow();
    EXPECT_FALSE(gv_dw->addblanco(form, "art_desc", "famart_pk", "famart_desc"));
    ASSERT_TRUE(gv_dw->addblanco(form, "famart_pk", "famart_pk", "famart_desc"));
    EXPECT_EQ(form.child("famart_pk").find("famart_pk = 0 and famart_desc = '[Ninguno]'"), 1);
    EXPECT_EQ(form.item(1, "famart_pk").toLong(), 0);
    // Tells a real 0 from an empty field, which the number alone might not.
    EXPECT_FALSE(form.item(1, "famart_pk").isNull());
}
