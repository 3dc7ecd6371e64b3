/*
 * Collects the company, form of payment and term for a document. open() takes the request, fills
 * the three lists and selects the given choice or the usual one; f_aceptar() checks the selection
 * and closes the window with it, while pb_2 closes it without an answer.
 */
#include "zoqfacturas/w_solicitud_emp_fp_tp.h"
#include "datawindow/datastore.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_solicitud_emp_fp_tp> opens {"w_solicitud_emp_fp_tp"};

long f_empresa_propuesta(long emp_pk) {
    DataStore suyas("dddw_empresa");
    suyas.retrieve({}, nvologin->f_sus_empresas());
    const long habitual = emp_pk > 0 ? emp_pk : empresaActual();
    const long fila = suyas.find(QString("emp_pk = %1").arg(habitual));
    // Rows count from 1, so 0 or less means not found. A user with companies 2 and 5 whose usual
    // one is 3 gets the first row of the list; with an empty list the usual one is answered all
    // the same.
    return fila > 0 || suyas.rowCount() < 1 ? habitual : suyas.item(1, "emp_pk").toLong();
}

w_solicitud_emp_fp_tp::w_solicitud_emp_fp_tp() {
    change({.width = 1880, .height = 860, .title = "Datos de la Factura", .tag = "I:11248#", .kind = Kind::Response, .controlMenu = false});
    pb_1.clicked = [this] { f_aceptar(); };
    pb_2.clicked = [this] { leave(); };
}

void w_solicitud_emp_fp_tp::open() {
    // Opened without a str_solicitud, the window falls back on an invoice that may be cancelled.
    const auto *pedida = parameter().as<str_solicitud>();
    const str_solicitud solicitud = pedida ? *pedida : str_solicitud();
    if (solicitud.tipo == ALBARAN) {
        tag = "I:11572#";
        st_texto.tag = "I:11573#";
    }
    w_raiz::open();
    st_cliente.setText(solicitud.cliente);
    // The window has no control menu, so without this button only pb_1 is left to close it.
    pb_2.setVisible(solicitud.cancelar);

    const auto elegir = [](long elegido, long habitual) { return elegido > 0 ? elegido : habitual; };
    uo_empre.f_init(nvologin->f_sus_empresas());
    uo_empre.f_find_item(f_empresa_propuesta(solicitud.datos.emp_pk));
    uo_fpago.f_init();
    uo_fpago.f_find_item(elegir(solicitud.datos.forpa_pk, numberOf(FORMA_DE_PAGO)));
    uo_tpago.f_init();
    uo_tpago.f_find_item(elegir(solicitud.datos.pag_term_pk, numberOf(TERMINO_DE_PAGO)));
}

void w_solicitud_emp_fp_tp::f_aceptar() {
    const auto elegido = [](const uvo_dropdown &lista) { return lista.f_get_data().toLong(); };
    const str_datos_factura datos {elegido(uo_empre), elegido(uo_fpago), elegido(uo_tpago), cbx_mantener_datos.checked()};
    // An id below 1 counts as no choice. The window then stays open with the focus on the list
    // concerned, and the term is tested only once the form of payment is there.
    if (datos.forpa_pk < 1) {
        showWarning({11371, "Elija la forma de pago."});
        return uo_fpago.setFocus();
    }
    if (datos.pag_term_pk < 1) {
        showWarning({11372, "Elija el término de pago."});
        return uo_tpago.setFocus();
    }
    leave(datos);
}
