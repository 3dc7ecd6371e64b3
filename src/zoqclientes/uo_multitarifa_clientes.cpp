/*
 * Edits the special prices of one customer, where a row holds either an article with its price or
 * a family with a percentage. f_init sets the customer, whose key f_nueva writes into each new
 * row. Both insertions first look for an existing row with f_hay, so that an article or family
 * isn't added twice. The methods only change rows in dw_2; none of them saves.
 */
#include "zoqclientes/uo_multitarifa_clientes.h"
#include "values/text.h"
#include "zoqarticulos/nvo_stock.h"
#include "zoqarticulos/str_paso_ventana.h"
#include "zoqclientes/w_multitarifa_familia.h"

uo_multitarifa_clientes::uo_multitarifa_clientes(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    dw_2.change({.at = {0, 0, width(), height()}});
    dw_2.itemchanged = [this](long fila, const QString &, const QString &dato) {
        // On an article row -5 is answered with 2, on a family row with 0.
        return dw_2.item(fila, "art_pk") > 0 && toDecimal(dato) < 0 ? 2 : 0;     // only families go down by some percent
    };
}

void uo_multitarifa_clientes::f_init(const ShopKey &de) {
    cliente = de;
    dw_2.retrieve({cliente.pk, cliente.alm});
}

bool uo_multitarifa_clientes::f_hay(const QString &columna, const Value &clave) {
    const long fila = dw_2.find(columna + " = " + clave.text());
    // The row found becomes the current one, which f_insertar_familia depends on.
    if (fila > 0) dw_2.scrollToRow(fila);
    return fila > 0;
}

Row uo_multitarifa_clientes::f_nueva() {
    dw_2.scrollToRow(dw_2.insertRow());
    return dw_2.current().set("cli_pk", cliente.pk).set("cli_alm", cliente.alm);
}

long uo_multitarifa_clientes::f_insertar() {
    // acceptText takes over what is still being typed in the list; if that fails, nothing is
    // inserted.
    if (!cliente || !dw_2.acceptText()) return 0;
    const Reply elegido = ask(porTallas() ? "w_buscaarticulo2" : "w_buscaarticulo");
    const auto *articulo = elegido.as<str_paso_ventana>();
    if (!articulo || articulo->pk < 1) return 0;
    // An article already listed keeps its price and is only scrolled to; a new one starts at its
    // normal price.
    if (!f_hay("art_pk", articulo->pk))
        f_nueva().set("art_pk", articulo->pk).set("nombre", articulo->descripcion).set("normal", articulo->pvp)
            .set("tari_pvp", articulo->pvp);
    dw_2.setFocus();
    return 1;
}

void uo_multitarifa_clientes::f_insertar_familia() {
    if (!cliente || !dw_2.acceptText()) return;
    const Reply elegida = ask("w_multitarifa_familia");
    const auto *familia = elegida.as<str_tarifa_familia>();
    if (!familia) return;
    if (!f_hay("tarifas_famart_pk", familia->famart_pk)) {
        // The discount is negated to match the sign of a reduction in this list: 10 appears as
        // -10.
        const Selected datos = sqlca.select("SELECT famart_desc, -famart_dto FROM fam_articulo WHERE famart_pk = ?", familia->famart_pk);
        if (datos.status() != SqlDone) return;
        f_nueva().set("tarifas_famart_pk", familia->famart_pk).set("nombre", datos[0]).set("normal", datos[1]);
    }
    // Works on the current row, whether f_hay found it or f_nueva has just made it, so choosing a
    // family again replaces its percentage.
    dw_2.current().set("tari_pvp", familia->porcentaje);
    dw_2.setFocus();
}

long uo_multitarifa_clientes::f_borrar() { return dw_2.currentRow() > 0 && dw_2.deleteRow(dw_2.currentRow()); }
