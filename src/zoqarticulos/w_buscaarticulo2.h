#pragma once
#include "zoqarticulos/uo_foto_articulo.h"
#include "zoqarticulos/w_buscaarticulo.h"
#include "zoqkernel/windows/st_aviso.h"

/// The search of shops with sizes or several warehouses: shows each size and colour with its stock, and can ask other shops to keep one.
/// With setting BUSQUEDA_ABIERTA it stays open behind the others, as it was left.
class w_buscaarticulo2 : public w_buscaarticulo {
public:
    w_buscaarticulo2();
    void open() override;
    void activate() override;
    bool closequery() override;
    void f_limpiar() override;

    uvo_dropdown     uo_2  {*this, {.at = {370, 340, 1373}, .tab = 32}, {"dd_almacenes", "alm_pk", "compute_1"}};
    StaticText       st_4  {*this, {.at = {50, 352, 310, 64}, .text = "Almacén:", .tag = "I:10543#"}};
    uvo_dropdown     uo_12 {*this, {.at = {1800, 340, 1100}, .visible = false, .tab = 34}, {"ds_temporada", "tempo_pk", "tempo_desc"}};
    CommandButton    pb_1  {*this, {.at = {2360, 204, 1100, 108}, .text = "Hacer reserva de este artículo", .tag = "I:10648#", .tab = 75,
                                    .once = true}};
    st_aviso         st_5  {*this, {.at = {2920, 352, 540, 64}}};
    uo_foto_articulo uo_3  {*this, {.at = {3520, 16, 917, 452}}};
protected:
    Where f_filtro() override;
private:
    void f_reservar();
    bool ib_en_memoria = false;                  ///< hidden until the next search
};
