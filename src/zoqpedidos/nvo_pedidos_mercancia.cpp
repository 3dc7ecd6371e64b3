#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <set>

/// The size row that takes the goods of a line; below 1 where there are none.
static long tallaEn(long almacen, const Row &linea) {
    const ShopKey talla {linea["pedidos_det_talla_pk"].toLong(), linea["pedidos_det_talla_alm"].toLong()};
    return talla ? gnvo_articulos->f_talla_en(talla, almacen)
                 : gnvo_articulos->f_talla_por_contar(linea["articulos_art_pk"].toLong(), almacen);
}

/// Ends a line with what has come of it so far: that keeps its price, which may stand on an invoice. Answers the line for the rest, or for
/// so many where nothing is left of what was ordered. Nothing when the line has changed meanwhile.
static std::optional<str_linea_pedido> terminar(const ShopKey &pedido, const Row &linea, const Decimal &antes, const Decimal &llegan) {
    const Decimal resto = linea["pedidos_det_pedet_cant"].orZero() - antes;
    const bool falta = resto * antes > 0;        // goods that go back to the supplier have numbers below 0
    const QString de_linea = " FROM pedidos_det WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ? AND ifnull(pedet_cant_real, 0) = ?";
    const Value clave = linea["pedidos_det_pedet_pk"];
    const Value proa_pk = sqlca.value("SELECT proa_pk" + de_linea, pedido.pk, pedido.alm, clave, antes);
    if (proa_pk.isNull()) return {};
    if (falta)
        sqlca.exec("UPDATE pedidos_det SET pedet_cant = pedet_cant_real, estped_pk = ?"
                   " WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ?", RECIBIDO, pedido.pk, pedido.alm, clave);
    return str_linea_pedido {.proa_pk = proa_pk.toLong(), .pedet_cant = falta ? resto : llegan,
                             .pedet_precio = linea["pedidos_det_pedet_precio"],
                             .talla = {linea["pedidos_det_talla_pk"].toLong(), linea["pedidos_det_talla_alm"].toLong()},
                             .estped_pk = ENVIADO};
}

/// The supplier's price follows that of a line, unless he has another one by now: an old delivery that is corrected doesn't bring it back.
static void aprender_precio(const ShopKey &pedido, const Value &linea, const Value &antes) {
    sqlca.exec("UPDATE pro_articulo JOIN pedidos_det USING (proa_pk) SET proa_precio = pedet_precio"
               " WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ? AND proa_precio = ?", pedido.pk, pedido.alm, linea, antes);
}

Mensaje nvo_pedidos::f_recibir(const str_recepcion &recepcion, DataStore &lineas) {
    const QDate hoy = nvotime->f_today();
    QList<long> articulos;
    for (Row linea : lineas) articulos << linea["articulos_art_pk"].toLong();

    return motivo(sqlca.save([&] {
        nvo_stock stock;
        stock.f_bloquear(articulos);
        const bool traspaso = f_viene_de_almacen(recepcion.pedido);
        // What a shop orders itself comes from the centre, which has bought it
        const bool comprado = !traspaso && (gb_tpv_central || recepcion.pedido.alm != gi_almacen);
        std::set<long> otro_coste;
        for (Row linea : lineas) {
            Decimal recibido = linea["pedidos_det_pedet_cant_real"].orZero();
            Decimal antes = lineas.original(linea.number(), "pedidos_det_pedet_cant_real").orZero();
            const Decimal llegan = recibido - antes;
            const Value pedida_para = linea["pedidos_det_talla_alm"];
            long almacen = recepcion.almacen;
            if (!almacen && !pedida_para.isNull()) almacen = pedida_para.toLong();
            if (!almacen) almacen = gb_tpv_central ? recepcion.pedido.alm : gi_almacen;          // goods that nobody has ordered
            const long talla = tallaEn(almacen, linea);
            str_stock queda;
            stock.f_update_stock({.art_pk = linea["articulos_art_pk"].toLong(), .cantidad = llegan,
                                  .pro_pk = linea["pro_articulo_pro_pk"].toLong(), .talla_pk = talla, .talla_alm = almacen},
                                 queda);
            Value clave = linea["pedidos_det_pedet_pk"];
            const bool otro_precio = recibido != 0 && lineas.changed(linea.number(), "pedidos_det_pedet_precio")
                && linea["pedidos_det_pedet_precio"] != lineas.original(linea.number(), "pedidos_det_pedet_precio");
            if (otro_precio && llegan * antes > 0) {             // more of what has come before at another price
                const auto resto = terminar(recepcion.pedido, linea, antes, llegan);
                if (!resto) return PEDIDO_CAMBIADO;
                clave = f_crearpedidos_det(recepcion.pedido, {*resto});
                recibido = llegan;
                antes = 0;
            }
            // A line of which nothing has come is no news for the centre
            sqlca.exec("UPDATE pedidos_det SET estped_pk = ?, pedet_cant_real = ?, pedet_precio = if(?, ?, pedet_precio),"
                       " pedet_fechaent = ?, talla_pk = ?, talla_alm = ?, pedet_acceso = if(?, now(), pedet_acceso)"
                       " WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ? AND ifnull(pedet_cant_real, 0) = ?",
                       linea["estped_pk"], recibido, lineas.changed(linea.number(), "pedidos_det_pedet_precio"),
                       linea["pedidos_det_pedet_precio"], hoy, talla > 0 ? Value(talla) : Value(), almacen, llegan != 0 || otro_precio,
                       recepcion.pedido.pk, recepcion.pedido.alm, clave, antes);
            if (sqlca.rows() < 1) return PEDIDO_CAMBIADO;
            if (otro_precio && recibido > 0 && linea["pedidos_det_pedet_precio"] > 0 && !traspaso)
                aprender_precio(recepcion.pedido, clave, lineas.original(linea.number(), "pedidos_det_pedet_precio"));
            if ((llegan != 0 || otro_precio) && comprado) otro_coste.insert(linea["articulos_art_pk"].toLong());
        }
        for (const long articulo : otro_coste) gnvo_articulos->f_ponerpvp(articulo);
        const Value estado = sqlca.value("SELECT if(count(DISTINCT estped_pk) = 1, max(estped_pk), ?) FROM pedidos_det"
                                         " WHERE pecab_pk = ? AND pecab_alm = ?", EN_PARTE, recepcion.pedido.pk, recepcion.pedido.alm);
        sqlca.exec("UPDATE pedidos_cab SET estped_pk = ?, pedet_fechaeen = ?, pecab_referencia = ?, emp_pk = ifnull(?, emp_pk)"
                   " WHERE pecab_pk = ? AND pecab_alm = ?", estado, hoy,
                   recepcion.pecab_referencia, recepcion.emp_pk, recepcion.pedido.pk, recepcion.pedido.alm);
        f_actualiza_importes_cabecera(recepcion.pedido);
        return 0;
    }));
}

long nvo_pedidos::f_estado_linea(const Decimal &pedido, const Decimal &recibido) {
    const bool completo = pedido < 0 ? recibido <= pedido : recibido >= pedido;
    return completo ? RECIBIDO : EN_PARTE;
}

/// Parts lines of which something has come at another price than now. That part keeps its price, which may stand on an invoice; the rest is
/// ordered on a line of its own.
static bool separar(const ShopKey &pedido, DataStore &lineas, const Where &de_los_articulos, const QList<str_leido> &leidos) {
    QList<str_linea_pedido> restos;
    for (const Row linea : lineas) {
        const Decimal pedida = linea["pedidos_det_pedet_cant"].orZero();
        const Decimal antes = linea["pedidos_det_pedet_cant_real"].orZero();
        const Decimal precio = linea["pedidos_det_pedet_precio"].orZero();
        const bool otro_precio = std::ranges::any_of(leidos, [&](const str_leido &leido) {
            return linea["articulos_art_pk"] == leido.art_pk && !leido.precio.isNull() && leido.precio != precio;
        });
        if (!otro_precio || antes == 0 || !(pedida > antes)) continue;
        if (const auto resto = terminar(pedido, linea, antes, pedida - antes)) restos << *resto;
    }
    if (restos.isEmpty()) return true;
    return gnvo_pedidos->f_crearpedidos_det(pedido, restos) >= 0 && lineas.retrieve({pedido.pk, pedido.alm}, de_los_articulos) > 0;
}

/// Adds up what a file names several times. It may have a line for each size that was ordered, though it names none: they are one delivery,
/// as far as they cost the same.
static QList<str_leido> sumados(DataStore &lineas, const QList<str_leido> &leidos) {
    std::set<long> pedidos;
    for (const Row linea : lineas) pedidos.insert(linea["articulos_art_pk"].toLong());
    QList<str_leido> juntos;
    for (const str_leido &leido : leidos) {
        const auto igual = std::ranges::find_if(juntos, [&](const str_leido &junto) {
            return junto.art_pk == leido.art_pk && junto.precio == leido.precio && junto.estped_pk == leido.estped_pk;
        });
        if (igual == juntos.end() || !pedidos.contains(leido.art_pk)) {
            juntos << leido;
            continue;
        }
        igual->cantidad = igual->cantidad.orZero() + leido.cantidad.orZero();
        igual->defectuosos += leido.defectuosos;
        igual->rotos += leido.rotos;
    }
    return juntos;
}

/// Which of the read goods fills a line of the order, by the line's number: those that come at its price. Lines at another price, of which
/// nothing has come yet, get what has no line of its own, or else the first of their article.
static std::map<long, long> quienLlena(DataStore &lineas, const QList<str_leido> &leidos) {
    std::map<long, QList<long>> del_articulo;
    for (long n = 0; n < leidos.size(); ++n) del_articulo[leidos[n].art_pk] << n;
    std::map<long, long> llena;
    std::set<long> a_su_precio;
    for (const Row linea : lineas)
        for (const long n : del_articulo[linea["articulos_art_pk"].toLong()])
            if (leidos[n].precio == linea["pedidos_det_pedet_precio"].orZero()) {
                llena[linea["pedidos_det_pedet_pk"].toLong()] = n;
                a_su_precio.insert(n);
            }
    for (const Row linea : lineas) {
        const QList<long> &candidatos = del_articulo[linea["articulos_art_pk"].toLong()];
        const bool empezada = linea["pedidos_det_pedet_cant_real"].orZero() != 0;
        if (candidatos.isEmpty() || (empezada && !leidos[candidatos.first()].precio.isNull())) continue;
        const auto libre = std::ranges::find_if(candidatos, [&](long n) { return !a_su_precio.contains(n) && leidos[n].precio > 0; });
        llena.try_emplace(linea["pedidos_det_pedet_pk"].toLong(), libre == candidatos.end() ? candidatos.first() : *libre);
    }
    return llena;
}

/// Fills lines in their order, those at the same price first. The last one takes the rest. What gets nothing is still to come as before.
static void repartir(QList<Row> lineas, const str_leido &leido) {
    std::ranges::stable_partition(lineas, [&](const Row &linea) { return linea["pedidos_det_pedet_precio"].orZero() == leido.precio; });
    Decimal quedan = leido.cantidad.orZero();
    for (Row &linea : lineas) {
        const Decimal pedido = linea["pedidos_det_pedet_cant"].orZero();
        const Decimal antes = linea["pedidos_det_pedet_cant_real"].orZero();
        const bool ultima = &linea == &lineas.last();
        const Decimal entran = ultima ? quedan : std::min(quedan, std::max(pedido - antes, Decimal(0)));
        if (entran == 0 && !(leido.estped_pk > 0)) continue;
        linea.set("pedidos_det_pedet_cant_real", antes + entran)
            .set("estped_pk", leido.estped_pk > 0 ? leido.estped_pk : gnvo_pedidos->f_estado_linea(pedido, antes + entran));
        if (entran != 0 && !leido.precio.isNull()) linea.set("pedidos_det_pedet_precio", leido.precio);
        quedan -= entran;
    }
}

/// The delivery notes of an order: one that comes in several deliveries keeps them all. A note that comes in portions says how far it is,
/// "A-77, 1-500/20000", until all of it has come.
static QString albaranes(QString antes, const QString &albaran) {
    const qsizetype parte = antes.lastIndexOf(albaran.section(", 1-", 0, 0) + ", 1-");
    if (!albaran.isEmpty() && parte >= 0) antes = antes.left(parte).chopped(parte ? 2 : 0);
    if (antes.isEmpty() || antes == PEDIDO_AUTOMATICO) return albaran;
    return albaran.isEmpty() || antes.split(", ").contains(albaran) ? antes : antes + ", " + albaran;
}

Mensaje nvo_pedidos::f_recibir_leidos(const ShopKey &pedido, const QString &ps_albaran, const QList<str_leido> &leidos) {
    long proveedor = 0, estado = 0;
    QString referencia;
    if (sqlca.select("SELECT pro_pk, estped_pk, pecab_referencia FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ? FOR UPDATE",
                     pedido.pk, pedido.alm).into(proveedor, estado, referencia) != SqlDone) return PEDIDO_CAMBIADO;
    DataStore lineas("dw_casarpedido");
    QList<long> articulos;
    for (const str_leido &leido : leidos) articulos << leido.art_pk;
    const Where de_los_articulos = Where().add("articulos.art_pk IN (?)", articulos);            // the rest of a long order stays as it is
    lineas.retrieve({pedido.pk, pedido.alm}, de_los_articulos);
    if (!separar(pedido, lineas, de_los_articulos, leidos)) return LINEA_NO_GUARDADA;
    const QList<str_leido> juntos = sumados(lineas, leidos);
    std::map<long, long> llena = quienLlena(lineas, juntos);
    std::set<long> pedidos;
    for (const auto &[linea, leido] : llena) pedidos.insert(leido);
    QList<str_linea_pedido> nuevas;              // what wasn't ordered, or not at this price
    QList<long> aparte;
    for (long n = 0; n < juntos.size(); ++n) {
        const str_leido &leido = juntos[n];
        if (pedidos.contains(n)) continue;
        aparte << n;
        nuevas << str_linea_pedido {.proa_pk = gnvo_articulos->f_dame_proa_pk(leido.art_pk, proveedor), .pedet_cant = leido.cantidad,
                                    .pedet_precio = leido.precio, .estped_pk = ENVIADO, .defectuosos = leido.defectuosos,
                                    .rotos = leido.rotos};
    }
    const long primera = nuevas.isEmpty() ? 0 : f_crearpedidos_det(pedido, nuevas);
    if (primera < 0) return LINEA_NO_GUARDADA;
    for (long n = 0; n < aparte.size(); ++n) llena[primera + n] = aparte[n];
    lineas.retrieve({pedido.pk, pedido.alm}, de_los_articulos);
    std::map<long, QList<Row>> lineas_de;
    for (const Row linea : lineas)
        if (const auto leido = llena.find(linea["pedidos_det_pedet_pk"].toLong()); leido != llena.end()) lineas_de[leido->second] << linea;
    for (const auto &[leido, filas] : lineas_de) repartir(filas, juntos[leido]);
    const Mensaje aviso = f_recibir({.pedido = pedido, .pecab_referencia = albaranes(referencia, ps_albaran)}, lineas);
    if (aviso) return aviso;
    for (const str_leido &leido : leidos)
        if (estado != TRASPASO_ENVIADO && leido.precio > 0 && !(leido.cantidad < 0))         // what goes back had its price long ago
            gnvo_articulos->f_actualiza_precio_compra(gnvo_articulos->f_dame_proa_pk(leido.art_pk, proveedor), leido.precio);
    return 0;
}

/// The state of an order. Within a save() nobody changes it meanwhile.
static Value estadoDe(const ShopKey &pedido) {
    return sqlca.value("SELECT estped_pk FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ? FOR UPDATE", pedido.pk, pedido.alm);
}

static bool sinEnviar(const ShopKey &pedido) {
    const Value estado = estadoDe(pedido);
    return estado == NO_ENVIADO || estado == AUTOMATICO;
}

/// Takes the goods of an order out of the stock of one warehouse, or each out of that where it is.
static void sacar(const ShopKey &pedido, const QString &cantidad, long almacen = 0) {
    QList<str_movimiento> salidas;
    QList<long> articulos;
    Cursor lineas(sqlca, "SELECT art_pk, " + cantidad + ", if(pro_pk = 0, -1, pro_pk), talla_pk, talla_alm"
                         " FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE pecab_pk = ? AND pecab_alm = ?",
                  {pedido.pk, pedido.alm});
    while (lineas.next()) {
        articulos << long(lineas[0].number);
        salidas << str_movimiento {.art_pk = articulos.last(), .cantidad = -lineas.value(1).orZero(),
                                   .pro_pk = almacen ? TRASPASOS : long(lineas[2].number), .talla_pk = long(lineas[3].number),
                                   .talla_alm = long(lineas[4].number)};
    }
    nvo_stock stock;
    stock.f_bloquear(articulos);
    for (str_movimiento &salida : salidas) {
        if (almacen) {
            if (salida.talla_pk > 0) salida.talla_pk = gnvo_articulos->f_talla_en({salida.talla_pk, salida.talla_alm}, almacen);
            salida.talla_alm = almacen;
        }
        str_stock queda;
        stock.f_update_stock(salida, queda);
    }
}

bool nvo_pedidos::f_emitible(const ShopKey &pedido, const Seen &visto) { return sinEnviar(pedido) && visto.unchanged(); }

Mensaje nvo_pedidos::f_emitir(const ShopKey &pedido, const Seen &visto) {
    return motivo(sqlca.save([&] {
        if (!f_emitible(pedido, visto)) return PEDIDO_CAMBIADO;
        f_cambiar_estado_pedido(pedido, ENVIADO);
        return 0;
    }));
}

Mensaje nvo_pedidos::f_eliminar_pedido(const ShopKey &pedido, const Seen &visto) {
    return motivo(sqlca.save([&] {
        if (!sinEnviar(pedido) && !f_traspaso_pendiente(pedido)) return PEDIDO_CAMBIADO;
        if (sqlca.value("SELECT frp_pk FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?", pedido.pk, pedido.alm) > 0)
            return PEDIDO_FACTURADO;
        if (!visto.unchanged()) return PEDIDO_CAMBIADO;
        sacar(pedido, "pedet_cant_real");
        for (const char *tabla : {"pedidos_det", "pedidos_cab"})
            sqlca.exec(QString("DELETE FROM %1 WHERE pecab_pk = ? AND pecab_alm = ?").arg(tabla), pedido.pk, pedido.alm);
        return 0;
    }));
}

// ---- To other warehouses

bool nvo_pedidos::f_traspaso_pendiente(const ShopKey &pedido) { return estadoDe(pedido) == TRASPASO_PENDIENTE; }

bool nvo_pedidos::f_viene_de_almacen(const ShopKey &pedido) {
    long estado = 0;
    bool traspaso = false;
    sqlca.select("SELECT estped_pk, EXISTS (SELECT * FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE pro_pk = 0"
                 " AND pedidos_det.pecab_pk = pedidos_cab.pecab_pk AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm)"
                 " FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?", pedido.pk, pedido.alm).into(estado, traspaso);
    if (traspaso || estado == TRASPASO_ENVIADO) return true;
    // A shop's own order is answered by the centre, in a shop with a database of its own.
    if (estado != DE_CENTRAL && estado != EN_PARTE) return false;
    return gb_tpv_central ? f_con_base_propia(pedido.alm) : pedido.alm == gi_almacen;
}

Mensaje nvo_pedidos::f_restar_traspaso(const ShopKey &pedido, const Seen &visto) {
    return motivo(sqlca.save([&] {
        const Value estado = estadoDe(pedido);
        if (estado != TRASPASO_PENDIENTE && estado != DE_TIENDA) return TRASPASO_CONFIRMADO;
        if (!visto.unchanged()) return PEDIDO_CAMBIADO;
        sacar(pedido, "pedet_cant", estado == DE_TIENDA ? gi_almacen : pedido.alm);
        f_cambiar_estado_pedido(pedido, TRASPASO_ENVIADO);
        return 0;
    }));
}

Mensaje nvo_pedidos::f_retirar(const ShopKey &pedido, const Seen &visto) {
    return motivo(sqlca.save([&] {
        if (estadoDe(pedido) != DE_TIENDA) return TRASPASO_CONFIRMADO;
        if (!visto.unchanged()) return PEDIDO_CAMBIADO;
        f_cambiar_estado_pedido(pedido, ANULADO);
        return 0;
    }));
}
