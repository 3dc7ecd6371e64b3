#pragma once
#include "sql/seen.h"
#include "zoqfacturas/nvo_fac.h"
#include "zoqkernel/session.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/venta_guardada.h"
#include <QDateTime>

/// A sale at hand, whichever window it is typed into: all that stands beside its lines. The lines are a data store on dw_ventadetalle.
struct str_venta {
    // Which sale it is
    bool consultada() const { return consulta > 0; }             ///< a stored sale is looked at: nothing of it changes
    bool aparcada() const { return il_temporal > 0; }            ///< the sale waits, or has waited, where other tills see it
    bool apartada() const { return il_ven_pk > 0; }              ///< its goods were reserved, and are being paid: they stay as agreed
    bool paga_apartada() const { return apartada() && tipov_pk == APARTADA; }    ///< with money alone: they have left the stock
    bool reabierta() const { return il_reabierta > 0; }          ///< it was stored before, and gets its number back
    bool marcando() const { return il_tipo_devolucion != Ninguna; }              ///< what comes back is still being chosen
    bool con_documento() const { return devuelta > 0; }          ///< what comes back stands on a document, and belongs to who has it

    // What is stored of it
    ShopKey cliente {1, gi_almacen};             ///< 1 is the walk-in customer
    bool recargo = false;                        ///< the customer pays the equivalence surcharge
    long tipov_pk = VENTA;
    long forpa_pk = 0, pag_term_pk = 0;          ///< payment method and term; 0 where none is chosen
    long banco_pk = 0;                           ///< of the card payment
    QString obs;

    Decimal total;                               ///< of the lines, with VAT
    Decimal descuento;                           ///< on the whole sale
    Decimal dto_porcentual = null;               ///< as it was typed in percent; null where it wasn't
    bool dto_en_lineas = false;                  ///< `descuento` only tells what the lines have been reduced by
    Decimal devolucion;                          ///< credited for goods that came back
    Decimal pago, tarjeta, vale, a_cuenta;       ///< cash handed over, by card, by voucher, and what had been paid before
    Decimal cobrado() const { return pago + tarjeta; }           ///< in money
    Decimal cambio;                              ///< below 0 while something is left to pay
    long vale_pk = 0;                            ///< the voucher's number
    Decimal valeout;                             ///< the voucher that the customer gets

    // What the window remembers while the sale is at hand
    long consulta = -1;                          ///< the stored sale that is only looked at; below 0 while a new one is made
    enum Devolucion { Ninguna, DeUnTicket, SinTicket };
    Devolucion il_tipo_devolucion = Ninguna;     ///< while the goods that come back are marked: of a stored sale, or without its receipt
    long devuelta = 0;                           ///< the sale with a document whose goods come back: they get one of its kind
    Decimal deuda, saldado;                      ///< what was left to pay of what comes back, and what of it the goods pay
    bool corregida = false;                      ///< it was sold before, and is changed: its lines keep the rates of that day
    long il_ven_pk = 0;                          ///< the reserved sale that is being paid
    Seen visto;                                  ///< the stored sale that is looked at, paid, or whose goods come back
    long il_temporal = 0;                        ///< the parked sale that was taken up
    long il_ultima_linea = 0; ///< the key of that parked sale's last line then, by which a change at another till is noticed
    bool tactil = false;                         ///< a ticket of the touch screens, which share theirs and give nobody special prices
    long mesa = 0;                               ///< touch screen: where it is served: table n, bar place -n, 0 nowhere
    long il_reabierta = 0;                       ///< touch screen: the stored sale that it was before, whose number it gets again
    bool impagada = false;                       ///< touch screen: nobody pays it, and its goods haven't left yet
    bool en_papel = false;                       ///< only undoes an invoice: neither goods nor money move

    // Its document
    long documento = 0;                          ///< to be made of it: ALBARAN or FACTURA
    str_datos_factura datos_documento;
    QDateTime fecha;                             ///< of a sale that was loaded
    ShopKey factura;                             ///< its invoice or delivery note
};
