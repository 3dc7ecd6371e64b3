/*
 * Takes in a new supplier on an empty record and answers with his key once f_guardar has stored
 * him.
 */
#include "zoqproveedores/w_nuevoproveedor.h"
#include "zoqkernel/messages.h"

static const Opens<w_nuevoproveedor> opens {"w_nuevoproveedor"};

w_nuevoproveedor::w_nuevoproveedor() {
    change({.width = 3130, .height = 1620, .title = "Nuevo proveedor", .tag = "I:185#", .kind = Kind::Response});
    // Added with +=, since the record already has its own editchanged handler, which keeps the
    // title.
    dw_1.editchanged += [this] { ib_cambios = true; };
    dw_1.itemchanged += [this] { ib_cambios = true; };
    pb_aceptar.clicked = [this] {
        if (!dw_1.f_guardar()) return;
        // Once stored, closequery has nothing to ask about.
        ib_cambios = false;
        leave(dw_1.item(1, "pro_pk"));
    };
    pb_cancelar.clicked = [this] { leave(); };
}

bool w_nuevoproveedor::closequery() {
    return !ib_cambios || confirmed({95, "Los datos que no haya guardado se perderán. ¿Desea continuar?"});
}

void w_nuevoproveedor::open() {
    w_raiz::open();
    dw_1.f_nuevo();
}
