/*
 * Lists the orders sent to the warehouse of this session and passes the chosen one on to
 * w_casarpedido. Opening fills the list and selects its first row, or gives notice and leaves if
 * there is none. Accepting and printing both get their order from f_elegido and do nothing without
 * one.
 */
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqpedidos/nvo_pedidos.h"

namespace {

/// The orders to this warehouse: the user chooses the one whose goods have arrived. Answers 1 once they could be received, otherwise 0.
class w_pre_asociar_albaran : public w_raiz {
public:
    w_pre_asociar_albaran() {
        change({.width = 2960, .height = 1880, .title = "ALBARANES DISPONIBLES", .tag = "I:11235#", .kind = Kind::Response});
        // Enter and double click go through the accept button's handler. It is assigned further
        // down, which is enough because it is looked up only when the event comes.
        dw_1.enter = [this] { pb_2.clicked(); return 1; };
        // Row numbers start at 1, so a double click outside the rows is ignored.
        dw_1.doubleclicked += [this](long fila) { if (fila > 0) pb_2.clicked(); };
        pb_1.clicked = [this] { leave(0); };
        pb_2.clicked = [this] {
            const ShopKey pedido = f_elegido();
            if (!pedido) return;
            ask("w_casarpedido", pedido);
            // The answer of w_casarpedido isn't looked at: 1 says that it was opened for an order,
            // not how it ended.
            leave(1);
        };
        pb_3.clicked = [this] {
            const ShopKey pedido = f_elegido();
            if (!pedido) return;
            // Printing keeps the window open, so the same order can be accepted afterwards.
            if (const Mensaje aviso = gnvo_pedidos->f_imprimir(pedido)) showWarning(aviso);
            dw_1.setFocus();
        };
    }
    void open() override {
        w_raiz::open();
        // Below 1 covers an empty result as well as a negative return.
        if (dw_1.retrieve({gi_almacen}) < 1) {
            showNotice(falta({11307, "No hay pedidos pendientes de recibir."}));
            return leave();
        }
        dw_1.f_select_row(1);
        dw_1.setFocus();
    }

    StaticText    st_1 {*this, {.at = {27, 24, 2880, 64}, .text = "ESTOS SON LOS PEDIDOS EMITIDOS HACIA ESTE ALMACÉN.", .tag = "I:11006#",
                                .bold = true}};
    uvo_dw_padre  dw_1 {*this, {.at = {27, 104, 2880, 1490}, .tab = 10, .layout = "dw_pedidosemitidos", .hscroll = true, .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    PictureButton pb_3 {*this, {.at = {1400, 1620, 570, 128}, .text = "&Imprimir albarán", .tag = "I:11007#", .tab = 20, .once = true}};
    Aceptar       pb_2 {*this, {.at = {1990, 1620, 450, 128}, .tab = 30}};
    Cancelar      pb_1 {*this, {.at = {2457, 1620, 450, 128}, .tab = 40}};
private:
    ShopKey f_elegido() {
        // Searching from 0 finds the first selected row, the only one as the list allows a single
        // choice.
        const Row pedido = dw_1.row(dw_1.nextSelected(0));
        return {pedido["pedidos_cab"].toLong(), pedido["pedidos_cab_pecab_alm"].toLong()};
    }
};

const Opens<w_pre_asociar_albaran> opens {"w_pre_asociar_albaran"};

}
