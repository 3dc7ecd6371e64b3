#pragma once
#include "datawindow/datastore.h"

/// A list of articles goes without what the shop doesn't have (seasons, sizes, other warehouses), whose room goes to the names. These
/// columns are called alike in all lists.
void f_columnas(DataStore &lista);
