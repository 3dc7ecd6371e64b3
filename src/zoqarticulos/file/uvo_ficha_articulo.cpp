/*
 * Shows one article and keeps its figures consistent while they are typed. A key goes through
 * editchanged, which accepts the text, lets f_seguir work out the dependent prices and marks the
 * field as settled; itemchanged judges the value, and itemfocuschanged completes the record when
 * the user moves on. VAT and margin come from the family last read by f_familia, so that has to
 * run for an article before its prices are worked out. Further methods propose a barcode, look for
 * articles with the same code and check places on the touch screen.
 */
#include "zoqarticulos/file/uvo_ficha_articulo.h"
#include "values/mask.h"
#include "values/text.h"
#include "windows/dialogs.h"
#include "zoqarticulos/labels/nvo_etiquetas.h"
#include "zoqarticulos/precios.h"
#include "zoqkernel/messages.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqmultileng/nvo_multileng.h"
#include <QScopedValueRollback>

uvo_ficha_articulo::uvo_ficha_articulo(Container &donde, const Face &face)
    : uvo_dw_padre(donde, {.at = {.width = 3070, .height = 1164}, .border = Border::None, .layout = "dw_articulo"},
                   {.ib_enter_as_tab = true}) {
    change(face);
    f_ajustes();
    editchanged = [this](long fila, const QString &columna, const QString &) {
        // acceptText below runs itemchanged, which has to know that the user is still typing. The
        // guard puts the flag back on each way out, the early return included.
        QScopedValueRollback<bool> ahora(ib_escribiendo, true);
        if (columna == "art_stock_actual" || !acceptText()) return;              // a count is taken in once it is complete
        f_seguir(columna);
        f_sin_cambiar(fila);
    };
    // The discount is remembered as a field is entered. Later keys in art_pvp2 change art_dto, so
    // by the time a reduced price is refused the record no longer holds the discount to go back
    // to.
    itemfocuschanged = [this] {
        f_completar();
        id_dto = item(1, "art_dto").orZero();
    };
    clicked += [this](long fila, const QString &objeto) {
        if (fila > 0 && objeto == "b_barras") f_codigo_barras();
        if (fila > 0 && objeto == "boton_comprobar") f_comprobar_orden_tactil();
    };
    // With a price of 20, a reduced price of 25 is answered with StillTyped while keys come in,
    // and with a notice and Refuse on leaving the field. Then art_pvp2 is worked out again from
    // the price and the discount in id_dto.
    itemchanged = [this](long fila, const QString &columna, const QString &dato) {
        constexpr int Accept = 0, StillTyped = 1, Refuse = 2;
        if (columna == "art_escandallo") return f_puede_ser(dato == "1") ? Accept : Refuse;
        if (columna == "art_pvp2" && toDecimal(dato) > item(fila, "art_pvp").orZero()) {
            if (ib_escribiendo) return StillTyped;               // he hears of it once he leaves the field
            showNotice({15510, "El PVP en rebajas no puede ser mayor que el precio con IVA."});
            row(fila).set("art_dto", id_dto).set("art_pvp2", rebajado(item(fila, "art_pvp"), id_dto));
            post([this] { if (hasFocus()) setColumn("art_pvp2"); });             // the right one is typed next, and not into the stock
            return Refuse;
        }
        if (columna != "famart_pk") return Accept;
        // Has to come before the net price below, which is worked out with the VAT that this call
        // loads.
        f_familia(dato.toLong());
        // The customer's price stays.
        setItem(fila, "art_precio", sinIva(item(fila, "art_pvp"), familia.iva));
        f_margen_real();
        return Accept;
    };
    // The average cost is read afresh from f_preciomedio; the one in the record serves where that
    // gives nothing above 0. Each price builds on the one before: cost and margin give the net
    // price, this with VAT the customer's price, and this less the discount the reduced one. The
    // net price is rounded before VAT is added, so that the two prices shown agree with each
    // other.
    ue_actualiza = [this] {
        Row a = row(1);
        f_familia(a["famart_pk"].toLong());
        const Decimal comprado = gnvo_articulos->f_preciomedio(a["art_pk"].toLong());
        const Decimal precio = conMargen(comprado > 0 ? comprado : a["art_preciomedio"].number(), familia.margen).round(2);
        const Decimal pvp = conIva(precio, familia.iva).round(2);
        a.set("art_margen", familia.margen).set("art_precio", precio).set("art_pvp", pvp)
            .set("art_pvp2", rebajado(pvp, a["art_dto"].orZero()));
        return 1;
    };
}

void uvo_ficha_articulo::rowFocusChanged(long fila) {
    // Without a row there is nothing to read, so the discount of the last article must not linger.
    id_dto = fila ? item(fila, "art_dto").orZero() : 0;
    uvo_dw_padre::rowFocusChanged(fila);
}

void uvo_ficha_articulo::f_ajustes() {
    const auto mostrar = [this](bool visible, std::initializer_list<const char *> objetos) {
        for (const char *objeto : objetos) set(QString(objeto) + ".visible", visible);
    };
    const bool tactil = on(TACTIL);
    const bool por_filas = on(ARTICULOS_POR_SITIO);
    // The single barcode field gives way as soon as sizes or several codes are in use, and the
    // button that proposes a code goes with it.
    const bool un_codigo = !on(TALLAS) && !on(VARIOS_CODIGOS);
    mostrar(on(TEMPORADAS), {"tempo_pk", "tempo_pk_t"});
    mostrar(un_codigo, {"art_codbar", "art_codbar_t"});
    mostrar(un_codigo && gb_tpv_central, {"b_barras"});
    mostrar(on(COMPUESTOS), {"art_escandallo", "escandallo_t"});
    mostrar(tactil, {"gb_6_t"});
    mostrar(tactil && por_filas, {"fila", "fila_t", "columna", "columna_t", "boton_comprobar"});
    mostrar(tactil && !por_filas, {"art_orden", "art_orden_t"});
    mostrar(tactil && on(IMPRESORA_COCINA), {"art_impresora", "t_3_t"});
    set("art_stock_actual.editmask.mask", quantityMask());
    // A shop gets its articles from the central warehouse: here it only says how much of them it wants to have.
    if (!gb_tpv_central)
        for (const LayoutObject &campo : layout().objects)
            if (campo.kind == LayoutObject::Column && campo.name != "art_stock_min" && campo.name != "art_stock_max")
                set(campo.name + ".tabsequence", 0);
}

bool uvo_ficha_articulo::f_familia(long pl_famart_pk) {
    const str_datos_familia leida = gnvo_articulos->f_datos_familia(pl_famart_pk);
    // Leaves familia and both texts as they were, and reports no change, so that a lost connection
    // doesn't set off a reread in callers that ask for another VAT.
    if (!sqlca.connected()) return false;        // nobody knows: the VAT before is nearer than none
    const str_datos_familia antes = std::exchange(familia, leida);
    set("iva.text", ::shown(familia.iva, "#0.##") + " %");
    set("margen.text", ::shown(familia.margen, "#0.##") + " %");
    // Compares the VAT alone: a family with just another margin gives false, though the new margin
    // is already stored and shown.
    return antes.iva != familia.iva;
}

void uvo_ficha_articulo::f_seguir(const QString &columna) {
    Row a = row(1);
    // Row 3 and column 4 become 34. f_mostrar_articulo takes the number apart again in the same
    // way.
    if (columna == "fila" || columna == "columna") a.set("art_orden", a["fila"].number() * 10 + a["columna"].number());

    if (columna == "art_pvp") a.set("art_precio", sinIva(a["art_pvp"], familia.iva));
    else if (columna == "art_precio") a.set("art_pvp", conIva(a["art_precio"], familia.iva));
    else if (columna == "art_pvp2") {
        // Inside this block the name means the typed price and hides the function rebajado that is
        // used further down.
        const Decimal pvp = a["art_pvp"], rebajado = a["art_pvp2"];
        // A price of 50 reduced to 40 gives 100 - 40 * 100 / 50 = 20 %. Testing pvp first also
        // keeps the division from meeting a 0.
        a.set("art_dto", pvp > 0 && rebajado > 0 ? 100 - rebajado * 100 / pvp : 0);      // who types 0 ends the markdown
        // Leaves before the last line of the method, which would work out art_pvp2 anew and write
        // over what is being typed.
        return;
    } else if (columna != "art_preciomedio" && columna != "art_dto") return;

    f_margen_real();
    a.set("art_pvp2", rebajado(a["art_pvp"], a["art_dto"].orZero()));
}

// Runs when the field changes and again before saving, so it may meet a record that is already
// complete. The reference is handled just where it has changed, and a stored one keeps its form.
void uvo_ficha_articulo::f_completar() {
    Row a = row(1);
    const QString referencia = a["art_ref"].text().trimmed();
    if (changed(1, "art_ref") && !referencia.isEmpty()) a.set("art_ref", gnvo_articulos->generaref(referencia));
    // The discount has to be 0 as well. After f_seguir a typed 0 has that effect, and the article
    // then sells at its full price.
    if (changed(1, "art_pvp2") && a["art_pvp2"] == 0 && a["art_dto"] == 0) a.set("art_pvp2", a["art_pvp"]);
    f_sin_cambiar(1);
}

void uvo_ficha_articulo::f_margen_real() {
    Row a = row(1);
    const Decimal medio = a["art_preciomedio"];
    // -1 stands for a margin that can't be worked out because no cost is known; 0 would read as
    // selling at cost.
    a.set("art_margen", medio > 0 ? margenDe(a["art_precio"], medio) : -1);
}

// The number is padded to at least five digits: a prefix of seven digits and article 42 give
// twelve digits ending in 00042, and the check digit makes thirteen. With a prefix of five digits
// the code has ten and stays without one. Article 100042 after seven digits would need thirteen
// before the check digit, so the result is empty.
QString uvo_ficha_articulo::f_codigo_propio(long pl_art_pk) {
    const QString prefijo = kernel->f_get_descriptor(PREFIJO_CODIGOS);
    if (prefijo.isEmpty()) return "";
    const QString codigo = prefijo + QString("%1").arg(pl_art_pk, 5, 10, QChar('0'));
    if (codigo.size() > 12) return "";           // else its last digit would pass for the check digit of an older article
    const long control = codigo.size() == 12 ? nvo_etiquetas::f_get_checksum(codigo) : -1;
    return control < 0 ? codigo : codigo + QString::number(control);
}

// Looks among the articles in use, estart_pk 1, and leaves out pl_art_pk, so that an article
// doesn't collide with itself. AND binds tighter than OR in the query: the table of further
// barcodes counts just where VARIOS_CODIGOS is on, while art_codbar and art_ref are compared in
// each case. An empty code is accepted without a query.
bool uvo_ficha_articulo::f_codigo_admitido(const QString &codigo, long pl_art_pk) {
    const QString buscado = codigo.trimmed();
    if (buscado.isEmpty()) return true;
    const Value ya_lo_tiene = sqlca.value("SELECT art_desc FROM articulos WHERE art_pk <> ? AND estart_pk = 1"
                                          " AND (art_codbar = ? OR art_ref = ? OR ? AND art_pk IN (SELECT art_pk FROM cod_barras"
                                          " WHERE cod_barra = ?)) ORDER BY art_pk LIMIT 1",
                                          pl_art_pk, buscado, buscado, on(VARIOS_CODIGOS), buscado);
    return ya_lo_tiene.isNull() || confirmed({14608, "El artículo %2 ya tiene el código %1. Al leerlo se venderá uno de los dos.~n~n¿Desea"
                                                     " guardarlo de todos modos?"}, {buscado, ya_lo_tiene});
}

static void avisar(long frase, long consejo) {
    message(idioma->getitem({10076, "Atención"}), idioma->getitem(frase) + '\n' + idioma->getitem(consejo), Icon::Information);
}

void uvo_ficha_articulo::f_codigo_barras() {
    // Three ways lead on from here: without a code of its own the user is told why, the same code
    // changes nothing, and another one replaces the present code after a question. An empty field
    // is filled without asking.
    const QString codigo = f_codigo_propio(item(1, "art_pk").toLong());
    const QString actual = item(1, "art_codbar").text().trimmed();
    if (codigo.isEmpty()) return avisar(11437, kernel->f_get_descriptor(PREFIJO_CODIGOS).isEmpty() ? 11438 : 15631);
    if (codigo == actual || (!actual.isEmpty() && !confirmed({11605, "El código de barras actual es %1.~n¿Desea cambiar el de %2 por %3?"},
                                                             {actual, item(1, "art_desc"), codigo}))) return;
    setItem(1, "art_codbar", codigo);
}

void uvo_ficha_articulo::f_comprobar_orden_tactil() {
    // What is typed in the field with the focus has to reach the record first, or the place before
    // it would be checked.
    if (!acceptText()) return;
    const long fila = item(1, "fila").toLong();
    const long columna = item(1, "columna").toLong();
    if (fila < 1 || fila > 5 || columna < 1 || columna > 7) return avisar(11427, 11428);
    // The key of an article that isn't stored yet may be null, and a comparison with null finds no
    // row: a taken place would then look free. With 0 instead, the other articles are compared.
    const Value ocupada = sqlca.value("SELECT 1 FROM articulos WHERE art_orden = ? AND estart_pk = 1 AND art_pk <> ifnull(?, 0) LIMIT 1",
                                      fila * 10 + columna, item(1, "art_pk"));
    if (!ocupada.isNull()) return avisar(11429, 11430);
    showNotice({11603, "La columna %1 de la fila %2 está libre."}, {QString::number(columna), QString::number(fila)},
               {11431, "Posición libre"});
}

// In escandallo art_pk1 is the compound article and art_pk2 one of its parts. Unticking asks where
// parts exist; ticking is refused where the article is itself a part. Nothing is deleted here: the
// parts go when the window saves the record with the mark off.
bool uvo_ficha_articulo::f_puede_ser(bool pb_compuesto) {
    const auto figura = [this](const QString &como) {
        return !sqlca.value("SELECT 1 FROM escandallo WHERE " + como + " = ? LIMIT 1", item(1, "art_pk")).isNull();
    };
    if (!pb_compuesto) return !figura("art_pk1") || confirmed({11436, "Este artículo tiene escandallo. ¿Desea borrarlo?"});
    const bool componente = figura("art_pk2");
    if (componente)
        showNotice({11435, "Este artículo forma parte de otro artículo compuesto. No puede ser compuesto."}, {}, {10076, "Atención"});
    return !componente;
}
