/*
 * Looks for customers by name and tax number, and checks which codes are listed and which one the
 * window answers with by keyboard, mouse or finger. The fixture adds three customers to those the
 * test shop already has, and found() turns the list into one text, so a comparison covers the
 * order of the rows too. The last test opens the question about a sale's amounts when its customer
 * changes.
 */
#include "shop.h"
#include "zoqclientes/w_buscacliente.h"
#include "zoqkernel/nvo_descriptor.h"

class CustomerSearch : public testing::Test {
protected:
    // A code is the shop in two digits and the customer in at least four: 32 of shop 2 is 020032,
    // and 12345 of shop 1 is 0112345. Customer 31 is inactive and must not turn up, though his
    // name and tax number match some searches.
    CustomerSearch() {
        sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_ape1, cli_cif, cli_obs, cli_activo_sn)"
                   " VALUES (12345, 1, 'ANA', 'O''NEILL', 'PT5014426X', 'prima de garcía', 1),"
                   " (31, 1, 'ANA', 'GARCÍA', '4X', '', 0), (32, 2, 'LUNA', 'GARCÍA', 'PT8014426005X', '', 1)");
    }
    static QString found(w_buscacliente &w) {
        QStringList codes;
        for (Row row : w.dw_listado) codes << row["compute_3"].text();
        return codes.join(' ');
    }
};

TEST_F(CustomerSearch, FindsActiveCustomersByWordsAndTaxNumber) {
    auto &w = start<w_buscacliente>();
    // Words match in any order, without regard to case or accents, and also in the remarks: that
    // is how GARCIA finds 0112345. Without blanks and dots, PT 501.442.6X0 is one character longer
    // than the stored PT5014426X and still finds it.
    const struct { const char *name, *tax, *found; } cases[] = {
        {" garcía  ana ", "", "0112345"}, {"GARCIA", "", "020032 010002 0112345"},
        {"o'neill", "", "0112345"}, {"luna", "b1", "010003"}, {"", "b-11.111.119", "010003"}, {"", "X", "020032 0112345"}, {"nadie", "", ""},
        {"", "PT 501.442.6X0", "0112345"}, {"", "pt-8014426005x", "020032"},    // one was cut when the column was shorter
    };
    for (const auto &c : cases) {
        // F5 empties the list, so that what is found afterwards can't be left over from the case
        // before.
        press(Key::F5);
        EXPECT_EQ(found(w), "");
        type(w.sle_nombre, c.name);
        type(w.sle_cif, c.tax);
        click(w.cb_1);
        EXPECT_EQ(found(w), c.found) << c.name << "/" << c.tax;
    }
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    press(Key::F5);
    press(Key::F6);
    EXPECT_EQ(found(w), "010001 010002 010003 0112345");
    for (const char *name : {"ana", "luna"}) {   // one search replaces the other
        keys(name);
        press(Key::F6);
        EXPECT_EQ(w.sle_nombre.text(), name);
    }
    press(Key::Enter);                           // to the list
    press(Key::F6);
    keys("ana");
    EXPECT_EQ(w.sle_nombre.text(), "ana");
}

TEST_F(CustomerSearch, AnswersWithTheCodeOfTheChosenOne) {
    auto &w = start<w_buscacliente>();
    // The second Enter has nobody to choose, so the window stays open with the focus on the name.
    keys("nadie\n\n");
    EXPECT_TRUE(w.sle_nombre.hasFocus());
    w.sle_nombre.setText("");
    keys("garcia\n");
    press(Key::Down);
    press(Key::Enter);
    EXPECT_EQ(answerOf(w).text(), "010002");

    auto &mouse = start<w_buscacliente>();
    // A double click on the heading, row 0, chooses nobody; the next one, on row 2, gives the
    // answer.
    doubleClick(mouse.dw_listado, 0, "compute_3_t");
    doubleClick(mouse.dw_listado, 2);
    EXPECT_EQ(answerOf(mouse).text(), "010002");

    auto &nobody = start<w_buscacliente>();
    press(Key::Esc);
    EXPECT_FALSE(answerOf(nobody));
}

TEST_F(CustomerSearch, AcceptsByFingerOnlyWhomTheTextMeans) {
    kernel->f_set_descriptor(TACTIL, "1");
    const struct { const char *name; long touched; const char *answer; } cases[] = {
        {"", 0, "010001"}, {"merceria", 0, "010003"}, {"garcia", 0, ""}, {"garcia", 2, "010002"}, {"nadie", 0, ""}};
    for (const auto &c : cases) {
        SCOPED_TRACE(c.name);
        auto &w = start<w_buscacliente>();
        const auto accept = std::ranges::find_if(w.controls, [](Control *one) { return dynamic_cast<Aceptar_tactil *>(one); });
        keys(c.name);
        click(**accept);
        if (c.touched) {
            click(w.dw_listado, c.touched);
            click(**accept);
        }
        EXPECT_EQ(answerOf(w).text(), c.answer);
        if (*c.answer) continue;
        click(**accept);                         // once more: the keyboard on the screen goes on with the name
        EXPECT_EQ(w.dw_listado.nextSelected(0), 0);
        EXPECT_TRUE(w.sle_nombre.hasFocus());
        press(Key::Esc);
    }
}

TEST(CustomerOfSale, IsChangedWithOrWithoutTheAmounts) {
    // Enter takes the first button, answer 1; Tab moves on to the second, answer 2; Esc answers 0.
    const std::pair<QList<Key>, long> ways[] = {{{Key::Enter}, 1}, {{Key::Tab, Key::Enter}, 2}, {{Key::Esc}, 0}};
    for (const auto &[pressed, answer] : ways) {
        Window *w = show("w_cambio_cliente", str_parametros_ventana {{"24,20", "22,72"}});
        settle();
        for (const Key key : pressed) press(key);
        EXPECT_EQ(answerOf(*w).number(), answer);
    }
}
