#pragma once
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// The customers of the shop.
class nvo_clientes : public nvo_raiz {
public:
    QString f_nombre_cliente(const ShopKey &cliente);            ///< "Ruiz Mora, Ana"; "" for none
    bool f_cliente_tiene_recargo(const ShopKey &cliente);        ///< he pays the equivalence surcharge
};
extern Service<nvo_clientes> gnvo_clientes;
