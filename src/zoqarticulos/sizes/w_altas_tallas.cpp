/*
 * Switches sizes and colours of an article on or off. f_aceptar, reached by Enter or by the
 * button, passes the changed rows of dw_1 to f_poner_talla_activo and then has the article's stock
 * summed anew. Both happen in one save, so that the sizes in use and the sum are written together.
 */
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {

/// Chooses the sizes and colours in which an article is sold, in all warehouses. Answers 1 when they have changed.
class w_altas_tallas : public w_raiz {
public:
    w_altas_tallas() {
        change({.width = 1320, .height = 1500, .title = "Altas de Tallas / Colores", .tag = "I:11840#", .kind = Kind::Response});
        dw_1.enter = [this] { f_aceptar(); return 1; };
        pb_1.clicked = [this] { f_aceptar(); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        dw_1.retrieve({il_art_pk});
    }

    uvo_dw_padre dw_1 {*this, {.at = {41, 24, 1220, 1216}, .tab = 10, .layout = "dw_alta_tallas_ra", .vscroll = true}};
    Aceptar      pb_1 {*this, {.at = {41, 1260, 540, 128}, .tab = 20}};
    Cancelar     pb_2 {*this, {.at = {721, 1260, 540, 128}, .tab = 30}};
private:
    void f_aceptar() {
        // Without changes there is no save, and the window doesn't answer 1.
        if (dw_1.changedCount() == 0) return leave();
        const Saved guardado = sqlca.save([&] {
            // The search goes on behind the row given to it: it begins with 0, and an answer of 0
            // or less ends the loop.
            for (long fila = 0; (fila = dw_1.nextChanged(fila)) > 0;) {
                const Row talla = dw_1.row(fila);
                gnvo_articulos->f_poner_talla_activo(il_art_pk, talla["tipta_pk"].toLong(), talla["color_pk"].toLong(),
                                                     talla["talla_activo_sn"].toLong());
            }
            // Has to follow the loop, since the sum covers only sizes in use and the loop has just
            // altered which these are. With stocks of 5 and 3, switching off the second leaves 5.
            nvo_stock().f_sumar_tallas(il_art_pk);
        });
        if (guardado) leave(1);
        else showUnsaved();
    }
    const long il_art_pk = parameter().number();
};

const Opens<w_altas_tallas> opens {"w_altas_tallas"};

}
