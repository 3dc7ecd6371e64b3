#pragma once
#include "values/decimal.h"
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The cash register of this terminal and its sessions. A sale belongs to the session that was open when it was paid.
/// What these functions write is part of the save() that calls them.
class nvo_caja : public nvo_raiz {
public:
    /// The user who opened the session that is open now, and its number in `pl_numcaja`; both 0 when there is none.
    long f_cajaabierta(long &pl_numcaja);
    long f_usuario_caja(long pl_cajac_pk, long pl_cajac_alm);    ///< who opened it; 0 when there is no such session
    QString f_nombre_caja(long pl_caja);         ///< "--" without a name

    bool f_abrircaja(const Decimal &cambio);     ///< begins a session with that much cash; it is gi_numcaja then

    /// Books a stored sale, or money taken out or put in, into the open session. A sale that is paid again moves there. Without a session,
    /// or without the sale, it is refused, and so is the save around it.
    bool f_apuntecaja(long pl_venca_pk, long pl_venca_alm);
    long f_delete_caja_det(long pl_ven_pk, long pl_venca_alm);   ///< takes a sale out again: how many lines it had, -1 on an error

    /// True while the drawer holds more cash than setting 1 allows and setting 4 watches it. Whoever has booked a sale asks then:
    ///     if (gnvo_caja->f_limitecaja()) gnvo_caja->f_retirada(ask("w_limitecaja").value());
    bool f_limitecaja();
    bool f_retirada(const Decimal &importe);     ///< counts the warning and what was taken out of the drawer, be it nothing

    void f_abrir_cajon();                        ///< the cash drawer hangs on the receipt printer
    void f_imprime_logo();                       ///< the one that the receipt printer keeps in its memory
};
extern Service<nvo_caja> gnvo_caja;
