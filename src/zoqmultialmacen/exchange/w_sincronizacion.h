#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Exchanges with the central database and shows how it goes. It can be broken off at any time.
class w_sincronizacion : public w_raiz {
public:
    w_sincronizacion();
    bool closequery() override;

    uvo_dw_padre  dw_1 {*this, {.at = {32, 32, 1742, 1592}, .tab = 10, .layout = "dwe_estado_sincronizacion", .vscroll = true}};
    PictureButton pb_1 {*this, {.at = {32, 1636, 600, 128}, .text = "&Sincronizar", .tag = "I:12120#", .tab = 20, .isDefault = true,
                                .picture = "recursos\\punto1.gif"}};
    Cancelar      pb_2 {*this, {.at = {1274, 1636, 500, 128}, .tab = 30}};
private:
    void f_sincronizar();
    bool f_estado_sincronizacion(long pl_estado, const QString &ps_mensaje, bool pb_nueva_linea);
    bool ib_en_curso = false, ib_seguir = true;
};
