#pragma once
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"
#include "zoqprint/str_preview_impresion.h"

/// The pages of a report before they are printed, with the reports in it. Opened with a str_preview_impresion; copies and orientation
/// chosen here hold for this print alone.
class w_preview : public w_raiz {
public:
    w_preview();
    void open() override;
    void close() override;
    long wf_imprimir() override;                 ///< prints with what is chosen, and closes

    StaticText    st_1      {*this, {.at = {40, 64, 260, 64}, .text = "Copias:", .tag = "I:11103#", .align = Align::Right}};
    uvo_editmask  em_copias {*this, {.at = {320, 52, 360, 92}, .tab = 20, .mask = "####0", .kind = int(MaskKind::Number), .spin = true,
                                     .range = "1~999"}};
    GroupBox      gb_1      {*this, {.at = {740, 8, 1480, 188}, .text = "Orientación", .tag = "I:11104#"}};
    RadioButton   rb_1      {*this, {.at = {790, 88, 520, 80}, .text = "Por defecto", .tag = "I:11105#", .tab = 30}};
    RadioButton   rb_2      {*this, {.at = {1330, 88, 400, 80}, .text = "Normal", .tag = "I:10933#", .tab = 40}};
    RadioButton   rb_3      {*this, {.at = {1750, 88, 440, 80}, .text = "Apaisado", .tag = "I:10931#", .tab = 50}};
    CommandButton cb_1      {*this, {.at = {3520, 56, 480, 108}, .text = "&Imprimir", .tag = "I:10490#", .tab = 60, .isDefault = true}};
    CommandButton cb_2      {*this, {.at = {4040, 56, 480, 108}, .text = "&Cancelar", .tag = "I:10119#", .tab = 70, .isCancel = true}};
    DataWindow    dw_1      {*this, {.at = {50, 220, 4471, 2440}, .tab = 10, .hscroll = true, .vscroll = true}};
private:
    void f_orientar(long orientacion);

    str_preview_impresion peticion;
    Value orientacion_suya, color_suyo;          // of the report, to be put back
};
