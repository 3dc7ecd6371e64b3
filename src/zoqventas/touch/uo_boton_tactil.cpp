/*
 * Shows articles as touch buttons, and up to six related ones as a row of them. Both a single
 * button and a row go through the static f_repartir, which looks up all articles at once and hands
 * each button its own. A key of 0 marks a button without an article. Touches travel outwards
 * through callbacks: from a button's parts to its ue_clicked, and in a row on to ue_articulo.
 */
#include "zoqventas/touch/uo_boton_tactil.h"
#include "sql/cursor.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"

uo_boton_tactil::uo_boton_tactil(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 421, .height = 456}, .visible = false}), foto(on(IMAGEN_EN_BOTON)),
      descripcion(on(NOMBRE_EN_BOTON)), precio(on(PRECIO_EN_BOTON)) {
    change(face);
    constructor = [this] {                       // by then its window has given it its size
        // The strip below goes only where the name is shown without a price. With both, a height
        // of 456 leaves 376 above it: the photo takes 225, the name 135.
        const int precio_alto = descripcion && !precio ? 0 : 80;
        const int alto = height() - precio_alto;
        const int foto_alto = descripcion ? alto * 3 / 5 : alto - 16;
        pb_1.change({.at = {0, 0, width(), alto}});
        st_1.change({.at = {0, alto, width(), precio_alto}, .visible = precio_alto > 0});
        p_foto.change({.at = {12, 8, width() - 24, foto_alto}});
        texto.change({.at = {12, 8 + foto_alto, width() - 24, alto - foto_alto - 16}});
    };
    for (Event<void()> *toque : {&p_foto.clicked, &texto.clicked, &pb_1.clicked, &st_1.clicked}) *toque = [this] { ue_clicked(); };
}

void uo_boton_tactil::f_init(long pl_art_pk) { f_repartir({this}, {pl_art_pk}, il_tipo_tarifa); }

void uo_boton_tactil::f_repartir(const std::vector<uo_boton_tactil *> &botones, const QList<long> &articulos, long pl_tipo_tarifa) {
    if (botones.empty()) return;
    // The first button's setting decides for all whether photos are read.
    const auto hallados = nvotactil->f_articulos(articulos, pl_tipo_tarifa, botones.front()->foto);
    for (size_t n = 0; n < botones.size(); ++n) {
        uo_boton_tactil &boton = *botones[n];
        // Articles are matched to buttons by position, so the list needs at least one entry per
        // button.
        const auto hallado = hallados.find(articulos[qsizetype(n)]);
        boton.il_tipo_tarifa = pl_tipo_tarifa;
        boton.il_art_pk = hallado == hallados.end() ? 0 : hallado.key();
        boton.setVisible(boton.il_art_pk > 0);
        if (boton.il_art_pk > 0) boton.f_mostrar(*hallado);
    }
}

void uo_boton_tactil::f_mostrar(const str_articulo_tactil &articulo) {
    const QString nombre = wordcap(articulo.descripcion);
    const bool hay_foto = !articulo.foto.isEmpty();
    p_foto.setBytes(articulo.foto);
    p_foto.setVisible(hay_foto);
    texto.setText(nombre);
    texto.setVisible(descripcion && hay_foto);
    pb_1.setFile("");
    // Without a photo the name moves onto the button's face, even where only prices are wanted. A
    // single & there would mark a shortcut key, hence the doubling.
    const bool con_nombre = !hay_foto && (descripcion || precio);
    pb_1.setText(con_nombre ? QString(nombre).replace('&', "&&") : QString("")); // a price alone would be one of nobody knows what
    st_1.setText(precio ? ::shown(articulo.pvp, "###,##0.00") + " €" : nombre);
}

void uo_boton_tactil::f_siguiente() {
    // With key 0 a change of price list passes this button by; f_mostrar takes the picture off
    // again.
    il_art_pk = 0;
    showAll(false, {&p_foto, &texto});
    pb_1.setText("");
    st_1.setText("");
    pb_1.setFile("recursos\\botontpvsiguiente.gif");
    setVisible(true);
}

void uo_boton_tactil::f_set_tipo_tarifa(long pl_tipo_tarifa) {
    il_tipo_tarifa = pl_tipo_tarifa;
    if (il_art_pk > 0) f_init(il_art_pk);
}

// ---- Related articles

uo_fila_tactil::uo_fila_tactil(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 2574, .height = 456}, .visible = false}) {
    change(face);
    const int ancho = width() / 6;
    int x = 0;
    for (uo_boton_tactil *boton : botones()) {
        boton->move(x++ * ancho, 0);
        boton->resize(ancho - 8, height());
        // The key is read at the touch, not now. Only the first touch after f_init passes true.
        boton->ue_clicked = [this, boton] { ue_articulo(boton->il_art_pk, std::exchange(ib_primero, false)); };
    }
}

bool uo_fila_tactil::f_init(long pl_art_pk) {
    QList<long> relacionados;
    // A relation counts both ways: a pair 5, 9 gives 9 for article 5 and 5 for article 9.
    Cursor filas(sqlca, "SELECT DISTINCT art_pk FROM relacion_articulos JOIN articulos ON art_pk = IF(art_pk1 = ?, art_pk2, art_pk1)"
                        " WHERE ? IN (art_pk1, art_pk2) ORDER BY relart_pk LIMIT 6", {pl_art_pk, pl_art_pk});
    while (filas.next()) relacionados << long(filas[0].number);
    const bool con_relacionados = !relacionados.isEmpty();
    // Fills up with zeros, which hide the buttons left over.
    relacionados.resize(qsizetype(botones().size()));
    uo_boton_tactil::f_repartir(botones(), relacionados, il_tipo_tarifa);
    ib_primero = true;
    setVisible(con_relacionados);
    return con_relacionados;
}

void uo_fila_tactil::f_set_tipo_tarifa(long pl_tipo_tarifa) {
    il_tipo_tarifa = pl_tipo_tarifa;
    for (uo_boton_tactil *boton : botones()) boton->f_set_tipo_tarifa(pl_tipo_tarifa);
}

void uo_fila_tactil::f_tapar(Window &dialogo, uo_boton_tactil uo_fila_tactil::*desde) {
    const Window *venta = opened("w_ventas_tactil");
    if (!venta) return;
    for (Control *control : venta->controls) if (auto *fila = dynamic_cast<uo_fila_tactil *>(control)) dialogo.placeOn(fila->*desde);
}
