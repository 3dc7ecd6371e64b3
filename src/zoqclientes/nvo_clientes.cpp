#include "zoqclientes/nvo_clientes.h"
#include "sql/connection.h"
#include "values/text.h"

Service<nvo_clientes> gnvo_clientes;

QString nvo_clientes::f_nombre_cliente(const ShopKey &cliente) {
    const Selected datos = sqlca.select("SELECT cli_ape1, cli_ape2, cli_nombre FROM clientes WHERE cli_pk = ? AND cli_alm = ?", cliente.pk, cliente.alm);
    return datos.status() == SqlDone ? wordcap(fullname(datos[0], datos[1], datos[2])) : QString("");
}

bool nvo_clientes::f_cliente_tiene_recargo(const ShopKey &cliente) {
    return sqlca.value("SELECT cli_recargo FROM clientes WHERE cli_pk = ? AND cli_alm = ?", cliente.pk, cliente.alm) == 1;
}
