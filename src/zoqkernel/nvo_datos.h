#pragma once
#include "values/value.h"
#include "zoqkernel/nvo_raiz.h"
#include <QString>

/// The heading of the shop's papers (settings TIENDA_NOMBRE to TIENDA_POBLACION).
class nvo_datos : public nvo_raiz {
public:
    QString f_nombre() const;
    QString f_dir() const;
    QString f_telf() const;
    QString f_fax() const;
    QString f_cif() const;
    QString f_poblacion() const;
    void f_guardar(const QString &ps_nombre, const QString &ps_telf, const QString &ps_fax, const QString &ps_cif, const QString &ps_dir,
                   const QString &ps_poblacion);

    /// Remembers the town of a new postcode.
    void f_incluir_codigo_postal(long pl_cp, const QString &ps_poblacion, const Value &pl_provincia);
};
extern Service<nvo_datos> datos;
