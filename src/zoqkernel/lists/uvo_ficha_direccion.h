#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"

/// A record with an address, in the columns <prefix>_cp, <prefix>_poblacion, cp_distrito, prov_pk and pais_pk. Its province is one of its
/// country, and isn't asked for where that has none. A postcode that is typed brings its town and province there.
class uvo_ficha_direccion : public uvo_dw_padre {
public:
    uvo_ficha_direccion(Container &donde, const Face &face, const QString &prefijo);
    Row f_nuevo();                               ///< begins a customer or supplier, who pays as most do
    void f_incluir_codigo_postal();              ///< remembers a new one, as part of the save
protected:
    void f_pagos();                              ///< hides how it is paid from shops that don't keep that (setting PAGOS_Y_COBROS)
    void rowFocusChanged(long fila) override;
private:
    void f_provincias(const Value &pais);
    void f_codigo_postal(Row ficha, long codigo);
    void f_termino(const Value &termino);
    void f_sin_datos(const char *columna, const char *nombre);   // an entry for "none"
    const QString cp, poblacion;
    const bool de_usuario, de_empresa;
};
