/*
 * Turns the filter fields into a condition for dw_tarifas and prints the rows that were retrieved.
 * f_listar() reads the fields anew at each call, while f_limpiar() resets them without listing, so
 * list and fields may differ until the next search.
 */
#include "zoqarticulos/file/uo_listado_articulos.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqprint/papel.h"

uo_listado_articulos::uo_listado_articulos(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    for (uvo_dropdown *lista : {&uo_3, &uo_5}) lista->f_init();
    showAll(on(TEMPORADAS), {&st_15, &uo_5});
    dw_tarifas.set("art_stock_actual.format", quantityMask());
    f_buscar_con_enter(em_2, [this] { f_listar(); });
    cb_listar.clicked = [this] { f_listar(); };
    cb_limpio.clicked = [this] { f_limpiar(); };
    cb_imprimir.clicked = [this] { f_imprimir(); };
}

void uo_listado_articulos::f_listar() {
    Where filtro = gnvo_articulos->f_palabras(em_2.text()).given("articulos.famart_pk = ?", uo_3.f_get_data())
        .given("tempo_pk = ?", uo_5.f_get_data());
    if (cbx_dto.checked()) filtro.add("art_dto > 0");
    // With a minimum of 5 an article with 4 is listed, one with 5 isn't. Where either number is
    // null, SQL leaves the article out.
    if (cbx_stock.checked()) filtro.add("art_stock_actual < art_stock_min");
    hourglass();
    // An article can take several rows, one for each supplier reference. Its key in the order
    // keeps them together when another article has the same description.
    dw_tarifas.retrieve({}, filtro.orderBy("art_desc, articulos.art_pk, proa_ref"));
}

void uo_listado_articulos::f_limpiar() {
    for (uvo_dropdown *lista : {&uo_3, &uo_5}) lista->f_select_row(1);
    for (CheckBox *casilla : {&cbx_dto, &cbx_stock}) casilla->setChecked(false);
    em_2.setText("");
}

long uo_listado_articulos::f_imprimir() {
    const QString titulo = idioma->getitem({10586, "Listado de artículos"});
    return f_imprimir_lista(dw_tarifas, titulo, [&](DataStore &hoja) {
        f_papel(hoja, dw_tarifas, {.titulo = titulo});
        DataStore &lista = hoja.child("dw_1");
        // The printed list is a child with a layout of its own, so the mask that the constructor
        // set on the screen list has to be set here too.
        lista.set("art_stock_actual.format", quantityMask());
        lista.set("familia.width", 950);         // there is more room than on the screen
        lista.set("descripcion.width", 2150);
    });
}
