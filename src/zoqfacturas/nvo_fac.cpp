#include "zoqfacturas/nvo_fac.h"
#include "sql/connection.h"

Decimal nvo_fac::f_dame_deuda(const ShopKey &cliente, const ShopKey &salvo) {
    return sqlca.value("SELECT SUM(fracab_importe - fracab_entregado) FROM fra_cab WHERE NOT (fracab_pk = ? AND fracab_alm = ?) "
                       "AND (fracab_pk, fracab_alm) IN (SELECT fracab_pk, fracab_alm FROM ventas_cab WHERE cli_pk = ? AND cli_alm = ?)",
                       salvo.pk, salvo.alm, cliente.pk, cliente.alm).number().orZero();
}
