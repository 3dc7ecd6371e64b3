/*
 * Opens w_seleccion with one offer after another and checks what it lists and what it answers.
 * Choosing has two steps: a row is highlighted in dw_1 by mouse, typing or filter, then Enter, a
 * double click or pb_1 closes the window, and answerOf gives the key of that row. After Esc there
 * is no answer.
 */
#include "shop.h"
#include "zoqlogin/w_seleccion.h"

// The selection window, with the articles of the small shop and two more. GORRA is withdrawn.

class LookupWindow : public testing::Test {
protected:
    LookupWindow() {
        // The references 00120 and 120-B differ only in zeros and a suffix, and the names bring an
        // Ñ and an apostrophe, so filters have near misses to keep apart. The rows must exist
        // before a test opens its window.
        sqlca.exec("INSERT INTO articulos (art_pk, art_ref, art_desc, estart_pk) VALUES (25, '00120', 'CAÑA O''NEILL', 1),"
                   " (26, '120-B', 'CAÑAMO', 1)");
    }
    static QString offered(w_seleccion &w) {
        QStringList names;
        for (Row row : w.dw_1) names << row["nombre"].text();
        return names.join(", ");
    }
    static QString chosen(w_seleccion &w) { return w.dw_1.item(w.dw_1.nextSelected(0), "nombre").text(); }
};

TEST_F(LookupWindow, ANameAndEnterTwiceAnswer) {
    auto &w = start<w_seleccion>(w_seleccion::ActiveArticles);
    // Must not close the window, since no row has been chosen yet.
    keys("\n");
    click(w.sle_2);
    // The first Enter filters and highlights the match, regardless of case; the second one answers
    // with it.
    keys("o'neill\n");
    EXPECT_EQ(chosen(w), "CAÑA O'NEILL");
    keys("\n");
    EXPECT_EQ(answerOf(w).number(), 25);
}

TEST_F(LookupWindow, FiltersNeverShowWhatIsNotOffered) {
    auto &w = start<w_seleccion>(w_seleccion::ActiveArticles);
    const QString all = "CAFÉ CON LECHE, CAMISETA, CAÑA O'NEILL, CAÑAMO, CINTURÓN";
    // Name and code must both match. The code has to match as a whole apart from leading zeros:
    // 120 finds 00120 but not 120-B, and 2 finds neither. The name field also looks into the code,
    // so "120-" finds CAÑAMO. A code of just "-" filters nothing.
    const struct { const char *name, *code; QString offered; } filters[] = {
        {"", "", all}, {"CAM", "", "CAMISETA"}, {"ca", "2", ""}, {"O", "120", "CAÑA O'NEILL"},
        {"", "120", "CAÑA O'NEILL"}, {"120-", "", "CAÑAMO"}, {"GORRA", "", ""}, {"", "-", all},
    };
    for (const auto &f : filters) {
        // Brings back the full list, so that no case builds on the filter before it.
        click(w.pb_5);
        EXPECT_EQ(offered(w), all);
        type(w.sle_2, f.name);
        type(w.sle_1, f.code);
        click(w.pb_4);
        EXPECT_EQ(offered(w), f.offered) << f.name << " " << f.code;
    }
    w.leave();
    // GORRA is stored, then, and it was the kind of offer that kept it out above.
    EXPECT_TRUE(offered(start<w_seleccion>(w_seleccion::Articles)).contains("GORRA"));
}

TEST_F(LookupWindow, TheMouseChoosesSortsAndAnswers) {
    auto &w = start<w_seleccion>(w_seleccion::Articles);
    click(w.pb_1);
    EXPECT_TRUE(opened<w_seleccion>()) << "nothing has been chosen";
    click(w.dw_1, 2);
    EXPECT_EQ(chosen(w), "CAMISETA");
    doubleClick(w.dw_1, 0, "codigo_t");
    EXPECT_EQ(w.dw_1.item(1, "codigo"), "00001");
    // By name the third row would be CAÑA O'NEILL with key 25. The answer 3 shows that the row
    // counts as it stands after sorting.
    doubleClick(w.dw_1, 3);
    EXPECT_EQ(answerOf(w).number(), 3);

    auto &again = start<w_seleccion>(w_seleccion::Articles);
    click(again.dw_1, 2);
    // A row is highlighted, but Esc must not pass it on.
    press(Key::Esc);
    EXPECT_FALSE(opened<w_seleccion>());
    EXPECT_FALSE(answerOf(again));
}

TEST_F(LookupWindow, TypingInTheListLeadsToTheRow) {
    auto &w = start<w_seleccion>(w_seleccion::Articles);
    w.dw_1.setFocus();
    EXPECT_EQ(chosen(w), "CAFÉ CON LECHE");
    // Letters add up to the beginning of a name: "caña" would still fit CAÑA O'NEILL, the m leads
    // on to CAÑAMO. A letter that leads nowhere, as the x below, leaves the choice alone.
    keys("cañam");
    EXPECT_EQ(chosen(w), "CAÑAMO");
    keys("x");
    EXPECT_EQ(chosen(w), "CAÑAMO");
    // Called by hand instead of waiting. It forgets the letters typed so far; otherwise the g
    // would be added to "cañamx" and find nothing.
    w.timer();                                   // a second later
    keys("g");
    EXPECT_EQ(chosen(w), "GORRA");
    press(Key::PageUp);
    keys("\n");
    EXPECT_EQ(answerOf(w).number(), 3) << "what is highlighted is what was chosen";
}

TEST_F(LookupWindow, TransportsAndRemarksAreTypedHereToo) {
    const struct { w_seleccion::Offer offer; const char *title, *typed, *stored; } cases[] = {
        {w_seleccion::Transports, "Seleccione el transporte", "1234 bcd", "SELECT trans_matricula FROM transportes WHERE trans_pk = ?"},
        {w_seleccion::Remarks, "Seleccione las observaciones", "Frágil",
         "SELECT observaciones_desc FROM observaciones WHERE observaciones_pk = ?"}};
    for (const auto &[offer, title, typed, stored] : cases) {
        auto &w = start<w_seleccion>(offer);
        EXPECT_EQ(w.title(), title);
        // Remarks have no code, so the field for it is hidden.
        EXPECT_EQ(w.sle_1.visible(), offer == w_seleccion::Transports);
        // Starts a new row that takes the typed text at once; pb_1 then stores it and answers with
        // its new key.
        click(w.pb_3);
        keys(typed);
        click(w.pb_1);
        EXPECT_FALSE(opened<w_seleccion>());
        // Compared without case, as the window may store the text in another case than it was
        // typed.
        EXPECT_EQ(sqlca.value(stored, answerOf(w).number()).text().toLower(), QString(typed).toLower());
        EXPECT_EQ(offered(start<w_seleccion>(offer)).toLower(), QString(typed).toLower());
        press(Key::Esc);
    }
}

TEST_F(LookupWindow, WarehousesOfACompanyStandOut) {
    // Names no company, so this warehouse is listed but has preseleccion 0, while TIENDA has 1.
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'ALMACÉN')");
    auto &w = start<w_seleccion>(-1);
    EXPECT_EQ(offered(w), "ALMACÉN, TIENDA");
    EXPECT_EQ(w.dw_1.item(1, "preseleccion"), 0);
    EXPECT_EQ(w.dw_1.item(2, "preseleccion"), 1);
    w.leave();
    EXPECT_EQ(offered(start<w_seleccion>(w_seleccion::Companies)), "MI TIENDA");
}
