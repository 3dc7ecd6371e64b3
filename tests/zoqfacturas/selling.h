/*
 * Enters and stores sales and returns for tests, always in this order: cal works out the lines,
 * cal->suma adds them up, and venta->f_guardar_venta stores the sale and yields its number. The
 * sum comes last before storing because it needs finished lines. An empty price in a SoldLine
 * leaves the one that calculo set.
 */
#pragma once
#include "datawindow/datastore.h"
#include "shop.h"
#include "zoqventas/nvo_calclinea.h"
#include "zoqventas/nvo_ventas.h"

struct SoldLine { const char *article, *quantity, *discount = "0", *price = ""; };

inline void enter(DataStore &lines, const str_venta &sale, const QList<SoldLine> &entered) {
    for (const SoldLine &line : entered) {
        const Decimal quantity(line.quantity);
        Row entry = lines.row(lines.insertRow());
        // This first calculo knows only article and quantity; the second reckons again with the
        // discount and price typed over its result.
        cal->calculo(entry.set("art_pk", atoi(line.article)).set("vendet_cant", quantity), sale);
        entry.set("modificado_manualmente", 1).set("vendet_dto", Decimal(line.discount)).set("ventas_det_estado", quantity < 0 ? 1 : 0);
        if (*line.price) entry.set("vendet_imp_unit", Decimal(line.price));
        cal->calculo(entry, sale);
    }
}

/// A sale as the counter stores it: its number.
inline long sell(str_venta sale, const QList<SoldLine> &entered) {
    DataStore lines("dw_ventadetalle");
    enter(lines, sale, entered);
    cal->suma(lines, sale);
    return venta->f_guardar_venta(sale, lines).ven_pk;
}

/// The first line of a sale comes back, maybe in exchange: the number of the return.
inline long bringBack(long sale, const QList<SoldLine> &taken = {}, long kind = DEVOLUCION) {
    DataStore goods("dw_ventadetalle");
    str_venta back;
    // All lines come back first. Later rows move up when row 2 goes, so deleting row 2 repeatedly
    // leaves the first alone.
    venta->f_devolver_todo(sale, back, goods);
    while (goods.rowCount() > 1) goods.deleteRow(2);
    back.tipov_pk = kind;
    enter(goods, back, taken);
    cal->suma(goods, back);
    return venta->f_guardar_venta(back, goods).ven_pk;
}

/// The first row of a SELECT.
inline QString one(const QString &select) {
    const Selected row = sqlca.select(select);
    QStringList cells;
    for (int column = 0; row.status() == SqlDone && column < row.columns(); ++column) cells << row[column].text();
    return cells.join(' ');
}
