#pragma once
#include "values/value.h"

/// What windows and services hand each other: a line with an article, or the key of a record. Each uses the fields it needs.
struct str_paso_ventana {
    long pk = 0, alm = 0;                        ///< of the article, or of the record; its warehouse where it has one
    Decimal cantidad;
    Value referencia = "";
    Value talla_pk = 0, talla_alm = 0;           ///< size row
    Value pro_pk = 0;                            ///< supplier
    Value descripcion = "", cod_bar = "";
    Decimal pvp;                                 ///< price with VAT, or an amount
    Value color_pk = 0, tipta_pk = 0, famart_pk = 0;
    long estado = 0;
    Value modelo = "";                           ///< the supplier's reference
    long art_pk = 0;                             ///< the article where `pk` is something else
    Decimal descuento, iva, recargo;             ///< percent
    long cod_pk = 0;                             ///< the further barcode that was scanned, which may have a price of its own
};
