/*
 * Declares the window that edits the components of a composite article: a summary of the article,
 * a search for components, their list dw_1 and the buttons. The constructor connects the controls,
 * and open() then fills summary and list by il_art_pk. Function keys, codes from the reader and
 * the question whether anything is unsaved arrive through the overridden methods.
 */
#pragma once
#include "zoqarticulos/uo_buscaarticulo.h"
#include "zoqarticulos/uo_resumen_articulo.h"
#include "zoqkernel/lists/uvo_dw_padre.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/nvo_lector.h"
#include "zoqkernel/windows/w_raiz.h"

/// The components of one unit of a composite article. Opened with its key.
class w_escandallo : public w_raiz, public ConLector {
public:
    w_escandallo();
    void open() override;
    // acceptText comes first, so that a value still being typed is counted as well. One that the
    // list doesn't accept makes the answer true, too.
    bool wf_cambios_pendientes() override { return !dw_1.acceptText() || dw_1.changedCount() > 0; }
    bool wf_guardar() override;
    long key(Key tecla, Modifiers) override;
    void f_leido(const QString &codigo) override;
    bool f_se_queda(const QString &) override { return false; }

    uo_resumen_articulo uo_1    {*this, {.at = {20, 0}}};
    uo_buscaarticulo uo_bart_esc {*this, {.at = {20, 424}, .tab = 10}};
    PictureButton pb_1 {*this, {.at = {255, 544, 500, 120}, .text = "&Añadir", .tag = "I:10596#", .tab = 20, .isDefault = true,
                                .picture = "recursos\\anadir.gif"}};
    PictureButton pb_2 {*this, {.at = {775, 544, 500, 120}, .text = "&Eliminar", .tag = "I:10597#", .tab = 40,
                                .once = true, .picture = "recursos\\eliminar.gif"}};
    GroupBox      gb_1 {*this, {.at = {20, 684, 1943, 1060}, .text = "Composición", .tag = "I:10591#", .bold = true, .color = 255}};
    uvo_dw_padre  dw_1 {*this, {.at = {56, 764, 1871, 944}, .tab = 30, .layout = "dw_escandallo_ra", .vscroll = true}};
    Aceptar       pb_3 {*this, {.at = {953, 1772, 490, 128}, .tab = 50, .isDefault = false}};
    Cancelar      pb_4 {*this, {.at = {1473, 1772, 490, 128}, .tab = 60}};
private:
    void f_anadir();
    // Comes from the parameter with which the window was opened and stays the same: it loads the
    // list, fills art_pk1 of new lines and bars the article from its own recipe.
    const long il_art_pk = parameter().number();
};
