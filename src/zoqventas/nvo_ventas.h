#pragma once
#include "zoqkernel/nvo_raiz.h"

/// Stored and parked sales.
class nvo_ventas : public nvo_raiz {
public:
    bool f_venta_apartada();                     ///< some are reserved for longer than the days of setting 38
};
extern Service<nvo_ventas> venta;
