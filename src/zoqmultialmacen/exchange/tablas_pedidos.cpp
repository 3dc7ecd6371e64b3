#include "zoqmultialmacen/exchange/tablas_pedidos.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqpedidos/nvo_pedidos.h"

// ---- Articles

QStringList existencias() { return {"proa_stock", "proa_rotura", "proa_defecto"}; }

/// The articles that this shop has ordered though no supplier has brought them yet, and those that came with the centre's orders though
/// nobody had ordered them, for which it has made rows of pro_articulo itself. The centre needs such a row to know the article.
str_particular articulosPedidos() {
    return {.cuales = propios("proa_pk") + " AND proa_pk IN (SELECT proa_pk FROM pedidos_det JOIN pedidos_cab USING (pecab_pk, pecab_alm)"
                      " WHERE (pecab_alm = :aqui AND pedidos_cab.estped_pk IN ({enviado}, {traspaso_enviado}))"
                      " OR (pecab_alm <> :aqui AND pedet_cant_real <> 0))",
            .siempre = "true", .como = {{"proa_acceso", "now()"}}, .nunca = existencias(), .salvo = "true"};
}

/// Gives the lines of an order the centre's own row of their article, where it has one: the shop's isn't needed then. Transfers have a row
/// of their own.
static QStringList susArticulos() {
    return {"UPDATE pedidos_det JOIN pro_articulo AS suyo USING (proa_pk) SET pedidos_det.proa_pk = (SELECT min(otro.proa_pk)"
            " FROM pro_articulo AS otro WHERE otro.art_pk = suyo.art_pk AND (otro.pro_pk <=> 0) = (suyo.pro_pk <=> 0)),"
            " pedet_acceso = pedet_acceso WHERE :estas AND suyo." + propios("proa_pk"),
            "DELETE suyo FROM pro_articulo AS suyo JOIN pro_articulo AS otro ON otro.art_pk = suyo.art_pk AND otro.proa_pk < suyo.proa_pk"
            " AND (otro.pro_pk <=> 0) = (suyo.pro_pk <=> 0)"
            " WHERE suyo." + propios("proa_pk") + " AND suyo.proa_stock = 0"
            " AND NOT EXISTS (SELECT * FROM pedidos_det WHERE pedidos_det.proa_pk = suyo.proa_pk)"};
}

// ---- Orders

/// Orders that leave this shop. They go by their state, whatever their time: sent to the centre (ENVIADO, there DE_TIENDA, then SUBIDO
/// here) or to another shop (TRASPASO_ENVIADO, then ENTREGADO here). One that somebody over there has begun to deal with stays as it is. A
/// size may have another number in the shop that gets the goods, or be missing there. Each side enters its suppliers' invoices for itself.
str_particular pedidosQueSalen() {
    const QString las_dos_tallas = "pedidos_det JOIN tallas AS suya ON suya.talla_pk = pedidos_det.talla_pk AND suya.talla_alm = pecab_alm"
                                   " %1 JOIN tallas AS alla ON alla.talla_alm = pedidos_det.talla_alm AND alla.art_pk = suya.art_pk"
                                   " AND alla.tipta_pk <=> suya.tipta_pk AND alla.color_pk <=> suya.color_pk";
    const QString salen = " SET estped_pk = if(estped_pk = {enviado}, {subido}, {entregado}), %1 = %1"
                          " WHERE :estas AND estped_pk IN ({enviado}, {traspaso_enviado})";
    return {.cuales = "pecab_alm = :aqui AND estped_pk IN ({enviado}, {traspaso_enviado})", .siempre = "true",
        .lineas = {"pedidos_det"}, .lote = 20,
        .como = {{"estped_pk", "if(estped_pk = {enviado}, {de_tienda}, estped_pk)"}, {"pecab_acceso", "now()"}, {"pedet_acceso", "now()"}},
        .nunca = {"frp_pk"},
        .salvo = "estped_pk <> {de_tienda}",
        .alli = QStringList {
            "INSERT IGNORE INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk)"
            " SELECT DISTINCT suya.talla_pk, pedidos_det.talla_alm, suya.art_pk, suya.tipta_pk, suya.color_pk"
            " FROM " + las_dos_tallas.arg("LEFT")
            + " WHERE :estas AND alla.talla_pk IS NULL AND pedidos_det.talla_alm IS NOT NULL",
            "UPDATE " + las_dos_tallas.arg("") + " SET pedidos_det.talla_pk = alla.talla_pk, pedet_acceso = pedet_acceso WHERE :estas"}
            + susArticulos(),
        .aqui = {"UPDATE pedidos_det" + salen.arg("pedet_acceso"), "UPDATE pedidos_cab" + salen.arg("pecab_acceso")}};
}

static QString susLineas(const QString &que = "*") {
    return "SELECT " + que + " FROM pedidos_det WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk"
                             " AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm";
}

/// The lines that are for this shop
static QString paraAqui() { return "ifnull(talla_alm, pedidos_det.pecab_alm) = :aqui"; }

/// Orders that are on their way to this shop (here DE_CENTRAL, then ENTREGADO there), or won't come. What has been received already isn't
/// opened again.
str_particular pedidosQueLlegan() {
    return {
        .cuales = "estped_pk IN ({enviado}, {anulado}, {traspaso_enviado}) AND EXISTS (" + susLineas()
            + " AND pedidos_det.estped_pk IN ({enviado}, {anulado}, {traspaso_enviado}) AND " + paraAqui() + ')',
        .siempre = "estped_pk <> {anulado}", .lineas = {"pedidos_det"}, .cuales_lineas = paraAqui(), .lote = 20,
        .como = {{"estped_pk", "if(estped_pk IN ({enviado}, {traspaso_enviado}), {de_central}, estped_pk)"}}, .nunca = {"frp_pk"},
        .salvo = "estped_pk IN ({recibido}, {en_parte})",
        .aqui = {"UPDATE pedidos_det SET estped_pk = {entregado}, pedet_acceso = pedet_acceso"
                 " WHERE :estas AND estped_pk IN ({enviado}, {traspaso_enviado}) AND " + paraAqui(),
                 "UPDATE pedidos_cab SET estped_pk = {entregado}, pecab_acceso = pecab_acceso"
                 " WHERE :estas AND estped_pk IN ({enviado}, {traspaso_enviado})"
                 " AND NOT EXISTS (" + susLineas() + " AND pedidos_det.estped_pk IN ({enviado}, {traspaso_enviado}))"}};
}

/// Gives the articles of which something has come since this shop's last exchange, or at another price, the average of all deliveries. A
/// cost that was typed at the centre stays until then. The time changes with the same cost, too: the shop has its own average by now.
static QString susCostes() {
    return "UPDATE articulos JOIN (SELECT art_pk, " + costeDeCompra() + " AS coste FROM articulos WHERE art_pk IN (SELECT art_pk"
           " FROM pro_articulo JOIN pedidos_det USING (proa_pk) JOIN almacenes ON alm_pk = :aqui WHERE :estas"
           " AND pedet_acceso >= ifnull(alm_ult_actualiz, date '2000-01-01'))) AS comprado USING (art_pk)"
           " SET art_preciomedio = coste, art_margen = 100 * art_precio / coste - 100, art_acceso = now() WHERE coste > 0";
}

/// What has come of the centre's orders, for their suppliers' invoices and the articles' costs. Only the lines for this shop are here: an
/// order that has others at the centre stays as it is, and so does one whose number another order has got there, after the centre's copy
/// was put back. Of each line the later news count, by its time, which is that of the goods: a shop that goes on from a copy knows less
/// than the centre.
str_particular pedidosRecibidos() {
    const QString recibidas = "pedidos_det.pecab_alm <> :aqui AND " + paraAqui() + " AND pedidos_det.estped_pk NOT IN ({de_central},"
                              " {entregado})";
    const QString traspaso = susLineas() + " AND proa_pk IN (SELECT proa_pk FROM pro_articulo WHERE pro_pk = 0)";
    const QString ultima = '(' + susLineas("max(pedet_acceso)") + ')';
    str_particular p {.cuales = "estped_pk IN ({recibido}, {en_parte}, {anulado}) AND EXISTS (" + susLineas() + " AND " + recibidas
            + ") AND NOT EXISTS (" + traspaso + ')',
        .lineas = {"pedidos_det"}, .cuales_lineas = recibidas, .lote = 20,
        .como = {{"estped_pk", "{entregado}"}, {"pecab_acceso", ultima}},
        .conserva = {"estped_pk", "proa_pk", "talla_pk", "talla_alm"},
        .salvo = "estped_pk <> {entregado} OR EXISTS (" + susLineas() + " AND NOT " + paraAqui() + ')',
        .solo = {"pedet_pk", "estped_pk", "proa_pk", "talla_pk", "talla_alm"},
        .alli = {QString(SUMAR_PEDIDOS).arg(":estas"), susCostes()}};
    const auto posterior = [&p](const QString &columna, const QString &condicion) {
        p.mezcla.push_back({columna, QString("if(%1, VALUES(%2), %2)").arg(condicion, columna)});
        p.solo << columna;
    };
    for (const char *columna : {"pecab_referencia", "pedet_fechaeen"}) posterior(columna, "VALUES(pecab_acceso) >= " + ultima);
    for (const char *columna : {"pedet_cant", "pedet_cant_real", "pedet_defectuosos", "pedet_rotos", "pedet_precio", "pedet_fechaent",
                                "pedet_iva"}) posterior(columna, "VALUES(pedet_acceso) >= pedet_acceso");
    return p;
}

/// This shop's own orders as they are now: at the centre (there DE_TIENDA, here SUBIDO), on their way here, or handed over to another shop.
str_particular pedidosPerdidos() {
    const QString de_camino = " WHERE :estas AND estped_pk IN ({de_tienda}, {traspaso_enviado}, {entregado})";
    return {.cuales = "pecab_alm = :aqui", .lineas = {"pedidos_det"}, .lote = 20, .nunca = {"frp_pk"},
        .salvo = "estped_pk IN ({recibido}, {en_parte})", .gana_ultimo = true, .perdidas = true,
        .alli = {"UPDATE pedidos_det SET estped_pk = if(estped_pk = {de_tienda}, {subido},"
                 " if(ifnull(talla_alm, pecab_alm) = :aqui, {de_central}, {entregado})), pedet_acceso = pedet_acceso" + de_camino,
                 "UPDATE pedidos_cab SET estped_pk = (" + susLineas("max(estped_pk)") + "), pecab_acceso = pecab_acceso" + de_camino}};
}
