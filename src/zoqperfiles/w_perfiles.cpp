/*
 * Edits the permissions that profiles hold, or makes a new profile with ticks of its own. Loading
 * a profile or starting a new one refills the ticks and clears ib_cambio; typing a name or
 * changing a tick sets it. Going to another profile and accepting both pass through f_soltar,
 * which settles pending changes before the ticks are replaced. il_perfil decides where they are
 * saved: in that profile, or, when it is 0, in a new one. The permissions have to be listed before
 * a profile is loaded, because its ticks are set on those rows.
 */
#include "zoqperfiles/w_perfiles.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_perfiles> opens {"w_perfiles"};

w_perfiles::w_perfiles() {
    change({.width = 2960, .height = 1860, .title = "Administrar perfiles", .tag = "I:96#", .kind = Kind::Response});
    // A selection made by the program counts only while il_elegido is 0, so refilling the
    // drop-down later can't replace the profile at hand. If the user doesn't let go of the
    // changes, the drop-down goes back to il_elegido.
    uo_1.selectionchanged = [this](long perfil, bool por_el_usuario) {
        if (perfil == il_perfil || (il_elegido && !por_el_usuario)) return;
        if (f_soltar()) f_cargar_perfil(perfil); // asked first: the ticks belong to the profile before
        else uo_1.f_find_item(il_elegido);
    };
    // Whether sle_nuevo is enabled tells which of the two modes is on, so a click on the current
    // one loses nothing. Without a profile to return to, or when the changes have to stay, the
    // other button is checked again.
    rb_modificar.clicked = [this] {
        if (!sle_nuevo.enabled()) return;
        if (il_elegido && f_soltar()) f_cargar_perfil(il_elegido);
        else rb_nuevo.setChecked(true);
    };
    rb_nuevo.clicked = [this] {
        if (sle_nuevo.enabled()) return;
        if (f_soltar()) f_nuevo();
        else rb_modificar.setChecked(true);
    };
    sle_nuevo.changed = [this] { ib_cambio = true; };
    dw_listapermisos.itemchanged = [this] { ib_cambio = true; };
    cb_aceptar.clicked = [this] { if (f_soltar()) leave(); };
    cb_cancelar.clicked = [this] { leave(); };
}

void w_perfiles::open() {
    w_raiz::open();
    Where ofrecidos;                             // without permissions for what a setting has switched off
    const struct { Descriptor setting; int per_pk; } dependientes[] = {
        {ELEGIR_BANCO, 300}, {VARIOS_IDIOMAS, 30}, {TACTIL, 350}, {TEMPORADAS, 320}, {PRESUPUESTOS, 100}, {INTERCAMBIO, 370},
        {BAJAS_Y_CAMBIOS, 200}, {VARIAS_TARIFAS, 290}};
    // Each setting that is off adds one more condition: without TACTIL, for example, the row with
    // per_pk 350 isn't offered.
    for (const auto &[setting, per_pk] : dependientes) if (!on(setting)) ofrecidos.add("per_pk <> ?", per_pk);
    dw_listapermisos.retrieve({gl_idioma}, ofrecidos);
    uo_1.f_init();
}

void w_perfiles::f_cargar_perfil(long pl_perf_pk) {
    DataStore concedidos;
    concedidos.createFromStatement("SELECT per_pk FROM perm_perf WHERE perf_pk = " + QString::number(pl_perf_pk));
    concedidos.retrieve();
    // find() gives a row number, or 0 when the profile lacks the permission, so the comparison
    // yields the tick. The column "checkbox" holds the per_pk of the row.
    for (Row permiso : dw_listapermisos) permiso.set("tt", concedidos.find("per_pk = " + permiso["checkbox"].text()) > 0);
    rb_modificar.setChecked(true);
    sle_nuevo.setText("");
    sle_nuevo.setEnabled(false);
    // Both are set before f_find_item, so a selectionchanged that this may cause finds the profile
    // already at hand and returns.
    il_perfil = il_elegido = pl_perf_pk;
    uo_1.f_find_item(pl_perf_pk);
    ib_cambio = false;
}

void w_perfiles::f_nuevo() {
    for (Row permiso : dw_listapermisos) permiso.set("tt", 0);
    sle_nuevo.setEnabled(true);
    sle_nuevo.setFocus();
    // il_elegido keeps the former profile, to which rb_modificar can return.
    il_perfil = 0;
    ib_cambio = false;
}

/// Saves the ticked permissions of a profile. Permissions that aren't listed stay as they are.
bool w_perfiles::f_guardar_perfil(long pl_perf_pk, const QString &ps_nuevo) {
    QList<Value> marcados;
    for (Row permiso : dw_listapermisos) if (permiso["tt"] == 1) marcados << permiso["checkbox"];
    // One call reserves a run of keys for all ticked rows: with three ticks and clave 501, the
    // rows get 501, 502 and 503. Without ticks no key is needed, and 0 passes the check below; a
    // negative one is a failure.
    const long clave = marcados.isEmpty() ? 0 : indices->f_get_pk("perm_perf", marcados.size());
    if (pl_perf_pk < 1 || clave < 0) {
        showUnsaved();
        return false;
    }
    const Saved guardado = sqlca.save([&] {
        if (!ps_nuevo.isEmpty()) sqlca.exec("INSERT INTO perfiles (perf_pk, perf_desc) VALUES (?, ?)", pl_perf_pk, ps_nuevo);
        // All listed permissions are deleted first, so that the ticked ones can be inserted
        // without doubling those the profile already had.
        for (Row permiso : dw_listapermisos)
            sqlca.exec("DELETE FROM perm_perf WHERE perf_pk = ? AND per_pk = ?", pl_perf_pk, permiso["checkbox"]);
        for (int i = 0; i < marcados.size(); ++i)
            sqlca.exec("INSERT INTO perm_perf (pp_pk, per_pk, perf_pk) VALUES (?, ?, ?)", clave + i, marcados[i], pl_perf_pk);
        sqlca.exec("UPDATE perfiles SET perf_acceso = CURRENT_TIMESTAMP WHERE perf_pk = ?", pl_perf_pk); // other shops get it by its time
        // Asked after the changes, so that the answer takes the new permissions into account. A
        // number other than 0 is the reason that showNotSaved tells the user.
        return nvologin->f_queda_quien_administre() ? 0 : SIN_ADMINISTRADOR;
    });
    if (guardado.why > 0) showNotSaved(guardado.why);
    else if (!guardado) showUnsaved();
    // After a failure the flag stays set, and f_soltar will ask again.
    ib_cambio = !guardado;
    return bool(guardado);
}

// True means that the caller may replace the ticks or leave. This method doesn't clear ib_cambio
// when changes are given up; f_cargar_perfil and f_nuevo do so once they have refilled the ticks.
bool w_perfiles::f_soltar() {
    return !ib_cambio || savedOrGivenUp([this] { return il_perfil ? f_guardar_perfil(il_perfil) : f_guardar_nuevo(); },
                                        il_perfil ? numeroDe(92, "¿Desea guardar los cambios de este perfil?")
                                                  : numeroDe(93, "¿Desea guardar el nuevo perfil?"));
}

bool w_perfiles::f_guardar_nuevo() {
    const QString nombre = sle_nuevo.text();
    if (nombre.trimmed().isEmpty()) {
        showWarning({479, "Escriba un nombre para el nuevo perfil."});
        return false;
    }
    // Compared without outer spaces and regardless of case, so " Super " is refused too.
    if (nombre.trimmed().compare("SUPER", Qt::CaseInsensitive) == 0) {
        message(idioma->getitem({10076, "Atención"}), idioma->getitem({482, "No se puede usar este nombre de perfil:"}) + "  " + nombre,
                Icon::Exclamation);
        sle_nuevo.setText("");
        sle_nuevo.setFocus();
        return false;
    }
    if (!f_guardar_perfil(indices->f_get_pk("perfiles"), nombre)) return false;
    uo_1.f_init();                               // the drop-down offers the new profile
    return true;
}
