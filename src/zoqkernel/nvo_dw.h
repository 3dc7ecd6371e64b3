#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

class DataWindow;
class Value;

/// Services for lists and their drop-downs.
class nvo_dw : public nvo_raiz {
public:
    /// Sorts a list by the heading under the pointer ("art_desc_t"), or the other way round when it is sorted by it already; elsewhere
    /// nothing happens. `grupos` is the order of a list's groups, which comes first: "famart_pk A, ".
    void ordenar(DataWindow &p_dw, const QString &grupos = "");
    /// What a drop-down list shows for a key: f_nombre("dddw_tipoventa", "tipov_pk", "tipov_desc", 3). "" when there is no such row.
    QString f_nombre(const QString &lista, const QString &clave, const QString &nombre, const Value &pk);
    /// For forms whose choice may be left open: gives the drop-down list of a column an entry "[Ninguno]" with key 0 and chooses
    /// it. False when the column has no list.
    bool addblanco(DataWindow &dw, const QString &columna, const QString &pk, const QString &texto);
};
extern Service<nvo_dw> gv_dw;
