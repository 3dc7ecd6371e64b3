#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"

/// A form with an address, in the columns <prefix>_cp, <prefix>_poblacion, cp_distrito, prov_pk and pais_pk. It offers the provinces of the
/// country, and asks for none where that has none. A postcode that is typed brings its town and province.
class uvo_ficha_direccion : public uvo_dw_padre {
public:
    uvo_ficha_direccion(Container &donde, const Face &face, const QString &prefijo);
    Row f_nuevo();                               ///< a new customer or supplier, with the usual way of paying
    void f_incluir_codigo_postal();              ///< remembers an unknown postcode, as part of the save
protected:
    void f_pagos();                              ///< hides payment terms in shops that don't keep them (setting PAGOS_Y_COBROS)
    void rowFocusChanged(long fila) override;
private:
    void f_provincias(const Value &pais);
    void f_codigo_postal(Row ficha, long codigo);
    void f_termino(const Value &termino);
    void f_sin_datos(const char *columna, const char *nombre);   // adds an entry "[Sin Datos]" to a drop-down
    const QString cp, poblacion;
    const bool de_usuario, de_empresa;
};
