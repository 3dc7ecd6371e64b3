#include "zoqcaja/nvo_caja.h"
#include "sql/connection.h"
#include "zoqkernel/session.h"

Service<nvo_caja> gnvo_caja;

long nvo_caja::f_cajaabierta(long &pl_numcaja) {
    long usuario = 0;
    pl_numcaja = 0;
    (void)sqlca.select("SELECT cajac_pk, usu_pk FROM cajas_cab WHERE caja_pk = ? AND cajac_alm = ? AND cajac_horac IS NULL ORDER BY cajac_pk DESC",
                       caja, gi_almacen).into(pl_numcaja, usuario);
    return usuario;
}

QString nvo_caja::f_nombre_caja(long pl_caja) {
    return sqlca.value("SELECT IFNULL(caja_desc, '--') FROM cajas WHERE caja_pk = ?", pl_caja);
}
