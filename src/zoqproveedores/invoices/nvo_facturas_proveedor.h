#pragma once
#include "sql/connection.h"
#include "sql/seen.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/texto_numerado.h"
#include <QDate>

// Texts that say why an invoice isn't stored.
inline constexpr int FACTURA_NO_GUARDADA = numeroDe(11323, "No se ha podido guardar la factura.");
inline constexpr int FACTURA_CON_PAGOS = numeroDe(11315, "Esta factura ya tiene pagos. No se puede modificar.");
inline constexpr int PEDIDO_EN_OTRA_FACTURA =
    numeroDe(12200, "Uno de esos pedidos está ya en otra factura. Vuelva a abrir la ventana para ver los que quedan.");
inline constexpr int FACTURA_CAMBIADA = numeroDe(15552, "Otro usuario ha cambiado esta factura mientras tanto. Vuelva a abrirla.");

class DataStore;

/// An invoice that a supplier has sent.
struct str_factura_proveedor {
    long frp_pk = 0;                             ///< 0: a new one
    long pro_pk = 0, forpa_pk = 0, pag_term_pk = 0;
    QString frp_numero;                          ///< the number that the supplier gave it
    QDate frp_fecha;
    Decimal frp_importe;                         ///< with VAT
};

/// What suppliers charge for their orders. An order is on one invoice at most.
class nvo_facturas_proveedor : public nvo_raiz {
public:
    str_factura_proveedor f_init(long pl_frp_pk);
    Seen f_ver(long pl_frp_pk);                  ///< what whoever changes an invoice decides by: all of it, and its orders
    bool uof_existe_pago(long pl_frp_pk); ///< some of it has been paid: the invoice stays as it is. Within a save() nobody pays meanwhile
    bool f_exportada(long pl_frp_pk);            ///< the accountant has it
    /// Stores an invoice with its due dates, and the orders that are ticked in ds_pedidos_proveedores; a new one gets its key. Refused,
    /// with the text that says why, when it has been paid, another invoice has taken one of the orders, or it isn't any more as it was
    /// seen.
    Mensaje f_guardar(str_factura_proveedor &factura, DataStore &pedidos, const Seen &visto);
};
