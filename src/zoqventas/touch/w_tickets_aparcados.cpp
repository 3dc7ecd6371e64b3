/*
 * Lists the waiting tickets on the left and the lines of the selected one on the right, and
 * answers with the number of the ticket that is accepted. Both touches and cursor moves reload the
 * lines through f_mostrar(). The ticket isn't loaded here; the caller gets only its number.
 */
#include "system/files.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_salon.h"

namespace {

/// All tickets that wait, with what is on them. Answers with the number of the chosen one.
class w_tickets_aparcados : public w_raiz {
public:
    w_tickets_aparcados() {
        change({.width = 3560, .height = 2260, .title = "Tickets", .tag = "I:10875#", .kind = Kind::Response});
        dw_1.clicked += [this] { f_mostrar(); };
        dw_1.ue_accion = [this](long) { f_mostrar(); };
        // The number 0 stands for no choice: the button then does nothing and the dialog stays
        // open.
        pb_1.clicked = [this] { if (const long ticket = f_elegido()) leave(ticket); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        dw_1.set("foto.visible", fileExists("recursos\\ticket.gif"));
        dw_1.retrieve();
        // The name of the place is worked out from the table number after the query, so it has to
        // be filled in again after any further retrieve().
        for (Row ticket : dw_1) ticket.set("lugar", f_lugar(ticket["vente_mesa"].toLong()));
    }

    uvo_dw_padre    dw_1 {*this, {.at = {40, 32, 1680, 2060}, .tab = 10, .layout = "dw_tickets_aparcados", .vscroll = true},
                          {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_ordenable = false}};
    uvo_dw_padre    dw_2 {*this, {.at = {1760, 32, 1740, 1620}, .layout = "dw_lineas_ticket", .vscroll = true}, {.ib_ordenable = false}};
    Aceptar_tactil  pb_1 {*this, {.at = {1760, 1692, 850, 400}, .size = -12, .bold = true, .tab = 20}};
    Cancelar_tactil pb_2 {*this, {.at = {2650, 1692, 850, 400}, .size = -12, .bold = true, .tab = 30}};
private:
    // Without a selection the row is 0, and the accept button counts on getting 0 for it.
    long f_elegido() const { return dw_1.item(dw_1.nextSelected(0), "ven_pk2").toLong(); }
    void f_mostrar() { dw_2.retrieve({f_elegido()}); }
};

const Opens<w_tickets_aparcados> opens {"w_tickets_aparcados"};

}
