/*
 * Draws the sales chart and prints it. The buttons, the dates and the warehouse box all lead to
 * f_filtrar, which builds the condition, picks the layout and reads the rows anew. The kind of
 * chart lives in il_graphtype, because it has to be applied both to the screen and to the printed
 * sheet.
 */
#include "zoqrendimiento/w_grafica.h"
#include "windows/dialogs.h"
#include "zoqkernel/nvo_time.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqprint/papel.h"

static const Opens<w_grafica> opens {"w_grafica"};

w_grafica::w_grafica() {
    change({.width = 4681, .height = 2808, .title = "Gráfica de ventas", .tag = "I:11158#", .kind = Kind::Sheet, .maximised = true});
    for (RadioButton *totales : {&rb_1, &rb_2}) totales->clicked = [this] { f_filtrar(); };
    for (const auto &[boton, tipo] : {std::pair {&pb_3, 7L}, {&pb_4, 12L}}) boton->clicked = [this, tipo] {
        il_graphtype = tipo;
        f_filtrar();
    };
    for (uo_mask_fecha *fecha : {&em_fdesde, &em_fhasta})
        for (Event<void()> *cambio : {&fecha->modified, &fecha->ue_modified}) *cambio = [this] { f_filtrar(); };
    pb_2.clicked = [this] { wf_imprimir(); };
    pb_1.clicked = [this] { leave(); };
}

void w_grafica::open() {
    w_raiz::open();
    uo_1.f_init(nvologin->f_sus_almacenes());
    em_fdesde.setDate(QDate(nvotime->f_today().year(), 1, 1));
    // Set after f_init, so filling the box can't start a drawing; the call below draws once
    // everything is ready.
    uo_1.selectionchanged = [this](long, bool) { f_filtrar(); };
    f_filtrar();
}

void w_grafica::f_filtrar() {
    Where filtro = Where().given("venca_fecha >= ?", em_fdesde.date()).given("venca_fecha <= ?", em_fhasta.date())
        .given("venca_alm = ?", uo_1.f_get_data());
    // No single warehouse is chosen, so the condition is held to those nvologin gives for the
    // user.
    if (!(uo_1.f_get_data() > 0)) filtro.add(nvologin->f_sus_almacenes("venca_alm"));
    hourglass();
    dw_1.setLayout(rb_1.checked() ? "dw_grafica" : "dw_grafica_mes");
    // Has to follow setLayout, since it sets a property of the chart in the layout just chosen.
    dw_1.set("gr_1.graphtype", il_graphtype);
    dw_1.retrieve({}, filtro);
}

long w_grafica::wf_imprimir() {
    return f_imprimir_lista(dw_1, title(), [this](DataStore &hoja) {
        // An empty or unfinished date prints as nothing instead of the mask's text.
        const auto dia = [](const uo_mask_fecha &fecha) { return fecha.date().isValid() ? fecha.text() : QString(""); };
        f_papel(hoja, dw_1, {.titulo = title(), .almacen = uo_1.f_get_desc(), .desde = dia(em_fdesde), .hasta = dia(em_fhasta)});
        // In the printed sheet the chart is nested as dw_1, so its kind is set there separately.
        hoja.child("dw_1").set("gr_1.graphtype", il_graphtype);
    });
}
