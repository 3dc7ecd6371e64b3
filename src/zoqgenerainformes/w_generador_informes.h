#pragma once
#include "zoqgenerainformes/uo_generador_informes.h"
#include "zoqkernel/windows/w_raiz.h"

/// The report generator. Opened with 1 it offers everything, otherwise only the queries and reports that are saved.
class w_generador_informes : public w_raiz {
public:
    w_generador_informes();
    void open() override;

    uo_generador_informes uo_1 {*this, {.at = {46, 40, 4599}, .tab = 40}};
};
