/*
 * Finds an article by code or by key. Typing, the list and f_init all go through buscar, which
 * fills dw_visor and then raises ue_retrieve, even if nothing was found.
 */
#include "zoqarticulos/uo_busca_articulo.h"
#include "zoqlogin/w_seleccion.h"

uo_busca_articulo::uo_busca_articulo(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 2322, .height = 204}}) {
    change(face);
    em_1.keyUp = [this](Key, Modifiers) { buscar(em_1.text()); };
    pb_2.clicked = [this] {
        if (const long elegido = ask("w_seleccion", lb_todos_articulos ? w_seleccion::Articles : w_seleccion::ActiveArticles).number())
            f_init(elegido);
        em_1.setFocus();
    };
}

void uo_busca_articulo::f_init(long pl_pk) {
    buscar("", pl_pk);
    em_1.setText(dw_visor.current()["art_ref"].text());
}

void uo_busca_articulo::buscar(const QString &codigo, long pl_pk) {
    // One argument is blank in each call: typed text comes with key 0, a key with an empty code.
    dw_visor.retrieve({codigo, pl_pk});
    ue_retrieve();
}
