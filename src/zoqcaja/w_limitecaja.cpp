#include "zoqcaja/w_limitecaja.h"
#include "windows/dialogs.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/session.h"

static const Opens<w_limitecaja> opens {"w_limitecaja"};

w_limitecaja::w_limitecaja() {
    change({.width = 2040, .height = 1010, .title = "Retirada de efectivo en caja", .tag = "I:11252#", .kind = Kind::Response});
    pb_1.clicked = [this] {
        if (em_1.amount() <= gnvo_caja->f_resumencaja(gi_numcaja, gi_almacen).en_caja()) return leave(em_1.amount());
        beep();                                  // more than there is: the next customer's goods are being scanned
        em_1.setValue(0);
        em_1.selectText(1, int(em_1.text().size()));
    };
    pb_2.clicked = [this] { leave(0); };
    teclado = f_teclado(*this);
}

void w_limitecaja::open() {
    w_raiz::open();
    em_1.setFocus();
}
