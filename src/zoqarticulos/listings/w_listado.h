#pragma once
#include "zoqkernel/dates/uo_mask_fecha.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/w_raiz.h"

/// Ancestor of lists about the sales of articles between two days, to be searched, sorted and printed. A descendant brings the list and
/// reads it.
class w_listado : public w_raiz {
public:
    void open() override;
    long wf_imprimir() override;
    void f_retrieve();
    virtual void f_limpiar();
    virtual void f_cambio_precios();             ///< opens the article file on changed prices, without earlier filters
    void f_hoja(DataStore &hoja);                ///< puts the list on paper as it stands
    std::pair<QDate, QDate> f_periodo() const;   ///< first and last day; an empty box sets no limit

    StaticText    st_8  {*this, {.at = {50, 92, 500, 64}, .text = "Ventas desde día:", .tag = "I:10637#"}};
    uo_mask_fecha em_1  {*this, {.at = {560, 80, 430, 92}, .size = -9, .tab = 10}};
    StaticText    st_9  {*this, {.at = {995, 92, 355, 64}, .text = "hasta el día:", .tag = "I:10638#", .align = Align::Right}};
    uo_mask_fecha em_2  {*this, {.at = {1360, 80, 430, 92}, .size = -9, .tab = 20}};
    Buscar        cb_6  {*this, {.at = {3640, 72, 480, 108}, .tab = 110, .isDefault = true}};
    Limpiar       cb_12 {*this, {.at = {3640, 188, 480, 108}, .tab = 120}};
    Imprimir      cb_13 {*this, {.at = {4140, 72, 480, 108}, .tab = 130}};
    Salir         pb_1  {*this, {.at = {4140, 188, 480, 108}, .tab = 140}};
    GroupBox      gb_3  {*this, {.at = {23, 0, 4630, 316}, .text = "Filtrar por:", .tag = "I:10636#", .bold = true}};
    uvo_dw_padre  dw_1  {*this, {.at = {23, 336, 4630, 2416}, .tab = 160, .hscroll = true, .vscroll = true},
                         {.il_multiseleccion = Choose::One, .ib_teclas_cursores = true}};
protected:
    explicit w_listado(long titulo);             ///< `titulo` is the text over the printed list
    virtual void f_leer() = 0;
    virtual void f_columnas(DataStore &) {}      ///< adapts columns, on the screen and on paper
    QString is_almacen;                          // warehouse of these sales; "" for all
private:
    const long il_titulo;
    QString is_desde, is_hasta;                  // days of the last search
};
