#include "zoqventas/touch/w_ventas_tactil.h"
#include "sql/cursor.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"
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
    const long por_pagina = caben ? Columnas : Columnas - 1;
    if (il_familias >= cuantas) il_familias = 0;
    for (long n = 0; n < Columnas; ++n) {
        Mando &boton = *familias[n];
        const long fila = il_familias + n + 1;
        const bool sigue = n == por_pagina, hay = !sigue && fila <= cuantas;
        boton.setVisible(sigue || hay);
        boton.setText(hay ? wordcap(ds_familias.item(fila, "famart_desc")) : QString(""));
        boton.setFile(sigue ? QString("recursos\\siguiente.gif")
                      : hay && on(IMAGEN_EN_BOTON) ? QString("recursos\\familias\\%1.jpg").arg(ds_familias.item(fila, "famart_pk").toLong(),
                                                                                               5, 10, QChar('0')) : QString(""));
    }
    f_marcar_familia();
}

void w_ventas_tactil::f_marcar_familia() {
    for (long n = 0; n < Columnas; ++n) {
        const long fila = il_familias + n + 1;
        const bool elegida = fila <= ds_familias.rowCount() && ds_familias.item(fila, "famart_pk") == il_familia_actual;
        familias[n]->setBackground(elegida ? rgb(196, 92, 12) : rgb(45, 85, 135));
    }
}

void w_ventas_tactil::f_familia(int boton) {
    const long cuantas = ds_familias.rowCount();
    if (boton == Columnas - 1 && cuantas > Columnas) {           // the next page
        il_familias += Columnas - 1;
        return f_botonera_familias();
    }
    uo_2.setVisible(false);
    f_botonera_articulos(ds_familias.item(il_familias + boton + 1, "famart_pk").toLong());
}

// ---- Articles

void w_ventas_tactil::f_botonera_primera() {
    const QList<long> vendidos = claves("SELECT art_pk FROM ventas_det JOIN articulos USING (art_pk) WHERE estart_pk = 1 GROUP BY art_pk"
                                        " ORDER BY sum(vendet_cant) DESC, art_pk LIMIT 7");
    for (int n = 0; n < Columnas; ++n) {
        articulos[n]->f_init(vendidos.value(n));
        articulos[n]->st_1.change({.color = 16777215, .background = rgb(0, 122, 61)});
    }
}

void w_ventas_tactil::f_botonera_articulos(long pl_familia, long desde) {
    il_familia_actual = pl_familia;
    const bool por_lugar = on(ARTICULOS_POR_SITIO);
    const int primero = on(MAS_VENDIDOS) ? Columnas : 0, lugares = Columnas * Filas - primero;             // best sellers stay
    QList<long> pagina(lugares);
    bool sigue = false;
    if (por_lugar && !primero) {                 // 35 is the third row, fifth column
        for (Cursor filas(sqlca, "SELECT art_pk, art_orden % 100 FROM articulos WHERE famart_pk = ? AND estart_pk = 1 AND art_orden > 0"
                                 " ORDER BY art_orden", {pl_familia}); filas.next();) {
            const int fila = int(filas[1].number / 10), columna = int(filas[1].number % 10);
            if (fila >= 1 && fila <= Filas && columna >= 1 && columna <= Columnas)
                pagina[(fila - 1) * Columnas + columna - 1] = long(filas[0].number);
        }
    } else {
        const QList<long> todos = claves(QString("SELECT art_pk FROM articulos WHERE famart_pk = ? AND estart_pk = 1 ORDER BY ")
                                         + (por_lugar ? "art_orden, art_pk" : "art_pk"), {pl_familia});
        sigue = todos.size() > lugares;          // then the last button leads from page to page
        const int caben = sigue ? lugares - 1 : lugares;
        for (int n = 0; n < caben; ++n) pagina[n] = todos.value(desde + n);
        il_siguiente = desde + caben < todos.size() ? desde + caben : 0;
    }
    for (int n = 0; n < lugares; ++n) articulos[primero + n]->f_init(pagina[n]);
    if (sigue) articulos.back()->f_siguiente();
    f_marcar_familia();
}

void w_ventas_tactil::f_tocar_articulo(long pl_art_pk) {
    f_poner_articulo(pl_art_pk);
    uo_2.f_init(pl_art_pk);
}

// ---- Price lists

void w_ventas_tactil::f_tarifa(long pl_tarifa) {
    if (std::exchange(il_tarifa_actual, pl_tarifa) == pl_tarifa) return;
    const QString nombre = sqlca.value("SELECT titar_desc FROM tipo_tarifa WHERE titar_pk = ?", pl_tarifa);
    p_tarifa.setText(nombre.isEmpty() ? idioma->getitem({11479, "Tarifas"}) : nombre);
    for (const auto &boton : articulos) boton->f_set_tipo_tarifa(pl_tarifa);
    for (uo_boton_tactil *boton : {&uo_2.uo_1, &uo_2.uo_2, &uo_2.uo_3, &uo_2.uo_4, &uo_2.uo_5, &uo_2.uo_6})
        boton->f_set_tipo_tarifa(pl_tarifa);
}

void w_ventas_tactil::f_cambia_tarifa() {
    if (ib_ultimas) return;
    const long tarifa = sqlca.value("SELECT titar_pk FROM tipo_tarifa WHERE titar_pk > ? ORDER BY titar_pk LIMIT 1",
                                    il_tarifa_actual).toLong();
    f_tarifa(tarifa);
    f_aviso(tarifa ? mensaje(11557, "Tarifa: %1") : mensaje(11558, "Tarifa normal"), p_tarifa.text());
}
