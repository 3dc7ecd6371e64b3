#pragma once
#include "zoqgenerainformes/uo_valores.h"

/// Asks for up to ten values, to be filled without gaps, and closes its window. They are written into the ini file and the section with
/// which that window was opened, in a str_parametros_ventana: "ARG" counts them, "ARG1" to "ARG10" are their texts.
class uo_pedir_arg : public uo_valores {
public:
    uo_pedir_arg(Container &donde, const Face &face = {});
private:
    void f_aceptar();
    void f_sin_huecos(int cual);                 ///< refuses to leave a box empty while one behind it is filled
    void f_en_orden(int cual);                   ///< refuses a value while the box before it is empty
};

/// The values that it has written there, for the report that asked for them.
QStringList f_inicia_arg(const QString &p_path, const QString &p_nombre);
