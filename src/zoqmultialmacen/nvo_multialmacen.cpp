#include "zoqmultialmacen/nvo_multialmacen.h"
#include "sql/connection.h"

Service<nvo_multialmacen> reserva;

QString nvo_multialmacen::f_nombre_almacen(long pl_alm_pk) {
    return sqlca.value("SELECT IFNULL(alm_nombre, '--') FROM almacenes WHERE alm_pk = ?", pl_alm_pk);
}
