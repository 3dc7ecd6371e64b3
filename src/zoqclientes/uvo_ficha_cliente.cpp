#include "zoqclientes/uvo_ficha_cliente.h"
#include "zoqkernel/nvo_descriptor.h"

uvo_ficha_cliente::uvo_ficha_cliente(Container &donde, const Face &face)
    : uvo_ficha_direccion(donde, {.at = {.width = 3080, .height = 1430}, .layout = "dw_fichacliente"}, "cli") {
    change(face);
    if (!notOff(120)) for (const char *campo : {"forma_t", "termino_t", "forpa_pk", "pag_term_pk"}) set(QString(campo) + ".visible", 0);
}
