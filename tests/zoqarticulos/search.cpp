#include "shop.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqarticulos/w_buscaarticulo.h"
#include "zoqkernel/nvo_descriptor.h"

namespace {
/// Writes down which article the box tells of.
class w_anfitrion : public w_raiz {
public:
    w_anfitrion() {
        change({.width = 2500, .height = 700});
        uo_articulo.ue_clicked = [this] { told << QString::number(uo_articulo.get_pk()); };
    }
    uo_buscaarticulo uo_articulo {*this, {.at = {32, 32}, .tab = 10}, Where().add("art_escandallo = 0")};
    SingleLineEdit   sle_otro    {*this, {.at = {32, 300, 400, 92}, .tab = 20}};
    QStringList told;
};
const Opens<w_anfitrion> opens {"w_anfitrion"};
}

TEST(ArticleFinder, FollowsTheCodeThatIsTyped) {
    sqlca.exec("UPDATE articulos SET art_ref = '0000' WHERE art_pk = 3");
    auto &w = start<w_anfitrion>();
    uo_buscaarticulo &box = w.uo_articulo;
    const QString prompt = box.sle_razonsocial.text();
    const struct { const char *code; long article; QString shown; } cases[] = {
        {"0000", 3, "CAFÉ CON LECHE"}, {"00002", 2, "CINTURÓN"}, {"000022", 0, "No se ha encontrado"}, {"2000000000015", 1, "CAMISETA"},
        {"00004", 0, "No se ha encontrado"},     // withdrawn
        {"", 0, prompt},
    };
    for (const auto &c : cases) {
        box.sle_codigo.setText("");
        type(box.sle_codigo, c.code);
        EXPECT_EQ(box.get_pk(), c.article) << c.code;
        EXPECT_EQ(box.sle_razonsocial.text(), c.shown) << c.code;
    }
    EXPECT_TRUE(box.init("00002"));
    EXPECT_EQ(box.istr.pro_pk, 2);
    EXPECT_EQ(box.istr.iva, 21);
    EXPECT_EQ(box.istr.modelo, "CIN-20");
    sqlca.exec("UPDATE articulos SET art_escandallo = 1 WHERE art_pk = 3");
    EXPECT_FALSE(box.init("0000")) << "the window wants no composite ones";
    box.reset();
    EXPECT_EQ(box.sle_razonsocial.text(), prompt);
}

TEST(ArticleFinder, TellsOnlyWhatTheUserDoes) {
    auto &w = start<w_anfitrion>();
    uo_buscaarticulo &box = w.uo_articulo;
    box.init("00002");
    click(box.sle_codigo);
    click(w.sle_otro);
    answer("w_buscaarticulo");
    click(box.cb_buscar);
    EXPECT_EQ(w.told.join(' '), "") << "left without a choice";
    EXPECT_EQ(box.get_pk(), 2);

    type(box.sle_codigo, "x");
    drive("w_buscaarticulo", [](Window &search) {
        EXPECT_EQ(static_cast<w_buscaarticulo &>(search).dw_listadoarticulos.rowCount(), 3);
        keys("cin\n\n");
    });
    press(Key::F9);
    click(w.sle_otro);
    type(box.sle_codigo, "00003");
    click(w.sle_otro);
    EXPECT_EQ(w.told.join(' '), "2 3");
}
