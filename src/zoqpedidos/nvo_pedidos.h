#pragma once
#include "zoqkernel/nvo_raiz.h"

/// Orders to suppliers.
class nvo_pedidos : public nvo_raiz {
public:
    long f_pedidospendientes();                  ///< how many have not been sent yet
};
extern Service<nvo_pedidos> gnvo_pedidos;
