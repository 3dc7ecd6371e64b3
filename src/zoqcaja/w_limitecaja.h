/*
 * A warning with one amount field and two touch buttons. The window itself books nothing: it only
 * hands the amount back, so recording the withdrawal is up to the caller.
 */
#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqtactil/uo_teclado.h"

/// Warns that too much cash lies in the drawer. Answers how much of it was taken out, 0 when nobody could take it.
class w_limitecaja : public w_raiz {
public:
    w_limitecaja();
    void open() override;

    StaticText      st_1 {*this, {.at = {60, 40, 1900, 76}, .text = "Ha sobrepasado el límite de efectivo en caja.", .tag = "I:10750#",
                                  .size = -12, .bold = true}};
    StaticText      st_2 {*this, {.at = {60, 132, 1900, 128},
        .text = "Para mayor seguridad, se pide que retire efectivo de la caja y se lo entregue al encargado.", .tag = "I:10751#",
        .wrap = true}};
    StaticText      st_3 {*this, {.at = {60, 272, 1900, 64},
                                  .text = "Si no está disponible en este momento, pulse CANCELAR.", .tag = "I:10752#"}};
    StaticText      st_4 {*this, {.at = {60, 412, 700, 64}, .text = "Retirada de efectivo", .tag = "I:10753#", .align = Align::Right}};
    // Its amount is returned as typed, without a check against the cash in the drawer. Accepting
    // with 0 gives the caller the same answer as cancelling.
    uvo_editmask    em_1 {*this, {.at = {790, 380, 700, 128}, .size = -16, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                  .kind = int(MaskKind::Decimal)}};
    Aceptar_tactil  pb_1 {*this, {.at = {560, 560, 440, 300}, .tab = 20}};
    Cancelar_tactil pb_2 {*this, {.at = {1020, 560, 440, 300}, .tab = 30}};
private:
    // Created in the constructor and owned here. Members are destroyed in reverse order, so it
    // goes before em_1 and the buttons.
    std::unique_ptr<uo_teclado> teclado;
};
