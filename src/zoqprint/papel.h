#pragma once
#include "datawindow/datastore.h"
#include <functional>

/// What stands over a list on paper. Days that are "" are left out. `layout` is for lists that have other columns there than on the screen.
struct str_papel { QString titulo, almacen = "", desde = "", hasta = "", layout = ""; };

/// A list on sheets for print(), with the shop's name and address. It is the report "dw_1" there.
void f_papel(DataStore &hoja, const DataStore &lista, const str_papel &cabecera);

/// Prints a list on the printer of listings, as it is or as `f_hoja` puts it on paper. 1, 0 for an empty one or one that the user stopped,
/// or -1: he is told then.
long f_imprimir_lista(const DataStore &lista, const QString &nombre, const std::function<void(DataStore &hoja)> &f_hoja = {});
