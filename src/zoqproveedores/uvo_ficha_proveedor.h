#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"

/// The record of a supplier.
class uvo_ficha_proveedor : public uvo_ficha_direccion {
public:
    uvo_ficha_proveedor(Container &donde, const Face &face = {});
    bool f_guardar();                            ///< says what is wrong with it, or why it couldn't be kept
private:
    void f_titulo(const QString &nombre);
    bool f_correcta();
    bool f_central_compras_unico();              // the user agrees that another supplier no longer stands for the central warehouse
};
