#pragma once
#include "values/decimal.h"
#include "zoqkernel/shopkey.h"

/// What w_especial answers. It is opened with the ticket at hand, a str_venta, or with nothing while there are no lines. Money put in or
/// taken out has been booked by then.
///     const Reply elegida = ask("w_especial", en_curso() ? Any(cabecera) : Any());
///     if (const auto *especial = elegida.as<str_especial>()) ...
struct str_especial {
    /// What is done: cancel the ticket, nobody will pay it, or this customer will; money was put in, or taken out
    enum Operacion { Anular, Impagado, Apuntar, Entrada, Salida } operacion;
    ShopKey cliente;                             ///< Apuntar: whose account it goes to
    Decimal entrega;                             ///< cash that the customer pays at once, or that was put in or taken out
};
