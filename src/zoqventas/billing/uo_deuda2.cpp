/*
 * Lists delivery notes and invoices, shows the lines of those selected and lets the user invoice,
 * collect, print or correct them. A click leads through f_accion to f_mostrar_detalle, which sets
 * mostrado when exactly one document is selected. Corrections are open from f_editar(true) until
 * f_editar(false). Filtering, invoicing, collecting and printing an invoice first pass f_aceptar,
 * which has typed changes saved or given up. What changes documents ends in f_releer, since the
 * list may then hold outdated keys and amounts.
 */
#include "zoqventas/billing/uo_deuda2.h"
#include "windows/dialogs.h"
#include "zoqarticulos/precios.h"
#include "zoqfacturas/facturar.h"
#include "zoqfacturas/w_solicitud_emp_fp_tp.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/w_barra.h"
#include "zoqprint/papel.h"
#include "zoqventas/nvo_cobro.h"
#include "zoqventas/nvo_ventas.h"
#include "zoqventas/puede_regalar.h"

static const long PENDIENTES = 5;                // state of the list: all documents on which something is left to pay, or to pay back

// Documents, customers and sales are each identified by a number and a warehouse together; neither
// part is enough alone.
static ShopKey clave(const Row &fila, const char *pk, const char *alm) { return {fila[pk].toLong(), fila[alm].toLong()}; }
static ShopKey documento(const Row &fila) { return clave(fila, "fra_cab_fracab_pk", "fra_cab_fracab_alm"); }
static ShopKey cliente(const Row &fila) { return clave(fila, "cli_pk", "clientes_cli_alm"); }
static ShopKey suVenta(const Row &fila) { return clave(fila, "ven_pk", "venca_alm"); }

uo_deuda2::uo_deuda2(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 4640, .height = 2740}}) {
    change(face);
    uo_2.f_init();
    uo_2.f_find_item(PENDIENTES);                // a list of all that was ever paid takes seconds
    uo_empresa.f_init();
    const std::pair<PictureButton *, Key> teclas[] = {
        {&pb_1, Key::F2}, {&cb_5, Key::F3}, {&pb_3, Key::F4}, {&pb_2, Key::F5}, {&pb_4, Key::F7}, {&pb_5, Key::F8}};
    // Buttons and function keys share f_tecla. The key is captured by value because the table ends
    // with the constructor.
    for (const auto &[boton, tecla] : teclas) boton->clicked = [this, tecla] { f_tecla(tecla); };
    // Remembers whether the user picked the state himself, in which case f_todos_los_estados
    // leaves it alone. It is connected after the first f_find_item, so that the initial state
    // doesn't pass through here.
    uo_2.selectionchanged = [this](long, bool usuario) { estado_elegido = usuario; };
    uo_1.ue_keyup = [this] {
        if (uo_1.il_cliente > 0) f_todos_los_estados();
        f_filtrar();
    };
    rb_1.clicked = [this] { f_todos_los_estados(); };
    dw_1.ue_accion = [this] { f_accion(); };
    dw_1.clicked += [this] { f_accion(); };
    dw_1.doubleclicked += [this](long fila) { if (fila > 0) f_cobrar(); };
    dw_1.enter = [this] { f_cobrar(); return 1; };
    dw_detalle.set("fra_det_fradet_cantidad.editmask.mask", quantityMask());
    dw_detalle.editchanged = [this](long fila, const QString &, const QString &) { f_recalcular(fila); };
    cb_1.clicked = [this] { f_boton_modificar_albaran(); };
    // Saving by button reads the list again as well; f_releer ends in f_mostrar_detalle, which
    // closes the lines for editing.
    cb_2.clicked = [this] {
        if (!f_guardar()) return;
        f_releer();
        st_1.f_aviso(idioma->getitem({11464, "Datos guardados correctamente"}));
    };
}

long uo_deuda2::f_tecla(Key tecla) {
    // 1 reports the key as handled, 0 leaves it to others.
    switch (tecla) {
        case Key::F2: f_filtrar(); return 1;
        case Key::F3: f_imprimir_factura(); return 1;
        case Key::F4: f_limpiar(); return 1;
        case Key::F5: f_generar_factura(); return 1;
        case Key::F6: uo_1.cb_buscar.clicked.post(); return 1;
        case Key::F7: f_imprimir_listado(); return 1;
        case Key::F8: f_boton_multifactura(); return 1;
        default: return 0;
    }
}

// ---- The lists

void uo_deuda2::f_todos_los_estados() {
    if (!estado_elegido) uo_2.f_select_row(1);
}

void uo_deuda2::f_filtrar() {
    // Must come first: the new list replaces the detail, and with it any correction still open.
    if (!f_aceptar()) return;
    filtro = Where().given("fra_cab.fracab_fecha >= ?", em_desde.date()).given("fra_cab.fracab_fecha <= ?", em_hasta.date())
        .given("ventas_cab.emp_pk = ?", uo_empresa.f_get_data());
    const Where del_cliente = uo_1.f_filtro("clientes.cli_pk = ? AND clientes.cli_alm = ?");
    // Without a chosen customer the list is still limited to those that f_visibles lets through.
    filtro.add(del_cliente.isEmpty() ? gnvo_clientes->f_visibles() : del_cliente);
    // PENDIENTES belongs to this list and is translated into a condition of its own. The last part
    // finds money to pay back: 50 paid on a document of 40 is listed whatever its state.
    if (uo_2.f_get_data() == PENDIENTES)
        filtro.add("(fra_cab.estfra_pk IN (?, ?) OR fra_cab.fracab_entregado > fra_cab.fracab_importe)", SIN_COBRAR, COBRADA_EN_PARTE);
    else filtro.given("fra_cab.estfra_pk = ?", uo_2.f_get_data());
    if (rb_1.checked() || rb_2.checked()) filtro.add("fra_cab.fracab_tipo = ?", rb_1.checked() ? ALBARAN : FACTURA);
    dw_1.retrieve({}, filtro);
    // Returns to the document shown before, or to the first row when f_fila answers 0 because it
    // isn't listed any more.
    dw_1.f_select_row(std::max(1L, f_fila(mostrado)));
    f_listado();
    if (dw_1.rowCount() < 1 && uo_1.sle_codigo.hasFocus()) uo_1.sle_codigo.selectAll();
}

void uo_deuda2::f_releer() {
    for (long fila = 0; (fila = dw_1.nextSelected(fila)) > 0;) { // a delivery note may be part of an invoice by now
        // The sale keeps its key when its delivery note becomes an invoice, so the current
        // document is looked up through the sale. Without this step the old document key would no
        // longer find the row.
        const ShopKey ahora = nvo_fac().f_dame_factura_pk(suVenta(dw_1.row(fila)));
        dw_1.row(fila).set("fra_cab_fracab_pk", ahora.pk).set("fra_cab_fracab_alm", ahora.alm);
    }
    dw_1.f_releer({"fra_cab_fracab_pk", "fra_cab_fracab_alm"}, filtro);
    f_listado();
}

void uo_deuda2::f_listado() {
    f_mostrar_detalle();
    if (dw_1.rowCount() > 0) dw_1.setFocus();
}

long uo_deuda2::f_fila(const ShopKey &buscado) const {
    return dw_1.find(QString("fra_cab_fracab_pk = %1 and fra_cab_fracab_alm = %2").arg(buscado.pk).arg(buscado.alm));
}

void uo_deuda2::f_limpiar() {
    if (!f_aceptar()) return;
    rb_3.setChecked(true);
    em_desde.setText("");
    em_hasta.setDate(nvotime->f_today());
    uo_1.reset();
    uo_2.f_select_row(1);
    dw_1.reset();
    // With no rows left this also clears mostrado and visto and hides the button for corrections.
    f_mostrar_detalle();
    em_desde.setFocus();
}

QList<ShopKey> uo_deuda2::f_elegidos() {
    QList<ShopKey> elegidos;
    for (long fila = 0; (fila = dw_1.nextSelected(fila)) > 0;) elegidos << documento(dw_1.row(fila));
    return elegidos;
}

void uo_deuda2::f_accion() {
    // The selection has already moved when this runs. If the changes are neither saved nor given
    // up, it goes back to the document they belong to.
    if (f_aceptar()) f_mostrar_detalle();
    else dw_1.f_select_row(f_fila(mostrado));
}

void uo_deuda2::f_mostrar_detalle() {
    const QList<ShopKey> elegidos = f_elegidos();
    // With two or more documents selected, their lines are shown together but none of them can be
    // corrected.
    mostrado = elegidos.size() == 1 ? elegidos[0] : ShopKey();
    bool hay_facturas = false;
    for (long fila = 0; (fila = dw_1.nextSelected(fila)) > 0;) hay_facturas |= dw_1.item(fila, "fra_cab_fracab_tipo") == FACTURA;
    // One invoice among the selected is enough to disable the button. F5 reaches f_generar_factura
    // without it, which is why f_facturable checks each row again.
    pb_2.setEnabled(!hay_facturas);
    // The state of the sale as the user sees it. f_guardar hands it to f_corregir_albaran together
    // with the lines, so the two have to be read together.
    visto = mostrado ? nvo_ventas::f_ver(suVenta(dw_1.row(f_fila(mostrado)))) : Seen();
    QList<std::pair<long, long>> documentos;
    for (const ShopKey &elegido : elegidos) documentos << std::pair {elegido.pk, elegido.alm};
    dw_detalle.retrieve({}, Where().add("(fra_det.fracab_pk, fra_det.fracab_alm) IN (?)", documentos));
    // Comes last, as it needs the new mostrado to decide on the button, and it clears the mark for
    // changes.
    f_editar(false);
}

// ---- Printing

void uo_deuda2::f_imprimir_factura() { if (f_aceptar()) f_imprimir_facturas(f_elegidos()); }

long uo_deuda2::f_imprimir_listado() {
    const QString titulo = idioma->getitem({10911, "Listado Facturas/Albaranes"});
    return f_imprimir_lista(dw_1, titulo, [&](DataStore &hoja) { f_papel(hoja, dw_1, {.titulo = titulo, .layout = "dw_lst_fact_print"}); });
}

// ---- Invoicing

bool uo_deuda2::f_facturable(long fila) {
    // The user is told the first reason that applies; a customer who isn't registered comes before
    // a document that is already an invoice.
    const Row albaran = dw_1.row(fila);
    if (!registrado(cliente(albaran))) showNotice({11380, "No se puede facturar a un cliente sin registrar."});
    else if (albaran["fra_cab_fracab_tipo"] == FACTURA)
        message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11378, "Este documento ya es una factura. Número:~n"})
                + albaran["fra_cab_fracab_num"].text(), Icon::Information);
    else return true;
    return false;
}

void uo_deuda2::f_generar_factura() {
    if (!f_aceptar()) return;
    QList<ShopKey> ventas;
    const long primera = dw_1.nextSelected(0);
    for (long fila = 0; (fila = dw_1.nextSelected(fila)) > 0;) {
        // One unsuitable document ends the whole action before anything is written.
        if (!f_facturable(fila)) return;
        if (cliente(dw_1.row(fila)) != cliente(dw_1.row(primera)))
            return showNotice({11377, "Los documentos elegidos son de clientes distintos. Elija los de un solo cliente."});
        // Prepending turns the order round: rows 2, 5 and 7 give the sales of 7, 5 and 2.
        ventas.prepend(suVenta(dw_1.row(fila)));                 // the earliest sale says how all are paid
    }
    // Only a single delivery note is asked about here; several go straight on to f_facturar.
    if (ventas.isEmpty() || (ventas.size() == 1 && !confirmed({379, "Este albarán aún no está facturado. ¿Desea convertirlo en factura?"})))
        return;
    f_facturar(ventas, cliente(dw_1.row(primera)));
    f_releer();
}

/// A customer whose delivery notes become one invoice, and the company that issues it. Each reserved sale has an invoice of its own.
struct Comprador { ShopKey clave; QList<ShopKey> ventas; bool apartada; str_datos_factura datos = {}; };

/// Asks who issues the invoices and how they are paid, and once more where that company would invoice sales of another one. False: none is
/// made.
static bool preguntarEmisor(QList<Comprador> &clientes) {
    str_datos_factura elegidos;
    long propuesta = 0;
    QStringList ajenos;                          // customers with sales of another company
    for (Comprador &comprador : clientes) {
        const QString nombre = gnvo_clientes->f_nombre_cliente(comprador.clave);
        // An answer with mantener set serves for all customers that follow; otherwise each gets a
        // question of his own.
        if (!elegidos.mantener) {
            const str_datos_factura propuestos = nvo_fac().f_datos(comprador.ventas[0]);
            propuesta = f_empresa_propuesta(propuestos.emp_pk);
            const Reply respuesta = ask("w_solicitud_emp_fp_tp", str_solicitud {propuestos, nombre});
            const auto *datos = respuesta.as<str_datos_factura>();
            // Cancelling at any customer ends it for all, including those already answered.
            // Nothing has been written by then.
            if (!datos) {
                showNotice({11369, "Operación cancelada. No se ha hecho la factura."}, {}, {10076, "Atención"});
                return false;
            }
            elegidos = *datos;
        }
        comprador.datos = elegidos;
        // Sales of another company are only collected here, so that one question at the end covers
        // all customers concerned.
        if (nvo_fac().f_de_otra_empresa(comprador.ventas, elegidos.emp_pk, propuesta)) ajenos << nombre;
    }
    ajenos.removeDuplicates();
    // Only Yes, the first button, goes on; the second one is preset.
    return ajenos.isEmpty() || message(idioma->getitem({10076, "Atención"}), idioma->getitem(DE_OTRA_EMPRESA) + "\n\n" + ajenos.join("; "),
                                       Icon::Question, Buttons::YesNo, 2) == 1;
}

void uo_deuda2::f_boton_multifactura() {
    // Works on every row of the list, whatever is selected.
    if (dw_1.rowCount() < 1 || !f_aceptar()) return;
    if (!confirmed({11381, "Se van a facturar todos los albaranes de la lista. ¿Desea continuar?"})) return;
    QList<Comprador> clientes;
    int albaranes = 0;
    for (const Row fila : dw_1) {
        // Invoices and customers who aren't registered are passed over without a message, and
        // albaranes doesn't count them.
        if (fila["fra_cab_fracab_tipo"] == FACTURA || !registrado(cliente(fila))) continue;
        ++albaranes;
        const bool apartada = nvo_fac().f_apartada(suVenta(fila));
        // A reserved sale matches no entry, and later sales don't join the entry it gets. If a
        // customer has sales 1, 2 and 3 in the list and 2 is reserved, the result is one invoice
        // for 3 and 1 and another for 2.
        const auto conocido = std::ranges::find_if(clientes, [&](const Comprador &anterior) {
            return !apartada && !anterior.apartada && anterior.clave == cliente(fila);
        });
        if (conocido == clientes.end()) clientes.append({cliente(fila), {suVenta(fila)}, apartada});
        else conocido->ventas.prepend(suVenta(fila));
    }
    if (clientes.isEmpty()) return st_1.f_aviso(idioma->getitem(falta({14053, "No hay ningún albarán que facturar en la lista."})));
    // All questions are put before the transaction begins, so no lock waits for an answer.
    if (!preguntarEmisor(clientes)) return;

    hourglass();
    // The cast relies on w_barra being the class registered under that name.
    auto &barra = *static_cast<w_barra *>(show("w_barra"));
    barra.texto.setText(idioma->getitem({11898, "Facturando los albaranes..."}));
    barra.hpb_1.setRange(0, albaranes);
    QList<ShopKey> facturas;
    const Saved hechas = sqlca.save([&] {        // all invoices or none
        // The list and the bar start anew inside the block, so a repeated run wouldn't keep keys
        // of invoices that were rolled back.
        facturas.clear();
        barra.hpb_1.setPosition(0);
        for (const Comprador &comprador : clientes) {
            // The questions may have taken a while. A sale that has gone to another customer since
            // then stops all the invoices.
            if (!nvo_fac().f_son_de(comprador.ventas, comprador.clave)) return VENTA_CAMBIADA;
            facturas << ShopKey {nvo_fac().f_multifactura(comprador.ventas, comprador.datos, ALBARAN), gi_almacen};
            if (!facturas.last()) return NO_GUARDADO;
            // The bar counts delivery notes, not invoices: its range is albaranes, and an invoice
            // made from three moves it by three.
            barra.hpb_1.step(int(comprador.ventas.size()));
        }
        for (const Comprador &comprador : clientes)              // numbers are given last: from then on the other tills wait for theirs
            if (nvo_fac().add(comprador.ventas[0], FACTURA) < 1) return NO_GUARDADO;
        return 0;
    });
    // The bar goes before a message or question can appear.
    barra.leave();
    hourglass(false);
    if (!hechas) showWarning(motivo(hechas));
    else if (on(IMPRIMIR_FACTURAS) || confirmed({11899, "Las facturas están hechas. ¿Desea imprimirlas todas?"}, {}, {10078, "Aviso"}))
        f_imprimir_facturas(facturas);
    // Also after a failure, as the list may be out of date: that can be the very reason.
    f_releer();
}

// ---- Payment

void uo_deuda2::f_cobrar() {
    // With several documents selected, the first of them is the one collected.
    const long fila = dw_1.nextSelected(0);
    if (fila < 1 || !f_aceptar()) return;
    ask("w_factura", documento(dw_1.row(fila)));
    // Read again whatever w_factura answered, since a payment changes state and amounts.
    f_releer();
}

// ---- Corrections of a delivery note

void uo_deuda2::f_editar(bool si) {
    // The numbers are tab positions. Position 0 locks a column, and background mode 1 makes it
    // transparent, so only columns open for typing stand out.
    const std::pair<const char *, int> columnas[] = {{"fra_det_fradet_cantidad", 10}, {"pvp", 20}};
    for (const auto &[columna, orden] : columnas) {
        dw_detalle.set(QString(columna) + ".tabsequence", si ? orden : 0);
        dw_detalle.set(QString(columna) + ".background.mode", si ? 0 : 1);
    }
    cb_2.setVisible(si);
    // The type is asked for anew instead of taken from the list, where the document may still
    // appear as a delivery note.
    cb_1.setVisible(!si && mostrado && nvo_fac().f_tipo(mostrado) == ALBARAN);
    f_set_cambios(false);
}

void uo_deuda2::f_boton_modificar_albaran() {
    f_mostrar_detalle();                         // something may have been paid of it since it was listed
    // f_mostrar_detalle has just decided anew whether the button shows, so its visibility is the
    // answer to whether the document can still be corrected.
    if (!cb_1.visible()) return showWarning(falta(VENTA_CAMBIADA));              // it has become an invoice
    // Sales of a shop with a database of its own can't be corrected from here.
    if (f_con_base_propia(suVenta(dw_1.row(f_fila(mostrado))).alm)) return showNotice(VENTA_DE_TIENDA);
    if (nvo_fac().f_contabilizado(mostrado)
        && !confirmed({11872, "Este documento ya se exportó a contabilidad. ¿Desea modificarlo de todos modos?"}, {}, {10078, "Aviso"}))
        return;
    f_editar(true);
    dw_detalle.f_escribir(1, "fra_det_fradet_cantidad");
}

void uo_deuda2::f_recalcular(long fila) {
    // While the typed text isn't a valid entry, the sums stay as they were.
    if (!dw_detalle.acceptText()) return;
    Row linea = dw_detalle.row(fila);
    const auto valor = [&](const char *columna) { return linea[columna].number(); };
    const bool vuelve = dw_detalle.original(fila, "fra_det_fradet_cantidad") < 0;
    // A line that was a return stays one in the sums: with -2 stored, typing 3 or -3 both count as
    // -3.
    const Decimal cantidad = vuelve ? -valor("fra_det_fradet_cantidad").abs() : valor("fra_det_fradet_cantidad");
    const Decimal unidad = sinIva(valor("pvp"), valor("fra_det_fradet_iva"));
    // Tax and surcharge are rounded per unit and multiplied afterwards. At 1.99 a unit and 21 per
    // cent, 0.4179 becomes 0.418, so ten units carry 4.18 and not 4.179.
    linea.set("fra_det_fradet_unidad", unidad).set("fra_det_fradet_importe", unidad * cantidad)
        .set("fra_det_fradet_impiva", (unidad * valor("fra_det_fradet_iva") / 100).round(3) * cantidad)
        .set("fra_det_fradet_imprec", (unidad * valor("fra_det_fradet_requiv") / 100).round(3) * cantidad);
    f_set_cambios(true);
}

// True means that the caller may go on, with the changes either saved or given up; on false it has
// to leave list and detail alone.
bool uo_deuda2::f_aceptar() {
    if (!f_get_cambios()) return true;
    if (!savedOrGivenUp([this] { return f_guardar(); })) return false;
    // Needed after saving too: f_guardar leaves the mark for changes set, and it is cleared only
    // on this way through f_editar(false).
    f_mostrar_detalle();                         // as it is stored now
    return true;
}

/// Whether 0 was typed in place of a price. What comes back is no gift.
static bool regala(DataStore &detalle) {
    // A line whose price was 0 before doesn't count; one changed from 5 to 0 does, if its quantity
    // is above 0.
    for (const Row linea : detalle)
        if (linea["pvp"] == 0 && detalle.original(linea.number(), "pvp") > 0 && linea["fra_det_fradet_cantidad"] > 0) return true;
    return false;
}

bool uo_deuda2::f_guardar() {
    if (!f_get_cambios()) return true;
    // Comes before the check for gifts, which would otherwise miss a price still being typed.
    if (!dw_detalle.acceptText()) return false;  // the user has been told why
    if (regala(dw_detalle) && !f_puede_regalar()) {
        showWarning(PRECIO_A_CERO);
        return false;
    }
    Row albaran = dw_1.row(f_fila(mostrado));    // it isn't the chosen one any more where another one was clicked
    // A message means that the correction was refused. The lines then stay open with what was
    // typed, so the user can try again or give up.
    if (const Mensaje aviso = venta->f_corregir_albaran(suVenta(albaran), dw_detalle, visto)) {
        showError(aviso == NO_GUARDADO ? Mensaje {11382, "No se han podido guardar las líneas del albarán."} : aviso);
        return false;
    }
    // Saving changes the totals and perhaps the state. They are fetched for this one row, because
    // f_aceptar doesn't read the list again.
    const Selected ahora = sqlca.select("SELECT fracab_importe, fracab_entregado, fracab_bruto, fracab_dto_glob, estfra_pk"
                                        " FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", mostrado.pk, mostrado.alm);
    // If they can't be read, the row keeps its old amounts, but the correction is stored and still
    // counts as saved.
    if (ahora.status() == SqlDone)
        albaran.set("fra_cab_fracab_importe", ahora[0]).set("fra_cab_fracab_entregado", ahora[1]).set("fra_cab_fracab_bruto", ahora[2])
            .set("fra_cab_fracab_dto_glob", ahora[3]).set("estfra_pk", ahora[4]);
    return true;
}
