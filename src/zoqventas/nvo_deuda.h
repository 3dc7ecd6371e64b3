#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"

// Texts that say why a customer can't owe more
inline constexpr int DEUDA_DESCONOCIDA = numeroDe(419, "No se ha podido comprobar el crédito del cliente.");
inline constexpr int DEUDA_EXCEDIDA = numeroDe(420, "El cliente supera su límite de deuda. Cobre la venta completa.");
inline constexpr int FALTA_DINERO = numeroDe(421, "Falta dinero por cobrar. Para dejarlo a deber, elija un cliente registrado.");

/// What customers may owe the shop.
class nvo_deuda : public nvo_raiz {
public:
    Decimal getdeudamax();                       ///< the most that each customer may owe; 0 means that nobody gets credit
    /// What is left to pay of the invoices and delivery notes of a customer; null when it couldn't be read.
    Decimal f_dame_deuda(const ShopKey &cliente);
    /// Whether a customer may leave this amount of a sale unpaid: 0 when he may, otherwise the text that says why not.
    Mensaje f_puede(const ShopKey &cliente, const Decimal &pendiente);
};
