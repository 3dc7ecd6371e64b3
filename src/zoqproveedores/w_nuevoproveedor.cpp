#include "zoqproveedores/w_nuevoproveedor.h"
#include "values/text.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"

static const Opens<w_nuevoproveedor> opens {"w_nuevoproveedor"};

w_nuevoproveedor::w_nuevoproveedor() {
    change({.width = 3130, .height = 1620, .title = "Nuevo proveedor", .tag = "I:185#", .kind = Kind::Response});
    dw_1.editchanged += [this] { ib_cambios = true; };
    dw_1.itemchanged += [this] { ib_cambios = true; };
    pb_aceptar.clicked = [this] {
        if (!dw_1.f_guardar()) return;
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
    Row proveedor = dw_1.row(dw_1.insertRow());
    proveedor.set("forpa_pk", numberOf(FORMA_DE_PAGO));
    if (const long termino = numberOf(TERMINO_DE_PAGO); termino > 0) proveedor.set("pag_term_pk", termino);
}
