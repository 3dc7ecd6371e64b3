/*
 * Books a list of articles into or out of one warehouse and prints a note of it. A code, scanned
 * or typed, is looked up into uo_1; f_incluir turns what uo_1 holds into a line of dw_1, f_guardar
 * books the lines as stock movements, and f_imprimir prints them. Two flags join the steps:
 * ib_se_ha_traspasado says that the list has been booked, ib_cambiado that something was altered
 * after that. They decide when to ask before booking or printing, and when a new article begins a
 * new list.
 */
#include "zoqarticulos/transfers/w_traspaso.h"
#include "printing/printer.h"
#include "windows/dialogs.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"

static const Opens<w_traspaso> opens {"w_traspaso"};

uo_traspaso::uo_traspaso(Container &donde, const Face &face) : uo_contenedor(donde, {.at = {.width = 2432, .height = 2716}}) {
    change(face);
    // A shop with a database of its own can't reach the stock of others
    uo_8.f_init(gb_tpv_central ? Where() : Where().add("alm_pk = ?", gi_almacen));
    uo_8.f_find_item(gi_almacen);
    uo_9.f_init();
    // Offers another warehouse than this one as the other side: if the first entry is this shop's
    // own, the second is taken.
    if (uo_9.f_get_data() == gi_almacen) uo_9.f_select_row(2);
    dw_1.set("art_cantidad.editmask.mask", quantityMask());
    f_sentido();

    for (RadioButton *sentido : {&rb_1, &rb_2}) sentido->clicked = [this] { f_sentido(); };
    for (uvo_dropdown *almacen : {&uo_8, &uo_9}) almacen->selectionchanged = [this] { ib_cambiado = true; };
    em_1.modified = [this] {
        // The result goes to uo_1 even when nothing was found, so that an earlier article can't be
        // added by mistake. An empty box clears it without a message.
        const str_paso_ventana hallado = gnvo_articulos->f_codigo(em_1.text());
        uo_1.f_mostrar(hallado);
        if (!hallado && !em_1.text().trimmed().isEmpty())
            uo_1.sle_razonsocial.setText(idioma->getitem(falta({250, "No se ha encontrado"})));
    };
    uo_1.ue_clicked = [this] { em_1.setText(""); };
    cb_1.clicked = [this] { f_incluir(); };
    dw_1.clicked += [this](long fila, const QString &objeto) { if (fila > 0 && objeto == "b_borrar") dw_1.deleteRow(fila); };
    dw_1.editchanged = [this](long, const QString &, const QString &) { ib_cambiado = true; };
    pb_2.clicked = [this] {
        if (ib_se_ha_traspasado && !confirmed({11972, "Estos artículos ya se han traspasado. ¿Desea traspasarlos otra vez?"}))
            return; // a click that comes later books nothing twice, either
        if (f_guardar()) f_imprimir();
    };
    pb_3.clicked = [this] { f_borrar(); };
    pb_5.clicked = [this] {
        // The pending entry is accepted before ib_cambiado is read, so that a quantity still being
        // typed counts as a change. A list that was booked and not altered prints at once;
        // otherwise the user must agree.
        if ((dw_1.acceptText() && ib_se_ha_traspasado && !ib_cambiado)
            || message(idioma->getitem({10078, "Aviso"}), idioma->getitem({11396, "Todavía no se han traspasado estos artículos."}) + '\n'
                       + idioma->getitem({11397, "¿Desea imprimir el traspaso de todos modos?"}), Icon::Question, Buttons::YesNo) == 1)
            f_imprimir();
    };
    pb_1.clicked = [this] { f_cerrar_ventana(); };
}

/// Names the two warehouses: goods come from one and go to the other, and this shop may be either.
void uo_traspaso::f_sentido() {
    // uo_8 is the warehouse whose stock is booked in either direction; only the labels change
    // places, not the choices.
    const auto rotular = [](StaticText &rotulo, int texto) { rotulo.setText(idioma->getitem(texto) + ':'); };
    rotular(st_11, f_entrada() ? numeroDe(10605, "Almacén de destino") : numeroDe(10604, "Almacén de origen"));
    rotular(st_12, f_entrada() ? numeroDe(10604, "Almacén de origen") : numeroDe(10605, "Almacén de destino"));
    // A note printed now would state another direction than the one booked, so it needs the
    // question again.
    ib_cambiado = true;
}

void uo_traspaso::f_leido(const QString &codigo) {
    em_1.setFocus();
    em_1.setText(codigo);
    // Raised by hand, because f_incluir reads the article that this handler puts into uo_1.
    em_1.modified();
    f_incluir();
}

void uo_traspaso::f_incluir() {
    for (TextBox *codigo : {static_cast<TextBox *>(&em_1), static_cast<TextBox *>(&uo_1.sle_codigo)})
        if (codigo->hasFocus()) codigo->selectAll();             // the next code replaces it
    const str_paso_ventana &articulo = uo_1.istr;
    if (articulo.pk < 1) return;
    if (std::exchange(ib_se_ha_traspasado, false)) dw_1.reset(); // the goods before are booked: a new list begins
    // Without a named size the article's first line takes the unit, whatever its size; with one,
    // size and colour must match too.
    if (const long fila = f_fila(dw_1, articulo)) {
        dw_1.row(fila).set("art_cantidad", dw_1.item(fila, "art_cantidad").orZero() + 1);
        st_2.f_aviso(idioma->f_get_item({11602, "El artículo %1 %2 ya está en la lista. Se suma una unidad."},
                                        {articulo.referencia, articulo.descripcion}));
        return dw_1.scrollToRow(fila);
    }
    const long fila = dw_1.insertRow();
    // The keys of size and colour are stored along with the article because f_fila compares them
    // when the next code arrives.
    dw_1.row(fila).set("art_pk", articulo.pk).set("talla_pk", articulo.talla.pk).set("talla_alm", articulo.talla.alm).set("art_cantidad", 1)
        .set("art_desc", articulo.descripcion).set("art_cod", articulo.referencia).set("tipta_pk", articulo.tipta_pk)
        .set("color_pk", articulo.color_pk);
    dw_1.scrollToRow(fila);
}

// Drops lines without a quantity, then books the rest together. Returns false without a booking
// when no line is left or no warehouse is chosen, and the caller then doesn't print.
bool uo_traspaso::f_guardar() {
    if (!dw_1.acceptText()) return false;
    while (const long vacia = dw_1.find("isnull(art_cantidad) or art_cantidad = 0")) dw_1.deleteRow(vacia);
    if (dw_1.rowCount() < 1) return false;
    if (uo_8.f_get_data().isNull()) {
        showWarning({11503, "Seleccione el almacén"});
        uo_8.setFocus();
        return false;
    }
    QList<str_movimiento> lineas;
    for (Row linea : dw_1) {
        const Decimal cantidad = linea["art_cantidad"].orZero();
        // The sign carries the direction, as seen from the warehouse in uo_8: 5 units are booked
        // as 5 when they come in and as -5 when they go out.
        lineas << str_movimiento {.art_pk = linea["art_pk"].toLong(), .cantidad = f_entrada() ? cantidad : -cantidad,
                                  .talla_pk = linea["talla_pk"].toLong(), .talla_alm = linea["talla_alm"].toLong()};
    }
    if (!nvo_stock().f_traspasar(lineas, uo_8.f_get_data().toLong())) {
        showError({10085, "No se han podido guardar los datos"});
        return false;
    }
    // Set only after a successful booking. The list stays visible so that it can be printed, and a
    // second booking has to be confirmed.
    ib_se_ha_traspasado = true;
    ib_cambiado = false;
    st_2.f_hecho(idioma->getitem({11464, "Datos guardados correctamente"}));
    return true;
}

// Returns 1 when printed, 0 when there is nothing to print and -1 when printing failed. It books
// nothing itself.
long uo_traspaso::f_imprimir() {
    if (!dw_1.acceptText() || dw_1.rowCount() < 1) return 0;
    DataStore nota("dwe_traspaso_print");
    // The rows are copied to a layout made for paper, so dw_1 keeps its own rows and look.
    dw_1.copyRows(1, dw_1.rowCount(), nota);
    idioma->f_formatear(nota);
    nota.set("t_2_t.text", idioma->getitem(f_entrada() ? numeroDe(11577, "Entrada de material del almacén")
                                           : numeroDe(11578, "Salida de material del almacén")));
    // Origin first, then destination. For goods coming in the origin is uo_9 and the destination
    // uo_8; for goods going out it is the reverse.
    nota.set("almacen.text", (f_entrada() ? uo_9 : uo_8).f_get_desc());
    nota.set("destino.text", (f_entrada() ? uo_8 : uo_9).f_get_desc());
    if (print(nota, {.printer = lsi_listados, .name = idioma->getitem({10574, "Traspaso de artículos"})})) return 1;
    showWarning({11406, "No se ha podido imprimir."});
    return -1;
}

// Empties the screen only; movements already booked stay. The flag is cleared too, so that the
// next list is booked without the question about a repeat.
long uo_traspaso::f_borrar() {
    uo_1.reset();
    em_1.setText("");
    dw_1.reset();
    ib_se_ha_traspasado = false;
    return 1;
}
