/*
 * Moves the stock of composite articles and their components, all of it through nvo_stock.
 * f_add_producto_escandallo books a line first, reads from the answer how far the stock has fallen
 * below zero and makes up the shortfall from the recipe. f_producir gets components and quantities
 * from its caller instead, and wraps locking and moving in one save.
 */
#include "zoqarticulos/recipes/nvo_escandallo.h"
#include "datawindow/datastore.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

/// Moves the stock of an article, and of its size row in a warehouse; warehouse 0: the shop has no size rows. Nobody says which size is
/// meant.
static long mover(long articulo, const Decimal &cantidad, long almacen) {
    str_stock queda;
    const long talla = almacen ? gnvo_articulos->f_talla_por_contar(articulo, almacen) : 0;
    return nvo_stock().f_update_stock({.art_pk = articulo, .cantidad = cantidad, .talla_pk = talla, .talla_alm = almacen}, queda);
}

long nvo_escandallo::f_add_producto_escandallo(const str_movimiento &linea) {
    str_stock queda;
    long movido = nvo_stock().f_update_stock(linea, queda);
    // A stock of -3 after the line gives 3 units to make. With several warehouses the size row
    // decides, since the article's own stock covers them all. An answer of 0, as for a missing
    // supplier's row, doesn't stop the making; -1 does.
    const Decimal faltan = -(on(VARIOS_ALMACENES) ? queda.talla : queda.articulo);
    if (movido < 0 || !(faltan > 0) || on(TALLAS) || !on(COMPUESTOS)) return movido;

    DataStore receta("dw_escandallo_ra");
    if (receta.retrieve({linea.art_pk}) < 1) return movido;
    long almacen = linea.talla_alm > 0 ? linea.talla_alm : gi_almacen;
    if (!on(VARIOS_ALMACENES)) almacen = 0;
    // Quantities in the recipe are for one unit: 3 missing units at 0.5 each take 1.5. The minimum
    // keeps the worst answer, so that a later 1 can't hide a -1.
    for (const Row componente : receta)
        movido = std::min(movido, mover(componente["art_pk2"].toLong(), -faltan * componente["esca_cantidad"].orZero(), almacen));
    str_movimiento hechas = linea;
    hechas.cantidad = faltan;
    hechas.estado = 0;                           // broken and faulty units stay counted
    hechas.vendida = false;
    return std::min(movido, nvo_stock().f_update_stock(hechas, queda));
}

// The quantities in componentes are totals for the whole batch; pd_cantidad isn't multiplied into
// them here.
bool nvo_escandallo::f_producir(long pl_art_pk, const Decimal &pd_cantidad, const QList<str_movimiento> &componentes) {
    QList<long> articulos {pl_art_pk};
    for (const str_movimiento &componente : componentes) articulos << componente.art_pk;
    return bool(sqlca.save([&] {
        nvo_stock().f_bloquear(articulos);
        for (const str_movimiento &componente : componentes) mover(componente.art_pk, -componente.cantidad, componente.talla_alm);
        mover(pl_art_pk, pd_cantidad, gi_almacen);
    }));
}
