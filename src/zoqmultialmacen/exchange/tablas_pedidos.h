#pragma once
#include "zoqmultialmacen/exchange/tablas.h"

// The tables of orders and their articles in the exchange. These are functions, since the table that takes them is made before the program
// begins.

QStringList existencias();                       ///< columns of pro_articulo that each side counts for itself
str_particular articulosPedidos();               ///< ordered articles of which the centre has no row of pro_articulo yet
str_particular pedidosQueSalen();
str_particular pedidosQueLlegan();
str_particular pedidosRecibidos();               ///< what has come of the centre's orders
str_particular pedidosPerdidos();                ///< for a shop that goes on from a copy
