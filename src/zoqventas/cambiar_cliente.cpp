/*
 * Moves a stored sale to another customer and settles with the user what becomes of its amounts.
 * Up to the storing call it only reads and asks, so an early return leaves the sale untouched.
 * After that call the result is true whatever the user answers; the rest tells him about the
 * difference and offers a new invoice for printing.
 */
#include "zoqventas/cambiar_cliente.h"
#include "values/mask.h"
#include "windows/dialogs.h"
#include "zoqfacturas/facturar.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqventas/hay_caja.h"
#include "zoqventas/nvo_ventas.h"

static const char *const importes = "#,###,##0.00";

static QString numero(const ShopKey &factura) {
    return sqlca.value("SELECT fracab_num FROM fra_cab WHERE fracab_pk = ? AND fracab_alm = ?", factura.pk, factura.alm).text();
}

bool f_cambiar_cliente(const ShopKey &vendida, const ShopKey &cliente, const Seen &visto, Precios precios) {
    ShopKey anterior;
    Decimal importe;
    sqlca.select("SELECT cli_pk, cli_alm, venca_importe FROM ventas_cab WHERE ven_pk = ? AND venca_alm = ?", vendida.pk, vendida.alm)
        .into(anterior.pk, anterior.alm, importe);
    if (!cliente || cliente == anterior) return false;
    if (const Mensaje aviso = nvo_fac().f_ajena(vendida) ? DOCUMENTO_AJENO : venta->f_conserva_cliente(vendida, cliente)) {
        showNotice(aviso);
        return false;
    }
    // The same discount goes into both amounts, so that what is compared is what the customer
    // pays. With Precios::Iguales they are equal and nothing is asked.
    const Decimal rebaja = f_descuento_global(vendida);
    const Decimal antes = f_a_pagar(importe, rebaja);
    const Decimal ahora = precios == Precios::Suyos ? f_a_pagar(venta->f_importe_cliente(vendida, cliente), rebaja) : antes;
    const Decimal diferencia = ahora - antes;
    // 1 keeps the amounts, 2 lets them follow, less than 1 gives up. From 50.00 to 45.00 the
    // difference is -5.00, and 2 means 5.00 to give back. Equal totals count as 2 without asking,
    // so under Precios::Suyos the new prices are still passed on as Siguen.
    const long respuesta = diferencia == 0 ? 2
        : ask("w_cambio_cliente", str_parametros_ventana {{shown(antes, importes), shown(ahora, importes)}}).number();
    if (respuesta < 1) return false;
    // Read before the change: afterwards the same call gives the document that the sale has then.
    const ShopKey documento = nvo_fac().f_dame_factura_pk(vendida);
    const bool cobra = respuesta == 2 && diferencia != 0, con_documento(documento);
    if (cobra && !con_documento && !f_hay_caja()) return false;  // the difference is booked in the open register
    const bool siguen = precios == Precios::Suyos && respuesta == 2;
    const auto importes_suyos = siguen ? nvo_ventas::Importes::Siguen : nvo_ventas::Importes::Quedan;
    if (const Mensaje aviso = venta->f_cambiar_cliente(vendida, cliente, importes_suyos, visto)) {
        showWarning(aviso);
        return false;
    }
    int que_hacer = diferencia > 0 ? numeroDe(11295, "Cobre la diferencia al cliente.")
                                   : numeroDe(11297, "Devuelva la diferencia al cliente.");
    // On a document the difference stays open, which is why no open register was needed above.
    if (con_documento)
        que_hacer = diferencia > 0 ? numeroDe(14025, "La diferencia queda pendiente en su documento.")
                                   : numeroDe(14026, "La diferencia queda a su favor en su documento.");
    if (cobra)
        message(idioma->getitem({11292, "Cambio de cliente"}),
                idioma->getitem(diferencia > 0 ? numeroDe(11293, "El importe de la venta ha subido. Diferencia:~n")
                                : numeroDe(11296, "El importe de la venta ha bajado. Diferencia:~n"))
                + shown(diferencia, importes) + " €,\n" + idioma->getitem({11294, "por el cambio de cliente."}) + "\n\n"
                + idioma->getitem(que_hacer), Icon::Information);
    if (nvo_fac().f_tipo(documento) != FACTURA) return true;
    const ShopKey nueva = nvo_fac().f_dame_factura_pk(vendida);
    if (confirmed({14028, "Una rectificativa quita esta venta de la factura %1.~nSu nueva factura es la %2.~n~n¿Desea imprimirla?"},
                  {numero(documento), numero(nueva)}, {10078, "Aviso"})) f_imprimir_facturas({nueva});
    return true;
}
