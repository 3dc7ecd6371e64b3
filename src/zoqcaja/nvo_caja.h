#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The cash register of this terminal and its sessions.
class nvo_caja : public nvo_raiz {
public:
    /// The user who opened the session that is open now, and its number in `pl_numcaja`; both 0 when there is none.
    long f_cajaabierta(long &pl_numcaja);
    QString f_nombre_caja(long pl_caja);         ///< "--" without a name
};
extern Service<nvo_caja> gnvo_caja;
