/*
 * Turns counted quantities into lines of historico_inv and brings every stock figure into step
 * with them. f_contar notes what the stock was when an article was counted, and f_corregir later
 * applies the difference, so that movements in between are kept. The new lines get a reserved
 * range of keys, and the later statements find them again by that range and the warehouse. From
 * them the stock is carried on to the sizes, then to the article, then to its supplier rows, each
 * step relying on the one before.
 */
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "sql/cursor.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"

// Accepts zero up to just under 1,000,000,000, which fits the decimal(12,3) columns used for
// counts. With SOLO_ENTEROS on, 2.5 is refused and 2 accepted.
bool nvo_inventario::f_es_cantidad(const Decimal &pd_cantidad) {
    return pd_cantidad >= 0 && pd_cantidad < 1000000000 && (!on(SOLO_ENTEROS) || pd_cantidad == pd_cantidad.truncate(0));
}

/// The sum of what counts have changed in the stock of an article, or of its size row. The layouts of counted lists hold the same
/// expression.
static const QString CORREGIDO = "(SELECT ifnull(sum(hist_despues - hist_antes), 0) FROM historico_inv AS antes"
                                 " WHERE antes.art_pk = articulos.art_pk AND antes.talla_pk <=> tallas.talla_pk"
                                 " AND antes.talla_alm <=> tallas.talla_alm AND hist_mov_sn = 0)";

str_recuento nvo_inventario::f_contar(long pl_art_pk, const ShopKey &talla, const Decimal &pd_hay) {
    // Besides the count, this keeps the stock at this moment and the sum of earlier corrections;
    // f_corregir compares both with their later values. Without a matching size row the stock of
    // the article itself is taken.
    str_recuento recuento {.art_pk = pl_art_pk, .talla = talla, .hay = pd_hay};
    sqlca.select("SELECT coalesce(talla_stock, art_stock_actual, 0), " + CORREGIDO + " FROM articulos"
                 " LEFT JOIN tallas ON tallas.art_pk = articulos.art_pk AND talla_pk = ? AND talla_alm = ?"
                 " WHERE articulos.art_pk = ?", talla.pk, talla.alm, pl_art_pk).into(recuento.habia, recuento.corregido);
    return recuento;
}

/// The counts as one JSON value of a statement, and the table that the server makes of it.
static QString enTexto(const QList<str_recuento> &recuentos) {
    // An unknown habia must stay null and not become 0, because the insert then takes the count as
    // the new stock. A null hay is sent as 0.
    const auto numero = [](const Decimal &n) { return n.isNull() ? QString("null") : n.toString(); };
    QStringList filas;
    for (const str_recuento &r : recuentos)
        filas << QString("[%1,%2,%3,%4,%5,%6]").arg(r.art_pk).arg(r.talla.pk).arg(r.talla.alm)
                     .arg(numero(r.habia), numero(r.hay.orZero()), numero(r.corregido));
    return '[' + filas.join(',') + ']';
}
static const QString contado = "JSON_TABLE(?, '$[*]' COLUMNS (n FOR ORDINALITY, art_pk int PATH '$[0]', talla_pk int PATH '$[1]',"
                               " talla_alm int PATH '$[2]', habia decimal(12,3) PATH '$[3]', hay decimal(12,3) PATH '$[4]',"
                               " corregido decimal(16,3) PATH '$[5]')) AS contado";

/// Takes empty rows without a size out of use, once their goods have been counted into sizes.
static void retirarSinTalla(long primera, long ultima) {
    // Looks at the stock after the new lines have been added to it, so it must run after the
    // update of tallas. The article must also have another row with a tipta_pk, or its goods would
    // have no row left in use.
    Cursor vacias(sqlca, "SELECT DISTINCT tallas.art_pk FROM historico_inv JOIN tallas USING (talla_pk, talla_alm)"
                         " WHERE hist_alm = ? AND hist_pk BETWEEN ? AND ? AND tipta_pk IS NULL AND color_pk IS NULL AND talla_stock = 0"
                         " AND EXISTS (SELECT * FROM tallas AS otra WHERE otra.art_pk = tallas.art_pk AND otra.tipta_pk IS NOT NULL)",
                  {gi_almacen, primera, ultima});
    QList<long> articulos;
    while (vacias.next()) articulos << long(vacias[0].number);
    for (const long articulo : articulos) gnvo_articulos->f_revisar_sin_talla(articulo);
}

// Returns true for an empty list and false if no keys could be reserved; otherwise the result is
// that of the save. varios decides what happens to articles with several suppliers.
bool nvo_inventario::f_corregir(QList<str_recuento> recuentos, Varios varios) {
    if (recuentos.isEmpty()) return true;
    std::ranges::sort(recuentos, {}, &str_recuento::art_pk);     // everybody locks articles in this order
    const QString texto = enTexto(recuentos);
    const QDate hoy = nvotime->f_today();
    // One key for each count: three counts starting at 100 take 100 to 102. Counts that the insert
    // leaves out leave gaps, which the range searches tolerate.
    const long primera = indices->f_get_pk("historico_inv", long(recuentos.size()));
    const long ultima = primera + long(recuentos.size()) - 1;
    if (primera < 0) return false;
    // The stock follows the new lines of the history: what they say is added to it.
    const auto corregido = [](const QString &columnas) {
        // Grouped by article, so that one with several counted sizes is updated once with the
        // total: lines of -2 and +5 give a diferencia of 3.
        return "UPDATE (SELECT art_pk, sum(hist_despues - hist_antes) AS diferencia" + columnas + " FROM historico_inv"
               " WHERE hist_alm = ? AND hist_pk BETWEEN ? AND ? GROUP BY art_pk) AS corregido JOIN articulos USING (art_pk)";
    };
    return bool(sqlca.save([&] {
        // Locks the articles before their stock is read. STRAIGHT_JOIN makes the server go through
        // the counts first, which keeps the sorted order of locking.
        sqlca.value("SELECT STRAIGHT_JOIN count(*) FROM " + contado
                    + " JOIN articulos ON articulos.art_pk = contado.art_pk FOR UPDATE", texto);
        // The new stock is the present one plus hay - habia, less what other counts have corrected
        // since. Counted 8 where 10 stood, with 3 sold since: 7 + 8 - 10 = 5. If another count has
        // already booked that -2, the stock is 8 and 8 + 8 - 10 + 2 = 8, so the difference is not
        // taken twice. With habia null the sum is null and hay itself is used, provided there was
        // stock to correct. A count for a size that no longer exists is dropped, not booked on the
        // article.
        sqlca.exec("INSERT INTO historico_inv (hist_pk, hist_alm, art_pk, talla_pk, talla_alm, hist_antes, hist_despues, hist_fecha)"
                   " SELECT STRAIGHT_JOIN ? + n - 1, ?, articulos.art_pk, tallas.talla_pk, tallas.talla_alm,"
                   " ifnull(talla_stock, art_stock_actual),"
                   " ifnull(ifnull(talla_stock, art_stock_actual) + hay - habia"
                   " - ifnull(" + CORREGIDO + " - corregido, 0), hay), ?"
                   " FROM " + contado + " JOIN articulos ON articulos.art_pk = contado.art_pk"
                   " LEFT JOIN tallas ON tallas.talla_pk = contado.talla_pk AND tallas.talla_alm = contado.talla_alm"
                   " WHERE (contado.talla_pk = 0 OR tallas.talla_pk IS NOT NULL)"
                   " AND (habia IS NOT NULL OR ifnull(talla_stock, art_stock_actual) <> 0)", primera, gi_almacen, hoy, texto);
        // Adds the difference rather than setting the counted figure. A size that rises from zero
        // or less to a positive stock comes back into use; lines without a size do not join here.
        sqlca.exec("UPDATE historico_inv JOIN tallas USING (talla_pk, talla_alm) SET talla_stock = talla_stock + hist_despues - hist_antes,"
                   " talla_activo_sn = if(hist_antes <= 0 AND hist_despues > 0, 1, talla_activo_sn)"
                   " WHERE hist_alm = ? AND hist_pk BETWEEN ? AND ?", gi_almacen, primera, ultima);
        retirarSinTalla(primera, ultima);
        // With sizes the total is summed afresh from those in use, so both the sizes and their
        // active marks must be settled by now. Without sizes the difference is added.
        sqlca.exec(corregido(", max(talla_pk) AS por_tallas") + " SET art_stock_actual = if(por_tallas IS NULL, art_stock_actual"
                   " + diferencia, (SELECT ifnull(sum(talla_stock), 0) FROM tallas WHERE tallas.art_pk = articulos.art_pk"
                   " AND talla_activo_sn = 1))", gi_almacen, primera, ultima);
        const QString de_articulo = " FROM pro_articulo WHERE art_pk = historico_inv.art_pk AND ";
        // A sole supplier gets the article's new stock less what is held under pro_pk 0: 12 less 2
        // gives 10. With several, the one with the lowest proa_pk takes the difference, if varios
        // is ElPrimero; otherwise their rows stay as they are. Assigning proa_acceso to itself
        // keeps its value through the update.
        sqlca.exec(corregido(", (SELECT min(proa_pk)" + de_articulo + "NOT pro_pk <=> 0) AS proa_pk,"
                             " (SELECT count(*)" + de_articulo + "NOT pro_pk <=> 0) AS proveedores,"
                             " (SELECT ifnull(sum(proa_stock), 0)" + de_articulo + "pro_pk = 0) AS traspasado")
                   + " JOIN pro_articulo USING (proa_pk)"
                     " SET proa_stock = if(proveedores = 1, art_stock_actual - traspasado, proa_stock + diferencia),"
                     " proa_acceso = proa_acceso WHERE proveedores = 1 OR ?", gi_almacen, primera, ultima, varios == Varios::ElPrimero);
    }));
}
