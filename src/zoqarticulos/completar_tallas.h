#pragma once
#include "sql/connection.h"
#include "zoqkernel/ajustes.h"

/// Stock lies in size rows (table `tallas`) where one of these settings is on.
inline constexpr Descriptor CON_TALLAS[] = {TALLAS, VARIOS_ALMACENES};
/// Whether stock lies in size rows in a database: by the settings of one warehouse, or with 0 of any. The program asks porTallas() of
/// nvo_stock.h.
bool porTallas(Connection &tienda, long almacen = 0);

/// Where size rows count, an article sells only in warehouses where it has one. Which articles get theirs:
enum class Tallas {
    Faltan,                                      ///< those that lack one in some warehouse
    Empiezan ///< all of them, since size rows count from now on: what an earlier time has left in them is out of date
};

/// Gives articles a size row in every warehouse, and makes the rows in use add up to the stock of the article: what lies on none goes to
/// one without size and colour in `almacen`. Shops that exchange with a centre get their rows from there, and nothing happens. It saves
/// some hundred articles at a time, so it has to stand outside of every save().
Saved completarTallas(Connection &tienda, long almacen, Tallas cuales);
