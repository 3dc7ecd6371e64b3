#pragma once
#include "datawindow/datastore.h"
#include <functional>

class Container;

/// Reads the rows of a list anew, and puts back what has been typed into these columns of those that are still there.
///     releer(dw_1, "proa_pk", {"proa_ref", "proa_precio"}, [&] { dw_1.retrieve(); });
void releer(DataStore &lista, const char *clave, std::initializer_list<const char *> columnas, const std::function<void()> &leer);

/// Reads all drop-downs of a window anew, those of its lists and forms, too. What was chosen stays. False as soon as reading fails.
bool releerDesplegables(Container &donde);
