#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

class DataStore;
class DataWindow;

/// Prints a list on the current printer as its user has chosen. Copies, orientation (1 landscape, 2 portrait) and colour (1 colour, 2
/// monochrome) are set in the layout and stay there; "" leaves them as they are.
class nvo_impresion : public nvo_raiz {
public:
    /// 1 when it was printed, -1 when that failed, -2 without rows: nothing has changed then.
    long f_imprime_dw(DataWindow &pdw_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color);
    long f_imprime_ds(DataStore &pds_datos, const QString &ps_copias, const QString &ps_orientacion, const QString &ps_color);
};
