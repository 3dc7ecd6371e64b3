/*
 * Rereads lists without losing what the user has entered or chosen: typed cells are carried across
 * the read by key, and drop-downs are found by walking nested containers.
 */
#include "zoqkernel/lists/releer.h"
#include "windows/datawindow.h"
#include "zoqkernel/lists/uvo_dropdown.h"

void releer(DataStore &lista, const char *clave, std::initializer_list<const char *> columnas, const std::function<void()> &leer) {
    struct Tecleado { Value de; const char *columna; Value valor; };
    QList<Tecleado> tecleados;
    // Has to come first: it moves text still being edited into its cell, where changed() can see
    // it.
    lista.acceptText();
    for (const Row fila : lista)
        for (const char *columna : columnas)
            if (lista.changed(fila.number(), columna)) tecleados << Tecleado {fila[clave], columna, fila[columna]};
    leer();
    for (const Tecleado &tecleado : tecleados)
        for (Row fila : lista) if (fila[clave] == tecleado.de) fila.set(tecleado.columna, tecleado.valor);
}

bool releerDesplegables(Container &donde) {
    // all_of stops at the first false, so controls after a failed one aren't reread.
    return std::ranges::all_of(donde.controls, [](Control *control) {
        if (auto *lista = dynamic_cast<uvo_dropdown *>(control)) return lista->f_releer();
        if (auto *filas = dynamic_cast<DataWindow *>(control)) return filas->rereadLists();
        auto *dentro = dynamic_cast<Container *>(control);
        return !dentro || releerDesplegables(*dentro);
    });
}
