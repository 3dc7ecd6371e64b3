#pragma once
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// What stands at the head of the shop's papers (settings 133 to 138).
class nvo_datos : public nvo_raiz {
public:
    nvo_datos() { init(); }
    void init();                                 ///< reads them anew
    void f_guardar(const QString &ps_nombre, const QString &ps_telf, const QString &ps_fax, const QString &ps_cif, const QString &ps_dir,
                   const QString &ps_poblacion);                 ///< all in one, as setting 17
    /// Remembers the town of a postcode that nobody has typed yet. 1 when it was new, 0 when it is known, -1 when it could not be stored.
    long f_incluir_codigo_postal(long pl_cp, const QString &ps_poblacion, long pl_provincia);

    QString is_nombre, is_telf, is_fax, is_cif, is_dir, is_poblacion;
};
extern Service<nvo_datos> datos;
