#include "zoqkernel/contadores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqmultialmacen/exchange/nvo_intercambio.h"
#include "zoqmultialmacen/exchange/nvo_turno.h"
#include <QHash>

// What an exchange does for a shop that goes on from a copy. Since the copy it may have given out numbers that the centre knows already.

/// What this shop numbers itself, and the centre knows by these numbers. What is written in `quien` tells two of the same number apart;
/// where it is `unico`, no two are alike by chance.
struct str_propia { QString tabla, clave, almacen, quien; bool unico = false; };
static const str_propia propias[] = {
    {"clientes",    "cli_pk",    "cli_alm",   "cli_nombre, cli_ape1, cli_ape2"},
    {"ventas_cab",  "ven_pk",    "venca_alm", "venca_fecha, venca_hora, venca_importe, venca_efectivo", true},
    {"cajas_cab",   "cajac_pk",  "cajac_alm", "cajac_fecha, cajac_horaa, cajac_cambio", true},
    {"pedidos_cab", "pecab_pk",  "pecab_alm", "(SELECT group_concat(talla_pk, ' ', pedet_cant ORDER BY pedet_pk) FROM pedidos_det"
     " WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm)"},
};
static const str_propia apuntes {"caja_det", "cajad_pk", "cajac_alm", "cajad_fecha, cajad_hora, cajad_importe, ven_pk", true};
static const str_propia vendidas {"ventas_det", "vendet_pk", "venca_alm", "ven_pk, art_pk, vendet_cant", true};
static const str_propia pedidas {"pedidos_det", "pedet_pk", "pecab_alm", ""};

/// The highest number that the centre has got from this shop, where the shop doesn't know it; otherwise 0.
static long desconocido(Connection &central, const str_propia &de) {
    const QString mayor = QString("(SELECT %1 FROM %2 WHERE %3 = ? ORDER BY %1 DESC LIMIT 1)").arg(de.clave, de.tabla, de.almacen);
    const long alli = central.value("SELECT " + mayor, gi_almacen).toLong();
    const long aqui = sqlca.value("SELECT greatest(indi_pk - 1, ifnull(" + mayor + ", 0)) FROM indices WHERE indi_tabla = ?", gi_almacen,
                                  de.tabla).toLong();
    return alli > aqui ? alli : 0;
}

/// Whether the last line that the centre has got of this shop's register is another one here: so it is in a shop that has sold more since
/// the copy than it had lost, whose numbers aren't lower. A ticket that is open again has lost its own line.
static bool conOtroApunte(const str_lado &tienda, const str_lado &centro) {
    const QString cual = "SELECT cajad_pk, concat_ws('|', " + apuntes.quien + "), ifnull(ven_pk, 0) FROM caja_det"
                         " WHERE cajac_alm = :aqui";
    Filas alli, aqui;
    if (!Orden(centro, cual + " ORDER BY cajad_pk DESC LIMIT 1").leer(alli) || alli.isEmpty()) return false;
    if (!Orden(tienda, cual + " AND cajad_pk = " + alli[0][0].text()).leer(aqui)) return false;
    if (!aqui.isEmpty()) return aqui[0][1].text() != alli[0][1].text();
    return sqlca.value("SELECT 1 FROM ventas_reabiertas WHERE reab_pk = ? AND reab_alm = ?", alli[0][2], gi_almacen).isNull();
}

bool nvo_intercambio::f_adelantar() {
    QList<std::pair<QString, long>> faltan;
    const auto mirar = [&](const str_propia &propia) {
        if (const long ultimo = desconocido(centro.bd, propia)) faltan << std::pair(propia.tabla, ultimo);
    };
    for (const str_propia &propia : propias) mirar(propia);
    mirar(apuntes);                              // a register that was closed has only this new number
    atrasada = atrasada || nota < ultima || !faltan.isEmpty() || conOtroApunte(tienda, centro);
    if (atrasada && sin_nota) centro.desde = nota = NUNCA;       // nobody knows how old the copy is
    if (atrasada) for (const str_propia *propia : {&vendidas, &pedidas}) mirar(*propia);
    // This exchange may break off. The next one finds articles here, which came from the centre, and counters that tell nothing any more.
    if (sqlca.exec("INSERT INTO almacenes (alm_pk, alm_ult_actualiz, alm_perdidas_sn) VALUES (?, ?, ?) ON DUPLICATE KEY UPDATE"
                   " alm_ult_actualiz = ifnull(alm_ult_actualiz, VALUES(alm_ult_actualiz)), alm_perdidas_sn = VALUES(alm_perdidas_sn),"
                   " alm_acceso = alm_acceso", gi_almacen, nota, atrasada ? 1 : 0) != SqlDone) return false;
    for (const auto &[tabla, ultimo] : faltan) indices->f_al_menos(tabla, ultimo + 1);
    return true;
}

/// The rows of both sides whose numbers may mean two things: of each thousand only a sum has to travel, as long as it is the same. `ultimo`
/// gets the last number in these.
static bool dudosas(const str_lado &tienda, const str_lado &centro, const str_propia &propia, Filas &de_la_tienda, Filas &de_la_central,
                    long &ultimo) {
    const QString de = QString(" FROM %1 WHERE %2 = :aqui").arg(propia.tabla, propia.almacen), millar = propia.clave + " DIV 1000";
    const QString sumas = QString("SELECT %1, max(%2), concat(count(*), ' ', sum(crc32(concat_ws('|', %2, %3))))")
                              .arg(millar, propia.clave, propia.quien) + de + " GROUP BY 1";
    Filas aqui, alli;
    if (!Orden(tienda, sumas).leer(aqui) || !Orden(centro, sumas).leer(alli)) return false;
    QHash<QString, QString> sumas_alli;
    for (const auto &fila : alli) sumas_alli[fila[0].text()] = fila[2].text();
    QStringList distintos;
    ultimo = 0;
    for (const auto &fila : aqui) {
        if (sumas_alli.value(fila[0].text()) != fila[2].text()) {
            distintos << fila[0].text();
            continue;
        }
        sumas_alli.remove(fila[0].text());
        ultimo = std::max(ultimo, fila[1].toLong());
    }
    if (distintos.isEmpty()) return true;
    distintos += sumas_alli.keys();
    const QString todas = QString("SELECT %1, concat_ws('|', %2)").arg(propia.clave, propia.quien) + de
        + QString(" AND %1 IN (%2) ORDER BY 1").arg(millar, distintos.join(','));
    return Orden(tienda, todas).leer(de_la_tienda) && Orden(centro, todas).leer(de_la_central);
}

/// What stands at the centre by a number that means something else here gets a free one, and what the centre has by another number gets the
/// one that it has here: after an earlier copy both may be the case. `ultimo` is the last number of this shop that the centre has known.
bool nvo_intercambio::f_separar(const str_propia &propia, long &ultimo) {
    Filas de_la_tienda, de_la_central;
    if (!dudosas(tienda, centro, propia, de_la_tienda, de_la_central, ultimo)) return false;
    QHash<long, QString> alli;
    QMultiHash<QString, long> donde;
    for (const auto &fila : de_la_central) {
        alli[fila[0].toLong()] = fila[1].text();
        donde.insert(fila[1].text(), fila[0].toLong());
    }
    de_la_tienda.removeIf([&](const QList<Value> &fila) {
        const long numero = fila[0].toLong();
        if (!alli.contains(numero) || alli[numero] != fila[1].text()) return false;
        donde.remove(fila[1].text(), numero);
        ultimo = std::max(ultimo, numero);
        return true;
    });
    for (const auto &fila : de_la_tienda) if (propia.unico && donde.contains(fila[1].text())) ultimo = std::max(ultimo, fila[0].toLong());

    const auto mudar = [&](long de, long a) {
        if (a < 1 || !f_renumerar(propia, de, a)) return false;
        const QString quien = alli.take(de);
        alli[a] = quien;
        donde.remove(quien, de);
        donde.insert(quien, a);
        return true;
    };
    return std::ranges::all_of(de_la_tienda, [&](const QList<Value> &fila) {
        const long numero = fila[0].toLong();
        const bool con_otro = propia.unico && donde.contains(fila[1].text());
        // What lies before the last one that both know was known, too: it has been corrected since. So has a sale of the same second
        const auto hora = [](const QString &quien) { return quien.section('|', 0, 1); };
        const bool misma_venta = propia.tabla == "ventas_cab" && hora(alli.value(numero)) == hora(fila[1]);
        const bool corregida = propia.unico && !con_otro && (numero < ultimo || misma_venta);
        if (alli.contains(numero) && !corregida && !mudar(numero, indices->f_get_pk(propia.tabla))) return false;
        return !con_otro || mudar(donde.value(fila[1].text()), numero);
    });
}

bool nvo_intercambio::f_separar() {
    long ultimo = 0;
    const auto libre = [&](const str_propia &propia) { return f_separar(propia, ultimo); };
    return std::ranges::all_of(propias, libre) && libre(vendidas) && libre(apuntes) && f_separar_sesiones(ultimo);
}

/// What only one side has may be older than the last exchange, when the shop has gone on from several copies: it travels, too. Of each
/// thousand sales only a sum has to.
bool nvo_intercambio::f_mirar_atras() {
    const QString millares = "SELECT ven_pk DIV 1000, concat(count(*), ' ', sum(ven_pk)), cast(min(venca_acceso) AS char) FROM ventas_cab"
                             " WHERE venca_alm = :aqui GROUP BY 1";
    Filas alli, aqui;
    if (!Orden(centro, millares).leer(alli) || !Orden(tienda, millares).leer(aqui)) return false;
    const auto mirar = [](str_lado &lado, const Filas &propios, const Filas &ajenos) {
        QHash<QString, QString> sumas;
        for (const auto &fila : ajenos) sumas[fila[0].text()] = fila[1].text();
        for (const auto &fila : propios)
            if (sumas.value(fila[0].text()) != fila[1].text()) lado.desde = std::min(lado.desde, fila[2].text());
    };
    mirar(centro, alli, aqui);
    mirar(tienda, aqui, alli);
    return true;
}

/// Gives something another number at the centre. Everything that names it goes along: a customer's sales and prices, a sale's lines,
/// payments and documents, a line's return.
bool nvo_intercambio::f_renumerar(const str_propia &propia, long de, long a) {
    return bool(centro.bd.save([&] {
        for (const char *sufijo : {"", "2"}) {   // ven_pk2 is a sale, too, of venca_alm2; vendet_pk2 is a line of venca_alm
            const QString clave = propia.clave + sufijo;
            const QString almacen = propia.tabla == vendidas.tabla ? propia.almacen : propia.almacen + sufijo;
            const QString tablas = centro.bd.value("SELECT group_concat(clave.table_name) FROM information_schema.columns clave"
                                                   " JOIN information_schema.columns almacen USING (table_schema, table_name)"
                                                   " WHERE table_schema = database() AND clave.column_name = ? AND almacen.column_name = ?",
                                                   clave, almacen);
            for (const QString &tabla : tablas.split(',', Qt::SkipEmptyParts))
                centro.bd.exec(QString("UPDATE %1 SET %2 = ? WHERE %2 = ? AND %3 = ?").arg(tabla, clave, almacen), a, de, gi_almacen);
        }
    }));
}

/// The other way round: a centre that goes on from a copy gives its corrections of this shop's stock numbers that mean others here.
bool nvo_intercambio::f_separar_recuentos() {
    const Forma forma {"historico_inv", "", {"hist_pk", "hist_alm"}, {}};
    const QString cuales = "SELECT hist_pk, hist_alm, concat_ws('|', talla_pk, hist_fecha, hist_antes, hist_despues) FROM historico_inv"
                           " WHERE talla_alm = :aqui AND ";
    Filas todos;
    if (!Orden(centro, cuales + "hist_acceso >= :desde").leer(todos)) return false;
    for (qsizetype i = 0; i < todos.size(); i += 500) {
        Filas tanda = todos.mid(i, 500), conocidos;
        if (!Orden(tienda, cuales + ":estas", forma, claves(tanda, forma)).leer(conocidos)) return false;
        QHash<QString, QString> aqui;
        for (const auto &recuento : conocidos) aqui[nombre(recuento, forma)] = recuento.last().text();
        tanda.removeIf([&](const QList<Value> &recuento) {
            const QString cual = recuento.last();
            return aqui.value(nombre(recuento, forma), cual) == cual;
        });
        if (tanda.isEmpty()) continue;
        subirContador(centro.bd, forma.tabla, sqlca.value("SELECT max(hist_pk) + 1 FROM historico_inv").toLong());
        long libre = tomarClaves(centro.bd, forma.tabla, long(tanda.size()));
        const auto renumerar = [&] {
            long numero = libre;
            for (const auto &recuento : tanda)
                centro.bd.exec("UPDATE historico_inv SET hist_pk = ?, hist_acceso = hist_acceso WHERE hist_pk = ? AND hist_alm = ?",
                               numero++, recuento[0], recuento[1]);
        };
        if (libre < 0 || !centro.bd.save(renumerar)) return false;
    }
    return true;
}

// ---- Sessions of the register

/// Makes a session that goes on with what was sold from that line on, and ends as the old one has ended here. 0 when there is no number to
/// be had.
static long nuevaSesion(long sesion, const Value &primero) {
    const long nueva = indices->f_get_pk("cajas_cab");
    if (nueva < 1) return 0;
    sqlca.exec("INSERT INTO cajas_cab (cajac_pk, cajac_alm, caja_pk, usu_pk, usu_usu_pk, cajac_fecha, cajac_horaa, cajac_horac,"
               " cajac_cambio, cajac_remanente, cajac_retirada, cajac_descuadre, cajac_queda_en_caja, cajac_tarjeta, cajac_rotura,"
               " cajac_defectuoso)"
               " SELECT ?, cajac_alm, caja_pk, usu_pk, usu_usu_pk, cajad_fecha, cajad_hora, cajac_horac, cajac_cambio,"
               " cajac_remanente, if(cajac_horac IS NULL, 0, cajac_retirada), cajac_descuadre, cajac_queda_en_caja, cajac_tarjeta,"
               " cajac_rotura, cajac_defectuoso FROM cajas_cab JOIN caja_det USING (cajac_pk, cajac_alm)"
               " WHERE cajac_pk = ? AND cajac_alm = ? AND cajad_pk = ?", nueva, sesion, gi_almacen, primero);
    return nueva;
}

/// What has been sold into a session since the copy was put back moves to `abierta_alli`, or to a new one, and the session ends as the
/// centre knows it to have ended; where the centre has never heard of it nothing is left of it.
static bool cerrar(long sesion, long abierta_alli, const Value &cierre, long ultimo_apunte) {
    return bool(sqlca.save([&] {
        long adonde = abierta_alli;
        // Sales that are being stored come first
        sqlca.value("SELECT 1 FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ? FOR UPDATE", sesion, gi_almacen);
        const Value primero = sqlca.value("SELECT min(cajad_pk) FROM caja_det WHERE cajac_pk = ? AND cajac_alm = ? AND cajad_pk > ?"
                                          " AND ven_pk > 0", sesion, gi_almacen, ultimo_apunte);
        if (!primero.isNull() && !adonde) adonde = nuevaSesion(sesion, primero);
        if (!primero.isNull() && !adonde) return NO_GUARDADO;
        if (!primero.isNull())
            sqlca.exec("UPDATE caja_det SET cajac_pk = ? WHERE cajac_pk = ? AND cajac_alm = ? AND cajad_pk > ? AND tipooc_pk <> 1", adonde,
                       sesion, gi_almacen, ultimo_apunte);
        if (!cierre.isNull()) {
            sqlca.exec("UPDATE cajas_cab SET cajac_horac = ? WHERE cajac_pk = ? AND cajac_alm = ?", cierre, sesion, gi_almacen);
            return 0;
        }
        for (const char *tabla : {"caja_det", "cajas_cab"})
            sqlca.exec(QString("DELETE FROM %1 WHERE cajac_pk = ? AND cajac_alm = ?").arg(tabla), sesion, gi_almacen);
        return 0;
    }));
}

/// A session that the centre knows to be closed never changes, and a register has one that is open.
bool nvo_intercambio::f_separar_sesiones(long pl_ultimo_apunte) {
    Filas sesiones, de_la_central;
    if (!Orden(tienda, QString("SELECT cajac_pk, caja_pk, cajac_horac FROM cajas_cab WHERE cajac_alm = :aqui AND (cajac_horac IS NULL"
                               " OR EXISTS (SELECT * FROM caja_det WHERE caja_det.cajac_pk = cajas_cab.cajac_pk"
                               " AND caja_det.cajac_alm = cajas_cab.cajac_alm AND cajad_pk > %1))").arg(pl_ultimo_apunte)).leer(sesiones)
        || !Orden(centro, "SELECT cajac_pk, caja_pk, cajac_horac FROM cajas_cab WHERE cajac_alm = :aqui ORDER BY cajac_pk")
                .leer(de_la_central)) return false;
    return std::ranges::all_of(sesiones, [&](const QList<Value> &sesion) {
        const auto alli = std::ranges::find_if(de_la_central, [&](const QList<Value> &fila) { return fila[0] == sesion[0]; });
        const bool conocida = alli != de_la_central.end();
        const bool abierta = sesion[2].isNull();
        long abierta_alli = 0;                   // open at the centre for the same register, and not closed here
        if (abierta)
            for (const auto &fila : de_la_central)
                if (fila[1] == sesion[1] && fila[0] != sesion[0] && fila[2].isNull()
                    && sqlca.value("SELECT cajac_horac FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ?", fila[0], gi_almacen).isNull())
                    abierta_alli = fila[0].toLong();
        const bool se_queda = conocida ? (*alli)[2].isNull() : !abierta_alli;
        return se_queda || cerrar(sesion[0].toLong(), abierta_alli, conocida ? (*alli)[2] : Value(), pl_ultimo_apunte);
    });
}
