/*
 * Searches the customers, and edits and saves the record of one together with his prices. The key
 * in mostrado says who is loaded, and the marked row of the list is looked up from it. Choosing
 * another row, adding a customer or leaving the first tab goes through f_aceptar, which settles
 * pending changes before anything else is loaded.
 */
#include "zoqclientes/w_clientes.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqkernel/cif.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"

static const Opens<w_clientes> opens {"w_clientes"};

w_clientes::w_clientes() {
    change({.width = 4681, .height = 2808, .title = "Clientes", .tag = "I:10347#", .kind = Kind::Sheet, .maximised = true});
    if (on(VARIAS_TARIFAS) && on(PRECIOS_POR_CLIENTE)) showAll(true, {&st_2, &uo_1, &pb_2, &pb_3, &pb_4});
    for (SingleLineEdit *casilla : {&sle_4, &sle_5}) f_buscar_con_enter(*casilla, [this] { f_filtrar(); });
    pb_1.clicked = [this] { f_filtrar(); };
    cbx_1.clicked = [this] { f_filtrar(); };
    dw_lista.ue_accion = [this](long fila) { f_accion(fila); };
    dw_lista.clicked += [this](long fila) { f_accion(fila); };
    cb_nuevo.clicked = [this] { f_nuevo(); };
    pb_guardar.clicked = [this] { if (wf_cambios_pendientes()) wf_guardar(); };
    pb_2.clicked = [this] { uo_1.f_insertar(); };
    pb_3.clicked = [this] { uo_1.f_insertar_familia(); };
    pb_4.clicked = [this] { uo_1.f_borrar(); };
    pb_salir.clicked = [this] { leave(); };
    tabpage_4.setVisible(on(VIGILAR_DEUDA) && gb_tpv_central);
    // An answer of 1 refuses the change of tab, so the first one stays open while its changes are
    // neither saved nor given up.
    tab_1.selectionchanging = [this](int antes, int) { return tab_1.page(antes) == &tabpage_1 && !f_aceptar() ? 1 : 0; };
    tab_1.selectionchanged = [this](int, int pagina) {
        if (tab_1.page(pagina) == &tabpage_3) tabpage_3.f_abrirlo();
        if (tab_1.page(pagina) == &tabpage_4) tabpage_4.em_hasta.uof_today();
    };
}

void w_clientes::open() {
    w_raiz::open();
    f_filtrar();
    sle_5.setFocus();
}

long w_clientes::key(Key tecla, Modifiers) { return tab_1.page(tab_1.selected()) == &tabpage_4 ? tabpage_4.f_tecla(tecla) : 0; }

// ---- The list

void w_clientes::f_listar() {
    Where filtro = gnvo_clientes->f_visibles().add(conCif("cli_cif", sle_4.text())).add(gnvo_clientes->f_palabras(sle_5.text()));
    if (cbx_1.checked()) filtro.add("cli_activo_sn = 1");
    dw_lista.retrieve({}, filtro);
    dw_lista.f_select_row(f_fila());
}

long w_clientes::f_fila() const { return dw_lista.find(QString("cli_pk = %1 and cli_alm = %2").arg(mostrado.pk).arg(mostrado.alm)); }

void w_clientes::f_filtrar() {
    f_listar();
    // A customer whom the new search still finds keeps his record and unsaved changes. If nobody
    // is found, f_accion(1) returns at once and the old record stays.
    if (f_fila() < 1) f_accion(1);
}

void w_clientes::f_accion(long fila) {
    if (fila < 1 || fila > dw_lista.rowCount()) return;
    const Row elegido = dw_lista.row(fila);
    const ShopKey cliente {elegido["cli_pk"].toLong(), elegido["cli_alm"].toLong()};
    // If the user does not let the record go, mostrado is unchanged, and the lines below mark its
    // row again instead of the one he went to.
    if (cliente != mostrado && f_aceptar()) f_retrieve(cliente);
    dw_lista.selectRow(0, false);
    dw_lista.f_select_row(f_fila());
}

// ---- The record

void w_clientes::f_retrieve(const ShopKey &cliente) {
    mostrado = cliente;
    dw_ficha.retrieve({}, Where().add("clientes.cli_pk = ? AND clientes.cli_alm = ?", cliente.pk, cliente.alm));
    uo_1.f_init(cliente);
}

bool w_clientes::wf_cambios_pendientes() {
    // acceptText takes over what is still being typed. Input that it refuses counts as a pending
    // change too, so it cannot be passed over unnoticed.
    return !dw_ficha.acceptText() || !uo_1.dw_2.acceptText() || dw_ficha.changedCount() + uo_1.dw_2.changedCount() > 0;
}

bool w_clientes::f_aceptar() {
    if (!wf_cambios_pendientes()) return true;
    if (!savedOrGivenUp([this] { return wf_guardar(); })) return false;
    // Needed after giving up as well: the rejected values would otherwise stay in the form and
    // count as pending the next time.
    f_retrieve(mostrado);
    return true;
}

bool w_clientes::wf_guardar() {
    // New price rows need keys before they can be stored. If that fails, the user is told here and
    // saveList gets false.
    const auto precios = [this] {
        const bool numerados = indices->giveKeys(uo_1.dw_2);
        if (!numerados) showUnsaved();
        return numerados;
    };
    const auto resto = [&] {
        dw_ficha.f_incluir_codigo_postal();
        uo_1.dw_2.update();
    };
    if (!saveList(dw_ficha, precios, resto)) return false;
    // Taken before f_listar reads the list again. A customer just made inactive drops out when the
    // box for active ones is checked, and then no row is selected.
    const long fila = dw_lista.currentRow();
    f_listar();
    if (!dw_lista.nextSelected(0)) dw_lista.scrollToRow(fila);  // withdrawn: Down leads to the one that followed
    return true;
}

void w_clientes::f_nuevo() {
    if (!f_aceptar()) return;
    const ShopKey nuevo = customerOf(ask("w_nuevocliente").text());
    if (!nuevo) return;
    // Old search words could hide the new customer. He is loaded before the list is read, because
    // f_listar marks the row of mostrado.
    sle_4.setText("");
    sle_5.setText("");
    f_retrieve(nuevo);
    f_listar();
}
