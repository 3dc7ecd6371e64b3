#pragma once
#include "zoqkernel/windows/w_buscador.h"
#include "zoqtactil/uo_teclado.h"

/// Finds an active customer by words of his name or by his tax number, and answers with his code.
class w_buscacliente : public w_buscador {
public:
    w_buscacliente();

    StaticText     st_1       {*this, {.at = {50, 96, 279, 64}, .text = "Nombre:", .tag = "I:10027#"}};
    SingleLineEdit sle_nombre {*this, {.at = {343, 84, 1400, 92}, .tab = 10}};
    StaticText     st_3       {*this, {.at = {50, 224, 279, 64}, .text = "CIF:", .tag = "I:10179#"}};
    SingleLineEdit sle_cif    {*this, {.at = {343, 212, 600, 92}, .limit = 20, .tab = 20}};
protected:
    Where f_filtro() override;                   ///< all words have to be found, each in his name or his remarks
private:
    void f_para_dedos();

    std::unique_ptr<Aceptar_tactil> pb_2;        // takes the chosen customer; on touch screens alone
    std::unique_ptr<uo_teclado> teclado;
};
