#include "zoqmultialmacen/w_emergente.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqmultialmacen/nvo_multialmacen.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_emergente> opens {"w_emergente"};

w_emergente::w_emergente() {
    change({.width = 1990, .height = 920, .kind = Kind::Response});
    cb_1.clicked = [this] { f_responder(true); };
    cb_2.clicked = [this] { leave(); };
    cb_3.clicked = [this] { if (confirmed({11331, "¿Desea cancelar definitivamente la petición de reserva?"})) f_responder(false); };
}

void w_emergente::open() {
    w_raiz::open();
    istr = *parameter().as<str_paso_ventana>();
    st_1.setText(reserva->f_titular(istr));
    setTitle(st_1.text());
    st_1.setBackground(istr.estado < 2 ? rgb(0, 70, 170) : istr.estado == 2 ? rgb(0, 120, 40) : rgb(190, 0, 0));
    st_10.setText(istr.referencia.text());
    st_5.setText(istr.descripcion.text());
    st_8.setText(istr.cantidad.toString());
    const long talla = istr.talla_pk.toLong(), almacen = istr.talla_alm.toLong();
    st_7.setText(gnvo_articulos->f_get_talla(gnvo_articulos->f_get_tipta_pk(talla, almacen)));
    st_12.setText(gnvo_articulos->f_get_color(gnvo_articulos->f_get_color_pk(talla, almacen)));
    showAll(on(TALLAS), {&st_4, &st_7, &st_11, &st_12});
    if (istr.estado > 1) {
        showAll(false, {&cb_1, &cb_3, &st_2});
        cb_2.setText(idioma->getitem({322, "Cerrar"}));
        reserva->f_borrar_reserva(istr);         // an answer is shown once
    }
    cb_2.setFocus();
}

void w_emergente::f_responder(bool aceptada) {
    if (const Saved guardado = reserva->f_responder_reserva(istr, aceptada)) leave();
    else showError(guardado.why ? guardado.why : mensaje(176, "No se han guardado los datos."));
}
