/*
 * Turns a sale that is already stored into printed paper: receipts, vouchers with their copy, and
 * slips for payments. Receipts and vouchers start in an _ext method, which takes the shop's own
 * layout if its file exists and falls back on the built-in composite if not. The methods retrieve
 * by ShopKey, change objects and columns of the paper in memory, and hand it to imprimir once it
 * is complete. f_reimprimir reads back how a sale was booked, works out the amounts that the
 * receipt methods take as arguments, and picks the method. A result of 0 means printed or nothing
 * to print; anything else is a message for the caller.
 */
#include "printing/printer.h"
#include "system/files.h"
#include "values/mask.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_datos.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_error.h"
#include "zoqkernel/nvo_time.h"
#include "zoqlogin/nvo_login.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/nvo_ventas.h"
#include <QFile>

// Receipts, vouchers and the papers of payments, from the stored sale. Each built-in one is a composite whose reports have the same names:
// dw_1 the head, dw_2 the lines, dw_3 the payment, dw_4 the VAT, dw_5 the end.

enum { Ticket = 11481, Vale = 321 };

static Mensaje imprimir(const DataStore &papel, long ven_pk, long titulo = Ticket) {
    return print(papel, {.printer = lsi_ticket, .name = QString("%1 %2").arg(idioma->getitem(titulo)).arg(ven_pk)}) ? 0 : NO_IMPRESO;
}

/// Fills in the shop's name and address, quantities as the shop counts them, and the user's language.
static void preparar(DataStore &papel) {
    if (papel.rowCount() == 0) papel.insertRow();                // a sale that was never booked has no head; the rest prints
    DataStore &cabecera = papel.child("dw_1");
    const std::pair<const char *, QString> textos[] = {
        {"t_emp", datos->f_nombre()}, {"t_poblacion", datos->f_poblacion()}, {"t_dir", datos->f_dir()},
        {"t_telf", datos->f_telf()}, {"t_cif", datos->f_cif()}};
    for (const auto &[nombre, texto] : textos) cabecera.set(QString(nombre) + ".text", texto);
    cabecera.set("t_6_t.visible", !datos->f_telf().isEmpty());
    cabecera.set("t_7_t.visible", !datos->f_cif().isEmpty());
    // The second mask shows at least one decimal and at most three, so 2 appears as 2.0 and 1.125
    // in full; with SOLO_ENTEROS there are none.
    papel.child("dw_2").set("ventas_det_vendet_cant.editmask.mask", on(SOLO_ENTEROS) ? "###,###,##0" : "###,###,##0.0##");
    papel.set("dw_2.visible", papel.child("dw_2").rowCount() > 0);               // payments have no lines, and need no headings either
    idioma->f_formatear(papel);
}

/// Shows what the shop wants on its receipts. The taxes are those of what was paid for the sale.
static void ajustar(DataStore &papel, const ShopKey &vendida) {
    // A row of dw_4 is matched on both rates, because the same VAT rate can occur with and without
    // a surcharge. Matching rows have their three amounts overwritten; a row without a partner in
    // f_desglose keeps what was retrieved.
    const QList<str_desglose> pagado = f_desglose(vendida);
    for (Row tipo : papel.child("dw_4"))
        for (const str_desglose &vendido : pagado)
            if (vendido.iva == tipo["iva"] && vendido.requiv == tipo["requiv"])
                tipo.set("total", vendido.base).set("totaldet", vendido.impiva).set("recargo", vendido.imprec);
    for (const char *cliente : {"clientes_cli_nombre_t", "date_1"})
        papel.child("dw_1").set(QString(cliente) + ".visible", on(CLIENTE_EN_TICKET));
    DataStore &pie = papel.child("dw_5");
    const bool de_alguien = pie.rowCount() > 0 && !pie.item(1, "usu_nombre").isNull(); // a sale that got another customer has no seller
    for (const char *usuario : {"t_1_t", "date_1"}) pie.set(QString(usuario) + ".visible", on(VENDEDOR_EN_TICKET) && de_alguien);
    pie.set("t_coletilla.text", kernel->f_get_descriptor(DESPEDIDA_TICKET));
    papel.set("dw_4.visible", on(DESGLOSE_EN_TICKET));
}

// Gives one text for each rate whose base is not zero, in the order of f_desglose. With iva 21,
// base 100 and impiva 21 the text reads like "21 % IVA de 100.00  21.00"; if requiv is 5.2 and
// imprec 5.20, "  5.2 % R.E.  5.20" is appended to the same text, so a rate never takes two
// entries.
QStringList nvo_ventas::f_desglose_iva(const ShopKey &vendida) {
    const auto euros = [](const Decimal &importe) { return shown(importe, "###,##0.00"); };
    QStringList textos;
    for (const str_desglose &tipo : f_desglose(vendida)) {
        if (tipo.base == 0) continue;
        textos << QString("%1 %2 %3  %4").arg(shown(tipo.iva), idioma->getitem({14612, "% IVA de"}), euros(tipo.base), euros(tipo.impiva));
        if (tipo.requiv != 0)
            textos.last() += QString("  %1 %2  %3").arg(shown(tipo.requiv), idioma->getitem({14614, "% R.E."}), euros(tipo.imprec));
    }
    return textos;
}

// The sale leads to its till by way of caja_det and cajas_cab. The last join compares the shop as
// well as caja_pk, since tills of different shops may share a number.
QString nvo_ventas::f_dame_caja_desc(const ShopKey &vendida) {
    return sqlca.value("SELECT caja_desc FROM caja_det JOIN cajas_cab USING (cajac_pk, cajac_alm)"
                       " JOIN cajas ON cajas.caja_pk = cajas_cab.caja_pk "
                       "AND cajas.caja_alm = cajas_cab.cajac_alm WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm);
}

// ---- The shop's own layouts

namespace {

/// A paper that the shop has laid out itself, ticket.srd or vale.srd. It gets what there is to know of the sale, once for each line, and
/// shows what it likes: objects and columns that it lacks are passed over.
class Propio {
public:
    // A file that can't be opened and a layout that can't be created end the same way: the error
    // is reported through f_error and legible stays false. Callers must test legible before they
    // call cargar.
    explicit Propio(const QString &diseno) {
        QFile archivo(diskPath(diseno));
        const QString error = archivo.open(QFile::ReadOnly) ? papel.create(textOf(archivo.readAll())) : archivo.errorString();
        if (!error.isEmpty()) errores->f_error(diseno, -1, error);
        legible = error.isEmpty();
    }

    // Fills the paper from the stored sale, one row for each row retrieved. False means that the
    // sale has no rows; the callers then return 0 without printing. The head's columns come with
    // every line, so the first row is enough for date, time and customer.
    bool cargar(const ShopKey &vendida) {
        if (venta.retrieve({vendida.pk, vendida.alm}) < 1) return false;
        const Row primera = venta.row(1);
        const std::pair<const char *, QString> textos[] = {
            {"empresa", datos->f_nombre()}, {"direccion", datos->f_dir()},
            {"t_poblacion", datos->f_poblacion()}, {"telefono", datos->f_telf()},
            {"cif", datos->f_cif()}, {"fecha", shown(primera["ventas_cab_venca_fecha"], "dd/mm/yyyy")},
            {"hora", shown(primera["ventas_cab_venca_hora"], "hh:mm")}};
        for (const auto &[nombre, texto] : textos) {
            papel.set(QString(nombre) + ".text", texto);
            // A long name takes another line.
            if (papel.layout().objectNumber(nombre) >= 0) papel.set(QString(nombre) + ".height.autosize", 1);
        }

        const ShopKey cliente {primera["ventas_cab_cli_pk"].toLong(), primera["ventas_cab_cli_alm"].toLong()};
        for (Row linea : venta) {
            papel.insertRow();
            const std::pair<const char *, const char *> columnas[] = {
                {"precio", "ventas_det_vendet_unidad"}, {"precio_unitario", "ventas_det_vendet_imp_unit"},
                {"descuento", "ventas_det_vendet_dto"},
                {"importe", "ventas_det_vendet_importe"}, {"cantidad", "ventas_det_vendet_cant"}, {"tipo_venta", "ventas_cab_tipov_pk"}};
            for (const auto &[columna, de] : columnas) poner(papel.rowCount(), columna, linea[de]);
            poner(papel.rowCount(), "descripcion", gnvo_articulos->f_nombre_articulo(linea["ventas_det_art_pk"].toLong()));
        }
        // These must come after the loop: poner without a row number writes to the rows that exist
        // at that moment, and before the loop there would be none.
        poner("num_ticket", vendida.pk);
        // The member venta hides the global object of the same name, hence the leading colons.
        poner("caja", ::venta->f_dame_caja_desc(vendida));
        poner("cliente", on(CLIENTE_EN_TICKET) ? gnvo_clientes->f_nombre_cliente(cliente) : QString(""));
        poner("coletilla", kernel->f_get_descriptor(DESPEDIDA_TICKET));
        idioma->f_formatear(papel);
        return true;
    }

    // Repeats a value of the whole sale on every row, so the layout can show it in any band,
    // whichever row that band reads.
    void poner(const char *columna, const Value &valor) {
        for (long fila = 1; fila <= papel.rowCount(); ++fila) poner(fila, columna, valor);
    }
    // Reads the first retrieved row, so it may be called only after cargar has returned true.
    Value cabecera(const char *columna) { return venta.item(1, columna); }
    QString usuario() { return nvologin->f_nombre_usuario(cabecera("ventas_cab_usu_pk").toLong()); }

    DataStore papel;
    bool legible = false;
private:
    void poner(long fila, const char *columna, const Value &valor) {
        if (papel.layout().fieldNumber(columna) >= 0) papel.setItem(fila, columna, valor);
    }
    // The sale as retrieved. It outlives cargar because cabecera and usuario still read from it
    // while the callers add their own columns.
    DataStore venta {"ds_ventas_cab_det_ra"};
};

} // namespace

// ---- Receipts

Mensaje nvo_ventas::f_imprimir_ticket_ext(const ShopKey &vendida, const Decimal &pd_diferencia, const Decimal &pd_pago) {
    if (!fileExists("ticket.srd")) return f_imprimir_ticket(vendida, pd_diferencia, pd_pago);
    Propio ticket("ticket.srd");
    if (!ticket.legible) return numeroDe(11291, "No se ha podido cargar el diseño del ticket.");
    if (!ticket.cargar(vendida)) return 0;

    const std::pair<const char *, const char *> cabecera[] = {
        {"vale", "ventas_cab_venca_valein"}, {"importe_total", "ventas_cab_venca_importe"},
        {"tarjeta", "ventas_cab_venca_tarjeta"}, {"descuento2", "ventas_cab_venca_dto"}};
    for (const auto &[columna, de] : cabecera) ticket.poner(columna, ticket.cabecera(de));
    // Cash and change come from the arguments, not from the stored head: on a reprint the cash may
    // include money collected after the sale.
    ticket.poner("efectivo", pd_pago);
    ticket.poner("cambio", pd_diferencia);
    ticket.poner("saldado", f_saldado(vendida));
    if (on(VENDEDOR_EN_TICKET)) ticket.poner("usuario", ticket.usuario());
    const QStringList iva = on(DESGLOSE_EN_TICKET) ? f_desglose_iva(vendida) : QStringList();
    // value() gives the default beyond the end of the list, so a sale with one rate fills iva1 and
    // blanks the other two. With DESGLOSE_EN_TICKET off the list is empty and all three are blank.
    ticket.poner("iva1", iva.value(0, ""));
    ticket.poner("iva2", iva.value(1, ""));
    ticket.poner("iva3", iva.value(2, ""));
    const std::pair<const char *, Descriptor> ajustes[] = {{"descriptor_11", DESGLOSE_EN_TICKET}, {"descriptor_81", EFECTIVO_EN_TICKET},
                                                           {"descriptor_82", TARJETA_EN_TICKET}, {"descriptor_83", CAMBIO_EN_TICKET}};
    // The settings are passed on as columns, and the shop's layout decides what to hide. The
    // built-in receipt has its objects switched here in the code instead.
    for (const auto &[columna, ajuste] : ajustes) ticket.poner(columna, on(ajuste));

    // Comes after the checks above, so the drawer stays shut when the layout fails or the sale has
    // no rows. It does open when the printing itself fails afterwards.
    gnvo_caja->f_abrir_cajon();
    gnvo_caja->f_imprime_logo();
    return imprimir(ticket.papel, vendida.pk);
}

Mensaje nvo_ventas::f_imprimir_ticket(const ShopKey &vendida, const Decimal &pd_diferencia, const Decimal &pd_pago) {
    DataStore ticket(on(TALLAS) ? "dwc_ticket_tallas" : "dwc_ticket");
    ticket.retrieve({vendida.pk, pd_diferencia > 0 ? 1 : 0, pd_diferencia, vendida.alm});
    DataStore &pago = ticket.child("dw_3");
    if (pago.rowCount() + ticket.child("dw_2").rowCount() == 0) return 0;        // there is no such sale
    for (Row cabecera : pago)                    // no row where the customer has been deleted since
        cabecera.set("venca_efectivo", pd_pago).set("saldado", f_saldado(vendida));
    const bool debe = pago.rowCount() > 0 && pago.item(1, "debe") == 1;          // then the customer sees what he has paid, and what not
    const std::pair<const char *, Descriptor> ajustes[] = {
        {"venca_efectivo", EFECTIVO_EN_TICKET}, {"venca_tarjeta", TARJETA_EN_TICKET}, {"date_1", CAMBIO_EN_TICKET},
                                                    {"venca_efectivo_t", EFECTIVO_EN_TICKET}, {"venca_tarjeta_t", TARJETA_EN_TICKET},
                                                    {"cambio_t", CAMBIO_EN_TICKET}};
    // A debt overrides the settings: with EFECTIVO_EN_TICKET off, the cash is hidden on a settled
    // receipt but shown when debe is 1.
    for (const auto &[objeto, ajuste] : ajustes) pago.set(QString(objeto) + ".visible", debe || on(ajuste));
    ajustar(ticket, vendida);
    preparar(ticket);

    gnvo_caja->f_abrir_cajon();
    gnvo_caja->f_imprime_logo();
    return imprimir(ticket, vendida.pk);
}

// ---- Vouchers: the customer's, and a copy that says so

Mensaje nvo_ventas::f_imprimir_vale_ext(const ShopKey &vendida) {
    if (!fileExists("vale.srd")) return f_imprimir_vale(vendida);
    Propio vale("vale.srd");
    if (!vale.legible) return numeroDe(11298, "No se ha podido cargar el diseño del documento.");
    if (!vale.cargar(vendida)) return 0;
    vale.poner("vale", vale.cabecera("ventas_cab_venca_valeout"));
    vale.poner("usuario", vale.usuario());
    vale.poner("copia_sn", 0);
    gnvo_caja->f_abrir_cajon();
    const Mensaje aviso = imprimir(vale.papel, vendida.pk, Vale);
    vale.poner("copia_sn", 1);
    // The copy is printed only if the first one came out; otherwise its message is returned at
    // once. Both use the same loaded rows and differ only in copia_sn.
    return aviso ? aviso : imprimir(vale.papel, vendida.pk, Vale);
}

Mensaje nvo_ventas::f_imprimir_vale(const ShopKey &vendida) {
    DataStore vale("dwc_ticket_vale");
    vale.retrieve({vendida.pk, vendida.alm});
    DataStore &importe = vale.child("dw_3");
    if (importe.rowCount() == 0) return 0;
    preparar(vale);
    importe.set("t_3_t.text", "");
    const Mensaje aviso = imprimir(vale, vendida.pk, Vale);
    importe.set("t_3_t.text", idioma->getitem({425, "Copia"}));
    return aviso ? aviso : imprimir(vale, vendida.pk, Vale);
}

// ---- Payments

Mensaje nvo_ventas::f_imprimir_apartada(const ShopKey &vendida, const ShopKey &apartada) {
    DataStore ticket("dwc_ticket_aparcado");
    ticket.retrieve({vendida.pk, vendida.alm, apartada.pk, apartada.alm});
    ticket.set("dw_6.visible", ticket.child("dw_6").rowCount() > 0);             // later payments
    // The taxes are those of the apartada, while the print job is named after vendida. For a
    // reprint of the apartada itself both keys are the same.
    ajustar(ticket, apartada);
    preparar(ticket);
    gnvo_caja->f_abrir_cajon();
    return imprimir(ticket, vendida.pk);
}

Mensaje nvo_ventas::f_imprimir_ticket_pago(const ShopKey &vendida) {
    DataStore ticket("dwc_ticket_deuda");
    ticket.retrieve({vendida.pk, vendida.alm});
    ShopKey cliente, factura;
    Decimal pagado;
    sqlca.select("SELECT cli_pk, cli_alm, fracab_pk, fracab_alm, venca_efectivo + venca_tarjeta FROM ventas_cab"
                 " WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(cliente.pk, cliente.alm, factura.pk, factura.alm, pagado);
    const Decimal deuda = nvo_fac().f_dame_deuda(cliente, factura);

    DataStore &pago = ticket.child("dw_3");
    // The slip bears the day on which it is printed, not the day of the payment, so a reprint
    // shows a new date.
    pago.set("t_fecha.text", shown(nvotime->f_today(), "dd/mm/yyyy"));
    pago.set("t_6_t.visible", deuda > 0);
    pago.set("t_7.visible", deuda > 0);
    pago.set("t_7.text", shown(deuda, "###,###,##0.00"));
    preparar(ticket);
    // Money given back is stored as a negative amount and printed without its sign: -20 becomes
    // "Devueltos 20.00 €". A payment with an invoice keeps the text that the layout already has.
    if (pagado < 0) pago.set("t_1_t.text", idioma->getitem({14029, "Devueltos %1 €"}, shown(-pagado, "###,##0.00")));
    else if (!factura) pago.set("t_1_t.text", idioma->getitem({15550, "Cobrados %1 €"}, shown(pagado, "###,##0.00")));
    return imprimir(ticket, vendida.pk);
}

// ---- Any of them once more

Mensaje nvo_ventas::f_reimprimir(const ShopKey &vendida) {
    // One query fetches all that the choice below needs. For A_CUENTA the difference is what is
    // still owed: 100 to pay, less 30 in cash and 20 by card, leaves 50, and never less than 0.
    // For other types it is the gap between what was handed over and the amount in caja_det, or
    // venca_importe if there is none: 50 in cash for 42 gives 8. The type and the two column
    // expressions are put in as text; the question marks are bound in the order in which they
    // appear.
    long tipov_pk = 0, apartada = 0;
    Decimal importe, efectivo, diferencia;
    bool vendida_algo = false;
    // A delivery note may have been corrected since: what its customer owes is what the sale comes to now. All else is as it was booked.
    sqlca.select(QString("SELECT tipov_pk, venca_importe, venca_efectivo,"
                         " if(tipov_pk = %1, greatest(%2 - venca_efectivo - venca_tarjeta - venca_valein, 0),"
                         " abs(venca_efectivo + venca_tarjeta + venca_valein + %3 - abs(venca_valeout)"
                         " - ifnull((SELECT max(cajad_importe) FROM caja_det WHERE caja_det.ven_pk = ventas_cab.ven_pk"
                         " AND caja_det.venca_alm = ventas_cab.venca_alm),"
                         " venca_importe))),"
                         " if(tipov_pk = ?, ven_pk, (SELECT max(ven_pk2) FROM ventas_det det"
                         " WHERE det.ven_pk = ventas_cab.ven_pk AND det.venca_alm = ventas_cab.venca_alm)),"
                         " fracab_pk > 0 OR EXISTS (SELECT * FROM ventas_det det"
                         " WHERE det.ven_pk = ventas_cab.ven_pk AND det.venca_alm = ventas_cab.venca_alm)"
                         " FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?").arg(A_CUENTA).arg(COLUMNA_A_PAGAR, COLUMNA_DESCUENTO),
                 APARTADA, vendida.pk, vendida.alm)
        .into(tipov_pk, importe, efectivo, diferencia, apartada, vendida_algo);
    if (tipov_pk == GASTO || (tipov_pk == A_CUENTA && importe != 0 && !vendida_algo)) return 0;  // money taken from the till, or put in
    // Must precede the tests below, or a sale whose lines refer to an apartada would print as an
    // ordinary receipt. The apartada is looked up in the same shop, since ven_pk2 is read without
    // one.
    if (apartada > 0) return f_imprimir_apartada(vendida, {apartada, vendida.alm});
    if (tipov_pk == A_CUENTA && importe == 0) return f_imprimir_ticket_pago(vendida);
    // Cash of 30 at the sale and 20 from f_cobrado_despues are printed as 50. When f_en_papel
    // holds, the difference is passed as 0.
    return f_imprimir_ticket_ext(vendida, f_en_papel(vendida) ? Decimal(0) : diferencia, efectivo + f_cobrado_despues(vendida));
}
