#pragma once
#include "zoqarticulos/file/uo_relacion_articulos.h"
#include "zoqarticulos/labels/uo_seleccion_etiquetas.h"
#include "zoqkernel/windows/botones.h"

/// The suppliers of an article with their references and prices, and labels for it.
class uo_proveedores_articulo : public uo_contenedor {
public:
    uo_proveedores_articulo(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk);                 ///< where the article is the same, the chosen supplier and size stay chosen
    bool f_comprobar();                          ///< false when a supplier stands there twice: the user is told
    bool f_guardar() override;
    long f_imprimir() override;

    StaticText    st_titulo2   {*this, {.at = {14, 8, 3080, 92}, .text = "Lista de proveedores de un mismo artículo", .tag = "I:10666#",
                                        .size = -14}};
    uvo_dw_padre  dw_listadoproveedores {*this, {.at = {14, 112, 3080, 740}, .tab = 10, .layout = "dw_listadoproveedores", .hscroll = true,
                                                 .vscroll = true},
                                         {.ib_enter_as_tab = true}};
    CommandButton cb_add       {*this, {.at = {14, 868, 640, 124}, .text = "Añadir proveedor", .tag = "I:10667#", .tab = 20}};
    CommandButton cb_modificar {*this, {.at = {670, 868, 640, 124}, .text = "Guardar cambios", .tag = "I:10668#", .tab = 30}};
    uvo_dw_padre  dw_9         {*this, {.at = {14, 1012, 900, 1160}, .tab = 40, .layout = "dw_impresion_tallas", .vscroll = true},
                                {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uo_relacion_articulos uo_13 {*this, {.at = {940, 1012, 930, 1160}, .tab = 45}};
    uo_seleccion_etiquetas uo_1 {*this, {.at = {1930, 932}, .tab = 50}};
    Imprimir      cb_11        {*this, {.at = {2100, 2036, 800, 124}, .text = "Imprimir etiquetas", .tag = "I:236#", .tab = 60}};
    GroupBox      gb_2         {*this, {.at = {1900, 868, 1194, 1312}, .text = "Etiquetas", .tag = "I:118#", .color = 255}};
private:
    str_etiqueta f_etiqueta();                   // label for the chosen supplier and size
    long il_art_pk = 0;
};
