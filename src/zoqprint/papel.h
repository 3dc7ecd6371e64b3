#pragma once
#include "datawindow/datastore.h"
#include <functional>

/// The heading of a list on paper. Days that are "" are left out. `layout` names another layout for paper, with columns that the screen
/// doesn't show.
struct str_papel { QString titulo, almacen = "", desde = "", hasta = "", layout = ""; };

/// Puts a list on sheets for print(), with the shop's name and address. It becomes the report "dw_1" of `hoja`.
void f_papel(DataStore &hoja, const DataStore &lista, const str_papel &cabecera);

/// Prints a list on the printer of listings, as it is or as `f_hoja` puts it on paper. 1 when it was printed, 0 when it is empty or the
/// user stopped it, -1 when it failed, which the user is told.
long f_imprimir_lista(const DataStore &lista, const QString &nombre, const std::function<void(DataStore &hoja)> &f_hoja = {});
