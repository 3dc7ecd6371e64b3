/*
 * Works the user window the way a manager does: pick a user, edit the record, save, then check
 * login, customer record, warehouses and photo. Messages and file choices are queued before the
 * click that needs them. Several tests try changes that must be refused and then put the record
 * back, so that the next attempt fails for its own reason alone.
 */
#include "shop.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqlogin/nvo_login.h"
#include "zoqusers/w_newuser.h"
#include "zoqusers/w_seleccion_almacenes.h"
#include "zoqusers/w_users.h"
#include <QFile>
#include <QImage>
#include <QTemporaryDir>

// Joins the types of all customers with this tax number. A result of "1" therefore also proves
// that there is one record, as two would give "1,1".
static QString customerType(const char *taxNumber) {
    return sqlca.value("SELECT group_concat(tcli_pk) FROM clientes WHERE cli_cif = ?", taxNumber);
}

TEST(UserFile, KeepsTheRecordWithPasswordAndState) {
    sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, tcli_pk, cli_cif) VALUES (80, 1, 3, '11111111H')");
    auto &w = start<w_users>();
    click(w.dw_listausuarios, 2);
    EXPECT_EQ(w.uo_1.dw_1.item(1, "usu_nombre"), "ANA");
    edit(w.uo_1.dw_1, 1, "usu_ape2", "GIL");
    click(w.pb_guardar);
    EXPECT_EQ(nvologin->verify("ana", "ana"), 2) << "nothing typed, nothing changed";

    w.uo_1.dw_1.setItem(1, "usu_activo", 2);
    type(w.uo_1.sle_clave, "nueva");
    // Answering 1 saves the pending changes before the other user is loaded; the checks below read
    // what was stored.
    answerMessage(1, "sin guardar");
    click(w.dw_listausuarios, 1);
    EXPECT_EQ(w.uo_1.il_usu_pk, 1);
    EXPECT_EQ(w.dw_listausuarios.rowCount(), 1);
    EXPECT_EQ(nvologin->verify("ana", "nueva"), 2);
    // Password and state are separate: verify still returns 2 for the inactive user, so the state
    // has to be asked for as well.
    EXPECT_FALSE(nvologin->isactive(2));
    // The customer with the same tax number had type 3 and gets 1 when the user is made inactive.
    EXPECT_EQ(customerType("11111111H"), "1");
    click(w.cbx_1);
    EXPECT_EQ(w.dw_listausuarios.rowCount(), 2);
}

TEST(UserFile, OffersAProfileThatWasMadeMeanwhile) {
    auto &w = start<w_users>();
    drive("w_perfiles", [](Window &dialog) {
        // Inserted while the dialog is open, so the profile is missing from what the window read
        // when it started.
        sqlca.exec("INSERT INTO perfiles (perf_pk, perf_desc) VALUES (70, 'TEMPORADA')");
        dialog.leave();
    });
    ask("w_perfiles");
    settle();
    w.uo_1.dw_1.setItem(1, "perf_pk", 70);
    EXPECT_EQ(w.uo_1.dw_1.shown(w.uo_1.dw_1.layout().objectNumber("perf_pk"), 1), "TEMPORADA");
    // Drops the change made just for this check, so it no longer counts as unsaved.
    w.uo_1.dw_1.resetUpdate();
}

TEST(UserFile, RefusesWhatWouldConfuseTheLogin) {
    auto &w = start<w_users>();
    click(w.dw_listausuarios, 2);
    const struct { const char *column, *typed, *says; } cases[] = {
        {"usu_login", "admin", "ya existe"}, {"usu_nombre", " ", "nombre"}, {"usu_ape1", " ", "apellido"}};
    for (const auto &c : cases) {
        const QString before = w.uo_1.dw_1.item(1, c.column);
        edit(w.uo_1.dw_1, 1, c.column, c.typed);
        answerMessage(1, c.says);
        click(w.pb_guardar);
        EXPECT_TRUE(w.wf_cambios_pendientes());
        // Restores the old value, otherwise the next case would be refused because of this one.
        edit(w.uo_1.dw_1, 1, c.column, before);
    }
    EXPECT_EQ(sqlca.value("SELECT concat_ws(' ', usu_login, usu_nombre, usu_ape1) FROM usuarios WHERE usu_pk = 2"), "ana ANA RUIZ");
}

TEST(UserFile, LetsTheFirstUserChangeHisPassword) {
    auto &w = start<w_users>();
    type(w.uo_1.sle_clave, "nueva");
    answerMessage(1, "la próxima vez que entre");
    click(w.pb_guardar);
    EXPECT_EQ(nvologin->verify("admin", "nueva"), 1);
}

TEST(UserFile, MarksALoginNameThatSomebodyElseHasUntilItIsSaved) {
    auto &w = start<w_users>();
    const auto colour = [&] { return w.uo_1.dw_1.get("usu_login.background.color"); };
    click(w.dw_listausuarios, 2);
    edit(w.uo_1.dw_1, 1, "usu_login", "admin");
    answerMessage(1, "ya existe");
    click(w.pb_guardar);
    // Yellow marks the refused name; after another name has been saved the field is white again.
    EXPECT_EQ(colour(), rgb(255, 255, 0));
    edit(w.uo_1.dw_1, 1, "usu_login", "anita");
    click(w.pb_guardar);
    EXPECT_EQ(colour(), rgb(255, 255, 255));
}

TEST(UserFile, LeavesSomebodyWhoCanOpenIt) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    auto &w = start<w_users>();
    // Expects the save to be refused and the change to stay pending, then loads user 1 again so
    // the next attempt starts from the stored record.
    const auto refuses = [&] {
        answerMessage(1, "nadie podría abrir «Usuarios»");
        click(w.pb_guardar);
        EXPECT_TRUE(w.wf_cambios_pendientes());
        w.uo_1.f_init(1);
    };
    // Three ways to shut out the last user who can open the window: inactive, another profile, no
    // login name. Taking the warehouse away below is a fourth.
    for (const auto &[column, value] : {std::pair {"usu_activo", Value(2)}, {"perf_pk", 2}, {"usu_login", ""}}) {
        w.uo_1.dw_1.setItem(1, column, value);
        refuses();
    }
    w.uo_1.dw_2.deleteRow(1);
    refuses();
    EXPECT_TRUE(nvologin->isactive(1));

    // With Ana in profile 1 the same change is accepted, after a notice.
    sqlca.exec("UPDATE usuarios SET perf_pk = 1 WHERE usu_pk = 2");              // now there is somebody else
    w.uo_1.dw_1.setItem(1, "usu_activo", 2);
    answerMessage(1, "la próxima vez que entre");
    click(w.pb_guardar);
    EXPECT_FALSE(nvologin->isactive(1));
}

TEST(UserFile, GivesNewUsersACustomerRecordAndTheirWarehouses) {
    kernel->f_set_descriptor(VARIOS_ALMACENES, "1");
    sqlca.exec("INSERT INTO almacenes (alm_pk, alm_nombre) VALUES (2, 'TIENDA NORTE'), (3, 'TIENDA SUR')");
    auto &w = start<w_users>();
    drive("w_newuser", [](Window &window) {
        auto &dialog = static_cast<w_newuser &>(window);
        edit(dialog.uo_1.dw_1, 1, "usu_nombre", "LUIS");
        edit(dialog.uo_1.dw_1, 1, "usu_ape1", "SANZ");
        edit(dialog.uo_1.dw_1, 1, "usu_dni", "33333333P");
        edit(dialog.uo_1.dw_1, 1, "usu_login", "luis");
        // Confirms the new user from the password field while leaving it empty.
        type(dialog.uo_1.sle_clave, "\n");
    });
    click(w.cb_nuevo);
    const long luis = w.uo_1.il_usu_pk;
    EXPECT_EQ(w.uo_1.dw_1.item(1, "usu_nombre"), "LUIS");
    EXPECT_EQ(customerType("33333333P"), "3");
    EXPECT_EQ(nvologin->verify("luis", ""), 0) << "nobody enters without a password";

    // Two warehouses are chosen twice, with row 3 in both choices. Merely adding them up would
    // leave three, but two are expected.
    for (const QList<int> &rows : {QList<int> {2, 3}, QList<int> {3, 1}}) {
        drive("w_seleccion_almacenes", [&](Window &window) {
            auto &dialog = static_cast<w_seleccion_almacenes &>(window);
            for (const int row : rows) click(dialog.dw_1, row);
            press(Key::Enter);
        });
        click(w.uo_1.pb_2);
        click(w.pb_guardar);
    }
    EXPECT_EQ(nvologin->f_almacenes_usuario(luis).size(), 2);

    drive("w_seleccion_almacenes", [&](Window &window) { doubleClick(static_cast<w_seleccion_almacenes &>(window).dw_1, 2); });
    click(w.uo_1.pb_2);
    EXPECT_EQ(w.uo_1.dw_2.rowCount(), 1) << "a double click takes that one alone";
    w.uo_1.dw_2.deleteRow(1);
    // Setting the time far back makes the new one recognisable, even when the save follows at
    // once. Removing a warehouse alone must renew it.
    sqlca.exec("UPDATE usuarios SET usu_acceso = '2020-01-01'");
    click(w.pb_guardar);
    EXPECT_EQ(sqlca.value("SELECT usu_acceso > '2020-01-01' FROM usuarios WHERE usu_pk = ?", luis), 1) << "other shops hear of it";
}

TEST(UserFile, TakesAPhoto) {
    QTemporaryDir folder;
    // The stored photo has a relative path, so the temporary folder has to become the installation
    // folder first.
    setInstallationFolder(folder.path());
    QFile photo(folder.filePath("ana.jpg"));
    ASSERT_TRUE(photo.open(QFile::WriteOnly));
    photo.write("photo");
    photo.close();
    auto &w = start<w_users>();
    click(w.dw_listausuarios, 2);
    answerFile(photo.fileName());
    answerMessage(1, photo.fileName());          // it is none
    click(w.uo_1.p_1);
    // Overwrites the text file with a real picture under the same name, so the content and not the
    // extension decides.
    ASSERT_TRUE(QImage(8, 8, QImage::Format_RGB32).save(photo.fileName()));
    answerFile(photo.fileName());
    click(w.uo_1.p_1);
    // The copy is named after the user's key, padded to five digits: 2 becomes 00002.
    EXPECT_EQ(fileLength("recursos\\fotos\\00002.jpg"), photo.size());
    EXPECT_EQ(w.uo_1.p_1.file(), "recursos\\fotos\\00002.jpg");
}
