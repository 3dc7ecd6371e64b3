/*
 * Brings size rows in line with the articles of a database. completarTallas() leaves shops alone
 * that get their rows from a centre, collects the keys of the articles concerned, reserves one new
 * row number for each, and hands them to completar() in batches. Each batch is a save of its own.
 * When one fails the run ends, and since articles are chosen by what they lack, a later run finds
 * those that remain.
 */
#include "zoqarticulos/completar_tallas.h"
#include "sql/cursor.h"
#include "zoqkernel/contadores.h"
#include <QStringList>

// With almacen 0 the last condition holds for every setting row, as 0 is in the list itself. With
// 3 it holds only where desc_alm is 3.
bool porTallas(Connection &tienda, long almacen) {
    return !tienda.value("SELECT 1 FROM descriptores WHERE desc_pk IN (?, ?) AND desc_codigo = '1' AND ? IN (0, desc_alm) LIMIT 1",
                         CON_TALLAS[0], CON_TALLAS[1], almacen).isNull();
}

// Works only inside a query that has a table named articulos, whose art_pk it refers to. It adds
// up all warehouses, leaves inactive rows out, and gives 0 where there are none.
static const QString EN_FILAS = "(SELECT ifnull(sum(talla_stock), 0) FROM tallas"
                                " WHERE tallas.art_pk = articulos.art_pk AND talla_activo_sn = 1)";

// True when the exchange is on for this warehouse and it isn't the centre. A warehouse without a
// row in almacenes counts as not being the centre, because of the outer join and the ifnull.
static bool lasDaLaCentral(Connection &tienda, long almacen) {
    return !tienda.value("SELECT 1 FROM descriptores LEFT JOIN almacenes ON alm_pk = desc_alm"
                         " WHERE desc_pk = ? AND desc_codigo = '1' AND desc_alm = ? AND ifnull(alm_central_sn, 0) <> 1",
                         INTERCAMBIO, almacen).isNull();
}

/// Whether every article has a row in every warehouse: counting is quicker than looking for those without.
static bool completas(Connection &tienda) {
    // With 200 articles and 3 warehouses there have to be 600 different pairs. DISTINCT counts an
    // article with several sizes once in each warehouse.
    return tienda.value("SELECT (SELECT count(*) FROM articulos) * (SELECT count(*) FROM almacenes)"
                        " = (SELECT count(DISTINCT art_pk, talla_alm) FROM tallas)") == 1;
}

static QStringList articulos(Connection &tienda, Tallas cuales) {
    // The shortcut is for Faltan alone: with Empiezan an article can have all its rows and still
    // need its stock put right.
    if (cuales == Tallas::Faltan && completas(tienda)) return {};
    QString donde = "EXISTS (SELECT * FROM almacenes WHERE NOT EXISTS"
                    " (SELECT * FROM tallas WHERE tallas.art_pk = articulos.art_pk AND talla_alm = alm_pk))";
    // Adds articles whose active rows don't add up to their stock, even if they lack no row.
    if (cuales == Tallas::Empiezan) donde += " OR ifnull(art_stock_actual, 0) <> " + EN_FILAS;
    QStringList claves;
    for (Cursor filas(tienda, "SELECT art_pk FROM articulos WHERE " + donde + " ORDER BY art_pk"); filas.next();)
        claves << QString::number(filas[0].number);
    return claves;
}

/// Gives these articles their missing rows in every warehouse. A size has the same number in all of them.
static void completar(Connection &tienda, long almacen, const QString &tanda, long primera) {
    // Locks the articles of the batch, in the order of their keys, until the save ends. Their
    // stock is compared with the rows in several statements below and mustn't change in between.
    tienda.value("SELECT count(*) FROM (SELECT art_pk FROM articulos WHERE art_pk IN (" + tanda + ") ORDER BY art_pk FOR UPDATE)"
                 " AS bloqueados");
    // The sizes that an article has in another warehouse
    tienda.exec("INSERT IGNORE INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_activo_sn)"
                " SELECT min(talla_pk), alm_pk, art_pk, tipta_pk, color_pk, max(talla_activo_sn) FROM tallas AS conocida JOIN almacenes"
                " WHERE art_pk IN (" + tanda + ") AND NOT EXISTS"
                " (SELECT * FROM tallas WHERE tallas.art_pk = conocida.art_pk AND tallas.talla_alm = alm_pk)"
                " GROUP BY art_pk, tipta_pk, color_pk, alm_pk");
    // A row without size and colour, for articles that have no sizes, or nowhere to put what is left of their stock
    tienda.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk) SELECT ? + numero, alm_pk, art_pk"
                " FROM (SELECT art_pk, row_number() OVER (ORDER BY art_pk) - 1 AS numero, ifnull(art_stock_actual, 0) <> " + EN_FILAS
                + " AS queda FROM articulos WHERE art_pk IN (" + tanda + ")) AS articulo JOIN almacenes"
                " WHERE NOT EXISTS (SELECT * FROM tallas WHERE tallas.art_pk = articulo.art_pk AND talla_alm = alm_pk"
                " AND (NOT queda OR (tipta_pk IS NULL AND color_pk IS NULL)))", primera);
    // The difference between stock and active rows goes to the lowest numbered row without size
    // and colour in this warehouse. With stock 10 and active rows of 7, resto is 3: an active row
    // that holds 2 gets 5. An inactive one wasn't counted, so it starts from 0, gets 3 and becomes
    // active. A negative difference is taken off in the same way.
    tienda.exec("UPDATE tallas JOIN (SELECT art_pk, min(talla_pk) AS talla_pk, ifnull(art_stock_actual, 0) - " + EN_FILAS + " AS resto"
                " FROM articulos JOIN tallas AS fila USING (art_pk)"
                " WHERE art_pk IN (" + tanda + ") AND talla_alm = ? AND tipta_pk IS NULL AND color_pk IS NULL GROUP BY art_pk) AS sin_talla"
                " USING (art_pk, talla_pk) SET talla_stock = if(talla_activo_sn = 1, talla_stock, 0) + resto, talla_activo_sn = 1"
                " WHERE talla_alm = ? AND resto <> 0", almacen, almacen);
}

Saved completarTallas(Connection &tienda, long almacen, Tallas cuales) {
    if (lasDaLaCentral(tienda, almacen)) return {};
    constexpr long cada_vez = 500;               // articles in one save: tills that sell them have to wait for it
    const QStringList claves = articulos(tienda, cuales);
    const long total = long(claves.size());
    // One number for each article is enough, as a new row has the same one in all warehouses.
    // Nothing is reserved when there is nothing to do.
    const long primera = total ? tomarClaves(tienda, "tallas", total) : 0;
    if (primera < 0) return {.outcome = Saved::Failed};
    for (long hechos = 0; hechos < total; hechos += cada_vez) {
        const QString tanda = claves.mid(hechos, cada_vez).join(',');
        // The offset keeps the numbers of the batches apart: the second one starts at primera +
        // 500, and completar() counts on from there by article.
        if (const Saved guardado = tienda.save([&] { completar(tienda, almacen, tanda, primera + hechos); }); !guardado) return guardado;
    }
    return {};
}
