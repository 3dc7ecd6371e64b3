/*
 * Searches the history of stock changes by article, days and warehouses, and prints what was
 * found. The boxes are turned into one filter, which the list is read with. The days of that
 * search are kept apart from the boxes, since printing happens later and must describe the rows
 * that are listed.
 */
#include "zoqarticulos/inventory/w_historico.h"
#include "windows/dialogs.h"
#include "zoqarticulos/columnas.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"
#include "zoqlogin/nvo_login.h"
#include "zoqprint/papel.h"

static const Opens<w_historico> opens {"w_historico"};

w_historico::w_historico() {
    change({.width = 4681, .height = 2808, .title = "Histórico de inventario", .tag = "I:10583#", .kind = Kind::Sheet, .maximised = true});
    for (uvo_dropdown *lista : {&uo_2, &uo_3})
        lista->f_init(nvologin->f_sus_almacenes());
    // Without several warehouses both boxes are hidden, yet f_buscar still reads them.
    showAll(on(VARIOS_ALMACENES), {&st_2, &uo_2, &st_1, &uo_3});
    em_hasta.setDate(nvotime->f_today());
    pb_aceptar.clicked = [this] { f_buscar(); };
    pb_imprimir.clicked = [this] { wf_imprimir(); };
    pb_cerrar.clicked = [this] { leave(); };
}

void w_historico::open() {
    w_raiz::open();
    f_columnas(dw_historico);
    uo_1.sle_codigo.setFocus();
}

long w_historico::key(Key tecla, Modifiers) {
    if (tecla != Key::F9) return 0;
    // Posted, so the search starts after this key has been dealt with; the 1 tells F9 from keys
    // that aren't handled here.
    post([this] { uo_1.f_boton_buscar(); });
    return 1;
}

void w_historico::f_buscar() {
    const QDate desde = em_desde.date();
    const QDate hasta = em_hasta.date();
    // Two equal days pass, which searches a single day. A refused search leaves the list and its
    // kept days as they were.
    if (desde.isValid() && hasta.isValid() && desde > hasta)
        return showWarning({160, "La fecha inicial no puede ser posterior a la fecha final."});
    Where filtro = Where().given("hist_fecha >= ?", desde).given("hist_fecha <= ?", hasta);
    filtro.add(uo_1.f_filtro("historico_inv.art_pk = ?"));
    for (const auto &[lista, columna] : {std::pair {&uo_2, "historico_inv.talla_alm"}, {&uo_3, "hist_alm"}}) {
        filtro.given(QString(columna) + " = ?", lista->f_get_data());
        // Added whatever is chosen in the box, so choosing no warehouse still keeps to those of
        // the user.
        filtro.add(nvologin->f_sus_almacenes(columna));
    }
    hourglass();
    dw_historico.retrieve({}, filtro);
    is_desde = desde.isValid() ? em_desde.text() : "";
    is_hasta = hasta.isValid() ? em_hasta.text() : "";
}

long w_historico::wf_imprimir() {
    return f_imprimir_lista(dw_historico, title(), [this](DataStore &hoja) {
        // Takes the kept days, not the boxes, which may have been changed since the search.
        f_papel(hoja, dw_historico, {.titulo = title(), .desde = is_desde, .hasta = is_hasta, .layout = "dw_historico_print"});
        f_columnas(hoja.child("dw_1"));
    });
}
