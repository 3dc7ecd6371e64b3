/*
 * Declares the window that filters, lists and prints stock history. The boxes at the top hold the
 * conditions, the search button reads them into the list below, and two private texts carry the
 * searched days over to printing. Changing a box therefore has no effect on the list or its
 * printed heading until the next search.
 */
#pragma once
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqmultileng/nvo_multileng.h"

/// The history of the stock: what inventories and corrections have changed.
class w_historico : public w_raiz {
public:
    w_historico();
    void open() override;
    // Returns 1 for F9, which opens the article search, and 0 for other keys.
    long key(Key tecla, Modifiers) override;
    // Prints the rows of the last search; it doesn't search anew.
    long wf_imprimir() override;
    // Replaces the list, unless the first day is later than the last one.
    void f_buscar();

    uo_buscaarticulo uo_1     {*this, {.at = {50, 76, 2000}, .tab = 10}};
    StaticText    st_desde    {*this, {.at = {50, 216, 400, 64}, .text = "Fecha desde:", .tag = "I:1000#"}};
    uo_mask_fecha em_desde    {*this, {.at = {460, 204, 430, 92}, .tab = 20}};
    StaticText    st_hasta    {*this, {.at = {930, 216, 200, 64}, .text = "hasta:", .tag = "I:10155#", .align = Align::Right}};
    // Starts with today, set in the constructor.
    uo_mask_fecha em_hasta    {*this, {.at = {1150, 204, 430, 92}, .tab = 30}};
    StaticText    st_2        {*this, {.at = {2050, 88, 430, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    // The warehouse whose stock was changed
    uvo_dropdown  uo_2        {*this, {.at = {2500, 76, 900, 900}, .tab = 40},
                               {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11489, "Todos los almacenes"})}};
    StaticText    st_1        {*this, {.at = {2050, 216, 430, 64}, .text = "Modificado en:", .tag = "I:11823#", .align = Align::Right}};
    // The warehouse that has changed it
    uvo_dropdown  uo_3        {*this, {.at = {2500, 204, 900, 900}, .tab = 50},
                               {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11489, "Todos los almacenes"})}};
    GroupBox      gb_1        {*this, {.at = {23, 0, 3420, 332}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    // As the default button it also answers to Enter.
    Buscar        pb_aceptar  {*this, {.at = {3480, 20, 580, 112}, .tab = 60, .isDefault = true}};
    Imprimir      pb_imprimir {*this, {.at = {4075, 20, 580, 112}, .tab = 70}};
    Cancelar      pb_cerrar   {*this, {.at = {4075, 140, 580, 112}, .tab = 80}};
    uvo_dw_padre  dw_historico {*this, {.at = {23, 352, 4632, 2400}, .tab = 90, .layout = "dw_historico", .hscroll = true, .vscroll = true},
                                {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
private:
    // Written only by f_buscar, after the list was read. Each is empty before the first search and
    // when its box held no valid date.
    QString is_desde, is_hasta;                  // days of the last search
};
