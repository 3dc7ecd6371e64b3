#pragma once
#include "datawindow/datastore.h"

/// What w_preview shows and prints. The store is already filled, and stays the caller's.
struct str_preview_impresion {
    DataStore *pdw_datawindow = nullptr;
    long pl_copias = 1;
    long pl_orientacion = 0;                     ///< 0 the printer's, 1 landscape, 2 portrait
    long pl_color = 0;                           ///< 0 the printer's, 1 colour, 2 monochrome
};
