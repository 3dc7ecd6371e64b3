#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"
#include <QDate>
#include <QList>

inline constexpr long EN_EFECTIVO = 1;          ///< the payment method (table forma_pago) that goes through the drawer

/// The states of a due date (table vfe_estado).
inline constexpr long PENDIENTE = 1, PAGADO = 2;

/// An instalment: what falls due, and when.
struct str_plazo { QDate fecha; Decimal importe; };

/// Payment terms, and the due dates of invoices that follow from them. What is written is part of the save() that calls.
class nvo_seg_cobpag : public nvo_raiz {
public:
    /// How a term splits an amount. None for a term without instalments.
    QList<str_plazo> uof_get_plazos(long al_termino, const QDate &ad_fecha, const Decimal &adc_importe);
    /// Some days (unit 2) or months after a date, then the end of that month, then the next such day of the month; 0 leaves either out.
    QDate uof_calcula_fecha(long al_tvenc, long al_venca, long al_fmes, long al_diafijo, const QDate &ad_fecha);

    /// Makes the due dates for what is left to pay of a customer's document or of a supplier's invoice. What its term leaves over falls due
    /// with the last instalment, or at once where there is none. False when they couldn't be stored.
    bool f_genera_vencimiento(long pl_termino_pk, const Decimal &pd_pendiente, const QDate &pdt_fecha, const ShopKey &factura,
                              long pl_frp_pk = 0);
    /// Money received settles the first due dates first; what is taken back (below 0) opens the last ones again. What had been paid before
    /// there were any falls due by the term then.
    bool f_actualiza_vencimiento(const ShopKey &factura, long pl_termino_pk, Decimal pd_entregado, const QDate &pdt_pago);
    /// Notes that the shop has paid a supplier what was left of a due date, out of the drawer or otherwise. False when there was nothing
    /// left.
    bool f_paga_vencimiento(long pl_vf_pk, const QDate &pdt_pago, bool pb_en_caja = false);
    bool uof_espagada_fact_prov(long pl_frp_pk); ///< whether nothing is left to pay of a supplier's invoice
    void f_borra_vencimiento(const ShopKey &factura);
    void f_borra_vencimiento(long pl_frp_pk);
};
