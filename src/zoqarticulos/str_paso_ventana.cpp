#include "zoqarticulos/str_paso_ventana.h"
#include "zoqkernel/session.h"

long f_fila(DataStore &lista, const str_paso_ventana &articulo, QAnyStringView almacen) {
    if (!articulo) return 0;
    const QString columna = lista.layout().fieldNumber("art_pk") < 0 ? "articulos_art_pk" : "art_pk";
    long en_otro_almacen = 0;
    for (const Row linea : lista) {
        if (linea[columna] != articulo.pk) continue;
        if (articulo.de_talla && (linea["tipta_pk"].toLong() != articulo.tipta_pk || linea["color_pk"].toLong() != articulo.color_pk))
            continue;
        if (almacen.isEmpty() || linea[almacen] == gi_almacen) return linea.number();
        if (!en_otro_almacen) en_otro_almacen = linea.number();
    }
    return en_otro_almacen;
}
