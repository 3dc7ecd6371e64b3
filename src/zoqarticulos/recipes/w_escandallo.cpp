/*
 * Edits the recipe of a composite article as a list of components with quantities. An article
 * comes to f_anadir from the button or, through f_leido, from the reader; there it gets a line in
 * dw_1, and the quantity is opened for writing. wf_guardar hands the list to saveList together
 * with the check that each line has a quantity.
 */
#include "zoqarticulos/recipes/w_escandallo.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/saving.h"

static const Opens<w_escandallo> opens {"w_escandallo"};

w_escandallo::w_escandallo() {
    change({.width = 2020, .height = 2030, .title = "Escandallo de artículos", .tag = "I:11254#", .kind = Kind::Response});
    uo_bart_esc.en_busqueda = Where().add("art_escandallo = 0");
    pb_1.clicked = [this] { f_anadir(); };
    pb_2.clicked = [this] { dw_1.deleteRow(dw_1.current().number()); };
    dw_1.enter = [this] {                        // Enter behind the quantity goes on to the next article
        uo_bart_esc.sle_codigo.setFocus();
        return 1;
    };
    // Leaves at once when nothing is pending, otherwise only after a successful save. A refused
    // save keeps the window open with its lines.
    pb_3.clicked = [this] { if (!wf_cambios_pendientes() || wf_guardar()) leave(); };
    pb_4.clicked = [this] { leave(); };
}

void w_escandallo::open() {
    w_raiz::open();
    uo_1.f_init(il_art_pk);
    dw_1.retrieve({il_art_pk});
    uo_bart_esc.sle_codigo.setFocus();
}

long w_escandallo::key(Key tecla, Modifiers) {
    if (tecla != Key::F9) return 0;
    post([this] { uo_bart_esc.f_boton_buscar(); });
    return 1;
}

void w_escandallo::f_leido(const QString &codigo) {
    uo_bart_esc.init(codigo);
    f_anadir();
}

void w_escandallo::f_anadir() {
    const long articulo = uo_bart_esc.get_pk();
    if (articulo < 1 || articulo == il_art_pk) {
        uo_bart_esc.sle_codigo.setFocus();       // a number typed now belongs to no line
        if (articulo > 0) return showWarning({11771, "Un artículo compuesto no puede contenerse a sí mismo."});
        return showWarning(uo_bart_esc.sle_codigo.text().isEmpty() ? Mensaje {11395, "Elija primero un artículo."}
                           : falta({250, "No se ha encontrado"}));
    }
    // A component has one line only: when it is there already, its quantity is opened again
    // instead of adding a second line with the same art_pk2.
    long fila = dw_1.find(QString("art_pk2 = %1").arg(articulo));
    if (fila < 1) {
        fila = dw_1.insertRow();
        dw_1.row(fila).set("art_pk1", il_art_pk).set("art_pk2", articulo);
    }
    dw_1.f_escribir(fila, "esca_cantidad");
}

bool w_escandallo::wf_guardar() {
    const auto conCantidades = [this] {
        // Null is tested beside 0 and below, since f_anadir fills in only the two keys of a new
        // line. The line found is opened for writing, so that the user lands where the quantity is
        // wanted.
        const long sin_cantidad = dw_1.find("isnull(esca_cantidad) or esca_cantidad <= 0");
        if (sin_cantidad < 1) return true;
        showError({11768, "Escriba una cantidad mayor que cero en todas las líneas."});
        dw_1.f_escribir(sin_cantidad, "esca_cantidad");
        return false;
    };
    return saveList(dw_1, conCantidades);
}
