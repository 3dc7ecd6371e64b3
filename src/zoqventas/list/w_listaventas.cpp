/*
 * Searches the stored sales and acts on the chosen rows. f_buscar() turns the boxes into filtro,
 * reads the list and hands over to f_accion(), which shows the lines and enables the buttons.
 * Invoicing and changing the customer read the list again through f_releer(), with the stored
 * filtro and not with what the boxes say by then. The printed list is a copy of the rows on
 * screen, under the heading that f_buscar() kept in buscado.
 */
#include "zoqventas/list/w_listaventas.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqfacturas/facturar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqprint/papel.h"
#include "zoqventas/cambiar_cliente.h"
#include "zoqventas/nvo_ventas.h"
#include <QSet>

static const Opens<w_listaventas> opens {"w_listaventas"};

// Sales and customers are known by number and warehouse together, so both parts have to be
// compared.
static ShopKey clave(const Row &fila) { return {fila["ven_pk"].toLong(), fila["venca_alm"].toLong()}; }
static ShopKey cliente(const Row &fila) { return {fila["cli_pk"].toLong(), fila["cli_alm"].toLong()}; }

w_listaventas::w_listaventas() {
    change({.width = 4681, .height = 2808, .title = "Listado de ventas", .tag = "I:104#", .kind = Kind::Sheet, .maximised = true});
    uo_articulo.sle_codigo.change({.at = {.x = 265, .width = 475}});             // below the other boxes
    const std::pair<CommandButton *, void (w_listaventas::*)()> botones[] = {
        {&cb_filtrar, &w_listaventas::f_buscar}, {&cb_limpiar, &w_listaventas::f_limpiar}, {&cb_imprimir, &w_listaventas::f_imprimir},
        {&cb_factura, &w_listaventas::f_factura}, {&cb_ticket, &w_listaventas::f_ticket}, {&cb_2, &w_listaventas::f_cliente}};
    // accion is copied into each handler, because the table is gone when the constructor ends.
    for (const auto &[boton, accion] : botones) boton->clicked = [this, accion] { (this->*accion)(); };
    pb_1.clicked = [this] { leave(); };
    dw_listaventas.clicked += [this] { f_accion(); };
    dw_listaventas.ue_accion = [this] { f_accion(); };
}

void w_listaventas::open() {
    if (on(TALLAS)) dw_detalle.set("referencia_t.tag", "I:10450#");              // the supplier's, as in the sale
    w_raiz::open();
    const bool temporadas = on(TEMPORADAS);
    // The lists of warehouses and companies are filled with the user's own only; f_buscar()
    // applies the same limit when none is chosen.
    uo_1.f_init(nvologin->f_sus_almacenes());
    uo_2.f_init();
    uo_3.f_init();
    uo_3.setListWidth(1400);
    uo_empre.f_init(nvologin->f_sus_empresas());
    if (temporadas) uo_temporada.f_init();
    showAll(temporadas, {&st_temporada, &uo_temporada});
    // Only fills the two dates. The list stays empty until the user searches.
    f_este_mes();

    if (!on(ELEGIR_BANCO))
        for (const char *sobra : {"banco_pk.width", "venca_comision.width", "t_comision.visible"}) dw_listaventas.set(sobra, 0);
    if (!on(TALLAS)) {                               // the description gets the room of size and colour
        for (const char *columna : {"color_desc.width", "tipta_desc.width"}) dw_detalle.set(columna, 0);
        dw_detalle.set("art_desc.width", 2040);
    }
    venta->f_preparar_marcas(dw_detalle);
    cb_2.setVisible(on(CAMBIAR_CLIENTE));
    cb_filtrar.setFocus();
}

// The clicks are posted, so they run once the key has been dealt with. 1 tells that the key was
// used, 0 leaves it to others.
long w_listaventas::key(Key tecla, Modifiers) {
    switch (tecla) {
        case Key::F2: cb_filtrar.clicked.post(); return 1;
        case Key::F3: cb_imprimir.clicked.post(); return 1;
        case Key::F4: cb_limpiar.clicked.post(); return 1;
        case Key::F6: uo_cliente.cb_buscar.clicked.post(); return 1;
        case Key::F9: uo_articulo.cb_buscar.clicked.post(); return 1;
        case Key::Up: case Key::Down: dw_listaventas.setFocus(); return 1;
        default: return 0;
    }
}

// ---- The lists

void w_listaventas::f_buscar() {
    const bool por_numero = em_numventa.amount() > 0;            // whenever it was sold
    // With a ticket number the dates drop out, but user, type, warehouse, company and customer
    // still count: ticket 1500 isn't found while another user is chosen.
    filtro = Where().given("ventas_cab.usu_pk = ?", uo_3.f_get_data()).given("ventas_cab.tipov_pk = ?", uo_2.f_get_data())
        .given("ventas_cab.venca_fecha >= ?", por_numero ? QDate() : em_fechad.date())
        .given("ventas_cab.venca_fecha <= ?", por_numero ? QDate() : em_fechah.date())
        .given("ventas_cab.venca_alm = ?", uo_1.f_get_data()).given("ventas_cab.emp_pk = ?", uo_empre.f_get_data())
        .given("ventas_cab.ven_pk = ?", em_numventa.value())
        .add(uo_cliente.f_filtro("ventas_cab.cli_pk = ? AND ventas_cab.cli_alm = ?"));
    // Choosing no warehouse or company means all those of this user, not all there are. Without
    // these two conditions he would see the sales of the others.
    if (!(uo_1.f_get_data() > 0)) filtro.add(nvologin->f_sus_almacenes("ventas_cab.venca_alm"));
    if (!(uo_empre.f_get_data() > 0)) filtro.add(nvologin->f_sus_empresas("ventas_cab.emp_pk"));

    const long articulo = uo_articulo.get_pk();
    const long temporada = uo_temporada.f_get_data().toLong();
    const QString vendida = "(ventas_cab.ven_pk, ventas_cab.venca_alm) IN (SELECT ven_pk, venca_alm FROM ventas_det WHERE ";
    // A code was typed that belongs to no article. This condition fits no stored sale, so the list
    // comes out empty instead of ignoring the code.
    if (!uo_articulo.sle_codigo.text().isEmpty() && articulo < 1) filtro.add("ventas_cab.ven_pk IS NULL");
    else if (articulo > 0) {
        filtro.add(vendida + "art_pk = ?)", articulo);
        // The season is compared with that of the article itself, so an article of another season
        // gives an empty list.
        if (temporada > 0) filtro.add("(SELECT tempo_pk FROM articulos WHERE art_pk = ?) = ?", articulo, temporada);
    } else filtro.given(vendida + "art_pk IN (SELECT art_pk FROM articulos WHERE tempo_pk = ?))", temporada);
    dw_listaventas.retrieve({}, filtro);
    const QString todos = idioma->getitem({10227, "Todos"});
    const auto dia = [por_numero](const uo_mask_fecha &casilla) {
        return !por_numero && casilla.date().isValid() ? casilla.text() : QString("");
    };
    // Kept now, because the boxes may be changed before the list is printed. The days stay blank
    // when the search was by number, as they didn't limit it.
    buscado = {{"t_7", dia(em_fechad)}, {"t_8", dia(em_fechah)},
               {"t_usu", uo_3.f_get_row() > 0 ? uo_3.f_get_desc() : todos},
               {"t_cli", uo_cliente.il_cliente > 0 ? uo_cliente.is_razonsocial : todos}};
    dw_listaventas.f_select_row(1);
    // Called in any case: with an empty list it disables the buttons that need a sale.
    f_accion();
    cb_imprimir.setEnabled(true);
    if (dw_listaventas.rowCount() > 0) dw_listaventas.setFocus();
    else f_otra_busqueda();
}

// Finds the rows again by the two key columns and brings lines and buttons up to date, since the
// sales may have changed.
void w_listaventas::f_releer() {
    dw_listaventas.f_releer({"ven_pk", "venca_alm"}, filtro);
    f_accion();
    dw_listaventas.setFocus();
}

/// Begins with the sales of this month: a list of all that was ever sold takes seconds.
void w_listaventas::f_este_mes() {
    em_fechad.setDate(nvotime->f_date_primeromes());
    em_fechah.setDate(nvotime->f_today());
}

void w_listaventas::f_limpiar() {
    f_este_mes();
    uo_cliente.reset();
    uo_articulo.reset();
    for (uvo_dropdown *lista : {&uo_1, &uo_2, &uo_3, &uo_temporada}) lista->f_find_item(-1);
    dw_listaventas.reset();
    // Has to follow the reset, so that no button stays enabled for a row that is gone. cb_imprimir
    // isn't among those f_accion() looks after and is set apart.
    f_accion();
    cb_imprimir.setEnabled(false);
    em_fechad.setFocus();
}

void w_listaventas::f_accion() {
    QList<std::pair<long, long>> ventas;
    // nextSelected() goes on from the row it is given and ends the loop with 0 after the last
    // chosen one.
    for (long fila = 0; (fila = dw_listaventas.nextSelected(fila)) > 0;) {
        const ShopKey marcada = clave(dw_listaventas.row(fila));
        ventas << std::pair {marcada.pk, marcada.alm};
    }
    // Money that was put into the till or taken from it has neither receipt nor customer
    const Row elegida = f_elegida();
    // An example is a row of type A_CUENTA with an amount of 50, no venca_base and no document.
    const bool entrada = elegida["tipov_pk"] == A_CUENTA && elegida["venca_importe"] != 0 && elegida["venca_base"].isNull()
        && !(elegida["fracab_pk"] > 0);
    // Judged by the first chosen row alone, which is also the one that f_ticket() and f_cliente()
    // work on.
    const bool vendida = !ventas.isEmpty() && elegida["tipov_pk"] != GASTO && !entrada;
    const QList<long> facturables = f_facturables();
    const bool facturada = std::any_of(facturables.begin(), facturables.end(),
                                       [this](long fila) { return dw_listaventas.item(fila, "fra_cab_fracab_tipo") == FACTURA; });
    // One chosen row has to be a real sale; with several, f_factura() checks the customers one by
    // one. A single row that already has an invoice disables the button for the whole choice.
    cb_factura.setEnabled(!facturables.isEmpty() && (vendida || facturables.size() > 1) && !facturada && gb_tpv_central);
    enableAll(vendida, {&cb_2, &cb_ticket});
    dw_detalle.retrieve({on(TALLAS)}, Where().add("(ventas_det.ven_pk, ventas_det.venca_alm) IN (?)", ventas));
}

// ---- The list on paper

void w_listaventas::f_hoja(DataStore &hoja) {
    // Venta has to stay 0, as the sorting below is done for any other value.
    enum { Venta, Dia, Mes };
    int resumen = rb_mes.checked() ? Mes : Venta;
    if (rb_dia.checked()) resumen = Dia;
    hoja.setLayout("dw_listaventasprint");
    hoja.retrieve({resumen, on(ELEGIR_BANCO)});
    dw_listaventas.copyRows(1, dw_listaventas.rowCount(), hoja, 0, DataStore::By::Name);
    // Going up from the last row leaves the amount on the lowest row of each document: if rows 2,
    // 5 and 9 share one, only row 9 keeps it. Otherwise the total would count the debt three
    // times. Rows without a document have 0 here and are left alone.
    QSet<std::pair<qint64, qint64>> documentos;
    for (long fila = hoja.rowCount(); fila > 0; --fila) {        // what is owed on a document counts once, with the first of its sales
        Row cabecera = hoja.row(fila);
        const std::pair documento {cabecera["fracab_pk"].toLong(), cabecera["fracab_alm"].toLong()};
        if (documento.first > 0 && documentos.contains(documento)) cabecera.set("fra_cab_fracab_importe", null);
        documentos << documento;
    }
    // Brings the rows of one period and bank together. A sale of 15 March 2024 sorts under 202403
    // for months and under 20240315 for days.
    if (resumen) hoja.setSort(QString("string(venca_fecha, '%1') A, banco A").arg(resumen == Mes ? "yyyymm" : "yyyymmdd"));
    hoja.set("t_2.text", datos->f_nombre());
    for (const auto &[nombre, texto] : buscado) hoja.set(nombre + ".text", texto);
    idioma->f_formatear(hoja);
}

void w_listaventas::f_imprimir() {
    // Needed although there is a button state, since a search without results enables cb_imprimir
    // too.
    if (dw_listaventas.rowCount() < 1) return showNotice(falta({11328, "No hay nada que imprimir."}));
    if (!confirmed({11306, "¿Desea imprimir el listado?"}, {}, {10078, "Aviso"})) return;
    f_imprimir_lista(dw_listaventas, idioma->getitem({104, "Listado de ventas"}), [this](DataStore &hoja) { f_hoja(hoja); });
}

// ---- What is done with the chosen ones

QList<long> w_listaventas::f_facturables() {
    // Leaves out the rows of type A_CUENTA whose amount is 0 and keeps the rest of the choice in
    // list order.
    QList<long> filas;
    for (long fila = 0; (fila = dw_listaventas.nextSelected(fila)) > 0;)
        if (dw_listaventas.item(fila, "tipov_pk") != A_CUENTA || dw_listaventas.item(fila, "venca_importe") != 0) filas << fila;
    return filas;
}

// Checks all the chosen sales before a document is made, so one unfit sale stops the whole
// selection. A customer has to be registered and the same for all of them.
void w_listaventas::f_factura() {
    QList<ShopKey> ventas;
    const QList<long> filas = f_facturables();
    if (filas.isEmpty()) return;
    const Row primera = dw_listaventas.row(filas[0]);
    const bool varias = filas.size() > 1;
    for (const long fila : filas) {
        const Row vendida = dw_listaventas.row(fila);
        if (!varias && vendida["tipov_pk"] == GASTO) return;
        if (!registrado(cliente(vendida))) {
            const QString aviso = varias
                ? idioma->getitem({11299, "No se puede facturar la selección. Esta venta no tiene un cliente registrado:~n"})
                + vendida["ven_pk"].text() + idioma->getitem({11300, "~nElija solo ventas de un cliente registrado."})
                : idioma->getitem({11303, "Para facturar esta venta, asígnela antes a un cliente registrado."});
            return void(message(idioma->getitem({10078, "Aviso"}), aviso, Icon::Information));
        }
        if (cliente(vendida) != cliente(primera))
            return showNotice({11301, "Las ventas elegidas son de clientes distintos. Elija ventas de un solo cliente."});
        ventas << clave(vendida);
    }
    // Only a single sale can be turned from delivery note into invoice with a question. Several
    // together become an invoice without asking for the type.
    const bool albaran = !varias && primera["fra_cab_fracab_tipo"] == ALBARAN;
    if (albaran && !confirmed({379, "Este albarán aún no está facturado. ¿Desea convertirlo en factura?"})) return;
    // The dialog's number is passed on as it is, in the same place as FACTURA, so its answers have
    // to agree with the document types. 0 ends here.
    const long tipo = varias || albaran ? FACTURA : ask("w_pregunta_facturar").number();
    if (tipo > 0 && f_facturar(ventas, cliente(primera), tipo)) f_releer();
}

void w_listaventas::f_ticket() {
    const Row elegida = f_elegida();
    // With nothing chosen the row has no key, and there is nothing to print.
    if (!clave(elegida) || elegida["tipov_pk"] == GASTO) return;
    if (clave(elegida).alm != gi_almacen) return showError({11304, "Esta venta es de otro almacén. No se puede imprimir aquí."});
    if (!confirmed({11305, "¿Desea imprimir el ticket otra vez?"}, {}, {10078, "Aviso"})) return;
    if (const Mensaje aviso = venta->f_reimprimir(clave(elegida))) showWarning(aviso);
}

void w_listaventas::f_cliente() {
    const Row elegida = f_elegida();
    if (!clave(elegida) || elegida["tipov_pk"] == GASTO) return;
    const ShopKey vendida = clave(elegida);
    // Reads the chosen row anew at each call, so the same function gives the state before and
    // after f_releer().
    const auto mostrada = [this] { return std::tuple(clave(f_elegida()), cliente(f_elegida()), f_elegida()["venca_importe"].orZero()); };
    const auto antes = mostrada();
    // Taken before the list is read again: a change made earlier shows up in the comparison below,
    // and one made later differs from visto. The other way round, a change between the two would
    // go unnoticed.
    const Seen visto = nvo_ventas::f_ver(vendida);
    f_releer();                                  // the list may be hours old
    // If the list said customer 12 and the sale now belongs to 15, or the row is gone, the user is
    // warned and has to decide again with the new data.
    if (mostrada() != antes) return showWarning(VENTA_CAMBIADA);
    if (f_cambiar_cliente(vendida, customerOf(ask("w_buscacliente").text()), visto)) f_releer();
}
