#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// What customers may owe the shop.
class nvo_deuda : public nvo_raiz {
public:
    Decimal getdeudamax();                       ///< for each customer; 0 means that nobody gets credit
    /// What is left to pay of the invoices and delivery notes of his sales; null when it couldn't be read.
    Decimal f_dame_deuda(const ShopKey &cliente);
    /// Whether he may leave this amount of a sale unpaid: 0 when he may, otherwise the text that says why not.
    int f_puede(const ShopKey &cliente, const Decimal &pendiente);
};
