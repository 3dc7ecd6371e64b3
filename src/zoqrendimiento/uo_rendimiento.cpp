/*
 * Shows the sales figures of one user or of all for a period, and prints them. f_init sets the
 * user and f_abrirlo reads the figures, as does the show button. f_abrirlo also records the title
 * and period that f_imprimir uses, so figures must be read before they are printed.
 */
#include "zoqrendimiento/uo_rendimiento.h"
#include "windows/dialogs.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_time.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqprint/papel.h"

uo_rendimiento::uo_rendimiento(Container &donde, const Face &face, const char *lista) : uo_contenedor(donde, face) {
    dw_rendimiento.change({.layout = lista});
    em_finicio.setDate(nvotime->f_date_primeromes());
    em_ffin.setDate(nvotime->f_today());
    for (RadioButton *boton : {&rb_nofiltrar, &rb_filtrar}) boton->clicked = [this] {
        enableAll(rb_filtrar.checked(), {&em_finicio, &em_ffin});
        if (rb_filtrar.checked()) em_finicio.setFocus();
    };
    cb_mostrar.clicked = [this] { f_abrirlo(); };
    pb_imprimir.clicked = [this] { f_imprimir(); };
}

void uo_rendimiento::f_init(long pl_usu_pk) {
    il_usu_pk = pl_usu_pk;
    f_abrirlo();
}

long uo_rendimiento::f_abrirlo() {
    const bool filtra = rb_filtrar.checked();
    // Without the filter the period runs from 1 January 1900 to today, so the check below can fail
    // only on typed dates.
    const QDate desde = filtra ? em_finicio.date() : QDate(1900, 1, 1);
    const QDate hasta = filtra ? em_ffin.date() : nvotime->f_today();
    if (!desde.isValid() || !hasta.isValid() || desde > hasta) {
        showWarning({160, "La fecha inicial no puede ser posterior a la fecha final."});
        return 0;
    }
    hourglass();
    Where usuarios = Where().given("usuarios.usu_pk = ?", il_usu_pk);
    // Users without sales are left out only from the list of all users in a chosen period.
    if (filtra && !il_usu_pk) usuarios.add("ventas > 0");
    DataStore cifras("dw_listadorendimiento");
    cifras.retrieve({desde, hasta}, usuarios);
    dw_rendimiento.reset();
    // The figures are read in one layout and shown in the one given to the constructor, so columns
    // are matched by name and not by position.
    cifras.copyRows(1, cifras.rowCount(), dw_rendimiento, 0, DataStore::By::Name);
    dw_rendimiento.sort();
    st_rendimientode.setText(il_usu_pk ? idioma->getitem({245, "Rendimiento de "}) + cifras.item(1, "nombre").text()
                             : idioma->getitem({174, " Listado de rendimiento "}).trimmed());
    // Kept apart from the boxes, so that a date typed after reading doesn't end up on the print of
    // older figures.
    is_desde = filtra ? em_finicio.text() : "";
    is_hasta = filtra ? em_ffin.text() : "";
    return 1;
}

long uo_rendimiento::f_imprimir() {
    return f_imprimir_lista(dw_rendimiento, st_rendimientode.text(), [this](DataStore &hoja) {
        f_papel(hoja, dw_rendimiento, {.titulo = st_rendimientode.text(), .desde = is_desde, .hasta = is_hasta});
    });
}
