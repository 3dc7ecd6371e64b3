/*
 * Pairs old sizes with those of another family. dw_1 holds the sizes still to be assigned, dw_2
 * the ones still free, dw_3 the pairs; f_asignar moves one row of each into dw_3, and f_init
 * starts over. Nothing is written to the database here: the pairs go back to the opener as a
 * str_reasignacion.
 */
#include "zoqarticulos/sizes/w_reasignar_tallas.h"
#include "zoqkernel/messages.h"

static const Opens<w_reasignar_tallas> opens {"w_reasignar_tallas"};

w_reasignar_tallas::w_reasignar_tallas() {
    change({.width = 2310, .height = 1650, .title = "Reasignación de tallas por cambio de familia", .tag = "I:12011#",
            .kind = Kind::Response});
    dw_2.set("tipta_desc.tabsequence", 0);
    pb_1.clicked = [this] {
        // Rows leave dw_1 as they are paired, so an empty list means that each old size has its
        // successor. Sizes left over in dw_2 don't matter.
        if (dw_1.rowCount() > 0) return showError({11848, "Faltan tallas por asignar."});
        str_reasignacion respuesta;
        for (const Row par : dw_3) respuesta.tallas.append({par["origen_pk"].toLong(), par["destino_pk"].toLong()});
        leave(respuesta);
    };
    pb_2.clicked = [this] { leave(); };
    pb_3.clicked = [this] { f_asignar(); };
    pb_4.clicked = [this] { f_init(); };
}

void w_reasignar_tallas::open() {
    w_raiz::open();
    f_init();
}

void w_reasignar_tallas::f_init() {
    dw_1.retrieve({istr.parametro[0], istr.parametro[1]});
    dw_2.retrieve({}, Where().add("famart_pk = ?", istr.parametro[1]));
    dw_3.reset();
    for (uvo_dw_padre *lista : {&dw_1, &dw_2}) lista->f_select_row(1);
}

void w_reasignar_tallas::f_asignar() {
    const Row vieja = dw_1.current();
    const Row nueva = dw_2.current();
    if (vieja.number() < 1 || nueva.number() < 1) return;
    dw_3.row(dw_3.insertRow()).set("origen_pk", vieja["tipta_pk"]).set("origen", vieja["tipta_desc"])
        .set("destino_pk", nueva["tipta_pk"]).set("destino", nueva["tipta_desc"]);
    for (uvo_dw_padre *lista : {&dw_1, &dw_2}) {
        // Both rows go, which keeps the pairs one to one: no new size can be given twice. The row
        // that is current afterwards is selected, ready for the next pair.
        lista->deleteRow(lista->currentRow());
        lista->f_select_row(lista->currentRow());
    }
}
