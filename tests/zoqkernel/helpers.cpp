#include "shop.h"
#include "zoqkernel/nvo_dw.h"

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
    const auto first = [&](const char *heading) { doubleClick(list, 0, heading); return list.item(1, "art_desc").text(); };
    EXPECT_EQ(first("art_desc_t"), QString("CAFÉ CON LECHE"));
    EXPECT_EQ(first("art_desc_t"), QString("GORRA"));
    EXPECT_EQ(first("art_pk_t"), QString("CAMISETA"));
}
