#pragma once
#include "values/decimal.h"
#include "zoqkernel/shopkey.h"

/// What w_especial answers. It is opened with the ticket at hand, a str_venta, or with nothing while there are no lines. Money put in or
/// taken out it books itself.
///     const Reply elegida = ask("w_especial", en_curso() ? Any(cabecera) : Any());
///     if (const auto *especial = elegida.as<str_especial>()) ...
struct str_especial {
    enum Operacion { Anular, Impagado, Apuntar } operacion;      ///< cancel the ticket, nobody will pay it, or this customer will
    ShopKey cliente;                             ///< Apuntar: whose account it goes to
    Decimal entrega;                             ///< and the cash that he pays at once
};
