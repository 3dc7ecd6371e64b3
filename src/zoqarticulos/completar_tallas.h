#pragma once
#include "sql/connection.h"

/// Where size rows count (porTallas()) an article sells only where it has one.
enum class Tallas {
    Faltan,                                      ///< of articles that lack one in some warehouse
    Empiezan                                     ///< they count from now on: what an earlier time has left in them is out of date
};

/// Gives these articles a row in every warehouse, and their rows in use what the article has: what lies on none goes to one without size
/// and colour in `almacen`. Shops that exchange with a centre get their rows from there, and nothing happens.
/// It saves some hundred articles at a time, so it has to stand outside of every save().
Saved completarTallas(Connection &tienda, long almacen, Tallas cuales);
