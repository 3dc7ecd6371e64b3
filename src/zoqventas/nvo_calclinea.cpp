#include "zoqventas/nvo_calclinea.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/nvo_descriptor.h"
#include <QMap>

Service<nvo_calclinea> cal;

/// Works out a line's amount, and its unit amount without VAT, from price, discount and quantity. Base and VAT add up to the amount.
static void ponerImportes(Row linea) {
    const Decimal precio = linea["vendet_imp_unit"], dto = linea["vendet_dto"].orZero(), iva = linea["fam_articulo_famart_iva"];
    linea.set("vendet_unidad", sinIva(rebajado(precio, dto), iva) * linea["vendet_cant"].number().sign());
    linea.set("vendet_importe", linea["importe"]);
}

/// The price that a customer has by his own price list: one for the article, or a change in percent for its family. False when he has none.
static bool tarifa(long articulo, long familia, const ShopKey &cliente, Decimal &pvp, Decimal &dto) {
    bool del_articulo = false;
    Decimal valor;
    if (sqlca.select("SELECT art_pk <=> ?, tari_pvp FROM tarifas WHERE cli_pk = ? AND cli_alm = ?"
                     " AND tari_pvp IS NOT NULL AND (art_pk = ? OR (art_pk = 0 OR art_pk IS NULL) AND famart_pk = ?)"
                     " ORDER BY 1 DESC, tari_pk LIMIT 1",
                     articulo, cliente.pk, cliente.alm, articulo, familia).into(del_articulo, valor) != SqlDone) return false;
    if (del_articulo) pvp = valor;
    else if (valor > 0) pvp *= 1 + valor / 100;
    else dto = -valor;
    return true;
}

/// The price of a gift waits in the line until it is one no longer.
static void regalar(Row linea) { linea.set("pvpviejo", linea["vendet_imp_unit"]).set("vendet_imp_unit", 0); }

bool nvo_calclinea::calculo_old(Row linea, const str_venta &cabecera) {
    if (!calculo(linea, cabecera, Precios::DelArticulo)) return false;
    linea.set("vendet_unidad", linea["vendet_unidad"].number().abs());
    return true;
}

bool nvo_calclinea::calculo(Row linea, const str_venta &cabecera, Precios precios) {
    const long articulo = linea["art_pk"].toLong();
    long familia = 0;
    Decimal pvp, iva, recargo, del_codigo;
    if (sqlca.select("SELECT famart_pk, ifnull(articulos.art_pvp, 0), famart_iva, famart_recargo, cod_precio"
                     " FROM articulos JOIN fam_articulo USING (famart_pk)"
                     " LEFT JOIN cod_barras ON cod_pk = ? AND cod_barras.art_pk = articulos.art_pk WHERE articulos.art_pk = ?",
                     linea["cod_pk"], articulo).into(familia, pvp, iva, recargo, del_codigo) != SqlDone) return false;

    if (cabecera.corregida && !linea["vendet_iva"].isNull()) iva = linea["vendet_iva"];
    if (cabecera.corregida && linea["vendet_requiv"] > 0) recargo = linea["vendet_requiv"];

    // On a touch screen's ticket only those lines carry the surcharge that the counter had sold with it
    const bool con_recargo = cabecera.tactil ? linea["tiene_recargo"] == 1 : cabecera.recargo;
    linea.set("fam_articulo_famart_iva", iva).set("vendet_iva", iva).set("fam_articulo_famart_recargo", recargo)
        .set("tiene_recargo", con_recargo).set("vendet_requiv", con_recargo ? recargo : Decimal(0));
    if (linea["modificado_manualmente"] != 1) {
        const bool regalada = linea["vendet_imp_unit"] == 0 && linea["pvpviejo"] > 0;
        Decimal dto;
        const auto con_tarifa = [&] {
            return precios == Precios::DelCliente && on(VARIAS_TARIFAS) && on(PRECIOS_POR_CLIENTE)
                && tarifa(articulo, familia, cabecera.cliente, pvp, dto);
        };
        const bool sin_dto = articulo >= numberOf(SIN_DESCUENTO_DESDE) && articulo <= numberOf(SIN_DESCUENTO_HASTA);
        if (!del_codigo.isNull()) pvp = del_codigo;
        else if (!con_tarifa() && !sin_dto) dto = getdto(articulo, cabecera.cliente);
        linea.set("vendet_imp_unit", pvp).set("vendet_dto", dto);
        if (regalada) regalar(linea);
    }
    ponerImportes(linea);
    return true;
}

void nvo_calclinea::regalo(Row linea) {
    if (linea["vendet_imp_unit"] == 0) linea.set("vendet_imp_unit", linea["pvpviejo"].orZero()).set("pvpviejo", null);
    else regalar(linea);
    ponerImportes(linea);
}

Decimal nvo_calclinea::getdto(long pl_art_pk, const ShopKey &cliente) {
    Decimal dto, margen;
    sqlca.select("SELECT greatest(ifnull(art_dto, 0), ifnull(famart_dto, 0), ifnull((SELECT tcli_dto FROM clientes"
                 " JOIN tipo_cliente USING (tcli_pk)"
                 " WHERE cli_pk = ? AND cli_alm = ?), 0)), art_margen FROM articulos JOIN fam_articulo USING (famart_pk)"
                 " WHERE art_pk = ?", cliente.pk, cliente.alm, pl_art_pk).into(dto, margen);
    return f_admitido(dto, margen);
}

Decimal nvo_calclinea::f_admitido(const Decimal &dto, const Decimal &margen) {
    if (!on(REGLAS_DE_MARGEN)) return dto;
    if (margen < 1 || dto < 1) return 0;
    const Decimal limite = (100 / (100 + margen) * 100).round(2);                // the article's cost, in percent of its price
    return dto > limite ? limite : dto;
}

void nvo_calclinea::suma(const DataStore &lineas, str_venta &cabecera) {
    if (!cabecera.consultada()) {
        cabecera.total = lineas.value("total_con_iva").orZero();
        if (!on(DESCUENTO_GLOBAL) && !cabecera.apartada()) {     // a reserved sale keeps the discount that was agreed
            cabecera.descuento = lineas.value("total_descuentos").orZero();
            cabecera.dto_en_lineas = true;
        }
        cabecera.devolucion = 0;
    }
    const Decimal a_pagar = cabecera.dto_en_lineas ? cabecera.total : f_a_pagar(cabecera.total, cabecera.descuento);
    if (!cabecera.consultada()) cabecera.saldado = smaller(cabecera.deuda, larger(-a_pagar, 0));
    const Decimal entregado = cabecera.pago + cabecera.vale + cabecera.devolucion + cabecera.tarjeta + cabecera.a_cuenta;
    // A stored sale that comes to 0 is a payment for an earlier one, and has no change; neither has what only undoes an invoice
    const bool sin_cambio = cabecera.consultada() && (cabecera.total == 0 || cabecera.en_papel);
    cabecera.cambio = sin_cambio ? Decimal(0) : (entregado - a_pagar - cabecera.saldado).round(2);
}

str_desglose f_desglosar(const DataStore &lineas, const Decimal &descuento) {
    QMap<std::pair<Decimal, Decimal>, str_desglose> por_tipo;
    for (long fila = 1; fila <= lineas.rowCount(); ++fila) {
        if (lineas.item(fila, "ventas_det_estado") == ROTA) continue;            // not charged
        const Decimal importe = lineas.item(fila, "importe").orZero();
        const Decimal iva = lineas.item(fila, "vendet_iva").orZero();
        const Decimal requiv = lineas.item(fila, "vendet_requiv").orZero();
        str_desglose &tipo = por_tipo[{iva, requiv}];
        tipo.iva = iva;
        tipo.requiv = requiv;
        tipo.importe += importe;
        tipo.vendido += larger(importe, 0);
    }
    QList<str_desglose> tipos = por_tipo.values();
    f_desglosar(tipos, lineas.value("total_con_iva").orZero(), descuento);
    return f_total(tipos);
}
