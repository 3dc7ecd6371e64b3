/*
 * Edits one user's record together with his photo, his warehouses and a new password. f_init loads
 * everything for a key and f_guardar writes it back, after f_validar has accepted the fields and
 * keys have been given. il_usu_pk tells the two cases apart: while it is 0, saving also creates a
 * customer. The warehouses chosen in f_almacenes wait in dw_2 for that save, whereas a chosen
 * photo is copied at once.
 */
#include "zoqusers/uo_ficha_usuario.h"
#include "system/password.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqkernel/imagenes.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqusers/fotos.h"

uo_ficha_usuario::uo_ficha_usuario(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 3080, .height = 1620}}) {
    change(face);
    showAll(on(VARIOS_ALMACENES), {&dw_2, &pb_2});
    p_1.setTip(idioma->getitem({11806, "Elija la foto del usuario"}));
    p_1.clicked = [this] { f_elegir_foto(); };
    pb_2.clicked = [this] { f_almacenes(); };
}

void uo_ficha_usuario::f_init(long pl_usu_pk) {
    il_usu_pk = pl_usu_pk;
    dw_1.retrieve({}, Where().add("usu_pk = ?", il_usu_pk));
    if (!il_usu_pk) dw_1.insertRow();
    dw_2.retrieve({il_usu_pk});
    // Emptied for each user, or a password typed for the previous one would count as a change and
    // be saved for this one.
    sle_clave.setText("");
    p_1.setFile(f_foto(il_usu_pk));
    f_marcar_login(false);
}

bool uo_ficha_usuario::f_hay_cambios() {
    // An entry that acceptText refuses counts as a change as well, so it isn't dropped without a
    // question.
    return !dw_1.acceptText() || dw_1.changedCount() + dw_2.changedCount() > 0 || !sle_clave.text().isEmpty();
}

bool uo_ficha_usuario::f_validar() {
    // The first failed check decides the message: name, then surname, then login. A missing
    // surname passes only if the stored record had none already. The login query leaves out the
    // user's own key, so keeping his login is no clash.
    const Row ficha = dw_1.row(1);
    const QString login = ficha["usu_login"];
    long motivo = 0;
    if (ficha["usu_nombre"].text().trimmed().isEmpty()) motivo = 470;
    else if (ficha["usu_ape1"].text().trimmed().isEmpty() && (!il_usu_pk || !dw_1.original(1, "usu_ape1").text().isEmpty()))
        motivo = 471;                            // only the shop's first user may go without surname
    else if (!login.isEmpty() && !sqlca.value("SELECT 1 FROM usuarios WHERE usu_login = ? AND usu_pk <> ?", login, il_usu_pk).isNull())
        motivo = 175;
    // Runs on success too, which takes the yellow off again once the login is free.
    f_marcar_login(motivo == 175);
    if (motivo) showNotSaved(motivo);
    return !motivo;
}

void uo_ficha_usuario::f_marcar_login(bool es_de_otro) {
    dw_1.set("usu_login.background.color", es_de_otro ? rgb(255, 255, 0) : rgb(255, 255, 255));
}

bool uo_ficha_usuario::f_guardar() {
    if (!dw_1.acceptText() || !f_validar()) return false;
    // This and the next line are read ahead of the save, because dw_1.update() runs before the
    // code that needs the answers.
    const bool cambia_estado = dw_1.changed(1, "usu_activo");
    const bool cambian_almacenes = dw_2.changedCount() > 0;
    // An empty field means that the stored password stays; it isn't replaced by an empty one.
    const QString clave = sle_clave.text().isEmpty() ? "" : hashPassword(sle_clave.text());
    // An existing user needs no customer key and gets 0 here, so only a negative result, a key
    // that couldn't be had, stops the save.
    const long cliente = il_usu_pk ? 0 : indices->f_get_pk("clientes");
    if (cliente < 0 || !indices->giveKeys(dw_1)) {
        showUnsaved();
        return false;
    }
    // The block answers 0 for success or the number of a message. Such a number comes back in why
    // and is shown below; a failure without one gets the general message.
    const Saved guardado = sqlca.save([&] {
        dw_1.update();
        const Row ficha = dw_1.row(1);
        const Value usuario = ficha["usu_pk"];
        const Value dni = ficha["usu_dni"];
        dw_1.f_incluir_codigo_postal();
        // Follows dw_1.update(), since a new user has no row to put the password in before that.
        if (!clave.isEmpty()) sqlca.exec("UPDATE usuarios SET usu_clave = ? WHERE usu_pk = ?", clave, usuario);
        // A new user becomes a customer, too: staff, for as long as he works here.
        if (!il_usu_pk)
            sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, tcli_pk, cli_nombre, cli_ape1, cli_ape2, cli_dir, cli_poblacion,"
                       " cli_telefono, cli_cif, cli_cp, pais_pk, prov_pk) SELECT ?, ?, 3, usu_nombre, usu_ape1, usu_ape2, usu_dir,"
                       " usu_poblacion, usu_telefono, usu_dni, usu_cp,"
                       " pais_pk, prov_pk FROM usuarios WHERE usu_pk = ?", cliente, gi_almacen, usuario);
        else if (cambia_estado && !dni.text().isEmpty())
            sqlca.exec("UPDATE clientes SET tcli_pk = ? WHERE cli_cif = ?", ficha["usu_activo"] == 2 ? 1 : 3, dni);
        if (cambian_almacenes && dw_2.update())  // by the user's time other shops fetch all his warehouses, and learn that he has none left
            sqlca.exec("UPDATE usuarios SET usu_acceso = current_timestamp WHERE usu_pk = ?", usuario);
        // Checked last, with the new state already written: withdrawing the only administrator is
        // noticed here and refuses the whole save.
        return nvologin->f_queda_quien_administre() ? 0 : SIN_ADMINISTRADOR;
    });
    if (guardado.why > 0) showNotSaved(guardado.why);
    else if (!guardado) showUnsaved();
    if (!guardado) return false;
    // From here on the user is an existing one, so a second save creates no second customer.
    il_usu_pk = dw_1.item(1, "usu_pk").toLong();
    sle_clave.setText("");
    return true;
}

void uo_ficha_usuario::f_almacenes() {
    str_parametros_ventana elegidos;
    for (const Row fila : dw_2) elegidos.parametro << fila["alm_pk"].text();
    const Reply respuesta = ask("w_seleccion_almacenes", elegidos);
    const auto *nuevos = respuesta.as<str_parametros_ventana>();
    // Leaving the window without an answer keeps the rows. An empty choice is an answer and goes
    // on to remove them all.
    if (!nuevos) return;
    // All rows are replaced, even those chosen again, so confirming the same warehouses still
    // counts as a change in f_hay_cambios.
    dw_2.deleteRows(1, dw_2.rowCount());
    for (const QString &almacen : nuevos->parametro) dw_2.row(dw_2.insertRow()).set("usu_pk", il_usu_pk).set("alm_pk", almacen);
}

void uo_ficha_usuario::f_elegir_foto() {
    makeFolder("recursos\\fotos");               // where the chooser begins
    QString ruta, nombre;
    if (chooseFileToOpen(idioma->getitem({11806, "Elija la foto del usuario"}), ruta, nombre, {},
                         idioma->getitem({11193, "Imagen"}) + ",*.jpg", "recursos\\fotos") != 1 || !isPicture(ruta)) return;
    // The copy doesn't wait for f_guardar, and giving up the other changes doesn't bring the old
    // photo back.
    if (!copyFile(ruta, f_fichero_foto(il_usu_pk), Existing::Replace)) showError({176, "No se han guardado los datos."});
    p_1.setFile(f_foto(il_usu_pk));
}
