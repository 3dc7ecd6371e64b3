/*
 * Prints its list through f_imprimir_lista, which calls back for a sheet that f_papel fills in the
 * paper layout, under the same title that names the print.
 */
#include "zoqprint/uo_listado.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqprint/papel.h"

uo_listado::uo_listado(Container &donde, const Face &face, const char *lista, const char *papel, long titulo)
    : uo_contenedor(donde, face), is_papel(papel), il_titulo(titulo) {
    dw_listado.change({.layout = lista});
    pb_imprimir.clicked = [this] { f_imprimir(); };
}

long uo_listado::f_imprimir() {
    const QString titulo = idioma->getitem(il_titulo);
    return f_imprimir_lista(dw_listado, titulo, [&](DataStore &hoja) {
        f_papel(hoja, dw_listado, {.titulo = titulo, .layout = is_papel});
    });
}
