#pragma once
#include "sql/seen.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// Special prices of an article: in each price list or, with setting PRECIOS_POR_CLIENTE, for single customers. The window around it saves
/// `dw_2` with the article.
class uo_multitarifa : public uo_contenedor {
public:
    uo_multitarifa(Container &donde, const Face &face = {});
    void f_init(long pl_art_pk, const Value &famart_pk);
    long f_insertar() override;                  ///< adds a customer that the user looks for
    long f_borrar() override;
    Seen tarifas;                                ///< the price lists that it shows

    uvo_dw_padre  dw_2 {*this, {.at = {0, 0, 2030, 724}, .tab = 10, .layout = "dw_tarifa", .vscroll = true}, {.ib_enter_as_tab = true}};
    PictureButton pb_1 {*this, {.at = {0, 608, 500, 112}, .text = "Añadir", .tag = "I:10592#", .tab = 20,
                                .picture = "recursos\\anadir2.gif"}};
    PictureButton pb_2 {*this, {.at = {520, 608, 500, 112}, .text = "Eliminar", .tag = "I:10593#", .tab = 30,
                                .once = true, .picture = "recursos\\eliminar2.gif"}};
private:
    void f_inserta_nuevas_tarifas();
    const bool ib_por_cliente = on(PRECIOS_POR_CLIENTE);
    long il_art_pk = 0;
};
