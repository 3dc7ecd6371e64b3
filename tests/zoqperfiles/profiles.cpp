/*
 * Checks the window in which profiles are given their permissions, by ticking, answering its
 * questions and reading perm_perf afterwards. Choosing another profile or accepting first offers
 * to save what was changed, so the tests watch which profile the changes end up in and what
 * happens when saving fails. Each test starts with an extra profile 3 that has no permissions;
 * SUPER exists but is not in the list.
 */
#include "shop.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqlogin/nvo_login.h"
#include "zoqperfiles/w_perfiles.h"

class Profiles : public testing::Test {
protected:
    Profiles() { sqlca.exec("INSERT INTO perfiles (perf_pk, perf_desc) VALUES (3, 'ALMACÉN')"); }
    // Turns the tick over rather than setting it, so a second call for the same permission undoes
    // the first.
    static void tick(w_perfiles &w, const char *permission) {
        click(w.dw_listapermisos, w.dw_listapermisos.find(QString("per_nombre = '%1'").arg(permission)), "tt");
    }
    // Names in the order of their keys, joined by commas; a profile without any gives an empty
    // text.
    static QString of(long profile) {
        return sqlca.value("SELECT GROUP_CONCAT(per_nombre ORDER BY per_pk) FROM perm_perf JOIN permisos USING (per_pk) WHERE perf_pk = ?",
                           profile).text();
    }
};

TEST_F(Profiles, ChangesAreSavedInTheProfileTheyWereMadeIn) {
    sqlca.exec("UPDATE perfiles SET perf_acceso = '2020-01-01'");
    w_perfiles &w = start<w_perfiles>();
    EXPECT_EQ(w.uo_1.totalItems(), 2) << "SUPER is not offered";
    const QString before = of(2);
    tick(w, "conf_conf");
    answerMessage(1);
    // Counts by position: the second entry is profile 3. The change was made in profile 2 and has
    // to be saved there before the list shows the other.
    choose(w.uo_1, 2);
    // The name has 9 letters, and sizeof adds the closing zero, which makes up for the comma in
    // the joined text: 10 more.
    EXPECT_EQ(of(2).size(), before.size() + int(sizeof "conf_conf")) << of(2).toStdString();
    EXPECT_TRUE(nvologin->f_grant(2, "conf_conf"));
    EXPECT_EQ(of(3), "");
    // Only the profile that was changed gets a new date.
    EXPECT_EQ(sqlca.value("SELECT COUNT(*) FROM perfiles WHERE perf_acceso > '2020-01-01'"), 1);

    tick(w, "arti_arti");
    answerMessage(1);
    click(w.cb_aceptar);
    EXPECT_EQ(of(3), "arti_arti");
    EXPECT_FALSE(opened<w_perfiles>());
}

TEST_F(Profiles, WhatCouldNotBeSavedIsStillThere) {
    w_perfiles &w = start<w_perfiles>();
    tick(w, "conf_conf");
    // Saving new permissions needs this row, so it fails here. The choice then goes back to
    // profile 2 with the tick still set.
    sqlca.exec("DELETE FROM indices WHERE indi_tabla = 'perm_perf'");
    answerMessage(1);
    answerMessage(1, "guardar");
    choose(w.uo_1, 2);
    EXPECT_EQ(w.uo_1.f_get_data(), Value(2));
    EXPECT_EQ(w.dw_listapermisos.item(w.dw_listapermisos.find("per_nombre = 'conf_conf'"), "tt"), 1);
}

TEST_F(Profiles, ANewOneIsntLostByChoosingAnother) {
    w_perfiles &w = start<w_perfiles>();
    click(w.rb_nuevo);
    tick(w, "tpv_tpv");
    answerMessage(1, "¿Desea guardar el nuevo perfil?");
    answerMessage(1, "Escriba un nombre");
    // Without a name the profile cannot be saved, so the choice is taken back and the new one
    // stays open. With a name the same choice saves it and moves on to profile 3, which has no
    // ticks.
    choose(w.uo_1, 2);
    EXPECT_EQ(w.uo_1.f_get_data(), Value(2));
    EXPECT_TRUE(w.rb_nuevo.checked());
    type(w.sle_nuevo, "CAJA");
    answerMessage(1, "¿Desea guardar el nuevo perfil?");
    choose(w.uo_1, 2);
    EXPECT_EQ(w.uo_1.f_get_data(), Value(3));
    EXPECT_EQ(w.dw_listapermisos.find("tt = 1"), 0);
    EXPECT_EQ(w.uo_1.totalItems(), 3);
    EXPECT_EQ(of(sqlca.value("SELECT perf_pk FROM perfiles WHERE perf_desc = 'CAJA'").toLong()), "tpv_tpv");
}

TEST_F(Profiles, TheLastOneThatOpensUsersKeepsIt) {
    // Profile 3 gets every permission, with keys from 9000 up to keep clear of those in use, and
    // then the user. Taking either permission from it would lock everybody out.
    sqlca.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) SELECT 9000 + per_pk, per_pk, 3 FROM permisos");
    sqlca.exec("UPDATE usuarios SET perf_pk = 3 WHERE usu_pk = 1");
    w_perfiles &w = start<w_perfiles>();
    choose(w.uo_1, 2);
    for (const char *needed : {"usus_usu", "mant_man"}) {
        tick(w, needed);
        answerMessage(1);
        answerMessage(1, "nadie podría abrir «Usuarios»");
        click(w.cb_aceptar);
        // Puts the tick back after the refusal, so that the next round lacks just its own
        // permission.
        tick(w, needed);
    }
    EXPECT_TRUE(nvologin->f_grant(1, "usus_usu") && nvologin->f_grant(1, "mant_man"));
}

TEST_F(Profiles, NamesAPermissionWithoutATextByItsDescription) {
    sqlca.exec("INSERT INTO permisos (per_pk, per_desc, per_nombre) VALUES (500, 'Escaparate', 'esca_esca')");
    w_perfiles &w = start<w_perfiles>();
    EXPECT_EQ(w.dw_listapermisos.item(w.dw_listapermisos.find("per_nombre = 'esca_esca'"), "permiso"), "ESCAPARATE");
}

// A permission that the settings keep out of the list cannot be ticked or unticked. Saving removes
// arti_arti, which was seen, and must leave mant_ban, which was not.
TEST_F(Profiles, HiddenPermissionsSurvive) {
    sqlca.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) VALUES (9001, 300, 3), (9002, 180, 3)");
    kernel->f_set_descriptor(ELEGIR_BANCO, "0");           // banks
    w_perfiles &w = start<w_perfiles>();
    choose(w.uo_1, 2);
    EXPECT_EQ(w.dw_listapermisos.find("per_nombre = 'mant_ban'"), 0);
    tick(w, "arti_arti");
    answerMessage(1);
    click(w.cb_aceptar);
    EXPECT_EQ(of(3), "mant_ban");
}

TEST_F(Profiles, ANewOneNeedsANameOfItsOwn) {
    w_perfiles &w = start<w_perfiles>();
    click(w.rb_nuevo);
    tick(w, "tpv_tpv");
    answerMessage(1, "¿Desea guardar el nuevo perfil?");
    answerMessage(1, "Escriba un nombre");
    click(w.cb_aceptar);
    // Neither blanks nor capitals make it another name than SUPER, which is taken although the
    // list does not show it.
    type(w.sle_nuevo, " Super ");
    answerMessage(1, "¿Desea guardar el nuevo perfil?");
    answerMessage(1, "No se puede usar este nombre");
    click(w.cb_aceptar);
    type(w.sle_nuevo, "CAJA");
    answerMessage(1, "¿Desea guardar el nuevo perfil?");
    click(w.cb_aceptar);
    EXPECT_EQ(of(sqlca.value("SELECT perf_pk FROM perfiles WHERE perf_desc = 'CAJA'").toLong()), "tpv_tpv");
}
