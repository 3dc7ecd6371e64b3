/*
 * Fills the window from one message and passes the user's choice to the reserva service. A request
 * offers accepting, refusing or postponing, while an answer can only be read and closed. Accepting
 * and refusing both go through f_responder(); postponing just leaves, so the request stays in the
 * table and comes up again.
 */
#include "zoqmultialmacen/w_emergente.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_emergente> opens {"w_emergente"};

w_emergente::w_emergente() {
    change({.width = 1990, .height = 920, .kind = Kind::Response});
    cb_1.clicked = [this] { f_responder(str_reserva::Aceptada); };
    cb_2.clicked = [this] { leave(); };
    cb_3.clicked = [this] {
        if (confirmed({11331, "¿Desea cancelar definitivamente la petición de reserva?"})) f_responder(str_reserva::Rechazada);
    };
}

void w_emergente::open() {
    w_raiz::open();
    peticion = *parameter().as<str_reserva>();
    const bool pregunta = peticion.estado == str_reserva::Pedida;
    st_1.setText(reserva->f_titular(peticion));
    setTitle(st_1.text());
    int color = peticion.estado == str_reserva::Aceptada ? rgb(0, 120, 40) : rgb(190, 0, 0);
    // A request is blue whatever was chosen above; green and red remain for accepted and refused
    // answers.
    if (pregunta) color = rgb(0, 70, 170);
    st_1.setBackground(color);
    st_10.setText(peticion.referencia);
    st_5.setText(peticion.descripcion);
    st_8.setText(peticion.cantidad.toString());
    st_7.setText(gnvo_articulos->f_get_talla(gnvo_articulos->f_get_tipta_pk(peticion.talla)));
    st_12.setText(gnvo_articulos->f_get_color(gnvo_articulos->f_get_color_pk(peticion.talla)));
    showAll(on(TALLAS), {&st_4, &st_7, &st_11, &st_12});
    if (!pregunta) {
        showAll(false, {&cb_1, &cb_3, &st_2});
        cb_2.setText(idioma->getitem({322, "Cerrar"}));
        reserva->f_borrar_reserva(peticion);     // an answer is shown once
    }
    cb_2.setFocus();
}

void w_emergente::f_responder(str_reserva::Estado respuesta) {
    // An error keeps the window open with the request still in it, so the user can try again or
    // postpone.
    if (const Mensaje aviso = reserva->f_responder_reserva(peticion, respuesta)) showError(aviso);
    else leave();
}
