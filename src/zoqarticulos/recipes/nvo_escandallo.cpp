#include "zoqarticulos/nvo_escandallo.h"
#include "datawindow/datastore.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

long nvo_escandallo::f_add_producto_escandallo(const str_movimiento &linea) {
    nvo_stock stock;
    str_stock queda, otra;
    long movido = stock.f_update_stock(linea, queda);
    const Decimal faltan = -(on(26) ? queda.talla : queda.articulo);
    if (movido < 0 || !(faltan > 0) || on(32) || !on(92)) return movido;

    DataStore receta("dw_escandallo_ra");
    if (receta.retrieve({linea.art_pk}) < 1) return movido;
    const long almacen = linea.talla_alm > 0 ? linea.talla_alm : gi_almacen;
    for (const Row componente : receta) {
        str_movimiento sale {.art_pk = long(componente["art_pk2"].toLong()), .cantidad = -faltan * componente["esca_cantidad"].number().orZero()};
        if (on(26)) { sale.talla_pk = gnvo_articulos->f_dame_talla_pk(sale.art_pk, almacen); sale.talla_alm = almacen; }
        movido = std::min(movido, stock.f_update_stock(sale, otra));
    }
    str_movimiento hechas = linea;
    hechas.cantidad = faltan;
    hechas.estado = 0;                           // what was broken or faulty stays counted
    return std::min(movido, stock.f_update_stock(hechas, otra));
}
