#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The VAT types with their accounts. Families, articles and sales keep copies of the rates, so that changes here touch none of them.
class w_tipos_iva : public w_mantenimiento_simple {
public:
    w_tipos_iva() {
        change({.width = 3500, .title = "Mantenimiento de Tipos de IVA", .tag = "I:11166#"});
        dw_1.change({.at = {.width = 3400}, .layout = "dw_tipos_iva"});
    }
};

static const Opens<w_tipos_iva> opens {"w_tipos_iva"};
