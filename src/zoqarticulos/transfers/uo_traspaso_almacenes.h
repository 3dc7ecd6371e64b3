#pragma once
#include "sql/seen.h"
#include "values/text.h"
#include "zoqarticulos/uo_foto_articulo.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/texto_numerado.h"

/// Collects goods of this warehouse for another one, size by size; they leave the stock when the transfer is confirmed. Shows one article
/// at a time, and all that waits for that warehouse.
class uo_traspaso_almacenes : public uo_contenedor {
public:
    uo_traspaso_almacenes(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk);                 ///< shows this article
    bool f_guardar() override;
    void f_set_cambios(bool ab_cambios) override;

    StaticText    st_13     {*this, {.at = {0, 0, 2866, 104}, .text = "Traspaso de artículos entre almacenes", .tag = "I:10600#",
                                     .size = -16, .bold = true}};
    StaticText    st_11     {*this, {.at = {123, 140, 1102, 64}, .text = "Almacén de origen:", .tag = "I:10604#"}};
    // This warehouse, with the article's sizes
    uvo_dropdown  uo_8      {*this, {.at = {123, 216, 1102}, .enabled = false, .tab = 10}, {"dd_almacenes", "alm_pk", "alm_nombre"}};
    uo_foto_articulo uo_1   {*this, {.at = {1243, 104, 380, 288}}};
    StaticText    st_12     {*this, {.at = {1641, 140, 1102, 64}, .text = "Almacén de destino:", .tag = "I:10605#"}};
    // The other warehouse, with the same
    uvo_dropdown  uo_9      {*this, {.at = {1641, 216, 1102}, .tab = 20}, {"dd_almacenes", "alm_pk", "alm_nombre"}};
    StaticText    st_nombre {*this, {.at = {0, 400, 2880, 76}, .bold = true, .color = rgb(255, 255, 255), .background = rgb(0, 0, 255)}};
    uvo_dw_padre  dw_origen {*this, {.at = {0, 484, 1349, 840}, .tab = 30, .layout = "dw_talla_traspaso_ra", .vscroll = true},
                             {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    PictureButton pb_3      {*this, {.at = {1358, 832, 155, 124}, .text = ">>", .bold = true, .tab = 40}};
    uvo_dw_padre  dw_destino {*this, {.at = {1518, 484, 1349, 840}, .tab = 50, .layout = "dw_talla_traspaso_ra", .vscroll = true}};
    StaticText    st_1      {*this, {.at = {0, 1328, 2880, 64}, .bold = true}};
    uvo_dw_padre  dw_1      {*this, {.at = {0, 1396, 2880, 616}, .tab = 60, .layout = "dw_pedidos_traspasos_ra", .vscroll = true},
                             {.ib_enter_baja = true}};
    PictureButton pb_4      {*this, {.at = {0, 2028, 500, 124}, .text = "Borrar líneas", .tag = "I:11853#", .tab = 70}};
    PictureButton pb_5      {*this, {.at = {510, 2028, 576, 124}, .text = "Guardar cambios", .tag = "I:10668#", .tab = 80}};
    PictureButton pb_1      {*this, {.at = {1290, 2028, 850, 124}, .text = "Confirmar estos traspasos", .tag = "I:11850#", .tab = 90}};
    PictureButton pb_2      {*this, {.at = {2150, 2028, 730, 124}, .text = "Imprimir traspasos", .tag = "I:11851#", .tab = 100,
                                     .once = true}};
private:
    void f_cambia_almacen();
    void f_leer_lineas();
    void f_completar_datos();
    void f_traspasar();
    void f_borrar_marcadas();
    bool f_borrar_lineas(const QString &cuales); // here and in their orders; false when they are still there
    bool f_hecho(Mensaje aviso);
    void f_confirmar();
    void f_imprimir_pedido();
    long f_destino() const { return uo_9.f_get_data().toLong(); }
    long il_art_pk = 0, il_alm_destino = 0;      // `il_alm_destino`: the warehouse whose lines are shown
    ShopKey pedido;                              // the order that takes new lines; none while nothing waits
    Seen visto;
};
