#pragma once
#include "zoqclientes/nvo_clientes.h"
#include "zoqprint/uo_listado.h"

/// All customers whom the user may see, with everything that is known of them.
class uo_listado_clientes : public uo_listado {
public:
    uo_listado_clientes(Container &donde, const Face &face) : uo_listado(donde, face, "dw_listado", "dw_listaclientesprint", 161) {}
    long f_abrirlo() override { return dw_listado.retrieve({}, gnvo_clientes->f_visibles()); }
};
