#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

class DataStore;
class DataWindow;

/// Prints on the current printer. Copies, orientation (1 landscape, 2 portrait) and colour (1 colour, 2 monochrome) stay with what was
/// printed; "" leaves them as they are there.
class nvo_impresion : public nvo_raiz {
public:
    /// 1, -1 when it couldn't be printed, or -2 without rows: nothing has changed then.
    long f_imprime_dw(DataWindow &pdw_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color);
    long f_imprime_ds(DataStore &pds_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color);
};
