#pragma once
#include "values/decimal.h"

// The sums of a price. Rates are percentages; what can't be worked out is null.

inline Decimal conIva(const Decimal &precio, const Decimal &iva) { return precio * (1 + iva / 100); }
inline Decimal sinIva(const Decimal &pvp, const Decimal &iva) { return pvp / (1 + iva / 100); }
inline Decimal rebajado(const Decimal &pvp, const Decimal &descuento) { return pvp * (1 - descuento / 100); }
/// On what the goods have cost: 13 for what cost 10 is 30 %.
inline Decimal conMargen(const Decimal &coste, const Decimal &margen) { return coste * (1 + margen / 100); }
inline Decimal margenDe(const Decimal &precio, const Decimal &coste) { return precio * 100 / coste - 100; }
