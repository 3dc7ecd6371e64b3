#include "zoqmultialmacen/exchange/tablas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultialmacen/exchange/tablas_pedidos.h"

static constexpr auto SUBE = str_tabla::SUBE, BAJA = str_tabla::BAJA;

// Tables of the exchange that need more than a line in the list at the end.

const QString ticket_impagado = "tipov_pk = {devolucion} AND venca_obs = {ticket_impagado}";

/// What this shop itself has written down of a size row since some time: goods that were moved or counted.
static QString anotado(const QString &talla, const QString &desde) {
    return QString(" FROM historico_inv AS suyo WHERE suyo.talla_pk = %1.talla_pk AND suyo.talla_alm = %1.talla_alm"
                   " AND suyo.hist_alm = :aqui AND suyo.hist_acceso > %2").arg(talla, desde);
}
static QString contado(const QString &talla, const QString &desde) {
    return "EXISTS (SELECT *" + anotado(talla, desde) + " AND suyo.hist_mov_sn = 0)";
}

/// What the centre has corrected in this shop's stock. It comes as a difference, since the shop goes on selling, and is written down here
/// too, so that it counts once; what is corrected from now on comes the next time. A shop that goes on from a copy gets old ones again:
/// what it has counted since is right without them.
static const str_particular correcciones {.cuales = "talla_alm = :aqui AND hist_acceso < :inicio", .salvo = "true", .stock = true,
    .alli = {"UPDATE tallas JOIN (SELECT talla_pk, talla_alm, sum(hist_despues - hist_antes) AS diferencia FROM historico_inv WHERE :estas"
             " AND NOT (EXISTS (SELECT * FROM almacenes WHERE alm_pk = :aqui AND alm_perdidas_sn = 1) AND "
             + contado("historico_inv", "historico_inv.hist_acceso") + ")"
             " GROUP BY talla_pk, talla_alm) AS corregido USING (talla_pk, talla_alm) SET talla_stock = talla_stock + diferencia"}};

static const QString stock_sin_correcciones =
    "talla_stock - ifnull((SELECT sum(hist_despues - hist_antes) FROM historico_inv WHERE historico_inv.talla_pk = tallas.talla_pk"
    " AND historico_inv.talla_alm = tallas.talla_alm AND hist_acceso >= :inicio), 0)";
static const str_particular tallas_que_llegan {.cuales = "talla_alm = :aqui", .como = {{"talla_stock", stock_sin_correcciones}},
                                               .nunca = {"talla_vendido", "talla_leida"}, .conserva = {"talla_stock"},
                                               .stock = true};

/// All that this shop has ever sold of a size. Payments for a reserved sale repeat its goods, and those of an unpaid ticket never left.
static const QString vendido =
    "(SELECT ifnull(sum(vendet_cant), 0) FROM ventas_det WHERE ventas_det.talla_pk = tallas.talla_pk"
    " AND ventas_det.talla_alm = tallas.talla_alm AND venca_alm = :aqui AND ven_pk2 IS NULL"
    " AND NOT (tdet_pk = {rota} AND EXISTS (SELECT * FROM ventas_cab WHERE ventas_cab.ven_pk = ventas_det.ven_pk"
    " AND ventas_cab.venca_alm = ventas_det.venca_alm AND " + ticket_impagado + ")))";

/// Goods that come bring a size back into use; one that the centre has taken out of use while there was some stays so. A row without size
/// and colour is in use while something lies in it, and an empty one that either side has retired stays out of use.
static const QString en_uso = "if(tipta_pk IS NULL AND color_pk IS NULL,"
                              " if(VALUES(talla_stock) <> 0, 1, least(talla_activo_sn, VALUES(talla_activo_sn))),"
                              " if(talla_stock <= 0 AND VALUES(talla_stock) > 0, 1, talla_activo_sn))";

/// Size rows on their way up, with what had been sold of them at that moment, and when they had changed last. What the centre has corrected
/// meanwhile isn't in them yet.
static const str_particular tallas_que_suben {.cuales = "talla_alm = :aqui",
    .como = {{"talla_vendido", vendido}, {"talla_leida", hora("talla_acceso")}},
    .conserva = {"art_pk", "tipta_pk", "color_pk"},
    .mezcla = {{"talla_activo_sn", en_uso}}, .stock = true,
    .alli = {"UPDATE tallas JOIN (SELECT talla_pk, talla_alm, sum(hist_despues - hist_antes) AS diferencia FROM historico_inv"
             " WHERE :estas AND hist_acceso >= :inicio GROUP BY talla_pk, talla_alm) AS corregido USING (talla_pk, talla_alm)"
             " SET talla_stock = talla_stock + diferencia, talla_acceso = talla_acceso"}};

/// Stock and what has been sold change together, so their sum tells a shop that has lost something what there is: it has its sales back
/// by now, and takes off all of them, whether the centre had heard of their goods or not. Other movements are in the history; those that
/// are later than what the centre has read aren't in its stock yet. What has been counted since then is right as it is.
static const str_particular tallas_perdidas {.cuales = tallas_que_llegan.cuales, .siempre = "true",
    .como = {{"talla_vendido", stock_sin_correcciones + " + ifnull(talla_vendido, " + vendido + ")"},
             {"talla_leida", hora("ifnull(talla_leida, talla_acceso)")}},
    .conserva = {"talla_stock"}, .perdidas = true, .stock = true,
    .alli = {"UPDATE tallas SET talla_stock = if(" + contado("tallas", "talla_leida") + ", talla_stock, talla_vendido - " + vendido
             + " + ifnull((SELECT sum(hist_despues - hist_antes)" + anotado("tallas", "talla_leida") + "), 0)),"
             " talla_vendido = NULL, talla_leida = NULL WHERE :estas"}};

/// The account of a customer or supplier. Each side exports to accounting, and then opens accounts where they are missing. An empty one
/// never takes the place of one that is there: there would be a second one.
static std::vector<std::pair<QString, QString>> conSuCuenta(const QString &cuenta) {
    return {{cuenta, QString("if(ifnull(VALUES(%1), '') = '', %1, VALUES(%1))").arg(cuenta)}};
}
static const str_particular clientes {.cuales = "cli_alm = :aqui", .mezcla = conSuCuenta("cli_cuenta"), .gana_ultimo = true};
/// To open an account is no change of the customer, so it travels by itself, to who has none there. It brings no time along, or what the
/// other side has changed meanwhile would look like the older one.
static const str_particular cuentas {.cuales = "cli_alm = :aqui AND cli_cuenta > ''", .siempre = "true",
                                     .como = {{"cli_acceso", "date '2000-01-01'"}}, .salvo = "cli_cuenta > ''", .solo = {"cli_cuenta"}};

/// Both sides invoice what shops have sold, and export it to accounting, but neither what the other one has done already. An assignment
/// sees what those before it have written, so fracab_alm is the last one that asks for itself.
static QStringList documento() { return {"fracab_pk", "emp_pk", "forpa_pk", "pag_term_pk", "fracab_alm"}; }
static std::vector<std::pair<QString, QString>> siLlega(const QString &condicion, const QStringList &columnas = documento()) {
    std::vector<std::pair<QString, QString>> mezcla;
    for (const QString &columna : columnas) mezcla.push_back({columna, QString("if(%1, VALUES(%2), %2)").arg(condicion, columna)});
    return mezcla;
}
static std::vector<std::pair<QString, QString>> conContabilidad(std::vector<std::pair<QString, QString>> mezcla) {
    mezcla.insert(mezcla.begin(), {"venca_sinc_conta", "if(venca_sinc_conta IS NULL"
                                   " OR (venca_acceso < VALUES(venca_acceso) AND VALUES(venca_sinc_conta) IS NOT NULL),"
                                   " VALUES(venca_sinc_conta), venca_sinc_conta)"});
    return mezcla;
}
/// What the centre has invoiced belongs to the customer whom it has given the sale for that.
static const str_particular ventas {.cuales = "venca_alm = :aqui", .lineas = {"ventas_det", "caja_det"},
                                    .cuales_lineas = "venca_alm = :aqui", .lote = 100,
    .mezcla = conContabilidad(siLlega("ifnull(nullif(fracab_alm, 0), venca_alm) = venca_alm",
                                      QStringList {"cli_pk", "cli_alm"} + documento()))};
/// A document of the centre comes to a sale that has none of the shop's, and goes when the centre has deleted it.
static const str_particular ventas_con_documento {.cuales = "venca_alm = :aqui",
    .mezcla = conContabilidad(siLlega("if(ifnull(VALUES(fracab_alm), venca_alm) <> venca_alm, ifnull(fracab_alm, 0),"
                                      " ifnull(nullif(fracab_alm, 0), venca_alm)) <> venca_alm")),
    .solo = documento() << "venca_sinc_conta"};
/// The shop's own documents are lost, but for those that its copy has. The numbers of the others come below 0, for f_documentar(), and so
/// does every return: it may have paid what was owed. One that is below 0 here already, since an exchange broke off, takes the number by
/// which the centre knows the document now: later payments name that.
static const str_particular ventas_perdidas {.cuales = "venca_alm = :aqui", .lineas = {"ventas_det"}, .cuales_lineas = "venca_alm = :aqui",
                                             .lote = 100,
    .como = {{"fracab_pk", "CASE WHEN ifnull(nullif(fracab_alm, 0), venca_alm) <> venca_alm THEN fracab_pk"
                           " WHEN fracab_pk > 0 THEN -fracab_pk WHEN tipov_pk = {devolucion} THEN -2147483647 ELSE fracab_pk END"}},
    .mezcla = siLlega("fracab_alm IS NULL OR (fracab_pk < 0 AND VALUES(fracab_pk) < 0)"), .gana_ultimo = true, .perdidas = true,
    .documentos = true};

/// Sessions of the register that have ended, or not yet, with what belongs to no sale: how much there was.
static str_particular sesiones(const QString &cierre) {
    return {.cuales = "cajac_alm = :aqui AND cajac_horac " + cierre, .lineas = {"caja_det"},
            .cuales_lineas = "cajac_alm = :aqui AND ven_pk IS NULL", .lote = 20};
}
/// One that is open never takes a closing back.
static str_particular sesiones_abiertas() {
    str_particular p = sesiones("IS NULL");
    p.salvo = "cajac_horac IS NOT NULL";
    return p;
}
/// A shop that lacks the closing takes it as it is. What it has sold into that session since has left it before, in f_separar_sesiones().
static str_particular sesiones_perdidas() {
    str_particular p = sesiones("IS NOT NULL");
    p.perdidas = true;
    return p;
}
/// A sale has one line in the register: the one that has come, or one that is later.
static const str_particular apuntes_perdidos {.cuales = "cajac_alm = :aqui", .gana_ultimo = true, .perdidas = true,
    .alli = {"DELETE anterior FROM caja_det AS anterior JOIN (SELECT ven_pk, venca_alm, max(cajad_pk) AS ultimo, max(cajac_pk) AS sesion"
             " FROM caja_det WHERE :estas AND ven_pk > 0 GROUP BY ven_pk, venca_alm) AS llega USING (ven_pk, venca_alm)"
             " WHERE cajad_pk < ultimo OR (cajad_pk = ultimo AND cajac_pk <> sesion)"}};

/// A new price needs new labels, until they have been printed here. So do the sizes of another family.
static const str_particular articulos {.como = {{"art_modificado", "1"}}, .nunca = {"art_stock_actual"},
                                       .conserva = {"art_stock_min", "art_stock_max"},
    .mezcla = {{"art_modificado", "if(art_pvp <> VALUES(art_pvp) OR ifnull(art_pvp2, art_pvp) <> ifnull(VALUES(art_pvp2), VALUES(art_pvp))"
                                  " OR (famart_pk <> VALUES(famart_pk) AND EXISTS (SELECT * FROM tallas"
                                  " WHERE tallas.art_pk = articulos.art_pk AND tipta_pk > 0)), 1, art_modificado)"}}};

/// Goods that the centre has ordered for this shop are priced here, when they come. The centre takes price and cost where it has none. What
/// the centre itself has sent, or another shop, has no cost of its own: its price was the centre's.
static str_particular preciosDeLoRecibido() {
    const QString coste = costeDeCompra("pecab_alm <> :aqui");
    const QString sin_precio = "if(art_pvp IS NULL, %1, %2)";    // the price itself comes behind what asks for it
    return {.cuales = "art_pvp IS NOT NULL AND " + coste + " > 0", .lote = 5000,            // the centre knows most of them
        .como = {{"art_preciomedio", coste}, {"art_acceso", "now()"}},           // news for the other shops
        .mezcla = {{"art_pvp2", sin_precio.arg("if(art_dto > 0, round(VALUES(art_pvp) * (1 - art_dto / 100), 3), NULL)", "art_pvp2")},
                   {"art_precio", sin_precio.arg("VALUES(art_precio)", "art_precio")},
                   {"art_pvp", "ifnull(art_pvp, VALUES(art_pvp))"},
                   {"art_preciomedio", "if(art_preciomedio > 0, art_preciomedio, VALUES(art_preciomedio))"},
                   {"art_margen", MARGEN_DE_ARTICULO}},
        .salvo = "art_pvp IS NOT NULL AND art_preciomedio > 0",
        .solo = {"art_precio", "art_pvp", "art_pvp2", "art_preciomedio", "art_margen"}};
}

/// What articles cost, now that the centre has heard what came here of its orders.
static const str_particular costes {.cuales = "art_acceso >= :inicio", .solo = {"art_preciomedio", "art_margen"}};

/// A shop gives its customers prices, too, and may have price lists of its own. What the centre has taken away goes.
static const str_particular tarifas {.sobran = "cli_pk > 0 AND NOT " + propios("tari_pk"), .gana_ultimo = true,
                                     .lo_mismo = {"cli_pk", "cli_alm", "titar_pk", "art_pk", "famart_pk"}};

/// One photo at a time, as each may be large.
static const str_particular fotos {.lote = 1, .gana_ultimo = true, .lo_mismo = {"art_pk"}};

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
             " WHERE desc_pk = " + QString::number(CONSERVAR_PRECIO_COMPRA) + " AND desc_alm = :aqui AND desc_codigo = '1')"}};

const std::vector<str_tabla> tablas_intercambio {

    // What the shop has done. Of its size rows the shop knows the stock and the centre everything else.
    {BAJA, "cajas_cab",     {11777, 11778, 11779}, sesiones_perdidas()},
    {BAJA, "cajas_cab",     {11777, 11778, 11779}, {.cuales = "cajac_alm = :aqui AND cajac_horac IS NULL", .salvo = "true",
                                                    .perdidas = true}},
    {BAJA, "caja_det",      {11777, 11778, 11779}, apuntes_perdidos},
    {BAJA, "historico_inv", {11824, 11825, 11826}, correcciones},
    {BAJA, "ventas_cab",    {11789, 11790, 11791}, ventas_perdidas},
    {BAJA, "tallas",        {11707, 11726, 11727}, tallas_perdidas},
    {BAJA, "ventas_cab",    {11789, 11790, 11791}, ventas_con_documento},
    {BAJA, "pedidos_cab",   {11858, 11859, 11860}, pedidosPerdidos()},
    {SUBE, "clientes",      {11671, 11670, 11669}, clientes},
    {SUBE, "clientes",      {11671, 11670, 11669}, cuentas},
    {SUBE, "tallas",        {11674, 11672, 11673}, tallas_que_suben},
    // A sale finds its session there, and takes its line of it along, whenever the connection breaks
    {SUBE, "cajas_cab",     {11693, 11691, 11692}, sesiones("IS NOT NULL")},
    {SUBE, "cajas_cab",     {11693, 11691, 11692}, sesiones_abiertas()},
    {SUBE, "ventas_cab",    {11685, 11686, 11687}, ventas},
    {SUBE, "pro_articulo",  {14214, 14215, 14216}, articulosPedidos()},
    {SUBE, "pedidos_cab",   {11694, 11695, 11696}, pedidosQueSalen()},
    {SUBE, "articulos",     {14214, 14215, 14216}, preciosDeLoRecibido()},

    // What the centre keeps for all shops. An article comes when all that it needs is there.
    {BAJA, "cargo",         {11702, 11716, 11717}, {.sobran = "true"}},
    {BAJA, "fam_articulo",  {11704, 11720, 11721}},
    {BAJA, "tipo_talla",    {11709, 11730, 11731}},
    {BAJA, "color",         {11737, 11737, 11738}},
    {BAJA, "temporada",     {11833, 11834, 11835}},
    {BAJA, "pro_articulo",  {11743, 11744, 11745}, {.nunca = existencias()}},
    {BAJA, "escandallo",    {14202, 14203, 14204}, {.sobran = "true"}},
    {BAJA, "articulos",     {11701, 11714, 11715}, articulos},
    {BAJA, "cod_barras",    {14205, 14206, 14207}, {.sobran = "true"}},
    {BAJA, "tallas",        {11707, 11726, 11727}, tallas_que_llegan},
    {BAJA, "fot_foto",      {11705, 11722, 11723}, fotos},
    {BAJA, "tipo_cliente",  {14208, 14209, 14210}, {.sobran = "true"}},
    {BAJA, "forma_pago",    {14211, 14212, 14213}, {.sobran = "true"}},
    {BAJA, "clientes",      {11703, 11718, 11719}, clientes},
    {BAJA, "clientes",      {11703, 11718, 11719}, cuentas},
    {BAJA, "tarifas",       {11708, 11728, 11729}, tarifas},
    {BAJA, "perfiles",      {11706, 11724, 11725}, {.siempre = ":gente", .lineas = {"perm_perf"}, .lote = 20,
                                                    .salvo = "perf_pk IN (SELECT perf_pk FROM usuarios WHERE usu_pk IN :encargados)"}},
    {BAJA, "usuarios",      {11710, 11732, 11733}, {.siempre = ":gente", .lineas = {"usa_usuario_almacen"},
                                                    .sobran = "usu_pk NOT IN :encargados", .retira = "usu_activo = 2", .lote = 100,
                                                    .salvo = "usu_pk IN :encargados"}},
    {BAJA, "almacenes",     {11700, 11712, 11713}, {.nunca = {"alm_ult_actualiz", "alm_actualizando_sn", "alm_parc_actualiz",
                                                              "alm_perdidas_sn", "alm_encargados_sn"}}},
    // The shop numbers its own invoices, from 1. Nothing in a company tells that it has lost its last warehouse.
    {BAJA, "empresa",       {11759, 11760, 11761}, {.siempre = "emp_pk NOT IN (SELECT emp_pk FROM emp_alm)", .lineas = {"emp_alm"},
                                                    .como = {{"emp_fact_num", "1"}, {"emp_abo_num", "1"}},
                                                    .conserva = {"emp_fact_num", "emp_abo_num"}}},
    {BAJA, "dp_dirpostal",  {11762, 11763, 11764}},
    {BAJA, "cajas",         {11777, 11778, 11779}},
    {BAJA, "idi_idioma",    {11765, 11766, 11767}},
    {BAJA, "multileng",     {11780, 11781, 11782}},
    {BAJA, "pag_terminos",  {11786, 11787, 11788}, {.lineas = {"pag_condiciones"}, .lote = 100}},
    {BAJA, "pais",          {11795, 11796, 11797}},
    {BAJA, "provincia",     {11829, 11830, 11831}},

    // What the centre has done for this shop.
    {BAJA, "fra_cab",       {11792, 11793, 11794}, {.cuales = "fracab_alm = :aqui", .lineas = {"fra_det"},
                                                    .cuales_lineas = "fracab_alm = :aqui", .lote = 100}},
    {BAJA, "pedidos_cab",   {11858, 11859, 11860}, pedidosQueLlegan()},
    {SUBE, "pedidos_cab",   {11694, 11695, 11696}, pedidosRecibidos()},
    {BAJA, "articulos",     {11701, 11714, 11715}, costes},
    {BAJA, "proveedores",   {11740, 11741, 11742}, central_de_compras},
};
