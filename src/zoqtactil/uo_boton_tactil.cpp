/*
 * Shows articles as touch buttons, singly or in a row of six related ones. A button reads its
 * article, price and photo when f_init is called, and reads them again if the tariff changes while
 * it holds an article. Its four controls all raise the same ue_clicked, so it makes no difference
 * where the finger lands. The row takes over that event of its buttons and reports the article
 * through ue_articulo.
 */
#include "zoqtactil/uo_boton_tactil.h"
#include "sql/cursor.h"
#include "values/mask.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"

uo_boton_tactil::uo_boton_tactil(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 421, .height = 456}, .visible = false}), foto(on(IMAGEN_EN_BOTON)),
      descripcion(on(NOMBRE_EN_BOTON)), precio(on(PRECIO_EN_BOTON)) {
    change(face);
    constructor = [this] {                       // as large as its window has made it by then
        // The strip below is dropped only when there are names but no prices, as the name then
        // stands above it. At height 456 with both, alto is 376, the photo gets 225 and the name
        // 135.
        const int precio_alto = descripcion && !precio ? 0 : 80, alto = height() - precio_alto,
            foto_alto = descripcion ? alto * 3 / 5 : alto - 16;
        pb_1.change({.at = {0, 0, width(), alto}});
        st_1.change({.at = {0, alto, width(), precio_alto}, .visible = precio_alto > 0});
        p_foto.change({.at = {12, 8, width() - 24, foto_alto}});
        texto.change({.at = {12, 8 + foto_alto, width() - 24, alto - foto_alto - 16}});
    };
    for (Event<void()> *toque : {&p_foto.clicked, &texto.clicked, &pb_1.clicked, &st_1.clicked}) *toque = [this] { ue_clicked(); };
}

void uo_boton_tactil::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    // Keys below 1 hide the button, which is how the row leaves its spare places empty.
    setVisible(pl_art_pk > 0);
    if (pl_art_pk < 1) return;
    QString nombre;
    Decimal pvp;
    sqlca.select("SELECT art_desc, IFNULL((SELECT tari_pvp FROM tarifas"
                 " WHERE tarifas.art_pk = articulos.art_pk AND titar_pk = ? AND tari_pvp > 0 LIMIT 1), art_pvp)"
                 " FROM articulos WHERE art_pk = ?", il_tipo_tarifa, pl_art_pk).into(nombre, pvp);
    nombre = wordcap(nombre);
    const QByteArray imagen = foto ? sqlca.value("SELECT fot_foto FROM fot_foto WHERE art_pk = ?", pl_art_pk).bytes() : QByteArray();
    p_foto.setBytes(imagen);
    p_foto.setVisible(!imagen.isEmpty());
    texto.setText(nombre);
    texto.setVisible(descripcion && !imagen.isEmpty());
    pb_1.setFile("");
    pb_1.setText(imagen.isEmpty() && (descripcion || precio) ? nombre : QString(""));            // never a price of nobody knows what
    st_1.setText(precio ? ::shown(pvp.orZero(), "###,##0.00") + " €" : nombre);
}

void uo_boton_tactil::f_siguiente() {
    // With no article, a later change of tariff doesn't load one over the arrow picture.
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
        // The article is read at the touch, not now. The flag is true for the first touch after
        // f_init and false for later ones.
        boton->ue_clicked = [this, boton] { ue_articulo(boton->il_art_pk, std::exchange(ib_primero, false)); };
    }
}

bool uo_fila_tactil::f_init(long pl_art_pk) {
    QList<long> relacionados;
    // A relation counts from both sides: for article 5, the pairs (5, 9) and (9, 5) both give 9.
    Cursor filas(sqlca, "SELECT DISTINCT art_pk FROM relacion_articulos JOIN articulos ON art_pk = IF(art_pk1 = ?, art_pk2, art_pk1)"
                        " WHERE ? IN (art_pk1, art_pk2) ORDER BY relart_pk LIMIT 6", {pl_art_pk, pl_art_pk});
    while (filas.next()) relacionados << long(filas[0].number);
    int lugar = 0;
    // Past the end of the list value() gives 0, which hides that button.
    for (uo_boton_tactil *boton : botones()) boton->f_init(relacionados.value(lugar++));
    ib_primero = true;
    setVisible(!relacionados.isEmpty());
    return !relacionados.isEmpty();
}
