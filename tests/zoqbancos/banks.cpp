/*
 * Drives the window for banks by keyboard and mouse and reads back what reached the table bancos.
 * F1 begins a new record, F2 saves and Esc closes; a refused save leaves the record open for
 * correction.
 */
#include "shop.h"
#include "zoqkernel/windows/w_fichas.h"

class Banks : public testing::Test {
protected:
    static QString stored(const QString &where) {
        return sqlca.value("SELECT group_concat(concat_ws(' ', banco_desc, banco_cta, banco_comi) ORDER BY banco_pk) FROM bancos WHERE "
                           + where).text();
    }
    w_fichas &open() {
        auto &w = startAs<w_fichas>(show("w_bancos"));
        settle();
        return w;
    }
};

TEST_F(Banks, AreAddedWithTheKeyboardAlone) {
    auto &w = open();
    press(Key::F1);
    // Eight digits are refused, so the first F2 stores nothing.
    keys("CAJA DEL SUR\t21000418\t1,25\t");
    answerMessage(1, "20 cifras");
    press(Key::F2);
    edit(w.dw_ficha, 1, "banco_cta", "21000418450200051332");
    press(Key::F2);
    EXPECT_EQ(stored("banco_desc = 'CAJA DEL SUR'"), "CAJA DEL SUR 21000418450200051332 1.25");
    EXPECT_EQ(w.dw_lista.item(w.dw_lista.nextSelected(0), "banco_desc"), "CAJA DEL SUR");
    press(Key::Esc);
    EXPECT_FALSE(opened("w_bancos"));
}

TEST_F(Banks, NeedAName) {
    sqlca.exec("INSERT INTO bancos (banco_pk, banco_desc, banco_cta) VALUES (2, 'OTRO', '22222222222222222222')");
    auto &w = open();
    ASSERT_EQ(w.dw_ficha.item(1, "banco_pk"), 1);
    edit(w.dw_ficha, 1, "banco_desc", " ");
    // The click on another row first asks to save, answered with yes; the missing name then stops
    // both the save and the change of row.
    answerMessage(1, "sin guardar");
    answerMessage(1, "nombre del banco");
    click(w.dw_lista, w.dw_lista.find("banco_pk = 2"));
    EXPECT_EQ(w.dw_ficha.item(1, "banco_pk"), 1) << "what couldn't be saved stays in view";
    EXPECT_TRUE(stored("trim(banco_desc) = ''").isEmpty());
    // Answer 2 gives the change up so that the window can close.
    answerMessage(2);
    press(Key::Esc);
}
