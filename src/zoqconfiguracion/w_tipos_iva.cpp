#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The VAT types with their accounts. Families, articles and sales keep copies of the rates, so that changes here touch none of them.
class w_tipos_iva : public w_mantenimiento_simple {
public:
    w_tipos_iva() {
        change({.width = 3429, .height = 1692, .title = "Mantenimiento de Tipos de IVA", .tag = "I:11166#"});
        dw_1.change({.at = {.width = 3323}, .layout = "dw_tipos_iva"});
        cb_insertar.change({.at = {302, 1432}});
        cb_eliminar.change({.at = {1093, 1432}});
        cb_guardar.change({.at = {1883, 1432}});
        pb_1.change({.at = {2825, 1432}});
    }
};

static const Opens<w_tipos_iva> opens {"w_tipos_iva"};
