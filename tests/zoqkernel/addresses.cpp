/*
 * Checks how country, province, postcode and town depend on each other in the address part of four
 * windows. The suite runs once per column prefix, and form() opens the window that goes with it,
 * so a test calls it once and keeps the reference. Tests that need rows of their own insert them
 * before that call, then edit fields as a user would and read the values back. Where the windows
 * differ, ofAUser() and keepsItsTown() pick the expected result.
 */
#include "shop.h"
#include "zoq_empresa/w_mnt_empresa.h"
#include "zoqclientes/w_nuevocliente.h"
#include "zoqkernel/lists/releer.h"
#include "zoqproveedores/w_nuevoproveedor.h"
#include "zoqusers/w_newuser.h"

/// The four forms with an address, each without one yet.
class Addresses : public testing::TestWithParam<const char *> {
protected:
    const QString prefix = GetParam();
    uvo_ficha_direccion &form() {
        if (prefix == "cli") return start<w_nuevocliente>().dw_ficha;
        if (prefix == "pro") return start<w_nuevoproveedor>().dw_1;
        if (prefix == "dp") return start<w_mnt_empresa>().dw_direccion;
        // Serves "usu" but also catches a prefix without a line above, so a new value in the suite
        // needs its own line or it tests this window.
        return start<w_newuser>().uo_1.dw_1;
    }
    bool ofAUser() const { return prefix == "usu"; }
    bool keepsItsTown() const { return ofAUser() || prefix == "dp"; }
    static bool asks(uvo_ficha_direccion &form) {
        return form.look(form.layout().objectNumber("prov_pk"), Look::Visible, 1).toBool()
            && form.look(form.layout().objectNumber("provincia_t"), Look::Visible, 1).toBool();
    }
};

TEST_P(Addresses, TakeTheirProvinceFromTheCountry) {
    sqlca.exec("INSERT INTO provincia (prov_pk, pais_pk, prov_desc) SELECT 62, pais_pk, 'PORTO' FROM pais WHERE pais_desc = 'PORTUGAL'");
    // Goes in second, yet it is the one a user's form picks by itself: the default isn't simply
    // the first row inserted.
    sqlca.exec("INSERT INTO provincia (prov_pk, pais_pk, prov_desc) SELECT 61, pais_pk, 'LISBOA' FROM pais WHERE pais_desc = 'PORTUGAL'");
    auto &ficha = form();
    edit(ficha, 1, "pais_pk", "FRANCIA");
    EXPECT_FALSE(asks(ficha));
    EXPECT_TRUE(ficha.item(1, "prov_pk").isNull());
    edit(ficha, 1, "pais_pk", "PORTUGAL");
    EXPECT_TRUE(asks(ficha));
    EXPECT_EQ(ficha.item(1, "prov_pk").toLong(), ofAUser() ? 61 : 0);
    edit(ficha, 1, "prov_pk", "PORTO");
    EXPECT_EQ(ficha.item(1, "prov_pk"), 62);
    EXPECT_TRUE(releerDesplegables(*ficha.window()));
    EXPECT_EQ(ficha.item(1, "prov_pk"), 62);
    EXPECT_EQ(ficha.child("prov_pk").rowCount(), prefix == "dp" ? 3 : 2) << "those of the country, and a company may have none";
    edit(ficha, 1, "pais_pk", "ESPAÑA");
    EXPECT_EQ(ficha.item(1, "prov_pk").toLong(), ofAUser() ? 1 : 0);
    ficha.resetUpdate();
}

TEST_P(Addresses, LeadOnByKeyToTheFieldsOfTheChosenCountry) {
    auto &ficha = form();
    ficha.setFocus();
    for (const char *country : {"FRANCIA", "ESPAÑA"}) {
        ficha.setColumn("pais_pk");
        keys(QString(country) + '\t');
        // Key 1 is España. Both sides must agree, so Tab leads to the province there and past it
        // for Francia.
        EXPECT_EQ(ficha.item(1, "pais_pk") == 1, ficha.columnName() == "prov_pk") << country;
        EXPECT_NE(ficha.columnName(), "pais_pk") << country;
    }
    ficha.resetUpdate();
}

TEST_P(Addresses, TakeAPostcodesTownOnlyInItsCountry) {
    sqlca.exec("REPLACE INTO cp (cp_pk, cp_municipio, prov_pk) VALUES (29001, 'MÁLAGA', 29), (49001, 'ZAMORA', NULL)");
    // With province 49 gone, the 49 of 49001 leads nowhere, and the 29 left by the case before has
    // to be cleared.
    sqlca.exec("DELETE FROM provincia WHERE prov_pk = 49");
    auto &ficha = form();
    // The cases share one form, so their order counts: 08001 yields province 8 from its first two
    // digits, and the emptied code after it keeps that 8.
    const struct { const char *country, *code, *town; long province; } cases[] = {
        {"FRANCIA", "29001", "QUIMPER", 0}, {"FRANCIA", "29000", "QUIMPER", 0},
        {"ESPAÑA", "29001", "MÁLAGA", 29},        {"ESPAÑA", "49001", "ZAMORA", 0},
        {"ESPAÑA", "08001", keepsItsTown() ? "QUIMPER" : "", 8},
        {"ESPAÑA", "\b", keepsItsTown() ? "QUIMPER" : "", 8},
    };
    for (const auto &c : cases) {
        edit(ficha, 1, "pais_pk", c.country);
        edit(ficha, 1, prefix + "_poblacion", "QUIMPER");
        edit(ficha, 1, prefix + "_cp", c.code);
        EXPECT_EQ(ficha.item(1, prefix + "_poblacion"), c.town) << c.country << c.code;
        EXPECT_EQ(ficha.item(1, "prov_pk").toLong(), c.province) << c.country << c.code;
    }
    ficha.setItem(1, "pais_pk", Value());
    edit(ficha, 1, prefix + "_cp", "29001");
    EXPECT_EQ(ficha.item(1, "pais_pk"), 1) << "where none is chosen yet it comes too";
    EXPECT_TRUE(asks(ficha));
    ficha.resetUpdate();
}

INSTANTIATE_TEST_SUITE_P(Of, Addresses, testing::Values("cli", "pro", "usu", "dp"),
                         [](const auto &form) { return std::string(form.param); });
