#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include "zoqkernel/windows/uvo_editmask.h"

/// For windows that need only an article's key and its VAT: the article by its code, typed or chosen from the list, with its description
/// beside it. uo_buscaarticulo also knows barcodes and suppliers' references.
class uo_busca_articulo : public uo_contenedor {
public:
    uo_busca_articulo(Container &donde, const Face &face = {});

    void f_init(long pl_pk);                     ///< shows this article; 0 empties the box
    long il_pk() const { return dw_visor.item(dw_visor.currentRow(), "art_pk").toLong(); }       ///< 0 while the code is of no article
    Decimal id_iva_valor() const { return dw_visor.item(dw_visor.currentRow(), "iva_iva_valor"); }
    bool lb_todos_articulos = false;             ///< the list offers withdrawn ones too

    Event<void()> ue_retrieve {*this};           // another article was chosen, or none

    StaticText    st_3     {*this, {.at = {0, 16, 211, 64}, .text = "Artículo:", .tag = "I:10544#"}};
    uvo_editmask  em_1     {*this, {.at = {215, 0, 247, 100}, .size = -12, .align = Align::Centre, .limit = 20, .tab = 10}};
    PictureButton pb_2     {*this, {.at = {466, 4, 101, 92}, .picture = "Custom087!"}};
    uvo_dw_padre  dw_visor {*this, {.at = {571, 0, 1742, 100}, .border = Border::None, .layout = "dw_visor_articulos"}};
private:
    void buscar(const QString &codigo, long pl_pk = 0);
};
