/*
 * Loads the size rows of an article and turns each number that is accepted into a count, which
 * waits in a map until the owner of the page collects it. A second control lists the barcodes of
 * the article and adds rows for new ones. For both f_init has to come first, since counts and new
 * rows take their article from it.
 */
#include "zoqarticulos/file/uo_stock_multialmacen.h"
#include "values/text.h"
#include "zoqkernel/nvo_descriptor.h"
#include "zoqkernel/session.h"
#include "zoqlogin/nvo_login.h"

// ---- Stock

uo_stock_multialmacen::uo_stock_multialmacen(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    dw_2.set("talla_stock.editmask.mask", quantityMask());
    dw_2.set("stock.format", quantityMask());
    if (!on(TALLAS)) for (const char *columna : {"tipta_desc.width", "color_desc.width"}) dw_2.set(columna, 0);
    if (!on(VARIOS_ALMACENES)) dw_2.set("almacen.width", 0);
    dw_2.itemchanged = [this](long fila, const QString &, const QString &texto) {
        const Decimal cantidad = toDecimal(texto);
        // A number that is turned down leaves contados untouched, so an earlier count of the same
        // row stays.
        if (!nvo_inventario().f_es_cantidad(cantidad)) return 1;
        const Row linea = dw_2.row(fila);
        const ShopKey talla {linea["talla_pk"].toLong(), linea["talla_alm"].toLong()};
        // Typing 5 and then 6 into one row leaves a single count, that of 6, since the key is the
        // same.
        contados[{talla.pk, talla.alm}] = nvo_inventario().f_contar(il_art_pk, talla, cantidad);
        return 0;
    };
}

void uo_stock_multialmacen::f_init(long pl_art_pk, long pl_almacen) {
    il_art_pk = pl_art_pk;
    Where filas = Where().add("tallas.art_pk = ?", il_art_pk);
    if (pl_almacen > 0) filas.add("talla_alm = ?", pl_almacen);
    else filas.add(nvologin->f_sus_almacenes("talla_alm"));
    dw_2.retrieve({}, filas);
    // Counts left over here would otherwise be handed out as if they had been made after this
    // load.
    contados.clear();
}

QList<str_recuento> uo_stock_multialmacen::f_recuentos() const {
    QList<str_recuento> recuentos;
    for (const auto &[talla, recuento] : contados) recuentos << recuento;
    return recuentos;
}

// ---- Barcodes

uo_codigos_barra::uo_codigos_barra(Container &donde, const Face &face) : uo_contenedor(donde, face) {
    cb_16.clicked = [this] { f_insertar(); };
    if (!gb_tpv_central)                         // the next exchange replaces the barcodes by those of the centre
        for (const char *columna : {"cod_barra", "cod_desc", "cod_cantidad", "cod_precio"})
            dw_2.set(QString(columna) + ".tabsequence", 0);
    dw_2.editchanged = [this](long fila, const QString &, const QString &) { dw_2.setItem(fila, "art_pk", il_art_pk); };
}

void uo_codigos_barra::f_init(long pl_art_pk) {
    il_art_pk = pl_art_pk;
    dw_2.retrieve({}, Where().add("art_pk = ?", il_art_pk));
}

long uo_codigos_barra::f_insertar() { return dw_2.f_escribir(dw_2.insertRow(), "cod_barra"); }
