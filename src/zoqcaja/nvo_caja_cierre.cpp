/*
 * Works out the totals of a register session from its row and its booked lines, and fills in two
 * sheets: the closing and the one by partial closings. f_resumencaja only gathers the amounts; the
 * sums are methods of str_resumencaja, so the closing sheet, f_limitecaja and the check in
 * f_cerrarcaja reckon alike. Both print functions build their sheet in a fresh DataStore through
 * the matching f_hoja function and return what print() says.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "values/mask.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqkernel/venta_guardada.h"

// What a session took in and gave out, and the sheet that says so.

str_resumencaja nvo_caja::f_resumencaja(const ShopKey &clave) {
    str_resumencaja sesion;
    // These are read first because the next query needs them to fall back on. A closed session
    // keeps the worth that f_cerrarcaja stored: if that was 12 and today's prices give 15, the
    // result is 12. A session that is still open has nothing stored and gets the 15.
    Decimal rotura, defectuoso;
    sqlca.select("SELECT IFNULL(SUM(IF(tdet_pk = ?, art_pvp * vendet_cant, 0)), 0), IFNULL(SUM(IF(tdet_pk = ?, art_pvp * vendet_cant,"
                 " 0)), 0) FROM caja_det JOIN ventas_det USING (ven_pk, venca_alm) JOIN articulos USING (art_pk)"
                 " WHERE cajac_pk = ? AND cajac_alm = ? AND ven_pk2 IS NULL", ROTA, DEFECTUOSA, clave.pk, clave.alm)
        .into(rotura, defectuoso);
    // Missing change or withdrawals count as 0, but the counted amounts are passed on as null,
    // since null is how the sheet knows that nobody has counted.
    sqlca.select("SELECT IFNULL(cajac_cambio, 0), IFNULL(cajac_retirada, 0), cajac_remanente, cajac_tarjeta, cajac_descuadre,"
                 " IFNULL(cajac_rotura, ?), IFNULL(cajac_defectuoso, ?) FROM cajas_cab WHERE cajac_pk = ? AND cajac_alm = ?",
                 rotura, defectuoso, clave.pk, clave.alm)
        .into(sesion.inicial, sesion.retirada, sesion.remanente, sesion.remanente_tarjeta, sesion.descuadre, sesion.rotura,
              sesion.defectuoso);

    // The inner query works out sobra for each booked line, before anything is summed. A sale
    // booked at 30 with 20 paid has a sobra of -10, so 10 is owed; a return booked at -15 with
    // nothing paid has 15, which was handed back. If the lines were summed first, these two would
    // partly cancel out and show 5 handed back and no debt.
    DataStore ventas;
    // A customer who paid or brought back more than was booked got the rest in cash; one who paid less owes it. What is corrected later
    // moves no money.
    ventas.createFromStatement(
        QString("SELECT tipov_pk, SUM(venca_efectivo) AS efectivo, SUM(venca_tarjeta) AS tarjeta, SUM(venca_dto) AS descuento,"
                " SUM(ABS(venca_valein)) AS vales_in, SUM(ABS(venca_valeout)) AS vales_out, SUM(GREATEST(sobra, 0)) AS devuelto,"
                " SUM(IF(cajad_importe > 0, GREATEST(-sobra, 0), 0)) AS deuda"      // a credit that was paid out is none
                " FROM (SELECT ventas_cab.*, cajad_importe, venca_efectivo + venca_tarjeta + ABS(venca_valein) + %1 - cajad_importe"
                " - ABS(venca_valeout) AS sobra FROM caja_det JOIN ventas_cab USING (ven_pk, venca_alm)"
                " WHERE cajac_pk = %2 AND cajac_alm = %3) AS ventas GROUP BY tipov_pk")
            .arg(COLUMNA_DESCUENTO).arg(clave.pk).arg(clave.alm));
    ventas.retrieve();
    // The query groups by tipov_pk, so a type comes at most once. That is why expenses and sales
    // on account can be assigned, while the remaining types are added together.
    for (Row suma : ventas) {
        const Decimal efectivo = suma["efectivo"], tarjeta = suma["tarjeta"], vales_in = suma["vales_in"], vales_out = suma["vales_out"];
        const long tipov_pk = suma["tipov_pk"].toLong();
        // Expenses are stored as negative cash: -20 becomes 20 here, which salidas() adds and
        // en_caja() takes off.
        if (tipov_pk == GASTO) sesion.gastos = -efectivo;
        else if (tipov_pk == A_CUENTA) {
            sesion.deuda = suma["deuda"];
            sesion.cobrodeuda = efectivo;
            sesion.cobrodeuda_tarjeta = tarjeta;
        } else {
            // Only what customers paid on account is kept out of these sums; en_caja() and
            // por_tarjeta() add it again from cobrodeuda and cobrodeuda_tarjeta. Adding it here
            // too would count it twice.
            sesion.efectivo += efectivo;
            sesion.tarjeta += tarjeta;
            sesion.descuento += suma["descuento"];
            sesion.vales_in += vales_in;
            sesion.vales_out += vales_out;
            sesion.devolucion += suma["devuelto"].number();
        }
    }
    // After a lost connection the amounts could pass for those of a session that sold nothing. A
    // null start amount spreads through en_caja() and total() instead.
    if (!sqlca.connected()) sesion.inicial = null;               // and with it every total
    return sesion;
}

static QString euros(const Decimal &importe) { return importe.isNull() ? QString("") : shown(importe, "###,###,##0.00") + " €"; }

/// Writes who opened and closed the session, and when. Both layouts call these texts the same.
static void ponerSesion(DataStore &hoja, const ShopKey &clave) {
    DataStore sesiones("dw_cajas_cab");
    if (sesiones.retrieve({}, Where().add("cajac_pk = ? AND cajac_alm = ?", clave.pk, clave.alm)) < 1) return;
    const Row sesion = sesiones.row(1);
    // The session's row has a closing time but no closing date. The line that f_cerrarcaja adds
    // with tipooc_pk 2 has the date: a session opened on Friday and closed at 01:30 shows Saturday
    // as its second date. An open session has no such line and repeats the opening date.
    const Value cierre = sqlca.value("SELECT cajad_fecha FROM caja_det WHERE cajac_pk = ? AND cajac_alm = ? AND tipooc_pk = 2", clave.pk,
                                     clave.alm);
    const Value hasta = cierre.isNull() ? sesion["cajac_fecha"] : cierre;        // a bar closes after midnight
    const QString cajero = nvologin->f_nombre_usuario(sesion["usu_pk"].toLong());
    const QString encargado = nvologin->f_nombre_usuario(sesion["usu_usu_pk"].toLong());
    const std::pair<const char *, QString> textos[] = {
        {"t_usuario1", cajero}, {"t_12", cajero}, {"t_usuario2", encargado}, {"t_13", encargado},
        {"dni", sqlca.value("SELECT usu_dni FROM usuarios WHERE usu_pk = ?", sesion["usu_pk"]).text()},
        {"t_fecha1", shown(sesion["cajac_fecha"])}, {"t_fecha2", shown(hasta)},
        {"t_hora1", shown(sesion["cajac_horaa"])}, {"t_hora2", shown(sesion["cajac_horac"])},
        {"em_remanente", euros(sesion["cajac_queda_en_caja"])},
    };
    for (const auto &[nombre, texto] : textos) hoja.set(QString(nombre) + ".text", texto);
}

static void ponerImportes(DataStore &hoja, const str_resumencaja &sesion, nvo_caja::Papel papel) {
    const bool ticket = papel == nvo_caja::Ticket;
    const Decimal vales = sesion.vales_in - sesion.vales_out;
    // Null until the session is closed, so em_total_real and sle_remanente stay blank on the sheet
    // of an open one.
    const Decimal contado = sesion.remanente + sesion.remanente_tarjeta;
    // Take 60 of change, 100 in cash, 50 by card, vouchers of 8 in and 3 out, debts of 20 paid in
    // cash and 10 by card, 5 paid back, 15 of expenses and 40 withdrawn. en_caja() is then 120 and
    // total() 180. The receipt shows sle_total 60 and sle_cajatotal 185; the page shows 95 and 180
    // - 10 = 170.
    const std::pair<const char *, Decimal> importes[] = {
        {"sle_inicial", sesion.inicial}, {"sle_inicial_bis", sesion.inicial},
        {"sle_rotura", sesion.rotura}, {"sle_defectuoso", sesion.defectuoso}, {"em_deuda", sesion.deuda},

        {"sle_ventaefectivo", sesion.efectivo}, {"em_valesrecibidos", sesion.vales_in},
        {"sle_ventatarjeta", sesion.tarjeta}, {"em_cobrodeuda", sesion.cobrado()},
        {"em_entrada", sesion.entradas()},

        {"sle_devolucion", sesion.devolucion}, {"em_valesgenerados", sesion.vales_out},
        {"sle_gastos", sesion.gastos}, {"em_retirada", sesion.retirada},
        {"em_salida", sesion.salidas()},

        {"efectivo_real", sesion.remanente}, {"tarjeta_real", sesion.remanente_tarjeta}, {"em_total_real", contado + vales},
        {"em_vale", vales}, {"em_vale_bis", vales}, {"em_tarjeta", sesion.por_tarjeta()},
        // The receipt adds up the vouchers and the change on lines of their own. The page leaves out debts that were paid by card.
        {"sle_total", ticket ? sesion.en_caja() - sesion.inicial : sesion.ventas()},
        {"sle_cajatotal", ticket ? sesion.total() + vales : sesion.caja() - sesion.cobrodeuda_tarjeta},
        {"sle_remanente", sesion.final(contado)}, {"sle_descuadre", sesion.descuadre},
    };
    for (const auto &[nombre, importe] : importes) hoja.set(QString(nombre) + ".text", euros(importe));
}

void nvo_caja::f_hoja_cierre(DataStore &hoja, const ShopKey &sesion, Papel papel) {
    const bool ticket = papel == Ticket;
    // Choosing the layout comes before everything else, as the names used below belong to it.
    hoja.setLayout(ticket ? "dwc_cierre_caja_ticket" : "dw_cierrecajaprint");
    hoja.retrieve({sesion.pk, sesion.alm});
    const std::pair<const char *, QString> empresa[] = {
        {"empresa", datos->f_nombre()}, {"direccion", datos->f_dir()},
        {"poblacion", datos->f_poblacion()}, {"telefono", datos->f_telf()}, {"nif", datos->f_cif()},
        {"t_emp", datos->f_nombre()}, {"t_dir", datos->f_dir()}, {"t_telf", datos->f_telf()}, {"t_cif", datos->f_cif()},
    };
    for (const auto &[nombre, texto] : empresa) hoja.set(QString(nombre) + ".text", texto);
    if (ticket && !on(EMPRESA_EN_CIERRE)) hoja.set("DataWindow.Header.Height", 0);
    if (on(VENDIDOS_EN_CIERRE))
        for (const QString &informe : ticket ? QStringList {"dw_2", "dw_3"} : QStringList {"dw_1"}) hoja.set(informe + ".visible", 1);

    // The receipt keeps the session's texts in its nested report dw_1, the page on the sheet
    // itself. The company's texts above go to the outer sheet in both cases.
    DataStore &cuerpo = ticket ? hoja.child("dw_1") : hoja;
    ponerSesion(cuerpo, sesion);
    // The totals are read again at this point, so the sheet of an open session shows what has been
    // booked up to now.
    ponerImportes(cuerpo, f_resumencaja(sesion), papel);
    idioma->f_formatear(hoja);
}

bool nvo_caja::print_cierre(const ShopKey &sesion, Papel papel) {
    DataStore hoja;
    f_hoja_cierre(hoja, sesion, papel);
    return print(hoja, {.printer = papel == Ticket ? lsi_ticket : lsi_listados,
                        .name = QString("%1 %2").arg(idioma->getitem({11391, "Cierre de caja"})).arg(sesion.pk)});
}

// Nothing here goes through f_resumencaja: the amounts come from what the layout itself retrieves
// for the session.
void nvo_caja::f_hoja_cierrex(DataStore &hoja, const ShopKey &sesion, Papel papel) {
    hoja.setLayout(papel == Ticket ? "dwc_listadocierrexprint_ticket" : "dwc_listadocierrexprint");
    hoja.retrieve({sesion.pk, sesion.alm});
    // A detail band of height 0 hides the single rows of dw_listado1 on the receipt and leaves its
    // other bands alone.
    if (papel == Ticket && !on(CIERRE_PARCIAL_LARGO)) hoja.child("dw_listado1").set("DataWindow.Detail.Height", 0);
    idioma->f_formatear(hoja);
    // Written after f_formatear, so both texts stay exactly as given here. In this layout t_12
    // holds the session's number, whereas ponerSesion uses that name for the cashier.
    hoja.set("t_2.text", datos->f_nombre());
    hoja.set("t_12.text", QString::number(sesion.pk));
}

bool nvo_caja::print_cierrex(const ShopKey &sesion, Papel papel) {
    DataStore hoja;
    f_hoja_cierrex(hoja, sesion, papel);
    return print(hoja, {.printer = papel == Ticket ? lsi_ticket : lsi_listados,
                        .name = QString("%1 %2").arg(idioma->getitem({10748, "Cierre X"})).arg(sesion.pk)});
}
