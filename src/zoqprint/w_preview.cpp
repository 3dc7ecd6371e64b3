/*
 * Shows the caller's report and changes its orientation and colour only for as long as the window
 * is open. open() copies the request and keeps the report's own settings, f_orientar turns the
 * paper and draws the pages anew, and close() puts the settings back.
 */
#include "zoqprint/w_preview.h"
#include "printing/printer.h"
#include "zoqkernel/messages.h"
#include "zoqprint/vista.h"

static const Opens<w_preview> opens {"w_preview"};

static const QString orientacion = "DataWindow.Print.Orientation", color = "DataWindow.Print.Color";

w_preview::w_preview() {
    change({.width = 4585, .height = 2800, .title = "Vista previa", .tag = "I:13421#", .kind = Kind::Response});
    for (const auto &[boton, cual] : {std::pair {&rb_1, 0L}, {&rb_2, 2L}, {&rb_3, 1L}}) boton->clicked = [this, cual] { f_orientar(cual); };
    cb_1.clicked = [this] { wf_imprimir(); };
    cb_2.clicked = [this] { leave(); };
}

void w_preview::open() {
    w_raiz::open();
    const auto *pedida = parameter().as<str_preview_impresion>();
    if (!pedida || !pedida->pdw_datawindow) throw Fault("w_preview is opened without a report");
    peticion = *pedida;
    // Both settings have to be read before the first set, or close() would put back a changed
    // value.
    orientacion_suya = peticion.pdw_datawindow->get(orientacion);
    color_suyo = peticion.pdw_datawindow->get(color);
    if (peticion.pl_color > 0) peticion.pdw_datawindow->set(color, peticion.pl_color);
    em_copias.setValue(std::max(peticion.pl_copias, 1L));
    if (peticion.pl_orientacion == 1) rb_3.setChecked(true);
    else if (peticion.pl_orientacion == 2) rb_2.setChecked(true);
    else rb_1.setChecked(true);
    // Also draws the pages for the first time.
    f_orientar(peticion.pl_orientacion);
}

void w_preview::close() {
    // Without a report open() has thrown before keeping any setting, so there is nothing to put
    // back.
    if (!peticion.pdw_datawindow) return;
    dw_1.preview(dw_1);                          // lets go of the report, which may end before this window does
    peticion.pdw_datawindow->set(orientacion, orientacion_suya);
    peticion.pdw_datawindow->set(color, color_suyo);
}

/// Turns the paper; "Por defecto" as the report itself wants it.
void w_preview::f_orientar(long cual) {
    // 0 is never written to the report: it stands for the value kept in open().
    peticion.pdw_datawindow->set(orientacion, cual ? Value(cual) : orientacion_suya);
    f_vista_previa(dw_1, *peticion.pdw_datawindow);
}

long w_preview::wf_imprimir() {
    // An amount below 1 prints one copy. When printing fails or is stopped, the window stays open
    // with its choices.
    if (!print(*peticion.pdw_datawindow, {.copies = std::max(int(em_copias.amount().toLong()), 1)})) {
        if (!lastPrintError().isEmpty()) showWarning(NO_IMPRESO);
        return -1;
    }
    leave();
    return 1;
}
