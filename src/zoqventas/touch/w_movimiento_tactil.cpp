/*
 * Books a cash entry or a cash expense from a concept and an amount. Both dialogs share one base
 * class, and the type given to its constructor decides which earlier concepts are offered, how the
 * money is booked and which answer goes back. The booking is stored here, before the dialog
 * closes, so the caller gets a str_especial for something that has already happened.
 */
#include "values/text.h"
#include "zoqcaja/nvo_caja.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_teclado.h"
#include "zoqventas/nvo_ventas.h"
#include "zoqventas/touch/str_especial.h"

namespace {

/// Books money that is put into the drawer or taken out of it. What for can be written, or chosen from what was written before.
class w_movimiento_tactil : public w_raiz {
public:
    void open() override {
        w_raiz::open();
        // Only concepts of the same type of movement are offered. The text is cleared after the
        // list is set up, so that the dialog begins with an empty concept.
        uo_2.f_init(Where().add("tipov_pk = ?", tipov_pk));
        uo_2.setText("");
        uo_2.setFocus();
    }

    StaticText      st_3 {*this, {.at = {60, 236, 560, 112}, .text = "Importe:", .tag = "I:10784#", .size = -16, .bold = true}};
    uvo_editmask    em_1 {*this, {.at = {640, 216, 900, 152}, .size = -20, .bold = true, .tab = 20, .mask = "###,###,##0.00",
                                  .kind = int(MaskKind::Decimal), .range = "~"}};              // a minus is seen, and refused
    StaticText      st_2 {*this, {.at = {60, 60, 560, 112}, .text = "Concepto:", .tag = "I:11015#", .size = -16, .bold = true}};
    uvo_dropdown    uo_2 {*this, {.at = {640, 40, 2480, 900}, .size = -16, .bold = true, .editable = true, .limit = 255, .tab = 10},
                          {"dddw_observaciones", "venca_obs", "venca_obs"}};
    uo_teclado      uo_1 {*this, {.at = {40, 420}}};
    Aceptar_tactil  pb_1 {*this, {.at = {3200, 440, 460, 380}, .size = -12, .bold = true, .tab = 30}};
    Cancelar_tactil pb_2 {*this, {.at = {3200, 856, 460, 380}, .size = -12, .bold = true, .tab = 40}};
protected:
    explicit w_movimiento_tactil(long tipo) : tipov_pk(tipo) {
        change({.width = 3720, .height = 1360, .kind = Kind::Response});
        f_enter(uo_2, em_1);
        f_enter(em_1, pb_1);
        pb_1.clicked = [this] { f_guardar(); };
        pb_2.clicked = [this] { leave(); };
    }
private:
    void f_guardar() {
        const Decimal importe = em_1.amount();
        // Zero and negative amounts go back to the field without a message. The concept isn't
        // checked and may stay empty.
        if (!(importe > 0)) return em_1.setFocus();
        const QString concepto = uo_2.text().trimmed();
        const bool gasto = tipov_pk == GASTO;
        // The booking runs inside save(), whose result decides what follows. After a failure the
        // dialog stays open with its input, so that it can be tried again.
        const Saved guardado = sqlca.save([&] { return gasto ? venta->f_gasto(importe, concepto) : venta->f_entrada(importe, concepto); });
        if (!guardado) return showWarning(motivo(guardado));
        // The drawer opens only once the expense is stored, and only where the setting asks for
        // it. An entry doesn't open it from here.
        if (gasto && on(CAJON_EN_GASTO)) gnvo_caja->f_abrir_cajon();
        // The customer stays empty, as a cash movement belongs to none.
        leave(str_especial {gasto ? str_especial::Salida : str_especial::Entrada, {}, importe});
    }
    // Fixed for the life of the dialog, so that the concepts offered and the booking made can't
    // belong to different types.
    const long tipov_pk;
};

class w_entrada_tactil : public w_movimiento_tactil {
public:
    w_entrada_tactil() : w_movimiento_tactil(A_CUENTA) { change({.title = "E N T R A D A  C A J A", .tag = "I:11632#"}); }
};
class w_gastos_tactil : public w_movimiento_tactil {
public:
    w_gastos_tactil() : w_movimiento_tactil(GASTO) { change({.title = "S A L I D A  C A J A", .tag = "I:11630#"}); }
};

const Opens<w_entrada_tactil> opensEntrada {"w_entrada_tactil"};
const Opens<w_gastos_tactil> opensGastos {"w_gastos_tactil"};

}
