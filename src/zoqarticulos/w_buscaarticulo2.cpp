/*
 * Extends the article search with sizes, warehouses, seasons, a photo and reservations. It changes
 * the layout and the SQL fragments of the base class, whose f_actualizar then searches through the
 * f_filtro overridden here. With BUSQUEDA_ABIERTA closing only hides the window: closequery sets
 * ib_en_memoria, and the next activate clears it and refreshes the search.
 */
#include "zoqarticulos/w_buscaarticulo2.h"
#include "zoqarticulos/columnas.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/lists/releer.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_buscaarticulo2> opens {"w_buscaarticulo2"};

w_buscaarticulo2::w_buscaarticulo2() {
    change({.width = 4480, .height = 2200});
    // concat_ws leaves out null columns, where concat would make the whole text null. The line
    // break keeps a word from matching across the end of one column and the start of the next.
    is_donde = "concat_ws('\n', art_desc, art_ref, art_etiqueta)";
    is_stock = "coalesce(talla_stock, art_stock_actual)";
    gb_1.change({.at = {.height = 468}});
    sle_ref.setVisible(false);
    st_3.change({.text = "Familia:", .tag = "I:10497#"});
    uo_1.change({.at = {.x = 370, .width = 1373}});
    dw_listadoarticulos.change({.at = {23, 492, 4414, 1600}, .layout = "dw_listado_art_busca2"});

    for (uvo_dropdown *lista : {&uo_2, &uo_12}) lista->selectionchanged = [this](long, bool usuario) { if (usuario) f_actualizar(); };
    pb_1.clicked = [this] { f_reservar(); };
    // The server sorts the articles alone, which is many times quicker; the sizes of each get their order here.
    dw_listadoarticulos.retrieveend = [this] {
        // Numbers the articles in the order in which they arrive: rows of articles 7, 7, 3 get 0,
        // 0, 1. The size of the map is taken before the insertion, and a known article keeps its
        // first number.
        std::map<qint64, long> orden;
        for (Row talla : dw_listadoarticulos) talla.set("orden", orden.try_emplace(talla["art_pk"].toLong(), orden.size()).first->second);
        dw_listadoarticulos.setSort("orden A, talla_alm A, color_pk A, tipta_pk A");
        dw_listadoarticulos.setSort("");
    };
    dw_listadoarticulos.ue_accion = [this](long fila) {
        const Row articulo = dw_listadoarticulos.row(fila);
        // f_init is false for an article without a photo, so the box is hidden instead of showing
        // the substitute picture.
        uo_3.setVisible(uo_3.f_init(articulo["art_pk"].toLong()));
        // A reservation makes sense only for a row that lies in another warehouse.
        pb_1.setEnabled(articulo["talla_alm"] > 0 && articulo["talla_alm"] != gi_almacen);
    };
}

void w_buscaarticulo2::open() {
    uo_2.is_opcional = idioma->getitem({11489, "Todos los almacenes"});
    uo_2.f_init(nvologin->f_sus_almacenes());
    uo_2.f_find_item(gi_almacen);
    uo_12.is_opcional = idioma->getitem({11506, "Todas las temporadas"});
    uo_12.f_init();
    uo_12.setVisible(on(TEMPORADAS));
    f_columnas(dw_listadoarticulos);
    pb_1.setVisible(on(PETICIONES));
    // Comes after the lists are filled and the own warehouse is chosen, because it makes the first
    // search and f_filtro reads them.
    w_buscaarticulo::open();
    if (parameter().number() != 1) return;
    ib_en_memoria = true;                        // a window that shows for a moment would take the keyboard from the one behind it
    setVisible(false);
}

void w_buscaarticulo2::activate() {
    // Only a window that was hidden starts afresh; one that merely regains the focus keeps its
    // list.
    if (!std::exchange(ib_en_memoria, false)) return;
    releerDesplegables(*this);
    uo_1.f_find_item(-1);
    uo_2.f_find_item(gi_almacen);
    f_actualizar();
    sle_nombre.setFocus();
    sle_nombre.selectAll();                      // the next search replaces the last one
}

bool w_buscaarticulo2::closequery() {
    if (!on(BUSQUEDA_ABIERTA) || !visible()) return true;      // a hidden window is only asked when the program ends
    ib_en_memoria = true;
    setVisible(false);
    // Refuses to close, so that the window can be shown again without being built anew.
    return false;
}

void w_buscaarticulo2::f_limpiar() {
    uo_2.f_find_item(-1);
    uo_12.f_find_item(-1);
    // Last, since it also searches: the lists above must be reset by then.
    w_buscaarticulo::f_limpiar();
}

Where w_buscaarticulo2::f_filtro() {
    // Rows without a size pass whichever warehouse is chosen, as they belong to none.
    Where filtro = w_buscaarticulo::f_filtro().given("articulos.tempo_pk = ?", uo_12.f_get_data())
        .given("talla_pk IS NULL OR talla_alm = ?", uo_2.f_get_data());
    // Where stock lies in size rows nothing is sold without one
    return filtro.add(porTallas() ? "talla_activo_sn = 1" : "talla_pk IS NULL OR talla_activo_sn = 1");
}

void w_buscaarticulo2::f_reservar() {
    const Row articulo = dw_listadoarticulos.current();
    if (articulo.number() < 1) return;
    const long almacen = articulo["talla_alm"].toLong();
    if (almacen < 1 || almacen == gi_almacen) return showError({11398, "Este artículo ya está en su almacén. No hace falta reservarlo."});
    if (reserva->f_hacer_reserva(articulo["proa_ref"], articulo["talla_pk"].toLong(), 1, almacen, str_reserva::Pedida))
        st_5.f_hecho(idioma->getitem({11456, "Petición enviada"}));
    else showError({10085, "No se han podido guardar los datos"});
}
