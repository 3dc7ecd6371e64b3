/*
 * Turns a text file of delivery notes in fixed columns into orders to supplier 1. f_importar()
 * first reads the whole file and groups the usable lines by note, then writes all notes in a
 * single save(). Lines it can't use are passed to errores->f_error() and counted in pl_rechazadas.
 */
#include "system/files.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_error.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <map>

/// The order that a delivery note became, while nothing has been done with it.
static long importado(const QString &albaran) {
    // max() gives NULL when no order matches; that becomes 0, and f_importar() then makes a new
    // order.
    return long(sqlca.value("SELECT max(pecab_pk) FROM pedidos_cab WHERE pecab_referencia = ? AND pecab_alm = ? AND pro_pk = 1 AND estped_pk = ?",
                            albaran, gi_almacen, NO_ENVIADO).toLong());
}

Saved nvo_pedidos::f_importar(const QString &ps_archivo, long &pl_rechazadas) {
    pl_rechazadas = 0;
    std::map<QString, QList<str_linea_pedido>> albaranes;
    TextFile archivo(ps_archivo);
    for (QString linea; archivo && archivo.read(linea) >= 0;) {
        if (linea.trimmed().isEmpty()) continue;
        const auto campo = [&linea](int desde, int ancho) { return linea.mid(desde, ancho).trimmed(); };
        // Counted from 0, the warehouse is in columns 0 to 2, the article in 6 to 11, the price in
        // 12 to 20, the quantity in 21 to 26 and the note in 27 to 35.
        const long almacen = toLong(campo(0, 3)), articulo = toLong(campo(6, 6));
        const QString albaran = campo(27, 9);
        // Prefers supplier 1's row for the article; another supplier's serves when he has none.
        const Value proa_pk = sqlca.value("SELECT proa_pk FROM pro_articulo WHERE art_pk = ? ORDER BY pro_pk <> 1, proa_pk LIMIT 1", articulo);
        if (linea.size() > 40 || albaran.isEmpty() || proa_pk.isNull()) {
            errores->f_error(ps_archivo, 0, linea);
            ++pl_rechazadas;
            continue;
        }
        // A price of 11 and 60 is read as 11,60, which without VAT is 10.
        albaranes[albaran] << str_linea_pedido {.proa_pk = long(proa_pk.toLong()), .pedet_cant = toLong(campo(21, 6)),
                                                .pedet_precio = toDecimal(campo(12, 7) + ',' + campo(19, 2)) / Decimal("1.16"),      // these files count 16 % VAT
                                                .talla = {gnvo_articulos->f_dame_talla_pk(articulo, almacen), almacen}};
    }
    return sqlca.save([&] {
        // Also the case when every line was refused.
        if (albaranes.empty()) return 11351;
        for (const auto &[albaran, lineas] : albaranes) {
            ShopKey pedido {importado(albaran), gi_almacen};
            if (!pedido) pedido.pk = f_crearpedidos_cab({.pro_pk = 1, .pecab_referencia = albaran});
            if (!pedido || f_crearpedidos_det(pedido, lineas) < 0) return 11547;
            f_actualiza_importes_cabecera(pedido);
        }
        return 0;
    });
}
