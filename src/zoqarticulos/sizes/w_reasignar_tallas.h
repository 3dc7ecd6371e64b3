/*
 * Lets the user pair the sizes an article already has with sizes of its new family, for a change
 * of family that would otherwise leave the existing sizes without a match. The lists stand side by
 * side: dw_1 for the sizes to reassign, dw_2 for the available ones, and dw_3 beyond the >> button
 * for a summary of the pairs. The parameters the window was opened with are kept in istr for as
 * long as it exists.
 */
#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Pairs of sizes: an old one, and the one that takes its place.
struct str_reasignacion { QList<std::pair<long, long>> tallas; };

/// Asks which sizes of its new family take the place of an article's own. Opened with the article and the family; answers with a
/// str_reasignacion.
class w_reasignar_tallas : public w_raiz {
public:
    w_reasignar_tallas();
    void open() override;

    StaticText    st_1 {*this, {.at = {46, 16, 2200, 76},
                                .text = "Se ha detectado que quiere cambiar la familia del artículo.", .tag = "I:11842#", .bold = true}};
    StaticText    st_3 {*this, {.at = {46, 104, 2200, 260}, .text = "Para mantener la correcta integridad de los datos,"
                                                                    " debe ahora reasignar las tallas existentes del artículo,"
                                " haciéndolas coincidir con las tallas de la nueva familia.", .tag = "I:11843#", .wrap = true}};
    // One row at a time in this list and in dw_2, so that a selection names exactly one old size
    // and one new one.
    uvo_dw_padre  dw_1 {*this, {.at = {46, 380, 658, 992}, .tab = 10, .layout = "dw_reasignar_tallas", .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre  dw_2 {*this, {.at = {722, 380, 658, 992}, .tab = 20, .layout = "dw_tallasdisponibles", .vscroll = true},
                        {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    CommandButton pb_3 {*this, {.at = {1400, 800, 176, 132}, .text = ">>", .bold = true, .tab = 30, .once = true}};
    // Has no tab position and no selection options, unlike the two lists that are chosen from.
    uvo_dw_padre  dw_3 {*this, {.at = {1595, 380, 658, 992}, .layout = "dwe_resumen_asignacion", .vscroll = true}};
    CommandButton pb_4 {*this, {.at = {46, 1396, 800, 128}, .text = "Cancelar asignaciones", .tag = "I:11845#", .tab = 40}};
    Aceptar       pb_1 {*this, {.at = {1250, 1396, 490, 128}, .tab = 50, .isDefault = false}};
    Cancelar      pb_2 {*this, {.at = {1762, 1396, 490, 128}, .tab = 60}};
private:
    void f_init();
    void f_asignar();
    // Copied as the window is built and constant from then on. The result of as() is dereferenced
    // unchecked, so the opener has to pass a str_parametros_ventana.
    const str_parametros_ventana istr = *parameter().as<str_parametros_ventana>();
};
