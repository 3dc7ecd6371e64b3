/*
 * Lets the user put together or change a purchase order, with the supplier's articles in one list
 * and the order's lines in another. open() fits the controls to the shop's settings and takes one
 * of three ways in; f_cargar_pedido() then sets the order, its state, its destination and the
 * stamp for noticing changes, on which saving relies. Whether an article is picked, searched or
 * scanned, it reaches f_anadir(), and f_linea() finds or makes its row. wf_guardar() drops the
 * lines without a quantity, gives out keys and runs f_guardar_lineas() within one database save,
 * so the header, lines and purchase prices are stored together.
 */
#include "zoqpedidos/w_pedidomanual.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/nvo_time.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"
#include <set>

static const Opens<w_pedidomanual> opens {"w_pedidomanual"};

w_pedidomanual::w_pedidomanual() {
    change({.width = 4599, .height = 2560, .title = "Nuevo pedido", .tag = "I:191#", .kind = Kind::Response});
    uo_proveedor.modified = [this] { f_cambia_proveedor(); };
    sle_filtro.changed = [this] { f_listar(); };
    // Enter with hits moves on to the list. Without hits the text is treated like a scanned code,
    // so an article that this supplier has not sold yet can still be found by typing it.
    sle_filtro.keyDown = [this](Key tecla, Modifiers) {
        if (tecla != Key::Enter) return 0;
        if (dw_lista.rowCount()) dw_lista.setFocus();
        else f_leido(sle_filtro.text());
        return 1;
    };
    // The price box follows the focused article because f_linea() takes the price of that row from
    // the box and not from the list.
    dw_lista.rowfocuschanged = [this] { em_1.setValue(dw_lista.current()["proa_precio"]); };
    dw_lista.enter = [this] { f_anadir(); return 1; };
    dw_lista.doubleclicked += [this](long fila) { if (fila > 0) f_anadir(); };
    uo_articulo.ue_clicked = [this] { f_asignar(); };
    dw_detalle.editchanged = [this](long fila, const QString &columna, const QString &) {
        if (columna != "pedet_cant" || !dw_detalle.acceptText()) return;
        dw_detalle.f_sin_cambiar(fila);
        dw_detalle.scrollToRow(fila);            // the totals below the line have grown
    };
    // A plain click into quantity or price is meant for typing, so the selection is cleared and
    // the Esc branch of key() finds nothing to delete. With Shift or Ctrl the inherited selecting
    // still works in these columns.
    dw_detalle.clicked = [this](long fila, const QString &campo) {
        const bool escribe = campo == "pedet_cant" || campo == "pedet_precio";
        if (escribe && !isDown(Key::Shift) && !isDown(Key::Ctrl)) dw_detalle.selectRow(0, false);      // Esc takes away what is chosen
        else dw_detalle.clicked.inherited(fila, campo);
    };
    // The typed text is handed on as it is, because at this moment the row itself does not hold
    // the new price yet.
    dw_detalle.itemchanged = [this](long fila, const QString &columna, const QString &texto) {
        if (columna == "pedet_precio") f_precio(fila, toDecimal(texto));
        return 0;
    };
    dw_detalle.enter = [this] {                  // after the last line comes the next article
        if (dw_detalle.currentRow() < dw_detalle.rowCount() || dw_detalle.columnName() != "pedet_precio")
            return dw_detalle.enter.inherited();
        sle_filtro.setFocus();
        sle_filtro.selectAll();
        return 1L;
    };
    cb_select.clicked = [this] { dw_lista.selectRow(0, true); };
    cb_deselect.clicked = [this] { dw_lista.selectRow(0, false); };
    cb_1.clicked = [this] { f_anadir(); };
    cb_2.clicked = [this] { f_quitar(); };
    // The answer is read after saving, since a new order has its number in pedido only once
    // wf_guardar() has succeeded.
    pb_2.clicked = [this] { if (wf_guardar()) leave(pedido.pk); };
    pb_1.clicked = [this] { leave(); };
}

void w_pedidomanual::open() {
    w_raiz::open();
    f_preparar();
    const auto *dado = parameter().as<str_pedidomanual>();
    const str_pedidomanual que = dado ? *dado : str_pedidomanual();
    // True for a plain new order alone. A window opened with articles or an existing order
    // therefore does not open the supplier search on F6.
    ib_nuevo = que.caso == str_pedidomanual::Nuevo;
    switch (que.caso) {
        case str_pedidomanual::Nuevo: return f_nuevo(gb_tpv_central ? 0 : nvo_proveedores().f_dame_central_compras());
        case str_pedidomanual::Cambiar: return f_cambiar(que.pedido);
        case str_pedidomanual::ConArticulos: return f_con_articulos(que);
    }
}

// ---- The order that is opened

void w_pedidomanual::f_nuevo(long pl_pro_pk) {
    uo_proveedor.init(pl_pro_pk);
    f_cambia_proveedor();
    // A supplier that came with the call is locked in the field; with 0 the field stays open for
    // the user to choose one.
    uo_proveedor.setEnabled(!il_pro_pk);
    if (il_pro_pk) sle_filtro.setFocus();
}

// The order is loaded before it is judged, because the state tested below and the supplier shown
// afterwards both come from f_cargar_pedido().
void w_pedidomanual::f_cambiar(const ShopKey &abierto) {
    f_cargar_pedido(abierto);
    // The query also finds nothing when the order has been deleted meanwhile, so that case ends in
    // the same warning as an invoiced order.
    const bool sin_factura = !sqlca.value("SELECT 1 FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ? AND ifnull(frp_pk, 0) = 0",
                                          abierto.pk, abierto.alm).isNull();
    // Its goods have moved since it was listed: with a line taken out, or a smaller quantity, some would be nowhere
    if (!sin_factura || QList {RECIBIDO, EN_PARTE, TRASPASO_ENVIADO, DE_CENTRAL, ENTREGADO}.contains(il_estado)) {
        showWarning(PEDIDO_CAMBIADO);
        return leave();
    }
    setTitle(idioma->getitem({11244, "Modificar un pedido"}));
    showAll(false, {&rb_1, &rb_2});              // the order stays in its state
    uo_proveedor.init(il_pro_pk);
    uo_proveedor.setEnabled(false);
    sle_filtro.setFocus();
}

void w_pedidomanual::f_con_articulos(const str_pedidomanual &que) {
    f_nuevo(que.pro_pk);
    long primera = 0;
    for (const auto &[articulo, talla] : que.articulos) {
        const long fila = dw_lista.find(QString("art_pk = %1").arg(articulo));
        const long linea = fila > 0 ? f_linea(dw_lista.row(fila), talla) : 0;
        if (!primera) primera = linea;
    }
    dw_detalle.f_escribir(primera, "pedet_cant");
}

// ---- What the shop uses

void w_pedidomanual::f_preparar() {
    f_empresa(empresaActual());
    uo_destino.f_init(nvologin->f_sus_almacenes());
    uo_destino.f_find_item(gi_almacen);
    // Visibility matters beyond the looks: f_destinar() ignores the destination box while it is
    // hidden, so lines then keep their warehouse.
    showAll(on(VARIOS_ALMACENES) && gb_tpv_central, {&st_destino, &uo_destino});
    f_preparar_tallas();

    dw_cabecera.set("proveedores_pro_nombre.width", 2380);
    for (const char *correo : {"compute_1", "compute_1_t"}) {    // there is no room for the e-mail
        dw_cabecera.set(QString(correo) + ".visible", 0);
        dw_cabecera.set(QString(correo) + ".x", 0);
        dw_cabecera.set(QString(correo) + ".width", 0);
    }
    dw_lista.set("art_stock_actual.format", quantityMask());
    dw_detalle.set("pedet_cant.editmask.mask", quantityMask());
    for (const char *cantidad : {"stock", "cantidad_grupo"}) dw_detalle.set(QString(cantidad) + ".format", quantityMask());
}

void w_pedidomanual::f_empresa(long pl_emp_pk) {
    uo_empre.f_empresa(pl_emp_pk);
    showAll(uo_empre.totalItems() > 1, {&st_empresa, &uo_empre});
}

/// Places the columns for sizes or without them. With sizes an article is ordered in one colour and at one price for all of them. Without,
/// several articles are chosen at once.
void w_pedidomanual::f_preparar_tallas() {
    uo_color.f_init();
    // Both groups of controls take up the same strip of the window, so exactly one of them may be
    // visible.
    showAll(on(TALLAS), {&st_1, &uo_color, &st_5, &em_1});
    showAll(!on(TALLAS), {&cb_select, &cb_deselect});
    if (on(TALLAS)) return;
    for (const char *columna : {"tipta_desc.width", "color_desc.width"}) dw_detalle.set(columna, 0);
    dw_detalle.set("art_desc.width", 1000);      // the description gets the room of size and colour
}

// Esc is taken over only when the lines have the focus and some are chosen. F6 answers 1 even when
// the order is not new and no search opens.
long w_pedidomanual::key(Key tecla, Modifiers) {
    if (tecla == Key::Esc && dw_detalle.hasFocus() && dw_detalle.nextSelected(0) > 0) {
        f_quitar();
        return 1;
    }
    if (tecla == Key::F6 && ib_nuevo) uo_proveedor.cb_buscar.clicked.post();
    if (tecla == Key::F9) post([this] { uo_articulo.f_boton_buscar(); });
    return tecla == Key::F6 || tecla == Key::F9;
}

// ---- The supplier and his articles

void w_pedidomanual::f_cambia_proveedor() {
    // Stops a needless reload when the supplier is still the same, which would throw away the
    // lines typed so far.
    if (uo_proveedor.get_pk() == il_pro_pk) return;
    if (wf_cambios_pendientes() && !confirmed({95, "Los datos que no haya guardado se perderán. ¿Desea continuar?"})) {
        // The user wants to keep his lines, so the field goes back to the supplier they belong to.
        // il_pro_pk has not been touched yet.
        uo_proveedor.init(il_pro_pk);
        return;
    }
    il_pro_pk = uo_proveedor.get_pk();
    // An unsent order to this supplier is opened for completion instead of starting a second one.
    // Without one the key below is {0, 0}, which means a new order.
    const long pendiente = gnvo_pedidos->f_haypedido(il_pro_pk, NO_ENVIADO);
    if (pendiente)
        message(idioma->getitem({10076, "Atención"}), idioma->getitem({36, "Este proveedor ya tiene un pedido pendiente."}) + '\n'
                + idioma->getitem({269, "Se va a mostrar ese pedido para que pueda completarlo."}), Icon::Information);
    sle_filtro.setText("");                      // it was typed for the goods of the one before
    f_cargar_pedido({pendiente, pendiente ? gi_almacen : 0});
    if (il_pro_pk > 0) sle_filtro.setFocus();
}

void w_pedidomanual::f_cargar_pedido(const ShopKey &abierto) {
    const bool guardado = pedido || abierto;     // a company chosen for a new order stays while its supplier is looked for
    pedido = abierto;
    // The stamp is taken before the header and lines are read. A change made by someone else in
    // between is then noticed when saving, instead of being overwritten.
    visto = pedido ? gnvo_pedidos->f_ver(pedido) : Seen();
    il_estado = NO_ENVIADO;
    long empresa = empresaActual();
    // A new order has no row here, so the supplier set by the caller, NO_ENVIADO and the current
    // company are what remains.
    sqlca.select("SELECT pro_pk, estped_pk, emp_pk FROM pedidos_cab WHERE pecab_pk = ? AND pecab_alm = ?", pedido.pk, pedido.alm)
        .into(il_pro_pk, il_estado, empresa);
    if (guardado) f_empresa(empresa);
    dw_cabecera.retrieve({}, Where().add("proveedores.pro_pk = ?", il_pro_pk));
    const long cuantas = dw_detalle.retrieve({pedido.pk, pedido.alm, on(TALLAS) ? 1 : 0});
    // The first line speaks for the whole order. Without lines the destination is null, and
    // f_destinar() falls back to this shop's warehouse.
    destino = cuantas > 0 ? dw_detalle.item(1, "talla_alm") : null;
    if (!destino.isNull()) uo_destino.f_find_item(destino);
    f_listar();
}

// Each word adds its own condition, so "camisa azul" finds articles that hold both words in
// whatever order, even one in the description and the other in a reference. The line break between
// the columns keeps a word from matching across two of them. With supplier 0 the comparison is
// with NULL, which no row meets, so the list is empty.
void w_pedidomanual::f_listar() {
    Where filtro = Where().add("pro_articulo.pro_pk = nullif(?, 0)", il_pro_pk);         // supplier 0 has what other warehouses send
    for (const QString &palabra : sle_filtro.text().split(' '))
        filtro.given("concat_ws('\n', art_desc, art_ref, proa_ref) LIKE ?", like(palabra));
    dw_lista.retrieve({}, filtro);
    dw_lista.f_select_row(1);
    // Set directly as well, so the box is right even if the focus was on the first row before and
    // has not moved.
    em_1.setValue(dw_lista.current()["proa_precio"]);
}

// True while no supplier is chosen, his code field has the focus and the code belongs to no
// article. A scanned article is thus not mistaken for a supplier's code.
bool w_pedidomanual::f_se_queda(const QString &codigo) {
    return il_pro_pk < 1 && uo_proveedor.sle_codigo.hasFocus() && !gnvo_articulos->f_codigo(codigo);
}

// A known code is added at once. An unknown one is put into the article field with a beep, so the
// user can correct it there.
void w_pedidomanual::f_leido(const QString &codigo) {
    uo_articulo.f_mostrar(gnvo_articulos->f_codigo(codigo));
    if (uo_articulo.istr) return f_asignar();
    beep();
    uo_articulo.sle_codigo.setText(codigo);
    uo_articulo.sle_codigo.setFocus();
}

void w_pedidomanual::f_asignar() {
    // A copy, because reset() below empties the control while the article's colour and size are
    // still needed.
    const str_paso_ventana articulo = uo_articulo.istr;
    if (articulo.pk < 1 || !dw_detalle.acceptText()) return;
    if (il_pro_pk < 1) {
        uo_proveedor.sle_codigo.setFocus();
        return showWarning({458, "Elija primero un proveedor."});
    }
    // dw_lista shows articles through their link to the supplier. If the link is missing it has to
    // be made before f_listar(), or the article could not be selected and added.
    if (sqlca.value("SELECT 1 FROM pro_articulo WHERE art_pk = ? AND pro_pk = ? LIMIT 1", articulo.pk, il_pro_pk).isNull())
        gnvo_articulos->f_pro_articulo({.art_pk = articulo.pk, .pro_pk = il_pro_pk,
                                        .proa_precio = gnvo_articulos->f_dame_precio_compra(articulo.pk, il_pro_pk),
                                        .proa_ref = articulo.referencia});
    uo_articulo.reset();
    // The colour has to be set before f_anadir(), since f_tallas() gives every size the colour
    // that is chosen in the box.
    if (articulo.color_pk > 0) uo_color.f_find_item(articulo.color_pk);
    sle_filtro.setText("");
    f_listar();
    dw_lista.f_select_row(dw_lista.find(QString("art_pk = %1").arg(articulo.pk)));
    // A code that stands for one size passes it on, and the cursor lands on that size. Otherwise 0
    // leaves it on the first line.
    f_anadir(articulo.de_talla ? articulo.tipta_pk : 0);
}

// ---- The lines

/// What this warehouse has of an article in one size and colour.
static Decimal enEstaTalla(const Value &articulo, const str_pedidomanual::Talla &talla) {
    // The sum over no rows is NULL in SQL, so a size that was never kept here counts as 0.
    return sqlca.value("SELECT sum(talla_stock) FROM tallas WHERE art_pk = ? AND tipta_pk = ? AND color_pk = ? AND talla_alm = ?", articulo,
                       talla.tipta_pk, talla.color_pk, gi_almacen).orZero();
}

// Returns the row that already orders this article, or appends one with quantity 0, so adding
// twice keeps the quantity typed before. For the focused article with sizes the price is part of
// the match: if size 40 stands there at 10 and the box says 12, a second line is made for the same
// size.
long w_pedidomanual::f_linea(const Row &articulo, const Talla &talla) {
    const Decimal del_proveedor = articulo["proa_precio"].orZero();
    const bool con_precio = on(TALLAS) && articulo.number() == dw_lista.currentRow(); // the price stands in the box beside the colour
    const Decimal precio = con_precio ? em_1.amount() : del_proveedor;
    QString igual = QString("proa_pk = %1").arg(articulo["proa_pk"].toLong());
    if (!talla.tipta_pk.isNull())
        igual += QString(" and tipta_pk = %1 and color_pk = %2").arg(talla.tipta_pk.toLong()).arg(talla.color_pk.toLong());
    if (con_precio) igual += QString(" and pedet_precio = %1").arg(precio.toString());
    if (const long fila = dw_detalle.find(igual); fila > 0) return fila;
    Row linea = dw_detalle.row(dw_detalle.insertRow());
    for (const char *columna : {"proa_pk", "art_pk", "proa_ref", "art_desc", "famart_iva"}) linea.set(columna, articulo[columna]);
    linea.set("stock", talla.tipta_pk > 0 ? Value(enEstaTalla(articulo["art_pk"], talla)) : articulo["proa_stock"]);
    // "ofrecido" marks a line that still has the supplier's own price. f_precio() spreads a typed
    // price over lines with this mark only.
    linea.set("pedet_cant", 0).set("pedet_precio", precio).set("ofrecido", precio == del_proveedor ? 1 : 0);
    if (!talla.tipta_pk.isNull())
        linea.set("tipta_pk", talla.tipta_pk).set("tipta_desc", talla.tipta_desc).set("color_pk", talla.color_pk)
            .set("color_desc", talla.color_desc);
    return linea.number();
}

// Sizes 38, 40 and 42 come in at 10, all marked. Typing 12 at size 40 gives 38 and 42 the 12 too
// and clears the three marks. Typing 13 at size 42 afterwards finds no mark and changes that line
// alone. Other colours of the article are left as they are.
void w_pedidomanual::f_precio(long pl_fila, const Decimal &pd_precio) {
    const Row cambiada = dw_detalle.row(pl_fila);
    if (cambiada["ofrecido"] != 1) return;
    const long articulo = cambiada["proa_pk"].toLong();
    const long color = cambiada["color_pk"].toLong();
    for (Row linea : dw_detalle) {
        if (linea["ofrecido"] != 1 || linea["proa_pk"] != articulo || linea["color_pk"].toLong() != color) continue;
        linea.set("ofrecido", 0);
        // The edited line gets its price from the field itself, so it only loses its mark here.
        if (linea.number() != pl_fila) linea.set("pedet_precio", pd_precio);
    }
}

void w_pedidomanual::f_quitar() {
    if (dw_detalle.nextSelected(0) < 1) {
        dw_detalle.deleteRow(dw_detalle.currentRow());
        return;
    }
    // Goes from the bottom up, because deleting a row moves those below it and would shift the
    // numbers still to be visited.
    for (long fila = dw_detalle.rowCount(); fila > 0; --fila) if (dw_detalle.isSelected(fila)) dw_detalle.deleteRow(fila);
}

QList<str_pedidomanual::Talla> w_pedidomanual::f_tallas(const Row &articulo) {
    DataStore disponibles("dw_tallasdisponibles");
    if (on(TALLAS)) disponibles.retrieve({}, Where().add("famart_pk = ?", articulo["famart_pk"]));
    QList<Talla> tallas;
    for (const Row talla : disponibles)
        tallas << Talla {talla["tipta_pk"], talla["tipta_desc"], uo_color.f_get_data(), uo_color.f_get_desc()};
    // Without sizes in the shop, or in a family that has none, one empty size is returned. The
    // article then still gets one line, with size and colour left null.
    if (tallas.isEmpty()) tallas << Talla();
    return tallas;
}

void w_pedidomanual::f_anadir(long pl_tipta_pk) {
    long primera = 0;
    for (long fila = 0; (fila = dw_lista.nextSelected(fila)) > 0;)
        for (const Talla &talla : f_tallas(dw_lista.row(fila))) {
            const long linea = f_linea(dw_lista.row(fila), talla);
            // Starts with the first line and changes over when the wanted size turns up: of 38, 40
            // and 42 with 40 asked for, the cursor ends on 40. The test for > 0 keeps the default
            // 0 from matching anything.
            if (!primera || (talla.tipta_pk > 0 && talla.tipta_pk == pl_tipta_pk)) primera = linea;
        }
    dw_detalle.f_escribir(primera, "pedet_cant");
}

// ---- Saving

/// Whether a line orders something. What goes back to the supplier is ordered with a minus.
static bool pide(const Row &linea) { return linea["pedet_cant"].orZero() != 0; }

// Saving without quantities means deleting for a stored order, if the user agrees. If he declines,
// or if the order is new, he is warned and the window stays open. A successful deletion answers
// true, so the caller closes the window as after saving.
bool w_pedidomanual::f_sin_articulos() {
    if (pedido && confirmed({37, "¿Desea eliminar este pedido?"})) {
        const bool de_tienda = il_estado == DE_TIENDA;           // the other shop hears that it won't get anything
        const Mensaje aviso = de_tienda ? gnvo_pedidos->f_retirar(pedido, visto) : gnvo_pedidos->f_eliminar_pedido(pedido, visto);
        if (aviso) showError(aviso);
        else dw_detalle.reset();
        return !aviso;
    }
    showWarning({11597, "El pedido no tiene artículos."});
    dw_lista.setFocus();
    return false;
}

bool w_pedidomanual::wf_guardar() {
    if (!dw_detalle.acceptText()) return false;
    // A stored order may lack a supplier, as goods from another warehouse do; only a new one needs
    // him.
    if (il_pro_pk < 1 && !pedido) {
        showWarning({11548, "No se ha creado el pedido: falta elegir el proveedor o la empresa."});
        uo_proveedor.sle_codigo.setFocus();
        return false;
    }
    // The whole order is checked before any line goes. If nothing is ordered, the zero lines stay
    // on the screen for the user to fill in.
    bool vacio = true;
    for (const Row linea : dw_detalle) vacio = vacio && !pide(linea);
    if (vacio) return f_sin_articulos();
    for (long fila = dw_detalle.rowCount(); fila > 0; --fila) if (!pide(dw_detalle.row(fila))) dw_detalle.deleteRow(fila);
    if (!indices->giveKeys(dw_detalle)) {
        showError({11547, "No se ha podido crear el pedido."});
        return false;
    }
    ShopKey guardado = pedido;
    const Saved hecho = sqlca.save([&] {
        // Set afresh inside the block, so that a repeated run would not carry over the number of a
        // header from a failed one.
        guardado = pedido;
        if (!guardado) guardado = {gnvo_pedidos->f_crearpedidos_cab({.pro_pk = il_pro_pk}), gi_almacen};
        return guardado ? f_guardar_lineas(guardado) : PEDIDO_NO_CREADO;
    });
    if (!hecho) {
        showError(motivo(hecho, PEDIDO_NO_CREADO));
        return false;
    }
    // Taken over only after success. After a failed save the window still holds a new order, and
    // the next try creates its header again.
    pedido = guardado;
    return true;
}

void w_pedidomanual::f_destinar(Row linea) {
    // Counts as a choice only if the box is visible and differs from the stored destination. With
    // destination 3 and the box on 3, a line for warehouse 5 stays at 5; with the box on 7, every
    // line goes to 7.
    const long elegido = uo_destino.visible() && uo_destino.f_get_data() != destino ? uo_destino.f_get_data().toLong() : 0;
    const Value pedida_para = linea["talla_alm"].isNull() ? destino : linea["talla_alm"];        // an added line goes with the rest
    long almacen = elegido;
    if (almacen < 1) almacen = pedida_para.isNull() ? gi_almacen : pedida_para.toLong();
    // A line that is already right keeps its stock row. Below, a new row is looked for or created,
    // and talla_pk becomes null if there is none.
    if (linea["talla_alm"] == almacen) return;
    const long articulo = linea["art_pk"].toLong();
    const str_fila_talla pedida {.art_pk = articulo, .tipta_pk = linea["tipta_pk"].toLong(), .color_pk = linea["color_pk"].toLong(),
                                 .talla_alm = almacen};
    const long talla = pedida.tipta_pk > 0 ? gnvo_articulos->f_crear_tallas(pedida) : gnvo_articulos->f_talla_por_contar(articulo, almacen);
    linea.set("talla_pk", talla > 0 ? Value(talla) : Value()).set("talla_alm", almacen);
}

int w_pedidomanual::f_guardar_lineas(const ShopKey &clave) {
    // Checked within the save, before anything is written. The answer is a message number, and
    // anything but 0 makes the save fail.
    if (!visto.unchanged()) return PEDIDO_CAMBIADO;
    QList<long> articulos;
    for (const Row linea : dw_detalle) articulos << linea["art_pk"].toLong();
    nvo_stock().f_bloquear(articulos);           // tills that sell them change their purchase prices
    const bool compra = il_estado == NO_ENVIADO || il_estado == ENVIADO || il_estado == AUTOMATICO;      // transfers have prices, too
    std::set<long> vistos;                       // of two prices on an order the upper one becomes the supplier's, but none of a return
    for (Row linea : dw_detalle) {
        f_destinar(linea);
        linea.set("pecab_pk", clave.pk).set("pecab_alm", clave.alm).set("estped_pk", il_estado).set("pedet_fechaent", nvotime->f_today());
        const long proa_pk = linea["proa_pk"].toLong();
        // The insert stands last so that a line without a price or with a negative quantity does
        // not take the article's place. With -1 at 9, 5 at 10 and 3 at 12, the first is passed
        // over, 10 counts and 12 comes too late. An unchanged upper line takes the place as well,
        // so a lower one does not alter the supplier's price.
        const bool su_precio = linea["pedet_cant"] > 0 && linea["pedet_precio"] > 0 && vistos.insert(proa_pk).second;
        if (compra && su_precio && dw_detalle.changed(linea.number(), "pedet_precio"))
            gnvo_articulos->f_actualiza_precio_compra(proa_pk, linea["pedet_precio"]);
    }
    // The lines are stored before the header's amounts are worked out, as that call gets only the
    // order's key and not the rows on the screen.
    dw_detalle.update();
    // Without a chosen company the stored one is kept.
    sqlca.exec("UPDATE pedidos_cab SET emp_pk = ifnull(?, emp_pk), pedet_fechasal = ? WHERE pecab_pk = ? AND pecab_alm = ?",
               uo_empre.f_get_data(), nvotime->f_today(), clave.pk, clave.alm);
    gnvo_pedidos->f_actualiza_importes_cabecera(clave);
    if (rb_2.checked()) gnvo_pedidos->f_cambiar_estado_pedido(clave, ENVIADO);
    return 0;
}
