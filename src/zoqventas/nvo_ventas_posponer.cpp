/*
 * Parks sales in ventas_temp and ventas_det_temp, reads them back into a str_venta with its lines,
 * and turns a stored sale into a parked touch ticket again. Two fields tie a sale at hand to its
 * rows: il_temporal is the key of its header row, il_ultima_linea the key of its last line. Each
 * parking replaces the lines under new keys, so f_impedimento notices by the last key that another
 * till has written. It has to run inside the save that follows from it, because its row lock is
 * what keeps others out until then.
 */
#include "zoqventas/nvo_ventas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/precios.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqventas/nvo_calclinea.h"

// Sales that wait, at the counter and on the touch screens: parking them, taking them up, and opening stored ones again.

static const int precioRegalo = -9999;           // stands for the price of a parked gift

// Keys of 0 or less mean that nothing is chosen, and are stored as null.
static Value clave(long pk) { return pk > 0 ? Value(pk) : Value(); }

/// In a save: whether a place has its ticket already. Of two screens that begin one there, one waits for the other.
static bool ocupada(long mesa) {
    // Locking the place's own row makes the second screen wait even while there is no ticket yet
    // that could be locked.
    sqlca.value("SELECT 1 FROM salon WHERE salon_pk = ? FOR UPDATE", mesa);
    // A null caja_pk marks a ticket of the touch screens, so a sale parked at the counter doesn't
    // occupy a place.
    return !sqlca.value("SELECT 1 FROM ventas_temp WHERE vente_mesa = ? AND caja_pk IS NULL LIMIT 1", mesa).isNull();
}

/// In a save: why the parked sale that was taken up can't be written any more, 0 while it can. No other till touches it until the save has
/// ended.
Mensaje nvo_ventas::f_impedimento(const str_venta &cabecera) {
    // A sale that was never parked has no rows that another till could have changed.
    if (!cabecera.aparcada()) return 0;
    // A missing header row means that another till has closed or withdrawn the sale. Any other
    // failure to read it is reported as not saved.
    const SqlStatus abierta = sqlca.select("SELECT 1 FROM ventas_temp WHERE ven_pk2 = ? FOR UPDATE", cabecera.il_temporal).status();
    if (abierta != SqlDone) return abierta == SqlNone ? VENTA_YA_CERRADA : NO_GUARDADO;
    return sqlca.value("SELECT IFNULL(MAX(ventemp_pk), 0) FROM ventas_det_temp WHERE ven_pk2 = ?",
                       cabecera.il_temporal) == cabecera.il_ultima_linea ? 0 : VENTA_CAMBIADA;
}

// Writes the header into a new row, or into the one the sale was taken up from, and all lines as
// new rows. Keys are drawn before the save, the checks and writes happen inside it, and `cabecera`
// learns its new keys only after it has succeeded, so a failed parking leaves the sale at hand as
// it was.
Mensaje nvo_ventas::f_posponer_venta(str_venta &cabecera, const DataStore &lineas) {
    DataStore temporales("ds_venta_temp"), detalle("dw_ventadetalle_temp");
    if (!cabecera.aparcada()) temporales.insertRow();
    else if (const long cuantas = temporales.retrieve({cabecera.il_temporal}); cuantas < 1)
        return cuantas < 0 ? NO_GUARDADO : VENTA_YA_CERRADA;
    const QDateTime ahora = nvotime->f_now_dt();
    const bool tactil = cabecera.tactil;
    Row fila = temporales.row(1);
    // Only a ticket that is new at its place has to find it free. One that was parked there before
    // would otherwise be stopped by its own row.
    const bool llega = cabecera.mesa != 0 && fila["vente_mesa"] != cabecera.mesa;
    // A touch ticket leaves caja_pk null and uses tipov_pk for the number of the stored sale it
    // was before. f_cargar_venta_temporal relies on both, so the two methods must change together.
    fila.set("vente_alm", tactil ? Value() : gi_almacen)
        .set("caja_pk", tactil ? Value() : caja)
        .set("tipov_pk", tactil ? clave(cabecera.il_reabierta) : cabecera.tipov_pk)
        .set("usu_pk", gv_key).set("vente_fecha", ahora.date()).set("vente_hora", ahora.time()).set("vente_mesa", cabecera.mesa)
        .set("cli_pk", cabecera.cliente.pk).set("cli_alm", cabecera.cliente.alm).set("vente_obs", cabecera.obs)
        .set("vente_importe", cabecera.total)
        .set("forpa_pk", clave(cabecera.forpa_pk)).set("pag_term_pk", clave(cabecera.pag_term_pk)).set("banco_pk", clave(cabecera.banco_pk))
        .set("vente_efectivo", cabecera.pago).set("vente_tarjeta", cabecera.tarjeta).set("vente_dto", cabecera.descuento)
        .set("vente_dto_porc", cabecera.dto_porcentual);
    // The lines below refer to the header by ven_pk2, so its key must be there first.
    if (!indices->giveKeys(temporales)) return NO_GUARDADO;
    const long ven_pk2 = fila["ven_pk2"].toLong();

    for (long n = 1; n <= lineas.rowCount(); ++n) {
        const auto linea = [&](const char *columna) { return lineas.item(n, columna); };
        // A price of 0 alone doesn't make a gift: with pvpviejo 2.50 the line is parked at -9999,
        // with pvpviejo 0 it is parked at 0. Without the mark, retomar couldn't tell the two
        // apart.
        const bool regalada = linea("vendet_imp_unit") == 0 && linea("pvpviejo") > 0;
        // For touch tickets the column ventas_det_temp_talla_alm carries `cocina`. retomar then
        // takes the size's shop from ventas_det_temp_ventemp_alm instead.
        detalle.row(detalle.insertRow()).set("ven_pk2", ven_pk2).set("ventas_det_temp_ventemp_alm", gi_almacen)
            .set("art_pk", linea("art_pk")).set("tdet_pk", linea("ventas_det_estado")).set("ventemp_cant", linea("vendet_cant"))
            .set("ventemp_importe", regalada ? Value(precioRegalo) : linea("vendet_imp_unit"))
            .set("ventemp_dto", linea("vendet_dto")).set("ventemp_iva", linea("vendet_iva"))
            .set("vendet_pk2", linea("vendet_pk2")).set("art_pk2", linea("ventas_det_art_pk2"))
            .set("ventemp_recargo", linea(tactil ? "vendet_requiv" : "fam_articulo_famart_recargo"))
            .set("cod_pk", linea("cod_pk")).set("ventas_det_temp_talla_pk", linea("ventas_det_talla_pk"))
            .set("ventas_det_temp_talla_alm", linea(tactil ? "cocina" : "ventas_det_talla_alm"));
    }
    if (!indices->giveKeys(detalle)) return NO_GUARDADO;
    const Mensaje fallo = motivo(sqlca.save([&]() -> Mensaje {
        if (const Mensaje aviso = f_impedimento(cabecera)) return aviso;
        if (llega && ocupada(cabecera.mesa)) return VENTA_CAMBIADA;
        // The old lines go as a whole, also those that haven't changed. That the rest come back
        // under new keys is what tells other screens of the change.
        sqlca.exec("DELETE FROM ventas_det_temp WHERE ven_pk2 = ?", ven_pk2);
        return temporales.update() && detalle.update() ? 0 : NO_GUARDADO;
    }));
    if (fallo) return fallo;
    cabecera.il_temporal = ven_pk2;
    // From now on f_impedimento compares with this key. With the old one, the next save of this
    // same sale would be refused as changed.
    cabecera.il_ultima_linea = detalle.item(detalle.rowCount(), "ventemp_pk").toLong();
    return 0;
}

/// Adds a parked line to those at hand. It is priced as if it were entered now, and then gets what it was parked with where that differs.
/// On a touch screen it keeps its price.
static void retomar(const Row &temporal, DataStore &lineas, const str_venta &cabecera) {
    const Decimal precio = temporal["ventemp_importe"], dto = temporal["ventemp_dto"], cantidad = temporal["ventemp_cant"];
    Row linea = lineas.row(lineas.insertRow());
    for (const char *columna : {"art_pk", "articulos_art_ref", "articulos_art_desc", "cod_pk"}) linea.set(columna, temporal[columna]);
    linea.set("vendet_cant", cantidad).set("ventas_det_estado", temporal["tdet_pk"]).set("vendet_pk2", temporal["vendet_pk2"])
        .set("ventas_det_art_pk2", temporal["art_pk2"])
        .set("ventas_det_talla_pk", temporal["ventas_det_temp_talla_pk"])
        .set("ventas_det_talla_alm", temporal[cabecera.tactil ? "ventas_det_temp_ventemp_alm" : "ventas_det_temp_talla_alm"]);
    // Undoes what f_posponer_venta did for touch tickets: `cocina` comes out of the size's shop
    // column and the gift mark becomes a price of 0. The price is marked as set by hand before
    // calculo runs.
    if (cabecera.tactil)
        linea.set("cocina", temporal["ventas_det_temp_talla_alm"].orZero()).set("modificado_manualmente", 1)
            .set("tiene_recargo", cabecera.recargo && cabecera.reabierta() && temporal["ventemp_recargo"] > 0)
            .set("vendet_imp_unit", precio == precioRegalo ? Decimal(0) : precio).set("vendet_dto", dto.orZero());
    if (cantidad <= 0) linea.set("max", cantidad);
    if (on(TALLAS)) {
        const long talla_pk = linea["ventas_det_talla_pk"].toLong();
        const long talla_alm = linea["ventas_det_talla_alm"].toLong();
        linea.set("pro_articulo_proa_ref", gnvo_articulos->f_get_modelo(linea["art_pk"].toLong()))
            .set("color", clave(gnvo_articulos->f_get_color_pk({talla_pk, talla_alm})))
            .set("talla", gnvo_articulos->f_get_talla(gnvo_articulos->f_get_tipta_pk({talla_pk, talla_alm})));
    }
    // At the counter this first pass gives today's price and discount, with which the parked ones
    // are compared below.
    cal->calculo(linea, cabecera);
    if (cabecera.tactil) return;
    // The mark must never reach the line as a price. The gift is made anew from today's price,
    // unless that is 0 already.
    if (precio == precioRegalo) {
        if (linea["vendet_imp_unit"] != 0) cal->regalo(linea);
    } else if (linea["vendet_imp_unit"] != precio || linea["vendet_dto"] != dto) {
        // Parked at 8.00 while the article costs 10.00 today, the line gets 8.00 and its parked
        // discount, marked as set by hand, and is calculated again. Where price and discount
        // agree, it stays an ordinary line.
        linea.set("modificado_manualmente", 1).set("vendet_imp_unit", precio).set("vendet_dto", dto);
        cal->calculo(linea, cabecera);
    }
}

/// Gives goods that come back the amounts that were paid for them. Answers the sale as it was then.
static Seen reembolsar(DataStore &lineas) {
    // Rows count from 1, so anything below means that no line refers to a sold one, and there is
    // no earlier sale to load.
    const long primera = lineas.find("vendet_pk2 > 0");
    if (primera < 1) return {};
    DataStore vendidas(lineas.layoutName());
    str_venta original;
    // The first line that comes back decides which sale is loaded.
    const long ven_pk = sqlca.value("SELECT ven_pk FROM ventas_det WHERE vendet_pk = ? AND venca_alm = ?",
                                    lineas.item(primera, "vendet_pk2"), gi_almacen).toLong();
    venta->f_cargar_venta({ven_pk, gi_almacen}, original, vendidas);
    // The sold line's vendet_pk is what the returned line keeps as vendet_pk2, and by this pair
    // the paid amounts find their way.
    for (const Row vendida : vendidas)
        if (const long fila = lineas.find(QString("vendet_pk2 = %1").arg(vendida["vendet_pk"].toLong())); fila > 0)
            lineas.row(fila).set("pagado", vendida["pagado"]).set("pagadas", vendida["pagadas"]);
    return original.visto;
}

// Both tables are read before anything is written to `cabecera`, so an early return leaves the
// caller's sale untouched. The header is filled before the lines, because retomar reads from it
// whether the ticket is a touch one and whether it was reopened.
Mensaje nvo_ventas::f_cargar_venta_temporal(long pl_ven_pk2, str_venta &cabecera, DataStore &lineas) {
    DataStore temporales("ds_venta_temp"), detalle("dw_ventadetalle_temp");
    if (const long cuantas = temporales.retrieve({pl_ven_pk2}); cuantas < 1) return cuantas < 0 ? NO_GUARDADO : VENTA_YA_CERRADA;
    if (detalle.retrieve({pl_ven_pk2}) < 0) return NO_GUARDADO;
    const Row fila = temporales.row(1);
    cabecera.fecha = QDateTime(fila["vente_fecha"].date(), fila["vente_hora"].time());
    f_leer(fila, cabecera);
    cabecera.il_temporal = pl_ven_pk2;
    cabecera.mesa = fila["vente_mesa"].toLong();
    cabecera.tactil = fila["caja_pk"].isNull();
    // On a touch ticket tipov_pk held the reopened sale's number. It moves to where it belongs,
    // and the ticket becomes an ordinary sale.
    if (cabecera.tactil) cabecera.il_reabierta = std::exchange(cabecera.tipov_pk, VENTA);
    cabecera.obs = fila["vente_obs"];
    cabecera.pago = fila["vente_efectivo"].orZero();
    cabecera.tarjeta = fila["vente_tarjeta"].orZero();
    cabecera.descuento = fila["vente_dto"].orZero();
    const Decimal porcentaje = fila["vente_dto_porc"];           // a till with an older program has changed the amount alone
    // With an amount of 50.00 and 10 percent the discount must be 5.00. If 7.00 is stored, the
    // percentage is dropped and the 7.00 stands.
    const bool vale_aun = descuentoDe(fila["vente_importe"].orZero(), porcentaje) == cabecera.descuento;
    cabecera.dto_porcentual = vale_aun ? porcentaje : Decimal(null);

    cabecera.il_ultima_linea = detalle.item(detalle.rowCount(), "ventemp_pk").toLong();
    for (const Row temporal : detalle) retomar(temporal, lineas, cabecera);
    // The paid amounts go into the lines before the sale is added up.
    cabecera.visto = reembolsar(lineas);
    f_devuelta(cabecera, lineas);
    cal->suma(lineas, cabecera);
    return {};
}

Mensaje nvo_ventas::f_retirar_temp(const str_venta &cabecera) {
    return motivo(sqlca.save([&] {
        const Mensaje aviso = f_impedimento(cabecera);
        // With a warning nothing is deleted and the warning is returned. Without one the answer is
        // 0 if the rows went, and NO_GUARDADO if they didn't.
        return aviso || f_borra_temp(cabecera.il_temporal) ? aviso : NO_GUARDADO;
    }));
}

bool nvo_ventas::f_borra_temp(long pl_pk) {
    // A sale that was never parked has nothing to delete, which counts as success.
    if (pl_pk < 1) return true;
    return bool(sqlca.save([&] {
        sqlca.exec("DELETE FROM ventas_det_temp WHERE ven_pk2 = ?", pl_pk);
        sqlca.exec("DELETE FROM ventas_temp WHERE ven_pk2 = ?", pl_pk);
    }));
}

// Prepares the ticket outside the save, then checks, takes back and parks it in a single save, so
// that the sale is never both stored and parked. `visto` is the sale as the caller saw it.
str_guardada nvo_ventas::f_reabrir_venta(long pl_ven_pk, const Seen &visto) {
    str_venta cabecera;
    DataStore lineas("dw_ventadetalle"), devueltas("dw_ventadetalle");
    if (!f_cargar_venta({pl_ven_pk, gi_almacen}, cabecera, lineas, Cargar::Ver) || lineas.rowCount() < 1)
        return {.aviso = falta(VENTA_NO_ENCONTRADA)};
    const bool impagada = cabecera.tipov_pk == DEVOLUCION && cabecera.obs == TICKET_IMPAGADO;        // its goods have never left the stock
    if (!impagada) lineas.copyRows(1, lineas.rowCount(), devueltas);
    // A line of 3 becomes -3, so that moving the stock brings the goods back. For an unpaid ticket
    // `devueltas` is empty and nothing moves.
    for (Row linea : devueltas) linea.set("vendet_cant", -linea["vendet_cant"].number());
    for (Row linea : lineas) linea.set("cocina", linea["vendet_cant"]);          // the kitchen has made all of it
    cabecera.tactil = true;
    cabecera.consulta = -1;
    cabecera.il_reabierta = pl_ven_pk;
    cabecera.descuento = 0;                      // on touch screens each line costs what it says
    if (impagada) {
        cabecera.tipov_pk = VENTA;
        cabecera.obs = "";
        for (Row linea : lineas) cal->calculo(linea.set("ventas_det_estado", VENDIDA).set("modificado_manualmente", 1), cabecera);
        cal->suma(lineas, cabecera);
    }

    const Mensaje aviso = motivo(sqlca.save([&]() -> Mensaje {
        if (!visto.unchanged()) return VENTA_CAMBIADA;
        if (!gnvo_caja->f_sigue_abierta()) return DE_OTRO_TURNO; // what was counted at its end stays
        str_venta ticket = cabecera;             // a copy, should the save run again
        // A sale with a document, paid with a voucher or gone to the accountant has left its traces elsewhere, and stays closed. Of an
        // unpaid one the accountant has booked nothing.
        bool con_documento = false, se_puede = false;
        // The row stays locked from here on, so what is checked still holds when it is deleted.
        // Passing `impagada` as the last condition lifts the accountant's bar for unpaid tickets.
        if (sqlca.select("SELECT IFNULL(fracab_pk, 0) > 0, tipov_pk = ? AND IFNULL(venca_valein, 0) = 0 AND IFNULL(venca_valeout, 0) = 0"
                         " AND (IFNULL(venca_sinc_conta, 0) = 0 OR ?)"
                         " FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? FOR UPDATE", impagada ? DEVOLUCION : VENTA, impagada,
                         pl_ven_pk, gi_almacen).into(con_documento, se_puede) != SqlDone) return NO_REABIERTA;
        const str_historia historia = f_historia({pl_ven_pk, gi_almacen});
        if (con_documento) return CON_DOCUMENTO;
        if (!se_puede || !historia.devuelto.isEmpty() || !historia.cobros.isEmpty()) return NO_REABIERTA;
        // The sale needs an entry in the register session that is open now.
        if (sqlca.value("SELECT 1 FROM caja_det WHERE ven_pk = ? AND venca_alm = ? AND cajac_pk = ? AND cajac_alm = ?",
                        pl_ven_pk, gi_almacen, gi_numcaja, gi_almacen).isNull()) return DE_OTRO_TURNO;
        f_mover_stock(devueltas);                // the article's moves also where one lacks its supplier's row
        // REPLACE allows a sale to be reopened a second time, when its mark from the first is
        // still there.
        sqlca.exec("REPLACE INTO ventas_reabiertas (reab_pk, reab_alm) VALUES (?, ?)", pl_ven_pk, gi_almacen);
        sqlca.exec("DELETE FROM ventas_det WHERE ven_pk = ? AND venca_alm = ?", pl_ven_pk, gi_almacen);
        sqlca.exec("DELETE FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", pl_ven_pk, gi_almacen);
        if (gnvo_caja->f_delete_caja_det({pl_ven_pk, gi_almacen}) < 1) return NO_REABIERTA;
        // The copy comes with il_temporal 0 at each run. Had a first run left its key there, the
        // second would look for a parked row that was never kept.
        const Mensaje pospuesta = f_posponer_venta(ticket, lineas);
        cabecera.il_temporal = ticket.il_temporal;
        return pospuesta;
    }), NO_REABIERTA);
    if (aviso) return {.aviso = aviso};
    // On success ven_pk carries the key of the parked ticket, not the number of a stored sale.
    return {.ven_pk = cabecera.il_temporal};
}
