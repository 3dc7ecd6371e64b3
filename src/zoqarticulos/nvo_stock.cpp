/*
 * Changes stock by differences and keeps the figures of an article, of its supplier's row and of
 * its size row in step. f_update_stock() takes one movement through all three, while f_traspasar()
 * leaves the supplier's row alone. Both kinds of transfer lock their articles with f_bloquear()
 * inside the save before they change anything. The functions that write one figure return a
 * positive number when it is written, 0 when there was nothing to change and -1 on failure, and
 * their callers branch on that.
 */
#include "zoqarticulos/nvo_stock.h"
#include "sql/cursor.h"
#include "zoqarticulos/completar_tallas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include <set>

// One of these settings is enough to make size rows count. Without any, the functions for size
// rows return 0 and write nothing.
bool porTallas() { return std::ranges::any_of(CON_TALLAS, on); }

void nvo_stock::f_bloquear(const QList<long> &articulos) {
    // The set sorts the keys and drops duplicates. Two transactions that move articles 3 and 7
    // thus both lock 3 first, and neither can hold one while it waits for the other. The locks
    // last until the transaction ends, so this has to be called within one.
    std::set<long> en_orden(articulos.begin(), articulos.end());
    if (on(COMPUESTOS))                                  // the components of composite articles move with them
        for (const long articulo : articulos) {
            Cursor componentes(sqlca, "SELECT art_pk2 FROM escandallo WHERE art_pk1 = ?", {articulo});
            while (componentes.next()) en_orden.insert(long(componentes[0].number));
        }
    for (const long articulo : en_orden) sqlca.value("SELECT art_pk FROM articulos WHERE art_pk = ? FOR UPDATE", articulo);
}

/// Runs an UPDATE of one row.
template <class... V> static long escribir(const char *update, const V &...valores) {
    // Gives 1 when a row was written, 0 when the statement ran but found none, and -1 when it
    // failed.
    if (sqlca.exec(update, valores...) != SqlDone) return -1;
    return sqlca.rows() > 0 ? 1 : 0;
}

// ---- By a difference

/// Writes a line into the inventory's history: a shop that exchanges with this database learns from it what was done to its stock here, and
/// one that goes on from a copy what its centre hasn't heard of yet. It has the time of its size row, by which that is told.
static void anotar(const ShopKey &talla, const Decimal &pl_diferencia, bool pb_vendida) {
    // Sales from the shop's own warehouse get no line by this condition; the one below it still
    // lets them through for a warehouse with its own database.
    const bool en_tienda = !gb_tpv_central && talla.alm == gi_almacen && !pb_vendida;
    if (!en_tienda && !f_con_base_propia(talla.alm)) return;
    // This has to run after the size row has changed, as the stock before is worked out backwards:
    // a row that now holds 8 after a movement of 3 had 5.
    sqlca.exec("INSERT INTO historico_inv (hist_pk, hist_alm, art_pk, talla_pk, talla_alm, hist_antes, hist_despues, hist_fecha,"
               " hist_mov_sn, hist_acceso) SELECT ?, ?, art_pk, talla_pk, talla_alm, talla_stock - ?, talla_stock, ?, 1, talla_acceso"
               " FROM tallas WHERE talla_pk = ? AND talla_alm = ?", indices->f_get_pk("historico_inv"), gi_almacen, pl_diferencia,
               nvotime->f_today(), talla.pk, talla.alm);
}

long nvo_stock::f_update_stock(const str_movimiento &m, str_stock &queda) {
    // When the article is missing or the quantity is 0, the movement ends here and no other figure
    // is touched.
    const long movido = f_stock_articulos(m.art_pk, m.cantidad, queda.articulo);
    if (movido < 1) return movido;
    const long proveedor = f_stock_pro_articulo(m.art_pk, m.pro_pk, m.estado, m.cantidad, queda.proveedor);
    // A result of 0, for an article without a supplier row, doesn't stop the movement: the size
    // still has to follow the article.
    if (proveedor < 0 || m.talla_pk < 1) return proveedor;

    const long almacen = m.talla_alm > 0 ? m.talla_alm : gi_almacen;
    long talla = f_stock_tallas({m.talla_pk, almacen}, m.cantidad, queda.talla, m.vendida);
    if (talla == 0) {
        // 0 also comes back where size rows don't count, and then no row may be made.
        if (!porTallas()) return proveedor;
        // The row starts with the whole quantity as its stock, so the difference mustn't be added
        // again. Its history line is written here, because f_stock_tallas() returned before it
        // came to that.
        talla = gnvo_articulos->f_crear_tallas(
            {.talla_pk = m.talla_pk, .art_pk = m.art_pk, .tipta_pk = gnvo_articulos->f_buscatiptapk(m.art_pk, m.talla),
             .color_pk = m.color_pk, .talla_stock = m.cantidad, .talla_alm = almacen});
        queda.talla = m.cantidad;
        if (talla > 0) anotar({talla, almacen}, m.cantidad, m.vendida);
    }
    // A missing supplier row makes this 0 even though the article and its size have moved. Errors
    // of the size row come through in either case.
    return talla < 0 || proveedor > 0 ? talla : 0;
}

long nvo_stock::f_stock_articulos(long pl_art_pk, const Decimal &pl_diferencia, Decimal &pl_art_stock) {
    if (pl_art_pk < 1 || pl_diferencia.sign() == 0) return 0;
    // The database does the addition, so a movement made elsewhere in the meantime isn't
    // overwritten. The new stock is read back only when a row was written; otherwise the caller's
    // value stays.
    const long escrito = escribir("UPDATE articulos SET art_stock_actual = art_stock_actual + ? WHERE art_pk = ?", pl_diferencia,
                                  pl_art_pk);
    if (escrito > 0) sqlca.select("SELECT art_stock_actual FROM articulos WHERE art_pk = ?", pl_art_pk).into(pl_art_stock);
    return escrito;
}

long nvo_stock::f_stock_pro_articulo(long pl_art_pk, long pl_pro_pk, long pl_estado, const Decimal &pl_diferencia, Decimal &pl_proa_stock) {
    if (pl_art_pk < 1 || pl_diferencia.sign() == 0) return 0;
    // Only the row for transfers is made when it is missing. For a supplier, the oldest matching
    // row is looked up, and having none isn't an error.
    long fila = pl_pro_pk == TRASPASOS ? gnvo_articulos->f_dame_proa_pk(pl_art_pk, TRASPASOS) : 0;
    const SqlStatus hallada = fila ? SqlDone
        : sqlca.select("SELECT proa_pk FROM pro_articulo WHERE art_pk = ? AND " + deProveedor(pl_pro_pk) + " ORDER BY proa_pk LIMIT 1",
                       pl_art_pk).into(fila);
    if (hallada != SqlDone) return hallada == SqlNone ? 0 : -1;
    // These are subtracted below, so goods that leave raise them: a quantity of -4 in state 2
    // lowers the stock by 4 and adds 4 to `proa_defecto`. Setting `proa_acceso` to itself keeps
    // its value even where MySQL would renew it.
    const Decimal defecto = pl_estado == 2 ? pl_diferencia : 0;
    const Decimal rotura = pl_estado == 3 ? pl_diferencia : 0;
    const long escrito = escribir("UPDATE pro_articulo SET proa_stock = proa_stock + ?, proa_defecto = proa_defecto - ?,"
                                  " proa_rotura = proa_rotura - ?, proa_acceso = proa_acceso WHERE proa_pk = ?",
                                  pl_diferencia, defecto, rotura, fila);
    if (escrito > 0) sqlca.select("SELECT proa_stock FROM pro_articulo WHERE proa_pk = ?", fila).into(pl_proa_stock);
    return escrito;
}

/// Takes an article's sizes without a colour out of use when its first goods in a colour come, except those that have ever held something.
static void retirarSinColor(const ShopKey &talla) {
    if (!on(TALLAS)) return;
    // The outer brackets matter: the text is also used as the argument of max() below.
    const auto usada = [](const QString &fila) {
        return QString("(%1.talla_stock <> 0 OR EXISTS (SELECT * FROM ventas_det WHERE talla_pk = %1.talla_pk)"
                       " OR EXISTS (SELECT * FROM historico_inv WHERE talla_pk = %1.talla_pk)"
                       " OR EXISTS (SELECT * FROM pedidos_det WHERE talla_pk = %1.talla_pk AND pedet_cant_real > 0))").arg(fila);
    };
    QStringList vacias;
    // A size key has a row in each warehouse, so the rows are grouped by key, and one that was
    // used in a single warehouse stays everywhere. If any row of the article in another colour has
    // been used, these aren't its first coloured goods and nothing is found.
    Cursor filas(sqlca, "SELECT vacia.talla_pk FROM tallas AS llega JOIN tallas AS vacia USING (art_pk)"
                        " WHERE llega.talla_pk = ? AND llega.talla_alm = ? AND llega.color_pk <> ? AND vacia.color_pk = ?"
                        " AND vacia.talla_activo_sn = 1 AND NOT EXISTS (SELECT * FROM tallas AS otra WHERE otra.art_pk = llega.art_pk"
                        " AND otra.color_pk <> ? AND " + usada("otra") + ") GROUP BY vacia.talla_pk HAVING NOT max" + usada("vacia"),
                 {talla.pk, talla.alm, SIN_COLOR, SIN_COLOR, SIN_COLOR});
    while (filas.next()) vacias << QString::number(filas[0].number);
    if (!vacias.isEmpty()) sqlca.exec("UPDATE tallas SET talla_activo_sn = 0 WHERE talla_pk IN (" + vacias.join(',') + ") AND color_pk = ?",
                                      SIN_COLOR);
}

long nvo_stock::f_stock_tallas(const ShopKey &talla, const Decimal &pl_diferencia, Decimal &pl_talla_stock, bool pb_vendida) {
    if (talla.pk < 1 || talla.alm < 1 || pl_diferencia.sign() == 0 || !porTallas()) return 0;
    // This has to come before the stock is written: afterwards the arriving colour would itself
    // count as used, and no row would be retired.
    if (pl_diferencia > 0) retirarSinColor(talla);
    long articulo = 0;
    bool en_uso = true, sin_talla = false;
    Decimal habia;
    sqlca.select("SELECT art_pk, talla_activo_sn = 1, tipta_pk IS NULL AND color_pk IS NULL, talla_stock FROM tallas"
                 " WHERE talla_pk = ? AND talla_alm = ? FOR UPDATE", talla.pk, talla.alm).into(articulo, en_uso, sin_talla, habia);
    const Decimal queda = habia + pl_diferencia;
    // From 0 to 3 puts a row back into use. From 5 to 8 doesn't, so a row that was withdrawn with
    // stock stays withdrawn. One without size and colour also returns for a negative stock, as it
    // has to show whenever it isn't empty.
    const bool vuelve = (habia <= 0 && queda > 0) || (sin_talla && queda != 0);  // back into use: it holds something again
    const long escrito = escribir("UPDATE tallas SET talla_activo_sn = if(?, 1, talla_activo_sn), talla_stock = talla_stock + ?"
                                  " WHERE talla_pk = ? AND talla_alm = ?", vuelve, pl_diferencia, talla.pk, talla.alm);
    if (escrito < 1) return escrito;
    pl_talla_stock = queda;
    if (sin_talla) gnvo_articulos->f_revisar_sin_talla(articulo);
    // Say the article has 10, and this row, out of use, goes from -2 to 3. Adding the movement of
    // 5 made the article 15, but with the row back in use its sizes hold 13, so they are summed
    // again.
    if (!en_uso) f_sumar_tallas(articulo);       // the article's stock was without this row
    anotar(talla, pl_diferencia, pb_vendida);
    return escrito;
}

long nvo_stock::f_sumar_tallas(long pl_art_pk) {
    if (!porTallas()) return 0;
    // Rows in use count in all warehouses. A sum over no rows is null, which becomes 0 here.
    return escribir("UPDATE articulos SET art_stock_actual = (SELECT ifnull(sum(talla_stock), 0) FROM tallas"
                    " WHERE tallas.art_pk = ? AND talla_activo_sn = 1)"
                    " WHERE art_pk = ?", pl_art_pk, pl_art_pk);
}

// ---- Between warehouses

bool nvo_stock::f_traspasar(const QList<str_movimiento> &lineas, long pl_almacen) {
    QList<long> articulos;
    for (const str_movimiento &linea : lineas) articulos << linea.art_pk;
    return bool(sqlca.save([&] {
        // All articles are locked before the first line is written, not one by one, as the lines
        // may come in any order.
        f_bloquear(articulos);
        for (const str_movimiento &linea : lineas) {
            Decimal queda;
            f_stock_articulos(linea.art_pk, linea.cantidad, queda);
            // The line names its size by the key it has in its own warehouse, so the row of the
            // same size and colour in `pl_almacen` has to be found first.
            if (linea.talla_pk > 0)
                f_stock_tallas({gnvo_articulos->f_talla_en({linea.talla_pk, linea.talla_alm}, pl_almacen), pl_almacen},
                               linea.cantidad, queda);
        }
    }));
}

// ---- Write-off

/// Finds the size row of an article here. False when there is no such article, it has several suppliers, or where size rows count not
/// exactly one in use.
static bool unico(str_movimiento &m) {
    long proveedores = 0, tallas = 0;
    const bool por_tallas = porTallas();
    // Where size rows don't count, warehouse 0 keeps them from being joined, and the count
    // expected is 0. Otherwise exactly one row is joined, and max() is simply its key. GROUP BY
    // makes an article that doesn't exist give no row at all, instead of one with zeros. Having no
    // supplier is accepted.
    return sqlca.select("SELECT (SELECT count(*) FROM pro_articulo WHERE art_pk = a.art_pk AND NOT pro_pk <=> 0),"
                        " count(talla_pk), max(talla_pk)"
                        " FROM articulos a LEFT JOIN tallas ON tallas.art_pk = a.art_pk AND talla_alm = ? AND talla_activo_sn = 1"
                        " WHERE a.art_pk = ? GROUP BY a.art_pk",
                        por_tallas ? gi_almacen : 0, m.art_pk).into(proveedores, tallas, m.talla_pk) == SqlDone
        && proveedores <= 1 && tallas == (por_tallas ? 1 : 0);
}

Mensaje nvo_stock::f_traspaso(long pl_art_baja, long pl_art_alta, const Decimal &pl_cantidad) {
    return motivo(sqlca.save([&] {
        if (pl_art_baja < 1) return FALTA_LA_BAJA;
        if (pl_art_alta < 1) return FALTA_EL_ALTA;
        if (!(pl_cantidad > 0)) return FALTA_LA_CANTIDAD;
        f_bloquear({pl_art_baja, pl_art_alta});
        // State 2 books what leaves as defective with the supplier, while the other article just
        // receives it.
        str_movimiento sale {.art_pk = pl_art_baja, .cantidad = -pl_cantidad, .estado = 2};
        str_movimiento entra {.art_pk = pl_art_alta, .cantidad = pl_cantidad};
        // Both articles are checked before either is changed, and the check also fills in the size
        // keys that the two movements need.
        if (pl_art_baja == pl_art_alta || !unico(sale) || !unico(entra)) return BAJA_IMPOSIBLE;
        str_stock queda;
        f_update_stock(sale, queda);
        f_update_stock(entra, queda);
        return 0;
    }));
}
