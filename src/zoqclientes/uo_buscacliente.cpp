/*
 * Keeps a code box, the customer's key and the name shown beside it in agreement. A code that is
 * typed, set by init or brought back from the search or new-customer window ends in f_buscar,
 * which fills the public key and name. Other code learns of the user's choice through the posted
 * ue_keyup and can narrow its lists with f_filtro.
 */
#include "zoqclientes/uo_buscacliente.h"
#include "windows/window.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

uo_buscacliente::uo_buscacliente(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 2043, .height = 108}}) {
    const int ancha = width();
    change(face);
    st_1.change({.align = face.align});
    // Narrower than the default 2043, the parts are laid out in two rows. At a width of 1200 the
    // search button runs from 398 to 796 and the other one from 814 to 1194, with the name below.
    if (width() < ancha) {
        st_1.setVisible(false);
        sle_codigo.change({.at = {0, 0, 380, 92}});
        cb_buscar.change({.at = {398, 0, width() - 802, 92}});
        cb_1.change({.at = {width() - 386, 0, 380, 92}});
        sle_razonsocial.change({.at = {0, 108, width() - 6, 80}});
    }
    sle_codigo.changed = [this] { f_buscar(); };
    sle_codigo.modified = [this] {
        if (ib_estoy_en_venta && sle_codigo.text().isEmpty()) init(customerCode({1, gi_almacen}));
        if (sle_codigo.hasFocus()) sle_codigo.selectAll();       // the next code replaces this one
        ue_keyup.post();
    };
    cb_buscar.clicked = [this] { f_elegido(ask("w_buscacliente").text()); };
    // f_elegido posts ue_keyup first, which keeps ue_cliente_creado behind it.
    cb_1.clicked = [this] { if (f_elegido(ask("w_nuevocliente").text())) ue_cliente_creado.post(); };
    f_buscar();
}

bool uo_buscacliente::init(const QString &ps_cliente) {
    if (ps_cliente.isEmpty()) return false;
    if (ps_cliente == sle_codigo.text()) f_buscar();             // read anew: the customer may have changed
    else sle_codigo.setText(ps_cliente);
    // Relies on setText raising changed at once, since that is what runs f_buscar and renews
    // il_cliente.
    return il_cliente > 0;
}

Where uo_buscacliente::f_filtro(const QString &condicion) const {
    if (sle_codigo.text().trimmed().isEmpty()) return Where();
    // The condition needs two placeholders, number first and warehouse second. The -1 stands in
    // for an unknown code, so that it matches no customer.
    return Where().add(condicion, il_cliente > 0 ? il_cliente : -1, il_almacen);
}

void uo_buscacliente::f_buscar() {
    invo_clientes = gnvo_clientes->init(sle_codigo.text());
    il_cliente = invo_clientes.cli_pk;
    il_almacen = invo_clientes.cli_alm;
    // At the counter customer 1 is treated like an empty box: the prompt appears in place of his
    // name, though his key stays set.
    const bool nadie = sle_codigo.text().isEmpty() || (ib_estoy_en_venta && il_cliente == 1);
    is_razonsocial = invo_clientes ? invo_clientes.cli_razonsocial : idioma->getitem(falta({250, "No se ha encontrado"}));
    if (nadie) is_razonsocial = idioma->getitem({10790, "Introduzca código o busque con F6"});
    sle_razonsocial.setText(is_razonsocial);
}

// True means that a code came back from the window, not that the customer was found; a cancelled
// window changes nothing.
bool uo_buscacliente::f_elegido(const QString &ps_cliente) {
    if (ps_cliente.isEmpty()) return false;
    init(ps_cliente);
    ue_keyup.post();
    return true;
}
