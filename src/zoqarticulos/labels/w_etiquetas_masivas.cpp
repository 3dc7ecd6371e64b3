/*
 * Builds up a list of articles by scanning or searching and hands it to printLabels() as one
 * request. The search box holds the article at hand; f_anadir() finds or makes its row, and
 * f_etiqueta() turns a row back into label data for both the preview and the printing. The focus
 * returns to the search box after these steps, so that scanning can go on.
 */
#include "zoqarticulos/labels/w_etiquetas_masivas.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqkernel/nvo_descriptor.h"

static const Opens<w_etiquetas_masivas> opens {"w_etiquetas_masivas"};

w_etiquetas_masivas::w_etiquetas_masivas() {
    change({.width = 3560, .height = 1036, .title = "Impresión masiva de etiquetas", .tag = "I:11259#"});
    uo_1.f_copias(false);                        // each line has its own number of labels
    cb_1.clicked = [this] { f_anadir(); };
    cb_2.clicked = [this] {
        if (const long fila = dw_1.nextSelected(0)) dw_1.deleteRow(fila);
        f_otro();
    };
    pb_1.clicked = [this] { leave(); };
    pb_2.clicked = [this] {
        QList<str_etiqueta> lista;
        for (long fila = 1; fila <= dw_1.rowCount(); ++fila) lista += f_etiqueta(fila);
        if (!lista.isEmpty()) printLabels({lista, uo_1.il_tipo_etiqueta()});
        f_otro();
    };
    dw_1.ue_accion = [this](long fila) { uo_1.f_init(f_etiqueta(fila)); };
    // A click outside the rows gives 0, which has no label to show.
    dw_1.clicked += [this](long fila) { if (fila > 0) dw_1.ue_accion(fila); };
}

void w_etiquetas_masivas::open() {
    // Without sizes the two columns close up and the description takes their room.
    if (!on(TALLAS)) {
        for (const char *columna : {"talla.width", "tono.width"}) dw_1.set(columna, 0);
        dw_1.set("descripcion.width", 1160);
    }
    w_raiz::open();
    f_otro();
}

void w_etiquetas_masivas::f_leido(const QString &codigo) {
    uo_2.init(codigo);
    const long lineas = dw_1.rowCount();
    // An unchanged row count means that the article was already listed, so one is added to its
    // number. A new row starts at 1 and is left alone: three scans of one article give 1, 2 and 3.
    if (const long fila = f_anadir(); fila > 0 && dw_1.rowCount() == lineas) dw_1.setItem(fila, "num", dw_1.item(fila, "num").orZero() + 1);
}

void w_etiquetas_masivas::f_otro() {
    uo_2.sle_codigo.setFocus();
    uo_2.sle_codigo.selectAll();
}

long w_etiquetas_masivas::f_anadir() {
    const str_paso_ventana &articulo = uo_2.istr;
    f_otro();
    // A known article gives its row, and an empty search box gives 0. The number of labels isn't
    // touched here, so the add button doesn't raise it.
    if (const long fila = f_fila(dw_1, articulo); fila > 0 || !articulo) return fila;
    const long fila = dw_1.insertRow();
    dw_1.row(fila).set("art_pk", articulo.pk).set("pro_pk", articulo.pro_pk).set("talla_pk", articulo.talla.pk)
        .set("talla_alm", articulo.talla.alm).set("tipta_pk", articulo.tipta_pk).set("color_pk", articulo.color_pk)
        .set("num", 1).set("art_ref", articulo.referencia).set("art_desc", articulo.descripcion)
        .set("talla", gnvo_articulos->f_get_talla(articulo.tipta_pk))
        .set("color", gnvo_articulos->f_get_color(articulo.color_pk));
    dw_1.f_select_row(fila);
    // Comes after the columns are filled, since the preview reads them from the row.
    dw_1.ue_accion(fila);
    return fila;
}

str_etiqueta w_etiquetas_masivas::f_etiqueta(long fila) {
    const Row linea = dw_1.row(fila);
    const auto numero = [&](const char *columna) { return linea[columna].toLong(); };
    return {.art_pk = numero("art_pk"), .pro_pk = numero("pro_pk"), .talla = {numero("talla_pk"), numero("talla_alm")},
            .cantidad = numero("num")};
}
