/*
 * Runs the form for a new article, from the first proposed price to the saved records. open() must
 * have given both forms their row 1 and the supplier list a current row, because f_proponer and
 * f_guardar read them without asking. While the user types, the handlers set in the constructor
 * carry stock from the supplier's form to the article's and keep the proposed price up to date.
 * f_guardar checks the input, draws the key, and writes article, sizes, supplier row and purchase
 * in one save. The window closes with the new key, or stays open with everything typed.
 */
#include "zoqarticulos/file/w_nuevoarticulo.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include "zoqpedidos/nvo_pedidos.h"

static const Opens<w_nuevoarticulo> opens {"w_nuevoarticulo"};
// The save block returns this to report failure; 0 there means success.
static constexpr int SIN_GUARDAR = numeroDe(11412, "No se ha podido guardar el artículo.");

w_nuevoarticulo::w_nuevoarticulo() {
    change({.width = 3184, .height = 2220, .title = "Nuevo artículo", .tag = "I:10635#", .kind = Kind::Response});
    for (const char *objeto : {"art_ref", "art_ref_t", "b_barras"})
        dw_articulo.set(QString(objeto) + ".visible", 0); // these come once the article has its key
    for (const char *objeto : {"art_desc", "art_desc_t"}) dw_articulo.set(QString(objeto) + ".y", 164);
    dw_ficha.set("proa_stock.editmask.mask", quantityMask());
    if (on(TALLAS)) {                                // stock is counted by sizes
        dw_ficha.set("proa_stock.tabsequence", 0);
        dw_articulo.set("art_stock_actual.tabsequence", 0);
    }
    dw_ficha.editchanged = [this](long, const QString &columna, const QString &) {
        // acceptText comes first because item() reads the accepted value, not the text still being
        // typed. The copy goes one way: a stock typed in dw_articulo leaves proa_stock alone.
        if (columna == "proa_stock" && dw_ficha.acceptText()) dw_articulo.setItem(1, "art_stock_actual", dw_ficha.item(1, "proa_stock"));
    };
    dw_articulo.editchanged += [this](long, const QString &columna, const QString &) { f_proponer(columna); };
    dw_articulo.itemchanged = [this](long fila, const QString &columna, const QString &dato) {
        // Posted, so the proposal is worked out after this event has ended and the row holds the
        // new family. The inherited handler still decides what is returned.
        if (columna == "famart_pk") post([this] { f_proponer("famart_pk"); });
        return dw_articulo.itemchanged.inherited(fila, columna, dato);
    };
    pb_guardar.clicked = [this] { f_guardar(); };
    pb_cancelar.clicked = [this] { leave(); };
}

void w_nuevoarticulo::open() {
    w_raiz::open();
    // Every article is saved with a supplier, so without one the window closes before any row is
    // made.
    if (dw_2.retrieve() < 1) {
        showNotice(falta({11413, "No hay ningún proveedor. Cree primero un proveedor."}));
        return leave();
    }
    dw_2.f_select_row(1);
    dw_ficha.insertRow();
    const Value familia = sqlca.value("SELECT min(famart_pk) FROM fam_articulo");
    dw_articulo.row(dw_articulo.insertRow()).set("famart_pk", familia);
    dw_articulo.f_familia(familia.toLong());
    dw_articulo.setFocus();
}

/// Proposes a price from what the article has cost and the margin of its family. A typed price stays until another family is chosen.
void w_nuevoarticulo::f_proponer(const QString &columna) {
    Row a = dw_articulo.row(1);
    const bool cuesta = a["art_preciomedio"] > 0;
    // A price may be replaced if it is missing or still equals the last proposal. If 15 was
    // proposed and the cost then changes, 15 gives way to a new price; a typed 16 differs from
    // id_propuesto and stays.
    const bool sin_precio = !(a["art_pvp"] > 0) || a["art_pvp"] == id_propuesto;
    // A new family recalculates even over a typed price, but needs a cost to start from. A changed
    // cost goes on when the price is replaceable, and clearing that cost then clears all three
    // prices below.
    if (!(columna == "famart_pk" && cuesta) && !(columna == "art_preciomedio" && sin_precio)) return;
    if (cuesta) dw_articulo.ue_actualiza();
    else for (const char *precio : {"art_precio", "art_pvp", "art_pvp2"}) a.set(precio, null);
    id_propuesto = a["art_pvp"].orZero();
}

void w_nuevoarticulo::f_guardar() {
    // Takes in what is still being typed in either form; a refused value stops the save here.
    if (!dw_articulo.acceptText() || !dw_ficha.acceptText()) return;
    dw_articulo.f_completar();
    const Row a = dw_articulo.row(1);
    const Row compra = dw_ficha.row(1);
    const Row proveedor = dw_2.current();
    if (a["art_desc"].text().trimmed().isEmpty()) {
        st_4.f_aviso(idioma->getitem({12212, "Falta la descripción"}), 5);
        dw_articulo.f_escribir(1, "art_desc");
        return;
    }
    if (!uvo_ficha_articulo::f_codigo_admitido(a["art_codbar"])) {
        dw_articulo.f_escribir(1, "art_codbar");
        return;
    }
    const long pro_pk = proveedor["pro_pk"].toLong();
    QString modelo = compra["proa_ref"];
    // A reference may occur once per supplier. An empty one skips this test, as it is replaced by
    // the article's own reference further down.
    if (!modelo.isEmpty() && !sqlca.value("SELECT 1 FROM pro_articulo WHERE proa_ref = ? AND pro_pk = ? LIMIT 1", modelo, pro_pk).isNull())
        return st_4.f_aviso(idioma->getitem({11452, "ERROR: Ya existe un artículo con el mismo modelo del proveedor"}) + ' '
                            + proveedor["pro_nombre"].text(), 5);

    // Drawn before the save because reference and barcode are built from it. A negative key is
    // caught by the first test inside the save, and another attempt draws a new key.
    const long articulo = gnvo_articulos->f_nueva_clave();
    const QString referencia = gnvo_articulos->generaref(QString::number(articulo));
    if (modelo.isEmpty()) modelo = referencia;
    QString codigo = a["art_codbar"];
    if (codigo.trimmed().isEmpty()) {
        codigo = uvo_ficha_articulo::f_codigo_propio(articulo);
        if (codigo.size() != 13) codigo = "";    // no scanner reads it
    }
    const Decimal coste = compra["proa_precio"].orZero();
    const Decimal comprado = compra["proa_stock"].orZero();
    // What was typed for the supplier wins over the article's own figures. With a purchase price
    // of 4.50 and an art_preciomedio of 5, medio is 4.50; with no purchase price it is 5, while
    // coste stays 0 and no purchase is entered. Stock is chosen in the same way.
    const Decimal medio = coste > 0 ? coste : a["art_preciomedio"].orZero();
    const Decimal stock = comprado > 0 ? comprado : a["art_stock_actual"].orZero();

    DataStore nuevo("dw_articulo");              // a copy to be saved: the form stays as it is, for another attempt
    dw_articulo.copyRows(1, 1, nuevo);
    nuevo.row(1).set("art_pk", articulo).set("art_ref", referencia).set("art_codbar", codigo).set("art_stock_actual", stock)
        .set("art_preciomedio", medio).set("art_margen", 0).set("art_modificado", 1);        // without labels yet
    // Marked as unchanged, so that update() does not write the form's value for this column.
    nuevo.setChanged(1, "art_acceso", false);

    // The order matters: sizes and supplier row refer to the article, and the purchase needs the
    // proa_pk that f_pro_articulo returns.
    const Saved guardado = sqlca.save([&] {
        if (articulo < 0 || !nuevo.update()) return SIN_GUARDAR;
        if (!gnvo_articulos->f_crear_tallas_familia(articulo, stock)) return SIN_GUARDAR;
        const long proa_pk = gnvo_articulos->f_pro_articulo(
            {.art_pk = articulo, .pro_pk = pro_pk, .proa_precio = coste, .proa_stock = stock, .proa_ref = modelo});
        if (proa_pk < 1) return SIN_GUARDAR;
        // Only goods that have come count as bought.
        if (coste > 0 && stock > 0
            && !gnvo_pedidos->f_entrada_manual(pro_pk, {.proa_pk = proa_pk, .pedet_cant = stock, .pedet_precio = coste}))
            return SIN_GUARDAR;
        gnvo_articulos->f_ponerpvp(articulo, medio);
        return 0;
    });
    if (!guardado) return showWarning({11412, "No se ha podido guardar el artículo."});
    leave(articulo);
}
