#pragma once
#include "values/text.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/shopkey.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Takes deliveries that were read with hand-held terminals into the stock, each against its order, or against a new one.
class w_pedidos_pda : public w_raiz {
public:
    w_pedidos_pda();
    void open() override;
    bool wf_cambios_pendientes() override { return !dw_2.acceptText() || dw_2.changedCount() > 0; }
    bool wf_guardar() override;                  ///< false: the user knows why

    uvo_dw_padre  dw_1 {*this, {.at = {23, 16, 4500, 820}, .tab = 10, .layout = "dw_relacion_pedidos_pda", .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    PictureButton cb_1 {*this, {.at = {23, 852, 560, 128}, .text = "Crear pedido", .tag = "I:306#", .tab = 20}};
    PictureButton cb_2 {*this, {.at = {599, 852, 560, 128}, .text = "Elegir pedido", .tag = "I:14304#", .tab = 25}};
    PictureButton cb_5 {*this, {.at = {1175, 852, 640, 128}, .text = "Cambiar proveedor", .tag = "I:11113#", .tab = 30}};
    PictureButton cb_7 {*this, {.at = {1831, 852, 560, 128}, .text = "Borrar pedido", .tag = "I:11112#", .tab = 40}};
    StaticText    st_2 {*this, {.at = {23, 1012, 2000, 64}, .text = "Detalles leídos por el terminal PDA", .tag = "I:11114#",
                                .bold = true}};
    uvo_dw_padre  dw_2 {*this, {.at = {23, 1088, 4500, 1000}, .tab = 50, .layout = "dw_entrada_detalles_pda", .vscroll = true},
                        {.il_multiseleccion = Choose::Several, .ib_enter_as_tab = true, .ib_enter_baja = true}};
    StaticText    st_3 {*this, {.at = {23, 2108, 2080, 64}, .text = "** ARTÍCULO NO INCLUIDO EN EL PEDIDO TPV **", .tag = "I:11144#",
                                .color = rgb(0, 0, 255)}};
    StaticText    st_4 {*this, {.at = {23, 2176, 2080, 64}, .text = "Artículo de BAJA", .tag = "I:11147#", .color = rgb(255, 0, 0)}};
    PictureButton cb_4 {*this, {.at = {2523, 2112, 946, 128}, .text = "Borrar artículos del pedido", .tag = "I:11116#", .tab = 55}};
    Guardar       pb_1 {*this, {.at = {3486, 2112, 510, 128}, .tab = 60}};
    Cancelar      pb_2 {*this, {.at = {4013, 2112, 510, 128}, .text = "Cancelar", .tag = "I:10003#", .tab = 70}};
private:
    long f_leido() const;                        // the number of the delivery at hand
    ShopKey f_pedido() const;                    // the order of the delivery, or none
    void f_listar();                             // lists the deliveries and shows the chosen one; without any left the window closes
    void f_otra_entrega();                       // shows the delivery that was chosen in the list, unless what was typed has to stay
    void f_ver_detalles();                       // shows the lines; what has been typed into the delivery at hand stays
    bool f_crear();                              // makes an order for the delivery; false: no supplier was chosen, or the user knows why
    void f_elegir();                             // asks which order the delivery answers
    void f_cambiar_proveedor();
    void f_borrar();
    void f_borrar_articulos();                   // deletes the chosen articles, which were read by mistake
    long il_leido = 0;                           // the delivery whose lines are shown
};
