#pragma once
#include "sql/connection.h"

/// Takes `cuantas` keys that follow each other and are free in the table, from its counter in table `indices`, and gives the first one; -1
/// when there are none to be had. The program asks nvo_indices, which has a connection of its own for it.
long tomarClaves(Connection &contadores, const QString &tabla, long cuantas);
/// Raises the counter of a table: from now on it gives no lower keys.
void subirContador(Connection &contadores, const QString &tabla, long clave);
