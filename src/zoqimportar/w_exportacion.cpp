/*
 * Fills two lists, sales and suppliers' invoices with their payments, from the filters above them,
 * and hands the ticked rows to invo_exportar. Each search keeps its Where in ventas or compras, so
 * that after an export the same rows can be read again without losing what the user unticked. The
 * page on view decides which search, filters and keys apply, but an export takes the ticks of both
 * lists. open() has to fill the drop-downs before a search can use them.
 */
#include "zoqimportar/w_exportacion.h"
#include "windows/dialogs.h"
#include "zoqimportar/m_menu_marcar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqlogin/w_seleccion.h"
#include <QSet>

static const Opens<w_exportacion> opens {"w_exportacion"};

w_exportacion::w_exportacion() {
    change({.width = 4681, .height = 2808, .title = "Exportación de asientos", .tag = "I:10971#", .kind = Kind::Sheet, .maximised = true});
    cb_filtrar.clicked = [this] { f_en_ventas() ? f_buscar_ventas() : f_buscar_compras(); };
    cb_limpiar.clicked = [this] { f_limpiar(); };
    pb_2.clicked = [this] { f_exportar(); };
    pb_1.clicked = [this] { leave(); };
    // The filters are switched only when antes is above 0. Otherwise they stay as declared, with
    // uo_proveedor hidden, which suits the sales page.
    tab_1.selectionchanged = [this](int antes, int) { if (antes > 0) f_pagina(); };
    dw_listaventas.rightDown = [this] { f_boton_derecho(); };
}

void w_exportacion::open() {
    w_raiz::open();
    uo_1.f_init(nvologin->f_sus_almacenes());
    uo_2.f_init();
    uo_3.f_init();
    uo_3.setListWidth(1400);
    uo_4.f_init(nvologin->f_sus_empresas());
    em_fechad.setDate(nvotime->f_date_primeromes());
    em_fechah.setDate(nvotime->f_today());
    // Columns that would say the same in each row get width 0. The company column needs more than
    // two items in uo_4: with 2 it disappears, with 3 it stays. The other two depend on settings.
    const std::pair<const char *, bool> varios[] = {
        {"emp_pk", uo_4.totalItems() > 2}, {"venca_alm", on(VARIOS_ALMACENES)}, {"banco_pk", on(ELEGIR_BANCO)}};
    for (const auto &[columna, hay] : varios)
        if (!hay) dw_listaventas.set(QString("%1.width").arg(columna), 0);
    cb_filtrar.setFocus();
}

long w_exportacion::key(Key tecla, Modifiers) {
    switch (tecla) {
        // Posted instead of called, so that the search runs once this key has been dealt with. 1
        // reports a key as handled, 0 leaves it to others.
        case Key::F2: cb_filtrar.clicked.post(); return 1;
        case Key::F4: cb_limpiar.clicked.post(); return 1;
        case Key::F6: (f_en_ventas() ? uo_cliente.cb_buscar : uo_proveedor.cb_buscar).clicked.post(); return 1;
        case Key::Up: case Key::Down: (f_en_ventas() ? dw_listaventas : dw_listacompras).setFocus(); return 1;
        default: return 0;
    }
}

void w_exportacion::f_pagina() {
    showAll(f_en_ventas(), {&uo_cliente, &cbx_1, &st_1, &uo_1, &st_2, &uo_2, &st_usuario, &uo_3});
    uo_proveedor.setVisible(!f_en_ventas());
    // The search box that goes out of sight is emptied, so that no customer or supplier remains
    // chosen where the user can't see it. Dates and company serve both pages and stay.
    if (f_en_ventas()) uo_proveedor.reset();
    else uo_cliente.reset();
}

// ---- The lists

void w_exportacion::f_buscar_ventas() {
    ventas = Where().given("ventas_cab.usu_pk = ?", uo_3.f_get_data()).given("ventas_cab.tipov_pk = ?", uo_2.f_get_data())
        .given("ventas_cab.venca_fecha >= ?", em_fechad.date()).given("ventas_cab.venca_fecha <= ?", em_fechah.date())
        .given("ventas_cab.venca_alm = ?", uo_1.f_get_data()).given("ventas_cab.emp_pk = ?", uo_4.f_get_data());
    // Customer 1 is the one that the check box calls CLIENTE TPV.
    if (cbx_1.checked()) ventas.add("ventas_cab.cli_pk <> 1");
    ventas.add(uo_cliente.f_filtro("ventas_cab.cli_pk = ? AND ventas_cab.cli_alm = ?"));
    // With no single warehouse or company chosen, the value isn't above 0, and the search is held
    // to those that nvologin names for the user.
    if (!(uo_1.f_get_data() > 0)) ventas.add(nvologin->f_sus_almacenes("ventas_cab.venca_alm"));
    if (!(uo_4.f_get_data() > 0)) ventas.add(nvologin->f_sus_empresas("ventas_cab.emp_pk"));
    dw_listaventas.retrieve({}, ventas);
    dw_listaventas.f_select_row(1);
    if (dw_listaventas.rowCount() > 0) dw_listaventas.setFocus();
    else f_otra_busqueda();
}

void w_exportacion::f_buscar_compras() {
    // An invoice is tied to a company only through its orders. One with orders of two companies is
    // found under either, and one without orders is not found once this condition applies.
    const QString de_pedidos = "frp_factura_proveedor.frp_pk IN (SELECT frp_pk FROM pedidos_cab WHERE emp_pk IN (?))";
    compras = uo_proveedor.f_filtro("frp_factura_proveedor.pro_pk = ?")
        .given("frp_factura_proveedor.frp_fecha >= ?", em_fechad.date()).given("frp_factura_proveedor.frp_fecha <= ?", em_fechah.date())
        .given(de_pedidos, uo_4.f_get_data());
    // Without a chosen company, the orders' companies are limited to those of warehouse
    // gi_almacen, but only where both settings are on.
    if (!(uo_4.f_get_data() > 0) && on(VARIAS_EMPRESAS) && on(VARIOS_ALMACENES))
        compras.add(de_pedidos, nvologin->f_empresas_almacen(gi_almacen));
    dw_listacompras.retrieve({}, compras);
    dw_listacompras.f_select_row(1);
    if (dw_listacompras.rowCount() > 0) dw_listacompras.setFocus();
}

// Empties the filters and the list on view. The company in uo_4 and the list of the other page
// stay, so ticks there still count at the next export.
void w_exportacion::f_limpiar() {
    for (uo_mask_fecha *fecha : {&em_fechad, &em_fechah}) fecha->setDate({});
    for (uvo_dropdown *lista : {&uo_1, &uo_2, &uo_3}) lista->f_find_item(-1);
    uo_cliente.reset();
    uo_proveedor.reset();
    (f_en_ventas() ? dw_listaventas : dw_listacompras).reset();
    em_fechad.setFocus();
}

/// Reads a list again. What has been exported meanwhile isn't ticked any more, and what the user had unticked stays so.
static void releer(uvo_dw_padre &lista, const Where &filtro, const QStringList &clave, const QStringList &marcas) {
    // A list without rows is left alone. If its page was never searched, its Where is still empty,
    // and reading it would bring rows that nobody asked for.
    if (lista.rowCount() < 1) return;
    // Names one tick box by its column and the row's keys, not by row number, since rows may move
    // or drop out: sale 12 of warehouse 3 gives "exportar 12 3".
    const auto casilla = [&](const Row &fila, const QString &marca) {
        QString nombre = marca;
        for (const QString &columna : clave) nombre += ' ' + fila[columna].text();
        return nombre;
    };
    QSet<QString> vacias;
    // The unticked boxes are remembered, not the ticked ones, so the other rows keep whatever tick
    // the fresh reading gives them.
    for (const Row fila : lista) for (const QString &marca : marcas) if (fila[marca] != 1) vacias << casilla(fila, marca);
    const long elegida = lista.nextSelected(0);
    lista.retrieve({}, filtro);
    for (Row fila : lista) for (const QString &marca : marcas) if (vacias.contains(casilla(fila, marca))) fila.set(marca, 0);
    // The list may have become shorter: if row 8 was selected and 5 rows are left, row 5 is
    // selected.
    lista.f_select_row(std::min(elegida, lista.rowCount()));
}

void w_exportacion::f_boton_derecho() {
    if (dw_listaventas.rowCount() < 1) return;
    m_menu_marcar menu;
    idioma->f_formatear(menu);
    const MenuItem *elegido = menu.popUp();
    if (!elegido) return;
    // Works out the new tick of a sale. The last line serves the remaining items: "all" gives
    // true, and anything else unticks each row.
    const auto marca = [&](const Row &venta) {
        if (elegido == &menu.m_marcarseleccioninversa) return venta["exportar"] != 1;
        if (elegido == &menu.m_marcarlosnoexportados) return venta["ventas_cab_venca_sinc_conta"] != 1;
        return elegido == &menu.m_marcartodos;
    };
    for (Row venta : dw_listaventas) venta.set("exportar", marca(venta));
}

// ---- The export

str_exportacion w_exportacion::f_marcado() {
    str_exportacion que;
    for (const Row venta : dw_listaventas) {
        // A sale is known by its number and warehouse together. The value stored under that key
        // tells whether it had been exported before.
        const std::pair<long, long> clave {venta["ven_pk"].toLong(), venta["venca_alm"].toLong()};
        if (venta["exportar"] == 1) que.ventas[clave] = venta["ventas_cab_venca_sinc_conta"] == 1;
    }
    for (const Row compra : dw_listacompras) {
        // Rows stand for payments, so an invoice with three of them can be ticked in three rows.
        // Stored under frp_pk it still enters once, while each payment enters under its own vf_pk.
        const long frp_pk = compra["frp_factura_proveedor_frp_pk"].toLong();
        const long vf_pk = compra["vf_vencimiento_vf_pk"].toLong();
        if (compra["marcado_factura"] == 1) que.facturas[frp_pk] = compra["frp_factura_proveedor_frp_exportado_sn"] == 1;
        if (compra["marcado"] == 1) que.pagos[vf_pk] = compra["vf_vencimiento_vf_sinc_conta"] == 1;
    }
    return que;
}

void w_exportacion::f_exportar() {
    // Brings an edit still open in a cell into the list, since f_marcado reads only accepted
    // values. If either list refuses its edit, nothing is exported.
    if (!dw_listaventas.acceptText() || !dw_listacompras.acceptText()) return;
    str_exportacion que = f_marcado();
    if (que.ventas.isEmpty() && que.facturas.isEmpty() && que.pagos.isEmpty())
        return showWarning({11361, "Marque al menos una venta o una compra para exportar."});
    // Asked only once something is ticked. A number below 1 means no company, and the export ends
    // before anything is written.
    que.emp_pk = ask("w_seleccion", w_seleccion::Companies).number();
    if (que.emp_pk < 1) return;
    // A valid value means that an earlier export is still waiting. It is replaced only after a
    // yes, and it travels along in que.
    que.sustituye = invo_exportar.f_sin_recoger();
    if (que.sustituye.isValid()
        && !confirmed({15711, "La exportación del %1 sigue en %2.~n~nSi el contable no la ha recogido, se pierde. ¿Sustituirla?"},
                      {shown(que.sustituye, "dd/mm/yyyy hh:mm"), kernel->f_get_descriptor(FICHERO_DIARIO)}, {10076, "Atención"}, 2)) return;

    hourglass();
    const str_exportado hecho = invo_exportar.f_exportar(que);
    // Both lists are read again before the result is examined, so they show what the database
    // holds after a failure, too.
    releer(dw_listaventas, ventas, {"ven_pk", "venca_alm"}, {"exportar"});
    releer(dw_listacompras, compras, {"frp_factura_proveedor_frp_pk", "vf_vencimiento_vf_pk"}, {"marcado_factura", "marcado"});
    hourglass(false);
    // A warning from the export ends here, with the file's name if there is one. The messages
    // below don't exclude each other: a journal may have been written while some accounts were
    // missing.
    if (hecho.aviso) return hecho.archivo.isEmpty() ? showWarning(hecho.aviso) : showError(hecho.aviso, {hecho.archivo});
    if (!hecho.diario.isEmpty())
        message(idioma->getitem({374, "Exportación terminada"}),
                idioma->getitem({11359, "Los datos se han exportado al archivo"}) + ' ' + hecho.diario, Icon::Information);
    if (!hecho.faltan.isEmpty())
        showWarning({12224, "Faltan estas cuentas. Lo que las necesita no se ha exportado y sigue marcado:~n~n%1"},
                    {hecho.faltan.join('\n')});
    if (!hecho.sin_recibir.isEmpty())
        showWarning({15551, "De estas facturas de proveedor aún no se ha recibido nada. No se han exportado y siguen marcadas:~n~n%1"},
                    {hecho.sin_recibir.join('\n')});
}
