#pragma once
#include "values/decimal.h"

// Prices, taxes and margins. Rates are percentages; what can't be worked out is null.

inline Decimal conIva(const Decimal &precio, const Decimal &iva) { return precio * (1 + iva / 100); }
inline Decimal sinIva(const Decimal &pvp, const Decimal &iva) { return pvp / (1 + iva / 100); }
inline Decimal rebajado(const Decimal &pvp, const Decimal &descuento) { return pvp * (1 - descuento / 100); }
/// A margin is a part of the cost: what cost 10 and sells at 13 has 30 %.
inline Decimal conMargen(const Decimal &coste, const Decimal &margen) { return coste * (1 + margen / 100); }
inline Decimal margenDe(const Decimal &precio, const Decimal &coste) { return precio * 100 / coste - 100; }
/// The same in an UPDATE of articles, of the price that it has just set. What has cost nothing yet keeps its margin.
inline constexpr const char *MARGEN_DE_ARTICULO = "ifnull(100 * art_precio / nullif(art_preciomedio, 0) - 100, art_margen)";
/// What a percentage takes off an amount, in whole cents.
inline Decimal descuentoDe(const Decimal &importe, const Decimal &porcentaje) { return (importe * porcentaje / 100).round(2); }
/// The shortest percentage that takes a discount in whole cents off an amount: 7 for 2.81 of 40.11.
inline Decimal porcentaje(const Decimal &descuento, const Decimal &importe) {
    const Decimal exacto = descuento * 100 / importe;
    for (int decimales = 0; decimales < 6; ++decimales)
        if (descuentoDe(importe, exacto.round(decimales)) == descuento) return exacto.round(decimales);
    return exacto;
}
