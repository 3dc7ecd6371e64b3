/*
 * Lays out a window with two article searches, a shared quantity and the buttons that act on them.
 * The conditions given to the searches divide the articles by famart_pk, so that none can be found
 * on both sides. The tab order runs from the article written off to the one taken in, then to the
 * quantity and the buttons.
 */
#pragma once
#include "values/text.h"
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

/// Writes off what is damaged, and takes it in as an article of the family of written-off goods. Answers with a str_paso_ventana when that
/// article is to be sold at once.
class w_traspaso_generico : public w_raiz {
public:
    w_traspaso_generico();
    void open() override;
    // Answers 1 for F8 and F9, which start the first and the second search, and 0 for other keys.
    long key(Key tecla, Modifiers) override;
    void timer() override;
    // Empties both sides and sets the quantity to 1. It leaves the stock alone, so a saved
    // transfer stays saved.
    void f_reset();
    // True only when the stock took the transfer; callers go no further on false.
    bool f_guardar();

    // Hidden until a save by pb_1 succeeds, and hidden again by timer().
    Picture          p_1  {*this, {.at = {2660, 30, 110, 88}, .visible = false, .picture = "Custom038!"}};
    StaticText       st_2 {*this, {.at = {40, 28, 2740, 92}, .text = "BAJA DE ARTÍCULOS", .tag = "I:10992#", .size = -12, .bold = true,
                                   .background = rgb(192, 220, 192), .align = Align::Centre, .border = Border::Box}};
    // In SQL a null famart_pk meets neither this condition nor the one of uo_2, so such an article
    // is on neither side.
    uo_buscaarticulo uo_1 {*this, {.at = {70, 232}, .tab = 10}, Where().add("articulos.famart_pk <> 9")};
    uo_buscaarticulo uo_2 {*this, {.at = {70, 492}, .tab = 20}, Where().add("articulos.famart_pk = 9")};
    StaticText       st_4 {*this, {.at = {2050, 250, 170, 64}, .text = "PVP:", .tag = "I:10524#", .align = Align::Right}};
    StaticText       st_5 {*this, {.at = {2050, 510, 170, 64}, .text = "PVP:", .tag = "I:10524#", .align = Align::Right}};
    // Shows the price of the article in uo_1, and is emptied when a search finds none.
    StaticText       em_3 {*this, {.at = {2230, 240, 510, 84}, .size = -14, .align = Align::Right}};
    StaticText       em_4 {*this, {.at = {2230, 500, 510, 84}, .size = -14, .align = Align::Right}};
    GroupBox         gb_1 {*this, {.at = {40, 148, 2740, 220}, .text = "Artículo de baja", .tag = "I:10993#", .bold = true}};
    GroupBox         gb_2 {*this, {.at = {40, 408, 2740, 220}, .text = "Artículo de alta", .tag = "I:10994#", .bold = true}};
    StaticText       st_3 {*this, {.at = {40, 712, 260, 64}, .text = "Cantidad:", .tag = "I:10545#"}};
    uvo_editmask     em_2 {*this, {.at = {300, 676, 420, 136}, .size = -20, .bold = true, .tab = 30,
                                   .kind = int(MaskKind::Decimal), .spin = true, .range = "1~99"}};
    PictureButton    pb_4 {*this, {.at = {732, 676, 464, 136}, .text = "GUARDAR Y VENDER", .tag = "I:10995#", .tab = 40}};
    PictureButton    pb_1 {*this, {.at = {1208, 676, 420, 136}, .text = "&Guardar Baja", .tag = "I:10996#", .tab = 50, .once = true}};
    PictureButton    pb_5 {*this, {.at = {1640, 676, 400, 136}, .text = "Nueva Baja", .tag = "I:10997#", .tab = 60}};
    PictureButton    pb_2 {*this, {.at = {2052, 676, 540, 136}, .text = "&Imprimir etiquetas", .tag = "I:10643#", .tab = 65}};
    PictureButton    pb_3 {*this, {.at = {2604, 676, 176, 136}, .tab = 70, .isCancel = true, .picture = "recursos\\salir.gif"}};
};
