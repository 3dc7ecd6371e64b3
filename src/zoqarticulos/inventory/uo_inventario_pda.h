#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// Part of windows that read hand-held terminals: as they open, it asks about counts that are still waiting. Leaving that question closes
/// the window with the answer "0".
class uo_inventario_pda : public uo_contenedor {
public:
    uo_inventario_pda(Container &donde, const Face &face = {});
    DataStore ds_inventario {"dw_inventario_pda"};               ///< the waiting counts
    Event<void()> ue_open {*this};                               // no counts are waiting
};
