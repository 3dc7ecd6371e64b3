#pragma once
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"

/// What suppliers sell to the shop: their references and prices are kept here, and what is ticked gets labels or an order.
class uo_articulos_proveedor : public uo_contenedor {
public:
    uo_articulos_proveedor(Container &donde, const Face &face = {});
    long f_tecla(Key tecla);                     ///< the window around hands its keys on; 1 when it was one of the page's
    long f_abrirlo() override;                   ///< puts the focus where one begins to type
    bool f_guardar() override;
    bool f_aceptar();                            ///< whether the page may be left: what has been typed is saved or given up

    uo_buscaproveedor uo_3         {*this, {.at = {238, 72}, .align = Align::Right, .tab = 10}};
    GroupBox          gb_2         {*this, {.at = {14, 0, 3600, 212}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    PictureButton     cb_f2filtrar {*this, {.at = {3640, 8, 974, 100}, .text = "F2   &Filtrar", .tag = "I:10797#", .bold = true, .tab = 20,
                                            .isDefault = true}};
    PictureButton     cb_f4limpiar {*this, {.at = {3640, 116, 974, 100}, .text = "F4   &Limpiar", .tag = "I:10798#", .bold = true,
                                            .tab = 30}};
    uvo_dw_padre      dw_3         {*this, {.at = {14, 236, 4600, 2130}, .tab = 40, .layout = "dw_articulos_proveedor", .hscroll = true,
                                            .vscroll = true}, {.ib_enter_as_tab = true, .ib_enter_baja = true}};
    StaticText        st_6         {*this, {.at = {14, 2396, 500, 64}, .text = "Páginas totales:", .tag = "I:11085#", .bold = true}};
    StaticText        sle_paginas  {*this, {.at = {524, 2396, 2000, 64}, .bold = true}};
    PictureButton     cb_7         {*this, {.at = {14, 2524, 640, 128}, .text = "Seleccionar Todas", .tag = "I:11086#", .tab = 50}};
    PictureButton     cb_8         {*this, {.at = {666, 2524, 700, 128}, .text = "Deseleccionar Todas", .tag = "I:11087#", .tab = 60}};
    PictureButton     cb_crearpedido {*this, {.at = {1378, 2524, 640, 128}, .text = "Crear pedido", .tag = "I:306#", .tab = 70}};
    Guardar           cb_6         {*this, {.at = {2030, 2524, 700, 128}, .text = "Guardar cambios", .tag = "I:10668#", .tab = 80}};
    PictureButton     cb_imprimiretiqueta {*this, {.at = {2742, 2524, 700, 128}, .text = "&Imprimir etiquetas", .tag = "I:10643#",
                                                   .tab = 90}};
private:
    void f_filtrar();
    void f_limpiar();
    void f_marcar(int marcado);
    void f_paginas();
    void f_crear_pedido();
    void f_imprimir_etiquetas();
};
