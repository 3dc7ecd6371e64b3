#pragma once
#include "zoqarticulos/inventory/nvo_inventario.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include <map>

/// The stock of an article in each warehouse, by size and colour in shops that sell these. A number that is typed counts as an inventory.
class uo_stock_multialmacen : public uo_contenedor {
public:
    uo_stock_multialmacen(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk, long pl_almacen);                ///< of one warehouse; below 1 of all in which the user works
    QList<str_recuento> f_recuentos() const;     ///< what was counted and not yet saved

    uvo_dw_padre dw_2 {*this, {.at = {0, 0, 2030, 724}, .tab = 10, .layout = "dw_talla", .vscroll = true}, {.ib_enter_as_tab = true}};
private:
    long il_art_pk = 0;
    std::map<std::pair<long, long>, str_recuento> contados;      // by size row: the list may be sorted meanwhile
};

/// Further barcodes under which an article is sold.
class uo_codigos_barra : public uo_contenedor {
public:
    uo_codigos_barra(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk);
    long f_insertar() override;

    uvo_dw_padre  dw_2  {*this, {.at = {0, 0, 2030, 596}, .tab = 10, .layout = "dw_codbarra", .vscroll = true}, {.ib_enter_as_tab = true}};
    CommandButton cb_16 {*this, {.at = {0, 608, 760, 112}, .text = "Nuevo Código de barra", .tag = "I:10663#", .tab = 20}};
private:
    long il_art_pk = 0;
};
