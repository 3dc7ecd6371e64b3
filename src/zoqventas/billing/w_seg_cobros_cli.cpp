/*
 * Searches due dates by period, state, customer or supplier and document number, prints the list
 * and registers payments to suppliers. open() settles the mode from the parameter, and
 * uof_filtra() then reads that side of vf_vencimiento. Printing goes through f_hoja(), which
 * carries over headings that exist only in the list on screen. A payment takes the selected row,
 * is stored in one save and is then written into that row, without a new search.
 */
#include "zoqventas/billing/w_seg_cobros_cli.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoq_dudiravir/nvo_seg_cobpag.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqprint/papel.h"
#include "zoqventas/nvo_ventas.h"

static const Opens<w_seg_cobros_cli> opens {"w_seg_cobros_cli"};

w_seg_cobros_cli::w_seg_cobros_cli() {
    change({.width = 4320, .height = 2604, .title = "Seguimiento de Cobros", .tag = "I:10494#", .kind = Kind::Response});
    uo_b_cliente.cb_1.setVisible(false);         // a new customer has nothing to pay
    uo_estado.f_init();
    // f_init() has to come before this, as the names are taken from the rows of uo_estado. The
    // state with vfe_pk 2 gives its name to the item estado_2.
    for (const Row estado : uo_estado.ids)       // the legend below the list
        dw_seguimiento.set(QString("estado_%1.text").arg(estado["vfe_pk"].toLong()), estado["vfe_desc"]);
    em_fechad.uof_primero_mes();
    em_fechah.uof_ultimo_mes();
    pb_2.clicked = [this] {
        uof_filtra();
        f_otra_busqueda();
    };
    pb_3.clicked = [this] { f_limpia(); };
    pb_4.clicked = [this] { wf_imprimir(); };
    cb_rpago.clicked = [this] { uof_realiza_pago(); };
    pb_1.clicked = [this] { leave(); };
}

void w_seg_cobros_cli::open() {
    ib_proveedores = parameter().text() == "PROV";
    // The controls are laid out for customers, so only suppliers need changes. The tags are
    // exchanged before w_raiz::open() runs.
    if (ib_proveedores) {
        tag = "I:10702#";
        st_venta.tag = "I:10489#";
        uo_b_cliente.setVisible(false);
        dw_seguimiento.set("documento_t.tag", "I:10489#");
        dw_seguimiento.set("nombre_t.tag", "I:10310#");
        showAll(true, {&uo_bus_prov, &cb_rpago});
    }
    w_raiz::open();
}

long w_seg_cobros_cli::key(Key tecla, Modifiers) {
    switch (tecla) {
        case Key::F2: pb_2.clicked.post(); return 1;
        case Key::F4: pb_3.clicked.post(); return 1;
        // Goes to the search box of the current mode, as the other one is hidden.
        case Key::F6: (ib_proveedores ? uo_bus_prov.cb_buscar : uo_b_cliente.cb_buscar).clicked.post(); return 1;
        case Key::Up: case Key::Down: dw_seguimiento.setFocus(); return 1;
        default: return 0;
    }
}

void w_seg_cobros_cli::uof_filtra() {
    Where filtro = Where().given("vf_fecha >= ?", em_fechad.date()).given("vf_fecha <= ?", em_fechah.date())
        .given("vfe_pk = ?", uo_estado.f_get_data());
    // Both sides share one table: frp_pk above 0 marks what is owed to suppliers, fracab_pk above
    // 0 what customers owe.
    if (ib_proveedores)
        filtro.add("vf_vencimiento.frp_pk > 0").add(uo_bus_prov.f_filtro("proveedores.pro_pk = ?"))
            .given("frp_numero LIKE ?", like(sle_factura.text()));
    else {
        filtro.add("vf_vencimiento.fracab_pk > 0").add(gnvo_clientes->f_visibles());
        // Found by their documents, so that all sales of each are shown
        const QString documentos = "(vf_vencimiento.fracab_pk, vf_vencimiento.fracab_alm) IN (SELECT fracab_pk, fracab_alm FROM ventas_cab"
                                   " WHERE %1)";
        filtro.add(uo_b_cliente.f_filtro(documentos.arg("cli_pk = ? AND cli_alm = ?")));
        // An empty box adds no condition. Text that isn't a whole number becomes 0 in toInt() and
        // is searched as sale 0.
        if (const QString numero = sle_factura.text().trimmed(); !numero.isEmpty())
            filtro.add(documentos.arg("ven_pk = ?"), numero.toInt());
    }
    // Kept from the search, so that a printout names the period of the listed rows even if the
    // boxes have been changed since.
    is_desde = em_fechad.date().isValid() ? em_fechad.text() : "";
    is_hasta = em_fechah.date().isValid() ? em_fechah.text() : "";
    dw_seguimiento.retrieve({}, filtro);
    dw_seguimiento.f_select_row(1);
    // With nothing found the focus stays in the filter, ready for another try.
    if (dw_seguimiento.rowCount() > 0) dw_seguimiento.setFocus();
}

// Doesn't bring back the window as it opened: the dates end up empty, not at the ends of a month.
void w_seg_cobros_cli::f_limpia() {
    sle_factura.setText("");
    dw_seguimiento.reset();
    uo_bus_prov.reset();
    uo_b_cliente.reset();
    for (uo_mask_fecha *fecha : {&em_fechad, &em_fechah}) fecha->setDate({});
    uo_estado.f_select_row(1);
    em_fechad.setFocus();
}

void w_seg_cobros_cli::f_hoja(DataStore &hoja) {
    f_papel(hoja, dw_seguimiento, {.titulo = title(), .desde = is_desde, .hasta = is_hasta});
    DataStore &lista = hoja.child("dw_1");
    // These texts depend on the mode and on the names of the states, so they are copied from the
    // screen and not taken from the printed layout.
    for (const char *titulo : {"documento_t.text", "nombre_t.text", "estado_1.text", "estado_2.text"})
        lista.set(titulo, dw_seguimiento.get(titulo));
    // Swaps the punto_ items for the letra_ ones in the sheet alone; the list on screen keeps its
    // own.
    for (const char *numero : {"1", "2", "3"}) {
        lista.set(QString("punto_%1.visible").arg(numero), 0);
        lista.set(QString("letra_%1.visible").arg(numero), 1);
    }
}

long w_seg_cobros_cli::wf_imprimir() {
    return f_imprimir_lista(dw_seguimiento, title(), [this](DataStore &hoja) { f_hoja(hoja); });
}

// The questions that can stop a payment all come before the save, so giving up at one of them
// leaves nothing stored.
void w_seg_cobros_cli::uof_realiza_pago() {
    Row vencimiento = dw_seguimiento.row(dw_seguimiento.nextSelected(0));
    // With no row selected there is nothing to pay.
    if (vencimiento.number() < 1) return;
    const Decimal pendiente = vencimiento["c_pendiente"];
    if (!(pendiente > 0)) return showNotice({11414, "Este vencimiento ya está pagado."}, {}, {10076, "Atención"});
    QDate pagado = ask("w_seleccion_fecha").value().date();
    // Leaving the date dialog without a date doesn't cancel the payment: today is taken, and the
    // confirmation still follows.
    if (!pagado.isValid()) pagado = nvotime->f_today();
    if (!confirmed({11415, "¿Desea registrar el pago de %1 €?"}, {shown(pendiente, "###,##0.00")})) return;
    const long cajero = gnvo_caja->f_cajaabierta(gi_numcaja);
    if (cajero < 0) return;
    // Only cash comes out of the drawer as a rule
    const int propuesta = vencimiento["forpa_pk"] == EN_EFECTIVO ? 1 : 2;
    // There are three outcomes: yes, no, and no answer. Without an open register it is a no, and
    // nobody is asked.
    const auto en_caja = cajero > 0
        ? answered({11416, "¿Desea anotar también la salida de dinero en la caja?"}, {}, {10076, "Atención"}, propuesta) : false;
    // Tests whether there is an answer, not which one. After a no the payment goes on without the
    // register; *en_caja holds the answer itself.
    if (!en_caja) return;

    const long empresa = sqlca.value("SELECT emp_pk FROM pedidos_cab WHERE frp_pk = ? LIMIT 1", vencimiento["frp_pk"]).toLong();
    constexpr int sin_guardar = numeroDe(11418, "No se ha podido guardar el pago.");
    // Both steps share one save, so that a due date isn't stored as paid while its expense is
    // missing from the register.
    const Saved guardado = sqlca.save([&]() -> Mensaje {
        if (!nvo_seg_cobpag().f_paga_vencimiento(vencimiento["vf_pk"].toLong(), pagado, *en_caja)) return sin_guardar;
        const QString concepto = vencimiento["pro_nombre"].text() + " : " + vencimiento["documento"].text();
        return *en_caja ? venta->f_gasto(pendiente, concepto, empresa) : 0;
    });
    if (!guardado) return showWarning(motivo(guardado, sin_guardar));
    // Reached only after a good save. For 100 with 60 pending, f_gasto() got 60, but vf_pagado
    // becomes the full 100. The row stays listed until the next search, even if its new state no
    // longer fits the filter.
    vencimiento.set("vf_pagado", vencimiento["vf_importe"]).set("vfe_pk", PAGADO).set("vf_fecha_ingreso", pagado);
    if (*en_caja && on(CAJON_EN_GASTO)) gnvo_caja->f_abrir_cajon();
    showNotice({11417, "El pago se ha guardado."}, {}, {10076, "Atención"});
}
