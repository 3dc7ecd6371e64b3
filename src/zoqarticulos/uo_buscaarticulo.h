#pragma once
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/windows/uo_contenedor.h"

/// An article by its reference or barcode, typed, scanned or searched, with its description beside it. `filtro` limits which ones are
/// found:
///     uo_buscaarticulo uo_bart_esc {*this, {.at = {0, 1668}, .tab = 10}, Where().add("art_escandallo = 0")};
class uo_buscaarticulo : public uo_contenedor {
public:
    uo_buscaarticulo(Container &donde, const Face &face = {}, const Where &filtro = {});

    bool init(const QString &ps_codigo);         ///< shows the article with this code; false for none
    void reset() { f_mostrar({}); }
    void f_mostrar(const str_paso_ventana &articulo);
    void f_boton_buscar();                       ///< opens the search; left without a choice it changes nothing
    long get_pk() const { return istr.pk; }      ///< 0: none
    /// Condition for a list: f_filtro("art_pk = ?"). An empty box adds nothing; with an unknown code the list is empty.
    Where f_filtro(const QString &condicion) const;
    Event<void()> ue_clicked {*this};            ///< the user has typed or chosen another article, or none

    str_paso_ventana istr;                       ///< the article that is shown
    const Where filtro;
    Where en_busqueda;                           ///< a further limit for the search; articles outside of it can be typed

    StaticText     st_1            {*this, {.at = {0, 16, 230, 68}, .text = "Artículo:", .tag = "I:10544#"}};
    SingleLineEdit sle_codigo      {*this, {.at = {235, 4, 505, 92}, .limit = 20, .tab = 10}};
    PictureButton  cb_buscar       {*this, {.at = {752, 0, 190, 100}, .text = "F9", .bold = true, .focusable = false,
                                            .picture = "recursos\\buscar.gif"}};
    StaticText     sle_razonsocial {*this, {.at = {954, 4, 989, 92}, .border = Border::Box}};
private:
    void f_describir();
};
