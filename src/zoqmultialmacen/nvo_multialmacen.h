#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The shops of one business: their warehouses, and what they ask of each other.
class nvo_multialmacen : public nvo_raiz {
public:
    QString f_nombre_almacen(long pl_alm_pk);    ///< "--" without a name
};
extern Service<nvo_multialmacen> reserva;
