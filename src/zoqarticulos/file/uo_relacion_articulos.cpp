/*
 * Keeps the list of articles related to one article. Adding and removing write to the database at
 * once, and both pass their result to f_mostrar(), which reads the list again so that it shows
 * what is stored.
 */
#include "zoqarticulos/file/uo_relacion_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_indices.h"

uo_relacion_articulos::uo_relacion_articulos(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    pb_2.clicked = [this] { f_insertar(); };
    pb_1.clicked = [this] { f_borrar(); };
}

void uo_relacion_articulos::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    dw_1.retrieve({il_art_pk});
}

// Tells the user if the write failed and retrieves in either case. Gives 1 when it was saved and
// -1 when not.
long uo_relacion_articulos::f_mostrar(bool guardado) {
    if (!guardado) showUnsaved();
    f_init(il_art_pk);
    return guardado ? 1 : -1;
}

long uo_relacion_articulos::f_insertar() {
    if (il_art_pk < 1) return 0;
    // Which search window opens depends on whether stock lies in size rows.
    const Reply elegido = ask(porTallas() ? "w_buscaarticulo2" : "w_buscaarticulo");
    const auto *articulo = elegido.as<str_paso_ventana>();
    // Ends when nothing was chosen, and keeps an article from being related to itself.
    if (!articulo || articulo->pk == il_art_pk) return 0;
    const QString fila = QString("art_pk = %1").arg(articulo->pk);
    if (!dw_1.find(fila)) {
        const long clave = indices->f_get_pk("relacion_articulos");
        // Without a key above 0 the insert isn't tried, and it counts as not saved.
        f_mostrar(clave > 0 && sqlca.exec("INSERT INTO relacion_articulos (relart_pk, art_pk1, art_pk2) VALUES (?, ?, ?)", clave,
                                          articulo->pk, il_art_pk) == SqlDone);
    }
    // Searched again, since the list may have been retrieved since the first search. An article
    // that was already there is just selected.
    dw_1.f_select_row(dw_1.find(fila));
    return 1;
}

long uo_relacion_articulos::f_borrar() {
    const Row elegido = dw_1.row(dw_1.nextSelected(0));
    // Gives 0 when no row is selected, otherwise the result of f_mostrar().
    return elegido.number() > 0
        ? f_mostrar(sqlca.exec("DELETE FROM relacion_articulos WHERE relart_pk = ?", elegido["relart_pk"]) == SqlDone) : 0;
}
