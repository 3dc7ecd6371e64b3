/*
 * Asks how many units of a composite article to make and takes their components from stock. A
 * change of the quantity works out every line of dw_1 anew, and f_producir hands these totals to
 * nvo_escandallo. ib_hecho keeps whether that was written; closequery asks nothing once it is set.
 */
#include "zoqarticulos/recipes/w_producir.h"
#include "windows/dialogs.h"
#include "zoqarticulos/recipes/nvo_escandallo.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_producir> opens {"w_producir"};

w_producir::w_producir() {
    change({.width = 1790, .height = 1870, .title = "Producción de artículos", .tag = "I:11772#", .kind = Kind::Response});
    em_cantidad.setMask(quantityMask(), MaskKind::Decimal);
    em_cantidad.changed = [this] {
        // Each line holds the total for all units: 4 units at 2.5 each give 10. A new quantity
        // overwrites the totals that stood there.
        for (Row componente : dw_1) componente.set("cantidad", em_cantidad.amount() * componente["esca_cantidad"].number());
    };
    if (!on(VARIOS_ALMACENES)) dw_1.set("almacen.width", 0);
    pb_3.clicked = [this] { f_producir(); };
    pb_4.clicked = [this] { leave(); };
}

void w_producir::open() {
    w_raiz::open();
    uo_1.f_init(il_art_pk);
    pb_3.setEnabled(dw_1.retrieve({il_art_pk, gi_almacen}) > 0); // an article without components can't be made
    em_cantidad.setFocus();
}

void w_producir::f_producir() {
    if (!dw_1.acceptText()) return;
    if (!(em_cantidad.amount() > 0)) return showWarning({11311, "Escriba una cantidad mayor que cero."});
    QList<str_movimiento> componentes;
    for (const Row componente : dw_1)
        componentes << str_movimiento {.art_pk = componente["art_pk2"].toLong(), .cantidad = componente["cantidad"].number(),
                                       .talla_alm = componente["almacen"].toLong()};
    ib_hecho = nvo_escandallo().f_producir(il_art_pk, em_cantidad.amount(), componentes);
    if (ib_hecho) leave(1);
    else showUnsaved();
}

bool w_producir::closequery() {
    // No question when there is nothing to lose: the units are made, the article has no components
    // and so the button is off, or no quantity above zero is typed.
    if (ib_hecho || !pb_3.enabled() || !(em_cantidad.amount() > 0)) return true;
    const int respuesta = message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11392, "Cambios sin guardar"}) + '\n'
                                  + idioma->getitem({11393, "¿Desea guardarlos?"}), Icon::Question, Buttons::YesNoCancel);
    if (respuesta == 1) f_producir();
    // 1 is Yes and 2 is No. After a Yes the window closes only if f_producir has set ib_hecho, so
    // a failed save keeps it open, as Cancel does.
    return respuesta == 2 || ib_hecho;
}
