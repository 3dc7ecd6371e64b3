/*
 * Keeps the heading of the shop's papers as settings and remembers towns by postcode. The heading
 * is read and written through `kernel` at each call, so this service holds no copy that could grow
 * old; postcodes go straight to table `cp` on sqlca.
 */
#include "zoqkernel/nvo_datos.h"
#include "sql/connection.h"
#include "zoqkernel/nvo_descriptor.h"

Service<nvo_datos> datos;

QString nvo_datos::f_nombre() const { return kernel->f_get_descriptor(TIENDA_NOMBRE); }
QString nvo_datos::f_dir() const { return kernel->f_get_descriptor(TIENDA_CALLE); }
QString nvo_datos::f_telf() const { return kernel->f_get_descriptor(TIENDA_TELEFONO); }
QString nvo_datos::f_fax() const { return kernel->f_get_descriptor(TIENDA_FAX); }
QString nvo_datos::f_cif() const { return kernel->f_get_descriptor(TIENDA_CIF); }
QString nvo_datos::f_poblacion() const { return kernel->f_get_descriptor(TIENDA_POBLACION); }

void nvo_datos::f_guardar(const QString &ps_nombre, const QString &ps_telf, const QString &ps_fax, const QString &ps_cif,
                          const QString &ps_dir, const QString &ps_poblacion) {
    // Each text is paired with its setting here, because the parameters follow another order than
    // the getters: the address comes fifth.
    const std::pair<Descriptor, QString> textos[] = {{TIENDA_NOMBRE, ps_nombre}, {TIENDA_TELEFONO, ps_telf}, {TIENDA_FAX, ps_fax},
                                                     {TIENDA_CIF, ps_cif}, {TIENDA_CALLE, ps_dir}, {TIENDA_POBLACION, ps_poblacion}};
    for (const auto &[ajuste, texto] : textos) kernel->f_set_descriptor(ajuste, texto);
}

// For a postcode that is stored already the statement assigns cp_pk to itself, so the row keeps
// its first town and province.
void nvo_datos::f_incluir_codigo_postal(long pl_cp, const QString &ps_poblacion, const Value &pl_provincia) {
    // Another till may store the same postcode now: that must not fail, and undo the customer with whom it is saved.
    sqlca.exec("INSERT INTO cp (cp_pk, cp_municipio, prov_pk) VALUES (?, ?, ?) ON DUPLICATE KEY UPDATE cp_pk = cp_pk", pl_cp, ps_poblacion,
               pl_provincia);
}
