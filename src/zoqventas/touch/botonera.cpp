/*
 * Fills the touch window's buttons with families, best sellers and articles, and reprices them
 * when the price list changes. Touching a family leads to f_botonera_articulos, which works out a
 * page of article keys and hands it to f_poner_botones; a key of 0 leaves a place without an
 * article. Paging lives in shared fields: il_familias is the offset of the family row,
 * il_siguiente that of the next article page, and il_boton_siguiente the button that leads there,
 * or -1.
 */
#include "zoqventas/touch/w_ventas_tactil.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqarticulos/nvo_tarifa.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

// The buttons of families and articles.

static QList<long> claves(const QString &consulta, const QList<Value> &valores = {}) {
    QList<long> todas;
    for (Cursor filas(sqlca, consulta, valores); filas.next();) todas << long(filas[0].number);
    return todas;
}

// ---- Families

void w_ventas_tactil::f_botonera_familias() {
    const long cuantas = ds_familias.rowCount();
    const bool caben = cuantas <= Columnas;
    // When the families don't fit, the last button turns the page. With 7 columns and 10 families,
    // pages begin at 0 and 6, and the next step to 12 falls back to 0.
    const long por_pagina = caben ? Columnas : Columnas - 1;
    if (il_familias >= cuantas) il_familias = 0;
    for (long n = 0; n < Columnas; ++n) {
        Mando &boton = *familias[n];
        const long fila = il_familias + n + 1;
        // If all families fit, por_pagina equals Columnas and `n` never reaches it, so no button
        // turns the page.
        const bool sigue = n == por_pagina;
        const bool con_familia = !sigue && fila <= cuantas;
        boton.setVisible(sigue || con_familia);
        // A single & in a button's text would be taken as the mark of a shortcut key.
        boton.setText(con_familia ? wordcap(ds_familias.item(fila, "famart_desc")).replace('&', "&&") : QString(""));
        QString foto = sigue ? QString("recursos\\siguiente.gif") : QString("");
        // The key is padded to five digits: family 42 has its picture in 00042.jpg.
        if (con_familia && on(IMAGEN_EN_BOTON))
            foto = QString("recursos\\familias\\%1.jpg").arg(ds_familias.item(fila, "famart_pk").toLong(), 5, 10, QChar('0'));
        boton.setFile(foto);
    }
    f_marcar_familia();
}

// Paints the whole row again, so that the family chosen before loses its colour, also after a page
// turn.
void w_ventas_tactil::f_marcar_familia() {
    for (long n = 0; n < Columnas; ++n) {
        const long fila = il_familias + n + 1;
        const bool actual = fila <= ds_familias.rowCount() && ds_familias.item(fila, "famart_pk") == il_familia_actual;
        familias[n]->setBackground(actual ? rgb(196, 92, 12) : Azul);
    }
}

void w_ventas_tactil::f_familia(int boton) {
    const long cuantas = ds_familias.rowCount();
    // This must agree with `caben` in f_botonera_familias: with exactly Columnas families the last
    // button is a family like the others.
    if (boton == Columnas - 1 && cuantas > Columnas) {           // the next page
        il_familias += Columnas - 1;
        return f_botonera_familias();
    }
    uo_2.setVisible(false);
    f_botonera_articulos(ds_familias.item(il_familias + boton + 1, "famart_pk").toLong());
}

// ---- Articles

void w_ventas_tactil::f_botonera_primera() {
    // Of the last 100,000 sales, so that a shop with many years behind it waits no longer. A centre has those of other shops, too, whose
    // numbers may be far above its own. Withdrawn articles are left out afterwards, which is quicker.
    const long ultima = sqlca.value("SELECT max(ven_pk) FROM ventas_cab WHERE venca_alm = ?", gi_almacen).toLong();
    // The inner 1000 leave enough to fill the row after withdrawn articles drop out. Equal sales
    // are ordered by art_pk, so the buttons don't swap places by chance.
    const QList<long> vendidos = claves("SELECT art_pk FROM (SELECT art_pk, sum(vendet_cant) AS vendidos FROM ventas_det"
                                        " WHERE ven_pk BETWEEN ? AND ? AND venca_alm = ? GROUP BY art_pk"
                                        " ORDER BY vendidos DESC LIMIT 1000) AS suma JOIN articulos USING (art_pk) WHERE estart_pk = 1"
                                        " ORDER BY vendidos DESC, art_pk LIMIT 7", {ultima - 100000, ultima, gi_almacen});
    f_poner_botones(0, vendidos);
    for (int n = 0; n < Columnas; ++n) articulos[n]->st_1.change({.color = 16777215, .background = rgb(0, 122, 61)});
}

/// Puts articles on the buttons from one on, to the end of its row or of the grid.
void w_ventas_tactil::f_poner_botones(int primero, QList<long> pagina) {
    // Missing articles are filled up with 0, which clears buttons left over from a longer page.
    // From 0 on, with best sellers shown, only their row is filled; otherwise everything from
    // `primero` to the end of the grid.
    pagina.resize(primero || !ib_mas_vendidos ? Columnas * Filas - primero : Columnas);
    std::vector<uo_boton_tactil *> botones;
    for (int n = 0; n < pagina.size(); ++n) botones.push_back(articulos[primero + n].get());
    uo_boton_tactil::f_repartir(botones, pagina, il_tarifa_actual);
}

/// A page of a family with each article on its place: 35 is the third row, fifth column. Those without one, or whose place is taken, fill
/// what is free.
QList<long> w_ventas_tactil::f_pagina_por_sitio(long pl_familia, long desde) {
    QList<long> pagina(Columnas * Filas), sueltos;
    for (Cursor filas(sqlca, "SELECT art_pk, ifnull(art_orden, 0) % 100 FROM articulos WHERE famart_pk = ? AND estart_pk = 1"
                             " ORDER BY art_orden, art_pk", {pl_familia}); filas.next();) {
        // Place 35 gives row 3 and column 5, which with 7 columns is index 18; 135 means the same
        // place. Order 0 gives row 0 and so no place.
        const int fila = int(filas[1].number / 10);
        const int columna = int(filas[1].number % 10);
        const int lugar = (fila - 1) * Columnas + columna - 1;
        // Where two articles claim a place, the first by art_orden and then art_pk gets it.
        const bool cabe = fila >= 1 && fila <= Filas && columna >= 1 && columna <= Columnas && !pagina[lugar];
        if (cabe) pagina[lugar] = long(filas[0].number);
        else sueltos << long(filas[0].number);
    }
    QList<qsizetype> libres;
    for (qsizetype n = 0; n < pagina.size(); ++n) if (!pagina[n]) libres << n;
    // The last free place is given up for the paging button if the loose articles don't all fit.
    il_boton_siguiente = sueltos.size() > libres.size() && !libres.isEmpty() ? int(libres.takeLast()) : -1;
    // Articles with a place stay on each page and only the loose ones turn. With 10 loose and 5
    // free places, 4 are shown at a time, from 0, 4 and 8, and then from 0 again. Past the end,
    // value() gives 0.
    for (qsizetype lugar : libres) pagina[lugar] = sueltos.value(desde++);
    il_siguiente = desde < sueltos.size() ? desde : 0;
    return pagina;
}

void w_ventas_tactil::f_botonera_articulos(long pl_familia, long desde) {
    il_familia_actual = pl_familia;
    const bool por_lugar = on(ARTICULOS_POR_SITIO);
    const int primero = ib_mas_vendidos ? Columnas : 0;          // the row of best sellers stays
    const int lugares = Columnas * Filas - primero;
    QList<long> pagina(lugares);
    // Places count over the whole grid, so with the best sellers' row in the way articles merely
    // follow in the order of art_orden.
    if (por_lugar && !primero) pagina = f_pagina_por_sitio(pl_familia, desde);
    else {
        const QList<long> todos = claves(QString("SELECT art_pk FROM articulos WHERE famart_pk = ? AND estart_pk = 1 ORDER BY ")
                                         + (por_lugar ? "art_orden, art_pk" : "art_pk"), {pl_familia});
        const bool sigue = todos.size() > lugares;               // then the last button leads from page to page
        // With 28 places and 40 articles a page holds 27: the first begins at 0, the second at 27,
        // and after it il_siguiente returns to 0.
        const int caben = sigue ? lugares - 1 : lugares;
        il_boton_siguiente = sigue ? Columnas * Filas - 1 : -1;
        for (int n = 0; n < caben; ++n) pagina[n] = todos.value(desde + n);
        il_siguiente = desde + caben < todos.size() ? desde + caben : 0;
    }
    f_poner_botones(primero, pagina);
    // Only after f_poner_botones, which has just put an empty place on this button.
    if (il_boton_siguiente >= 0) articulos[size_t(il_boton_siguiente)]->f_siguiente();
    f_marcar_familia();
}

void w_ventas_tactil::f_tocar_articulo(long pl_art_pk) {
    f_poner_articulo(pl_art_pk);
    uo_2.f_init(pl_art_pk);
}

// ---- Price lists

void w_ventas_tactil::f_tarifa(long pl_tarifa) {
    // The new list is stored even as it is compared; choosing the same one again changes nothing.
    if (std::exchange(il_tarifa_actual, pl_tarifa) == pl_tarifa) return;
    nvo_tarifa tarifas;
    // Searches from the last row down and ends at 0 if the list isn't found, and then the button
    // shows the general name.
    long fila = tarifas.f_retrieve_tipo_tarifa();
    while (fila > 0 && tarifas.f_get_tipo_tarifa_pk(fila) != pl_tarifa) --fila;
    const QString nombre = fila > 0 ? tarifas.f_get_desc_tipo_tarifa(fila) : "";
    p_tarifa.setText(nombre.isEmpty() ? idioma->getitem({11479, "Tarifas"}) : nombre);
    std::vector<uo_boton_tactil *> botones;
    QList<long> claves;
    for (const auto &boton : articulos) {
        // Buttons without an article are left out, so the page stays as it is and only prices
        // change.
        if (boton->il_art_pk < 1) continue;
        botones.push_back(boton.get());
        claves << boton->il_art_pk;
    }
    uo_boton_tactil::f_repartir(botones, claves, pl_tarifa);
    uo_2.f_set_tipo_tarifa(pl_tarifa);
}

void w_ventas_tactil::f_cambia_tarifa() {
    if (ib_ultimas) return;
    nvo_tarifa tarifas;
    const long cuantas = tarifas.f_retrieve_tipo_tarifa();
    // Takes the first list whose key is above the current one, and 0, the normal prices, after the
    // last. With keys 1, 2 and 5 the touches go 0, 1, 2, 5, 0, which relies on the lists coming in
    // ascending order.
    long fila = 1;
    while (fila <= cuantas && tarifas.f_get_tipo_tarifa_pk(fila) <= il_tarifa_actual) ++fila;
    const long tarifa = fila <= cuantas ? tarifas.f_get_tipo_tarifa_pk(fila) : 0;
    f_tarifa(tarifa);
    if (!uo_1.f_get_valor().isEmpty()) return;   // a quantity or an amount that is being typed goes on
    f_aviso(tarifa ? numeroDe(11557, "Tarifa: %1") : numeroDe(11558, "Tarifa normal"), p_tarifa.text());
}
