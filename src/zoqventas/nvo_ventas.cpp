#include "zoqventas/nvo_ventas.h"
#include "sql/connection.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/nvo_time.h"

Service<nvo_ventas> venta;

bool nvo_ventas::f_venta_apartada() {
    const QDate limite = nvotime->f_today().addDays(-toLong(kernel->f_get_descriptor(38)));
    return !sqlca.value("SELECT 1 FROM ventas_cab WHERE tipov_pk = 4 AND venca_fecha <= ? LIMIT 1", limite).isNull();
}
