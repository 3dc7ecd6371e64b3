/*
 * Takes the data of a new customer, stores them and answers with his code. The form starts with a
 * row that open fills with defaults; f_guardar checks the name, fetches a key and writes the row.
 * The flag ib_cambios links this with closing: edits set it, a successful save clears it, and
 * closequery asks while it is set.
 */
#include "zoqclientes/w_nuevocliente.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"
#include "zoqkernel/shopkey.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_nuevocliente> opens {"w_nuevocliente"};

w_nuevocliente::w_nuevocliente() {
    change({.width = 3130, .height = 1830, .title = "Alta de un nuevo cliente", .tag = "I:10812#", .kind = Kind::Response});
    dw_ficha.editchanged = [this] { ib_cambios = true; };
    dw_ficha.itemchanged += [this] { ib_cambios = true; };
    pb_guardar.clicked = [this] { f_guardar(); };
    pb_salir.clicked = [this] { leave(); };
}

bool w_nuevocliente::closequery() {
    return !ib_cambios || confirmed({95, "Los datos que no haya guardado se perderán. ¿Desea continuar?"});
}

void w_nuevocliente::open() {
    w_raiz::open();
    Row cliente = dw_ficha.f_nuevo();
    cliente.set("clientes_tcli_pk", 1);
    cliente.set("prov_pk", sqlca.value("SELECT prov_pk FROM empresa JOIN dp_dirpostal USING (dp_pk) JOIN provincia USING (prov_pk, pais_pk)"
                                       " WHERE pais_pk = 1 ORDER BY emp_pk LIMIT 1"));           // most customers live where the shop is
    // A tab sequence of 0 keeps the user out of the column, so without this right the kind stays
    // at the 1 set above.
    if (!nvologin->f_grant(gv_key, "clie_clien")) dw_ficha.set("clientes_tcli_pk.tabsequence", 0);
}

void w_nuevocliente::f_guardar() {
    if (!dw_ficha.acceptText()) return;
    Row cliente = dw_ficha.row(1);
    if (cliente["clientes_cli_nombre"].text().trimmed().isEmpty()) return showNotSaved({476, "Escriba el nombre del cliente."});
    const ShopKey clave {indices->f_get_pk("clientes"), gi_almacen};
    // A negative number means that no key was obtained, and nothing is written.
    if (clave.pk < 0) return showNotSaved({480, "Se ha producido un error al grabar. Inténtelo de nuevo."});
    cliente.set("clientes_cli_pk", clave.pk).set("cli_alm", clave.alm);
    if (!dw_ficha.update()) return showNotSaved({480, "Se ha producido un error al grabar. Inténtelo de nuevo."});
    // Cleared before leaving, or closequery would ask about data that are already stored.
    ib_cambios = false;
    leave(customerCode(clave));
}
