#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/w_raiz.h"

/// Finds an active customer by words of his name or by his tax number, and answers with his code. Without an answer nobody was chosen.
class w_buscacliente : public w_raiz {
public:
    w_buscacliente();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void f_filtrar();                            ///< a customer is found by all the words, each in his name or his remarks

    GroupBox       gb_1       {*this, {.at = {23, 0, 3474, 340}, .text = "Búsqueda de clientes", .tag = "I:10803#", .size = -9, .color = 255}};
    StaticText     st_1       {*this, {.at = {50, 96, 279, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit sle_nombre {*this, {.at = {343, 84, 1400, 92}, .tab = 10}};
    StaticText     st_3       {*this, {.at = {50, 224, 279, 64}, .text = "CIF:", .tag = "I:10179#"}};
    SingleLineEdit sle_cif    {*this, {.at = {343, 212, 600, 92}, .limit = 10, .tab = 20}};
    PictureButton  cb_1       {*this, {.at = {1800, 76, 540, 108}, .text = "&Buscar", .tag = "I:10353#", .tab = 30, .picture = "recursos\\buscar.gif"}};
    CommandButton  cb_2       {*this, {.at = {2360, 76, 540, 108}, .text = "Borrar &filtros", .tag = "I:10649#", .tab = 40}};
    PictureButton  pb_1       {*this, {.at = {2920, 76, 540, 108}, .text = "ESC - &Salir", .tag = "I:10650#", .tab = 50, .isCancel = true}};
    uvo_dw_padre   dw_listado {*this, {.at = {23, 364, 3474, 1552}, .tab = 60, .layout = "dw_listadoresumen", .hscroll = true, .vscroll = true},
                               {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
private:
    void f_elegir(long fila);
};
