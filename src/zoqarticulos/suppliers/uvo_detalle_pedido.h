#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"

/// The lines of an order, with what the shop keeps of them.
class uvo_detalle_pedido : public uvo_dw_padre {
public:
    uvo_detalle_pedido(Container &donde, const Face &face = {});
    void f_mostrar(const ShopKey &pedido);       ///< the lines of an order; without a key none
};
