/*
 * Maintains the list of seasons with the editing and saving of the base class, and adds one rule:
 * a season that articles refer to can't be deleted.
 */
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

/// The seasons to which articles belong.
class w_mantenimiento_temporada : public w_mantenimiento_simple {
public:
    w_mantenimiento_temporada() {
        change({.title = "Mantenimiento de temporadas", .tag = "I:11167#"});
        dw_1.change({.layout = "dw_mantenimiento_temporadas"});
    }
    long wf_borrar() override {
        // The base class deletes only if no article has this key; otherwise the user is told where
        // it is used and -1 reports the refusal.
        if (!inUse("articulos", "tempo_pk", dw_1.current()["tempo_pk"])) return w_mantenimiento_simple::wf_borrar();
        showNotice({11601, "No se puede eliminar porque se está usando en: %1"}, {idioma->getitem({10556, "Artículos"})},
                   {10076, "Atención"});
        return -1;
    }
};

static const Opens<w_mantenimiento_temporada> opens {"w_mantenimiento_temporada"};
