#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqmultialmacen/exchange/tablas.h"

/// One of the two databases, with what times mean there.
struct str_lado {
    Connection &bd;
    long adelanto = 0;                           ///< seconds that its clock is ahead of the other one's
    QString desde;                               ///< what has changed since then counts as changed
    QString inicio;                              ///< when the exchange began
};

/// Copies what has changed between this shop's database and the central one. Rows go some hundreds at a time, each lot in a save of its
/// own, so that no till waits for long. Copying them twice does no harm: an exchange that broke off is simply begun again.
class nvo_intercambio : public nvo_raiz {
public:
    /// `ps_inicio` and `ps_ultima` say when this exchange and the last one began, by the central database's clock.
    nvo_intercambio(Connection &central, const QString &ps_inicio, const QString &ps_ultima);

    /// After each lot `pf_sigue` hears how much is done, in percent, and says whether to go on. False when it didn't come to an end.
    bool f_copiar(const str_tabla &tabla, const std::function<bool(int)> &pf_sigue);
    bool f_olvidar_reabiertas();                 ///< the centre drops sales that this shop has reopened, until they are sent again
    bool f_actualizar_stock();                   ///< on both sides articles have what their size rows have
private:
    str_lado centro, tienda;
};
