/*
 * The default size comes first, so that `face` can replace it.
 */
#include "zoqkernel/windows/uo_contenedor.h"

uo_contenedor::uo_contenedor(Container &donde, const Face &face) : Panel(donde, {.at = {.width = 1957, .height = 1496}}) { change(face); }
