#pragma once
#include "datawindow/datastore.h"

/// Hides the columns of a list of articles that the shop has no use for (season, size, other warehouses), and gives their room to the
/// names. These columns are called alike in all lists.
void f_columnas(DataStore &lista);
