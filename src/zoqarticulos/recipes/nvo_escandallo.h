#pragma once
#include "zoqarticulos/nvo_stock.h"

/// Composite articles: what they are made of stands in table `escandallo`.
class nvo_escandallo : public nvo_raiz {
public:
    /// Moves the stock of a line, as nvo_stock does. Where more of a composite article has gone than was there, the missing units are made:
    /// its components go instead, and its stock is 0 again. With setting COMPUESTOS, and not in shops with sizes.
    /// 1 when all has moved, 0 when an article lacks one of its rows, -1 when the database refused.
    long f_add_producto_escandallo(const str_movimiento &linea);

    /// Units made ahead of their sale: these components go, each from its warehouse, and the article gets what was made in this one.
    bool f_producir(long pl_art_pk, const Decimal &pd_cantidad, const QList<str_movimiento> &componentes);
};
