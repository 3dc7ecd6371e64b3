#pragma once
#include "zoqarticulos/labels/uo_seleccion_etiquetas.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/w_raiz.h"

/// Gathers articles, each with its number of labels, and prints them all in one model.
class w_etiquetas_masivas : public w_raiz, public ConLector {
public:
    w_etiquetas_masivas();
    void open() override;
    void f_leido(const QString &codigo) override;                ///< one label more of this article
    bool f_se_queda(const QString &) override { return false; }

    uo_seleccion_etiquetas uo_1 {*this, {.at = {0, 0, 1134, 920}, .tab = 50}};
    uo_buscaarticulo uo_2 {*this, {.at = {1143, 8}, .tab = 10}};
    uvo_dw_padre     dw_1 {*this, {.at = {1143, 124, 1943, 780}, .tab = 30, .layout = "dw_listaetiquetas", .vscroll = true},
                           {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true, .ib_enter_as_tab = true}};
    CommandButton    cb_1 {*this, {.at = {3110, 8, 402, 100}, .text = "Añadir", .tag = "I:10592#", .tab = 20, .isDefault = true}};
    CommandButton    cb_2 {*this, {.at = {3110, 124, 402, 108}, .text = "Eliminar", .tag = "I:10593#", .tab = 40}};
    PictureButton    pb_2 {*this, {.at = {3110, 336, 402, 300}, .text = "&Imprimir", .tag = "I:10490#", .tab = 60,
                                   .picture = "recursos\\imprimir_tactil.gif"}};
    Salir            pb_1 {*this, {.at = {3110, 776, 402, 128}, .tab = 70}};
private:
    long f_anadir();                             // the row of the article at hand, made where it is missing; 0 for none
    void f_otro();                               ///< the next scan takes the place of the last one
    str_etiqueta f_etiqueta(long fila);
};
