#pragma once
#include "sql/connection.h"
#include "zoqkernel/ajustes.h"

/// Stock lies in size rows (table `tallas`) where one of these settings is on.
inline constexpr Descriptor CON_TALLAS[] = {TALLAS, VARIOS_ALMACENES};
/// Whether it does in a database: by the settings of one warehouse, or with 0 of any. The program asks porTallas() of nvo_stock.h.
bool porTallas(Connection &tienda, long almacen = 0);

/// Where they count an article sells only where it has one.
enum class Tallas {
    Faltan,                                      ///< of articles that lack one in some warehouse
    Empiezan                                     ///< they count from now on: what an earlier time has left in them is out of date
};

/// Gives these articles a row in every warehouse, and their rows in use what the article has: what lies on none goes to one without size
/// and colour in `almacen`. Shops that exchange with a centre get their rows from there, and nothing happens.
/// It saves some hundred articles at a time, so it has to stand outside of every save().
Saved completarTallas(Connection &tienda, long almacen, Tallas cuales);
