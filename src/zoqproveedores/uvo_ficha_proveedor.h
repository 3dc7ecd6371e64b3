#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"

/// The record of a supplier.
class uvo_ficha_proveedor : public uvo_ficha_direccion {
public:
    uvo_ficha_proveedor(Container &donde, const Face &face = {});
    bool f_guardar();                            ///< stores the record; says what is wrong with it, or why it couldn't be stored
private:
    void f_titulo(const QString &nombre);
    bool f_correcta();
    bool f_central_compras_unico();              // whether the user agrees that another supplier no longer stands for the central warehouse
};
