#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// Invoices and delivery notes.
class nvo_fac : public nvo_raiz {
public:
    Decimal f_dame_deuda(const ShopKey &cliente, const ShopKey &salvo);          ///< what he owes on all his documents but that one
};
