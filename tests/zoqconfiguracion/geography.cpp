/*
 * Edits countries and their provinces in one window, where dw_1 shows the countries on tab 1 and
 * the provinces of the chosen country on tab 2. A test therefore chooses the tab before it looks
 * for a row, and st_padre tells whose provinces are shown. Leaving a tab with changes asks whether
 * to store them, and the reply has to be queued before the tab is changed.
 */
#include "shop.h"
#include "zoqkernel/windows/w_mantenimiento_doble.h"

class Geography : public testing::Test {
protected:
    w_mantenimiento_doble &w = startAs<w_mantenimiento_doble>(show("w_mantenimiento_geografico"));
    Geography() { settle(); }
    void at(const QString &which, const QString &column) { click(w.dw_1, w.dw_1.find(QString("%1 = '%2'").arg(column, which)), column); }
    static QString provinces(const QString &country) {
        // Ordered by key, so that new provinces come in the order in which they were stored.
        return sqlca.value("SELECT group_concat(prov_desc ORDER BY prov_pk) FROM provincia JOIN pais USING (pais_pk) WHERE pais_desc = ?",
                           country).text();
    }
};

TEST_F(Geography, ANewCountryGetsItsProvincesAtOnce) {
    click(w.cb_insertar);
    keys("ATLÁNTIDA\t");
    // Reply 1 stores the country first, since its provinces need its key.
    answerMessage(1, "sin guardar");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.st_padre.text(), "ATLÁNTIDA");
    EXPECT_EQ(w.dw_1.rowCount(), 0);
    pressAlt(Key::I);
    keys("NORTE\t");
    pressAlt(Key::I);
    keys("NORTE\t");
    // The second NORTE is refused but stays in row 2, where it is renamed to SUR and then stored.
    answerMessage(1, "repetida");
    pressAlt(Key::G);
    edit(w.dw_1, 2, "prov_desc", "SUR");
    pressAlt(Key::G);
    EXPECT_EQ(provinces("ATLÁNTIDA"), "NORTE,SUR");
    choose(w.tab_1, 1);
    EXPECT_EQ(w.dw_1.current()["pais_desc"], "ATLÁNTIDA") << "back where the user was";
}

TEST_F(Geography, WhatIsGivenUpIsGone) {
    at("FRANCIA", "pais_desc");
    edit(w.dw_1, w.dw_1.currentRow(), "pais_desc", "GALIA");
    // Reply 2 drops the change, so the heading shows the old name again.
    answerMessage(2, "sin guardar");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.st_padre.text(), "FRANCIA");
    choose(w.tab_1, 1);
    click(w.cb_insertar);
    keys("GALIA");
    answerMessage(2, "sin guardar");
    choose(w.tab_1, 2);
    EXPECT_EQ(w.tab_1.selected(), 1) << "a country that isn't there has no provinces";
    EXPECT_EQ(w.dw_1.find("isnull(pais_pk)"), 0);
}

TEST_F(Geography, PlacesInAddressesStay) {
    const struct { const char *place; bool used; } cases[] = {{"MÁLAGA", true}, {"ZAMORA", false}};
    sqlca.exec("REPLACE INTO cp (cp_pk, cp_municipio, prov_pk) VALUES (29001, 'MÁLAGA', 29), (49001, 'ZAMORA', 49)");
    at("ESPAÑA", "pais_desc");
    answerMessage(1);
    // The second question comes for what is still used in addresses. The country survives it, as
    // its provinces can be opened afterwards.
    answerMessage(1, "este país");
    click(w.cb_eliminar);
    choose(w.tab_1, 2);
    for (const auto &c : cases) {
        at(c.place, "prov_desc");
        answerMessage(1);
        if (c.used) answerMessage(1, "esta provincia");
        click(w.cb_eliminar);
        click(w.cb_guardar);
        EXPECT_EQ(provinces("ESPAÑA").contains(c.place), c.used) << c.place;
    }
    // Málaga keeps 29, while the postcode of the deleted Zamora has NULL. The ifnull is needed
    // because group_concat leaves out NULL.
    EXPECT_EQ(sqlca.value("SELECT group_concat(ifnull(prov_pk, '-') ORDER BY cp_pk) FROM cp"), "29,-") << "its postcodes lose it";
}

TEST(GeographyOfOne, OpensWhereItIsAsked) {
    // The country comes first, then the province. Without a province, or with the unknown 99, the
    // window begins at the first row.
    const struct { QStringList asked; const char *shows; } cases[] = {
        {{"1", ""}, "A CORUÑA"}, {{"1", "29", ""}, "MÁLAGA"}, {{"1", "99", ""}, "A CORUÑA"}};
    for (const auto &c : cases) {
        auto &w = startAs<w_mantenimiento_doble>(show("w_mantenimiento_geografico", str_parametros_ventana {c.asked}));
        EXPECT_EQ(w.st_padre.text(), "ESPAÑA");
        EXPECT_EQ(w.dw_1.current()["prov_desc"], c.shows);
        press(Key::Esc);
    }
}
