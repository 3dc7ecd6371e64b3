#pragma once
#include "zoqkernel/printers.h"
#include "zoqkernel/windows/w_raiz.h"

/// Chooses the printer for one of the things that this terminal prints: opened with the code of its PrinterRole, as text.
class w_impresoras : public w_raiz {
public:
    w_impresoras();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_aceptar();
    void f_salir();                              ///< asks whether a new choice shall be kept

    ListBox       lb_1 {*this, {.at = {27, 32, 1230, 468}, .tab = 10, .vscroll = true}};
    PictureButton cb_2 {*this, {.at = {27, 532, 605, 116}, .text = "F2 - Aceptar", .tag = "I:10758#", .tab = 20, .isDefault = true}};
    PictureButton cb_1 {*this, {.at = {652, 532, 605, 116}, .text = "ESC - Salir", .tag = "I:10887#", .tab = 30, .isCancel = true}};
private:
    const PrinterRole *papel;
    QString antes;
};
