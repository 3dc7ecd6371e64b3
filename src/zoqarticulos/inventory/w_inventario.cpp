/*
 * Lists articles with their stock, takes the counts typed beside it and saves them together.
 * Typing goes through itemchanged to f_contar, which stores the count in contados; that map, not
 * the list, is what wf_guardar saves. Whenever the list is read again, f_listar writes the stored
 * counts back into its rows. Methods that replace, save or print the list call acceptText first,
 * so that the cell still being edited is not lost.
 */
#include "zoqarticulos/inventory/w_inventario.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/columnas.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqprint/papel.h"

static const Opens<w_inventario> opens {"w_inventario"};

// Also used by the window for the terminals' counts, so it relies on nothing but the list it is
// given.
void f_imprimir_recuento(const DataStore &lista) {
    const QString titulo = idioma->getitem({10584, "INVENTARIO"});
    f_imprimir_lista(lista, titulo, [&](DataStore &hoja) {
        f_papel(hoja, lista, {.titulo = titulo, .layout = "dw_print_inventario"});
        f_columnas(hoja.child("dw_1"));
    });
}

w_inventario::w_inventario() {
    change({.width = 4681, .height = 2808, .title = "Actualización del inventario", .tag = "I:11257#", .kind = Kind::Sheet,
            .maximised = true});
    for (uvo_dropdown *lista : {&uo_1, &uo_12}) lista->f_init();
    showAll(on(TEMPORADAS), {&st_12, &uo_12});

    uo_articulo.ue_clicked = [this] { if (!uo_articulo.sle_codigo.text().isEmpty()) f_ir_a(uo_articulo.istr); };
    pb_aceptar.clicked = [this] { f_filtrar(); };
    pb_2.clicked = [this] { f_limpiar(); };
    pb_1.clicked = [this] { if (wf_guardar()) uo_articulo.sle_codigo.setFocus(); };
    pb_imprimir.clicked = [this] { wf_imprimir(); };
    pb_cerrar.clicked = [this] { leave(); };
    // The result of f_contar decides what becomes of the typed text.
    dw_inventario.itemchanged = [this](long fila, const QString &, const QString &texto) { return f_contar(fila, toDecimal(texto)); };
}

void w_inventario::open() {
    constexpr long muchos = 5000; // with more articles than this the list begins with one family, since all of them take seconds
    w_raiz::open();
    f_columnas(dw_inventario);
    if (on(SOLO_ENTEROS)) dw_inventario.set("tallas_stock.editmask.mask", "###,###,###");        // an emptied one stays empty
    // With 5001 articles a family is chosen, with 5000 none. The comparison in ORDER BY is false
    // for other families and true for 9, and false sorts first; the rest go by description. This
    // must happen before f_filtrar, which reads the box.
    if (sqlca.value("SELECT count(*) FROM articulos").toLong() > muchos)
        uo_1.f_find_item(sqlca.value("SELECT famart_pk FROM fam_articulo WHERE famart_pk IN (SELECT famart_pk FROM articulos"
                                     " WHERE estart_pk = 1) ORDER BY famart_pk = 9, famart_desc LIMIT 1"));    // written-off goods last
    f_filtrar();
    dw_inventario.setColumn("tallas_stock");     // a click beside a count leads to it already
    uo_articulo.sle_codigo.setFocus();
}

// ---- The list

/// Articles whose sizes are all out of use are left out.
void w_inventario::f_leer(const Where &condiciones) {
    const long almacen = porTallas() ? gi_almacen : 0;
    const QString sin_filas = "NOT EXISTS (SELECT * FROM tallas AS fila WHERE fila.art_pk = articulos.art_pk AND fila.talla_alm = ?)";
    // An article with size rows in this warehouse but none joined has a null talla_pk and also
    // fails NOT EXISTS, so it drops out. One without size rows passes the second test. Both places
    // need the same warehouse number.
    dw_inventario.retrieve({almacen}, Where().add(condiciones).add("talla_pk IS NOT NULL OR " + sin_filas, almacen));
}

// Identifies a count independently of its row number, which changes with each reading of the list.
w_inventario::Clave w_inventario::f_clave(const Row &linea) {
    return {linea["articulos_art_pk"].toLong(), linea["tallas_talla_pk"].toLong(), linea["tallas_talla_alm"].toLong()};
}

void w_inventario::f_listar(const Where &condiciones) {
    hourglass();
    f_leer(condiciones);
    if (contados.empty()) return;
    // Overwrites the freshly read stock with the one stored at counting, so both columns of a
    // counted row belong to the same moment. Counts whose rows aren't listed stay in the map.
    for (Row linea : dw_inventario)
        if (const auto contado = contados.find(f_clave(linea)); contado != contados.end())
            linea.set("tallas_talla_stock", contado->second.habia).set("tallas_stock", contado->second.hay);
}

void w_inventario::f_filtrar() {
    // Stores the last count before the rows are replaced; if it is refused, the list stays.
    if (!dw_inventario.acceptText()) return;
    Where condiciones = Where().given("articulos.famart_pk = ?", uo_1.f_get_data()).given("articulos.tempo_pk = ?", uo_12.f_get_data());
    condiciones.add(uo_articulo.f_filtro("articulos.art_pk = ?"));
    f_listar(condiciones);
    if (dw_inventario.rowCount() > 0) dw_inventario.setFocus();  // the list reads the next scan, too
    else uo_articulo.sle_codigo.setFocus();
}

bool w_inventario::f_limpiar() {
    if (!closequery()) return false;
    // Needed besides emptying the list, as f_listar would otherwise put the dropped counts back.
    contados.clear();
    for (uvo_dropdown *lista : {&uo_1, &uo_12}) lista->f_select_row(1);
    uo_articulo.reset();
    dw_inventario.reset();
    uo_articulo.sle_codigo.setFocus();
    return true;
}

// ---- Counting

/// Keeps a count with the stock of this moment: what was sold until now has left the shelf already. One that is taken back is none.
long w_inventario::f_contar(long fila, const Decimal &pd_cantidad) {
    Row linea = dw_inventario.row(fila);
    // With a stock of 12 and a count of 10, emptying the cell removes the count and shows 12
    // again. The 2 goes with a cell that has been filled here; 1 below goes with a number that
    // can't be a count.
    if (dw_inventario.text().isEmpty()) {
        contados.erase(f_clave(linea));
        linea.set("tallas_stock", linea["tallas_talla_stock"]);
        return 2;
    }
    if (!nvo_inventario().f_es_cantidad(pd_cantidad)) return 1;
    const auto [articulo, talla, almacen] = f_clave(linea);
    // There is one entry for each key, so counting a row again replaces its earlier count and
    // stock.
    str_recuento &contado = contados[{articulo, talla, almacen}];
    contado = nvo_inventario().f_contar(articulo, {talla, almacen}, pd_cantidad);
    // If the list shows 12 but 2 were sold since, a count of 10 is set against 10 and nothing is
    // missing. Against the listed 12 the sale would be taken off twice.
    linea.set("tallas_talla_stock", contado.habia);
    return 0;
}

long w_inventario::key(Key tecla, Modifiers) {
    if (tecla == Key::F9) {
        post([this] { uo_articulo.f_boton_buscar(); });
        return 1;
    }
    // Only an empty article box makes Enter filter; with a code in it the key is left to others.
    if (tecla == Key::Enter && uo_articulo.sle_codigo.hasFocus() && uo_articulo.sle_codigo.text().isEmpty()) {
        post([this] { f_filtrar(); });
        return 1;
    }
    return 0;
}

void w_inventario::f_leido(const QString &codigo) {
    const bool contable = f_ir_a(gnvo_articulos->f_codigo(codigo));
    uo_articulo.reset();                         // an article that stays there filters the next family's list
    if (!contable) uo_articulo.sle_codigo.setFocus();
}

bool w_inventario::f_ir_a(const str_paso_ventana &articulo) {
    const auto de_aqui = [](const Row &linea) { return linea["tallas_talla_alm"] == gi_almacen; };
    // A function rather than a number, because f_listar below may replace the rows and the article
    // must then be looked up again.
    const auto fila = [&] { return f_fila(dw_inventario, articulo, de_aqui); };
    if (!dw_inventario.acceptText()) return false;
    // What somebody holds in his hands is counted, whatever is listed
    if (articulo && !fila()) f_listar(Where().add("articulos.art_pk = ?", articulo.pk));
    if (dw_inventario.f_escribir(fila(), "tallas_stock")) return true;
    beep();
    st_aviso2.f_aviso(idioma->getitem(falta({250, "No se ha encontrado"})));
    return false;
}

// acceptText comes first since it may add the last typed count to the map. A text that is refused
// counts as pending, too.
bool w_inventario::wf_cambios_pendientes() { return !dw_inventario.acceptText() || !contados.empty(); }

bool w_inventario::wf_guardar() {
    if (!dw_inventario.acceptText()) return false;
    // Nothing to save is a success, not a failure.
    if (contados.empty()) return true;
    hourglass();
    QList<str_recuento> recuentos;
    for (const auto &[donde, contado] : contados) recuentos << contado;
    // Of several suppliers none gets the difference here. After a failure the counts are still in
    // the map, so saving can be tried again.
    if (!nvo_inventario().f_corregir(recuentos, nvo_inventario::Varios::Ninguno)) {
        showUnsaved();
        return false;
    }
    contados.clear();
    // Makes the saved counts the new stock on the screen. It finds the rows by their change marks
    // and therefore has to run before resetUpdate clears them.
    for (long fila = 0; (fila = dw_inventario.nextChanged(fila)) > 0;)
        dw_inventario.setItem(fila, "tallas_talla_stock", dw_inventario.item(fila, "tallas_stock").orZero());
    dw_inventario.resetUpdate();
    st_aviso2.f_hecho(idioma->getitem({11454, "El nuevo inventario se guardó correctamente."}));
    return true;
}

long w_inventario::wf_imprimir() {
    if (!dw_inventario.acceptText()) return -1;
    f_imprimir_recuento(dw_inventario);
    return 1;
}
