#pragma once
#include "zoqarticulos/inventory/w_inventario.h"

/// The count of a shop with several warehouses: each has its own stock of every article.
class w_inventario_multialmacen : public w_inventario {
public:
    w_inventario_multialmacen();
    bool wf_guardar() override;                  ///< asks about the suppliers, too, where several bring an article
    bool f_limpiar() override;

    StaticText    st_2 {*this, {.at = {1095, 88, 335, 64}, .text = "Almacén:", .tag = "I:10543#"}};
    uvo_dropdown  uo_2 {*this, {.at = {1435, 76, 740, 900}, .tab = 30},
                        {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11494, "Todos los almacenes"})}};
    PictureButton pb_3 {*this, {.at = {3350, 128, 645, 100}, .text = "Inventario PDA", .tag = "I:11205#", .tab = 85,
                                .picture = "recursos\\inventario.gif"}};
    CommandButton cb_1 {*this, {.at = {3350, 236, 645, 100}, .text = "Cuadrar stock a 0", .tag = "I:11206#", .tab = 87}};
protected:
    void f_leer(const Where &condiciones) override;
private:
    void f_cuadrar_a_cero();
};
