#pragma once
#include "zoqkernel/lists/uvo_ficha_direccion.h"
#include "zoqkernel/windows/w_fichas.h"

/// The companies in whose name the shop sells: their papers' heading and numbers, their accounts, and the warehouses that sell for them.
class w_mnt_empresa : public w_fichas {
public:
    w_mnt_empresa();
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;                  ///< the company with its address and warehouses, or nothing

    uvo_ficha_direccion dw_direccion {*this, {.at = {1085, 920, 1320, 740}, .tab = 30, .layout = "dw_ficha_direccion"}, "dp"};
    uvo_dw_padre dw_almacenes {*this, {.at = {2415, 936, 1290, 708}, .tab = 40, .layout = "dw_almacenes_empresa", .vscroll = true}};
protected:
    void f_mostrar() override;
private:
    long f_repetido(const QString &serie) const;
    bool f_misma_serie() const;
    QList<long> f_almacenes() const;             // the warehouses ticked for the company
    QList<long> almacenes_antes;
};
