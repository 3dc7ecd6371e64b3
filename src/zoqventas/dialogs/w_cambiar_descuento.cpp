/*
 * Asks for a password and answers whether it fitted. The check runs when the accept button is
 * clicked: a match closes the window with 1, while a mismatch shows an error and leaves it open
 * for another try. Cancelling answers 0, so the caller has to look at the answer before it unlocks
 * anything.
 */
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/st_aviso.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

namespace {

/// Asks for the password that unlocks prices and discounts of a sale. Answers 1 once it was right, otherwise 0.
class w_cambiar_descuento : public w_raiz {
public:
    w_cambiar_descuento() {
        change({.width = 1280, .height = 660, .title = "Modificar precios y descuentos", .tag = "I:11237#", .kind = Kind::Response});
        pb_aceptar.clicked = [this] {
            if (fitsPriceKey(sle_1.text())) return leave(1);
            st_1.f_aviso(idioma->getitem({11525, "* ERROR *"}), 2);
            // With the wrong entry selected, the next typing replaces it.
            sle_1.selectAll();
        };
        pb_cancelar.clicked = [this] { leave(0); };
    }
    void open() override {
        w_raiz::open();
        sle_1.setFocus();
    }

    // Takes the same rectangle as the heading st_explicacion, so the error appears in its place
    // and needs no room of its own.
    st_aviso       st_1           {*this, {.at = {40, 32, 1180, 88}, .size = -12, .background = 16777215, .align = Align::Centre,
                                           .border = Border::Box}};
    StaticText     st_explicacion {*this, {.at = {40, 32, 1180, 88}, .text = "Modificación manual", .tag = "I:11016#", .size = -12,
                                           .bold = true, .background = 16777215, .align = Align::Centre, .border = Border::Box}};
    StaticText     st_login       {*this, {.at = {40, 164, 400, 64}, .text = "Contraseña:", .tag = "I:49#", .bold = true}};
    SingleLineEdit sle_1          {*this, {.at = {40, 236, 1180, 96}, .password = true, .tab = 10}};
    Aceptar        pb_aceptar     {*this, {.at = {160, 376, 460, 128}, .tab = 20}};
    Cancelar       pb_cancelar    {*this, {.at = {640, 376, 460, 128}, .tab = 30}};
};

const Opens<w_cambiar_descuento> opens {"w_cambiar_descuento"};

}
