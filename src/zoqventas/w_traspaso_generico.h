#pragma once
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/windows/uo_contenedor.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

/// One of the two articles of a write-off: typed, scanned, or chosen from those that may stand there.
class uo_articulo_baja : public uo_contenedor {
public:
    uo_articulo_baja(Container &donde, const Face &face, const char *tecla, const char *familia);
    void f_elegir();
    void reset();
    str_articulo articulo;                       ///< false while there is none
    Event<void()> ue_elegido {*this};

    StaticText    st_1            {*this, {.at = {0, 18, 220, 64}, .text = "Modelo:", .tag = "I:10450#"}};
    uvo_editmask  em_1            {*this, {.at = {230, 0, 560, 100}, .align = Align::Left, .limit = 20, .tab = 10}};
    CommandButton cb_buscar       {*this, {.at = {806, 0, 220, 100}, .tab = 20}};
    StaticText    sle_razonsocial {*this, {.at = {1050, 18, 1020, 64}}};
    StaticText    st_2            {*this, {.at = {2080, 18, 170, 64}, .text = "PVP:", .tag = "I:10524#", .align = Align::Right}};
    StaticText    st_pvp          {*this, {.at = {2260, 8, 380, 84}, .size = -14, .align = Align::Right}};
private:
    void f_mostrar(const str_articulo &hallado);
    const Where filtro;
};

/// Writes off what is damaged, and takes it in as an article of the family of written-off goods. Answers with a str_paso_ventana when that
/// article is to be sold at once.
class w_traspaso_generico : public w_raiz {
public:
    w_traspaso_generico();
    void open() override;
    long key(Key tecla, Modifiers) override;
    void timer() override;
    void f_reset();
    bool f_guardar();

    Picture          p_1  {*this, {.at = {2660, 30, 110, 88}, .visible = false, .picture = "Custom038!"}};
    StaticText       st_2 {*this, {.at = {40, 28, 2740, 92}, .text = "BAJA DE ARTÍCULOS", .tag = "I:10992#", .size = -12, .bold = true,
                                   .background = rgb(192, 220, 192), .align = Align::Centre, .border = Border::Box}};
    uo_articulo_baja uo_1 {*this, {.at = {70, 232}, .tab = 10}, "F8 ...", "articulos.famart_pk <> 9"};
    uo_articulo_baja uo_2 {*this, {.at = {70, 492}, .tab = 20}, "F9 ...", "articulos.famart_pk = 9"};
    GroupBox         gb_1 {*this, {.at = {40, 148, 2740, 220}, .text = "Artículo de baja", .tag = "I:10993#", .bold = true}};
    GroupBox         gb_2 {*this, {.at = {40, 408, 2740, 220}, .text = "Artículo de alta", .tag = "I:10994#", .bold = true}};
    StaticText       st_3 {*this, {.at = {40, 712, 260, 64}, .text = "Cantidad:", .tag = "I:10545#"}};
    uvo_editmask     em_2 {*this, {.at = {300, 676, 290, 136}, .size = -20, .bold = true, .tab = 30,
                                   .kind = int(MaskKind::Decimal), .spin = true, .range = "1~99"}};
    PictureButton    pb_4 {*this, {.at = {606, 676, 590, 136}, .text = "GUARDAR Y VENDER", .tag = "I:10995#", .tab = 50}};
    PictureButton    pb_1 {*this, {.at = {1208, 676, 420, 136}, .text = "&Guardar Baja", .tag = "I:10996#", .tab = 40}};
    PictureButton    pb_5 {*this, {.at = {1640, 676, 400, 136}, .text = "Nueva Baja", .tag = "I:10997#", .tab = 60}};
    PictureButton    pb_2 {*this, {.at = {2052, 676, 540, 136}, .text = "&Imprimir etiquetas", .tag = "I:10643#", .tab = 65}};
    PictureButton    pb_3 {*this, {.at = {2604, 676, 176, 136}, .tab = 70, .isCancel = true, .picture = "recursos\\salir.gif"}};
};
