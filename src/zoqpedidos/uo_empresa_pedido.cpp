/*
 * Loads the login's companies and selects pl_emp_pk, adding it from the empresa table if the list
 * lacks it; for an unknown key, a sole entry is selected.
 */
#include "zoqpedidos/uo_empresa_pedido.h"
#include "sql/connection.h"
#include "zoqlogin/nvo_login.h"

void uo_empresa_pedido::f_empresa(long pl_emp_pk) {
    f_init(nvologin->f_sus_empresas());
    if (f_find_item(pl_emp_pk)) return;
    if (const Value nombre = sqlca.value("SELECT emp_desc FROM empresa WHERE emp_pk = ?", pl_emp_pk); !nombre.isNull()) {
        ids.row(ids.insertRow()).set("emp_pk", pl_emp_pk).set("emp_desc", nombre);
        addItem(nombre.text());
        f_find_item(pl_emp_pk);
    } else if (totalItems() == 1) {
        f_select_row(1);
    }
}
