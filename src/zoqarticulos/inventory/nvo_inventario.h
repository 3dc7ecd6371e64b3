#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// What was counted of an article, or of one of its sizes.
struct str_recuento {
    long art_pk = 0;
    ShopKey talla;                               ///< size row; none for an article without
    Decimal habia, hay;                          ///< the stock at that moment, null for that of the correction; and what was there
};

/// Stocktaking: counts become stock, and each leaves a line in the history.
class nvo_inventario : public nvo_raiz {
public:
    bool f_es_cantidad(const Decimal &pd_cantidad);              ///< that can be counted; whole units where setting SOLO_ENTEROS says so
    Decimal f_stock(long pl_art_pk, const ShopKey &talla);       ///< as it is now

    /// Corrects the stock by what was missing or left over when it was counted: what tills have sold since stays sold. All of it or
    /// nothing, in some milliseconds for hundreds and two seconds for a hundred thousand. With one supplier he has what the article has; of
    /// several the latest one gets the difference, or none of them.
    Saved f_corregir(QList<str_recuento> recuentos, bool pb_varios_proveedores);};
