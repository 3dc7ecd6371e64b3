/*
 * Turns a text file of delivery notes into orders, in two steps. f_leer_albaranes makes a row of
 * each text line that isn't blank and has f_revisar_albaran judge it, which fills error and aviso.
 * f_importar later takes the rows whose marcado is 1, gathers them by delivery note and writes the
 * orders within one save(). It goes by marcado alone and doesn't look at error, so the marks must
 * be right before it is called.
 */
#include "datawindow/datastore.h"
#include "system/files.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/precios.h"
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/progreso.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <map>

/// Which orders count as those of a delivery note: only one with which nothing has been done yet, or any that hasn't been withdrawn.
enum class Pedido { SinEnviar, Cualquiera };
// Where several orders bear the same reference, the one with the highest pecab_pk counts. The if()
// picks one of two conditions, but both states are bound either way, so the arguments must keep
// the order of the question marks.
static long importado(const QString &albaran, Pedido cual) {
    return sqlca.value("SELECT max(pecab_pk) FROM pedidos_cab WHERE pecab_referencia = ? AND pecab_alm = ? AND pro_pk IN (1, ?) AND if(?,"
                       " estped_pk = ? AND ifnull(frp_pk, 0) = 0, estped_pk <> ?)",
                       albaran, gi_almacen, nvo_proveedores().f_tras_intercambio(1), cual == Pedido::SinEnviar,
                       NO_ENVIADO, ANULADO).toLong();
}

bool nvo_pedidos::f_leer_albaranes(const QString &ps_archivo, DataStore &lineas) {
    TextFile archivo(ps_archivo);
    QStringList textos;
    // Reads everything first, so that the progress window knows the total. A file that can't be
    // opened gives no texts, and the method answers false.
    for (QString texto; archivo && archivo.read(texto) >= 0;) if (!texto.trimmed().isEmpty()) textos << texto;
    bool hay_lineas = false;
    Progreso progreso {14402, long(textos.size())};
    for (const QString &texto : textos) {
        // Cuts a field out by position, counted from 0. The price has seven places from 12 and two
        // decimals from 19: "0000012" and "50" become "0000012,50". Past the end of a short line
        // the field is empty.
        const auto campo = [&texto](int desde, int ancho) { return texto.mid(desde, ancho).trimmed(); };
        Row linea = lineas.row(lineas.insertRow());
        if (texto.size() > 40) linea.set("art_desc", texto.left(255)).set("marcado", 0); // so long a text is no line of a delivery note
        else
            linea.set("almacen", toLong(campo(0, 3))).set("art_pk", toLong(campo(6, 6)))
                .set("precio", toDecimal(campo(12, 7) + ',' + campo(19, 2)))
                      .set("cantidad", toLong(campo(21, 6))).set("albaran", campo(27, 9));
        f_revisar_albaran(linea);
        hay_lineas = hay_lineas || (linea["cantidad"] > 0 && !linea["albaran"].text().isEmpty()); // its article may be unknown
        // A note that has an order already is no error, but importing it again takes somebody who
        // sets the mark.
        if (linea["error"] == 0 && !linea["aviso"].text().isEmpty()) linea.set("marcado", 0);
        if (linea.number() % 100 == 0) progreso.f_hechos(100);
    }
    return hay_lineas;
}

// The first check that fails gives the message. Both error and aviso are written each time, so a
// corrected row loses its old message. A price of 0 passes.
void nvo_pedidos::f_revisar_albaran(Row linea) {
    const QString albaran = linea["albaran"].text().trimmed();
    const Value articulo = sqlca.value("SELECT art_desc FROM articulos WHERE art_pk = ?", linea["art_pk"]);
    if (!articulo.isNull()) linea.set("art_desc", articulo);
    Mensaje fallo;
    if (albaran.isEmpty()) fallo = {12203, "Falta el número del albarán"};
    else if (articulo.isNull()) fallo = falta({12204, "El artículo no existe"});
    else if (!(linea["cantidad"] > 0)) fallo = {12205, "Falta la cantidad"};
    else if (linea["precio"] < 0) fallo = {12211, "Falta el precio"};
    const long pedido = fallo ? 0 : importado(albaran, Pedido::Cualquiera);
    QString aviso = "";
    if (fallo) aviso = idioma->getitem(fallo);
    else if (pedido > 0) aviso = idioma->getitem({12206, "Ya importado: pedido %1"}, QString::number(pedido));
    linea.set("error", fallo ? 1 : 0).set("aviso", aviso);
}

Mensaje nvo_pedidos::f_importar(DataStore &lineas) {
    std::map<QString, QList<str_linea_pedido>> albaranes;
    Progreso progreso {14402, lineas.rowCount()};
    for (const Row linea : lineas) {
        if (linea.number() % 100 == 0) progreso.f_hechos(100);
        if (linea["marcado"] != 1) continue;
        const long articulo = linea["art_pk"].toLong();
        const long almacen = linea["almacen"] > 0 ? linea["almacen"].toLong() : gi_almacen;
        // Supplier 0 is left out. For supplier 1 the comparison pro_pk <> 1 gives 0, which sorts
        // before the 1 of other suppliers; the lowest proa_pk settles a tie.
        const Value proa_pk = sqlca.value("SELECT proa_pk FROM pro_articulo WHERE art_pk = ? AND NOT pro_pk <=> 0"
                                          " ORDER BY pro_pk <> 1, proa_pk LIMIT 1",
                                          articulo);
        albaranes[linea["albaran"].text().trimmed()]
            << str_linea_pedido {.proa_pk = proa_pk > 0 ? proa_pk.toLong() : gnvo_articulos->f_dame_proa_pk(articulo, 1),
                                 .pedet_cant = linea["cantidad"],
                                 .pedet_precio = sinIva(linea["precio"].orZero(), gnvo_articulos->f_get_iva(articulo).orZero())
                                 .round(3), .talla = {gnvo_articulos->f_talla_por_contar(articulo, almacen), almacen}};
    }
    return motivo(sqlca.save([&] {
        if (albaranes.empty()) return SIN_DATOS;
        for (const auto &[albaran, pedidas] : albaranes) {
            // An order for this note that is still unsent gets the lines added to those it has.
            // Otherwise a new one is made for supplier 1.
            ShopKey pedido {importado(albaran, Pedido::SinEnviar), gi_almacen};
            if (!pedido) pedido.pk = f_crearpedidos_cab({.pro_pk = 1, .pecab_referencia = albaran});
            if (!pedido || f_crearpedidos_det(pedido, pedidas) < 0) return PEDIDO_NO_CREADO;
            f_actualiza_importes_cabecera(pedido);
        }
        return 0;
    }));
}
