/*
 * Shows the sales of one article in a period, read once when the window opens. Choosing a
 * warehouse afterwards filters the rows already retrieved and does not ask the server again.
 */
#include "zoqarticulos/listings/w_ventas_tallas.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

static const Opens<w_ventas_tallas> opens {"w_ventas_tallas"};

w_ventas_tallas::w_ventas_tallas() {
    change({.width = 2790, .height = 2100, .title = "Ventas detalladas", .tag = "I:11799#", .kind = Kind::Response});
    uo_1.f_init(nvologin->f_sus_almacenes());
    uo_1.selectionchanged = [this](long almacen, bool) { dw_1.setFilter(almacen > 0 ? QString("venca_alm = %1").arg(almacen) : ""); };
    pb_1.clicked = [this] { leave(); };
}

void w_ventas_tallas::open() {
    w_raiz::open();
    const auto &que = *parameter().as<str_ventas_talla>();
    dw_1.retrieve({que.articulo, que.desde, que.hasta});
    // The warehouse of the row in the calling list is looked up here.
    uo_1.f_find_item(que.alm_pk);
    dw_1.f_select_row(1);
    dw_1.setFocus();
}
