#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Delivery notes that came as a file are looked through and corrected before they become orders. Opened with the file; answers 1 once they
/// are.
class w_importar_albaranes : public w_raiz {
public:
    w_importar_albaranes();
    void open() override;
    bool wf_guardar() override;

    uvo_dw_padre dw_1 {*this, {.at = {23, 16, 4200, 2000}, .tab = 10, .layout = "dw_importar_albaranes", .vscroll = true},
                       {.ib_enter_as_tab = true, .ib_enter_baja = true}};
    StaticText   st_1 {*this, {.at = {23, 2044, 3100, 140},
                               .text = "Se importan las líneas marcadas. Las rojas se corrigen aquí mismo, o se les quita la marca.",
                               .tag = "I:12207#", .wrap = true}};
    Aceptar      pb_1 {*this, {.at = {3203, 2044, 500, 128}, .tab = 20, .isDefault = false}};
    Cancelar     pb_2 {*this, {.at = {3723, 2044, 500, 128}, .tab = 30}};
};
