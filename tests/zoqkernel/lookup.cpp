#include "shop.h"
#include "zoqkernel/lists/w_seleccion.h"

// The lookup window of a shop with several companies.

class LookupWindow : public testing::Test {
protected:
    LookupWindow() { sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc, emp_cif) VALUES (25, 'CAÑA O''NEILL', ''), (26, 'CAÑAMO', 'B120'), (120, 'GORRAS', '')"); }
    static QString offered(w_seleccion &w) {
        QStringList names;
        for (Row row : w.dw_1) names << row["nombre"].text();
        return names.join(", ");
    }
    static QString chosen(w_seleccion &w) { return w.dw_1.item(w.dw_1.nextSelected(0), "nombre").text(); }
};

TEST_F(LookupWindow, ANameAndEnterTwiceAnswer) {
    auto &w = start<w_seleccion>();
    keys("\n");
    click(w.sle_2);
    keys("o'neill\n");
    EXPECT_EQ(chosen(w), "CAÑA O'NEILL");
    keys("\n");
    EXPECT_EQ(answerOf(w).number(), 25);
}

TEST_F(LookupWindow, FiltersByNameAndNumber) {
    auto &w = start<w_seleccion>();
    const QString all = "CAÑA O'NEILL, CAÑAMO, GORRAS, MI TIENDA";
    const struct { const char *name, *code; QString offered; } filters[] = {
        {"", "", all}, {"GOR", "", "GORRAS"}, {"ca", "2", ""}, {"O", "25", "CAÑA O'NEILL"}, {"", "120", "GORRAS"}, {"120", "", "CAÑAMO"},
    };
    for (const auto &f : filters) {
        click(w.pb_5);
        EXPECT_EQ(offered(w), all);
        type(w.sle_2, f.name);
        type(w.sle_1, f.code);
        click(w.pb_4);
        EXPECT_EQ(offered(w), f.offered) << f.name << " " << f.code;
    }
}

TEST_F(LookupWindow, TheMouseChoosesSortsAndAnswers) {
    auto &w = start<w_seleccion>();
    click(w.pb_1);
    EXPECT_TRUE(opened<w_seleccion>()) << "nothing has been chosen";
    click(w.dw_1, 2);
    EXPECT_EQ(chosen(w), "CAÑAMO");
    doubleClick(w.dw_1, 0, "codigo_t");
    EXPECT_EQ(w.dw_1.item(1, "codigo"), 1);
    doubleClick(w.dw_1, 3);
    EXPECT_EQ(answerOf(w).number(), 26);

    auto &again = start<w_seleccion>();
    click(again.dw_1, 2);
    press(Key::Esc);
    EXPECT_FALSE(opened<w_seleccion>());
    EXPECT_FALSE(answerOf(again));
}

TEST_F(LookupWindow, TypingInTheListLeadsToTheRow) {
    auto &w = start<w_seleccion>();
    w.dw_1.setFocus();
    EXPECT_EQ(chosen(w), "CAÑA O'NEILL");
    keys("cañam");
    EXPECT_EQ(chosen(w), "CAÑAMO");
    keys("x");
    EXPECT_EQ(chosen(w), "CAÑAMO");
    w.timer();                                   // a second later
    keys("g");
    EXPECT_EQ(chosen(w), "GORRAS");
    press(Key::PageUp);
    keys("\n");
    EXPECT_EQ(answerOf(w).number(), 25) << "what is highlighted is what was chosen";
}
