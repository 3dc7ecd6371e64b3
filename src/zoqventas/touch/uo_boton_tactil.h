#pragma once
#include "zoqkernel/windows/uo_contenedor.h"
#include "zoqventas/touch/nvo_tactil.h"

/// The button of an article on a touch screen, with its price under it. The shop's settings say what it shows: photo (IMAGEN_EN_BOTON),
/// description (NOMBRE_EN_BOTON) and price (PRECIO_EN_BOTON).
class uo_boton_tactil : public uo_contenedor {
public:
    uo_boton_tactil(Container &donde, const Face &face = {});

    void f_init(long pl_art_pk);                 ///< shows an article; 0 hides the button
    void f_siguiente();                          ///< leads to the next page instead
    void f_set_tipo_tarifa(long pl_tipo_tarifa); ///< shows what a touch charges with a price list; 0: without one
    /// Gives as many buttons their articles at once, which is quicker than one by one.
    static void f_repartir(const std::vector<uo_boton_tactil *> &botones, const QList<long> &articulos, long pl_tipo_tarifa);
    long il_art_pk = 0;                          ///< the article on it; 0 none, or the next page

    Event<void()> ue_clicked {*this};

    Picture       p_foto {*this, {.visible = false, .originalSize = true}};
    StaticText    texto  {*this, {.visible = false, .size = -9, .bold = true, .align = Align::Centre, .wrap = true}};
    PictureButton pb_1   {*this, {.size = -10, .bold = true, .background = 16777215, .focusable = false}};
    StaticText    st_1   {*this, {.size = -11, .bold = true, .background = 16777215, .align = Align::Centre}};
private:
    void f_mostrar(const str_articulo_tactil &articulo);
    const bool foto, descripcion, precio;
    long il_tipo_tarifa = 0;
};

/// The articles related to the one that was touched, in a row.
class uo_fila_tactil : public uo_contenedor {
public:
    uo_fila_tactil(Container &donde, const Face &face = {});
    bool f_init(long pl_art_pk);                 ///< false, and hidden, where there are none
    void f_set_tipo_tarifa(long pl_tipo_tarifa);
    /// Whether the next touch replaces the article that was touched before. Once that one is gone, all are added.
    void f_cambia(bool en_su_lugar) { ib_primero = en_su_lugar; }

    /// An article of the row was touched. The first touch after f_init() puts it in place of the article that was touched before.
    Event<void(long, bool)> ue_articulo {*this};

    /// Lays a dialog over the last row of articles of the sale, from one of these buttons on, so that the ticket stays in sight. Where
    /// nobody sells it lies in the middle.
    static void f_tapar(Window &dialogo, uo_boton_tactil uo_fila_tactil::*desde = &uo_fila_tactil::uo_1);

    uo_boton_tactil uo_1 {*this}, uo_2 {*this}, uo_3 {*this}, uo_4 {*this}, uo_5 {*this}, uo_6 {*this};
private:
    std::vector<uo_boton_tactil *> botones() { return {&uo_1, &uo_2, &uo_3, &uo_4, &uo_5, &uo_6}; }
    bool ib_primero = true;
    long il_tipo_tarifa = 0;
};
