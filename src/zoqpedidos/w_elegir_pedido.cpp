/*
 * Lists orders still to be received and answers with the key of the chosen one. Enter, a double
 * click and the accept button all run pb_2.clicked, which takes the selected row; open() selects
 * the first, so there is a choice from the start.
 */
#include "windows/dialogs.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqkernel/shopkey.h"

namespace {

/// Asks which order some goods answer. Answers with its ShopKey; without one nothing was chosen.
class w_elegir_pedido : public w_raiz {
public:
    w_elegir_pedido() {
        change({.width = 3860, .height = 1880, .title = "PEDIDOS DISPONIBLES", .tag = "I:11246#", .kind = Kind::Response});
        dw_1.enter = [this] { pb_2.clicked(); return 1; };
        // The test keeps out a double click that hits no row.
        dw_1.doubleclicked += [this](long fila) { if (fila > 0) pb_2.clicked(); };
        pb_1.clicked = [this] { leave(); };
        pb_2.clicked = [this] {
            // Choose::One allows one selected row at a time, so the first one found after 0 is the
            // choice.
            const Row pedido = dw_1.row(dw_1.nextSelected(0));
            leave(ShopKey {pedido["pedidos_cab"].toLong(), pedido["pedidos_cab_pecab_alm"].toLong()});
        };
    }
    void open() override {
        w_raiz::open();
        if (dw_1.retrieve() < 1) {
            showNotice(falta({11307, "No hay pedidos pendientes de recibir."}));
            // Leaves without a key, as pb_1 does, so an empty list looks like a cancelled choice
            // to the caller.
            return leave();
        }
        dw_1.f_select_row(1);
        dw_1.setFocus();
    }

    StaticText   st_1 {*this, {.at = {27, 24, 3780, 64}, .text = "SELECCIONE EL PEDIDO QUE DESEE", .tag = "I:11130#", .bold = true}};
    uvo_dw_padre dw_1 {*this, {.at = {27, 104, 3780, 1490}, .tab = 10, .layout = "dw_lista_pedidos_validos", .hscroll = true,
                               .vscroll = true},
                       {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    Aceptar      pb_2 {*this, {.at = {2890, 1620, 450, 128}, .tab = 20}};
    Cancelar     pb_1 {*this, {.at = {3357, 1620, 450, 128}, .tab = 30}};
};

const Opens<w_elegir_pedido> opens {"w_elegir_pedido"};

}
