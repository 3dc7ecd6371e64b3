/*
 * Searches register sessions by till, user, shop and date, shows one in detail and prints the list
 * or a single closing sheet. f_periodo() sets the dates from the radio buttons, and f_listar()
 * turns the fields into a filter and loads dw_lista. At the same time f_listar() keeps the
 * criteria as texts in buscado, which f_hoja() later writes on the printed sheet. Detail and
 * closing sheet both work on the selected row of the list.
 */
#include "zoqcaja/w_listadoarqueos.h"
#include "printing/printer.h"
#include "zoqcaja/cerrar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqkernel/shopkey.h"

static const Opens<w_listadoarqueos> opens {"w_listadoarqueos"};

w_listadoarqueos::w_listadoarqueos() {
    change({.width = 4681, .height = 2808, .title = "Listado de arqueos", .tag = "I:11251#", .kind = Kind::Sheet, .maximised = true});
    for (uvo_dropdown *lista : {&uo_1, &uo_2, &uo_3}) lista->f_init();
    for (RadioButton *periodo : {&rb_semana, &rb_mes, &rb_desde}) periodo->clicked = [this] { f_periodo(); };
    cb_listar.clicked = [this] { f_listar(); };
    cb_limpiar.clicked = [this] { f_limpiar(); };
    cb_1.clicked = [this] {
        // With no row selected the number isn't above 0 and the button does nothing.
        if (const Row sesion = dw_lista.row(dw_lista.nextSelected(0)); sesion.number() > 0)
            f_imprimir_cierre({sesion["cajac_pk"].toLong(), sesion["cajas_cab_cajac_alm"].toLong()});
    };
    pb_imprimir.clicked = [this] { f_imprimir(); };
    pb_salir.clicked = [this] { leave(); };
    // A double click outside the rows brings no positive row number and is ignored.
    dw_lista.doubleclicked += [this](long fila) { if (fila > 0) f_detalle(); };
    dw_lista.enter = [this] { f_detalle(); return 1; };
}

void w_listadoarqueos::open() {
    w_raiz::open();
    f_periodo();
    cb_listar.setFocus();
}

long w_listadoarqueos::key(Key tecla, Modifiers) {
    if (tecla != Key::F2 && tecla != Key::F4) return 0;
    (tecla == Key::F2 ? cb_listar : cb_limpiar).clicked.post();
    return 1;
}

void w_listadoarqueos::f_periodo() {
    const QDate hoy = nvotime->f_today();
    // The week goes back 7 days and the month 30. With rb_desde it stays 0, so both dates begin as
    // today: on 31 March the week gives 24 to 31 March and rb_desde gives 31 March twice.
    int dias = rb_mes.checked() ? 30 : 0;
    if (rb_semana.checked()) dias = 7;
    em_finicio.setDate(hoy.addDays(-dias));
    em_ffin.setDate(hoy);
    // The dates can be edited only with rb_desde; for the other two periods they are worked out
    // again at each search.
    enableAll(rb_desde.checked(), {&em_finicio, &em_ffin});
}

void w_listadoarqueos::f_listar() {
    if (!rb_desde.checked()) f_periodo();        // the boxes may be empty, or tell the period of another day
    const QDate desde = em_finicio.date();
    const QDate hasta = em_ffin.date();
    // The order is checked only if both dates are filled in, so a period may be left open at
    // either end.
    if (desde.isValid() && hasta.isValid() && desde > hasta)
        return showWarning({160, "La fecha inicial no puede ser posterior a la fecha final."});
    Where filtro = Where().given("cajas_cab.caja_pk = ?", uo_1.f_get_data()).given("cajas_cab.usu_pk = ?", uo_3.f_get_data())
        .given("cajas_cab.cajac_alm = ?", uo_2.f_get_data()).given("cajas_cab.cajac_fecha >= ?", desde)
        .given("cajas_cab.cajac_fecha <= ?", hasta);
    // Takes in shortages as well as surpluses.
    if (cbx_descuadres.checked()) filtro.add("cajas_cab.cajac_descuadre <> 0");
    dw_lista.retrieve({}, filtro);
    const auto elegido = [](const uvo_dropdown &lista, Mensaje todos) {
        // Without a chosen row the sheet names all users or all tills.
        return lista.f_get_row() > 0 ? lista.f_get_desc() : idioma->getitem(todos);
    };
    // Kept at the time of the search, because the fields may be changed before printing and the
    // sheet has to describe the lines in the list. The keys are the names of text fields in the
    // print layouts.
    buscado = {{"t_7", idioma->getitem(cbx_descuadres.checked() ? numeroDe(145, "Con descuadre") : numeroDe(10970, "Completo"))},
               {"t_8", desde.isValid() ? em_finicio.text() : ""}, {"t_4", hasta.isValid() ? em_ffin.text() : ""},
               {"t_10", elegido(uo_3, {11576, "Todos los usuarios"})}, {"t_12", elegido(uo_1, {11575, "Todas las cajas"})}};
    // Selecting the first row gives f_detalle() and cb_1 something to work on at once.
    dw_lista.f_select_row(1);
    if (dw_lista.rowCount() > 0) dw_lista.setFocus();
}

void w_listadoarqueos::f_limpiar() {
    // buscado keeps the old texts, but with the list empty f_imprimir() stops before they could be
    // printed.
    dw_lista.reset();
    for (uvo_dropdown *lista : {&uo_1, &uo_2, &uo_3}) lista->f_select_row(1);
    // With a week or a month chosen, f_listar() fills the dates in again; with rb_desde they stay
    // empty until the user types them.
    for (uo_mask_fecha *fecha : {&em_finicio, &em_ffin}) fecha->setDate({});
    cbx_descuadres.setChecked(false);
}

void w_listadoarqueos::f_detalle() {
    const Row sesion = dw_lista.row(dw_lista.nextSelected(0));
    // Hands w_caja both parts of the key, as that window looks up the session by number and shop.
    if (sesion.number() > 0) ask("w_caja", ShopKey {sesion["cajac_pk"].toLong(), sesion["cajas_cab_cajac_alm"].toLong()});
}

void w_listadoarqueos::f_hoja(DataStore &hoja, nvo_caja::Papel papel) {
    hoja.setLayout(papel == nvo_caja::Ticket ? "dw_listadoarqueosprint_ticket" : "dw_listadoarqueosprint");
    // Columns are matched by name, so both print layouts can arrange them differently but have to
    // keep the names used in dw_lista.
    dw_lista.copyRows(1, dw_lista.rowCount(), hoja, 0, DataStore::By::Name);
    hoja.set("t_2.text", datos->f_nombre());
    for (const auto &[nombre, texto] : buscado) hoja.set(nombre + ".text", texto);
    idioma->f_formatear(hoja);
}

void w_listadoarqueos::f_imprimir() {
    // Checked before the paper is chosen, so an empty list never gets as far as a printer.
    if (dw_lista.rowCount() < 1) return showNotice(falta({11328, "No hay nada que imprimir."}));
    // The sheet is built inside the callback because its layout and its printer both depend on the
    // paper passed in. The result of print() goes back to f_imprimir_caja().
    f_imprimir_caja([this](nvo_caja::Papel papel) {
        DataStore hoja;
        f_hoja(hoja, papel);
        return print(hoja, {.printer = papel == nvo_caja::Ticket ? lsi_ticket : lsi_listados,
                            .name = idioma->getitem({10723, "Listado Arqueos"})});
    });
}
