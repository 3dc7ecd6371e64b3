#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// A page with all rows of a list, to be sorted and printed.
class uo_listado : public uo_contenedor {
public:
    /// `lista` is the layout on the screen, `papel` that on paper, and the number is that of the text that names both.
    uo_listado(Container &donde, const Face &face, const char *lista, const char *papel, long titulo);
    long f_abrirlo() override { return dw_listado.retrieve(); }  ///< reads the rows anew
    long f_imprimir() override;                  ///< prints the rows as they stand in the list

    uvo_dw_padre dw_listado  {*this, {.at = {14, 24, 4600, 2450}, .tab = 10, .hscroll = true, .vscroll = true},
                              {.il_multiseleccion = Choose::One}};
    Imprimir     pb_imprimir {*this, {.at = {3500, 2524, 500, 128}, .tab = 20}};
private:
    const QString is_papel;
    const long il_titulo;
};
