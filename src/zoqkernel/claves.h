#pragma once
#include "sql/connection.h"

/// The first of `cuantas` keys that follow each other and are free in the table, from its counter in table `indices`; -1 when there are
/// none to be had. The program asks nvo_indices, which has a connection of its own for it.
long tomarClaves(Connection &contadores, const QString &tabla, long cuantas);
/// From now on no lower keys
void subirContador(Connection &contadores, const QString &tabla, long clave);
