#include "zoqimportar/nvo_importar.h"
#include "datawindow/datastore.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <QRegularExpression>
#include <QScopeGuard>

// ---- The columns of a file

nvo_importar::Columnas nvo_importar::f_columnas(long pl_pro_pk) {
    nvo_proveedores().f_equivalencias();
    Columnas columnas {};
    Cursor filas(sqlca, "SELECT equi_campo, equi_equi FROM equivalencias WHERE pro_pk = ? ORDER BY equi_pk", {pl_pro_pk});
    while (filas.next()) {
        const long campo = toLong(filas.value(0).text());
        const long columna = toLong(filas.value(1).text());
        if (campo >= 1 && campo <= long(columnas.size())) columnas[campo - 1] = columna <= COLUMNAS ? int(columna) : 0;
    }
    return columnas;
}

void nvo_importar::f_columna(long pl_pro_pk, int pl_campo, int pl_columna) {
    const QString campo = QString::number(pl_campo + 1);
    const QString columna = QString::number(pl_columna);
    sqlca.exec("UPDATE equivalencias SET equi_equi = ? WHERE pro_pk = ? AND equi_campo = ?", columna, pl_pro_pk, campo);
    if (sqlca.rows() > 0) return;
    if (const long clave = indices->f_get_pk("equivalencias"); clave > 0)
        sqlca.exec("INSERT INTO equivalencias (equi_pk, pro_pk, equi_campo, equi_equi) VALUES (?, ?, ?, ?)", clave, pl_pro_pk, campo,
                   columna);
}

// ---- The lines

/// "1.234,50 €" or "1,234.50" as a number; null for what is none. In a file with decimals behind commas "1.000" is a thousand.
static Value cifra(QString texto, bool pb_con_comas) {
    static const QRegularExpression miles("^[-+]?[1-9]\\d{0,2}(\\.\\d{3})+$");
    texto.remove(u'€').remove(u' ').remove(QChar::Nbsp);
    if (pb_con_comas && miles.match(texto).hasMatch()) texto.remove('.');
    if (texto.lastIndexOf('.') > texto.lastIndexOf(',')) texto.remove(',');
    return isNumber(texto) ? Value(toDecimal(texto)) : Value();
}

void nvo_importar::f_lineas(DataStore &archivo, const Columnas &columnas, DataStore &lineas, bool pb_texto) {
    const auto campo = [&](const Row &fila, Campo cual) {
        return columnas[cual] > 0 ? fila[QString("campo%1").arg(columnas[cual])].text() : QString("");
    };
    const auto con_coma = [](const QString &texto) {
        return texto.lastIndexOf(',') > texto.lastIndexOf('.') && !cifra(texto, false).isNull();
    };
    bool con_comas = false;
    for (const Row fila : archivo) if (pb_texto && (con_coma(campo(fila, Cantidad)) || con_coma(campo(fila, Precio)))) con_comas = true;
    // Lists show the first line of a name only. A spreadsheet may write _x000D_ where a line ends
    static const QRegularExpression saltos("\\s*(?:(?:_x000D_|[\r\n])\\s*)+");
    lineas.reset();
    for (const Row fila : archivo) {
        Value cantidad = cifra(campo(fila, Cantidad), con_comas);
        if (on(SOLO_ENTEROS) && !cantidad.isNull()) cantidad = cantidad.number().round(0);
        const Value precio = cifra(campo(fila, Precio), con_comas);
        lineas.row(lineas.insertRow()).set("marcado", cantidad.isNull() && precio.isNull() ? 0 : 1)
            .set("proa_ref", campo(fila, Referencia).left(60))
            .set("art_desc", campo(fila, Descripcion).replace(saltos, " ")).set("proa_stock", cantidad).set("proa_precio", precio);
    }
}

/// Whether an article has several sizes. Files name none, so nobody knows in which one it has come.
static bool variasTallas(long articulo, const Value &familia) {
    if (!on(TALLAS)) return false;
    return (articulo ? sqlca.value("SELECT count(*) FROM tallas WHERE art_pk = ? AND talla_alm = ? AND talla_activo_sn = 1", articulo,
                                   gi_almacen)
                     : sqlca.value("SELECT count(*) FROM tipo_talla WHERE famart_pk = ?", familia)) > 1;
}

/// Whether a spreadsheet has made "8,41E+12" of a long barcode, and so of many others. 1E5 and 2E+3 are references.
static bool recortada(const QString &referencia) {
    static const QRegularExpression abreviada("^\\d([.,]\\d+)?E\\+\\d{2,3}$", QRegularExpression::CaseInsensitiveOption);
    return abreviada.match(referencia.trimmed()).hasMatch();
}

/// The barcode that a reference is, or nothing. The number of a book may have hyphens.
static QString codigoDeBarras(const QString &referencia) {
    static const QRegularExpression codigo_de_barras("^\\d{8,14}$"), de_libro("^97[89]\\d{10}$");
    const QString codigo = referencia.trimmed(), sin_guiones = QString(codigo).remove('-');
    if (de_libro.match(sin_guiones).hasMatch()) return sin_guiones;
    return codigo_de_barras.match(codigo).hasMatch() ? codigo : QString();
}

/// What keeps a line from coming in; 0 when nothing does. `articulo` is 0 for a new one.
static long impedimento(const Row &linea, long articulo, long eleccion) {
    if (linea["proa_ref"].text().trimmed().isEmpty()) return numeroDe(12210, "Falta la referencia");
    if (recortada(linea["proa_ref"].text())) return numeroDe(15819, "La hoja de cálculo ha recortado el código");
    if (eleccion == nvo_importar::Pendiente) return numeroDe(14301, "¿Es %1?");
    if (!(linea["proa_stock"] > 0)) return numeroDe(12205, "Falta la cantidad");
    if (!(linea["proa_precio"] >= 0)) return numeroDe(12211, "Falta el precio");
    if (articulo) return 0;
    if (linea["art_desc"].text().trimmed().isEmpty()) return numeroDe(12212, "Falta la descripción");
    if (!gb_tpv_central) return numeroDe(12213, "Los artículos nuevos se crean en la central");
    return linea["famart_pk"] > 0 ? 0 : numeroDe(459, "Elija primero una familia.");
}

QString nvo_importar::f_referencia(const Row &linea) { return lower(linea["proa_ref"].text().trimmed()); }

void nvo_importar::f_revisar(DataStore &lineas, const str_importacion &que, const QSet<QString> &referencias) {
    // A file may have a line for each size that was ordered: together they bring what the order has of the article at that price.
    QHash<std::pair<QString, Decimal>, Decimal> llegan;
    const auto juntas = [](const Row &linea) { return std::pair(f_referencia(linea), linea["proa_precio"].orZero()); };
    for (const Row linea : lineas) if (linea["marcado"] == 1) llegan[juntas(linea)] += linea["proa_stock"].orZero();
    for (Row linea : lineas)
        if (referencias.isEmpty() || referencias.contains(f_referencia(linea))) f_revisar(linea, que, llegan.value(juntas(linea)));
}

void nvo_importar::f_revisar(Row linea, const str_importacion &que, const Decimal &llega) {
    // Two suppliers may call different things by one reference. Without the same name, too, the user says whether it is the same article.
    long articulo = 0, familia = 0;
    QString nombre, de_familia, de_quien;
    bool seguro = true, de_baja = false;
    const QString referencia = linea["proa_ref"].text();
    sqlca.select("SELECT art_pk, art_desc, famart_pk, famart_desc, pro_nombre, pro_pk = ? OR art_desc = ? AS seguro, estart_pk <> 1"
                 " FROM pro_articulo JOIN articulos USING (art_pk) LEFT JOIN fam_articulo USING (famart_pk)"
                 " LEFT JOIN proveedores USING (pro_pk)"
                 " WHERE proa_ref = ? AND proa_ref <> '' ORDER BY pro_pk = ? DESC, seguro DESC, estart_pk, proa_pk LIMIT 1",
                 que.pro_pk, linea["art_desc"], recortada(referencia) ? "" : referencia, que.pro_pk)
        .into(articulo, nombre, familia, de_familia, de_quien, seguro, de_baja);
    // The goods may be named by the barcode that is printed on them, which has more or fewer zeros before it in the file than in the shop
    static const QRegularExpression ceros("^0+");
    if (const QString codigo = codigoDeBarras(referencia); (!articulo || !seguro || de_baja) && !codigo.isEmpty()) {
        const QString sin_ceros = QString(codigo).remove(ceros);
        sqlca.select("SELECT art_pk, art_desc, famart_pk, famart_desc, pro_nombre, ifnull(pro_pk = ?, 0) OR art_desc = ? AS seguro, false"
                     " FROM articulos LEFT JOIN fam_articulo USING (famart_pk) LEFT JOIN pro_articulo USING (art_pk)"
                     " LEFT JOIN proveedores USING (pro_pk) WHERE art_codbar IN (?, ?, ?, ?, ?) AND estart_pk = 1"
                     " ORDER BY ifnull(pro_pk = ?, 0) DESC, art_desc = ? DESC, art_pk, proa_pk LIMIT 1", que.pro_pk, linea["art_desc"],
                     codigo, sin_ceros.rightJustified(8, '0'), sin_ceros.rightJustified(12, '0'), sin_ceros.rightJustified(13, '0'),
                     sin_ceros.rightJustified(14, '0'), que.pro_pk, linea["art_desc"])
            .into(articulo, nombre, familia, de_familia, de_quien, seguro, de_baja);
    }
    const QString parecido = de_quien.isEmpty() ? nombre : QString("%1 (%2)").arg(nombre, de_quien);
    long eleccion = linea["eleccion"].toLong();
    if (eleccion != Ese) eleccion = seguro ? long(Clara) : std::max<long>(Pendiente, eleccion);
    linea.set("eleccion", eleccion);
    if (eleccion == Pendiente || eleccion == Otro) articulo = familia = 0;
    if (articulo != linea["art_pk"].toLong()) {
        linea.set("art_pk", articulo).set("famart_pk", familia).set("fam_articulo_famart_desc", de_familia);
        if (articulo) linea.set("art_desc", nombre);
    }

    Decimal pedido = null, precio = null;
    if (que.pedido && articulo)
        sqlca.select("SELECT sum(greatest(pedet_cant - ifnull(pedet_cant_real, 0), 0)), max(pedet_precio) FROM pedidos_det"
                     " JOIN pro_articulo USING (proa_pk)"
                     " WHERE pecab_pk = ? AND pecab_alm = ? AND art_pk = ? GROUP BY pedet_precio = ? ORDER BY pedet_precio = ? DESC"
                     " LIMIT 1", que.pedido.pk, que.pedido.alm, articulo, linea["proa_precio"], linea["proa_precio"]).into(pedido, precio);
    const bool igual = pedido == llega && precio == linea["proa_precio"].number();
    const long falta = impedimento(linea, articulo, eleccion);
    long estado = 0;
    if (!articulo) estado = numeroDe(12214, "Artículo nuevo");
    else if (que.pedido && pedido.isNull()) estado = numeroDe(10968, "No pedido");
    else if (que.pedido) estado = igual ? numeroDe(10970, "Completo") : numeroDe(10969, "Incompleto");
    const bool sin_talla = !falta && pedido.isNull() && variasTallas(articulo, linea["famart_pk"]);
    QStringList avisos;
    if (falta || estado) avisos << idioma->getitem(falta ? falta : estado, parecido);
    if (sin_talla) avisos << idioma->getitem({15630, "Sin talla hasta que se cuente"});
    if (articulo && de_baja) avisos << idioma->getitem({11147, "Artículo de BAJA"});
    linea.set("cantp", pedido).set("preciop", precio).set("error", falta ? 1 : 0).set("estado", estado)
        .set("aviso", avisos.join(". "));
}

// ---- Into the stock

Where nvo_importar::f_pendientes(long pl_pro_pk) {
    return Where().add("pro_pk IN (?, ?)", pl_pro_pk, nvo_proveedores().f_tras_intercambio(pl_pro_pk))
        .add("(pecab_alm = ? OR EXISTS (SELECT * FROM pedidos_det WHERE pedidos_det.pecab_pk = pedidos_cab.pecab_pk"
             " AND pedidos_det.pecab_alm = pedidos_cab.pecab_alm AND talla_alm = ?))", gi_almacen, gi_almacen);
}

static const QString DEL_ALBARAN = QString("pro_pk IN (?, ?) AND estped_pk IN (%1, %2, %3) AND locate(concat(', ', ?, ', '),"
                                           " concat(', ', pecab_referencia, ', ')) > 0").arg(RECIBIDO).arg(EN_PARTE).arg(DE_CENTRAL);

/// How many lines of a long delivery have come in, when its last run broke off: "A-77, 501-1000/20000" is what such an order says, and
/// "A-77, 1-1000/20000" one that the delivery answers.
static long recibidas(const str_importacion &que, long total) {
    const QString referencia = que.pedido
        ? sqlca.value("SELECT pecab_referencia FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?", que.pedido.pk, que.pedido.alm)
        : sqlca.value("SELECT pecab_referencia FROM pedidos_cab WHERE " + DEL_ALBARAN + " ORDER BY pecab_pk DESC LIMIT 1", que.pro_pk,
                      nvo_proveedores().f_tras_intercambio(que.pro_pk), que.albaran);
    const QString parte = referencia.section(", ", -1);
    const bool interrumpida = parte.endsWith(QString("/%1").arg(total)) && referencia.endsWith(que.albaran + ", " + parte);
    const long hasta = interrumpida ? toLong(parte.section('/', 0, 0).section('-', 1)) : 0;
    return hasta < total ? hasta : 0;
}

/// The article that a line brings, by its key; a new one by its reference.
static std::pair<long, QString> articuloDe(const Row &linea) {
    const long articulo = linea["art_pk"].toLong();
    return {articulo, articulo > 0 ? QString("") : nvo_importar::f_referencia(linea)};
}

/// Puts the lines of each article together, where its first one stands: what was ordered of it is shared out among all of them.
static void juntar(QList<Row> &lineas) {
    std::map<std::pair<long, QString>, qsizetype> primera;
    for (qsizetype n = 0; n < lineas.size(); ++n) primera.try_emplace(articuloDe(lineas[n]), n);
    std::ranges::stable_sort(lineas, {}, [&](const Row &linea) { return primera.at(articuloDe(linea)); });
}

/// Whether the order says which sizes come: the file names none, and their labels need them.
static bool porTallasPedidas(const str_importacion &que) { return que.pedido && on(TALLAS); }

static str_etiqueta etiquetaDe(const Row &linea, long articulo, const str_importacion &que) {
    return {.art_pk = articulo, .pro_pk = que.pro_pk, .cantidad = linea["proa_stock"].toLong()};
}

Mensaje nvo_importar::f_guardar(str_importacion &que, DataStore &lineas) {
    QList<Row> marcadas;
    for (const Row linea : lineas) if (linea["marcado"] == 1) marcadas << linea;
    if (marcadas.isEmpty()) return SIN_DATOS;
    constexpr long cada_vez = 250;               // lines at a time: tills that sell the same articles wait no longer than for so many
    const long total = long(marcadas.size());
    const long primera = que.repetir ? 0 : recibidas(que, total);
    if (que.pedido) juntar(marcadas);
    que.color_nuevo = false;
    que.etiquetas.clear();
    QSet<long> recibidos;                        // when the run before broke off
    for (const Row &linea : marcadas.first(primera)) {
        recibidos << linea["art_pk"].toLong();
        if (!porTallasPedidas(que)) que.etiquetas << etiquetaDe(linea, linea["art_pk"].toLong(), que);
    }
    if (primera && porTallasPedidas(que))
        for (const str_etiqueta &etiqueta : gnvo_pedidos->f_etiquetas(que.pedido))
            if (recibidos.contains(etiqueta.art_pk)) que.etiquetas << etiqueta;

    std::map<QString, long> nuevos;              // one reference in several lines is one article
    Progreso progreso {14402, total - primera};
    indices->f_por_cientos(total - primera > 500);               // a short file leaves no gaps
    const auto fin = qScopeGuard([] { indices->f_por_cientos(false); });
    for (long hechas = primera, hasta = 0; hechas < total; hechas = hasta) {
        hasta = std::min(hechas + cada_vez, total);
        while (que.pedido && hasta < total && articuloDe(marcadas[hasta]) == articuloDe(marcadas[hasta - 1])) ++hasta;
        const QList<Row> tanda = marcadas.mid(hechas, hasta - hechas);
        const bool entera = que.pedido ? hasta == total : total <= cada_vez;     // an order keeps the whole note in the end
        const QString albaran = entera ? que.albaran
            : QString("%1, %2-%3/%4").arg(que.albaran).arg(que.pedido ? 1 : hechas + 1).arg(hasta).arg(total);
        const str_importacion antes = que;
        const std::map<QString, long> nuevos_antes = nuevos;
        const Saved guardado = sqlca.save([&]() -> Mensaje {
            que = antes;
            nuevos = nuevos_antes;
            // Another till may read the same file
            sqlca.value("SELECT pro_pk FROM proveedores WHERE pro_pk = ? FOR UPDATE", que.pro_pk);
            const bool repetido = hechas ? recibidas(que, total) != hechas
                : !que.repetir && !sqlca.value("SELECT 1 FROM pedidos_cab WHERE " + DEL_ALBARAN + " LIMIT 1", que.pro_pk,
                                                nvo_proveedores().f_tras_intercambio(que.pro_pk), que.albaran).isNull();
            return repetido ? ALBARAN_REPETIDO : f_recibir(que, albaran, tanda, nuevos);
        });
        if (!guardado) return hechas > primera ? IMPORTACION_INTERRUMPIDA : motivo(guardado);
        progreso.f_hechos(hasta - hechas);
    }
    return {};
}

/// The labels that an order has now and hadn't before: one entry for each article and size, whatever lines it came on.
static QList<str_etiqueta> nuevas(const QList<str_etiqueta> &antes, const QList<str_etiqueta> &ahora) {
    const auto de = [](const str_etiqueta &e) { return std::tuple(e.art_pk, e.talla.pk, e.talla.alm); };
    std::map<std::tuple<long, long, long>, long> habia;
    for (const str_etiqueta &etiqueta : antes) habia[de(etiqueta)] += etiqueta.cantidad;
    QList<str_etiqueta> llegadas;
    for (str_etiqueta etiqueta : ahora) {
        long &sobran = habia[de(etiqueta)];
        const long conocidas = std::min(sobran, etiqueta.cantidad);
        sobran -= conocidas;
        etiqueta.cantidad -= conocidas;
        if (etiqueta.cantidad > 0) llegadas << etiqueta;
    }
    return llegadas;
}

Mensaje nvo_importar::f_recibir(str_importacion &que, const QString &albaran, const QList<Row> &lineas, std::map<QString, long> &nuevos) {
    QList<long> conocidos;
    for (const Row &linea : lineas) if (linea["art_pk"] > 0) conocidos << linea["art_pk"].toLong();
    nvo_stock().f_bloquear(conocidos);
    const bool por_tallas = porTallasPedidas(que);
    const QList<str_etiqueta> antes = por_tallas ? gnvo_pedidos->f_etiquetas(que.pedido) : QList<str_etiqueta>();
    QList<str_leido> leidos;
    for (const Row &linea : lineas) {
        const QString referencia = linea["proa_ref"].text().trimmed();
        const QString descripcion = linea["art_desc"].text().trimmed();
        const Decimal precio = linea["proa_precio"];
        long articulo = linea["art_pk"].toLong();
        if (articulo > 0) {
            sqlca.exec("UPDATE articulos SET art_desc = ? WHERE art_pk = ?", descripcion, articulo);
        } else if (long &nuevo = nuevos[lower(referencia)]; nuevo > 0) {
            articulo = nuevo;
        } else {
            QString color;
            articulo = nuevo = gnvo_articulos->nuevo_articulo(linea["famart_pk"], descripcion, precio, referencia, color);
            if (articulo < 1) return NO_GUARDADO;
            que.color_nuevo = que.color_nuevo || color == "NUEVO COLOR";
        }
        if (sqlca.value("SELECT 1 FROM pro_articulo WHERE art_pk = ? AND pro_pk = ? LIMIT 1", articulo, que.pro_pk).isNull())
            gnvo_articulos->f_pro_articulo({.art_pk = articulo, .pro_pk = que.pro_pk, .proa_precio = precio, .proa_ref = referencia});
        leidos << str_leido {.art_pk = articulo, .cantidad = linea["proa_stock"], .precio = precio,
                              .defectuosos = linea["defecto"].orZero(), .rotos = linea["rotura"].orZero()};
        if (!por_tallas) que.etiquetas << etiquetaDe(linea, articulo, que);
    }
    ShopKey pedido = que.pedido;
    if (!pedido) pedido = {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = que.pro_pk, .estped_pk = ENVIADO}), gi_almacen};
    if (!pedido) return PEDIDO_NO_CREADO;
    const Mensaje aviso = gnvo_pedidos->f_recibir_leidos(pedido, albaran, leidos);
    if (!aviso && por_tallas) que.etiquetas += nuevas(antes, gnvo_pedidos->f_etiquetas(pedido));
    return aviso;
}
