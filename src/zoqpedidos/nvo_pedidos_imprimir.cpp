/*
 * Gives an order out in three forms: on paper, as a text file with tabs, and as a list of labels.
 * Each method reads the order afresh from the database by both parts of its key, pk and alm, and
 * none needs another to have run before.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "sql/cursor.h"
#include "system/files.h"
#include "values/mask.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

Mensaje nvo_pedidos::f_imprimir(const ShopKey &pedido) {
    DataStore papel("dwc_print");
    papel.retrieve({pedido.pk, pedido.alm, on(TALLAS) ? 1 : 0});
    DataStore &cabecera = papel.child("dw_cabecera");
    if (cabecera.rowCount() == 0) return NO_IMPRESO;                  // no such order
    const std::pair<const char *, QString> textos[] = {
        {"dir", datos->f_dir()}, {"poblacion_tienda", datos->f_poblacion()}, {"tel", datos->f_telf()}, {"fax", datos->f_fax()}};
    for (const auto &[nombre, texto] : textos) cabecera.set(QString(nombre) + ".text", texto);
    cabecera.set("fax_t.visible", datos->f_fax().isEmpty() ? 0 : 1);
    // Without the logo file the shop's name stands in its place. The path is relative, so it
    // depends on the working directory.
    if (!fileExists("recursos\\logo_vertical.gif")) cabecera.set("tienda.text", datos->f_nombre());
    idioma->f_formatear(papel);
    // An order with a destination is titled as a transfer. The title and the order number together
    // name the print job, such as "Pedido 57".
    const bool traspaso = !cabecera.item(1, "destino").text().isEmpty();
    const QString titulo = idioma->getitem(traspaso ? numeroDe(11852, "Traspaso") : numeroDe(14610, "Pedido"));
    return print(papel, {.printer = lsi_listados, .name = QString("%1 %2").arg(titulo).arg(pedido.pk)}) ? 0 : NO_IMPRESO;
}

// An order without lines gives a file with headings only, and still true.
bool nvo_pedidos::f_archivar(const ShopKey &pedido, const QString &ps_archivo) {
    TextFile archivo(ps_archivo, TextFile::Replace);
    if (!archivo) return false;
    QStringList titulos;
    // The headings stand in the order of the columns selected below; a change to one needs the
    // same in the other.
    for (const long titulo : {61, 198, 60, 64}) titulos << idioma->getitem(titulo);
    if (on(TALLAS)) titulos << "Talla" << "Color";
    archivo.write(titulos.join('\t'));
    // The left joins keep lines that have no size or colour. Prices are cut, not rounded: 3.999 is
    // written as 3.99.
    Cursor lineas(sqlca, "SELECT proa_ref, pedet_cant, art_desc, truncate(proa_precio, 2), tipta_desc, color_desc"
                         " FROM pedidos_det JOIN pro_articulo USING (proa_pk) JOIN articulos USING (art_pk)"
                         " LEFT JOIN tallas ON tallas.talla_pk = pedidos_det.talla_pk AND tallas.talla_alm = pedidos_det.talla_alm"
                         " LEFT JOIN tipo_talla ON tipo_talla.tipta_pk = tallas.tipta_pk"
                         " LEFT JOIN color ON color.color_pk = tallas.color_pk"
                         " WHERE pecab_pk = ? AND pecab_alm = ? ORDER BY pedet_pk", {pedido.pk, pedido.alm});
    while (lineas.next()) {
        QStringList linea;
        // The headings set the number of columns: without TALLAS there are four, and the size and
        // colour that were selected stay out.
        for (int columna = 0; columna < titulos.size(); ++columna) {
            const Value valor = lineas.value(columna);
            linea << (valor.isNumber() ? shown(valor) : fromCodePage(toCodePage(valor.text())));       // whatever letters the name has
            // A tab or line break within a name would shift the columns or split the row.
            for (const char corte : {'\t', '\r', '\n'}) linea.last().replace(corte, ' ');
        }
        archivo.write(linea.join('\t'));
    }
    // The loop ends when next() gives no more rows, so failed() is asked whether the reading broke
    // off early.
    return archivo.close() && !lineas.failed();
}

// Labels go by what has arrived, not by what was ordered: of 10 ordered and 4 received, cantidad
// is 4. Lines with nothing received, or with goods going back below 0, get none.
QList<str_etiqueta> nvo_pedidos::f_etiquetas(const ShopKey &pedido) {
    QList<str_etiqueta> etiquetas;
    Cursor lineas(sqlca, "SELECT art_pk, pro_pk, talla_pk, talla_alm, pedet_cant_real"
                         " FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE pecab_pk = ? AND pecab_alm = ? AND pedet_cant_real >= 1"
                         " ORDER BY pedet_pk",
                  {pedido.pk, pedido.alm});
    const auto numero = [&](int columna) { return lineas.value(columna).toLong(); };
    while (lineas.next()) etiquetas += {.art_pk = numero(0), .pro_pk = numero(1), .talla = {numero(2), numero(3)}, .cantidad = numero(4)};
    return etiquetas;
}
