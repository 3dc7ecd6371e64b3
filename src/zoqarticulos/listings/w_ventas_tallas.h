#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// What w_ventas_tallas is opened with. Both days are included; the warehouse is the one shown first.
struct str_ventas_talla {
    long articulo = 0;
    QDate desde, hasta;
    long alm_pk = 0;
};

/// Each sale of an article by size and colour.
class w_ventas_tallas : public w_raiz {
public:
    w_ventas_tallas();
    void open() override;

    uvo_dw_padre dw_1 {*this, {.at = {27, 12, 2720, 1820}, .tab = 10, .layout = "dw_ventas_tallas", .vscroll = true},
                       {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    StaticText   st_1 {*this, {.at = {27, 1880, 560, 64}, .text = "Filtro por almacén:", .tag = "I:11204#"}};
    uvo_dropdown uo_1 {*this, {.at = {600, 1868, 1000, 700}, .tab = 20},
                       {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11512, "[ Todos ]"})}};
    Salir        pb_1 {*this, {.at = {2300, 1856, 447, 116}, .tab = 30}};
};
