#pragma once
#include "zoqfacturas/nvo_fac.h"

// What the windows that invoice stored sales ask the user alike.

/// Makes one document of stored sales of a customer, once the user has said who issues it, and offers to print it. False: there is none.
bool f_facturar(const QList<ShopKey> &ventas, long tipo = FACTURA);

void f_imprimir_facturas(const QList<ShopKey> &documentos);      ///< stops at the first that can't be printed, and says why
