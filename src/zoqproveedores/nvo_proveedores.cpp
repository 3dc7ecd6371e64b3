/*
 * Answers 0 unless exactly one supplier has pro_central_sn = 1.
 */
#include "zoqproveedores/nvo_proveedores.h"
#include "sql/connection.h"

long nvo_proveedores::f_dame_central_compras() {
    return long(sqlca.value("SELECT if(count(*) = 1, min(pro_pk), 0) FROM proveedores WHERE pro_central_sn = 1").toLong());
}
