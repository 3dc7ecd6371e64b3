#pragma once
#include "zoqkernel/windows/w_buscador.h"

/// Finds an active supplier by part of his name, his town or his tax number, and answers with his key.
class w_buscaproveedor : public w_buscador {
public:
    w_buscaproveedor();
    void f_limpiar() override;                   ///< empties the box and shows all suppliers

    StaticText     st_1          {*this, {.at = {50, 96, 279, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit sle_nombre    {*this, {.at = {343, 84, 1400, 92}, .tab = 10}};
    StaticText     st_3          {*this, {.at = {50, 224, 279, 64}, .text = "CIF:", .tag = "I:59#"}};
    SingleLineEdit sle_cif       {*this, {.at = {343, 212, 400, 92}, .limit = 20, .tab = 20}};
    StaticText     st_2          {*this, {.at = {790, 224, 310, 64}, .text = "Población:", .tag = "I:10264#"}};
    SingleLineEdit sle_poblacion {*this, {.at = {1110, 212, 633, 92}, .tab = 30}};
protected:
    Where f_filtro() override;
};
