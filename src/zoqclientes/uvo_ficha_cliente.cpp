#include "zoqclientes/uvo_ficha_cliente.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"

uvo_ficha_cliente::uvo_ficha_cliente(Container &donde, const Face &face)
    : uvo_dw_padre(donde, {.at = {.width = 3080, .height = 1430}, .border = Border::None, .layout = "dw_fichacliente"}, {.ib_enter_as_tab = true, .ib_ordenable = false}) {
    change(face);
    if (!notOff(120)) for (const char *campo : {"forma_t", "termino_t", "forpa_pk", "pag_term_pk"}) set(QString(campo) + ".visible", 0);
    itemchanged = [this](long fila, const QString &campo, const QString &escrito) {
        if (campo != "cli_cp") return;
        Value poblacion = "", provincia = item(fila, "prov_pk"), distrito;       // a new postcode: the old town no longer fits
        (void) sqlca.select("SELECT cp_municipio, prov_pk, cp_distrito FROM cp WHERE cp_pk = ?", toLong(escrito)).into(poblacion, provincia, distrito);
        row(fila).set("cli_poblacion", poblacion).set("prov_pk", provincia).set("cp_distrito", distrito);
    };
}
