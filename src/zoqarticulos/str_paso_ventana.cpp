/*
 * Finds an article's row in a list by one pass from the top, which stops at the first preferred
 * row and otherwise falls back on the first match.
 */
#include "zoqarticulos/str_paso_ventana.h"

long f_fila(DataStore &lista, const str_paso_ventana &articulo, const std::function<bool(const Row &)> &mejor) {
    if (!articulo) return 0;
    // Layouts name the key in two ways; a negative field number means that this one has no plain
    // art_pk.
    const QString columna = lista.layout().fieldNumber("art_pk") < 0 ? "articulos_art_pk" : "art_pk";
    long primera = 0;
    for (const Row linea : lista) {
        if (linea[columna] != articulo.pk) continue;
        if (articulo.de_talla && (linea["tipta_pk"].toLong() != articulo.tipta_pk || linea["color_pk"].toLong() != articulo.color_pk))
            continue;
        if (!mejor || mejor(linea)) return linea.number();
        // Remembered only once, so a later match can't displace the first.
        if (!primera) primera = linea.number();
    }
    return primera;
}
