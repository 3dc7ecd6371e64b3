#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"

/// The record of a customer.
class uvo_ficha_cliente : public uvo_ficha_direccion {
public:
    uvo_ficha_cliente(Container &donde, const Face &face = {});
};
