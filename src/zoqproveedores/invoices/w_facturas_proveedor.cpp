/*
 * Lets the user enter or change one supplier invoice by ticking the orders it covers. open() fills
 * the window, either with the free orders of a supplier yet to be chosen or with a stored invoice,
 * its orders and the free ones beside them. Each tick leads to f_importe, so that the sum of the
 * orders stands beside the amount typed from the paper. wf_guardar checks the fields, asks where
 * something is unusual and leaves storing to nvo_facturas_proveedor; the key of the stored invoice
 * is the window's answer.
 */
#include "zoqproveedores/invoices/w_facturas_proveedor.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

// The list opens the window by this text, so both have to change together.
static const Opens<w_facturas_proveedor> opens {"w_facturas_proveedor"};

w_facturas_proveedor::w_facturas_proveedor() {
    change({.width = 3310, .height = 1900, .title = "Facturas de proveedores", .tag = "I:11241#", .kind = Kind::Response});
    uo_proveedor.modified = [this] { f_filtra(); };
    // Choices that open() makes by code don't list the orders; it does that itself when everything
    // is in place.
    uo_empre.selectionchanged = [this](long, bool usuario) { if (usuario) f_filtra(); };
    // Posted, so that the sum is taken after the new tick has reached the row.
    dw_pedidos_proveedores.itemchanged = [this] { post([this] { f_importe(); }); };
    // A click anywhere else in the row turns the tick over: 1 becomes 0, anything else 1. If the
    // box itself were handled here too, the tick would be turned twice and stay as it was.
    dw_pedidos_proveedores.clicked += [this](long fila, const QString &objeto) {
        if (fila < 1 || objeto == "marcado") return;             // the tick box works by itself
        Row pedido = dw_pedidos_proveedores.row(fila);
        pedido.set("marcado", pedido["marcado"] == 1 ? 0 : 1);
        f_importe();
    };
    // From here on Enter leads from field to field: supplier, orders, number, date, amount, and
    // then the accept button.
    f_enter(uo_proveedor.sle_codigo, dw_pedidos_proveedores);
    dw_pedidos_proveedores.enter = [this] {      // Space has ticked the orders
        sle_num_factura.setFocus();
        return 1;
    };
    f_enter(sle_num_factura, em_fecha_fact);
    em_fecha_fact.keyDown = [this](Key tecla, Modifiers con) {   // also behind a date that was there already
        if (em_fecha_fact.keyDown.inherited(tecla, con)) return 1;
        if (tecla == Key::Enter) em_imp_factura.setFocus();
        return tecla == Key::Enter ? 1 : 0;
    };
    em_imp_factura.keyDown = [this](Key tecla, Modifiers) {      // a full date leads here by itself: the Enter behind it leads no further
        if (tecla != Key::Enter) return 0;
        // Any amount but 0 lets Enter go on, a negative one too. At 0 the key is still used up,
        // and the focus stays.
        if (em_imp_factura.amount() != 0) pb_aceptar.setFocus();
        return 1;
    };
    pb_aceptar.clicked = [this] { if (wf_guardar()) leave(factura.frp_pk); };
    pb_2.clicked = [this] { leave(); };
}

void w_facturas_proveedor::open() {
    w_raiz::open();
    // Taken before the invoice is read for display. If somebody changes it between the two reads,
    // saving is refused; the other way round, the change would be overwritten unseen.
    if (const long abierta = parameter().number()) visto = nvo_facturas_proveedor().f_ver(abierta);
    factura = nvo_facturas_proveedor().f_init(parameter().number());
    uo_empre.f_init(nvologin->f_sus_empresas());
    // ids has a row for each company, but the box also has its prompt as first entry, so the
    // single company is entry 2. The order list moves up into the free space and keeps its lower
    // edge: 256 + 1500 and 136 + 1620 are both 1756.
    if (uo_empre.ids.rowCount() < 2) {           // a single company leaves nothing to choose
        uo_empre.f_select_row(2);
        showAll(false, {&st_5, &uo_empre});
        dw_pedidos_proveedores.change({.at = {.y = 136, .height = 1620}});
    }
    uo_fpago.f_init();
    uo_tpago.f_init(Where().orAdd("pag_term_pk = ?", factura.pag_term_pk));      // also the invoice's own term when it is no longer offered
    if (factura.frp_pk < 1) {
        f_filtra();
        return uo_proveedor.sle_codigo.setFocus();
    }

    uo_proveedor.init(factura.pro_pk);
    // The invoice row has no company, so its first order tells it. Without orders this is NULL,
    // and the condition on emp_pk below then finds no free orders.
    const Value empresa = sqlca.value("SELECT emp_pk FROM pedidos_cab WHERE frp_pk = ? ORDER BY pecab_pk LIMIT 1", factura.frp_pk);
    uo_empre.f_find_item(empresa);
    // Fixed once stored: f_guardar doesn't update the supplier, and the orders offered depend on
    // both.
    enableAll(false, {&uo_proveedor, &uo_empre});
    uo_fpago.f_find_item(factura.forpa_pk);
    uo_tpago.f_find_item(factura.pag_term_pk);
    sle_num_factura.setText(factura.frp_numero);
    em_fecha_fact.setDate(factura.frp_fecha);
    em_imp_factura.setValue(factura.frp_importe);
    // AND binds before OR: the invoice's own orders, or free ones of the same supplier and
    // company.
    dw_pedidos_proveedores.retrieve({}, Where().add("frp_pk = ? OR frp_pk IS NULL AND pro_pk = ? AND emp_pk = ?", factura.frp_pk,
                                                    factura.pro_pk, empresa));
    // The tick isn't stored; it follows from frp_pk. Unticking such an order releases it when the
    // invoice is saved.
    for (Row pedido : dw_pedidos_proveedores) if (pedido["frp_pk"] == factura.frp_pk) pedido.set("marcado", 1);
    f_importe();
    // Needs the sum that f_importe has just set. An invoice of 121.00 for orders of 120.00 gives
    // 1.00, and wf_guardar won't ask about that 1.00 again.
    diferencia = em_imp_factura.amount() - em_imp_tpv.amount();
    sle_num_factura.setFocus();
    // A paid invoice can still be looked at, but not accepted. f_guardar checks again, as a
    // payment may arrive while the window is open.
    if (!nvo_facturas_proveedor().uof_existe_pago(factura.frp_pk)) return;
    pb_aceptar.setEnabled(false);
    post([] { showNotice({11315, "Esta factura ya tiene pagos. No se puede modificar."}); });
}

long w_facturas_proveedor::key(Key tecla, Modifiers) {
    if (tecla == Key::F6 && uo_proveedor.enabled()) uo_proveedor.cb_buscar.clicked.post();
    // F6 counts as handled even when the supplier is fixed and no search opens.
    return tecla == Key::F6;
}

// Proposes the supplier's own payment form and term, or the general settings where he has none.
// With no supplier chosen, nullif turns 0 into NULL, which equals nothing, so the list stays
// empty.
void w_facturas_proveedor::f_filtra() {
    const long proveedor = uo_proveedor.get_pk();
    long forma = 0, termino = 0;
    sqlca.select("SELECT forpa_pk, pag_term_pk FROM proveedores WHERE pro_pk = ?", proveedor).into(forma, termino);
    uo_fpago.f_find_item(forma > 0 ? forma : numberOf(FORMA_DE_PAGO));
    uo_tpago.f_find_item(termino > 0 ? termino : numberOf(TERMINO_DE_PAGO));
    dw_pedidos_proveedores.retrieve({}, Where().add("frp_pk IS NULL AND pro_pk = nullif(?, 0) AND emp_pk = ?",   // 0: transfers
                                                    proveedor, uo_empre.f_get_data()));
    f_importe();
}

void w_facturas_proveedor::f_importe() { em_imp_tpv.setValue(dw_pedidos_proveedores.value("compute_1").orZero()); }

// Answers false so that a check can warn, put the focus on the field and fail in one return.
bool w_facturas_proveedor::f_avisar(long texto, Control &donde) {
    showNotice(texto, {}, {11316, "Factura de proveedor"});
    donde.setFocus();
    return false;
}

bool w_facturas_proveedor::wf_guardar() {
    // The first thing missing ends the checks. Supplier and company are asked for while they can
    // still be chosen, which is on a new invoice.
    const auto completa = [this] {
        if (uo_proveedor.get_pk() < 1 && factura.frp_pk < 1) return f_avisar(458, uo_proveedor.sle_codigo);
        if (uo_empre.enabled() && uo_empre.ids.rowCount() > 1 && !(uo_empre.f_get_data() > 0)) return f_avisar(11496, uo_empre);
        if (!(dw_pedidos_proveedores.value("nmarcas") > 0)) return f_avisar(11317, dw_pedidos_proveedores);
        if (sle_num_factura.text().trimmed().isEmpty()) return f_avisar(11318, sle_num_factura);
        if (!em_fecha_fact.date().isValid()) return f_avisar(11319, em_fecha_fact);
        if (!(uo_tpago.f_get_data() > 0)) return f_avisar(11320, uo_tpago);
        if (!(uo_fpago.f_get_data() > 0)) return f_avisar(11321, uo_fpago);
        const Decimal ahora = em_imp_factura.amount() - em_imp_tpv.amount();
        return ahora == 0 || ahora == diferencia
            || confirmed({11322, "El importe de la factura no coincide con el de los pedidos. ¿Desea guardarla así?"}, {},
                         {11316, "Factura de proveedor"});
    };
    // First brings a value still being edited into its row, so that the checks count it.
    if (!dw_pedidos_proveedores.acceptText() || !completa()) return false;
    if (nvo_facturas_proveedor().f_exportada(factura.frp_pk)
        && !confirmed({11872, "Este documento ya se exportó a contabilidad. ¿Desea modificarlo de todos modos?"}, {}, {10078, "Aviso"}))
        return false;
    // Saving works on a copy. After a refusal factura is unchanged, and a new invoice still has
    // key 0, so a second try counts as new again.
    str_factura_proveedor escrita = factura;
    if (escrita.frp_pk < 1) escrita.pro_pk = uo_proveedor.get_pk();
    escrita.forpa_pk = uo_fpago.f_get_data().toLong();
    escrita.pag_term_pk = uo_tpago.f_get_data().toLong();
    escrita.frp_numero = sle_num_factura.text().trimmed();
    escrita.frp_fecha = em_fecha_fact.date();
    escrita.frp_importe = em_imp_factura.amount();
    if (const Mensaje aviso = nvo_facturas_proveedor().f_guardar(escrita, dw_pedidos_proveedores, visto)) {
        showError(aviso);
        return false;
    }
    // The accept button answers with the key in factura, which a new invoice has only from here
    // on.
    factura = escrita;
    return true;
}
