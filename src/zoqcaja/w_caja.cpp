/*
 * Lists the operations of one register session, filters them by the ticked boxes and prints the
 * lines that are left. open() takes the session's key from the window's parameter and keeps it in
 * sesion, which f_hoja() needs again to read the heading of the sheet. f_imprimir() has f_hoja()
 * fill a temporary DataStore and sends that to the list printer.
 */
#include "zoqcaja/w_caja.h"
#include "printing/printer.h"
#include "values/mask.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_caja> opens {"w_caja"};

w_caja::w_caja() {
    change({.width = 4670, .height = 2700, .title = "Detalle del arqueo", .tag = "I:318#", .kind = Kind::Response});
    pb_imprimir.clicked = [this] { f_imprimir(); };
    pb_aceptar.clicked = [this] { f_filtrar(); };
    pb_cerrar.clicked = [this] { leave(); };
}

void w_caja::open() {
    w_raiz::open();
    if (const auto *elegida = parameter().as<ShopKey>()) sesion = *elegida;
    dw_titulo.f_init(gnvo_caja->f_usuario_caja(sesion));
    dw_detalle.retrieve({sesion.pk, sesion.alm});
    dw_detalle.setFocus();
}

void w_caja::f_filtrar() {
    const std::pair<CheckBox *, const char *> condiciones[] = {
        {&cbx_1, "ventas_cab_venca_efectivo > 0"}, {&cbx_2, "ventas_cab_venca_tarjeta > 0"}, {&cbx_3, "ventas_cab_venca_dto > 0"},
        {&cbx_4, "ventas_cab_venca_valeout > 0"}, {&cbx_5, "ventas_cab_venca_valein > 0"}, {&cbx_6, "tipo_operacaja_tipooc_pk <= 2"},
    };
    // This condition is false for every line, so with no box ticked the list becomes empty instead
    // of unfiltered. With only cbx_1 ticked the filter reads "0 > 1 or ventas_cab_venca_efectivo >
    // 0".
    QStringList elegidas {"0 > 1"};
    for (const auto &[casilla, condicion] : condiciones) if (casilla->checked()) elegidas << condicion;
    dw_detalle.setFilter(elegidas.join(" or "));
}

void w_caja::f_hoja(DataStore &hoja) {
    hoja.setLayout("dwc_detallearqueo");
    hoja.insertRow();
    dw_detalle.copyRows(1, dw_detalle.rowCount(), hoja.child("dw_detalle"));
    long numero = 0;
    QDate fecha;
    sqlca.select("SELECT caja_pk, cajac_fecha FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ?", sesion.pk, sesion.alm)
        .into(numero, fecha);
    const std::pair<const char *, QString> textos[] = {
        {"t_1", QString::number(numero)}, {"t_2", shown(fecha, "dd/mm/yyyy")}, {"t_3", dw_titulo.is_nombre_usuario}};
    // The names are those of text fields in the layout dwc_detallearqueo, so a field renamed there
    // has to be renamed here too.
    for (const auto &[nombre, texto] : textos) hoja.set(QString(nombre) + ".text", texto);
    idioma->f_formatear(hoja);
}

void w_caja::f_imprimir() {
    DataStore hoja;
    f_hoja(hoja);
    if (!print(hoja, {.printer = lsi_listados, .name = idioma->getitem({318, "Detalle del arqueo"})}))
        showWarning({11406, "No se ha podido imprimir."});
}
