#pragma once
#include "values/value.h"
#include "zoqkernel/shopkey.h"
#include <QList>

/// What w_pedidomanual is opened for. It answers with the number of the order.
///     ask("w_pedidomanual", str_pedidomanual {.caso = str_pedidomanual::Cambiar, .pedido = pedido});
struct str_pedidomanual {
    enum Caso {
        Nuevo,                                   ///< a new order: supplier and articles are chosen in the window
        Cambiar,                                 ///< `pedido`, with its supplier and in its state
        ConArticulos                             ///< a new order of `articulos` from `pro_pk`: the user says how many of each
    } caso = Nuevo;
    ShopKey pedido;
    long pro_pk = 0;
    struct Talla { Value tipta_pk = null, tipta_desc = null, color_pk = null, color_desc = null; };      ///< null for what has no sizes
    QList<std::pair<long, Talla>> articulos;     ///< each in its size and colour
};
