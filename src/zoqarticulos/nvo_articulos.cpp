#include "zoqarticulos/nvo_articulos.h"
#include "sql/connection.h"

Service<nvo_articulos> gnvo_articulos;

bool nvo_articulos::f_hay_cambio_precios() {
    return !sqlca.value("SELECT 1 FROM articulos WHERE art_modificado = 1 LIMIT 1").isNull();
}
