/*
 * Declares the window that lists articles with their sales, with its filter controls as members.
 * They are built in the order written here, before the body of the constructor runs, and several
 * ask idioma for their texts at that moment, so the translations must be available before the
 * window is created. The constructor then fills the lists and hides what the shop's options switch
 * off. The private overrides do the reading and the layout.
 */
#pragma once
#include "zoqarticulos/listings/w_listado.h"
#include "zoqarticulos/suppliers/uo_buscaproveedor.h"
#include "zoqkernel/lists/uvo_dropdown.h"
#include "zoqmultileng/nvo_multileng.h"

/// The best-selling articles, and how much is left of them.
class w_listado_articulos : public w_listado {
public:
    w_listado_articulos();
    long key(Key tecla, Modifiers) override;
    void f_limpiar() override;
    void f_cambio_precios() override;

    uo_buscaproveedor uo_1 {*this, {.at = {1830, 72}, .tab = 30}};
    StaticText    st_1     {*this, {.at = {50, 208, 500, 64}, .text = "Familia:", .tag = "I:10497#"}};
    uvo_dropdown  uo_2     {*this, {.at = {560, 196, 810, 900}, .tab = 40},
                            {"dddw_familias", "famart_pk", "famart_desc", idioma->getitem({11507, " [ Familia ]"})}};
    StaticText    st_16    {*this, {.at = {1390, 208, 330, 64}, .text = "Temporada:", .tag = "I:10505#", .align = Align::Right}};
    uvo_dropdown  uo_6     {*this, {.at = {1740, 196, 720, 900}, .tab = 50},
                            {"ds_temporada", "tempo_pk", "tempo_desc", idioma->getitem({11509, " [ Temporada ]"})}};
    StaticText    st_14    {*this, {.at = {2470, 208, 360, 64}, .text = "Almacén:", .tag = "I:10543#", .align = Align::Right}};
    uvo_dropdown  uo_7     {*this, {.at = {2840, 196, 770, 900}, .tab = 60},
                            {"dd_almacenes", "alm_pk", "compute_1", idioma->getitem({11511, "[Todos los almacenes]"})}};
    StaticText    st_2     {*this, {.at = {50, 324, 500, 64}, .text = "Stock:", .tag = "I:10498#"}};
    // The constructor fills it; its texts serve as SQL operators in f_leer.
    DropDownList  ddlb_1   {*this, {.at = {560, 312, 200, 560}, .tab = 70}};
    SingleLineEdit sle_stock {*this, {.at = {770, 312, 300, 92}, .align = Align::Right, .limit = 12, .tab = 80, .range = "~"}};
    CheckBox      cbx_1    {*this, {.at = {1330, 316, 1130, 80}, .text = "Artículos con precio modificado.", .tag = "I:10641#", .tab = 90}};
    CheckBox      cbx_2    {*this, {.at = {2490, 316, 1120, 80}, .text = "Mostrar agrupado por familia.", .tag = "I:10642#", .tab = 100}};
    PictureButton cb_1     {*this, {.at = {3640, 304, 980, 108}, .text = "&Imprimir etiquetas", .tag = "I:10643#", .tab = 150}};
private:
    void f_leer() override;
    void f_columnas(DataStore &lista) override;
    void f_ventas_tallas();                      // opens the single sales of the chosen article
    // Describes the last reading, not cbx_2, which may have been ticked since. Sorting and layout
    // must go by this one.
    bool ib_agrupado = false;                    // the list is grouped by family
    // The translated line with the number of tickets, made by f_leer and put into the list by
    // f_columnas.
    QString is_num_ventas;
};
