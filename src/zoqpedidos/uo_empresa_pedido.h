#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"

/// The companies that buy for this warehouse. An order's own stays among them, also once it is withdrawn or buys for others only.
class uo_empresa_pedido : public uvo_dropdown {
public:
    uo_empresa_pedido(Container &donde, const Face &face) : uvo_dropdown(donde, face, {"dddw_empresa", "emp_pk", "emp_desc"}) {}
    void f_empresa(long pl_emp_pk);              ///< chooses a company; without one there is no choice, unless only one can be meant
};
