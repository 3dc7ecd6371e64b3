/*
 * Puts the article search box into a window of its own and reads the found key back after typing,
 * choosing from the list, cancelling it and clearing. Key, VAT rate and text have to go together.
 */
#include "shop.h"
#include "zoqarticulos/uo_busca_articulo.h"
#include "zoqlogin/w_seleccion.h"

namespace {
class w_codigo : public w_raiz {
public:
    w_codigo() { change({.width = 2500, .height = 600}); }
    uo_busca_articulo uo_1 {*this, {.at = {32, 32}, .tab = 10}};
};
const Opens<w_codigo> opens {"w_codigo"};
}

TEST(ArticleBox, FindsByCodeOrFromTheList) {
    uo_busca_articulo &box = start<w_codigo>().uo_1;
    type(box.em_1, "3");
    EXPECT_EQ(box.il_pk(), 3);
    EXPECT_EQ(box.id_iva_valor(), Decimal(10));
    keys("9");
    EXPECT_EQ(box.il_pk(), 0);
    EXPECT_TRUE(box.id_iva_valor().isNull());
    // An empty code filled up with zeros would be 00000, so this article would turn up if empty
    // input were searched.
    sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, estart_pk) VALUES (30, '00000', 'BOLSA', 2)");
    type(box.em_1, "");
    press(Key::End);
    EXPECT_EQ(box.il_pk(), 0) << "nothing typed, nothing found";

    drive("w_seleccion", [](Window &list) {
        auto &w = static_cast<w_seleccion &>(list);
        EXPECT_EQ(w.dw_1.rowCount(), 3) << "withdrawn articles aren't offered";
        doubleClick(w.dw_1, w.dw_1.find("clave = 2"));
    });
    click(box.pb_2);
    EXPECT_EQ(box.em_1.text(), "00002");
    EXPECT_EQ(box.il_pk(), 2);
    EXPECT_TRUE(box.em_1.hasFocus());
    // The list closes without a choice, and article 2 stays.
    answer("w_seleccion");
    click(box.pb_2);
    EXPECT_EQ(box.il_pk(), 2);
    box.f_init(0);
    EXPECT_EQ(box.em_1.text(), "");
    EXPECT_EQ(box.il_pk(), 0);
}
