/*
 * Looks up customers by their key, which is a number together with a warehouse, and builds the
 * conditions by which lists narrow them down. Constructing the service also makes sure that
 * customer 1 exists for the current warehouse. Only init applies the user's visibility and the
 * active flag; the name and the surcharge are read for whatever key is given.
 */
#include "zoqclientes/nvo_clientes.h"
#include "sql/connection.h"
#include "values/text.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

Service<nvo_clientes> gnvo_clientes;

nvo_clientes::nvo_clientes() {
    if (sqlca.value("SELECT count(*) FROM clientes WHERE cli_pk = 1 AND cli_alm = ?", gi_almacen) == 0)
        sqlca.exec("INSERT INTO clientes (cli_pk, cli_alm, cli_nombre, cli_sexo, pais_pk, prov_pk) VALUES (1, ?, 'CLIENTE TPV', '1', 1, 1)",
                   gi_almacen);
}

Where nvo_clientes::f_visibles() { return nvologin->f_sus_almacenes("clientes.cli_alm"); }

Where nvo_clientes::f_palabras(const QString &ps_texto) {
    Where filtro;
    // Every word adds its own condition on the joined columns, so "ana mora" finds a first name
    // and a surname in different columns. concat_ws passes over NULL, so a missing surname doesn't
    // spoil the match.
    for (const QString &palabra : ps_texto.split(' '))
        filtro.given("concat_ws('\n', cli_nombre, cli_ape1, cli_ape2, cli_obs) LIKE ?", like(palabra));
    return filtro;
}

str_cliente nvo_clientes::init(const QString &ps_codigo) {
    str_cliente cliente;
    if (const ShopKey clave = customerOf(ps_codigo)) {
        QList<Value> valores;
        // nullif turns empty names into NULL, which concat_ws skips: "ANA", "" and "MORA" become
        // "ANA MORA" with a single blank. If the code gives no key or no row is found, cli_pk
        // stays 0 and the result counts as false.
        const QString busca = f_visibles().add("cli_pk = ? AND cli_alm = ? AND cli_activo_sn = 1", clave.pk, clave.alm)
            .in("SELECT cli_pk, cli_alm, concat_ws(' ', nullif(cli_nombre, ''), nullif(cli_ape1, ''), nullif(cli_ape2, '')), cli_recargo,"
                " forpa_pk, pag_term_pk"
                " FROM clientes", valores);
        sqlca.first(busca, valores)
            .into(cliente.cli_pk, cliente.cli_alm, cliente.cli_razonsocial, cliente.cli_recargo, cliente.forma_pago, cliente.termino_pago);
    }
    return cliente;
}

QString nvo_clientes::f_nombre_cliente(const ShopKey &cliente) {
    const Selected datos = sqlca.select("SELECT cli_ape1, cli_ape2, cli_nombre FROM clientes WHERE cli_pk = ? AND cli_alm = ?", cliente.pk,
                                        cliente.alm);
    return datos.status() == SqlDone ? wordcap(fullname(datos[0], datos[1], datos[2])) : QString("");
}

bool nvo_clientes::f_cliente_tiene_recargo(const ShopKey &cliente) {
    return sqlca.value("SELECT cli_recargo FROM clientes WHERE cli_pk = ? AND cli_alm = ?", cliente.pk, cliente.alm) == 1;
}
