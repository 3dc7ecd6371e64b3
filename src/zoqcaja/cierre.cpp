/*
 * Adds up what a register session took in and gave out, and writes it into the closing sheet, as a
 * page or as a narrow receipt. print_cierre starts with an empty DataStore; f_hoja_cierre gives it
 * a layout, loads it and fills in the company's texts, then ponerSesion and ponerImportes write
 * the people, times and amounts. The layout has to be set first, because the later steps address
 * its objects by name.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "values/mask.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmain/nvo_datos.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/str_venta.h"

// What a session took in and gave out, and the sheet that says so.

str_resumencaja nvo_caja::f_resumencaja(long pl_cajac_pk, long pl_cajac_alm) {
    // The change and the counted amounts come from the session's own row. Broken and faulty goods
    // are valued at the price that articulos has now: 2 pieces at 5.00 with tdet_pk 3 add 10.00 to
    // rotura.
    str_resumencaja caja;
    (void)sqlca.select("SELECT cajac_cambio, cajac_remanente, cajac_tarjeta, cajac_descuadre FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ?",
                       pl_cajac_pk, pl_cajac_alm).into(caja.inicial, caja.remanente, caja.remanente_tarjeta, caja.descuadre);
    (void)sqlca.select("SELECT IFNULL(SUM(IF(tdet_pk = 3, art_pvp * vendet_cant, 0)), 0), IFNULL(SUM(IF(tdet_pk = 2, art_pvp * vendet_cant, 0)), 0)"
                       " FROM caja_det JOIN ventas_det USING (ven_pk, venca_alm) JOIN articulos USING (art_pk) WHERE cajac_pk = ? AND cajac_alm = ?",
                       pl_cajac_pk, pl_cajac_alm).into(caja.rotura, caja.defectuoso);

    DataStore ventas("ds_resumencaja");
    ventas.retrieve({pl_cajac_pk, pl_cajac_alm});
    // Expenses and sales on account are assigned while the other types are added up, so the loop
    // relies on ds_resumencaja giving at most one row for each of those two types.
    for (Row suma : ventas) {
        const Decimal efectivo = suma["efectivo"], tarjeta = suma["tarjeta"], vales_in = suma["vales_in"], vales_out = suma["vales_out"];
        const long tipov_pk = long(suma["tipov_pk"].toLong());
        // Cash that leaves the drawer is stored as negative, so -20 becomes an expense of 20.
        // Money put in lowers the expenses.
        if (tipov_pk == GASTO) caja.gastos = -efectivo;
        else if (tipov_pk == A_CUENTA) {
            // Debts stay apart from efectivo and tarjeta, so that the sheet can show them on a
            // line of their own. Whoever adds up the drawer has to add cobrodeuda as well.
            caja.deuda = suma["deuda"];
            caja.cobrodeuda = efectivo;
            caja.cobrodeuda_tarjeta = tarjeta;
        } else {
            caja.efectivo += efectivo;
            caja.tarjeta += tarjeta;
            caja.descuento += suma["descuento"];
            caja.vales_in += vales_in;
            caja.vales_out += vales_out;
            const Decimal rebajado = on(70) ? suma["descuento"].number() : Decimal(0);           // otherwise the amounts of the lines have it already
            // What was paid beyond the amount of the sales, less what went out as vouchers, was
            // given back. Goods returned for -20 with nothing paid give 0 - (-20) = 20; if a
            // voucher of 20 was issued for them, 20 - 20 leaves 0. Reserved sales are left out,
            // because 30 paid on one of 100 would otherwise take 70 off the refunds.
            if (tipov_pk != APARTADA) caja.devolucion += efectivo + tarjeta + vales_in + rebajado - suma["importe"].number() - vales_out;
        }
    }
    return caja;
}

// A null amount gives an empty text, so that what nobody has counted yet is left blank instead of
// looking like a count of zero.
static QString euros(const Decimal &importe, const QString &mascara = "###,###,###.00") {
    return importe.isNull() ? QString("") : shown(importe, mascara) + " €";
}

/// Who opened and closed the session, and when. Both layouts call these texts the same.
static void ponerSesion(DataStore &hoja, long pl_cajac_pk, long pl_cajac_alm) {
    DataStore sesiones("dw_cajas_cab");
    // Without a session row the texts keep what the layout holds, and row(1) isn't touched.
    if (sesiones.retrieve({}, Where().add("cajac_pk = ? AND cajac_alm = ?", pl_cajac_pk, pl_cajac_alm)) < 1) return;
    const Row sesion = sesiones.row(1);
    const QString cajero = nvologin->f_nombre_usuario(long(sesion["usu_pk"].toLong()));
    const QString encargado = nvologin->f_nombre_usuario(long(sesion["usu_usu_pk"].toLong()));
    const std::pair<const char *, QString> textos[] = {
        {"t_usuario1", cajero}, {"t_12", cajero}, {"t_usuario2", encargado}, {"t_13", encargado},
        {"dni", sqlca.value("SELECT usu_dni FROM usuarios WHERE usu_pk = ?", sesion["usu_pk"]).text()},
        {"t_fecha1", shown(sesion["cajac_fecha"])}, {"t_fecha2", shown(sesion["cajac_fecha"])},
        {"t_hora1", shown(sesion["cajac_horaa"])}, {"t_hora2", shown(sesion["cajac_horac"])},
        {"em_remanente", euros(sesion["cajac_queda_en_caja"], "0.00")},
    };
    for (const auto &[nombre, texto] : textos) hoja.set(QString(nombre) + ".text", texto);
}

static void ponerImportes(DataStore &hoja, const str_resumencaja &caja, nvo_caja::Papel papel) {
    const bool ticket = papel == nvo_caja::Ticket;
    // Debts paid by card are missing from entradas on purpose: em_entrada and the receipt's
    // sle_cajatotal add them, the page's sle_cajatotal doesn't. A change to this sum therefore
    // shows in all three.
    const Decimal entradas = caja.efectivo + caja.tarjeta + caja.vales_in + caja.cobrodeuda, vales = caja.vales_in - caja.vales_out;
    const Decimal salidas = caja.devolucion + caja.vales_out;
    // With 60 of change, 100 in cash, 50 by card, debts of 20 paid in cash and 10 by card, 5 paid
    // back, 15 of expenses and no vouchers, entradas is 170 and salidas 5. The page shows
    // sle_total 95 and sle_cajatotal 165. The receipt shows 95 + 20 - 15 = 100 and 165 + 60 + 10 -
    // 15 = 220.
    const std::pair<const char *, Decimal> importes[] = {
        {"sle_inicial", caja.inicial}, {"sle_inicial_bis", caja.inicial},
        {"sle_rotura", caja.rotura}, {"sle_defectuoso", caja.defectuoso}, {"em_deuda", caja.deuda},

        {"sle_ventaefectivo", caja.efectivo}, {"em_valesrecibidos", caja.vales_in}, {"sle_ventatarjeta", caja.tarjeta},
        {"em_cobrodeuda", caja.cobrodeuda + caja.cobrodeuda_tarjeta}, {"em_entrada", entradas + caja.cobrodeuda_tarjeta},

        {"sle_devolucion", caja.devolucion}, {"em_valesgenerados", caja.vales_out}, {"sle_gastos", caja.gastos}, {"em_salida", salidas + caja.gastos},

        {"efectivo_real", caja.remanente}, {"tarjeta_real", caja.remanente_tarjeta}, {"em_total_real", caja.remanente + caja.remanente_tarjeta + vales},
        {"em_vale", vales}, {"em_vale_bis", vales}, {"em_tarjeta", caja.tarjeta + caja.cobrodeuda_tarjeta},
        // The receipt counts what lies in the drawer, the page what the session's sales brought.
        {"sle_total", caja.efectivo - caja.devolucion + (ticket ? caja.cobrodeuda - caja.gastos : Decimal(0))},
        {"sle_cajatotal", entradas - salidas + (ticket ? caja.inicial + caja.cobrodeuda_tarjeta - caja.gastos : Decimal(0))},
        {"sle_remanente", caja.remanente + caja.remanente_tarjeta - caja.inicial - caja.vales_out}, {"sle_descuadre", caja.descuadre},
    };
    for (const auto &[nombre, importe] : importes) hoja.set(QString(nombre) + ".text", euros(importe));
}

void nvo_caja::f_hoja_cierre(DataStore &hoja, long pl_cajac_pk, long pl_cajac_alm, Papel papel) {
    const bool ticket = papel == Ticket;
    hoja.setLayout(ticket ? "dwc_cierre_caja_ticket" : "dw_cierrecajaprint");
    hoja.retrieve({pl_cajac_pk, pl_cajac_alm});
    const std::pair<const char *, QString> empresa[] = {
        {"empresa", datos->is_nombre}, {"direccion", datos->is_dir}, {"poblacion", datos->is_poblacion}, {"telefono", datos->is_telf}, {"nif", datos->is_cif},
        {"t_emp", datos->is_nombre}, {"t_dir", datos->is_dir}, {"t_telf", datos->is_telf}, {"t_cif", datos->is_cif},
    };
    for (const auto &[nombre, texto] : empresa) hoja.set(QString(nombre) + ".text", texto);
    // A height of 0 folds the receipt's header away unless setting 88 is on. The page's header
    // isn't touched.
    if (ticket && !on(88)) hoja.set("DataWindow.Header.Height", 0);
    if (on(74))                                  // what was sold
        for (const QString &informe : ticket ? QStringList {"dw_2", "dw_3"} : QStringList {"dw_1"}) hoja.set(informe + ".visible", 1);

    // On the receipt dw_1 is a nested report that holds the session's texts, while on the page
    // dw_1 is the list switched on above and the texts sit on the sheet itself. It has to be a
    // reference, so that what is written lands in the sheet that gets printed.
    DataStore &cuerpo = ticket ? hoja.child("dw_1") : hoja;
    ponerSesion(cuerpo, pl_cajac_pk, pl_cajac_alm);
    ponerImportes(cuerpo, f_resumencaja(pl_cajac_pk, pl_cajac_alm), papel);
    idioma->f_formatear(hoja);
}

bool nvo_caja::print_cierre(long pl_cajac_pk, long pl_cajac_alm, Papel papel) {
    DataStore hoja;
    f_hoja_cierre(hoja, pl_cajac_pk, pl_cajac_alm, papel);
    return print(hoja, {.printer = papel == Ticket ? lsi_ticket : lsi_listados});
}
