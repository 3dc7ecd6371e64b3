#pragma once
#include "zoqkernel/nvo_raiz.h"

/// The articles of the shop.
class nvo_articulos : public nvo_raiz {
public:
    bool f_hay_cambio_precios();                 ///< some have a new price, and their labels still show the old one
};
extern Service<nvo_articulos> gnvo_articulos;
