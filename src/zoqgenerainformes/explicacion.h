#pragma once
#include "zoqkernel/mensaje.h"
#include <QString>

struct SqlError;

inline constexpr int SIN_CONEXION = mensaje(12115, "No hay conexión con la base de datos: lo que falta en la pantalla no se ha podido leer."
                                                   " Compruebe la red y vuelva a intentarlo.");

/// Why a question has no answer, in words for somebody who isn't used to writing them, with the name that was meant where one is alike.
/// The server's own text stands below.
QString f_explicar(const SqlError &error);
