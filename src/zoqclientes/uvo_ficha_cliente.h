#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"

/// The record of a customer. A postcode that is typed brings its town and province.
class uvo_ficha_cliente : public uvo_dw_padre {
public:
    uvo_ficha_cliente(Container &donde, const Face &face = {});
};
