/*
 * Prints a stored document from a report layout: it reads the document's kind and company, lets
 * the layout fetch its data, then corrects the tax rows and the earlier debt before the paper goes
 * to the printer.
 */
#include "datawindow/datastore.h"
#include "printing/printer.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/venta_guardada.h"
#include "zoqmultileng/nvo_multileng.h"

Mensaje nvo_fac::impr(const ShopKey &documento) {
    long tipo = 0, con_iva = 0;
    // A document may cover several sales; the company of the one with the lowest ven_pk decides
    // for all.
    sqlca.select("SELECT fracab_tipo, emp_iva_sn FROM fra_cab JOIN ventas_cab USING (fracab_pk, fracab_alm)"
                 " JOIN empresa USING (emp_pk)"
                 " WHERE fracab_pk = ? AND fracab_alm = ? ORDER BY ven_pk LIMIT 1", documento.pk, documento.alm).into(tipo, con_iva);
    const bool desglose = con_iva && on(tipo == FACTURA ? DESGLOSE_EN_FACTURA : DESGLOSE_EN_ALBARAN);
    const QString diseno = kernel->f_get_descriptor(DISENO_FACTURA);
    // A layout named by the setting must also contain dw_1 and dw_3, which are used without
    // asking; only dw_4 may be absent.
    DataStore papel(diseno.isEmpty() ? "dwc_facturaprint" : diseno);
    papel.retrieve({documento.pk, documento.alm, desglose ? 1 : 0});
    DataStore &cabecera = papel.child("dw_1");
    if (cabecera.rowCount() == 0) return NO_IMPRESO;                  // no such document
    const QList<str_desglose> tipos = f_desglose(documento);
    // Rate and surcharge must both match. With baseimp 100 and a sold base of 90, dto becomes 10
    // and baseimp 90, so dto has to be worked out first.
    for (Row fila : papel.child("dw_3"))
        for (const str_desglose &vendido : tipos)
            if (vendido.iva == fila["fradet_iva"] && vendido.requiv == fila["fradet_requiv"])
                fila.set("dto", fila["baseimp"].number() - vendido.base)         // the discount: what the rate lacks of its lines
                    .set("baseimp", vendido.base).set("rec", vendido.imprec).set("total", vendido.base + vendido.impiva + vendido.imprec);
    if (papel.hasChild("dw_4")) {
        const Row cliente = cabecera.row(1);
        papel.child("dw_4").setItem(1, "anterior",
                                    f_dame_deuda({cliente["cli_pk"].toLong(), cliente["cli_alm"].toLong()}, documento));
    }
    idioma->f_formatear(papel);
    return print(papel, {.printer = lsi_facturas, .name = cabecera.item(1, "t_factura")}) ? 0 : NO_IMPRESO;
}
