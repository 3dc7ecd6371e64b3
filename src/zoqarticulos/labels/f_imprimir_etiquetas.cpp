/*
 * Takes a print request from the choice of a model to paper. The labels are laid out first,
 * because the questions that follow depend on the result: how many lack a code, and how many rows
 * and columns the sheet has. Each question can end the run with nothing printed. The articles are
 * reported as labelled after the printing has succeeded.
 */
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "datawindow/datastore.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/windows/botones.h"
#include "zoqkernel/windows/uvo_editmask.h"
#include "zoqkernel/windows/w_raiz.h"

namespace {

// The grid of a sheet, as the label layout gives it.
struct str_hoja { int filas, columnas; };

/// Asks where on a sheet the first label goes. Answers with the number of places that are used up.
class w_pre_imprimir : public w_raiz {
public:
    w_pre_imprimir() {
        change({.width = 1290, .height = 800, .title = "Impresión de etiquetas", .tag = "I:10628#", .kind = Kind::Response});
        em_1.losefocus = [this] { f_numero(em_1, hoja.filas); };
        em_2.losefocus = [this] { f_numero(em_2, hoja.columnas); };
        // Places are counted along the rows. On a sheet of 3 columns, row 2 and column 2 give (2 -
        // 1) * 3 + 2 - 1 = 4 used places. Both boxes go through f_numero() again, so the answer is
        // in range even if a box hasn't lost the focus yet.
        pb_1.clicked = [this] { leave((f_numero(em_1, hoja.filas) - 1) * hoja.columnas + f_numero(em_2, hoja.columnas) - 1); };
        pb_2.clicked = [this] { leave(); };
    }
    void open() override {
        w_raiz::open();
        em_1.setFocus();
    }

    StaticText   st_2 {*this, {.at = {60, 40, 1150, 64}, .text = "Empezar a imprimir desde...", .tag = "I:10629#", .bold = true}};
    StaticText   st_3 {*this, {.at = {60, 168, 560, 64}, .text = "la FILA:", .tag = "I:10630#"}};
    uvo_editmask em_1 {*this, {.at = {640, 136, 300, 124}, .text = "1", .size = -14, .bold = true, .tab = 10, .mask = "#0",
                               .kind = int(MaskKind::Number), .spin = true}};
    StaticText   st_4 {*this, {.at = {60, 324, 560, 64}, .text = "la COLUMNA:", .tag = "I:10631#"}};
    uvo_editmask em_2 {*this, {.at = {640, 292, 300, 124}, .text = "1", .size = -14, .bold = true, .tab = 20, .mask = "#0",
                               .kind = int(MaskKind::Number), .spin = true}};
    Aceptar      pb_1 {*this, {.at = {60, 500, 560, 128}, .tab = 30}};
    Cancelar     pb_2 {*this, {.at = {650, 500, 560, 128}, .tab = 40}};
private:
    // Brings the number in a box into 1 to `hasta` and writes it back, so that the user sees what
    // counts: with 8 rows, 12 becomes 8 and 0 becomes 1. `hasta` must be at least 1, as std::clamp
    // needs ordered limits.
    static long f_numero(uvo_editmask &caja, int hasta) {
        const long numero = std::clamp(caja.value().toLong(), 1L, long(hasta));
        caja.setValue(numero);
        return numero;
    }
    // A copy, as the caller passes a temporary. The window has to be opened with a str_hoja.
    const str_hoja hoja = *parameter().as<str_hoja>();
};

// Registers the window under the name that ask() is given below; the two must agree.
const Opens<w_pre_imprimir> opens {"w_pre_imprimir"};

}

void printLabels(str_etiquetas que) {
    // The window that asks for the model works on the first entry of the list, so an empty list
    // skips it and ends at the warning below.
    if (!que.modelo && !que.lista.isEmpty()) {
        const Reply elegidas = ask("w_tipo_etiqueta", que);
        if (!elegidas) return;
        que = *elegidas.as<str_etiquetas>();
    }
    DataStore papel;
    nvo_etiquetas servicio;
    const str_sin_codigo faltan = servicio.f_rellenar(papel, que.modelo, que.lista);
    // No rows are left when the quantities are below 1 or the articles aren't found.
    if (papel.rowCount() == 0) return showWarning(falta({11328, "No hay nada que imprimir."}));
    // The three counts are of labels, not of articles: one article with 5 labels adds 5.
    if (faltan.talla > 0
        && !confirmed({14306, "El código de la talla no cabe en %1 etiquetas. Llevan el código de barras del artículo, si lo tiene. ¿Desea"
                              " imprimirlas?"}, {QString::number(faltan.talla)})) return;
    if (faltan.referencia > 0
        && !confirmed({15756, "Etiquetas sin código de barras: %1. La referencia de su artículo es tan corta que la caja la tomaría por una"
                              " cantidad. ¿Desea imprimirlas?"}, {QString::number(faltan.referencia)})) return;
    if (faltan.letras > 0
        && !confirmed({15817, "Etiquetas sin código de barras: %1. La referencia de su artículo tiene signos que un código de barras no"
                              " admite. ¿Desea imprimirlas?"}, {QString::number(faltan.letras)})) return;
    // The rows and columns belong to the layout that f_rellenar() has set, so this can't be asked
    // earlier.
    const Reply vacias = ask("w_pre_imprimir", str_hoja {int(papel.get("DataWindow.Label.Rows").toLong()),
                                                         int(papel.get("DataWindow.Label.Columns").toLong())});
    // The reply itself is tested and not its number, since starting at the first place gives 0.
    if (!vacias) return;
    if (!servicio.f_imprimir(papel, vacias.number())) return showError({11439, "No se pueden imprimir las etiquetas."});
    // Built from the request and not from `papel`, which by now has blank rows in front. An
    // article that is listed in two sizes comes twice.
    QList<long> articulos;
    for (const str_etiqueta &etiqueta : que.lista) if (etiqueta.cantidad > 0) articulos << etiqueta.art_pk;
    gnvo_articulos->f_etiquetas_impresas(articulos);
}
