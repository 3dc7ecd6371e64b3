/*
 * Keeps the heading of the shop's papers in memory, so that windows can read it without asking for
 * the settings each time; f_guardar() replaces the fields and the stored setting together.
 */
#include "zoqmain/nvo_datos.h"
#include "sql/connection.h"
#include "zoqkernel/nvo_descriptor.h"

Service<nvo_datos> datos;

void nvo_datos::init() {
    is_nombre = kernel->f_get_descriptor(133);
    is_dir = kernel->f_get_descriptor(134);
    is_telf = kernel->f_get_descriptor(135);
    is_fax = kernel->f_get_descriptor(136);
    is_cif = kernel->f_get_descriptor(137);
    is_poblacion = kernel->f_get_descriptor(138);
}

void nvo_datos::f_guardar(const QString &ps_nombre, const QString &ps_telf, const QString &ps_fax, const QString &ps_cif, const QString &ps_dir,
                          const QString &ps_poblacion) {
    is_nombre = ps_nombre;
    is_telf = ps_telf;
    is_fax = ps_fax;
    is_cif = ps_cif;
    is_dir = ps_dir;
    is_poblacion = ps_poblacion;
    // The fields are joined in the order of the parameters: telephone second, address fifth.
    kernel->f_set_descriptor(17, QStringList {is_nombre, is_telf, is_fax, is_cif, is_dir, is_poblacion}.join(','));
}

long nvo_datos::f_incluir_codigo_postal(long pl_cp, const QString &ps_poblacion, long pl_provincia) {
    const SqlStatus known = sqlca.select("SELECT 1 FROM cp WHERE cp_pk = ?", pl_cp).status();
    // Only SqlNone leads to the insert. A lookup that fails also ends here with 0, and nothing is
    // stored.
    if (known != SqlNone) return 0;
    return sqlca.exec("INSERT INTO cp (cp_pk, cp_municipio, prov_pk) VALUES (?, ?, ?)", pl_cp, ps_poblacion, pl_provincia) == SqlDone ? 1 : -1;
}
