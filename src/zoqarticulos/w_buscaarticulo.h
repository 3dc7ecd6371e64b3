#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/w_raiz.h"

/// Finds an article by words of its description while they are typed, and answers with a str_paso_ventana; without an answer the user has
/// chosen none. Opened with a Where it only finds articles that fulfil it.
class w_buscaarticulo : public w_raiz {
public:
    w_buscaarticulo();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void timer() override { f_actualizar(); }
    void f_actualizar();                         ///< searches, and chooses the first one found
    virtual void f_limpiar();

    GroupBox       gb_1       {*this, {.at = {23, 0, 3474, 340}, .text = "Búsqueda de artículos", .tag = "I:10646#", .size = -9,
                                       .color = 255}};
    StaticText     st_1       {*this, {.at = {50, 96, 310, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit sle_nombre {*this, {.at = {370, 84, 1373, 92}, .tab = 10}};
    StaticText     st_3       {*this, {.at = {50, 224, 310, 64}, .text = "Referencia:", .tag = "I:10976#"}};
    SingleLineEdit sle_ref    {*this, {.at = {370, 212, 470, 92}, .limit = 20, .tab = 20}};
    uvo_dropdown   uo_1       {*this, {.at = {880, 212, 863}, .tab = 30}, {"dddw_familias", "famart_pk", "famart_desc"}};
    CheckBox       cbx_1      {*this, {.at = {1800, 216, 500, 80}, .text = "Stock > 0", .tag = "I:10647#", .tab = 40}};
    CommandButton  cb_1       {*this, {.at = {1800, 76, 540, 108}, .text = "F6 - &Buscar", .tag = "I:10651#", .tab = 50}};
    CommandButton  cb_2       {*this, {.at = {2360, 76, 540, 108}, .text = "F5 - Limpiar", .tag = "I:10652#", .tab = 60}};
    CommandButton  cb_3       {*this, {.at = {2920, 76, 540, 108}, .text = "ESC - &Salir", .tag = "I:10650#", .tab = 70, .isCancel = true}};
    uvo_dw_padre   dw_listadoarticulos {*this, {.at = {23, 364, 3474, 1552}, .tab = 80, .layout = "dw_listado_art_busca", .hscroll = true,
                                                .vscroll = true},
                                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
protected:
    virtual Where f_filtro();                    ///< the conditions of the boxes
    QString is_donde = "art_desc", is_stock = "art_stock_actual"; ///< SQL for the text in which words are looked for, and for the stock
private:
    void f_return(long fila);
    bool ib_cambio = false;                      ///< something was typed that the list doesn't show yet
};
