#pragma once
#include "zoqkernel/nvo_raiz.h"

/// The suppliers of the shop.
class nvo_proveedores : public nvo_raiz {
public:
    long f_dame_central_compras();               ///< the supplier that stands for the central warehouse; 0 unless there is exactly one
    /// Gives suppliers whose files nobody has described yet the usual columns: reference, description, quantity, purchase price.
    void f_equivalencias();
};
