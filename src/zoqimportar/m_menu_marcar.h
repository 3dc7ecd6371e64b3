/*
 * Declares the entries of a menu for ticking rows, with their captions and translation tags; what
 * a click does is not set here.
 */
#pragma once
#include "windows/menu.h"

/// Ticks many rows of a list at once.
struct m_menu_marcar : Menu {
    MenuItem m_marcarlosnoexportados  {*this, "m_marcarlosnoexportados", {.text = "Marcar los NO EXPORTADOS", .tag = "I:10955#"}};
    MenuItem m_marcartodos            {*this, "m_marcartodos", {.text = "Marcar TODOS", .tag = "I:10426#"}};
    // The name in the string has an accent that the member lacks, so the two are not
    // interchangeable.
    MenuItem m_marcarseleccioninversa {*this, "m_marcarseleccióninversa", {.text = "Marcar selección INVERSA", .tag = "I:10956#"}};
    MenuItem m_linea                  {*this, "m_-", {.text = "-"}};
    MenuItem m_desmarcartodos         {*this, "m_desmarcartodos", {.text = "Desmarcar TODOS", .tag = "I:10957#"}};
};
