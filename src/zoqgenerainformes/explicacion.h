#pragma once
#include "zoqkernel/texto_numerado.h"
#include <QString>

struct SqlError;

inline constexpr int SIN_CONEXION = numeroDe(12115, "No hay conexión con la base de datos: lo que falta en la pantalla no se ha podido"
                                                    " leer. Compruebe la red y vuelva a intentarlo.");

/// Says in plain words why a query has no answer, and names the table or field that was probably meant. The server's own text stands below.
QString f_explicar(const SqlError &error);
