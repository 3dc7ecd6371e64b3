#pragma once
#include "sql/seen.h"
#include "zoqkernel/windows/w_fichas.h"

/// The families of articles, with the VAT and the discount that their articles get. In shops with sizes a family says which sizes there
/// are, and on touch screens it has a picture.
class w_familias : public w_fichas {
public:
    w_familias();
    bool wf_cambios_pendientes() override;
    bool wf_guardar() override;                  ///< saves the family, its sizes and what changes in its articles, or nothing

    StaticText   st_titulo {*this, {.at = {27, 24, 2700, 80}, .text = "Mantenimiento de familias de artículos", .tag = "I:325#",
                                    .size = -14}};
    CheckBox     cbx_1     {*this, {.at = {1155, 912, 1220, 112},
                                    .text = "Extender el descuento a los artículos de esta familia.", .tag = "I:393#", .tab = 30}};

    // In shops with a touch screen
    GroupBox     gb_1      {*this, {.at = {2415, 112, 620, 456}, .text = "Imagen", .tag = "I:11193#", .bold = true, .color = 255}};
    Picture      p_1       {*this, {.at = {2445, 184, 560, 364}, .border = Border::Box, .originalSize = true, .pointer = Pointer::Hand}};
    CheckBox     cbx_2     {*this, {.at = {2415, 584, 620, 80}, .text = "Visible", .tag = "I:11194#", .tab = 70}};

    // In shops with sizes
    uvo_dw_padre dw_tallas {*this, {.at = {2415, 128, 620, 1052}, .tab = 80, .layout = "dw_tallasdisponibles", .vscroll = true}};
    CommandButton cb_1     {*this, {.at = {2415, 1196, 620, 112}, .text = "Nueva talla", .tag = "I:10661#", .tab = 90}};
protected:
    void f_mostrar() override;
private:
    void f_poner_iva(const Value &tipo);         // gives the family the rates of a VAT type
    void f_elegir_imagen();
    QString f_fichero_imagen() const;
    Seen visto;                                  // what its articles get of it
};
