/*
 * Drives a page of three lists that depend on each other: the invoice chosen in dw_1 decides the
 * orders in dw_detalle, and the row in focus there decides what dw_detalle_pedido shows. f_filtrar
 * turns the boxes into a condition and, from the same boxes, into the text for the printed list.
 * f_mostrar has to follow whatever changes the choice in dw_1, or the lower lists would belong to
 * another invoice. Entering and changing happen in a window of their own, whose answer leads back
 * to f_filtrar.
 */
#include "zoqproveedores/invoices/uo_listado_facturas_proveedor.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqprint/papel.h"

uo_listado_facturas_proveedor::uo_listado_facturas_proveedor(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    uo_empre.f_init(nvologin->f_sus_empresas());
    showAll(uo_empre.totalItems() > 2, {&st_2, &uo_empre});     // a second company beside "all"
    cb_f2filtrar.clicked = [this] { f_filtrar(); };
    cb_f4limpiar.clicked = [this] { f_limpiar(); };
    cb_4.clicked = [this] { f_imprimir_listado(); };
    cb_factura.clicked = [this] { f_escribir(0); };
    cb_abrir.clicked = [this] { f_escribir(f_elegida()); };
    dw_1.ue_accion = [this](long) { f_mostrar(); };
    dw_1.clicked += [this](long fila) { if (fila > 0) f_mostrar(); };
    dw_1.doubleclicked += [this](long fila) { if (fila > 0) f_escribir(f_elegida()); };
    dw_1.enter = [this] { if (cb_abrir.enabled()) f_escribir(f_elegida()); return 1; };
    for (const char *igual : {"pro_nombre", "empresa", "factura"}) dw_detalle.set(QString(igual) + ".width", 0);     // for all its orders
    if (!on(VARIOS_ALMACENES)) dw_detalle.set("destino.width", 0);
    dw_detalle.rowfocuschanged = [this](long fila) {
        const Row pedido = dw_detalle.row(fila);
        dw_detalle_pedido.f_mostrar({pedido["pedidos_cab"].toLong(), pedido["pedidos_cab_pecab_alm"].toLong()});
    };
    // Nothing is listed yet; this greys cb_abrir and empties the lower lists.
    f_mostrar();
}

long uo_listado_facturas_proveedor::f_abrirlo() {
    if (dw_1.rowCount()) f_filtrar();
    return 1;
}

long uo_listado_facturas_proveedor::f_tecla(Key tecla) {
    if (tecla == Key::F2) f_filtrar();
    else if (tecla == Key::F4) f_limpiar();
    else if (tecla == Key::F6) uo_1.cb_buscar.clicked.post();
    else return 0;
    return 1;
}

void uo_listado_facturas_proveedor::f_filtrar(long pl_frp_pk) {
    // Read before retrieve() replaces the rows, so that the same invoice can be chosen again
    // afterwards.
    const long elegida = pl_frp_pk > 0 ? pl_frp_pk : f_elegida();
    // The company is looked up through the orders. One order of that company is enough, and an
    // invoice without orders drops out as soon as this condition applies.
    const QString de_pedidos = "frp_factura_proveedor.frp_pk IN (SELECT frp_pk FROM pedidos_cab WHERE emp_pk IN (?))";
    Where filtro = Where().given("frp_fecha >= ?", em_desde.date()).given("frp_fecha <= ?", em_hasta.date())
        .add(uo_1.f_filtro("frp_factura_proveedor.pro_pk = ?"));
    const bool de_una = uo_empre.f_get_data() > 0;
    if (de_una) filtro.add(de_pedidos, uo_empre.f_get_data());
    else if (on(VARIAS_EMPRESAS) && on(VARIOS_ALMACENES)) filtro.add(de_pedidos, nvologin->f_empresas_almacen(gi_almacen));

    // Put together at the time of the search, so the paper describes the rows listed and not what
    // has been typed into the boxes since.
    QStringList partes;
    if (em_desde.date().isValid()) partes << st_desde.text() + ' ' + em_desde.text();
    if (em_hasta.date().isValid()) partes << st_hasta.text() + ' ' + em_hasta.text();
    if (uo_1.get_pk() > 0) partes << uo_1.st_1.text() + ' ' + uo_1.get_nombre();
    if (de_una) partes << st_2.text() + ' ' + uo_empre.f_get_desc();
    is_filtro_text = partes.join("; ");

    dw_1.retrieve({}, filtro);
    const long fila = dw_1.find(QString("frp_factura_proveedor_frp_pk = %1").arg(elegida));
    // If invoice 57 was chosen and is no longer found, a plain search falls back to row 1. When 57
    // was asked for by key, no row is chosen, so that the user doesn't take another invoice for
    // it.
    dw_1.f_select_row(pl_frp_pk > 0 ? fila : std::max(1L, fila));
    f_mostrar();
}

void uo_listado_facturas_proveedor::f_limpiar() {
    em_desde.setText("");
    // Today is the usual upper limit, while the lower one stays open. The company in uo_empre is
    // left as it was.
    em_hasta.setDate(nvotime->f_today());
    uo_1.reset();
    dw_1.reset();
    f_mostrar();
    em_desde.setFocus();
}

void uo_listado_facturas_proveedor::f_mostrar() {
    const long factura = f_elegida();
    cb_abrir.setEnabled(factura > 0);
    // No choice and an invoice without orders end alike: both lower lists are emptied. Otherwise
    // dw_detalle_pedido follows through rowfocuschanged.
    if (factura < 1 || dw_detalle.retrieve({}, Where().add("frp_pk = ?", factura)) < 1) {
        dw_detalle.reset();
        return dw_detalle_pedido.f_mostrar({});
    }
    dw_detalle.f_select_row(1);
}

void uo_listado_facturas_proveedor::f_escribir(long pl_frp_pk) {
    // A cancelled window answers with no key, and the list then stays as it is. Otherwise it is
    // searched again with the written invoice chosen.
    if (const long escrita = ask("w_facturas_proveedor", pl_frp_pk).number()) f_filtrar(escrita);
}

void uo_listado_facturas_proveedor::f_imprimir_listado() {
    const QString titulo = idioma->getitem({11241, "Facturas de proveedores"});
    f_imprimir_lista(dw_1, titulo, [&](DataStore &hoja) {
        f_papel(hoja, dw_1, {.titulo = titulo, .almacen = is_filtro_text.isEmpty() ? idioma->getitem({11600, "Sin filtros"})
                             : idioma->getitem({11559, "Filtrado por: %1"}, is_filtro_text)});
    });
}
