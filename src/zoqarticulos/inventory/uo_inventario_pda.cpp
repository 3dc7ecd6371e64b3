/*
 * Looks for waiting counts while the host window is being built and decides how that window goes
 * on. If there are none, the ue_open event is posted; if there are some, a modal question is put
 * to the user. The number that the question leaves with comes back through ask(), and an answer
 * below 1 closes the host window with "0".
 */
#include "zoqarticulos/inventory/uo_inventario_pda.h"
#include "values/text.h"
#include "windows/window.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

uo_inventario_pda::uo_inventario_pda(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    constructor = [this] {
        // The result is kept because three cases differ: 0 rows post the event, a positive number
        // asks, and a negative one does neither.
        const long lineas = ds_inventario.retrieve();
        if (lineas == 0) ue_open.post();
        if (lineas > 0 && ask("w_pregunta_inventario_pda").number() < 1) f_cerrar_ventana("0");
    };
}

namespace {
/// Asks what to do with counts that are waiting. Answers 1 to go on with them, 2 to read the terminal anew, 0 for neither.
class w_pregunta_inventario_pda : public w_raiz {
public:
    w_pregunta_inventario_pda() {
        change({.width = 2700, .height = 800, .kind = Kind::Response});
        // The order of this list sets the answers: pb_3 leaves with 0, pb_1 with 1, pb_2 with 2.
        // Each handler copies the number as it is made, so later increments don't reach it. Moving
        // a button within the list changes what the caller gets.
        for (long respuesta = 0; CommandButton *boton : std::initializer_list<CommandButton *> {&pb_3, &pb_1, &pb_2})
            boton->clicked = [this, respuesta = respuesta++] { leave(respuesta); };
    }
    StaticText    st_3 {*this, {.at = {32, 16, 2620, 72}, .text = "ATENCIÓN", .tag = "I:10626#", .bold = true, .underline = true,
                                .align = Align::Centre}};
    StaticText    st_1 {*this, {.at = {32, 104, 2620, 72},
                                .text = "Existen datos recogidos por la PDA de un inventario anterior que no se guardaron.",
                                .tag = "I:10622#", .align = Align::Centre}};
    StaticText    st_2 {*this, {.at = {32, 184, 2620, 72},
                                .text = "¿Desea trabajar con estos datos o con nuevos datos recogidos por la PDA?", .tag = "I:10623#",
                                .align = Align::Centre}};
    StaticText    st_4 {*this, {.at = {32, 290, 2620, 64},
                                .text = "* Si elige 'Capturar nuevos datos de la PDA' se borrarán los datos anteriores.", .tag = "I:10624#",
                                .size = -8, .color = rgb(0, 0, 128)}};
    StaticText    st_5 {*this, {.at = {32, 358, 2620, 64},
                                .text = "** Conecte la PDA en su cuna antes de pulsar 'Capturar nuevos datos de la PDA'", .tag = "I:10625#",
                                .size = -8, .color = rgb(0, 0, 128)}};
    PictureButton pb_1 {*this, {.at = {32, 460, 760, 160}, .text = "Ver datos existentes", .tag = "I:10620#", .tab = 10}};
    PictureButton pb_2 {*this, {.at = {812, 460, 1180, 160}, .text = "Capturar nuevos datos de la PDA", .tag = "I:10621#", .tab = 20}};
    Salir         pb_3 {*this, {.at = {2012, 460, 640, 160}, .tab = 30}};
};
// The string has to match the one given to ask() above.
const Opens<w_pregunta_inventario_pda> opens {"w_pregunta_inventario_pda"};
}
