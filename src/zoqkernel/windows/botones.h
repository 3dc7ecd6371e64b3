/*
 * Offers the buttons that windows share as ready types. Each type is Boton with one face from
 * `botones` as its template argument; a window creates it with its container and a Face of its
 * own. A further button needs an entry there and a `using` below.
 */
#pragma once
#include "windows/controls.h"

/// A button as most windows have it; they only say where it lies and what is different there.
template <const Face &usual> class Boton : public PictureButton {
public:
    // The usual face is built first and the window's own applied afterwards, so that what the
    // window states prevails.
    Boton(Container &ventana, const Face &face) : PictureButton(ventana, usual) { change(face); }
};

namespace botones {
// Template arguments by reference need objects with static storage, and `inline` makes each the
// same object, and so each Boton the same type, in all files. Designators must follow the order of
// Face's members. Cancelar and Salir both carry isCancel, so a window with both has two such
// buttons.
inline constexpr Face
    aceptar         {.text = "&Aceptar", .tag = "I:10118#", .isDefault = true, .picture = "recursos\\aceptar.gif"},
    cancelar        {.text = "&Cancelar", .tag = "I:10119#", .isCancel = true, .picture = "recursos\\cancelar.gif"},
    salir           {.text = "&Salir", .tag = "I:10203#", .isCancel = true, .picture = "recursos\\salir2.gif"},
    buscar          {.text = "&Buscar", .tag = "I:10353#", .picture = "recursos\\buscar.gif"},
    limpiar         {.text = "&Limpiar", .tag = "I:10354#", .picture = "recursos\\borrar2.gif"},
    guardar         {.text = "&Guardar", .tag = "I:10202#", .picture = "recursos\\guardar.gif"},
    imprimir        {.text = "&Imprimir", .tag = "I:10490#", .once = true, .picture = "recursos\\print.gif"},
    // For fingers
    aceptar_tactil  {.text = "&Aceptar", .tag = "I:10118#", .isDefault = true, .picture = "recursos\\aceptar_tactil.gif"},
    cancelar_tactil {.text = "&Cancelar", .tag = "I:10119#", .isCancel = true, .picture = "recursos\\cancelar_tactil.gif"};
}

using Aceptar = Boton<botones::aceptar>;
using Cancelar = Boton<botones::cancelar>;
using Salir = Boton<botones::salir>;
using Buscar = Boton<botones::buscar>;
using Limpiar = Boton<botones::limpiar>;
using Guardar = Boton<botones::guardar>;
using Imprimir = Boton<botones::imprimir>;
using Aceptar_tactil = Boton<botones::aceptar_tactil>;
using Cancelar_tactil = Boton<botones::cancelar_tactil>;
