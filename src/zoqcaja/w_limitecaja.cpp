/*
 * Asks for the cash taken out of the drawer and returns that amount to the caller, or 0 on
 * cancelling.
 */
#include "zoqcaja/w_limitecaja.h"

static const Opens<w_limitecaja> opens {"w_limitecaja"};

w_limitecaja::w_limitecaja() {
    change({.width = 2040, .height = 1010, .title = "Retirada de efectivo en caja", .tag = "I:11252#", .kind = Kind::Response});
    pb_1.clicked = [this] { leave(em_1.amount()); };
    pb_2.clicked = [this] { leave(0); };
    teclado = f_teclado(*this);
}

void w_limitecaja::open() {
    w_raiz::open();
    em_1.setFocus();
}
