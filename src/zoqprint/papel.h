#pragma once
#include "datawindow/datastore.h"

/// What stands over a list on paper. Days that are "" are left out.
struct str_papel { QString titulo, almacen = "", desde = "", hasta = ""; };

/// A list as it stands on the screen, on sheets for print(), with the shop's name and address. It is the report "dw_1" there.
void f_papel(DataStore &hoja, const DataStore &lista, const str_papel &cabecera);
