#include "shop.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_titulo_usuario.h"

namespace {
class w_mostrador : public w_raiz {
public:
    w_mostrador() {
        change({.width = 1600, .height = 300});
        uo_1.ue_clicked = [this] { ++clicks; };
    }
    uo_titulo_usuario uo_1 {*this, {.at = {30, 50, 1527, 104}}};
    int clicks = 0;
};
const Opens<w_mostrador> opens {"w_mostrador"};
}

TEST(UserStrip, ShowsWhoWorksAndTakesClicksOnTheName) {
    auto &w = start<w_mostrador>();
    EXPECT_EQ(w.uo_1.il_usu_pk, gv_key);
    w.uo_1.f_init(2);
    EXPECT_EQ(w.uo_1.dw_user.text(), "2 - RUIZ MORA, ANA");
    EXPECT_EQ(w.uo_1.is_dni, "11111111H");
    click(w.uo_1.dw_user);
    click(w.uo_1.p_2);
    EXPECT_EQ(w.clicks, 1);

    w.uo_1.f_init(99);
    EXPECT_EQ(w.uo_1.il_usu_pk, 0);
    EXPECT_EQ(w.uo_1.is_nombre_usuario + w.uo_1.is_dni + w.uo_1.dw_user.text(), "");
}
