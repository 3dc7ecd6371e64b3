#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqpedidos/uo_empresa_pedido.h"

/// Goods that have come for an order are counted against it, and go into the stock. Opened with the ShopKey of the order.
class w_casarpedido : public w_raiz, public ConLector {
public:
    w_casarpedido();
    void open() override;
    bool wf_cambios_pendientes() override { return !dw_1.acceptText() || dw_1.changedCount() > 0; }
    bool wf_guardar() override;                  ///< false: the user knows why
    void f_leido(const QString &codigo) override;                ///< a scanned article leads to its line
    bool f_se_queda(const QString &codigo) override;             ///< a delivery note's number has a code, too

    uvo_dw_padre   dw_cabecera     {*this, {.at = {37, 16, 4180, 276}, .border = Border::None, .layout = "dw_cabecera"}};

    StaticText     st_numpedido    {*this, {.at = {70, 380, 700, 64}, .text = "Nº pedido:", .tag = "I:387#"}};
    StaticText     st_2            {*this, {.at = {780, 372, 500, 76}, .size = -12, .bold = true}};
    StaticText     st_albaran      {*this, {.at = {70, 484, 700, 64}, .text = "Referencia del albarán:", .tag = "I:388#"}};
    SingleLineEdit sle_referencia  {*this, {.at = {780, 472, 1000, 92}, .limit = 255, .tab = 10}};
    StaticText     st_estado       {*this, {.at = {70, 592, 700, 64}, .text = "Estado del pedido:", .tag = "I:190#"}};
    uvo_dropdown   uo_2            {*this, {.at = {780, 580, 1000}, .tab = 20}, {"dw_estadopedido", "estped_pk", "estped_desc"}};
    StaticText     st_1            {*this, {.at = {2000, 484, 700, 64}, .text = "Empresa:", .tag = "I:10184#"}};
    uo_empresa_pedido uo_empre     {*this, {.at = {2710, 472, 1450}, .tab = 30}};
    StaticText     st_3            {*this, {.at = {2000, 592, 700, 64}, .text = "Almacén Recepción:", .tag = "I:11132#"}};
    uvo_dropdown   uo_almacen_recep {*this, {.at = {2710, 580, 1450}, .tab = 40}, {"dd_almacenes", "alm_pk", "alm_nombre"}};
    GroupBox       gb_1            {*this, {.at = {37, 304, 4180, 396}, .text = "Información del pedido", .tag = "I:386#"}};

    uvo_dw_padre  dw_1            {*this, {.at = {37, 728, 4180, 1560}, .tab = 50, .layout = "dw_casarpedido", .hscroll = true,
                                           .vscroll = true},
                                   {.ib_enter_as_tab = true, .ib_enter_baja = true}};
    PictureButton pb_1            {*this, {.at = {37, 2320, 700, 128}, .text = "Imprimir etiquetas", .tag = "I:236#", .tab = 80,
                                           .picture = "recursos\\imprimir3.gif"}};
    Aceptar       pb_aceptar      {*this, {.at = {3210, 2320, 490, 128}, .tab = 60, .isDefault = false}};
    Cancelar      pb_cancelar     {*this, {.at = {3727, 2320, 490, 128}, .tab = 70}};
private:
    void f_estado(long estado);                  // the user has chosen the order's state
    void f_estado_segun_lineas();                // shows the order's state as its lines have it now
    struct { qint64 desde = 0, id = 0; Value estado; } antes_del_codigo;         // a line before what is typed or scanned into it
    struct Antes { qint64 id; Value cantidad, estado; };
    QList<Antes> sin_recibir;                    // the lines as they were before the choice of "received" filled them in
    ShopKey pedido;
    long il_estado = 0;                          // the order's state, as it is stored
    Value destino;                               // the warehouse to which the order goes, as it is stored
};
