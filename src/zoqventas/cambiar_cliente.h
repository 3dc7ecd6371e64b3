#pragma once
#include "sql/seen.h"
#include "zoqkernel/shopkey.h"

/// Whether the new customer's own prices count. On touch screens all customers pay the same.
enum class Precios { Suyos, Iguales };

/// Gives a stored sale another customer. Where that one pays other prices, the user decides whether the amounts follow, and is told what
/// there is to collect or to give back. False: the sale is as it was.
bool f_cambiar_cliente(const ShopKey &vendida, const ShopKey &cliente, const Seen &visto = {}, Precios precios = Precios::Suyos);
