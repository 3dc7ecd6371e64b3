#include "zoqpedidos/nvo_pedidos.h"
#include "sql/connection.h"

Service<nvo_pedidos> gnvo_pedidos;

long nvo_pedidos::f_pedidospendientes() {
    return sqlca.value("SELECT COUNT(*) FROM pedidos_cab JOIN proveedores USING (pro_pk) "
                       "WHERE estped_pk IN (1, 7) AND pecab_referencia <> 'PEDIDO DE ARTICULOS MANUALES'").toLong();
}
