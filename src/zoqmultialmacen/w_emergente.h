/*
 * Lays out the window for one message between shops: a coloured headline, labels with their values
 * in bold beside them, and the buttons. The values have no text here, since open() fills them from
 * the message. Requests and answers share this layout, and open() hides what an answer doesn't
 * need.
 */
#pragma once
#include "values/text.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultialmacen/nvo_multialmacen.h"

/// Shows what another shop wants from this one, or has answered. Opened with the str_reserva. It may come up while somebody scans, so Enter
/// postpones.
class w_emergente : public w_raiz {
public:
    w_emergente();
    void open() override;

    // This text is replaced by the headline for the message's state. The letters are white because
    // open() puts a dark green, red or blue behind them.
    StaticText    st_1  {*this, {.at = {0, 0, 1990, 92}, .text = "Petición de reserva de artículo desde", .tag = "I:11150#", .size = -12,
                                 .bold = true, .color = 16777215, .align = Align::Centre}};
    StaticText    st_9  {*this, {.at = {40, 140, 420, 64}, .text = "Referencia", .tag = "I:10976#", .align = Align::Right}};
    StaticText    st_10 {*this, {.at = {490, 140, 1430, 64}, .bold = true}};
    StaticText    st_3  {*this, {.at = {40, 220, 420, 64}, .text = "Artículo", .tag = "I:10544#", .align = Align::Right}};
    StaticText    st_5  {*this, {.at = {490, 220, 1430, 64}, .bold = true}};
    StaticText    st_6  {*this, {.at = {40, 300, 420, 64}, .text = "Cantidad", .tag = "I:10545#", .align = Align::Right}};
    StaticText    st_8  {*this, {.at = {490, 300, 1430, 64}, .bold = true}};
    // This label and the next three controls, for size and colour, show only where TALLAS is on.
    StaticText    st_4  {*this, {.at = {40, 380, 420, 64}, .text = "Talla", .tag = "I:10541#", .align = Align::Right}};
    StaticText    st_7  {*this, {.at = {490, 380, 420, 64}, .bold = true}};
    StaticText    st_11 {*this, {.at = {920, 380, 280, 64}, .text = "Color", .tag = "I:10542#", .align = Align::Right}};
    StaticText    st_12 {*this, {.at = {1230, 380, 690, 64}, .bold = true}};
    StaticText    st_2  {*this, {.at = {40, 490, 1880, 140},
        .text = "Pulse en Aceptar cuando lo haya retirado, posponga la operación, o cancele definitivamente la petición.",
        .tag = "I:11151#", .align = Align::Centre, .wrap = true}};
    PictureButton cb_1  {*this, {.at = {40, 660, 610, 128}, .text = "&Aceptar reserva", .tag = "I:11152#", .tab = 20}};
    // First in the tab order and given the focus by open(). For an answer its text changes to that
    // of a close button.
    PictureButton cb_2  {*this, {.at = {675, 660, 610, 128}, .text = "&Posponer petición", .tag = "I:11153#", .tab = 10, .isCancel = true}};
    // Asks once more before it refuses, because the answer takes the request out of the table.
    PictureButton cb_3  {*this, {.at = {1310, 660, 610, 128}, .text = "&Cancelar petición", .tag = "I:11154#", .tab = 30}};
private:
    void f_responder(str_reserva::Estado respuesta);
    // The window's own copy, set in open(); f_responder() relies on it.
    str_reserva peticion;
};
