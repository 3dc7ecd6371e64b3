#pragma once
#include "zoqarticulos/nvo_articulos.h"
#include "zoqkernel/lists/uvo_dw_padre.h"

/// The record of an article with the fields that this shop uses. While one price is typed the others follow it.
class uvo_ficha_articulo : public uvo_dw_padre {
public:
    uvo_ficha_articulo(Container &donde, const Face &face = {});
    bool f_familia(long pl_famart_pk);           ///< takes VAT and margin of this family, and shows them; whether the VAT is another one
    /// What was typed becomes what the shop keeps: a reference is long enough for a code, and a reduced price of 0 is none.
    void f_completar();
    void f_margen_real();                        ///< works out the margin of the prices over what the article has cost
    Event<long()> ue_actualiza {*this};          ///< new prices from what the article has cost and the margin of its family

    /// The barcode that the shop itself gives an article: an EAN-13 where the prefix in setting PREFIJO_CODIGOS has the right length. ""
    /// without a prefix, and when it leaves no room for the article's number.
    static QString f_codigo_propio(long pl_art_pk);
    /// Asks the user when another article has this barcode or reference, too: a scan would sell one of them. False: it shall not be saved.
    static bool f_codigo_admitido(const QString &codigo, long pl_art_pk = 0);
protected:
    void rowFocusChanged(long fila) override;
private:
    void f_ajustes();                            // shows the fields that this shop uses, by its settings
    void f_seguir(const QString &columna);       // works out the other prices after this one was typed
    bool f_puede_ser(bool pb_compuesto);         // asks before a composition is lost
    void f_codigo_barras();
    void f_comprobar_orden_tactil();
    str_datos_familia familia;
    bool ib_escribiendo = false;
    Decimal id_dto;                              // the discount before a reduced price is typed, which changes it at each key
};
