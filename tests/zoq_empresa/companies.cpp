/*
 * Tests the window of companies: address, invoice counter, warehouses and new companies. Edits go
 * into dw_ficha, dw_direccion and dw_almacenes and are stored by cb_guardar, or on leaving a
 * record once the question is answered with 1; the tests then compare the tables.
 */
#include "shop.h"
#include "zoq_empresa/w_mnt_empresa.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqlogin/w_seleccion.h"

static QString warehouses(long company) {
    return sqlca.value("SELECT group_concat(alm_pk ORDER BY alm_pk) FROM emp_alm WHERE emp_pk = ?", company).text();
}

TEST(Companies, KeepTheirAddressEvenWithoutAPostcode) {
    auto &w = start<w_mnt_empresa>();
    edit(w.dw_ficha, 1, "emp_desc", "MORA S.L.");
    edit(w.dw_direccion, 1, "dp_calle", "CALLE MAYOR");
    click(w.cb_guardar);
    // The address has a row of its own that the company points to; later saves must update that
    // row, not add another.
    const Value address = sqlca.value("SELECT dp_pk FROM empresa WHERE emp_desc = 'MORA S.L.'");
    EXPECT_GT(address, 0);
    edit(w.dw_direccion, 1, "pais_pk", "ESPAÑA");
    edit(w.dw_direccion, 1, "dp_cp", "29999");
    edit(w.dw_direccion, 1, "dp_poblacion", "NUEVA");
    click(w.cb_guardar);
    EXPECT_EQ(w.dw_direccion.item(1, "dp_calle"), "CALLE MAYOR");
    EXPECT_EQ(w.dw_direccion.item(1, "dp_poblacion"), "NUEVA");
    EXPECT_EQ(sqlca.value("SELECT dp_pk FROM empresa WHERE emp_desc = 'MORA S.L.'"), address);
    // The town typed with a postcode is entered in cp as well.
    EXPECT_EQ(sqlca.value("SELECT cp_municipio FROM cp WHERE cp_pk = 29999"), "NUEVA");
    edit(w.dw_direccion, 1, "dp_poblacion", "LA VIEJA");
    edit(w.dw_direccion, 1, "pais_pk", "[Sin Datos]");
    click(w.cb_guardar);
    // concat_ws skips NULL, so the bare town shows that country and province are gone.
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', dp_poblacion, pais_pk, prov_pk) FROM dp_dirpostal"), "LA VIEJA") << "its own town";
    click(w.cb_salir);
    EXPECT_FALSE(opened<w_mnt_empresa>());
}

TEST(Companies, APostcodeBringsCountryAndProvince) {
    auto &w = start<w_mnt_empresa>();
    edit(w.dw_direccion, 1, "dp_cp", "08001");   // of which a new shop knows no town
    EXPECT_EQ(w.dw_direccion.item(1, "pais_pk"), 1);
    EXPECT_EQ(w.dw_direccion.item(1, "prov_pk"), 8);
}

TEST(Companies, InvoicesThatWereMadeMeanwhileKeepTheirNumbers) {
    auto &w = start<w_mnt_empresa>();
    // The counter moves on after the window has read it; saving another column must not write the
    // old one back.
    sqlca.exec("UPDATE empresa SET emp_fact_num = 77");
    edit(w.dw_ficha, 1, "emp_cif", "B1");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT emp_fact_num FROM empresa WHERE emp_cif = 'B1'"), 77);
    // Just numbers with the company's prefix and suffix count, so F500 is out for want of /24. 9
    // and 76 have to be compared as numbers, or 9 would be the higher. F1-80/24 counts once
    // gb_tpv_central is false.
    sqlca.exec("INSERT INTO fra_cab (fracab_pk, fracab_alm, fracab_num, fracab_tipo) VALUES (901, 1, 'F9/24', 2), (902, 1, 'F76/24', 2),"
               " (903, 1, 'F500', 2), (904, 1, 'F1-80/24', 2)");
    sqlca.exec("INSERT INTO ventas_cab (ven_pk, venca_alm, emp_pk, fracab_pk, fracab_alm) SELECT fracab_pk, 1, ?, fracab_pk, 1"
               " FROM fra_cab", w.dw_ficha.item(1, "emp_pk"));
    edit(w.dw_ficha, 1, "emp_fact_pre", "F");
    edit(w.dw_ficha, 1, "emp_fact_suf", "/24");
    edit(w.dw_ficha, 1, "emp_fact_num", "76");
    answerMessage(1, "mayor que 76");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT emp_fact_num FROM empresa WHERE emp_cif = 'B1'"), 77) << "76 has been given";
    gb_tpv_central = false;                      // a shop's own numbers name it
    edit(w.dw_ficha, 1, "emp_fact_num", "80");
    answerMessage(1, "mayor que 80");
    click(w.cb_guardar);
    edit(w.dw_ficha, 1, "emp_fact_num", "0");
    answerMessage(1, "contador de facturas");
    click(w.cb_guardar);
    // 2 leaves without saving the refused 0.
    answerMessage(2);
    click(w.cb_salir);
}

TEST(Companies, AreAddedWithTheirWarehousesWhereTheShopHasSeveral) {
    // The button for a new company appears with the two settings below.
    EXPECT_FALSE(start<w_mnt_empresa>().cb_nueva.visible());
    press(Key::Esc);
    for (const long setting : {VARIAS_EMPRESAS, VARIOS_ALMACENES}) kernel->f_set_descriptor(setting, "1");
    sqlca.exec("REPLACE INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'BAR')");
    auto &w = start<w_mnt_empresa>();
    const long first = w.dw_lista.item(1, "emp_pk").toLong();
    const QString before = warehouses(first);
    click(w.cb_nueva);
    keys("BAR S.L.");
    click(w.dw_almacenes, w.dw_almacenes.find("alm_pk = 2"), "elegido");
    answerMessage(1, "sin guardar");
    // Choosing another company asks about the new one first, and 1 stores it.
    click(w.dw_lista, 1);                     // leaving it
    const long added = sqlca.value("SELECT emp_pk FROM empresa WHERE emp_desc = 'BAR S.L.' AND emp_activa_sn = 1 AND emp_fact_num = 1")
        .toLong();
    EXPECT_GT(added, first);
    EXPECT_EQ(warehouses(added), "2");
    EXPECT_EQ(warehouses(first), before);
    EXPECT_EQ(w.dw_ficha.item(1, "emp_pk"), first);
    EXPECT_EQ(sqlca.value("SELECT concat(emp_fact_pre, emp_abo_pre) FROM empresa WHERE emp_pk = ?", added), "FR");
    // With equal prefixes and suffixes the two series would give the same numbers; a different
    // suffix is enough to part them.
    edit(w.dw_ficha, 1, "emp_abo_pre", w.dw_ficha.item(1, "emp_fact_pre").text());
    answerMessage(1, "tendrían los mismos números");
    click(w.cb_guardar);
    edit(w.dw_ficha, 1, "emp_abo_suf", "/R");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT emp_abo_suf FROM empresa WHERE emp_pk = ?", first), "/R");
    auto &choice = start<w_seleccion>(w_seleccion::Companies);
    // The new company has warehouse 2 alone, so it isn't offered here.
    EXPECT_EQ(choice.dw_1.rowCount(), 1) << "this warehouse's";
    choice.leave();
    click(w.cb_nueva);
    click(w.cb_salir);                           // nothing was typed, nothing is asked
    EXPECT_FALSE(opened<w_mnt_empresa>());
}
