/*
 * Holds the filter fields, the buttons and the list as members, which are built in the order they
 * stand in. The constructor's body connects them afterwards, so it can count on all of them. A
 * search goes from the fields through f_listar() into dw_tarifas, and printing starts from what
 * that holds.
 */
#pragma once
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include "zoqmultileng/nvo_multileng.h"

/// The prices and the stock of articles, to be looked through and printed.
class uo_listado_articulos : public uo_contenedor {
public:
    uo_listado_articulos(Container &donde, const Face &face = {});
    void f_listar();
    // Empties the fields only: the rows stay until f_listar() is called.
    void f_limpiar();
    long f_imprimir() override;                  ///< as they stand in the list

    GroupBox      gb_filtrar {*this, {.at = {14, 8, 3090, 480}, .text = "Filtrar por", .tag = "I:10636#", .bold = true, .color = 255}};
    StaticText    st_familia {*this, {.at = {50, 104, 330, 64}, .text = "Familia:", .tag = "I:10497#"}};
    // Shows famart_desc, but f_listar() filters by the key in famart_pk.
    uvo_dropdown  uo_3       {*this, {.at = {390, 92, 860, 900}, .tab = 10},
                              {"dddw_familias", "famart_pk", "famart_desc", idioma->getitem({11507, " [ Familia ]"})}};
    // Shown together with uo_5, and only with the setting TEMPORADAS.
    StaticText    st_15      {*this, {.at = {1290, 104, 330, 64}, .text = "Temporada:", .tag = "I:10505#"}};
    uvo_dropdown  uo_5       {*this, {.at = {1640, 92, 800, 900}, .tab = 20},
                              {"ds_temporada", "tempo_pk", "tempo_desc", idioma->getitem({11509, " [ Temporada ]"})}};
    StaticText    st_8       {*this, {.at = {50, 216, 330, 64}, .text = "Descripción:", .tag = "I:10001#"}};
    // Enter in this field starts the search, as cb_listar does. The text goes through
    // f_palabras(), which begins the condition that the other fields add to.
    SingleLineEdit em_2      {*this, {.at = {390, 204, 860, 92}, .tab = 30}};
    CheckBox      cbx_dto    {*this, {.at = {1290, 208, 1200, 80}, .text = "Mostrar artículos con descuento.", .tag = "I:10664#",
                                      .tab = 40}};
    // Narrows the list to stock below the minimum; together with cbx_dto an article has to meet
    // both conditions.
    CheckBox      cbx_stock  {*this, {.at = {1290, 304, 1200, 80}, .text = "Mostrar artículos con rotura de stock.", .tag = "I:11885#",
                                      .tab = 50}};
    StaticText    st_aviso   {*this, {.at = {50, 404, 2440, 64},
                                      .text = "\"Stock actual\" en rojo cuando el artículo está bajo el límite mínimo de unidades.",
                                      .tag = "I:10665#", .size = -8}};
    Buscar        cb_listar   {*this, {.at = {2560, 80, 510, 120}, .tab = 60}};
    Limpiar       cb_limpio   {*this, {.at = {2560, 212, 510, 120}, .tab = 70}};
    Imprimir      cb_imprimir {*this, {.at = {2560, 344, 510, 120}, .tab = 80}};
    // The constructor sets the format of its stock column, so another layout here has to have a
    // column art_stock_actual.
    uvo_dw_padre  dw_tarifas  {*this, {.at = {14, 508, 3090, 1680}, .tab = 90, .layout = "dw_listadoa", .hscroll = true, .vscroll = true},
                               {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
};
