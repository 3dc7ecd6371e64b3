/*
 * Checks that translating a window reaches the title, captions, nested panels and DataWindow texts
 * whose tag carries a numbered entry, while typed text and controls without such a tag stay as
 * they are.
 */
#include "shop.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

class uo_datos : public Panel {
public:
    uo_datos(Container &parent, const Face &face) : Panel(parent, face) {}
    StaticText     st_cliente {*this, {.at = {0, 0, 400, 80}, .text = "Cliente:", .tag = "I:10366#"}};
    SingleLineEdit sle_nombre {*this, {.at = {0, 100, 400, 80}, .text = "Ana", .tag = "I:10366#"}};
};

class w_ficha : public Window {
public:
    w_ficha() { change({.title = "Mantenimiento de textos", .tag = "I:11513#"}); }
    CommandButton cb_guardar {*this, {.at = {0, 0, 400, 80}, .text = "Guardar", .tag = " I:13# : "}};
    // The number has no "I:" before it and no "#" behind it, so it isn't taken for an entry and
    // the caption stays "Otro".
    CommandButton cb_otro    {*this, {.at = {0, 0, 400, 80}, .text = "Otro", .tag = "10058"}};
    uo_datos      uo_1       {*this, {.at = {0, 0, 400, 80}}};
    DataWindow    dw_1       {*this, {.at = {0, 0, 400, 80}, .tag = "I:13#", .layout = "dw_articulo"}};
};
const Opens<w_ficha> opens {"w_ficha"};

}

TEST(Translation, ReachesAllThatIsLabelledAndNothingThatIsTyped) {
    auto &w = start<w_ficha>();
    // Read before anything is translated, so that the last line can tell that a new DataStore of
    // the same layout still has the original text.
    const QString family = w.dw_1.get("famart_pk_t.text").text();
    for (long language : {2, 1, 2}) {            // a colon stays one colon
        idioma->f_init(language);
        idioma->f_formatear(w);
    }
    EXPECT_EQ(w.title(), idioma->getitem(11513));
    EXPECT_EQ(w.cb_guardar.text(), "Save");
    EXPECT_EQ(w.cb_otro.text(), "Otro");
    EXPECT_EQ(w.uo_1.st_cliente.text(), "Customer:");
    EXPECT_EQ(w.uo_1.sle_nombre.text(), "Ana");
    EXPECT_EQ(w.dw_1.get("famart_pk_t.text").text(), "Family:");
    EXPECT_EQ(DataStore("dw_articulo").get("famart_pk_t.text").text(), family);
}
