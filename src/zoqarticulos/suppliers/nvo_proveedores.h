#pragma once
#include "zoqkernel/nvo_raiz.h"

/// The suppliers of the shop.
class nvo_proveedores : public nvo_raiz {
public:
    long f_dame_central_compras();               ///< the supplier that stands for the central warehouse; 0 unless there is exactly one
    /// The supplier to whom orders to this one belong after an exchange, which hands all those of a shop to the central purchasing
    long f_tras_intercambio(long pl_pro_pk);
    /// Gives suppliers whose files nobody has described yet the usual columns: reference, description, quantity, purchase price.
    void f_equivalencias();
};
