#pragma once
#include "zoqkernel/windows/w_raiz.h"

/// The users who take turns at this terminal, at the right edge of the frame.
class w_logueados : public w_raiz {
public:
    w_logueados();
    void open() override;
    void f_loguear();                            ///< a further user logs in
    void f_introducir(long pl_usu_pk);
    void f_borrar(long pl_usu_pk);

    StaticText    st_1 {*this, {.at = {14, 24, 1230, 76}, .text = "USUARIOS ACTIVOS", .tag = "I:11219#", .size = -14, .bold = true}};
    PictureButton pb_1 {*this, {.at = {1280, 8, 210, 108}, .tab = 10, .picture = "recursos\\icon-people.bmp"}};
    DataWindow    dw_1 {*this, {.at = {0, 128, 1499}, .border = Border::None, .layout = "dwe_login", .vscroll = true}};
private:
    void f_mostrar();
};
