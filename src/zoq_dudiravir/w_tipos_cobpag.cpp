/*
 * Maintains the list of payment methods and guards their deletion. The base window does the
 * editing and the deleting itself; wf_borrar comes before it with a question and a search through
 * the tables that refer to the method.
 */
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

/// The ways in which customers and the shop pay. Once something was paid in a way, it isn't deleted.
class w_tipos_cobpag : public w_mantenimiento_simple {
public:
    w_tipos_cobpag() {
        change({.title = "Mantenimiento Tipos de Pago", .tag = "I:11828#"});
        dw_1.change({.layout = "dw_mant_form_cobro_pago"});
        f_preguntar_al_salir();
    }
    bool wf_validar_datos() override { return f_completa("forpa_desc", 11555); }
    long wf_borrar() override {
        if (dw_1.currentRow() < 1 || !confirmed({11419, "¿Desea eliminar esta forma de pago?"})) return 0;
        // Each table goes with the number of the text that names it to the user; tables that mean
        // the same to the user share one.
        static const struct { const char *tabla; long nombre; } usos[] = {
            {"clientes", 10347}, {"proveedores", 10256}, {"ventas_cab", 10782}, {"ventas_temp", 10782}, {"fra_cab", 20},
            {"frp_factura_proveedor", 20}, {"pedidos_cab", 10},
        };
        for (const auto &uso : usos) {
            // The first table with a match ends the search, so the notice names one place even if
            // there are more.
            if (!inUse(uso.tabla, "forpa_pk", dw_1.current()["forpa_pk"])) continue;
            showNotice({11601, "No se puede eliminar porque se está usando en: %1"}, {idioma->getitem(uso.nombre)}, {10076, "Atención"});
            return -1;
        }
        return w_mantenimiento_simple::wf_borrar();
    }
};

const Opens<w_tipos_cobpag> opens {"w_tipos_cobpag"};

}
