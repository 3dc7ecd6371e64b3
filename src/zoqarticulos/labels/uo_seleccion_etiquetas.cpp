/*
 * Keeps a copy of one article's label data and rebuilds the preview from it when the article or
 * the model changes.
 */
#include "zoqarticulos/labels/uo_seleccion_etiquetas.h"
#include "zoqmultileng/nvo_multileng.h"

uo_seleccion_etiquetas::uo_seleccion_etiquetas(Container &donde, const Face &face)
    : uo_contenedor(donde, {.at = {.width = 1134, .height = 1100}}) {
    change(face);
    // The order must follow ModeloEtiqueta, as the position in the list is used as the model
    // number.
    ddlb_1.setItems({idioma->getitem({11620, "Etiqueta normal"}), idioma->getitem({11621, "Etiqueta de rebajas"}),
                     idioma->getitem({11622, "Etiqueta pequeña"}), idioma->getitem({11758, "Etiqueta de joyería"})});
    ddlb_1.selectItem(ETIQUETA_NORMAL);
    ddlb_1.selectionchanged = [this] { f_cambia(); };
}

void uo_seleccion_etiquetas::f_init(const str_etiqueta &de) {
    etiqueta = de;
    // Callers may pass 0 labels, and f_rellenar() would then leave the preview empty.
    etiqueta.cantidad = 1;
    f_cambia();
}

void uo_seleccion_etiquetas::f_copias(bool pb_visible) {
    st_5.setVisible(pb_visible);
    sle_2.setVisible(pb_visible);
}

void uo_seleccion_etiquetas::f_cambia() {
    nvo_etiquetas().f_rellenar(dw_1, il_tipo_etiqueta(), {etiqueta});
    // Set again after each filling, because f_rellenar() loads the layout anew.
    dw_1.set("DataWindow.Label.Columns", 1);     // a single label
    dw_1.set("DataWindow.Label.Columns.Spacing", 0);
    constexpr int milimetro = 19;                // in layout units, with some room beside the label
    // Multiplies first to keep the precision of whole numbers: a box 1065 wide and a label width
    // of 6000 give 10650000 / 19 / 6000 = 93 percent.
    dw_1.setZoom(int(dw_1.width() * 100 * 100 / milimetro / dw_1.get("DataWindow.Label.Width").toLong()));
}
