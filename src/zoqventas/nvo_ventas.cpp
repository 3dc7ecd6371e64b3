#include "zoqventas/nvo_ventas.h"
#include "system/ini.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/recipes/nvo_escandallo.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_calclinea.h"
#include <QSet>

Service<nvo_ventas> venta;

static const int longitudObs = 255;

// ---- Storing

long nvo_ventas::f_ventas_cab(const str_ventas_cab &datos) {
    DataStore ventas("ds_venta");
    if (datos.ven_pk < 1 || ventas.retrieve({datos.ven_pk, gi_almacen}) < 1) ventas.insertRow();
    const QDateTime ahora = nvotime->f_now_dt();
    Row fila = ventas.row(1);
    fila.set("venca_alm", gi_almacen).set("usu_pk", gv_key).set("venca_fecha", ahora.date()).set("venca_hora", ahora.time())
        .set("emp_pk", datos.emp_pk).set("cli_pk", datos.cliente.pk).set("cli_alm", datos.cliente.alm).set("tipov_pk", datos.tipov_pk)
        .set("venca_importe", datos.importe).set("venca_efectivo", datos.efectivo).set("venca_tarjeta", datos.tarjeta)
        .set("venca_comision", datos.comision).set("venca_dto", datos.dto).set("venca_valein", datos.valein).set("venca_valeout", datos.valeout)
        .set("venca_base", datos.base).set("venca_impiva", datos.impiva).set("venca_imprec", datos.imprec).set("venca_obs", datos.obs);
    const std::pair<const char *, long> claves[] = {
        {"ven_pk", datos.ven_pk}, {"banco_pk", datos.banco_pk}, {"forpa_pk", datos.forpa_pk}, {"pag_term_pk", datos.pag_term_pk},
        {"fracab_pk", datos.factura.pk}, {"fracab_alm", datos.factura.alm},
    };
    for (const auto &[columna, clave] : claves)
        if (clave > 0) fila.set(columna, clave);
    return indices->giveKeys(ventas) && ventas.update() ? long(fila["ven_pk"].toLong()) : -1;
}

static long movimiento(long tipov_pk, const Decimal &importe, const QString &concepto, long emp_pk) {
    const long ven_pk = venta->f_ventas_cab({.emp_pk = emp_pk, .tipov_pk = tipov_pk, .importe = importe, .efectivo = importe, .base = importe, .obs = concepto});
    return ven_pk < 1 ? 10085 : gnvo_caja->f_apuntecaja(ven_pk, gi_almacen) ? 0 : 247;
}

long nvo_ventas::f_gasto(const Decimal &importe, const QString &concepto, long emp_pk) { return movimiento(GASTO, -importe, concepto, std::max(emp_pk, 1L)); }

long nvo_ventas::f_entrada(const Decimal &importe, const QString &concepto) { return movimiento(A_CUENTA, importe, concepto, 1); }

/// A further payment for a reserved sale: money and no goods, which names that sale and is booked on its invoice.
static void pagoDeApartada(const str_venta &cabecera, str_ventas_cab &pago) {
    pago.tipov_pk = A_CUENTA;
    pago.importe = pago.dto = pago.base = pago.impiva = pago.imprec = 0;
    pago.efectivo = cabecera.pago - larger(cabecera.cambio, 0);  // below 0 where a voucher was worth more than was left to pay
    pago.forpa_pk = pago.pag_term_pk = 0;
    pago.factura = nvo_fac().f_dame_factura_pk(cabecera.il_ven_pk, gi_almacen);
    nvo_fac().f_actualiza_factura(cabecera.il_ven_pk, gi_almacen, pago.efectivo + pago.tarjeta + pago.valein - pago.valeout);
    pago.obs = QString("Venta origen: %1 - %2 - %3").arg(QString::number(cabecera.il_ven_pk), gnvo_clientes->f_nombre_cliente(cabecera.cliente), cabecera.obs).left(longitudObs);
}

long nvo_ventas::setventacab(const str_venta &cabecera, const DataStore &lineas) {
    const auto total = [&](const char *nombre) { return lineas.value(nombre).number().orZero(); };
    str_ventas_cab datos {
        .ven_pk = cabecera.il_reabierta, .emp_pk = toLong(iniRead(fconfig, "Empresa", "Empresa", "1")), .cliente = cabecera.cliente, .tipov_pk = cabecera.tipov_pk,
        .importe = total("total_con_iva") - cabecera.devolucion,
        .efectivo = cabecera.cambio > 0 ? larger(cabecera.pago - cabecera.cambio, 0) : cabecera.pago,
        .tarjeta = cabecera.tarjeta, .dto = cabecera.descuento, .valein = cabecera.vale, .valeout = cabecera.valeout,
        .base = total("total_sin_iva"), .impiva = total("total_iva"), .imprec = total("total_recargo"), .obs = cabecera.obs,
    };
    if (cabecera.tarjeta > 0) {
        const bool elegido = on(22);
        datos.banco_pk = elegido ? cabecera.banco_pk : toLong(kernel->f_get_descriptor(7));
        const Value porciento = elegido ? sqlca.value("SELECT banco_comi FROM bancos WHERE banco_pk = ?", datos.banco_pk) : Value(0);
        datos.comision = (cabecera.tarjeta * porciento / 100).orZero();
    }
    if (cabecera.forpa_pk > 0 && cabecera.pag_term_pk > 0) {
        datos.forpa_pk = cabecera.forpa_pk;
        datos.pag_term_pk = cabecera.pag_term_pk;
    }
    const bool apartada = cabecera.tipov_pk == APARTADA, debe = cabecera.cambio < 0;
    if (apartada && cabecera.il_ven_pk > 0) pagoDeApartada(cabecera, datos);
    else if (apartada && !debe) datos.tipov_pk = VENTA;
    else if (!apartada && debe) datos.tipov_pk = A_CUENTA;
    return f_ventas_cab(datos);
}

/// What is sold leaves the stock, and what came back returns to it. False when an article lacks its supplier's row: the rest has moved.
static bool moverStock(DataStore &lineas) {
    QList<long> articulos;
    for (const Row linea : lineas) articulos << long(linea["art_pk"].toLong());
    nvo_stock().f_bloquear(articulos);

    const bool por_tallas = on(32) || on(26);
    bool completo = true;
    for (const Row linea : lineas) {
        const auto numero = [&](const char *columna) { return long(linea[columna].toLong()); };
        str_movimiento movimiento {.art_pk = numero("art_pk"), .cantidad = -linea["vendet_cant"].number(), .pro_pk = numero("pro_pk"),
                                   .estado = numero("ventas_det_estado"), .color_pk = numero("color"), .talla = linea["talla"]};
        if (por_tallas) { movimiento.talla_pk = numero("ventas_det_talla_pk"); movimiento.talla_alm = numero("ventas_det_talla_alm"); }
        if (nvo_escandallo().f_add_producto_escandallo(movimiento) < 1 && movimiento.cantidad != 0) completo = false;
    }
    return completo;
}

/// In a save: why the parked sale that was taken up can't be written any more, 0 while it can. No other till touches it until the save has ended.
static int impedimento(const str_venta &cabecera) {
    if (cabecera.il_temporal < 1) return 0;
    const SqlStatus abierta = sqlca.select("SELECT 1 FROM ventas_temp WHERE ven_pk2 = ? FOR UPDATE", cabecera.il_temporal).status();
    if (abierta != SqlDone) return abierta == SqlNone ? 11943 : 10085;
    return sqlca.value("SELECT IFNULL(MAX(ventemp_pk), 0) FROM ventas_det_temp WHERE ven_pk2 = ?", cabecera.il_temporal) == cabecera.il_ultima_linea ? 0 : 12100;
}

str_guardada nvo_ventas::f_guardar_venta(const str_venta &cabecera, const DataStore &lineas) {
    DataStore guardadas(lineas.layoutName());
    lineas.copyRows(1, lineas.rowCount(), guardadas);
    const QDateTime ahora = nvotime->f_now_dt();
    const bool pago_de_apartada = cabecera.tipov_pk == APARTADA && cabecera.il_ven_pk > 0;   // its goods left the stock when they were reserved
    for (Row linea : guardadas) {
        if (linea["ventas_det_estado"] == 3) linea.set("vendet_unidad", 0).set("vendet_dto", 0).set("vendet_importe", 0);    // broken, not charged
        else linea.set("vendet_importe", linea["importe"]);
        linea.set("vendet_pk", null).set("ventas_det_venca_alm", gi_almacen).set("vendet_acceso", ahora);
        linea.set("ventas_det_ven_pk2", pago_de_apartada ? Value(cabecera.il_ven_pk) : Value())
            .set("ventas_det_venca_alm2", pago_de_apartada ? Value(gi_almacen) : Value());
    }
    if (!indices->giveKeys(guardadas)) return {.aviso = 10085};

    long ven_pk = 0, fracab_pk = 0;
    bool stock_completo = true;
    const Saved guardada = sqlca.save([&] {
        if (const int aviso = impedimento(cabecera)) return aviso;
        if (pago_de_apartada && sqlca.value("SELECT fracab_entregado FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                                            " WHERE ven_pk = ? AND venca_alm = ? FOR UPDATE", cabecera.il_ven_pk, gi_almacen) != cabecera.a_cuenta) return 11973;
        if (cabecera.vale_pk > 0 && !actvales(cabecera.vale_pk)) return 424;
        ven_pk = setventacab(cabecera, lineas);
        for (Row linea : guardadas) linea.set("ven_pk", ven_pk);
        if (ven_pk < 1 || !guardadas.update() || !f_borra_temp(cabecera.il_temporal)) return 10085;
        stock_completo = pago_de_apartada || moverStock(guardadas);
        if (!gnvo_caja->f_apuntecaja(ven_pk, gi_almacen)) return 247;
        if (!cabecera.documento) return 0;
        fracab_pk = nvo_fac().add(pago_de_apartada ? cabecera.il_ven_pk : ven_pk, gi_almacen, cabecera.documento, cabecera.datos_documento);
        return fracab_pk > 0 ? 0 : 10085;
    });
    if (!guardada) return {.aviso = guardada.why ? guardada.why : 10085};
    return {ven_pk, fracab_pk, stock_completo ? 0 : 378};
}

// ---- Loading

/// What the heads of stored and parked sales have in common.
static void leer(const Row &fila, str_venta &cabecera) {
    cabecera.cliente = {long(fila["cli_pk"].toLong()), long(fila["cli_alm"].toLong())};
    cabecera.recargo = gnvo_clientes->f_cliente_tiene_recargo(cabecera.cliente);
    cabecera.tipov_pk = long(fila["tipov_pk"].toLong());
    cabecera.forpa_pk = long(fila["forpa_pk"].toLong());
    cabecera.pag_term_pk = long(fila["pag_term_pk"].toLong());
    cabecera.banco_pk = long(fila["banco_pk"].toLong());
}

/// What was being sold comes back instead; what was coming back already is left out.
static void devolver(DataStore &lineas) {
    for (long fila = lineas.rowCount(); fila > 0; --fila) {
        Row linea = lineas.row(fila);
        if (linea["ventas_det_estado"] > 0) { lineas.deleteRow(fila); continue; }
        linea.set("ventas_det_estado", 1);
        for (const char *columna : {"vendet_cant", "vendet_unidad", "vendet_importe"}) linea.set(columna, -linea[columna].number());
    }
}

long nvo_ventas::f_cargar_venta(long pl_ven_pk, long pl_almacen, str_venta &cabecera, DataStore &lineas) {
    DataStore ventas("ds_venta");
    if (ventas.retrieve({pl_ven_pk, pl_almacen}) < 1) return 0;
    const Row fila = ventas.row(1);
    cabecera.fecha = QDateTime(fila["venca_fecha"].date(), fila["venca_hora"].time());
    leer(fila, cabecera);
    const bool consulta = cabecera.consulta > 0;
    const bool apartada = cabecera.tipov_pk == APARTADA && !consulta;            // what was paid on it is on account; now the rest is paid
    cabecera.pago = apartada ? Decimal(0) : fila["venca_efectivo"].number().orZero();
    cabecera.tarjeta = apartada ? Decimal(0) : fila["venca_tarjeta"].number().orZero();
    cabecera.vale = consulta ? fila["venca_valein"].number().orZero() : Decimal(0);
    cabecera.descuento = fila["venca_dto"].number().orZero();
    cabecera.obs = fila["venca_obs"];
    cabecera.factura = {long(fila["fracab_pk"].toLong()), long(fila["fracab_alm"].toLong())};
    cabecera.total = fila["venca_importe"].number().orZero();

    if (cabecera.tipov_pk > VENTA && cabecera.consulta < 0) devolver(lineas);
    DataStore guardadas(lineas.layoutName());
    // A payment for a reserved sale repeats its lines, and has sold nothing that could come back.
    guardadas.retrieve({pl_ven_pk, pl_almacen}, consulta ? Where() : Where().add("ventas_det.ven_pk2 IS NULL"));
    // What was sold has its share in a discount on the whole sale: nobody gets back more than he paid.
    Decimal vendido;
    for (const Row linea : guardadas) vendido += larger(linea["vendet_importe"], 0);
    const Decimal pagado = on(70) && vendido > 0 && !consulta && !apartada ? 1 - cabecera.descuento / vendido : Decimal(1);
    for (Row linea : guardadas) {
        if (pagado < 1) linea.set("vendet_dto", 100 - (100 - linea["vendet_dto"].number().orZero()) * pagado).set("vendet_unidad", linea["vendet_unidad"].number() * pagado);
        if (!(linea["ventas_det_estado"] >= 1 && linea["ventas_det_estado"] <= 3)) linea.set("ventas_det_estado", 0);
    }
    guardadas.copyRows(1, guardadas.rowCount(), lineas, 1);
    for (Row linea : lineas) linea.set("ven_pk", 0);             // theirs when they are stored
    return 1;
}

void nvo_ventas::f_preparar_lineas(DataStore &lineas) {
    if (on(32)) {
        for (const char *objeto : {"articulos_art_ref", "articulos_art_ref_t", "descripcion", "baja_t", "ventas_det_art_pk2"}) lineas.set(QString("%1.visible").arg(objeto), 0);
        for (const char *objeto : {"pro_articulo_proa_ref", "pro_articulo_proa_ref_t", "descripcion_corta", "color", "color_t", "talla", "talla_t"})
            lineas.set(QString("%1.visible").arg(objeto), 1);
    }
    f_preparar_marcas(lineas);
}

void nvo_ventas::f_preparar_marcas(DataStore &lineas) {
    idioma->f_formatear(lineas);
    lineas.set("vendet_cant.format", quantityMask());
    const std::pair<const char *, bool> leyenda[] = {{"devolucion", on(14)}, {"defectuoso", on(113)}, {"rotura", on(75)}};
    for (const auto &[estado, se_usa] : leyenda) {
        lineas.set(QString("l_%1.visible").arg(estado), se_usa);
        lineas.set(QString("%1_t.visible").arg(estado), se_usa);
    }
}

// ---- Vouchers and reserved sales

bool nvo_ventas::actvales(long vale) {
    // The sale itself hasn't changed, so its stamp stays. Of two tills only one finds the amount above 0.
    return sqlca.exec("UPDATE ventas_cab SET venca_valeout = -venca_valeout, venca_acceso = venca_acceso"
                      " WHERE ven_pk = ? AND venca_alm = ? AND venca_valeout > 0", vale, gi_almacen) == SqlDone && sqlca.rows() == 1;
}

QDate nvo_ventas::f_limite_apartadas() { return nvotime->f_today().addDays(-toLong(kernel->f_get_descriptor(38))); }

bool nvo_ventas::f_venta_apartada() {
    return !sqlca.value("SELECT 1 FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                        " WHERE tipov_pk = 4 AND venca_fecha <= ? AND fracab_importe > fracab_entregado LIMIT 1", f_limite_apartadas()).isNull();
}

Decimal nvo_ventas::f_cambiar_venta_apartada(long pl_ven_pk, long pl_ven_pk_siguiente) {
    DataStore ventas("ds_venta");
    if (ventas.retrieve({pl_ven_pk, gi_almacen}) < 1) return 0;
    Row apartada = ventas.row(1);
    const QString nota = idioma->getitem(11820, QString::number(pl_ven_pk_siguiente)) + apartada["venca_obs"].text();
    apartada.set("tipov_pk", VENTA).set("venca_obs", nota.left(longitudObs));
    return ventas.update() ? apartada["venca_efectivo"].number().orZero() + apartada["venca_tarjeta"].number().orZero() : Decimal(0);
}

str_guardada nvo_ventas::f_anular_apartada(long pl_ven_pk, bool vale) {
    DataStore reservadas("dw_ventadetalle"), lineas("dw_ventadetalle");
    reservadas.retrieve({pl_ven_pk, gi_almacen}, Where().add("ventas_det.tdet_pk = 0"));         // what was broken stays so
    reservadas.copyRows(1, reservadas.rowCount(), lineas);
    devolver(lineas);
    const QDateTime ahora = nvotime->f_now_dt();
    for (Row linea : lineas) linea.set("vendet_pk", null).set("vendet_acceso", ahora);
    if (!indices->giveKeys(lineas)) return {.aviso = 10085};

    long ven_pk = 0;
    bool stock_completo = true;
    const Saved anulada = sqlca.save([&] {
        str_ventas_cab datos {.tipov_pk = DEVOLUCION};
        ShopKey documento;
        Decimal entregado;
        if (sqlca.select("SELECT emp_pk, cli_pk, cli_alm, venca_impiva, venca_imprec, fracab_pk, fracab_alm, fracab_entregado"
                         " FROM ventas_cab JOIN fra_cab USING (fracab_pk, fracab_alm)"
                         " WHERE ven_pk = ? AND venca_alm = ? AND tipov_pk = ? AND fracab_importe > fracab_entregado FOR UPDATE", pl_ven_pk, gi_almacen, APARTADA)
                .into(datos.emp_pk, datos.cliente.pk, datos.cliente.alm, datos.impiva, datos.imprec, documento.pk, documento.alm, entregado) != SqlDone)
            return 338;                          // another till was quicker
        datos.importe = datos.base = -entregado;
        datos.impiva = -datos.impiva;
        datos.imprec = -datos.imprec;
        if (vale) datos.valeout = entregado;
        datos.obs = QString("Cancelación V. Apartada.Origen:%1, Almacén: %2").arg(pl_ven_pk).arg(documento.alm);
        ven_pk = f_ventas_cab(datos);
        for (Row linea : lineas) linea.set("ven_pk", ven_pk);
        if (ven_pk < 1 || !lineas.update() || !nvo_fac().f_borra_factura(documento)) return 10085;
        stock_completo = moverStock(lineas);
        return gnvo_caja->f_apuntecaja(ven_pk, gi_almacen) ? 0 : 247;
    });
    if (!anulada) return {.aviso = anulada.why ? anulada.why : 10085};
    return {.ven_pk = ven_pk, .aviso = stock_completo ? 0 : 378};
}

// ---- Parked sales

static const int precioRegalo = -9999;           // stands for the price of a parked gift

static Value clave(long pk) { return pk > 0 ? Value(pk) : Value(); }

/// In a save: a place has one ticket. Of two screens that begin one there, one waits for the other.
static bool ocupada(long mesa) {
    sqlca.value("SELECT 1 FROM salon WHERE salon_pk = ? FOR UPDATE", mesa);
    return !sqlca.value("SELECT 1 FROM ventas_temp WHERE vente_mesa = ? AND caja_pk IS NULL LIMIT 1", mesa).isNull();
}

int nvo_ventas::f_posponer_venta(str_venta &cabecera, const DataStore &lineas) {
    DataStore temporales("ds_venta_temp"), detalle("dw_ventadetalle_temp");
    if (cabecera.il_temporal < 1) temporales.insertRow();
    else if (const long hay = temporales.retrieve({cabecera.il_temporal}); hay < 1) return hay < 0 ? 10085 : 11943;
    const QDateTime ahora = nvotime->f_now_dt();
    const bool tactil = on(31);                  // its screens share their tickets
    Row fila = temporales.row(1);
    const bool llega = cabecera.mesa != 0 && fila["vente_mesa"] != cabecera.mesa;
    fila.set("vente_alm", tactil ? Value() : gi_almacen).set("caja_pk", tactil ? Value() : caja).set("tipov_pk", tactil ? clave(cabecera.il_reabierta) : cabecera.tipov_pk)
        .set("usu_pk", gv_key).set("vente_fecha", ahora.date()).set("vente_hora", ahora.time()).set("vente_mesa", cabecera.mesa)
        .set("cli_pk", cabecera.cliente.pk).set("cli_alm", cabecera.cliente.alm).set("vente_obs", cabecera.obs).set("vente_importe", cabecera.total)
        .set("forpa_pk", clave(cabecera.forpa_pk)).set("pag_term_pk", clave(cabecera.pag_term_pk)).set("banco_pk", clave(cabecera.banco_pk))
        .set("vente_efectivo", cabecera.pago).set("vente_tarjeta", cabecera.tarjeta).set("vente_dto", cabecera.descuento);
    if (!indices->giveKeys(temporales)) return 10085;
    const long ven_pk2 = long(fila["ven_pk2"].toLong());

    for (long n = 1; n <= lineas.rowCount(); ++n) {
        const auto linea = [&](const char *columna) { return lineas.item(n, columna); };
        detalle.row(detalle.insertRow()).set("ven_pk2", ven_pk2).set("ventas_det_temp_ventemp_alm", gi_almacen)
            .set("art_pk", linea("art_pk")).set("tdet_pk", linea("ventas_det_estado")).set("ventemp_cant", linea("vendet_cant"))
            .set("ventemp_importe", linea("vendet_imp_unit") == 0 ? Value(precioRegalo) : linea("vendet_imp_unit"))
            .set("ventemp_dto", linea("vendet_dto")).set("ventemp_iva", linea("vendet_iva"))
            .set("ventemp_recargo", linea("fam_articulo_famart_recargo"))
            .set("ventas_det_temp_talla_pk", linea("ventas_det_talla_pk")).set("ventas_det_temp_talla_alm", linea(tactil ? "cocina" : "ventas_det_talla_alm"));
    }
    if (!indices->giveKeys(detalle)) return 10085;
    const Saved escrita = sqlca.save([&] {
        if (const int aviso = impedimento(cabecera)) return aviso;
        if (llega && ocupada(cabecera.mesa)) return 12100;
        sqlca.exec("DELETE FROM ventas_det_temp WHERE ven_pk2 = ?", ven_pk2);
        return temporales.update() && detalle.update() ? 0 : 10085;
    });
    if (!escrita) return escrita.why ? escrita.why : 10085;
    cabecera.il_temporal = ven_pk2;
    cabecera.il_ultima_linea = long(detalle.item(detalle.rowCount(), "ventemp_pk").toLong());
    return 0;
}

/// A line is priced as if it were entered now, and then gets what it was parked with where that differs.
static void retomar(const Row &temporal, DataStore &lineas, const str_venta &cabecera, bool tactil) {
    const Decimal precio = temporal["ventemp_importe"], dto = temporal["ventemp_dto"], cantidad = temporal["ventemp_cant"];
    Row linea = lineas.row(lineas.insertRow());
    for (const char *columna : {"art_pk", "articulos_art_ref", "articulos_art_desc"}) linea.set(columna, temporal[columna]);
    linea.set("vendet_cant", cantidad).set("ventas_det_estado", temporal["tdet_pk"])
        .set("ventas_det_talla_pk", temporal["ventas_det_temp_talla_pk"]).set("ventas_det_talla_alm", temporal[tactil ? "ventas_det_temp_ventemp_alm" : "ventas_det_temp_talla_alm"]);
    if (tactil) linea.set("cocina", temporal["ventas_det_temp_talla_alm"].number().orZero());
    if (cantidad <= 0) linea.set("max", cantidad);
    if (on(32)) {
        const long talla_pk = long(linea["ventas_det_talla_pk"].toLong()), talla_alm = long(linea["ventas_det_talla_alm"].toLong());
        linea.set("pro_articulo_proa_ref", gnvo_articulos->f_get_modelo(long(linea["art_pk"].toLong())))
            .set("color", clave(gnvo_articulos->f_get_color_pk(talla_pk, talla_alm)))
            .set("talla", gnvo_articulos->f_get_talla(gnvo_articulos->f_get_tipta_pk(talla_pk, talla_alm)));
    }
    cal->calculo(linea, cabecera);
    if (precio == precioRegalo) {
        if (linea["vendet_imp_unit"] != 0) cal->regalo(linea);
    } else if (linea["vendet_imp_unit"] != precio || linea["vendet_dto"] != dto) {
        linea.set("modificado_manualmente", 1).set("vendet_imp_unit", precio).set("vendet_dto", dto);
        cal->calculo(linea, cabecera);
    }
}

long nvo_ventas::f_cargar_venta_temporal(long pl_ven_pk2, str_venta &cabecera, DataStore &lineas) {
    DataStore temporales("ds_venta_temp"), detalle("dw_ventadetalle_temp");
    if (const long hay = temporales.retrieve({pl_ven_pk2}); hay < 1) return hay;
    if (detalle.retrieve({pl_ven_pk2}) < 0) return -1;
    const Row fila = temporales.row(1);
    cabecera.fecha = QDateTime(fila["vente_fecha"].date(), fila["vente_hora"].time());
    leer(fila, cabecera);
    cabecera.il_temporal = pl_ven_pk2;
    cabecera.mesa = long(fila["vente_mesa"].toLong());
    const bool tactil = fila["caja_pk"].isNull();                // a ticket of the touch screen
    if (tactil) cabecera.il_reabierta = std::exchange(cabecera.tipov_pk, VENTA);
    cabecera.obs = fila["vente_obs"];
    cabecera.pago = fila["vente_efectivo"].number().orZero();
    cabecera.tarjeta = fila["vente_tarjeta"].number().orZero();
    cabecera.descuento = fila["vente_dto"].number().orZero();

    cabecera.il_ultima_linea = long(detalle.item(detalle.rowCount(), "ventemp_pk").toLong());
    for (const Row temporal : detalle) retomar(temporal, lineas, cabecera, tactil);
    cal->suma(lineas, cabecera);
    return 1;
}

int nvo_ventas::f_retirar_temp(const str_venta &cabecera) {
    const Saved retirada = sqlca.save([&] {
        const int aviso = impedimento(cabecera);
        return aviso || f_borra_temp(cabecera.il_temporal) ? aviso : 10085;
    });
    return retirada ? 0 : retirada.why ? retirada.why : 10085;
}

bool nvo_ventas::f_borra_temp(long pl_pk) {
    if (pl_pk < 1) return true;
    return bool(sqlca.save([&] {
        sqlca.exec("DELETE FROM ventas_det_temp WHERE ven_pk2 = ?", pl_pk);
        sqlca.exec("DELETE FROM ventas_temp WHERE ven_pk2 = ?", pl_pk);
    }));
}

str_guardada nvo_ventas::f_reabrir_venta(long pl_ven_pk) {
    str_venta cabecera {.consulta = pl_ven_pk};
    DataStore lineas("dw_ventadetalle"), devueltas("dw_ventadetalle");
    if (f_cargar_venta(pl_ven_pk, gi_almacen, cabecera, lineas) < 1 || lineas.rowCount() < 1) return {.aviso = 338};
    lineas.copyRows(1, lineas.rowCount(), devueltas);
    for (Row linea : devueltas) linea.set("vendet_cant", -linea["vendet_cant"].number());
    for (Row linea : lineas) linea.set("cocina", linea["vendet_cant"]);          // which has made it
    cabecera.consulta = -1;
    cabecera.il_reabierta = pl_ven_pk;
    cabecera.pago = cabecera.tarjeta = 0;        // it will be paid anew

    bool stock_completo = true;
    const Saved reabierta = sqlca.save([&] {
        str_venta ticket = cabecera;             // as it was, should the save run again
        // What stands on a document or was paid with a voucher has left its traces elsewhere.
        if (sqlca.value("SELECT 1 FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ? AND tipov_pk = ? AND IFNULL(fracab_pk, 0) = 0"
                        " AND IFNULL(venca_valein, 0) = 0 AND IFNULL(venca_valeout, 0) = 0 FOR UPDATE", pl_ven_pk, gi_almacen, VENTA).isNull()) return 11425;
        if (sqlca.value("SELECT 1 FROM caja_det WHERE ven_pk = ? AND venca_alm = ? AND cajac_pk = ? AND cajac_alm = ?",
                        pl_ven_pk, gi_almacen, gi_numcaja, gi_almacen).isNull()) return 11426;
        stock_completo = moverStock(devueltas);
        sqlca.exec("DELETE FROM ventas_det WHERE ven_pk = ? AND venca_alm = ?", pl_ven_pk, gi_almacen);
        sqlca.exec("DELETE FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", pl_ven_pk, gi_almacen);
        if (gnvo_caja->f_delete_caja_det(pl_ven_pk, gi_almacen) < 1) return 11425;
        const int aviso = f_posponer_venta(ticket, lineas);
        cabecera.il_temporal = ticket.il_temporal;
        return aviso;
    });
    if (!reabierta) return {.aviso = reabierta.why ? reabierta.why : 11425};
    return {.ven_pk = cabecera.il_temporal, .aviso = stock_completo ? 0 : 378};
}

// ---- Changes of a stored sale

/// The lines of a stored sale at another customer's prices. False when there is nothing to price: money put into the till has no lines, and a
/// payment for a reserved sale only repeats that one's.
static bool repreciar(DataStore &lineas, const ShopKey &venta, const ShopKey &cliente) {
    // What came back or is broken, gifts, and articles that nobody gets a discount on stay as they were sold.
    lineas.setFilter(QString("ventas_det_estado = 0 and vendet_unidad <> 0 and (art_pk < %1 or art_pk > %2)")
                         .arg(toLong(kernel->f_get_descriptor(64))).arg(toLong(kernel->f_get_descriptor(65))));
    lineas.retrieve({venta.pk, venta.alm}, Where().add("ventas_det.ven_pk2 IS NULL"));
    const str_venta cabecera {.cliente = cliente, .recargo = gnvo_clientes->f_cliente_tiene_recargo(cliente)};
    for (const Row linea : lineas) cal->calculo(linea, cabecera);
    lineas.setFilter("");
    return lineas.rowCount() > 0;
}

Decimal nvo_ventas::f_importe_cliente(const ShopKey &venta, const ShopKey &cliente) {
    DataStore lineas("dw_ventadetalle");
    if (repreciar(lineas, venta, cliente)) return lineas.value("total_con_iva").number().round(2);
    return sqlca.value("SELECT venca_importe FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", venta.pk, venta.alm);
}

/// The new amounts. What had been paid is paid: the difference, which it gives, changes hands in cash, unless it can be owed on a document.
static Decimal totales(Row cabecera, const DataStore &lineas) {
    const Decimal antes = cabecera["venca_importe"];
    cabecera.set("venca_importe", lineas.value("total_con_iva")).set("venca_base", lineas.value("total_sin_iva"))
        .set("venca_impiva", lineas.value("total_iva")).set("venca_imprec", lineas.value("total_recargo"));
    if (!notOff(70)) cabecera.set("venca_dto", lineas.value("total_descuentos"));
    const Decimal diferencia = cabecera["venca_importe"].number() - antes;
    if (cabecera["tipov_pk"] != VENTA || (cabecera["fracab_pk"] > 0 && diferencia > 0)) return 0;
    cabecera.set("venca_efectivo", cabecera["venca_efectivo"].number() + diferencia);
    return diferencia;
}

/// In a save: the register and the document tell the new amount too.
static bool reescribir(DataStore &ventas, DataStore &lineas, const Decimal &cobrado, bool documento_de_hoy = true) {
    ventas.update();
    lineas.update();
    const Row fila = ventas.row(1);
    const long ven_pk = long(fila["ven_pk"].toLong()), venca_alm = long(fila["venca_alm"].toLong());
    sqlca.exec("UPDATE caja_det SET cajad_importe = ? WHERE ven_pk = ? AND venca_alm = ?", fila["venca_importe"], ven_pk, venca_alm);
    return nvo_fac().f_actualiza_factura(ven_pk, venca_alm, cobrado) && nvo_fac().f_actualiza_albaran(ven_pk, venca_alm, documento_de_hoy);
}

long nvo_ventas::f_cambiar_cliente(long pl_ven_pk, long pl_venca_alm, long pl_cliente, long pl_cli_alm, bool importes) {
    DataStore ventas("ds_venta"), lineas("dw_ventadetalle");
    if (ventas.retrieve({pl_ven_pk, pl_venca_alm}) < 1) return -1;
    Row fila = ventas.row(1);
    fila.set("cli_pk", pl_cliente).set("cli_alm", pl_cli_alm);
    const Decimal cobrado = importes && repreciar(lineas, {pl_ven_pk, pl_venca_alm}, {pl_cliente, pl_cli_alm}) ? totales(fila, lineas) : Decimal(0);
    return sqlca.save([&] {
        if (const ShopKey documento = nvo_fac().f_dame_factura_pk(pl_ven_pk, pl_venca_alm))      // his too, with what has been paid of it
            sqlca.exec("UPDATE ventas_cab SET cli_pk = ?, cli_alm = ? WHERE fracab_pk = ? AND fracab_alm = ?", pl_cliente, pl_cli_alm, documento.pk, documento.alm);
        return reescribir(ventas, lineas, cobrado) ? 0 : 10085;
    }) ? 1 : -1;
}

bool nvo_ventas::f_corregir_albaran(long pl_ven_pk, long pl_venca_alm, const DataStore &detalle) {
    DataStore ventas("ds_venta"), lineas("dw_ventadetalle"), movidas("dw_ventadetalle");
    if (ventas.retrieve({pl_ven_pk, pl_venca_alm}) < 1 || lineas.retrieve({pl_ven_pk, pl_venca_alm}) < 1) return false;
    str_venta cabecera;
    leer(ventas.row(1), cabecera);
    QSet<long> halladas;                         // an article may stand on several lines, in the same order
    for (long n = 1; n <= detalle.rowCount(); ++n) {
        const auto corregida = [&](const char *columna) { return detalle.item(n, columna).number(); };
        const QString articulo = QString("art_pk = %1").arg(corregida("fra_det_art_pk").toLong());
        long fila = lineas.find(articulo);
        while (halladas.contains(fila)) fila = lineas.find(articulo, fila + 1);
        if (fila < 1) return false;
        halladas << fila;
        if (detalle.status(n) != RowStatus::Changed) continue;
        Row linea = lineas.row(fila);
        const Decimal antes = linea["vendet_cant"], cantidad = corregida("fra_det_fradet_cantidad"), pvp = corregida("pvp");
        linea.set("vendet_cant", cantidad).set("modificado_manualmente", 1);
        if (pvp != detalle.original(n, "pvp") || pvp == 0) linea.set("vendet_imp_unit", (pvp / (1 - linea["vendet_dto"].number().orZero() / 100)).orZero());
        cal->calculo(linea, cabecera);
        lineas.copyRows(fila, fila, movidas);
        movidas.setItem(movidas.rowCount(), "vendet_cant", cantidad - antes);
    }
    const Decimal cobrado = totales(ventas.row(1), lineas);
    return bool(sqlca.save([&] {
        moverStock(movidas);
        return reescribir(ventas, lineas, cobrado, false) ? 0 : 10085;
    }));
}
