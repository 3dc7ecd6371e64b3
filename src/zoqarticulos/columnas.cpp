/*
 * Sets columns whose setting is off to width 0 and shares out what they had among the name
 * columns. Width 0 stands for a column that is absent as well as for a hidden one, so neither
 * gives or gets room.
 */
#include "zoqarticulos/columnas.h"
#include "zoqkernel/nvo_descriptor.h"

void f_columnas(DataStore &lista) {
    const auto ancho = [&](const QString &columna) {
        return lista.layout().objectNumber(columna) < 0 ? 0 : lista.get(columna + ".width").toLong();
    };
    const std::pair<const char *, Descriptor> columnas[] = {{"almacen", VARIOS_ALMACENES}, {"modificado", VARIOS_ALMACENES},
                                                            {"temporada", TEMPORADAS}, {"tipta_desc", TALLAS}, {"color", TALLAS}};
    long libre = 0;
    for (const auto &[columna, ajuste] : columnas) {
        if (on(ajuste) || ancho(columna) == 0) continue;
        libre += ancho(columna);
        lista.set(QString(columna) + ".width", 0);
    }
    QStringList nombres {"familia", "temporada", "articulo"};    // names share the room that is left
    // Has to come after the loop above: a season column hidden there has width 0 by now and gets
    // no share.
    nombres.removeIf([&](const QString &nombre) { return ancho(nombre) == 0; });
    // If 300 and 150 became free and two names remain, each grows by 225. The division drops a
    // remainder.
    for (const QString &nombre : nombres) lista.set(nombre + ".width", ancho(nombre) + libre / nombres.size());
}
