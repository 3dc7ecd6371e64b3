/*
 * Offers six large buttons for the rarer ends of a ticket and for cash movements, and closes with
 * a str_especial that tells the caller what to do. Cancelling and marking as unpaid are answered
 * at once; the other three operations open a dialog of their own, whose answer is handed on
 * unchanged. The caller therefore reads one kind of answer, whichever way it came about.
 */
#include "values/text.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/str_venta.h"
#include "zoqventas/touch/str_especial.h"
#include "zoqventas/touch/uo_boton_tactil.h"

namespace {

/// What is done with a ticket now and then, and with the money in the drawer.
class w_especial : public w_raiz {
public:
    w_especial() {
        change({.width = 3190, .height = 650, .title = "O P E R A C I O N E S   E S P E C I A L E S", .tag = "I:11631#",
                .kind = Kind::Response, .background = rgb(166, 202, 240)});
        int x = 0;
        // The order of this list is the order on the screen, from left to right. The buttons are
        // 512 wide and 522 apart: the first begins at 24, the sixth at 24 + 5 * 522 = 2634 and
        // ends at 3146, just inside the width of 3190.
        for (PictureButton *boton : std::initializer_list<PictureButton *> {&pb_1, &pb_2, &pb_3, &pb_5, &pb_6, &pb_4}) {
            boton->move(24 + x++ * 522, 24);
            boton->resize(512, 500);
        }
        // Without a ticket as parameter the three operations that need one are disabled; money can
        // still be put in or taken out.
        const bool hay_ticket = parameter().as<str_venta>();
        enableAll(hay_ticket, {&pb_1, &pb_2, &pb_3});
        pb_1.clicked = [this] { leave(str_especial {str_especial::Anular}); };
        pb_2.clicked = [this] { leave(str_especial {str_especial::Impagado}); };
        pb_3.clicked = [this] { f_abrir("w_deuda_cliente_tactil"); };
        pb_5.clicked = [this] { f_abrir("w_entrada_tactil"); };
        pb_6.clicked = [this] { f_abrir("w_gastos_tactil"); };
        pb_4.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        uo_fila_tactil::f_tapar(*this);
    }

    PictureButton pb_1 {*this, {.text = "ANULAR TICKET", .tag = "I:11038#", .size = -13, .bold = true, .tab = 10,
                                .picture = "recursos\\papelera2.gif"}};
    PictureButton pb_2 {*this, {.text = "IMPAGADO", .tag = "I:11039#", .size = -13, .bold = true, .tab = 20,
                                .picture = "recursos\\impagados.gif"}};
    PictureButton pb_3 {*this, {.text = "APUNTE A CLIENTE", .tag = "I:11040#", .size = -13, .bold = true, .tab = 30,
                                .picture = "recursos\\cliente_menu.gif"}};
    PictureButton pb_5 {*this, {.text = "ENTRADA CAJA", .tag = "I:11041#", .size = -13, .bold = true, .tab = 40,
                                .picture = "recursos\\entrada.gif"}};
    PictureButton pb_6 {*this, {.text = "SALIDA CAJA", .tag = "I:11042#", .size = -13, .bold = true, .tab = 50,
                                .picture = "recursos\\salida.gif"}};
    Salir         pb_4 {*this, {.size = -13, .bold = true, .tab = 60, .picture = "recursos\\salir.gif"}};
private:
    /// Opens another dialog, and ends with it, also where that was cancelled.
    void f_abrir(const char *dialogo) {
        // The ticket is passed on as it came. The customer dialog reads it, the two cash dialogs
        // don't.
        const Reply respuesta = ask(dialogo, parameter());
        respuesta ? leave(respuesta) : leave();
    }
};

const Opens<w_especial> opens {"w_especial"};

}
