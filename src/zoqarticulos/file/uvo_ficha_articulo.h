#pragma once
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/lists/uvo_dw_padre.h"

/// The record of an article with the fields that this shop uses. While one price is typed the others follow it.
class uvo_ficha_articulo : public uvo_dw_padre {
public:
    uvo_ficha_articulo(Container &donde, const Face &face = {});
    void f_familia(long pl_famart_pk);           ///< whose VAT counts from now on, and shows
    void f_margen_real();                        ///< what the prices on it make of what it has cost
    Event<long()> ue_actualiza {*this};          ///< priced from what it has cost and the margin of its family

    /// The barcode that the shop itself gives an article: an EAN-13 where the prefix in setting PREFIJO_CODIGOS has the right length. ""
    /// without a prefix, and where it leaves no room for the article's number.
    static QString f_codigo_propio(long pl_art_pk);
    /// Asks where another article has that barcode, too: a scan sells one of them. False: it shall not be saved.
    static bool f_codigo_admitido(const QString &codigo, long pl_art_pk = 0);
private:
    void f_seguir(const QString &columna);       // the other prices, after this one
    bool f_puede_ser(bool pb_compuesto);         // asks before a composition is lost
    void f_codigo_barras();
    void f_comprobar_orden_tactil();
    str_datos_familia familia;
};
