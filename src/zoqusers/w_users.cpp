/*
 * Ties a list of users to the record of one of them and to pages of sales figures. uo_1.il_usu_pk
 * says who is shown, and f_marcar makes the mark in the list follow it. A click goes through
 * f_accion, which first has f_aceptar deal with unsaved changes and then loads the other user.
 */
#include "zoqusers/w_users.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"

static const Opens<w_users> opens {"w_users"};

w_users::w_users() {
    change({.width = 4681, .height = 2808, .title = "Usuarios", .tag = "I:10006#", .kind = Kind::Sheet, .maximised = true});
    cbx_1.clicked = [this] { f_filtrar(); };
    dw_listausuarios.ue_accion = [this](long fila) { f_accion(fila); };
    dw_listausuarios.clicked += [this](long fila) { f_accion(fila); };
    cb_nuevo.clicked = [this] { f_nuevo(); };
    pb_guardar.clicked = [this] { if (wf_cambios_pendientes()) wf_guardar(); };
    cb_2.clicked = [this] { ask("w_cargo"); };
    pb_salir.clicked = [this] { leave(); };
    tab_1.selectionchanged = [this](int, int pagina) {
        f_rendimiento();
        // The third page is loaded on each visit and doesn't depend on the user shown.
        if (tab_1.page(pagina) == &tabpage_3) tabpage_3.f_init();
    };
}

void w_users::open() {
    w_raiz::open();
    f_filtrar();
}

void w_users::f_listar() {
    dw_listausuarios.retrieve({}, cbx_1.checked() ? Where().add("usu_activo = 1") : Where());
    f_marcar();
}

void w_users::f_marcar() {
    // Row 0 stands for all rows.
    dw_listausuarios.selectRow(0, false);
    dw_listausuarios.f_select_row(dw_listausuarios.find(QString("usu_pk = %1").arg(uo_1.il_usu_pk)));
}

void w_users::f_filtrar() {
    f_listar();
    // No mark means that the user shown isn't in the list, so the first one is opened.
    if (!dw_listausuarios.nextSelected(0)) f_accion(1);
}

void w_users::f_accion(long fila) {
    if (fila < 1 || fila > dw_listausuarios.rowCount()) return;
    const long usuario = dw_listausuarios.item(fila, "usu_pk").toLong();
    if (usuario != uo_1.il_usu_pk && f_aceptar()) {
        uo_1.f_init(usuario);
        f_rendimiento();
    }
    // Runs in any case: when the user chose to stay with his changes, the mark returns from the
    // clicked row to the record still shown.
    f_marcar();
}

void w_users::f_rendimiento() {
    if (tab_1.page(tab_1.selected()) == &tabpage_2) tabpage_2.f_init(uo_1.il_usu_pk);
}

bool w_users::wf_cambios_pendientes() { return uo_1.f_hay_cambios(); }

bool w_users::f_aceptar() { return !wf_cambios_pendientes() || savedOrGivenUp([this] { return wf_guardar(); }); }

bool w_users::wf_guardar() {
    if (!uo_1.f_guardar()) return false;
    // Noted before f_listar reads the list again, as a user just made inactive may drop out of it.
    const long fila = dw_listausuarios.currentRow();
    f_listar();
    if (!dw_listausuarios.nextSelected(0)) dw_listausuarios.scrollToRow(fila);  // withdrawn: Down leads to the one that followed
    if (uo_1.il_usu_pk == gv_key)
        showNotice({483, "Ha cambiado su propia ficha. Los cambios se aplicarán la próxima vez que entre."});
    return true;
}

void w_users::f_nuevo() {
    if (!f_aceptar()) return;
    const long nuevo = ask("w_newuser").number();
    uo_1.f_init(nuevo > 0 ? nuevo : uo_1.il_usu_pk);             // without the changes that were given up
    f_listar();
}
