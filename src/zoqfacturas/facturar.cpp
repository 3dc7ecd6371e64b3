/*
 * Turns sales of one customer into an invoice or a delivery note and offers to print the result.
 * f_facturar() first refuses sales that can't be invoiced here, then lets the user choose issuer
 * and payment where there is a choice, and creates the documents in a single save. Only after that
 * does printing begin, so trouble with the printer can't undo a document.
 */
#include "zoqfacturas/facturar.h"
#include "sql/connection.h"
#include "windows/window.h"
#include "zoqclientes/nvo_clientes.h"
#include "zoqfacturas/w_solicitud_emp_fp_tp.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/progreso.h"

bool f_facturar(const QList<ShopKey> &ventas, const ShopKey &cliente, long tipo) {
    if (ventas.isEmpty()) return false;
    if (ventas.size() > 1
        && std::any_of(ventas.begin(), ventas.end(), [](const ShopKey &vendida) { return nvo_fac().f_apartada(vendida); })) {
        showNotice({11368, "Una venta apartada se factura sola. Elija las demás sin ella."});
        return false;
    }
    if (std::any_of(ventas.begin(), ventas.end(), [](const ShopKey &vendida) { return nvo_fac().f_ajena(vendida); })) {
        showNotice(DOCUMENTO_AJENO);
        return false;
    }
    const ShopKey primera = ventas[0];
    str_datos_factura datos = nvo_fac().f_datos(primera);
    // A delivery note that becomes an invoice keeps its issuer and its payment, and only the central shop has a choice
    if (ventas.size() > 1 || (gb_tpv_central && !nvo_fac().f_dame_factura_pk(primera))) {
        // Worked out before the user's choice replaces datos, because the question further down
        // needs both the proposed issuer and the chosen one.
        const long propuesta = f_empresa_propuesta(datos.emp_pk);
        const Reply respuesta = ask("w_solicitud_emp_fp_tp", str_solicitud {datos, gnvo_clientes->f_nombre_cliente(cliente), tipo});
        const auto *elegidos = respuesta.as<str_datos_factura>();
        if (!elegidos) {
            showNotice({11369, "Operación cancelada. No se ha hecho la factura."}, {}, {10076, "Atención"});
            return false;
        }
        datos = *elegidos;
        if (nvo_fac().f_de_otra_empresa(ventas, datos.emp_pk, propuesta) && !confirmed(DE_OTRA_EMPRESA, {}, {10076, "Atención"}, 2))
            return false;
    }
    QList<ShopKey> documentos;
    const Saved hecho = sqlca.save([&] {         // what the services refuse tells its reason here
        // Checked again within the save, since the sales may have changed while the dialog stood
        // open.
        if (!nvo_fac().f_son_de(ventas, cliente)) return VENTA_CAMBIADA;
        // Starts the list afresh, so that it stays right even if this block is run more than once.
        documentos.clear();
        if (ventas.size() > 1) {
            if (nvo_fac().f_multifactura(ventas, datos) < 1) return NO_GUARDADO;
            // One invoice covers all the sales, so asking for the key of the first is enough.
            documentos << nvo_fac().f_dame_factura_pk(primera);
            return 0;
        }
        // Only a single sale gets here; what was returned from it may follow it in this list, each
        // with a document of its own.
        for (const ShopKey &vendida : nvo_fac().f_con_sus_vueltas(ventas, tipo)) {
            const bool vuelta = vendida != primera;              // what came back is issued as its sale was
            if (nvo_fac().add(vendida, tipo, vuelta ? nvo_fac().f_datos(primera) : datos) < 1) return NO_GUARDADO;
            documentos << nvo_fac().f_dame_factura_pk(vendida);
        }
        return 0;
    });
    // Several sales are printed without a question if IMPRIMIR_FACTURAS is on. A single sale is
    // asked about in any case, with a wording that depends on tipo.
    if (!hecho) showWarning(motivo(hecho));
    else if ((ventas.size() > 1 && on(IMPRIMIR_FACTURAS))
             || (tipo == FACTURA ? confirmed({11379, "La factura está hecha. ¿Desea imprimirla?"}, {}, {10078, "Aviso"})
                 : confirmed({11610, "Documento creado: %1. ¿Desea imprimirlo?"}, {idioma->getitem({11651, "albarán"})}, 10078)))
        f_imprimir_facturas(documentos);
    // Tells whether the documents were made; it is true as well when printing was declined or
    // failed.
    return bool(hecho);
}

static Mensaje imprimir(const QList<ShopKey> &documentos) {
    Progreso progreso {15655, long(documentos.size())};
    for (const ShopKey &documento : documentos) {
        // The first document that fails ends the run, and those after it aren't printed.
        if (const Mensaje aviso = nvo_fac().impr(documento)) return aviso;
        progreso.f_hechos(1);
    }
    return 0;
}

// The warning comes after imprimir() has returned, when its progress display has already been
// destroyed.
void f_imprimir_facturas(const QList<ShopKey> &documentos) {
    if (const Mensaje aviso = imprimir(documentos)) showWarning(aviso);
}
