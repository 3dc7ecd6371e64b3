#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/nvo_raiz.h"

/// The journal of the touch screen: what happened at the counter, and when (table `log`). With setting REGISTRO_EN_PAPEL each entry is
/// printed as well.
class nvo_log : public nvo_raiz {
public:
    bool f_add_log(const QString &ps_log);       ///< false: the entry could not be stored
    bool f_borrar_log(QDate pd_fecha);           ///< clears out old entries, those of that day included
private:
    DataStore idw_imprimir {"dwe_imprimir"};
};
