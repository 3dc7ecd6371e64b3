/*
 * Runs the supplier window: a search list, the record of the supplier at hand, and further pages.
 * il_pro_pk says who is at hand; f_retrieve sets it and loads the record, and f_fila finds his row
 * again after the list has been read anew. Before another supplier or page replaces the record,
 * f_aceptar must agree, so that changes are saved or knowingly given up. Pages other than the
 * record are listed afresh when the user turns to them.
 */
#include "zoqproveedores/w_proveedores.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"

static const Opens<w_proveedores> opens {"w_proveedores"};

w_proveedores::w_proveedores() {
    change({.width = 4681, .height = 2808, .title = "Proveedores", .tag = "I:10256#", .kind = Kind::Sheet, .maximised = true});
    enableAll(gb_tpv_central, {&dw_1, &cb_nuevo, &cb_guardar});
    // Typing only narrows the list and leaves the record alone; Enter also moves to the first
    // supplier found if the one at hand isn't listed.
    sle_pro.changed = [this] { f_listar(); };
    f_buscar_con_enter(sle_pro, [this] { f_filtrar(); });
    cbx_1.clicked = [this] { f_filtrar(); };
    dw_listap.ue_accion = [this](long fila) { f_accion(fila); };
    dw_listap.clicked += [this](long fila) { f_accion(fila); };
    cb_nuevo.clicked = [this] { f_nuevo(); };
    cb_guardar.clicked = [this] { if (wf_cambios_pendientes()) wf_guardar(); };
    pb_salir.clicked = [this] { leave(); };
    tabpage_5.setVisible(on(IMPORTAR_ALBARANES));
    tab_1.selectionchanging = [this](int antes, int) {
        const Panel *pagina = tab_1.page(antes);
        // 1 keeps the user on the page he is leaving, because its changes were neither saved nor
        // given up.
        return (pagina == &tabpage_1 && !f_aceptar()) || (pagina == &tabpage_3 && !tabpage_3.f_aceptar()) ? 1 : 0;
    };
    tab_1.selectionchanged = [this](int, int pagina) {
        for (uo_contenedor *lista : std::initializer_list<uo_contenedor *> {&tabpage_2, &tabpage_6, &tabpage_3, &tabpage_4, &tabpage_5})
            if (tab_1.page(pagina) == lista) lista->f_abrirlo();
    };
}

void w_proveedores::open() {
    w_raiz::open();
    f_filtrar();
    sle_pro.setFocus();
}

long w_proveedores::key(Key tecla, Modifiers) {
    const Panel *delante = tab_1.page(tab_1.selected());
    if (delante == &tabpage_2) return tabpage_2.f_tecla(tecla);
    if (delante == &tabpage_3) return tabpage_3.f_tecla(tecla);
    if (delante == &tabpage_5) return tabpage_5.f_tecla(tecla);
    if (delante == &tabpage_6) return tabpage_6.f_tecla(tecla);
    return 0;
}

void w_proveedores::f_pedidos() {
    // The state has to be chosen before f_abrirlo lists the orders by it.
    tabpage_2.uo_4.f_select_row(1);
    tab_1.selectTab(2);
    tabpage_2.f_abrirlo();
}

// The quantity comes in positive and is booked negative: 3 returned becomes a movement of -3. With
// 0, a negative quantity or an unknown pl_proapk it ends before the save begins.
bool w_proveedores::f_actualizararticulos(long pl_proapk, const Decimal &pl_stock) {
    str_movimiento salida {.cantidad = -pl_stock};
    if (!(pl_stock > 0) || sqlca.select("SELECT art_pk, pro_pk FROM pro_articulo WHERE proa_pk = ?", pl_proapk)
                                   .into(salida.art_pk, salida.pro_pk) != SqlDone) return false;
    return bool(sqlca.save([&] {
        nvo_stock existencias;
        str_stock queda;
        // Keep this ahead of reading the size and moving the stock. The price step runs only when
        // f_update_stock gave 1 or more; otherwise -1 reports the failure to save.
        existencias.f_bloquear({salida.art_pk});
        salida.talla_pk = gnvo_articulos->f_talla_por_contar(salida.art_pk, gi_almacen);
        if (existencias.f_update_stock(salida, queda) < 1) return -1;
        gnvo_articulos->f_ponerpvp(salida.art_pk);
        return 0;
    }));
}

// ---- The list

void w_proveedores::f_listar() {
    Where filtro = Where().given("pro_nombre LIKE ?", like(sle_pro.text())).orderBy("pro_nombre, pro_pk");
    if (cbx_1.checked()) filtro.add("pro_activo_sn = 1");
    dw_listap.retrieve({}, filtro);
    dw_listap.f_select_row(f_fila());
}

long w_proveedores::f_fila() const { return dw_listap.find(QString("pro_pk = %1").arg(il_pro_pk)); }

void w_proveedores::f_filtrar() {
    f_listar();
    if (f_fila() < 1) f_accion(1);
}

// Choosing the row by f_fila at the end also undoes a refused move: with 4 at hand and a click on
// 7, a refusal in f_aceptar leaves il_pro_pk at 4, and the mark goes back to 4. A second call for
// the same supplier doesn't load him again.
void w_proveedores::f_accion(long fila) {
    if (fila < 1 || fila > dw_listap.rowCount()) return;
    const long proveedor = dw_listap.item(fila, "pro_pk").toLong();
    if (proveedor != il_pro_pk && f_aceptar()) f_retrieve(proveedor);
    dw_listap.selectRow(0, false);
    dw_listap.f_select_row(f_fila());
}

// ---- The record

void w_proveedores::f_retrieve(long pl_pro_pk) {
    il_pro_pk = pl_pro_pk;
    dw_1.retrieve({}, Where().add("proveedores.pro_pk = ?", pl_pro_pk));
}

bool w_proveedores::f_aceptar() {
    if (!wf_cambios_pendientes()) return true;
    if (!savedOrGivenUp([this] { return wf_guardar(); })) return false;
    // Reads the record back, so that changes given up disappear from the screen and no longer
    // count as pending.
    f_retrieve(il_pro_pk);
    return true;
}

bool w_proveedores::wf_guardar() {
    if (!dw_1.f_guardar()) return false;
    // Taken before f_listar reads the list anew; afterwards the old position would be lost.
    const long fila = dw_listap.currentRow();
    f_listar();
    if (!dw_listap.nextSelected(0)) dw_listap.scrollToRow(fila);  // withdrawn: Down leads to the one that followed
    return true;
}

void w_proveedores::f_nuevo() {
    if (!f_aceptar()) return;
    const long nuevo = ask("w_nuevoproveedor").number();
    if (nuevo < 1) return;
    // il_pro_pk must be the new key before f_listar, which marks that row. The search text is
    // emptied so that it can't hide the new supplier.
    f_retrieve(nuevo);
    sle_pro.setText("");
    f_listar();
}
