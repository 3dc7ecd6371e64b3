#pragma once
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqproveedores/uvo_ficha_proveedor.h"

/// Registers a supplier and answers with his key. Without an answer nobody was registered.
class w_nuevoproveedor : public w_raiz {
public:
    w_nuevoproveedor();
    void open() override;
    bool closequery() override;

    uvo_ficha_proveedor dw_1        {*this, {.at = {14, 16}, .tab = 10}};
    Aceptar             pb_aceptar  {*this, {.at = {2130, 1364, 460, 128}, .tab = 20, .isDefault = false}};
    Cancelar            pb_cancelar {*this, {.at = {2610, 1364, 460, 128}, .tab = 30}};
private:
    bool ib_cambios = false;                     // something has been typed
};
