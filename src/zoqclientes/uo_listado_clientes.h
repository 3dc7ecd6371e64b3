#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// All customers in one list with everything that is known of them, to be sorted and printed.
class uo_listado_clientes : public uo_contenedor {
public:
    uo_listado_clientes(Container &donde, const Face &face);
    long f_abrirlo() override;                   ///< reads them anew
    long f_imprimir() override;                  ///< as they stand in the list

    uvo_dw_padre  dw_listado  {*this, {.at = {14, 24, 4600, 2450}, .tab = 10, .layout = "dw_listado", .hscroll = true, .vscroll = true},
                               {.il_multiseleccion = Choose::One}};
    PictureButton pb_imprimir {*this, {.at = {3500, 2524, 500, 128}, .text = "&Imprimir", .tag = "I:10490#", .tab = 20, .picture = "recursos\\print.gif"}};
};
