#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"
#include "zoqkernel/windows/w_raiz.h"

/// The companies in whose name the shop sells: their papers' heading and numbers, their accounts, and the warehouses that sell for them.
class w_mnt_empresa : public w_raiz {
public:
    w_mnt_empresa();
    void open() override;
    bool wf_cambios_pendientes() override;
    long wf_guardar() override;                  ///< the company with its address and warehouses, or nothing

    uvo_dw_padre dw_empresas {*this, {.at = {27, 24, 1030, 1620}, .tab = 10, .layout = "dw_lista_empresas", .vscroll = true},
                              {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre dw_ficha    {*this, {.at = {1085, 24, 2660, 880}, .border = Border::None, .tab = 20, .layout = "dw_ficha_empresa"}, {.ib_enter_as_tab = true}};
    uvo_ficha_direccion dw_direccion {*this, {.at = {1085, 920, 1320, 740}, .tab = 30, .layout = "dw_ficha_direccion"}, "dp"};
    uvo_dw_padre dw_almacenes {*this, {.at = {2415, 936, 1290, 708}, .tab = 40, .layout = "dw_almacenes_empresa", .vscroll = true}};
    PictureButton cb_nueva   {*this, {.at = {1085, 1684, 700, 128}, .text = "Nueva empresa", .tag = "I:11660#", .tab = 50, .picture = "recursos\\anadir.gif"}};
    PictureButton cb_guardar {*this, {.at = {2680, 1684, 500, 128}, .text = "&Guardar", .tag = "I:10202#", .tab = 60, .picture = "recursos\\guardar.gif"}};
    PictureButton cb_salir   {*this, {.at = {3205, 1684, 500, 128}, .text = "&Salir", .tag = "I:10203#", .tab = 70, .isCancel = true, .picture = "recursos\\cancelar.gif"}};
private:
    void f_mostrar(long pl_emp_pk);              // 0: a new one
    void f_marcar();                             // the one at hand, in the list
    void f_accion(long fila);                    // the user goes to this row
    bool f_aceptar();                            // the company at hand may go
    QList<long> f_almacenes() const;             // that are chosen
    long il_emp_pk = 0;
    QList<long> almacenes_antes;
};
