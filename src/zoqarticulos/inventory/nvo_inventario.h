#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include "zoqkernel/shopkey.h"

/// What was counted of an article, or of one of its sizes.
struct str_recuento {
    long art_pk = 0;
    ShopKey talla;                               ///< size row; none for an article without sizes
    Decimal habia, hay;                          ///< the stock when it was counted (null: when it is corrected), and the count
    Decimal corregido = null;                    ///< sum of earlier counts at that moment; null: corrections made since are not left out
};

/// Stocktaking: counts become stock, and each leaves a line in the history.
class nvo_inventario : public nvo_raiz {
public:
    bool f_es_cantidad(const Decimal &pd_cantidad); ///< whether this can be a count; only whole units with setting SOLO_ENTEROS
    Decimal f_stock(long pl_art_pk, const ShopKey &talla) { return f_contar(pl_art_pk, talla, 0).habia; }        ///< as it is now
    str_recuento f_contar(long pl_art_pk, const ShopKey &talla, const Decimal &pd_hay);          ///< a count made now

    /// Corrects the stock by what was missing or left over when it was counted: what tills have sold since stays sold, and what somebody
    /// else has corrected since isn't corrected again. All of it or nothing, in some milliseconds for hundreds and two seconds for a
    /// hundred thousand. The only supplier of an article gets its whole stock; of several the oldest one gets the difference, or none of
    /// them.
    enum class Varios { ElPrimero, Ninguno };
    bool f_corregir(QList<str_recuento> recuentos, Varios varios = Varios::ElPrimero);
};
