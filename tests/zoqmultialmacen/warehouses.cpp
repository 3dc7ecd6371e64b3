/*
 * Adds and renames warehouses through their maintenance window and checks what is stored along
 * with them: a register, size rows without stock and the link to a company. The window opens as a
 * member of the fixture, before settle() and before a test changes settings. stored() sums up the
 * database in one line, so a test can compare it before and after a save.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqlogin/nvo_login.h"

class Warehouses : public testing::Test {
protected:
    w_mantenimiento_simple &w = startAs<w_mantenimiento_simple>(show("w_mantenimiento_almacenes"));
    Warehouses() { settle(); }
    static QString stored() {
        // One entry for each warehouse: name, registers, size rows, stock. concat_ws skips NULL,
        // so a warehouse without size rows would end after its second number.
        return sqlca.value("SELECT group_concat(concat_ws(' ', alm_nombre, (SELECT count(*) FROM cajas WHERE caja_alm = alm_pk),"
                           " (SELECT count(*) FROM tallas"
                           " WHERE talla_alm = alm_pk), (SELECT sum(talla_stock) FROM tallas WHERE talla_alm = alm_pk)) ORDER BY alm_pk)"
                           " FROM almacenes").text();
    }
};

TEST_F(Warehouses, NewOnesCanSellAtOnce) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    const QString before = stored();
    click(w.cb_insertar);
    keys("PLAYA\t");
    click(w.cb_insertar);
    // A name of blanks counts as missing and stops the whole save, PLAYA included. The next keys
    // go into this same row.
    keys(" \t");
    answerMessage(1, "Falta «Almacén»");
    click(w.cb_guardar);
    EXPECT_EQ(stored(), before);
    keys("SIERRA\t");

    // Makes the save fail after the warehouse itself is accepted, to show that both are undone
    // together. The window keeps the new rows, so the same button stores them later.
    sqlca.exec("CREATE TRIGGER refused BEFORE INSERT ON cajas FOR EACH ROW SIGNAL SQLSTATE '45000'");
    answerMessage(1, "guardar");
    click(w.cb_guardar);
    EXPECT_FALSE(dataErrors().isEmpty());
    sqlca.exec("DROP TRIGGER refused");
    EXPECT_EQ(stored(), before) << "no warehouse without its register";
    click(w.cb_guardar);
    EXPECT_EQ(stored(), "TIENDA 1 7 68.000,PLAYA 1 7 0.000,SIERRA 1 7 0.000") << "all that the shop has";
    EXPECT_EQ(sqlca.value("SELECT group_concat(emp_pk, ' ', alm_pk ORDER BY alm_pk) FROM emp_alm"), "1 1,1 2,1 3") << "of the only company";
    for (const Row warehouse : w.dw_1)
        EXPECT_EQ(warehouse["cajas"], sqlca.value("SELECT caja_pk FROM cajas WHERE caja_alm = ?", warehouse["alm_pk"]).text());
    EXPECT_EQ(sqlca.value("SELECT count(DISTINCT caja_desc) FROM cajas"), 3);
}

TEST_F(Warehouses, WorkForAllCompaniesUntilTheyAreGivenOne) {
    for (const int setting : {VARIOS_ALMACENES, VARIAS_EMPRESAS}) kernel->f_set_descriptor(setting, "1");
    // With a second company there is no obvious owner, so the save links none, and no link means
    // all companies.
    sqlca.exec("INSERT INTO empresa (emp_pk, emp_desc) VALUES (2, 'PLAYA, S.L.')");
    click(w.cb_insertar);
    keys("PLAYA\t");
    click(w.cb_guardar);
    EXPECT_EQ(nvologin->f_empresas_almacen(2), (QList<long> {1, 2}));
    sqlca.exec("INSERT INTO emp_alm (emp_pk, alm_pk) VALUES (2, 2)");
    EXPECT_EQ(nvologin->f_empresas_almacen(2), QList<long> {2});
}

TEST_F(Warehouses, SayFromWhichNumberOnTheyCantExchange) {
    // The next number is then 200, which is still saved without a message; SIERRA would get 201
    // and isn't stored.
    indices->f_al_menos("almacenes", 199);
    click(w.cb_insertar);
    keys("PLAYA\t");
    click(w.cb_guardar);
    click(w.cb_insertar);
    keys("SIERRA\t");
    answerMessage(1, "no puede sincronizarse");
    click(w.cb_guardar);
    EXPECT_EQ(sqlca.value("SELECT max(alm_pk) FROM almacenes"), 200);
}

TEST_F(Warehouses, AnotherNameChangesNothingElse) {
    const QString before = stored();
    edit(w.dw_1, 1, "alm_nombre", "CENTRO");
    answerMessage(1, "sin guardar");
    click(w.pb_1);
    EXPECT_EQ(stored(), "CENTRO" + before.mid(before.indexOf(' ')));
}
