#pragma once
#include "values/decimal.h"
#include "zoqkernel/shopkey.h"

/// What w_recuperar_venta_apartada answers: the reserved sale that its customer has come for.
struct str_apartada {
    ShopKey venta;
    Decimal pagado;                              ///< what has been paid so far
    Decimal descuento;                           ///< discount on the whole sale, an amount
};
