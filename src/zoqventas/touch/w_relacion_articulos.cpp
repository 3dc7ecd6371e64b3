/*
 * Shows a row of related articles in a popup and passes each touch to the open touch sale, which
 * changes the ticket.
 */
#include "zoqventas/touch/w_relacion_articulos.h"
#include "zoqventas/touch/w_ventas_tactil.h"

static const Opens<w_relacion_articulos> opens {"w_relacion_articulos"};

w_relacion_articulos::w_relacion_articulos() {
    change({.width = 2760, .height = 580, .title = "A R T Í C U L O S   R E L A C I O N A D O S", .tag = "I:11629#", .kind = Kind::Popup,
            .minimise = false, .maximise = false, .resizable = false});
    uo_1.ue_articulo = [](long art_pk, bool en_su_lugar) {
        // The sale is looked up at each touch, since a popup holds no claim on it; without one the
        // touch does nothing.
        if (auto *venta = opened<w_ventas_tactil>()) venta->f_relacionado(art_pk, en_su_lugar);
    };
}

void w_relacion_articulos::open() {
    w_raiz::open();
    uo_fila_tactil::f_tapar(*this);
    f_init(parameter().number());
}

void w_relacion_articulos::f_init(long pl_art_pk) {
    // The price list is set first, so that the articles are loaded with the prices of the sale.
    if (const auto *venta = opened<w_ventas_tactil>()) uo_1.f_set_tipo_tarifa(venta->il_tarifa_actual);
    if (!uo_1.f_init(pl_art_pk)) return leave();
    toFront();
}
