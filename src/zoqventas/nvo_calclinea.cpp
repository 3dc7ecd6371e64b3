#include "zoqventas/nvo_calclinea.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"

Service<nvo_calclinea> cal;

// ---- A line

/// The unit amount without VAT follows from the price, the discount and the quantity of the line, so that base and VAT add up to its amount.
static void ponerNeto(Row linea) {
    const Decimal precio = linea["vendet_imp_unit"], dto = linea["vendet_dto"].number().orZero(), iva = linea["fam_articulo_famart_iva"];
    linea.set("vendet_unidad", precio * (1 - dto / 100) / (1 + iva / 100) * linea["vendet_cant"].number().sign());
}

/// What a customer pays by his own price list: a price for the article, or a change in percent for its family. False when he has none.
static bool tarifa(long articulo, long familia, const ShopKey &cliente, Decimal &pvp, Decimal &dto) {
    bool del_articulo = false;
    Decimal valor;
    if (sqlca.select("SELECT art_pk <=> ?, tari_pvp FROM tarifas WHERE cli_pk = ? AND cli_alm = ?"
                     " AND (art_pk = ? OR famart_pk = ? AND ifnull(art_pk, 0) = 0) ORDER BY 1 DESC, tari_pk LIMIT 1",
                     articulo, cliente.pk, cliente.alm, articulo, familia).into(del_articulo, valor) != SqlDone) return false;
    if (del_articulo) pvp = valor;
    else if (valor > 0) pvp *= 1 + valor / 100;
    else dto = -valor.orZero();
    return true;
}

/// The discount that nobody typed.
static void ponerDescuento(Row linea, long articulo, const ShopKey &cliente) {
    const Decimal dto = cal->getdto(articulo, cliente.pk, cliente.alm).orZero();
    if (linea["fijo"] == 1) return;
    const bool excluido = articulo >= toLong(kernel->f_get_descriptor(64)) && articulo <= toLong(kernel->f_get_descriptor(65));
    linea.set("vendet_dto", dto == -1 || excluido ? Decimal(0) : dto.abs());
}

/// The price of a gift waits in the line until it is one no longer.
static void regalar(Row linea) { linea.set("pvpviejo", linea["vendet_imp_unit"]).set("vendet_imp_unit", 0); }

bool nvo_calclinea::calculo(const QString &referencia, const Decimal &pd_cantidad, DataStore &lineas, long fila, const str_venta &cabecera,
                            const QString &pl_barras) {
    Row linea = lineas.row(fila);
    long articulo = 0, familia = 0;
    QString ref, desc;
    Decimal pvp, iva, recargo;
    // Where several articles share a reference, the line keeps the one it has.
    if (referencia.isEmpty() ||
        sqlca.select("SELECT art_pk, articulos.famart_pk, art_ref, art_desc, ifnull(art_pvp, 0), famart_iva, famart_recargo"
                     " FROM articulos JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk"
                     " WHERE art_ref = ? ORDER BY art_pk <=> ? DESC, estart_pk <> 1, art_pk LIMIT 1", referencia, linea["art_pk"])
            .into(articulo, familia, ref, desc, pvp, iva, recargo) != SqlDone) return false;
    if (!pl_barras.isEmpty() && on(34))
        (void)sqlca.select("SELECT cod_desc FROM cod_barras WHERE cod_barra = ? AND art_pk = ? AND cod_desc > '' ORDER BY cod_pk LIMIT 1",
                           pl_barras, articulo).into(desc);

    linea.set("art_pk", articulo).set("articulos_art_ref", ref).set("articulos_art_desc", desc).set("vendet_cant", pd_cantidad)
        .set("fam_articulo_famart_iva", iva).set("vendet_iva", iva).set("fam_articulo_famart_recargo", recargo);
    if (linea["modificado_manualmente"] != 1) {
        const bool regalada = linea["vendet_imp_unit"] == 0 && linea["pvpviejo"] > 0;
        Decimal dto;
        if (on(69) && on(123) && tarifa(articulo, familia, cabecera.cliente, pvp, dto)) linea.set("vendet_dto", dto);
        else ponerDescuento(linea, articulo, cabecera.cliente);
        linea.set("vendet_imp_unit", pvp);
        if (regalada) regalar(linea);
    }
    ponerNeto(linea);
    f_aplicar_recargo_equivalencia(lineas, cabecera.recargo);
    return true;
}

void nvo_calclinea::f_aplicar_recargo_equivalencia(DataStore &lineas, bool pb_sino) {
    for (Row linea : lineas)
        linea.set("tiene_recargo", pb_sino ? 1 : 0).set("vendet_requiv", pb_sino ? linea["fam_articulo_famart_recargo"] : Value(0));
}

void nvo_calclinea::regalo(DataStore &lineas, long fila) {
    Row linea = lineas.row(fila);
    if (linea["vendet_imp_unit"] == 0) linea.set("vendet_imp_unit", linea["pvpviejo"].number().orZero());
    else regalar(linea);
    ponerNeto(linea);
    actfila(lineas, fila);
}

void nvo_calclinea::actfila(DataStore &lineas, long fila) {
    Row linea = lineas.row(fila);
    linea.set("vendet_importe", linea["importe"]);
}

// ---- The sale

void nvo_calclinea::suma(const DataStore &lineas, str_venta &cabecera) {
    if (cabecera.consulta < 0) {
        cabecera.total = lineas.value("total_con_iva").number().orZero().round(2);
        if (!notOff(70)) cabecera.descuento = lineas.value("total_descuentos").number().orZero().round(2);
        cabecera.devolucion = 0;
    }
    const Decimal entregado = cabecera.pago + cabecera.vale + cabecera.devolucion + cabecera.tarjeta + cabecera.a_cuenta;
    cabecera.cambio = (entregado - cabecera.total).round(2);
}

// ---- Discounts

Decimal nvo_calclinea::getdto(long pl_art_pk, long pl_cli_pk, long pl_cli_alm) {
    Decimal del_articulo, de_la_familia, del_cliente, margen;
    (void)sqlca.select("SELECT art_dto, art_margen, if(fam_articulo.famart_pk IS NULL, 0, famart_dto)"
                       " FROM articulos LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk WHERE art_pk = ?", pl_art_pk)
        .into(del_articulo, margen, de_la_familia);
    (void)sqlca.select("SELECT tcli_dto FROM clientes JOIN tipo_cliente USING (tcli_pk) WHERE cli_pk = ? AND cli_alm = ?", pl_cli_pk, pl_cli_alm)
        .into(del_cliente);
    const Decimal dto = larger(del_articulo > de_la_familia ? del_articulo : de_la_familia, del_cliente);
    if (!notOff(20)) return dto;
    if (margen < 1 || dto < 1) return -1;
    const Decimal limite = (100 / (100 + margen) * 100).round(2);                // what is left of the price is what was paid for it
    return dto > limite ? -limite : dto;
}

Decimal nvo_calclinea::getmargen(long pl_art) {
    Decimal margen;
    (void)sqlca.select("SELECT art_margen FROM articulos WHERE art_pk = ?", pl_art).into(margen);
    return margen;
}

// ---- Sizes, colours, families

int nvo_calclinea::existe(long fam, const QString &referencia, long prov) {
    return sqlca.value("SELECT 1 FROM articulos JOIN pro_articulo USING (art_pk) WHERE art_ref = ? AND famart_pk = ? AND pro_pk = ? LIMIT 1",
                       referencia, fam, prov) == 1 ? 1 : -1;
}

int nvo_calclinea::existe_talla(long talla, const QString &referencia, long color) {
    return sqlca.value("SELECT 1 FROM articulos JOIN tallas USING (art_pk) WHERE art_ref = ? AND tipta_pk = ? AND color_pk = ? LIMIT 1",
                       referencia, talla, color) == 1 ? 1 : -1;
}

long nvo_calclinea::f_dame_talla(long pl_talla_pk, long pl_talla_alm) { return gnvo_articulos->f_get_tipta_pk(pl_talla_pk, pl_talla_alm); }

long nvo_calclinea::f_dame_color(long pl_talla_pk, long pl_talla_alm) { return gnvo_articulos->f_get_color_pk(pl_talla_pk, pl_talla_alm); }

QString nvo_calclinea::f_dame_tipta_desc(long pl_tipta_pk) { return gnvo_articulos->f_get_talla(pl_tipta_pk); }

long nvo_calclinea::f_set_talla_pk(const Value &pl_tipta_pk, const QString &ps_art_ref, const Value &pl_color_pk) {
    const bool en_todos = !pl_tipta_pk.isNull() && !pl_color_pk.isNull();
    const Value talla = sqlca.value(
        "SELECT talla_pk FROM articulos JOIN tallas USING (art_pk) WHERE art_ref = ?"
        " AND (? IS NULL OR tipta_pk = ?) AND (? IS NULL OR color_pk = ?) AND (talla_alm = ? OR ?) ORDER BY talla_alm <> ?, talla_pk DESC LIMIT 1",
        ps_art_ref, pl_tipta_pk, pl_tipta_pk, pl_color_pk, pl_color_pk, gi_almacen, en_todos, gi_almacen);
    return talla.isNull() ? -1 : long(talla.toLong());
}
