/*
 * Lists what suppliers sell, takes new references and prices, and makes labels or an order from
 * the ticked rows. Filtering and clearing pass through f_aceptar, which settles pending changes
 * before the rows are replaced. Orders and labels pass through f_guardar, and go no further if it
 * fails. The change flag of the page covers references and prices only; ticks and numbers of
 * labels merely alter the total that f_paginas shows.
 */
#include "zoqproveedores/articles/uo_articulos_proveedor.h"
#include "zoqarticulos/labels/f_imprimir_etiquetas.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/saving.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/str_pedidomanual.h"

uo_articulos_proveedor::uo_articulos_proveedor(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    cb_6.setEnabled(gb_tpv_central);
    showAll(on(ETIQUETAS), {&st_6, &sle_paginas, &cb_imprimiretiqueta});
    for (const char *columna : {"tipta_desc", "color_desc"}) if (!on(TALLAS)) dw_3.set(QString(columna) + ".width", 0);
    // A tab sequence of 0 keeps the cursor out of a column, so without gb_tpv_central references
    // and prices can be read but not typed.
    for (const char *columna : {"proa_ref", "proa_precio"}) if (!gb_tpv_central) dw_3.set(QString(columna) + ".tabsequence", 0);
    if (!on(ETIQUETAS)) dw_3.set("etiquetas.width", 0);
    dw_3.set("stock.format", quantityMask());
    cb_f2filtrar.clicked = [this] { f_filtrar(); };
    cb_f4limpiar.clicked = [this] { f_limpiar(); };
    cb_7.clicked = [this] { f_marcar(1); };
    cb_8.clicked = [this] { f_marcar(0); };
    cb_6.clicked = [this] { f_guardar(); };
    cb_crearpedido.clicked = [this] { f_crear_pedido(); };
    cb_imprimiretiqueta.clicked = [this] { f_imprimir_etiquetas(); };
    dw_3.itemchanged = [this](long fila, const QString &columna, const QString &) {
        const bool guardable = columna == "proa_ref" || columna == "proa_precio";
        if (guardable) f_set_cambios(true);
        // Posted, so that it runs after the change itself is done. The row is remembered by its
        // id, because its number may be another by then.
        post([this, id = dw_3.rowId(fila), columna, guardable] {
            const Row cambiada = dw_3.row(dw_3.rowOf(id));       // none, once the list was read anew
            // With three lines of the same proa_pk, a price typed into one is copied to the other
            // two, so that they don't show different values for one record.
            if (guardable && cambiada.number())  // each size of an article has a line
                for (Row linea : dw_3)
                    if (linea["proa_pk"] == cambiada["proa_pk"] && linea.number() != cambiada.number())
                        linea.set(columna, cambiada[columna]);
            // Has to follow the copying, which may mark the other lines as changed again.
            if (guardable && !f_get_cambios()) dw_3.resetUpdate();               // it was saved with the cursor still in it
            f_paginas();
        });
    };
    f_paginas();
}

long uo_articulos_proveedor::f_tecla(Key tecla) {
    if (tecla == Key::F2) f_filtrar();
    else if (tecla == Key::F4) f_limpiar();
    else if (tecla == Key::F6) uo_3.cb_buscar.clicked.post();
    else return 0;
    return 1;
}

long uo_articulos_proveedor::f_abrirlo() {
    if (!dw_3.rowCount()) uo_3.sle_codigo.setFocus();
    return 1;
}

void uo_articulos_proveedor::f_filtrar() {
    if (!f_aceptar()) return;
    dw_3.retrieve({gi_almacen, on(TALLAS) ? 1 : 0}, uo_3.f_filtro("pro_articulo.pro_pk = ?"));
    f_paginas();
}

void uo_articulos_proveedor::f_limpiar() {
    if (!f_aceptar()) return;
    uo_3.reset();
    dw_3.reset();
    f_paginas();
    uo_3.sle_codigo.setFocus();
}

bool uo_articulos_proveedor::f_aceptar() {
    // acceptText() comes first: it takes in the value still being typed, which may set the change
    // flag that is read next.
    if (dw_3.acceptText() && !f_get_cambios()) return true;
    if (!savedOrGivenUp([this] { return f_guardar(); })) return false;
    // f_guardar clears the flag, so one that is still set here means that the user chose not to
    // save. The rows then hold values that were never stored, and are dropped.
    if (f_get_cambios()) dw_3.reset();           // the changes were given up
    f_set_cambios(false);
    return true;
}

// anotar collects the rows with a new price while they still count as changed, and margenes passes
// those prices on to gnvo_articulos. A row with only a new reference isn't collected. On failure
// the change flag stays set.
bool uo_articulos_proveedor::f_guardar() {
    QList<Row> con_precio;                       // once they are written, no row is a changed one any more
    const auto anotar = [&] {
        for (const Row fila : dw_3) if (dw_3.changed(fila.number(), "proa_precio")) con_precio << fila;
        return true;
    };
    const auto margenes = [&] {
        for (const Row &fila : con_precio) gnvo_articulos->f_actualiza_precio_compra(fila["proa_pk"].toLong(), fila["proa_precio"]);
    };
    if (!saveList(dw_3, anotar, margenes)) return false;
    f_set_cambios(false);
    return true;
}

// ---- The ticked articles

void uo_articulos_proveedor::f_marcar(int marcado) {
    for (Row fila : dw_3) fila.set("marcado", marcado);
    f_paginas();
}

void uo_articulos_proveedor::f_paginas() {
    constexpr long HOJA = 45;                    // labels on a sheet
    const long total = dw_3.value("total").toLong();
    // A total of 100 gives 100 / 45 = 2 full sheets and 100 % 45 = 10 loose labels; 90 gives 2 and
    // 0.
    sle_paginas.setText(total < 1 ? idioma->getitem({11560, "Ninguna etiqueta"})
        : QString("%1 %2, %3 %4.").arg(total / HOJA).arg(idioma->getitem({11561, "hojas completas"})).arg(total % HOJA)
        .arg(idioma->getitem({11562, "etiquetas sueltas"})));
}

void uo_articulos_proveedor::f_crear_pedido() {
    str_pedidomanual elegidos {.caso = str_pedidomanual::ConArticulos};
    for (const Row fila : dw_3) {
        if (fila["marcado"] != 1) continue;
        // pro_pk sets the supplier with the first ticked row, and each later one has to match it.
        // A mismatch ends the method before anything is saved.
        if (elegidos.pro_pk > 0 && fila["pro_pk"] != elegidos.pro_pk)
            return showWarning({207, "Elija solo artículos del mismo proveedor."});
        elegidos.pro_pk = fila["pro_pk"].toLong();
        // Each ticked line adds an entry, so an article ticked in two sizes comes twice, with a
        // different Talla.
        elegidos.articulos << std::pair(fila["art_pk"].toLong(), str_pedidomanual::Talla {fila["tipta_pk"], fila["tipta_desc"],
                                                                                          fila["color_pk"], fila["color_desc"]});
    }
    if (elegidos.articulos.isEmpty()) return showNotice({12218, "Marque los artículos que desee."});
    if (!f_guardar()) return;                    // the order takes the stored prices
    // The ticks stay when the window answers that no order was made, so the user can try again
    // with the same choice.
    if (ask("w_pedidomanual", elegidos)) f_marcar(0);
}

void uo_articulos_proveedor::f_imprimir_etiquetas() {
    // Takes in a number of labels that is still being typed; if it is refused, nothing is printed.
    if (!dw_3.acceptText()) return;
    QList<str_etiqueta> etiquetas;
    for (const Row fila : dw_3)
        if (fila["marcado"] == 1 && fila["etiquetas"] > 0)
            etiquetas << str_etiqueta {.art_pk = fila["art_pk"].toLong(), .pro_pk = fila["pro_pk"].toLong(),
                                       .talla = {fila["talla_pk"].toLong(), fila["talla_alm"].toLong()},
                                       .cantidad = fila["etiquetas"].toLong()};
    // Ticked rows with 0 labels were left out above, so the notice also appears when there are no
    // others.
    if (etiquetas.isEmpty()) showNotice({12218, "Marque los artículos que desee."});
    else if (f_guardar()) printLabels({etiquetas});
}
