#include "zoqmultialmacen/exchange/tablas.h"

static constexpr auto SUBE = str_tabla::SUBE, BAJA = str_tabla::BAJA;

// What needs more than a line in the table at the end.

/// What the centre has corrected in this shop's stock comes as a difference, since the shop goes on selling. It is written down here too,
/// so that it counts once; what is corrected from now on comes the next time.
static const str_particular correcciones {.cuales = "talla_alm = :aqui AND hist_acceso < :inicio", .salvo = "true", .stock = true,
    .alli = {"UPDATE tallas JOIN (SELECT talla_pk, talla_alm, sum(hist_despues - hist_antes) AS diferencia FROM historico_inv WHERE :estas"
             " GROUP BY talla_pk, talla_alm) AS corregido USING (talla_pk, talla_alm) SET talla_stock = talla_stock + diferencia"}};

static const str_particular tallas_que_llegan {.cuales = "talla_alm = :aqui", .como = {{"talla_stock",
        "talla_stock - ifnull((SELECT sum(hist_despues - hist_antes) FROM historico_inv WHERE historico_inv.talla_pk = tallas.talla_pk"
        " AND historico_inv.talla_alm = tallas.talla_alm AND hist_acceso >= :inicio), 0)"}},
    .conserva = {"talla_stock"}, .stock = true};

/// A shop that has lost something takes the centre's stock, less what it has sold since: the sales that the centre doesn't know.
static const str_particular tallas_perdidas {.cuales = tallas_que_llegan.cuales, .siempre = "true", .como = tallas_que_llegan.como,
                                             .perdidas = true, .stock = true,
    .alli = {"UPDATE tallas SET talla_stock = talla_stock - (SELECT ifnull(sum(vendet_cant), 0) FROM ventas_det"
             " WHERE ventas_det.talla_pk = tallas.talla_pk AND ventas_det.talla_alm = tallas.talla_alm AND venca_alm = :aqui"
             " AND ven_pk2 IS NULL AND :nuevas) WHERE :estas"}};

/// Each side exports to accounting, and then gives an account to who has none. No other change makes that one travel, and an empty one
/// never takes its place: he would get a second account.
static std::vector<std::pair<QString, QString>> conSuCuenta(const QString &cuenta) {
    return {{cuenta, QString("if(ifnull(VALUES(%1), '') = '', %1, VALUES(%1))").arg(cuenta)}};
}
static const str_particular clientes {.cuales = "cli_alm = :aqui", .mezcla = conSuCuenta("cli_cuenta"), .gana_ultimo = true};

/// Both sides invoice what shops have sold, and export it to accounting, but neither what the other one has done already. An assignment
/// sees what those before it have written, so fracab_alm is the last one that asks for itself.
static QStringList documento() { return {"fracab_pk", "emp_pk", "forpa_pk", "pag_term_pk", "fracab_alm"}; }
static std::vector<std::pair<QString, QString>> mezclaDeVentas(const QString &llega) {
    std::vector<std::pair<QString, QString>> mezcla {
        {"venca_sinc_conta", "if(venca_sinc_conta IS NULL"
                             " OR (venca_acceso < VALUES(venca_acceso) AND VALUES(venca_sinc_conta) IS NOT NULL),"
                             " VALUES(venca_sinc_conta), venca_sinc_conta)"}};
    for (const QString &columna : documento()) mezcla.push_back({columna, QString("if(%1, VALUES(%2), %2)").arg(llega, columna)});
    return mezcla;
}
static const str_particular ventas {.cuales = "venca_alm = :aqui", .lineas = "ventas_det", .cuales_lineas = "venca_alm = :aqui",
                                    .lote = 100, .mezcla = mezclaDeVentas("ifnull(nullif(fracab_alm, 0), venca_alm) = venca_alm")};
/// A document of the centre comes to a sale that has none of the shop's, and goes when the centre has deleted it.
static const str_particular ventas_con_documento {.cuales = "venca_alm = :aqui",
    .mezcla = mezclaDeVentas("if(ifnull(VALUES(fracab_alm), venca_alm) <> venca_alm, ifnull(fracab_alm, 0),"
                             " ifnull(nullif(fracab_alm, 0), venca_alm))"
                             " <> venca_alm"),
    .solo = documento() << "venca_sinc_conta"};
static const str_particular ventas_perdidas {.cuales = "venca_alm = :aqui", .lineas = "ventas_det", .cuales_lineas = "venca_alm = :aqui",
                                             .lote = 100, .gana_ultimo = true, .perdidas = true};

/// Labels are needed where the price is new, until they have been printed here.
static const str_particular articulos {.como = {{"art_modificado", "1"}}, .nunca = {"art_stock_actual"},
                                       .conserva = {"art_stock_min", "art_stock_max"},
    .mezcla = {{"art_modificado", "if(art_pvp <> VALUES(art_pvp), 1, art_modificado)"}}};

static const QString rango = QString::number(NUMEROS_PROPIOS);
static const QString propios(const QString &clave) { return clave + " BETWEEN :aqui * " + rango + " AND (:aqui + 1) * " + rango + " - 1"; }

/// A shop gives its customers prices, too, and may have price lists of its own. What the centre has taken away goes.
static const str_particular tarifas {.sobran = "cli_pk > 0 AND NOT " + propios("tari_pk"), .gana_ultimo = true,
                                     .lo_mismo = {"cli_pk", "cli_alm", "titar_pk", "art_pk", "famart_pk"}};

/// Each may be large.
static const str_particular fotos {.lote = 1, .gana_ultimo = true, .lo_mismo = {"art_pk"}};

/// A shop orders what no supplier has brought yet, and then makes its row of pro_articulo itself. The centre needs it to know the article.
static const QStringList existencias {"proa_stock", "proa_rotura", "proa_defecto"};
static const str_particular articulos_pedidos {.cuales = propios("proa_pk") + " AND proa_pk IN (SELECT proa_pk FROM pedidos_det"
                                                         " JOIN pedidos_cab USING (pecab_pk, pecab_alm)"
                                                         " WHERE pecab_alm = :aqui AND pedidos_cab.estped_pk IN (2, 10))",
                                               .siempre = "true", .como = {{"proa_acceso", "now()"}}, .nunca = existencias,
                                               .salvo = "true"};
/// Where the centre has a row of that article the order's lines get it, and the shop's isn't needed. Transfers have one of their own.
static const QStringList sus_articulos {
    "UPDATE pedidos_det JOIN pro_articulo AS suyo USING (proa_pk) SET pedidos_det.proa_pk = (SELECT min(otro.proa_pk)"
    " FROM pro_articulo AS otro WHERE otro.art_pk = suyo.art_pk AND (otro.pro_pk <=> 0) = (suyo.pro_pk <=> 0)), pedet_acceso = pedet_acceso"
    " WHERE :estas AND suyo." + propios("proa_pk"),
    "DELETE suyo FROM pro_articulo AS suyo JOIN pro_articulo AS otro ON otro.art_pk = suyo.art_pk AND otro.proa_pk < suyo.proa_pk"
    " AND (otro.pro_pk <=> 0) = (suyo.pro_pk <=> 0)"
    " WHERE suyo." + propios("proa_pk") + " AND suyo.proa_stock = 0"
    " AND NOT EXISTS (SELECT * FROM pedidos_det WHERE pedidos_det.proa_pk = suyo.proa_pk)"};

/// Orders go by their state, whatever their time: sent to the centre (2, there 9, then 8 here) or to another shop (10, then 12 here). One
/// that somebody over there has begun to deal with stays as it is. A size may have another number in the shop that gets the goods, or be
/// missing there. Each side enters its suppliers' invoices for itself.
static const QString las_dos_tallas = "pedidos_det JOIN tallas AS suya ON suya.talla_pk = pedidos_det.talla_pk AND suya.talla_alm ="
                                      " pecab_alm %1 JOIN tallas AS alla ON alla.talla_alm = pedidos_det.talla_alm AND alla.art_pk ="
                                      " suya.art_pk AND alla.tipta_pk <=> suya.tipta_pk"
                                      " AND alla.color_pk <=> suya.color_pk";
static const str_particular pedidos_que_salen {.cuales = "pecab_alm = :aqui AND estped_pk IN (2, 10)", .siempre = "true",
                                               .lineas = "pedidos_det", .lote = 20,
    .como = {{"estped_pk", "if(estped_pk = 2, 9, estped_pk)"}, {"pecab_acceso", "now()"}, {"pedet_acceso", "now()"}},
    .nunca = {"frp_pk"},
    .salvo = "estped_pk <> 9",
    .alli = {"INSERT IGNORE INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk)"
             " SELECT DISTINCT suya.talla_pk, pedidos_det.talla_alm, suya.art_pk, suya.tipta_pk, suya.color_pk"
             " FROM " + las_dos_tallas.arg("LEFT") +
             " WHERE :estas AND alla.talla_pk IS NULL AND pedidos_det.talla_alm IS NOT NULL",
             "UPDATE " + las_dos_tallas.arg("") + " SET pedidos_det.talla_pk = alla.talla_pk, pedet_acceso = pedet_acceso WHERE :estas",
             sus_articulos[0], sus_articulos[1]},
    .aqui = {"UPDATE pedidos_det SET estped_pk = if(estped_pk = 2, 8, 12), pedet_acceso = pedet_acceso"
             " WHERE :estas AND estped_pk IN (2, 10)",
             "UPDATE pedidos_cab SET estped_pk = if(estped_pk = 2, 8, 12), pecab_acceso = pecab_acceso"
             " WHERE :estas AND estped_pk IN (2, 10)"}};

/// What is on its way to this shop (2 and 10, here 11, then 12 there), or won't come (5). What has been received already isn't opened
/// again.
static const QString sus_lineas = "SELECT * FROM pedidos_det"
                                  " WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm";
static const str_particular pedidos_que_llegan {
    .cuales = "estped_pk IN (2, 5, 10) AND EXISTS (" + sus_lineas
    + " AND pedidos_det.estped_pk IN (2, 5, 10) AND ifnull(talla_alm, pedidos_det.pecab_alm) = :aqui)",
    .siempre = "estped_pk <> 5", .lineas = "pedidos_det", .cuales_lineas = "ifnull(talla_alm, pecab_alm) = :aqui", .lote = 20,
    .como = {{"estped_pk", "if(estped_pk IN (2, 10), 11, estped_pk)"}}, .nunca = {"frp_pk"},
    .salvo = "estped_pk IN (3, 4)",
    .aqui = {"UPDATE pedidos_det SET estped_pk = 12, pedet_acceso = pedet_acceso"
             " WHERE :estas AND estped_pk IN (2, 10) AND ifnull(talla_alm, pecab_alm) = :aqui",
             "UPDATE pedidos_cab SET estped_pk = 12, pecab_acceso = pecab_acceso WHERE :estas AND estped_pk IN (2, 10)"
             " AND NOT EXISTS (" + sus_lineas + " AND pedidos_det.estped_pk IN (2, 10))"}};

/// Its own orders as they are now: at the centre (there 9, here 8), on their way here, or handed over to another shop.
static const str_particular pedidos_perdidos {.cuales = "pecab_alm = :aqui", .lineas = "pedidos_det", .lote = 20, .nunca = {"frp_pk"},
    .salvo = "estped_pk IN (3, 4)", .gana_ultimo = true, .perdidas = true,
    .alli = {"UPDATE pedidos_det SET estped_pk = if(estped_pk = 9, 8, if(ifnull(talla_alm, pecab_alm) = :aqui, 11, 12)),"
             " pedet_acceso = pedet_acceso WHERE :estas AND estped_pk IN (9, 10, 12)",
             "UPDATE pedidos_cab SET estped_pk = (" + QString(sus_lineas).replace("*", "max(estped_pk)") + "), pecab_acceso = pecab_acceso"
             " WHERE :estas AND estped_pk IN (9, 10, 12)"}};

/// Shops buy from the central purchasing alone, at the article's price unless setting CONSERVAR_PRECIO_COMPRA is on.
static const str_particular central_de_compras {.cuales = "pro_central_sn = 1", .siempre = "true", .mezcla = conSuCuenta("pro_cuenta"),
    .alli = {"UPDATE proveedores SET pro_central_sn = 0 WHERE pro_central_sn = 1 AND NOT :estas",
             "UPDATE pro_articulo JOIN proveedores ON pro_central_sn = 1"
             " SET pro_articulo.pro_pk = proveedores.pro_pk, proa_acceso = proa_acceso"
             " WHERE NOT pro_articulo.pro_pk <=> proveedores.pro_pk AND NOT pro_articulo.pro_pk <=> 0",
             "UPDATE pedidos_cab JOIN proveedores ON pro_central_sn = 1"
             " SET pedidos_cab.pro_pk = proveedores.pro_pk, pecab_acceso = pecab_acceso"
             " WHERE NOT pedidos_cab.pro_pk <=> proveedores.pro_pk",
             "UPDATE pro_articulo JOIN articulos USING (art_pk) SET proa_precio = art_precio, proa_acceso = proa_acceso"
             " WHERE NOT proa_precio <=> art_precio AND NOT EXISTS (SELECT * FROM descriptores"
             " WHERE desc_pk = 130 AND desc_alm = :aqui AND desc_codigo = '1')"}};

const std::vector<str_tabla> tablas_intercambio {

    // What the shop has done. Of its size rows the shop knows the stock and the centre everything else.
    {BAJA, "historico_inv", {11824, 11825, 11826}, correcciones},
    {BAJA, "tallas",        {11707, 11726, 11727}, tallas_perdidas},
    {BAJA, "ventas_cab",    {11789, 11790, 11791}, ventas_perdidas},
    {BAJA, "ventas_cab",    {11789, 11790, 11791}, ventas_con_documento},
    {BAJA, "cajas_cab",     {11777, 11778, 11779}, {.cuales = "cajac_alm = :aqui", .salvo = "cajac_horac IS NULL", .gana_ultimo = true,
                                                    .perdidas = true}},
    {BAJA, "caja_det",      {11777, 11778, 11779}, {.cuales = "cajac_alm = :aqui", .gana_ultimo = true, .perdidas = true}},
    {BAJA, "pedidos_cab",   {11858, 11859, 11860}, pedidos_perdidos},
    {SUBE, "clientes",      {11671, 11670, 11669}, clientes},
    {SUBE, "tallas",        {11674, 11672, 11673}, {.cuales = "talla_alm = :aqui",
                                                    .conserva = {"art_pk", "tipta_pk", "color_pk", "talla_activo_sn"}, .stock = true}},
    {SUBE, "ventas_cab",    {11685, 11686, 11687}, ventas},
    {SUBE, "cajas_cab",     {11693, 11691, 11692}, {.cuales = "cajac_alm = :aqui", .lineas = "caja_det", .lote = 20}},
    {SUBE, "pro_articulo",  {14214, 14215, 14216}, articulos_pedidos},
    {SUBE, "pedidos_cab",   {11694, 11695, 11696}, pedidos_que_salen},

    // What the centre keeps for all shops. An article comes when all that it needs is there.
    {BAJA, "cargo",         {11702, 11716, 11717}, {.sobran = "true"}},
    {BAJA, "fam_articulo",  {11704, 11720, 11721}},
    {BAJA, "tipo_talla",    {11709, 11730, 11731}},
    {BAJA, "color",         {11737, 11737, 11738}},
    {BAJA, "temporada",     {11833, 11834, 11835}},
    {BAJA, "pro_articulo",  {11743, 11744, 11745}, {.nunca = existencias}},
    {BAJA, "escandallo",    {14202, 14203, 14204}, {.sobran = "true"}},
    {BAJA, "articulos",     {11701, 11714, 11715}, articulos},
    {BAJA, "cod_barras",    {14205, 14206, 14207}, {.sobran = "true"}},
    {BAJA, "tallas",        {11707, 11726, 11727}, tallas_que_llegan},
    {BAJA, "fot_foto",      {11705, 11722, 11723}, fotos},
    {BAJA, "tipo_cliente",  {14208, 14209, 14210}, {.sobran = "true"}},
    {BAJA, "forma_pago",    {14211, 14212, 14213}, {.sobran = "true"}},
    {BAJA, "clientes",      {11703, 11718, 11719}, clientes},
    {BAJA, "tarifas",       {11708, 11728, 11729}, tarifas},
    {BAJA, "perfiles",      {11706, 11724, 11725}, {.lineas = "perm_perf", .lote = 20}},
    {BAJA, "usuarios",      {11710, 11732, 11733}, {.lineas = "usa_usuario_almacen", .lote = 100}},
    {BAJA, "almacenes",     {11700, 11712, 11713}, {.nunca = {"alm_ult_actualiz", "alm_actualizando_sn", "alm_parc_actualiz"}}},
    // The shop numbers its own invoices, from 1
    {BAJA, "empresa",       {11759, 11760, 11761}, {.lineas = "emp_alm", .como = {{"emp_fact_num", "1"}, {"emp_abo_num", "1"}},
                                                    .conserva = {"emp_fact_num", "emp_abo_num"}}},
    {BAJA, "dp_dirpostal",  {11762, 11763, 11764}},
    {BAJA, "cajas",         {11777, 11778, 11779}},
    {BAJA, "idi_idioma",    {11765, 11766, 11767}},
    {BAJA, "multileng",     {11780, 11781, 11782}},
    {BAJA, "pag_terminos",  {11786, 11787, 11788}, {.lineas = "pag_condiciones", .lote = 100}},
    {BAJA, "pais",          {11795, 11796, 11797}},
    {BAJA, "provincia",     {11829, 11830, 11831}},

    // What the centre has done for this shop.
    {BAJA, "fra_cab",       {11792, 11793, 11794}, {.cuales = "fracab_alm = :aqui", .lineas = "fra_det",
                                                    .cuales_lineas = "fracab_alm = :aqui", .lote = 100}},
    {BAJA, "pedidos_cab",   {11858, 11859, 11860}, pedidos_que_llegan},
    {BAJA, "proveedores",   {11740, 11741, 11742}, central_de_compras},
};
