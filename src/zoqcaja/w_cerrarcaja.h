/*
 * Adds to the summary of a session the two counts, cash and card, and the two results worked out
 * from them. The cashier types into sle_remanente and em_remanente_tarjeta, while em_total_real
 * and sle_descuadre are read-only and filled by f_cuadrar(). For an ended session the counts
 * become read-only as well and the closing button is hidden.
 */
#pragma once
#include "zoqcaja/w_resumen_caja.h"
#include "zoqkernel/windows/botones.h"
#include "zoqtactil/uo_teclado.h"

/// Ends the session of the register with what has been counted. Opened with the number of a session it only shows how that one ended.
class w_cerrarcaja : public w_resumen_caja {
public:
    w_cerrarcaja();
    void open() override;
    // Reloads the session through the base, then clears the counts if the session is another one,
    // or fills in the stored counts if it has ended.
    void f_mostrar() override;
    void f_cerrar();

    Importe_caja em_deuda       {*this, 450, 856, "Emisión Deuda:", "I:10699#"};
    // Shown together with its title only when the setting ROTURAS is on; sle_defectuoso depends on
    // DEFECTUOSOS in the same way.
    Importe_caja sle_rotura     {*this, 1030, 856, "Rotura:", "I:10673#"};
    Importe_caja sle_defectuoso {*this, 1610, 856, "Defectuoso:", "I:10745#"};

    GroupBox      gb_2          {*this, {.at = {3420, 120, 1220, 716}, .text = "Caja", .tag = "I:10459#", .size = -9, .bold = true}};
    StaticText    st_14         {*this, {.at = {3450, 216, 480, 80}, .text = "Efectivo real:", .tag = "I:10686#", .size = -12,
                                         .bold = true}};
    // Fills the cash count with the expected total less the card count. It can't take the focus,
    // so pressing it doesn't pull the cashier out of a count field.
    CommandButton st_10         {*this, {.at = {3908, 192, 114, 128}, .text = "<<", .size = -12, .bold = true, .focusable = false}};
    uvo_editmask  sle_remanente {*this, {.at = {4030, 192, 580, 128}, .size = -18, .bold = true, .tab = 10, .mask = "###,###,##0.00",
                                         .kind = int(MaskKind::Decimal)}};
    StaticText    st_15         {*this, {.at = {3450, 364, 560, 80}, .text = "Tarjeta real:", .tag = "I:10687#", .size = -12,
                                         .bold = true}};
    uvo_editmask  em_remanente_tarjeta {*this, {.at = {4030, 340, 580, 128}, .size = -18, .bold = true, .tab = 20, .mask = "###,###,##0.00",
                                                .kind = int(MaskKind::Decimal), .range = "~"}};
    StaticText    st_cajafinal  {*this, {.at = {3450, 512, 560, 80}, .text = "Caja final:", .tag = "I:10698#", .size = -12}};
    uvo_editmask  em_total_real {*this, {.at = {4030, 488, 580, 128}, .size = -18, .bold = true, .background = rgb(235, 238, 243),
                                         .readOnly = true, .mask = "###,###,##0.00", .kind = int(MaskKind::Decimal)}};
    StaticText    st_descuadre  {*this, {.at = {3450, 680, 560, 80}, .text = "Descuadre:", .tag = "I:10693#", .size = -12, .bold = true}};
    // More than a display: f_cerrar() reads the difference back from here, so f_cuadrar() has to
    // run after each change of the counts or the session.
    uvo_editmask  sle_descuadre {*this, {.at = {4030, 648, 580, 148}, .size = -22, .bold = true, .background = rgb(255, 251, 240),
                                         .readOnly = true, .mask = "###,###,##0.00", .kind = int(MaskKind::Decimal)}};
    // Its visibility also serves f_mostrar() as the mark of a session that can still be closed.
    CommandButton cb_cerrarcaja {*this, {.at = {3420, 876, 740, 148}, .text = "F1 - Cerrar caja", .tag = "I:10746#", .bold = true,
                                         .tab = 60, .isDefault = true}};
    Salir         cb_cancelar   {*this, {.at = {4180, 876, 460, 148}, .tab = 80, .isCancel = false}};
    // open() shows it only when the session is open and TACTIL is on, and then sets the width of
    // dw_detalle to 3340, which ends left of the keypad's position at 3420.
    uo_cifras     uo_2          {*this, {.at = {3420, 1124, 1236, 886}, .visible = false}};         // for touch screens
private:
    void f_cuadrar();                            // compares what was counted with what there has to be
};
