/*
 * Drives the user windows through the keyboard and mouse as a cashier would, and checks whom the
 * program takes to be working afterwards. Two small windows defined here stand around the real
 * ones: one hosts the user strip and counts its clicks, the other can refuse to close. The state
 * in common is global: gv_key holds the current user, gla_usupk the list of those who have joined.
 * A dialog's input is handed to drive before the key or click that opens it.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmain/w_main.h"
#include "zoqusers/uo_titulo_usuario.h"
#include "zoqusers/w_cambio_usuario.h"
#include "zoqusers/w_logueados.h"
#include "zoqventas/counter/w_ventas.h"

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

class w_abierta : public w_raiz {
public:
    w_abierta() { change({.kind = Kind::Sheet}); }
    // While pendiente is set the window refuses to close, as one with unsaved work would, and that
    // is enough to stop a change of user.
    bool closequery() override { return !pendiente; }
    bool pendiente = false;
};
const Opens<w_abierta> opensAbierta {"w_abierta"};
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

TEST(ChangeOfUser, TakesTheTerminalOver) {
    start<w_main>();
    start<w_logueados>();
    // The order matters: a wrong password and an unsaved window both leave user 1 at work, so the
    // change to user 2 has to come last.
    const struct { const char *typed; bool unsaved; long user; } cases[] = {
        {"ana\nwrong\n", false, 1}, {"ana\nana\n", true, 1}, {"ana\nana\n", false, 2}};
    for (const auto &c : cases) {
        start<w_abierta>().pendiente = c.unsaved;
        drive("w_cambio_usuario", [&](Window &window) {
            auto &w = static_cast<w_cambio_usuario &>(window);
            keys(c.typed);
            // An accepted password has closed the window by now, so there are no boxes left to
            // look at.
            if (!opened<w_cambio_usuario>()) return;
            EXPECT_EQ(w.em_login.text() + w.sle_clave.text(), "");
            EXPECT_TRUE(w.em_login.hasFocus());
            press(Key::Esc);
        });
        press(Key::F10);
        EXPECT_EQ(gv_key, c.user);
        EXPECT_EQ(opened<w_abierta>() != nullptr, c.user == 1) << "it closes once somebody else works here";
    }
    EXPECT_EQ(opened<w_main>()->title(), "ZOQTPV - 2 - RUIZ MORA, ANA en CAJA 1");
    EXPECT_TRUE(opened<w_logueados>());
}

TEST(ChangeOfUser, LeavesBesideASaleWhatTheMenuOffersHimToo) {
    start<w_main>();
    show("w_articulos");
    show("w_clientes");
    auto &w = start<w_ventas>();
    drive("w_cambio_usuario", [](Window &) { keys("ana\nana\n"); });
    press(Key::F10);
    EXPECT_TRUE(opened<w_ventas>());
    EXPECT_EQ(w.uo_1.il_usu_pk, 2);
    EXPECT_FALSE(opened("w_articulos")) << "the manager's";
    EXPECT_TRUE(opened("w_clientes")) << "hers too, though she may do less than he";

    kernel->f_set_descriptor(VARIOS_USUARIOS, "1");           // they take turns, without a password
    // User 2 is at work after the first F10, so the next turn goes to user 1.
    gla_usupk = {1, 2};
    press(Key::F10);
    EXPECT_EQ(gv_key, 1);
    EXPECT_EQ(w.uo_1.il_usu_pk, 1);
    EXPECT_TRUE(opened("w_clientes"));
}

TEST(LoggedInUsers, JoinAndLeaveInTheirOrder) {
    start<w_main>();
    auto &w = start<w_logueados>();
    const auto joins = [&](const char *typed) {
        drive("w_loguear_usuario", [&](Window &) { keys(typed); });
        click(w.pb_1);
    };
    joins("ana\nana\n");
    // Joining twice adds no second entry.
    joins("ana\nana\n");
    EXPECT_EQ(gla_usupk, (QList<long> {1, 2}));
    ASSERT_EQ(w.dw_1.rowCount(), 2);

    // A click elsewhere in the row removes nobody; p_1 does.
    click(w.dw_1, 1, "compute_1");
    EXPECT_EQ(w.dw_1.rowCount(), 2);
    click(w.dw_1, 1, "p_1");
    joins("admin\nadmin\n");
    EXPECT_EQ(gla_usupk, (QList<long> {2, 1}));
    EXPECT_EQ(w.dw_1.item(2, "usu_pk"), 1);
}
