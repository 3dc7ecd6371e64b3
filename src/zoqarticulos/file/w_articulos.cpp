/*
 * Runs the article window: a filtered list on one side and the record of the chosen article with
 * its tab pages on the other. f_listar builds the filter and fills the list, f_accion moves to
 * another row, and f_mostrar_articulo loads everything that belongs to il_art_pk. Whatever leaves
 * the present article or works on stored data goes through f_aceptar first, which saves or drops
 * pending changes. wf_guardar gathers the changes of the record and most pages into one save, then
 * reads article and list again.
 */
#include "zoqarticulos/file/w_articulos.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/precios.h"
#include "zoqarticulos/sizes/w_reasignar_tallas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_articulos> opens {"w_articulos"};

w_articulos::w_articulos() {
    change({.width = 4681, .height = 2808, .title = "Artículos", .tag = "I:10556#", .kind = Kind::Sheet, .maximised = true});
    f_ajustes();
    ddlb_2.setItems({"", ">", ">=", "=", "<=", "<"});
    for (uvo_dropdown *lista : {&uo_2, &uo_10, &uo_12}) lista->f_init();
    uo_11.f_init(nvologin->f_sus_almacenes());

    // The stock is taken as a count, kept in contado until saving. The other columns go on to the
    // handler that the record itself has set.
    dw_articulo.itemchanged = [this](long fila, const QString &columna, const QString &dato) {
        if (columna != "art_stock_actual") return dw_articulo.itemchanged.inherited(fila, columna, dato);
        const Decimal cantidad = toDecimal(dato);
        if (!nvo_inventario().f_es_cantidad(cantidad)) return 1L;
        contado = nvo_inventario().f_contar(il_art_pk, {}, cantidad);
        return 0L;
    };
    dw_articulo.enter = [this] {
        dw_articulo.enter.inherited();
        if (focused() != &dw_articulo) cb_guardar.setFocus();    // it was the last field
        return 1;
    };
    dw_listaarticulos.ue_accion = [this](long fila) { f_accion(fila); };
    dw_listaarticulos.clicked += [this](long fila) { f_accion(fila); };
    dw_listaarticulos.enter = [this] {
        dw_articulo.setFocus();
        return 1;
    };
    uo_6.p_foto.change({.pointer = Pointer::Hand});
    uo_6.p_foto.clicked = [this] { uo_6.f_elegir(); };
    // Back on the first page the whole article is read again, but not over pending input: then
    // just the page in front is refreshed.
    tab_1.selectionchanged = [this](int, int pagina) {
        if (il_art_pk < 1) return;
        if (pagina == 1 && !wf_cambios_pendientes())
            f_mostrar_articulo(il_art_pk); // its stock may have changed on another page
        else f_actualiza_tab();
    };
    cb_nuevo.clicked = [this] { f_nuevo(); };
    pb_6.setTip(idioma->getitem({12141, "Importar artículos de un archivo"}));
    pb_6.clicked = [this] { f_importar(); };
    cb_guardar.clicked = [this] { if (wf_cambios_pendientes()) wf_guardar(); };

    pb_7.clicked = [this] { f_compuesto("w_escandallo"); };
    pb_producir.clicked = [this] { f_compuesto("w_producir"); };
    pb_4.clicked = [this] { if (il_art_pk) ask("w_formato_tallas", il_art_pk); };
    // The window for new sizes works on the stored article, so changes are settled before, and
    // what it has stored is read back after.
    pb_8.clicked = [this] {
        if (!il_art_pk || !f_aceptar()) return;
        ask("w_altas_tallas", il_art_pk);
        f_mostrar_articulo(il_art_pk);
    };
    // The pointer is captured by value, since the loop variable is gone by the time a button is
    // clicked. The inherited handler prints after the changes are settled.
    for (CommandButton *etiquetas : {&tabpage_2.cb_11, &tabpage_3.cb_2})         // they show what is stored
        etiquetas->clicked = [this, etiquetas] { if (f_aceptar()) etiquetas->clicked.inherited(); };

    f_buscar_con_enter(sle_art, [this] { f_filtrar(); });
    pb_filtrar.clicked = [this] { f_filtrar(); };
    pb_1.clicked = [this] { f_limpiar_filtros(); };
    cb_6.clicked = [this] { f_descuento(); };
    cb_cancelar.clicked = [this] { leave(); };
}

void w_articulos::f_ajustes() {
    showAll(on(VARIOS_ALMACENES), {&st_10, &uo_11});
    showAll(on(TEMPORADAS), {&st_temporada, &uo_12});
    cbx_1.setVisible(on(FILTRO_PRECIOS));
    tabpage_7.setVisible(ib_almacenes);
    tabpage_6.setVisible(on(VARIOS_CODIGOS));
    tabpage_5.setVisible(on(VARIAS_TARIFAS));
    tabpage_8.setVisible(on(VARIOS_ALMACENES) && on(TALLAS));
    showAll(on(COMPUESTOS), {&pb_7, &pb_producir});
    pb_4.setVisible(on(TALLAS));
    pb_8.setVisible(on(TALLAS) && gb_tpv_central);
    tab_2.setVisible(ib_almacenes || on(VARIOS_CODIGOS) || on(VARIAS_TARIFAS));
    // Discounts, new articles, imports, compositions and new barcodes are left to the central
    // shop; elsewhere these controls are visible but disabled.
    enableAll(gb_tpv_central, {&em_1, &cb_6, &cb_nuevo, &pb_6, &pb_7, &tabpage_6.cb_16});
}

void w_articulos::open() {
    w_raiz::open();
    // The first page is that of the warehouses. Where it is hidden, the next one that the settings
    // show has to be chosen, or a hidden page would be in front.
    if (!ib_almacenes) tab_2.selectTab(on(VARIOS_CODIGOS) ? 2 : 3);
    f_filtrar();
    sle_art.setFocus();
}

// F6 starts the supplier search while the supplier page is in front. There 1 is returned, on other
// keys and pages 0. The click is posted, so it runs after this key has been dealt with.
long w_articulos::key(Key tecla, Modifiers) {
    if (tecla != Key::F6 || tab_1.page(tab_1.selected()) != &tabpage_3) return 0;
    tabpage_3.uo_proveedor.cb_buscar.clicked.post();
    return 1;
}

// Compares what was read with what is stored now, since other windows may have changed it.
// Differences count just while the connection stands, as a failed query would look like one. With
// pending input nothing is read again, so that nothing typed is lost.
void w_articulos::activate() {
    w_raiz::activate();
    if (!dw_articulo.rowCount()) return;
    // The call also shows the new VAT and margin, even where pending changes prevent the reread
    // below.
    const bool otro_iva = dw_articulo.f_familia(dw_articulo.item(1, "famart_pk").toLong());
    // Its family has got a discount, say, or goods have come in at another cost
    const bool otros_precios = (!precios.unchanged() || !medio.unchanged()) && sqlca.connected();
    const bool otras_tarifas = !tabpage_5.tarifas.unchanged() && sqlca.connected();
    if (!(otro_iva || otros_precios || otras_tarifas) || wf_cambios_pendientes()) return;
    if (otro_iva || otros_precios) f_mostrar_articulo(il_art_pk);
    else tabpage_5.f_init(il_art_pk, dw_articulo.item(1, "famart_pk"));          // the cursor stays where it is
}

// ---- The list

void w_articulos::f_listar() {
    filtro = gnvo_articulos->f_palabras(sle_art.text());
    if (cbx_1.checked()) filtro.add("art_modificado = 1");
    if (cbx_2.checked()) filtro.add("estart_pk = 1");
    // The first entry of the list is blank and means no filter. Discounts are rounded because
    // those worked out from prices seldom end: 30 reduced to 20 gives 33.333..., which would never
    // equal a typed 33.33.
    if (ddlb_2.selected() > 1 && !em_dto.text().isEmpty()) filtro.add("round(art_dto, 2) " + ddlb_2.text() + " ?", em_dto.amount());
    filtro.given("famart_pk = ?", uo_10.f_get_data()).given("tempo_pk = ?", uo_12.f_get_data())
        .given("art_pk IN (SELECT art_pk FROM pro_articulo WHERE pro_pk = ?)", uo_2.f_get_data())
        .given("art_pk IN (SELECT art_pk FROM tallas WHERE talla_alm = ?)", uo_11.f_get_data())
        .given("art_pk IN (SELECT art_pk FROM pedidos_det JOIN pro_articulo USING (proa_pk) WHERE pecab_pk = ?)",
               sle_pedido.text());
    // The key settles the order of articles with the same name, so a reread doesn't shuffle them.
    filtro.orderBy("art_desc, art_pk");
    dw_listaarticulos.retrieve({}, filtro);
    f_marcar();
}

// Uses the filter of the last f_listar, not what has been typed into the filter fields since. The
// row number is taken before the list is filled again.
void w_articulos::f_releer() {
    const long fila = dw_listaarticulos.currentRow();
    dw_listaarticulos.retrieve({}, filtro);
    f_marcar();
    // Where the article has left the list, Down leads to the one that followed
    if (!dw_listaarticulos.nextSelected(0)) dw_listaarticulos.scrollToRow(fila);
}

// Afterwards nextSelected(0) tells whether the present article is in the list. f_releer, f_filtrar
// and f_nuevo rely on that, so each retrieve of the list has to be followed by this call.
void w_articulos::f_marcar() {
    dw_listaarticulos.selectRow(0, false);
    dw_listaarticulos.f_select_row(dw_listaarticulos.find(QString("art_pk = %1").arg(il_art_pk)));
}

void w_articulos::f_filtrar() {
    f_listar();
    // The present article stays if the new list still holds it. Otherwise the first row is opened
    // through f_accion, which may ask to save and can leave the old article in place.
    if (dw_listaarticulos.rowCount() && !dw_listaarticulos.nextSelected(0)) f_accion(1);
    else if (!wf_cambios_pendientes()) f_mostrar_articulo(il_art_pk);            // shows it again, with the stock of the chosen warehouse
}

// Resets the fields but doesn't fill the list: callers do that when they are ready. Articles in
// use stay ticked, which is the normal view.
void w_articulos::f_limpiar_filtros() {
    for (uvo_dropdown *lista : {&uo_2, &uo_10, &uo_11, &uo_12}) lista->f_select_row(1);
    cbx_1.setChecked(false);
    cbx_2.setChecked(true);
    ddlb_2.selectItem(1);
    for (Control *casilla : std::initializer_list<Control *> {&sle_pedido, &sle_art, &em_dto, &em_1}) casilla->setText("");
}

void w_articulos::f_cambio_precios() {
    // Has to come before the tick below, which it would take away again.
    f_limpiar_filtros();
    cbx_1.setChecked(true);
    f_filtrar();
    tab_1.selectTab(1);
}

void w_articulos::f_accion(long fila) {
    if (fila < 1 || fila > dw_listaarticulos.rowCount()) return;
    // The key is read before f_aceptar, because saving fills the list again and the same row may
    // then hold another article.
    const long articulo = dw_listaarticulos.item(fila, "art_pk").toLong();
    if (articulo != il_art_pk && f_aceptar()) f_mostrar_articulo(articulo);
    // Runs also when the user stays with the old article: the mark then goes back from the clicked
    // row to the one that is shown.
    f_marcar();
}

void w_articulos::f_descuento() {
    const Decimal dto = em_1.amount();
    if (!f_aceptar() || dw_listaarticulos.rowCount() < 1) return;         // saving may empty the list
    QList<long> articulos;
    // The keys are gathered once, so the number in the question and the articles that get the
    // discount are the same, whatever happens to the list meanwhile.
    for (const Row articulo : dw_listaarticulos) articulos << articulo["art_pk"].toLong();
    const QString pregunta = idioma->getitem({11604, "¿Desea aplicar un %1 % de descuento a todos los artículos de la lista?"},
                                             {shown(dto, "#0.##")});
    QString cuales = QString("%1: %2").arg(idioma->getitem({10556, "Artículos"})).arg(articulos.size());
    // Families with a higher discount are mentioned in the question, but their articles aren't
    // taken out of the list.
    if (const QString familias = gnvo_articulos->f_familias_mas_rebajadas(articulos, dto); !familias.isEmpty())
        cuales += "\n\n" + idioma->getitem({15822, "Estas familias tienen un descuento mayor, que la caja sigue aplicando: %1"},
                                           {familias});
    if (message(idioma->getitem({10078, "Aviso"}), pregunta + "\n\n" + cuales, Icon::Question, Buttons::YesNo) != 1) return;
    if (!sqlca.save([&] { gnvo_articulos->f_cambia_dto(articulos, dto); }))
        showUnsaved();
    // Needed after a failure too: the record then shows what is really stored.
    f_mostrar_articulo(il_art_pk);
}

// ---- The article

void w_articulos::f_mostrar_articulo(long pl_art_pk) {
    // Set first, because the pages and f_actualiza_tab below take the article from it.
    il_art_pk = pl_art_pk;
    // Both snapshots serve activate, which compares them later. The prices are also handed to
    // saveList when a price has been changed. The cost is kept apart, so that goods coming in
    // don't count there as a change of price.
    precios = Seen("SELECT art_precio, art_pvp, art_dto, art_pvp2 FROM articulos WHERE art_pk = ?", {il_art_pk});
    medio = Seen("SELECT art_preciomedio FROM articulos WHERE art_pk = ?", {il_art_pk});
    // A count of the article before must not be saved with this one.
    contado = {};
    dw_articulo.retrieve({}, Where().add("articulos.art_pk = ?", il_art_pk));
    uo_6.f_init(il_art_pk);
    tabpage_6.f_init(il_art_pk);
    if (ib_almacenes) tabpage_7.f_init(il_art_pk, uo_11.f_get_data().toLong());
    // f_actualiza_tab doesn't load this page while it has changes. Without the reset the suppliers
    // of the article before would stay there.
    tabpage_2.dw_listadoproveedores.resetUpdate();
    f_actualiza_tab();
    if (dw_articulo.rowCount() < 1) return;      // somebody has deleted it
    Row articulo = dw_articulo.row(1);
    const long orden = articulo["art_orden"].toLong();
    // 34 becomes row 3 and column 4. The remainder after the first division keeps the row to one
    // digit: 134 gives 3 and 4 as well.
    articulo.set("fila", orden / 10 % 10).set("columna", orden % 10);
    dw_articulo.f_familia(articulo["famart_pk"].toLong());
    if (on(VARIAS_TARIFAS)) tabpage_5.f_init(il_art_pk, articulo["famart_pk"]);
    // The stock of sizes is a sum, also where none of them is in use.
    const bool suma = ib_almacenes && !sqlca.value("SELECT 1 FROM tallas WHERE art_pk = ? LIMIT 1", il_art_pk).isNull();
    // The field takes input at the central shop where no size rows carry the stock. With rows a
    // typed total couldn't be divided among them.
    dw_articulo.set("art_stock_actual.tabsequence", gb_tpv_central && !suma ? 190 : 0);
    // Has to stay at the end: setting row and column above marks the record as changed, and
    // wf_cambios_pendientes would report changes that nobody has made.
    dw_articulo.resetUpdate();
}

// Loads just the page in front, so hidden pages cost no queries; selectionchanged brings them up
// to date when they are opened.
void w_articulos::f_actualiza_tab() {
    const Panel *delante = tab_1.page(tab_1.selected());
    if (delante == &tabpage_2 && !tabpage_2.dw_listadoproveedores.changedCount()) tabpage_2.f_init(il_art_pk);
    if (delante == &tabpage_3) tabpage_3.f_init(il_art_pk);
    if (delante == &tabpage_8) tabpage_8.f_init(il_art_pk);
}

// The changes of tabpage_8 aren't part of wf_guardar, so closing asks about them separately, after
// the base class has agreed.
bool w_articulos::closequery() {
    return w_raiz::closequery() && (!tabpage_8.f_get_cambios() || savedOrGivenUp([this] { return tabpage_8.f_guardar(); },
                                                                                 {54, "Hay cambios sin guardar. ¿Desea guardarlos?"}));
}

// More than a question: it takes in the text still being typed in each list. The loop runs to its
// end for that reason, even when a change has been found. Text that a list refuses counts as
// pending, so it isn't passed over in silence.
bool w_articulos::wf_cambios_pendientes() {
    bool pendientes = uo_6.f_get_cambios();
    for (uvo_dw_padre *parte : std::initializer_list<uvo_dw_padre *> {&dw_articulo, &tabpage_7.dw_2, &tabpage_6.dw_2, &tabpage_5.dw_2,
                                                                      &tabpage_2.dw_listadoproveedores})
        if (!parte->acceptText() || parte->changedCount() > 0) pendientes = true;
    return pendientes || !f_recuentos().isEmpty();               // a count may be what the list has shown before
}

bool w_articulos::f_aceptar() {
    if (!wf_cambios_pendientes()) return true;
    if (!savedOrGivenUp([this] { return wf_guardar(); }, {54, "Hay cambios sin guardar. ¿Desea guardarlos?"})) return false;
    // After saving this is a second read, but when the user gives his changes up it is what
    // removes them from the screen.
    f_mostrar_articulo(il_art_pk);
    return true;
}

/// Asks which sizes of the new family take the place of the article's own, once its family has changed. Sizes of two families differ,
/// whatever they are called.
QList<std::pair<long, long>> w_articulos::f_reasignar_tallas() {
    const Value familia = dw_articulo.item(1, "famart_pk");
    // Looks for a size row whose type belongs to another family than the one now chosen. If there
    // is none, or sizes aren't used, nobody is asked.
    if (!on(TALLAS) || sqlca.value("SELECT 1 FROM tallas JOIN tipo_talla USING (tipta_pk) WHERE art_pk = ? AND famart_pk <> ? LIMIT 1",
                                   il_art_pk, familia).isNull()) return {};
    const Reply respuesta = ask("w_reasignar_tallas", str_parametros_ventana {{QString::number(il_art_pk), familia.text()}});
    // An answer of another type means that the user has left without choosing. The family changes
    // all the same, which the message tells him.
    if (const auto *reasignadas = respuesta.as<str_reasignacion>()) return reasignadas->tallas;
    message(idioma->getitem({10076, "Atención"}), idioma->getitem({11846, "No se han reasignado las tallas del artículo."}) + '\n'
            + idioma->getitem({11847, "El artículo cambia de familia con sus tallas anteriores."}), Icon::Information);
    return {};
}

/// Asks about codes that other articles have, too, but only about new ones: the user has agreed to the others before.
bool w_articulos::f_codigos_admitidos() {
    const bool vuelve = dw_articulo.changed(1, "estart_pk") && dw_articulo.item(1, "estart_pk") == 1; // back in use, with all its barcodes
    // Stops at the first code that the user doesn't want to share, so wf_guardar can give up
    // before anything is written.
    const auto admitidos = [this, vuelve](const uvo_dw_padre &lista, const char *columna) {
        for (long fila = 1; fila <= lista.rowCount(); ++fila)
            if ((vuelve || lista.changed(fila, columna)) && !uvo_ficha_articulo::f_codigo_admitido(lista.item(fila, columna), il_art_pk))
                return false;
        return true;
    };
    return admitidos(dw_articulo, "art_ref") && admitidos(dw_articulo, "art_codbar") && admitidos(tabpage_6.dw_2, "cod_barra");
}

/// Whether the price has changed that the article's labels show.
bool w_articulos::f_otro_precio() {
    // The label shows the reduced price where there is one. If it goes from null to 15 at a price
    // of 20, the label goes from 20 to 15 and counts as changed, though art_pvp is the same.
    const auto en_etiqueta = [](const Value &pvp, const Value &rebajado) { return (rebajado.isNull() ? pvp : rebajado).orZero(); };
    const auto antes = [this](const char *columna) { return dw_articulo.original(1, columna); };
    const auto ahora = [this](const char *columna) { return dw_articulo.item(1, columna); };
    return antes("art_pvp").orZero() != ahora("art_pvp").orZero()
        || en_etiqueta(antes("art_pvp"), antes("art_pvp2")) != en_etiqueta(ahora("art_pvp"), ahora("art_pvp2"));
}

// Checks and questions come first, and any of them can still return false with nothing stored.
// Then the changes are noted, and saveList gets the record together with the work on the other
// tables. The questions stay outside, so no dialog waits while the database is being written.
bool w_articulos::wf_guardar() {
    if (!dw_articulo.acceptText()) return false;
    // Comes before the codes are checked, because it may turn the typed reference into another
    // one, and that is the one that has to be compared.
    dw_articulo.f_completar();
    if (!f_codigos_admitidos()) return false;
    if (dw_articulo.changed(1, "art_margen")) dw_articulo.f_margen_real();       // a typed margin isn't kept
    if (f_otro_precio()) dw_articulo.setItem(1, "art_modificado", 1);
    uvo_dw_padre &proveedores = tabpage_2.dw_listadoproveedores;
    if (!proveedores.acceptText() || (proveedores.changedCount() && !tabpage_2.f_comprobar())) return false;
    // Pairs of old and new size type. The list stays empty unless the family has changed and the
    // user has chosen replacements.
    const auto reasignadas = dw_articulo.changed(1, "famart_pk") ? f_reasignar_tallas() : QList<std::pair<long, long>>();
    if (!reasignadas.isEmpty()) dw_articulo.setItem(1, "art_modificado", 1);     // labels name the size
    const QList<str_recuento> recuentos = f_recuentos();
    dw_articulo.setChanged(1, "art_stock_actual", false);        // counts move the stock by a difference
    // New barcodes and tariffs need their keys before the two lists can be written. If the keys
    // can't be had, the user is told here.
    const auto numerar = [this] {
        const bool numerados = indices->giveKeys(tabpage_6.dw_2) && indices->giveKeys(tabpage_5.dw_2);
        if (!numerados) showUnsaved();
        return numerados;
    };
    // Noted before saving, while the record still knows which columns were changed.
    const bool otros_precios = std::ranges::any_of(std::array {"art_precio", "art_pvp", "art_dto", "art_pvp2"},
                                                   [this](const char *columna) { return dw_articulo.changed(1, columna); });
    const Decimal medio_escrito = dw_articulo.item(1, "art_preciomedio");
    // Only a typed cost above 0 that differs from the one loaded corrects the entries; clearing
    // the field doesn't.
    const bool otro_coste = medio_escrito > 0 && medio_escrito != dw_articulo.original(1, "art_preciomedio").orZero();
    const auto resto = [&] {
        if (otro_coste) gnvo_articulos->f_corregir_entradas(il_art_pk, medio_escrito);
        if (otros_precios)                       // goods may have come in at another cost since the margin was shown
            sqlca.exec("UPDATE articulos SET art_margen = " + QString(MARGEN_DE_ARTICULO) + " WHERE art_pk = ?", il_art_pk);
        // Written below 0 first, since a size may take the place of one that is itself replaced.
        for (const auto &[vieja, nueva] : reasignadas) gnvo_articulos->f_cambiar_tallas_masivas(il_art_pk, vieja, -nueva);
        // With 5 going to 7 and 7 going to 9, the rows are at -7 and -9 now and turn into 7 and 9
        // here. Written as positive numbers at once, the first would have been carried on to 9.
        if (!reasignadas.isEmpty()) sqlca.exec("UPDATE tallas SET tipta_pk = -tipta_pk WHERE art_pk = ? AND tipta_pk < 0", il_art_pk);
        if (on(COMPUESTOS) && dw_articulo.item(1, "art_escandallo") == 0) sqlca.exec("DELETE FROM escandallo WHERE art_pk1 = ?", il_art_pk);
        uo_6.f_guardar();
        tabpage_6.dw_2.update();
        tabpage_5.dw_2.update();
        proveedores.update();
        // Without a count the stock among the suppliers stays as it is.
        if (recuentos.isEmpty()) return;
        // Has to precede the next call, which copies art_stock_actual to one supplier and so needs
        // the corrected total.
        nvo_inventario().f_corregir(recuentos);
        f_actualiza_pro_articulo();
    };
    const auto releer = [this] { f_mostrar_articulo(il_art_pk); };
    // Seen prices are passed just where prices were changed; otherwise an empty Seen goes along
    // and other changes don't depend on them.
    if (!saveList(dw_articulo, numerar, resto, {otros_precios ? precios : Seen(), releer})) return false;
    f_mostrar_articulo(il_art_pk);
    f_releer();
    return true;
}

QList<str_recuento> w_articulos::f_recuentos() const {
    QList<str_recuento> recuentos = tabpage_7.f_recuentos();
    // contado is reset to an empty record on each load, so a key of 0 means that the total hasn't
    // been counted.
    if (contado.art_pk) recuentos << contado;
    return recuentos;
}

/// After a count the stock lies with one supplier: the only one, or the first that isn't the shop itself.
void w_articulos::f_actualiza_pro_articulo() {
    // pro_pk < 2 is 0 for suppliers from 2 on, which therefore sort before supplier 1; among
    // equals the lowest proa_pk wins. The operator <=> also keeps rows whose supplier is null,
    // which a plain <> 0 would drop.
    const Value fila = sqlca.value("SELECT proa_pk FROM pro_articulo WHERE art_pk = ? AND NOT pro_pk <=> 0"
                                    " ORDER BY pro_pk < 2, proa_pk LIMIT 1", il_art_pk);
    // With a stock of 12 and three suppliers, the chosen row gets 12 and the others 0, so their
    // sum agrees with the article again.
    sqlca.exec("UPDATE pro_articulo JOIN articulos USING (art_pk) SET proa_stock = if(proa_pk = ?, art_stock_actual, 0) WHERE art_pk = ?",
               fila, il_art_pk);
}

// The mark is looked at after f_aceptar, so a box that was ticked but given up doesn't open the
// window for an article that isn't stored as compound.
void w_articulos::f_compuesto(const char *ventana) {
    if (!il_art_pk || !f_aceptar()) return;
    if (dw_articulo.item(1, "art_escandallo") == 1) ask(ventana, il_art_pk);
    else
        message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11432, "Este artículo no es compuesto."}) + '\n'
                + idioma->getitem({11433, "Márquelo como compuesto para usar el escandallo."}), Icon::Information);
    f_mostrar_articulo(il_art_pk);
}

void w_articulos::f_nuevo() {
    if (!f_aceptar()) return;
    const long nuevo = ask("w_nuevoarticulo").number();
    if (nuevo < 1) return;
    // Comes before f_listar, which marks il_art_pk in the list: the new article has to be the
    // present one by then.
    f_mostrar_articulo(nuevo);
    f_listar();
    if (dw_listaarticulos.nextSelected(0)) return;
    f_limpiar_filtros();                         // they may hide the new article
    f_listar();
}

// Finds the text that a drop-down column shows for the key in the current row. A null key, a
// column without a child list and a key that the list lacks all give an empty string.
QString w_articulos::f_nombredddw(uvo_dw_padre &pd_dw, const QString &ps_campo_pk, const QString &ps_campo_pk2,
                                  const QString &ps_campo_desc) {
    const Value clave = pd_dw.current()[ps_campo_pk];
    if (clave.isNull() || !pd_dw.hasChild(ps_campo_pk)) return "";
    DataStore &filas = pd_dw.child(ps_campo_pk);
    const long fila = filas.find(QString("%1 = %2").arg(ps_campo_pk2).arg(clave.toLong()));
    return fila > 0 ? filas.item(fila, ps_campo_desc).text() : "";
}

void w_articulos::f_importar() {
    QString ruta, nombre;
    if (!f_aceptar() || chooseFileToOpen(idioma->getitem({11807, "Elija el archivo que desea importar"}), ruta, nombre, {},
                                         idioma->getitem({11818, "Archivos de texto (*.txt),*.txt"})) != 1) return;
    hourglass();
    // Reading the file yields the lines and the figures for the question; the import itself
    // follows after the user agrees.
    const str_articulos_leidos leidos = gnvo_articulos->f_leer_importacion(ruta);
    if (leidos.rechazadas)
        showWarning({14401, "Líneas que no se pueden importar: %1. Les falta el código, el nombre, el precio o una familia que exista, o"
                            " están cortadas. Puede verlas en el registro de errores."}, {QString::number(leidos.rechazadas)});
    else if (leidos.lineas.empty()) showWarning({11351, "El archivo no contiene datos que importar."});
    // Rejected lines have been reported above, and with none left to import the window stops below
    // without asking. Of 120 lines with 30 new articles the question names 30 and 90.
    const long todos = long(leidos.lineas.size());
    const Mensaje pregunta = leidos.codigos_ajenos
        ? Mensaje(15571, "Artículos nuevos: %1. Artículos que cambian: %2. Códigos de barras que se dejan fuera, porque ya los tienen"
                         " otros artículos: %3.~n~n¿Desea continuar?")
        : Mensaje(14400, "Artículos nuevos: %1. Artículos que cambian: %2.~n~n¿Desea continuar?");
    if (!todos || !confirmed(pregunta, {QString::number(leidos.nuevos), QString::number(todos - leidos.nuevos),
                                        QString::number(leidos.codigos_ajenos)}, {11324, "Importación de datos"})) return;
    hourglass();
    const bool importado = gnvo_articulos->f_importar(leidos);
    // Article and list are read again after an interruption as well, since part of the file may
    // already be stored. The error comes last, over a screen that is up to date.
    f_mostrar_articulo(il_art_pk);
    f_filtrar();
    if (!importado) showError({14403, "La importación se ha interrumpido. Vuelva a importar el mismo archivo para terminarla."});
}
