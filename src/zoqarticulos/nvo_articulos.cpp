/*
 * Finds articles by any code, and keeps their prices, size rows and supplier rows. The lookups by
 * code all end in buscar, which picks one row by a fixed order of preference. Size rows are
 * identified by key and warehouse together, and f_crear_tallas is where missing ones are made.
 * Supplier rows with pro_pk 0 belong to transfers, so queries for purchases leave them out.
 * Missing keys come back as -1 from most lookups, and new keys are drawn from indices before the
 * row is written.
 */
#include "zoqarticulos/nvo_articulos.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqpedidos/nvo_pedidos.h"

Service<nvo_articulos> gnvo_articulos;

// Condition for the supplier rows of an article: 7 gives "pro_pk = 7", TRASPASOS gives the
// transfer row, and other values accept each row that is not for transfers. The <=> matters there:
// it also lets rows through whose pro_pk is null, which a plain <> would drop.
QString deProveedor(long pl_pro_pk) {
    if (pl_pro_pk > 0) return QString("pro_pk = %1").arg(pl_pro_pk);
    return pl_pro_pk == TRASPASOS ? "pro_pk = 0" : "NOT pro_pk <=> 0";
}

// Average purchase price weighted by the units received, as a subselect that needs a table
// articulos around it. 10 units at 2.00 and 30 at 4.00 give 140 / 40 = 3.50. It is null when
// nothing was received. Transfers are left out twice, by the supplier row and by the header of the
// order, since goods moved between warehouses are not bought again.
QString costeDeCompra(const QString &lineas) {
    // By itself a division keeps so few decimal places that a price made of it may be a cent too low
    return QString("(SELECT cast(sum(pedet_precio * pedet_cant_real) AS decimal(65, 30)) / sum(pedet_cant_real)"
                   " FROM pro_articulo JOIN pedidos_det USING (proa_pk) WHERE pro_articulo.art_pk = articulos.art_pk AND NOT pro_pk <=> 0"
                   " AND pedet_cant_real > 0 AND estped_pk IN (%1, %2, %3) AND %4 AND NOT EXISTS (SELECT * FROM pedidos_cab AS traspaso"
                   " WHERE traspaso.pecab_pk = pedidos_det.pecab_pk AND traspaso.pecab_alm = pedidos_det.pecab_alm"
                   " AND traspaso.pro_pk = 0))").arg(RECIBIDO).arg(EN_PARTE).arg(ENTREGADO).arg(lineas);
}

// Returns one row although joins with sizes and suppliers can give many, so ORDER BY makes the
// choice: active articles first, then the lowest art_pk, the size rows of this warehouse, active
// sizes, the oldest supplier row and sizes in stock. The inner join means that an article without
// a supplier row is not found; f_comprobar_articulos_sin_proveedor fills those in. When there are
// no size rows to use, "AND false" leaves their columns null and keeps the shape of the result.
static str_paso_ventana buscar(Where articulo) {
    if (on(OCULTAR_BAJAS)) articulo.add("articulos.estart_pk = 1");
    QList<Value> valores {gi_almacen};
    const QString select = articulo.in(
        "SELECT articulos.art_pk, estart_pk, articulos.famart_pk, art_desc, art_ref, art_codbar, art_precio, art_pvp, art_pvp2, art_dto,"
        " art_margen, famart_iva, famart_recargo, art_stock_actual, art_stock_min, art_stock_max, pro_pk, proa_ref,"
        " talla_pk, talla_alm, tipta_pk, color_pk, talla_stock"
        " FROM articulos JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk"
        " JOIN pro_articulo ON pro_articulo.art_pk = articulos.art_pk AND NOT pro_pk <=> 0"
        " LEFT JOIN tallas ON tallas.art_pk = articulos.art_pk"
        + QString(porTallas() ? "" : " AND false") +
        " ORDER BY estart_pk <> 1, articulos.art_pk, talla_alm <> ?, talla_activo_sn = 0, proa_pk, talla_stock <= 0, talla_pk LIMIT 1",
        valores);
    str_paso_ventana a;
    // Filled by position: a column added to the SELECT needs its variable at the same place here.
    sqlca.first(select, valores).into(
        a.pk, a.estado, a.famart_pk, a.descripcion, a.referencia, a.cod_bar, a.art_precio, a.pvp, a.art_pvp2, a.art_dto,
        a.art_margen, a.iva, a.recargo, a.art_stock_actual, a.art_stock_min, a.art_stock_max, a.pro_pk, a.modelo,
        a.talla.pk, a.talla.alm, a.tipta_pk, a.color_pk, a.talla_stock);
    return a;
}

// Tries barcode, size label and reference, in this order, first with the code as it was read and
// then in the other lengths in which the same number may be stored.
str_paso_ventana nvo_articulos::f_codigo(const QString &codigo, const Where &filtro) {
    const auto buscado = [&](const QString &texto) {
        str_paso_ventana articulo = f_cod_barras(texto, filtro);
        if (!articulo) articulo = f_etiqueta(texto, filtro);
        return articulo ? articulo : init(texto, filtro);
    };
    const QString leido = codigo.trimmed();
    if (const str_paso_ventana articulo = buscado(leido)) return articulo;
    constexpr int upc = 12, ean = 13, gtin = 14, con_identificador = 16;         // 01 says that a GTIN follows
    const qsizetype largo = leido.size();
    // The same product number may be stored with or without its leading zero: 12 digits are tried
    // with a 0 in front, and 13 that start with 0 are tried without it.
    if (largo == upc) return buscado('0' + leido);
    if (largo == ean && leido.startsWith('0')) return buscado(leido.last(upc));
    // Both cases hold 13 digits behind a zero. The call with these can still go down to 12 digits,
    // and it ends there, because 13 digits never lead to this line again.
    if ((largo == gtin && leido.startsWith('0')) || (largo == con_identificador && leido.startsWith("010")))
        return f_codigo(leido.last(ean), filtro);
    return {};
}

str_paso_ventana nvo_articulos::init(const QString &ps_codigo, const Where &filtro) {
    if (ps_codigo.trimmed().isEmpty()) return {};                // an empty code would find articles without reference
    Where articulo = Where().add("art_ref = ?", ps_codigo).add(filtro);
    // This also drops articles that have no size row at all, which f_cod_barras accepts.
    if (on(VARIOS_ALMACENES)) articulo.add("talla_alm = ?", gi_almacen);
    return buscar(articulo);
}

// The article's own barcode comes first; the further codes in cod_barras are searched when that
// finds nothing and VARIOS_CODIGOS is on.
str_paso_ventana nvo_articulos::f_cod_barras(const QString &ps_cod_barras, const Where &filtro) {
    const QString codigo = ps_cod_barras.trimmed();
    if (codigo.isEmpty()) return {};
    const Where aqui = Where().add("talla_alm = ? OR talla_pk IS NULL", gi_almacen).add(filtro);
    str_paso_ventana hallado = buscar(Where().add("art_codbar = ?", codigo).add(aqui));
    if (hallado || !on(VARIOS_CODIGOS)) return hallado;
    hallado = buscar(Where().add("articulos.art_pk IN (SELECT art_pk FROM cod_barras WHERE cod_barra = ?)", codigo).add(aqui));
    // A further code may carry its own description and price. Where they are missing those of the
    // article count: with cod_precio 9.95 and art_pvp 12.00 the result is 9.95, with cod_precio
    // null it is 12.00.
    sqlca.select("SELECT cod_pk, ifnull(nullif(cod_desc, ''), art_desc), ifnull(cod_precio, art_pvp)"
                 " FROM cod_barras JOIN articulos USING (art_pk) WHERE cod_barra = ? AND art_pk = ? ORDER BY cod_pk LIMIT 1",
                 codigo, hallado.pk).into(hallado.cod_pk, hallado.descripcion, hallado.pvp);
    return hallado;
}

// Wants the exact size and colour in this warehouse. The article comes as text with leading zeros,
// "00345" for 345; text that is not a number becomes 0.
str_paso_ventana nvo_articulos::f_init(long pl_tipta_pk, const QString &ps_codigo, long pl_color_pk, const Where &filtro) {
    return buscar(Where().add("articulos.art_pk = ?", ps_codigo.toInt())
                      .add("tipta_pk = ? AND color_pk = ? AND talla_alm = ?", pl_tipta_pk, pl_color_pk, gi_almacen).add(filtro));
}

// Reads size, article and colour out of the digits of a label. Nine digits are split 2 + 5 + 2, so
// 120034507 is size 12, article 345, colour 7. Thirteen are split 3 + 6 + 3, and the last digit is
// not looked at. Because f_codigo tries barcodes first, a stored barcode of 13 digits is not taken
// for a label.
str_paso_ventana nvo_articulos::f_etiqueta(const QString &ps_codigo, const Where &filtro) {
    const QString codigo = ps_codigo.trimmed();
    if ((codigo.size() != 9 && codigo.size() != 13) || !on(TALLAS)) return {};
    const int talla = codigo.size() == 9 ? 2 : 3;
    const int articulo = codigo.size() == 9 ? 5 : 6;
    str_paso_ventana hallado = f_init(toLong(codigo.first(talla)), codigo.mid(talla, articulo), toLong(codigo.mid(talla + articulo, talla)),
                                      filtro);
    // Tells the caller that the code named a size, so the size in the result was not just the
    // preferred one of buscar.
    hallado.de_talla = bool(hallado);
    return hallado;
}

// Each word must appear somewhere, but not all in the same column: for "camisa 204" the first may
// be in the description and the second in the reference. With sizes the supplier's reference
// counts, too.
Where nvo_articulos::f_palabras(const QString &ps_texto) {
    Where filtro;
    for (const QString &palabra : ps_texto.split(' ', Qt::SkipEmptyParts)) {
        Where con_palabra = Where().add("art_desc LIKE ?", like(palabra)).orAdd("art_ref LIKE ?", like(palabra));
        if (on(TALLAS)) con_palabra.orAdd("articulos.art_pk IN (SELECT art_pk FROM pro_articulo WHERE proa_ref LIKE ?)", like(palabra));
        filtro.add(con_palabra);
    }
    return filtro;
}

// -1 stands for a missing row and for a null column alike.
static long clave(const Value &leida) { return leida.isNull() ? -1 : leida.toLong(); }

long nvo_articulos::f_dame_art_pk(const ShopKey &talla) {
    return clave(sqlca.value("SELECT art_pk FROM tallas WHERE talla_pk = ? AND talla_alm = ?", talla.pk, talla.alm));
}

// Prefers an active row but falls back to an inactive one, so a key does not mean that the size is
// in use.
long nvo_articulos::f_dame_talla_pk(long pl_art_pk, long pl_talla_alm) {
    if (!porTallas()) return -1;
    return clave(sqlca.value("SELECT talla_pk FROM tallas WHERE art_pk = ? AND talla_alm = ?"
                             " ORDER BY talla_activo_sn = 0, talla_pk LIMIT 1", pl_art_pk, pl_talla_alm));
}

long nvo_articulos::f_dame_articulo(long pl_proa_pk) {
    return clave(sqlca.value("SELECT art_pk FROM pro_articulo WHERE proa_pk = ?", pl_proa_pk));
}

long nvo_articulos::f_dame_famart_pk(long pl_art_pk) {
    return clave(sqlca.value("SELECT famart_pk FROM articulos WHERE art_pk = ?", pl_art_pk));
}

long nvo_articulos::f_get_color_pk(const ShopKey &talla) {
    return clave(sqlca.value("SELECT color_pk FROM tallas WHERE talla_pk = ? AND talla_alm = ?", talla.pk, talla.alm));
}

long nvo_articulos::f_get_tipta_pk(const ShopKey &talla) {
    return clave(sqlca.value("SELECT tipta_pk FROM tallas WHERE talla_pk = ? AND talla_alm = ?", talla.pk, talla.alm));
}

QString nvo_articulos::f_nombre_articulo(long pl_art_pk) {
    return sqlca.value("SELECT art_desc FROM articulos WHERE art_pk = ?", pl_art_pk);
}

QString nvo_articulos::f_get_talla(long pl_tipta_pk) {
    return sqlca.value("SELECT tipta_desc FROM tipo_talla WHERE tipta_pk = ?", pl_tipta_pk);
}

QString nvo_articulos::f_get_color(long pl_color_pk) { return sqlca.value("SELECT color_desc FROM color WHERE color_pk = ?", pl_color_pk); }

QString nvo_articulos::f_get_modelo(long pl_art_pk) {
    return sqlca.value("SELECT proa_ref FROM pro_articulo WHERE art_pk = ? AND NOT pro_pk <=> 0 ORDER BY proa_pk LIMIT 1", pl_art_pk);
}

// Pads with zeros on the left and does not cut: if the shortest code had 6 places, 42 would become
// 000042, and a number of 8 digits would stay as it is.
QString nvo_articulos::generaref(const QString &refe) { return refe.rightJustified(CODIGO_MAS_CORTO, '0'); }

// Tells two cases apart: 0 is an article without a price, -1 an article that does not exist.
Decimal nvo_articulos::f_dame_pvp(long pl_art_pk) {
    Decimal pvp = -1;
    sqlca.select("SELECT ifnull(art_pvp, 0) FROM articulos WHERE art_pk = ?", pl_art_pk).into(pvp);
    return pvp;
}

// The reduced price counts when there is one, otherwise the normal one.
Decimal nvo_articulos::f_pvp_articulo(long pl_art_pk) {
    Decimal pvp;
    sqlca.select("SELECT ifnull(art_pvp2, art_pvp) FROM articulos WHERE art_pk = ?", pl_art_pk).into(pvp);
    return pvp;
}

Decimal nvo_articulos::f_get_iva(long pl_artpk) {
    return sqlca.value("SELECT famart_iva FROM articulos JOIN fam_articulo USING (famart_pk) WHERE art_pk = ?", pl_artpk);
}

str_datos_familia nvo_articulos::f_datos_familia(long pl_famart_pk) {
    str_datos_familia familia;
    sqlca.select("SELECT famart_margen, famart_iva, famart_dto FROM fam_articulo WHERE famart_pk = ?", pl_famart_pk)
        .into(familia.margen, familia.iva, familia.dto);
    return familia;
}

// The central till averages all purchases; another till leaves out the orders of its own
// warehouse. 0 means that nothing was received, which f_ponerpvp relies on.
Decimal nvo_articulos::f_preciomedio(long pl_articulo_pk) {
    const QString lineas = gb_tpv_central ? "true" : QString("pecab_alm <> %1").arg(gi_almacen);
    return sqlca.value("SELECT " + costeDeCompra(lineas) + " FROM articulos WHERE art_pk = ?", pl_articulo_pk).orZero();
}

// Carries a corrected cost into the manual entries of an article. The rows are locked with FOR
// UPDATE, and those locks last as long as the transaction of the caller.
void nvo_articulos::f_corregir_entradas(long pl_articulo_pk, const Decimal &pd_coste) {
    QList<ShopKey> entradas;
    Cursor pedidos(sqlca, "SELECT pecab_pk, pecab_alm, frp_pk FROM pedidos_cab WHERE pecab_referencia = ? AND (pecab_pk, pecab_alm) IN"
                          " (SELECT pecab_pk, pecab_alm FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE art_pk = ?) FOR UPDATE",
                   {PEDIDO_MANUAL, pl_articulo_pk});
    while (pedidos.next()) {
        // One order with frp_pk above 0 stops the whole correction. The keys are collected first
        // for this reason: nothing has been written yet when it returns.
        if (pedidos.value(2) > 0) return;
        entradas << ShopKey {long(pedidos[0].number), long(pedidos[1].number)};
    }
    // True when goods of this article have come in with exactly one order from a supplier.
    const bool recien_entrado = sqlca.value("SELECT count(DISTINCT pecab_pk, pecab_alm) FROM pedidos_det JOIN pro_articulo USING (proa_pk)"
                                            " WHERE art_pk = ? AND pro_pk > 0 AND pedet_cant_real > 0", pl_articulo_pk) == 1;
    for (const ShopKey &entrada : entradas) {
        // Has to run before the next UPDATE: it recognises a price taken from the entry by
        // proa_precio = pedet_precio, and that stops being true once pedet_precio is overwritten.
        if (recien_entrado)                      // later an average may hold transport, too, which no supplier is paid
            sqlca.exec("UPDATE pro_articulo JOIN pedidos_det USING (proa_pk) SET proa_precio = ?"
                       " WHERE pecab_pk = ? AND pecab_alm = ? AND art_pk = ? AND proa_precio = pedet_precio"
                       " AND pedet_fechaent >= current_date - INTERVAL 1 MONTH",
                       pd_coste, entrada.pk, entrada.alm, pl_articulo_pk);
        sqlca.exec("UPDATE pedidos_det JOIN pro_articulo USING (proa_pk) SET pedet_precio = ?"
                   " WHERE pecab_pk = ? AND pecab_alm = ? AND art_pk = ?", pd_coste, entrada.pk, entrada.alm, pl_articulo_pk);
        // The header keeps totals of its lines, so they are worked out again after each change of
        // price.
        gnvo_pedidos->f_actualiza_importes_cabecera(entrada);
    }
}

// Without an average cost there is nothing to compare the price with, and the result is -1.
Decimal nvo_articulos::f_margen(long pl_articulo_pk, const Decimal &pl_precio) {
    Decimal medio;
    sqlca.select("SELECT art_preciomedio FROM articulos WHERE art_pk = ?", pl_articulo_pk).into(medio);
    return medio == 0 ? -1 : margenDe(pl_precio, medio);
}

// Gives an article its first price, or brings margin and average cost up to date when it has one.
// The closing UPDATE names art_pvp2 first on purpose: the server assigns from left to right, and
// the test for a null art_pvp must still see the old value. A first price of 24.20 with art_dto 10
// thus gets 21.78 as its reduced one.
void nvo_articulos::f_ponerpvp(long pl_artpk, const Decimal &pd_coste) {
    Decimal pvp, actual, coste, esperado, iva;
    if (sqlca.select("SELECT art_pvp, art_margen, art_preciomedio, famart_margen, 1 + famart_iva / 100"
                     " FROM articulos JOIN fam_articulo USING (famart_pk) WHERE art_pk = ?", pl_artpk)
            .into(pvp, actual, coste, esperado, iva) != SqlDone) return;
    const Decimal comprado = f_preciomedio(pl_artpk);
    // The average of real purchases wins; pd_coste serves while nothing has been received.
    const Decimal medio = comprado > 0 ? comprado : pd_coste;
    Decimal precio;
    // The first price is the cost with the margin of the family, then tax on top, each rounded to
    // cents: 20.00 with 21 % becomes 24.20.
    if (pvp.isNull()) {
        precio = medio > 0 ? conMargen(medio, esperado).round(2) : Decimal(null);      // null until the first delivery
        pvp = (precio * iva).round(2);
        actual = esperado;
        coste = medio;
    } else {
        // A price that is already set is not changed. Going back from 24.20 with 21 % gives 20.00
        // before tax, and the margin is taken from that.
        precio = pvp / iva;
        // Without a known cost the old margin and average stay.
        if (medio > 0) {
            actual = margenDe(precio, medio);
            coste = medio;
        }
    }
    // An article that was marked down before it had a price gets its reduced one, too
    sqlca.exec("UPDATE articulos SET art_pvp2 = if(art_pvp IS NULL AND art_dto > 0, round(? * (1 - art_dto / 100), 3), art_pvp2),"
               " art_precio = ?, art_pvp = ?, art_margen = ?, art_preciomedio = ? WHERE art_pk = ?",
               pvp, precio, pvp, actual, coste, pl_artpk);
}

static const QString con_dto = "round(art_pvp - art_pvp * ? / 100, 3)";
// Takes the discount three times, in the order of the question marks. art_modificado becomes 1
// where the price that counts changes: 20.00 with 15 % gives 17.000, and giving 15 % again leaves
// the mark alone. With both prices null just the discount is stored, for f_ponerpvp to use later.
static const QString rebaja = " SET art_modificado = if(ifnull(art_pvp2, art_pvp) <=> " + con_dto
    + ", art_modificado, 1), art_dto = ?, art_pvp2 = " + con_dto;

/// Articles as one JSON value of a statement: a list may hold them all.
static QString enTexto(QList<long> articulos) {
    std::ranges::sort(articulos);                // everybody locks articles in this order
    QStringList claves;
    for (const long articulo : articulos) claves << QString::number(articulo);
    return '[' + claves.join(',') + ']';
}
// The list travels as a single parameter, however long it is. STRAIGHT_JOIN makes the server go
// through it first, so that rows are locked in the order that enTexto has sorted.
static const QString elegidos = " JSON_TABLE(?, '$[*]' COLUMNS (art_pk int PATH '$')) AS elegido"
                                " STRAIGHT_JOIN articulos ON articulos.art_pk = elegido.art_pk";

// False also when the statement worked but reported no rows.
bool nvo_articulos::f_cambia_dto(const QList<long> &articulos, const Decimal &pd_dto) {
    return sqlca.exec("UPDATE" + elegidos + rebaja, enTexto(articulos), pd_dto, pd_dto, pd_dto) == SqlDone && sqlca.rows() > 0;
}

// Names the families among these articles whose own discount is above the given one, as in
// "Camisas (15 %)" when 10 is asked for. An equal discount is not listed, and an empty text means
// that there are none.
QString nvo_articulos::f_familias_mas_rebajadas(const QList<long> &articulos, const Decimal &pd_dto) {
    QStringList familias;
    Cursor familia(sqlca, "SELECT famart_desc, famart_dto FROM fam_articulo WHERE famart_dto > ? AND famart_pk IN (SELECT famart_pk FROM"
                          + elegidos + ") ORDER BY famart_desc", {pd_dto, enTexto(articulos)});
    while (familia.next()) familias << familia.value(0).text() + " (" + shown(familia.value(1), "#0.##") + " %)";
    return familias.join(", ");
}

// The number of rows, which may be 0, or -1 if the statement failed.
long nvo_articulos::f_cambia_dto_familia(long pl_famart_pk, const Decimal &pd_dto) {
    return sqlca.exec("UPDATE articulos" + rebaja + " WHERE famart_pk = ?", pd_dto, pd_dto, pd_dto, pl_famart_pk) == SqlDone
        ? long(sqlca.rows()) : -1;
}

bool nvo_articulos::f_hay_cambio_precios() {
    return !sqlca.value("SELECT 1 FROM articulos WHERE art_modificado = 1 LIMIT 1").isNull();
}

void nvo_articulos::f_etiquetas_impresas(const QList<long> &articulos) {
    // Setting art_acceso to itself keeps its value even if the column is one that updates itself
    // with each change of the row.
    sqlca.exec("UPDATE" + elegidos + " SET art_modificado = 0, art_acceso = art_acceso WHERE art_modificado = 1", enTexto(articulos));
}

// The key of a new article also becomes its reference, and that number may already be in use as
// the reference of another one. Such keys are skipped until a free one comes. A key that is not
// above 0 ends the search and goes to the caller.
long nvo_articulos::f_nueva_clave() {
    const auto ocupada = [this](long clave) {
        return !sqlca.value("SELECT 1 FROM articulos WHERE art_ref = ? LIMIT 1", generaref(QString::number(clave))).isNull();
    };
    long clave = indices->f_get_pk("articulos");
    while (clave > 0 && ocupada(clave)) clave = indices->f_get_pk("articulos");
    return clave;
}

// Saves a whole article, new when art_pk is 0. REPLACE removes the old row and inserts another, so
// a column that is not named here falls back to its default at each save; a new column of the
// table has to be added.
bool nvo_articulos::f_articulo(const str_ficha_articulo &a) {
    const long articulo = a.art_pk ? a.art_pk : indices->f_get_pk("articulos");
    if (articulo < 0) return false;
    const SqlStatus guardado = sqlca.exec(
        "REPLACE INTO articulos SET art_pk = ?, estart_pk = ?, tempo_pk = ?, famart_pk = ?, art_desc = ?, art_etiqueta = ?, art_ref = ?,"
        " art_stock_min = ?, art_stock_max = ?, art_precio = ?, art_dto = ?, art_margen = ?, art_stock_actual = ?, art_codbar = ?,"
        " art_pvp = ?, art_preciomedio = ?, art_modificado = ?, art_pvp2 = ?, art_impresora = ?, art_orden = ?, art_escandallo = ?",
        articulo, a.estart_pk, a.tempo_pk, a.famart_pk, a.art_desc, a.art_etiqueta, a.art_ref,
        a.art_stock_min, a.art_stock_max, a.art_precio, a.art_dto, a.art_margen, a.art_stock_actual.orZero(), a.art_codbar,
        a.art_pvp, a.art_preciomedio.orZero(), a.art_modificado, a.art_pvp2, a.art_impresora, a.art_orden, a.art_escandallo);
    return guardado == SqlDone;
}

long nvo_articulos::nuevo_articulo(const Value &famart_pk, const QString &art_desc, const Decimal &proa_precio, const QString &proa_ref,
                                   QString &ps_color) {
    gnvo_pedidos->f_color(proa_ref, ps_color);
    const long articulo = f_nueva_clave();
    if (articulo < 0) return -1;
    // Null stays null, for an article without family, while 0 and negative keys become family 1.
    const Value familia = famart_pk.isNull() || famart_pk.toLong() > 0 ? famart_pk : Value(1);
    const SqlStatus guardado = sqlca.exec(
        "INSERT INTO articulos (art_pk, art_ref, art_desc, famart_pk, art_precio, art_margen, art_stock_min, art_stock_max)"
        " VALUES (?, ?, ?, ?, ?, 0, 0, 100)", articulo, generaref(QString::number(articulo)), art_desc, familia, proa_precio);
    if (guardado != SqlDone) return -1;
    // At this point the article is already inserted: after a -1 it stays unless the caller rolls
    // back.
    return f_crear_tallas_familia(articulo) ? articulo : -1;
}

/// A size or colour for a size row: null for keys of 0 and below, when the article has none.
static Value oNada(long clave) { return clave > 0 ? Value(clave) : Value(); }

// The <=> lets null match null, so an article without size or colour finds its row, too.
static long tallaDe(long articulo, long talla, long color, long almacen) {
    return clave(sqlca.value("SELECT talla_pk FROM tallas WHERE art_pk = ? AND talla_alm = ? AND tipta_pk <=> ? AND color_pk <=> ?"
                             " ORDER BY talla_pk LIMIT 1", articulo, almacen, oNada(talla), oNada(color)));
}

// Works in two ways. With talla_pk it writes just that row. Without it, it sees to it that each
// warehouse has a row for this size and colour, and returns the key of the one in fila.talla_alm.
long nvo_articulos::f_crear_tallas(const str_fila_talla &fila) {
    if (!porTallas()) return -1;
    const Value talla = oNada(fila.tipta_pk);
    const Value color = oNada(fila.color_pk);
    if (fila.talla_pk) {
        // An existing row keeps its size and colour where the new ones are null, but its stock is
        // replaced and it becomes active again.
        const SqlStatus guardada = sqlca.exec(
            "INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock, talla_activo_sn)"
            " VALUES (?, ?, ?, ?, ?, ?, 1)"
            " ON DUPLICATE KEY UPDATE art_pk = VALUES(art_pk), tipta_pk = ifnull(VALUES(tipta_pk), tipta_pk),"
            " color_pk = ifnull(VALUES(color_pk), color_pk), talla_stock = VALUES(talla_stock), talla_activo_sn = 1",
            fila.talla_pk, fila.talla_alm, fila.art_pk, talla, color, fila.talla_stock.orZero());
        return guardada == SqlDone ? fila.talla_pk : -1;
    }

    const QString igual = "(SELECT * FROM tallas WHERE talla_alm = alm_pk AND art_pk = ? AND tipta_pk <=> ? AND color_pk <=> ?)";
    // When no warehouse lacks the row, the existing key is returned without drawing a key or
    // locking anything. The stock in fila is not written in that case.
    if (sqlca.value("SELECT 1 FROM almacenes WHERE NOT EXISTS " + igual + " LIMIT 1", fila.art_pk, talla, color).isNull())
        return tallaDe(fila.art_pk, fila.tipta_pk, fila.color_pk, fila.talla_alm);
    const long nueva = indices->f_get_pk("tallas");
    if (nueva < 0) return -1;
    sqlca.save([&] {
        nvo_stock().f_bloquear({fila.art_pk});   // another till that needs the same rows waits here, and finds them
        // A size keeps one key across warehouses where it can: if it has key 40 in warehouse 1,
        // the missing rows of 2 and 3 get 40 as well. Where 40 already belongs to another row in
        // that warehouse, the newly drawn key is used. The given stock goes to fila.talla_alm and
        // the other new rows start at 0.
        sqlca.exec("INSERT INTO tallas (talla_pk, talla_alm, art_pk, tipta_pk, color_pk, talla_stock)"
                   " SELECT ifnull((SELECT min(talla_pk) FROM tallas AS otra WHERE art_pk = ? AND tipta_pk <=> ? AND color_pk <=> ?"
                   " AND NOT EXISTS (SELECT * FROM tallas AS ajena WHERE ajena.talla_pk = otra.talla_pk AND ajena.talla_alm = alm_pk)),"
                   " ?), alm_pk, ?, ?, ?, if(alm_pk = ?, ?, 0) FROM almacenes WHERE NOT EXISTS " + igual,
                   fila.art_pk, talla, color, nueva, fila.art_pk, talla, color, fila.talla_alm, fila.talla_stock.orZero(),
                   fila.art_pk, talla, color);
        f_revisar_sin_talla(fila.art_pk);
    });
    // Read again instead of returning nueva, because the row may have an older key or come from
    // another till. If saving failed, no row is found and the result is -1.
    return tallaDe(fila.art_pk, fila.tipta_pk, fila.color_pk, fila.talla_alm);
}

// Gives an article a row for each size of its family. Without such sizes it gets one row without
// size, and pl_stock goes there; with sizes pl_stock is not used, as nothing tells how to divide
// it.
bool nvo_articulos::f_crear_tallas_familia(long pl_art_pk, const Decimal &pl_stock) {
    if (!porTallas()) return true;
    QList<long> tipos;
    if (on(TALLAS))
        for (Cursor tallas(sqlca, "SELECT tipta_pk FROM articulos JOIN tipo_talla USING (famart_pk) WHERE art_pk = ? ORDER BY tipta_pk",
                           {pl_art_pk}); tallas.next();)
            tipos << long(tallas[0].number);
    if (tipos.isEmpty()) return f_crear_tallas({.art_pk = pl_art_pk, .talla_stock = pl_stock}) > 0;
    // Stops at the first size that fails; the rows made before it are not undone here.
    return std::ranges::all_of(tipos, [&](long tipo) {
        return f_crear_tallas({.art_pk = pl_art_pk, .tipta_pk = tipo, .color_pk = SIN_COLOR}) > 0;
    });
}

// Row on which a stock count without size is booked. With exactly one active size it is that one.
// With two, such as M and L, the count cannot be divided, so it goes to the row without size,
// which is created if needed.
long nvo_articulos::f_talla_por_contar(long pl_art_pk, long pl_almacen) {
    if (!porTallas()) return -1;
    const long unica = on(TALLAS)
        ? sqlca.value("SELECT if(count(*) = 1, min(talla_pk), 0) FROM tallas WHERE art_pk = ? AND talla_alm = ? AND talla_activo_sn = 1",
                      pl_art_pk, pl_almacen).toLong()
        : f_dame_talla_pk(pl_art_pk, pl_almacen);
    return unica > 0 ? unica : f_crear_tallas({.art_pk = pl_art_pk, .talla_alm = pl_almacen});
}

// Retires the row without size and colour once a warehouse has an active row with one of them. It
// must be empty for that: units still booked on it would otherwise vanish from view.
void nvo_articulos::f_revisar_sin_talla(long pl_art_pk) {
    if (!on(TALLAS)) return;
    sqlca.exec("UPDATE tallas SET talla_activo_sn = 0 WHERE art_pk = ? AND tipta_pk IS NULL AND color_pk IS NULL"
               " AND talla_stock = 0 AND talla_activo_sn = 1 AND EXISTS (SELECT * FROM tallas AS otra WHERE otra.art_pk = tallas.art_pk"
               " AND otra.talla_alm = tallas.talla_alm AND otra.talla_activo_sn = 1"
               " AND (otra.tipta_pk IS NOT NULL OR otra.color_pk IS NOT NULL))", pl_art_pk);
}

long nvo_articulos::f_buscatiptapk(long pl_artpk, const QString &pl_talla) {
    return sqlca.value("SELECT tipta_pk FROM articulos JOIN tipo_talla USING (famart_pk) WHERE art_pk = ? AND tipta_desc = ?"
                            " ORDER BY tipta_pk LIMIT 1", pl_artpk, pl_talla).toLong();
}

long nvo_articulos::f_buscatallapk(long pl_artpk, const QString &pl_talla, long pl_color, long pl_almacen) {
    // Without sizes and colours the row of the warehouse is the one, also when an earlier time has left a size in it.
    if (!on(TALLAS)) return f_dame_talla_pk(pl_artpk, pl_almacen);
    const long talla = f_buscatiptapk(pl_artpk, pl_talla);
    // An empty name asks for the row without size. A name that the family does not know gives -1,
    // so that it is not mistaken for that row.
    return talla > 0 || pl_talla.isEmpty() ? tallaDe(pl_artpk, talla, pl_color, pl_almacen) : -1;
}

// Finds the row of the same article, size and colour in another warehouse, and creates it if there
// is none. The key may differ there: 40 in one warehouse can be 57 in the next, so a key must not
// be carried over without this step.
long nvo_articulos::f_talla_en(const ShopKey &talla, long pl_almacen) {
    if (!porTallas()) return -1;
    if (talla.alm == pl_almacen) return talla.pk;
    long articulo = 0, tipo = 0, color = 0;
    if (sqlca.select("SELECT art_pk, tipta_pk, color_pk FROM tallas WHERE talla_pk = ? AND talla_alm = ?", talla.pk, talla.alm)
            .into(articulo, tipo, color) != SqlDone) return -1;
    const long hallada = on(TALLAS) ? tallaDe(articulo, tipo, color, pl_almacen) : f_dame_talla_pk(articulo, pl_almacen);
    if (hallada > 0) return hallada;
    return f_crear_tallas({.art_pk = articulo, .tipta_pk = tipo, .color_pk = color, .talla_alm = pl_almacen});
}

// Applies in all warehouses at once. Rows with a null size or colour are not reached, because =
// does not match null.
bool nvo_articulos::f_poner_talla_activo(long pl_art_pk, long pl_tipta_pk, long pl_color_pk, long pl_talla_activo) {
    return sqlca.exec("UPDATE tallas SET talla_activo_sn = ? WHERE art_pk = ? AND tipta_pk = ? AND color_pk = ?",
                      pl_talla_activo, pl_art_pk, pl_tipta_pk, pl_color_pk) == SqlDone;
}

// Changes the size for all colours and in all warehouses, and keeps the keys and the stock of the
// rows.
bool nvo_articulos::f_cambiar_tallas_masivas(long pl_art_pk, long pl_tipta_anterior, long pl_tipta_posterior) {
    const SqlStatus guardado = sqlca.exec("UPDATE tallas SET tipta_pk = ? WHERE art_pk = ? AND tipta_pk = ?",
                                          pl_tipta_posterior, pl_art_pk, pl_tipta_anterior);
    return guardado == SqlDone;
}

// New when proa_pk is 0. As with f_articulo, REPLACE writes the whole row, so the caller must fill
// in the fields that are to survive.
long nvo_articulos::f_pro_articulo(const str_pro_articulo &fila) {
    const long proa_pk = fila.proa_pk ? fila.proa_pk : indices->f_get_pk("pro_articulo");
    if (proa_pk < 0) return -1;
    const SqlStatus guardada = sqlca.exec(
        "REPLACE INTO pro_articulo SET proa_pk = ?, art_pk = ?, pro_pk = ?, proa_rotura = ?, proa_defecto = ?, proa_precio = ?,"
        " proa_stock = ?, proa_ref = ?",
        proa_pk, fila.art_pk, fila.pro_pk, fila.proa_rotura.orZero(), fila.proa_defecto.orZero(), fila.proa_precio,
        fila.proa_stock.orZero(), fila.proa_ref);
    return guardada == SqlDone ? proa_pk : -1;
}

// Finds the supplier row of an article or creates it, so callers can count on a key unless the
// database fails.
long nvo_articulos::f_dame_proa_pk(long pl_art_pk, long pl_pro_pk) {
    if (pl_art_pk <= 0) return -1;
    const Selected fila = sqlca.select("SELECT proa_pk FROM pro_articulo WHERE art_pk = ? AND " + deProveedor(pl_pro_pk)
                                       + " ORDER BY proa_pk LIMIT 1", pl_art_pk);
    if (fila.status() == SqlNone && pl_pro_pk == TRASPASOS) return f_pro_articulo({.art_pk = pl_art_pk});
    // The article's own reference serves as the supplier's. Supplier 7 gets a row of its own,
    // while a call that names no supplier ends up with 1.
    if (fila.status() == SqlNone)
        return f_pro_articulo({.art_pk = pl_art_pk, .pro_pk = std::max(pl_pro_pk, 1L),
                               .proa_ref = sqlca.value("SELECT art_ref FROM articulos WHERE art_pk = ?", pl_art_pk)});
    return fila.status() == SqlDone ? fila[0].toLong() : -1;
}

// A price above 0 goes before the right supplier: if supplier 7 is asked for and has 0, but
// supplier 3 has 4.20, the result is 4.20. Among rows with a price the one asked for comes first,
// then the oldest.
Decimal nvo_articulos::f_dame_precio_compra(long pl_art_pk, long pl_pro_pk) {
    Decimal precio;
    sqlca.select("SELECT proa_precio FROM pro_articulo WHERE art_pk = ? AND NOT pro_pk <=> 0"
                 " ORDER BY proa_precio > 0 DESC, pro_pk <=> ? DESC, proa_pk LIMIT 1",
                 pl_art_pk, pl_pro_pk)
        .into(precio);
    return precio;
}

// Stores the purchase price and then works out the article's margin again from its selling price
// and average cost. The average itself is left as it is.
bool nvo_articulos::f_actualiza_precio_compra(long pl_proa_pk, const Decimal &pd_proa_precio) {
    if (sqlca.exec("UPDATE pro_articulo SET proa_precio = ? WHERE proa_pk = ?", pd_proa_precio, pl_proa_pk) != SqlDone) return false;
    long articulo = 0;
    Decimal precio, medio;
    if (sqlca.select("SELECT art_pk, art_precio, art_preciomedio FROM pro_articulo JOIN articulos USING (art_pk) WHERE proa_pk = ?",
                     pl_proa_pk)
            .into(articulo, precio, medio) != SqlDone) return false;
    // Without an average above 0 there is no margin to work out, and the new price is already
    // stored, so this counts as success.
    if (!(medio > 0)) return true;
    return sqlca.exec("UPDATE articulos SET art_margen = ? WHERE art_pk = ?", margenDe(precio, medio), articulo) == SqlDone;
}

// Gives supplier 1 to each article that has no supplier row besides one for transfers, since
// buscar would not find it.
bool nvo_articulos::f_comprobar_articulos_sin_proveedor() {
    const QString sin_proveedor = "FROM articulos WHERE NOT EXISTS (SELECT * FROM pro_articulo"
                                  " WHERE pro_articulo.art_pk = articulos.art_pk AND NOT pro_pk <=> 0)";
    const long cuantos = sqlca.value("SELECT count(*) " + sin_proveedor).toLong();
    if (!cuantos) return true;
    // Reserves the keys for all rows in one block, which the batches below share out.
    const long primera = indices->f_get_pk("pro_articulo", cuantos);
    if (primera < 0) return false;
    constexpr long cada_vez = 2000;
    Progreso progreso {11582, cuantos};
    // Each batch is saved by itself, which keeps locks short. For 4500 articles there are batches
    // of 2000, 2000 and 500, with keys from primera, primera + 2000 and primera + 4000. No offset
    // into the articles is needed, because those already done no longer meet the condition.
    for (long hechos = 0; hechos < cuantos; hechos += cada_vez) {
        const Saved guardado = sqlca.save([&] {
            // Another till that starts at the same moment waits here, and finds nothing left to do.
            sqlca.value("SELECT pro_pk FROM proveedores WHERE pro_pk = 1 FOR UPDATE");
            // row_number and LIMIT follow the same order by art_pk, so the keys of a batch run on
            // without gaps; the - 1 makes its first row start at exactly primera + hechos.
            sqlca.exec("INSERT INTO pro_articulo (proa_pk, art_pk, pro_pk, proa_ref, proa_precio, proa_stock)"
                       " SELECT ? + row_number() OVER (ORDER BY art_pk) - 1, art_pk, 1, art_ref, art_precio, art_stock_actual "
                       + sin_proveedor + " ORDER BY art_pk LIMIT ?", primera + hechos, std::min(cada_vez, cuantos - hechos));
        });
        // Batches saved earlier stay, and the next call goes on with the articles that are left.
        if (!guardado) return false;
        progreso.f_hechos(cada_vez);
    }
    return true;
}
