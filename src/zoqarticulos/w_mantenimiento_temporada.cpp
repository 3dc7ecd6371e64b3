#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The seasons to which articles belong.
class w_mantenimiento_temporada : public w_mantenimiento_simple {
public:
    w_mantenimiento_temporada() {
        change({.height = 1712, .title = "Mantenimiento de temporadas", .tag = "I:11167#"});
        dw_1.change({.layout = "dw_mantenimiento_temporadas"});
    }
};

static const Opens<w_mantenimiento_temporada> opens {"w_mantenimiento_temporada"};
