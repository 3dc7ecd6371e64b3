#include "zoqmultialmacen/exchange/nvo_turno.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

/// Name of the lock that a till holds on the shop's own server while it exchanges. It goes with the program, so that one that was killed
/// leaves nothing.
static const QString cerrojo = "concat(database(), ' sincronización')";

nvo_turno::Respuesta nvo_turno::f_pedir() {
    const qint64 ajuste = numberOf(CENTRAL_PACIENCIA);
    const qint64 paciencia = ajuste > 0 ? std::max(ajuste, qint64(30)) : 300; // seconds until a turn expires; a sign of life may take some
    QString ahora, anterior;
    con_cerrojo = sqlca.value("SELECT get_lock(" + cerrojo + ", 0)") == 1;
    const Saved pedido = central.save([&] {
        // All rows are locked, so that of two shops that ask at the same time one finds the other.
        const Value ocupado_por = central.value("SELECT max(if(alm_actualizando_sn = 1 AND alm_parc_actualiz >= now() - INTERVAL ? SECOND"
                                                " AND alm_pk <> ?, ifnull(alm_nombre, alm_pk), NULL)) FROM almacenes FOR UPDATE", paciencia,
                                                con_cerrojo ? gi_almacen : 0);
        quien = ocupado_por.text();
        if (!ocupado_por.isNull()) return int(OCUPADO);
        if (central.select("SELECT cast(now() AS char), ifnull(cast(alm_ult_actualiz AS char), ?) FROM almacenes"
                           " WHERE alm_pk = ?", NUNCA, gi_almacen)
                .into(ahora, anterior) != SqlDone) return int(FALLIDO);
        central.exec("UPDATE almacenes SET alm_actualizando_sn = alm_pk = ?, alm_parc_actualiz = if(alm_pk = ?, ?, alm_parc_actualiz),"
                     " alm_acceso = alm_acceso"
                     " WHERE alm_actualizando_sn = 1 OR alm_pk = ?", gi_almacen, gi_almacen, ahora, gi_almacen);
        return 0;
    });
    if (!pedido) return pedido.why == OCUPADO ? OCUPADO : FALLIDO;
    inicio = latido = ahora;
    ultima = anterior;
    callado.start();
    return MIO;
}

/// Writes into this shop's row at the centre, but only while the turn is this program's: it knows it by the last sign of life.
bool nvo_turno::f_escribir(const QString &cambios, const QList<Value> &valores) {
    return bool(central.save([&] {
        central.run("UPDATE almacenes SET " + cambios
                    + ", alm_acceso = alm_acceso WHERE alm_pk = ? AND alm_actualizando_sn = 1 AND alm_parc_actualiz = ?",
                    valores + QList<Value> {gi_almacen, latido});
        return central.rows() == 1 ? 0 : 1;
    }));
}

bool nvo_turno::f_sigo_vivo() {
    if (callado.elapsed() < 5000) return true;
    const QString ahora = central.value("SELECT cast(now() AS char)").text();
    if (!f_escribir("alm_parc_actualiz = ?", {ahora})) return false;
    latido = ahora;
    callado.restart();
    return true;
}

bool nvo_turno::f_terminar() {
    if (!f_escribir("alm_actualizando_sn = 0, alm_ult_actualiz = ?", {inicio})) return false;
    latido.clear();
    return true;
}

nvo_turno::~nvo_turno() {
    if (!latido.isEmpty() && central.connected()) f_escribir("alm_actualizando_sn = 0", {});
    if (con_cerrojo) sqlca.value("SELECT release_lock(" + cerrojo + ")");
}
