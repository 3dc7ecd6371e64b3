#pragma once
#include "zoqfacturas/nvo_fac.h"

// What the windows that invoice stored sales ask the user alike.

/// Makes one document of stored sales of a customer, once the user has said who issues it, and offers to print it. What has come back of
/// them goes into it, too; of a single sale it gets documents of its own. False: there is none.
/// Refused where another till has given one of them to somebody else since they were listed.
bool f_facturar(const QList<ShopKey> &ventas, const ShopKey &cliente, long tipo = FACTURA);

void f_imprimir_facturas(const QList<ShopKey> &documentos);      ///< stops at the first that can't be printed, and says why
