/*
 * Lists articles with their sales in a period, and opens the sales of one article in detail.
 * f_leer turns the filters above the list into a Where and the retrieval arguments, then calls
 * f_columnas to fit headings and column widths to the result. The two share state: f_leer sets
 * ib_agrupado and is_num_ventas, which f_columnas puts into the layout, so it has to come second.
 * Enter or a double click on a row goes to f_ventas_tallas, which hands the article and the period
 * to w_ventas_tallas.
 */
#include "zoqarticulos/listings/w_listado_articulos.h"
#include "values/text.h"
#include "windows/program.h"
#include "zoqarticulos/columnas.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqarticulos/listings/w_ventas_tallas.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_dw.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_listado_articulos> opens {"w_listado_articulos"};

w_listado_articulos::w_listado_articulos() : w_listado(10587) {
    change({.title = "Listado de artículos", .tag = "I:10586#"});
    em_1.setDate(QDate(nvotime->f_today().year(), 1, 1));        // this year's sales: all of them take seconds
    gb_3.resize(gb_3.width(), 432);
    dw_1.change({.at = {.y = 452, .height = 2300}, .layout = "dw_masvendidos"});
    for (uvo_dropdown *lista : {&uo_2, &uo_6}) lista->f_init();
    uo_7.f_init(nvologin->f_sus_almacenes());
    // f_leer pastes the chosen text into the SQL condition, so each item after the blank first one
    // must be a valid comparison operator.
    ddlb_1.setItems({"", ">", ">=", "=", "<=", "<"});
    showAll(on(VARIOS_ALMACENES), {&st_14, &uo_7});
    showAll(on(TEMPORADAS), {&st_16, &uo_6});
    cb_1.setVisible(on(ETIQUETAS));

    // Labels are printed for the first selected row; with none selected, row.number() is not above
    // 0 and nothing happens.
    cb_1.clicked = [this] {
        if (const Row articulo = dw_1.row(dw_1.nextSelected(0)); articulo.number() > 0)
            printLabels({.lista = {{.art_pk = articulo["art_pk"].toLong(), .pro_pk = articulo["pro_pk"].toLong(), .cantidad = 0}}});
    };
    dw_1.doubleclicked = [this](long fila) {
        // A double click outside the rows sorts. The family goes in front of the order while the
        // list is grouped, since a group needs its rows next to each other.
        if (fila > 0) f_ventas_tallas();
        else gv_dw->ordenar(dw_1, ib_agrupado ? "famart_pk A, " : "");
    };
    dw_1.enter = [this] {
        f_ventas_tallas();
        return 1;
    };
}

long w_listado_articulos::key(Key tecla, Modifiers) {
    if (tecla != Key::F6) return 0;
    uo_1.cb_buscar.clicked.post();
    return 1;
}

void w_listado_articulos::f_leer() {
    const auto [desde, hasta] = f_periodo();
    Where filtro = Where().given("articulos.tempo_pk = ?", uo_6.f_get_data()).given("articulos.famart_pk = ?", uo_2.f_get_data());
    if (cbx_1.checked()) filtro.add("art_modificado = 1");
    // Item 1 is the blank, so both an operator and a number are needed. With ">=" and "5" the
    // condition is "art_stock_actual >= ?" with 5 as its value.
    if (ddlb_1.selected() > 1 && !sle_stock.text().trimmed().isEmpty())
        filtro.add("art_stock_actual " + ddlb_1.text() + " ?", toDecimal(sle_stock.text()));
    // Compared before ib_agrupado takes the new value; afterwards a change of grouping could no
    // longer be noticed, and the old order would stay.
    const bool otros_grupos = ib_agrupado != cbx_2.checked();
    ib_agrupado = cbx_2.checked();
    is_almacen = uo_7.f_get_row() > 0 ? idioma->getitem({11581, "Almacén: %1"}, {uo_7.f_get_desc()}) : "";
    // Counts the tickets of the whole period, whatever family, warehouse or supplier is chosen.
    is_num_ventas = idioma->getitem({11580, "Número de tickets: %1"}, {
        sqlca.value("SELECT count(*) FROM ventas_cab WHERE venca_fecha BETWEEN ? AND ?", desde, hasta).text()});
    dw_1.reset();
    // Quicker than the server does it. An order that the user has chosen stays
    if (otros_grupos || dw_1.sortText().isEmpty())
        dw_1.setSort(QString(ib_agrupado ? "famart_pk A, " : "") + "cantidad D, art_desc A, proa_pk A");
    dw_1.retrieve({desde, hasta, uo_7.f_get_row() > 0 ? uo_7.f_get_data() : Value(0), Value(uo_1.f_buscado())}, filtro);
    f_columnas(dw_1);
}

/// Gives the descriptions and their heading the room that they need, and the suppliers what they need of the rest.
static void f_repartir(DataStore &lista, long sobra) {
    if (lista.rowCount() < 1) return;
    // Width of the heading or of the longest text shown, plus a margin. It measures no more than
    // 1000 rows to stay quick, so a longer text further down does not count.
    const auto largo = [&](const char *columna) {
        const int objeto = lista.layout().objectNumber(columna);
        int mayor = textWidth(lista.get(QString(columna) + "_t.text").text(), -9, true);
        for (long fila = 1; fila <= std::min(lista.rowCount(), 1000L); ++fila)
            mayor = std::max(mayor, textWidth(lista.shown(objeto, fila), -9));
        return mayor + 60L;
    };
    const long juntos = lista.get("articulo.width").toLong() + lista.get("proveedor.width").toLong() + sobra;
    // The supplier gets what the description leaves, at least 470, but no more than its own need,
    // for which 300 is the least. With 2000 to share, a description of 1400 and a supplier of 700,
    // the supplier gets 600. If the description needs 1800, the supplier still gets 470 and the
    // description 1530.
    const long proveedor = std::min(std::max(juntos - largo("articulo"), 470L), std::max(largo("proveedor"), 300L));
    lista.set("proveedor.width", proveedor);
    lista.set("articulo.width", juntos - proveedor);
}

void w_listado_articulos::f_columnas(DataStore &lista) {
    ::f_columnas(lista);
    // The family heading belongs to the group band, which disappears at height 0 when the list is
    // not grouped.
    lista.set("DataWindow.Header.1.Height", ib_agrupado ? 72 : 0);
    lista.set("num_ventas.text", is_num_ventas);
    f_repartir(lista, &lista == &dw_1 ? 0 : 350);                // there is more room on paper
}

void w_listado_articulos::f_limpiar() {
    for (uvo_dropdown *lista : {&uo_2, &uo_6, &uo_7}) lista->f_select_row(1);
    uo_1.reset();
    for (CheckBox *casilla : {&cbx_1, &cbx_2}) casilla->setChecked(false);
    ddlb_1.selectItem(1);
    sle_stock.setText("");
    w_listado::f_limpiar();
}

// Clears the filters first, so that no earlier choice hides a changed article. The order matters:
// f_limpiar also unticks cbx_1.
void w_listado_articulos::f_cambio_precios() {
    f_limpiar();
    cbx_1.setChecked(true);
    f_retrieve();
}

// Does nothing without sizes or without a current row. The warehouse comes from the row, not from
// uo_7.
void w_listado_articulos::f_ventas_tallas() {
    const Row articulo = dw_1.current();
    if (!on(TALLAS) || articulo.number() < 1) return;
    const auto [desde, hasta] = f_periodo();
    ask("w_ventas_tallas", str_ventas_talla {articulo["art_pk"].toLong(), desde, hasta, articulo["almacen"].toLong()});
}
