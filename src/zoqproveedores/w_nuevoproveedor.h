#pragma once
#include "zoqkernel/windows/w_raiz.h"
#include "zoqproveedores/uvo_ficha_proveedor.h"

/// Registers a supplier and answers with his key; without an answer there is none.
class w_nuevoproveedor : public w_raiz {
public:
    w_nuevoproveedor();
    void open() override;
    bool closequery() override;

    uvo_ficha_proveedor dw_1        {*this, {.at = {14, 16}, .tab = 10}};
    PictureButton       pb_aceptar  {*this, {.at = {2130, 1364, 460, 128}, .text = "&Aceptar", .tag = "I:10739#", .tab = 20, .picture = "recursos\\aceptar.gif"}};
    PictureButton       pb_cancelar {*this, {.at = {2610, 1364, 460, 128}, .text = "&Cancelar", .tag = "I:10119#", .tab = 30, .isCancel = true,
                                             .picture = "recursos\\cancelar.gif"}};
private:
    bool ib_cambios = false;                     // something has been typed
};
