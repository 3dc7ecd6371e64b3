#pragma once
#include "values/decimal.h"
#include "zoqkernel/shopkey.h"
#include <QList>
#include <QString>

// What a stored sale is, and what it comes to. Documents, register and books ask here, and nothing here needs them.

/// The kinds of sale that the program tells apart (table tipo_venta).
inline constexpr long VENTA = 1, A_CUENTA = 2, DEVOLUCION = 3, APARTADA = 4, GASTO = 5;

/// The states of a sale line (`tdet_pk`).
inline constexpr long VENDIDA = 0, DEVUELTA = 1, DEFECTUOSA = 2, ROTA = 3;

// Remarks (`venca_obs`) by which sales are known
inline constexpr const char *TICKET_IMPAGADO = "TICKET IMPAGADO";                ///< a ticket that nobody has paid
inline constexpr const char *VENTA_ORIGEN = "Venta origen: ";    ///< begins a payment's; the number of the sale follows, and " - "
inline constexpr const char *APARTADA_ANULADA = "Cancelación V. Apartada.Origen:";               ///< begins the return of a reserved sale

/// Which rows of ventas_cab are sales, as a condition. Expenses are none, nor is what is on account and has no lines of its own: payments,
/// and money put into the till. Lines are counted, since for an EXISTS the server would first collect those of all years.
extern const QString ES_VENTA;

/// Amounts in whole cents that add up: each counts for what it adds to the rounded sum of those before it. 4.594 + 5.625 are 4.59 + 5.63.
class Centimos {
public:
    Decimal sumar(const Decimal &importe) {
        const Decimal antes = suma.round(2);
        suma += importe;
        return suma.round(2) - antes;
    }
private:
    Decimal suma;
};

/// What the lines of a sale came to at one VAT rate, and what of it is base and taxes.
struct str_desglose {
    Decimal iva, requiv;                         ///< VAT and equivalence surcharge, percent
    Decimal importe;                             ///< of the lines, with taxes
    Decimal vendido;                             ///< the same without what came back

    Decimal base, impiva, imprec;                ///< of what was paid, to which they add up
    Decimal dto;                                 ///< its share in a discount on the whole sale, without taxes
};

/// What the head of a stored sale says of its taxes
struct str_gravada {
    Decimal descuento;                           ///< on the whole sale
    Decimal importe;                             ///< what its lines came to, rounded
    Decimal base, impiva, imprec;
    bool antigua = false;                        ///< stored by an older program
};

/// Works out base, taxes and `dto` of each rate, in whole cents. `total` is what all lines come to, however that was rounded. The discount,
/// with taxes, lowers each by its share in what was sold; one below 0 takes its part of what came back, or, where nothing did, is charged
/// on everything.
void f_desglosar(QList<str_desglose> &tipos, const Decimal &total, const Decimal &descuento);
/// The same of a stored sale, which keeps the base and taxes that it was issued with. Corrected since, it may come to less than its
/// discount.
void f_desglosar_guardada(QList<str_desglose> &tipos, const str_gravada &guardada);
/// What is left to pay of an amount after a discount on the whole sale. It takes off no more than there is, nor does one below 0 keep back
/// more than what came back.
inline Decimal f_a_pagar(const Decimal &importe, const Decimal &descuento) {
    return importe - (importe > 0 ? smaller(descuento, importe) : larger(smaller(descuento, 0), importe));
}
str_desglose f_total(const QList<str_desglose> &tipos);          ///< all rates in one

/// What a discount on the whole of a stored sale still takes off its amount and its lines. 0 where venca_dto only tells what the lines have
/// been reduced by: the sale itself says so, whatever setting DESCUENTO_GLOBAL is today.
Decimal f_descuento_global(const ShopKey &vendida);
extern const char *const COLUMNA_DESCUENTO;      ///< f_descuento_global() as a column of statements on ventas_cab
extern const QString COLUMNA_A_PAGAR;            ///< f_a_pagar() of a stored sale, likewise
extern const QString COLUMNAS_GRAVADA;           ///< what str_gravada holds, in its order and by its names
QList<str_desglose> f_desglose(const ShopKey &vendida);          ///< what was paid of a stored sale at each VAT rate
