/*
 * A window with a group of six check boxes above the list of a session's operations. Ticking a box
 * changes nothing until pb_aceptar runs f_filtrar(). The conditions are joined with "or", so a
 * sale paid partly in cash and partly by card stays in the list while either of those two boxes is
 * ticked.
 */
#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqusers/uo_titulo_usuario.h"

/// What happened at a register in one session, all or by how it was paid. Opened with the ShopKey of the session.
class w_caja : public w_raiz {
public:
    w_caja();
    void open() override;
    // Replaces the filter of dw_detalle by one built from the boxes. open() doesn't call it, so at
    // first the list isn't narrowed by the boxes, although all of them start ticked.
    void f_filtrar();
    void f_imprimir();
    void f_hoja(DataStore &hoja);                ///< fills in the sheet as it will be printed: the lines that are shown
    // Set in open() and used for the title, the list and the printed heading; pk and alm are
    // passed together to find the session.
    ShopKey sesion;

    GroupBox      gb_filtrar  {*this, {.at = {23, 8, 2400, 340}, .text = "Filtrar", .tag = "I:10327#", .bold = true}};
    CheckBox      cbx_1       {*this, {.at = {50, 80, 1140, 76}, .text = "Ventas que se pagaron en efectivo.", .tag = "I:10732#", .tab = 10,
                                       .checked = true}};
    CheckBox      cbx_2       {*this, {.at = {50, 164, 1140, 76}, .text = "Ventas que se pagaron con tarjeta.", .tag = "I:10733#",
                                       .tab = 20, .checked = true}};
    CheckBox      cbx_3       {*this, {.at = {50, 248, 1140, 76}, .text = "Ventas que tuvieron descuento.", .tag = "I:10734#", .tab = 30,
                                       .checked = true}};
    CheckBox      cbx_4       {*this, {.at = {1210, 80, 1190, 76}, .text = "Ventas que generaron algún vale.", .tag = "I:10735#", .tab = 40,
                                       .checked = true}};
    CheckBox      cbx_5       {*this, {.at = {1210, 164, 1190, 76}, .text = "Ventas que recibieron algún vale.", .tag = "I:10736#",
                                       .tab = 50, .checked = true}};
    // Unlike the other five, this box goes by the kind of operation, tipo_operacaja_tipooc_pk <=
    // 2, and not by an amount of the sale.
    CheckBox      cbx_6       {*this, {.at = {1210, 248, 1190, 76}, .text = "Incluir apertura / cierre.", .tag = "I:10737#", .tab = 60,
                                       .checked = true}};
    uo_titulo_usuario dw_titulo {*this, {.at = {2460, 48, 1990, 104}}};
    Imprimir      pb_imprimir {*this, {.at = {2470, 200, 640, 132}, .tab = 70}};
    Aceptar       pb_aceptar  {*this, {.at = {3130, 200, 640, 132}, .tab = 80}};
    Cancelar      pb_cerrar   {*this, {.at = {3790, 200, 640, 132}, .tab = 90}};
    uvo_dw_padre  dw_detalle  {*this, {.at = {23, 372, 4600, 2200}, .tab = 100, .layout = "dw_opcaja", .hscroll = true, .vscroll = true},
                               {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
};
