/*
 * Writes orders to suppliers with their lines, keeps the sums in their heads, and orders by itself
 * what falls below its minimum. An order is known by its key and its warehouse together, so the
 * statements that change one name both. f_crearpedidos_cab() makes the head and
 * f_crearpedidos_det() the lines under it; f_actualiza_importes_cabecera() has to come after them,
 * since it adds up the stored lines. f_pedidoautomatico() takes this path for whatever faltas()
 * finds short. The two that create answer -1 on failure, and leave it to a save() around them to
 * undo what was already written.
 */
#include "zoqpedidos/nvo_pedidos.h"
#include "sql/cursor.h"
#include "sql/statement.h"
#include "values/text.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include <map>

Service<nvo_pedidos> gnvo_pedidos;

// The reference is a text and so needs its quotes, while the states are plain numbers.
static const SqlNames names {
    {"no_enviado", NO_ENVIADO}, {"enviado", ENVIADO}, {"recibido", RECIBIDO}, {"en_parte", EN_PARTE}, {"anulado", ANULADO},
    {"automatico", AUTOMATICO}, {"subido", SUBIDO}, {"de_tienda", DE_TIENDA}, {"traspaso_enviado", TRASPASO_ENVIADO},
    {"de_central", DE_CENTRAL}, {"entregado", ENTREGADO}, {"traspaso_pendiente", TRASPASO_PENDIENTE},
    {"pedido_manual", inQuotes(PEDIDO_MANUAL)}};

// Counts automatic orders as well, since nobody has sent those either. The join leaves out orders
// whose supplier has no row in proveedores.
long nvo_pedidos::f_pedidospendientes() {
    return sqlca.value("SELECT COUNT(*) FROM pedidos_cab JOIN proveedores USING (pro_pk) "
                       "WHERE estped_pk IN (?, ?) AND pecab_referencia <> ?", NO_ENVIADO, AUTOMATICO, PEDIDO_MANUAL).toLong();
}

Where nvo_pedidos::f_en_estado(const Value &pl_estped_pk) {
    // Without ifnull() an order with no reference would be lost, because in SQL a comparison with
    // NULL is never true.
    Where pedidos = Where().add("ifnull(pecab_referencia, '') <> ?", PEDIDO_MANUAL);
    return pl_estped_pk == NO_ENVIADO ? pedidos.add("pedidos_cab.estped_pk IN (?)", QList<long> {NO_ENVIADO, AUTOMATICO})
                                      : pedidos.given("pedidos_cab.estped_pk = ?", pl_estped_pk);
}

// ---- Orders

long nvo_pedidos::f_crearpedidos_cab(const str_pedido &pedido) {
    // The key is taken before the insert, and is handed back only if the insert succeeded.
    const long clave = indices->f_get_pk("pedidos_cab");
    if (clave < 0) return -1;
    return sqlca.exec("INSERT INTO pedidos_cab (pecab_pk, pecab_alm, pro_pk, estped_pk, pecab_referencia, pedet_fechasal, emp_pk)"
                      " VALUES (?, ?, ?, ?, ?, ?, ?)", clave, pedido.pecab_alm, pedido.pro_pk, pedido.estped_pk, pedido.pecab_referencia,
                      nvotime->f_today(), pedido.emp_pk) == SqlDone ? clave : -1;
}

Seen nvo_pedidos::f_ver(const ShopKey &pedido) {
    const Value ultima = sqlca.value("SELECT max(pedet_pk) FROM pedidos_det WHERE pecab_pk = ? AND pecab_alm = ?", pedido.pk, pedido.alm);
    return {"SELECT pro_pk, estped_pk, frp_pk, (SELECT group_concat(concat_ws(' ', pedet_pk, pedet_cant, pedet_cant_real, pedet_precio,"
            " talla_alm) ORDER BY pedet_pk) FROM pedidos_det WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk"
            " AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm AND (pedidos_cab.estped_pk <> ? OR pedet_pk <= ?))"
            " FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?", {AUTOMATICO, ultima.orZero(), pedido.pk, pedido.alm}};
}

long nvo_pedidos::f_crearpedidos_det(const ShopKey &pedido, const QList<str_linea_pedido> &lineas) {
    // Reserves one key for each line in a single step. If the first is 40, three lines get 40, 41
    // and 42, in the order of the list.
    const long primera = indices->f_get_pk("pedidos_det", lineas.size());
    if (primera < 0) return -1;
    long clave = primera;
    const QDate hoy = nvotime->f_today();
    for (const str_linea_pedido &linea : lineas) {
        // A line without a size row stores NULL for both parts of the key, never one alone.
        const bool con_talla = bool(linea.talla);
        if (sqlca.exec("INSERT INTO pedidos_det (pedet_pk, pecab_pk, pecab_alm, estped_pk, proa_pk, pedet_cant, pedet_precio,"
                       " pedet_fechaent, talla_pk, talla_alm, pedet_defectuosos, pedet_rotos) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)",
                       clave++, pedido.pk, pedido.alm, linea.estped_pk, linea.proa_pk, linea.pedet_cant, linea.pedet_precio, hoy,
                       con_talla ? Value(linea.talla.pk) : Value(),
                       con_talla ? Value(linea.talla.alm) : Value(),
                       linea.defectuosos, linea.rotos) != SqlDone) return -1;
    }
    return primera;
}

// Adds the goods to the supplier's open manual order, or makes one that is RECIBIDO from the
// start. The line is first written like any other and then marked as received in full.
bool nvo_pedidos::f_entrada_manual(long pl_pro_pk, const str_linea_pedido &linea) {
    // One order for each supplier and warehouse, until it is on his invoice
    ShopKey pedido {sqlca.value("SELECT pecab_pk FROM pedidos_cab WHERE pro_pk = ? AND pecab_referencia = ? AND pecab_alm = ?"
                                " AND ifnull(frp_pk, 0) = 0 ORDER BY pecab_pk LIMIT 1",
                                pl_pro_pk, PEDIDO_MANUAL, gi_almacen).toLong(), gi_almacen};
    if (!pedido) pedido.pk = f_crearpedidos_cab({.pro_pk = pl_pro_pk, .estped_pk = RECIBIDO, .pecab_referencia = PEDIDO_MANUAL});
    if (!pedido || f_crearpedidos_det(pedido, {linea}) < 0) return false;
    // f_crearpedidos_det() doesn't write pedet_cant_real, so it is set here. This must precede the
    // sums, where VAT counts only for received quantities. Earlier lines of the same article in
    // this order are set as well.
    sqlca.exec("UPDATE pedidos_det SET estped_pk = ?, pedet_cant_real = pedet_cant WHERE pecab_pk = ? AND pecab_alm = ? AND proa_pk = ?",
               RECIBIDO, pedido.pk, pedido.alm, linea.proa_pk);
    sqlca.exec("UPDATE pedidos_cab SET pedet_fechaeen = ? WHERE pecab_pk = ? AND pecab_alm = ?", nvotime->f_today(), pedido.pk, pedido.alm);
    f_actualiza_importes_cabecera(pedido);
    return true;
}

void nvo_pedidos::f_borrar_pedidos_det(const ShopKey &pedido, long pl_pedet_pk) {
    sqlca.exec("DELETE FROM pedidos_det WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_pk = ?", pedido.pk, pedido.alm, pl_pedet_pk);
    // Has to follow the deletion of the line, as it looks for orders with none left. Only a
    // transfer still in TRASPASO_PENDIENTE goes; any other order stays with sums of 0.
    sqlca.exec("DELETE FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ? AND estped_pk = ? AND NOT EXISTS (SELECT * FROM pedidos_det"
               " WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm)",
               pedido.pk, pedido.alm, TRASPASO_PENDIENTE);
    // Changes nothing if the order itself has just gone.
    f_actualiza_importes_cabecera(pedido);
}

// Head and lines are set together, because other queries here read the state from either of them.
// The date of leaving becomes today whatever the new state is.
void nvo_pedidos::f_cambiar_estado_pedido(const ShopKey &pedido, long pl_estped_pk) {
    sqlca.exec("UPDATE pedidos_cab SET estped_pk = ?, pedet_fechasal = ? WHERE pecab_pk = ? AND pecab_alm = ?", pl_estped_pk,
               nvotime->f_today(), pedido.pk, pedido.alm);
    sqlca.exec("UPDATE pedidos_det SET estped_pk = ? WHERE pecab_pk = ? AND pecab_alm = ?", pl_estped_pk, pedido.pk, pedido.alm);
}

void nvo_pedidos::f_actualiza_importes_cabecera(const ShopKey &pedido) {
    // Settles the VAT rate of each line before the sums use it. A line with nothing received has
    // none; one with goods keeps the rate it has, or takes that of its article's family, or 0
    // without a family. Setting pedet_acceso to itself keeps its value, even if the server would
    // stamp it on an update.
    sqlca.exec("UPDATE pedidos_det JOIN pro_articulo USING (proa_pk) JOIN articulos USING (art_pk) LEFT JOIN fam_articulo USING (famart_pk)"
               " SET pedet_iva = if(ifnull(pedet_cant_real, 0) = 0, NULL, ifnull(pedet_iva, ifnull(famart_iva, 0))),"
               " pedet_acceso = pedet_acceso WHERE pecab_pk = ? AND pecab_alm = ?", pedido.pk, pedido.alm);
    // The condition stands twice in SUMAR_PEDIDOS, hence the keys are bound twice. With 10 ordered
    // at 5.00, 4 received and 21 % VAT, the sums are 20.00 and 24.20. Before anything has come
    // they are 50.00 and 0.
    sqlca.exec(QString(SUMAR_PEDIDOS).arg("pecab_pk = ? AND pecab_alm = ?"), pedido.pk, pedido.alm, pedido.pk, pedido.alm);
}

// ---- What is short

static const QString corto = "estart_pk = 1 AND art_stock_min >= 0 AND art_stock_max > 0 AND %1 < art_stock_min";

/// Leaves out the row for goods that nobody has counted into an article's sizes yet: more of those can't be ordered.
static const QString con_talla = " AND (tallas.tipta_pk IS NOT NULL OR tallas.color_pk IS NOT NULL OR NOT EXISTS (SELECT * FROM tallas AS"
                                 " otra WHERE otra.art_pk = tallas.art_pk AND otra.talla_alm = tallas.talla_alm"
                                 " AND otra.talla_activo_sn = 1 AND otra.tipta_pk IS NOT NULL))";

// Compares the stock of the size row if one is given, otherwise that of the whole article; the
// minimum is the article's in both cases. With a minimum of 5, a stock of 4 is short and 5 is not.
// No matching row means not short.
bool nvo_pedidos::f_bajo_stock(long pl_art_pk, const ShopKey &talla) {
    const Value bajo = talla.pk > 0
        ? sqlca.value("SELECT 1 FROM tallas JOIN articulos USING (art_pk) WHERE talla_pk = ? AND talla_alm = ? AND "
                      + corto.arg("talla_stock") + (on(TALLAS) ? con_talla : ""), talla.pk, talla.alm)
        : sqlca.value("SELECT 1 FROM articulos WHERE art_pk = ? AND " + corto.arg("art_stock_actual"), pl_art_pk);
    return !bajo.isNull();
}

long nvo_pedidos::f_haypedido(long pl_pro_pk, long pl_estped_pk) {
    // An automatic order that somebody sends to another warehouse is no longer for what is short here
    return sqlca.value("SELECT max(pecab_pk) FROM pedidos_cab WHERE pro_pk = ? AND pecab_alm = ? AND estped_pk = ?"
                       " AND ifnull(frp_pk, 0) = 0 AND (estped_pk <> ? OR (SELECT 1 FROM pedidos_det AS linea"
                       " WHERE linea.pecab_pk = pedidos_cab.pecab_pk AND linea.pecab_alm = pedidos_cab.pecab_alm"
                       " AND linea.talla_alm <> linea.pecab_alm LIMIT 1) IS NULL)", pl_pro_pk, gi_almacen, pl_estped_pk,
                       AUTOMATICO).toLong();
}

/// What has to be ordered, by suppliers. Each article comes from the cheapest; those whose price nobody knows, and withdrawn ones, come
/// last. Shops with sizes order size rows, others articles. It runs after each sale, so suppliers are compared only for what is short:
/// STRAIGHT_JOIN; and only the orders of that are looked through: for NOT EXISTS the server would read all that there have been.
static std::map<long, QList<str_linea_pedido>> faltas() {
    // Two separate questions: `tallas` decides whether there is a result for each size row or one
    // for each article, and porTallas() decides which stock is compared with the minimum.
    const bool tallas = on(TALLAS);
    const QString stock = porTallas() ? "talla_stock" : "art_stock_actual";
    // Offers are sorted by active supplier, then known price, then price, then key: of active ones
    // at 0, 12 and 9, the one at 9 wins and the one at 0 comes last. The inner SELECT looks for
    // lines that already cover the article. AND binds closer than OR there, so transfers and goods
    // from the central count only if meant for this warehouse, and automatic orders only if made
    // here. The bound values must keep the order of the question marks.
    Cursor filas(sqlca,
        "SELECT STRAIGHT_JOIN barato.pro_pk, barato.proa_pk, art_stock_max, barato.proa_precio, "
        + QString(tallas ? "talla_pk" : "min(talla_pk)") +
        " FROM articulos LEFT JOIN tallas ON tallas.art_pk = articulos.art_pk AND talla_alm = ? AND talla_activo_sn = 1"
        " JOIN pro_articulo AS barato ON barato.proa_pk = (SELECT proa_pk FROM pro_articulo AS p JOIN proveedores USING (pro_pk)"
        " WHERE p.art_pk = articulos.art_pk ORDER BY pro_activo_sn = 0, NOT ifnull(proa_precio, 0) > 0, proa_precio, proa_pk LIMIT 1)"
        " WHERE " + corto.arg(stock) + (tallas ? con_talla : "") +
        " AND (SELECT 1 FROM pedidos_det AS linea JOIN pedidos_cab AS pedido USING (pecab_pk, pecab_alm)"
        " JOIN pro_articulo AS p USING (proa_pk)"
        " WHERE p.art_pk = articulos.art_pk AND pedet_cant > 0 AND (linea.estped_pk IN (?, ?)"
        " OR linea.estped_pk IN (?, ?) AND ifnull(linea.talla_alm, pecab_alm) = ? OR pedido.estped_pk = ? AND pecab_alm = ?)"
        + (tallas ? " AND linea.talla_pk = tallas.talla_pk AND linea.talla_alm = tallas.talla_alm" : "") + " LIMIT 1) IS NULL"
        + (tallas ? "" : " GROUP BY articulos.art_pk"),
        {porTallas() ? gi_almacen : 0, ENVIADO, SUBIDO, TRASPASO_ENVIADO, DE_CENTRAL, gi_almacen, AUTOMATICO, gi_almacen});
    // Keyed by supplier, so that all his lines end up together in one order.
    std::map<long, QList<str_linea_pedido>> halladas;
    while (filas.next())
        halladas[long(filas[0].number)] << str_linea_pedido {.proa_pk = long(filas[1].number), .pedet_cant = filas.value(2).number(),
                                                             .pedet_precio = filas.value(3).orZero(),
                                                             .talla = {long(filas[4].number), gi_almacen}};
    return halladas;
}

void nvo_pedidos::f_pedidoautomatico() {
    // A first look without a lock: when nothing is short, no transaction is begun and no other
    // till is kept waiting.
    if (faltas().empty()) return;
    sqlca.save([&] {
        // All tills lock the same row, and the lock lasts until the transaction ends. It must come
        // before faltas() is asked again; otherwise two tills could both find the same goods short
        // and order them twice.
        sqlca.value("SELECT pro_pk FROM proveedores ORDER BY pro_pk LIMIT 1 FOR UPDATE");     // one till after the other
        for (const auto &[proveedor, lineas] : faltas()) {       // another till may have ordered them meanwhile
            // Lines join the supplier's automatic order while there is one, and a new head is made
            // only when there is none.
            ShopKey pedido {f_haypedido(proveedor, AUTOMATICO), gi_almacen};
            if (!pedido)
                pedido.pk = f_crearpedidos_cab({.pro_pk = proveedor, .estped_pk = AUTOMATICO, .pecab_referencia = PEDIDO_AUTOMATICO});
            // Gives up the whole save(), with the orders for the suppliers already dealt with. The
            // goods are then still on no order, so a later call finds them again.
            if (!pedido || f_crearpedidos_det(pedido, lineas) < 0) return 1;
            f_actualiza_importes_cabecera(pedido);
        }
        return 0;
    });
}

// ---- Colours

long nvo_pedidos::f_color(const QString &pl_referencia, QString &pl_color_desc) {
    pl_color_desc = "";
    // The code is the last three characters, and a point or a comma has to stand before them.
    if (const QString fin = pl_referencia.right(4); !fin.startsWith('.') && !fin.startsWith(',')) return 0;
    const QString codigo = pl_referencia.right(3);
    bool numero = false;
    const int valor = codigo.toInt(&numero);     // the code 045 is colour 45
    long color = 0;
    // "045" finds a colour stored as "045" first, and failing that one stored as "45". The REGEXP
    // keeps letters out of the comparison by number: MySQL reads "ABC" + 0 as 0, so the code 000
    // would match it.
    const SqlStatus hallado = sqlca.select("SELECT color_pk, color_desc FROM color"
                                           " WHERE color_codigo = ? OR ? AND color_codigo REGEXP '^[0-9]+$'"
                                           " AND color_codigo + 0 = ? ORDER BY color_codigo = ? DESC, color_pk LIMIT 1", codigo, numero,
                                           valor, codigo)
                                  .into(color, pl_color_desc);
    // Only a search that found nothing goes on to make a colour. After a failed one `color` is
    // still 0, and that is returned.
    if (hallado != SqlNone) return color;
    color = indices->f_get_pk("color");
    if (color < 0
        || sqlca.exec("INSERT INTO color (color_pk, color_desc, color_codigo) VALUES (?, 'NUEVO COLOR', ?)", color, codigo) != SqlDone)
        return 0;
    // Set only once the row is stored, so a failure gives 0 together with an empty description.
    pl_color_desc = "NUEVO COLOR";
    return color;
}
