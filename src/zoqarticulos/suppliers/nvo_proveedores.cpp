/*
 * Answers questions about suppliers straight from the database, and fills in default column
 * mappings for the suppliers that have none.
 */
#include "zoqarticulos/suppliers/nvo_proveedores.h"
#include "zoqkernel/nvo_indices.h"
#include "zoqkernel/session.h"

long nvo_proveedores::f_dame_central_compras() {
    // With two suppliers marked as central the answer is 0, just as with none, so no arbitrary one
    // is picked.
    return sqlca.value("SELECT if(count(*) = 1, min(pro_pk), 0) FROM proveedores WHERE pro_central_sn = 1").toLong();
}

long nvo_proveedores::f_tras_intercambio(long pl_pro_pk) {
    return gb_tpv_central || pl_pro_pk < 1 ? pl_pro_pk : f_dame_central_compras();
}

void nvo_proveedores::f_equivalencias() {
    constexpr int CAMPOS = 4;
    const QString sin_ellas = "FROM proveedores WHERE NOT EXISTS (SELECT * FROM equivalencias"
                              " WHERE equivalencias.pro_pk = proveedores.pro_pk)";
    const long cuantos = sqlca.value("SELECT count(*) " + sin_ellas).toLong();
    // Reserves the whole block of keys first: 2 suppliers need 8, and if the block begins at 100
    // they get 100 to 107. Nothing to do and a failed reservation both give a negative number.
    const long primera = cuantos ? indices->f_get_pk("equivalencias", cuantos * CAMPOS) : -1;
    if (primera < 0) return;
    // The LIMIT keeps the insert within the reserved keys, even if another supplier has appeared
    // since the count.
    sqlca.exec("INSERT INTO equivalencias (equi_pk, pro_pk, equi_campo, equi_equi)"
               " SELECT ? + row_number() OVER (ORDER BY pro_pk, campo) - 1, pro_pk, campo, columna FROM (SELECT pro_pk " + sin_ellas
               + ") AS nuevos,"
               " (SELECT '1' AS campo, '1' AS columna UNION SELECT '2', '3' UNION SELECT '3', '4' UNION SELECT '4', '2') AS usuales"
               " ORDER BY pro_pk, campo LIMIT ?", primera, cuantos * CAMPOS);
}
