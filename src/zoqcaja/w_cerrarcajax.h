#pragma once
#include "zoqcaja/w_resumen_caja.h"
#include "zoqkernel/windows/botones.h"

/// Looks at the open session and can make a partial closing, which doesn't end it. Opened with the session's number when that has just been
/// done.
class w_cerrarcajax : public w_resumen_caja {
public:
    w_cerrarcajax();
    void open() override;
    void f_cerrar();
    void f_totales() override;
    void f_imprimir();                           ///< prints the session by partial closings, and what was sold in it

    CommandButton cb_cerrarcaja {*this, {.at = {3420, 356, 700, 168}, .text = "Cierre X", .tag = "I:10748#", .size = -12, .bold = true,
                                         .tab = 10, .isDefault = true}};
    PictureButton pb_imprimir   {*this, {.at = {3420, 540, 700, 168}, .text = "&Imprimir", .tag = "I:10490#", .tab = 20,
                                         .once = true, .picture = "recursos\\printer.gif"}};
    Salir         cb_cancelar   {*this, {.at = {4140, 356, 500, 168}, .tab = 30, .isCancel = false, .picture = "recursos\\salir.gif"}};
};
