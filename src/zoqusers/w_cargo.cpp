/*
 * Maintains the list of jobs on top of the general maintenance window, adding its texts and one
 * check on the names.
 */
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"

/// The jobs in the shop. None is deleted: users have them.
class w_cargo : public w_mantenimiento_simple {
public:
    w_cargo() {
        change({.title = "Administrar cargos", .tag = "I:436#"});
        dw_1.change({.layout = "dw_cargos"});
        cb_insertar.change({.at = {.width = 790}, .text = "Nuevo cargo", .tag = "I:438#"});
        cb_eliminar.setVisible(false);
    }
    bool wf_validar_datos() override {
        // find gives the first row whose name is null or blank, and 0 when there is none.
        const long sin_nombre = dw_1.find("isnull(car_desc) or trim(car_desc) = ''");
        if (!sin_nombre) return true;
        showNotSaved({481, "Escriba el nombre del cargo."});
        dw_1.scrollToRow(sin_nombre);
        return false;
    }
};

static const Opens<w_cargo> opens {"w_cargo"};
