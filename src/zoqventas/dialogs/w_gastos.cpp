/*
 * Takes a reason and an amount and books them as an expense. Accepting leads to f_guardar, which
 * checks the amount, saves, opens the drawer if the shop wants that, and closes the window. A
 * failure at saving stops this chain, so the entry stays on screen.
 */
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqventas/nvo_ventas.h"

namespace {

/// Books money that is taken out of the drawer to pay something.
class w_gastos : public w_raiz {
public:
    w_gastos() {
        change({.width = 1280, .height = 1080, .title = "Anotar gastos", .tag = "I:11236#", .kind = Kind::Response});
        // Links the fields in the order of entry: reason, amount, accept button.
        f_enter(mle_1, em_1);
        f_enter(em_1, pb_1);
        pb_1.clicked = [this] { f_guardar(); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        mle_1.setFocus();
    }

    StaticText    st_1  {*this, {.at = {40, 32, 1180, 100}, .text = "ANOTAR GASTOS", .tag = "I:11014#", .size = -14, .bold = true,
                                 .background = rgb(192, 220, 192), .align = Align::Centre, .border = Border::Box}};
    StaticText    st_2  {*this, {.at = {40, 164, 600, 64}, .text = "Concepto:", .tag = "I:11015#"}};
    MultiLineEdit mle_1 {*this, {.at = {40, 236, 1180, 280}, .bold = true, .limit = 255, .tab = 10, .vscroll = true}};
    StaticText    st_3  {*this, {.at = {40, 548, 600, 64}, .text = "Importe:", .tag = "I:10355#"}};
    uvo_editmask  em_1  {*this, {.at = {40, 620, 1180, 132}, .size = -16, .bold = true, .tab = 20, .mask = "###,###,##0.00",
                                 .kind = int(MaskKind::Decimal), .range = "~"}};                // a minus is seen, and refused
    Aceptar       pb_1  {*this, {.at = {160, 800, 460, 128}, .tab = 30, .isDefault = false}};
    Cancelar      pb_2  {*this, {.at = {640, 800, 460, 128}, .tab = 40}};
private:
    void f_guardar() {
        const Decimal importe = em_1.amount();
        // Written as a negation so that whatever isn't greater than zero ends here, without a
        // message and with the window still open.
        if (!(importe > 0)) return;
        // The booking runs inside save, and a message from motivo means that it failed.
        if (const Mensaje aviso = motivo(sqlca.save([&] { return venta->f_gasto(importe, mle_1.text()); }))) return showWarning(aviso);
        // Comes after saving, so that the drawer doesn't open for an expense that wasn't booked.
        if (on(CAJON_EN_GASTO)) gnvo_caja->f_abrir_cajon();
        leave();
    }
};

const Opens<w_gastos> opens {"w_gastos"};

}
