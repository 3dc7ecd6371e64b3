#pragma once
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/w_raiz.h"

/// The families of articles, with the VAT and the discount that their articles get. Where the shop sells sizes a family says which there are, and
/// where it sells by touch it has a picture.
class w_familias : public w_raiz {
public:
    w_familias();
    void open() override;
    bool wf_cambios_pendientes() override;
    long wf_guardar() override;                  ///< the family, its sizes and what changes in its articles, or nothing

    StaticText   st_titulo {*this, {.at = {27, 24, 2700, 80}, .text = "Mantenimiento de familias de artículos", .tag = "I:325#", .size = -14}};
    uvo_dw_padre dw_lista  {*this, {.at = {27, 128, 1100, 1180}, .tab = 10, .layout = "dw_listafamilias", .vscroll = true},
                            {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
    uvo_dw_padre dw_ficha  {*this, {.at = {1155, 128, 1220, 760}, .border = Border::None, .tab = 20, .layout = "dw_fichafamilia"}, {.ib_enter_as_tab = true}};
    CheckBox     cbx_1     {*this, {.at = {1155, 912, 1220, 112}, .text = "Extender el descuento a los artículos de esta familia.", .tag = "I:393#", .tab = 30}};
    CommandButton cb_nueva   {*this, {.at = {1155, 1196, 453, 112}, .text = "&Nueva familia", .tag = "I:11192#", .tab = 40}};
    CommandButton cb_guardar {*this, {.at = {1620, 1196, 371, 112}, .text = "&Guardar", .tag = "I:10202#", .tab = 50}};
    CommandButton cb_salir   {*this, {.at = {2003, 1196, 371, 112}, .text = "&Salir", .tag = "I:10203#", .tab = 60, .isCancel = true}};

    // Where the shop sells by touch
    GroupBox     gb_1      {*this, {.at = {2415, 112, 620, 456}, .text = "Imagen", .tag = "I:11193#", .bold = true, .color = 255}};
    Picture      p_1       {*this, {.at = {2445, 184, 560, 364}, .border = Border::Box, .pointer = Pointer::Hand}};
    CheckBox     cbx_2     {*this, {.at = {2415, 584, 620, 80}, .text = "Visible", .tag = "I:11194#", .tab = 70}};

    // Where it sells sizes
    uvo_dw_padre dw_tallas {*this, {.at = {2415, 128, 620, 1052}, .tab = 80, .layout = "dw_tallasdisponibles", .vscroll = true}};
    CommandButton cb_1     {*this, {.at = {2415, 1196, 620, 112}, .text = "Nueva talla", .tag = "I:10661#", .tab = 90}};
private:
    void f_mostrar(long pl_famart_pk);           // 0: a new one
    void f_marcar();                             // the one at hand, in the list
    void f_accion(long fila);                    // the user goes to this row
    bool f_aceptar();                            // the family at hand may go
    void f_poner_iva(const Value &tipo);       // its rates
    void f_elegir_imagen();
    QString f_fichero_imagen() const;
    long il_famart_pk = 0;
};
