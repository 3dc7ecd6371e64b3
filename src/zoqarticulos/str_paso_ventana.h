#pragma once
#include "datawindow/datastore.h"
#include "zoqkernel/shopkey.h"
#include <functional>

/// An article on its way into a line of a sale, an order or a list: scanned, chosen in a search, or given for a damaged one. False when
/// none was found:
///     if (const str_paso_ventana articulo = gnvo_articulos->f_cod_barras(codigo)) linea.set("art_pk", articulo.pk);
struct str_paso_ventana {
    long pk = 0;                                 ///< the article; 0: none was found
    ShopKey talla;                               ///< its size row; none for an article without
    long tipta_pk = 0, color_pk = 0;             ///< size and colour of that row
    bool de_talla = false; ///< somebody has named the size: its label, or a choice. The article's own code means any of them
    Decimal cantidad;                            ///< how many; 0: nobody has said
    QString referencia = "", descripcion = "", cod_bar = "";
    QString modelo = "";                         ///< the supplier's reference
    long pro_pk = 0;                             ///< supplier
    long famart_pk = 0;                          ///< family
    long estado = 0;                             ///< 1: active, otherwise withdrawn
    Decimal pvp;                                 ///< with VAT
    Decimal iva, recargo;                        ///< percent
    long cod_pk = 0;                             ///< the further barcode that was scanned, which may have a price of its own
    long baja_pk = 0;                            ///< the damaged article that was written off, when this one replaces it

    // What gnvo_articulos adds to an article that it finds by its code
    Decimal art_precio, art_pvp2, art_dto, art_margen;           ///< without VAT, marked down; null where there is no price yet
    Decimal art_stock_actual, talla_stock;
    long art_stock_min = 0, art_stock_max = 0;

    explicit operator bool() const { return pk > 0; }
};

/// The row of an article in a list: by size and colour, which are the same everywhere, while each warehouse has size rows of its own. Of
/// several rows the first that is `mejor` comes before others. 0 when the article isn't listed.
long f_fila(DataStore &lista, const str_paso_ventana &articulo, const std::function<bool(const Row &)> &mejor = {});
