/*
 * Keeps the code in the box, the article in istr and the description beside them in step. A typed
 * or scanned code is looked up in `changed`, while an article from the search arrives complete
 * through f_mostrar. ue_clicked is posted after the user's input, not after init, f_mostrar or
 * reset.
 */
#include "zoqarticulos/uo_buscaarticulo.h"
#include "windows/window.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

uo_buscaarticulo::uo_buscaarticulo(Container &donde, const Face &face, const Where &que)
    : uo_contenedor(donde, {.at = {.width = 1952, .height = 100}}), filtro(que) {
    change(face);
    st_1.change({.align = face.align});
    sle_codigo.changed = [this] {
        const QString codigo = sle_codigo.text();
        // Otherwise it was chosen in the search, maybe in a certain size
        if (istr.referencia != codigo) istr = gnvo_articulos->f_codigo(codigo, filtro);
        f_describir();
    };
    sle_codigo.modified = [this] {
        if (sle_codigo.hasFocus()) sle_codigo.selectAll();       // the next scan replaces the code
        ue_clicked.post();
    };
    sle_codigo.keyDown = [this](Key tecla, Modifiers) {
        if (tecla != Key::F9) return 0;
        // Posted, so that the key is dealt with before the search opens.
        post([this] { f_boton_buscar(); });
        return 1;
    };
    cb_buscar.clicked = [this] { f_boton_buscar(); };
    f_describir();
}

bool uo_buscaarticulo::init(const QString &ps_codigo) {
    // Setting the text runs `changed`, which fills istr before the next line reads it.
    sle_codigo.setText(ps_codigo);
    return istr.pk > 0;
}

Where uo_buscaarticulo::f_filtro(const QString &condicion) const {
    if (istr.pk < 1 && sle_codigo.text().trimmed().isEmpty()) return {};         // one that was searched may have no reference
    // With an unknown code "art_pk = ?" is asked for -1, a key that no article has.
    return Where().add(condicion, istr.pk > 0 ? istr.pk : -1);
}

void uo_buscaarticulo::f_boton_buscar() {
    const Reply elegido = ask(porTallas() ? "w_buscaarticulo2" : "w_buscaarticulo", Where(filtro).add(en_busqueda));
    const auto *articulo = elegido.as<str_paso_ventana>();
    if (!articulo) return;
    f_mostrar(*articulo);
    ue_clicked.post();
}

void uo_buscaarticulo::f_mostrar(const str_paso_ventana &articulo) {
    // istr comes before the text: `changed` compares the two, and in the other order it would look
    // the code up again and lose the size that was chosen.
    istr = articulo;
    sle_codigo.setText(istr.referencia);
    f_describir();
}

void uo_buscaarticulo::f_describir() {
    if (istr.pk < 1)
        return sle_razonsocial.setText(idioma->getitem(sle_codigo.text().isEmpty() ? Mensaje {10590, "Introduzca código o busque con F9"}
                                                       : falta({250, "No se ha encontrado"})));
    QString texto = istr.descripcion;
    if (on(TALLAS))
        texto += "  " + gnvo_articulos->f_get_talla(istr.tipta_pk) + "  " + gnvo_articulos->f_get_color(istr.color_pk);
    sle_razonsocial.setText(texto.trimmed());
}
