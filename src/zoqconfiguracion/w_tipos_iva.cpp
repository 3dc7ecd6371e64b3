#include "sql/cursor.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The VAT types with their accounts. Families, articles and sales keep copies of the rates, so that changes here touch none of them: who
/// changes a rate is told which families have to choose it anew.
class w_tipos_iva : public w_mantenimiento_simple {
public:
    w_tipos_iva() {
        change({.width = 3500, .title = "Mantenimiento de Tipos de IVA", .tag = "I:11166#"});
        dw_1.change({.at = {.width = 3400}, .layout = "dw_tipos_iva"});
    }
    bool wf_validar_datos() override {
        for (Row tipo : dw_1)                    // a rate that was emptied is 0: without one nothing can be priced
            for (const char *tasa : {"iva_valor", "iva_recargo"}) if (tipo[tasa].isNull()) tipo.set(tasa, 0);
        f_buscar_familias();
        return true;
    }
    bool wf_guardar() override {
        if (!w_mantenimiento_simple::wf_guardar()) return false;
        if (!familias.isEmpty())
            showNotice({15712, "Estas familias siguen con el IVA de antes. Elija en cada una el nuevo:~n~n%1~n~nPara llevar a contabilidad"
                               " lo que se vendió con el IVA de antes, añada otro tipo con ese IVA y sus cuentas."}, {familias.join(", ")});
        return true;
    }
private:
    void f_buscar_familias() {                   // those with a rate that is being changed
        familias.clear();
        for (const Row tipo : dw_1) {
            const Value iva = dw_1.original(tipo.number(), "iva_valor"), recargo = dw_1.original(tipo.number(), "iva_recargo");
            if (iva.isNull() || (iva == tipo["iva_valor"] && recargo.orZero() == tipo["iva_recargo"].orZero())) continue;
            Cursor con_iva(sqlca, "SELECT famart_desc FROM fam_articulo WHERE famart_iva = round(?, 2) AND famart_recargo <=> round(?, 2)"
                                  " ORDER BY famart_desc", {iva, recargo});
            while (con_iva.next()) familias << con_iva.value(0);
        }
    }
    QStringList familias;
};

static const Opens<w_tipos_iva> opens {"w_tipos_iva"};
