/*
 * Answers from the database who is logging in, whether he may work here, what he may do, and which
 * warehouses and companies he is limited to. verify() turns login and password into a user key,
 * and f_rechazo() turns that key into the reason for a refusal, or an empty message. The
 * conditions for lists use the session's gv_key and gi_almacen, and stay empty while the settings
 * they depend on are off.
 */
#include "zoqlogin/nvo_login.h"
#include "sql/cursor.h"
#include "system/password.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

Service<nvo_login> nvologin;

static QList<long> keys(const QString &statement, const QList<Value> &of = {}) {
    QList<long> found;
    for (Cursor rows(sqlca, statement, of); rows.next();) found << long(rows[0].number);
    return found;
}

long nvo_login::verify(const QString &pl_usu, const QString &pl_clave) {
    // Users may share a login, so passwords are tried in order of key and the first that fits
    // decides. 0 stands for an unknown login as well as a wrong password.
    for (Cursor users(sqlca, "SELECT usu_pk, usu_clave FROM usuarios WHERE usu_login = ? ORDER BY usu_pk", {pl_usu}); users.next();)
        if (passwordFits(pl_clave, users.value(1))) return long(users[0].number);
    return 0;
}

bool nvo_login::isactive(long pl_pk) {
    if (sqlca.value("SELECT usu_activo FROM usuarios WHERE usu_pk = ?", pl_pk) != 1) return false;
    // With this setting on, a user assigned to no warehouse is active nowhere.
    return !on(VARIOS_ALMACENES) || f_almacenes_usuario(pl_pk).contains(gi_almacen);
}

Mensaje nvo_login::f_rechazo(long pl_usuario) {
    if (pl_usuario < 1) return falta({101, "La contraseña es incorrecta"});
    if (isactive(pl_usuario)) return {};
    // isactive() refuses for two reasons; an account that is enabled here can only have failed on
    // the warehouse.
    const bool en_otro = sqlca.value("SELECT usu_activo FROM usuarios WHERE usu_pk = ?", pl_usuario) == 1;
    return falta(en_otro ? Mensaje {14609, "No trabaja en este almacén"} : Mensaje {102, "Su cuenta está inhabilitada"});
}

bool nvo_login::f_grant(long pl_value, const QString &ps_nombre) {
    return !sqlca.value("SELECT 1 FROM usuarios JOIN perm_perf USING (perf_pk) JOIN permisos USING (per_pk)"
                        " WHERE usu_pk = ? AND per_nombre = ?", pl_value, ps_nombre).isNull();
}

// Locks from FOR UPDATE last until the transaction ends, so this check belongs in the same one as
// the change it guards.
bool nvo_login::f_queda_quien_administre() {
    // Locks the users, since two managers may give up their rights at the same time
    const QList<long> usuarios = keys("SELECT usu_pk FROM usuarios WHERE usu_login <> '' AND usu_clave <> '' FOR UPDATE");
    // One active user must hold both rights; two users with one each aren't enough.
    return std::any_of(usuarios.begin(), usuarios.end(), [this](long usuario) {
        return isactive(usuario) && f_grant(usuario, "mant_man") && f_grant(usuario, "usus_usu");
    });
}

QString nvo_login::f_nombre_usuario(long pl_usuario) {
    const Selected usuario = sqlca.select("SELECT usu_ape1, usu_ape2, usu_nombre FROM usuarios WHERE usu_pk = ?", pl_usuario);
    return usuario.status() == SqlDone ? QString("%1 - %2").arg(pl_usuario).arg(fullname(usuario[0], usuario[1], usuario[2]).text())
        : QString("");
}

bool nvo_login::f_soy_almacen_central(long pl_almacen) {
    return sqlca.value("SELECT alm_central_sn FROM almacenes WHERE alm_pk = ?", pl_almacen) == 1;
}

QList<long> nvo_login::f_almacenes_usuario(long pl_usuario) {
    return keys("SELECT alm_pk FROM usa_usuario_almacen WHERE usu_pk = ? ORDER BY alm_pk", {pl_usuario});
}

QList<long> nvo_login::f_empresas_almacen(long pl_almacen) {
    const QList<long> elegidas = keys("SELECT emp_pk FROM emp_alm WHERE alm_pk = ? ORDER BY emp_pk", {pl_almacen});
    // A warehouse with no companies chosen works for all: with companies 1, 2 and 3, choosing 2
    // gives just 2, choosing none gives all three.
    return elegidas.isEmpty() ? keys("SELECT emp_pk FROM empresa ORDER BY emp_pk") : elegidas;
}

Where nvo_login::f_sus_almacenes(const QString &columna) {
    return on(VARIOS_ALMACENES) ? Where().add(columna + " IN (?)", f_almacenes_usuario(gv_key)) : Where();
}

Where nvo_login::f_sus_empresas(const QString &columna) {
    return on(VARIOS_ALMACENES) && on(VARIAS_EMPRESAS) ? Where().add(columna + " IN (?)", f_empresas_almacen(gi_almacen)) : Where();
}
