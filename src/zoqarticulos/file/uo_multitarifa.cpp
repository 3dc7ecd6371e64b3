/*
 * Edits the special prices of an article in dw_2, in one of two ways that is settled when the
 * object is built. By price list, f_init() fills up the list with a row for each one that has no
 * price yet. By customer, rows are added and removed with the buttons. Changes stay in dw_2, as
 * nothing here writes to the database.
 */
#include "zoqarticulos/file/uo_multitarifa.h"
#include "values/text.h"
#include "zoqarticulos/nvo_articulos.h"
#include "zoqarticulos/nvo_tarifa.h"

uo_multitarifa::uo_multitarifa(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    // The lower height ends at 596 and leaves room for the buttons, which stand at 608 and are
    // shown in this case only.
    if (ib_por_cliente) dw_2.change({.at = {.height = 596}, .layout = "dw_tarifa_clientes"});
    showAll(ib_por_cliente, {&pb_1, &pb_2});
    pb_1.clicked = [this] { f_insertar(); };
    pb_2.clicked = [this] { f_borrar(); };
    dw_2.editchanged = [this](long fila, const QString &, const QString &) {     // counts as typed, also when the price is the same
        if (dw_2.status(fila) != RowStatus::New) return;
        // The keys are marked along with the price, since the row was set back to New after they
        // were filled in.
        for (const char *columna : {"art_pk", "titar_pk", "tari_pvp"}) dw_2.setChanged(fila, columna, true);
    };
    dw_2.itemchanged = [this](long fila, const QString &, const QString &dato) {
        // A value of -5 gives 2 in a row with an article and 0 in a row for a family. A price of 0
        // is accepted in both.
        return dw_2.item(fila, "art_pk") > 0 && toDecimal(dato) < 0 ? 2 : 0;     // only a family's change in percent may be below 0
    };
}

void uo_multitarifa::f_init(long pl_art_pk, const Value &famart_pk) {
    il_art_pk = pl_art_pk;
    if (ib_por_cliente) {
        // The family goes along because customers may have a change on the whole family, which is
        // listed among the prices of the article.
        dw_2.retrieve({il_art_pk, famart_pk});
        return;
    }
    tarifas = Seen("SELECT titar_pk, titar_desc FROM tipo_tarifa ORDER BY titar_pk", {});
    dw_2.retrieve({il_art_pk});
    f_inserta_nuevas_tarifas();
}

/// Adds a row for each price list without a price for the article: it shows the article's own price, and isn't stored until somebody types
/// one.
void uo_multitarifa::f_inserta_nuevas_tarifas() {
    nvo_tarifa precios;
    const long cuantas = precios.f_retrieve_tipo_tarifa();
    for (long n = 1; n <= cuantas; ++n) {
        const long tarifa = precios.f_get_tipo_tarifa_pk(n);
        if (dw_2.find(QString("titar_pk = %1").arg(tarifa)) > 0) continue;
        // Goes in at the place the price list has among all of them. With lists 1, 2 and 3 and a
        // price for 2 only, rows are added at 1 and at 3.
        const long fila = dw_2.insertRow(n);
        dw_2.row(fila).set("art_pk", il_art_pk).set("titar_pk", tarifa).set("titar_desc", precios.f_get_desc_tipo_tarifa(n))
            .set("tari_pvp", gnvo_articulos->f_pvp_articulo(il_art_pk));
        // Has to come after the values are set, as setting them counts as a change and the row
        // would be stored without anybody typing.
        dw_2.setStatus(fila, RowStatus::New);
    }
}

long uo_multitarifa::f_insertar() {
    // Takes in what is still being typed before another row becomes the current one, and stops if
    // that isn't accepted.
    if (il_art_pk < 1 || !dw_2.acceptText()) return 0;
    const ShopKey cliente = customerOf(ask("w_buscacliente").text());
    if (!cliente) return 0;
    // What he has on the whole family stays as it is
    long fila = dw_2.find(QString("art_pk > 0 and cli_pk = %1 and cli_alm = %2").arg(cliente.pk).arg(cliente.alm));
    // A customer who already has a price for this article gets no second row: the cursor goes to
    // the one he has.
    if (fila < 1) {
        const Selected nombre = sqlca.select("SELECT cli_ape1, cli_ape2, cli_nombre FROM clientes WHERE cli_pk = ? AND cli_alm = ?",
                                             cliente.pk, cliente.alm);
        // Without the customer's record no row is added.
        if (nombre.status() != SqlDone) return 0;
        fila = dw_2.insertRow();
        dw_2.row(fila).set("art_pk", il_art_pk).set("cli_pk", cliente.pk).set("cli_alm", cliente.alm)
            .set("tari_pvp", gnvo_articulos->f_pvp_articulo(il_art_pk))
            .set("cli_ape1", nombre[0]).set("cli_ape2", nombre[1]).set("cli_nombre", nombre[2]);
    }
    return dw_2.f_escribir(fila, "tari_pvp");
}

long uo_multitarifa::f_borrar() { return dw_2.currentRow() > 0 && dw_2.deleteRow(dw_2.currentRow()); }
