#pragma once
#include "datawindow/datastore.h"
#include <QList>

/// What the lines of a sale came to at one VAT rate, and what of it is base and taxes.
struct str_desglose {
    Decimal iva, requiv;                         ///< VAT and equivalence surcharge, percent
    Decimal importe;                             ///< of the lines, with taxes
    Decimal vendido;                             ///< the same without what came back

    Decimal base, impiva, imprec;                ///< of what was paid, to which they add up
    Decimal dto;                                 ///< its share in a discount on the whole sale, without taxes
};

/// Works out what stands in the lower half. The discount, with taxes, lowers each rate by its share in what was sold. Amounts are whole
/// cents; the VAT of the last rate takes one that is left over.
void f_desglosar(QList<str_desglose> &tipos, const Decimal &descuento);
/// The same of a stored sale, with base and taxes as they were stored with it: what was issued keeps them, to the cent, whatever the rules
/// of rounding are today. Corrected since, it may come to less than its discount.
void f_desglosar_guardada(QList<str_desglose> &tipos, const Decimal &descuento, const str_desglose &guardada);
/// What is left to pay of it after that discount
inline Decimal f_a_pagar(const Decimal &importe, const Decimal &descuento) { return importe - smaller(descuento, larger(importe, 0)); }
/// The same of the lines at hand, a data store on dw_ventadetalle, all rates in one.
str_desglose f_desglosar(const DataStore &lineas, const Decimal &descuento);
