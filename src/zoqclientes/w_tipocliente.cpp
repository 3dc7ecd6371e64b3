#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The kinds of customers and their discounts. None is deleted, since customers refer to them.
class w_tipocliente : public w_mantenimiento_simple {
public:
    w_tipocliente() {
        change({.title = "Administrar tipos de clientes", .tag = "I:11250#"});
        dw_1.change({.layout = "dw_tipocliente"});
        cb_insertar.change({.at = {.width = 790}, .text = "Nuevo tipo de cliente", .tag = "I:10813#"});
        cb_eliminar.setVisible(false);
    }
};

static const Opens<w_tipocliente> opens {"w_tipocliente"};
