#include "windows/dialogs.h"
#include "zoqarticulos/nvo_tarifa.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/windows/w_mantenimiento_simple.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

/// The price lists of the shop. What articles cost in them is kept with each article.
class w_mantenimiento_tarifas : public w_mantenimiento_simple {
public:
    w_mantenimiento_tarifas() {
        change({.title = "Mantenimiento de Tarifas", .tag = "I:11255#"});
        dw_1.change({.layout = "dw_tipo_tarifa"});
    }
    long wf_borrar() override {                  // deletes a list with its prices, at once
        const Value tarifa = dw_1.current()["titar_pk"];
        if (tarifa.isNull()) return w_mantenimiento_simple::wf_borrar();         // no list is chosen, or one that isn't stored yet
        if (message(idioma->getitem({10076, "Atención"}),
                    idioma->getitem({11409, "Se va a eliminar este tipo de tarifa y todos sus precios."}) + '\n'
                    + idioma->getitem({11410, "¿Desea continuar?"}), Icon::Question, Buttons::YesNo) != 1) return 0;
        dw_1.deleteRow(dw_1.currentRow());
        if (!saveList(dw_1, {}, [&] { nvo_tarifa().f_borra_tarifa(tarifa.toLong()); })) return -1;
        showNotice({11411, "El tipo de tarifa se ha eliminado."});
        return 1;
    }
};

const Opens<w_mantenimiento_tarifas> opens {"w_mantenimiento_tarifas"};

}
