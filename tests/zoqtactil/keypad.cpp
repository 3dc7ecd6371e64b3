/*
 * Taps sequences on the numeric keypad and checks its display, the number typed and the events it
 * raises. A small window appends those events to one string, so their order is checked too.
 */
#include "shop.h"
#include "zoqtactil/uo_numerico.h"

namespace {
class w_teclado : public Window {
public:
    w_teclado() {
        change({.width = 1600, .height = 1500});
        uo_1.ue_actualiza = [this] { raised += uo_1.ll_operacion == uo_numerico::Sumar ? "+" : "-"; };
        // Adds "!" if an operation is still set when the event arrives. The expected text has
        // none, so the keypad must reset it before raising the event.
        uo_1.ue_cambio_precio = [this] { raised += "price " + uo_1.id_resultado.toString() + (uo_1.ll_operacion ? "!" : ""); };
        uo_1.ue_importe_entregado = [this] { raised += "paid " + uo_1.id_resultado.toString(); };
    }
    uo_numerico uo_1 {*this, {.at = {20, 20}, .tab = 10}};
    QString raised = "";
    void press(const QString &keys) {
        const QString names = "0123456789+-C=,";
        // Must stay in the order of names, since the position of a character picks the key: "=" is
        // p_15 and "," is p_14.
        Tecla *const all[] = {&uo_1.p_10, &uo_1.p_1, &uo_1.p_2, &uo_1.p_3, &uo_1.p_4, &uo_1.p_5, &uo_1.p_6, &uo_1.p_7, &uo_1.p_8, &uo_1.p_9,
                              &uo_1.p_11, &uo_1.p_12, &uo_1.p_13, &uo_1.p_15, &uo_1.p_14};
        for (QChar key : keys) click(*all[names.indexOf(key)]);
    }
};
const Opens<w_teclado> opens {"w_teclado"};
} // namespace

TEST(Keypad, Calculates) {
    // An operator first works out what is pending: "5+3-" shows 8 and leaves nothing typed. C also
    // forgets the pending sum, so "5+C3=" gives 3.
    const struct { const char *keys, *display, *typed; } cases[] = {
        {"", "0,00", ""}, {"007", "007", "007"}, {"2,,5", "2,5", "2,5"},
        {"5+3-1=", "7", ""}, {"5-5-3=", "-3", ""}, {"5+3-", "8", ""}, {"2,5+,5=", "3", ""},
        {"=", "0", ""}, {"+", "ERROR", ""}, {"12C", "", ""}, {"5+C3=", "3", ""},
    };
    for (const auto &c : cases) {
        auto &w = start<w_teclado>();
        w.press(c.keys);
        EXPECT_EQ(w.uo_1.sle_1.text(), c.display) << c.keys;
        EXPECT_EQ(w.uo_1.f_get_valor(), c.typed) << c.keys;
        w.leave();
        settle();
    }
}

TEST(Keypad, TellsItsWindowWhatWasAskedFor) {
    auto &w = start<w_teclado>();
    // In this mode plus and minus are reported at once instead of calculating.
    w.uo_1.f_set_modo(1);
    w.press("+-");
    EXPECT_EQ(w.raised, "+-");
    w.uo_1.f_set_modo(0);
    w.uo_1.ll_operacion = uo_numerico::CambioPrecio;
    w.press("9,95=");
    EXPECT_EQ(w.raised, "+-price 9.95");
    w.uo_1.f_set_cero();
    w.uo_1.ll_operacion = uo_numerico::ImporteEntregado;
    w.press("20=");
    EXPECT_EQ(w.raised, "+-price 9.95paid 20");
    EXPECT_EQ(w.uo_1.f_get_valor(), "20");
}
